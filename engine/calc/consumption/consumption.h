#pragma once

#include "engine/records/enumerations.h"

#include <QString>

#include <functional>
#include <vector>

class TComandaCFU;
class TDataSet;
class TOVEngineBase;
class TStringTree;
struct TListaProfile;
struct TSetariProfile;

/// Shows the two trees of messages to the user.
using TProcBooleanOfObj = std::function<void(bool)>;
/// The host's editor for a profile that the bar optimiser meets for the first time.
using TOnEditSetariProfilOpti =
    std::function<void(TSetariProfile&, const TListaProfile&, TDataSet&)>;
using TArrayOfTComandaCFU = std::vector<TComandaCFU*>;

/// How the consumption of orders is added up.
struct TConsumptionSumming {
    double Dubiu = 1;                    ///< multiplies the quantities
    bool InsumeazaStrictDupaCod = false; ///< also articles of different prices share a row
    TModInsumareElemente ModInsumare = mnfuToate;
};

/// Finds the articles and the labour that an order needs, and forms its prices from their cost. The
/// rows go into the order's FConsum and FConsumElement, the prices into each item's variables, and
/// what is amiss into the two trees, under the item's name. An order that is up to date is left as
/// it is. An engine runs one calculation at a time.
class TConsum {
public:
    TConsum(TStringTree& tree, TStringTree& treeWarn, TProcBooleanOfObj afiseazaMesajeTree,
            TOVEngineBase& engine);

    /// Also finds how many bars the order needs (FNecesarProfile), where the settings ask for that.
    bool OptiPtNecesarObligatoriu = false;
    TOnEditSetariProfilOpti OnEditSetariProfilOpti; ///< is needed for that
    /// Only the changed items, quickly: no cut list, no optimising, no rounding to bars or packs.
    bool CalculareConsumPtOPozitieFaraDimDebGen = false;

    /// Answers whether the trees hold messages; false when the calculation is blocked.
    bool CalculatieConsum(TComandaCFU& order, bool showsMessages = false);

    struct TSummed {
        bool swAuFostMesaje = false;
        QString ValutaFinala; ///< that of the first order
    };
    /// Calculates the orders, and adds them up in the engine's cdsConsum.
    TSummed CalculatieConsumInsumat(const TArrayOfTComandaCFU& orders,
                                    const TConsumptionSumming& summing, bool showsMessages = false);
    /// Adds one more to that table, which is ordered by "OrdineCat;Cod_Mag".
    void AdaugaComandaLa_cdsConsum(TComandaCFU& order, const TConsumptionSumming& summing);

private:
    bool ShowMessages(bool showsMessages);

    TStringTree& FTree;
    TStringTree& FTreeWarn;
    TProcBooleanOfObj FAfiseazaMesajeTree;
    TOVEngineBase& FOVEng;
};
