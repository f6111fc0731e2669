/*
 * Writes a sample order into the tables of its year by means of column lists, which pair a column
 * name with a function that takes the value from a row. TOrderWriter fills a row struct for each
 * element, barcode or kind of labour and hands it to the TRowWriter with the list that fits the
 * table. The lists for elements are built in layers: TrackedColumns is the base, ElementColumns
 * extends it for windows, accessories and glass, and NumberedColumns for frames and profiles. The
 * row structs refer to the plant and the order, so both must outlive them.
 */
#include "samples/tables/tracking_rows.h"

#include "foundation/schema/period_names.h"
#include "samples/plant/barcodes.h"

namespace {

/// A row of one of the five tables of elements.
struct TElementRow {
    // Rows are filled by position, as in {FPlant, FOrder, window.Frames[i], code, name, number},
    // so the order of these fields matters to the writers below.
    const TPlant& Plant;
    const TSampleOrder& Order;
    const TTracked& Tracked;
    int Code = 0; ///< CodUnicElement
    QString Name = {};
    int Number = 0; ///< NrRama, IDUnicProfil, NrTermopan
    int NrFer = 0;
    int Count = 1;
    bool LivrarePeFer = false;
    QString Barcode = {};
};
using TElementColumns = TColumnValues<TElementRow>;

// Zero or less means that nobody did it and gives a null value. A positive number is used directly
// as the index, so it must be below the size of the list, and entry 0 is not reached from here.
QVariant UserName(int worker) {
    return worker > 0 ? SampleWorkers()[worker].UserName : QVariant();
}

// Leaves out the last stay, which has columns of its own: three stays give two lines, one or none
// gives an empty text. Comparing i + 1 with the size avoids size() - 1, which would wrap around
// for an empty list.
QString EarlierStays(const std::vector<TStay>& stays) {
    QStringList lines;
    for (size_t i = 0; i + 1 < stays.size(); ++i)
        lines.append(QString("%1 %2 (%3)")
                         .arg(stays[i].Time.toString("yyyy.MM.dd HH:mm:ss"), stays[i].Location,
                              UserName(stays[i].Worker).toString()));
    return lines.join("\r\n");
}

// The current place is the last entry of Stays, so the list has to be in the order of time for
// these columns to be right.
void AddStays(TElementColumns& columns) {
    using TValue = QVariant (*)(const TStay&);
    // Makes a column function out of a function of a stay and guards back() against an empty list,
    // for which the column is null. TValue is a plain function pointer, so the lambdas given to it
    // may capture nothing and must return exactly QVariant; that's why some spell out their return
    // type.
    const auto last = [](TValue value) {
        return [value](const TElementRow& row) {
            return row.Tracked.Stays.empty() ? QVariant() : value(row.Tracked.Stays.back());
        };
    };
    columns.insert(columns.end(),
                   {{"Locatie", last([](const TStay& stay) -> QVariant { return stay.Location; })},
                    {"DataLocatie", last([](const TStay& stay) -> QVariant { return stay.Time; })},
                    {"Locatie_user", last([](const TStay& stay) { return UserName(stay.Worker); })},
                    {"LocatiiTrecute",
                     [](const TElementRow& row) { return EarlierStays(row.Tracked.Stays); }}});
}

void AddDefect(TElementColumns& columns) {
    using TRow = const TElementRow&;
    columns.insert(
        columns.end(),
        {{"Defect_user",
          [](TRow row) {
              // Once the defect has a valid time of correction, the name of the one who reported
              // it is left out, while its date and text stay. If worker 4 reports and worker 7
              // corrects, Defect_user is null and DefectCorectat_user names worker 7.
              const TDefect& defect = row.Tracked.Defect;
              return defect.Corrected.isValid() ? QVariant() : UserName(defect.Worker);
          }},
         {"Defect_date", [](TRow row) { return row.Tracked.Defect.Time; }},
         {"Defect_Info", [](TRow row) { return row.Tracked.Defect.Text; }},
         {"DefectCorectat_user", [](TRow row) { return UserName(row.Tracked.Defect.Corrector); }},
         {"DefectCorectat_date", [](TRow row) { return row.Tracked.Defect.Corrected; }}});
}

// Adds four columns for each post, numbered from 1: Post1, Post1Secundar, Post1Data, Post1Statie,
// then Post2 and so on.
void AddReads(TElementColumns& columns) {
    for (int post = 1; post <= SamplePostCount; ++post) {
        // Makes a column function that searches the reads of a row for this post. The first match
        // wins, and without one the value is null. Both post and value are captured by copy,
        // because the functions live on in the column list after the loop has ended.
        const auto read = [post](auto value) {
            return [post, value](const TElementRow& row) {
                for (const TSampleRead& read : row.Tracked.Reads)
                    if (read.Post == post)
                        return QVariant(value(read));
                return QVariant();
            };
        };
        const QString name = QString("Post%1").arg(post);
        const auto user = read([](const TSampleRead& read) { return UserName(read.Worker); });
        columns.insert(columns.end(),
                       {{name,
                         [user](const TElementRow& row) {
                             // The main column says NO where there is no user, be it that the post
                             // has no read or that the read has no worker. The other three columns
                             // stay null without a read.
                             const QVariant name = user(row);
                             return name.isValid() ? name : QVariant("NO");
                         }},
                        {name + "Secundar",
                         read([](const TSampleRead& read) { return UserName(read.SecondWorker); })},
                        {name + "Data", read([](const TSampleRead& read) { return read.Time; })},
                        {name + "Statie", read([](const TSampleRead& read) {
                             // Posts count from 1 and the list from 0, so post 3 takes entry 2.
                             return SamplePosts()[read.Post - 1].Statie;
                         })}});
    }
}

/// What all five tables have.
TElementColumns TrackedColumns() {
    using TRow = const TElementRow&;
    // The list is built anew for each call and returned by value, so a caller can append its own
    // columns without changing those of another table.
    TElementColumns columns = {
        {"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
        {"CodUnicOferta", [](TRow row) { return row.Order.CodUnicOferta; }},
        {"CodUnicElement", [](TRow row) { return row.Code; }},
        {"CodCicluProd", [](TRow row) { return row.Order.CodCicluProd; }},
        {"Data", [](TRow row) { return row.Order.Launched; }},
        {"Denumire", [](TRow row) { return row.Name; }},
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
                   {{"NumeFisier", [](TRow row) { return row.Plant.FileName(row.Order); }},
                    {"NrBucatiTotal", [](TRow row) { return row.Count; }},
                    {"Pachet", [](TRow row) { return row.Tracked.Package; }},
                    {"PachetData", [](TRow row) { return row.Tracked.Packed; }},
                    {"NrDispLivrare", [](TRow row) { return row.Order.NrDispLivrare; }},
                    {"DataLivrare", [](TRow row) { return row.Order.Delivered; }}});
    // The columns of the single table come last, after the shared ones.
    columns.insert(columns.end(), own.begin(), own.end());
    return columns;
}

const TElementColumns& WindowColumns() {
    using TRow = const TElementRow&;
    // Built at the first call and then shared by all orders. The functions therefore must not
    // capture an order or a plant; they take both from the row that they are given.
    static const TElementColumns columns = ElementColumns({
        {"NrFer", [](TRow row) { return row.NrFer; }},
        {"SerieProfile", [](TRow row) { return row.Order.Series().Name; }},
        {"NrFisiereCNC",
         [](TRow row) { return QString::number(row.Plant.CycleOf(row.Order).NrFisierCNC); }},
        {"Text1", [](TRow row) { return row.Plant.ClientOf(row.Order).Name; }},
        {"Text2", [](TRow row) { return "Culoare: " + ProfileColours()[row.Order.Colour].Name; }},
        {"Text3", [](TRow row) { return "Geam: " + GlassKinds()[row.Order.Glass].Denumire; }},
    });
    return columns;
}

const TElementColumns& AccessoryColumns() {
    using TRow = const TElementRow&;
    // LivrarePeFer is written as the text X or as an empty text, not as a truth value. The same
    // holds for the glass.
    static const TElementColumns columns = ElementColumns({
        {"NrFer", [](TRow row) { return row.NrFer; }},
        {"LivrarePeFer", [](TRow row) { return row.LivrarePeFer ? "X" : ""; }},
    });
    return columns;
}

const TElementColumns& GlassColumns() {
    using TRow = const TElementRow&;
    static const TElementColumns columns = ElementColumns({
        {"CodBare", [](TRow row) { return row.Barcode; }},
        {"NrTermopan", [](TRow row) { return row.Number; }},
        {"LivrarePeFer", [](TRow row) { return row.LivrarePeFer ? "X" : ""; }},
    });
    return columns;
}

// Puts Number under the name that the table uses for it: the index of the frame as NrRama, or the
// number of the profile as IDUnicProfil.
TElementColumns NumberedColumns(const QString& name) {
    TElementColumns columns = TrackedColumns();
    columns.push_back({name, [](const TElementRow& row) { return row.Number; }});
    return columns;
}

/// A barcode and the element that it stands on.
struct TBarcodeRow {
    const TPlant& Plant;
    const TSampleOrder& Order;
    QString Barcode;
    int Code = 0; ///< CodUnicElement
    // Set for a profile piece, null for glass and accessories. It points into the list of the
    // caller, which has to exist until the row is written.
    const TPiece* Piece = nullptr;
};

// The last four columns describe a profile piece and how it was cut, so they are null when the
// barcode stands on glass or an accessory.
const TColumnValues<TBarcodeRow>& BarcodeColumns() {
    using TRow = const TBarcodeRow&;
    static const TColumnValues<TBarcodeRow> columns = {
        {"CodBare", [](TRow row) { return row.Barcode; }},
        {"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
        {"CodUnicElement", [](TRow row) { return row.Code; }},
        {"IDUnicProfil", [](TRow row) { return row.Piece ? row.Piece->IDUnicProfil : QVariant(); }},
        {"NrRama", [](TRow row) { return row.Piece ? row.Piece->NrRama : QVariant(); }},
        {"NrOpti",
         [](TRow row) { return row.Piece ? row.Plant.CycleOf(row.Order).NrOpti : QVariant(); }},
        {"NrFisierCNC",
         [](TRow row) {
             return row.Piece ? row.Plant.CycleOf(row.Order).NrFisierCNC : QVariant();
         }},
    };
    return columns;
}

/// What the windows of a position take of one kind of labour.
struct TLabourRow {
    const TSampleOrder& Order;
    const TPosition& Position;
    const TLabour& Labour;

    // Minutes for one window: the fixed part, and a part for each frame, where the 1 adds the
    // outer frame to the sashes. With MinuteFix 10, MinuteRama 5 and two sashes that is 10 + 5 * 3
    // = 25.
    double Minutes() const {
        return Labour.MinuteFix + Labour.MinuteRama * (Position.Design.SashCount() + 1);
    }
};

const TColumnValues<TLabourRow>& LabourColumns() {
    using TRow = const TLabourRow&;
    // The quantities are those of one window, and just MinuteNormareTotal multiplies by the count:
    // 25 minutes and four windows give 100. The number of windows itself is in NrBucTotalElement.
    static const TColumnValues<TLabourRow> columns = {
        {"CodUnicOferta", [](TRow row) { return row.Order.CodUnicOferta; }},
        {"IDUnicOferta", [](TRow row) { return row.Order.IDUnicOferta; }},
        {"PrimulCodUnicElement", [](TRow row) { return row.Position.FirstCode; }},
        {"NrBucTotalElement", [](TRow row) { return row.Position.Count; }},
        {"Pozitie", [](TRow row) { return row.Position.NrFer; }},
        {"SubPozitie", [](TRow) { return ""; }},
        {"SubPozitie2", [](TRow) { return ""; }},
        {"OrdineCat", [](TRow) { return 90; }},
        {"Categorie", [](TRow) { return "Manoperă"; }},
        {"Cod_Mag", [](TRow row) { return row.Labour.Cod; }},
        {"CodSimplu", [](TRow row) { return row.Labour.Cod; }},
        {"CodCuloare", [](TRow) { return ""; }},
        {"Denumire", [](TRow row) { return row.Labour.Denumire; }},
        {"CantitateInit", [](TRow row) { return row.Minutes(); }},
        {"Cantitate", [](TRow row) { return row.Minutes(); }},
        {"NrBuc", [](TRow) { return 1; }},
        {"UM", [](TRow) { return "min"; }},
        {"Pret", [](TRow row) { return row.Labour.PretMinut; }},
        {"PretCuTaxe", [](TRow row) { return row.Labour.PretMinut; }},
        {"ProcentPierdere", [](TRow) { return 0; }},
        {"MinuteNormare", [](TRow row) { return row.Minutes(); }},
        {"MinuteNormareTotal", [](TRow row) { return row.Minutes() * row.Position.Count; }},
    };
    return columns;
}

/// Writes one order; its tables are those of the year when it was made.
class TOrderWriter {
public:
    TOrderWriter(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant,
                 const TSampleOrder& order)
        : FWriter(writer), FNames(names), FPlant(plant), FOrder(order) {}

    // Windows are written one by one, while labour gets one row per position and kind, whatever
    // the count. Accessories belong to the order, not to a position, and so follow after the loop.
    void Write() {
        for (const TPosition& position : FOrder.Positions) {
            const std::vector<TPiece> pieces = PiecesOf(position.Design);
            for (int i = 0; i < position.Count; ++i)
                WriteWindow(position, pieces, i);
            for (const TLabour& labour : Labour())
                FWriter.Add(Table(FNames.ConsumElement), LabourColumns(),
                            {FOrder, position, labour});
        }
        for (const TSampleAccessory& accessory : FOrder.Accessories)
            WriteAccessory(accessory);
    }

private:
    QString Table(const QString& name) const { return YearlyName(name, FOrder.Year()); }

    // The index counts from 0 within the position, so Windows must have at least Count entries. It
    // also gives the code of the window: FirstCode 200 and index 2 make 202. Frames, profiles,
    // glass and barcodes are all written under that code.
    void WriteWindow(const TPosition& position, const std::vector<TPiece>& pieces, int index) {
        const TSampleWindow& window = position.Windows[size_t(index)];
        // NrFer and Count are set by name because Number stands before them in the struct, and a
        // window has no use for it.
        TElementRow row{FPlant, FOrder, window.Window, position.FirstCode + index, position.Name()};
        row.NrFer = position.NrFer;
        row.Count = position.Count;
        FWriter.Add(Table(FNames.Ferestre), WindowColumns(), row);
        WriteFrames(position, window, row.Code);
        WriteGlass(position, window, row.Code);
        for (const TPiece& piece : pieces)
            FWriter.Add(Table(FNames.Profile), BarcodeColumns(),
                        {FPlant, FOrder, PieceBarcode(FOrder, row.Code, piece.IDUnicProfil),
                         row.Code, &piece});
    }

    // The two lists differ in the name of their last column alone, and are static so that they
    // aren't built again for each window.
    void WriteFrames(const TPosition& position, const TSampleWindow& window, int code) {
        static const TElementColumns frameColumns = NumberedColumns("NrRama");
        static const TElementColumns profileColumns = NumberedColumns("IDUnicProfil");
        const QString prefix = QString("F%1 ").arg(position.NrFer);
        for (size_t i = 0; i < window.Frames.size(); ++i) {
            // Frame 0 is the outer one and the sashes count from 1, so position 3 has "F3 Toc",
            // "F3 Cercevea 1" and so on. The same index goes into NrRama.
            const QString name = i == 0 ? QString("Toc") : QString("Cercevea %1").arg(i);
            FWriter.Add(Table(FNames.Rame), frameColumns,
                        {FPlant, FOrder, window.Frames[i], code, prefix + name, int(i)});
        }
        // The key of the map serves twice, in the name and as the value of the IDUnicProfil
        // column.
        for (const auto& [idUnicProfil, profile] : window.Profiles)
            FWriter.Add(Table(FNames.ProfileUnice), profileColumns,
                        {FPlant, FOrder, profile, code,
                         prefix + QString("Profil %1").arg(idUnicProfil), idUnicProfil});
    }

    // Writes two rows for each field of the design: the pane itself, and its barcode in the table
    // where the barcodes of profile pieces are too.
    void WriteGlass(const TPosition& position, const TSampleWindow& window, int code) {
        for (const TField& field : position.Design.Fields) {
            const QSize size = GlassSize(position.Design, field);
            // NrTermopan counts from 1 and the list of glass from 0, so pane 1 is entry 0. A field
            // numbered 0 would wrap around to a huge index.
            TElementRow row{FPlant, FOrder, window.Glass[size_t(field.NrTermopan) - 1], code};
            row.Name = QString("F%1 T%2 %3 %4 x %5")
                           .arg(position.NrFer)
                           .arg(field.NrTermopan)
                           .arg(GlassKinds()[FOrder.Glass].Denumire)
                           .arg(size.width())
                           .arg(size.height());
            row.Number = field.NrTermopan;
            row.LivrarePeFer = true;
            // Made once and used for both rows, so that a scanned barcode leads to the same pane
            // in either table.
            row.Barcode = GlassBarcode(FOrder, code, field.NrTermopan);
            FWriter.Add(Table(FNames.Termopane), GlassColumns(), row);
            FWriter.Add(Table(FNames.Profile), BarcodeColumns(),
                        {FPlant, FOrder, row.Barcode, code});
        }
    }

    // An accessory is one element with one code and one barcode, however many pieces Count says.
    // Kind is an index into the catalogue, which gives the name and whether it is delivered with
    // its window.
    void WriteAccessory(const TSampleAccessory& accessory) {
        const TAccessoryKind& kind = AccessoryKinds()[accessory.Kind];
        TElementRow row{FPlant, FOrder, accessory.Piece, accessory.Code};
        row.Name = QString("F%1 %2").arg(accessory.NrFer).arg(kind.Denumire);
        row.NrFer = accessory.NrFer;
        row.Count = accessory.Count;
        row.LivrarePeFer = kind.LivrarePeFer;
        FWriter.Add(Table(FNames.Accesorii), AccessoryColumns(), row);
        FWriter.Add(Table(FNames.Profile), BarcodeColumns(),
                    {FPlant, FOrder, AccessoryBarcode(FOrder, row.Code), row.Code});
    }

    TRowWriter& FWriter;
    const TOVTarkonTableNames& FNames;
    const TPlant& FPlant;
    const TSampleOrder& FOrder;
};

} // namespace

void WriteTrackedOrder(TRowWriter& writer, const TOVTarkonTableNames& names, const TPlant& plant,
                       const TSampleOrder& order) {
    TOrderWriter(writer, names, plant, order).Write();
}
