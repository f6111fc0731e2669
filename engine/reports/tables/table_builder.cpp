/*
 * Gathers the parts of a set of orders that listings show, and runs the calculations that the
 * table writers and totals rest on. Orders are sorted into windows, couplings, side profiles,
 * panels and accessories, and the cut list is made from that collection. Summed consumption passes
 * through the engine's shared cdsConsum, where the total weight is read before the rows are
 * cleared. Messages and switches go through the engine's shared settings, so one call can affect
 * another that uses the same engine.
 */
#include "engine/reports/tables/table_builder.h"

#include "engine/calc/consumption/consumption_helper.h"
#include "engine/calc/cutlist/cut_list.h"
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/variables.h"
#include "engine/design/features/item_features.h"
#include "engine/design/names/row_filters.h"
#include "engine/design/totals/item_materials.h"
#include "engine/design/totals/order_totals.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/shape_queries.h"
#include "engine/model/side_additions.h"
#include "engine/model/window.h"
#include "engine/plans/glass/glass_plans.h"
#include "engine/reports/tables/item_columns.h"
#include "foundation/translation/messages.h"

#include <QScopedValueRollback>

TCreareTableleListare::TCreareTableleListare(TOVEngineBase& engine)
    : FOVEng(engine), FTab(std::make_unique<TBazaDateCDS>(
                          TTabeleBazaDate{tabSeriiProfile, tabCatListGreutate, tabImaginiSerii},
                          engine.DateCache())),
      FConsum(std::make_unique<TConsum>(
          engine.VarOV().Mesaje, engine.VarOV().MesajeWarn,
          [this](bool value) {
              // The hook is looked up at each call, so a host may assign it after construction;
              // the test matters because calling an empty std::function throws.
              if (AfiseazaMesajeTree)
                  AfiseazaMesajeTree(value);
          },
          engine)),
      FPanluxBaza(std::make_unique<TPanluxBaza>(engine.RS())) {
    FPanluxBaza->DoShowMessage = [&engine](const QString& text) { engine.ShowMessage(text); };
}

// Defaulted here because the header only forward-declares the classes behind the unique_ptr
// members, and deleting them needs their full definitions.
TCreareTableleListare::~TCreareTableleListare() = default;

void TCreareTableleListare::RefreshBazadate() {
    FTab->RedeschideTabele();
}

// Appends in the order of the given orders and of the items within each. The result holds plain
// pointers into the orders, which must outlive it.
TElementeComenzi TCreareTableleListare::ColecteazaObiecteListare(const TOrders& orders,
                                                                 bool withShaped) const {
    TElementeComenzi parts;
    for (TComandaCFU* order : orders) {
        // Such an order skips the tests below: its windows are taken whatever their exclusion or
        // shape, and of its panels only the accessories are listed.
        if (order->EsteInclusDoarOGrupaDeAcc() || order->AscundeFerUsi()) {
            std::ranges::copy(order->ToateFerestrele(), std::back_inserter(parts.FerUsi));
            for (TPanou* panel : order->Panouri())
                parts.AccPanouri.push_back(&panel->Accesorii());
            parts.AccCom.push_back(order->FAccesorii.get());
            continue;
        }

        // Remembered for the whole order, so that several shaped windows bring up one message and
        // not one each.
        bool leftShapedOut = false;
        for (TObjComanda* item : order->Obiecte()) {
            if (item->ExclusLaListare())
                continue;
            // Exclusion is tested twice, on the item and then on each of its windows, so a panel
            // can be listed while some of its windows are not.
            for (TFereastraUsa* window : WindowsOfItem(*item)) {
                if (window->ExclusLaListare())
                    continue;
                if (withShaped || !AreIntradevarFormeNereg(*window, mnfuToate))
                    parts.FerUsi.push_back(window);
                else
                    leftShapedOut = true;
            }
            if (TPanou* panel = AsPanel(*item))
                CollectPanel(*panel, parts);
        }
        // Unlike in the branch above, an empty accessory list is not passed on; the count is
        // tested first, so ExclusLaListare is not asked about an empty list.
        if (order->FAccesorii->Count() > 0 && !order->FAccesorii->ExclusLaListare(0))
            parts.AccCom.push_back(order->FAccesorii.get());
        if (leftShapedOut)
            FOVEng.ShowMessage(FOVEng.RS().rsListaNuContineFormeleNeregulate);
    }
    return parts;
}

/// What it has besides its windows.
void TCreareTableleListare::CollectPanel(TPanou& panel, TElementeComenzi& parts) const {
    // With ApelPentruOVTarkon on, the panel is not rejected as a whole; its couplings and side
    // profiles are judged one by one below.
    if (!ApelPentruOVTarkon &&
        (panel.ExclusLaListarePrLegAdausTocAcc() || !panel.InclusInComandaPrLegAdausTocAcc()))
        return;
    // A bar is left out only if it is delivered on a window that is itself excluded. A bar with no
    // window is kept, and outside ApelPentruOVTarkon nothing is held back here.
    const auto staysWithItsWindow = [this](bool isDeliveredOnIt, const TFereastraUsa* window) {
        return ApelPentruOVTarkon && isDeliveredOnIt && window && window->ExclusLaListare();
    };

    for (TProfilLegatura* coupling : panel.ProfileLegatura()) {
        if (!staysWithItsWindow(coupling->FLivrarePeFer, coupling->FereastraDeCareAparinte()))
            parts.Leg.push_back(coupling);
    }
    for (const TProfileSupLatura* side : ListaProfileSupLat(*panel.FN())) {
        // Profiles are numbered from 1 up to and including Count(), and the same number finds the
        // window that a profile belongs to.
        for (int nr = 1; nr <= side->Count(); ++nr) {
            TProfilSupLatura* bar = side->GetProfile(nr);
            if (!staysWithItsWindow(bar->LivrarePeFer(), side->FereastraDeCareAparinte(nr)))
                parts.PrSupPanou.push_back({&panel, bar});
        }
    }
    parts.AccPanouri.push_back(&panel.Accesorii());
    parts.Panouri.push_back(&panel);
}

// The general setting is enough by itself; otherwise every order must have been opened from the
// order list. The message appears only on refusal, so callers need not add their own.
bool TCreareTableleListare::MayListProduction(const TOrders& orders) const {
    if (FOVEng.VarOV().swListProdDinOrice || AllAre(orders, &TComandaCFU::DeschisDinListaDeComenzi))
        return true;
    FOVEng.ShowMessage(FormatText(FOVEng.RS().rsXNuAreDreptulDeAListaDocDeProdDecatDinProd,
                                  {FOVEng.VarOV().sUserName}));
    return false;
}

void TCreareTableleListare::Calculate(const TOrders& orders) {
    TConsumHelper::CalculatieConsumComenzi(orders, FOVEng.VarOV().Mesaje, FOVEng.VarOV().MesajeWarn,
                                           AfiseazaMesajeTree, FOVEng);
    // The reopening follows the calculation and must stay after it, so that later readers do not
    // work with tables opened before it.
    FOVEng.TabConsDeb().RedeschideTabele(true, {tabTipuriUmplutura, tabAccesorii});
}

// Shaped windows are included, as ColecteazaObiecteListare takes them by default; forOffer changes
// only the kind of generation.
void TCreareTableleListare::MakeCutList(const TOrders& orders, bool forOffer) {
    TCalculareDimDebGen(FOVEng, FOVEng.VarOV().Mesaje, FOVEng.VarOV().MesajeWarn)
        .CalculeazaDimDebitareGen(
            orders, ColecteazaObiecteListare(orders),
            {.TipGenerare = forOffer ? tgddOfertare : tgddFisaMontaj, .swUnghiLaBolte = true});
}

/// Into cdsConsum; answers the currency.
QString TCreareTableleListare::SumConsumption(const TOrders& orders, bool strictlyByCode) {
    // CalculeazaNrFerUsiTotal counts with the same mnfuNeExclusLaListare, so weight and window
    // count follow one rule; change them together.
    const TConsumptionSumming summing{.InsumeazaStrictDupaCod = strictlyByCode,
                                      .ModInsumare = mnfuNeExclusLaListare};
    return FConsum->CalculatieConsumInsumat(orders, summing, true).ValutaFinala;
}

QString TCreareTableleListare::WeightFilter() {
    FTab->RedeschideTabele(true, {tabCatListGreutate});
    return FTab->cdsCatListGreutate->Active() ? FiltruCategorii(*FTab->cdsCatListGreutate)
                                              : QString();
}

// Without orders the answer is 0 and termenAprovizionare keeps the caller's value, so the caller
// should set it beforehand.
double TCreareTableleListare::CalculeazaGreutateTotala(const TOrders& orders,
                                                       int& termenAprovizionare) {
    if (orders.empty())
        return 0;
    {
        // The switch is on only inside this block and gets its former value back even if the
        // summing throws.
        const QScopedValueRollback noCheck(FOVEng.VarOV().swBlocheazaVerificareRezistenta, true);
        SumConsumption(orders, false);
    }
    TZDClientDataSet& sum = FOVEng.DateList().cdsConsum;
    const double weight = GreutateKgDinTabelFiltrat(sum, WeightFilter(), termenAprovizionare);
    // cdsConsum is shared, so the temporary rows are removed, but only after the weight has been
    // read from them.
    sum.EmptyDataSet();
    return weight;
}

int TCreareTableleListare::CalculeazaNrFerUsiTotal(const TOrders& orders) {
    return SumOver(orders, [](const TComandaCFU& order) {
        return NrTotalFerestreUsi(order, mnfuNeExclusLaListare);
    });
}

void TCreareTableleListare::CreazaTabelPanlux(const TComandaCFU& order) {
    // Loading must come first, since the tables are then built for the optimisations held by
    // FPanluxBaza.
    FPanluxBaza->IncarcaListaOptimizari(order.FGeamOpti);
    FPanluxBaza->CreazaTabelToateOptimizarile(false, true);
}
