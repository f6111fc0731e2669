/*
 * Fills an order from a stream of bytes that carries no field names, so the reads must follow its
 * layout exactly: one that is added, dropped or moved shifts what comes after it. The version
 * tells which parts are there. Values that came later are looked up by name in FcdsDiverse, which
 * ReadMiscellany loads before it asks for them. Once the stream has been read, the last steps
 * settle what depends on the whole order, such as positions and element codes.
 */
#include "engine/order-file/binary/binary_order.h"

#include "engine/core/engine_base.h"
#include "engine/design/orders/element_codes.h"
#include "engine/functions/prices/markups.h"
#include "engine/model/model_state.h"
#include "engine/model/order_tables.h"
#include "engine/order-file/binary/records.h"
#include "foundation/data/field_values.h"
#include "foundation/translation/messages.h"

namespace {

/// Reads the parts of a binary order in the order in which they stand.
class TBinaryOrderReader {
    using enum TFileVersion;

public:
    TBinaryOrderReader(TOrderReading& reading, const QByteArray& bytes)
        : in(reading, bytes), order(reading.Order) {}

    void Read() {
        const TOVTrsStringsV2& rs = order.FOVEng.RS();
        ReadOrigin();
        ReadMiscellany();
        ReadItems(order.FFerestreUsi, rs.toFereastra, ReadWindow);
        ReadNames();
        ReadDefaults();
        ReadItems(order.FPanouri, rs.toPanou, ReadPanel);
        ReadAccessories(in, *order.FAccesorii);
        in.SkipInt32(); // the last position
        ReadGaskets();
        if (in.From(V3_0))
            ReadCalculation();
        FindMissingCurrency(in.Reading);
        ReadLaterFields();

        SettlePositions(in.Reading);
        // From 3.0 on the markups came in with ReadCalculation. Older orders take the catalogue's,
        // which needs the database.
        if (!in.From(V3_0) && order.FOVEng.BazaDateDisponibila())
            TakeMarkupsOfCatalogue();
        FindMissingDrainage(order);
        CodUnicElement_CFU_Liber(order);
    }

private:
    void ReadOrigin() {
        // From 3.2.03 the stream has this date twice; the one in ReadCalculation is read later and
        // replaces it.
        if (in.From(V3_2_03))
            in.Read(order.FDataTabelOferta, order.FIDUnicOferta);
        if (in.From(V4_0_06))
            in.Read(order.FDateCreare.BazaDeDate);
    }

    void ReadLargeTable(TClientDataSet& table) {
        // The block is taken even for a preview, which doesn't load it: the next read must start
        // behind it.
        const QByteArray packet = in.Block();
        if (in.Reading.Options.TipDeschidere != tdcfuPtPreview)
            in.Reading.LoadTable(table, packet);
    }

    static void FillFirstQuantities(TDataSet& consumption) {
        for (consumption.First(); !consumption.Eof(); consumption.Next())
            if (TField& first = consumption.FieldByName("CantitateInit"); first.IsNull()) {
                consumption.Edit();
                first.SetValue(consumption.FieldByName("Cantitate").Value());
                consumption.Post();
            }
    }

    QString Miscellaneous(const char* name) { return ExtrageDinCdsDiverse_String(order, name); }

    /// The last versions put what was new into a table of named values.
    void ReadMiscellany() {
        if (in.From(V4_0_20))
            ReadLargeTable(order.FcdsDiverse);
        ExtrageDinCdsDiverse_CDS(order, "FcdsSetariSeriiLoc", order.FcdsSetariSeriiLoc);
        ExtrageDinCdsDiverse_CDS(order, "FConsumElement", order.FConsumElement);
        ExtrageDinCdsDiverse_CDS(order, "FTabelValute", order.FTabelValute);
        FillFirstQuantities(order.FConsumElement);
        // The flag is there only from 3.0, and `&&` keeps it from being read in older orders. If
        // it is false, neither offer nor client follows.
        if (in.From(V3_0) && in.Boolean()) {
            ReadOffer(order.FDateOferta);
            ReadClient(order.FDateClient);
            order.FDateCreare.Data = order.FDateOferta.DataCreare;
        }
        order.FValutaBaza = Miscellaneous("ValutaBaza");
        order.FValoareTotala = ExtrageDinCdsDiverse_Float(order, "FValoareTotala");
        order.FCodIntern2Comanda = Miscellaneous("FCodIntern2Comanda");
        order.FDateCreare.VersiuneOV = Miscellaneous("FVersiuneOVLaCreare");
        order.FCodTipScurgere = Miscellaneous("FCodTipScurgere");
        order.FTipScurgere = Miscellaneous("FTipScurgere");
        order.FDateOferta.DZ_Cod = Miscellaneous("DZ_Cod");
    }

    void ReadOffer(TDateOferta& offer) {
        in.Read(offer.Obs, offer.StradaLivrare, offer.CodPostalLivrare, offer.OrasLivrare,
                offer.TaraLivrare, offer.DataCreare, offer.DataModificare, offer.DataLivrare);
        offer.DataMontaj = ExtrageDinCdsDiverse_DateTime(order, "DataMontaj");
        // Without an installation date the delivery date stands in, so DataLivrare must have been
        // read above.
        if (!offer.DataMontaj.isValid())
            offer.DataMontaj = offer.DataLivrare;
        offer.ComandaFerma = Miscellaneous("ComandaFerma");
    }

    void ReadClient(TDateClient& client) {
        in.Read(client.Titlu, client.Nume1);
        // The second name and the client's code come as lines; value() gives an empty string for a
        // line that is missing.
        const QStringList lines = in.Lines();
        client.Nume2 = lines.value(0);
        client.CodClient = lines.value(1);
        in.Read(client.Tel, client.Mobil, client.Fax, client.eMail, client.Strada, client.CodPostal,
                client.Oras, client.Tara);
        if (in.From(V3_2_03))
            in.Read(client.DataCreare);
        client.CIF = Miscellaneous("Client_CIF");
        client.NrRegCom = Miscellaneous("Client_NrRegCom");
    }

    template <class TItem>
    void ReadItems(std::vector<std::unique_ptr<TItem>>& items, const QString& kind,
                   std::unique_ptr<TItem> (*read)(TOrderStream&)) {
        in.SkipInt32();
        const int count = in.CountFromHighest(MostItems);
        in.Reading.CountProgress(kind + " - " + order.FOVEng.RS().rsDeschideOferta, count);
        for (int i = 0; i < count; ++i) {
            // `read` has to leave the stream at the start of the next item. Items are added behind
            // whatever the list holds already.
            items.push_back(read(in));
            in.Reading.StepProgress();
        }
    }

    void ReadNames() {
        if (!in.From(V2_4))
            in.SkipInt32();
        TakeFileName(in.Reading, in.String());
        if (in.From(V3_0_11))
            in.Read(order.FDateCreare.NumeUtilizator);
        if (in.From(V4_0_00))
            order.FDateCreare.NrCheie = QString::number(in.Int32());
        // Takes the place of the name that ReadClient may have read.
        in.Read(order.FDateClient.Nume1);
        ReadIdentifiers();
        if (in.From(V3_1_05))
            in.Read(order.FVanzator_Cod, order.FVanzator_Nume, order.FVanzator_Tel);
        // These aren't kept, but must be passed over so that ReadDefaults starts in the right
        // place.
        in.SkipStrings(in.From(V2_4) ? 5 : 7);
    }

    void ReadIdentifiers() {
        if (in.From(V2_4))
            in.Read(order.FIDUnicClient);
        // Both ids end up the same: with AB and 7 they become AB7.
        if (in.Between(V2_4, V3_1_05))
            order.FIDUnicOferta = order.FIDUnicClient += QString::number(in.Int32());
        if (in.From(V2_4))
            in.Read(order.FDateOferta.NrOfertaClient);
        if (in.From(V3_2_03))
            in.Read(order.FDateClient.Nume2, order.FCodInternComanda);
        if (in.Between(V3_1_03, V3_1_05)) {
            const QString filler = in.String();
            // Tops the client's id up to 20 characters: one of 17 takes the last 3 of the filler.
            // It is worked out before the id grows, and max() matters because right() returns the
            // whole string for a negative length.
            const QString tail =
                filler.right(std::max<qsizetype>(0, 20 - order.FIDUnicClient.size()));
            order.FIDUnicOferta += QString::number(order.FDateOferta.NrOfertaClient) + tail;
            order.FIDUnicClient += tail;
        }
    }

    void ReadDefaults() {
        order.FTermopanImplicit.Denumire = ReadGlassName(in);
        in.Read(order.FTermopanImplicit.Culoare, order.FCuloare.Baza, order.FTipMontaj);
        // ReadGaskets and TakeMarkupsOfCatalogue look things up by this series, so it has to be
        // known before them.
        ReadSeries(in, order.FSerieProfile, order.FSubSerieProfile);
        in.Reading.RequireSeries(order.FSerieProfile);
        in.Read(order.FDiscount, order.FAdausSuplimentar);
        if (in.From(V3_2_03))
            in.Read(order.FAdausSuplimentarSiLaAcc);
    }

    void ReadGaskets() {
        if (in.From(V2_1)) {
            // Before 2.1 the gaskets come from the series' settings instead; if there is no such
            // row, they stay as they are.
            in.Read(order.FTipSGTocImplicita, order.FTipSGCcvImplicita);
        } else if (const TDataSet* settings =
                       in.Reading.Row(tabSetariSeriiProfile, "SERIEPROFILE", order.FSerieProfile)) {
            order.FTipSGTocImplicita = CitesteCampString(*settings, "TIPSGTOC");
            order.FTipSGCcvImplicita = CitesteCampString(*settings, "TIPSGCCV");
        }
    }

    void ReadCalculation() {
        ReadLargeTable(order.FConsum);
        FillFirstQuantities(order.FConsum);
        // Unlike the tables that go through ReadLargeTable, this one is loaded for a preview too.
        in.Reading.LoadTable(order.FImgTermopan, in.Block());
        order.FAdausuri = ReadMarkups(in);
        in.Read(order.FDenSetAdausuri, order.FDataTabelOferta);
        // A date given in the options wins over the stored one, which is read all the same.
        if (in.Reading.Options.DataTabelO.isValid())
            order.FDataTabelOferta = in.Reading.Options.DataTabelO;
    }

    void ReadLaterFields() {
        if (in.From(V4_0_00))
            in.Read(order.FAdausuriMontaj);
        ReadDefaultHardware(in, order.FGrupaFeronerieImplicita, order.FCuloareFeronerieImplicita);
        if (in.From(V3_2_03))
            order.FInaltimeMontaj = in.Ordinal(inm20_100m, "FInaltimeMontaj");
        if (in.From(V3_3_13))
            in.Read(order.FswSeFolosesteCodifElemente);
        // Adds to the default glass that ReadDefaults began.
        ReadGlassThickness(in, order.FTermopanImplicit);
        order.FIntroducere = in.RichText();
        order.FIncheiere = in.RichText();
    }

    /// The first versions stored no price formulas.
    void TakeMarkupsOfCatalogue() {
        const TOVEngineBase& engine = order.FOVEng;
        const QString set = engine.VarDefO().SetAdausuriPreV30;
        // Both tables are opened before `take` looks for markups.
        cdsAdausuri_Open(engine);
        cdsAdausuriMontaj_Open(engine);
        // Serves the order and its items alike, as both have these fields; each is looked up by
        // its own series.
        const auto take = [&](auto& holder) {
            holder.FAdausuri = CautaAdaus(engine, set, holder.FSerieProfile);
            holder.FAdausuriMontaj = CautaAdausMontaj(engine, set, holder.FSerieProfile);
        };
        order.FDenSetAdausuri = set;
        take(order);
        // Items of the order's own series are left alone; only the others get markups of their
        // own.
        for (TObjComanda* item : order.ObiecteInListe())
            if (item->FSerieProfile != order.FSerieProfile)
                take(*item);
    }

    TOrderStream in;
    TComandaCFU& order;
};

} // namespace

void DeschideBinar(TOrderReading& reading, const QByteArray& bytes) {
    TBinaryOrderReader(reading, bytes).Read();
}
