#pragma once

#include "engine/selection/selection.h"
#include "foundation/catalogue/code_names.h"
#include "foundation/data/zd_client_dataset.h"

#include <QSet>

#include <array>

/// A host's lists for the glass units' names, and for the values that narrow them.
struct TListeTermopan {
    TStringList* Term = nullptr;
    TStringList* Gros = nullptr;
    TStringList* Gaz = nullptr;
    std::array<TStringList*, 6> Cat = {};
    TStringList* Furnizor = nullptr;
};

/// The glass units that a sub-series accepts: by the thicknesses that its beads hold, its own
/// lists, the offer zones, and what the user ticks and types. A window takes no other glass.
class TSelectieTermopanBaza : public TSelectieCuValori {
public:
    TSelectieTermopanBaza();

    QString FurnizorFix;                                 ///< only this supplier's glass
    QString SubStrTermopan;                              ///< stands somewhere in the name
    QString StratSel;                                    ///< the code of a layer that the glass has
    bool FiltreazaTermopaneDupaFurnizorTermopan = false; ///< kept for the host
    TListaCodDen ListaStraturi;

    // Setting up
    void Initializeaza(const TListeTermopan& lists, bool translated);
    void SeteazaDateCache(TFolderCache* cache);
    /// Whether the lists of values show only what the filtered glass units have.
    bool FiltrareGrupeFiltru() const { return FFiltrareGrupeFiltru; }
    void SetFiltrareGrupeFiltru(bool follows);
    void Reseteaza();

    // The lines that the user has ticked
    TStringList& GrosSel() { return FValori[Grosime].Bifate; }
    TStringList& GazSel() { return FValori[Gaz].Bifate; }
    TStringList& CatSel(int category) { return FValori.at(size_t(Gaz + category)).Bifate; } ///< 1-6
    TStringList& FurnizorSel() { return FValori[Furnizor].Bifate; }
    bool ExistaSelectiiFiltru() const;
    void ReseteazaFiltruSelectiiUtilizator();

    // Filling the host's lists. The one that the user has just ticked in loses no line.
    bool UpdateTables(); ///< false when the catalogue has no glass units
    /// Catches up with the series, the sub-series and the fixed supplier.
    void InitBeforeShow(bool forceRebuild, const TStringList* justTicked = nullptr);
    void RefaceFiltrul(const TStringList* justTicked = nullptr);
    void UpdateCategories(const TStringList* justTicked);

    /// Whatever the user has ticked or typed.
    bool SubSeriaAcceptaTermopan(const QString& name);

private:
    enum { Grosime, Gaz, Furnizor = Gaz + 7, NrListe };

    void RefaceFiltruGrosimeBaghete();
    void RefaceTermopanePermise();
    void CompleteazaTermopane();
    int GrosimeDinStraturi();
    QString FiltruSubSerie() const;
    QString ExpresieFiltru() const;
    bool EsteNepermis(const TDataSet& glass) const;
    QString ConditieFurnizorFix() const;
    QStringList LiniiDinTabel(const TListaValori& list);
    void RefaceListaTerm(bool onlyAllowed);

    std::array<TListaValori, NrListe> FValori;
    TStringList FTermFaraGazda;
    TStringList* FTerm = &FTermFaraGazda;
    bool FRefaceListaTerm = false;
    bool FFiltrareGrupeFiltru = false;
    bool FDenumireTrad = false; ///< names are searched as they are translated

    // What was worked out, and for whom.
    std::optional<QString> FSerieProfileFiltru;
    QString FFiltruGrosimeBaghete;
    std::optional<std::pair<QString, QString>> FSubSerieTermPerm;
    QString FFiltruTermopanSubSerie;
    QSet<QString> FTermopanePermise, FTermopaneNepermise;
    QString FFurnizorFixFiltru;
    TCachedFile FFisierStraturi, FFisierTermopane;

    TZDClientDataSet cdsStraturi, cdsTermopane, cdsSeriiProfile, cdsSetariSeriiProfile,
        cdsSipciSiGarnituri;
};
