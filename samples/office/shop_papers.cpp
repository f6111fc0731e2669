/*
 * Turns a designed order into what the shop floor works from: cut lists, pictures, reports, and
 * tracking rows with their barcodes. CutPiecesOf runs the engine's cutting calculation and groups
 * the bars by element code; the text cut list and TLaunchWriter both start from that map.
 * WriteTrackingRows prepares the period's tables and lets a TLaunchWriter write windows, frames,
 * bars, glass and accessories within one transaction. ReportOf serves the writer as well as
 * outside callers, and throws when a report comes out empty.
 */
#include "samples/office/shop_papers.h"

#include "engine/calc/cutlist/cut_list.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/designdb/database.h"
#include "engine/drawing/pictures.h"
#include "engine/model/order.h"
#include "engine/reports/listing.h"
#include "engine/root/engine.h"
#include "foundation/translation/messages.h"
#include "samples/content/shown_tables.h"
#include "samples/tables/tracking/element_rows.h"
#include "tracking/schema/upgrade.h"

namespace {

struct TCutPiece {
    // An IDUnicProfil above zero marks a bar that gets its own barcode in WriteWindow. NrRama 0 is
    // the outer frame, and other numbers are its sashes.
    int IDUnicProfil, NrRama, Sertar;
    QString Cod, Denumire, Pozitie;
    double Length;
    QString Angles;
    int Count;
};
using TCutPieces = std::map<int, std::vector<TCutPiece>>; ///< by the code of their element

TCutPieces CutPiecesOf(TComandaCFU& order) {
    // Fills the engine's table cdsDimDebGen, which is read below, so it has to run first. Each
    // call of CutPiecesOf calculates anew.
    TCalculareDimDebGen::CalculareDimDebGenCompletaPtTeste({&order});
    TDataSet& rows = order.FOVEng.DateList().cdsDimDebGen;
    const auto text = [&](const char* column) { return rows.FieldByName(column).AsString(); };
    const auto number = [&](const char* column) { return rows.FieldByName(column).AsInteger(); };
    TCutPieces pieces;
    for (rows.First(); !rows.Eof(); rows.Next()) {
        // Rows of these two kinds stay off the cut list; WriteWindow gets the glass from the
        // openings instead.
        if (number("Ordine") == odUmplutura || number("Ordine") == odMontaj)
            continue;
        pieces[number("CodUnicElement")].push_back(
            {number("IDUnicProfil"), number("NrRama"), number("ID_Sertar"), text("CodP"),
             text("DenP"), text("PozProfil"), rows.FieldByName("LungP").AsFloat(),
             text("Unghi1") + " / " + text("Unghi2"), number("NrBucati")});
    }
    // The cast to uint sends IDs of zero or less to the end: 1 sorts as 0 and 2 as 1, but 0 wraps
    // round to 4294967295. The sort is stable, so bars with equal IDs keep the order of the
    // calculation.
    for (auto& [code, ofElement] : pieces) // a frame's own bars first
        std::ranges::stable_sort(
            ofElement, {}, [](const TCutPiece& piece) { return uint(piece.IDUnicProfil - 1); });
    return pieces;
}

QByteArray CutPiecesAsTable(const std::vector<TCutPiece>& pieces) {
    using enum TFieldKind;
    // The values of a row stand in the order of the columns declared below, so both lists have to
    // change together.
    std::vector<QVariantList> rows;
    for (const TCutPiece& piece : pieces)
        rows.push_back(
            {piece.Cod, piece.Denumire, piece.Pozitie, piece.Count, piece.Length, piece.Angles});
    return sample::Packet({{"Cod", WideString, 30},
                           {"Denumire", WideString, 100},
                           {"Pozitie", WideString, 40},
                           {"Buc", Int32},
                           {"Lungime", Float},
                           {"Unghiuri", WideString, 20}},
                          rows);
}

/// As the papers say it: "White, exterior Anthracite".
QString ColourText(const TCuloareSimplu& colour) {
    QString text = colour.Baza;
    if (!colour.AplInt.isEmpty())
        text += ", interior " + colour.AplInt;
    if (!colour.AplExt.isEmpty())
        text += ", exterior " + colour.AplExt;
    return text;
}

/// As in the plant's other orders: "F1 Ușă 1380 x 2060"; "F1.2 ..." within a panel.
QString ShopName(const TFereastraUsa& window) {
    QString number = QString::number(window.FPozitie);
    // A position above 1000 holds the panel and the place within it: 3001 gives 3001 / 1000 = 3
    // and 3001 % 1000 = 1, so "3.1".
    if (window.FPozitie > 1000)
        number = QString("%1.%2").arg(window.FPozitie / 1000).arg(window.FPozitie % 1000);
    // The kind is worded by this string table and not by the order's engine, so the name doesn't
    // change with the engine's language.
    const TOVTrsStringsV2 romanian;
    return QString("F%1 %2 %3 x %4")
        .arg(number, romanian.TraduceTipFerUsaDinRO(window.FTip))
        .arg(qRound(window.TotalWidth()))
        .arg(qRound(window.TotalHeight()));
}

// A -1 marks nothing: WriteWindow asks for the plain window, for one bar marked by its ID, or for
// one pane marked by its number.
QByteArray ShopPicture(TFereastraUsa& window, int idUnicProfil = -1, int nrTermopan = -1) {
    return CreazaImagineFereastraEMF(
               window,
               {.Size = {420, 340}, .IDUnicProfil = idUnicProfil, .NrTermopanMarcat = nrTermopan})
        .File;
}

// Writes the tracking rows of one order, and serves for a single Write: each window takes its bars
// out of FPieces, and what remains is written as accessories.
class TLaunchWriter {
public:
    TLaunchWriter(TComandaCFU& order, const TOVTarkonTableNames& names, int cycle,
                  const QDateTime& launched)
        : FOrder(order), FNames(names), FWriter(order.FOVEng.DateLoc().ucDL),
          FPieces(CutPiecesOf(order)), FTracked{.IDUnicOferta = order.FIDUnicOferta,
                                                .CodUnicOferta = order.FDateOferta.CodUnicOferta,
                                                .Year = order.FDataTabelOferta.date().year(),
                                                .CodCicluProd = cycle,
                                                .Launched = launched,
                                                .NumeFisier = DoarFisierComanda(order),
                                                .Client = order.FDateClient.Nume1,
                                                .Series = order.FSerieProfile,
                                                .Colour = ColourText(order.FCuloare),
                                                .Glass = order.FTermopanImplicit.Denumire} {}

    void Write() {
        // Each piece of a window is an element of its own with consecutive codes: a window with
        // code 20 and 3 pieces is written as 20, 21 and 22.
        for (TFereastraUsa* window : FOrder.ToateFerestrele())
            for (int piece = 0; piece < window->NrBucatiTotal(); ++piece)
                WriteWindow(*window, window->FCodUnicElement + piece);
        // Has to follow the windows, whose bars would otherwise be written as accessories too.
        // Entries under code 0 or less get no row.
        for (const auto& [code, pieces] : FPieces)
            if (code > 0)
                WriteAccessory(code, pieces);
        FWriter.Flush();
    }

private:
    using TKind = sample::TPieceKind;

    QString Barcode(int code, int number) const {
        return sample::PieceBarcode(FTracked.CodUnicOferta, code, number);
    }

    /// Takes its pieces off the list.
    void WriteWindow(TFereastraUsa& window, int code) {
        // For a window without bars, operator[] adds an empty entry; the erase removes that as
        // well, so WriteAccessory never meets an empty list.
        const std::vector<TCutPiece> pieces = std::move(FPieces[code]);
        FPieces.erase(code);
        const QByteArray picture = ShopPicture(window), table = CutPiecesAsTable(pieces);
        // Fills in what the window's element rows share, so the calls below give only the kind,
        // name, number and, where there are any, barcode and documents.
        const auto write = [&](TKind kind, const QString& name, int number,
                               const QString& barcode = {}, const QByteArrayList& documents = {}) {
            sample::WriteElement(FWriter, FNames,
                                 {FTracked,
                                  {kind, FUnread, code, name, barcode, number, window.FPozitie,
                                   window.NrBucatiTotal(), true},
                                  picture,
                                  documents});
        };
        // The labels are filtered by this element's code, so each piece carries its own, while the
        // window list is the same for the whole order.
        write(TKind::Window, ShopName(window), 0, {},
              {FWindowList, ReportOf(FOrder, "Etichete de ferestre", fdEMF, code)});

        QSet<int> frames;
        // The number grows only for bars that get a barcode, so skipped ones leave no gap. The
        // first is 1, which WindowBarcode relies on.
        for (int number = 0; const TCutPiece& piece : pieces) {
            if (piece.IDUnicProfil <= 0)
                continue;
            // The frame or sash gets its row when its first bar turns up, and the set keeps it
            // from being written again for the others.
            if (!frames.contains(piece.NrRama))
                write(TKind::Frame,
                      piece.NrRama == 0 ? QString("Toc") : QString("Cercevea %1").arg(piece.NrRama),
                      piece.NrRama);
            frames.insert(piece.NrRama);
            const sample::TShownContent shown{{ShopPicture(window, piece.IDUnicProfil)},
                                              {table},
                                              QString("%1, %2 mm, sertar %3")
                                                  .arg(piece.Denumire)
                                                  .arg(piece.Length)
                                                  .arg(piece.Sertar)};
            sample::WriteBarcode(
                FWriter, FNames,
                {FTracked, Barcode(code, ++number), code, shown, piece.IDUnicProfil, piece.NrRama});
        }
        for (const TOchi* opening : OchiuriCuGeamSort(window)) {
            // The engine's own number for this pane goes into its name and barcode, and is the one
            // marked in its picture.
            const int number = NrUmplutura(window, *opening);
            // Panes and bars are numbered separately, so the T keeps pane 1 from having the
            // barcode of bar 1.
            const QString barcode = 'T' + Barcode(code, number);
            write(TKind::Glass,
                  QString("T%1 %2 %3 x %4")
                      .arg(QString::number(number), opening->FTermopan.Denumire)
                      .arg(qRound(GlassWidth(*opening)))
                      .arg(qRound(GlassHeight(*opening))),
                  number, barcode);
            sample::WriteBarcode(
                FWriter, FNames,
                {FTracked, barcode, code, {{{ShopPicture(window, -1, number)}, {table}, {}}}});
        }
    }

    /// What is cut for no window: added and coupling profiles, and accessories.
    void WriteAccessory(int code, const std::vector<TCutPiece>& pieces) {
        // front() is there because CutPiecesOf makes an entry only along with a piece, and the
        // pieces of one code share the name of the first.
        sample::WriteElement(
            FWriter, FNames,
            {FTracked, {TKind::Accessory, FUnread, code, pieces.front().Denumire, {}}});
        // The whole element has one barcode, under number 0, which the bars of a window never use.
        sample::WriteBarcode(
            FWriter, FNames,
            {FTracked, Barcode(code, 0), code, {{{}, {CutPiecesAsTable(pieces)}, {}}}});
    }

    TComandaCFU& FOrder;
    const TOVTarkonTableNames& FNames;
    sample::TRowWriter FWriter;
    TCutPieces FPieces;
    const sample::TTrackedOrder FTracked;
    // Made once, as each window's row carries the same list. Its initialiser uses FOrder, so
    // FOrder has to stay declared above it.
    const QByteArray FWindowList = ReportOf(FOrder, "Listă de ferestre", fdEMF);
    const sample::TTracked FUnread{};
};

} // namespace

QByteArray ReportOf(TComandaCFU& order, const QString& report, TFormatDocument format,
                    int codUnicElement) {
    QByteArray document;
    // The cast isn't checked at run time, so the order has to have been made on a TOVEngine.
    static_cast<TOVEngine&>(order.FOVEng)
        .StartListing()
        .SaveDocToStream(order, report,
                         {.FormatDocument = format,
                          .OutStream = &document,
                          .FiltruCodUnicElement = codUnicElement});
    // An empty document is taken as a failed report, and the engine's log tells the reason.
    if (document.isEmpty())
        throw Exception("The report " + report + " is empty: " + order.FOVEng.Log().join('\n'));
    return document;
}

QString CutListAsText(TComandaCFU& order) {
    QString text;
    // The map is sorted by key, so the elements come in ascending order of their codes.
    for (const auto& [code, pieces] : CutPiecesOf(order)) {
        text += QString("Element %1\n").arg(code);
        // A negative width aligns to the left and a positive one to the right: a length of 980 is
        // written as "  980.0", seven places with one decimal.
        for (const TCutPiece& piece : pieces)
            text += QString("  %1 x %2 mm  %3  %4  %5  %6\n")
                        .arg(piece.Count)
                        .arg(piece.Length, 7, 'f', 1)
                        .arg(piece.Angles, -13)
                        .arg(piece.Cod, -10)
                        .arg(piece.Denumire, -36)
                        .arg(piece.Pozitie);
    }
    return text;
}

void WriteTrackingRows(TComandaCFU& order, const TOVTarkonTableNames& names, int codCicluProd,
                       const QDateTime& launched) {
    TDbConnection& connection = order.FOVEng.DateLoc().ucDL;
    // Prepared before the transaction opens, because the rows below go into the tables of the
    // launch date's period.
    EnsureTrackingPeriod(connection, connection.Settings().Database, launched.date());
    // An exception on the way, such as ReportOf's for an empty report, skips the Commit, so a
    // half-written order is never committed.
    TTransaction transaction(connection);
    connection.Execute("INSERT INTO " + names.IDUnicOferta +
                           " (IDUnicOferta,StareExport) VALUES (:1,0)",
                       {order.FIDUnicOferta});
    // Write flushes its rows before it returns, so they are all sent by the time of the Commit.
    TLaunchWriter(order, names, codCicluProd, launched).Write();
    transaction.Commit();
}

QString WindowBarcode(int codUnicOferta, int codUnicElement) {
    // Number 1 is the first bar that WriteWindow gives a barcode, so scanning it leads to the
    // window.
    return sample::PieceBarcode(codUnicOferta, codUnicElement, 1);
}
