#pragma once

#include "engine/model/shape.h"

// Where the lines of a division meet the outline that they divide.

/// Gives each line the equation that its distance and angle from the selected side stand for.
void PlaceLinesOnSelectedSide(const TFormaNereg& shape, TDimImpartLat& lines);

/// Parallel lines are put in order, away from the start of the shape's first side.
void OrderParallelLines(const TFormaNereg& shape, TDimImpartLat& lines);

/// The ends of a line's axis from its equation; `first` decides which of them is end 1.
bool FindAxisEnds(TImpartLat& line, TLatura& first);
/// The same for the part of a grouped line that crosses this outline.
bool FindAxisEnds(TImpartLat& line, TLatura& first, const TImpartLat& group);

/// Turns lines round so that each has those after it on its left. False when they cross.
bool OrientLines(TDimImpartLat& lines);

/// Unghi1 and Unghi2: clockwise from each side's direction to the line.
void MeasureEndAngles(TImpartLat& line);

/// The ends of both faces at a level; at cp0, of the outermost faces on the outline itself.
bool FindFaceEnds(TImpartLat& line, TFormaNereg& shape, TTipCotaProfil level);
/// Whether a face has no room in the light: its ends have passed each other, or it lies within a
/// bar that runs along with the mullion, while the other face lies beside that bar. The ends at
/// cpTotal are known.
bool AFaceHasNoRoom(const TImpartLat& line);
/// At all levels, and those of the axis at cpTotal.
bool FindAllEnds(TImpartLat& line, TFormaNereg& shape);
