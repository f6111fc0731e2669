/*
 * Holds the one look of the process and applies it to the application. ApplyLook settles the
 * values first, then derives the font and the palette from them; the style reads them later
 * through Look(). Before that call, Look() gives the defaults.
 */
#include "desktop/controls/base/look.h"

#include "desktop/controls/base/internal/look_style.h"
#include "desktop/controls/base/internal/toolkit_texts.h"

#include <QApplication>
#include <QFont>
#include <QPalette>

namespace {

TLook& CurrentLook() {
    static TLook look;
    return look;
}

QPalette PaletteOf(const TLook& look) {
    // The order is window text, button, light, dark, mid, text, bright text, base, window.
    QPalette palette(look.Text, look.Surface, look.Surface, look.Border, look.Line, look.Text,
                     look.Text, look.Surface, look.Window);
    palette.setColor(QPalette::Highlight, look.Accent);
    palette.setColor(QPalette::HighlightedText, look.AccentText);
    palette.setColor(QPalette::AlternateBase, look.Window);
    palette.setColor(QPalette::PlaceholderText, look.MutedText);
    palette.setColor(QPalette::Link, look.Accent);
    palette.setColor(QPalette::ToolTipBase, look.Text);
    palette.setColor(QPalette::ToolTipText, look.Surface);
    // Set for the disabled group alone. darker(115) divides the brightness by 1.15, so 230 becomes
    // 200.
    for (const auto role : {QPalette::WindowText, QPalette::Text, QPalette::ButtonText})
        palette.setColor(QPalette::Disabled, role, look.Border.darker(115));
    palette.setColor(QPalette::Disabled, QPalette::Base, look.Window);
    return palette;
}

} // namespace

const TLook& Look() {
    return CurrentLook();
}

void ApplyLook(QApplication& application, TTargets targets) {
    TLook& look = CurrentLook();
    // Starts from the defaults, so nothing remains of an earlier call for other targets.
    look = {};
    if (targets == TTargets::ShopFloor) {
        look.TextSize = 12;
        look.ControlHeight = 44;
        look.CellPadding = 9;
    }
    QFont font = application.font();
    font.setFamilies({"Segoe UI", "Noto Sans", "Liberation Sans", "DejaVu Sans"});
    font.setPointSize(look.TextSize);
    application.setFont(font);
    application.setPalette(PaletteOf(look));
    // The application takes ownership of the style; the translator below belongs to it as a child.
    application.setStyle(new TLookStyle);
    application.installTranslator(new TToolkitTexts(&application));
}
