#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/functions_state.h"
#include "engine/core/variables.h"
#include "engine/maintenance/catalogue_maintenance.h"
#include "engine/maintenance/rich_text.h"
#include "engine/maintenance/upgrades.h"
#include "engine/testing/test_engine.h"
#include "foundation/data/tests/data_for_tests.h"
#include "foundation/settings/setari_date.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QBuffer>

#include <gtest/gtest.h>

namespace {

/// An engine that hasn't looked at its catalogue yet.
class Maintenance : public testing::Test, protected TTestEngineGround {
protected:
    /// Then the catalogue is not locked.
    void OpenArchiveFirst() {
        ASSERT_EQ(Cache.SetArhivaOVFile("Sample.ov17b", 17), TDeschidereArhiva::Reusita);
    }
    void Start() { Maintainer.emplace(Engine); }

    QStringList Rows(const QString& file, const QString& columns, const QString& filter = {}) {
        TZDClientDataSet table;
        Cache.OpenTable(table, file);
        table.SetFilter(filter);
        table.SetFiltered(true);
        QStringList rows;
        for (; !table.Eof(); table.Next()) {
            QStringList values;
            for (const QString& name : columns.split(' '))
                values << table.FieldByName(name).AsString();
            rows << values.join('|');
        }
        return rows;
    }

    const QString DataFolder = Installation.Cai().sDatePath;
    const QString RootFolder = Installation.Cai().sRootPath;
    TOVEngineBase Engine{
        Translation,
        {.Cai = Installation.Cai(), .LogShowMessage = true, .HostLog = [](const QString&) {}}};
    TFolderCache& Cache = Engine.DateCache();
    std::optional<TFunctiiDateProd> Maintainer;
};

TEST_F(Maintenance, AnArchiveIsAvailableAndLockedAndNothingIsChecked) {
    ReplaceFile(DataFolder + "Broken.cds", {});
    Start();
    EXPECT_TRUE(Engine.BazaDateDisponibila() && Engine.BazaDeDateBlocata());
    EXPECT_EQ(Maintainer->VersiuneOVInBD(), 17'000'011);
    EXPECT_TRUE(Maintainer->VersiuneOVInBDEsteOK());
    EXPECT_EQ(Engine.Log(), QStringList());
}

TEST_F(Maintenance, WithoutAnArchiveThereIsNoCatalogue) {
    QFile::remove(Installation.ArchiveFile());
    Start();
    EXPECT_FALSE(Engine.BazaDateDisponibila() || Engine.BazaDeDateBlocata());
    EXPECT_EQ(Engine.VarOV().SetariDate, nullptr);
}

TEST_F(Maintenance, OnlyADamagedArchiveIsSetAside) {
    QBuffer newer;
    newer.open(QIODevice::ReadWrite);
    TArhivaOV archive(18);
    archive.AddFile("OV_Ver.cds", "x");
    archive.SaveMemoryArchive(&newer);
    const struct {
        QByteArray Bytes;
        int SecondsOld;
        bool IsDamaged;
    } archives[] = {{newer.data(), 3600, false}, {"half of it", 0, false}, {"rubbish", 3600, true}};
    for (const auto& [bytes, secondsOld, damaged] : archives) {
        ReplaceFile(Installation.ArchiveFile(), bytes);
        QFile file(Installation.ArchiveFile());
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        file.setFileTime(QDateTime::currentDateTime().addSecs(-secondsOld),
                         QFile::FileModificationTime);
        file.close();
        Engine.SetLogShowMessage(true);
        Start();
        EXPECT_FALSE(Engine.BazaDateDisponibila());
        EXPECT_TRUE(Engine.Log().join(' ').contains("\"Sample.ov17b\""));
        EXPECT_EQ(QFile::exists(Installation.ArchiveFile() + ".err"), damaged);
        EXPECT_NE(QFile::exists(Installation.ArchiveFile()), damaged);
    }
}

TEST_F(Maintenance, AnArchiveWhoseChecksumIsWrongIsLeftAloneAndNotRead) {
    QByteArray bytes = ReadWholeFile(Installation.ArchiveFile());
    bytes[bytes.size() / 2] = char(bytes[bytes.size() / 2] ^ 1);
    ReplaceFile(Installation.ArchiveFile(), bytes);
    Start();
    EXPECT_FALSE(Engine.BazaDateDisponibila() || Cache.ArhivaOV_Active());
    EXPECT_TRUE(Engine.Log().join(' ').contains("checksum"));
    EXPECT_EQ(ReadWholeFile(Installation.ArchiveFile()), bytes);
}

TEST_F(Maintenance, PasswordsAreMadeOnceAndReadAtTheNextStart) {
    Engine.VarOV().Keys.CheieParolaCFU = "nineteen characters";
    OpenArchiveFirst();
    Start();
    QStringList secrets;
    for (int round = 0; round < 2; ++round) {
        CreazaParolaCFUSiExportERP(Engine);
        Start();
        secrets << Engine.FunctiiOV().ParolaCFU << Engine.FunctiiOV().ParolaExportERP;
    }
    EXPECT_TRUE(secrets[0].size() >= 104 && secrets[0].size() <= 203);
    EXPECT_TRUE(secrets[1].size() >= 20 && secrets[1].size() <= 39);
    EXPECT_TRUE(secrets.first(2) == secrets.last(2));
    EXPECT_FALSE(Engine.VarOV().SetariDate->ReadValStr("Intrare", "CFU").contains(secrets[0]));
}

TEST_F(Maintenance, LooseTablesAreCheckedWhenTheyHaveChanged) {
    const QString series = DataFolder + "SeriiProfile.cds";
    TableForTests({{"Denumire", TFieldKind::String, 9}}, {{"Old"}})->SaveToFile(series);
    OpenArchiveFirst();
    Start();
    TClientDataSet converted;
    converted.LoadFromFile(series);
    EXPECT_EQ(converted.Field(0).Kind(), TFieldKind::WideString);

    QStringList statuses;
    Engine.OnMesajStare = [&](const QString& text) { statuses << text; };
    Start();
    EXPECT_EQ(statuses.filter("SeriiProfile"), QStringList());
    EXPECT_TRUE(Engine.BazaDateDisponibila() && !Engine.BazaDeDateBlocata());

    ReplaceFile(DataFolder + "Broken.CDS", {});
    Start();
    EXPECT_FALSE(Engine.BazaDateDisponibila() || QFile::exists(series));
    EXPECT_TRUE(Engine.Log().last().contains(DataFolder + "Broken.CDS"));
}

TEST_F(Maintenance, AnOldCatalogueGetsTodaysTablesOnce) {
    OpenArchiveFirst();
    for (const char* file : {"ArticoleMontaj.cds", "ManoperaMontaj.cds", "SetariOptiPtConsum.cds",
                             "CategoriiListGreutate.cds", "ValoriGlobale.cds"})
        Cache.DeleteFile(file);
    ChangeCatalogueRows(Cache, "OV_Ver.cds", {}, {{"Ver", 3'001'016}});
    ChangeCatalogueRows(Cache, "SetariDate.cds", "Categorie = 'DBVer'", {{"ValInt", 17009}});
    ChangeCatalogueRows(Cache, "Serii.cds", {},
                        {{"Adausuri", R"({\rtf1{\fonttbl{\f0 A;}}a=1\par})"}});
    AddCatalogueRows(Cache, "B70Profile.cds",
                     "Cod_Mag: F\nDenumire: First\nCategorieConsum: Montage");
    AddCatalogueRows(Cache, "V65Profile.cds",
                     "Cod_Mag: F\nDenumire: Second\nCategorieConsum: Montaj");
    AddCatalogueRows(Cache, "Manopera.cds", "Cod_Mag: M20\nCategorieConsum: MontageLabour");
    AddCatalogueRows(
        Cache, "V65Feronerie.cds",
        "SetF: Old\nMinX: 1234\nMaxX: 1237\nMinY: -3\nLatura: St\n|Cod_Mag|\n|XY|\n|Z|");
    for (int round = 0; round < 2; ++round) {
        Start();
        EXPECT_TRUE(Engine.VarOV().TechnicalDBVersionOK());
        EXPECT_EQ(Rows("ArticoleMontaj.cds", "Cod_Mag Denumire"), QStringList{"F|First"});
        EXPECT_EQ(Rows("ManoperaMontaj.cds", "Cod_Mag"), QStringList{"M20"});
        EXPECT_EQ(Rows("Manopera.cds", "Cod_Mag", "Cod_Mag IN ('M18', 'M20')"), QStringList{"M18"});
        EXPECT_EQ(Rows("Serii.cds", "Adausuri").first(), "a=1\r\n");
        EXPECT_EQ(Rows("AdausuriMontaj.cds", "DenumireSet Adausuri", "Serie = 'Vultur 65'"),
                  (QStringList{"Dealer|", "Retail|"}));
        EXPECT_EQ(Rows("SetariOptiPtConsum.cds", "Serie"),
                  (QStringList{SamplePvcSeries, SampleAluminiumSeries}));
        EXPECT_EQ(Rows("CategoriiListGreutate.cds", "Cod"), Rows("CategoriiListConsum.cds", "Cod"));
        EXPECT_EQ(Rows("ValoriGlobale.cds", "Cod"), QStringList());
        EXPECT_EQ(Rows("V65Feronerie.cds", "MinX MaxX MinY MaxY Latura", "SetF = 'Old'"),
                  (QStringList{"1230|1235|-3||", "1230|1235|-3||St"}));
    }
}

TEST_F(Maintenance, HardwareIsMendedOnlyForTheVersionsThatGotItWrong) {
    OpenArchiveFirst();
    AddCatalogueRows(Cache, "B70Feronerie.cds", "SetF: Old\nCod_Mag: XY\nMinX: 401\nLatura: St");
    for (const auto& [version, row] :
         {std::pair(1, "401|St"), std::pair(15'000'079, "401|St"), std::pair(3'001'017, "401|")}) {
        ChangeCatalogueRows(Cache, "OV_Ver.cds", {}, {{"Ver", version}});
        Start();
        EXPECT_EQ(Rows("B70Feronerie.cds", "MinX Latura", "SetF = 'Old'"), QStringList{row});
    }
}

TEST_F(Maintenance, OldFillingTypesGetTodaysColumnsAndTheirPictures) {
    OpenArchiveFirst();
    const QString longName(70, 'x');
    const TFieldDef name{"Denumire", TFieldKind::WideString, 80};
    Cache.SaveTable(*TableForTests({name, {"LocalGlazing", TFieldKind::String, 1}},
                                   {{"PANOU 1/2"}, {longName}}),
                    "TipuriUmplutura.cds");
    TFieldDefs pictures{name, {"ImaginePlaca", TFieldKind::Blob}};
    for (const char* size : {"LatimeMin", "LatimeMax", "InaltimeMin", "InaltimeMax"})
        pictures.Add(size + QString("Placa"), TFieldKind::Int32);
    Cache.SaveTable(*TableForTests(pictures, {{"PANOU 1/2", QByteArray(11, 'j'), 1, 900}}),
                    "ImaginiTipuriUmplutura.cds");
    ChangeCatalogueRows(Cache, "OV_Ver.cds", {}, {{"Ver", 16'000'000}});
    Start();
    EXPECT_EQ(Rows("TipuriUmplutura.cds", "Categorie1 Culoare ExportVidrel LatimeMaxPlaca DbImage"),
              (QStringList{"Panou|16777215|X|900|Termopan\\PANOU 1_2.jpg", "|16777215|X||"}));
    EXPECT_EQ(Cache.OpenFile("Images/Termopan/PANOU 1_2.jpg").size(), 11);
    EXPECT_FALSE(Cache.TableExists("ImaginiTipuriUmplutura"));
    TZDClientDataSet fillings;
    Cache.OpenTable(fillings, "TipuriUmplutura.cds");
    EXPECT_EQ(fillings.FieldByName("DbImage").Size(), 83);
    EXPECT_EQ(fillings.FindField("LocalGlazing"), nullptr);
    EXPECT_FALSE(ActualizeazaTabelTipuriUmplutura(fillings));
}

TEST_F(Maintenance, TheDealersGlassIsMergedAnewAtEachStart) {
    OpenArchiveFirst();
    AddCatalogueRows(Cache, "TipuriUmplutura.cds", "Denumire: +Taken\nPret: 1");
    Start();
    TFolderCache root(RootFolder);
    AddCatalogueRows(root, "AditionalGlazing.cds", "Pret: 5\n|Denumire|\n|Triplu|\n|Taken|");
    AddCatalogueRows(root, "AditionalGlazingScript.cds", "Cod: Own");
    EXPECT_THROW(AddCatalogueRows(root, "AditionalGlazing.cds", "CodUmplutura1: F4"), EFormatError);
    const auto dealers = [&] {
        Start();
        return Rows("TipuriUmplutura.cds",
                    "Denumire Pret CategorieConsum SwPretLaMP AditionalGlazing",
                    "Denumire LIKE '+%'") +
               Rows("ScriptPretTermopan.cds", "Cod", "AditionalGlazing = 'X'");
    };
    EXPECT_EQ(dealers(), (QStringList{"+Taken|1|||", "+Triplu|5|AditionalGlazing|X|X", "+Own"}));
    ChangeCatalogueRows(root, "AditionalGlazing.cds", {}, {{"Pret", 6}});
    const QStringList merged{"+Taken|1|||", "+Triplu|6|AditionalGlazing|X|X", "+Own"};
    EXPECT_EQ(dealers(), merged);

    ReplaceFile(RootFolder + "AditionalGlazing.cds", "rubbish");
    EXPECT_EQ(dealers(), merged);
    EXPECT_TRUE(Engine.Log().join(' ').contains("AditionalGlazing.cds"));
    Cache.DeleteFile("ScriptPretTermopan.cds");
    EXPECT_THROW(Start(), Exception);
}

TEST_F(Maintenance, TheUpgradeOfTranslationsPutsTheVersionBack) {
    ReplaceFile(DataFolder + "OV_Ver.cds", "new");
    ReplaceFile(DataFolder + "OV_VerOLD.cds", "stale");
    UpgradeTraducereLaV12(Engine);
    EXPECT_EQ(ReadWholeFile(DataFolder + "OV_Ver.cds"), "new");
    EXPECT_FALSE(QFile::exists(DataFolder + "OV_VerOLD.cds"));
}

TEST(RichText, GivesItsWords) {
    EXPECT_EQ(PlainTextOfRichText("a = {1}\\2"), "a = {1}\\2");
    EXPECT_EQ(PlainTextOfRichText("{\\rtf1\\ansi{\\*\\gen x;}{\\colortbl;\\red0;}\r\n\\f0\\fs16 "
                                  "a \"Pre\\u539?\" = {\\b 1}\\par\r\nb=\\'e3\\{\\\\}}}x"),
              "a \"Preț\" = 1\r\nb=ă{\\");
}

} // namespace
