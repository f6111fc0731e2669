#pragma once

#include "engine/core/variables.h"
#include "engine/rules/script-library/script_functions.h"
#include "engine/testing/model_engine.h"
#include "foundation/cache/folder_cache.h"
#include "platform/testing/print.h"

/// A TModelEngine that script hosts can be made on. It writes numbers with a comma, so that a
/// conversion which should ignore the locale, and doesn't, shows.
class TScriptEngine : public TModelEngine {
public:
    TScriptEngine() {
        VarOV().AFormatSettings = QLocale(QLocale::Romanian);
        ScriptFunctions.Set(&FFunctions);
    }

    void WriteFile(const QString& name, const QString& text) {
        DateCache().SaveFile(name, text.toUtf8());
    }

private:
    TFunctions FFunctions{*this};
};
