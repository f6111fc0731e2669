/*
 * Answers what a customer pays for an item without calculating the item anew. Joinery and
 * installation prices are read from the variables the last calculation left, accessory prices from
 * the order's consumption table or the accessory itself. PretTamplarie and PretMontaj let a price
 * fixed by hand take the place of the variable, and PretFaraTVA and PretCuTVA build on them,
 * whereas the Cauta functions pass fixed prices by. Accessory prices go through PretAccDinConsum,
 * which moves the cursor of the order's consumption table, so a caller that is reading that table
 * may find another current row afterwards.
 */
#include "engine/design/totals/item_prices.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/prices/currencies.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "foundation/numbers/rounding.h"

namespace {

// A NaN would spread through every sum it enters, so it ends here as 0. The callers check their
// sum and not its parts: if either the joinery or the installation is NaN, both drop out together.
double ZeroForNaN(double price) {
    return std::isnan(price) ? 0 : price;
}

double ValueOfConsumptionRow(const TDataSet& consumption) {
    return TCurrentRow(consumption).Real("Cantitate") * TCurrentRow(consumption).Real("PretCuTaxe");
}

// The order's markup comes first, and only if the order extends it to accessories; the accessory's
// own discount is then taken off the raised price. A price of 200 with a markup of 10 and a
// discount of 5 becomes 220 and then 209.
double SellingPriceOf(double price, const TAccesoriu& accessory, const TComandaCFU& order) {
    if (order.FAdausSuplimentarSiLaAcc)
        price = price * (100 + order.FAdausSuplimentar) / 100;
    return price * (1 - accessory.ProcentRabat / 100);
}

double WithTVA(const TObjComanda& item, double price) {
    return price * (1 + item.FOVEng.SetariOV().ConsumSiOferta_TVA / 100);
}

/// A window's own price counts only outside a panel.
double FixedOr(const TObjComanda& item, const std::optional<double>& fixed, double computed) {
    // The optional is tested for holding a value, not for its amount, so a price fixed at 0
    // counts.
    return fixed && (AsPanel(item) || !AsWindow(item).InPanou()) ? *fixed : computed;
}

} // namespace

double PretTamplarie(const TObjComanda& item) {
    return FixedOr(item, item.FPretTamplarieFixat, CautaPretTamplarieObjCom(item));
}

double PretMontaj(const TObjComanda& item) {
    return FixedOr(item, item.FPretMontajFixat, CautaPretMontajObjCom(item));
}

double PretFaraTVA(const TObjComanda& item) {
    return ZeroForNaN(PretTamplarie(item) + PretMontaj(item));
}

double PretCuTVA(const TObjComanda& item) {
    // An item outside an order has no discount. Inside one, the discount comes off before the tax:
    // 100 less 10 percent is 90, and a rate of 19 makes that 107.1.
    const double discount = item.ParinteComanda() ? item.ParinteComanda()->FDiscount : 0;
    return WithTVA(item, PretFaraTVA(item) * (1 - discount / 100));
}

double PretAccFaraTVA(const TObjComanda& item) {
    return CautaPretAccObjCom(item, -2);
}

double PretAccCuTVA(const TObjComanda& item) {
    return WithTVA(item, PretAccFaraTVA(item));
}

double ValVariabilaAdausuri(const TObjComanda& item, const QString& denumire) {
    return ValueOfFirstVariable(item.FVariabileAdausuri, denumire);
}

double CautaPretTamplarieObjCom(const TObjComanda& item) {
    return ValoareVariabila(item.FVariabileAdausuri, "PretTamplarie");
}

double CautaPretMontajObjCom(const TObjComanda& item) {
    return ValoareVariabila(item.FVariabileAdausuri, "PretMontaj");
}

double CautaPretObjCom(const TObjComanda& item) {
    return ZeroForNaN(CautaPretTamplarieObjCom(item) + CautaPretMontajObjCom(item));
}

double CautaPretTamplarieDoarPanou(const TPanou& panel) {
    return ValoareVariabila(panel.FVariabileAdausuriFaraFer, "PretTamplarie");
}

double CautaPretMontajDoarPanou(const TPanou& panel) {
    return ValoareVariabila(panel.FVariabileAdausuriFaraFer, "PretMontaj");
}

TPretAccesoriu PretAccDinConsum(const TAccesorii& accessories, int index) {
    const TAccesoriu* accessory = accessories.PAccesoriu(index);
    TComandaCFU* order = accessories.Comanda();
    if (!accessory || !order || !order->FConsum.Active())
        return {};
    TDataSet& consumption = order->FConsum;
    const TObjComanda* owner = accessories.FParinteObj;
    // Accessories without an owning item have their rows under a position reserved for them.
    const int position = owner ? owner->FPozitie : TComandaCFU::PozitieAccesorii;
    const bool isFormed = accessory->ArePretCalculatDinAdausuri();

    TPretAccesoriu price;
    if (accessory->Montaj) {
        if (isFormed)
            price.PretMontajFaraAdausuri = accessory->PretMontajDinAdausuri();
        else if (consumption.Locate("Cod_Mag;Pozitie", {accessory->CodMontaj, position}))
            price.PretMontajFaraAdausuri = ValueOfConsumptionRow(consumption);
        price.PretMontaj = SellingPriceOf(price.PretMontajFaraAdausuri, *accessory, *order);
    }
    // The category order tells rows of one code in one position apart; if none matches, any row of
    // that code in that position will do. The search also leaves the cursor on the row that
    // ValueOfConsumptionRow reads next, so no other search may come between.
    price.Gasit = consumption.Locate("Cod_Mag;Pozitie;OrdineCat",
                                     {accessory->Cod, position, accessory->OrdineCat}) ||
                  consumption.Locate("Cod_Mag;Pozitie", {accessory->Cod, position});
    if (price.Gasit) {
        // A price the accessory forms itself still needs the row to exist, because only Gasit lets
        // it count.
        price.PretFaraAdausuri =
            isFormed ? accessory->PretDinAdausuri() : ValueOfConsumptionRow(consumption);
        price.Pret = SellingPriceOf(price.PretFaraAdausuri, *accessory, *order);
    }
    return price;
}

double CautaPretAccesoriu(const TAccesorii& accessories, int index, int digit) {
    const TPretAccesoriu price = PretAccDinConsum(accessories, index);
    // Without its own row an accessory costs nothing, even if the row of its installation was
    // found.
    if (!price.Gasit)
        return 0;
    // Both parts are rounded before they are added, so that the sum agrees with the two figures
    // shown apart. At −2, twice 0.125 gives 0.12 + 0.12 = 0.24 and not 0.25.
    return RotunjesteLaCifraBancar(price.Pret, digit) +
           RotunjesteLaCifraBancar(price.PretMontaj, digit);
}

double CautaPretAcc(const TAccesorii& accessories, int digit) {
    double sum = 0;
    for (int index = 0; index < accessories.Count(); ++index)
        sum += CautaPretAccesoriu(accessories, index, digit);
    return ZeroForNaN(sum);
}

double CautaPretAccObjCom(const TObjComanda& item, int digit) {
    return CautaPretAcc(item.Accesorii(), digit);
}

bool ConversieValuta(TComandaCFU& order, const QString& from, double& amount, const QString& to) {
    if (from == to)
        return true;
    TDataSet& own = order.FTabelValute;
    // A closed or empty table of the order leaves the whole conversion to the catalogue's rates;
    // the two tables are not mixed.
    const bool hasOwn = own.Active() && !own.IsEmpty();
    return ConversieValuta(hasOwn ? own : *order.FOVEng.TabConsDeb().cdsValutaEx, from, amount, to);
}
