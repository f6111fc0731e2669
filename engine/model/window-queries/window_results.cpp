/*
 * Reads back what a calculation has left with a window: prices, weights and messages. Prices come
 * from look-up functions or from a figure fixed on the window, and those with tax are derived from
 * the ones without it. Totals of materials add glass and frame extensions to the window's own
 * figure, while weights in kg come from a consumption table narrowed by a filter. A panel's
 * messages are those of its windows, joined by one helper for the three kinds.
 */
#include "engine/model/window-queries/window_results.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/model/additions/additions.h"
#include "engine/model/functions/item_prices.h"
#include "engine/model/model_state.h"
#include "engine/model/order-queries/row_filters.h"
#include "engine/model/order/order.h"
#include "engine/model/panels/panel.h"
#include "engine/model/windows/reading_order.h"
#include "foundation/sql/text.h"

namespace {

/// Of the window's own bars, its glass and its frame extensions.
double SumOfMaterials(const TFereastraUsa& window, double own, double TTermopan::*ofGlass,
                      double TProfilSupLatura::*ofExtension) {
    // The member pointers choose which figure is added, so prices and weights share this walk and
    // count the same parts.
    double sum = own;
    for (const TOchi* opening : OchiuriCuGeamSort(window))
        sum += opening->FTermopan.*ofGlass;
    for (const TProfilSupLatura* bar : window.PrSup().ProfileSupLaturi())
        if (bar->EstePrAdaus())
            sum += bar->*ofExtension;
    return sum;
}

// The rate is a percentage that goes on top of the price: at a rate of 20, a price of 50 becomes
// 60.
double WithTVA(const TFereastraUsa& window, double price) {
    return price * (1 + window.FOVEng.SetariOV().ConsumSiOferta_TVA / 100);
}

QString MessagesOfWindows(const TPanou& panel, QString (*messagesOf)(const TFereastraUsa&)) {
    QString text;
    // A window without messages still adds its separator, so it widens the gap between its
    // neighbours; the trimming only clears both ends.
    for (const TFereastraUsa* window : panel.FerestreUsi())
        text += messagesOf(*window) + "\r\n\r\n";
    return text.trimmed();
}

} // namespace

// Prices

double TFereastraUsa::PretFaraTVA() const {
    return CautaPretObjCom(*this);
}

// The discount of the order comes off before the tax is added. With a price of 100, a discount of
// 10 and a rate of 20, it is 100 * 0.9 * 1.2 = 108. Outside an order there is no discount.
double TFereastraUsa::PretCuTVA() const {
    const double discount = ParinteComanda() ? ParinteComanda()->FDiscount : 0;
    return WithTVA(*this, PretFaraTVA() * (1 - discount / 100));
}

double TFereastraUsa::PretAccFaraTVA() const {
    return CautaPretAccObjCom(*this, -2);
}

// Unlike PretCuTVA, this takes no account of the order's discount.
double TFereastraUsa::PretAccCuTVA() const {
    return WithTVA(*this, PretAccFaraTVA());
}

// A fixed price counts only while the window stands alone; within a panel the price is looked up
// even if one is fixed. The test is for presence, so a fixed price of 0 is used too.
double TFereastraUsa::PretTamplarie() const {
    return FPretTamplarieFixat && !InPanou() ? *FPretTamplarieFixat
                                             : CautaPretTamplarieObjCom(*this);
}

double TFereastraUsa::PretMontaj() const {
    return FPretMontajFixat && !InPanou() ? *FPretMontajFixat : CautaPretMontajObjCom(*this);
}

// Of several variables with this name the first one counts. A missing one gives 0, which the
// caller can't tell from a stored 0.
double TFereastraUsa::ValVariabilaAdausuri(const QString& denumire) const {
    const auto found = std::ranges::find(FVariabileAdausuri, denumire, &TVariabila::Den);
    return found == FVariabileAdausuri.end() ? 0 : found->Val;
}

double TFereastraUsa::Materiale_Pret_Elm_Total() const {
    return SumOfMaterials(*this, FMateriale_Pret_Elm, &TTermopan::Materiale_Pret_Elm,
                          &TProfilSupLatura::FMateriale_Pret_Elm);
}

// The window's own figure is the whole total here: glass and extensions add nothing to it.
double TFereastraUsa::Materiale_Pret_Elm_Montaj_Total() const {
    return FMateriale_Pret_Elm_Montaj;
}

// Weights

double TFereastraUsa::Materiale_GreutateKg_Elm_Total() const {
    return SumOfMaterials(*this, FMateriale_GreutateKg_Elm, &TTermopan::Materiale_GreutateKg_Elm,
                          &TProfilSupLatura::FMateriale_GreutateKg_Elm);
}

double TFereastraUsa::Materiale_GreutateKg_Elm_Montaj_Total() const {
    return FMateriale_GreutateKg_Elm_Montaj;
}

double GreutateInKgDinTabelConsumSursa(const TFereastraUsa& window, TClientDataSet& cdsSursa,
                                       bool cuTermopan, int& termenAprovizionare) {
    // Set before the early returns, so that the caller gets a defined time even when there is
    // nothing to weigh.
    termenAprovizionare = 0;
    TBazaDateCDS* catalogue = window.FOVEng.VarDefO().FTab.get();
    if (!catalogue || !cdsSursa.Active())
        return 0;
    // The filter below is built from this table, so it has to be open first.
    if (!catalogue->cdsCatListGreutate->Active())
        catalogue->RedeschideTabele();
    TRowsOfItemSet rows = TRowsOfItem::Own | TRowsOfItem::Additions;
    if (cuTermopan)
        rows |= TRowsOfItem::Glass | TRowsOfItem::GlazingBars;
    // A row must meet both conditions: its category is in the weight list, and it belongs to the
    // chosen parts of this window.
    const QString filter = CombinaConditiiAND(FiltruCategorii(*catalogue->cdsCatListGreutate),
                                              FiltruSubPozitiiFereastra(window, rows));
    return GreutateKgDinTabelFiltrat(cdsSursa, filter, termenAprovizionare);
}

// This reads the consumption table of the order, so a window without one weighs 0.
// GreutateInKgDinConsumPart reads a table of the engine instead and needs no order.
double TFereastraUsa::GreutateInKgDinConsum(bool cuTermopan, int& termenAprovizionare) const {
    termenAprovizionare = 0;
    if (!ParinteComanda())
        return 0;
    return GreutateInKgDinTabelConsumSursa(*this, ParinteComanda()->FConsumElement, cuTermopan,
                                           termenAprovizionare);
}

double TFereastraUsa::GreutateInKgDinConsumPart(bool cuTermopan, int& termenAprovizionare) const {
    return GreutateInKgDinTabelConsumSursa(*this, FOVEng.DateList().cdsConsumPart, cuTermopan,
                                           termenAprovizionare);
}

// Messages

void ReportsMsgAdd(TFereastraUsa& window, const QString& message) {
    AddMessageOnce(window.FReportsMsg, message);
}

void ReportsMsg_RezistentaAdd(TFereastraUsa& window, const QString& message) {
    AddMessageOnce(window.FReportsMsg_Rezistenta, message);
}

// Clears the four lists of one kind of message. FMsgErr and FReportsMsg keep theirs.
void TFereastraUsa::Msg_Rezistenta_Clear() {
    for (TStringList* messages : {&FMsgErr_Rezistenta, &FMsgBlockReports_Rezistenta,
                                  &FMsgBlockSave_Rezistenta, &FReportsMsg_Rezistenta})
        messages->Clear();
}

void TPanou::Msg_Rezistenta_Clear() {
    for (TFereastraUsa* window : FerestreUsi())
        window->Msg_Rezistenta_Clear();
}

QString MsgErrComplet(const TFereastraUsa& window) {
    return window.FMsgErr.Text().trimmed();
}

QString MsgErrRezistentaComplet(const TFereastraUsa& window) {
    return window.FMsgErr_Rezistenta.Text().trimmed();
}

// General notes come first, then those on resistance, then those of the openings' hardware. Only
// the first two are skipped when empty; an opening without notes leaves an empty line.
QString ReportsMsgComplet(const TFereastraUsa& window) {
    QString text;
    for (const TStringList* notes : {&window.FReportsMsg, &window.FReportsMsg_Rezistenta})
        if (const QString lines = notes->Text().trimmed(); !lines.isEmpty())
            text += lines + "\r\n";
    for (const TOchi* opening : window.FOchiuri)
        text += opening->FMsgReports_IntroducereSetFeronerie.Text() + "\r\n";
    return text.trimmed();
}

QString MsgErrComplet(const TPanou& panel) {
    // The parameter's type picks the overload for a window, so this doesn't call itself.
    return MessagesOfWindows(panel, MsgErrComplet);
}

QString MsgErrRezistentaComplet(const TPanou& panel) {
    return MessagesOfWindows(panel, MsgErrRezistentaComplet);
}

QString ReportsMsgComplet(const TPanou& panel) {
    return MessagesOfWindows(panel, ReportsMsgComplet);
}
