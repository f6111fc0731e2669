#pragma once

#include "engine/rules/script-hosts/script_messages.h"
#include "foundation/text/string_list.h"
#include "platform/script/script.h"

#include <QHash>
#include <QScopedValueRollback>

class TFuncScriptVal;
class TComandaCFU;

/// Where a script's article is looked up.
enum class TTipTabelScriptFunctii {
    Profile,
    Placare,
    Feronerie,
    Geam,
    Manopera,
    ManoperaMontaj,
    Accesorii,
    CompAccesorii,
    Montaj
};

/// What both kinds of a script function's articles have.
struct TScriptArticle {
    TScriptPlace Caller;
    QString Code;
    double Length = 0;
    TTipTabelScriptFunctii SourceTable = TTipTabelScriptFunctii::Profile;
    QString BaseColor, IntApplColor, ExtApplColor, RabbetApplColor;
};

struct TScriptItem : TScriptArticle {
    double Quantity = 0;
    double Price = 0;
    QString Description;
};

struct TScriptCutItem : TScriptArticle {
    double NumberOfPieces = 0;
    int NumberOfCutedPieces = 0;
    double Angle1 = 0, Angle2 = 0;
    QString OptimizationNeeded;
    QString Positioning;
};

using TProcAdaugaArticolConsumFunctii = std::function<double(const TScriptItem&)>;
using TProcAdaugaArticolDebitareFunctii = std::function<double(const TScriptCutItem&)>;
using TProcExecutaFunctie = std::function<bool(const QString& nume, const QStringList& param)>;

/// What one call of a script function works on. Articles without their callback are dropped.
struct TScriptFunctionContext {
    TFuncScriptVal& Val;
    TComandaCFU* CFU = nullptr;
    TProcAdaugaArticolConsumFunctii AddItem = {};
    TProcAdaugaArticolDebitareFunctii AddCutItem = {};
    /// Only the answer counts: it shows no messages, and leaves the order's accessories alone.
    bool IsQuestion = false;
};

struct TScriptFunctionResult {
    QVariant Value = true; ///< also of a procedure, a missing function and a call that failed
    QString MsgBlockSave, MsgBlockReports, MsgErr, MsgWarn, MsgReports;

    bool IsTrue() const; ///< as a condition: Null and an empty text are not
};

/// The catalogue's "ScriptFunctii.txt", whose functions link lists call like built-in rules. A
/// function may call rules that call functions: each finds its own context and messages again.
class TScriptFunctii {
public:
    /// Compiles when the engine has a catalogue.
    explicit TScriptFunctii(TOVEngineBase& engine);

    TProcExecutaFunctie ExecutaFunctie; ///< runs a rule for ExecFunc and ProfilExp

    struct TCompileResult {
        QString ErrorMsg; ///< it is logged too
        QString ErrorPos;
    };
    TCompileResult Compile();
    /// Gives the script's variables their first values, and forgets its lists and persistent
    /// values.
    void Restart();
    /// Puts the script's variables and lists and the persistent values back when it goes.
    class TUndo {
    public:
        explicit TUndo(TScriptFunctii& functions)
            : FScript(functions.ScriptEng()), FPersistentVal(functions.FPersistentVal) {}

    private:
        const TScriptUndo FScript;
        const QScopedValueRollback<QHash<QString, TScriptValue>> FPersistentVal;
    };

    /// Raises nothing: what goes wrong is in MsgErr.
    TScriptFunctionResult Execute(const QString& functionName, const QStringList& params,
                                  const TScriptFunctionContext& context);

    bool ExistaFunctie(const QString& name) const;
    // What the lists beside the script say that a function is.
    bool EsteFunctieDebitare(const QString& name) const { return FFunctiiDebitare.Contains(name); }
    bool EsteFunctieOtel(const QString& name) const { return FFunctiiOtel.Contains(name); }
    bool EsteFunctiePlusIf(const QString& name) const { return FFunctiiPlusIf.Contains(name); }

    QVariant ScriptVar(const QString& name) const;
    double ScriptVarDouble(const QString& name) const;
    TScript& ScriptEng() const { return *FScriptEng; }

    void OV_ClearPersistentVal() { FPersistentVal.clear(); }
    /// Changes a quoted code throughout the script's file.
    void ModificaCodInScript(const QString& codV, const QString& codN);

private:
    void AddArticleFunctions();
    void AddRuleFunctions();
    void AddCatalogueTables();
    void AddOrderFunctions();
    void AddPersistentValues();
    void StartScript();
    void ReadNameLists(bool mayWriteConditions);
    QString CountError(const TScriptRoutineInfo& routine, const QString& name, int count) const;
    void Run(const TScriptRoutineInfo& routine, const QStringList& params,
             TScriptFunctionResult& result);
    const TScriptFunctionContext& Context() const;

    TOVEngineBase& FOVEng;
    std::shared_ptr<TScriptLibrary> FLibrary;
    std::unique_ptr<TScript> FScriptEng;
    const TScriptFunctionContext* FContext = nullptr; ///< of the innermost call
    bool FIsAsking = false; ///< that call is a question, or belongs to one
    TStringList FFunctiiDebitare, FFunctiiOtel, FFunctiiPlusIf;
    QHash<QString, TScriptValue> FPersistentVal;
    TScriptErrorLog FErrorLog;
};
