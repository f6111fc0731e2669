#pragma once

#include <QColor>

/// Colour number 1 to 255 of CAD programs; invalid for the layer's own and for 7, which is black on
/// paper and white on a dark screen.
QColor ColourOfNumber(int number);

/// The number of the most similar colour; 0 for an invalid one.
int NumberOfColour(const QColor& colour);
