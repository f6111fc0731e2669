/*
 * Looks a function up by name in a fixed table, checks the number of arguments against the table
 * row and runs the row's calculation. Arguments are cleaned of rounding noise before the
 * calculation sees them, so the comparisons in the table can use plain == and <. A NaN argument
 * makes the result NaN, except in the two branches of IF.
 */
#include "foundation/formulas/internal/functions.h"

#include "foundation/numbers/rounding.h"

#include <cmath>
#include <limits>

namespace {

/// Without the noise of earlier calculations.
double Clean(double value) {
    return RotunjesteLaCifra(value, -10);
}

double AwayFromZero(double value) {
    return value < 0 ? std::floor(value) : std::ceil(value);
}

// Shifts the wanted digit to the units, rounds there and shifts back. The product needs cleaning
// of its own: 1.005 * 100 comes out just below 100.5 and would round to 100 instead of 101.
// Negative decimals work on tens and hundreds: 1250 with -2 becomes 12.5, is cut to 12 and returns
// as 1200.
double AtDecimals(double value, double decimals, double (*round)(double)) {
    const double scale = std::pow(10.0, std::trunc(decimals));
    return round(Clean(value * scale)) / scale;
}

struct TFunction {
    QLatin1String Name;
    size_t MinArguments;
    size_t MaxArguments;
    double (*Calculate)(double a, double b, double c); ///< arguments left out are 0
};

constexpr TFunction functions[] = {
    {QLatin1String("IF"), 3, 3, [](double a, double b, double c) { return a != 0 ? b : c; }},
    {QLatin1String("ZERO"), 1, 1, [](double a, double, double) { return double(a == 0); }},
    {QLatin1String("NOTZERO"), 1, 1, [](double a, double, double) { return double(a != 0); }},
    {QLatin1String("EQUAL"), 2, 2, [](double a, double b, double) { return double(a == b); }},
    {QLatin1String("INEQUAL"), 2, 2, [](double a, double b, double) { return double(a != b); }},
    {QLatin1String("LESS"), 2, 2, [](double a, double b, double) { return double(a < b); }},
    {QLatin1String("GREATER"), 2, 2, [](double a, double b, double) { return double(a > b); }},
    {QLatin1String("LESSOREQUAL"), 2, 2, [](double a, double b, double) { return double(a <= b); }},
    {QLatin1String("GREATEROREQUAL"), 2, 2,
     [](double a, double b, double) { return double(a >= b); }},
    {QLatin1String("INT"), 1, 1, [](double a, double, double) { return std::trunc(a); }},
    {QLatin1String("FRAC"), 1, 1, [](double a, double, double) { return a - std::trunc(a); }},
    {QLatin1String("ABS"), 1, 1, [](double a, double, double) { return std::abs(a); }},
    {QLatin1String("ROUND"), 1, 2,
     [](double a, double b, double) { return AtDecimals(a, b, std::round); }},
    {QLatin1String("ROUNDUP"), 1, 2,
     [](double a, double b, double) { return AtDecimals(a, b, AwayFromZero); }},
    {QLatin1String("ROUNDDOWN"), 1, 2,
     [](double a, double b, double) { return AtDecimals(a, b, std::trunc); }},
};

} // namespace

std::optional<double> CallFunction(const QString& name, const std::vector<double>& arguments) {
    const auto function = std::find_if(std::begin(functions), std::end(functions),
                                       [&](const TFunction& f) { return f.Name == name; });
    // Has to come before the copy below, because the largest MaxArguments in the table, 3, is also
    // the size of the values array.
    if (function == std::end(functions) || arguments.size() < function->MinArguments ||
        arguments.size() > function->MaxArguments)
        return std::nullopt;

    double values[3] = {};
    std::transform(arguments.begin(), arguments.end(), values, Clean);
    // IF checks its condition alone for NaN, so IF(ZERO(0), 7, 1/0) is still 7. A NaN in the
    // chosen branch comes out as the result.
    const size_t needed = name == "IF" ? 1 : arguments.size();
    if (std::any_of(values, values + needed, [](double value) { return std::isnan(value); }))
        return std::numeric_limits<double>::quiet_NaN();
    return function->Calculate(values[0], values[1], values[2]);
}
