/*
 * Turns the pieces, hardware, steel, accessories and glass of a window into dataset packets. Each
 * table function gathers its rows, with the values in the order of its column list, and hands both
 * to Packet, which fills a TClientDataSet and answers its bytes. The hardware, steel and accessory
 * tables share one column list through ArticlePacket. Nothing is kept between calls.
 */
#include "samples/content/shown_tables.h"

#include "platform/data/client_dataset.h"
#include "samples/plant/windows/consumption.h"

namespace sample {

namespace {

constexpr TFieldKind Text = TFieldKind::WideString, Integer = TFieldKind::Int32,
                     Real = TFieldKind::Float;

QByteArray ArticlePacket(const std::vector<TConsumedArticle>& articles) {
    std::vector<QVariantList> rows;
    for (const TConsumedArticle& article : articles)
        rows.push_back({article.Cod, article.Denumire, article.Cantitate, article.UM});
    return Packet({{"Cod", Text, 20}, {"Denumire", Text, 60}, {"Cantitate", Real}, {"UM", Text, 5}},
                  rows);
}

} // namespace

QByteArray Packet(const TFieldDefs& columns, const std::vector<QVariantList>& rows) {
    TClientDataSet table;
    table.FieldDefs() = columns;
    // The columns must be set by now, since CreateDataSet builds the table from the field
    // definitions.
    table.CreateDataSet();
    // With the change log off, the appended rows count as plain data, not as pending inserts.
    table.SetLogChanges(false);
    for (const QVariantList& row : rows) {
        table.Append();
        // Values go in by position, so a row needs at least as many as there are columns, in the
        // same order.
        for (int i = 0; i < columns.Count(); ++i)
            table.Field(i).SetValue(row[i]);
        table.Post();
    }
    return table.SaveToBytes();
}

QByteArray PieceTable(const TWindowDesign& window) {
    std::vector<QVariantList> rows;
    for (const TPiece& piece : PiecesOf(window)) {
        // The article depends on the window's kind as well as on the piece's: Usa windows may get
        // a different one.
        const TProfileArticle& article =
            window.Profiles().Article(piece.Kind, window.Kind == TWindowKind::Usa);
        // Both angles share one text column: 45 and 45 become "45 / 45".
        rows.push_back({piece.IDUnicProfil, article.Cod, article.Denumire, piece.NrRama,
                        piece.Position, piece.Length,
                        QString("%1 / %2").arg(piece.LeftAngle).arg(piece.RightAngle)});
    }
    return Packet({{"Nr", Integer},
                   {"Cod", Text, 20},
                   {"Denumire", Text, 60},
                   {"NrRama", Integer},
                   {"Pozitie", Text, 5},
                   {"Lungime", Real},
                   {"Unghiuri", Text, 10}},
                  rows);
}

QByteArray HardwareTable(const TWindowDesign& window) {
    return ArticlePacket(HardwareOf(window));
}

QByteArray SteelTable(const TWindowDesign& window) {
    return ArticlePacket(SteelOf(window));
}

QByteArray AccessoryTable(const TOrder& order, int nrFer) {
    std::vector<TConsumedArticle> articles;
    // Accessories with another NrFer are skipped. If none is left, the packet has its columns and
    // no rows.
    for (const TAccessory& accessory : order.Accessories)
        if (accessory.NrFer == nrFer) {
            // Kind is an index into AccessoryKinds() and must lie within it.
            const TAccessoryKind& kind = AccessoryKinds()[accessory.Kind];
            articles.push_back({kind.Cod, kind.Denumire, accessory.Quantity, kind.UM});
        }
    return ArticlePacket(articles);
}

QByteArray GlassTable(const TWindowDesign& window, const TGlassKind& glass) {
    std::vector<QVariantList> rows;
    for (const TField& field : window.Fields) {
        // Each field gets a row of its own, while the glass is the same for all of them.
        const QSize size = GlassSize(window, field);
        rows.push_back({field.NrTermopan, glass.Cod, glass.Denumire, size.width(), size.height()});
    }
    return Packet({{"Nr", Integer},
                   {"Cod", Text, 20},
                   {"Denumire", Text, 60},
                   {"X", Integer},
                   {"Y", Integer}},
                  rows);
}

} // namespace sample
