// The gallery's windows side by side in one picture, to look at:
//
//     contact_sheet FILE.png [inside|outside|workshop|parts|editing|accessories [COLOUR [SERIES]]]
//     contact_sheet FILE.png readme

#include "engine/core/report_definitions.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/selection.h"
#include "engine/drawing/dimension_edits.h"
#include "engine/drawing/item_drawing.h"
#include "engine/drawing/paper/surfaces.h"
#include "engine/drawing/part_drawing.h"
#include "engine/model/accessories.h"
#include "engine/model/glazing_bars.h"
#include "engine/testing/model_engine.h"
#include "foundation/drawing/canvas.h"
#include "samples/gallery/gallery.h"

#include <QGuiApplication>

#include <cstdio>

namespace {

/// One picture of the sheet, and the millimetres of window that it shows.
struct TCell {
    TPointD Size;
    // Runs only when Sheet paints, after all cells have been collected, so whatever it refers to
    // must live until then.
    std::function<void(const TDrawingView&)> Draw;
};

TCell ItemCell(TObjComanda& item, const TDrawingOptions& options) {
    // The item is held by reference and must outlive the cell; the options are copied, because
    // callers pass temporary ones.
    return {{item.TotalWidth(), item.TotalHeight()},
            [&item, options](const TDrawingView& view) { DrawItem(item, view, options); }};
}

void AddPartCells(std::vector<TCell>& cells, TFereastraUsa& window) {
    const TPointD size{window.Width(), window.Height()};
    for (const TOchi* opening : window.FOchiuri) {
        const int pane = NrUmplutura(window, *opening);
        // Rectangular shapes are left out, except for panes with glazing bars. One opening can
        // give two cells, one for its sash and one for its pane, each measured by the whole
        // window.
        if (opening->Rama() && !opening->FormaEsteDreptunghi())
            cells.push_back({size, [&window, opening](const TDrawingView& view) {
                                 DeseneazaFormaFalt(window, view, opening->FNrOchi);
                             }});
        if (pane > 0 && (opening->FSprosuri || !opening->FormaEsteDreptunghi()))
            cells.push_back({size, [&window, pane](const TDrawingView& view) {
                                 DeseneazaFormaNeregUmpl(window, view, pane, true);
                                 DeseneazaSprosuriUmpl(window, view, pane, true);
                             }});
    }
}

/// With its glazing bar, its mullion or its last opening selected; a box stands for each edit.
TCell EditingCell(TFereastraUsa& window) {
    // The window must have at least one opening.
    TOchi& last = *window.FOchiuri.back();
    if (const auto mullions = window.Bandouri(); !mullions.empty())
        SetBandouSelectat(window,
                          {window.IndexOchi(mullions.back().Ochi), mullions.back().IndexBnd});
    else
        SelecteazaOchi(window, last.FNrOchi);
    // Comes on top of the selection above: the bar is chosen within the opening, and its presence
    // also decides below which drawing is made.
    if (last.FSprosuri)
        last.FSprosuri->FNrSprosSel = 1;
    // A size beyond the window's own makes Sheet choose a smaller scale, which leaves room around
    // the window: 1000 by 1000 mm counts as 1600 by 1200.
    return {{window.TotalWidth() * 1.6, window.TotalHeight() * 1.2},
            [&window, &last](const TDrawingView& view) {
                // Filled by the drawing itself, so the boxes can only be written afterwards.
                // Dimensions and profiles go into the same list.
                TListaEditCote edits;
                if (last.FSprosuri)
                    DeseneazaOchiCuSprosuri(window, view, &edits);
                else
                    Deseneaza(window, view,
                              {.Selectie = true, .EditCote = &edits, .EditProfile = &edits});
                view.Suprafata.RAREziva.SetColor(Qt::cyan);
                // The offsets shift the text from the given place to the left and up. An edit
                // without a text shows its value.
                for (const TEditCota& edit : edits.Items())
                    view.Suprafata.TextOut(edit.Place.x() - 12, edit.Place.y() - 8,
                                           edit.Text.isEmpty() ? QString::number(edit.Value)
                                                               : edit.Text);
            }};
}

/// Each as large as its cell allows, or all at one scale.
QImage Sheet(const std::vector<TCell>& cells, int columns, const QSize& cell, double scale = 0) {
    constexpr int margin = 12;
    // Rounds up, so that a last row that is not full still gets its height: 11 cells in 5 columns
    // make 3 rows.
    const int rows = (int(cells.size()) + columns - 1) / columns;
    // Turns pixels at 96 to the inch into millimetres of paper, without the margins: 400 pixels
    // leave 376, or about 99.5 mm.
    const auto paper = [](int pixels) { return (pixels - 2 * margin) * 25.4 / 96; };
    return PaintImage({columns * cell.width(), rows * cell.height()}, TPixels::Smooth,
                      [&](TVCLCanvasEml& canvas) {
                          for (int i = 0; i < int(cells.size()); ++i) {
                              // The scale is paper millimetres to window millimetres, after
                              // keeping back 24 mm of the width and 14 mm of the height. In a cell
                              // of 400 by 480 pixels, a window of 1500 by 1500 mm gets about 75.5
                              // / 1500 = 0.05, as the width is the tighter side.
                              const double fitting =
                                  std::min((paper(cell.width()) - 24) / cells[i].Size.X,
                                           (paper(cell.height()) - 14) / cells[i].Size.Y);
                              // Cells fill the rows from the left: with 5 columns, index 7 lands
                              // in the third column of the second row.
                              const TPointD corner{double(i % columns * cell.width() + margin),
                                                   double(i / columns * cell.height() + margin)};
                              cells[i].Draw({canvas, 96, corner, scale > 0 ? scale : fitting});
                          }
                      });
}

QImage SheetForReadme(TComandaCFU& order) {
    // These settings belong to the engine and are not restored, which is enough for one sheet in
    // each run.
    order.FOVEng.DefRapoarte().swDesenHideHardwareSetName = true;
    order.FOVEng.DefRapoarte().FontImplicit.SetSize(8);
    std::vector<TCell> cells;
    for (const char* name : {"double-sash", "door", "arched", "trapezoid", "glazing-bars"})
        cells.push_back(ItemCell(AddGalleryItem(order, name), {.DesenFeronerieDinSet = 1}));
    // The fixed scale keeps the items' sizes comparable: 1000 mm become 30 mm of paper, about 113
    // of the 260 pixels.
    return Sheet(cells, 5, {260, 290}, 0.03);
}

/// A window with each kind that has a drawing of its own, from inside and from outside.
QImage SheetOfAccessories(TComandaCFU& order) {
    using enum TTipAccesoriu;
    std::vector<TCell> cells;
    // With five kinds and five columns, the first row shows the inside and the second the outside.
    for (const TTipViewSide side : {wsFromInside, wsFromOutside}) {
        for (const TTipAccesoriu kind :
             {Rulou, RulouCuPlasa, Plasa, GrilaVentSusTerm, GrilaVentSusProfil}) {
            TFereastraUsa& window = AddGalleryWindow(order, "tilt-and-turn");
            TAccesoriu accessory;
            accessory.TipAccesoriu = kind;
            // This depends on the order of the enumerators: kinds before GrilaVentSusTerm go on
            // the root opening, the rest on the last one.
            accessory.NrOchi1 =
                (kind < GrilaVentSusTerm ? RootOf(window) : *window.FOchiuri.back()).FNrOchi;
            window.Accesorii().AddSimple(accessory);
            cells.push_back(
                {{window.Width(), window.Height()}, [&window, side](const TDrawingView& view) {
                     // The side is a state of the engine, and painting begins after the loops have
                     // ended. Set in the loop instead, the last side would apply to every cell.
                     window.FOVEng.VarDefO().SetTipVedereIntExt(side);
                     Deseneaza(window, view, {});
                 }});
        }
    }
    return Sheet(cells, 5, {300, 330});
}

QImage SheetOfGallery(TComandaCFU& order, const QString& kind) {
    TVariabile_DefOchiuri& state = order.FOVEng.VarDefO();
    // Here one side holds for the whole sheet, so it can be set before any cell is drawn.
    state.SetTipVedereIntExt(kind == u"outside" ? wsFromOutside : wsFromInside);
    state.swDesenEditareAvansata = kind == u"editing";
    const bool forWorkshop = kind == u"workshop";
    const TDrawingOptions options{.Color = !forWorkshop,
                                  .DesenFeronerieDinSet = forWorkshop ? 0 : 1,
                                  .NrLaUmpluturi = true,
                                  .NrLaLaturi = forWorkshop,
                                  .swAfisToateTipU = forWorkshop ? TShowGlassNames::All
                                                                 : TShowGlassNames::JustDifferent,
                                  .TipDesenCotaManer = dcmDeJos};

    std::vector<TCell> cells;
    for (const QString& name : GalleryNames()) {
        TObjComanda& item = AddGalleryItem(order, name);
        // Null for an item that is no window. Such items are missing from the parts sheet, and the
        // editing sheet draws them in the ordinary way.
        auto* window = dynamic_cast<TFereastraUsa*>(&item);
        if (window && kind == u"parts")
            AddPartCells(cells, *window);
        else if (window && kind == u"editing")
            cells.push_back(EditingCell(*window));
        else if (kind != u"parts")
            cells.push_back(ItemCell(item, options));
    }
    return Sheet(cells, 5, {400, 480});
}

} // namespace

int main(int argc, char** argv) {
    // Must precede the application object, which picks its platform when it is made; offscreen
    // needs no display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const QStringList arguments = application.arguments();
    if (arguments.size() < 2) {
        std::puts("contact_sheet FILE.png [inside|outside|workshop|parts|editing|accessories "
                  "[COLOUR [SERIES]]]");
        return 2;
    }
    // Declared before the order, so that it is destroyed after it.
    TModelEngine engine;
    TOrderDefaults defaults{.Colour = TCuloareSimplu::FromStr(arguments.value(3))};
    defaults.Series = arguments.value(4, defaults.Series);
    const auto order = NewOrder(engine, defaults);
    const QString kind = arguments.value(2);
    // A kind that is missing or unknown ends in the gallery, seen from inside.
    const QImage sheet = kind == u"readme"        ? SheetForReadme(*order)
                         : kind == u"accessories" ? SheetOfAccessories(*order)
                                                  : SheetOfGallery(*order, kind);
    // The suffix of the file name decides the image format. The exit code is 1 when saving fails,
    // against 2 for a missing file name.
    return sheet.save(arguments[1]) ? 0 : 1;
}
