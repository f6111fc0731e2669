#include "engine/core/functions_state.h"
#include "engine/design/sizes/pieces.h"
#include "engine/order-file/statistics.h"
#include "engine/order-file/tests/order_file_fixture.h"
#include "foundation/settings/setari_date.h"
#include "platform/base/files.h"
#include "samples/gallery/gallery.h"

namespace {

class ContainerTest : public OrderFileTest {
protected:
    void SetPasswords(const QString& first, const QString& second = {}) {
        engine.FunctiiOV().ParolaCFU = first;
        engine.FunctiiOV().ParolaCFU2 = second;
    }
    QByteArray SavedWith(const QString& password) {
        SetPasswords(password);
        return Salveaza(*NewOrder(engine));
    }
};

} // namespace

TEST_F(ContainerTest, AFileWithoutAPasswordIsAnArchiveOfOneDocument) {
    const QString name = engine.Installation.Cai().sRootPath + "Copy.cfu";
    SetPasswords("1234");
    SalveazaCopie(*NewOrder(engine), name);
    const std::optional<TFisierZip> entry = CitestePrimulFisierDinZip(ReadWholeFile(name));
    EXPECT_EQ(entry->Name, "XML");
    EXPECT_TRUE(entry->Content.startsWith("<?xml version=\"1.0\" encoding=\"utf-8\"?>\r\n<Base "));
}

TEST_F(ContainerTest, OpensUnderEitherPasswordThoughTheyBeginAlike) {
    const QByteArray file = SavedWith("OV17-the-old-one");
    EXPECT_FALSE(file.startsWith("PK"));
    EXPECT_TRUE(Open(file));
    SetPasswords("OV17-the-new-one", "OV17-the-old-one");
    EXPECT_TRUE(Open(file));

    SetPasswords("OV17-the-new-one");
    engine.VarOV().Keys.CheieParolaCFU = "key";
    EXPECT_EQ(Open(file).MesajEroare, "Fișier incompatibil sau versiune necunoscută!");
    engine.VarOV().Keys.CheieParolaCFU.clear();
    EXPECT_TRUE(Open(file).MesajEroare.contains("no key"));
}

TEST_F(ContainerTest, OpensAFileThatAnEarlierAdministratorScrambled) {
    TSetariDateCDS& settings = *engine.VarOV().SetariDate;
    QByteArray file = SavedWith({});
    settings.WriteValAnsiStr("Intrare", "P", "earlier");
    CriptDecriptCuPrimaParolaAdmin(engine, file);
    settings.WriteValAnsiStr("Intrare", "P", "present");
    EXPECT_FALSE(Open(file));
    settings.WriteValAnsiStr("Intrare", "P30", "earlier");
    EXPECT_TRUE(Open(file));
}

TEST_F(ContainerTest, NothingOpensWithoutAMessage) {
    for (const QByteArray& file : {QByteArray("P"), "PK\5\6" + QByteArray(18, '\0')}) {
        const TOpenResult result = Open(file);
        EXPECT_FALSE(result);
        EXPECT_EQ(result.MesajEroare, "");
    }
    EXPECT_THROW(Open(SavedWith({}).chopped(30)), EFormatError);
}

TEST_F(ContainerTest, StatisticsCountBySeriesAndByColour) {
    order = NewOrder(engine);
    SetNrBucati(AddGalleryWindow(*order, "door"), 2); // with two panes, which count as fixed lights
    AddGalleryWindow(*order, "fixed").FVariabileAdausuri = {
        {true, "Cost", "Costs", {}, {}, 7.5, false}, {false, "Note", {}, {}, {}, 1, false}};

    SetPasswords({});
    TClientDataSet table;
    table.LoadFromBytes(
        DezarhiveazaStreamZip(CreazaTabelVariabileStatisticaInStreamCriptat(*order)));
    QStringList rows;
    for (table.First(); !table.Eof(); table.Next())
        rows += table.FieldByName("Denumire").AsString().remove("Număr total ") + '=' +
                table.FieldByName("Valoare").AsString();
    EXPECT_THAT(rows, testing::UnorderedElementsAre(
                          "elemente=3", "elemente (Brădet 70)=3", "elemente (White)=3",
                          "ferestre=1", "ferestre (Brădet 70)=1", "ferestre (White)=1", "uși=2",
                          "uși (Brădet 70)=2", "uși (White)=2", "uși balcon=0",
                          "uși balcon (Brădet 70)=0", "uși balcon (White)=0", "ochiuri fixe=5",
                          "ochiuri fixe (Brădet 70)=5", "cercevele=2", "cercevele (White)=2",
                          "Costs=7.5", "Costs (Brădet 70)=7.5", "Costs (White)=7.5"));
}
