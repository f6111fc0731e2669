#pragma once

#include "engine/model/fwd.h"

#include <QString>

#include <functional>
#include <memory>

/// Reads an order file below "FormePredef\" without checking it (DeschideFormePref); null when it
/// can't.
using TDeschideFormaPredef = std::function<std::unique_ptr<TComandaCFU>(const QString& file)>;

/// The order that holds a predefined shape; null when there is none. The engine keeps those that
/// were asked for, and lets the oldest go when memory runs short.
std::shared_ptr<TComandaCFU> GetCFUFormePredef(const TOVEngineBase& engine, const QString& shape,
                                               const TDeschideFormaPredef& open);
