/*
 * Prices the accessories of a list one by one, passing each to the routine for its source: the
 * catalogue, the profiles, or the other article tables. ConsumListaAccesorii does this for
 * whichever list it gets and relies on its caller for the position and the table of costs.
 * ConsumAccesoriiComanda prepares both for the order's own list, then converts the costs and moves
 * the part into the order.
 */
#include "engine/calc/consumption/accessories/accessory_list.h"

#include "engine/calc/consumption/accessories/accessory_in_hand.h"
#include "engine/calc/consumption/order/parts.h"
#include "engine/design/items/item_consumption.h"
#include "engine/model/panel.h"
#include "engine/vocabulary/names.h"

namespace {

// With a panel as parent, its openings are checked; another parent object counts as having them,
// and a list without one needs none.
bool NeedsOpening(const TAccesorii& accessories, const TAccesoriu& accessory) {
    const auto* panel = dynamic_cast<const TPanou*>(accessories.FParinteObj);
    const bool hasOpenings =
        panel ? !panel->FFerestreUsi.empty() : accessories.FParinteObj != nullptr;
    const TTipSelectieOchi wanted = accessory.TipSelectieOchiAcc();
    return hasOpenings &&
           (wanted == tsoOricare || wanted == tsoOchiCuCcv || wanted == tsoOchiCuTermopan ||
            wanted == tsoOchiInToc || wanted == tsoCcv);
}

void AddAccessory(const TAccessoryInHand& hand) {
    TLegaturi& links = hand.Run.Links;
    TAccesoriu& accessory = hand.Accessory();
    const TSubElement labelled(links, "A" + WithDigits(hand.Index, 3));
    // Both values go back to the former ones on return, early or not.
    const QScopedValueRollback group(links.GrupaAccesoriu, QVariant(accessory.Grupa));
    const QScopedValueRollback index(links.IndexAccesoriu, QVariant(hand.Index));
    links.SeteazaCodUnicElm(accessory.CodUnicElement, accessory.NrBucIntegerDinCantitate());
    links.swCuMontaj = accessory.Montaj;
    accessory.SubPozitie = links.sSubPozitie;
    accessory.SubPozitie2 = links.sSubPozitie2;
    accessory.EroriLaCalculareConsDeb = accessory.AreArticoleCuXYInConsum = false;

    if (accessory.Sursa == tsaAccesorii)
        ConsumAccesoriuCatalog(hand);
    else if (accessory.Sursa == tsaProfile)
        ConsumAccesoriuProfil(hand);
    else
        ConsumAccesoriuArticol(hand);

    // The accessory is fetched again, since a pricing that lengthens the list may leave the
    // earlier reference dangling.
    if (NeedsOpening(hand.List, hand.Accessory()) && !hand.List.OchiDeCareApartine(hand.Index)) {
        hand.Run.NodTreeWarn->AddChild(
            FormatText(hand.Run.RS.rsAccXNuAreSelectatUnOchi, {hand.Accessory().Denumire}));
    }
}

} // namespace

void ConsumListaAccesorii(TConsumptionRun& run, TAccesorii& accessories, const QString& series) {
    // With 3 at the start and 2 added by a script, the loop ends after index 2. Should the list
    // shrink instead, the smaller count stops it.
    const int count = accessories.Count(); // scripts may add to it
    if (count == 0)
        return;
    run.Links.ReseteazaVariabileI();
    for (int index = 0; index < std::min(count, accessories.Count()); ++index) {
        // Opened again each time, because an accessory made of a profile opens its own series.
        run.OpenSeries(series);
        AddAccessory({run, accessories, index});
    }
    if (!accessories.FParinteCom)
        accessories.SetswReConsum(false);
}

void ConsumAccesoriiComanda(TConsumptionRun& run) {
    TComandaCFU& order = run.Order;
    TAccesorii& accessories = *order.FAccesorii;
    TLegaturi& links = run.Links;
    // Runs before the list's own flag is tested, so what it changes there can still count in this
    // run.
    if (swReConsumNecesarInConsum(order))
        links.Functie_ModifyOrderAccessoryAfterWindowsConsumption(accessories, run.NodTreeGeneral);
    if (!accessories.swReConsumNecesarInConsum())
        return;

    run.Pozitie = links.PozitieFerUsa = TComandaCFU::PozitieAccesorii;
    run.Produs = run.RS.toAccesorii;
    run.SetSubPositions({}, {});
    // The rows of the last run go first, or the position would be booked twice.
    DeleteConsumptionOf(order, {run.Pozitie});
    accessories.FcdsPretPerCat.EmptyDataSet();
    const QScopedValueRollback<TClientDataSet*> costs(links.cdsPretPerCatPart,
                                                      &accessories.FcdsPretPerCat);
    ConsumListaAccesorii(run, accessories, order.FSerieProfile);
    ToBaseCurrency(run, accessories.FcdsPretPerCat);
    MovePartIntoOrder(run, TPartOf::Position);
}
