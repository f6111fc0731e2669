/*
 * Turns one glass's plan into bytes and back. The Transfer functions describe the layout once and
 * run with either a writer or a reader as `io`, so both directions keep the same field order. The
 * writer puts out the newest version, while the reader carries the version found in the header,
 * and the version checks skip what older content does not hold. After reading, the steps of each
 * sheet are checked to form a tree and ListaInit is rebuilt from the panes on the sheets.
 */
#include "engine/plans/glass/saved_glass_plan.h"

#include "engine/plans/plan_bytes.h"
#include "platform/base/code_pages.h"
#include "platform/data/rows/field_value.h"

namespace {

constexpr int PlanCodePage = 1250;
constexpr int NewestVersion = 9;

// A counted text like the others: a 4-byte length of 13, then 12 characters and one digit, 17
// bytes in all. The 16 is given because the zero bytes would otherwise end the literal. The length
// leaves room for one digit, so this form ends at version 9.
QByteArray HeaderOf(int version) {
    return QByteArray("\x0D\0\0\0Optimizare 0", 16) + QByteArray::number(version);
}

class TGlassPlanWriter {
public:
    const int Version = NewestVersion;
    QByteArray Bytes = HeaderOf(NewestVersion);

    // The comma fold runs from left to right, so the order of the arguments is the order of the
    // bytes. The reader relies on the same.
    void operator()(const auto&... values) { (Write(values), ...); }
    void Source(TSursaGeam source) { Write(int(source)); }
    void Direction(TDirPrimaTaietura direction) { Write(int(direction)); }
    void Count(const auto& list) { Write(int(list.size())); }
    bool Presence(const auto& optional) {
        Write(optional.has_value());
        return optional.has_value();
    }
    void StepNumber(int number) { Write(number); }

private:
    void Write(const QString& text) {
        // The length is counted after encoding, since it tells bytes and not characters.
        const QByteArray bytes = EncodeText(text, PlanCodePage);
        Count(bytes);
        Bytes += bytes;
    }
    void Write(QChar letter) { Bytes += char(letter.cell()); }
    void Write(bool flag) { Bytes += char(flag); }
    void Write(TDirTaiere direction) { Bytes += char(direction); }
    void Write(const QDateTime& date) { Write(DayNumber(date)); }
    // Takes what no overload above matches, and writes as many bytes as the type has: 4 for an
    // int, 8 for a double. Changing the type of a plan's member therefore changes the layout.
    template <class TNumber>
    void Write(TNumber number) {
        number = qToLittleEndian(number);
        Bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
};

class TGlassPlanReader {
public:
    TGlassPlanReader(QByteArrayView content, int version) : Version(version), FBytes(content) {}

    const int Version;

    void operator()(auto&... values) { (Read(values), ...); }
    // From version 9 the source is an integer, in 7 and 8 a single byte that knows two of the
    // sources. Older content has nothing here, so nothing is taken and the member keeps its
    // initial value.
    void Source(TSursaGeam& source) {
        if (Version >= 9)
            source = TSursaGeam(Ordinal(FBytes.Take<qint32>(), int(sgCompAcc)));
        else if (Version >= 7)
            source = FBytes.Take<quint8>() ? sgTermopan : sgStraturi;
    }
    void Direction(TDirPrimaTaietura& direction) {
        direction = TDirPrimaTaietura(Ordinal(FBytes.Take<qint32>(), int(ptVertical)));
    }
    void Count(auto& list) { list.resize(FBytes.TakeCount(SmallestItem)); }
    // Expects an optional that is still empty, as those made by the resize in Count are.
    bool Presence(auto& optional) {
        if (FBytes.Take<quint8>())
            optional.emplace();
        return optional.has_value();
    }
    // The number is the step's position, which the order already tells, so it is taken just to
    // move past it.
    void StepNumber(int) { FBytes.Take<qint32>(); }

private:
    // Three integers, a flag and a count: 12 + 1 + 4 = 17. A step takes at least 27, so this lower
    // bound holds for both lists that Count reads.
    static constexpr int SmallestItem = 17; ///< a sheet without steps

    // Compares and answers the low byte alone, so a stored 257 reads as 1. A value above the last
    // enumerator raises, which keeps the cast to the enum within its names.
    static int Ordinal(int stored, int last) {
        if (quint8(stored) > last)
            TPlanBytes::RaiseDamaged();
        return quint8(stored);
    }
    void Read(QString& text) { text = DecodeText(FBytes.TakeCounted(), PlanCodePage); }
    void Read(QChar& letter) { letter = QChar(FBytes.Take<quint8>()); }
    void Read(bool& flag) { flag = FBytes.Take<quint8>() != 0; }
    void Read(TDirTaiere& direction) { direction = FBytes.Take<quint8>() ? dtVERT : dtORIZ; }
    void Read(QDateTime& date) { date = DateOfDayNumber(FBytes.Take<double>()); }
    template <class TNumber>
    void Read(TNumber& number) {
        number = FBytes.Take<TNumber>();
    }

    TPlanBytes FBytes;
};

// The layout, for writer and reader alike.

void TransferPane(auto& io, auto& pane) {
    io(pane.X, pane.Y, pane.NumeCom, pane.Descriere, pane.Descriere2, pane.NrCrt);
    // Members that came with a later version keep their initial values. A new one needs its own
    // version check, at the same place for writer and reader, or older content would be read out
    // of step.
    if (io.Version >= 4)
        io(pane.Fata, pane.DenTermopan, pane.FormaNereg, pane.NrComanda);
    if (io.Version >= 5)
        io(pane.CodCicluProd);
    if (io.Version >= 6) {
        io(pane.CodBare, pane.CodDist1, pane.CodDist2);
        io(pane.CodGeam1, pane.CodGeam2, pane.CodGeam3, pane.ObsOchi);
    }
}

void TransferSheet(auto& io, auto& sheet) {
    io(sheet.X, sheet.Y, sheet.CodRest, sheet.Coala);
    if (io.Version >= 8)
        io(sheet.CodCoala);
    io.Count(sheet.PasTaiere);
    // The count before this loop has already sized the list when reading, so one loop serves to
    // fill it and to write it.
    for (int number = 0; auto& step : sheet.PasTaiere) {
        io(step.X, step.Y, step.CodRest);
        if (io.Presence(step.Geam))
            TransferPane(io, *step.Geam);
        io(step.Rotit, step.PrimaTaiere, step.Rest1, step.Rest2);
        io.StepNumber(number++);
    }
}

void TransferPlan(auto& io, auto& geam) {
    io.Source(geam.SursaGeam);
    io(geam.Cod, geam.Denumire, geam.StocColi, geam.StocCapeti, geam.ColiRamase);
    io(geam.Setari.AruncaXsauY, geam.Setari.AruncaXsiY, geam.Setari.LatMinTaiere);
    // Stands in the middle of the settings because that is its place in the bytes; the checks
    // cannot be gathered at the end.
    if (io.Version >= 2)
        io(geam.Setari.GrosimeDisc);
    io(geam.Setari.Rotire);
    if (io.Version >= 3)
        io.Direction(geam.Setari.DirPrimaTaietura);
    io.Count(geam.Opti);
    for (auto& sheet : geam.Opti)
        TransferSheet(io, sheet);
    io(geam.vPierdere, geam.vCapeti);
    io(geam.vNrCapetiIn, geam.vNrCapetiOut, geam.vNrColiIn, geam.vMetoda);
    if (io.Version >= 4)
        io(geam.vNrTai);
    io(geam.vLungTai, geam.NrOpti, geam.DataOpti);
}

/// Each step but the first is the rest of exactly one step before it.
void CheckTree(std::vector<PanluxBaza::TPasTaiere>& steps) {
    // Rests must point forward, so when a step is reached all its possible parents have been seen
    // and one pass is enough. It also rules out loops. With rests 1 and 4 on step 0, and 2 and 3
    // on step 1, the steps 1 to 4 are each marked once.
    std::vector<bool> hasParent(steps.size());
    for (int number = 0; number < std::ssize(steps); ++number) {
        if (number > 0 && !hasParent[number])
            TPlanBytes::RaiseDamaged();
        for (int* rest : {&steps[number].Rest1, &steps[number].Rest2}) {
            *rest = std::max(*rest, -1);
            if (*rest < 0)
                continue;
            // Refuses a rest that is the step itself or an earlier one, lies past the end, or
            // already belongs to a step, including the same step's other rest.
            if (*rest <= number || *rest >= std::ssize(steps) || hasParent[*rest])
                TPlanBytes::RaiseDamaged();
            hasParent[*rest] = true;
        }
    }
}

} // namespace

QByteArray WriteOptimizare(const TGeamOpti& geam) {
    TGlassPlanWriter writer;
    TransferPlan(writer, geam);
    return writer.Bytes;
}

std::optional<TGeamOpti> ReadOptimizare(const QByteArray& content) {
    int version = NewestVersion;
    // Tries the headers from the newest down. Reaching 0 means that none fits, which is also what
    // empty content comes to.
    while (version > 0 && !content.startsWith(HeaderOf(version)))
        --version;
    if (version == 0)
        return {};

    TGeamOpti geam;
    TGlassPlanReader reader(QByteArrayView(content).sliced(HeaderOf(version).size()), version);
    TransferPlan(reader, geam);
    for (PanluxBaza::TOptimizat& sheet : geam.Opti) {
        CheckTree(sheet.PasTaiere);
        for (const PanluxBaza::TPasTaiere& step : sheet.PasTaiere) {
            // The panes follow the order of sheets and steps. A pane that was on no sheet is not
            // in the content and does not come back.
            if (step.Geam)
                geam.ListaInit.push_back(*step.Geam);
        }
    }
    return geam;
}
