#include "foundation/drawing/dxf.h"
#include "foundation/drawing/internal/dxf_colours.h"
#include "foundation/drawing/internal/dxf_shapes.h"
#include "platform/base/code_pages.h"
#include "platform/base/errors.h"

#include <QStringDecoder>
#include <QTransform>

#include <cmath>
#include <optional>

// A file is a list of groups: a line with the code that tells the value's meaning, and a line with
// the value.

namespace {

constexpr double MaxCoordinate = 1e9;

struct TGroup {
    int Code = 0;
    QByteArrayView Value;
    int Line = 0;

    QByteArrayView Name() const { return Value.trimmed(); }
    double Number() const {
        bool ok = false;
        const double number = Name().toDouble(&ok);
        if (!ok || !(std::abs(number) <= MaxCoordinate))
            throw EFormatError(
                QString("Damaged DXF drawing: line %1 holds no usable number.").arg(Line));
        return number;
    }
};

class TGroups {
public:
    explicit TGroups(QByteArrayView file) : FLeft(file) {}

    /// False at the end of the file.
    bool Next(TGroup& group) {
        if (FLeft.trimmed().isEmpty())
            return false;
        bool ok = false;
        group.Code = NextLine().trimmed().toInt(&ok);
        if (!ok || FLeft.isEmpty())
            throw EFormatError(
                QString("Damaged DXF drawing: line %1 holds no group code.").arg(FLine));
        group.Value = NextLine();
        group.Line = FLine;
        return true;
    }

private:
    QByteArrayView NextLine() {
        ++FLine;
        const qsizetype end = FLeft.indexOf('\n');
        QByteArrayView line = end < 0 ? FLeft : FLeft.first(end);
        FLeft = end < 0 ? QByteArrayView() : FLeft.sliced(end + 1);
        return line.endsWith('\r') ? line.chopped(1) : line;
    }

    QByteArrayView FLeft;
    int FLine = 0;
};

/// The groups of one entity.
class TEntityGroups {
public:
    void Clear() { FGroups.clear(); }
    void Add(const TGroup& group) { FGroups.push_back(group); }
    auto begin() const { return FGroups.begin(); }
    auto end() const { return FGroups.end(); }

    const TGroup* Find(int code) const {
        const auto found = std::find_if(begin(), end(),
                                        [code](const TGroup& group) { return group.Code == code; });
        return found == end() ? nullptr : &*found;
    }
    double Number(int code, double defaultValue = 0) const {
        const TGroup* group = Find(code);
        return group ? group->Number() : defaultValue;
    }
    TPointD Point(int xCode) const { return {Number(xCode), Number(xCode + 10)}; }

private:
    std::vector<TGroup> FGroups;
};

QString ReadText(QByteArrayView bytes) {
    QStringDecoder utf8(QStringDecoder::Utf8);
    QString text = utf8(bytes);
    if (utf8.hasError())
        text = DecodeText(bytes, 1250);
    for (qsizetype at = 0; (at = text.indexOf("\\U+", at)) >= 0; ++at) {
        bool ok = false;
        const ushort code = text.mid(at + 3, 4).toUShort(&ok, 16);
        if (ok)
            text.replace(at, 7, QChar(code));
    }
    return text.replace("%%d", "°", Qt::CaseInsensitive)
        .replace("%%p", "±", Qt::CaseInsensitive)
        .replace("%%c", "⌀", Qt::CaseInsensitive)
        .replace("%%u", "", Qt::CaseInsensitive)
        .replace("%%o", "", Qt::CaseInsensitive);
}

QByteArray WriteText(const QString& text) {
    QByteArray bytes;
    for (const QChar c : text)
        if (c.unicode() < ' ')
            bytes += ' ';
        else if (c.unicode() < 127)
            bytes += char(c.unicode());
        else
            bytes += "\\U+" + QByteArray::number(c.unicode(), 16).rightJustified(4, '0').toUpper();
    return bytes;
}

TDXFShape ReadTextEntity(const TEntityGroups& groups) {
    TDXFText text{groups.Point(10), groups.Number(40), groups.Number(50), {}};
    if (const TGroup* value = groups.Find(1))
        text.Text = ReadText(value->Value);
    const int horizontal = int(groups.Number(72));
    const int vertical = int(groups.Number(73));
    if (horizontal == 4) { // the middle both ways
        text.HAlign = TDXFText::Centre;
        text.VAlign = TDXFText::Middle;
    } else if (horizontal == 1 || horizontal == 2) {
        text.HAlign = TDXFText::THAlign(horizontal);
    }
    if (vertical >= 1 && vertical <= 3)
        text.VAlign = TDXFText::TVAlign(vertical);
    const bool aligned = text.HAlign != TDXFText::Left || text.VAlign != TDXFText::Baseline;
    if (aligned && groups.Find(11))
        text.Position = groups.Point(11);
    return text;
}

TDXFShape ReadLightPolyline(const TEntityGroups& groups) {
    TDXFPolyline polyline;
    polyline.Closed = int(groups.Number(70)) & 1;
    for (const TGroup& group : groups) {
        if (group.Code == 10)
            polyline.Vertices.push_back({{group.Number(), 0}});
        else if (polyline.Vertices.empty())
            continue;
        else if (group.Code == 20)
            polyline.Vertices.back().P.Y = group.Number();
        else if (group.Code == 42)
            polyline.Vertices.back().Bulge = group.Number();
    }
    return polyline;
}

class TReader {
public:
    explicit TReader(TOVDXF& document) : FDocument(document) {}

    void Read(const QByteArray& file) {
        TGroups groups(file);
        TGroup group;
        bool inEntities = false, found = false, startsSection = false;
        while (groups.Next(group)) {
            if (group.Code == 0) {
                EndEntity();
                inEntities = inEntities && group.Name() != "ENDSEC";
                FKind = inEntities ? group.Name() : QByteArrayView();
            } else if (startsSection && group.Name() == "ENTITIES") {
                inEntities = found = true;
            } else if (!FKind.isEmpty()) {
                FGroups.Add(group);
            }
            startsSection = group.Code == 0 && group.Name() == "SECTION";
        }
        EndEntity();
        if (!found)
            throw EFormatError("This isn't a DXF drawing.");
    }

private:
    void EndEntity() {
        if (FKind == "LINE")
            Add(TDXFLine{FGroups.Point(10), FGroups.Point(11)}, FGroups);
        else if (FKind == "CIRCLE")
            Add(TDXFCircle{FGroups.Point(10), FGroups.Number(40)}, FGroups);
        else if (FKind == "ARC")
            Add(TDXFArc{FGroups.Point(10), FGroups.Number(40), FGroups.Number(50),
                        FGroups.Number(51)},
                FGroups);
        else if (FKind == "TEXT")
            Add(ReadTextEntity(FGroups), FGroups);
        else if (FKind == "LWPOLYLINE")
            Add(ReadLightPolyline(FGroups), FGroups);
        else if (FKind == "POLYLINE")
            StartPolyline();
        else if (FKind == "VERTEX" && FPolyline)
            AddVertex();
        else if (FKind == "SEQEND" && FPolyline)
            Add(*std::exchange(FPolyline, std::nullopt), FPolylineGroups);
        FGroups.Clear();
        FKind = {};
    }

    void StartPolyline() {
        constexpr int ClosedFlag = 1, MeshFlags = 16 | 64;
        const int flags = int(FGroups.Number(70));
        FPolyline.reset();
        if (!(flags & MeshFlags))
            FPolyline = TDXFPolyline{{}, bool(flags & ClosedFlag)};
        FPolylineGroups = FGroups;
    }

    void AddVertex() {
        constexpr int ControlPointFlag = 16; // of a curve that the other vertices follow
        if (!(int(FGroups.Number(70)) & ControlPointFlag))
            FPolyline->Vertices.push_back({FGroups.Point(10), FGroups.Number(42)});
    }

    void Add(TDXFShape shape, const TEntityGroups& groups) {
        // Mirrored entities may be kept as seen from below; lines never are.
        if (groups.Number(230, 1) < 0 && !std::holds_alternative<TDXFLine>(shape))
            shape = Transformed(shape, QTransform::fromScale(-1, 1));
        FDocument.Add({std::move(shape), ColourOfNumber(int(groups.Number(62)))});
    }

    TOVDXF& FDocument;
    QByteArrayView FKind; ///< of the entity whose groups are being read
    TEntityGroups FGroups;
    std::optional<TDXFPolyline> FPolyline; ///< whose vertices are being read
    TEntityGroups FPolylineGroups;
};

class TWriter {
public:
    QByteArray Write(const std::vector<TDXFEntity>& entities) {
        Add(0, "SECTION");
        Add(2, "ENTITIES");
        for (const TDXFEntity& entity : entities) {
            FColour = NumberOfColour(entity.Colour);
            std::visit([this](const auto& shape) { AddShape(shape); }, entity.Shape);
        }
        Add(0, "ENDSEC");
        Add(0, "EOF");
        return FFile;
    }

private:
    void Add(int code, const QByteArray& value) {
        FFile += QByteArray::number(code) + "\r\n" + value + "\r\n";
    }
    void Add(int code, int value) { Add(code, QByteArray::number(value)); }
    void Add(int code, double value) { Add(code, QByteArray::number(value, 'f', 6)); }
    void AddPoint(int code, const TPointD& point) {
        Add(code, point.X);
        Add(code + 10, point.Y);
    }
    void Start(const char* kind) {
        Add(0, kind);
        Add(8, "0"); // the layer
        if (FColour > 0)
            Add(62, FColour);
    }

    void AddShape(const TDXFLine& line) {
        Start("LINE");
        AddPoint(10, line.P1);
        AddPoint(11, line.P2);
    }
    void AddShape(const TDXFCircle& circle) {
        Start("CIRCLE");
        AddPoint(10, circle.Centre);
        Add(40, circle.Radius);
    }
    void AddShape(const TDXFArc& arc) {
        Start("ARC");
        AddPoint(10, arc.Centre);
        Add(40, arc.Radius);
        Add(50, arc.StartAngle);
        Add(51, arc.EndAngle);
    }
    void AddShape(const TDXFText& text) {
        Start("TEXT");
        AddPoint(10, text.Position);
        Add(40, text.Height);
        Add(1, WriteText(text.Text));
        Add(50, text.Angle);
        if (text.HAlign != TDXFText::Left || text.VAlign != TDXFText::Baseline) {
            Add(72, int(text.HAlign));
            AddPoint(11, text.Position);
            Add(73, int(text.VAlign));
        }
    }
    void AddShape(const TDXFPolyline& polyline) {
        Start("POLYLINE");
        Add(66, 1); // vertices follow
        AddPoint(10, {});
        Add(70, int(polyline.Closed));
        for (const TDXFPolyline::TVertex& vertex : polyline.Vertices) {
            Start("VERTEX");
            AddPoint(10, vertex.P);
            if (vertex.Bulge != 0)
                Add(42, vertex.Bulge);
        }
        Start("SEQEND");
    }

    QByteArray FFile;
    int FColour = 0;
};

} // namespace

void TOVDXF::AddFromStream(const QByteArray& file, const QStringList& commands) {
    TOVDXF document;
    TReader(document).Read(file);
    CutPasteEntities(document, commands);
}

QByteArray TOVDXF::SaveToBytes() const {
    return TWriter().Write(FEntities);
}
