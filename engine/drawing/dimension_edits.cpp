/*
 * Looks up a drawing's edits by their kind and holds the font of their boxes.
 */
#include "engine/drawing/dimension_edits.h"

#include <algorithm>

const TEditCota* TListaEditCote::Find(TEditKind kind) const {
    const auto found = std::ranges::find(FItems, kind, &TEditCota::Kind);
    // Points into FItems, so a later Add may invalidate it.
    return found == FItems.end() ? nullptr : &*found;
}

void TListaEditCote::SeteazaFont(const TVCLFontEml& font) {
    FFont = font;
    FFont.SetStyle(fsBold);
}
