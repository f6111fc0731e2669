#pragma once

#include "engine/calc/cutlist/cut_list.h"
#include "engine/calc/cutlist/measures/bar_parts.h"
#include "engine/records/handle.h"
#include "engine/records/profile.h"

#include <QVariant>

class TZDClientDataSet;

/// The window, panel or order that a piece is listed under.
struct TObiectDimDeb {
    QString TipObj; ///< its letter
    QString CodObj;
    QString Amplasare;
    QString Produs;
    QString ProdusFisaMontaj; ///< of a window in a panel: the panel
    int PozFerUsa = 0;
    int PozObiect = 0; ///< the same
    double Sup = 0;    ///< m², net and gross
    double SupB = 0;
};

/// The numbers of a piece's first copy, each of which counts on with the copies; 0 for none.
struct TSertarePiesa {
    int ID_Sertar = 0; ///< the drawer that it is laid in
    int ID_Rama = 0;
    int ID_RamaDeLaToc = 0; ///< the number of its window's outer frame
    int ID_FerUsa = 0;
    int ID_SertarBagheta = 0;
    int GrupaInSertar = 0; ///< its place in the drawer
};

/// What labels and machines are told of a piece. The pieces of one window share a record, so a
/// value holds until the walk sets another.
struct TDate_DimDebGen {
    TZDClientDataSet* TabelOrigine = nullptr; ///< the catalogue's table that has its article
    TFereastraUsa* FerDeCareApartine = nullptr;
    TTipAjustareConsum OptiPtConsum = tacNu;
    bool EsteArticolLaBucata = false;
    bool ActualizeazaCuloareProfil = false; ///< colours that were renamed are found by their codes
    bool LivrarePeFer = false;

    // Where it stands
    bool EsteInCCV = false;
    int NrProfilInCadru = 0;
    QString PozObligProfilOV = {};
    QString PozProfilSimpluRO = {};
    QString NrOchi = {};
    QString ObsOchiuri = {};
    bool EsteDreptunghi = false; ///< these two of its frame
    bool ToateLaturileAuAcelasiPr = false;
    int SertarBnd = 0;

    // Its window's threshold and what is mounted on that window
    QString CodPrag = {};
    QString VariantaPrag = {};
    QString DenPrag = {};
    QString DenPragScurta = {};
    bool AreAccSauPrCuLivrarePeFer = false;

    // Hardware
    bool FeroCuBroasca = false;
    TDetaliiCremon DetaliiBroasca = {};
    bool FeroCuArticol1 = false; ///< it carries an article that labels point out
    bool FeronerieModif = false;
    QString DenManer = {};
    QString CotePeProfil = {}; ///< of a rod: the places of its pieces, and those pieces
    QString PiesePeProfil = {};

    // Machining
    double UBeta1 = 90;
    double UBeta2 = 90;
    double LungBandouFrezat = 0;
    QString FunctiiDXF = {};

    // The bar that it goes with
    int IDUnicProfilBaza = 0;
    double LungProfilBaza = 0;
    bool LungSiUnghiIdenticeCuProfilBaza = false;

    // Under which number the consumption has it, unless under that of the base bar or its own; 0
    // where it has none
    std::optional<int> IDUnicProfilInConsum = {};
    int NrTermopanInConsum = 0;

    // Glass
    int NrTermopanBagheta = 0;
    int NrTermopanSpros = 0;
    bool BaghetaDirectInCadru = false;
    QString DimBaghete = {};

    // An accessory
    QString ObsAccesoriu = {};
    int ListaAccScriptIndex = -1;
};

/// The accessory that a piece is cut for.
struct TAccesoriuPiesa {
    QString Denumire = {};
    QString Grupa = {};
    int Index = 0; ///< in its list
    TZDClientDataSet* TableCulori = nullptr;
};

/// Something to cut or to deliver, for each copy of its item.
struct TPiesaDebitare {
    int Ordine = 0; ///< a TOrdineDebitare
    QString TipProfil;
    bool Excluderi = true; ///< the catalogue may keep it, or its steel, from being cut

    // Its article
    QString Cod;
    QString Varianta;
    QString Denumire;
    QString Serie;
    QString CatCuloare;
    QString CodCuloare;
    QString Culoare;
    bool swCuloarePlacare = false; ///< that colour is a cladding's
    TArrayOfTCodOtelDXF Otel;
    bool Armatura45gr = false;

    TDimensiuni_DimDebGen Dim;
    TImbinareCapat ImbinareA, ImbinareB;
    double Lung_Alaturi = 0; ///< of a rectangle: its other side
    int Cantitate = 1;       ///< for each of
    int NrBuc = 0;           ///< so many copies
    QString UM;

    // Where it goes
    TObiectDimDeb Obiect;
    QVariant NrRama;
    QString PozProfil;
    QString PozProfilSimplu;
    int IDUnicProfil = 0;
    int CodUnicElement = 0;
    TSertarePiesa Sertare;
    std::vector<int> SertareCercevele; ///< the drawers of the sashes and beads that go into it
    std::vector<TSertarBagheta> SertareBagheta;

    // Hardware
    bool AreManer = false;
    double CotaManerP = 0; ///< the handle's place on the bar, and on its steel
    double CotaManerO = 0;
    QString Fero_Marca, Fero_Desc, Fero_Set;
    QString Feronerie; ///< the line for an article of a hardware set

    TAccesoriuPiesa Accesoriu;

    /// Its type, article, colour and identifier become the profile's.
    void SetProfile(const TProfil& profile, const QString& colourCode);
    void SetJoints(const TProfil& profile);
};
