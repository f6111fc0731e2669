#include "samples/tables/tracking/tracking_rows.h"

#include "foundation/schema/period_names.h"
#include "samples/content/documents.h"
#include "samples/tables/tracking/element_rows.h"

#include <map>

namespace sample {

namespace {

/// A barcode and the element that it stands on.
struct TBarcodeRow {
    const TPlant& Plant;
    const TOrder& Order;
    QString Barcode;
    int Code = 0;        ///< CodUnicElement
    const TPiece* Piece; ///< of a window; null for a glass unit or an accessory
    const TWindowContent* Content;
};
using TBarcodeColumns = TColumnValues<TBarcodeRow>;

const TBarcodeColumns& BarcodeColumns() {
    using TRow = const TBarcodeRow&;
    const auto ofPiece = [](auto value) {
        return [value](TRow row) { return row.Piece ? QVariant(value(row)) : QVariant(); };
    };
    static const TBarcodeColumns columns = {
        {"CodBare", [](TRow row) { return row.Barcode; }},
        {"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
        {"CodUnicElement", [](TRow row) { return row.Code; }},
        {"IDUnicProfil", ofPiece([](TRow row) { return row.Piece->IDUnicProfil; })},
        {"NrRama", ofPiece([](TRow row) { return row.Piece->NrRama; })},
        {"NrOpti", ofPiece([](TRow row) { return row.Plant.CycleOf(row.Order).NrOpti; })},
        {"NrFisierCNC", ofPiece([](TRow row) { return row.Plant.CycleOf(row.Order).NrFisierCNC; })},
    };
    return columns;
}

/// With the pictures and tables that workstations show.
const TBarcodeColumns& BarcodeColumnsWithContent() {
    static const TBarcodeColumns columns = [] {
        using TRow = const TBarcodeRow&;
        TBarcodeColumns columns = BarcodeColumns();
        columns.insert(
            columns.end(),
            {{"Img1",
              [](TRow row) {
                  return row.Piece ? row.Content->Marked(*row.Piece) : row.Content->Window;
              }},
             {"Img2",
              [](TRow row) { return row.Piece ? row.Content->Cut(*row.Piece) : QByteArray(); }},
             {"Img3", [](TRow row) { return row.Content->Hardware; }},
             {"Img4", [](TRow row) { return row.Content->Section; }}});
        columns.push_back({"TexteSuplimentare", [](TRow row) {
                               // Where a cut piece waits for the welding.
                               return row.Piece ? QString("Cărucior %1, sertar %2")
                                                      .arg(row.Order.CodCicluProd % 12 + 1)
                                                      .arg(row.Code % 40 + 1)
                                                : QString();
                           }});
        for (size_t i = 0; i < std::tuple_size_v<decltype(TWindowContent::Tables)>; ++i)
            columns.push_back(
                {QString("Tab%1").arg(i + 1), [i](TRow row) { return row.Content->Tables[i]; }});
        return columns;
    }();
    return columns;
}

class TOrderWriter {
public:
    TOrderWriter(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant,
                 const TOrder& order)
        : FWriter(writer), FNames(names), FPlant(plant), FOrder(order) {
        if (plant.HasContent(order))
            for (const TPosition& position : order.Positions)
                FContents.try_emplace(position.NrFer, order, position);
    }

    void Write() {
        for (const TTrackedPiece& piece : TrackedPieces(FOrder)) {
            const TWindowContent* content = ContentOf(piece.NrFer);
            WriteElement(FWriter, FNames, {FPlant, FOrder, piece, content});
            if (piece.Kind == TPieceKind::Glass || piece.Kind == TPieceKind::Accessory)
                WriteBarcode({FPlant, FOrder, piece.Barcode, piece.Code, nullptr, content});
            if (content &&
                (piece.Kind == TPieceKind::Window || piece.Kind == TPieceKind::Accessory))
                WriteDocuments(piece);
        }
        for (const TPosition& position : FOrder.Positions) {
            const TWindowContent* content = ContentOf(position.NrFer);
            const std::vector<TPiece> pieces = PiecesOf(position.Design);
            for (int code = position.FirstCode; code < position.FirstCode + position.Count; ++code)
                for (const TPiece& piece : pieces)
                    WriteBarcode({FPlant, FOrder, PieceBarcode(FOrder, code, piece.IDUnicProfil),
                                  code, &piece, content});
        }
    }

private:
    const TWindowContent* ContentOf(int nrFer) const {
        const auto content = FContents.find(nrFer);
        return content == FContents.end() ? nullptr : &content->second;
    }

    void WriteBarcode(const TBarcodeRow& row) {
        FWriter.Add(YearlyName(FNames.Profile, FOrder.Year()),
                    row.Content ? BarcodeColumnsWithContent() : BarcodeColumns(), row);
    }

    void WriteDocuments(const TTrackedPiece& piece) {
        const bool isWindow = piece.Kind == TPieceKind::Window;
        TColumnValues<TTrackedPiece> columns = {
            {"IDUnicOferta", [this](const auto&) { return FOrder.IDUnicOferta; }},
            {"CodUnicElement", [](const auto& piece) { return piece.Code; }}};
        if (isWindow)
            for (const TSheet sheet : {TSheet::Production, TSheet::Hardware, TSheet::Glazing})
                columns.push_back(
                    {QString("Doc%1").arg(int(sheet) + 1), [this, sheet](const auto& piece) {
                         return WindowSheet(FPlant, FOrder, piece, sheet);
                     }});
        else
            columns.push_back({"Doc1", [this](const auto& piece) {
                                   return AccessorySheet(FPlant, FOrder, piece);
                               }});
        FWriter.Add(
            WeeklyName(isWindow ? FNames.Ferestre2 : FNames.Accesorii2, FOrder.Launched.date()),
            columns, piece);
    }

    TRowWriter& FWriter;
    const TOVTarkonTableNames& FNames;
    const TPlant& FPlant;
    const TOrder& FOrder;
    std::map<int, TWindowContent> FContents; ///< by NrFer
};

} // namespace

void WriteTrackedOrder(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant,
                       const TOrder& order) {
    TOrderWriter(writer, names, plant, order).Write();
}

} // namespace sample
