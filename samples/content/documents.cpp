/*
 * Draws the work sheets for the pieces of an order as metafiles: one for a whole window in three
 * variants, one for a single glass unit and one for an accessory. Each public function finds the
 * design through the piece's NrFer, then hands AsMetafile a lambda that fills a TPage from top to
 * bottom: heading, facts, drawing, tables. The helpers turn plant data into rows of text, whose
 * cells have to match the column lists in order. The page keeps the vertical position, so the
 * order of the Add and Take calls is the order on paper.
 */
#include "samples/content/documents.h"

#include "samples/content/drawings/surface.h"
#include "samples/content/drawings/window_drawing.h"
#include "samples/content/internal/page.h"
#include "samples/plant/tracked_pieces.h"
#include "samples/plant/windows/consumption.h"

namespace sample {

namespace {

using TFacts = QList<std::pair<QString, QString>>;

// TPage::AddFacts sets these pairs alternately left and right, so the eight of them take four
// rows. Colour is used directly as an index into ProfileColours and has to be a valid one.
TFacts OrderFacts(const TPlant& plant, const TOrder& order) {
    const TClient& client = plant.ClientOf(order);
    return {{"Client", client.Name},
            {"Comandă", order.InternalCode()},
            {"Localitate", client.Place.Town},
            {"Ciclu producție", QString::number(order.CodCicluProd)},
            {"Lansat", order.Launched.toString("dd.MM.yyyy")},
            {"Livrare", order.Delivery.toString("dd.MM.yyyy")},
            {"Serie profile", order.Series().Name},
            {"Culoare", ProfileColours()[order.Colour].Name}};
}

// RgbInside is read as a packed QRgb. QColor::fromRgb ignores the alpha bits, so the colour is
// opaque.
QColor ColourInside(const TOrder& order) {
    return QColor::fromRgb(QRgb(ProfileColours()[order.Colour].RgbInside));
}

/// The glazing beads, or all the others.
std::vector<QStringList> PieceRows(const TWindowDesign& window, bool beads) {
    std::vector<QStringList> rows;
    for (const TPiece& piece : PiecesOf(window)) {
        // Keeps a piece when being a bead equals what was asked for, so calls with true and with
        // false split the pieces without overlap.
        if ((piece.Kind == TProfileKind::Bagheta) != beads)
            continue;
        // The article depends on the kind of the piece and also on whether the window is of kind
        // Usa.
        const TProfileArticle& article =
            window.Profiles().Article(piece.Kind, window.Kind == TWindowKind::Usa);
        rows.push_back({QString::number(piece.IDUnicProfil), article.Cod, article.Denumire,
                        piece.NrRama == 0 ? QString("Toc") : QString("Ccv %1").arg(piece.NrRama),
                        piece.Position,
                        QString("%1 / %2").arg(piece.LeftAngle).arg(piece.RightAngle),
                        QString::number(piece.Length, 'f', 1)});
    }
    return rows;
}

std::vector<QStringList> ArticleRows(const std::vector<TConsumedArticle>& articles) {
    std::vector<QStringList> rows;
    for (const TConsumedArticle& article : articles)
        rows.push_back(
            {article.Cod, article.Denumire, QString::number(article.Cantitate), article.UM});
    return rows;
}

// One row for each field, in the order of window.Fields, because GlassSheet picks its row by that
// position. The area goes from square millimetres to square metres: 1000 by 1200 gives 1200000 /
// 1e6, shown as 1.20.
std::vector<QStringList> GlassRows(const TOrder& order, const TWindowDesign& window) {
    const TGlassKind& glass = GlassKinds()[order.Glass];
    std::vector<QStringList> rows;
    for (const TField& field : window.Fields) {
        const QSize size = GlassSize(window, field);
        rows.push_back({QString("T%1").arg(field.NrTermopan), glass.Cod, glass.Denumire,
                        QString::number(size.width()), QString::number(size.height()),
                        QString::number(size.width() * size.height() / 1e6, 'f', 2)});
    }
    return rows;
}

// The widths are pixels and add up to 690, within the 705 between the page margins. The other two
// column lists keep to the same sum.
std::vector<TPageColumn> PieceColumns() {
    return {{"Nr.", 40, true}, {"Cod", 80},      {"Denumire", 230},     {"Ramă", 80},
            {"Poziție", 70},   {"Unghiuri", 90}, {"Lungime", 100, true}};
}

std::vector<TPageColumn> ArticleColumns() {
    return {{"Cod", 110}, {"Denumire", 400}, {"Cantitate", 100, true}, {"UM", 80}};
}

std::vector<TPageColumn> GlassColumns() {
    return {{"Nr.", 50},          {"Cod", 110},           {"Structură", 280},
            {"Lățime", 85, true}, {"Înălțime", 85, true}, {"m²", 80, true}};
}

} // namespace

QByteArray WindowSheet(const TPlant& plant, const TOrder& order, const TTrackedPiece& window,
                       TSheet sheet) {
    const TPosition& position = order.PositionOf(window.NrFer);
    const TWindowDesign& design = position.Design;
    // The codes of a position have to run on from FirstCode: with a FirstCode of 1001, code 1003
    // is piece 3.
    const QString subtitle = QString("%1, bucata %2 din %3")
                                 .arg(window.Name)
                                 .arg(window.Code - position.FirstCode + 1)
                                 .arg(position.Count);
    // AsMetafile runs the lambda before it returns, so the locals captured by reference are still
    // alive.
    return AsMetafile(PageSize, [&](TVCLCanvasEml& canvas) {
        TPage page(canvas);
        TWindowDrawing drawing{design, ColourInside(order)};
        drawing.HasHardware = sheet == TSheet::Hardware;
        // Indexed by the value of TSheet, so the titles have to stay in the order Production,
        // Hardware, Glazing.
        static const char* const titles[] = {"Fișă de producție", "Fișă feronerie",
                                             "Fișă de geamuire"};
        page.AddHeading(titles[int(sheet)], subtitle, window.Barcode);
        page.AddFacts(OrderFacts(plant, order));
        // The hardware sheet has a single table, which leaves more height for the drawing.
        DrawWindow(canvas, page.Take(sheet == TSheet::Hardware ? 520 : 400), drawing);
        if (sheet == TSheet::Hardware)
            return page.AddTable("Feronerie", ArticleColumns(), ArticleRows(HardwareOf(design)));
        // The glazing sheet lists just the beads, the production sheet the other profiles; both
        // list the glass units.
        page.AddTable("Profile", PieceColumns(), PieceRows(design, sheet == TSheet::Glazing));
        page.AddTable("Termopane", GlassColumns(), GlassRows(order, design));
    });
}

QByteArray GlassSheet(const TPlant& plant, const TOrder& order, const TTrackedPiece& glass) {
    const TWindowDesign& design = order.PositionOf(glass.NrFer).Design;
    return AsMetafile(PageSize, [&](TVCLCanvasEml& canvas) {
        TPage page(canvas);
        page.AddHeading("Termopan", glass.Name, glass.Barcode);
        page.AddFacts(OrderFacts(plant, order));
        DrawWindow(canvas, page.Take(560), {design, ColourInside(order)});
        // Number counts from 1, so number 2 takes row 1. It has to lie between 1 and the number of
        // fields.
        page.AddTable("Termopane", GlassColumns(),
                      {GlassRows(order, design)[size_t(glass.Number) - 1]});
    });
}

QByteArray AccessorySheet(const TPlant& plant, const TOrder& order,
                          const TTrackedPiece& accessory) {
    const TPosition& position = order.PositionOf(accessory.NrFer);
    // Quantity counts for one accessory and is multiplied by Count: 3 with a Count of 4 gives 12.
    // Without a matching code the list stays empty and AddTable leaves the table out.
    std::vector<TConsumedArticle> articles;
    for (const TAccessory& one : order.Accessories)
        if (one.Code == accessory.Code) {
            const TAccessoryKind& kind = AccessoryKinds()[one.Kind];
            articles.push_back({kind.Cod, kind.Denumire, one.Quantity * one.Count, kind.UM});
        }
    return AsMetafile(PageSize, [&](TVCLCanvasEml& canvas) {
        TPage page(canvas);
        page.AddHeading("Accesoriu", accessory.Name, accessory.Barcode);
        page.AddFacts(OrderFacts(plant, order));
        DrawWindow(canvas, page.Take(480), {position.Design, ColourInside(order)});
        page.AddTable("De pregătit", ArticleColumns(), ArticleRows(articles));
    });
}

} // namespace sample
