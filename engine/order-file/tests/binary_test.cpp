#include "engine/design/features/item_features.h"
#include "engine/model/accessories.h"
#include "engine/order-file/tests/order_file_fixture.h"

namespace {

class BinaryTest : public OrderFileTest {
protected:
    BinaryTest() {
        engine.ChangeRows("SeriiProfile.cds", "Cod = 'B70'", {{"DenumireVeche", "Old 70"}});
        engine.ChangeRows("B70Profile.cds", "Cod_Mag = 'B70.301'",
                          {{"Cod_Mag", "NEW.301"}, {"Cod_MagVechi", "B70.301"}});
        engine.ChangeRows("Accesorii.cds", "Denumire = 'Trickle vent'",
                          {{"Denumire", "Vent"}, {"DenumireVeche", "Trickle vent"}});
        engine.VarDefO().SetAdausuriPreV30 = "Retail";
    }
};

} // namespace

TEST_F(BinaryTest, ReadsEveryVersionThatHasNoRichText) {
    for (const QByteArray& tag : BinaryTags)
        for (const bool isShaped : {false, true}) {
            SCOPED_TRACE(tag.toStdString() + (isShaped ? " shaped" : ""));
            if (tag.contains(" 3.")) {
                EXPECT_THAT([&] { Open(BinaryOrder(tag, isShaped)); },
                            testing::ThrowsMessage<Exception>("FRTFEditor = nil"));
                continue;
            }
            ASSERT_EQ(Open(BinaryOrder(tag, isShaped)).MesajEroare, "");
            EXPECT_EQ(order->FIntroducere, u"{\\rtf1 Dear \u00DEiriac}"); // as RTF readers take it
            EXPECT_EQ(order->FIncheiere, "Regards");
            EXPECT_EQ(order->FFisierComanda, "Pop.cfu");
            EXPECT_EQ(order->FSerieProfile + order->FSubSerieProfile, "Brădet 70Thermo");
            EXPECT_EQ(order->FValutaBaza, "EUR");
            EXPECT_EQ(order->FCodTipScurgere, "DR1");
            EXPECT_EQ(order->FAdausuri == "Price = 2", tag.contains(" 4."));
            EXPECT_NE(order->FAdausuri, "");
            EXPECT_EQ(order->FIsReadOnly, !isShaped);
            EXPECT_EQ(order->PanouDupaPozitie(2)->FNrBucati, 2);

            const TFereastraUsa& door = Window(1);
            ASSERT_TRUE(door.FormaNereg());
            ASSERT_EQ(door.FOchiuri.size(), 4u);
            ASSERT_EQ(door.Cercevele().size(), 1u);
            EXPECT_EQ(door.Cercevele()[0]->FParinteOchi->FModDeschidere, mdOD);
            EXPECT_EQ(door.Cercevele()[0]->FParinteOchi->FcdsSetFer != nullptr,
                      !tag.contains(" 4.")); // the first versions stored none, and get one
            EXPECT_EQ(door.FTip, "Usa");
            EXPECT_EQ(door.ProfilToc().Varianta, "White");
            EXPECT_EQ(door.Bandouri().at(0).Profil().Cod, "NEW.301");
            EXPECT_NEAR(door.Bandouri().at(0).PImpLat()->P1.X, 400, 1e-6);
            EXPECT_NEAR(door.TotalWidth(),
                        tag >= "Orvanta 2.5" || tag.contains(" 4.") ? 1030 : 1000, 1e-6);
            EXPECT_EQ(AreSprosuri(door), tag >= "Orvanta 2.3" || tag.contains(" 4."));

            const std::vector<TAccesoriu>& accessories = order->FAccesorii->FAccesorii;
            EXPECT_EQ(accessories.at(0).Cod + ' ' + accessories.at(0).Denumire, "VENT Vent");
            EXPECT_EQ(accessories.at(1).Cod, "");
            EXPECT_EQ(accessories.at(1).Denumire, "Plasă ţânţari");
            EXPECT_EQ(accessories.at(1).ProcentRabat, 12.5);
            EXPECT_EQ(accessories.at(1).Obs, "A note");
            EXPECT_EQ(accessories.at(1).U2, 90);
            EXPECT_TRUE(Open(Salveaza(*order)));
            EXPECT_THAT(Messages(), testing::IsEmpty());
        }
}

TEST_F(BinaryTest, ReadsTheEntryOfAnArchiveThatIsNoDocument) {
    ASSERT_TRUE(Open(ArhiveazaStreamZip(BinaryOrder("OV   4.1.02"))));
    EXPECT_EQ(order->FDateOferta.DataCreare, QDateTime({2000, 1, 1}, {12, 0}));
    EXPECT_EQ(order->FDateClient.CodClient, "C12");
}

TEST_F(BinaryTest, ReadsTheTablesOfVersion4) {
    const TBinaryTables tables = FilledTables();
    const auto valueOf = [](TDataSet& table, const char* column) {
        table.First();
        return table.FieldByName(column).AsString();
    };
    for (const QByteArray& tag : BinaryTags.last(6)) {
        SCOPED_TRACE(tag.toStdString());
        const bool hasMiscellany = tag >= "OV   4.0.20";
        const bool isShaped = tag != "OV   4.1.02";
        ASSERT_EQ(Open(BinaryOrder(tag, isShaped, tables)).MesajEroare, "");
        EXPECT_EQ(order->FValutaBaza, hasMiscellany ? "EUR" : "RON");
        EXPECT_EQ(order->FCodTipScurgere, hasMiscellany ? "DR2" : "DR1");
        EXPECT_EQ(order->FValoareTotala, hasMiscellany ? 1234.5 : 0);
        EXPECT_EQ(order->FDateClient.CIF, hasMiscellany ? "RO1" : "");
        EXPECT_EQ(order->FDateOferta.DataMontaj,
                  hasMiscellany ? QDateTime({2000, 1, 5}, {6, 0}) : order->FDateOferta.DataLivrare);
        EXPECT_EQ(order->FConsumElement.RecordCount(), hasMiscellany ? 2 : 0);
        EXPECT_EQ(valueOf(order->FConsumElement, "CantitateInit"), hasMiscellany ? "2" : "");
        EXPECT_EQ(valueOf(order->FTabelValute, "Valoare"), hasMiscellany ? "4.9" : "");
        EXPECT_EQ(valueOf(order->FConsum, "CantitateInit"), "5");
        EXPECT_EQ(valueOf(order->FImgTermopan, "ImaginePlaca"), "picture");
        const TOchi& opening = *Window(1).OchiDupaNr(3);
        ASSERT_TRUE(opening.FcdsSetFer && opening.FcdsSetFerOrig);
        EXPECT_EQ(valueOf(*opening.FcdsSetFer, "Cod"), "LOCK");
        EXPECT_EQ(valueOf(*opening.FcdsSetFerOrig, "Cantitate"), "2");

        ASSERT_TRUE(Open(BinaryOrder(tag, isShaped, tables), {.TipDeschidere = tdcfuPtPreview}));
        EXPECT_TRUE(order->FConsum.IsEmpty() && order->FConsumElement.IsEmpty());
        EXPECT_EQ(valueOf(order->FImgTermopan, "ImaginePlaca"), "picture");
        EXPECT_EQ(order->FIncheiere, "Regards");
    }
}

TEST_F(BinaryTest, RefusesWhatNoOrderHolds) {
    const QByteArray file = BinaryOrder("OV   4.1.02");
    const auto changed = [&](const QByteArray& from, const QByteArray& to) {
        return QByteArray(file).replace(file.indexOf(from), from.size(), to);
    };
    const QByteArray children = QByteArray::fromHex("01000000 02000000 03000000 FFFFFFFF");
    const std::pair<QByteArray, const char*> cases[] = {
        {file.left(11), "Fișier incompatibil"},
        {changed("4.1.02", "5.0.00"), "Fișier incompatibil"},
        {changed(QByteArray("\4\0\0\0Door", 8), "\xFF\xFF\xFF\xFF"
                                                "Door"),
         "length = -1"},
        {changed(QByteArray("\4\0\0\0Door", 8), "\1\1\1\1Door"), "length = 16843009"},
        {changed(children, QByteArray(children).replace('\3', '\1')), "no tree"},
        {changed("Old 70\r\n", "Old 71\r\n"), "Nu Există seria de profile Old 71"},
    };
    for (const auto& [bytes, message] : cases)
        EXPECT_THAT(Open(bytes).MesajEroare.toStdString(), testing::HasSubstr(message));
    EXPECT_THROW(Open(file.left(15)), EFormatError);
}
