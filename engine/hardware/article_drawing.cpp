/*
 * Interprets the drawing text of a hardware article and paints it on a canvas, or reads from it
 * how long the article is to be. Each line is split into prefixes and a command; the prefixes
 * choose the end that the line follows and the kinds of drawing it belongs to, and a table leads
 * the command to its method. Coordinates are expressions over the article's values and pass
 * through one chain: flip, turn, shift to the article's place, bend, mirror, zoom. The chosen end,
 * the text size and the canvas styles carry over from line to line, so the order of lines matters.
 */
#include "engine/hardware/article_drawing.h"

#include "engine/hardware/internal/commands.h"
#include "foundation/geometry/arcs.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"

#include <QScopeGuard>
#include <QtMath>

namespace {

struct TPrefixedLine {
    QStringList Prefixes;
    QString Command;

    // Splitting yields at least one piece, so a line without a colon leaves no prefixes and is all
    // command. "2:S1:Line(0, 0, 5, 0)" gives the prefixes 2 and S1.
    explicit TPrefixedLine(const QString& line) : Prefixes(line.split(':')) {
        Command = Prefixes.takeLast().trimmed();
    }
    bool Has(const char* prefix) const {
        return Prefixes.contains(QLatin1String(prefix), Qt::CaseInsensitive);
    }
    // Only numbers restrict a line: "2:S1:..." belongs to kind 2 alone, while "S1:..." belongs to
    // every kind.
    bool IsOfKind(int kind) const {
        return kind <= 0 || Prefixes.contains(QString::number(kind)) ||
               std::ranges::none_of(Prefixes, EsteNumarIntreg);
    }
};

TNamedValues ArticleValues(const TParamDesenArtFeronerieDinSet& article, double length,
                           const TPointD& textSize, const TPointD& position) {
    return {{"C1", article.Cuplare1}, {"C2", article.Cuplare2}, {"WS1", article.WS1},
            {"WS2", article.WS2},     {"DM", article.Dornmass}, {"RH", article.InaltFalt},
            {"RW", article.LatFalt},  {"Length", length},       {"TextW", textSize.X},
            {"TextH", textSize.Y},    {"X", position.X},        {"Y", position.Y}};
}

std::optional<QColor> NumberedOrBasicColour(const QString& name) {
    // A negative number falls through to the names, none of which is a number, and so gives no
    // colour.
    if (EsteNumarIntreg(name) && TextInIntegerDef(name) >= 0)
        return TCuloareDesen(TColor(TextInIntegerDef(name) & 0xFFFFFF));
    return BasicColour(name);
}

std::optional<QColor> BrushColour(const QString& name) {
    static constexpr std::pair<const char*, QRgb> colours[] = {
        {"BLUE", 0x0000FF},      {"YELLOW", 0xFFFF00},     {"BRONZ", 0xCD7F32},
        {"CHAMPAGNE", 0x95FF95}, {"ANTHRACITE", 0x262E38}, {"GOLD", 0xFFD700}};
    for (const auto& [known, rgb] : colours)
        if (name.compare(QLatin1String(known), Qt::CaseInsensitive) == 0)
            return QColor(rgb);
    return NumberedOrBasicColour(name);
}

/// "R12", "H-3": the edge that follows is an arc of that radius or height.
bool IsArcMarker(const QString& argument) {
    // The second character tells a marker from the value names RH and RW, which also start with R
    // but must stay coordinates.
    return argument.size() >= 2 && QString("RH").contains(argument[0].toUpper()) &&
           (argument[1] == '-' || argument[1] == '+' || argument[1].isDigit());
}

/// Appends the points that lie between the two ends.
void AppendArch(std::vector<TPointD>& points, const TPointD& from, const TPointD& to, double height,
                bool clockwise) {
    const TPointD centre = CentruArcDinHBolta(from, to, height, clockwise ? 1 : -1);
    const double turn = UnghiSegmentCuAxaX(centre, to) - UnghiSegmentCuAxaX(centre, from);
    // The sign of the sweep carries the direction. Going clockwise from 350 to 10 degrees, the
    // turn of -340 normalises to 20; the other way, the turn is negated before normalising and
    // negated back after it.
    const double sweep = clockwise ? NormalizedAngle(turn) : -NormalizedAngle(-turn);
    // 60 / radius degrees is an arc of about one pixel: at radius 10 the step is 6 degrees, so a
    // quarter circle gets 15 pieces. Beyond radius 60 the step stays at one degree.
    const double step = std::max(1.0, 180 / Distanta(centre, from) / 3);
    const int pieces = ClampedInt(std::ceil(std::abs(sweep) / step));
    for (int i = 1; i < pieces; ++i)
        points.push_back(RotestePunct(from, centre, qDegreesToRadians(sweep * i / pieces)));
}

/// Draws one article.
class TDesenArtFeronerieDinSET {
public:
    TDesenArtFeronerieDinSET(const THardwareView& view,
                             const TParamDesenArtFeronerieDinSet& article)
        : FView(view), FParam(article), FSurface(view.Suprafata),
          FZoom(view.DPI / 25.4 * view.Scara),
          FMirrored(!view.FromInside && view.WidthOglindire != 0),
          FValues(ArticleValues(article, article.LungDinDesen, {}, article.PosP)) {}

    void Draw() {
        using T = TDesenArtFeronerieDinSET;
        static constexpr TFunctie<T> commands[] = {
            {"Rectangle", 4, &T::Rectangle},
            {"RectangleIfPositive", 5, &T::RectangleIfPositive},
            {"Brush", 1, &T::Brush},
            {"Pen", 1, &T::Pen},
            {"Polygon", 4, &T::Polygon, true},
            {"Circle", 3, &T::Circle},
            {"Line", 4, &T::Line},
            {"TextOut", 5, &T::TextOut},
            {"Font", 4, &T::Font}};

        // Taken before the default style puts in its own font name, and run even when a Font
        // command raises an error. Only the name is restored; size, colours, pen and brush stay as
        // the drawing left them.
        const auto restoreFont = qScopeGuard(
            [this, name = FSurface.DAROzer.GetName()] { FSurface.DAROzer.SetName(name); });
        SetDefaultStyle();
        for (const QString& text : CommandLines(FParam.sDesen)) {
            const TPrefixedLine line(text);
            // Comes before the test of the kind, so a line that isn't drawn still sets the end for
            // the lines without prefixes after it.
            ChooseEnd(line);
            if (line.IsOfKind(FView.TipDesen))
                RunCommand<T>(*this, commands, line.Command);
        }
        if (FParam.ArticolMarcat)
            DrawMark();
    }

private:
    void SetDefaultStyle() {
        const QColor ink = Faded(FParam.ArticolMarcat ? Qt::red : Qt::black);
        // Must come first: it replaces the whole pen and brush, and with them any colour set
        // before.
        ResetPenAndBrush(FSurface);
        FSurface.RARAze.SetColor(ink);
        if (FParam.ArticolMarcat)
            FSurface.RAREziva.SetColor(Faded(Qt::green));
        FSurface.DAROzer.SetColor(ink);
        FSurface.DAROzer.SetSize(ClampedInt(FSurface.FontSizeMul(8)));
        FSurface.DAROzer.SetName("Tahoma");
    }

    void ChooseEnd(const TPrefixedLine& line) {
        if (line.Prefixes.isEmpty())
            return;
        // Any prefix chooses anew: after an S2 line, "1:Line(...)" is back to an end that is
        // neither turned nor bent.
        FEnd = line.Has("S1") ? FParam.End1 : line.Has("S2") ? FParam.End2 : TArticleEnd{};
        // Without flex the end keeps its turn, but a radius of 0 makes IsBent false and the line
        // is drawn straight.
        if (!line.Has("flex"))
            FEnd.RazaLaFalt = 0;
    }

    void DrawMark() {
        const QPoint centre = NearestPixel(InPixels(FParam.PosP));
        // The arms of the cross end on the circle: at 45 degrees a radius of 20 reaches 20 / √2,
        // the root of 200, about 14 pixels each way.
        const int reach = ClampedInt(std::sqrt(200.0));
        FSurface.RARAze.SetStyle(psSolid);
        FSurface.RARAze.SetColor(Faded(Qt::red));
        FSurface.RAREziva.SetStyle(bsClear);
        FSurface.RARAze.SetWidth(2);
        FSurface.Circle(centre.x(), centre.y(), 20);
        FSurface.RARAze.SetWidth(1);
        FSurface.Line(centre - QPoint(reach, reach), centre + QPoint(reach, reach));
        FSurface.Line(centre + QPoint(reach, -reach), centre + QPoint(-reach, reach));
    }

    // Values, points and colours

    double Value(const QString& expression) const { return ExpressionValue(expression, FValues); }
    bool IsBent() const { return FEnd.RazaLaFalt > 0.1; }

    TPointD InPixels(TPointD point) const {
        // Mirroring is done in millimetres, before the zoom: in a width of 1000, X = 100 becomes
        // 900. The origin is already in pixels and is added last.
        if (FMirrored)
            point.X = FView.WidthOglindire - point.X;
        return point.Zoom(FZoom, FZoom) + FView.DepP;
    }

    /// What lies along the tangent at the article's position is laid along the arch.
    TPointD Bent(const TPointD& point) const {
        const TPointD& centre = FEnd.CCerc;
        if (centre == FParam.PosP)
            return point;
        // The point's distance from the centre, measured along the ray through the article's
        // position.
        const double radius =
            DistantaPunctDreapta(point, centre, RotestePunctPlus90(FParam.PosP, centre));
        const double along = DistantaCuSemnPunctDreapta(point, centre, FParam.PosP);
        // Scaling by radius / RazaLaFalt gives every depth the same angle. With a rebate radius of
        // 1000, a point 100 along and 1010 from the centre moves 101 on its own arc, which is 0.1
        // radians, just like a point at 1000 that moves 100.
        return PunctPeArcLaDistanta(PunctPeDreaptaLaDistanta(centre, FParam.PosP, radius), centre,
                                    along * radius / FEnd.RazaLaFalt);
    }

    TPointD Placed(const TPointD& own) const {
        // The flip comes before the turn, and both work about the article's own origin, so the
        // position is added only afterwards. Bending needs the point in millimetres on the sash,
        // as the arch's centre is given there.
        TPointD offset = Flipped(own, FParam.Flip);
        if (std::abs(FEnd.ULat) > 0.1)
            offset = RotestePunct(offset, {}, qDegreesToRadians(FEnd.ULat));
        const TPointD point = FParam.PosP + offset;
        return InPixels(IsBent() ? Bent(point) : point);
    }

    TPointD PlacedAt(const QStringList& arguments, qsizetype index) const {
        return Placed({Value(arguments[index]), Value(arguments[index + 1])});
    }

    QColor Faded(const QColor& colour) const {
        // A black channel with divisor 4 becomes 255 - 63 = 192. A divisor below 1 counts as 1,
        // which leaves the colour as it is and avoids dividing by zero.
        const auto faded = [divisor = std::max(FView.Transparenta, 1)](int channel) {
            return 255 - (255 - channel) / divisor;
        };
        return {faded(colour.red()), faded(colour.green()), faded(colour.blue())};
    }

    // Figures

    void Rectangle(const QStringList& a) {
        // The canvas draws upright rectangles only, so a turned or bent one goes on as four
        // corners, still as expressions that Polygon evaluates.
        if (std::abs(FEnd.ULat) > 0.1 || FEnd.RazaLaFalt >= 1)
            return Polygon({a[0], a[1], a[2], a[1], a[2], a[3], a[0], a[3]});
        const auto [from, to] = CoveringCorners(PlacedAt(a, 0), PlacedAt(a, 2));
        const QPoint first = NearestPixel(from);
        const QPoint second = NearestPixel(to);
        FSurface.Rectangle(first.x(), first.y(), second.x(), second.y());
    }

    void RectangleIfPositive(const QStringList& arguments) {
        // Zero draws too, and so does a condition that has no value, because ExpressionValue gives
        // 0 for it.
        if (Value(arguments[0]) >= 0)
            Rectangle(arguments.mid(1));
    }

    void Polygon(const QStringList& arguments) {
        std::vector<std::pair<TPointD, QString>> corners; // each with the marker of its next edge
        // A marker belongs to the edge that leaves the corner before it; after the last corner it
        // shapes the closing edge. In "0, 0, R50, 100, 0, 100, 50" the first of three edges is an
        // arc. A single number left at the end is ignored.
        for (qsizetype i = 0; i + 1 < arguments.size();) {
            corners.emplace_back(PlacedAt(arguments, i), QString());
            i += 2;
            if (i < arguments.size() && IsArcMarker(arguments[i]))
                corners.back().second = arguments[i++];
        }
        std::vector<TPointD> points;
        for (size_t i = 0; i < corners.size(); ++i) {
            const auto& [from, marker] = corners[i];
            const TPointD& to = corners[(i + 1) % corners.size()].first;
            points.push_back(from);
            // An edge whose marker gives no usable arc is treated like an unmarked one and may
            // still follow the arch.
            if (!AppendMarkedArc(points, from, to, marker) && IsBent())
                AppendBentEdge(points, from, to);
        }
        FSurface.PolygonF(points);
    }

    bool AppendMarkedArc(std::vector<TPointD>& points, const TPointD& from, const TPointD& to,
                         const QString& marker) const {
        if (marker.isEmpty())
            return false;
        const double value = Value(marker.mid(1)) * FZoom;
        const double chord = Distanta(from, to);
        const double height =
            marker[0].toUpper() == 'R' ? HBoltaDinRaza(std::abs(value), chord) : std::abs(value);
        if (height <= 0.1 || chord == 0 || RazaDinHBolta(height, chord) <= 0.1)
            return false;
        // A positive value means clockwise in the article's own drawing. Each flip and the
        // mirrored view reverse it, so two of them cancel out.
        AppendArch(points, from, to, height,
                   (value > 0) ^ ReversesTurning(FParam.Flip) ^ FMirrored);
        return true;
    }

    void AppendBentEdge(std::vector<TPointD>& points, const TPointD& from,
                        const TPointD& to) const {
        constexpr double shortestArc = 10;
        const double angle = UnghiTreiPuncte(InPixels(FEnd.CCerc), to, from);
        const bool clockwise = angle <= 180;
        const double height = HBoltaDinRaza(FEnd.RazaLaFalt * FZoom, Distanta(from, to));
        // The arc is measured in millimetres, so the zoom doesn't decide which edges are bent.
        // Edges that run towards the centre span hardly any angle and stay straight.
        if (height > 0 &&
            LungimeArcDinUnghi(clockwise ? angle : 360 - angle, FEnd.RazaLaFalt) > shortestArc)
            AppendArch(points, from, to, height, clockwise);
    }

    void Circle(const QStringList& arguments) {
        const QPoint centre = NearestPixel(PlacedAt(arguments, 0));
        FSurface.Circle(centre.x(), centre.y(), std::abs(Value(arguments[2]) * FZoom));
    }

    void Line(const QStringList& arguments) {
        // On a bent end only the two ends are moved onto the arch; the line between them stays
        // straight.
        FSurface.Line(NearestPixel(PlacedAt(arguments, 0)), NearestPixel(PlacedAt(arguments, 2)));
    }

    void TextOut(const QStringList& a) {
        // Dividing by the scale cancels the scale within the zoom: an offset of 5 at scale 0.5
        // becomes 10 and is halved again, so the distance on paper is the same at any scale.
        const TPointD point = Placed(
            {Value(a[0]) + Value(a[2]) / FView.Scara, Value(a[1]) + Value(a[3]) / FView.Scara});
        QString text = a[4];
        const QString placeholder = "[LENGTH]";
        if (const qsizetype at = text.indexOf(placeholder); at >= 0)
            text.replace(at, placeholder.size(), QString::number(ClampedInt(FParam.LungDinDesen)));
        const TPointD size{double(FSurface.TextWidth(text)), double(FSurface.TextHeight(text))};

        // The text is never turned, but lies to that side of its point which the article's own
        // positive axes show.
        const TPointD quadrant = Flipped({1, 1}, FParam.Flip);
        const bool toTheLeft = (quadrant.X < 0) == FView.FromInside;
        const QPoint corner =
            NearestPixel(point - TPointD{toTheLeft ? size.X : 0, quadrant.Y < 0 ? size.Y : 0});
        FSurface.TextOut(corner.x(), corner.y(), text);

        const TPointD onPaper = size.Zoom(25.4 / FView.DPI, 25.4 / FView.DPI);
        // From here on TextW and TextH hold this text's size; until the first TextOut they are 0.
        // Only the diagonal flip is applied, which swaps the two but keeps them positive.
        FValues = ArticleValues(FParam, FParam.LungDinDesen,
                                Flipped(onPaper, FParam.Flip & fltFlipDiagonal), FParam.PosP);
    }

    // Styles

    void Brush(const QStringList& arguments) {
        // A marked article ignores the drawing's colours, and even CLEAR leaves it filled.
        if (FParam.ArticolMarcat) {
            FSurface.RAREziva.SetColor(Faded(Qt::green));
            FSurface.RAREziva.SetStyle(bsSolid);
        } else if (const auto colour = BrushColour(arguments[0])) {
            FSurface.RAREziva.SetColor(Faded(*colour));
        } else {
            SetBrushStyle(FSurface, arguments[0]);
        }
    }

    void Pen(const QStringList& arguments) {
        if (FParam.ArticolMarcat)
            FSurface.RARAze.SetColor(Qt::red);
        else if (const auto colour = NumberedOrBasicColour(arguments[0]))
            FSurface.RARAze.SetColor(Faded(*colour));
    }

    void Font(const QStringList& arguments) {
        SetFontFace(FSurface, arguments);
        if (FParam.ArticolMarcat)
            FSurface.DAROzer.SetColor(Faded(Qt::red));
        else if (const auto colour = NumberedOrBasicColour(arguments[2]))
            FSurface.DAROzer.SetColor(Faded(*colour));
    }

    const THardwareView& FView;
    const TParamDesenArtFeronerieDinSet& FParam;
    TVCLCanvasEml& FSurface;
    const double FZoom; ///< pixels for a millimetre
    const bool FMirrored;
    TNamedValues FValues;
    TArticleEnd FEnd; ///< that the current line follows
};

} // namespace

void DeseneazaArticolFeronerie(const THardwareView& view,
                               const TParamDesenArtFeronerieDinSet& article) {
    // A new object for each article, so no end or text size carries over from the one before.
    TDesenArtFeronerieDinSET(view, article).Draw();
}

double CalculeazaLungDinDesen(const TParamDesenArtFeronerieDinSet& article) {
    constexpr double noRoom = -100000;
    if (article.sDesen.contains("SETLENGTH", Qt::CaseInsensitive))
        for (const QString& line : CommandLines(article.sDesen)) {
            const TNumeSiParametri call = ExtrageNumeSiParametri(TPrefixedLine(line).Command);
            // The first SetLength counts whatever its prefixes are. Length itself is 0 here, since
            // it is what is being worked out: "SetLength(C1 - 20)" with C1 = 500 gives 480.
            if (call.Nume.toUpper() == "SETLENGTH" && !call.Parametri.isEmpty())
                return ExpressionValue(call.Parametri[0], ArticleValues(article, 0, {}, {}));
        }
    return article.Cuplare1 > 0 ? article.Cuplare1 : noRoom;
}
