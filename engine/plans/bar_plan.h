#pragma once

#include "engine/records/enumerations.h"
#include "foundation/records/colours.h"
#include "foundation/records/name_values.h"
#include "foundation/records/profiles.h"

#include <QDateTime>

#include <array>
#include <vector>

// Which pieces are cut from which bars. Lengths are millimetres, angles degrees.

/// A piece to cut, with all that its label may show.
struct TDeOptimizat {
#define LISTED(type, name) type name{};
#define SAVED LISTED
#define UNSAVED LISTED
#include "engine/plans/piece_fields.inc"
#undef UNSAVED
#undef SAVED
#undef LISTED

    // In files and tables these stand as CodOtel0 to CodOtel9, DenOtel0S and so on.
    using TTen = std::array<QString, 10>;
    TTen CodOtel, DenOtel, DenOtelS;
    TTen LabelCod, LabelVal;

    QList<TOVNameValuePairStr> CampSup; ///< the order's extra fields, once CampSupXML is read

    const QString& CodOtelX(int nr) const; ///< raises Exception outside 0 to 9
    const QString& DenOtelX(int nr) const;
    double LungTaiere_GrosT() const {
        return LungTaiere + GrosT;
    }
    double C_OtelP0() const {
        return Punct0LaCapatA ? C_OtelA : C_OtelB;
    }

    /// The profile that this one was derived from, or else itself.
    int IDUnicProfilBazaOricare() const {
        return IDUnicProfilBaza ? IDUnicProfilBaza : IDUnicProfil;
    }
    /// The same, if both are cut alike.
    int IDUnicProfilBazaLungUnghiIdentice() const {
        return LungSiUnghiIdenticeCuProfilBaza ? IDUnicProfilBazaOricare() : IDUnicProfil;
    }

    QString ValoareCampSup(const QString& denumire);
    void InitializeazaCampSupDinXML();
    QString GenereazaXMLDinCampSup() const;
};

/// A bar or an offcut with the pieces that are cut from it.
struct TOptimizat {
    int Lung = 0;
    bool Bara = false;                 ///< a whole bar, not an offcut
    std::vector<TDeOptimizat> Profile; ///< in the order of cutting
    double LungRamas = 0;
    bool swCeARamasEsteRest = false; ///< what is left goes into the stock
    bool swRestulSeTaieInDoua = false;
    int LungRest2 = 0;

    // Where it came from; 0 for what isn't known
    int SertarRestIntrat = 0;
    qint64 IDRestIntrat = 0;
    int CodCicluProdRestIntrat = 0;
    int NrFisierCNCRestIntrat = 0;
    qint64 ID_InStoc = 0;

    // Where its offcuts went
    int SertarRestRezultat = 0;
    int SertarRest2Rezultat = 0;
    int IDRestRezultat = 0;
    int IDRest2Rezultat = 0;
    qint64 ID_InStocRestRezultat = 0;
    qint64 ID_InStocRest2Rezultat = 0;
    int CodCicluProdRestRezultat = 0;
    int NrFisierCNCRestRezultat = 0;

    bool swCopiat = false;
    bool swLMT2 = false; ///< holds the second dimension of a saw that cuts two at once

    double LungimePierdere() const;
    void SetLungRamas(double value) { LungRamas = std::max(value, 0.0); }
    /// An offcut longer than `lungMaxRest` is halved, or has `lungRest2` cut off.
    void Set_swRestulSeTaieInDoua(int lungMaxRest, int lungRest2);

    // Pieces with ExDebInOpti have their room on the bar, but another machine cuts them.
    int LengthProfileCuExDebInOpti() const;
    int LengthProfileFaraExDebInOpti() const;
    void StergeProfileExDeb(int lungMaxRest, int lungRest2); ///< their room becomes offcut
};
using TArrayOfTOptimizat = std::vector<TOptimizat>;

/// How a profile is optimised.
struct TSetariProfile {
    double GrosimeDisc = 0;        ///< the saw's kerf
    bool GrosimeDiscDubla = false; ///< two blades: a cut at each end of a piece
    bool NrMinimBare = false;      ///< the fewest bars count, whatever is left of them
    bool NrMinimBareDarCuDomeniu2 = false;
    int LungMinCapeti = 0; ///< less is waste
    int Domeniu2 = 0;      ///< offcuts from LungMinCapeti up to this are avoided
    int PierdereLaInceput = 0;
    int PierdereLaSfarsit = 0;
    bool IndreaptaRest = false; ///< one more cut squares the offcut
    bool IndreaptaSiPierderea = false;
    bool OptimizareDubla = false; ///< two bars are cut together
    bool OptimizareSimplaPeUltimaBaraDacaIntra = false;
    bool ComandaUtilaje = false;
    QString Grupare;
    QString GrupaSertarRest; ///< the group of drawers for its offcuts
    bool swDenProfilDinStoc = false;
    bool IgnoraMsgFolosit = false;
    QString CodBacSudura;
    int LimitaVechimeRest = 0; ///< older offcuts are used even when that leaves a new one
    bool SetariModificateManual = false;
};

/// The settings of the machine that cuts a profile, as a saved plan tells them.
struct TSetariCNC {
#define SETTING(type, name) type name{};
#define OWN_SETTING SETTING
#include "engine/plans/cnc_settings.inc"
#undef OWN_SETTING
#undef SETTING
};

/// The whole bars of one length.
struct TBaraStoc {
    int Lungime = 0;
    qint64 StocInitial = 0;
    qint64 StocRamas = 0;
};

/// One profile of a plan: what it is, its stock, and the bars that it is cut from.
struct TListaProfile {
    QString Marca, SerieBD, Serie;
    QString Cod, SufixCod, CodMasina, Denumire;
    QString TipProfil;
    TTipProfilSimplu TipProfilSimplu = TTipProfilSimplu::Nedeterminat;
    TCuloareSimplu Culoare;
    QString CategorieCuloare, CodCuloare, DenCuloare, CuloareInt, CuloareExt;
    QString CodCuloareAfisata, CuloareAfisata;
    double C_Total = 0, C_Latime = 0, C_Inaltime = 0, C_Buza = 0;

    TSetariProfile Setari;
    TSetariCNC SetariCNC;
    TTipAjustareConsum OptiPtConsum = TTipAjustareConsum::tacNu;
    TTipImpartPrInDebLaBara ImpartPrInDebLaBara = tipNu;

    // The stock
    int NrStoc = 0;
    qint64 StocBare = 0, StocCapeti = 0, BareRamase = 0;
    int LungBaraMax = 0;
    std::vector<TBaraStoc> BareStoc;

    // The result
    TArrayOfTOptimizat Opti;
    std::vector<TDeOptimizat> ExOpti;  ///< pieces that the machine doesn't cut
    int NrRamaseDupaOpti = 0;          ///< pieces that found no bar
    double vPierdere = 0, vCapeti = 0; ///< per cent
    int vNrCapetiIn = 0, vNrCapetiOut = 0, vLungCapetiOut = 0;
    int vNrBareIn = 0, vNrBareInMinim = 0;

    // How the search came to it
    double IndiceOpti = 0; ///< the loss that was good enough for a bar
    int LungBaraOK = 0;    ///< the only length of whole bars; 0 for any
    bool swPierdereMinProgresiva = false;
    bool swDeOptiInitSortatInvers = false;

    // For a machining centre
    QString CodPtCentru, CodPtPrelucrare, Serie_Centru, Marca_Centru, ELUWORKS_BFileDB;
    bool sw180MinusUnghi = false, swInverseazaUnghiuri = false, swTaiereInPlanulDoi = false;

    QString MarcaPentruCentru() const { return Marca_Centru.isEmpty() ? Marca : Marca_Centru; }
    QString SeriePentruCentru() const { return Serie_Centru.isEmpty() ? Serie : Serie_Centru; }
    QString CuloareCompleta() const { return Culoare.CuloareCompleta(); }
    bool IdenticCu(const TListaProfile& other) const;
    int LungMaxBara() const;

    // The offcuts of a bar, by its index
    int LungimeRestDePusInStoc(int bar) const;
    int LungimeRest2DePusInStoc(int bar) const;
    int NrBucRestDePusInStoc(int bar) const;
    /// Whether halving the offcut would leave no room for the pieces that another machine cuts.
    bool
    RestulFaraPrExDebInOptiSeTaieInDouaSiPrExDebNuIntraPeCeleDouaJumatati(int bar,
                                                                          int lungMaxRest) const;

    // Sums
    int NrTotalBucResturiDePusInStoc() const;
    int NrProfileOptimizate() const; ///< one less than its pieces for each bar
    int NrBareIn(int lungBara) const;
    qint64 LungTotalIntrat() const;
    qint64 LungTotalBareIntrate() const;
    double LungTotalProfileDebitate() const;
    double LungTotalProfileOptimizate() const;
    double LungTotalResturiDePusInStoc() const;
    double LungTotalPierdere() const;
    double PierdereTotalaCalculata() const; ///< a share of 1
    double LungTotalExOpti() const;

    bool AreProfileExDebInOpti() const;
    void StergeProfileExDebInOpti(int lungMaxRest, int lungRest2); ///< bars left empty go, too
};
using TArrayOfTListaProfile = std::vector<TListaProfile>;

/// The measures of some bars.
struct TDetaliiOptimizare {
    double LungUtil = 0;
    double LungCapeti = 0; ///< of the new offcuts
    qint64 LungBare = 0;   ///< of the whole bars
    double LungTotal = 0;
    int NrCapetiIn = 0;
    int NrCapetiOut = 0;
    int NrBare = 0;
    double ProcentPierdere = 0;
    double ProcentCapeti = 0;
    int NrExOpti = 0;
    int NrRamaseDupaOpti = 0;
};

/// The orders whose pieces are on a plan's bars: "A, B", and their codes as "|1|2|".
struct TComenziDinOptimizari {
    QString Nume;
    QString Oferte;
    QString Comenzi;
};
TComenziDinOptimizari ListaComenziDinOptimizari(const TArrayOfTListaProfile& plan);

bool ListaAreProfileExcluse(const TArrayOfTListaProfile& plan);
