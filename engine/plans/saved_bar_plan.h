#pragma once

#include "engine/plans/bar_plan.h"

class TOVXMLNode;

/// Reads a plan that a cutting station saved. It is XML or of the older binary form; of anything
/// else nothing is read. Raises EFormatError or EConvertError for a damaged one.
TArrayOfTListaProfile CitesteOptimizareProfile(const QByteArray& content);

/// Older plans have no node of their own for the machine, but a few of its settings among those of
/// the profile. Either node may be missing.
TSetariCNC CitesteSetariCNCDinXML(const TOVXMLNode* setari, const TOVXMLNode* setariCNC);
