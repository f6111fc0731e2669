/*
 * Turns one launched order into rows of elements and barcodes. The constructor of the writer
 * gathers what the rows share: the order flattened into FTracked, and the contents of its windows
 * by NrFer. Write then goes over the order twice: first over its tracked pieces, for the elements
 * and the barcodes of glass and accessories, then over positions, windows and profile pieces, for
 * one barcode each. An order without content gets the same rows, just without pictures and
 * documents.
 */
#include "samples/tables/tracking/tracking_rows.h"

#include "samples/content/documents.h"
#include "samples/content/window_content.h"
#include "samples/tables/tracking/element_rows.h"

#include <map>

namespace sample {

namespace {

// Looks up in the plant and the catalogues what the order holds as numbers; Colour and Glass are
// indexes and must lie within their lists. The message depends on the code alone: 18 is divisible
// by 9 and gets it, 19 gets an empty text.
TTrackedOrder AsTracked(const TPlant& plant, const TOrder& order) {
    return {.IDUnicOferta = order.IDUnicOferta,
            .CodUnicOferta = order.CodUnicOferta,
            .Year = order.Year(),
            .CodCicluProd = order.CodCicluProd,
            .Launched = order.Launched,
            .NumeFisier = plant.FileName(order),
            .Client = plant.ClientOf(order).Name,
            .Series = order.Series().Name,
            .Colour = ProfileColours()[order.Colour].Name,
            .Glass = GlassKinds()[order.Glass].Denumire,
            .Message =
                order.CodUnicOferta % 9 == 0 ? "CTC: atenție la folia de protecție" : QString(),
            .NrOpti = plant.CycleOf(order).NrOpti,
            .NrFisierCNC = plant.CycleOf(order).NrFisierCNC,
            .NrDispLivrare = order.NrDispLivrare,
            .Delivered = order.Delivered};
}

class TOrderWriter {
public:
    TOrderWriter(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant,
                 const TOrder& order)
        : FWriter(writer), FNames(names), FPlant(plant), FOrder(order),
          FTracked(AsTracked(plant, order)) {
        // If two positions share a NrFer, try_emplace keeps the content of the first and doesn't
        // make the second. Without content the map stays empty, which ContentOf reports as null.
        if (plant.HasContent(order))
            for (const TPosition& position : order.Positions)
                FContents.try_emplace(position.NrFer, order, position);
    }

    void Write() {
        for (const TTrackedPiece& piece : TrackedPieces(FOrder)) {
            const TWindowContent* content = ContentOf(piece.NrFer);
            WriteElement(FWriter, FNames,
                         {FTracked, piece, content ? content->Window : QByteArray(),
                          content ? DocumentsOf(piece) : QByteArrayList(),
                          WindowCode(FOrder, piece)});
            // These barcodes stand on the piece itself, not on a profile, so Shown gets no piece
            // and adds neither marked pictures nor a cart.
            if (piece.Kind == TPieceKind::Glass || piece.Kind == TPieceKind::Accessory)
                WriteBarcode(
                    FWriter, FNames,
                    {FTracked, piece.Barcode, piece.Code, Shown(content, piece.Code, nullptr)});
        }
        for (const TPosition& position : FOrder.Positions) {
            const TWindowContent* content = ContentOf(position.NrFer);
            // The pieces follow from the design, so one list serves all windows of the position.
            const std::vector<TPiece> pieces = PiecesOf(position.Design);
            // The windows of a position have consecutive codes: FirstCode 101 and Count 3 give
            // 101, 102 and 103.
            for (int code = position.FirstCode; code < position.FirstCode + position.Count; ++code)
                for (const TPiece& piece : pieces)
                    WriteBarcode(
                        FWriter, FNames,
                        {FTracked, PieceBarcode(FOrder.CodUnicOferta, code, piece.IDUnicProfil),
                         code, Shown(content, code, &piece), piece.IDUnicProfil, piece.NrRama});
        }
    }

private:
    // The pointer leads into the map and stays valid, since nothing is added after the
    // constructor.
    const TWindowContent* ContentOf(int nrFer) const {
        const auto content = FContents.find(nrFer);
        return content == FContents.end() ? nullptr : &content->second;
    }

    std::optional<TShownContent> Shown(const TWindowContent* content, int code,
                                       const TPiece* piece) const {
        if (!content)
            return {};
        TShownContent shown{
            {content->Window, {}, content->Hardware, content->Section}, content->Tables, {}};
        // A profile piece replaces the plain window in the first picture and fills the second,
        // which is empty until then. Its place follows from the numbers: cycle 25 and code 83 give
        // cart 25 % 12 + 1 = 2 and drawer 83 % 40 + 1 = 4.
        if (piece) {
            shown.Pictures[0] = content->Marked(*piece);
            shown.Pictures[1] = content->Cut(*piece);
            // Where it waits for the welding
            shown.Text = QString("Cărucior %1, sertar %2")
                             .arg(FOrder.CodCicluProd % 12 + 1)
                             .arg(code % 40 + 1);
        }
        return shown;
    }

    // A window has three sheets, a glass or an accessory one; other kinds get an empty list.
    QByteArrayList DocumentsOf(const TTrackedPiece& piece) const {
        QByteArrayList documents;
        if (piece.Kind == TPieceKind::Window)
            for (const TSheet sheet : {TSheet::Production, TSheet::Hardware, TSheet::Glazing})
                documents.append(WindowSheet(FPlant, FOrder, piece, sheet));
        else if (piece.Kind == TPieceKind::Glass)
            documents.append(GlassSheet(FPlant, FOrder, piece));
        else if (piece.Kind == TPieceKind::Accessory)
            documents.append(AccessorySheet(FPlant, FOrder, piece));
        return documents;
    }

    TRowWriter& FWriter;
    const TOVTarkonTableNames& FNames;
    const TPlant& FPlant;
    const TOrder& FOrder;
    const TTrackedOrder FTracked;
    std::map<int, TWindowContent> FContents; ///< by NrFer
};

} // namespace

void WriteTrackedOrder(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant,
                       const TOrder& order) {
    TOrderWriter(writer, names, plant, order).Write();
}

} // namespace sample
