#include "platform/base/decimal_point.h"

TDecimalPoint::TDecimalPoint()
    : FOwn(newlocale(LC_NUMERIC_MASK, "C", duplocale(uselocale(nullptr)))),
      FBefore(uselocale(FOwn)) {}

TDecimalPoint::~TDecimalPoint() {
    uselocale(FBefore);
    freelocale(FOwn);
}
