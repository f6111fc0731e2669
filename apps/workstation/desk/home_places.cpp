/*
 * Turns the desk's size and the set of open windows into one rectangle for each window. PartOf
 * assigns a window to a part of the desk, parts with an open window get a share, and Divide makes
 * pixel spans of the shares. Windows of the same part get the same rectangle.
 */
#include "apps/workstation/desk/home_places.h"

namespace {

constexpr int WideDesk = 1600; // pixels
constexpr int Gap = 4;

enum TPart { UpperLeft, MiddleLeft, LowerLeft, Pages, Lists, PartCount };

TPart PartOf(TDeskWindow window, bool isWide) {
    switch (window) {
    case TDeskWindow::Imagine1:
        return UpperLeft;
    case TDeskWindow::Imagine2:
    case TDeskWindow::WndCode:
        return MiddleLeft;
    case TDeskWindow::Text:
        return LowerLeft;
    case TDeskWindow::Document:
    case TDeskWindow::ModifText20:
        return isWide ? Pages : Lists;
    default:
        return Lists;
    }
}

struct TSpan {
    int Begin = 0;
    int Length = 0;
};

/// Divides a length by shares, with a gap around each. A share of 0 gets nothing.
std::array<TSpan, 3> Divide(int length, const std::array<int, 3>& shares) {
    // The 1 avoids a division by zero when nothing is open.
    const int whole = std::max(shares[0] + shares[1] + shares[2], 1);
    std::array<TSpan, 3> spans;
    int before = 0;
    for (size_t i = 0; i < shares.size(); ++i) {
        // Both ends come from the running sum, so rounding doesn't add up. A length of 1000 with
        // shares 1, 0, 1 gives 4 to 498 and 502 to 996.
        const int begin = Gap + (length - Gap) * before / whole;
        before += shares[i];
        spans[i] = {begin, (length - Gap) * before / whole - begin};
    }
    return spans;
}

} // namespace

std::array<QRect, DeskWindowCount> HomePlaces(const QSize& desk,
                                              const std::array<bool, DeskWindowCount>& isOpen) {
    const bool isWide = desk.width() >= WideDesk;
    std::array<bool, PartCount> has{};
    for (size_t i = 0; i < isOpen.size(); ++i)
        has[PartOf(TDeskWindow(i), isWide)] |= isOpen[i];
    // The pages part is never set on a narrow desk.
    const bool hasLeft = has[UpperLeft] || has[MiddleLeft] || has[LowerLeft];
    const auto columns =
        Divide(desk.width(), {hasLeft * (isWide ? 18 : 17), has[Pages] * 34, has[Lists] * 48});
    const auto rows = Divide(desk.height(), {has[UpperLeft], has[MiddleLeft], has[LowerLeft]});

    std::array<QRect, DeskWindowCount> places;
    for (size_t i = 0; i < places.size(); ++i) {
        const TPart part = PartOf(TDeskWindow(i), isWide);
        // The three left parts share column 0; Pages gives 3 - 2 = 1 and Lists 4 - 2 = 2.
        const TSpan column = columns[part < Pages ? 0 : part - LowerLeft];
        const TSpan row = part < Pages ? rows[part] : TSpan{Gap, desk.height() - 2 * Gap};
        places[i] = {column.Begin, row.Begin, column.Length, row.Length};
    }
    return places;
}
