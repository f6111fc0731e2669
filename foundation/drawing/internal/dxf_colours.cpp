/*
 * Converts colour numbers to QColor by formula and finds the number nearest to a colour by
 * searching that same formula, so a change to the palette reaches both directions.
 */
#include "foundation/drawing/internal/dxf_colours.h"

QColor ColourOfNumber(int number) {
    // The zero only keeps the place of 7, which returns before the lookup.
    static constexpr QRgb First[] = {0xFF0000, 0xFFFF00, 0x00FF00, 0x00FFFF, 0x0000FF,
                                     0xFF00FF, 0,        0x808080, 0xC0C0C0};
    static constexpr int Greys[] = {51, 80, 105, 130, 190, 255};
    // Indexed by half the last digit: 34 gets hue (3 - 1) * 15 = 30, full saturation and Values[2]
    // = 127.
    static constexpr int Values[] = {255, 165, 127, 76, 38};
    if (number < 1 || number > 255 || number == 7)
        return {};
    if (number < 10)
        return QColor(First[number - 1]);
    if (number >= 250) {
        const int grey = Greys[number - 250];
        return QColor(grey, grey, grey);
    }
    // 24 hues, each in five shades, each of them once full and once pale.
    return QColor::fromHsv((number / 10 - 1) * 15, number % 2 == 0 ? 255 : 128,
                           Values[number % 10 / 2]);
}

int NumberOfColour(const QColor& colour) {
    if (!colour.isValid())
        return 0;
    const auto difference = [&](const QColor& other) {
        const int red = colour.red() - other.red(), green = colour.green() - other.green(),
                  blue = colour.blue() - other.blue();
        return red * red + green * green + blue * blue;
    };
    // The comparison is strict, so of equally near colours the lowest number wins.
    int best = 1;
    for (int number = 2; number <= 255; ++number)
        if (number != 7 && difference(ColourOfNumber(number)) < difference(ColourOfNumber(best)))
            best = number;
    return best;
}
