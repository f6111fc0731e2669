#include "foundation/data/packets.h"
#include "foundation/data/tests/data_for_tests.h"
#include "foundation/text/variants.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

const TFieldDefs PackedColumns{{"Cod", TFieldKind::Int32},
                               {"Denumire", TFieldKind::WideString, 20}};

/// A table whose only row holds the packet in its blob.
std::unique_ptr<TZDClientDataSet> WithBlob(const QByteArray& packet) {
    return TableForTests({{"Tabel", TFieldKind::Blob}}, {{packet}});
}

} // namespace

TEST(Packets, TablesPassThroughTexts) {
    auto table = TableForTests(PackedColumns, {{1, "ușă"}, {2, "prag"}});
    const QStringList rows = RowsAsText(*table);
    for (const bool packed : {false, true}) {
        TZDClientDataSet loaded;
        IncarcaCDSDinHex(loaded, CDSInHex(*table, packed));
        EXPECT_EQ(RowsAsText(loaded), rows) << packed;
    }
    TZDClientDataSet loaded;
    IncarcaCDSDinBase64(loaded, CDSInBase64(*table));
    EXPECT_EQ(RowsAsText(loaded), rows);
    EXPECT_EQ(CDSInHex(TZDClientDataSet()), QString());
}

TEST(Packets, ATableWithOtherColumnsKeepsThem) {
    auto stored = TableForTests(PackedColumns, {{1, "ușă"}, {2, "prag"}});
    auto table = TableForTests(
        {{"Denumire", TFieldKind::WideString, 30}, {"Pret", TFieldKind::Int32}}, {{"old", 1}});
    IncarcaCDSDinStreamCompatibil(
        *table, stored->SaveToBytes(), [](const TDataSet& from, TDataSet& to) {
            to.FieldByName("Pret").SetValue(10 * from.FieldByName("Cod").AsInteger());
        });
    EXPECT_EQ(RowsAsText(*table), QStringList({"ușă|10", "prag|20"}));
    IncarcaCDSDinStreamCompatibil(*table, {});
    EXPECT_TRUE(table->Active());
    EXPECT_TRUE(table->IsEmpty());
}

TEST(Packets, ATableKeepsItsIndexes) {
    auto stored = TableForTests(PackedColumns, {{2, "prag"}, {1, "ușă"}});
    auto table = TableForTests(PackedColumns, {{9, "old"}});
    table->AddIndex("Unic", "Cod", {}, true);
    table->SetIndexName("Unic");
    IncarcaCDSDinStreamCompatibil(*table, stored->SaveToBytes());
    EXPECT_EQ(RowsAsText(*table), QStringList({"1|ușă", "2|prag"}));
    EXPECT_EQ(table->IndexNames(), QStringList("Unic"));
}

TEST(Packets, TablesInBlobs) {
    auto table = TableForTests(PackedColumns, {{1, "ușă"}});
    EXPECT_EQ(RowsAsText(*CDSDinCampBlob(WithBlob(table->SaveToBytes())->Field(0))),
              RowsAsText(*table));
    EXPECT_EQ(CDSDinCampBlob(WithBlob({})->Field(0)), nullptr);
    EXPECT_EQ(CDSDinCampBlob(WithBlob("damaged")->Field(0), true), nullptr);
    EXPECT_THROW(CDSDinCampBlob(WithBlob("damaged")->Field(0)), EFormatError);
}

TEST(Packets, ParametersInBlobsHaveTheirType) {
    auto table = TableForTests({{"Name", TFieldKind::WideString, 20},
                                {"Value", TFieldKind::WideString, 20},
                                {"Type", TFieldKind::String, 10}},
                               {{"Latime", "12.5", "float"}, {"Buc", "3", "int"}});
    const QList<TOVNameValuePair> pairs{{"Latime", 12.5}, {"Buc", 3}};
    EXPECT_EQ(CitestePerechiDinBlob(WithBlob(table->SaveToBytes())->Field(0)), pairs);
    EXPECT_TRUE(CitestePerechiDinBlob(WithBlob({})->Field(0)).isEmpty());
}

TEST(Packets, ADamagedFileIsToldAndDeletedOnlyWhenAsked) {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("Valuta.cds");
    TZDClientDataSet table;
    EXPECT_FALSE(IncarcaCDSDinFisier(table, fileName));
    EXPECT_FALSE(VerificaFisierCDS(fileName));
    ReplaceFile(fileName, "damaged");
    EXPECT_THROW(IncarcaCDSDinFisier(table, fileName), EFormatError);
    EXPECT_TRUE(QFile::exists(fileName));
    ReplaceFile(fileName, TableForTests(PackedColumns, {})->SaveToBytes());
    EXPECT_TRUE(VerificaFisierCDS(fileName));
    EXPECT_TRUE(IncarcaCDSDinFisier(table, fileName));
}
