#include "foundation/cache/folder_cache.h"
#include "foundation/schema/common_tables.h"
#include "foundation/settings/setari_date.h"
#include "platform/base/files.h"
#include "platform/data/query.h"
#include "platform/testing/database/database.h"
#include "platform/testing/print.h"

#include <QFileInfo>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

class SetariDate : public testing::Test {
protected:
    QTemporaryDir Folder;
    QString FileName = Folder.filePath("SetariLocale.cds");
    TOptiuniSetari Create{.CreateMissing = true, .RecreateDamaged = true};
};

/// A value of each type.
void WriteValues(TSetariDateCDS& settings) {
    settings.WriteValStr("Mediu", "Nume", "ușă");
    settings.WriteValInt("Mediu", "Port", 57001);
    settings.WriteValFloat("Mediu", "TVA", 19.5);
    settings.WriteValBool("Mediu", "Activ", true);
    settings.WriteValBool("Mediu", "Oprit", false);
    settings.WriteValAnsiStr("Mediu", "Cheie", "key \x80\xFF");
    settings.SalveazaSetari();
}

void ExpectValues(const TSetariDateCDS& settings) {
    EXPECT_EQ(settings.ReadValStr("Mediu", "Nume", "?"), QString("ușă"));
    EXPECT_EQ(settings.ReadValInt("Mediu", "Port", 1), 57001);
    EXPECT_EQ(settings.ReadValFloat("Mediu", "TVA", 1), 19.5);
    EXPECT_TRUE(settings.ReadValBool("Mediu", "Activ"));
    EXPECT_FALSE(settings.ReadValBool("Mediu", "Oprit", true));
    EXPECT_EQ(settings.ReadValAnsiStr("Mediu", "Cheie"), "key \x80\xFF");
    EXPECT_EQ(settings.ReadValInt("Alta", "Port", 7), 7);
}

} // namespace

TEST_F(SetariDate, InAFile) {
    TSetariDateCDS settings(FileName, Create);
    WriteValues(settings);
    ExpectValues(TSetariDateCDS(FileName));
    ExpectValues(TSetariDateCDS(ReadWholeFile(FileName)));
}

TEST_F(SetariDate, InTheDesignData) {
    TFolderCache cache(Folder.path());
    TSetariDateCDS settings(cache, "SetariDate.cds", Create);
    WriteValues(settings);
    ExpectValues(TSetariDateCDS(cache, "setaridate.cds"));
}

namespace {

class SetariDateInDatabase : public testing::TestWithParam<TDialect> {};

INSTANTIATE_TEST_SUITE_P(OnEachServer, SetariDateInDatabase,
                         testing::Values(TDialect::PostgreSql, TDialect::MySql, TDialect::Sqlite));

} // namespace

TEST_P(SetariDateInDatabase, TwoProgramsWriteTheSameTable) {
    const TTestDatabase database(GetParam());
    const auto connection = database.Connect(), otherConnection = database.Connect();
    CreateTable(*connection, SettingsTable("SetariDateLoc"));
    TQuery mine(*connection), theirs(*otherConnection);
    for (TQuery* query : {&mine, &theirs}) {
        query->SetSQL("SELECT * FROM SetariDateLoc");
        query->SetUpdateTable("SetariDateLoc", "Categorie;Denumire");
    }
    TSetariDateCDS settings(mine), others(theirs);
    EXPECT_EQ(others.ReadValInt("Mediu", "Port", 7), 7); // reads the table before it is written
    WriteValues(settings);
    others.WriteValInt("Mediu", "Port", 8);
    settings.ReimprospateazaDacaEstePeServer();
    EXPECT_EQ(settings.ReadValInt("Mediu", "Port"), 8);
    settings.WriteValInt("Mediu", "Port", 57001);
    settings.InchideFisierSetari();
    ExpectValues(settings);
}

TEST_F(SetariDate, ProgramsThatShareAFileKeepEachOthersSettings) {
    TSetariDateCDS mine(FileName, Create);
    mine.WriteValInt("A", "Mine", 1);
    mine.WriteValInt("A", "Deleted", 1);
    mine.SalveazaSetari();
    TSetariDateCDS theirs(FileName);
    theirs.WriteValInt("A", "Theirs", 2);
    theirs.WriteValInt("A", "Mine", 2);
    theirs.SalveazaSetari();

    mine.DeleteVal("A", "Deleted");
    mine.WriteValInt("A", "New", 3);
    mine.SalveazaSetari();
    const TSetariDateCDS saved(FileName);
    for (const TSetariDateCDS* settings : {&std::as_const(mine), &saved}) {
        EXPECT_EQ(settings->ReadValInt("A", "Mine"), 2);
        EXPECT_EQ(settings->ReadValInt("A", "Theirs"), 2);
        EXPECT_EQ(settings->ReadValInt("A", "New"), 3);
        EXPECT_EQ(settings->ReadValInt("A", "Deleted", -1), -1);
    }
}

TEST_F(SetariDate, ADamagedFileIsToldAndRecreatedOnlyWhenAsked) {
    ReplaceFile(FileName, "damaged");
    QStringList told;
    TOptiuniSetari options;
    options.OnDamaged = [&](const QString& fileName) { told.append(fileName); };
    TSetariDateCDS unusable(FileName, options);
    EXPECT_FALSE(unusable.FswInitializat());
    unusable.WriteValInt("A", "B", 1);
    unusable.SalveazaSetari();
    EXPECT_EQ(unusable.ReadValInt("A", "B", 7), 7);
    EXPECT_EQ(ReadWholeFile(FileName), "damaged");

    options.RecreateDamaged = true;
    EXPECT_TRUE(TSetariDateCDS(FileName, options).FswInitializat());
    EXPECT_TRUE(TSetariDateCDS(FileName).FswInitializat());
    EXPECT_EQ(told, QStringList({FileName, FileName}));
    EXPECT_FALSE(TSetariDateCDS(Folder.filePath("missing.cds")).FswInitializat());
}

TEST_F(SetariDate, AnOlderFileTakesWhatItsColumnsCouldNot) {
    for (const TFieldDef& text :
         {TFieldDef{"ValStr", TFieldKind::WideString, 20}, TFieldDef{"ValStr", TFieldKind::Memo}}) {
        TClientDataSet old;
        old.FieldDefs() = {{"Categorie", TFieldKind::WideString, 50},
                           {"Denumire", TFieldKind::WideString, 50},
                           text};
        old.CreateDataSet();
        old.Append();
        old.FieldByName("Categorie").SetValue("A");
        old.FieldByName("Denumire").SetValue("Old");
        old.FieldByName("ValStr").SetValue("kept");
        old.Post();
        old.SaveToFile(FileName);

        const QString longName(100, 'n'), longText(1000, u'ț');
        TSetariDateCDS settings(FileName);
        settings.WriteValStr("A", longName, longText);
        settings.WriteValInt("A", "Old", 1);
        settings.SalveazaSetari();
        const TSetariDateCDS saved(FileName);
        EXPECT_EQ(saved.ReadValStr("A", longName), longText);
        EXPECT_EQ(saved.ReadValStr("A", "Old"), QString("kept"));
        EXPECT_EQ(saved.ReadValInt("A", "Old"), 1);
    }
}

TEST_F(SetariDate, SettingsAreCopiedAndRenamedWithAllTheirValues) {
    TSetariDateCDS settings(FileName, Create);
    settings.WriteValInt("A", "Old", 1);
    settings.WriteValStr("A", "Old", "one");
    settings.WriteValInt("A", "Copy", 9);
    settings.DubleazaDenumire("A", "Old", "Copy");
    settings.SchimbaDenumire("A", "Old", "New");
    settings.DubleazaDenumire("A", "Missing", "Copy");
    settings.SalveazaSetari();
    const TSetariDateCDS saved(FileName);
    for (const char* name : {"Copy", "New"}) {
        EXPECT_EQ(saved.ReadValInt("A", name), 1);
        EXPECT_EQ(saved.ReadValStr("A", name), QString("one"));
    }
    EXPECT_EQ(saved.ReadValInt("A", "Old", -1), -1);
}

TEST_F(SetariDate, AFileWithAPasswordIsForItsOwnerOnly) {
    Create.Private = true;
    TSetariDateCDS settings(FileName, Create);
    settings.WriteValInt("A", "B", 1);
    settings.SalveazaSetari();
    EXPECT_FALSE(QFileInfo(FileName).permissions() & (QFile::ReadGroup | QFile::ReadOther));
}
