/*
 * Holds the choices that a new window and a new panel share and keeps them within the tables of
 * the chosen series. A series is opened first, then its settings are read, and only with these can
 * foils and colours be checked. Colours go through the virtual SetCuloare, so the derived class
 * decides what else a change of colour brings.
 */
#include "engine/operations/create/item_creation.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/variables.h"
#include "engine/functions/prices/markups.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "foundation/settings/setari_date.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

// The two tables are added to whatever the derived class asks for, because SetDenTermopan and
// OpenSeries dereference them.
TItemCreation::TItemCreation(TOVEngineBase& engine, TTabeleBazaDate furtherTables)
    : FOVEng(engine), FTab(engine, furtherTables | TTabeleBazaDate{tabTipuriUmplutura, tabMontaj}) {
}

void TItemCreation::SetCuloareBaza(const QString& value) {
    TCuloareSimplu colour = FCuloare;
    colour.Baza = value;
    SetCuloare(colour);
}

void TItemCreation::SetDenTermopan(QString name) {
    TDataSet& fillings = *FTab.cdsTipuriUmplutura;
    FTermopan = {};
    FUmpluturi = {};
    if (!fillings.Locate("DENUMIRE", name)) {
        FTermopan.Denumire = std::move(name);
        return;
    }
    // Locate has moved the table to the found row, and both the record and the layer codes are
    // read from there. The columns count from 1: layer 0 comes from CODUMPLUTURA1, layer 4 from
    // CODUMPLUTURA5.
    FTermopan.LoadFromDataSet(fillings);
    for (size_t layer = 0; layer < FUmpluturi.size(); ++layer)
        FUmpluturi[layer] = FOVEng.StrLists().ListaCodDen_StraturiTermV.IntoarceDenumire(
            TCurrentRow(fillings).Text("CODUMPLUTURA" + QString::number(layer + 1)));
}

void TItemCreation::OpenSeries(const QString& series) {
    FTab.DeschideTabeleSerie(series);
    if (FTab.cdsMontaj->Active())
        FTab.cdsMontaj->SetIndexFieldNames("TipMontaj");
}

QString TItemCreation::SubSerieImplicita() const {
    const auto& settings = FOVEng.VarOV().SetariDate;
    return settings ? settings->ReadValStr("SubSerieImplicita", Serie()) : QString();
}

void TItemCreation::ReadAcceptedFoils() {
    FCulAplAcceptate = {CreeazaListaDinText(FTab.Setting("CuloriAplIntAcceptate")),
                        CreeazaListaDinText(FTab.Setting("CuloriAplExtAcceptate")),
                        CreeazaListaDinText(FTab.Setting("CuloriAplFltAcceptate"))};
}

void TItemCreation::KeepColourOrTakeDefault() {
    // The check may alter a colour, so it counts as kept only if it comes back unchanged. One
    // altered part brings the whole default of the sub-series, foils included.
    if (const TCuloareSimplu wanted = FCuloare; !wanted.Baza.isEmpty()) {
        SetCuloare(wanted);
        if (FCuloare == wanted)
            return;
    }
    SetCuloare({FTab.Setting("CULOARE"), FTab.Setting("CuloareAplInt"),
                FTab.Setting("CuloareAplExt"), FTab.Setting("CuloareAplFlt")});
}

void TItemCreation::TakeValidColour(TCuloareSimplu value) {
    ValideazaCuloareSimplu(value, *FTab.cdsCulori, *FTab.cdsCuloriApl, FCulAplAcceptate);
    FCuloare = std::move(value);
}

TItemCreation::TCodeCheck TItemCreation::CheckCode(const TComandaCFU& order,
                                                   QString& message) const {
    if (!FChecksCode || !order.FswSeFolosesteCodifElemente)
        return TCodeCheck::Passed;
    const QString code = FCodificare.trimmed();
    if (code.isEmpty()) {
        message = FOVEng.RS().rsNuAreCodificare;
        return TCodeCheck::Empty;
    }
    // The code is compared without surrounding blanks, and an answer above zero means that it is
    // taken.
    if (order.CodObjEsteUnic(code) > 0) {
        message = FOVEng.RS().rsCodObjNuEsteUnic;
        return TCodeCheck::Taken;
    }
    return TCodeCheck::Passed;
}

void TItemCreation::GiveMarkups(TObjComanda& item, const TComandaCFU& order) const {
    if (item.FSerieProfile == order.FSerieProfile)
        return;
    item.SetAdausuri(CautaAdaus(FOVEng, order.FDenSetAdausuri, item.FSerieProfile));
    item.SetAdausuriMontaj(CautaAdausMontaj(FOVEng, order.FDenSetAdausuri, item.FSerieProfile));
}
