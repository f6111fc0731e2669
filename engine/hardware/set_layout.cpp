/*
 * Lays out the hardware of one leaf: reads the rows of the set, places them on the rebate, writes
 * the findings back and returns the articles in drawing order. Placing happens twice. The first
 * pass goes in positioning order and finds what is occupied before each article; the second goes
 * in drawing order and places each article again from that saved state. So the two orders can
 * differ without changing where an article lies.
 */
#include "engine/hardware/set_layout.h"

#include "engine/functions/hardware/set_rows.h"
#include "engine/hardware/internal/placement.h"
#include "engine/vocabulary/sides.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "platform/data/client_dataset.h"

namespace {

/// A row of the set on its way through the layout.
struct TLayoutRow {
    // Leads back to the record when the results are written, as the rows are by then in another
    // order.
    TBookmark Bookmark;
    TRowToPlace Place;
    TLaidArticle Article;
    std::optional<int> OrdinePozitionare;
    std::optional<int> OrdineDesenare;
    bool InMetres = false;
    std::optional<TLungLeg> OccupiedBefore; ///< none when it takes no part in the positioning
};

// Keeps an empty field apart from a zero, because a row without an order is treated differently.
std::optional<int> OrderIn(const TField& field) {
    return field.IsNull() ? std::nullopt : std::optional(field.AsInteger());
}

// Copies all that the layout needs from the current record, so that the cursor is free to move on.
TLayoutRow CurrentLayoutRow(TClientDataSet& set, bool active) {
    const auto text = [&](const QString& name) { return set.FieldByName(name).AsString(); };
    const auto number = [&](const QString& name) { return set.FieldByName(name).AsFloat(); };
    TLayoutRow row;
    row.Bookmark = set.Bookmark();
    row.Place = {.Latura = text("Latura"),
                 .Referinta = text("Referinta"),
                 .Cota = number("Cota"),
                 .CotaProcent = number("CotaProcent"),
                 .Lungime = number("Lungime"),
                 .Lungime2 = number("Lungime2"),
                 .DesenInvers = !text("DesenInvers").isEmpty(),
                 .IsHandle = EsteManer(set, active),
                 .CoteBlocatori = text("CoteBlocatori"),
                 .CoduriBlocatori = text("CoduriBlocatori")};
    row.Article.Drawing.sDesen = text("Desen");
    row.Article.NrCrt = set.FieldByName("NrCrt").AsInteger();
    row.Article.IntExt = text("IntExt");
    // The fields are numbered from 1, the array from 0.
    for (size_t kind = 0; kind < row.Article.TipDesen.size(); ++kind)
        row.Article.TipDesen[kind] = !text("TipDesen" + QString::number(kind + 1)).isEmpty();
    row.OrdinePozitionare = OrderIn(set.FieldByName("OrdinePozitionare"));
    row.OrdineDesenare = OrderIn(set.FieldByName("OrdineDesenare"));
    row.InMetres = text("UM") == "ml";
    return row;
}

std::vector<TLayoutRow> RowsOfLeaf(TClientDataSet& set, bool active) {
    // The fields are fetched once and read the current record on each turn of the loop.
    const TField& inactive = set.FieldByName("CanatInactiv");
    const TField& quantity = set.FieldByName("Cantitate");
    const TField& side = set.FieldByName("Latura");
    std::vector<TLayoutRow> rows;
    // The active leaf takes the rows whose CanatInactiv is empty, the other leaf those where it is
    // filled. Rows without a quantity or a side are left out.
    for (set.First(); !set.Eof(); set.Next())
        if (inactive.AsString().isEmpty() == active && quantity.AsFloat() > 0 &&
            !side.AsString().isEmpty() && side.AsString() != "---")
            rows.push_back(CurrentLayoutRow(set, active));
    return rows;
}

/// By one of the two orders; within it the longer article comes first.
std::vector<TLayoutRow*> OrderedBy(std::vector<TLayoutRow>& rows,
                                   std::optional<int> TLayoutRow::*order) {
    // Points into the given rows, so that vector mustn't grow or move while the result is in use.
    std::vector<TLayoutRow*> ordered;
    for (TLayoutRow& row : rows)
        ordered.push_back(&row);
    // An empty order sorts before every number. Rows equal in both order and length keep the
    // sequence of the set.
    std::ranges::stable_sort(ordered, [order](const TLayoutRow* a, const TLayoutRow* b) {
        return a->*order != b->*order ? a->*order < b->*order : a->Place.Lungime > b->Place.Lungime;
    });
    return ordered;
}

/// Lets the articles take up the rebate one after the other; answers what is taken in the end.
TLungLeg Occupy(std::vector<TLayoutRow>& rows, const TRebate& rebate) {
    TLungLeg occupied;
    for (TLayoutRow* row : OrderedBy(rows, &TLayoutRow::OrdinePozitionare))
        if (row->OrdinePozitionare) {
            // Saved before placing, since the call adds the article itself. The result is dropped;
            // this pass is only after the occupancy.
            row->OccupiedBefore = occupied;
            PozitioneazaArticolFeronerie(row->Place, rebate, occupied);
        }
    return occupied;
}

/// In an old set all that is measured from a corner stands first.
TLungLeg OccupyFromCorners(const std::vector<TLayoutRow>& rows, const TRebate& rebate) {
    // Rows are taken in the sequence of the set. OccupiedBefore stays empty, so later each row is
    // placed against the final state returned here.
    const QStringList corners{"SusSt", "JosDr", "LatManer", "LatOpusManer", "LatBal", "LatOpusBal"};
    TLungLeg occupied;
    for (const TLayoutRow& row : rows)
        if (corners.contains(row.Place.Referinta))
            PozitioneazaArticolFeronerie(row.Place, rebate, occupied);
    return occupied;
}

void TakePlace(TLayoutRow& row, const TDeRetinut& found, const TRebate& rebate) {
    row.Article.Side = found.Side;
    row.Article.BlocList = found.BlocList;
    TParamDesenArtFeronerieDinSet& drawing = row.Article.Drawing;
    // Everything but the drawing's text is replaced; that text is read before the assignment
    // overwrites it. The lengths are cut to the room found: 600 with room for 450 gives 450.
    drawing = {.sDesen = drawing.sDesen,
               .PosP = found.P,
               .Flip = found.Flip,
               .End1 = found.End1,
               .End2 = found.End2,
               .Cuplare1 = std::min(row.Place.Lungime, found.C1),
               .Cuplare2 = std::min(row.Place.Lungime2, found.C2),
               .WS1 = found.WS1,
               .WS2 = found.WS2,
               .Dornmass = double(rebate.Cremon.Dornmass),
               .LatFalt = double(rebate.LatFalt),
               .InaltFalt = double(rebate.InaltFalt)};
    // Computed from the finished drawing, so it has to follow the assignment above.
    if (row.InMetres && found.IsPlaced)
        drawing.LungDinDesen = CalculeazaLungDinDesen(drawing);
}

// Each point becomes its code, the number of its side, X and Y, joined by commas and closed by a
// semicolon.
QString BlocListText(const TArrayOfTBlocator& blockers) {
    const auto number = [](double value) {
        return RealInTextCuPunct(RotunjesteLaCifra(value, -2));
    };
    QString text;
    for (const TBlocator& blocker : blockers)
        text += QStringList{blocker.Cod, QString::number(int(blocker.PozLatura)),
                            number(blocker.P.X), number(blocker.P.Y)}
                    .join(',') +
                ';';
    return text;
}

// Reads LungDinDesen from the row, so TakePlace() has to run first.
void WriteBack(TClientDataSet& set, const TLayoutRow& row, const TDeRetinut& found) {
    const std::pair<const char*, QVariant> values[] = {
        {"LungDinDesen", row.Article.Drawing.LungDinDesen},
        {"C1", found.C1},
        {"C2", found.C2},
        {"PozProfilRO", PozitieProfilRO(found.Side)},
        {"PozProfil2RO", PozitieProfilRO(found.Side2)},
        {"PunctX", found.P.X},
        {"PunctY", found.P.Y},
        {"X1DirCeasPeFalt", found.X1},
        {"X2DirCeasPeFalt", found.X2},
        {"X1EndDirCeasPeFalt", found.X1End},
        {"X2EndDirCeasPeFalt", found.X2End},
        {"Capat1DirCeasPeFalt", found.Capat1},
        {"Capat2DirCeasPeFalt", found.Capat2},
        {"Dir1Piesa", int(found.Dir1Piesa)},
        {"BlocList", BlocListText(found.BlocList)}};
    // The cursor stands anywhere by now, so it goes to the row's record before editing.
    set.GotoBookmark(row.Bookmark);
    set.Edit();
    for (const auto& [name, value] : values)
        set.FieldByName(name).SetValue(value);
    // A cutting length is written only if the article is too long and some room is left: 600 with
    // room for 450 writes 450. Otherwise the field keeps its content.
    if (row.Place.Lungime > found.C1 && found.C1 > 0)
        set.FieldByName("LungTaiere1").SetValue(found.C1);
    if (row.Place.Lungime2 > found.C2 && found.C2 > 0)
        set.FieldByName("LungTaiere2").SetValue(found.C2);
    set.Post();
}

} // namespace

// The sides are chained clockwise, each starting where the one before ends. From 0, 0 to 1200,
// 2000 the left side runs from 0, 2000 up to 0, 0. The placing relies on this direction.
TRebate TRebate::Between(const TPointD& topLeft, const TPointD& bottomRight) {
    const TPointD topRight{bottomRight.X, topLeft.Y};
    const TPointD bottomLeft{topLeft.X, bottomRight.Y};
    const TPointD size = bottomRight - topLeft;
    TRebate rebate;
    rebate.Sus = {topLeft, topRight, size.X};
    rebate.Dr = {topRight, bottomRight, size.Y};
    rebate.Jos = {bottomRight, bottomLeft, size.X};
    rebate.St = {bottomLeft, topLeft, size.Y};
    rebate.LatFalt = ClampedInt(size.X);
    rebate.InaltFalt = ClampedInt(size.Y);
    return rebate;
}

// Whatever is not the top, the bottom or the left gives the right side, ppNu included.
const TRebateSide& TRebate::Side(TPozitieProfilSDSJ position) const {
    return position == ppSus ? Sus : position == ppJos ? Jos : position == ppSt ? St : Dr;
}

THardwareLayout LayOutHardwareSet(TClientDataSet& set, const TRebate& rebate) {
    // Done on the set itself, before it is cloned and its rows are read.
    SeteazaIDulInSetulDeFeronerie(set);
    TClientDataSet cursor;
    // The clone moves and edits on the same records without disturbing the position of the
    // caller's set. Its filter is off, so hidden rows take part too.
    cursor.CloneCursor(set);
    cursor.SetFiltered(false);

    std::vector<TLayoutRow> rows = RowsOfLeaf(cursor, rebate.Activ);
    const TLungLeg occupiedInTheEnd =
        rebate.DesenFeronerieV8 ? OccupyFromCorners(rows, rebate) : Occupy(rows, rebate);

    THardwareLayout layout;
    for (TLayoutRow* row : OrderedBy(rows, &TLayoutRow::OrdineDesenare)) {
        // A copy, because placing adds to it and the next row must not see that. Rows without a
        // positioning order get the state after all the others.
        TLungLeg occupied = row->OccupiedBefore.value_or(occupiedInTheEnd);
        const TDeRetinut found = PozitioneazaArticolFeronerie(row->Place, rebate, occupied);
        TakePlace(*row, found, rebate);
        // A row whose reference doesn't fit its side still has a side, so its record is written
        // with zeros.
        if (found.Side != ppNu && !row->Place.Referinta.isEmpty())
            WriteBack(cursor, *row, found);
        // If several rows yield a handle, the last in drawing order counts.
        if (found.HandlePoint)
            layout.PCotaManerDinDesen = *found.HandlePoint;
        // Moved away last, as WriteBack() still reads the article. Rows without a place are passed
        // on as well.
        layout.Articles.push_back(std::move(row->Article));
    }
    return layout;
}
