/*
 * Lets scripts open, move through, search and edit datasets, and reach their fields, parameters
 * and SQL. One script class serves datasets in general; members that need a table in memory or a
 * query cast the dataset when used and throw if it is something else. Fields, parameters, field
 * definitions and SQL are handed out as small parts that refer back to the dataset and read or
 * write through it. Open, Filter and ExecSQL are among the members that charge steps to the script
 * before they do their work.
 */
#include "platform/data/client_dataset.h"
#include "platform/data/query.h"
#include "platform/script/internal/declarations.h"
#include "platform/script/script_strings.h"
#include "platform/script/standard/standard.h"

namespace Scripting {
namespace {

// A dataset makes its fields anew each time it opens, so these find theirs at every use.
struct TFieldOfScript {
    // Held by reference, so the handle must not outlive its dataset.
    TDataSet& DataSet;
    QString Name;
    TFieldOfScript(TDataSet& dataSet, const QString& name) : DataSet(dataSet), Name(name) {}
    TField& Field() const { return DataSet.FieldByName(Name); }
    QVariant Value() const { return Field().Value(); }
    void SetValue(const QVariant& value) const { Field().SetValue(value); }
};

// Reads take the value from the query's parameter, while writes go through SetParam, so the query
// itself handles every change.
struct TParamOfScript {
    TQuery& Query;
    QString Name;
    TParamOfScript(TQuery& query, const QString& name) : Query(query), Name(name) {}
    QVariant Value() const { return Query.Params().ByName(Name).Value; }
    void SetValue(const QVariant& value) const { Query.SetParam(Name, value); }
};

// Refers to the table itself, so that a script's Add and Clear act on the definitions the table
// holds.
struct TFieldDefsOfScript {
    TClientDataSet& Table;
    explicit TFieldDefsOfScript(TClientDataSet& table) : Table(table) {}
};

// Prices in script steps, charged through Spend: one for work on a row, one for a statement or
// something of similar weight.
constexpr int StepsOfARow = 100;
constexpr int StepsOfAStatement = 1000;

struct TFieldTypeRow {
    const char* Name;
    int Number;
    TFieldKind Kind;
};
// Read in three ways: the names become script constants, TFieldDefs.Add looks up a kind by its
// number, and DataType looks up a number by its kind. Numbers and kinds must stay unique, as both
// lookups take the first match.
constexpr TFieldTypeRow FieldTypes[] = {{"ftUnknown", 0, TFieldKind::Unknown},
                                        {"ftString", 1, TFieldKind::String},
                                        {"ftSmallint", 2, TFieldKind::Int16},
                                        {"ftInteger", 3, TFieldKind::Int32},
                                        {"ftWord", 4, TFieldKind::UInt16},
                                        {"ftBoolean", 5, TFieldKind::Boolean},
                                        {"ftFloat", 6, TFieldKind::Float},
                                        {"ftCurrency", 7, TFieldKind::Currency},
                                        {"ftBCD", 8, TFieldKind::Bcd},
                                        {"ftDate", 9, TFieldKind::Date},
                                        {"ftTime", 10, TFieldKind::Time},
                                        {"ftDateTime", 11, TFieldKind::DateTime},
                                        {"ftBytes", 12, TFieldKind::Bytes},
                                        {"ftVarBytes", 13, TFieldKind::VarBytes},
                                        {"ftAutoInc", 14, TFieldKind::AutoIncrement},
                                        {"ftBlob", 15, TFieldKind::Blob},
                                        {"ftMemo", 16, TFieldKind::Memo},
                                        {"ftGraphic", 17, TFieldKind::Graphic},
                                        {"ftFixedChar", 23, TFieldKind::FixedString},
                                        {"ftWideString", 24, TFieldKind::WideString},
                                        {"ftLargeint", 25, TFieldKind::Int64},
                                        {"ftGuid", 35, TFieldKind::Guid},
                                        {"ftTimeStamp", 36, TFieldKind::TimeStamp},
                                        {"ftFMTBcd", 37, TFieldKind::LongBcd},
                                        {"ftWideMemo", 39, TFieldKind::WideMemo},
                                        {"ftLongWord", 42, TFieldKind::UInt32},
                                        {"ftShortint", 43, TFieldKind::Int8},
                                        {"ftByte", 44, TFieldKind::UInt8},
                                        {"ftSingle", 51, TFieldKind::Single}};

// The script class TDataSet also carries members of special datasets, so a wrong one shows only at
// run time. Casting a pointer gives null in that case, and the script gets an error that names the
// dataset instead of a std::bad_cast.
template <class T>
T& DataSetAs(TDataSet& dataSet, const char* what) {
    auto* special = dynamic_cast<T*>(&dataSet);
    if (!special)
        throw EDatabaseError(QString("The dataset '%1' is not %2").arg(dataSet.Name(), what));
    return *special;
}

TClientDataSet& TableOf(TDataSet& dataSet) {
    return DataSetAs<TClientDataSet>(dataSet, "a table in memory");
}

TQuery& QueryOf(TDataSet& dataSet) {
    return DataSetAs<TQuery>(dataSet, "a query");
}

// An unset QVariant and a typed null both become the script's Null, so callers need not tell them
// apart.
TScriptValue ValueOrNull(const QVariant& value) {
    return value.isNull() ? TScriptValue::Null() : TScriptValue::FromVariant(value);
}

/// In a text column it reads as 0 and False, like a null.
bool IsEmptyText(const TScriptValue& value) {
    return value.IsText() && value.Text().isEmpty();
}

// Key and handle take the name from the field that was found, not from what the script wrote, so
// that different spellings leading to one field share one key.
TScriptValue FieldHandle(TScriptCall& call, const TField& field) {
    return call.Part<TFieldOfScript>("field " + field.Name(), field.DataSet(), field.Name());
}

/// Value, IsNull, AsString and the like, which fields and parameters share.
template <class T>
void AddValueProperties(TScriptClass<T>& members) {
    // Turns a reader of script values into a property. The getter fetches the value, passes a null
    // through OrEmpty and converts by the call's locale; the setter hands on the typed value. V is
    // deduced from the reader's type, which works only for a function pointer, hence the plus
    // before each lambda.
    const auto add = [&]<class V>(const char* declaration,
                                  V (*read)(const TScriptValue&, const TScriptLocale&)) {
        members.Property(
            declaration,
            [read](TScriptCall& call, T& holder) {
                return read(ValueOrNull(holder.Value()).OrEmpty(), call.Locale());
            },
            [](T& holder, V value) { holder.SetValue(value); });
    };
    using TValue = const TScriptValue&;
    using TLocale = const TScriptLocale&;
    add(
        "AsString: String", +[](TValue v, TLocale l) { return v.AsText(l); });
    // Empty text is answered with 0 here and does not reach the conversion to a number.
    add(
        "AsInteger: Integer",
        +[](TValue v, TLocale l) { return IsEmptyText(v) ? 0 : v.AsInteger(l); });
    for (const char* declaration : {"AsFloat: Double", "AsCurrency: Currency"})
        add(
            declaration, +[](TValue v, TLocale l) { return IsEmptyText(v) ? 0 : v.AsReal(l); });
    add(
        "AsBoolean: Boolean",
        +[](TValue v, TLocale l) { return !IsEmptyText(v) && v.AsBoolean(l); });
    add(
        "AsDateTime: TDateTime", +[](TValue v, TLocale l) { return v.AsDateTime(l); });
    // These skip OrEmpty, so that a script can tell a null from an empty text or a 0.
    for (const char* declaration : {"Value: Variant", "AsVariant: Variant"})
        members.Property(
            declaration, [](T& holder) { return ValueOrNull(holder.Value()); }, &T::SetValue);
    // Clear writes a default QVariant, which counts as null, so it differs from writing 0 or an
    // empty text.
    members.Property("IsNull: Boolean", [](T& holder) { return holder.Value().isNull(); })
        .Method("procedure Clear", [](T& holder) { holder.SetValue({}); });
}

void AddFieldClasses(TScriptLibrary& library) {
    for (const TFieldTypeRow& type : FieldTypes)
        library.AddConstant(type.Name, type.Number);

    auto field = library.AddClass<TFieldOfScript>("TField");
    AddValueProperties(field);
    field.Property("FieldName: String", [](TFieldOfScript& f) { return f.Name; })
        .Property("Size: Integer", [](TFieldOfScript& f) { return f.Field().Size(); })
        .Property("DisplayText: String", [](TFieldOfScript& f) { return f.Field().DisplayText(); })
        .Property("DataType: Integer", [](TFieldOfScript& f) {
            // A kind without a row of its own reads as 0, the number of ftUnknown.
            const auto* type =
                std::ranges::find(FieldTypes, f.Field().Kind(), &TFieldTypeRow::Kind);
            return type == std::end(FieldTypes) ? 0 : type->Number;
        });

    auto param = library.AddClass<TParamOfScript>("TParam");
    AddValueProperties(param);

    library.AddClass<TFieldDefsOfScript>("TFieldDefs")
        .Method(
            "procedure Add(Name: String; DataType: Integer; Size: Integer = 0; "
            "Required: Boolean = False)",
            [](TScriptCall& call, TFieldDefsOfScript& defs, const QString& name, int number,
               int size, bool required) {
                const auto* type = std::ranges::find(FieldTypes, number, &TFieldTypeRow::Number);
                // ftUnknown has a row, so the search finds number 0 and it has to be refused
                // separately.
                if (type == std::end(FieldTypes) || number == 0 || size < 0)
                    throw EDatabaseError(QString("Invalid type or size of field '%1'").arg(name));
                // The declared size counts towards the price: a field of size 50 costs 1050 steps.
                call.Spend(StepsOfAStatement + qint64(size));
                // A text kind that is not a blob needs a length: left at 0 it becomes 20, while an
                // explicit 50 stays 50. For the other kinds a 0 is passed on as it is.
                const bool needsSize = IsTextKind(type->Kind) && !IsBlobKind(type->Kind);
                defs.Table.FieldDefs().Add(name, type->Kind, size == 0 && needsSize ? 20 : size,
                                           required);
            })
        .Method("procedure Clear", [](TFieldDefsOfScript& defs) { defs.Table.FieldDefs().Clear(); })
        .Property("Count: Integer",
                  [](TFieldDefsOfScript& defs) { return defs.Table.FieldDefs().Count(); });
}

void SpendOnRows(TScriptCall& call, const TDataSet& dataSet) {
    // An open dataset of 5000 rows costs 5100 steps, a closed one 100. RowCount is asked only
    // while the dataset is open.
    call.Spend(StepsOfARow + (dataSet.Active() ? dataSet.RowCount() : 0));
}

void AddCursorMembers(TScriptClass<TDataSet>& dataSet) {
    // These procedures take no arguments and differ only in name, function and price, so one loop
    // can register them.
    struct TAction {
        const char* Name;
        void (TDataSet::*Run)();
        int Steps;
    };
    const TAction actions[] = {{"Open", &TDataSet::Open, StepsOfAStatement},
                               {"Close", &TDataSet::Close, 0},
                               {"First", &TDataSet::First, 0},
                               {"Last", &TDataSet::Last, 0},
                               {"Next", &TDataSet::Next, 0},
                               {"Prior", &TDataSet::Prior, 0},
                               {"Append", &TDataSet::Append, StepsOfARow},
                               {"Insert", &TDataSet::Insert, StepsOfARow},
                               {"Edit", &TDataSet::Edit, StepsOfARow},
                               {"Post", &TDataSet::Post, 0},
                               {"Cancel", &TDataSet::Cancel, 0},
                               {"Delete", &TDataSet::Delete, StepsOfARow},
                               {"DisableControls", &TDataSet::DisableControls, 0},
                               {"EnableControls", &TDataSet::EnableControls, 0}};
    // The lambda keeps its own copy of the action, because the table is a local that is gone by
    // the time scripts run. The price is charged before the dataset is touched.
    for (const TAction& action : actions)
        dataSet.Method(QString("procedure ") + action.Name,
                       [action](TScriptCall& call, TDataSet& d) {
                           call.Spend(action.Steps);
                           (d.*action.Run)();
                       });
    // Bookmarks reach scripts as the row plus one, which leaves 0 free to mean none: row 0 becomes
    // 1, and GotoBookmark(1) leads back to row 0. They are plain numbers that hold nothing, so
    // FreeBookmark has nothing to release.
    dataSet.Property("Active: Boolean", &TDataSet::Active, &TDataSet::SetActive)
        .Property("Bof: Boolean", &TDataSet::Bof)
        .Property("Eof: Boolean", &TDataSet::Eof)
        .Property("IsEmpty: Boolean", &TDataSet::IsEmpty)
        .Property("RecordCount: Integer", &TDataSet::RecordCount)
        .Property("RecNo: Integer", &TDataSet::RecNo, &TDataSet::SetRecNo)
        .Method("function GetBookmark: TBookmark", [](TDataSet& d) { return d.Bookmark().Row + 1; })
        .Method("procedure GotoBookmark(Bookmark: TBookmark)",
                [](TDataSet& d, qint64 bookmark) {
                    // A value of 0 or less stands for no bookmark and leaves the cursor where it
                    // is.
                    if (bookmark > 0)
                        d.GotoBookmark({bookmark - 1});
                })
        .Method("procedure FreeBookmark(Bookmark: TBookmark)",
                [](TDataSet&, const TScriptValue&) {});
}

void AddSearchMembers(TScriptClass<TDataSet>& dataSet) {
    // Filter and IndexFieldNames are priced by the row count, before the dataset gets the new
    // text. IndexName needs a table in memory; on another dataset even reading it throws.
    dataSet
        .Property("Filter: String", &TDataSet::Filter,
                  [](TScriptCall& call, TDataSet& d, const QString& filter) {
                      SpendOnRows(call, d);
                      d.SetFilter(filter);
                  })
        .Property("Filtered: Boolean", &TDataSet::Filtered, &TDataSet::SetFiltered)
        .Property("IndexFieldNames: String", &TDataSet::IndexFieldNames,
                  [](TScriptCall& call, TDataSet& d, const QString& names) {
                      SpendOnRows(call, d);
                      d.SetIndexFieldNames(names);
                  })
        .Property(
            "IndexName: String", [](TDataSet& d) { return TableOf(d).IndexName(); },
            [](TDataSet& d, const QString& name) { TableOf(d).SetIndexName(name); })
        .Method("function Locate(Fields: String; Values: Variant; Options: Integer = 0): Boolean",
                [](TScriptCall& call, TDataSet& d, const QString& fields,
                   const TScriptValue& values, const TScriptValue& options) {
                    call.Spend(StepsOfARow);
                    // The dataset expects a list of keys: an array gives its elements, and a
                    // single value becomes a list of one. Of the options only the two lowest bits
                    // pass, so 5 arrives as 1.
                    const QVariant keys = values.ToVariant();
                    return d.Locate(fields, values.IsArray() ? keys.toList() : QVariantList{keys},
                                    TLocateOptions::fromInt(SetOf(options) & 3));
                });
}

void AddColumnMembers(TScriptClass<TDataSet>& dataSet) {
    dataSet.Property("FieldCount: Integer", &TDataSet::FieldCount)
        .Method("function FieldByName(Name: String): TField",
                [](TScriptCall& call, TDataSet& d, const QString& name) {
                    return FieldHandle(call, d.FieldByName(name));
                })
        .Method("function FindField(Name: String): TField",
                [](TScriptCall& call, TDataSet& d, const QString& name) {
                    const TField* field = d.FindField(name);
                    // A missing column is answered with 0 in place of a handle.
                    return field ? FieldHandle(call, *field) : 0;
                })
        .Property("Fields[Index: Integer]: TField",
                  [](TScriptCall& call, TDataSet& d, qint64 index) {
                      // The index is checked at its full 64 bits and narrowed afterwards. Narrowed
                      // first, 4294967296 would turn into 0 and pass as the first column.
                      return FieldHandle(call,
                                         d.Field(int(CheckedIndex(index, size_t(d.FieldCount())))));
                  })
        .Property("FieldDefs: TFieldDefs", [](TScriptCall& call, TDataSet& d) {
            // Definitions are taken from TClientDataSet, so TableOf throws for any other dataset.
            return call.Part<TFieldDefsOfScript>("defs", TableOf(d));
        });
}

void AddQueryMembers(TScriptClass<TDataSet>& dataSet) {
    dataSet
        .Property("SQL: TStrings",
                  [](TScriptCall& call, TDataSet& d) {
                      // The list works on the query's SQL through these two functions, so a single
                      // SQL.Add sets the whole statement anew. Both refer to the query and must
                      // not be called after it is gone.
                      TQuery& query = QueryOf(d);
                      return call.Part<TScriptStrings>(
                          "sql", [&query] { return query.SQL(); },
                          [&query](const QString& sql) { query.SetSQL(sql); });
                  })
        .Method("function ParamByName(Name: String): TParam",
                [](TScriptCall& call, TDataSet& d, const QString& name) {
                    TQuery& query = QueryOf(d);
                    // The result is dropped. The lookup is made so that a name ByName refuses
                    // fails here and not at the first use of the handle.
                    query.Params().ByName(name);
                    return call.Part<TParamOfScript>("param " + KeyOf(name), query, name);
                })
        .Method("procedure ExecSQL", [](TScriptCall& call, TDataSet& d) {
            call.Spend(StepsOfAStatement);
            QueryOf(d).Execute();
        });
}

} // namespace

void AddDataClasses(TScriptLibrary& library) {
    // The constants take the enumerators' own values, so Locate can turn a script's number
    // straight into TLocateOptions.
    library.AddConstant("loCaseInsensitive", int(TLocateOption::CaseInsensitive));
    library.AddConstant("loPartialKey", int(TLocateOption::PartialKey));
    AddFieldClasses(library);
    auto dataSet = library.AddClass<TDataSet>("TDataSet");
    AddCursorMembers(dataSet);
    AddSearchMembers(dataSet);
    AddColumnMembers(dataSet);
    AddQueryMembers(dataSet);
    // Adds no members, as those for queries are on TDataSet already and are inherited from there.
    library.AddClass<TQuery, TDataSet>("TQuery", "TDataSet");
}

} // namespace Scripting
