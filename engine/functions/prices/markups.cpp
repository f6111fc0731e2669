#include "engine/functions/prices/markups.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/tables.h"
#include "foundation/sql/text.h"
#include "foundation/translation/messages.h"

namespace {

TZDClientDataSet& ReopenedMarkups(const TOVEngineBase& engine, TTabelBazaDate kind) {
    TBazaDateCDS& tables = engine.FunctiiOV().Tab();
    tables.RedeschideTabele(true, {kind});
    return *tables.Table(kind);
}

/// With `takesOnlySet`, the set is renamed where the series has just one.
QString MarkupsOfSet(const TOVEngineBase& engine, TTabelBazaDate kind, QString& set,
                     const QString& series, bool takesOnlySet) {
    if (TClientDataSet& table = ReopenedMarkups(engine, kind); table.Active()) {
        TClientDataSet offered;
        offered.CloneCursor(table);
        offered.SetFilter(CombinaConditiiAND("Serie=" + TextPentruFiltru(series),
                                             engine.SetariOV().FiltruZoneOfertare()));
        offered.SetFiltered(true);
        if (takesOnlySet && offered.RecordCount() == 1)
            set = TCurrentRow(offered).Text("DenumireSet");
        if (const auto markups = FormarePret(offered, set, series))
            return *markups;
    }
    engine.ShowMessage(FormatText(engine.RS().rsNuExistaSetulDeAdausuriXptSeriaX, {set, series}));
    return {};
}

} // namespace

std::optional<QString> FormarePret(TDataSet& markups, const QString& set, const QString& series) {
    if (!markups.Locate("DenumireSet;Serie", {set, series}))
        return std::nullopt;
    return TCurrentRow(markups).Text("Adausuri");
}

QString CautaAdaus(const TOVEngineBase& engine, QString set, const QString& series) {
    return MarkupsOfSet(engine, tabAdausuri, set, series, false);
}

QString CautaAdausMontaj(const TOVEngineBase& engine, QString set, const QString& series) {
    return MarkupsOfSet(engine, tabAdausuriMontaj, set, series, false);
}

QString CautaAdausPentruPreluareOrig(const TOVEngineBase& engine, QString& set,
                                     const QString& series) {
    return MarkupsOfSet(engine, tabAdausuri, set, series, true);
}

QString CautaAdausMontajPentruPreluareOrig(const TOVEngineBase& engine, QString& set,
                                           const QString& series) {
    return MarkupsOfSet(engine, tabAdausuriMontaj, set, series, true);
}

TZDClientDataSet& cdsAdausuri_Open(const TOVEngineBase& engine) {
    return ReopenedMarkups(engine, tabAdausuri);
}

TZDClientDataSet& cdsAdausuriMontaj_Open(const TOVEngineBase& engine) {
    return ReopenedMarkups(engine, tabAdausuriMontaj);
}

void cdsAdausuri_Save(const TOVEngineBase& engine) {
    if (!engine.BazaDeDateBlocata())
        engine.DateCache().SaveTable(*engine.FunctiiOV().Tab().cdsAdausuri);
}

void cdsAdausuriMontaj_Save(const TOVEngineBase& engine) {
    engine.DateCache().SaveTable(*engine.FunctiiOV().Tab().cdsAdausuriMontaj);
}
