#pragma once

#include "engine/catalogue/catalogue_tables.h"
#include "engine/testing/test_engine.h"
#include "foundation/data/tests/data_for_tests.h"
#include "foundation/messages/string_tree.h"

#include <gtest/gtest.h>

/// The sample catalogue's PVC series.
class TSampleSeriesTest : public testing::Test {
protected:
    /// With what the test has changed so far.
    TBazaDateCDS& Tables() {
        FTables.RedeschideTabele();
        FTables.SeteazaSerie(SamplePvcSeries);
        return FTables;
    }
    /// A cursor of its own over the profiles, standing on the first row of this one.
    std::unique_ptr<TClientDataSet> Profiles(const QString& code = {}) {
        auto rows = std::make_unique<TClientDataSet>();
        rows->CloneCursor(*Tables().cdsProfile, true);
        EXPECT_TRUE(code.isEmpty() || rows->Locate("Cod_Mag", code));
        return rows;
    }
    void ChangeProfile(const QString& code, const QVariantMap& values) {
        Engine.ChangeRows("B70Profile.cds", "Cod_Mag='" + code + '\'', values);
    }

    TTestEngine Engine;
    TStringTreeNode Messages{""};

private:
    TBazaDateCDS FTables{TTabeleBazaDate::All(), Engine.DateCache()};
};

/// Columns hold texts, or numbers when "#" stands before their names.
inline std::unique_ptr<TZDClientDataSet> SmallTable(const QString& columns,
                                                    const QList<QVariantList>& rows) {
    TFieldDefs defs;
    for (QString name : columns.split(' ')) {
        const bool isNumber = name.startsWith('#');
        defs.Add(name.remove('#'), isNumber ? TFieldKind::Float : TFieldKind::WideString,
                 isNumber ? 0 : 60);
    }
    return TableForTests(defs, rows);
}

/// What a column holds in the rows that are shown.
inline std::string ColumnOf(TDataSet& table, const QString& column) {
    QStringList values;
    for (int row = 0; row < table.RecordCount(); ++row)
        values.append(table.RowAt(row).AsString(table.FieldByName(column).Index()));
    return values.join('|').toStdString();
}

inline std::string LinesOf(const TStringList& list) {
    return list.Lines().join('|').toStdString();
}
