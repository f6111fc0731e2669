#include "engine/order-file/xml/xml_order.h"

#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/seams/design_database.h"
#include "engine/core/variables.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/items/order_items.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/element_codes.h"
#include "engine/model/accessories.h"
#include "engine/model/model_state.h"
#include "engine/order-file/internal/version_tags.h"
#include "engine/order-file/xml/records.h"
#include "foundation/progress/progress.h"
#include "foundation/records/program_version.h"
#include "foundation/text/ciphers.h"
#include "foundation/translation/messages.h"

namespace {

const TXmlElement::TList WindowList{.Stem = "FFerestreUsi_", .Most = MostItems};
const TXmlElement::TList PanelList{.Stem = "FPanouri_", .Most = MostItems};

// Both ways

/// What is read at every depth.
void OrderOrigin(const TXmlElement& e, TComandaCFU& order) {
    e(u"FElementeLaSalvare", order.FElementeLaSalvare);
    e(u"FAscundeFerUsi", order.FAscundeFerUsi);
    e(u"FFormePredefCaMacheta", order.FFormePredefCaMacheta);
    e(u"FFormePredefTermopanComanda", order.FFormePredefTermopanComanda);
    e(u"FFormePredefCuloareComanda", order.FFormePredefCuloareComanda);
    e(u"FUnghiMaxCuplareBoltaCuLaterale", order.FUnghiMaxCuplareBoltaCuLaterale);
    e(u"FDataTabelOferta", order.FDataTabelOferta);
    e(u"FIDUnicOferta", order.FIDUnicOferta);
    e(u"FBazaDeDateLaCreare", order.FDateCreare.BazaDeDate);
    e(u"FVersiuneOVLaCreare", order.FDateCreare.VersiuneOV);
    e(u"FZoneOfLaCreareOferta", order.FDateCreare.ZoneOf);
    e(u"FNumeUtilizatorCreare", order.FDateCreare.NumeUtilizator);
    e(u"FNrCheieCreare", order.FDateCreare.NrCheie);
}

void OrderOffer(const TXmlElement& e, TComandaCFU& order) {
    e(u"FIDUnicClient", order.FIDUnicClient);
    e(u"FCodInternComanda", order.FCodInternComanda);
    e(u"FCodIntern2Comanda", order.FCodIntern2Comanda);
    e(u"FCodIntern3Comanda", order.FCodIntern3Comanda);
    e(u"FActualizeazaAdresaLivrareDupaEditareClient",
      order.FActualizeazaAdresaLivrareDupaEditareClient, true);
    e(u"FVanzator_Cod", order.FVanzator_Cod);
    e(u"FVanzator_Nume", order.FVanzator_Nume);
    e(u"FVanzator_Tel", order.FVanzator_Tel);
    e(u"FVanzator_email", order.FVanzator_email);
    e(u"FVanzator_Functie", order.FVanzator_Functie);
    e(u"FIntroducere", order.FIntroducere);
    e(u"FIncheiere", order.FIncheiere);
    e(u"FswSeFolosesteCodifElemente", order.FswSeFolosesteCodifElemente);
    e(u"FCodUnicElementLiber", order.FCodUnicElementLiber);
}

void OrderDefaults(const TXmlElement& e, TComandaCFU& order) {
    DefaultGlass(e, order.FTermopanImplicit);
    OwnColour(e, order.FCuloare);
    e(u"FCuloarePlc", order.FCuloarePlc);
    e(u"FCuloarePlcObs", order.FCuloarePlcObs);
    e(u"FTipMontaj", order.FTipMontaj);
    e.Series(u"FSerieProfile", order.FSerieProfile);
    e(u"FSubSerieProfile", order.FSubSerieProfile);
    e(u"FTipSGTocImplicita", order.FTipSGTocImplicita);
    e(u"FTipSGCcvImplicita", order.FTipSGCcvImplicita);
    e(u"FCodTipScurgere", order.FCodTipScurgere);
    e(u"FTipScurgere", order.FTipScurgere);
    e(u"FGrupaFeronerieImplicita", order.FGrupaFeronerieImplicita);
    e(u"FCuloareFeronerieImplicita", order.FCuloareFeronerieImplicita);
    e(e.IsOlderThan({13}) ? TXmlName(u"FFunctiiFerSel.Text") : u"FOptiuniSel.Text",
      order.FOptiuniSel);
    e.Ordinal(u"FInaltimeMontaj", order.FInaltimeMontaj, inm20_100m);
    e(u"FClasaVant", order.FClasaVant);
    e(u"FTipImbColt", order.FTipImbColt);
}

void OrderPrices(const TXmlElement& e, TComandaCFU& order) {
    e(u"FValutaBaza", order.FValutaBaza);
    e(u"FValoareTotala", order.FValoareTotala);
    e(u"FValoareTotalaValuta", order.FValoareTotalaValuta);
    e(u"FDiscount", order.FDiscount);
    e(u"FDiscount2", order.FDiscount2);
    e(u"FAdausSuplimentar", order.FAdausSuplimentar);
    e(u"FAdausSuplimentarSiLaAcc", order.FAdausSuplimentarSiLaAcc);
    e(u"FAdausuri", order.FAdausuri);
    e(u"FDenSetAdausuri", order.FDenSetAdausuri);
    e(u"FAdausuriMontaj", order.FAdausuriMontaj);
    VariableFields(e.Child(u"FVariabileAdausuri"), order.FVariabileAdausuri);
    e(u"FConsumulAFostModificat", order.FConsumulAFostModificat);
}

/// They are read up to the first number that is missing.
void GlassPlans(const TXmlElement& e, std::vector<QByteArray>& plans) {
    for (int i = 0; e.IsRead() ? !e.Lacks({"", i}) : i < std::ssize(plans); ++i) {
        if (e.IsRead())
            plans.push_back(HexInBytes(e.Text({"", i})));
        else
            e.Write({"", i}, BytesInHex(plans[size_t(i)]));
    }
}

/// All that follows its items.
void OrderContent(const TXmlElement& e, TComandaCFU& order) {
    AccessoryListFields(e.Child(u"FAccesorii"), *order.FAccesorii);
    OrderOffer(e, order);
    OrderDefaults(e, order);
    OrderPrices(e, order);
    TableField(e, "FDetaliiBlocatori", order.FDetaliiBlocatori);
    TableField(e, "FImgTermopan", order.FImgTermopan, TPacking::Zip);
    TableField(e, "FDbImage", order.FDbImage);
    GlassPlans(e.Child(u"FGeamOpti"), order.FGeamOpti);
}

// Writing

TDateOferta OfferToWrite(const TComandaCFU& order, const TSaveOptions& options) {
    TDateOferta offer = order.FDateOferta;
    if (options.SeSalveazaCopie)
        offer.CodUnicOfertaAnterior = offer.CodUnicOferta;
    if (options.StergeDateClient) {
        offer.Obs = offer.StradaLivrare = offer.CodPostalLivrare = offer.OrasLivrare =
            offer.JudetLivrare = offer.TaraLivrare = {};
        offer.DistLiv = {};
    }
    return offer;
}

/// The design database's is newer than the order's own.
TDateClient CurrentClient(const TComandaCFU& order) {
    const TOVEngineBase& engine = order.FOVEng;
    if (order.FTipListaLaDeschidere == tlNu || !engine.DesignDatabase.IsSet())
        return order.FDateClient;
    return engine.DesignDatabase().DateClient(order.FIDUnicClient).value_or(order.FDateClient);
}

void WriteClientAndOffer(const TXmlElement& e, TComandaCFU& order) {
    const bool isAnonymous = e.Options().StergeDateClient;
    TDateClient anonymous;
    anonymous.Nume1 = order.FCodInternComanda + " (" + order.FCodIntern2Comanda + ")";

    order.FDateOferta.DataModificare = QDateTime::currentDateTime();
    TDateOferta offer = OfferToWrite(order, e.Options());
    OfferFields(e.Child(u"FDateOferta"), offer);
    TDateClient client = isAnonymous ? anonymous : CurrentClient(order);
    ClientFields(e.Child(u"FDateClient"), client);

    const TDateClient& named = isAnonymous ? anonymous : order.FDateClient;
    e.Write(u"FFisierComanda", isAnonymous ? anonymous.Nume1 : order.FFisierComanda);
    e.Write(u"FClientNume", named.Nume1);
    e.Write(u"FClientNume2", named.Nume2);
    e.Write(u"FClientNume3", named.Nume3);
}

// Reading

template <class TItem, class TRead>
void ReadItems(const std::vector<TXmlElement>& elements, std::vector<std::unique_ptr<TItem>>& items,
               const QString& readerName, const TRead& read) {
    for (const TXmlElement& element : elements) {
        const TOrderReading& reading = element.Reading();
        try {
            items.push_back(read(element));
        } catch (const EFileRefused& refusal) {
            throw EFileRefused(refusal.Message() + "\r\n" +
                               reading.Engine.RS().rsFisierulNuPoateFiDeschis + "\r\n" +
                               QString("%1(%2)").arg(readerName).arg(items.size()));
        }
        reading.StepProgress();
    }
}

void ReadWindowsAndPanels(const TXmlElement& e, TOrderReading& reading) {
    const TOVTrsStringsV2& rs = reading.Engine.RS();
    const std::vector<TXmlElement> windows = e.Child(u"FFerestreUsi").Items(WindowList);
    reading.CountProgress(rs.rsDeschideOferta + " - " + rs.toFereastra, int(windows.size()));
    ReadItems(windows, reading.Order.FFerestreUsi, "FereastraUsaRead",
              [](const TXmlElement& window) { return ReadWindow(window, false); });

    const std::vector<TXmlElement> panels = e.Child(u"FPanouri").Items(PanelList);
    reading.CountProgress(rs.rsDeschideOferta + " - " + rs.toPanou, int(panels.size()));
    ReadItems(panels, reading.Order.FPanouri, "PanouRead", ReadPanel);

    SettlePositions(reading);
    for (const TObjComanda* item : reading.Order.ObiecteInListe())
        ActualizeazaPozitieFerUsa(item->Accesorii());
}

/// Each is reported under the position that it has in the file.
void DropDamagedWindows(TOrderReading& reading) {
    TComandaCFU& order = reading.Order;
    const auto damaged = AllThat(order.ToateFerestrele(), &TFereastraUsa::TrebuieStearsa);
    for (const TFereastraUsa* window : damaged)
        reading.Engine.VarOV()
            .Mesaje.AddChild(DoarFisierComanda(order))
            ->AddChild(FormatText(reading.Engine.RS().rsAFostStearsaPozitiaXCuErori,
                                  {QString::number(window->FPozitie)}));
    for (const TFereastraUsa* window : damaged) {
        if (reading.Options.Sterse)
            reading.Options.Sterse->append(QString::number(window->FPozitie));
        StergeFereastra(order, window->FPozitie);
    }
    reading.PositionsChanged |= !damaged.empty();
}

void CompleteFromXml(TOrderReading& reading) {
    TComandaCFU& order = reading.Order;
    if (!order.FAscundeFerUsi)
        reading.RequireSeries(order.FSerieProfile);
    if (reading.Options.DataTabelO.isValid())
        order.FDataTabelOferta = reading.Options.DataTabelO;
    DropDamagedWindows(reading);
    FindMissingDrainage(order);
    order.FCodUnicElementLiber = ElementCodeOrNone(order.FCodUnicElementLiber);
    CodUnicElement_CFU_Liber(order);
    SeteazaApartineDeLaAccesorii(order);
    for (TObjComanda* item : order.Obiecte())
        StergePrSupCaAccDacaAccNuMaiExista(*item);

    // These versions left the rows of deleted accessories behind.
    const TZDVersion& version = order.FVer_OrvantaLaUltimaSalvare;
    if (order.FAccesorii->Count() == 0 && version.Major <= 11 && version.Release <= 113)
        DeleteConsumptionOf(order, {TComandaCFU::PozitieAccesorii});
}

void ReadOrigin(const TXmlElement& e, TComandaCFU& order) {
    if (!VersionOfTag(e.Text(u"Ver")))
        e.Reading().RefuseAsUnknown();
    order.FVer_OrvantaLaUltimaSalvare = TZDVersion::FromString(e.Text(u"Ver_Orvanta"));
    order.FVer_OrvantaLaUltimaSalvare.Build = 0;
    int code = 0;
    e(u"FCodUnic", code);
    if (code > 0)
        order.FCodUnic = code;
    if (order.FTipListaLaDeschidere == tlNu)
        e.Ordinal(u"FTipListaLaDeschidereLaSalvare", order.FTipListaLaDeschidereLaSalvare,
                  tlComenziEx);
    OrderOrigin(e, order);
}

} // namespace

QByteArray SalveazaXML(TComandaCFU& order, const TSaveOptions& options) {
    const auto step = [&] {
        if (options.Progress)
            options.Progress->StepItPB();
    };
    TOVXMLDocument document;
    const TXmlElement e(document.AddChild("Base"), options);
    e.Write(u"Ver", order.FOVEng.VarDefO().Ver_Fisier);
    e.Write(u"Ver_Orvanta", VersiuneCompletaText());
    e.Write(u"FCodUnic", order.FCodUnic);
    e.Write(u"FTipListaLaDeschidereLaSalvare", order.FTipListaLaDeschidere);
    e.Write(u"FUltimaPozitie", order.UltimaPozitie());
    e.Write(u"FExCFU", order.FOVEng.FunctiiOV().ParolaExportERP);
    OrderOrigin(e, order);
    ConsumptionTable(e, order);
    CalculationTables(e, order);
    WriteClientAndOffer(e, order);
    e.Child(u"FFerestreUsi")
        .Records(WindowList, order.FFerestreUsi, [&](const TXmlElement& item, const auto& window) {
            WriteWindow(item, *window);
            step();
        });
    e.Child(u"FPanouri")
        .Records(PanelList, order.FPanouri, [&](const TXmlElement& item, const auto& panel) {
            WritePanel(item, *panel);
            step();
        });
    OrderContent(e, order);
    step();
    return document.SaveToStream(true);
}

void DeschideXML(TOrderReading& reading, const QByteArray& xml) {
    TComandaCFU& order = reading.Order;
    TOVXMLDocument document;
    document.LoadFromStream(xml);
    const TXmlElement e(document.GetRoot(), reading);
    ReadOrigin(e, order);

    const TTipDeschidereCFU depth =
        e.IsOlderThan({12}) ? tdcfuComplet : reading.Options.TipDeschidere;
    if (depth != tdcfuPtPreview)
        ConsumptionTable(e, order);
    if (depth == tdcfuDoarConsum)
        return FindMissingCurrency(reading);
    if (depth != tdcfuPtPreview)
        CalculationTables(e, order);

    OfferFields(e.Child(u"FDateOferta"), order.FDateOferta);
    ClientFields(e.Child(u"FDateClient"), order.FDateClient);
    order.FDateCreare.Data = order.FDateOferta.DataCreare;
    TakeFileName(reading, e.Text(u"FFisierComanda"));
    e(u"FExCFU", order.FExCFU);
    ReadWindowsAndPanels(e, reading);
    OrderContent(e, order);
    if (depth != tdcfuPtPreview) // which has no consumption to tell it
        FindMissingCurrency(reading);
    CompleteFromXml(reading);
}
