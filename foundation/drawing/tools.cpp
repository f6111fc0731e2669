/*
 * Turns stored colour numbers and Qt fonts into the values that the drawing tools keep.
 */
#include "foundation/drawing/tools.h"

namespace {

constexpr quint32 SystemColour = 0xFF000000;
constexpr quint32 WindowText = SystemColour | 8;

// The low byte is red: 0x00FF8000 gives red 0, green 128 and blue 255.
QColor FromStored(TColor colour) {
    const auto bits = quint32(colour);
    if ((bits & SystemColour) == SystemColour)
        return bits == WindowText ? Qt::black : Qt::white;
    return QColor(bits & 0xFF, bits >> 8 & 0xFF, bits >> 16 & 0xFF);
}

} // namespace

TCuloareDesen::TCuloareDesen(TColor colour) : QColor(FromStored(colour)) {}

void TVCLBrushEml::SetColor(const TCuloareDesen& colour) {
    FColor = colour;
    if (FStyle == bsClear)
        FStyle = bsSolid;
}

void TVCLFontEml::Assign(const QFont& font) {
    FName = font.family();
    // A font sized in pixels has no point size, so 16 pixels become 12 points at 96 per inch.
    FSize = font.pointSize() > 0 ? font.pointSize() : qRound(font.pixelSize() * 72 / 96.0);
    FStyle = {};
    FStyle.setFlag(fsBold, font.bold());
    FStyle.setFlag(fsItalic, font.italic());
    FStyle.setFlag(fsUnderline, font.underline());
    FStyle.setFlag(fsStrikeOut, font.strikeOut());
}
