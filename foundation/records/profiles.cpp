/*
 * Translates a catalogue's mark into a way of adjusting lengths; letter case counts, so "b" goes
 * to the optimiser.
 */
#include "foundation/records/profiles.h"

TTipAjustareConsum MarcajXBInValoare(const QString& mark) {
    if (mark.isEmpty())
        return TTipAjustareConsum::tacNu;
    return mark == "B" ? TTipAjustareConsum::tacRotunjesteInSusLaBara
                       : TTipAjustareConsum::tacOptiPtConsum;
}
