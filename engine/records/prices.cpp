#include "engine/records/prices.h"

#include <ranges>

double ValoareVariabila(const TArrayOfTVariabila& variables, const QString& name) {
    for (const TVariabila& variable : variables | std::views::reverse) {
        if (variable.EsteVariabila && variable.Den.compare(name, Qt::CaseInsensitive) == 0)
            return variable.Val;
    }
    return 0;
}
