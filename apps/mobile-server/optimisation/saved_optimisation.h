#pragma once

#include <QByteArray>
#include <QString>

#include <vector>

class TOVXMLNode;

/// Whether a range of lengths is excluded outside or inside its bounds.
enum class TModExDomeniuOpti : quint8 { ModExDomeniu_Ext, ModExDomeniu_Int };

/// How the optimisation corrects the order's consumption.
enum class TTipAjustareConsum : quint8 {
    tacNu,
    tacOptiPtConsum,
    tacRotunjesteInSusLaBara,
    tacOptiPtConsum_Manual
};

/// The settings of the machine that cuts a profile.
struct TSetariCNC {
#define SETTING(type, name) type name{};
#define OWN_SETTING SETTING
#include "apps/mobile-server/optimisation/cnc_settings.inc"
#undef OWN_SETTING
#undef SETTING
};

/// How a profile is optimised.
struct TSetariProfile {
    bool NrMinimBare = false;
    bool NrMinimBareDarCuDomeniu2 = false; ///< not stored
    int Domeniu2 = 0;
    int LungMinCapeti = 0;
    bool OptimizareDubla = false;
    bool OptimizareSimplaPeUltimaBaraDacaIntra = false;
    bool ComandaUtilaje = false;
    QString Grupare;
    QString GrupaSertarRest; ///< the group of drawers for its offcuts
    bool swDenProfilDinStoc = false;
    bool IgnoraMsgFolosit = false;
    QString CodBacSudura;
    int LimitaVechimeRest = 0;
    bool SetariModificateManual = false; ///< not stored
};

/// A piece to be cut, with the options that were chosen for its window.
struct TDeOptimizat {
    QString OptiuniSelFerUsa;
    QString OptiuniSelComplet;
};

/// A bar or an offcut that is cut, with where it came from; 0 for what isn't known.
struct TOptimizat {
    int Lung = 0; ///< mm
    int SertarRestIntrat = 0;
    qint64 IDRestIntrat = 0;
    qint64 ID_InStoc = 0;
    std::vector<TDeOptimizat> Profile; ///< what is cut from it
};

/// A profile of an optimisation with the bars that it is cut from.
struct TListaProfile {
    QString Cod;
    int NrStoc = 0;
    TTipAjustareConsum OptiPtConsum = TTipAjustareConsum::tacNu;
    TSetariProfile Setari;
    TSetariCNC SetariCNC;
    std::vector<TOptimizat> Opti;
    std::vector<TDeOptimizat> ExOpti; ///< pieces that the machine doesn't cut
    int NrRamaseDupaOpti = 0;         ///< pieces that are left over
};

/// Reads what a saved optimisation used. It is XML or of the older binary form; of anything else
/// nothing is read. Raises EFormatError or EConvertError for a damaged one.
std::vector<TListaProfile> CitesteOptimizareProfile(const QByteArray& content);

/// Older optimisations have no node of their own for the machine, but a few of its settings among
/// those of the profile. Either node may be missing.
TSetariCNC CitesteSetariCNCDinXML(const TOVXMLNode* setari, const TOVXMLNode* setariCNC);
