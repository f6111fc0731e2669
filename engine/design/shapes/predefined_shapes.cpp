/*
 * Collects outlines as plain lists of corners, first the built-in ones and then the rows of a
 * catalogue table, and turns each into a shape. Only that last step decides what a list means: two
 * corners become a pair of arches, and the threshold number marks a side only for doors. The order
 * of the lists is the order of the result.
 */
#include "engine/design/shapes/predefined_shapes.h"

#include "engine/core/engine_base.h"
#include "engine/design/shapes/shape_changes.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/data/zd_client_dataset.h"

namespace {

// Side n runs from corner n to the next one, counted from 0 and clockwise with Y downwards. In the
// first shape side 2 runs from (100, 100) to (0, 100), which is the bottom.
struct TPredefinedShape {
    int Threshold; ///< the number of the side that becomes a door's threshold, or −1
    std::vector<TPointD> Corners;
};

std::vector<TPredefinedShape> BuiltInShapes(bool forDoors) {
    // clang-format off
    std::vector<TPredefinedShape> shapes{
        {2, {{0, 0}, {100, 0}, {100, 100}, {0, 100}}},
        // Two arches
        {-1, {{0, 100}, {400, 100}}},
        {-1, {{100, 0}, {100, 400}}},
        // A gable
        {3, {{0, 40}, {50, 0}, {100, 40}, {100, 100}, {0, 100}}},
        // Triangles
        {-1, {{0, 0}, {100, 100}, {0, 100}}},
        {-1, {{0, 100}, {100, 0}, {100, 100}}},
        {-1, {{100, 0}, {0, 100}, {0, 0}}},
        {-1, {{100, 100}, {0, 0}, {100, 0}}},
        // Squares without a corner
        {-1, {{0, 0}, {50, 0}, {100, 50}, {100, 100}, {0, 100}}},
        {-1, {{50, 0}, {100, 0}, {100, 100}, {0, 100}, {0, 50}}},
        {-1, {{0, 0}, {100, 0}, {100, 50}, {50, 100}, {0, 100}}},
        {-1, {{0, 0}, {100, 0}, {100, 100}, {50, 100}, {0, 50}}},
        // Six, seven and eight sides, and a kite
        {3, {{250, 0}, {750, 0}, {1000, 500}, {750, 1000}, {250, 1000}, {0, 500}}},
        {3, {{500, 0}, {1000, 250}, {1000, 750}, {750, 1000}, {250, 1000}, {0, 750}, {0, 250}}},
        {4, {{250, 0}, {750, 0}, {1000, 250}, {1000, 750}, {750, 1000}, {250, 1000}, {0, 750},
             {0, 250}}},
        {-1, {{50, 0}, {100, 25}, {50, 100}, {0, 25}}}};
    // Doors with fixed fields beside them: the threshold is a part of the bottom
    if (forDoors)
        shapes.insert(shapes.end(), {
            {2, {{0, 0}, {100, 0}, {100, 100}, {50, 100}, {0, 100}}},
            {3, {{0, 0}, {100, 0}, {100, 100}, {50, 100}, {0, 100}}},
            {3, {{0, 0}, {100, 0}, {100, 100}, {67, 100}, {33, 100}, {0, 100}}}});
    // clang-format on
    return shapes;
}

/// Without corners when the table lacks a column that the row asks for.
TPredefinedShape ShapeInRow(const TDataSet& table) {
    // A row with NRLATURI 3 needs the columns X0, Y0 to X2, Y2.
    TPredefinedShape shape{CitesteCampInteger(table, "LATURAPRAG"), {}};
    for (int nr = 0, count = CitesteCampInteger(table, "NRLATURI"); nr < count; ++nr) {
        const QString x = "X" + QString::number(nr);
        const QString y = "Y" + QString::number(nr);
        // The corners read so far are dropped, but the threshold is kept: it decides whether the
        // row still takes a place among the doors.
        if (!table.FindField(x) || !table.FindField(y))
            return {shape.Threshold, {}};
        shape.Corners.push_back({CitesteCampFloat(table, x), CitesteCampFloat(table, y)});
    }
    return shape;
}

// Without a database or without the file, the built-in shapes are all there is.
void AddShapesOfCatalogue(TOVEngineBase& engine, std::vector<TPredefinedShape>& shapes) {
    const QString file = "FormeNeregSuplimentar.cds";
    if (!engine.CuBazaDeDate() || !engine.DateCache().FileExists(file))
        return;
    TZDClientDataSet table;
    engine.DateCache().OpenTable(table, file);
    // The rows are added in the order of NrCrt, which fixes their places in the result.
    table.SetIndexFieldNames("NrCrt");
    for (table.First(); !table.Eof(); table.Next())
        shapes.push_back(ShapeInRow(table));
}

std::unique_ptr<TFormaNereg> MakeShape(TOVEngineBase& engine, const TPredefinedShape& predefined,
                                       bool forDoors) {
    // One corner or none makes no outline; the empty pointer goes into the list, so whoever uses
    // it has to check.
    if (predefined.Corners.size() < 2)
        return nullptr;
    auto shape = CreareFormaNereg(engine, predefined.Corners);
    for (TLatura* side : shape->Laturi()) {
        side->FswPrag = forDoors && side->NrLatura() == predefined.Threshold;
        // Two corners enclose nothing with straight sides, so both sides are arched outwards. Over
        // a chord of 400 the rise of 100 means a radius of (200² + 100²) / 200 = 250.
        if (shape->NrLaturi() == 2) {
            side->FHBolta = 100;
            side->FDirBolta = 1;
        }
    }
    Repozitioneaza(*shape);
    // The interior points come last, when arches, threshold and position are settled.
    shape->CalculeazaPuncteInterioare();
    return shape;
}

} // namespace

std::vector<std::unique_ptr<TFormaNereg>> CreeazaFormeNeregPredefinite(TOVEngineBase& engine,
                                                                       bool pentruUsi) {
    std::vector<TPredefinedShape> predefined = BuiltInShapes(pentruUsi);
    AddShapesOfCatalogue(engine, predefined);
    std::vector<std::unique_ptr<TFormaNereg>> shapes;
    // The threshold is tested before the shape is made, so for doors a row without one is left out
    // altogether, while a row with one but no usable corners leaves an empty pointer.
    for (const TPredefinedShape& each : predefined)
        if (!pentruUsi || each.Threshold >= 0)
            shapes.push_back(MakeShape(engine, each, pentruUsi));
    return shapes;
}
