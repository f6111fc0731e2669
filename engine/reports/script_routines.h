#pragma once

#include <QString>

#include <functional>

class TOVEngineBase;
class TReport;
class TScriptLibrary;

/// Those "OV_" routines that work on the report whose script calls them: its pictures, its
/// variables, and the accessory whose parameters its dialog asks for.
void AddRoutinesOfEngineReports(TScriptLibrary& library, TOVEngineBase& engine,
                                const std::function<TReport&()>& report);

/// `OV_TableFilter(…)` and its kin become `OV_TableFilterTS(<OVEngine>, …)`, once in each line.
QString WithEngineBoundCalls(const QString& script);
