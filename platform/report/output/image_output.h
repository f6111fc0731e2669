#pragma once

#include "platform/report/views/prepared_page.h"

enum class TImageFormat { Png, Jpeg, Emf };

struct TImageOptions {
    TImageFormat Format = TImageFormat::Png;
    int Resolution = 96;
    bool Separate = true; ///< a file for each page; else one, with the pages one under the other
    bool Crop = false;    ///< to the views' boxes; a picture without views stays whole
    bool Monochrome = false;
    int CompressionLevel = 7; ///< of PNG, from 0 to 9
    int Quality = 90;         ///< of JPEG, up to 100
};

/// No picture is wider or higher than so many pixels.
constexpr int LargestImageSide = 30'000;

/// The files' contents. Raises when a picture would be larger than that, or than the memory.
QList<QByteArray> ExportImages(const TPreparedPages& pages, const TImageOptions& options = {});
