/*
 * Keeps the pens, brushes and fonts that a metafile creates, and puts the chosen one into the
 * context. A creating record is read into an object and stored under its handle; selecting looks
 * the handle up, or makes a stock object when the flag is set, and the type of what it finds
 * decides which part of the context changes. Handles are numbers picked by the file, so they may
 * be unknown or used twice.
 */
#include "platform/metafile/internal/dib.h"
#include "platform/metafile/internal/emf_format.h"
#include "platform/metafile/internal/player.h"

namespace {

// Sets the unit of the dashes even for a solid pen. User-defined dashes end in the default case,
// and ReadExtendedPen fills them in afterwards.
void SetPenStyle(TEmfPen& pen, int style) {
    using TDashes = std::vector<double>;
    const bool geometric = style & Emf::PenGeometric;
    pen.DashUnit = geometric ? TEmfPen::Widths : TEmfPen::Pixels;
    switch (style & Emf::PenStyleMask) {
    case Emf::PenNull:
        pen.Style = Qt::NoPen;
        return;
    case Emf::PenDash:
        // Geometric dashes are multiples of the pen's width, others are pixels: a dash is 3 widths
        // and a gap of 1, or 18 pixels and a gap of 6.
        pen.Dashes = geometric ? TDashes{3, 1} : TDashes{18, 6};
        break;
    case Emf::PenDot:
        pen.Dashes = geometric ? TDashes{1, 1} : TDashes{3, 3};
        break;
    case Emf::PenDashDot:
        pen.Dashes = geometric ? TDashes{3, 1, 1, 1} : TDashes{9, 6, 3, 6};
        break;
    case Emf::PenDashDotDot:
        pen.Dashes = geometric ? TDashes{3, 1, 1, 1, 1, 1} : TDashes{9, 3, 3, 3, 3, 3};
        break;
    case Emf::PenAlternate:
        pen.Dashes = {1, 1};
        break;
    default:
        return;
    }
    pen.Style = Qt::CustomDashLine;
}

QBrush ReadBrush(const TEmfRecord& record, qsizetype offset) {
    // The order is that of the hatch numbers in the file, which index it directly.
    static constexpr Qt::BrushStyle Hatches[] = {Qt::HorPattern,   Qt::VerPattern,
                                                 Qt::FDiagPattern, Qt::BDiagPattern,
                                                 Qt::CrossPattern, Qt::DiagCrossPattern};
    switch (record.Int(offset)) {
    case Emf::BrushNull:
        return Qt::NoBrush;
    case Emf::BrushHatched: {
        const quint32 hatch = record.UInt(offset + 8);
        // A hatch number past the table fills solidly in the same colour.
        return QBrush(record.Color(offset + 4),
                      hatch < std::size(Hatches) ? Hatches[hatch] : Qt::SolidPattern);
    }
    // Any other style, not just the solid one, becomes a plain colour.
    default:
        return record.Color(offset + 4);
    }
}

QBrush PatternBrush(const QImage& pattern) {
    return pattern.isNull() ? QBrush(Qt::NoBrush) : QBrush(pattern);
}

TEmfPen ReadPen(const TEmfRecord& record) {
    TEmfPen pen;
    pen.Width = std::abs(double(record.Int(16)));
    pen.Brush = record.Color(24);
    // The mask takes off the geometric bit, so these dashes are always counted in pixels.
    SetPenStyle(pen, record.Int(12) & Emf::PenStyleMask);
    return pen;
}

TEmfPen ReadExtendedPen(const TEmfRecord& record) {
    TEmfPen pen;
    const int style = record.Int(28);
    // The width counts only for geometric pens; others get 0.
    pen.Width = style & Emf::PenGeometric ? record.UInt(32) : 0;
    pen.Brush = ReadBrush(record, 36);
    const int cap = style & Emf::CapMask;
    pen.Cap = cap == Emf::CapFlat     ? Qt::FlatCap
              : cap == Emf::CapSquare ? Qt::SquareCap
                                      : Qt::RoundCap;
    const int join = style & Emf::JoinMask;
    pen.Join = join == Emf::JoinMiter   ? Qt::MiterJoin
               : join == Emf::JoinBevel ? Qt::BevelJoin
                                        : Qt::RoundJoin;

    // Must come before the user-defined dashes, whose unit replaces the one set here.
    SetPenStyle(pen, style);
    if ((style & Emf::PenStyleMask) == Emf::PenUserStyle) {
        // The count comes from the file, so it is limited to 16 lengths. Without any, the pen
        // keeps the style it had.
        const quint32 count = std::min(record.UInt(48), 16u);
        for (quint32 i = 0; i < count; ++i)
            pen.Dashes.push_back(record.UInt(52 + 4 * i));
        if (count % 2 != 0) // the second round starts with a gap
            pen.Dashes.insert(pen.Dashes.end(), pen.Dashes.begin(), pen.Dashes.end());
        if (count > 0)
            pen.Style = Qt::CustomDashLine;
        // User-defined lengths of a geometric pen are in the drawing's own units, not in widths;
        // those of other pens stay in pixels.
        if (style & Emf::PenGeometric)
            pen.DashUnit = TEmfPen::LogicalUnits;
    }
    return pen;
}

TEmfFont ReadFont(const TEmfRecord& record) {
    TEmfFont font;
    font.Height = record.Int(12);
    font.Width = std::abs(double(record.Int(16)));
    // Tenths of a degree: 900 is 90 degrees.
    font.Angle = record.Int(20) / 10.0;
    font.Weight = record.Int(28);
    const QByteArrayView flags = record.Bytes(32, 3);
    font.Italic = flags[0];
    font.Underline = flags[1];
    font.StrikeOut = flags[2];
    const QString name = record.Utf16(40, 32);
    // The field has a fixed 32 characters, and what follows the first zero is not part of the
    // name. Without a zero, left(-1) keeps them all.
    font.Name = name.left(name.indexOf(QChar(0)));
    return font;
}

TEmfObject StockObject(quint32 number) {
    TEmfPen pen;
    switch (number) {
    case 0:
        return QBrush(Qt::white);
    case 1:
        return QBrush(QColor(192, 192, 192));
    case 2:
        return QBrush(QColor(128, 128, 128));
    case 3:
        return QBrush(QColor(64, 64, 64));
    case 4:
        return QBrush(Qt::black);
    case 5:
        return QBrush(Qt::NoBrush);
    case 6:
        pen.Brush = Qt::white;
        return pen;
    case 7:
        return pen;
    case 8:
        pen.Style = Qt::NoPen;
        return pen;
    case 18:
        return QBrush(Qt::white);
    case 19:
        return pen;
    }
    // All stock fonts become the same default font.
    if (number >= 10 && number <= 17 && number != 15)
        return TEmfFont();
    return {};
}

} // namespace

bool TEmfPlayer::PlayObject(const TEmfRecord& record) {
    const auto create = [&](TEmfObject object) {
        // A handle that is already in use gets the new object in place of the old one.
        FObjects[record.UInt(8)] = std::move(object);
        return true;
    };
    switch (record.Type()) {
    case Emf::CreatePen:
        return create(ReadPen(record));
    case Emf::ExtCreatePen:
        return create(ReadExtendedPen(record));
    case Emf::CreateBrush:
        // The handle takes the four bytes at 8, so the brush starts at 12.
        return create(ReadBrush(record, 12));
    case Emf::CreateMonoBrush:
        return create(PatternBrush(ReadMonochromeDib(record, 16)));
    case Emf::CreateDIBPatternBrush:
        // Drops any alpha. A picture that can't be read stays null through the conversion, and
        // PatternBrush makes it a brush that paints nothing.
        return create(PatternBrush(ReadDib(record, 16).convertToFormat(QImage::Format_RGB32)));
    case Emf::CreateFont:
        return create(ReadFont(record));
    case Emf::DeleteObject:
        // An unknown handle is no error here.
        FObjects.erase(record.UInt(8));
        return true;
    case Emf::SelectObject:
        Select(record.UInt(8));
        return true;
    }
    return false;
}

// The context gets a copy, so deleting the object later, or using its handle again, doesn't change
// what is selected.
void TEmfPlayer::Select(quint32 handle) {
    TEmfObject object;
    // The flag is taken off before the number is looked up: 0x80000005 is stock object 5, the
    // empty brush.
    if (handle & Emf::StockObject)
        object = StockObject(handle & ~Emf::StockObject);
    else if (const auto found = FObjects.find(handle); found != FObjects.end())
        object = found->second;

    if (const auto* pen = std::get_if<TEmfPen>(&object))
        FContext.Pen = *pen;
    else if (const auto* brush = std::get_if<QBrush>(&object))
        FContext.Brush = *brush;
    else if (const auto* font = std::get_if<TEmfFont>(&object))
        FContext.Font = *font;
}
