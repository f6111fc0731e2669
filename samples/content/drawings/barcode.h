#pragma once

#include <QString>

#include <vector>

namespace sample {

/// A text as a barcode of type 128: which of its equally wide stripes are black.
std::vector<bool> BarcodeStripes(const QString& text);

} // namespace sample
