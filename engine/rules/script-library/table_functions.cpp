/*
 * Gives scripts their functions on data: tables of the listing and the design database, tables
 * opened from files, three free queries, and checks whether a database table exists. The report
 * functions take a table's name and look it up at each call, so a table that is replaced in
 * between is found again; an unknown name gives no error, but no action or an empty answer. The
 * functions keep references to the engine and to TFunctions, which must outlive them.
 */
#include "engine/core/engine_base.h"
#include "engine/core/seams/design_database.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/rules/script-library/function_list.h"
#include "foundation/data/packets.h"
#include "foundation/files/files.h"
#include "foundation/workbook/dataset_workbook.h"
#include "platform/base/files.h"
#include "platform/data/query.h"
#include "tracking/schema/tracking_database.h"

namespace {

// Compares names without regard to case and takes the first match. The source is returned as a
// copy, but its Table pointer still leads to the listing's own table, so changes made through it
// take effect there.
std::optional<TReportSource> FindListingTable(const TOVEngineBase& engine, const QString& name) {
    for (const TReportSource& source : engine.DateList().ReportSources())
        if (source.UserName.compare(name, Qt::CaseInsensitive) == 0)
            return source;
    return {};
}

/// The listing's table of that name, else the design database's.
TDataSet* FindReportTable(const TOVEngineBase& engine, const QString& name) {
    // A match in the listing settles the search, and the design database is not asked for a table
    // of the same name.
    if (const std::optional<TReportSource> source = FindListingTable(engine, name))
        return source->Table;
    return engine.DesignDatabase.IsSet() ? engine.DesignDatabase().ReportDataSet(name) : nullptr;
}

// Null for an unknown name and also for a dataset of another kind, so callers need just one test
// for both.
TClientDataSet* FindMemoryTable(const TOVEngineBase& engine, const QString& name) {
    return dynamic_cast<TClientDataSet*>(FindReportTable(engine, name));
}

// Cuts the old link first, so an unknown master leaves the detail unlinked and showing its rows
// independently, with its index unchanged.
void SetMasterDetail(const TOVEngineBase& engine, const QString& master,
                     const QString& masterFields, const QString& detailName,
                     const QString& detailFields, const QString& subIndex) {
    TClientDataSet* detail = FindMemoryTable(engine, detailName);
    if (!detail)
        return;
    detail->SetMaster(nullptr);
    if (!FindReportTable(engine, master))
        return;
    // The linked fields must lead the index; the sub-index only orders the rows within one master
    // row. "OrderId" with the sub-index "Pos" gives "OrderId;Pos".
    detail->SetIndexFieldNames(subIndex.isEmpty() ? detailFields : detailFields + ';' + subIndex);
    // Only a listing table with CanBeMaster set is linked. For any other existing master the
    // detail gets the new index but no link.
    if (const auto source = FindListingTable(engine, master); source && source->CanBeMaster)
        detail->SetMaster(source->Table, masterFields);
}

/// Also as NAMETS, which takes the engine first and ignores it.
template <class F>
void AddWithEngineTwin(TFunctionList& list, const QString& name, const QString& parameters,
                       F function) {
    // "OV_TableFilter" is thus declared as itself and as "OV_TableFilterTS(OVEngine: String;
    // TableName, Filter: String)".
    list.Add(EngineCategory, QString("procedure %1(%2)").arg(name, parameters), function);
    list.Add(EngineCategory, QString("procedure %1TS(OVEngine: String; %2)").arg(name, parameters),
             [plain = Scripting::Bind<void>(function).Handler](TScriptCall& call) {
                 // The bound handler expects its own first parameter in front, so the view of the
                 // arguments is moved past OVEngine. This relies on OVEngine having no default:
                 // there must be an argument to skip.
                 call.Arguments = call.Arguments.subspan(1);
                 plain(call);
             });
}

void AddReportTableFunctions(TFunctionList& list, TOVEngineBase& engine) {
    using TText = const QString&;
    AddWithEngineTwin(list, "OV_IndexFieldNames", "TableName, FieldNames: String",
                      [&engine](TText name, TText fields) {
                          // Does nothing for a table that is not a TClientDataSet.
                          if (TClientDataSet* table = FindMemoryTable(engine, name))
                              table->SetIndexFieldNames(fields);
                      });
    AddWithEngineTwin(list, "OV_TableFilter", "TableName, Filter: String",
                      [&engine](TText name, TText filter) {
                          if (TDataSet* table = FindReportTable(engine, name)) {
                              // The text is set first and filtering switched on afterwards, so the
                              // table is not filtered by its previous text in between. A script
                              // need not switch filtering on itself.
                              table->SetFilter(filter);
                              table->SetFiltered(true);
                          }
                      });
    AddWithEngineTwin(list, "OV_TableLocate", "TableName, KeyFields: String; KeyValues: Variant",
                      [&engine](TText name, TText fields, const QVariant& keys) {
                          // One key may come bare: 5 becomes a list of one, while a list for
                          // several key fields is passed on as it is. The result of Locate is
                          // dropped, as the head is a procedure.
                          const bool isList = keys.typeId() == QMetaType::QVariantList;
                          if (TDataSet* table = FindReportTable(engine, name))
                              table->Locate(fields, isList ? keys.toList() : QVariantList{keys});
                      });
    AddWithEngineTwin(
        list, "OV_SetMasterDetail",
        "MasterTable, MasterFields, DetailTable, DetailFields: String; DetailSubIndex: String = ''",
        [&engine](TText master, TText masterFields, TText detail, TText fields, TText subIndex) {
            SetMasterDetail(engine, master, masterFields, detail, fields, subIndex);
        });
    list.Add(EngineCategory, "procedure OV_CancelMasterDetail(DetailTable: String)",
             [&engine](TText name) {
                 // Removes the link only; the detail keeps the index that OV_SetMasterDetail gave
                 // it.
                 if (TClientDataSet* table = FindMemoryTable(engine, name))
                     table->SetMaster(nullptr);
             });
    list.Add(EngineCategory, "function OV_GetTableFilter(TableName: String): String",
             [&engine](TText name) {
                 const TDataSet* table = FindReportTable(engine, name);
                 return table ? table->Filter() : QString();
             });
    list.Add(EngineCategory, "function OV_FieldExists(TableName, FieldName: String): Boolean",
             [&engine](TText name, TText field) {
                 // An unknown table and an unknown field both give False.
                 const TDataSet* table = FindReportTable(engine, name);
                 return table && table->FindField(field);
             });
}

void AddPacketFunctions(TFunctionList& list, TOVEngineBase& engine) {
    list.Add(EngineCategory, "function OV_CDSToBase64(ACds: TZDClientDataSet): String",
             [](TClientDataSet& table) {
                 // Settles pending changes in the script's own table before packing, so the packet
                 // holds the current rows without a log. The table can no longer undo those
                 // changes afterwards.
                 table.MergeChangeLog();
                 return CDSInBase64(table);
             });
    list.Add(EngineCategory, "procedure OV_Base64ToCDS(ABase64: String; ACds: TZDClientDataSet)",
             [](const QString& text, TClientDataSet& table) { IncarcaCDSDinBase64(table, text); });
    list.Add(EngineCategory, "procedure OV_UserTable1LoadFromBase64(ABase64: String)",
             [&engine](const QString& text) { engine.DateList().Base64ToUserTable1(text); });
    // Templates call it, and it has never had an effect.
    list.Add(EngineCategory, "procedure OV_TableLoadFromFile(ATableName, AFileName: String)",
             [](TScriptCall&) {});
}

void AddScriptTableFunctions(TFunctionList& list, TScriptTables& tables) {
    list.Add(EngineCategory,
             "function OV_OpenTable(FileName: String; InternalName: String = ''): TZDClientDataSet",
             [&tables](TScriptCall& call, const QString& path, const QString& name) {
                 // Charged before the opening, so a loop that opens tables uses up the script's
                 // allowance much faster than one with plain calls.
                 call.Spend(1000);
                 // The table stays the property of TScriptTables; the script gets a pointer to it,
                 // and scripts that open the same two names work on one table.
                 return call.Script.Keep(&tables.Open(path, name));
             });
    // Called before a calculation, it makes OV_UsedScriptTablesList name just the files opened
    // from then on.
    list.Add(EngineCategory, "function OV_ClearUsedScriptTables",
             [&tables] { tables.ClearUsed(); });
    list.Add(EngineCategory, "function OV_UsedScriptTablesList: String",
             [&tables] { return tables.UsedList(); });
}

// Index and filter belong to the previous statement and may name fields that the new result lacks,
// so both are cleared before the query opens.
void OpenFreeQuery(TQuery& query, const QString& sql) {
    query.SetSQL(sql);
    query.SetIndexFieldNames({});
    query.SetFiltered(false);
    query.Open();
}

// Without an open query or a host that can ask for a place, nothing is written; an empty answer
// from the user also ends it.
void ExportFreeQuery(TQuery& query, const QString& proposal, const TFunctions& functions) {
    if (!query.Active() || !functions.OnAskWhereToSave)
        return;
    const QString file =
        functions.OnAskWhereToSave(NumeFisierValid(proposal), "Excel (*.xls, *.xlsx)|*.xls;*.xlsx");
    // Adds the extension unless it is there in any case: "Offer" becomes "Offer.xlsx",
    // "Offer.XLSX" stays, and "Offer.xls" becomes "Offer.xls.xlsx".
    if (!file.isEmpty())
        ReplaceFile(file.endsWith(".xlsx", Qt::CaseInsensitive) ? file : file + ".xlsx",
                    ScrieDataSetInExcel(query));
}

// The number goes into the script name and also selects the query, so number 2 declares
// OV_UniQuery2FR_SetSQL on UniQueryFR(2).
void AddFreeQueryFunctions(TFunctionList& list, TOVEngineBase& engine, const TFunctions& functions,
                           int number) {
    // Fits functions with one text parameter: the handler fetches the query at each call and
    // passes it with the text to the action.
    const auto add = [&](const char* head, auto action) {
        list.Add(EngineCategory, QString("procedure OV_UniQuery%1FR_%2").arg(number).arg(head),
                 [&engine, number, action](TScriptCall& call, const QString& text) {
                     call.Spend(1000);
                     action(engine.DesignDatabase().UniQueryFR(number), text);
                 });
    };
    add("SetSQL(const ASQL: String)", OpenFreeQuery);
    // Keeps an open query with its rows, index and filter when the statement is the same. Only
    // blanks at the ends are ignored; a difference inside the text opens it again.
    add("SetSQLIfNotSame(const ASQL: String)", [](TQuery& query, const QString& sql) {
        if (!query.Active() || query.SQL().trimmed() != sql.trimmed())
            OpenFreeQuery(query, sql);
    });
    add("SetIndexFieldNames(const AIndexFieldNames: String)",
        std::mem_fn(&TQuery::SetIndexFieldNames));
    add("ExportExcel(const AFileName: String = '')",
        [&functions](TQuery& query, const QString& name) {
            // OnAskWhereToSave is read from functions at the call, so a host may set it after the
            // library has been built.
            ExportFreeQuery(query, name, functions);
        });
}

void AddDatabaseFunctions(TFunctionList& list, TOVEngineBase& engine) {
    // Puts the database prefix before a plain name. A name with a dot counts as qualified already
    // and stays, and so does every name while DateOVTarkon is not set. The prefix is joined
    // directly, so SQL_DB must bring its own separator.
    const auto qualified = [&engine](const QString& table) {
        return engine.DateOVTarkon.IsSet() && !table.contains('.')
                   ? engine.DateOVTarkon().SQL_DB() + table
                   : table;
    };
    list.Add(EngineCategory, "function OV_TarkonTable(const ATableName: String): String",
             qualified);
    list.Add(EngineCategory,
             "function OV_OrvantaTarkonSQLDbTableExists(const ATableName: String): Boolean",
             [&engine, qualified](const QString& table) {
                 // IsSet is tested first because the second half uses the database. Scripts may
                 // pass a plain name or one with a dot, as qualified leaves the latter alone.
                 return engine.DateOVTarkon.IsSet() &&
                        engine.DateOVTarkon().TableExists(qualified(table), true);
             });
    list.Add(EngineCategory,
             "function OV_OrvantaSQLDbTableExists(const ATableName: String): Boolean",
             [&engine](const QString& table) {
                 return engine.DesignDatabase.IsSet() && engine.DesignDatabase().TableExists(table);
             });
}

} // namespace

// Runs inside the constructor of TFunctions, so it may only store references to functions and its
// members; what a host sets later, such as OnAskWhereToSave, is not there yet.
void AddTableFunctions(TFunctionList& list, TOVEngineBase& engine, TFunctions& functions) {
    AddReportTableFunctions(list, engine);
    AddPacketFunctions(list, engine);
    AddScriptTableFunctions(list, functions.Tables);
    for (int number : {1, 2, 3})
        AddFreeQueryFunctions(list, engine, functions, number);
    AddDatabaseFunctions(list, engine);
}
