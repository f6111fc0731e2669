/*
 * Runs one cutting script over a window, its profile rows and its cut rows, and answers with
 * messages where an exception would otherwise leave. The constructor fills the library once, and
 * Load makes a fresh script from it and compiles the text. Execute loads again only when the text
 * differs, lends the caller's objects for the run and reads the two message variables afterwards.
 */
#include "engine/rules/script-hosts/cutting_script.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/design_database.h"
#include "engine/model/window.h"
#include "engine/rules/script-library/script_functions.h"
#include "engine/vocabulary/profile_types.h"
#include "platform/data/query.h"

namespace {

// Pairs the name that a script calls with the test behind it. The constructor builds each
// declaration from the name, so a further test with the same signature needs only a row here.
constexpr std::pair<const char*, bool (*)(const QString&)> ProfileTypeTests[] = {
    {"RO_ProfilCuSipca", RO_ProfilCuSipca},
    {"RO_ProfilSipca", RO_ProfilSipca},
    {"RO_ProfilT", RO_ProfilT},
    {"RO_ProfilBandou", RO_ProfilBandou},
    {"RO_ProfilToc", RO_ProfilToc},
    {"RO_ProfilPrag", RO_ProfilPrag},
    {"RO_ProfilCcv", RO_ProfilCcv},
    {"RO_ProfilCcvInterior", RO_ProfilCcvInterior},
    {"RO_ProfilCcvExterior", RO_ProfilCcvExterior},
    {"RO_ProfilCcvInversor", RO_ProfilCcvInversor},
    {"RO_ProfilStulp", RO_ProfilStulp},
    {"RO_ProfilCcvBandou", RO_ProfilCcvBandou},
    {"RO_ProfilCcvStulpCcvbandouCcvInv", RO_ProfilCcvStulpCcvbandouCcvInv},
    {"RO_ProfilAdausToc", RO_ProfilAdausToc},
    {"RO_ProfilImbinare", RO_ProfilImbinare},
    {"RO_ProfilPtDebitare", RO_ProfilPtDebitare},
};

constexpr char CuttingErrorPrefix[] = "Script Exception (TScriptDebitare): ";
constexpr int FreeQueryCount = 3;

// Load declares and Execute sets the variables through this one name: 1 gives UniQuery1FR, 3 gives
// UniQuery3FR.
QString FreeQueryVariable(int number) {
    return QString("UniQuery%1FR").arg(number);
}

/// The row that is being written, the table's last one, which a script may have posted and left.
void PutBack(TDataSet& table, int recNo, const QVariantList& values) {
    // The pending edit has to go first, then the filter and the sorting, because recNo was taken
    // before the script ran and may point at another row in a changed view.
    table.Cancel();
    table.SetFiltered(false);
    table.SetIndexFieldNames({});
    // With recNo 5 and four rows left after Cancel, the row itself is gone and is appended again.
    // With five or more, row 5 is still there and is overwritten.
    if (table.RowCount() < recNo)
        table.Append();
    else
        table.SetRecNo(recNo);
    // There is no post after this: the row stays open for the caller, with its former values.
    table.Edit();
    for (int i = 0; i < table.FieldCount(); ++i)
        table.Field(i).SetValue(values[i]);
}

} // namespace

TScriptDebitare::TScriptDebitare(TOVEngineBase& engine)
    : FOVEng(engine), FLibrary(engine.ScriptFunctions().NewLibrary()) {
    for (const auto& [name, test] : ProfileTypeTests)
        FLibrary->Add(QString("function %1(TipProfil: String): Boolean").arg(name), test);
    FLibrary->AddClass<TFereastraUsa>("TFereastraUsa", "TOVWindowDoor")
        .Property("Width: Double", &TFereastraUsa::Width)
        .Property("Height: Double", &TFereastraUsa::Height);
    // Gives FScriptEng an object from the start, because ScriptVar and ScriptEng dereference it
    // even before the first Execute.
    Load({});
}

void TScriptDebitare::Load(const QString& script) {
    // Remembered before compiling, so a text that fails is not compiled again at each Execute,
    // which answers with the stored FCompileError instead.
    FOldScrip = script;
    FErrorLog = {};
    FCompileError = {};
    FScriptEng = FOVEng.ScriptFunctions().NewScript(FLibrary);
    // The names must be declared before Compile, so that the script's text can refer to them.
    FScriptEng->DeclareVariable("Window", "TFereastraUsa");
    FScriptEng->DeclareVariable("cdsProfile", "TZDClientDataSet");
    FScriptEng->DeclareVariable("cdsCut", "TZDClientDataSet");
    for (int number = 1; number <= FreeQueryCount; ++number)
        FScriptEng->DeclareVariable(FreeQueryVariable(number), "TQuery");
    DeclareVariables(*FScriptEng, {{"WarningMsg", {}}, {"ErrorMsg", {}}});
    try {
        FScriptEng->Compile(FOVEng.ScriptFunctions().Translated(script).Text());
    } catch (const EScriptError& error) {
        FCompileError = TScriptMessages::Of(error);
    }
}

TScriptMessages TScriptDebitare::Execute(const QString& text, TFereastraUsa* window,
                                         TZDClientDataSet* cdsProfile, TZDClientDataSet* cdsCut) {
    if (text != FOldScrip)
        Load(text);
    if (!FScriptEng->IsCompiled())
        return FCompileError;

    // Holds the script for the whole run, even if something that it calls loads another text and
    // replaces FScriptEng.
    const std::shared_ptr<TScript> script = FScriptEng;
    // The number is that of the last row but the values come from the current one, so the caller
    // must stand on the last row.
    const int recNo = cdsCut->RowCount();
    QVariantList written;
    for (int i = 0; i < cdsCut->FieldCount(); ++i)
        written.append(cdsCut->Field(i).Value());
    try {
        const TScriptLoan loan(*script);
        SetVariables(*script, {{"OVEngine", "1"},
                               {"Window", script->Lend(window, "TFereastraUsa")},
                               {"cdsProfile", script->Lend(cdsProfile)},
                               {"cdsCut", script->Lend(cdsCut)},
                               {"WarningMsg", QString()},
                               {"ErrorMsg", QString()}});
        // Globals outlive a run, so these are set each time: without a design database, 0 replaces
        // a query that an earlier run was lent.
        for (int number = 1; number <= FreeQueryCount; ++number)
            script->SetVariable(FreeQueryVariable(number),
                                FOVEng.DesignDatabase.IsSet()
                                    ? script->Lend(&FOVEng.DesignDatabase().UniQueryFR(number))
                                    : 0);
        script->Run();
        return {TextOfVariable(*script, "ErrorMsg"), {}, {}, TextOfVariable(*script, "WarningMsg")};
    } catch (const Exception& error) {
        PutBack(*cdsCut, recNo, written);
        // Other exceptions are not logged and appear only in the answer.
        if (const auto* ofScript = dynamic_cast<const EScriptError*>(&error))
            FErrorLog.Add(FOVEng, "Debitare_Script", *ofScript);
        return {CuttingErrorPrefix + error.Message(), {}, {}, {}};
    }
}
