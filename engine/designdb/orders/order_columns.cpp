/*
 * Computes the column values that are stored beside an order's file, so that lists can show and
 * filter orders without opening it. SummaryColumns gives what offers and placed orders share, and
 * the two functions after it append their own columns. Extra fields defined in the database are
 * filled separately, from accessory parameters, chosen options or price variables. The values are
 * taken from the order as it stands, so it has to be up to date before the call.
 */
#include "engine/designdb/orders/order_columns.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/rules.h"
#include "engine/core/variables.h"
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/order_features.h"
#include "engine/design/orders/order_lists.h"
#include "engine/design/totals/order_totals.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/offers/new_offer.h"
#include "foundation/data/marks.h"
#include "foundation/files/files.h"
#include "foundation/files/zip.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

#include <QScopeGuard>

namespace {

constexpr int Cents = -2;

QString GatheredValue(TComandaCFU& order, const TCampSup& field) {
    TStringList values;
    // Values come from two sources, accessory parameters first and then the order's chosen
    // options, and a field may use both.
    if (!field.ParametriAccesorii.isEmpty())
        values = ListaValoriParametriAccesorii(order, field.ParametriAccesorii);
    for (const QString& option : ImparteTextInLista(field.ListaOptiuniSel, ',', true))
        if (order.FOptiuniSel.Contains(option) && !values.Contains(option))
            values.Add(option);
    // Sorting makes the text independent of the order in which values were found, so equal choices
    // give equal text.
    values.Sort();
    const QString text = ListaInTextVirgula(values);
    if (field.FuncPostProcesare.isEmpty())
        return text;
    TOVEngineBase& engine = order.FOVEng;
    // The rule writes its messages under a node of its own. The guard removes that node if it
    // stayed empty, even when the rule throws.
    TStringTreeNode* messages = engine.VarOV().Mesaje.AddChild(engine.RS().rsComanda);
    const auto tidy = qScopeGuard([&] { TStringTreeNode::DeleteAndNilIfEmpty(messages); });
    return engine.Rules().FunctiePostProcesareCampSup(field.FuncPostProcesare, text, &order,
                                                      messages);
}

} // namespace

// Counts that take mnfuInclusInComanda cover only the elements included in this order, not the
// whole offer in its file. Gathered lists are cut to a fixed length, 500 or 2000 characters, so a
// long one loses its end rather than exceeding it.
TRowValues SummaryColumns(TComandaCFU& order) {
    // Read once, since four of the columns below are parts of the same colour.
    const TCuloareSimplu colour = Culoare_PrimulObj(order);
    return {
        {"Nume", order.FDateClient.Nume1},
        {"Nume2", order.FDateClient.Nume2},
        {"Nume3", order.FDateClient.Nume3},
        {"CodClient", order.FDateClient.CodClient},
        {"TotalSuprafata", SuprafataTotalaTamplarieMP(order)},
        {"TotalFerestreUsi", NrTotalFerestreUsi(order, mnfuInclusInComanda)},
        {"TotalFerestre", NrTotalFerestre(order, mnfuInclusInComanda)},
        {"TotalUsi", NrTotalUsi(order, mnfuInclusInComanda)},
        {"TotalUsiBalcon", NrTotalUsiBalcon(order, mnfuInclusInComanda)},
        {"TotalTermopane", NrTotalTermopane(order, mnfuInclusInComanda)},
        {"TotalPaneluri", NrTotalPaneluri(order, mnfuInclusInComanda)},
        {"TotalRame", NrTotalRame(order)},
        {"Bolte", NrBolte(order)},
        {"ProcentAdaus", order.FAdausSuplimentar},
        {"ProcentRabat", order.FDiscount},
        {"ProcentRabat2", order.FDiscount2},
        {"SerieProfile", SerieProfile_PrimulObj(order)},
        {"SubSerieProfile", SubSerieProfile_PrimulObj(order)},
        {"Culoare", colour.Baza},
        {"CuloareAplInt", colour.AplInt},
        {"CuloareAplExt", colour.AplExt},
        {"CuloareAplFlt", colour.AplFlt},
        {"CuloarePlcExt", CuloarePlc_PrimulObj(order)},
        {"CuloarePlcExtObs", order.FCuloarePlcObs},
        {"AreFormeNereg", MarkIf(AreIntradevarFormeNereg(order, mnfuInclusInComanda))},
        {"AreFeronerieDeUsa", MarkIf(AreFeronerieDeUsa(order))},
        {"GrupeAccesorii", GrupeAccesorii(order).left(500)},
        {"FurnizoriFeronerie", FurnizoriFeronerie(order).left(2000)},
        {"GrupeFeronerie", GrupeFeronerie(order).left(2000)},
        {"SeturiFeronerie", SeturiFeronerie(order).left(2000)},
        {"MarciFeronerie", MarciFeronerie(order).left(2000)},
        {"TipuriMontaj", TipuriMontaj(order).left(2000)},
        {"TipuriFerestre", TipuriFerestre(order).left(2000)},
        {"OptiuniSelectabile", order.FOptiuniSel.Text().trimmed().left(2000)},
    };
}

// The file name, the creation date and the price differ from those of a placed order, so they
// aren't among the shared columns. The currency is cut to three characters.
TRowValues OfferSummaryColumns(TComandaCFU& order) {
    return SummaryColumns(order) + TRowValues{{"NumeFisier", DoarFisierComanda(order)},
                                              {"DataCreareMin", DataCreareMin(order)},
                                              {"TotalPret", ValoareComanda(order, Cents)},
                                              {"TotalPretVal", order.FValutaBaza.left(3)}};
}

// TotalGeneralFerUsi counts with mnfuToate, unlike the shared TotalFerestreUsi. For an order with
// two of an offer's five windows, the shared column says 2 and this one 5.
TRowValues OrderSummaryColumns(TComandaCFU& order) {
    return SummaryColumns(order) +
           TRowValues{{"NumeFisier", ExtrageNumeFisier(order.FFisierComanda)},
                      {"TotalGeneralFerUsi", NrTotalFerestreUsi(order, mnfuToate)},
                      {"TotalGeneralPret", ValoareComanda(order, Cents)},
                      {"CoduriToc", CoduriToc(order)},
                      {"CoduriCcv", CoduriCcv(order)},
                      {"CoduriBndStulp", CoduriBndStulp(order)},
                      {"CoduriBagheta", CoduriBagheta(order)},
                      {"CoduriPrSup", CoduriPrSup(order)}};
}

// A gathered field takes precedence over its price variable. One that is neither gives no value at
// all, so whoever writes the row leaves that column alone.
TRowValues AdaugaCampuriSupCuParametriPtScriere(TComandaCFU& order, const QString& table) {
    TRowValues values;
    for (const TCampSup& field : CampuriSup(order.FOVEng.DateLoc(), table)) {
        if (field.IsGathered())
            values.append({field.Nume, field.InColumn(GatheredValue(order, field))});
        else if (!field.VarFormarePret.isEmpty())
            values.append({field.Nume, field.InColumn(ValVariabilaAdausuriInsumata(
                                           order, field.VarFormarePret))});
    }
    return values;
}

// Whoever reads the column has to unzip it before loading the consumption.
QByteArray PackedConsumption(const TComandaCFU& order) {
    return ArhiveazaStreamZip(order.FConsumElement.SaveToBytes());
}

QString CreatorOfCopy(const TComandaCFU& order) {
    // The key takes at most 5 characters and the dash one, so at least 14 of the 20 are left for
    // the user's name. Key 1234567 and user Ana give "12345-Ana".
    return (order.FDateCreare.NrCheie.left(5) + '-' + order.FDateCreare.NumeUtilizator).left(20);
}

QString NumeFisierSalvat(const TComandaCFU& order) {
    const TDateOferta& offer = order.FDateOferta;
    // The braced values are matched by position, so a change to their order must be made in the
    // receiving type as well.
    return NumeFisierSalvat(
        order.FOVEng, {order.FDateCreare.NumeUtilizator, order.FDateClient, order.FCodInternComanda,
                       order.FCodIntern2Comanda, order.FCodIntern3Comanda, offer.Dealer,
                       offer.NrOfertaClient, offer.CodUnicOferta, order.FCodUnic});
}
