#pragma once

#include "platform/data/row_view.h"

#include <functional>

class TFieldDefs;

using TRowTest = std::function<bool(const TRowView&)>;

/// Makes a test for stored rows of this layout out of a filter text; raises EDatabaseError for one
/// that makes no sense for them. The test may be called as long as the layout lives.
///
/// Texts are compared exactly. A null text counts as an empty one. Other nulls equal nothing but
/// NULL and '', and are neither less nor greater than anything.
TRowTest MakeFilter(const QString& text, const TFieldDefs& fields, const TRowLayout& layout);
