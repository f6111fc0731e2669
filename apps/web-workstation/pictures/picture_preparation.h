#pragma once

#include "foundation/records/border.h"

#include <QByteArray>
#include <QSize>

/// Turns a stored picture into what browsers show: a JPEG on white with margins around it. Without
/// a height the margins are percentages of the picture's width, else 5 pixels on each side of the
/// proportions asked for. Metafiles are drawn at that size, other pictures keep their own.
///
/// What is no picture comes back as it is; a damaged one as nothing.
QByteArray PregatesteImagineJPEG(const QByteArray& picture, const QSize& pixels,
                                 const TOVBorder& border = {});
