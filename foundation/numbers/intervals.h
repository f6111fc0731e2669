#pragma once

/// min <= value <= max. Two zeros are no limit.
bool ValoareInInterval(double value, double min, double max);

/// Both values, each in its own interval.
bool ValoriInIntervale(double x, double minX, double maxX, double y, double minY, double maxY);
