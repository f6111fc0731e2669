#pragma once

#include <locale.h>

/// As long as it lives, the C library and what is written in C print and read numbers with a
/// decimal point in this thread, whatever the region. Qt does so on its own.
class TDecimalPoint {
public:
    TDecimalPoint();
    ~TDecimalPoint();
    TDecimalPoint(const TDecimalPoint&) = delete;
    TDecimalPoint& operator=(const TDecimalPoint&) = delete;

private:
    locale_t FOwn, FBefore;
};
