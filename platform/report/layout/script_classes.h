#pragma once

#include <functional>

class TReportClasses;
class TReportRun;
class TScriptLibrary;

using TCurrentRun = std::function<TReportRun&()>;

/// Gives scripts the report's classes with their properties, its engine, its variables and its
/// aggregates. They work on the run that is current when they are called.
void AddReportScriptClasses(TScriptLibrary& library, const TReportClasses& classes,
                            const TCurrentRun& run);

// Its two halves.
void AddComponentClasses(TScriptLibrary& library, const TReportClasses& classes,
                         const TCurrentRun& run);
void AddReportRoutines(TScriptLibrary& library, const TCurrentRun& run);
