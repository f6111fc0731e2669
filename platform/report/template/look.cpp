/*
 * Converts stored colours and font heights for drawing.
 */
#include "platform/report/template/look.h"

#include <algorithm>
#include <cmath>

QColor ReportColour(int stored) {
    // The system's colours by their number, as on a desktop that nobody has changed.
    static constexpr QRgb SystemColours[] = {
        0xC8C8C8, 0x000000, 0x99B4D1, 0xBFCDDB, 0xF0F0F0, 0xFFFFFF, 0x646464, 0x000000,
        0x000000, 0x000000, 0xB4B4B4, 0xF4F7FC, 0xABABAB, 0x0078D7, 0xFFFFFF, 0xF0F0F0,
        0xA0A0A0, 0x6D6D6D, 0x000000, 0x000000, 0xFFFFFF, 0x696969, 0xE3E3E3, 0x000000,
        0xFFFFE1, 0x000000, 0x0066CC, 0xB9D1EA, 0xD7E4F2, 0x0078D7, 0xF0F0F0};
    // This comes first because the value is positive and would otherwise turn out white.
    if (stored == NoReportColour)
        return {};
    // Red is the lowest byte: 255 is pure red.
    if (stored >= 0)
        return QColor(stored & 0xFF, (stored >> 8) & 0xFF, (stored >> 16) & 0xFF);
    // The system's colours are negative as an int; numbers beyond the table give black.
    const size_t number = size_t(stored & 0xFF);
    return QColor(number < std::size(SystemColours) ? SystemColours[number] : 0);
}

double TReportFont::Em() const {
    constexpr double EmPerLine = 0.87;
    return Height == 0 ? 13 : std::clamp(Height < 0 ? -Height : Height * EmPerLine, 1.0, 2000.0);
}

int TReportFont::Size() const {
    return qRound(Em() * 72 / 96);
}

void TReportFont::SetSize(int points) {
    // 10 points are stored as -13, and Size turns 9.75 back into 10.
    Height = -std::round(points * 96.0 / 72);
}
