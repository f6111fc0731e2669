/*
 * Writes small in-memory datasets with DataSetInDBase and checks the raw bytes of table and memo
 * file at fixed offsets. The header's own length fields locate the records, so the expectations
 * hold only in that order.
 */
#include "foundation/dbase/dbase.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <QtEndian>

#include <gtest/gtest.h>

TEST(DBase, HasOneRecordOfFixedWidthForEachRow) {
    using enum TFieldKind;
    TClientDataSet table;
    table.FieldDefs() = {{"DenumireProfil", WideString, 8},
                         {"Nr", Int32},
                         {"Pret", Float},
                         {"Zi", Date},
                         {"Obs", WideMemo}};
    table.CreateDataSet();
    table.Append();
    const QVariantList values{"Țeavă", -7, 2.5, QDate(2024, 3, 1), QString(600, 'x')};
    for (int i = 0; i < values.size(); ++i)
        table.Field(i).SetValue(values[i]);
    table.Post();
    table.Append();
    table.Field(4).SetValue("y");
    table.Post();

    const TDBaseFiles files = DataSetInDBase(table);
    const QByteArray& dbf = files.Table;
    EXPECT_EQ(qFromLittleEndian<quint32>(dbf.constData() + 4), 2u);
    const int header = qFromLittleEndian<quint16>(dbf.constData() + 8);
    const int width = qFromLittleEndian<quint16>(dbf.constData() + 10);
    EXPECT_EQ(header + 2 * width + 1, dbf.size());
    EXPECT_EQ(dbf.mid(32, 12), QByteArray("DENUMIREPR\0C", 12));
    // Widths are 1 for the deletion mark, then 8, 11, 20 with eight decimals, 8 and 10, which
    // makes 58. The last is the memo's block number.
    EXPECT_EQ(dbf.mid(header, width),
              " \xDE"
              "eav\xE3            -7          2.5000000020240301         1");
    EXPECT_EQ(dbf.mid(header + width, width).trimmed(), "3");
    // Block 0 is the memo header. The 600 characters need blocks 1 and 2, so "y" starts at block 3
    // and the next free one is 4.
    EXPECT_EQ(files.Memos.mid(3 * 512, 4), QByteArray("y\x1A\x1A\0", 4));
    EXPECT_EQ(qFromLittleEndian<quint32>(files.Memos.constData()), 4u);
}

TEST(DBase, AValueWithoutRoomIsAnError) {
    TClientDataSet table;
    table.FieldDefs() = {{"Pret", TFieldKind::Float}};
    table.CreateDataSet();
    table.Append();
    // With eight decimals this takes 40 characters, and the column has 20.
    table.Field(0).SetValue(1e30);
    table.Post();
    EXPECT_THROW(DataSetInDBase(table), Exception);
}
