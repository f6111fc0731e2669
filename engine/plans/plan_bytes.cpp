/*
 * Takes values off the front of a view that shrinks as it is read, and ends with EFormatError when
 * the bytes run short.
 */
#include "engine/plans/plan_bytes.h"

#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/rows/field_value.h"

int TPlanBytes::TakeCount(int leastSize) {
    const auto count = Take<qint32>();
    // Checked before the caller loops: with 10 bytes left and 4 for each thing, 3 is refused.
    if (count < 0 || count > FRest.size() / leastSize)
        RaiseDamaged();
    return count;
}

void TPlanBytes::RaiseDamaged() {
    throw EFormatError(ErrorText("The saved optimisation is damaged"));
}

QByteArrayView TPlanBytes::TakeBytes(qsizetype size) {
    if (size > FRest.size())
        RaiseDamaged();
    return std::exchange(FRest, FRest.sliced(size)).first(size);
}

QDateTime DateOfDayNumber(double days) {
    return days == 0 ? QDateTime() : DayNumberToDateTime(days);
}
