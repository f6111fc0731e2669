#pragma once

#include "platform/data/client_dataset.h"
#include "platform/report/layout/report_host.h"
#include "platform/report/layout/values/aggregates.h"
#include "platform/script/script.h"

/// Where a report's values come from: fields, variables of the system, of the template and of the
/// host, and its script.
class TReportData final : public IViewData {
public:
    TReportData(TReportTemplate& root, const TReportHost& host,
                std::shared_ptr<const TScriptLibrary> library, TScriptRuntime& runtime);

    /// What the system's variables answer.
    struct TCounters {
        int Line = 0, LineThrough = 0;
        int Page = 1, Sheet = 1;
        int TotalPages = 0, TotalSheets = 0; ///< known in the second pass
    } Counters;
    TAggregates Aggregates;
    const TReportComponent* CurrentBand = nullptr; ///< whose aggregates are meant

    TScriptValue Evaluate(const QString& expression) override;
    TDataSet* DataSet(const QString& name) override;
    QByteArray ReadFile(const QString& name) override;
    const TScriptLocale& Locale() const override { return FScript.Runtime().Locale; }
    const QString& ScriptText() const override { return FRoot.Script; }
    void Warn(const QString& text) override;

    /// What stands between angle brackets.
    TScriptValue Value(const QString& name);
    void SetVariable(const QString& name, const TScriptValue& value);
    /// For scripts, which expect one: an empty table stands in for a dataset that is missing.
    TDataSet& DataSetOrEmpty(const QString& name);
    QString NameOf(const TDataSet* dataSet) const;
    /// Puts the datasets on the rows where the report first found them.
    void RewindDataSets();

    TReportTemplate& Root() { return FRoot; }
    TScript& Script() { return FScript; }
    TScriptValue HandleOf(TReportComponent* component); ///< nil for null
    /// The handle of such as an object's font, which is made once.
    TScriptValue PartOf(const TReportComponent& owner, const QString& path,
                        const std::function<TScriptValue(TScript&)>& make);
    /// Makes each object a global, and compiles.
    void CompileScript();
    /// The event is named in small letters. False when it names no procedure.
    bool RunEvent(TReportComponent& sender, const QString& event);

private:
    enum class TSource { Expression, Field, System };
    struct TName {
        TSource Source = TSource::Expression;
        QString Key; ///< the dataset's name, or its own in small letters without angle brackets
        QString Field;
        QString Code = {}; ///< for the script
    };
    struct TUsedDataSet {
        QString Name;
        TDataSet* DataSet;
        TBookmark Start;
    };
    struct TVariable {
        QString Expression;
        std::optional<TScriptValue> Value; ///< that a script gave it
        bool IsBeingRead = false;
    };

    TName NameIn(const QString& expression);
    TDataSet* FindDataSet(const QString& name);
    TScriptValue FieldValue(const TName& name);
    std::optional<TScriptValue> SystemValue(const QString& key) const;
    std::optional<TScriptValue> VariableValue(const QString& name);

    TReportTemplate& FRoot;
    const TReportHost& FHost;
    TClientDataSet FNoRows;
    TScript FScript;
    QHash<QString, TName> FNames;
    std::vector<TUsedDataSet> FDataSets;
    std::map<QString, TVariable> FVariables; ///< by names in small letters
    std::map<std::pair<const TReportComponent*, QString>, TScriptValue> FHandles;
};

/// Runs work for an object, and names the object in the message of an error.
template <class F>
auto WorkFor(const TReportComponent& object, const F& work) {
    try {
        return work();
    } catch (const EReportError&) {
        throw;
    } catch (const EScriptAborted&) {
        throw;
    } catch (const Exception& error) {
        throw EReportError((object.Name.isEmpty() ? object.Class().Name : object.Name) + ": " +
                           error.Message());
    }
}

[[noreturn]] void RaiseScriptFailure(const EScriptError& error);
