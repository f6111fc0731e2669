#pragma once

#include "engine/model/fwd.h"
#include "engine/records/accessory.h"

// What an accessory's script is told, and whether what it answered still holds.

/// The entry's own parameters, then those that follow from it and from what it is mounted on.
QList<TOVNameValuePair> AccessoryScriptParameters(TAccesorii& accessories, int index,
                                                  bool paramsInit);
const QStringList& ComputedAccessoryParameterNames();

/// Keeps those of the parameters whose change asks for a new run.
void RememberScriptInputs(TAccScriptCache& cache, const QList<TOVNameValuePair>& parameters);

bool IsScriptCacheStale(const TOVEngineBase& engine, const TAccScriptCache& cache,
                        TTipScriptAcc kind, const QDateTime& dataModifScript,
                        const QList<TOVNameValuePair>& parameters);
