#pragma once

#include <QString>

#include <initializer_list>
#include <optional>

/// The kinds of catalogue tables. Those from tabProfile on exist once for each profile series.
enum TTabelBazaDate : quint8 {
    tabSeriiProfile,             ///< profile series
    tabSetariSeriiProfile,       ///< settings of each series and sub-series
    tabSetariFeronerieImplicita, ///< default hardware
    tabSetariOptiPtConsum,       ///< saw and welder settings
    tabManopera,                 ///< labour
    tabManoperaMontaj,           ///< labour of installation
    tabUmpluturi,                ///< what fillings are made of
    tabTipuriUmplutura,          ///< glass units and panels
    tabScriptPretTermopan,       ///< scripts that price and check glass
    tabSprosuriAplicateProfile,  ///< glazing bars on the glass
    tabSprosuriAplicateCulori,
    tabSprosuriInterioareProfile, ///< glazing bars inside the glass unit
    tabSprosuriInterioareCulori,
    tabValuta,   ///< currencies
    tabAdausuri, ///< price additions
    tabAdausuriMontaj,
    tabAdausuriAccesorii,
    tabCatAdausuri, ///< categories of additions and of the listings
    tabCatListConsum,
    tabCatListFisaFer,
    tabCatListGreutate,
    tabCatListDiverseCat,
    tabCatListComProfile,
    tabCatListComFeronerie,
    tabCatExportConsum,
    tabAccesorii, ///< accessories
    tabAccesoriiCulori,
    tabAccesoriiComp,  ///< what accessories are made of
    tabSetariRapoarte, ///< reports
    tabArticoleMontaj, ///< installation articles
    tabImaginiSerii,
    tabArticoleFeronerie, ///< hardware articles
    tabFurnizorFeronerie,
    tabDesenArtFer,             ///< drawings of hardware articles
    tabScriptFeronerie,         ///< has no table
    tabValoriGlobale,           ///< named numbers for rules and scripts
    tabFunctiiDXF,              ///< where a profile stands in the drawing of another
    tabProfile,                 ///< profiles
    tabProfilePreturi,          ///< their prices, by colour
    tabCulori,                  ///< base colours
    tabCuloriPlc,               ///< colours of claddings
    tabCuloriApl,               ///< foils
    tabCuloriAplExOptiPtConsum, ///< colours that are not optimised for consumption
    tabFeronerie,               ///< the rows of all hardware sets
    tabListaSeturi,             ///< hardware sets
    tabDesenSetFer,             ///< drawings of hardware sets
    tabTipGarnituri,            ///< kinds of gaskets
    tabSipciSiGarnituri,        ///< beads and gaskets, by glass thickness
    tabMontaj,                  ///< kinds of installation
    tabScurgere,                ///< kinds of drainage
    tabImbinariColt,            ///< corner joints
    tabOptiuniSel,              ///< options to choose from
    tabTransmitPrComb,          ///< heat transfer of pairs of profiles
    tabParamPerformanta,        ///< declared performance
    tabSeturiPrCcv,
    tabSeturiPrToc,
    tabSchimbareProfile, ///< what becomes of each in another series
    tabSchimbareTermopan,
    tabSchimbareFeronerie,
    tabFonicSimplaRw, ///< sound insulation
    tabFonicSimplaRwCtr,
    tabFonicCulisantaRw,
    tabFonicCulisantaRwCtr,
    tabRezistentaCcv, ///< the largest sashes
};
inline constexpr int TableKindCount = tabRezistentaCcv + 1;

/// A set of table kinds: `{tabProfile, tabCulori}`.
class TTabeleBazaDate {
public:
    constexpr TTabeleBazaDate() = default;
    constexpr TTabeleBazaDate(std::initializer_list<TTabelBazaDate> kinds) {
        for (const TTabelBazaDate kind : kinds)
            FBits |= quint64(1) << kind;
    }
    static constexpr TTabeleBazaDate All() { return OfBits(~quint64(0)); }

    constexpr bool Contains(TTabelBazaDate kind) const { return FBits >> kind & 1; }
    constexpr bool IsEmpty() const { return FBits == 0; }
    constexpr TTabeleBazaDate operator|(TTabeleBazaDate other) const {
        return OfBits(FBits | other.FBits);
    }

private:
    static constexpr TTabeleBazaDate OfBits(quint64 bits) {
        TTabeleBazaDate kinds;
        kinds.FBits = bits;
        return kinds;
    }

    quint64 FBits = 0;
};

enum class TTableGroup : quint8 {
    None,
    General,
    Currency,
    Series,
    SeriesChange,
    Miscellaneous,
};
TTableGroup GroupOfTable(TTabelBazaDate kind);

/// "Manopera.cds"; a series' table begins with the series' code. Empty for the kinds whose users
/// name the file.
QString TableFileName(TTabelBazaDate kind, const QString& seriesCode = {});

/// The other way round, also for the tables of series changes ("P70_A65Standard_Profile.cds") and
/// of accessories' colours.
std::optional<TTabelBazaDate> KindOfTableFile(const QString& fileName);
