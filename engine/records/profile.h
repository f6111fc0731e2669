#pragma once

#include "engine/records/enumerations.h"
#include "foundation/records/colours.h"

#include <functional>
#include <vector>

/// One profile bar as it stands in a window. Lengths are millimetres; St and Dr are its left and
/// right end. An empty one has zeros everywhere, also in its colours.
struct TProfil {
    QString Cod;
    QString Varianta;
    QString Denumire;
    QString Serie;
    QString Marca;

    // Colours: its own, the foils inside, outside and on the rebate, and the outer cladding.
    int VariantaCodCuloare = 0; ///< how this article's colour code is formed
    TCuloareBaza CulBaza{{}, {}, {}, {}, 0, 0, {}, {}};
    TCuloare CulAplInt = FaraCuloare();
    TCuloare CulAplExt = FaraCuloare();
    TCuloare CulAplFlt = FaraCuloare();
    TCuloare CulPlcExt = FaraCuloare();
    QString CuloarePlcObs;
    QString FunctieCodCuloare;
    bool PermiteCulAplInt = false;
    bool PermiteCulAplExt = false;
    bool PermiteCulAplFlt = false;
    bool PermiteCulAplIntCaProfil = false;
    bool PermiteCulAplExtCaProfil = false;
    bool PermiteCulAplFltCaProfil = false;
    QString SufixCod;
    QString SufixCodCuloareApl; ///< ends the full colour code when there are foils

    QString TipProfil;
    QString TipProfilConsDeb; ///< its type in consumption and cutting
    QChar IntExt;             ///< 'I' inside, 'E' outside
    bool BaghetaPeExterior = false;
    bool InversareIntExtBlocata = false;

    // The cross-section.
    double C_Total = 0;
    double C_Latime = 0;
    double C_Int = 0;
    double C_Geam = 0;
    double C_Otel = 0;
    double C_Luft = 0;
    double C_Buza = 0;
    double C_GarnBuza = 0;
    double C_GarnGeam = 0;
    double C_Prag = 0;
    double C_GeamBaza = 0;
    double C_BuzaBaza = 0;
    double C_LuftSpreToc = 0;
    double C_LuftSupCcv = 0;
    double C_LuftCcvMinCerutDeFero = 0; ///< the least air gap that the sash's hardware needs
    double C_LuftSupCcvUser = 0;

    // Corner joints.
    bool UnghiIntregSt = false; ///< cut square
    bool UnghiIntregDr = false;
    bool PrindereMecSt = false; ///< screwed, not welded
    bool PrindereMecDr = false;
    double CotaImbSt = 0;
    double CotaImbDr = 0;
    double CotaImbStDesen = 0;
    double CotaImbDrDesen = 0;
    double CotaOtelImbSt = 0;
    double CotaOtelImbDr = 0;
    QString IDUnicImbinareSt; ///< "-" for none
    QString IDUnicImbinareDr;
    QString DenImbinareSt;
    QString DenImbinareDr;
    QString CodImbinareSt;
    QString CodImbinareDr;

    // Steel.
    QString CodOtel;
    QString DenOtel;
    QString FuncDXFOtel;
    bool swIx = false; ///< the steel is turned: its `Ix` bears the load, not its `Iy`
    double WNecesar = 0;
    double WCalculat = 0;
    bool Armatura45gr = false;

    // Identifiers within its item. Steel and the pieces that rules make have a block each.
    static constexpr int NrIDOtel = 10;
    static constexpr int NrIDFunctii = 50;
    int IDUnicProfil = 0;
    int IDUnicProfilOtel = 0;
    int IDUnicProfilFunctii = 0;
    int IDUnicProfilFunctiiLiber = 0; ///< the next free one of that block
    int IDUnicProfilBagheta = 0;
    int IDUnicProfilBaghetaSup = 0;
    int IDUnicProfilBaghetaSupExt = 0;
    int CodUnicElement = 0;

    // How a mullion is fixed at its two ends.
    int TipPrindere1 = 0; ///< 0 or less for none
    int TipPrindere2 = 0;
    QString CodPrindere1;
    QString CodPrindere2;
    double C_Otel1 = 0;
    double C_Otel2 = 0;
    double C_Bandou1 = 0;
    double C_Bandou2 = 0;
    int UltimaRegulaPrindereBandou = 0;
    double C_ActivStulp = 0;
    double C_InactivStulp = 0;
    QString PrindereBndProfileEx;

    int RazaCurburaMin = 0;
    QString Material;
    QString Obs;
    bool ExDebitare = false; ///< it is cut under the code that the rules make
    QString CodDinFunctii;

    void Reset() { *this = {}; }
    bool IsEmpty() const { return Cod.isEmpty(); }
    const QString& CodDinFunctiiDacaEsteExDebitare() const;
    bool AreIDUnicProfilOricare(int id) const; ///< its own, its steel's, a rule's or a bead's

    // Dimensions.
    double Cota(TTipCotaProfil level) const;
    void SeteazaC_Geam(double difference) { C_Geam = C_GeamBaza + difference; }
    double C_LuftSupCcvTotal() const { return C_LuftSupCcv + C_LuftSupCcvUser + C_LuftSpreToc; }
    double C_Bandou12() const { return C_Bandou1 + C_Bandou2; }
    double CotaDeAdausDeLaFaltPeCcvLaFaltPeStulp() const { return 2 * C_Int + C_Luft; }
    /// Widens the air gap to what the hardware needs, and answers whether it had to.
    bool AjusteazaLuftulCaSaCorespundaCuCeeaCeCereFeroneria(double frameAirGap);

    // Corner joints.
    void ReseteazaImbColt();
    void ReseteazaImbColtSt();
    void ReseteazaImbColtDr();
    bool AreImbinariColt() const; ///< at both ends
    bool UnghiIntregStDr() const { return UnghiIntregSt && UnghiIntregDr; }

    // Steel, and how far it stands back from each end of a frame's bar and of a mullion.
    void ReseteazaArmatura();
    QString CodOtelCuFunctieDXF() const; ///< "CODE>DXF(…)"
    void SetCodOtelCuFunctieDXF(const QString& text);
    double CotaOtelSt() const;
    double CotaOtelDr() const;
    double C_Otel1Bnd() const;
    double C_Otel2Bnd() const;

    // Colours.
    TCuloareSimplu GetCulori() const;
    QString CuloareCompleta() const { return GetCulori().CuloareCompleta(); }
    QString CodCuloareCompleta() const;
    QString CodCuloareCompletaCuCodCuloareBaza(const QString& baseCode) const;
    bool AreCuloriAplicate() const;
    bool CulAplDiferite() const; ///< two of its foils differ
    bool ArePlacareExt() const { return !CulPlcExt.Culoare.isEmpty(); }
    /// Takes all of the cladding but its price category and suffix, and drops the remark.
    void SchimbaCuloarePlacare(const TCuloare& cladding);
    void Set_CuloarePlcObs(const QString& remark, const QString& onlyForCladding);

    bool operator==(const TProfil&) const = default;

private:
    static TCuloare FaraCuloare() { return {{}, {}, {}, {}, {}, 0, {}}; }
};

/// An additional profile, as dialogs and files hand it over.
struct TProfilSup {
    TProfil Profil;
    bool swVizibil = false;
    bool LivrarePeFer = false; ///< delivered mounted on the window
};

/// A profile to cut.
struct TProfilLung {
    bool ExDebitare = false;
    TProfil Profil;
    QString CodCuloare;
    QString FunctieDXF;
    double Lungime = 0;
    int NrBuc = 0;
    double U1 = 0;
    double U2 = 0;
    double UBeta1 = 0;
    double UBeta2 = 0;
    bool swCuloarePlacare = false;
    TTipAjustareConsum OptiPtConsum = tacNu;
    bool EsteArticolLaBucata = false;
    TCapatCotaPozitionareProfil CapatCotaDif = ccpCentrat;
    TStartCotaPozitionareProfil StartCotaDif = scpAx;
    double C_Dif = 0;
    QString CodPtPrelucrari;
    std::vector<TProfilLung> Derivate; ///< what its own link list gives in turn
};
using TArrayOfTProfilLung = std::vector<TProfilLung>;

struct TLungSiID {
    double Lung = 0;
};
using TArrayOfTLungSiID = std::vector<TLungSiID>;

/// A steel reinforcement that a profile may take.
struct TCodOtelDXF {
    QString Cod;
    QString Denumire;
    QString DenumireScurta;
    QString SufixCod;
    double LungBara = 0;
    double LungBara2 = 0;
    double LungBara3 = 0;
    TTipAjustareConsum OptiPtConsum = tacNu;
    double DeviatieDebitareMMperM = 0;
    double DeviatieDebitare = 0;
    bool ExDebitare = false;
    QString FunctieDXF;
    bool EsteOtelAles = false; ///< the chosen one

    bool operator==(const TCodOtelDXF&) const = default;
};
using TArrayOfTCodOtelDXF = std::vector<TCodOtelDXF>;

// The steel of a side, made when a script asks for it.
using TProcListaOtelInOchi = std::function<TArrayOfTCodOtelDXF(TPozitieProfilSDSJ side)>;
using TProcListaOtelLatura = std::function<TArrayOfTCodOtelDXF()>;

/// A point along a profile where something is fixed to it.
struct TLegT {
    double Cota = 0; ///< from the profile's start
    double CotaPlusBuza = 0;
    double Unghi = 0;
    QString Cod;
    TTipLegT Tip = tltBandou;

    bool operator==(const TLegT&) const = default;
};
using TArrayOfLegT = std::vector<TLegT>;

/// "12.3,15,90,B1;" for each point, to one decimal and without its kind.
QString LegTInText(const TArrayOfLegT& points);
TArrayOfLegT TextInLegT(const QString& text); ///< what is missing reads as 0 or empty

/// The drawer in which the beads of a filling are laid.
struct TSertarBagheta {
    int Sertar = 0;
    QString NrUmplutura;
};
