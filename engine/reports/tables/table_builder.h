#pragma once

#include "engine/calc/cutlist/order_parts.h"
#include "engine/model/fwd.h"

#include <QStringList>

#include <functional>
#include <memory>
#include <optional>
#include <vector>

class TBazaDateCDS;
class TConsum;
class TDataSet;
class TOVEngineBase;
class TPanluxBaza;

enum class TListingResult { Ok = 1, Cancel = 2, Abort = 3 };

/// The logo on a document.
struct TLogoChoice {
    bool swAfiseazaSigla = false;
    int NrUnicSigla = 1;
};

/// A host's way to choose among several logos.
class ILogoChooser {
public:
    virtual ~ILogoChooser() = default;

    virtual void Prepare() = 0;
    virtual bool IsAlwaysShown() const = 0;
    virtual QString LogoName() const = 0; ///< one that it knows without asking, or empty
    virtual void ApplyLogo(const QString& name) = 0;
    virtual void ApplyLogo(int number) = 0;
    virtual TListingResult ShowModal() = 0;
    virtual TLogoChoice Choice() const = 0;
    virtual bool RemembersChoice() const = 0;
};

/// What the user has answered about a glass order.
struct TGlassOrderChoice {
    TListingResult Result = TListingResult::Ok;
    QStringList Unchecked = {}; ///< the kinds of glass to leave out
    TLogoChoice Logo = {};
};

/// Which profiles that travel loose are summed up.
struct TLooseProfiles {
    bool swProfileSuplimentare = false; ///< frame extensions
    bool swProfileLacrimar = false;     ///< drip profiles
    bool swProfileImbinare = false;     ///< couplings
};

struct TOfferSheetOptions {
    bool TablouTamplarie = false; ///< a schedule of the joinery: without prices
    TLooseProfiles Profiles = {};
    bool swIncludeAccExcluseDinCom = false;
};

struct TMountingSheetOptions {
    TLooseProfiles Profiles = {};
    bool swIncludeAccExcluseDinCom = false;
    bool swIncludeArtLivratePeFer = false; ///< also what is delivered mounted on a window
};

struct TWindowListOptions {
    bool swXNrBucati = false;      ///< a row for each piece,
    bool swXNrCadre = false;       ///< and for each of its frames
    int FiltruCodUnicElement = -1; ///< of pieces, only that one
};

/// Fills the engine's DateList() for reports. What a row has drawn goes into the lists of the
/// engine's DefRapoarte(), which only grow here. Errors pass on to the caller.
class TCreareTableleListare {
public:
    using TOrders = std::vector<TComandaCFU*>;

    explicit TCreareTableleListare(TOVEngineBase& engine);
    ~TCreareTableleListare();

    bool ApelPentruOVTarkon = false; ///< it works for the tracking of production
    bool Consum_InsumeazaStrictDupaCod = false;
    QByteArray StrmLastOpti; ///< kept for the host
    TLogoChoice Logo;        ///< of the last offer or glass order

    // A host's hooks. Any of them may be empty.
    std::function<void(bool)> AfiseazaMesajeTree;
    std::function<ILogoChooser*()> GetFormSelectLogo;
    /// Is told the kinds of glass, and the order if it is only one.
    std::function<TGlassOrderChoice(const QStringList& glass, TComandaCFU* order)>
        FormSetariComandaGeam;

    TConsum& Consum() const { return *FConsum; }
    TPanluxBaza& PanluxBaza() const { return *FPanluxBaza; }
    void RefreshBazadate();

    // Offers and installation
    TListingResult CreazaTabelOfertare(TComandaCFU* order, const TOfferSheetOptions& options);
    void CreazaTabelFisaMontaj(const TOrders& orders, const TMountingSheetOptions& options);
    /// From the cut list that the engine holds. Without any kind it takes all profiles.
    void CreazaTabelFisaMontajImb(const TLooseProfiles& kinds, bool withDeliveredOnWindow);
    /// The installation's materials, of one order or summed over all. Answers their currency.
    QString CreazaTabelListareConsumMontaj(TComandaCFU* selected, const TOrders& orders,
                                           bool insumat);
    void CreazaTabelListaOferte(const TOrders& orders); ///< the design database's rows

    // Production
    void CreazaTabelListaFerUsi(const TOrders& orders, const TWindowListOptions& options);
    void CreazaTabelDimGeam(const TOrders& orders, bool swOBucataPerLinie);
    /// With `autoPreview` the user isn't asked.
    TListingResult CreazaTabelComandaGeam(const TOrders& orders, bool swOBucataPerLinie,
                                          bool autoPreview);
    void CreazaTabelPanlux(const TComandaCFU& order); ///< the tables of PanluxBaza()
    /// False, after a message, unless the user may list such documents of all the orders.
    bool MayListProduction(const TOrders& orders) const;

    // Totals
    double CalculeazaGreutateTotala(const TOrders& orders, int& termenAprovizionare); ///< in kg
    static int CalculeazaNrFerUsiTotal(const TOrders& orders);
    TElementeComenzi ColecteazaObiecteListare(const TOrders& orders, bool withShaped = true) const;

private:
    void CollectPanel(TPanou& panel, TElementeComenzi& parts) const;
    void Calculate(const TOrders& orders);
    void MakeCutList(const TOrders& orders, bool forOffer);
    QString SumConsumption(const TOrders& orders, bool strictlyByCode);
    QString WeightFilter();
    TListingResult ChooseLogo();

    TOVEngineBase& FOVEng;
    std::unique_ptr<TBazaDateCDS> FTab;
    std::unique_ptr<TConsum> FConsum;
    std::unique_ptr<TPanluxBaza> FPanluxBaza;
};
