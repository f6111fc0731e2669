/*
 * Chooses the set of gaskets for a sash and adds its inner, middle and outer gasket to the
 * consumption, each as long as the sides it seals. KindOfSashGaskets settles the kind once; then a
 * search places the gasket table on the row for a colour, and AdaugaGarnituraBataie reads its
 * article from that row. The table's current row is the state that links the two, so a search has
 * to come before the add that relies on it. The names found are left on the window.
 */
#include "engine/calc/consumption/items/sash_gaskets.h"

#include "engine/calc/consumption/items/profile_piece.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/model/order_tables.h"
#include "engine/model/window.h"
#include "engine/vocabulary/profile_types.h"

namespace {

/// That of the sash's profile; else that of the order for the series; else the catalogue's.
QString KindOfSashGaskets(TConsumptionRun& run, const TOchi& opening) {
    // Each source is asked only while the kind is still empty. A threshold at the bottom of the
    // opening selects the door column, otherwise the window column is read; the sash profile's own
    // row has a single column for both.
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const TProfil& sash = opening.FRama->ProfilSus();
    TDataSet& profiles = *run.Tab.cdsProfile;
    TDataSet& ofOrder = run.Order.FcdsSetariSeriiLoc;
    const char* column = RO_ProfilPrag(opening.ProfilJos().TipProfilConsDeb)
                             ? "TipGarnituriUsa"
                             : "TipGarnituriFereastra";
    QString kind;
    if (FindRow(profiles, "Cod_Mag;Varianta", {sash.Cod, sash.Varianta}))
        kind = TCurrentRow(profiles).Text("TipGBataie");
    if (kind.isEmpty() &&
        LocateSerieSauSubSerie(ofOrder, window.FSerieProfile, window.FSubSerieProfile))
        kind = TCurrentRow(ofOrder).Text(column);
    return kind.isEmpty() ? TCurrentRow(run.SeriesSettings(window)).Text(column) : kind;
}

// Works for one opening and is used once: the kind is fixed at construction, while FKinds is the
// run's own table, whose position each search changes.
class TSashGaskets {
public:
    TSashGaskets(TConsumptionRun& run, TOchi& opening)
        : FRun(run), FKinds(*run.Tab.cdsTipGarnituri), FOpening(opening),
          FWindow(*opening.FParinteFereastraUsa), FProfil(opening.ProfilSus()),
          FKind(KindOfSashGaskets(run, opening)) {}

    // One search serves all three gaskets, because they share the category of the base colour.
    // Only the inner one also runs along a threshold.
    void AddInOneColour() {
        CautaTipGarnituri(FProfil.CulBaza.CategorieCuloare);
        FWindow.FDenTipGarnituriBataieInt = AdaugaGarnituraBataie("GarnituraInt", true);
        FWindow.FDenTipGarnituriBataieFlt = AdaugaGarnituraBataie("GarnituraMij", false);
        FWindow.FDenTipGarnituriBataieExt = AdaugaGarnituraBataie("GarnituraExt", false);
    }

    // Inside, outside and middle may differ in colour, so each add directly follows its own
    // search. Only the outside can have cladding; the other two pass none and go by their foil.
    void AddInColoursOfFaces() {
        CautaTipGarnituriDupaCulori({}, FProfil.CulAplInt.Culoare);
        FWindow.FDenTipGarnituriBataieInt = AdaugaGarnituraBataie("GarnituraInt", true);
        CautaTipGarnituriDupaCulori(FProfil.CulPlcExt.Culoare, FProfil.CulAplExt.Culoare);
        FWindow.FDenTipGarnituriBataieExt = AdaugaGarnituraBataie("GarnituraExt", false);
        CautaTipGarnituriDupaCulori({}, FProfil.CulAplFlt.Culoare);
        FWindow.FDenTipGarnituriBataieFlt = AdaugaGarnituraBataie("GarnituraMij", false);
    }

private:
    /// Without a row for the category, or one for all, the table stays where it is.
    bool CautaTipGarnituri(const QString& category) {
        constexpr char key[] = "TipGarnituri;CategorieCuloare";
        if (FindRow(FKinds, key, {FKind, category}) || FindRow(FKinds, key, {FKind, QString("")}))
            return true;
        FRun.WarnInGeneral(FRun.RS.rsNuExistaGarnituriXPtCatCulX, {FKind, category});
        return false;
    }

    /// By the base colours that the cladding, or else the foil, asks for.
    bool CautaTipGarnituriDupaCulori(const QString& cladding, const QString& foil) {
        // With neither colour the base colour's stored category is used directly. Otherwise
        // cladding wins over foil and also decides which colour table is read. A colour without a
        // row, or one that asks for no base colour, falls back to the profile's base colour, and a
        // second requested base is tried only when the first finds no gaskets.
        if (cladding.isEmpty() && foil.isEmpty())
            return CautaTipGarnituri(FProfil.CulBaza.CategorieCuloare);
        const auto findFor = [&](const QString& colour) {
            return CautaTipGarnituri(FRun.CategorieCuloare(colour));
        };
        TDataSet& colours = cladding.isEmpty() ? *FRun.Tab.cdsCuloriApl : *FRun.Tab.cdsCuloriPlc;
        // Reads whatever row the table stands on, so it can be made before FindRow moves there.
        const TCurrentRow row(colours);
        if (!FindRow(colours, "Culoare", {cladding.isEmpty() ? foil : cladding}) ||
            !row.IsMarked("CulBazaCeruta"))
            return findFor(FProfil.CulBaza.Culoare);
        return findFor(row.Text("CulBazaCeruta")) ||
               (row.IsMarked("CulBazaCeruta2") && findFor(row.Text("CulBazaCeruta2")));
    }

    /// A French mullion is sealed once, with the active leaf.
    double SealedLength(bool alongThreshold) const {
        // With two uprights of 1000 and a top and a threshold of 600, the inner gasket gets 3200
        // and the others 2600. The inactive leaf leaves out its mullion side for all three
        // gaskets, the inner one included.
        return SumOver(FOpening.FFormaNereg->Laturi(), [&](const TLatura& side) {
            const QString& kind = side.FProfil.TipProfilConsDeb;
            const bool isShared = kind == "Stulp" || kind == "TipStulp" || kind == "TipBandou";
            const bool isSkipped =
                (!alongThreshold && RO_ProfilPrag(kind)) || (isShared && !FOpening.FActiv);
            return isSkipped ? 0 : side.LengthC(cpInt);
        });
    }

    /// Of the current row, whose name it answers.
    QString AdaugaGarnituraBataie(const char* column, bool alongThreshold) {
        // Without an open table nothing is added and the window gets an empty name.
        if (!FKinds.Active())
            return {};
        const QString code = TCurrentRow(FKinds).Text(column);
        const QString name = TCurrentRow(FKinds).Text("Denumire");
        if (!code.isEmpty() && !AddPlainProfile(FRun, {code},
                                                {.Ochi = &FOpening,
                                                 .Lungime = SealedLength(alongThreshold),
                                                 .NrBuc = double(FWindow.NrBucatiTotal())}))
            FRun.Tell(FRun.RS.rsNuExistaGarnitura, {code});
        // The name belongs to the row, so it is returned even when the row has no article in this
        // column or the article isn't found.
        return name;
    }

    TConsumptionRun& FRun;
    TDataSet& FKinds;
    TOchi& FOpening;
    TFereastraUsa& FWindow;
    const TProfil& FProfil;
    QString FKind;
};

} // namespace

void ConsumGarnituriCercevea(TConsumptionRun& run, TOchi& opening) {
    TSashGaskets gaskets(run, opening);
    const TProfil& top = opening.ProfilSus();
    if (top.AreCuloriAplicate() || top.ArePlacareExt())
        gaskets.AddInColoursOfFaces();
    else
        gaskets.AddInOneColour();
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    // Copied last, since both branches above have by then set the outer name.
    window.FDenTipGarnituriBataie = window.FDenTipGarnituriBataieExt;
}
