#pragma once

#include <QString>

class TOVEngineBase;

/// Where the catalogue draws a steel or another article in a profile: "DXF(…)", or nothing.
QString DrawingFunctionOnProfile(const TOVEngineBase& engine, const QString& profileCode,
                                 const QString& articleCode);
