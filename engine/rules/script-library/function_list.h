/*
 * Lets a script function be registered and documented in one step, from a single Pascal
 * declaration, so that library and help can't name it differently.
 */
#pragma once

#include "engine/rules/script-library/script_functions.h"

QString DescriptionOfScriptFunction(const QString& name);

/// Enters the "OV_" functions into a library and into its help.
struct TFunctionList {
    TScriptLibrary& Library;
    std::vector<TScriptFunctionHelp>& Help;

    template <class F>
    void Add(const char* category, const QString& head, F function) {
        Library.Add(head, function);
        // Drops the keyword, then cuts at '(' or ':', so "function OV_Pi: Double" gives "OV_Pi".
        const QString name = head.section(' ', 1).section('(', 0, 0).section(':', 0, 0);
        Help.push_back({head, category, DescriptionOfScriptFunction(name)});
    }
};

inline constexpr char EngineCategory[] = "Orvanta";

void AddValueFunctions(TFunctionList& list);
void AddTableFunctions(TFunctionList& list, TOVEngineBase& engine, TFunctions& functions);
