/*
 * Paints two kinds of bars for reports, scaled down where the view is too narrow: one with the
 * joints along its two sides, and one divided into pieces with the waste between them. For both,
 * GetData takes the row's values, CalcHeight picks the scale and answers the height, and
 * DrawContent paints with that scale, so the three have to run in this order. Lengths stay in
 * millimetres of the bar until the last step turns them into pixels. Angles are degrees against
 * the bar's length, 90 being a straight cut.
 */
#include "engine/core/engine_base.h"
#include "engine/core/report_definitions.h"
#include "engine/functions/tables.h"
#include "engine/records/profile.h"
#include "engine/reports/objects/engine_view.h"
#include "engine/reports/tables/rows.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/geometry/points.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"
#include "platform/report/views/text/text_layout.h"

#include <QtMath>

namespace {

constexpr double RoomForBarLabels = 20;

// The remainder lies between −90 and 90, so angles just below 180 count as well: 179.95 gives
// −0.05, which is flat within 0.1.
bool IsFlatAngle(double degrees, double tolerance) {
    return std::abs(std::remainder(degrees, 180)) <= tolerance;
}

/// How far a cut at that angle runs along a bar of that height.
double RunOfCut(double height, double degrees) {
    // At 45° a height of 100 runs 100, at 90° about 0 and at 135° −100: past 90° the sign turns. A
    // flat cut would divide by a tangent of about 0, and gets 0 instead.
    return IsFlatAngle(degrees, 0.1) ? 0 : height / std::tan(qDegreesToRadians(degrees));
}

/// The preferred one, or that at which a bar just fits the width.
double ScaleOfBar(double length, double width, double preferred) {
    // 6000 mm at 0.025 take 150 mm of paper. In a box 120 mm wide the scale becomes 120 / 6000 =
    // 0.02. A length of 0 keeps the preferred scale, so it doesn't become a divisor.
    return length > 0 && width < length * preferred * ReportUnitsPerMm
               ? width / (length * ReportUnitsPerMm)
               : preferred;
}

void SetBarFont(TVCLCanvasEml& canvas, int size) {
    canvas.DAROzer.SetName(InstalledFamily("Tahoma"));
    canvas.DAROzer.SetSize(size);
}

/// A bar of a cut list, with what is fixed to its two sides.
struct TJoinedBar {
    double LungP = 0, C_TotalP = 0;
    double Unghi1 = 0, Unghi2 = 0;
    int SwLegaturaT1 = 0, SwLegaturaT2 = 0;
    QString LegT1, LegT2;
    QString TipProfil;
    bool IsT = false; ///< it reaches as far to each side of its axis

    double DrawnHeight() const { return IsT ? 2 * C_TotalP : C_TotalP; }
};

/// Paints such a bar. Its members are pixels.
class TJoinedBarPainter {
public:
    // The end offsets come first, in millimetres, since a negative one lets the top edge overhang
    // and the bar then needs more width: with a length of 1000, a height of 100 and Unghi2 at
    // 135°, about 1100. Only then is the zoom final and Pixels may be used. LungP has to be above
    // 0, which DrawContent sees to.
    TJoinedBarPainter(TViewSurface& surface, const TJoinedBar& bar, double scale,
                      const TOVEngineBase& engine)
        : FCanvas(surface.Canvas), FBar(bar), FEngine(engine), FMillimetre(surface.DPI / 25.4),
          FZoom(FMillimetre * scale) {
        SetBarFont(FCanvas, 8);
        FCanvas.RAREziva.SetStyle(bsClear);
        const auto offset = [&](double angle) {
            return Unghi90sau270(angle, 1) ? 0 : ClampedInt(RunOfCut(bar.DrawnHeight(), angle));
        };
        const int offset1 = offset(bar.Unghi1), offset2 = offset(bar.Unghi2);
        const double needed = bar.LungP - std::min(offset1, 0) - std::min(offset2, 0);
        FZoom = std::min(FZoom, surface.Box.width() / needed);

        FEnd1 = Pixels(offset1);
        FEnd2 = Pixels(offset2);
        FLineHeight = FCanvas.TextHeight("0");
        // An overhang at the left moves the bottom corner to the right, so that the top corner,
        // FLeft + FEnd2, meets the edge of the box.
        FLeft = surface.Box.x() - std::min(FEnd2, 0);
        FRight = FLeft + Pixels(bar.LungP);
        FTop = surface.Box.y() + FLineHeight;
        // The axis is the bottom edge of a plain bar and the middle of a T, where C_TotalP is half
        // the drawn height.
        FAxis = FTop + Pixels(bar.C_TotalP);
        FBottom = FTop + Pixels(bar.DrawnHeight());
    }

    void DrawJoinPositions() {
        if (FBar.SwLegaturaT1 > 0)
            DrawFirstSide();
        FCanvas.SetTextAlign(taLeft);
        if (FBar.SwLegaturaT2 > 0)
            DrawSecondSide();

        FCanvas.Polygon(
            {{FLeft, FBottom}, {FRight, FBottom}, {FRight - FEnd1, FTop}, {FLeft + FEnd2, FTop}});
        if (FBar.IsT) {
            const int middle = FTop + (FBottom - FTop) / 2;
            // Halfway up, the slanted ends have run half their offset. The pen stays dotted after
            // this, so solid lines have to be drawn before.
            FCanvas.RARAze.SetStyle(psDot);
            FCanvas.Line(FLeft + FEnd2 / 2, middle, FRight - FEnd1 / 2, middle);
        }
    }

private:
    /// Far enough to the left for no label to reach it.
    static constexpr int NoLabel = -100;

    int Pixels(double millimetres) const { return ClampedInt(millimetres * FZoom); }
    int Mark(double paperMillimetres) const { return ClampedInt(paperMillimetres * FMillimetre); }

    static TArrayOfLegT Joints(const QString& list) {
        TArrayOfLegT joints = TextInLegT(list);
        // RunOfCut answers 0 for flat angles, so DrawJoint would show such joints as upright
        // lines.
        std::erase_if(joints, [](const TLegT& joint) { return IsFlatAngle(joint.Unghi, 0.1); });
        return joints;
    }

    // Rounds to one decimal, 123.46 to 123.5, and adds Cota in brackets when the two differ before
    // rounding, as in 1205(1200).
    QString Label(const TLegT& joint) const {
        const auto text = [this](double value) {
            return NumberText(FEngine, std::round(value * 10) / 10);
        };
        return text(joint.CotaPlusBuza) +
               (joint.Cota == joint.CotaPlusBuza ? QString() : '(' + text(joint.Cota) + ')');
    }

    /// A text that ends at x steps aside, up or down, when it would run into the one before it.
    void WriteUpTo(int x, int y, const QString& text, int direction, int& previous) {
        // With texts 30 wide that end at 50, 70 and 90, the second would start at 40, before 50,
        // and steps aside. NoLabel then lets the third, which starts at 60, return to the row.
        // This counts on joints that come from left to right.
        const bool collides = FCanvas.TextWidth(text) + previous > x;
        previous = collides ? NoLabel : x;
        FCanvas.TextOut(x, collides ? y + direction * ClampedInt(FLineHeight * 5 / 6.0) : y, text);
    }

    /// `direction` is −1 for the side above the axis, 1 for that below.
    void DrawJoint(int x, double angle, int direction) {
        if (Unghi90sau270(angle, 0.1)) {
            // The small square sits outside the edge and measures 0.66 mm on paper, whatever the
            // zoom.
            const int top = direction < 0 ? FTop - Mark(0.66) : FBottom;
            FCanvas.Rectangle(x - Mark(0.33), top, x + Mark(0.33) + 1, top + Mark(0.66) + 1);
            return;
        }
        const int radius = Mark(0.5), reach = FAxis - FTop;
        FCanvas.Ellipse(x - radius, FAxis - radius, x + radius + 1, FAxis + radius + 1);
        // Both parts of the step change sign with the direction, so joints of either side lean the
        // same way: at 45° and a reach of 20, the line goes by (−20, −20) above or by (20, 20)
        // below.
        FCanvas.Line(x, FAxis, x + direction * ClampedInt(RunOfCut(reach, angle)),
                     FAxis + direction * reach);
    }

    void DrawCross(int x) {
        const int y = FTop + Pixels(FBar.C_TotalP / 2), arm = Mark(0.5);
        FCanvas.Line(x - arm, y - arm, x + arm + 1, y + arm + 1);
        FCanvas.Line(x + arm + 1, y - arm, x - arm, y + arm + 1);
    }

    void DrawFirstSide() {
        FCanvas.SetTextAlign(taRight);
        // Labels above the bar and codes below it are separate rows, so each remembers its own
        // last text.
        int lastLabel = NoLabel, lastCode = NoLabel;
        for (const TLegT& joint : Joints(FBar.LegT1)) {
            // Places count along the axis. In a T it lies halfway up, where the slanted end has
            // moved by half of FEnd2.
            const int x = FLeft + Pixels(joint.CotaPlusBuza) + (FBar.IsT ? FEnd2 / 2 : 0);
            WriteUpTo(x, FTop - FLineHeight, Label(joint), -1, lastLabel);
            if (joint.Cod.isEmpty()) {
                DrawJoint(x, joint.Unghi, -1);
            } else {
                DrawCross(x);
                WriteUpTo(x, FBottom, joint.Cod, 1, lastCode);
            }
        }
    }

    /// Its places count from the other end.
    void DrawSecondSide() {
        for (const TLegT& joint : Joints(FBar.LegT2)) {
            const int x = FRight - Pixels(joint.CotaPlusBuza) - (FBar.IsT ? FEnd1 / 2 : 0);
            FCanvas.TextOut(x, FBottom, Label(joint));
            DrawJoint(x, joint.Unghi, 1);
        }
    }

    TVCLCanvasEml& FCanvas;
    const TJoinedBar& FBar;
    const TOVEngineBase& FEngine;
    // Has to stay declared before FZoom, whose initial value is computed from it.
    double FMillimetre; ///< of the paper
    double FZoom;       ///< one of the bar
    int FEnd1, FEnd2;   ///< by how much the top edge is shorter: at the right, at the left
    int FLineHeight;
    int FLeft, FRight, FTop, FAxis, FBottom;
};

class TfrxOV_JoinPos : public TEngineView {
public:
    double ImageScale = 0.04;

    // Of the row
    TJoinedBar Bar;
    // Chosen by CalcHeight, which also settles Bar.IsT; DrawContent takes both as they are.
    double Int_ScaleToPrintImage = 0;

    void GetData(IViewData& data) override {
        TEngineView::GetData(data);
        // Emptied first, so that a row without a numeric LungP leaves a length of 0, for which
        // nothing is drawn.
        Bar = {};
        const TDataSet* table = DataSetName.isEmpty() ? nullptr : data.DataSet(DataSetName);
        if (!Engine() || !table || !IsNumberKind(table->FieldByName("LungP").Kind()))
            return;
        const TCurrentRow row(*table);
        Bar = {.LungP = row.Real("LungP"),
               .C_TotalP = row.Real("C_TotalP"),
               .Unghi1 = row.Real("Unghi1"),
               .Unghi2 = row.Real("Unghi2"),
               .SwLegaturaT1 = row.Whole("SwLegaturaT1"),
               .SwLegaturaT2 = row.Whole("SwLegaturaT2"),
               .LegT1 = row.Text("LegT1"),
               .LegT2 = row.Text("LegT2"),
               .TipProfil = row.Text("TipProfil")};
    }

    double CalcHeight() override {
        if (!Engine() || Bar.LungP <= 0)
            return 0;
        if (Bar.SwLegaturaT1 == 0 && Bar.SwLegaturaT2 == 0)
            return Height;
        Bar.IsT = RO_ProfilT(Engine()->RS().TraduceTipProfilInRO(Bar.TipProfil));
        Int_ScaleToPrintImage = ScaleOfBar(Bar.LungP, Width, ImageScale);
        return Bar.DrawnHeight() * Int_ScaleToPrintImage * ReportUnitsPerMm + RoomForBarLabels;
    }

protected:
    void DrawContent(const TViewCanvas& canvas) const override {
        if (Bar.LungP <= 0 || (Bar.SwLegaturaT1 <= 0 && Bar.SwLegaturaT2 <= 0))
            return;
        TViewSurface surface(canvas, *this);
        TJoinedBarPainter(surface, Bar, Int_ScaleToPrintImage, *Engine()).DrawJoinPositions();
    }
};

/// A bar of a cutting plan, with its pieces and what is lost between them.
class TfrxOV_ProfileOpti : public TEngineView {
public:
    double ImageScale = 0.025;
    bool LengthPlusWeld = false; ///< labels tell the allowance for welding apart

    // Of the row
    int Int_DataField = -1;
    int Int_Field_LungProfil = 0;
    double Int_Field_C_Total = 0;
    double Int_ScaleToPrintImage = 0;

    void GetData(IViewData& data) override {
        TEngineView::GetData(data);
        Int_DataField = BoundNumber(data);
        // The other fields keep the former row's values then, but Division answers null for a
        // negative index and they go unused.
        if (Int_DataField < 0)
            return;
        const TCurrentRow row(BoundField(data)->DataSet());
        Int_Field_LungProfil = row.Whole("LungProfil");
        Int_Field_C_Total = row.Real("C_Total");
    }

    double CalcHeight() override {
        if (!Division())
            return 0;
        Int_ScaleToPrintImage = ScaleOfBar(Int_Field_LungProfil, Width, ImageScale);
        return Int_Field_C_Total * Int_ScaleToPrintImage * ReportUnitsPerMm + RoomForBarLabels;
    }

protected:
    void DrawContent(const TViewCanvas& canvas) const override {
        if (!Division())
            return;
        TViewSurface surface(canvas, *this);
        DrawBarDivision(surface, Division()->Profile);
    }

private:
    /// A line across the bar, by where it meets the top and the bottom edge, in millimetres.
    struct TCut {
        double Top, Bottom;
    };

    // Looks the bar up anew at each call, as the engine may have gone or the list become shorter.
    // Null means that nothing is drawn.
    const TImpartireAfis* Division() const {
        if (!Engine() || Int_DataField < 0)
            return nullptr;
        const std::vector<TImpartireAfis>& bars = Engine()->DefRapoarte().ListaImpartiriOpti;
        return Int_DataField < std::ssize(bars) ? &bars[Int_DataField] : nullptr;
    }

    double Zoom(const TViewSurface& surface) const {
        return surface.DPI / 25.4 * Int_ScaleToPrintImage;
    }

    // Corners are computed from the bar's start, so that neighbours sharing a cut also share its
    // pixels and rounding doesn't add up.
    void DrawBetween(TViewSurface& surface, TCut left, TCut right, const QColor& filling) const {
        const auto at = [&](double x, double y) {
            return surface.Box.topLeft() +
                   QPoint(ClampedInt(x * Zoom(surface)), ClampedInt(y * Zoom(surface)));
        };
        surface.Canvas.RAREziva.SetColor(filling);
        // An invalid colour means outline only. The next call with a filling sets just the colour,
        // and counts on SetColor to make the brush solid again.
        if (!filling.isValid())
            surface.Canvas.RAREziva.SetStyle(bsClear);
        surface.Canvas.Polygon({at(left.Top, 0), at(right.Top, 0),
                                at(right.Bottom, Int_Field_C_Total),
                                at(left.Bottom, Int_Field_C_Total)});
    }

    void DrawLabel(TViewSurface& surface, const TProfilAfis& piece, double end) const {
        TVCLCanvasEml& canvas = surface.Canvas;
        const QString label = LengthPlusWeld ? WholeText(piece.LungInitial) + '+' +
                                                   WholeText(piece.Lung - piece.LungInitial)
                                             : QString::number(ClampedInt(piece.Lung));
        SetBarFont(canvas, 10);
        if (piece.Lung * Zoom(surface) - 4 < canvas.TextWidth(label))
            SetBarFont(canvas, 8);
        canvas.RAREziva.SetColor(piece.ExDebInOpti ? Qt::green : Qt::white);
        // Centred half of Lung before `end`, for which the caller passes the place behind the cut.
        const double left = (end - piece.Lung / 2) * Zoom(surface) - canvas.TextWidth(label) / 2.0;
        canvas.TextOut(surface.Box.x() + ClampedInt(left), surface.Box.y() + 1, label);
    }

    /// It ends at the first cut that runs along the bar.
    void DrawBarDivision(TViewSurface& surface, const std::vector<TProfilAfis>& pieces) const {
        const QColor waste(192, 192, 192);
        const double height = Int_Field_C_Total;
        const TCut barEnd{double(Int_Field_LungProfil), double(Int_Field_LungProfil)};
        DrawBetween(surface, {0, 0}, barEnd, QColor());
        // Flat means within 1° here, wider than in RunOfCut: at 0.5° a cut through 100 mm would
        // run about 11,459 mm.
        if (pieces.empty() || IsFlatAngle(pieces[0].U1, 1))
            return;

        TCut start{0, RunOfCut(height, pieces[0].U1)};
        DrawBetween(surface, {0, 0}, start, waste);
        for (size_t index = 0; index < pieces.size(); ++index) {
            const TProfilAfis& piece = pieces[index];
            const TProfilAfis* next = index + 1 < pieces.size() ? &pieces[index + 1] : nullptr;
            if (IsFlatAngle(piece.U2, 1) || (next && IsFlatAngle(next->U1, 1)))
                return;
            // With a height of 100, all angles 45°, LungT 1000 and GrosT 5, the first piece starts
            // at {0, 100} and ends at {1000, 900}, and the next starts at {1005, 1105}. The waste
            // between them is 5 wide at the top and 205 at the bottom. After the last piece it
            // reaches the bar's end.
            const double tip = start.Top + piece.LungT, behindCut = tip + piece.GrosT;
            const TCut end{tip, tip - RunOfCut(height, piece.U2)};
            const TCut nextStart =
                next ? TCut{behindCut, behindCut + RunOfCut(height, next->U1)} : barEnd;

            DrawBetween(surface, end, nextStart, waste);
            if (piece.ExDebInOpti)
                DrawBetween(surface, start, end, Qt::green);
            DrawLabel(surface, piece, behindCut);
            start = nextStart;
        }
    }
};

} // namespace

void AddBarViewClasses(TReportClasses& classes, const TSharedScene& scene) {
    using J = TfrxOV_JoinPos;
    // The Int_Field_ names reach into Bar. IsT has none, as CalcHeight derives it from TipProfil.
    AddEngineView<J>(classes, "TfrxOV_JoinPos", "TfrxStretcheable", scene)
        .Property("ImageScale", &J::ImageScale)
        .Property("Int_ScaleToPrintImage", &J::Int_ScaleToPrintImage)
        .Property("Int_Field_LungP", &J::Bar, &TJoinedBar::LungP)
        .Property("Int_Field_C_TotalP", &J::Bar, &TJoinedBar::C_TotalP)
        .Property("Int_Field_Unghi1", &J::Bar, &TJoinedBar::Unghi1)
        .Property("Int_Field_Unghi2", &J::Bar, &TJoinedBar::Unghi2)
        .Property("Int_Field_SwLegaturaT1", &J::Bar, &TJoinedBar::SwLegaturaT1)
        .Property("Int_Field_SwLegaturaT2", &J::Bar, &TJoinedBar::SwLegaturaT2)
        .Property("Int_Field_LegT1", &J::Bar, &TJoinedBar::LegT1)
        .Property("Int_Field_LegT2", &J::Bar, &TJoinedBar::LegT2)
        .Property("Int_Field_TipProfil", &J::Bar, &TJoinedBar::TipProfil);

    using P = TfrxOV_ProfileOpti;
    AddEngineView<P>(classes, "TfrxOV_ProfileOpti", "TfrxStretcheable", scene)
        .Property("ImageScale", &P::ImageScale)
        .Property("LengthPlusWeld", &P::LengthPlusWeld)
        .Property("Int_ScaleToPrintImage", &P::Int_ScaleToPrintImage)
        .Property("Int_DataField", &P::Int_DataField)
        .Property("Int_Field_LungProfil", &P::Int_Field_LungProfil)
        .Property("Int_Field_C_Total", &P::Int_Field_C_Total);
}
