/*
 * Encodes a value with zint and draws the result as filled rectangles. GetData chooses the value,
 * has EncodeBarcode turn it into marks measured in modules, the width of a narrow bar, and keeps
 * them in FSymbol. With AutoSize it also fits the view to them. DrawContent needs only FSymbol, so
 * GetData has to run first, but the data may be gone by then. A value that can't be encoded gives
 * a symbol without marks, whose caption is the message shown in place of the bars.
 */
#include "platform/report/views/barcode_view.h"

#include "platform/base/error_text.h"
#include "platform/data/field.h"
#include "platform/report/views/text/expression_text.h"

#include <QPainter>
#include <QPainterPath>
#include <QStringDecoder>

#include <cmath>
#include <zint.h>

namespace {

struct TSymbology {
    const char* Name;
    int Zint;
    // Bars and gaps are either narrow or wide, and the view's WideBarRatio says how wide.
    bool HasWideBars = false;
    int Digits = 0; ///< of a code of fixed length, without its check digit
};

// BarcodeTypeNames lists the kinds in this order. Kinds may share an encoder: EAN-8 and EAN-13
// differ only in their number of digits, 7 or 12.
constexpr TSymbology Symbologies[] = {
    {"bcCode_2_5_interleaved", BARCODE_C25INTER, true},
    {"bcCode_2_5_industrial", BARCODE_C25IND, true},
    {"bcCode_2_5_matrix", BARCODE_C25STANDARD, true},
    {"bcCode39", BARCODE_CODE39, true},
    {"bcCode39Extended", BARCODE_EXCODE39, true},
    {"bcCode128", BARCODE_CODE128},
    {"bcCode128A", BARCODE_CODE128B},
    {"bcCode128B", BARCODE_CODE128B},
    {"bcCode128C", BARCODE_CODE128},
    {"bcCode93", BARCODE_CODE93},
    {"bcCode93Extended", BARCODE_CODE93},
    {"bcCodeMSI", BARCODE_MSI_PLESSEY},
    {"bcCodeCodabar", BARCODE_CODABAR, true},
    {"bcCodeEAN8", BARCODE_EANX, false, 7},
    {"bcCodeEAN13", BARCODE_EANX, false, 12},
    {"bcCodeUPC_A", BARCODE_UPCA, false, 11},
    {"bcCodeUPC_E0", BARCODE_UPCE, false, 6},
    {"bcCodeEAN128", BARCODE_GS1_128},
    {"bcCodeEAN128A", BARCODE_GS1_128},
    {"bcCodeEAN128B", BARCODE_GS1_128},
    {"bcCodeEAN128C", BARCODE_GS1_128},
    {"bcGS1Code128", BARCODE_GS1_128},
    {"bcCodeQR", BARCODE_QRCODE},
    {"bcCodeDataMatrix", BARCODE_DATAMATRIX},
    {"bcCodePDF417", BARCODE_PDF417},
    {"bcCodeAztec", BARCODE_AZTEC},
};

/// The room of an EAN-13's first digit, which has no bars of its own.
constexpr int LeadingDigitModules = 8;

/// Sets the encoder's options, and answers the value in the form that it takes.
QString PrepareEncoder(zint_symbol& encoder, const TSymbology& kind, const TBarcodeView& view,
                       QString value) {
    encoder.symbology = kind.Zint;
    encoder.input_mode = UNICODE_MODE;
    if (kind.Digits > 0) {
        // A check digit that came with the value is checked, unless a new one is asked for.
        const bool hasCheckDigit = value.size() == kind.Digits + 1;
        if (hasCheckDigit && view.CalcCheckSum)
            value.chop(1);
        else if (hasCheckDigit && kind.Zint == BARCODE_EANX)
            encoder.symbology = BARCODE_EANX_CHK;
        // Short values get zeros in front: "123" as an EAN-8 becomes "0000123". Longer ones aren't
        // cut, so a check digit that is kept passes through.
        return value.rightJustified(kind.Digits, '0');
    }
    switch (kind.Zint) {
    case BARCODE_GS1_128:
        encoder.input_mode = GS1_MODE | GS1PARENS_MODE | GS1NOCHECK_MODE;
        // The encoder is told to expect identifiers in parentheses. A value without them has its
        // first two characters taken as one: "0112345" becomes "(01)12345".
        return value.startsWith('(') ? value : '(' + value.left(2) + ')' + value.mid(2);
    case BARCODE_CODABAR:
        // The code needs a letter at each end, so "123" becomes "A123B". The value mustn't be
        // empty here, which GetData ensures.
        return value.front().isLetter() ? value : 'A' + value + 'B';
    case BARCODE_QRCODE:
        // ecM, ecQ and ecH give 2, 3 and 4. Any other name isn't found, and -1 + 2 gives 1, the
        // lowest level.
        encoder.option_1 = int(QStringList{"ecM", "ecQ", "ecH"}.indexOf(view.ErrorLevel)) + 2;
        [[fallthrough]];
    case BARCODE_DATAMATRIX:
    case BARCODE_PDF417:
    case BARCODE_AZTEC:
        constexpr int Utf8Interpretation = 26;
        // Only text beyond ASCII has more UTF-8 bytes than characters: "é" is one character and
        // two bytes. Plain ASCII goes without the extra mark in the symbol.
        if (value.toUtf8().size() != value.size())
            encoder.eci = Utf8Interpretation;
        return value;
    }
    if (view.CalcCheckSum && (kind.HasWideBars || kind.Zint == BARCODE_MSI_PLESSEY))
        encoder.option_2 = 1;
    return value;
}

TBarcodeView::TSymbol MarksOf(const zint_symbol& encoded, const TSymbology& kind,
                              const TBarcodeView& view) {
    const auto isDark = [&](int row, int x) {
        // Eight modules share a byte, the lowest bit first: module 10 is bit 2 of byte 1.
        return (encoded.encoded_data[row][x / 8] >> (x % 8)) & 1;
    };
    const double rowHeight = kind.Zint == BARCODE_PDF417 ? 3 : 1;
    // The width starts at 0 and grows with the dark marks, so light modules at the end of a row
    // don't count.
    TBarcodeView::TSymbol symbol{{}, {0, encoded.rows * rowHeight}, encoded.rows == 1, {}};
    for (int row = 0; row < encoded.rows; ++row) {
        double left = kind.Digits == 12 && view.ShowText ? LeadingDigitModules : 0;
        for (int x = 0, end = 0; x < encoded.width; x = end) {
            // Joins neighbours of one colour into a single run. Module x equals itself, so a run
            // has at least one module and the outer loop moves on.
            while (end < encoded.width && isDark(row, end) == isDark(row, x))
                ++end;
            // In codes with wide bars, each run of more than one module gets the view's ratio,
            // dark or light: with 2.5, runs of two and of three modules both become 2.5 wide.
            const double width =
                kind.HasWideBars && end - x > 1 ? std::clamp(view.WideBarRatio, 2.0, 3.0) : end - x;
            if (isDark(row, x)) {
                symbol.Marks.append({left, row * rowHeight, width, rowHeight});
                symbol.Size.setWidth(std::max(symbol.Size.width(), left + width));
            }
            left += width;
        }
    }
    return symbol;
}

/// Nothing when a code of that kind can't hold the value.
std::optional<TBarcodeView::TSymbol> SymbolOfKind(const TSymbology& kind, const TBarcodeView& view,
                                                  const QString& value) {
    // The deleter frees the encoder on the failing path, too. The marks and the caption are copied
    // out before that.
    const std::unique_ptr<zint_symbol, void (*)(zint_symbol*)> encoder(ZBarcode_Create(),
                                                                       ZBarcode_Delete);
    const QByteArray bytes = PrepareEncoder(*encoder, kind, view, value).toUtf8();
    const auto source = reinterpret_cast<const unsigned char*>(bytes.constData());
    // Results below ZINT_ERROR are warnings, and their symbol is used.
    if (ZBarcode_Encode(encoder.get(), source, int(bytes.size())) >= ZINT_ERROR)
        return {};
    TBarcodeView::TSymbol symbol = MarksOf(*encoder, kind, view);
    // These kinds may print more digits than were given, such as a check digit or a zero in front,
    // so the caption comes from the encoder. Others show the value as given: a Codabar "123"
    // without its added A and B.
    const bool addsDigits = kind.Digits > 0 || kind.Zint == BARCODE_C25INTER;
    symbol.Caption = addsDigits ? reinterpret_cast<const char*>(encoder->text) : value;
    return symbol;
}

TBarcodeView::TSymbol EncodeBarcode(const TBarcodeView& view, const QString& value) {
    for (const TSymbology& kind : Symbologies) {
        if (view.BarType.compare(QLatin1String(kind.Name), Qt::CaseInsensitive) != 0)
            continue;
        std::optional<TBarcodeView::TSymbol> symbol = SymbolOfKind(kind, view, value);
        if (!symbol && kind.Zint == BARCODE_GS1_128) // the same bars hold other texts, too
            symbol = SymbolOfKind({kind.Name, BARCODE_CODE128}, view, value);
        if (symbol)
            return *symbol;
    }
    // Reached by an unknown kind as well as by a value that doesn't fit. Having no marks is what
    // tells the callers that the caption is a message.
    return {
        {}, {}, true, ErrorText("%s is no barcode of the kind %s", {value.left(60), view.BarType})};
}

/// Pictures and printers tell their resolution. A PDF or a metafile is shown at any.
bool HasKnownDots(const QPainter& painter) {
    const int device = painter.device()->devType();
    return device == QInternal::Image || device == QInternal::Printer;
}

QPointF OnWholeDot(const QPainter& painter, const QPointF& point) {
    // The painter's rotation and scale are part of this transform, so they must be set before a
    // point is rounded.
    const QTransform toDots = painter.deviceTransform();
    const QPointF dots = toDots.map(point);
    return toDots.inverted().map(QPointF(std::round(dots.x()), std::round(dots.y())));
}

} // namespace

double TBarcodeView::CaptionHeight() const {
    return ShowText ? Font.Em() + 2 : 0;
}

void TBarcodeView::GetData(IViewData& data) {
    // A bound field comes first, then Expression, and Text only when both are missing. An
    // Expression that starts with "[" is text with expressions in it. Otherwise the whole of it is
    // evaluated.
    QString value = Text;
    if (const TField* field = BoundField(data))
        value = field->AsString();
    else if (Expression.trimmed().startsWith('['))
        value = TExpressionText(Expression).Expanded(data);
    else if (!Expression.trimmed().isEmpty())
        value = data.Evaluate(Expression).OrEmpty().AsText(data.Locale());
    // An empty value gives neither bars nor a message, and no warning below.
    FSymbol = value.isEmpty() ? TSymbol() : EncodeBarcode(*this, value);
    if (FSymbol.Marks.isEmpty() && !value.isEmpty())
        data.Warn(FSymbol.Caption);
    if (FSymbol.Marks.isEmpty() || !AutoSize)
        return;

    // The width before the change is needed to keep the alignment: if 100 shrinks to 60 and the
    // aligned part is 0.5, the view moves right by 20. A code of one row keeps its designed
    // height, or its width when upright.
    const double designedWidth = Width;
    (IsUpright() ? Height : Width) = FSymbol.Size.width() * ModuleSize();
    if (!FSymbol.IsRow)
        (IsUpright() ? Width : Height) = FSymbol.Size.height() * ModuleSize() + CaptionHeight();
    Left += (designedWidth - Width) * AlignedPart(HAlign);
}

void TBarcodeView::DrawCaption(QPainter& painter, const QRectF& box) const {
    const TParagraph caption{{{FSymbol.Caption, TTextStyle::Of(Font)}}, THAlign::Center};
    const TTextLines lines = LayOutText({caption}, {box.width(), FSymbol.Marks.isEmpty()});
    for (const TTextLine& line : lines)
        DrawTextLine(painter, line, box.topLeft());
}

void TBarcodeView::DrawContent(const TViewCanvas& canvas) const {
    QPainter& painter = canvas.Painter;
    // The box lies around the origin with its sides swapped for an upright code, so that after the
    // turn everything below can draw as if the code lay flat.
    QRectF box({}, IsUpright() ? Box().size().transposed() : Box().size());
    box.moveCenter({});
    painter.translate(Box().center());
    // Whole-number division leaves only quarter turns: 100 becomes 90. The minus makes them run
    // counterclockwise, as Qt turns clockwise.
    painter.rotate(-Rotation / 90 * 90);
    // Also keeps a width of 0 out of the division below.
    if (FSymbol.Marks.isEmpty())
        return DrawCaption(painter, box);

    const double height = std::max(box.height() - CaptionHeight(), 1.0);
    double across = AutoSize ? ModuleSize() : box.width() / FSymbol.Size.width();
    // Modules of a two-dimensional code keep their proportions, so the tighter side decides: 20 by
    // 20 modules in 100 by 60 units get 3 units each, not 5.
    if (!FSymbol.IsRow && !AutoSize)
        across = std::min(across, height / FSymbol.Size.height());

    // A reader needs bars of even widths: each has whole dots where those are known. A code may
    // stand out of its place by one narrow bar.
    const double dot = 1 / canvas.Scale;
    // At least 2, so that the divisor below isn't 0.
    const double narrowBars = std::max(FSymbol.Size.width(), 2.0);
    // The allowance of one bar can save a dot: 95 modules of 2.98 dots give 2.98 * 95 / 94 = 3.01,
    // so 3 dots each instead of 2. The code is then 285 dots wide in a place of 283.1.
    const double dots = std::floor(across / dot * narrowBars / (narrowBars - 1));
    // Where a module is thinner than a dot, the exact widths are kept, as rounding could make bars
    // vanish.
    const bool hasWholeDots = dots >= 1 && HasKnownDots(painter);
    if (hasWholeDots)
        across = dots * dot;
    const double down = FSymbol.IsRow ? height : across;
    const double width = FSymbol.Size.width() * across;
    QPointF corner(box.left() + (box.width() - width) * AlignedPart(HAlign), box.top());
    if (hasWholeDots)
        corner = OnWholeDot(painter, corner);

    // One path, so that no seams show between the rows. A printer blackens each dot that a bar
    // touches: it stays clear of its neighbours'.
    const double inset = hasWholeDots ? 0.15 * dot : 0;
    // Rounds each edge by its distance from the corner rather than adding up rounded widths, so
    // errors don't pile up along the code. With 3 dots to a module, an edge at 2.5 modules falls
    // on dot 8.
    const auto placeOf = [&](double modules) {
        return corner.x() + (hasWholeDots ? std::round(modules * dots) * dot : modules * across);
    };
    QPainterPath marks;
    // Keeps places filled where marks overlap. The default rule would leave them blank.
    marks.setFillRule(Qt::WindingFill);
    for (const QRectF& mark : FSymbol.Marks)
        marks.addRect(
            QRectF(QPointF(placeOf(mark.left()) + inset, corner.y() + mark.top() * down),
                   QPointF(placeOf(mark.right()) - inset, corner.y() + mark.bottom() * down)));
    painter.setRenderHint(QPainter::Antialiasing, false);
    painter.fillPath(marks, ReportColour(ColorBar));
    if (ShowText)
        DrawCaption(painter, {corner.x(), box.top() + FSymbol.Size.height() * down + 1, width, 0});
}

QStringList BarcodeTypeNames() {
    QStringList names;
    for (const TSymbology& kind : Symbologies)
        names.append(kind.Name);
    return names;
}

void AddBarcodeClasses(TReportClasses& classes) {
    using T = TBarcodeView;
    classes.Add<T>("TfrxBarCodeView", "TfrxView")
        .Property("BarType", &T::BarType)
        .Property("Text", &T::Text)
        .Property("Expression", &T::Expression)
        .Property("Zoom", &T::Zoom)
        .Property("WideBarRatio", &T::WideBarRatio)
        .Property("CalcCheckSum", &T::CalcCheckSum)
        .Property("ShowText", &T::ShowText)
        .Property("AutoSize", &T::AutoSize)
        .Property("Rotation", &T::Rotation)
        .Property("ColorBar", &T::ColorBar)
        .Choice("HAlign", HAlignNames(), &T::HAlign);
    // The second class takes over the properties of the first, so it is added after it. It starts
    // as PDF417 until the report names another BarType.
    classes
        .Add<T>("TfrxBarcode2DView", "TfrxBarCodeView",
                [](T& view) { view.BarType = "bcCodePDF417"; })
        .Property("BarProperties.PixelSize", &T::PixelSize)
        .Property("BarProperties.ErrorLevels", &T::ErrorLevel)
        .Computed(
            "HexData", [](const T&) { return QString(); },
            [](T& view, const QString& hex) {
                // The hex digits hold UTF-16 text with the low byte first: "41004200" gives "AB".
                // An empty string leaves Text alone, and reading the property back always gives an
                // empty one.
                if (!hex.isEmpty())
                    view.Text = QStringDecoder(QStringDecoder::Utf16LE)(
                        QByteArray::fromHex(hex.toLatin1()));
            });
}
