#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/names/display_names.h"
#include "engine/design/totals/order_totals.h"
#include "engine/functions/tables.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "engine/reports/listing.h"
#include "engine/reports/report_database.h"
#include "engine/reports/tables/rows.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/records/program_version.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/script/formatting.h"

namespace {

void SetAll(TSetariDateMemory& variables, std::initializer_list<TCell> values) {
    for (const TCell& value : values)
        variables.SetValue(value.Column, value.Value);
}

/// As scripts read it back; empty for none.
QString DateVariable(const TOVEngineBase& engine, const QDateTime& date) {
    return date.isValid() ? Pascal::DateTimeToStr(std::floor(Pascal::DaysOf(date)),
                                                  engine.ScriptFunctions().Runtime().Locale)
                          : QString();
}

void TakeDrawingSettings(TDefinitiiRapoarte& drawings, const TSetariOV& settings) {
    drawings.ListareColor = settings.ListareOferta_ListareColor;
    drawings.ListareFeronerie =
        TCheckBoxState(std::clamp(settings.ListareOferta_ListareFeronerieDoc, 0, int(cbGrayed)));
    drawings.GrosimeLinii =
        settings.ListareOferta_swGrosimeLinii ? settings.ListareOferta_GrosimeLinii : 0;
}

/// These are empty when several orders are listed.
void SetSellerAndDates(TSetariDateMemory& variables, const TComandaCFU* order) {
    const auto text = [order](QString TComandaCFU::*field) {
        return order ? order->*field : QString();
    };
    const auto date = [order](QDateTime TDateOferta::*field) {
        return order ? DateVariable(order->FOVEng, order->FDateOferta.*field) : QString();
    };
    SetAll(variables,
           {{"VanzatorOferta_User", order ? order->FDateCreare.NumeUtilizator : QString()},
            {"VanzatorOferta_Cod", text(&TComandaCFU::FVanzator_Cod)},
            {"VanzatorOferta_Nume", text(&TComandaCFU::FVanzator_Nume)},
            {"VanzatorOferta_Tel", text(&TComandaCFU::FVanzator_Tel)},
            {"VanzatorOferta_email", text(&TComandaCFU::FVanzator_email)},
            {"VanzatorOferta_Functie", text(&TComandaCFU::FVanzator_Functie)},
            {"DataLivrare", date(&TDateOferta::DataLivrare)},
            {"DataMontaj", date(&TDateOferta::DataMontaj)},
            {"DZ_Denumire", order ? order->FDateOferta.DZ_Denumire : QString()}});
}

/// The order whose client all share; null when they don't.
const TComandaCFU* OrderOfCommonClient(const std::vector<TComandaMain>& listed) {
    const auto isOfFirstClient = [&](const TComandaMain& entry) {
        return entry.Com->FIDUnicClient == listed[0].Com->FIDUnicClient;
    };
    return !listed.empty() && std::ranges::all_of(listed, isOfFirstClient) ? listed[0].Com
                                                                           : nullptr;
}

} // namespace

void TListare::Rapoarte_SetParam(const QString& name, const QVariant& value) {
    VariabileFR.SetValue(name, value);
}

QVariant TListare::Rapoarte_GetParam(const QString& name) const {
    return VariabileFR.GetValue(name);
}

void TListare::SetCodBareOptimizare(const QString& code) {
    Rapoarte_SetParam("CodBareOptimizare", code);
}

void TListare::SetDenSetariMasini(const QString& name) {
    Rapoarte_SetParam("DenSetariMasini", name);
}

void TListare::SetNrFisierCNC(int number) {
    for (const char* name : {"NrFisCentruP", "CentruP_NrExportCNC", "NrExportCNC"})
        Rapoarte_SetParam(name, QString::number(number));
}

void TListare::SetNrStocOpti(int number) {
    Rapoarte_SetParam("NrStocOpti", QString::number(number));
}

void TListare::GenereazaNumeComenziSiScrieInParamRapoarte(const TArrayOfTListaProfile& plan) {
    QStringList names, codes;
    if (plan.empty()) {
        for (const TComandaCFU* order : ListaComenziSel) {
            names << DoarFisierComanda(*order);
            codes << QString::number(order->FCodUnic);
        }
    } else {
        const TComenziDinOptimizari orders = ListaComenziDinOptimizari(plan);
        names << orders.Nume;
        codes = orders.Comenzi.split('|', Qt::SkipEmptyParts);
    }
    FSetariGenerale_NumeComenzi = names.join(", ").left(1000);
    SetAll(VariabileFR,
           {{"NumeComenzi", names.join(", ")}, {"CoduriUniceComenzi", codes.join(", ")}});
}

void TListare::CompleteazaVariabileRapoarte() {
    const TSetariOV& settings = FOVEng.SetariOV();
    TakeDrawingSettings(FOVEng.DefRapoarte(), settings);
    const bool hasOffer = OpenReportedOffer(FOVEng, ComandaSel);
    FCreareTab.CreazaTabelListaOferte(ListaComenziSel);
    OpenReportedOrders(FOVEng, ListaComenziSel, ComandaSel);
    const bool hasClient =
        OpenReportedClient(FOVEng, ComandaSel ? ComandaSel : OrderOfCommonClient(ListaComenzi));

    TDateCreare now;
    FOVEng.CompleteazaTDateCreare(now);
    const QString name = TCurrentRow(cdsSetariRapoarte_Loc).Text("Denumire");
    const QString currency =
        FValutaFinala.isEmpty() && ComandaSel ? ComandaSel->FValutaBaza : FValutaFinala;
    SetAll(
        VariabileFR,
        {{"FastReportPath", FOVEng.VarOV().Path.sFastReport_Path},
         {"DenumireRaport", name},
         {"DenumireRaportTradusa", FOVEng.TrsEng().TranslateReportName(name)},
         {"LimbaOrvanta", FOVEng.TrsEng().LangASCIIName()},
         {"NrCheie", now.NrCheie},
         {"OfertaInexistenta", MarkOf(!hasOffer)},
         {"ClientInexistent", MarkOf(!hasClient)},
         {"DenumireValutaPrincipala", currency},
         {"PretMinimMontajAccesorii", NumberText(FOVEng, settings.SetariAccesorii_PretMinimMontaj)},
         {"ProcentTVA", NumberText(FOVEng, settings.ConsumSiOferta_TVA)},
         {"TextInclus", settings.ListareOferta_TextInclus},
         {"LinieNoua", "\r\n"},
         {"BucPunct", FOVEng.RS().rsBucPunct},
         {"CodCicluProd", SetariGenerale_CodCP < 1 ? "-" : QString::number(SetariGenerale_CodCP)},
         {"VedereDinInterior", MarkOf(FOVEng.VarDefO().swDesenVedereDinInterior)},
         {"SistemImperial", MarkOf(FOVEng.DefRapoarte().swDesenInSistemImperial)}});
    GenereazaNumeComenziSiScrieInParamRapoarte();
    SetSellerAndDates(VariabileFR, ComandaSel);
    if (ComandaSel) {
        SetOrderVariables(*ComandaSel);
        SetGlobalValues(*ComandaSel);
    }
}

void TListare::SetOrderVariables(TComandaCFU& order) {
    const auto number = [this](double value) { return NumberText(FOVEng, value); };
    const TDateCreare& made = order.FDateCreare;
    const TDistLiv& delivery = order.FDateOferta.DistLiv;
    SetAll(VariabileFR, {{"BazaDateLaCreare", made.BazaDeDate},
                         {"BazaDateActuala", FOVEng.FunctiiOV().NumeBazaDeDateActuala()},
                         {"VersiuneOVLaCreare", made.VersiuneOV},
                         {"VersiuneOVLaCreareInteger", made.Version()},
                         {"VersiuneOVActuala", VersiuneCompletaText()},
                         {"ZoneOfertareLaCreare", made.ZoneOf},
                         {"NrCheieLaCreare", made.NrCheie},
                         {"ProcentAdaus", number(order.FAdausSuplimentar)},
                         {"ProcentAdausAcc",
                          number(order.FAdausSuplimentarSiLaAcc ? order.FAdausSuplimentar : 0)},
                         {"ProcentRabat", number(order.FDiscount)},
                         {"ProcentRabat2", number(order.FDiscount2)},
                         {"ValoareTotala", number(order.FValoareTotala)},
                         {"ValoareTotalaValuta", order.FValoareTotalaValuta},
                         {"CodUnicOferta", QString::number(order.FDateOferta.CodUnicOferta)},
                         {"CodUnicComanda", QString::number(order.FCodUnic)},
                         {"CodInternComanda", order.FCodInternComanda},
                         {"CodIntern2Comanda", order.FCodIntern2Comanda},
                         {"CodIntern3Comanda", order.FCodIntern3Comanda},
                         {"CoduriOptiuniSelectabileOferta", order.FOptiuniSel.Text().trimmed()},
                         {"OfferArchCount", NumarProfileCuBolta(order)},
                         {"DelivDist_destination_addresses", delivery.destination_addresses},
                         {"DelivDist_origin_addresses", delivery.origin_addresses},
                         {"DelivDist_distance_text", delivery.distance_text},
                         {"DelivDist_distance_Km", delivery.Km},
                         {"DelivDist_manual_value", MarkOf(delivery.IntrodusManual)}});
}

/// The order's own go before the catalogue's, and its price variables before both.
void TListare::SetGlobalValues(TComandaCFU& order) {
    const auto setRows = [this](TClientDataSet& table, bool withRemarks) {
        if (!table.Active()) // not every catalogue has any
            return;
        TClientDataSet rows;
        rows.CloneCursor(table, true);
        const TCurrentRow row(rows);
        for (rows.First(); !rows.Eof(); rows.Next()) {
            const QString name = "GVal_" + row.Text("Cod");
            Rapoarte_SetParam(name, row.Real("Valoare"));
            Rapoarte_SetParam(name + "_Obs", withRemarks ? row.Text("Observatii") : QString());
        }
    };
    setRows(*FOVEng.TabConsDeb().cdsValoriGlobale, false);
    setRows(order.FValoriGlobale, true);
    for (const TVariabila& variable : order.FVariabileAdausuri) {
        if (variable.EsteVariabila)
            Rapoarte_SetParam("GVal_" + variable.Den, variable.Val);
    }
}
