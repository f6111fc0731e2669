#pragma once

#include "engine/records/profile.h"
#include "foundation/data/zd_client_dataset.h"

#include <QMap>

#include <optional>

class TStringTreeNode;

/// A quantity below this stands for an article that doesn't apply.
inline constexpr double DoesNotApplyBelow = -1e50;

/// An article on its way into the consumption. Its tables stand on its rows.
struct TArticolConsum {
    int Pozitie = 0;
    QString Produs = {};
    QString Cod = {};
    QString Culoare = {};
    QString CodCuloare = {};
    QString Denumire = {};
    QString UM = {};
    double Cantitate = 0; ///< with the loss
    double NrBuc = 0;
    double Pierdere = 0; ///< percent
    double PretCuTaxe = 0;
    QString Valuta = {};
    TZDClientDataSet* TabelOrigine = nullptr;
    TZDClientDataSet* TabelPretOrigine = nullptr; ///< without it, the article's own
    TZDClientDataSet* TabelCulOrigine = nullptr;
    TZDClientDataSet* TabelCulAplOrigine = nullptr;
    const TProfil* Profil = nullptr;
    bool DubleazaArticol = false; ///< another name or price gets a row of its own
    QString CantStr = {};         ///< how the quantity came about, for reports
    QString CantStrEngleza = {};
    QString CodSimplu = {};   ///< without colour and suffix; empty for Cod
    QString CodInitial = {};  ///< before it was replaced; empty for the final code
    double MinuteNormare = 0; ///< 0 for the catalogue's, negative for none
    double SuprafataVopsire = 0;
    int X = 0;
    int Y = 0;
    int GramajPrestabilit = 0;      ///< in place of the catalogue's, when positive
    TStringTreeNode* Nod = nullptr; ///< for its messages; without it, the context's
};

enum class TTipModificareArticol { Nu, Adaugare, Modificare };

struct TResultAdaugaArticol {
    TTipModificareArticol tma = TTipModificareArticol::Nu;
    std::optional<double> CantitateInit_Anterioara = {}; ///< of the row that was increased
    double CantitateFinala = 0;                          ///< with the optimisers' loss
};

/// What the calculation tells the link rules of the articles that follow, and the totals that it
/// reads back. A null variant leaves its column null.
class TConsumptionState {
public:
    TConsumptionState();

    // Where articles are written. Rows are searched fastest under the indexes "OrdineCat;Cod_Mag"
    // and "SubPozitie2;OrdineCat;Cod_Mag". The last two may be null.
    TClientDataSet* cdsCnsPart = nullptr;
    TClientDataSet* cdsCnsElmPart = nullptr;
    TClientDataSet* cdsPretPerCatPart = nullptr;

    TDataSet* cdsValute = nullptr; ///< the order's exchange rates; without it, the catalogue's

    // The losses that the optimisers found, of profiles and of glass
    TZDClientDataSet cdsPierderiP;
    TZDClientDataSet cdsPierderiG;
    /// Goes to a profile's row; without a suffix, of any. What is counted in pieces has none.
    bool cdsPierderiP_Locate(const QString& um, const QString& codSimplu, const QString& culoare,
                             const std::optional<QString>& sufixCod);

    // In place of the catalogue's values
    QString CategorieConsumExtern;
    QString CatCentralizMontajExtern;
    double MinOrderQtyExtern = 0;
    QString CodCuloareDoarInTabel_Extern;
    std::optional<double> PretSimplu;
    std::optional<double> PretFaraFormarePret;
    std::optional<bool> swLivrarePeFer; ///< delivered mounted on the window

    bool swCantitateAjustataDejaDinOptiPtConsum = false; ///< the optimisers' loss is in it already
    bool swExcludeGramajInConsum = false;
    bool swExcludeMaterialeDinPret = false;
    bool EsteAccesoriu = false;
    bool FOrigine_cdsArticoleMontaj = false;
    bool FIgnoraAdaugaArticol = false; ///< articles are worked out, but not written
    void SetIgnoraAdaugaArticol(bool value) { FIgnoraAdaugaArticol = value; }

    // The element that they belong to
    int PozitieFerUsa = 0;
    QString sSubPozitie;
    QString sSubPozitie2;
    QVariant IDUnicProfil, NrRama, NrTermopan, GrupaAccesoriu, IndexAccesoriu;
    int FPrimulCodUnicElement = 0;
    int FNrBucTotalElement = 0;
    qint64 FID_ConsumElement = 0; ///< of the last element row
    void SeteazaCodUnicElm(int codUnicElm, int nrBucTotal);
    void Reset_ID_ConsumElement() { FID_ConsumElement = 0; }

    // Totals, in the base currency and in kg: since they were switched on, and of the element
    bool swSeCalculezaPretTotal() const { return FswSeCalculezaPretTotal; }
    void SetswSeCalculezaPretTotal(bool value); ///< true starts them at 0
    double PretTotal = 0;
    QMap<QString, double> PretTotalCat;
    double GreutateTotalaKg = 0;
    double PretTotal_Elm = 0;
    double GreutateTotalaKg_Elm = 0;
    void ResetPretTotal_Elm();
    // Around an element within another. Popping too often raises Exception.
    void PushAndResetPretTotal_Elm();
    void PopPretTotal_Elm();

private:
    bool FswSeCalculezaPretTotal = false;
    std::vector<std::pair<double, double>> FElementTotals;
};
