/*
 * Finds the steels that can reinforce a profile and how much of one goes into a bar. The text in a
 * profile row's "Armaturi" becomes a list of entries, in which a line whose code isn't in the
 * profile table is tried as a script call and its answer read the same way. An entry is then split
 * into code, ",IX" mark and drawing function. Steels are looked up in the profile table itself, so
 * building the list moves its current row.
 */
#include "engine/functions/profiles/steel.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/seams/rules.h"
#include "engine/functions/profiles/drawing_functions.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/functions/tables.h"
#include "engine/vocabulary/calls.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/lists.h"
#include "foundation/text/variants.h"
#include "foundation/translation/messages.h"

namespace {

/// Turns the lines of "Armaturi" into entries, and calls into what they answer.
class TSteelEntries {
public:
    // The list is built here, so Entries is complete once the object exists. The profile's code
    // and text are read before AddLines moves the Profile table from steel to steel.
    TSteelEntries(const TOVEngineBase& engine, const TAlegereOtel& profile, bool withoutHidden)
        : FEngine(engine), FProfile(profile), FWithoutHidden(withoutHidden),
          FCode(TCurrentRow(profile.Profil).Text("Cod_Mag")) {
        Entries.NameValueSeparator = '>';
        AddLines(TCurrentRow(profile.Profil).Text("Armaturi"));
    }

    TStringList Entries;

private:
    // Functions may answer further calls, also ever new ones.
    static constexpr int deepestCall = 16;
    // Depth alone doesn't bound the work: with two new calls in each answer, 16 levels would run
    // 65,535 calls from a single line.
    static constexpr int mostCalls = 500;

    // The lookup has to come before the test for hidden steels, as ProfileExVizualizare reads the
    // row on which Locate has put the table.
    void AddLines(const QString& text) {
        for (const QString& line : CreeazaListaDinText(text)) {
            QString code = line.section('>', 0, 0);
            // Only the copy for the lookup loses the mark: "ABC,IX" is looked up as "ABC" but
            // added as "ABC,IX>".
            ExtrageCodOtelSiIx(code);
            if (line.isEmpty())
                Entries.Add(line);
            else if (!FProfile.Profile.Locate("Cod_Mag", code))
                AddAnswerOf(line);
            else if (!FWithoutHidden ||
                     !ProfileExVizualizare(FEngine, FProfile.Profile, FProfile.TipFerUsa))
                Entries.Add(line.contains('>') ? line : line + '>');
        }
    }

    // A line whose answer is still being read is skipped, which stops functions that call each
    // other in a ring. It leaves FRunning afterwards, so the same call may stand in two separate
    // places.
    void AddAnswerOf(const QString& line) {
        if (FRunning.contains(line) || FRunning.size() >= deepestCall || FCalls >= mostCalls)
            return;
        const TNumeSiParametri call = ExtrageNumeSiParamFunc(FEngine.RS(), line);
        if (call.Nume.isEmpty() || !FEngine.Rules().ExistaFunctieScript(call.Nume))
            return;
        ++FCalls;
        const QVariant answer =
            FEngine.Rules().FunctieArmaturaSel(call.Nume, call.Parametri, FCode, FProfile.Culoare);
        if (answer.typeId() == QMetaType::Bool)
            return;
        FRunning.append(line);
        AddLines(VariantInText(answer));
        FRunning.removeLast();
    }

    const TOVEngineBase& FEngine;
    const TAlegereOtel& FProfile;
    bool FWithoutHidden;
    QString FCode;
    QStringList FRunning; ///< the calls whose answers are being read
    int FCalls = 0;
};

/// The series' table stands on the steel.
void AppendSteelRow(TDataSet& steels, const TDataSet& profiles, const TProfil& reinforced) {
    steels.Append();
    for (const char* column :
         {"Cod_Mag", "Denumire", "VariantaImplicita", "Varianta", "CoduriSimilare", "DbImage"})
        steels.FieldByName(column).SetValue(profiles.FieldByName(column).Value());
    // The column is Iy either way: a steel with swIx set brings its Ix there.
    steels.FieldByName("Iy").SetValue(TCurrentRow(profiles).Real(reinforced.swIx ? "Ix" : "Iy"));
    steels.FieldByName("swIx").SetValue(reinforced.swIx);
    steels.FieldByName("FunctieDXF").SetValue(reinforced.FuncDXFOtel);
    steels.Post();
}

} // namespace

// With a C_OtelMin of 300 and a PasArmatura of 50, a length of 290 gives 0 and one of 1234 gives
// 1200. A step of 0 or 1 keeps the length with its fraction, and so never reaches the division.
double LungimeOtelDupaPasArmatura(const TDataSet& profiles, double length) {
    const TCurrentRow row(profiles);
    if (length < row.Whole("C_OtelMin"))
        return 0;
    const int step = row.Whole("PasArmatura");
    return step <= 1 ? length : double(TrunchiazaPrecis(length / step) * step);
}

// Case doesn't matter, nor does one space after the comma: "ABC, ix" becomes "ABC". A code without
// the mark stays unchanged.
bool ExtrageCodOtelSiIx(QString& code) {
    for (const QStringView mark : {QStringView(u",IX"), QStringView(u", IX")}) {
        if (code.endsWith(mark, Qt::CaseInsensitive)) {
            code.chop(mark.size());
            return true;
        }
    }
    return false;
}

bool IsSteelOf(const TProfil& profile, const QString& entry) {
    QString code = entry.section('>', 0, 0);
    // The left side must run first, since it takes the mark off the code that the right side
    // compares.
    return ExtrageCodOtelSiIx(code) == profile.swIx &&
           code.compare(profile.CodOtel, Qt::CaseInsensitive) == 0;
}

void CompleteazaCodOtelSiExtrageFunctieDXFSiIx(const TOVEngineBase& engine, const QString& entry,
                                               TProfil& profile) {
    profile.SetCodOtelCuFunctieDXF(QString(entry)); // it may be the profile's own CodOtel
    // The mark has to go before the catalogue is asked below, which is done with the bare code.
    profile.swIx = ExtrageCodOtelSiIx(profile.CodOtel);
    if (profile.FuncDXFOtel.isEmpty())
        profile.FuncDXFOtel = DrawingFunctionOnProfile(engine, profile.Cod, profile.CodOtel);
}

void RemoveSteel(TProfil& profile) {
    profile.CodOtel.clear();
    profile.DenOtel.clear();
    profile.FuncDXFOtel.clear();
    profile.swIx = false;
}

TOtelAles CodOtelAlesSiFunctieDXF(const TOVEngineBase& engine, const TDataSet& profiles,
                                  const QString& steelCode) {
    const TCurrentRow row(profiles);
    TOtelAles steel;
    // A blank list gives no steel, even when steelCode names one.
    if (const QString text = row.Text("Armaturi"); !text.trimmed().isEmpty()) {
        const TStringList entries = IncarcaListaNumeValoare(text, '>');
        // An empty line allows the profile to have no steel, so an empty steelCode is replaced by
        // the first entry only when there is no such line.
        const bool takesFirst = steelCode.isEmpty() && !entries.Contains({});
        // A given code that isn't in the list is kept all the same, with swIx false.
        steel.Cod = steelCode;
        for (int i = 0; i < entries.Count(); ++i) {
            QString code = entries.Name(i);
            const bool isIx = ExtrageCodOtelSiIx(code);
            // Only the bare code is compared, so when a steel is listed both with and without
            // ",IX", the earlier entry decides swIx.
            if (takesFirst || code.compare(steelCode, Qt::CaseInsensitive) == 0) {
                steel = {code, entries.ValueFromIndex(i), isIx};
                break;
            }
        }
    }
    if (steel.FunctieDXF.isEmpty())
        steel.FunctieDXF = DrawingFunctionOnProfile(engine, row.Text("Cod_Mag"), steel.Cod);
    return steel;
}

TStringList SelProfil_CompleteazaOtelInLista(const TOVEngineBase& engine,
                                             const TAlegereOtel& profile, bool withoutHidden) {
    return TSteelEntries(engine, profile, withoutHidden).Entries;
}

void SelProfil_CreazaTabelOtel(TClientDataSet& steels) {
    using enum TFieldKind;
    steels.Close();
    steels.FieldDefs() = {{"Cod_Mag", WideString, 30},
                          {"Denumire", WideString, 60},
                          {"Iy", Float},
                          {"swIx", Boolean},
                          {"VariantaImplicita", Boolean},
                          {"Varianta", WideString, 40},
                          {"CoduriSimilare", WideMemo},
                          {"FunctieDXF", WideMemo},
                          {"DbImage", WideString, 80}};
    // The rows are thrown away and refilled for each profile, so a log of their changes would only
    // grow.
    steels.SetLogChanges(false);
    steels.CreateDataSet();
}

void SelProfil_CompleteazaTabelOtel(const TOVEngineBase& engine, TClientDataSet& steels,
                                    const TAlegereOtel& profile) {
    TProfil reinforced;
    reinforced.Cod = TCurrentRow(profile.Profil).Text("Cod_Mag");
    ChangeQuietly(steels, [&] {
        steels.EmptyDataSet();
        for (const QString& entry : SelProfil_CompleteazaOtelInLista(engine, profile, true)) {
            if (entry.isEmpty()) {
                steels.Append();
                steels.FieldByName("Denumire").SetValue(engine.RS().rsFaraOtel);
                steels.Post();
                continue;
            }
            CompleteazaCodOtelSiExtrageFunctieDXFSiIx(engine, entry, reinforced);
            // The list was finished before this loop, which left the table on some other row, so
            // each steel is located again before its row is copied.
            if (profile.Profile.Locate("Cod_Mag", reinforced.CodOtel))
                AppendSteelRow(steels, profile.Profile, reinforced);
        }
        steels.First();
    });
}
