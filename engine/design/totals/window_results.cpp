#include "engine/design/totals/window_results.h"

#include "engine/design/parts/reading_order.h"
#include "engine/design/totals/item_prices.h"
#include "engine/model/additions.h"
#include "engine/model/panel.h"

namespace {

/// Of the window's own bars, its glass and its frame extensions.
double SumOfMaterials(const TFereastraUsa& window, double own, double TTermopan::*ofGlass,
                      double TProfilSupLatura::*ofExtension) {
    double sum = own;
    for (const TOchi* opening : OchiuriCuGeamSort(window))
        sum += opening->FTermopan.*ofGlass;
    for (const TProfilSupLatura* bar : window.PrSup().ProfileSupLaturi())
        if (bar->EstePrAdaus())
            sum += bar->*ofExtension;
    return sum;
}

QString MessagesOfWindows(const TPanou& panel, QString (*messagesOf)(const TFereastraUsa&)) {
    QString text;
    for (const TFereastraUsa* window : panel.FerestreUsi())
        text += messagesOf(*window) + "\r\n\r\n";
    return text.trimmed();
}

} // namespace

// Prices

double TFereastraUsa::PretTamplarie() const {
    return FPretTamplarieFixat && !InPanou() ? *FPretTamplarieFixat
                                             : CautaPretTamplarieObjCom(*this);
}

double TFereastraUsa::PretMontaj() const {
    return FPretMontajFixat && !InPanou() ? *FPretMontajFixat : CautaPretMontajObjCom(*this);
}

double TFereastraUsa::Materiale_Pret_Elm_Total() const {
    return SumOfMaterials(*this, FMateriale_Pret_Elm, &TTermopan::Materiale_Pret_Elm,
                          &TProfilSupLatura::FMateriale_Pret_Elm);
}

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

// Messages

void ReportsMsgAdd(TFereastraUsa& window, const QString& message) {
    AddMessageOnce(window.FReportsMsg, message);
}

void ReportsMsg_RezistentaAdd(TFereastraUsa& window, const QString& message) {
    AddMessageOnce(window.FReportsMsg_Rezistenta, message);
}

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
    return MessagesOfWindows(panel, MsgErrComplet);
}

QString MsgErrRezistentaComplet(const TPanou& panel) {
    return MessagesOfWindows(panel, MsgErrRezistentaComplet);
}

QString ReportsMsgComplet(const TPanou& panel) {
    return MessagesOfWindows(panel, ReportsMsgComplet);
}
