/*
 * Rebuilds the log of one year from what is known of the tracked pieces. Reads, stays, defects and
 * corrections are first gathered from all orders in question into one list, then sorted by time,
 * and only then written, because pieces come order by order while the log runs by time. Times
 * outside the year are dropped while gathering.
 */
#include "foundation/schema/period_names.h"
#include "samples/plant/tracked_pieces.h"
#include "samples/tables/tracking/production_rows.h"

namespace sample {

namespace {

/// A read, a new location or a defect.
struct TOperation {
    QDateTime Time;
    // A pointer, not a reference, since sorting has to assign operations to one another. It points
    // into the plant's orders, which must stay in place until the log is written.
    const TOrder* Order;
    QString Piece, Barcode;
    // Action and Colour don't own their text, so they have to be given string literals or others
    // that last as long.
    const char* Action;
    QString Message;
    const char* Colour;
    int Post, Worker, SecondWorker;
};

/// Frames are scanned where they are welded, single profiles where they are machined; everywhere
/// else it is the window.
bool IsScannedAt(TPieceKind kind, int post) {
    // One job can leave reads on a window and on its parts; choosing one kind per post keeps it
    // from being logged several times. Glass and accessories fall under the default and count at
    // any post.
    switch (kind) {
    case TPieceKind::Window:
        return post != PostPrelucrare && post != PostSudare;
    case TPieceKind::Frame:
        return post == PostSudare;
    case TPieceKind::Profile:
        return post == PostPrelucrare;
    default:
        return true;
    }
}

void AddOperations(std::vector<TOperation>& operations, const TOrder& order,
                   const TTrackedPiece& piece, int year) {
    const auto add = [&](const QDateTime& time, const char* action, const QString& message,
                         const char* colour, int post, int worker, int secondWorker = 0) {
        // Also drops what never happened: a defect or correction without a valid time ends here,
        // so the calls below needn't check. A piece read in December and loaded in January is
        // split between the logs of two years.
        if (time.isValid() && time.date().year() == year)
            operations.push_back({time, &order, piece.Name, piece.Barcode, action,
                                  piece.Name + " - " + message, colour, post, worker,
                                  secondWorker});
    };
    // Automatic reads are left out, as nobody scanned anything.
    for (const TRead& read : piece.Tracked.Reads)
        if (read.Worker != TRead::Automatic && IsScannedAt(piece.Kind, read.Post))
            add(read.Time, "READ", "OK", "GREEN", read.Post, read.Worker, read.SecondWorker);
    for (const TStay& stay : piece.Tracked.Stays)
        add(stay.Time, "LOC", stay.Location, "GREEN", stay.Post, stay.Worker);
    const TDefect& defect = piece.Tracked.Defect;
    add(defect.Time, "DEFECT", "DEFECT\r\n" + defect.Text, "RED", PostControl, defect.Worker);
    add(defect.Corrected, "CORRECTED", "CORECTAT", "GREEN", PostRemediere, defect.Corrector);
}

const TColumnValues<TOperation>& LogColumns() {
    using TRow = const TOperation&;
    // Gives an empty string where there is no worker, as with most second workers, for whom add
    // defaults to 0.
    const auto userName = [](int worker) {
        return worker > 0 ? Workers()[worker].UserName : QString();
    };
    static const TColumnValues<TOperation> columns = {
        {"Data", [](TRow row) { return row.Time; }},
        {"Program", [](TRow row) { return row.Post >= PostDepozit ? "PockletSrv" : "Tallox"; }},
        {"Utilizator", [userName](TRow row) { return userName(row.Worker); }},
        {"Utilizator2", [userName](TRow row) { return userName(row.SecondWorker); }},
        {"CodUnicOferta", [](TRow row) { return row.Order->CodUnicOferta; }},
        {"IDUnicOferta", [](TRow row) { return row.Order->IDUnicOferta; }},
        {"Obiect", [](TRow row) { return row.Piece; }},
        {"CodBare", [](TRow row) { return row.Barcode; }},
        {"Actiune", [](TRow row) { return row.Action; }},
        {"Mesaj", [](TRow row) { return row.Message; }},
        {"CuloareMesaj", [](TRow row) { return row.Colour; }},
        {"Text",
         [](TRow row) {
             // Posts count from 1, so post 1 is entry 0. Both texts are passed in one call of arg,
             // which keeps a percent sign in the first from being taken for a placeholder.
             return QString("Statie=%1, Locatie=, Post=%2")
                 .arg(Posts()[row.Post - 1].Statie, QString::number(row.Post));
         }},
        {"Calculator", [](TRow row) { return Posts()[row.Post - 1].Statie; }},
    };
    return columns;
}

} // namespace

void WriteLog(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant, int year) {
    std::vector<TOperation> operations;
    // Orders of the year before are included because their pieces may still be worked on after New
    // Year; add then keeps the operations of this year only. Orders without a production cycle are
    // passed over.
    for (const TOrder& order : plant.Orders)
        if (order.CodCicluProd > 0 && (order.Year() == year || order.Year() == year - 1))
            for (const TTrackedPiece& piece : TrackedPieces(order))
                AddOperations(operations, order, piece, year);
    // Operations with equal times keep the order in which they were gathered, so a piece's read
    // stays before its location.
    std::stable_sort(operations.begin(), operations.end(),
                     [](const auto& a, const auto& b) { return a.Time < b.Time; });
    for (const TOperation& operation : operations)
        writer.Add(YearlyName(names.Log, year), LogColumns(), operation);
}

} // namespace sample
