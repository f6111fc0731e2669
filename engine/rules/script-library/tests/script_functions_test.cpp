/*
 * Runs the script library's functions as a script would and compares their results as text. Most
 * cases are single expressions evaluated by Text, while those that need statements go through Run.
 * The tests on tables also look at the engine's own data sets afterwards, and the last one puts a
 * small in-memory database in place of the design database and reads back the files written.
 */
#include "engine/core/seams/design_database.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/rules/tests/script_engine.h"
#include "platform/base/files.h"
#include "platform/data/query.h"

#include <gtest/gtest.h>

namespace {

// A design database that answers whichever query number is asked for with the same TQuery. That
// query is also listed as the data set "Free", so the functions that take a table by name reach
// the result of the SQL that was just set. Asking for the settings throws.
class TOneQueryDatabase : public IDesignDatabase {
public:
    TOneQueryDatabase() {
        TConnectionSettings settings;
        settings.Dialect = TDialect::Sqlite;
        // An in-memory SQLite database lives as long as its connection, so nothing is left on
        // disk.
        settings.Database = ":memory:";
        Connection.SetSettings(settings);
        Connection.Open();
    }
    bool Connected() const override { return true; }
    QDateTime DataDePeServer() override { return {}; }
    TSetariDateCDS& SetariDateLoc() override { throw Exception("no settings"); }
    TQuery& UniQueryFR(int) override { return Query; }
    std::vector<std::pair<QString, TDataSet*>> ReportDataSets() override {
        return {{"Free", &Query}};
    }
    bool TableExists(const QString& table) override { return Connection.TableExists(table); }

    TDbConnection Connection;
    // Must stay below Connection, which it is built on and which has to outlive it.
    TQuery Query{Connection};
};

class ScriptFunctions : public testing::Test {
protected:
    // An error becomes text beginning with "! " and a null becomes "Null", so one table of cases
    // can expect values, nulls and failures alike, and a null isn't taken for an empty text.
    QString Text(const QString& expression) {
        try {
            const TScriptValue value = Script->Evaluate(expression);
            return value.IsNull() ? "Null" : value.AsText();
        } catch (const EScriptError& error) {
            return "! " + error.Message();
        }
    }
    void Run(const QString& text) {
        Script->Compile(text);
        Script->Run();
    }

    TScriptEngine Engine;
    TFunctions& Functions = Engine.ScriptFunctions();
    std::unique_ptr<TScript> Script = Functions.NewScript(Functions.NewLibrary());
};

TEST_F(ScriptFunctions, ComputeTextsNumbersAndDates) {
    // Several cases join two results in one text or sum. '7x' is no number and gives -1, '$10' is
    // hexadecimal 16, together 15. 0.25 rounds half to even, to 0.2, and 350 to hundreds gives
    // 400, so 400.2. OV_Ceil gives 3 * 10 - 2 = 28. OV_Max(2, 2.0) returns its second argument on
    // a tie, whose VarType is 5 for a Double, and with the 9 of OV_Min that makes 14. A year after
    // 29 February 2024 is 28 February 2025, with noon kept.
    const std::pair<QString, QString> cases[] = {
        {"OV_IntToHex(171, 4)", "00AB"},
        {"OV_StrToIntDef('7x', -1) + OV_StrToIntDef('$10', 0)", "15"},
        {"OV_StrToIntDef('3000000000', 5)", "5"},
        {"OV_RoundTo(0.25, -1) + OV_RoundTo(350, 2)", "400.2"},
        {"OV_Ceil(2.0001) * 10 + OV_Ceil(-2.9)", "28"},
        {"OV_StartsWith('to', 'Toc', True) and not OV_EndsWith('OC', 'Toc')", "True"},
        {"OV_DateTimeToStrSQL(OV_IncYear(EncodeDate(2024, 2, 29) + 0.5))", "'2025-02-28 12:00:00'"},
        {"OV_DateTimeToStrSQL(EncodeDate(1900, 12, 31))", "NULL"},
        {"OV_PosEx('a', 'banana', 3)", "4"},
        {"OV_Param('a , b ,c', 1) + OV_Param('a,b,c', 3) + OV_Param('a,b', 1, '')", "bb"},
        {"OV_ReplaceStr('aA', 'a', '-') + OV_ReplaceText('aA', 'a', '+')", "-A++"},
        {"OV_ReplaceStr('a', '', 'x')", "a"},
        {"OV_StringOfChar('ab', 3) + OV_StringOfChar('', 3) + OV_StringOfChar('a', -1)", "aaa"},
        {"OV_SplitString('a:: b::::c', '::')[1]", "b"},
        {"Length(OV_SplitString('a;;b', ';', True, False))", "3"},
        {"OV_StrInArray('B', ['a', ' b'], False, True) and not OV_StrInArray('B', ['b'])", "True"},
        {"OV_DecimalSeparator + OV_FloatToStrDot(OV_StrToFloat('1.5'))", ",1.5"},
        {"OV_StrToFloatDefault('0,25', 9) + OV_StrToFloatDefault('', 2)", "2.25"},
        {"VarType(OV_Max(2, 2.0)) + OV_Min('10', 9)", "14"},
        {"OV_EvaluateExpr('L / 2 + L2', ['l', 'L2'], [5, 0.5])", "3"},
        {"OV_EvaluateExpr('L +', 0, 0)", "! Wrong expression \"L +\" for OV_EvaluateExpr()"},
        {"OV_MilimeterToInch16(28.575) + '|' + OV_MilimeterToInch16(1.5875)", "1 1/8|1/16"},
        {"OV_MilimeterToInch16(-25.4) + '|' + OV_MilimeterToInch16(-30)", "-1|"},
        {"OV_StringInStringList('', '') and OV_StringInStringList('b ', 'a'#13#10' B')", "True"},
        {"OV_RegExIsMatch('T70', '\\d*') and not OV_RegExIsMatch('Toc', '\\d*')", "True"},
        {"OV_TarkonTable('Profile') + VarToStr(OV_GalerixDataBase)", "ProfileTrue"},
        {"OV_AccScriptParamValue(0, 'Width')", "Null"},
        {"OV_HardwareItemQty('A') + Ord(OV_FalseMullion)", "0"}};
    for (const auto& [expression, expected] : cases)
        EXPECT_EQ(Text(expression), expected) << expression.toStdString();
}

TEST_F(ScriptFunctions, OpenATableOnceForEachName) {
    // The name is compared without regard to letter case, and both calls give the same object.
    EXPECT_EQ(Text("OV_OpenTable('Accesorii.cds') = OV_OpenTable('ACCESORII.cds')"), "True");
    // The second argument tells copies of one file apart, so 'a' and 'b' are separate tables.
    EXPECT_EQ(Text("OV_OpenTable('Accesorii.cds', 'a') = OV_OpenTable('Accesorii.cds', 'b')"),
              "False");
    // A path that leads out of the folder is refused with an error.
    EXPECT_TRUE(Text("OV_OpenTable('..\\Accesorii.cds')").startsWith("! "));
    // One line break for each of the three tables opened above; the refused path added none.
    EXPECT_EQ(Text("OV_UsedScriptTablesList").count('\n'), 3);

    // A script can't free what the engine keeps.
    Run(R"(var Own: TZDClientDataSet; begin
        OV_OpenTable('Accesorii.cds').Free;
        Own := TZDClientDataSet.Create(nil);
        OV_Base64ToCDS(OV_CDSToBase64(OV_OpenTable('Accesorii.cds')), Own) end.)");
    // The table was still there to copy after the script had called Free on it, and the copy made
    // by way of Base64 holds its rows. Own can still be read once the run is over.
    EXPECT_EQ(Text("Own.Locate('Cod_Mag', 'JAL')"), "True");
}

TEST_F(ScriptFunctions, LinkAndFilterTheListingsTables) {
    TDateList& tables = Engine.DateList();
    const auto fill = [](TZDClientDataSet& table, const QList<std::pair<int, int>>& rows) {
        table.Close();
        // The old index may name columns that the new two-column table lacks, so it goes before
        // the fields are defined.
        table.SetIndexFieldNames({});
        table.FieldDefs() = {{"Poz", TFieldKind::Int32}, {"Lung", TFieldKind::Int32}};
        table.CreateDataSet();
        for (const auto& [position, length] : rows) {
            table.Append();
            table.Field(0).SetValue(position);
            table.Field(1).SetValue(length);
            table.Post();
        }
    };
    fill(tables.cdsListaFerUsi, {{1, 0}, {2, 0}});
    // The lengths are deliberately out of order, so that the sorting by Lung can be seen.
    fill(tables.cdsDimGeam, {{2, 900}, {1, 500}, {2, 700}, {2, 100}});
    Run(R"(begin
        OV_SetMasterDetailTS(OVEngine, 'listaferusi', 'Poz', 'DimGeam', 'Poz', 'Lung');
        OV_TableFilter('DimGeam', 'Lung > 100');
        OV_TableLocate('ListaFerUsi', 'Poz', 1);
        OV_TableLocate('ListaFerUsi', 'Poz', 2);
        OV_TableFilter('Unknown', 'x') end.)");
    // With the master on Poz 2 the detail has the lengths 900, 700 and 100. The filter drops 100,
    // and sorting by Lung puts 700 first. The call for the table 'Unknown' passes without an
    // error.
    EXPECT_EQ(tables.cdsDimGeam.RecordCount(), 2);
    EXPECT_EQ(tables.cdsDimGeam.Field(1).AsInteger(), 700);
    EXPECT_EQ(Text("OV_GetTableFilter('DimGeam') + VarToStr(OV_FieldExists('DimGeam', 'X'))"),
              "Lung > 100False");
    // Ending the link leaves the filter on: of the four rows 900, 500 and 700 remain, whatever
    // their Poz.
    Text("OV_CancelMasterDetail('DimGeam')");
    EXPECT_EQ(tables.cdsDimGeam.RecordCount(), 3);
}

TEST_F(ScriptFunctions, QueryTheDesignDatabaseAndWriteFiles) {
    TOneQueryDatabase database;
    Engine.DesignDatabase.Set(&database);
    const QString folder = Engine.Installation.Cai().sRootPath;
    // Takes the place of asking the user, and saves under the proposed name in the test's folder.
    Functions.OnAskWhereToSave = [&](const QString& proposal, const QString&) {
        return folder + proposal;
    };
    Script->DeclareVariable("Folder", "String", folder);
    Run(R"(const Sql = 'SELECT 1 AS N UNION SELECT 2'; begin
        OV_UniQuery2FR_SetSQL(Sql);
        OV_TableLocate('Free', 'N', 2);
        OV_UniQuery2FR_SetSQLIfNotSame(' ' + Sql);
        OV_UniQuery2FR_ExportExcel('a/b');
        OV_WriteAnsiStringToFile('ușă', Folder + 'narrow.txt');
        OV_WriteUnicodeStringToFile('ș', Folder + 'wide.txt') end.)");
    // The SQL set the second time differs by a leading space and counts as the same. The query
    // isn't opened again, and the cursor stays on the row found by OV_TableLocate.
    EXPECT_EQ(database.Query.Field(0).AsInteger(), 2);
    // The slash of 'a/b' became an underscore, since it can't stand in a file name. An xlsx file
    // is a zip archive, which begins with "PK".
    EXPECT_TRUE(ReadWholeFile(folder + "a_b.xlsx").startsWith("PK"));
    EXPECT_EQ(ReadWholeFile(folder + "narrow.txt").toHex(), "75bae3"); // as Romanian Windows has it
    // The byte order mark, then U+0219 with its low byte first, then a carriage return and a line
    // feed that the function adds.
    EXPECT_EQ(ReadWholeFile(folder + "wide.txt").toHex(), "fffe19020d000a00");
    // The database is a local of this test and is gone before the fixture's engine, which must not
    // keep a pointer to it.
    Engine.DesignDatabase.Set(nullptr);
}

} // namespace
