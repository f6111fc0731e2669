/*
 * Draws a random window and derives its parts from the geometry. DesignWindow picks a layout, cuts
 * the opening inside the outer frame into fields and mullions, and then numbers glass units and
 * sashes. SashOf and GlassOf compute rectangles from a field's opening and tell a fixed field by
 * its sash number 0, so they need the numbering done. PiecesOf turns those rectangles into cut
 * lengths, and GlassSize into an order size.
 */
#include "samples/plant/windows/window.h"

#include <cmath>

namespace sample {

namespace {

constexpr int Overlap = 8;        ///< of a sash over its frame
constexpr int WeldingLoss = 6;    ///< two ends melt
constexpr int GlassInProfile = 9; ///< on each side, behind the bead

/// A way to divide a window. Columns from left to right: "F" fixed, "B" turns, "O" tilts and turns,
/// "b" and "o" with hinges on the left.
struct TLayout {
    TWindowKind Kind;
    const char* Columns;
    char TopLight; ///< a row above the columns: "F" fixed, "R" tilts, blank for none
    int MinWidth, MaxWidth, MinHeight, MaxHeight;
};

// The limits are multiples of 10, so the rounding in DesignWindow can't leave them. Adding or
// moving a row changes what a given seed produces.
constexpr TLayout Layouts[] = {
    {TWindowKind::Fereastra, "o", ' ', 500, 900, 600, 1400},
    {TWindowKind::Fereastra, "O", ' ', 500, 900, 600, 1400},
    {TWindowKind::Fereastra, "F", ' ', 400, 1800, 400, 1600},
    {TWindowKind::Fereastra, "bO", ' ', 1100, 1700, 1000, 1500},
    {TWindowKind::Fereastra, "oB", ' ', 1100, 1700, 1000, 1500},
    {TWindowKind::Fereastra, "FO", ' ', 1100, 1900, 1000, 1500},
    {TWindowKind::Fereastra, "bFO", ' ', 1900, 2700, 1200, 1600},
    {TWindowKind::Fereastra, "oF", 'F', 1100, 1700, 1700, 2100},
    {TWindowKind::Fereastra, "bO", 'R', 1100, 1700, 1700, 2100},
    {TWindowKind::UsaBalcon, "O", ' ', 750, 950, 2050, 2300},
    {TWindowKind::UsaBalcon, "Fo", ' ', 1400, 1900, 2050, 2300},
    {TWindowKind::Usa, "b", ' ', 900, 1050, 2050, 2200},
    {TWindowKind::Usa, "BF", ' ', 1300, 1600, 2050, 2200},
};

int RoundTo(int value, int step) {
    return (value + step / 2) / step * step;
}

// "B" and "b", like "O" and "o", differ in the hinge side alone. "F" matches no branch and keeps
// the default Fix. The numbers stay 0 until DesignWindow gives them.
TField FieldOf(const QRectF& opening, char code) {
    TField field;
    field.Opening = opening;
    field.HingesLeft = code == 'b' || code == 'o';
    if (code == 'b' || code == 'B')
        field.Kind = TOpeningKind::Batant;
    else if (code == 'o' || code == 'O')
        field.Kind = TOpeningKind::Oscilobatant;
    else if (code == 'R')
        field.Kind = TOpeningKind::Rabatant;
    return field;
}

/// Cuts off the row of the upper light.
void DivideTop(TWindowDesign& window, QRectF& opening, char topLight) {
    // A quarter of the height, in whole millimetres: of 1960 the light gets 490, and with a
    // mullion of 80 the columns keep 1390.
    const double height = std::round(opening.height() * 0.25);
    const double mullion = window.Profiles().Bandou.Width;
    window.Fields.push_back(
        FieldOf({opening.left(), opening.top(), opening.width(), height}, topLight));
    window.Mullions.push_back(
        {{opening.left(), opening.top() + height, opening.width(), mullion}, false});
    // setTop leaves the lower edge in place, so the caller's opening shrinks to what DivideColumns
    // may use.
    opening.setTop(opening.top() + height + mullion);
}

void DivideColumns(TWindowDesign& window, const QRectF& opening, const QByteArray& columns) {
    const double mullion = window.Profiles().Bandou.Width;
    const double width = std::floor((opening.width() - mullion * double(columns.size() - 1)) /
                                    double(columns.size()));
    double x = opening.left();
    for (const char code : columns) {
        // After an upper light Fields is already filled at the first column, so it is x that keeps
        // a mullion from standing at the left edge.
        if (!window.Fields.empty() && x > opening.left()) {
            window.Mullions.push_back({{x, opening.top(), mullion, opening.height()}, true});
            x += mullion;
        }
        // Before the last column a mullion and another column still have to fit, so this holds for
        // the last one alone. It takes what rounding left: 2000 mm with two mullions of 80 are
        // divided into 613, 613 and 614.
        const bool isLast = x + 2 * width > opening.right();
        const double fieldWidth = isLast ? opening.right() - x : width;
        window.Fields.push_back(FieldOf({x, opening.top(), fieldWidth, opening.height()}, code));
        x += fieldWidth;
    }
}

class TPieceList {
public:
    explicit TPieceList(const TWindowDesign& window) : FWindow(window) {}

    // The outline is the outer edge. Areas are plain rectangles that overlap at the corners, and
    // the pieces go clockwise from the top.
    void AddFrame(const QRectF& outline, TProfileKind kind, int nrRama) {
        const double width = Article(kind).Width;
        // Of a door, the outer frame alone ends at a threshold; sashes and beads keep four mitred
        // sides.
        const bool hasThreshold = kind == TProfileKind::Toc && FWindow.Kind == TWindowKind::Usa;
        const double lower = hasThreshold ? Article(TProfileKind::Prag).Width : width;
        const double x = outline.left(), y = outline.top(), w = outline.width(),
                     h = outline.height();
        // Beads get no allowance for welding and are cut to the outline's size, while a frame side
        // of 1400 is cut at 1406.
        const double loss = kind == TProfileKind::Bagheta ? 0 : WeldingLoss;
        Add({kind, nrRama, 0, "Sus", w + loss, 45, 45, {x, y, w, width}});
        // With a threshold the square end is the lower one, where the upright meets it. Going
        // clockwise, that is the right end here and the left end of "St".
        Add({kind,
             nrRama,
             0,
             "Dr",
             h + loss,
             45,
             hasThreshold ? 90 : 45,
             {x + w - width, y, width, h}});
        if (hasThreshold)
            Add({TProfileKind::Prag,
                 nrRama,
                 0,
                 "Jos",
                 w - 2 * width,
                 90,
                 90,
                 {x + width, y + h - lower, w - 2 * width, lower}});
        else
            Add({kind, nrRama, 0, "Jos", w + loss, 45, 45, {x, y + h - width, w, width}});
        Add({kind, nrRama, 0, "St", h + loss, hasThreshold ? 90 : 45, 45, {x, y, width, h}});
    }

    // The piece is cut longer than what is seen, 1212 for 1200 mm, while its Area keeps the seen
    // size.
    void AddMullion(const TMullion& mullion) {
        const QRectF& area = mullion.Area;
        // Its ends reach into the frame.
        const double length = (mullion.IsVertical ? area.height() : area.width()) + 2 * WeldingLoss;
        Add({TProfileKind::Bandou, 0, 0, mullion.IsVertical ? "V" : "O", length, 90, 90, area});
    }

    std::vector<TPiece> Take() { return std::move(FPieces); }

private:
    const TProfileArticle& Article(TProfileKind kind) const {
        return FWindow.Profiles().Article(kind, FWindow.Kind == TWindowKind::Usa);
    }
    void Add(TPiece piece) {
        // Numbers follow the order of adding, so the order of calls in PiecesOf decides them.
        piece.IDUnicProfil = int(FPieces.size()) + 1;
        FPieces.push_back(std::move(piece));
    }

    // Kept by reference, so the window has to outlive the list.
    const TWindowDesign& FWindow;
    std::vector<TPiece> FPieces;
};

} // namespace

int TWindowDesign::SashCount() const {
    return int(std::count_if(Fields.begin(), Fields.end(),
                             [](const TField& field) { return field.NrRama > 0; }));
}

QString TWindowDesign::Description() const {
    const char* const kind = Kind == TWindowKind::Fereastra ? "Fereastră"
                             : Kind == TWindowKind::Usa     ? "Ușă"
                                                            : "Ușă balcon";
    return QString("%1 %2 x %3").arg(kind).arg(Width).arg(Height);
}

QRectF TWindowDesign::SashOf(const TField& field) const {
    if (field.NrRama == 0)
        return {};
    // An opening of 700 x 1300 gives a sash of 716 x 1316.
    return field.Opening.adjusted(-Overlap, -Overlap, Overlap, Overlap);
}

QRectF TWindowDesign::GlassOf(const TField& field) const {
    const TProfileSeries& series = Profiles();
    const double bead = series.Bagheta.Width;
    if (field.NrRama == 0)
        return field.Opening.adjusted(bead, bead, -bead, -bead);
    const double sash = series.Article(TProfileKind::Cercevea, Kind == TWindowKind::Usa).Width;
    // Unlike in a fixed field the bead isn't taken off: it lies within the width of the sash
    // profile. A sash 716 wide with a profile of 78 shows 560 of glass.
    return SashOf(field).adjusted(sash, sash, -sash, -sash);
}

// Rounds what is seen, then adds the 9 mm on both sides: 560 x 1160 becomes 578 x 1178.
QSize GlassSize(const TWindowDesign& window, const TField& field) {
    const QRectF seen = window.GlassOf(field);
    return QSize(qRound(seen.width()), qRound(seen.height())) +
           QSize(2 * GlassInProfile, 2 * GlassInProfile);
}

TWindowDesign DesignWindow(TRandom& random, int series) {
    const TLayout& layout = random.Pick(Layouts);
    TWindowDesign window;
    window.Kind = layout.Kind;
    window.Series = series;
    window.Width = RoundTo(random.Between(layout.MinWidth, layout.MaxWidth), 10);
    window.Height = RoundTo(random.Between(layout.MinHeight, layout.MaxHeight), 10);

    const TProfileSeries& profiles = window.Profiles();
    const double frame = profiles.Toc.Width;
    const double lower = layout.Kind == TWindowKind::Usa ? profiles.Prag.Width : frame;
    QRectF opening(frame, frame, window.Width - 2 * frame, window.Height - frame - lower);
    if (layout.TopLight != ' ')
        DivideTop(window, opening, layout.TopLight);
    DivideColumns(window, opening, layout.Columns);

    int sashes = 0, units = 0;
    // Goes in the order of Fields, so an upper light comes first. "bFO" gets units 1, 2, 3 and
    // sashes 1, 0, 2.
    for (TField& field : window.Fields) {
        field.NrTermopan = ++units;
        if (field.Kind != TOpeningKind::Fix)
            field.NrRama = ++sashes;
    }
    return window;
}

// An "oF" window with a fixed upper light has 4 frame pieces, 2 mullions, 4 sash pieces and 3 x 4
// beads, numbered 1 to 22.
std::vector<TPiece> PiecesOf(const TWindowDesign& window) {
    TPieceList pieces(window);
    pieces.AddFrame({0, 0, double(window.Width), double(window.Height)}, TProfileKind::Toc, 0);
    for (const TMullion& mullion : window.Mullions)
        pieces.AddMullion(mullion);
    for (const TField& field : window.Fields)
        if (field.NrRama > 0)
            pieces.AddFrame(window.SashOf(field), TProfileKind::Cercevea, field.NrRama);
    const double bead = window.Profiles().Bagheta.Width;
    // Growing the glass by the bead gives the bead's outer edge. In a fixed field that is the
    // opening again.
    for (const TField& field : window.Fields)
        pieces.AddFrame(window.GlassOf(field).adjusted(-bead, -bead, bead, bead),
                        TProfileKind::Bagheta, field.NrRama);
    return pieces.Take();
}

} // namespace sample
