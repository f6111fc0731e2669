/*
 * Decides which glass stands for a window, and exchanges the glass and the glazing bars of windows
 * and panels. A glass is known by its name, which serves to compare the openings with the default,
 * to look up a thicker one and to pick what is exchanged. A change of glass in a panel is handed
 * down to its windows, and from there to their openings, so that the series of each window is
 * asked separately. Lookups run on cloned cursors and don't move the shared catalogue tables.
 */
#include "engine/design/glass/window_glass.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/model/panel.h"
#include "engine/selection/glass_selection.h"
#include "foundation/data/field_values.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"

namespace {

/// Gives `cursor` the rows of a catalogue table, whose own cursor stays, and goes to one of them.
bool FindWithOwnCursor(TClientDataSet& cursor, TClientDataSet* table, const QString& fieldNames,
                       const QVariantList& values) {
    if (!table || !table->Active())
        return false;
    cursor.CloneCursor(*table, true);
    return cursor.Locate(fieldNames, values);
}

bool SeriesAcceptsGlass(const TFereastraUsa& window, const TTermopan& glass) {
    TSelectieTermopanBaza* accepted = window.FOVEng.SetariOV().SelTermBaza();
    // Without a selection object or a catalogue there is nothing to ask, and the glass is
    // accepted.
    if (!accepted || !window.FOVEng.BazaDateDisponibila())
        return true;
    // The object belongs to the settings and may still hold the series of another window, so both
    // are set before asking.
    accepted->SerieProfile = window.FSerieProfile;
    accepted->SubSerieProfile = window.FSubSerieProfile;
    return accepted->SubSeriaAcceptaTermopan(glass.Denumire);
}

} // namespace

TTermopan Termopan(const TFereastraUsa& window) {
    const std::vector<TOchi*> glazed = OchiuriCuGeam(window);
    // Only names are compared. If no glazed opening has the default, the first one speaks for the
    // window.
    const bool hasDefault = FirstThat(glazed, [&](const TOchi& opening) {
        return opening.FTermopan.Denumire == DenTermopanImplicit(window);
    });
    return hasDefault || glazed.empty() ? window.FTermopanImplicit : glazed.front()->FTermopan;
}

QString DenTermopan(const TFereastraUsa& window) {
    return Termopan(window).Denumire;
}

bool ToateOchiurileAuTermopanulFerestrei(const TFereastraUsa& window, QString& exempluDiferit) {
    if (!window.FToc)
        return true;
    const std::vector<TTermopan> kinds = ListaTermopaneDimPeste0mm(*window.Toc()->Ochi(), tctToate);
    if (kinds.size() > 1)
        exempluDiferit = kinds.back().Denumire;
    // A single kind other than the default gives false too, but leaves `exempluDiferit` as it was.
    return kinds.empty() ||
           (kinds.size() == 1 && kinds.front().Denumire == DenTermopanImplicit(window));
}

QString DecalajeGeamToc(const TFereastraUsa& window) {
    TClientDataSet settings;
    if (!window.FOVEng.HasTabConsDeb() ||
        !FindWithOwnCursor(settings, window.FOVEng.TabConsDeb().cdsSetariSeriiProfile,
                           "SerieProfile;SubSerie",
                           {window.FSerieProfile, window.FSubSerieProfile}))
        return {};
    return CitesteCampString(settings, "DecalajeGeamToc").trimmed();
}

TTermopan TermopanImplicitDecalatPtToc(const TFereastraUsa& window, const QString& denTermopan) {
    const QString name = denTermopan.isEmpty() ? DenTermopanImplicit(window) : denTermopan;
    // The name has to begin with two digits of thickness; otherwise there is nothing to add an
    // offset to, and the default is returned.
    const int thickness = name.size() > 2 ? name.left(2).toInt() : 0;
    if (thickness <= 0)
        return window.FTermopanImplicit;
    for (const QString& entry : DecalajeGeamToc(window).split(',')) {
        const QString offset = entry.trimmed();
        if (offset.isEmpty())
            continue;
        if (!EsteNumarIntreg(offset))
            throw EDoNotSendException(
                FormatText(window.FOVEng.RS().rsDecalajGeamTocEronatPtSerieXSubserieX,
                           {window.FSerieProfile, window.FSubSerieProfile}));
        // For glass "24 X" and offsets "8,4" this looks for "32 X", then for "28 X". The first one
        // in the catalogue wins, and the entries after it aren't even checked for being numbers.
        const QString wanted = QString::number(thickness + TextInInt64(offset)) + name.mid(2);
        TClientDataSet glass;
        if (FindWithOwnCursor(glass, window.FOVEng.TabConsDeb().cdsTipuriUmplutura, "Denumire",
                              {wanted}))
            return TTermopan::CreateFromDataSet(glass);
    }
    return window.FTermopanImplicit;
}

// The glass and the name are both copies, so they may come from the item itself, whose openings
// and defaults are overwritten before the last comparison.
void SchimbaTermopan(TObjComanda& item, TTermopan glass, QString denTermDeSchimbat) {
    TTermopan* standard = nullptr;
    if (TPanou* panel = AsPanel(item)) {
        panel->MarkChanged();
        for (TFereastraUsa* window : panel->FerestreUsi())
            SchimbaTermopan(*window, glass, denTermDeSchimbat);
        standard = &panel->FTermopanImplicit;
    } else {
        TFereastraUsa& window = AsWindow(item);
        window.RaiseFlags();
        // A refusal leaves this window's default alone as well; in a panel, the other windows and
        // the panel's own default may still change.
        if (!window.FToc || !SeriesAcceptsGlass(window, glass))
            return;
        SchimbaTermopan(*window.FToc->Ochi(), glass, denTermDeSchimbat);
        standard = &window.FTermopanImplicit;
    }
    if (denTermDeSchimbat.isEmpty() || denTermDeSchimbat == standard->Denumire)
        *standard = std::move(glass);
}

// The series isn't asked here, and the openings keep their glass.
void SchimbaSimpluTermopan(TFereastraUsa& window, TTermopan glass) {
    window.RaiseFlags();
    window.FTermopanImplicit = std::move(glass);
}

void AddSprosuriLaOchiSel(TFereastraUsa& window, const TArticolSpros& article) {
    if (TOchi* opening = window.OchiSelectat(); opening && EOchiCuGeamDimPeste0mm(*opening))
        AddSprosuri(*opening, article);
}

void SchimbaTipSprosuri(TFereastraUsa& window, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours) {
    // Openings without bars get none.
    for (const TOchi* opening : window.FOchiuri)
        if (opening->FSprosuri)
            opening->FSprosuri->SchimbaTipSprosuri(article, cTotal, colours);
}

void SchimbaTipSprosuri(TPanou& panel, const TArticolSpros& article, double cTotal,
                        TCuloriSpros colours) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        SchimbaTipSprosuri(*window, article, cTotal, colours);
}
