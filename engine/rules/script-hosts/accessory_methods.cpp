/*
 * Carries out the calls that an accessory's script has recorded. Perform finds the method by name,
 * applies the side filter, checks the number of values and hands them over as TArguments. Drawing
 * methods scale their points and, for most shapes, widen the measured bounds, then draw if there
 * is a canvas, so a pass without one can serve for measuring. Article methods pass their values to
 * callbacks. The current side, the bounds and the canvas's brush, pen and font carry over from
 * call to call, so calls must be performed in their recorded order.
 */
#include "engine/rules/script-hosts/accessory_methods.h"

#include "engine/core/engine_base.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/drawing/canvas.h"
#include "foundation/numbers/rounding.h"
#include "foundation/pictures/pictures.h"
#include "platform/script/formatting.h"

#include <cmath>

namespace {

struct TNamedColour {
    const char* Name;
    TColor Value;
    // Such a name is not accepted for pens and fonts, which then keep the colour they have.
    bool IsForBrushOnly;
};
// The lowest byte is red and the third is blue, so RED is 255 and BLUE is 255 × 65536 = 16711680.
constexpr TNamedColour NamedColours[] = {
    {"BLACK", 0, false},          {"WHITE", 16777215, false},    {"RED", 255, false},
    {"GREEN", 32768, false},      {"SILVER", 12632256, false},   {"MAROON", 128, false},
    {"BLUE", 16711680, true},     {"YELLOW", 65535, true},       {"BRONZ", 3309517, true},
    {"CHAMPAGNE", 9830293, true}, {"ANTHRACITE", 3681830, true}, {"GOLD", 55295, true}};

// The comparison is exact and the table is in capitals, so callers have to convert the text to
// upper case first.
std::optional<TColor> ColourNamed(const QString& name, bool isForBrush) {
    for (const TNamedColour& colour : NamedColours)
        if (name == QLatin1String(colour.Name) && (isForBrush || !colour.IsForBrushOnly))
            return colour.Value;
    return {};
}

std::optional<TColor> ColourOfNumberOrName(const QString& text, bool isForBrush) {
    // A number is tried first and works for pens as well as brushes, so a pen can have by number
    // the blue it is refused by name. A negative number, or one beyond the range of int, is then
    // looked up as a name and gives no colour.
    const std::optional<qint64> number = Pascal::ParseInteger(text);
    if (number && *number >= 0 && *number <= std::numeric_limits<int>::max())
        return TColor(*number);
    return ColourNamed(text, isForBrush);
}

QString ImagePath(const QString& fileName) {
    return "Images\\" + fileName;
}

} // namespace

/// The values of a call, counted from 0.
class TAccessoryMethods::TArguments {
public:
    // The references belong to the call being performed, so an object of this class must not
    // outlive it.
    const TCacheScriptCall& Call;
    const TScriptPlace& Place;
    const TScriptLocale& Locale;

    int Count() const { return int(Call.Params.size()); }
    // An index past the end gives an empty variant instead of a failure. The methods with optional
    // last values rely on this when a record is short.
    TScriptValue At(int index) const { return TScriptValue::FromVariant(Call.Params.value(index)); }
    QString Text(int index) const {
        return Converted([&] { return At(index).OrEmpty().AsText(Locale); });
    }
    int Whole(int index) const {
        return Converted([&] { return At(index).AsInt32(Locale); });
    }
    bool Boolean(int index) const {
        return Converted([&] { return At(index).AsBoolean(Locale); });
    }
    double Real(int index) const {
        const double value = Converted([&] { return At(index).AsReal(Locale); });
        // An infinite value or a NaN would spoil the bounds for good and has no sensible pixel, so
        // it is refused before any calculation.
        if (!std::isfinite(value))
            Refuse("a value is not a number");
        return value;
    }
    /// A picture that is missing or damaged costs only its own call, not the drawing.
    void WithPicture(const std::function<void()>& use) const {
        try {
            use();
        } catch (const EFileError& error) {
            Refuse(error.Message());
        } catch (const EFormatError& error) {
            Refuse(error.Message());
        }
    }
    // Every refusal becomes the same kind of exception with the method's name in front, so whoever
    // catches it can tell which call failed.
    [[noreturn]] void Refuse(const QString& reason) const {
        throw EBadScriptCall(Call.MethodName + ": " + reason);
    }

private:
    template <class F>
    std::invoke_result_t<F> Converted(F convert) const {
        // Turns a failed conversion into a refusal of this call. Nothing has to be returned after
        // the catch, because Refuse does not return.
        try {
            return convert();
        } catch (const EConvertError& error) {
            Refuse(error.Message());
        }
    }
};

struct TAccessoryMethods::TMethod {
    QString Declaration;
    TScriptValue (TAccessoryMethods::*Perform)(const TArguments&);
    int LeastValues; ///< records in older order files have fewer
    int MostValues;
    // Taken from the declaration so that the two cannot differ: "procedure OV_Line(X1, ..." loses
    // its first word and everything from the bracket on, and becomes OV_LINE. Declaration must
    // stay the first member, since members are initialised in their order.
    QString Name = Declaration.section(' ', 1).section('(', 0, 0).toUpper();
};

const std::vector<TAccessoryMethods::TMethod>& TAccessoryMethods::Methods() {
    using T = TAccessoryMethods;
    // Two methods share this declaration. They differ in name and in the type of
    // OptimizationNeeded, which is a Boolean in one and a text in the other.
    static const QString cutItem =
        "function %1(Code: String; Length: Double; NumberOfPieces: Double = 1; "
        "NumberOfCutedPieces: Integer = 0; Position: String = ''; Angle1: Double = 90; Angle2: "
        "Double = 90;ColourCategory: String = ''; Color: String = ''; ColorCode: String = "
        "'';OptimizationNeeded: %2;MinOrderQty: Double = 0): Double";
    // The two numbers count the values in a recorded call, not those that a script has to write.
    // OV_DrawImage has an optional parameter, for example, and still needs all 6.
    static const std::vector<TMethod> methods = {
        {"procedure OV_Line(X1, Y1, X2, Y2: Double)", &T::Line, 4, 4},
        {"procedure OV_Polygon(X1, Y1, X2, Y2, X3, Y3: Double; X4: Double = 0; Y4: Double = 0; X5: "
         "Double = 0; Y5: Double = 0; X6: Double = 0; Y6: Double = 0; X7: Double = 0; Y7: Double = "
         "0; X8: Double = 0; Y8: Double = 0)",
         &T::Polygon, 4, 16},
        {"procedure OV_Circle(X, Y, R: Double)", &T::Circle, 3, 3},
        {"procedure OV_Rectangle(X1, Y1, X2, Y2: Double)", &T::Rectangle, 4, 4},
        {"procedure OV_Brush(Color: String; BitmapFile: String = '')", &T::Brush, 1, 2},
        {"procedure OV_Pen(Color: String)", &T::Pen, 1, 1},
        {"procedure OV_TextOut(X, Y: Double; Text: String)", &T::TextOut, 3, 3},
        {"procedure OV_Font(Size: Integer; Name, Color, Style: String)", &T::Font, 4, 4},
        {"procedure OV_DrawImage(X1, Y1, X2, Y2: Integer; FileName: String; KeepAspectRatio: "
         "Boolean = True)",
         &T::DrawImage, 6, 6},
        {"procedure OV_Side(Side: String)", &T::Side, 1, 1},
        {cutItem.arg("OV_AddCutItem", "Boolean = False"), &T::AddCutItem, 11, 12},
        {cutItem.arg("OV_AddCutItem2", "String = ''"), &T::AddCutItem, 11, 12},
        {"function OV_AddWeldingFrame(Width, Height: Double; ProfileCode: String; ColourCategory: "
         "String = ''; Color: String = ''; Quantity: Integer = 1)",
         &T::AddWeldingFrame, 6, 6},
        {"function OV_AddItem(Code: String; Quantity: Double; ColourCategory: String = ''; Color: "
         "String = ''; ColorCode: String = ''; X: Word = 0; Y: Word = 0;WeightGram: Integer = 0): "
         "Double",
         &T::AddItem, 5, 8}};
    return methods;
}

QStringList TAccessoryMethods::Declarations() {
    QStringList declarations;
    for (const TMethod& method : Methods())
        declarations << method.Declaration;
    return declarations;
}

TScriptValue TAccessoryMethods::Perform(const TCacheScriptCall& call, const TScriptPlace& place) {
    using enum TTipFiltruInternDesenAcc;
    const auto method = std::ranges::find(Methods(), call.MethodName, &TMethod::Name);
    // An unknown name is passed over without an error, unlike a known one with a wrong number of
    // values.
    if (method == Methods().end())
        return TScriptValue::Null();
    // A call is left out only when both the wanted side and the current side are set and they
    // differ, as with Int wanted and Ext current.
    const bool isWanted = FFiltruDesen == Nedefinit || FFiltruDesenCurent == Nedefinit ||
                          FFiltruDesen == FFiltruDesenCurent;
    // OV_Side must run even while calls are being left out; otherwise the first side that is not
    // wanted would silence the rest of the script. A call that is left out does not have its
    // values counted.
    if (!isWanted && method->Perform != &TAccessoryMethods::Side)
        return TScriptValue::Null();
    const TArguments arguments{call, place, FOVEng.ScriptFunctions().Runtime().Locale};
    if (arguments.Count() < method->LeastValues || arguments.Count() > method->MostValues)
        arguments.Refuse("wrong number of parameters");
    return (this->*method->Perform)(arguments);
}

QPointF TAccessoryMethods::Zoomed(double x, double y) const {
    // Keeps far-off coordinates well inside the range of int, which ends near 2.1e9, even after an
    // offset is added. The result does not contain the offset yet.
    constexpr double farthest = 1e8;
    return {std::clamp(x * FTarget.Zoom, -farthest, farthest),
            std::clamp(y * FTarget.Zoom, -farthest, farthest)};
}

// Widens the bounds and returns the point unchanged, so that it can stand inside an expression. It
// takes scaled points without the offset, which makes the bounds independent of where the drawing
// is placed.
QPointF TAccessoryMethods::Measured(const QPointF& point) {
    FMinX = std::min(FMinX, float(point.x()));
    FMinY = std::min(FMinY, float(point.y()));
    FMaxX = std::max(FMaxX, float(point.x()));
    FMaxY = std::max(FMaxY, float(point.y()));
    return point;
}

QPoint TAccessoryMethods::Pixel(const QPointF& point) const {
    return {ClampedInt(point.x() + FTarget.Offset.x()), ClampedInt(point.y() + FTarget.Offset.y())};
}

// The values are read and measured before the canvas is looked at, so bounds and refusals are the
// same with and without one. The other shapes keep to this order too.
TScriptValue TAccessoryMethods::Line(const TArguments& a) {
    const QPointF from = Measured(Zoomed(a.Real(0), a.Real(1))) + FTarget.Offset;
    const QPointF to = Measured(Zoomed(a.Real(2), a.Real(3))) + FTarget.Offset;
    if (FTarget.Canvas)
        FTarget.Canvas->Line(from.x(), from.y(), to.x(), to.y());
    return true;
}

TScriptValue TAccessoryMethods::Polygon(const TArguments& a) {
    std::vector<TPointD> corners;
    // Takes as many corners as there are full pairs; a single value left at the end is ignored.
    for (int i = 0; i + 1 < a.Count(); i += 2) {
        const QPointF corner = Measured(Zoomed(a.Real(i), a.Real(i + 1))) + FTarget.Offset;
        corners.push_back({corner.x(), corner.y()});
    }
    if (FTarget.Canvas)
        FTarget.Canvas->PolygonF(corners);
    return true;
}

TScriptValue TAccessoryMethods::Circle(const TArguments& a) {
    const QPointF centre = Zoomed(a.Real(0), a.Real(1));
    // The box around the circle is what gets measured and drawn. At zoom 2, a circle at 10, 10
    // with radius 5 has the centre 20, 20 and the box from 10, 10 to 30, 30.
    const QPointF radius = Zoomed(a.Real(2), a.Real(2));
    const QPoint from = Pixel(Measured(centre - radius));
    const QPoint to = Pixel(Measured(centre + radius));
    if (FTarget.Canvas)
        FTarget.Canvas->Ellipse(from.x(), from.y(), to.x(), to.y());
    return true;
}

TScriptValue TAccessoryMethods::Rectangle(const TArguments& a) {
    // The bounds take the corners as given; the extra pixel is added afterwards and only for
    // drawing. The larger coordinate grows in each direction, so the corners may come in any
    // order: 0, 0 to 10, 5 is drawn to 11, 6.
    QPointF first = Measured(Zoomed(a.Real(0), a.Real(1)));
    QPointF second = Measured(Zoomed(a.Real(2), a.Real(3)));
    // A canvas leaves out a box's last row and column.
    (first.x() > second.x() ? first : second).rx() += 1;
    (first.y() > second.y() ? first : second).ry() += 1;
    if (FTarget.Canvas)
        FTarget.Canvas->Rectangle(Pixel(first).x(), Pixel(first).y(), Pixel(second).x(),
                                  Pixel(second).y());
    return true;
}

TScriptValue TAccessoryMethods::DrawImage(const TArguments& a) {
    const auto corner = [&](int index) {
        const QPointF point = Zoomed(a.Real(index), a.Real(index + 1));
        // The corner becomes whole before it is measured, so the bounds match the pixels that the
        // picture covers.
        return Pixel(Measured(QPoint(ClampedInt(point.x()), ClampedInt(point.y()))));
    };
    const QPoint from = corner(0);
    const QPoint to = corner(2);
    const QString path = ImagePath(a.Text(4));
    const bool keepsAspect = a.Boolean(5);
    if (FTarget.Canvas && FTarget.Canvas->Painter())
        a.WithPicture([&] {
            // A QRect made from two points includes the second one, so it is moved back by one
            // pixel: from 10 to 30 the picture covers 10 to 29 and is 20 wide.
            DeseneazaImagineDinStream(FOVEng.DateCache().OpenFile(path), *FTarget.Canvas->Painter(),
                                      QRect(from, to - QPoint(1, 1)), keepsAspect);
        });
    return true;
}

TScriptValue TAccessoryMethods::TextOut(const TArguments& a) {
    const QPoint place = Pixel(Zoomed(a.Real(0), a.Real(1)));
    const QString text = a.Text(2);
    // Text is drawn only in a replay, and its place does not widen the bounds.
    if (FTarget.Canvas && FTarget.IsReplay)
        FTarget.Canvas->TextOut(place.x(), place.y(), text);
    return TScriptValue::Null();
}

TScriptValue TAccessoryMethods::Brush(const TArguments& a) {
    static const QHash<QString, TBrushStyle> styles = {
        {"CLEAR", bsClear}, {"SOLID", bsSolid}, {"CROSS", bsCross}};
    const QString colour = a.Text(0).toUpper();
    const QString bitmap = a.Text(1);
    TVCLCanvasEml* canvas = FTarget.Canvas;
    if (!canvas)
        return {};
    // Takes off an earlier bitmap first, so that it does not cover the style or colour set next. A
    // bitmap file that does not exist leaves the brush without one and raises nothing.
    canvas->ResetBrushBitmap();
    if (colour == u"BITMAP") {
        if (TFolderCache& files = FOVEng.DateCache(); files.FileExists(ImagePath(bitmap)))
            a.WithPicture([&] {
                canvas->SetBrushBitmap(CreeazaBitmapDinStream(files.OpenFile(ImagePath(bitmap))),
                                       bitmap);
            });
    } else if (styles.contains(colour))
        canvas->RAREziva.SetStyle(styles.value(colour));
    else if (const std::optional<TColor> value = ColourOfNumberOrName(colour, true))
        canvas->RAREziva.SetColor(*value);
    return {};
}

TScriptValue TAccessoryMethods::Pen(const TArguments& a) {
    // Passing false shuts out the names meant for brushes only. A text that gives no colour leaves
    // the pen as it is.
    const std::optional<TColor> colour = ColourOfNumberOrName(a.Text(0).toUpper(), false);
    if (FTarget.Canvas && colour)
        FTarget.Canvas->RARAze.SetColor(*colour);
    return {};
}

TScriptValue TAccessoryMethods::Font(const TArguments& a) {
    constexpr int largestSize = 5000;
    const int size = a.Whole(0);
    const QString name = a.Text(1);
    // Only names count here; a number, which a pen would accept, leaves the font's colour alone.
    const std::optional<TColor> colour = ColourNamed(a.Text(2).toUpper(), false);
    const QString style = a.Text(3).toUpper();
    if (!FTarget.Canvas)
        return {};
    TVCLFontEml& font = FTarget.Canvas->DAROzer;
    // Zero keeps the present size. Other sizes grow with the drawing, so 10 at zoom 1.5 becomes
    // 15, and the limit holds for negative sizes as well.
    if (size != 0)
        font.SetSize(std::clamp(ClampedInt(size * FTarget.Zoom), -largestSize, largestSize));
    if (!name.isEmpty())
        font.SetName(name);
    if (colour)
        font.SetColor(*colour);
    // A text that is not empty sets all four flags anew: "BOLD" also turns italics off, and a text
    // with none of the four words clears them all. An empty text changes nothing.
    if (!style.isEmpty())
        font.SetStyle(TFontStyles()
                          .setFlag(fsBold, style.contains("BOLD"))
                          .setFlag(fsItalic, style.contains("ITALIC"))
                          .setFlag(fsUnderline, style.contains("UNDERLINE"))
                          .setFlag(fsStrikeOut, style.contains("STRIKEOUT")));
    return {};
}

TScriptValue TAccessoryMethods::Side(const TArguments& a) {
    using enum TTipFiltruInternDesenAcc;
    const QString side = a.Text(0).toUpper();
    // Holds for the calls that follow, until the next OV_Side. Any text other than INT or EXT,
    // even an empty one, lifts the restriction.
    FFiltruDesenCurent = side == u"INT" ? Int : side == u"EXT" ? Ext : Nedefinit;
    return TScriptValue::Null();
}

TScriptValue TAccessoryMethods::AddCutItem(const TArguments& a) {
    // Serves both declarations of a cut item. A Boolean at position 10 becomes "X" or an empty
    // text, while a text is passed on as it stands. The minimum order quantity at position 11 is
    // the value that a short record lacks.
    const TAccessoryCutItem item{.Caller = a.Place,
                                 .Cod = a.Text(0),
                                 .Lungime = a.Real(1),
                                 .NrBucConsum = a.Real(2),
                                 .NrBucDebitare = a.Whole(3),
                                 .Pozitie = a.Text(4),
                                 .U1 = a.Real(5),
                                 .U2 = a.Real(6),
                                 .ColourCategory = a.Text(7),
                                 .Color = a.Text(8),
                                 .ColorCode = a.Text(9),
                                 .OptiPtConsum = !a.At(10).IsBoolean() ? a.Text(10)
                                                 : a.Boolean(10)       ? "X"
                                                                       : "",
                                 .MinOrderQty = a.Real(11)};
    // Without a callback the script still gets a number, 1, so that it can go on calculating.
    return FCallbacks.AddCutItem ? FCallbacks.AddCutItem(item) : 1.0;
}

TScriptValue TAccessoryMethods::AddWeldingFrame(const TArguments& a) {
    const TAccessoryWeldingFrame frame{.Caller = a.Place,
                                       .DimX = a.Real(0),
                                       .DimY = a.Real(1),
                                       .CodPr = a.Text(2),
                                       .CategorieCuloare = a.Text(3),
                                       .Culoare = a.Text(4),
                                       .NrBuc = a.Whole(5)};
    // The values have been read by now, so a faulty one is refused even when there is no callback.
    if (FCallbacks.AddWeldingFrame)
        FCallbacks.AddWeldingFrame(frame);
    return TScriptValue::Null();
}

TScriptValue TAccessoryMethods::AddItem(const TArguments& a) {
    // X is taken only from a record long enough to hold Y as well. In one with exactly six values,
    // the sixth is not read as X.
    const bool hasSizes = a.Count() >= 7;
    const TAccessoryItem item{.Caller = a.Place,
                              .Cod = a.Text(0),
                              .Cantitate = a.Real(1),
                              .ColourCategory = a.Text(2),
                              .Color = a.Text(3),
                              .ColorCode = a.Text(4),
                              .X = hasSizes ? a.Whole(5) : 0,
                              .Y = a.Whole(6),
                              .WeightGr = a.Whole(7)};
    return FCallbacks.AddItem ? FCallbacks.AddItem(item) : 1.0;
}

void MirrorScriptCalls(TScriptCacheCalls& calls, double width, const TScriptLocale& locale) {
    // Tells how many leading pairs are points. The radius of a circle and the text of OV_TEXTOUT
    // lie behind them and stay as they are, and a name that is not listed gives 0, so its values
    // are not touched.
    static const QHash<QString, int> pointCounts = {{"OV_LINE", 2},      {"OV_RECTANGLE", 2},
                                                    {"OV_DRAWIMAGE", 2}, {"OV_POLYGON", 8},
                                                    {"OV_CIRCLE", 1},    {"OV_TEXTOUT", 1}};
    for (auto& [name, values] : calls) {
        // A recorded polygon can have fewer than eight corners, so the end is also limited by the
        // values there are.
        const qsizetype end = std::min<qsizetype>(2 * pointCounts.value(name), values.size());
        // Steps over the y values, as only x is mirrored.
        for (qsizetype x = 0; x < end; x += 2)
            values[x] = width - TScriptValue::FromVariant(values[x]).AsReal(locale);
        // Mirroring turns left and right round: with width 100, the edges 10 and 30 become 90 and
        // 70. Swapping them gives 70 and 90, so the left edge comes first again. A line does not
        // need this.
        if (end == 4 && (name == u"OV_RECTANGLE" || name == u"OV_DRAWIMAGE"))
            values.swapItemsAt(0, 2);
    }
}
