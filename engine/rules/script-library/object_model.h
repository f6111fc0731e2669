#pragma once

class TScriptLibrary;

/// The classes through which scripts see tables, orders, windows and their parts.
void AddModelClasses(TScriptLibrary& library);
/// TFuncScriptVal, the class of `Val`.
void AddScriptValuesClass(TScriptLibrary& library);
