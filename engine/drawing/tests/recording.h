#pragma once

#include "engine/drawing/item_drawing.h"
#include "engine/model/model_state.h"
#include "engine/testing/model_engine.h"
#include "foundation/drawing/canvas.h"
#include "platform/testing/print.h"
#include "samples/gallery/gallery.h"

#include <QtMath>

#include <gmock/gmock.h>
#include <set>

/// What was drawn at a unit to the millimetre, with Y downward as in the model.
class TRecording {
public:
    /// A line's ends, or an arc's ends and middle, in tenths of a millimetre and in either order.
    using TStroke = std::set<std::pair<int, int>>;

    TOVDXF Document;

    explicit TRecording(TOVDXF document) : Document(std::move(document)) {}
    explicit TRecording(const std::function<void(const TDrawingView&)>& draw) {
        TVCLCanvasEml canvas(Document, 254);
        draw({canvas, 254, {}, 0.1});
    }
    TRecording(TObjComanda& item, const TDrawingOptions& options)
        : TRecording([&](const TDrawingView& view) { DrawItem(item, view, options); }) {}

    static TStroke Stroke(const std::vector<TPointD>& points) {
        TStroke stroke;
        for (const TPointD& point : points) // the bias keeps round numbers off the halves
            stroke.emplace(qRound(point.X * 10 + 0.013), qRound(point.Y * 10 + 0.013));
        return stroke;
    }

    /// With a width, as a mirror shows them.
    std::set<TStroke> Strokes(double mirroredIn = 0) const {
        std::set<TStroke> strokes;
        const auto add = [&](std::vector<TPointD> points) {
            for (TPointD& point : points)
                point = {mirroredIn > 0 ? mirroredIn - point.X : point.X, -point.Y};
            if (const TStroke stroke = Stroke(points); stroke.size() > 1)
                strokes.insert(stroke);
        };
        for (const TDXFEntity& entity : Document.Entities()) {
            if (const auto* line = std::get_if<TDXFLine>(&entity.Shape))
                add({line->P1, line->P2});
            if (const auto* arc = std::get_if<TDXFArc>(&entity.Shape)) {
                const double sweep = NormalizedAngle(arc->EndAngle - arc->StartAngle);
                add({OnArc(*arc, 0), OnArc(*arc, sweep / 2), OnArc(*arc, sweep)});
            }
            if (const auto* path = std::get_if<TDXFPolyline>(&entity.Shape))
                for (size_t count = path->Vertices.size(), i = path->Closed ? 0 : 1; i < count; ++i)
                    add({path->Vertices[(i + count - 1) % count].P, path->Vertices[i].P});
        }
        return strokes;
    }

    bool Has(const std::vector<TPointD>& stroke) const {
        return Strokes().contains(Stroke(stroke));
    }

    /// Those whose base line begins in the box, in the order of writing.
    QStringList Texts(const TBounds& box = {-1e9, 1e9, -1e9, 1e9}) const {
        QStringList texts;
        for (const TDXFEntity& entity : Document.Entities())
            if (const auto* text = std::get_if<TDXFText>(&entity.Shape))
                if (const double x = text->Position.X, y = -text->Position.Y;
                    x >= box.XMin && x <= box.XMax && y >= box.YMin && y <= box.YMax)
                    texts << text->Text;
        return texts;
    }

private:
    static TPointD OnArc(const TDXFArc& arc, double degrees) {
        return RotestePunct(arc.Centre + TPointD{arc.Radius, 0}, arc.Centre,
                            qDegreesToRadians(arc.StartAngle + degrees));
    }
};

inline constexpr TDrawingOptions OnlyLines{.DeseneazaCote = TTipDesenCoteFU::Nu, .Color = false};

class TDrawingTest : public testing::Test {
protected:
    void LookFrom(TTipViewSide side) { Engine.VarDefO().SetTipVedereIntExt(side); }
    TFereastraUsa& Window(const QString& name) { return AddGalleryWindow(*Order, name); }

    TModelEngine Engine;
    const std::unique_ptr<TComandaCFU> Order = NewOrder(Engine);
};
