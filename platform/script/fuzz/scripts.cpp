// Compiles scripts and runs them. The scripts of ../tests/scripts make a good start.

#include "platform/data/client_dataset.h"
#include "platform/script/library.h"
#include "platform/script/script_strings.h"

namespace {

std::shared_ptr<const TScriptLibrary> FuzzLibrary() {
    auto library = std::make_shared<TScriptLibrary>();
    library->Add("procedure Print(S: String)", [](const QString&) {});
    library->Class<TScriptStrings>("TStrings")
        .Method("procedure LoadFromFile(FileName: String)", [](TScriptCall&) {})
        .Method("procedure SaveToFile(FileName: String)", [](TScriptCall&) {});
    library->AddClass<TClientDataSet, TDataSet>("TTable", "TDataSet")
        .Method("constructor Create", [] { return std::make_unique<TClientDataSet>(); })
        .Method("procedure CreateDataSet", &TClientDataSet::CreateDataSet);
    return library;
}

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const auto library = FuzzLibrary();
    const QString text = QString::fromUtf8(reinterpret_cast<const char*>(data), qsizetype(size));
    TScriptRuntime runtime;
    runtime.Limits.Steps = 100'000;
    runtime.Limits.Size = 100'000;
    TScript script(library, runtime);
    script.OnUnit = [&](const QString&) { return text; };
    script.OnValue = [](const QString& name) { return name; };
    // Scripts declare them again, as something else.
    for (const char* name : {"Count", "List", "s"})
        script.DeclareVariable(name, "TStringList");
    try {
        script.Compile(text);
        script.Run();
    } catch (const EScriptError&) {
    }
    return 0;
}
