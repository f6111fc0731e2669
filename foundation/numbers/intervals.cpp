/*
 * Range checks with both ends included, in which a pair of zeros switches the check off.
 */
#include "foundation/numbers/intervals.h"

bool ValoareInInterval(double value, double min, double max) {
    return (min == 0 && max == 0) || (min <= value && value <= max);
}

bool ValoriInIntervale(double x, double minX, double maxX, double y, double minY, double maxY) {
    return ValoareInInterval(x, minX, maxX) && ValoareInInterval(y, minY, maxY);
}
