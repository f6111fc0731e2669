/*
 * Finds a price's variable by name, and its value through the same search.
 */
#include "engine/records/prices.h"

#include <ranges>

const TVariabila* FindVariable(const TArrayOfTVariabila& variables, const QString& name) {
    // Going backwards lets a later line override an earlier one of the same name.
    for (const TVariabila& variable : variables | std::views::reverse) {
        if (variable.EsteVariabila && variable.Den.compare(name, Qt::CaseInsensitive) == 0)
            return &variable;
    }
    return nullptr;
}

double ValoareVariabila(const TArrayOfTVariabila& variables, const QString& name) {
    const TVariabila* variable = FindVariable(variables, name);
    return variable ? variable->Val : 0;
}
