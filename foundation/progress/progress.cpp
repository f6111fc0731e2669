/*
 * Sets range, step and position before showing, so the display never appears with old values.
 */
#include "foundation/progress/progress.h"

void TGenericProgressBar::SetAndShowPB(int minimum, int maximum, int step, int position) {
    FMin = minimum;
    FMax = maximum;
    FStep = step;
    FPosition = position;
    ShowPB();
}
