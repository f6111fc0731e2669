/*
 * Finds the values that a report's expressions name, and connects the report with its script and
 * its host. NameIn sorts an expression into field, system value or script code and remembers the
 * result; Evaluate reads the first two directly and gives most of the rest to the script, which
 * comes back to Value for names it asks about. Data sets are fetched from the host once and
 * remembered with their starting row. CompileScript declares the report's objects, whose handles
 * RunEvent also passes to event routines.
 */
#include "platform/report/layout/values/report_data.h"

#include "platform/base/error_text.h"
#include "platform/base/files.h"
#include "platform/script/formatting.h"

#include <QFileInfo>
#include <QRegularExpression>
#include <QScopedValueRollback>

namespace {

constexpr qsizetype MaxReportWarnings = 100;
// In bytes: 256 << 20 is 268435456, or 256 MiB. A file must be smaller than this, not equal to it.
constexpr qint64 LargestPictureFile = 256 << 20;

/// Scripts give a variable a text in quotes, as if it were an expression. It never is run as one.
TScriptValue Unquoted(const TScriptValue& value) {
    // The length is tested because a single quote would be both the first and the last character.
    // 'it''s' in quotes gives it's.
    if (!value.IsText() || value.Text().size() < 2 || !value.Text().startsWith('\'') ||
        !value.Text().endsWith('\''))
        return value;
    return value.Text().sliced(1, value.Text().size() - 2).replace("''", "'");
}

} // namespace

void RaiseScriptFailure(const EScriptError& error) {
    throw EReportError(
        ErrorText("The report's script, at %s: %s", {error.Place.Position(), error.Message()}));
}

TReportData::TReportData(TReportTemplate& root, const TReportHost& host,
                         std::shared_ptr<const TScriptLibrary> library, TScriptRuntime& runtime)
    : FRoot(root), FHost(host), FScript(std::move(library), runtime) {
    for (const TReportTemplate::TVariable& variable : root.Variables)
        FVariables[variable.Name.toLower()].Expression = variable.Expression;
    FScript.OnValue = [this](const QString& name) { return Value(name); };
    FNoRows.FieldDefs().Add("Nothing", TFieldKind::Int32);
    FNoRows.CreateDataSet();
}

void TReportData::Warn(const QString& text) {
    if (FRoot.Warnings.size() < MaxReportWarnings && !FRoot.Warnings.contains(text))
        FRoot.Warnings.append(text);
}

QByteArray TReportData::ReadFile(const QString& name) {
    QByteArray file;
    // A host that reads files is the only source, with no second try on the disk. A file that is
    // empty, unreadable or too large ends as an empty result, and is warned of like a missing one.
    if (FHost.OnReadFile)
        file = FHost.OnReadFile(name);
    else if (const QFileInfo info(QString(name).replace('\\', '/'));
             info.isFile() && info.isReadable() && info.size() > 0 &&
             info.size() < LargestPictureFile)
        file = ReadWholeFile(info.filePath());
    if (file.isEmpty())
        Warn(ErrorText("The picture %s is missing", {name}));
    return file;
}

TDataSet* TReportData::FindDataSet(const QString& name) {
    for (const TUsedDataSet& used : FDataSets) {
        if (used.Name.size() == name.size() && used.Name.compare(name, Qt::CaseInsensitive) == 0)
            return used.DataSet;
    }
    // The host is asked once for each name, whatever its case. A missing set is remembered as
    // null, so it isn't asked for again. The bookmark is the row at first use, to which
    // RewindDataSets returns; a set that is closed at that time gets an empty one.
    TDataSet* dataSet = FHost.OnDataSet ? FHost.OnDataSet(name) : nullptr;
    if (!dataSet)
        Warn(ErrorText("The report's dataset %s is missing", {name}));
    FDataSets.push_back(
        {name, dataSet, dataSet && dataSet->Active() ? dataSet->Bookmark() : TBookmark()});
    return dataSet;
}

TDataSet* TReportData::DataSet(const QString& name) {
    TDataSet* dataSet = FindDataSet(name);
    return dataSet && dataSet->Active() ? dataSet : nullptr;
}

TDataSet& TReportData::DataSetOrEmpty(const QString& name) {
    // Unlike DataSet, this also returns a set that is closed; only a missing one or an empty name
    // gives FNoRows.
    TDataSet* dataSet = name.isEmpty() ? nullptr : FindDataSet(name);
    return dataSet ? *dataSet : FNoRows;
}

QString TReportData::NameOf(const TDataSet* dataSet) const {
    const auto used = std::ranges::find(FDataSets, dataSet, &TUsedDataSet::DataSet);
    // Missing sets are in the list as null, so without the first test a null argument would get
    // the name of one of them.
    return dataSet && used != FDataSets.end() ? used->Name : QString();
}

void TReportData::RewindDataSets() {
    for (const auto& [name, dataSet, start] : FDataSets) {
        if (dataSet && dataSet->Active() && dataSet->BookmarkValid(start))
            dataSet->GotoBookmark(start);
    }
}

TReportData::TName TReportData::NameIn(const QString& expression) {
    if (const auto known = FNames.constFind(expression); known != FNames.cend())
        return *known;
    static const QRegularExpression Bracketed(R"(^<((?:[^<>"]|"[^"]*")*)>$)");
    static const QRegularExpression Field(R"re(^([^<>"'()+*=,]+)\."([^"]*)"$)re");
    QString name = expression.trimmed();
    if (const auto inner = Bracketed.match(name); inner.hasMatch())
        name = inner.captured(1);
    TName parsed{TSource::Expression, name.toLower(), {}, ScriptFormOf(expression)};
    // ScriptFormOf has put the prefix before each aggregate, and it is taken off where the script
    // has a routine of that name. The result is remembered, so those routines must be known before
    // the expression is first parsed.
    for (const QString& aggregate : AggregateNames()) {
        if (FScript.FindRoutine(aggregate)) // the script's own function of that name
            parsed.Code.replace(AggregatePrefix + aggregate, aggregate, Qt::CaseInsensitive);
    }
    // Only a field standing alone matches: <Items."Price"> gives the set Items and the field
    // Price, while a sum of two fields stays script code.
    if (const auto field = Field.match(name); field.hasMatch())
        parsed = {TSource::Field, field.captured(1), field.captured(2)};
    else if (SystemValue(parsed.Key))
        parsed.Source = TSource::System;
    return *FNames.insert(expression, parsed);
}

TScriptValue TReportData::FieldValue(const TName& name) {
    const TDataSet* dataSet = DataSet(name.Key);
    // A set that is missing or closed gives null instead of an error.
    const TScriptValue value =
        dataSet ? TScriptValue::FromVariant(dataSet->FieldByName(name.Field).Value())
                : TScriptValue::Null();
    return FRoot.ConvertNulls ? value.OrEmpty() : value;
}

std::optional<TScriptValue> TReportData::SystemValue(const QString& key) const {
    static const QHash<QString, int TCounters::*> Numbers = {
        {"line", &TCounters::Line},
        {"line#", &TCounters::LineThrough},
        {"page", &TCounters::Page},
        {"page#", &TCounters::Sheet},
        {"totalpages", &TCounters::TotalPages},
        {"totalpages#", &TCounters::TotalSheets}};
    // An unknown key gives a null member pointer, which differs from a pointer to the first
    // member. Keys must come in lower case.
    if (const auto number = Numbers.value(key))
        return Counters.*number;
    if (key == u"date")
        return TScriptValue::Date(QDate::currentDate().startOfDay());
    // Moments count in days here, so the part after the whole days is the time of day: 18:00 is
    // 0.75.
    if (key == u"time")
        return TScriptValue::Date(std::fmod(Pascal::DaysOf(QDateTime::currentDateTime()), 1));
    return {};
}

std::optional<TScriptValue> TReportData::VariableValue(const QString& name) {
    const auto declared = FVariables.find(name.toLower());
    // A value that was set wins over the host's, and the host's over the template's expression.
    // The expression's result isn't stored, so it follows the current row.
    if (declared != FVariables.end() && declared->second.Value)
        return declared->second.Value;
    if (FHost.OnGetValue) {
        if (const QVariant value = FHost.OnGetValue(name); value.isValid())
            return TScriptValue::FromVariant(value);
    }
    if (declared == FVariables.end())
        return {};
    TVariable& variable = declared->second;
    // If A is made of B and B of A, the second reading of A ends here instead of recursing without
    // end. The rollback clears the mark even when Evaluate throws.
    if (variable.IsBeingRead)
        throw EReportError(ErrorText("The variable %s is made of itself", {name}));
    const QScopedValueRollback reading(variable.IsBeingRead, true);
    QString expression = variable.Expression;
    if (expression.endsWith(';'))
        expression.chop(1);
    return Evaluate(expression);
}

TScriptValue TReportData::Value(const QString& name) {
    const TName parsed = NameIn(name);
    if (parsed.Source == TSource::Field)
        return FieldValue(parsed);
    if (parsed.Source == TSource::System)
        return *SystemValue(parsed.Key);
    if (std::optional<TScriptValue> value = VariableValue(name.trimmed()))
        return *value;
    if (FScript.VariableKind(name))
        return FScript.Variable(name);
    throw Exception(ErrorText("The variable %s is unknown", {name}));
}

void TReportData::SetVariable(const QString& name, const TScriptValue& value) {
    FVariables[name.toLower()].Value = Unquoted(value);
}

TScriptValue TReportData::Evaluate(const QString& expression) {
    const TName parsed = NameIn(expression);
    if (parsed.Source == TSource::Field)
        return FieldValue(parsed);
    if (parsed.Source == TSource::System)
        return *SystemValue(parsed.Key);
    if (parsed.Key.isEmpty())
        return {};
    // A bare name that the script declares too is left to the script. Angle brackets come off
    // first, as Value looks variables up by their plain names.
    if (FVariables.contains(parsed.Key) && !FScript.VariableKind(expression))
        return Value(expression.startsWith('<') ? expression.sliced(1, expression.size() - 2)
                                                : expression);
    try {
        return FScript.Evaluate(parsed.Code);
    } catch (const EScriptCompileError& error) {
        // The name of a host's variable needn't be one that a script could have.
        static const QRegularExpression Words(R"(^[\w #.]+$)",
                                              QRegularExpression::UseUnicodePropertiesOption);
        // Only words, blanks, dots and # are tried as a name. A faulty formula such as A + is
        // reported with its text, and the host isn't asked about it.
        if (const auto value =
                expression.contains(Words) ? VariableValue(expression) : std::nullopt)
            return *value;
        throw Exception(error.Message() + " [" + expression + ']');
    }
}

TScriptValue TReportData::HandleOf(TReportComponent* component) {
    if (!component)
        return 0;
    return PartOf(*component, {},
                  [&](TScript& script) { return script.Keep(component, component->Class().Name); });
}

TScriptValue TReportData::PartOf(const TReportComponent& owner, const QString& path,
                                 const std::function<TScriptValue(TScript&)>& make) {
    // One component and path keep one handle, made at the first request. The key holds the
    // component's address, so components must live as long as the handles are used.
    TScriptValue& handle = FHandles[{&owner, path}];
    if (handle.IsEmpty())
        handle = make(FScript);
    return handle;
}

void TReportData::CompileScript() {
    static const QRegularExpression Identifier(R"(^[A-Za-z_]\w*$)");
    // Objects must be declared before Compile, so that the script can name them. Names that aren't
    // identifiers are passed over, and so are those already taken.
    for (TReportComponent* object : FRoot.All()) {
        if (object->Name.contains(Identifier) && !FScript.VariableKind(object->Name))
            FScript.DeclareVariable(object->Name, object->Class().Name, HandleOf(object));
    }
    FScript.DeclareVariable("Report", FRoot.Class().Name, HandleOf(&FRoot));
    if (FHost.OnScript)
        FHost.OnScript(FScript);
    // No language counts as PascalScript. For another one an empty program is compiled, since
    // expressions are evaluated by the same script object.
    const bool isPascal = FRoot.ScriptLanguage.isEmpty() ||
                          FRoot.ScriptLanguage.compare("PascalScript", Qt::CaseInsensitive) == 0;
    if (!isPascal)
        Warn(ErrorText("Scripts in %s aren't run", {FRoot.ScriptLanguage}));
    FScript.Compile(isPascal && !FRoot.Script.trimmed().isEmpty() ? FRoot.Script : "begin end.");
}

bool TReportData::RunEvent(TReportComponent& sender, const QString& event) {
    const QString name = sender.Handler(event);
    const TScriptRoutineInfo* routine = name.isEmpty() ? nullptr : FScript.FindRoutine(name);
    if (!routine)
        return false;
    // The sender goes into the first required parameter, if there is one; further ones get empty
    // default values.
    std::vector<TScriptValue> arguments(size_t(routine->RequiredCount));
    if (!arguments.empty())
        arguments[0] = HandleOf(&sender);
    try {
        FScript.Call(name, std::move(arguments));
    } catch (const EScriptAborted&) {
        // An abort passes unchanged; only other script errors become report errors with their
        // place in the script.
        throw;
    } catch (const EScriptError& error) {
        RaiseScriptFailure(error);
    }
    return true;
}
