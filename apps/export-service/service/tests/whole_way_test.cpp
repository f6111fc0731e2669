// From the design engine over the shop floor to the ERP, with the real program in between.

#include "foundation/cache/folder_cache.h"
#include "foundation/data/tests/data_for_tests.h"
#include "foundation/records/program_version.h"
#include "foundation/xml/xml_document.h"
#include "platform/base/files.h"
#include "platform/testing/network/tcp_proxy.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"
#include "samples/erp/stand_in_erp.h"
#include "samples/office/design_office.h"
#include "samples/plant/workstations.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QDirIterator>
#include <QProcess>

#include <gmock/gmock.h>

namespace {

/// All elements of that name below a node.
std::vector<const TOVXMLNode*> ElementsNamed(const TOVXMLNode& node, const QString& name) {
    std::vector<const TOVXMLNode*> found;
    for (int i = 0; i < node.Count(); ++i) {
        const TOVXMLNode* child = node.GetNode(i);
        if (child->Name() == name)
            found.push_back(child);
        std::ranges::copy(ElementsNamed(*child, name), std::back_inserter(found));
    }
    return found;
}

// Takes the first such element in document order; at() throws when there is none, which fails the
// test instead of comparing an empty text.
QString TextBelow(const TOVXMLNode& node, const QString& name) {
    return ElementsNamed(node, name).at(0)->Text();
}

class WholeWay : public testing::Test {
protected:
    WholeWay() {
        // Leaves only the codes that a test queues itself, since the tests wait for an empty queue
        // and count the ERP's documents.
        Db->Execute("DELETE FROM " + Names.ExportWndCode);
        Office.SetUpExportService(Erp.URL(), Key);
    }

    ~WholeWay() override {
        // The process has to end before the members go, as it uses the folder, the proxy and the
        // ERP.
        Service.kill();
        Service.waitForFinished();
    }

    // Called while Office is being built, so Plant and ToDatabase have to be declared before it.
    TConnectionSettings ThroughProxy() const {
        TConnectionSettings settings = Plant.Settings();
        settings.Port = ToDatabase.Port();
        return settings;
    }
    void StartService() { Service.start(EXPORT_SERVICE, {Folder.path(), "--period", "1"}); }
    bool QueueGetsEmpty() {
        return Eventually([&] {
            return Db->QueryValue("SELECT COUNT(*) FROM " + Names.ExportWndCode).toInt() == 0;
        });
    }
    // The pattern matches the day's log and "LogInstant.log", so a recent line appears twice in
    // the text.
    QString Logs() const {
        QString text;
        for (QDirIterator file(Folder.path(), {"Log*.log"}, QDir::Files); file.hasNext();)
            text += ReadWholeFile(file.next());
        return text;
    }

    const QString Key = "key-of-the-whole-way";
    const TTestPlant Plant;
    const std::unique_ptr<TDbConnection> Db = Plant.Connect();
    const TOVTarkonTableNames Names{Db->Dialect(), Plant.Settings().Database};
    TTcpProxy ToDatabase{Plant.Settings().Host, Plant.Settings().Port};
    const QTemporaryDir Folder;
    TDesignOffice Office{Folder.path(), ThroughProxy()};
    const TStandInErp Erp{Key};
    QProcess Service;
};

} // namespace

// Goes the whole way: orders are launched, windows get their codes at a workstation, and the
// service posts both. At the end each tag has to lead to the frame with the size of the window
// that was coded.
TEST_F(WholeWay, WindowsThatAreCodedAtAWorkstationReachTheErpAfterTheirOrders) {
    const TTestSettings settings(Plant.Settings());
    TDataModuleTarkonClient workstation(nullptr, "Romana", TSettingsScope::User);
    workstation.SetNrPost(sample::PostGeamuire);
    workstation.SetNumeStatie("PC");
    ASSERT_TRUE(workstation.LoginOVTarkon(Plant.Codes().Badge));

    const TLaunchedOrder withPanel =
        Office.Launch({"Marin", "Bran", {}, {{"mullion-and-sash", 2}, {"panel", 1}}});
    const TLaunchedOrder single = Office.Launch({"Stan", "Bran", {}, {{"extensions", 1}}});
    // Has no code in the queue, so it must not reach the ERP.
    Office.Launch({"Never coded", "Bran", {}, {{"fixed", 1}}});
    // Each window takes four scans: its barcode, the command to read a code, the tag and the
    // confirmation. The number runs on across both orders, which gives NFC-1 to NFC-5.
    for (int number = 0; const TLaunchedOrder& order : {withPanel, single})
        for (const TLaunchedOrder::TWindow& window : order.Windows)
            for (const QString& scan : QStringList{window.Barcode, "WNDCODEREAD",
                                                   QString("NFC-%1").arg(++number), "WNDCODEOK"})
                ASSERT_TRUE(workstation.VerificaCodBare_FiindLogat(scan)) << qPrintable(scan);

    // Started only after all windows are coded, so that one cycle finds all five codes together.
    StartService();
    ASSERT_TRUE(QueueGetsEmpty()) << qPrintable(Logs());
    // Asks the program to end by itself, unlike kill() in the destructor; the exit code shows that
    // it came to its regular end.
    Service.terminate();
    ASSERT_TRUE(Service.waitForFinished(TestPatience));
    EXPECT_EQ(Service.exitCode(), 0);
    EXPECT_FALSE((Logs() + ReadWholeFile(Folder.filePath("Framix.ini"))).contains(Key));

    // Each code, with the size of the frame that its tag points at.
    std::map<QStringList, QString> frames;
    QStringList coded;
    for (const QByteArray& taken : Erp.Taken()) {
        TOVXMLDocument document;
        document.LoadFromStream(taken);
        const TOVXMLNode& data = *document.GetRoot();
        for (const TOVXMLNode* line : ElementsNamed(data, "line"))
            for (const TOVXMLNode* frame : ElementsNamed(*line, "coverFrame"))
                frames[{TextBelow(data, "documentId"), TextBelow(*line, "documentLineId"),
                        TextBelow(*frame, "elementId")}] =
                    TextBelow(*frame, "width") + 'x' + TextBelow(*frame, "height");
        // The operator [] gives an empty size for an unknown frame. A tag that came before its
        // order, or points at none of its frames, therefore fails the comparison below.
        for (const TOVXMLNode* tag : ElementsNamed(data, "tag"))
            coded << TextBelow(*tag, "tagId") + ' ' +
                         frames[{TextBelow(*tag, "documentId"), TextBelow(*tag, "documentLineId"),
                                 TextBelow(*tag, "elementId")}];
    }
    // Two orders and one document with all five tags.
    EXPECT_EQ(Erp.Taken().size(), 3);
    EXPECT_TRUE(Erp.Taken().join().contains(">Fereastră01<")) << "Romanian, as the documents say";
    // The two pieces of "mullion-and-sash" have the same size, the panel consists of two windows
    // with a code each, and "extensions" gives the last.
    EXPECT_THAT(coded, testing::UnorderedElementsAre("NFC-1 1500x1400", "NFC-2 1500x1400",
                                                     "NFC-3 850x2100", "NFC-4 1200x2100",
                                                     "NFC-5 1000x1200"));
}

// Two troubles at once: an order whose file can't be read, and a server that is away at the start
// and cut off later. The sound order has to get through in spite of both, and the damaged one as
// soon as its file is mended.
TEST_F(WholeWay, AnUnreadableOrderAndALostServerHoldNothingElseUp) {
    const TLaunchedOrder damaged = Office.Launch({"Stan", "Bran", {}, {{"fixed", 1}}});
    const TLaunchedOrder sound = Office.Launch({"Popa", "Bran", {}, {{"fixed", 2}}});
    const QString files = "Oferte2_" + QString::number(Db->ServerTime().date().year());
    // Kept to be put back later; the rubbish replaces it in the database.
    const QVariant file = Db->QueryValue("SELECT Fisier FROM " + files + " WHERE IDUnicOferta=:1",
                                         {damaged.IDUnicOferta});
    const auto store = [&](const QVariant& content) {
        Db->Execute("UPDATE " + files + " SET Fisier=:1 WHERE IDUnicOferta=:2",
                    {content, damaged.IDUnicOferta});
    };
    store(QByteArray("rubbish"));
    for (const TLaunchedOrder& order : {damaged, sound})
        Office.QueueWindowCode(order, order.Windows[0].CodUnicElement, "NFC");

    // The server is away before the service starts, so its first attempt to start the engines
    // fails and a later one has to succeed.
    ToDatabase.SetAway(true);
    StartService();
    ASSERT_TRUE(Eventually([&] { return Logs().contains("PostgreSQL: "); })) << qPrintable(Logs());
    ToDatabase.SetAway(false);
    // The sound order and its tag; the damaged order can't be among them yet.
    ASSERT_TRUE(Eventually([&] { return Erp.Taken().size() == 2; })) << qPrintable(Logs());
    EXPECT_TRUE(Logs().contains("IDUnicOferta=" + damaged.IDUnicOferta));
    // Breaks the service's connections but not Db, through which the file is put back at once. The
    // service has to connect anew to finish the rest.
    ToDatabase.Cut();
    store(file);
    ASSERT_TRUE(QueueGetsEmpty()) << qPrintable(Logs());
    // Exactly one document has this name: the lost connection must not make the service post the
    // order again.
    EXPECT_EQ(Erp.Taken().join().count("<firstname>Popa"), 1);
    EXPECT_TRUE(Erp.Taken().join().contains("<firstname>Stan"));
}

// Gives the catalogue a table that the engine moves into the design database at its start, which
// changes the catalogue. Taken for a new one, it would end the pass before its first cycle, as
// ExecutaExport() asks NoNewDB() first; the engines would then start again.
TEST_F(WholeWay, ACatalogueThatTheEngineChangesAtItsStartIsNoNewOne) {
    {
        // Lives in a block of its own, so that it is gone before the office and the service open
        // the catalogue.
        TFolderCache catalogue(Folder.filePath("Date Sample"));
        catalogue.SetArhivaOVFile("Sample.ov17b", VersiuneCurenta().Major);
        // Moves into the design database.
        catalogue.SaveTable(*TableForTests({{"Nume", TFieldKind::WideString, 20},
                                            {"Tip", TFieldKind::WideString, 20},
                                            {"Lungime", TFieldKind::Int32}},
                                           {{"Termen", "String", 20}}),
                            "!CampuriSupOferta.cds");
        catalogue.ArhivaOV_SaveMemoryArchive();
    }
    const TLaunchedOrder order = Office.Launch({"Stan", "Bran", {}, {{"fixed", 1}}});
    Office.QueueWindowCode(order, order.Windows[0].CodUnicElement, "NFC");
    StartService();
    ASSERT_TRUE(QueueGetsEmpty()) << qPrintable(Logs());
    EXPECT_EQ(Logs().count("Start OVEngine"), 2) << "once, in both logs";
}
