/*
 * Turns tracked pieces and barcodes into table rows. Each table is described by a list of column
 * names paired with functions that take the value from a row, and the lists are put together from
 * shared parts: tracking columns first, then those of packed pieces, then the table's own.
 * WriteElement picks table and columns by the kind of piece and puts documents of pieces other
 * than glass into a separate weekly table. WriteBarcode picks between two lists, depending on
 * whether the row has content to show.
 */
#include "samples/tables/tracking/element_rows.h"

#include "foundation/schema/period_names.h"

namespace sample {

namespace {

using TElementColumns = TColumnValues<TElementRow>;

// Automatic is tested first, so it is never used as an index. Worker 0 stands for nobody and gives
// a null value, as do other numbers that aren't positive.
QVariant UserName(int worker) {
    if (worker == TRead::Automatic)
        return "AUTO";
    return worker > 0 ? Workers()[worker].UserName : QVariant();
}

QString EarlierStays(const std::vector<TStay>& stays) {
    QStringList lines;
    // The last stay is left out because it fills the Locatie columns: three stays give two lines.
    // Comparing i + 1 with the size also keeps an empty list out of the loop, where size() - 1
    // would wrap around to a huge number.
    for (size_t i = 0; i + 1 < stays.size(); ++i)
        lines.append(QString("%1 %2 (%3)")
                         .arg(stays[i].Time.toString("yyyy.MM.dd HH:mm:ss"), stays[i].Location,
                              UserName(stays[i].Worker).toString()));
    return lines.join("\r\n");
}

void AddStays(TElementColumns& columns) {
    using TValue = QVariant (*)(const TStay&);
    // Wraps a function of a stay into one of a row that applies it to the latest stay, or gives
    // null if the piece has none. The wrapped function has to return exactly QVariant to fit
    // TValue, hence the return types spelled out below.
    const auto last = [](TValue value) {
        return [value](const TElementRow& row) {
            return row.Piece.Tracked.Stays.empty() ? QVariant()
                                                   : value(row.Piece.Tracked.Stays.back());
        };
    };
    columns.insert(columns.end(),
                   {{"Locatie", last([](const TStay& stay) -> QVariant { return stay.Location; })},
                    {"DataLocatie", last([](const TStay& stay) -> QVariant { return stay.Time; })},
                    {"Locatie_user", last([](const TStay& stay) { return UserName(stay.Worker); })},
                    {"LocatiiTrecute", [](const TElementRow& row) {
                         return EarlierStays(row.Piece.Tracked.Stays);
                     }}});
}

void AddDefect(TElementColumns& columns) {
    using TRow = const TElementRow&;
    columns.insert(
        columns.end(),
        {{"Defect_user",
          [](TRow row) {
              // Once a defect is corrected, its reporter is no longer shown, while its date and
              // text stay and the corrector's columns are filled.
              const TDefect& defect = row.Piece.Tracked.Defect;
              return defect.Corrected.isValid() ? QVariant() : UserName(defect.Worker);
          }},
         {"Defect_date", [](TRow row) { return row.Piece.Tracked.Defect.Time; }},
         {"Defect_Info", [](TRow row) { return row.Piece.Tracked.Defect.Text; }},
         {"DefectCorectat_user",
          [](TRow row) { return UserName(row.Piece.Tracked.Defect.Corrector); }},
         {"DefectCorectat_date", [](TRow row) { return row.Piece.Tracked.Defect.Corrected; }}});
}

void AddReads(TElementColumns& columns) {
    for (int post = 1; post <= PostCount; ++post) {
        // Makes a column function that looks for the first read at this post and gives null if
        // there is none. The post is captured by value, since the functions run long after the
        // loop has ended. For post 3 the columns are Post3, Post3Secundar, Post3Data and
        // Post3Statie.
        const auto read = [post](auto value) {
            return [post, value](const TElementRow& row) {
                for (const TRead& read : row.Piece.Tracked.Reads)
                    if (read.Post == post)
                        return QVariant(value(read));
                return QVariant();
            };
        };
        const QString name = QString("Post%1").arg(post);
        const auto user = read([](const TRead& read) { return UserName(read.Worker); });
        columns.insert(columns.end(),
                       {{name,
                         [user](const TElementRow& row) {
                             // The main column of a post says "NO" instead of null, both without a
                             // read and when the read has no worker to name.
                             const QVariant name = user(row);
                             return name.isValid() ? name : QVariant("NO");
                         }},
                        {name + "Secundar",
                         read([](const TRead& read) { return UserName(read.SecondWorker); })},
                        {name + "Data", read([](const TRead& read) { return read.Time; })},
                        {name + "Statie", read([](const TRead& read) {
                             // Stations count from 1 and the list from 0, so station 1 is entry 0.
                             return Posts()[read.Station - 1].Statie;
                         })}});
    }
}

/// What all five tables have.
TElementColumns TrackedColumns() {
    using TRow = const TElementRow&;
    TElementColumns columns = {
        {"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
        {"CodUnicOferta", [](TRow row) { return row.Order.CodUnicOferta; }},
        {"CodUnicElement", [](TRow row) { return row.Piece.Code; }},
        {"CodCicluProd", [](TRow row) { return row.Order.CodCicluProd; }},
        {"Data", [](TRow row) { return row.Order.Launched; }},
        {"Denumire", [](TRow row) { return row.Piece.Name; }},
    };
    AddStays(columns);
    AddDefect(columns);
    AddReads(columns);
    return columns;
}

/// What is packed and delivered has more.
TElementColumns ElementColumns(const TElementColumns& own) {
    using TRow = const TElementRow&;
    TElementColumns columns = TrackedColumns();
    columns.insert(columns.end(),
                   {{"NumeFisier", [](TRow row) { return row.Order.NumeFisier; }},
                    {"NrBucatiTotal", [](TRow row) { return row.Piece.Count; }},
                    {"Pachet", [](TRow row) { return row.Piece.Tracked.Package; }},
                    {"PachetData", [](TRow row) { return row.Piece.Tracked.Packed; }},
                    {"NrDispLivrare", [](TRow row) { return row.Order.NrDispLivrare; }},
                    {"DataLivrare", [](TRow row) { return row.Order.Delivered; }},
                    {"Img1Baza", [](TRow row) { return row.Picture; }}});
    columns.insert(columns.end(), own.begin(), own.end());
    return columns;
}

/// The name of the week's table that holds the element's documents.
QString DocumentTable(const QString& base, const TElementRow& row) {
    // Without documents there is no row in the weekly table, so the name stays null rather than
    // pointing to nothing. The week is that of the launch, not of the year in YearlyName.
    return row.Documents.isEmpty() ? QString() : WeeklyName(base, row.Order.Launched.date());
}

/// To a question of the inspection.
QVariant AnswerOf(const TElementRow& row, int question) {
    static const char* const answers[][2] = {
        {"Da", "Reglate acum"}, {"Da", "Curățat acum"}, {"Da", "Da"}};
    // Questions count as answered only once the piece has been read at PostControl; before that
    // the answer is null.
    if (!ReadAt(row.Piece.Tracked, PostControl).isValid())
        return {};
    // The comparison serves as index 0 or 1 into the pair of answers. With an order code of 100
    // and piece code 6, 106 % 7 is 1, so question 1 gets "Reglate acum" and the others "Da". At
    // most one question per piece takes its second answer. The question must be from 1 to 3.
    return answers[question - 1][(row.Order.CodUnicOferta + row.Piece.Code) % 7 == question];
}

const TElementColumns& WindowColumns() {
    using TRow = const TElementRow&;
    // Built on the first call and kept, so callers may hold the reference.
    static const TElementColumns columns = ElementColumns({
        {"NrFer", [](TRow row) { return row.Piece.NrFer; }},
        {"SerieProfile", [](TRow row) { return row.Order.Series; }},
        {"NrFisiereCNC", [](TRow row) { return QString::number(row.Order.NrFisierCNC); }},
        {"NumeFisFerestre2", [](TRow row) { return DocumentTable("Ferestre2", row); }},
        {"Text1", [](TRow row) { return row.Order.Client; }},
        {"Text2", [](TRow row) { return "Culoare: " + row.Order.Colour; }},
        {"Text3", [](TRow row) { return "Geam: " + row.Order.Glass; }},
        {"Text20", [](TRow row) { return row.Order.Message; }},
        {"WndCode", [](TRow row) { return row.WndCode; }},
        {"Raspuns1", [](TRow row) { return AnswerOf(row, 1); }},
        {"Raspuns2", [](TRow row) { return AnswerOf(row, 2); }},
        {"Raspuns3", [](TRow row) { return AnswerOf(row, 3); }},
    });
    return columns;
}

const TElementColumns& AccessoryColumns() {
    using TRow = const TElementRow&;
    static const TElementColumns columns = ElementColumns({
        {"NrFer", [](TRow row) { return row.Piece.NrFer; }},
        {"LivrarePeFer", [](TRow row) { return row.Piece.LivrarePeFer ? "X" : ""; }},
        {"NumeFisAccesorii2", [](TRow row) { return DocumentTable("Accesorii2", row); }},
    });
    return columns;
}

const TElementColumns& GlassColumns() {
    using TRow = const TElementRow&;
    static const TElementColumns columns = ElementColumns({
        {"CodBare", [](TRow row) { return row.Piece.Barcode; }},
        {"NrTermopan", [](TRow row) { return row.Piece.Number; }},
        {"LivrarePeFer", [](TRow row) { return row.Piece.LivrarePeFer ? "X" : ""; }},
        {"Doc1", [](TRow row) { return row.Documents.value(0); }},
    });
    return columns;
}

TElementColumns NumberedColumns(const QString& name) {
    TElementColumns columns = TrackedColumns();
    columns.push_back({name, [](const TElementRow& row) { return row.Piece.Number; }});
    return columns;
}

/// The table of a kind of pieces, under the name without its year, and its columns.
std::pair<QString, const TElementColumns&> TableOf(TPieceKind kind,
                                                   const TOVTarkonTableNames& names) {
    // TableOf returns a reference to the columns, so these lists must be static to outlive the
    // call.
    static const TElementColumns frameColumns = NumberedColumns("NrRama");
    static const TElementColumns profileColumns = NumberedColumns("IDUnicProfil");
    switch (kind) {
    case TPieceKind::Window:
        return {names.Ferestre, WindowColumns()};
    case TPieceKind::Frame:
        return {names.Rame, frameColumns};
    case TPieceKind::Profile:
        return {names.ProfileUnice, profileColumns};
    case TPieceKind::Glass:
        return {names.Termopane, GlassColumns()};
    case TPieceKind::Accessory:
        // Accessories leave the switch for the return below, which also gives a result for a value
        // outside the enumeration.
        break;
    }
    return {names.Accesorii, AccessoryColumns()};
}

void WriteDocuments(TRowWriter& writer, const QString& table, const TElementRow& row) {
    using TRow = const TElementRow&;
    // Built anew for each row because the number of columns follows the number of documents: two
    // documents give Doc1 and Doc2. The caller has to make sure that there is at least one, or the
    // table would have no name.
    TElementColumns columns = {{"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
                               {"CodUnicElement", [](TRow row) { return row.Piece.Code; }}};
    for (qsizetype i = 0; i < row.Documents.size(); ++i)
        columns.push_back(
            {QString("Doc%1").arg(i + 1), [i](TRow row) { return row.Documents[i]; }});
    writer.Add(DocumentTable(table, row), columns, row);
}

TColumnValues<TBarcodeRow> BarcodeColumns(bool withContent) {
    using TRow = const TBarcodeRow&;
    // Columns that only cut pieces have are null when IDUnicProfil is missing. The test comes
    // before the wrapped function runs, which lets the first one below dereference the optional.
    const auto ofPiece = [](auto value) {
        return [value](TRow row) { return row.IDUnicProfil ? QVariant(value(row)) : QVariant(); };
    };
    TColumnValues<TBarcodeRow> columns = {
        {"CodBare", [](TRow row) { return row.Barcode; }},
        {"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
        {"CodUnicElement", [](TRow row) { return row.Code; }},
        {"IDUnicProfil", ofPiece([](TRow row) { return *row.IDUnicProfil; })},
        {"NrRama", ofPiece([](TRow row) { return row.NrRama; })},
        {"NrOpti", ofPiece([](TRow row) { return row.Order.NrOpti; })},
        {"NrFisierCNC", ofPiece([](TRow row) { return row.Order.NrFisierCNC; })},
    };
    // The functions added from here on dereference Content, so this list must stop here for rows
    // without it.
    if (!withContent)
        return columns;
    columns.push_back({"TexteSuplimentare", [](TRow row) { return row.Content->Text; }});
    // An empty TShownContent is made just to ask for the array's size, so that the columns follow
    // the type: four pictures give Img1 to Img4, and five tables Tab1 to Tab5 below.
    for (size_t i = 0; i < TShownContent().Pictures.size(); ++i)
        columns.push_back(
            {QString("Img%1").arg(i + 1), [i](TRow row) { return row.Content->Pictures[i]; }});
    for (size_t i = 0; i < TShownContent().Tables.size(); ++i)
        columns.push_back(
            {QString("Tab%1").arg(i + 1), [i](TRow row) { return row.Content->Tables[i]; }});
    return columns;
}

} // namespace

void WriteElement(TRowWriter& writer, const TOVTarkonTableNames& names, const TElementRow& row) {
    // The returned pair is a temporary that this reference keeps alive, and with it the table's
    // name, until the end of the method.
    const auto& [table, columns] = TableOf(row.Piece.Kind, names);
    writer.Add(YearlyName(table, row.Order.Year), columns, row);
    // Glass keeps its first document in its own Doc1 column and gets no row here. The names passed
    // on must agree with the literals "Ferestre2" and "Accesorii2" in the column lists, since the
    // element's row tells where its documents are by those.
    if (!row.Documents.isEmpty() && row.Piece.Kind != TPieceKind::Glass)
        WriteDocuments(
            writer, row.Piece.Kind == TPieceKind::Window ? names.Ferestre2 : names.Accesorii2, row);
}

void WriteBarcode(TRowWriter& writer, const TOVTarkonTableNames& names, const TBarcodeRow& row) {
    // Both lists are built once. The choice has to follow row.Content, as the longer list can't be
    // used on a row without it.
    static const auto bare = BarcodeColumns(false), withContent = BarcodeColumns(true);
    writer.Add(YearlyName(names.Profile, row.Order.Year), row.Content ? withContent : bare, row);
}

} // namespace sample
