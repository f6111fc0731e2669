/*
 * Holds the bars, panes and hardware of one window against the limits that go with them, and
 * passes what is exceeded to check.Warn; nothing is returned or stored. Frames and mullions are
 * both turned into a TBarInUse, so that one function compares them with the profile's row in the
 * catalogue. That row is found in the series selected last, which is why the series is chosen
 * before any bar is looked at. The checks of panes, hardware messages and hardware cuts go by the
 * openings instead and don't need each other's results.
 */
#include "engine/calc/checks/internal/check_context.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/hardware-sets/hardware_rows.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/shapes/division_cutting.h"
#include "engine/functions/tables.h"
#include "engine/model/model_state.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/lists.h"

#include <cmath>

namespace {

/// A bar as it stands in a window.
struct TBarInUse {
    // A reference, so the bar must not outlive the window's profile; callers build it and pass it
    // on at once.
    const TProfil& Profil;
    bool IsUpright;
    double Length;
    double AreaOfFrame = 0; ///< m²
    // Null for a bar of a rectangular frame or of a plain division; the radius limit is then left
    // out.
    const TLatura* Side = nullptr;
    std::vector<double> Cuts = {};
};

// Reads the limits from the row that LocateProfile makes current; a profile that isn't found is
// passed over here.
void VerificaLimiteProfil(const TCheckContext& check, const TBarInUse& bar) {
    const TProfil& profile = bar.Profil;
    if (!check.LocateProfile(profile))
        return;
    const TDataSet& row = *check.Tab.cdsProfile;
    // The test for empty text has to come before the prefix is added, for with it no message would
    // be empty.
    const auto warn = [&](const QString& message) {
        if (!message.isEmpty())
            check.Warn(profile.Cod + ' ' + profile.CulBaza.CategorieCuloare + ' ' +
                       profile.Denumire + ": " + message);
    };

    // A limit of 0 means none, and a bar just as long as the limit passes: with 2400, a length of
    // 2400 is accepted and 2401 warns.
    const int longest = CitesteCampInteger(row, bar.IsUpright ? "InaltimeMax" : "LatimeMax");
    if (longest > 0 && bar.Length > longest)
        warn(FormatText(bar.IsUpright ? check.RS.rsInaltimeMaximaX : check.RS.rsLatimeMaximaX,
                        {QString::number(longest)}));
    // Mullions leave AreaOfFrame at 0, so this limit can't strike them.
    const double largest = CitesteCampFloat(row, "SuprafataMaxMP");
    if (largest > 0 && bar.AreaOfFrame > largest)
        warn(FormatText(check.RS.rsSuprafataMaximaX, {check.Shortest(largest)}));
    if (bar.Side && bar.Side->AreBolta())
        warn(check.Engine.VarDefO().MesajCurburaMin(*bar.Side,
                                                    CitesteCampInteger(row, "RazaCurburaMin")));
    // The remainder folds a cut into -90 to 90 and its size is the angle of the tip: 135 gives
    // -45, thus 45. Rounding comes before the comparison, so the message shows the very angle that
    // was judged. Without a limit the column gives 0, which no angle is below.
    const double sharpest = CitesteCampFloat(row, "UnghiDebitareMin");
    for (const double cut : bar.Cuts) // one of 170° has a tip of 10°, too
        if (const double angle = RotunjesteLaCifra(std::abs(std::remainder(cut, 180)), -1);
            angle < sharpest)
            warn(FormatText(check.RS.rsUnghiDebitareMinim,
                            {check.Shortest(sharpest), check.Fixed(angle, 1)}));
}

/// None where an arch is bent in one piece with its neighbour.
std::vector<double> CutsOf(const TLatura& side) {
    std::vector<double> cuts;
    // Either of the two sides at a joint may be the one that records the coupling, so both are
    // asked.
    if (!BoltaCuplataCuLatSt(side) && !BoltaCuplataCuLatDr(*side.LSt()))
        cuts.push_back(UnghiDebitareSt(side, true));
    if (!BoltaCuplataCuLatDr(side) && !BoltaCuplataCuLatSt(*side.LDr()))
        cuts.push_back(UnghiDebitareDr(side, true));
    return cuts;
}

// A shaped frame goes side by side, with curves and cuts; a rectangular one has its four profiles
// measured by the full height or width, without cuts. The area of the whole frame goes with each
// bar.
void VerificaLimiteRama(const TCheckContext& check, const TRama& frame) {
    const double area = SuprafataMP(*frame.Ochi());
    if (const TFormaNereg* shape = frame.FormaNereg()) {
        for (const TLatura* side : shape->Laturi())
            VerificaLimiteProfil(check,
                                 {side->FProfil, side->PozObligatorieProfilOV() == ppVERTICAL,
                                  side->Length(), area, side, CutsOf(*side)});
        return;
    }
    for (const TProfil* upright : {&frame.ProfilSt(), &frame.ProfilDr()})
        VerificaLimiteProfil(check, {*upright, true, frame.Height(), area});
    for (const TProfil* level : {&frame.ProfilSus(), &frame.ProfilJos()})
        VerificaLimiteProfil(check, {*level, false, frame.Width(), area});
}

void VerificaLimiteBandou(const TCheckContext& check, const TBandouSort& mullion) {
    TBarInUse bar{mullion.Profil(), mullion.Ochi->FImpartire != imORIZONTAL,
                  LungAproxBandou(*mullion.Ochi, mullion.IndexBnd)};
    // A mullion that stands on a dividing line takes its direction from the line, not from the
    // kind of division, and it alone has cuts and a side to check.
    if (const TImpartLat* line = mullion.PImpLat()) {
        const TUnghiuriDebBandou angles = UnghiuriDebitare(*line);
        bar.IsUpright = line->PozitieProfilOV() == ppVERTICAL;
        bar.Side = Latura1(mullion);
        bar.Cuts = {angles.Unghi1, angles.Unghi2};
    }
    VerificaLimiteProfil(check, bar);
}

} // namespace

void VerificaLimiteFerUsa(const TCheckContext& check, const TFereastraUsa& window) {
    check.SelectSeries(window.FSerieProfile);
    for (const TRama* frame : window.FRame)
        VerificaLimiteRama(check, *frame);
    for (const TBandouSort& mullion : window.Bandouri())
        VerificaLimiteBandou(check, mullion);
}

void VerificaTermopane(const TCheckContext& check, const TFereastraUsa& window) {
    for (TOchi* glazed : OchiuriCuGeam(window))
        check.Warn(VerificaDimensiunileTermopanului(*glazed));
}

void VerificaMesajeFeronerie(const TCheckContext& check, const TFereastraUsa& window) {
    for (const TOchi* opening : OchiuriCuCercevea(window))
        for (const QString& line : CreeazaListaDinText(opening->FMesajeIntroducereSetFeronerie))
            if (!line.isEmpty())
                check.Warn(check.RS.rsMesajLaIntroducereaFeronerieiX, {line});
}

void VerificaLungimiTaiere(const TCheckContext& check, const TFereastraUsa& window) {
    for (const TOchi* opening : OchiuriCuCcvSort(window)) {
        ForEachHardwareRow(opening->FcdsSetFer.get(), [&](const TDataSet& set) {
            const TCurrentRow row(set);
            // A row may hold two cuts, each with its own minimum. A cut of 250 against a minimum
            // of 300 warns.
            for (const auto& [cut, shortest] :
                 {std::pair(row.Real("LungTaiere1"), row.Real("LungimeMin")),
                  std::pair(row.Real("LungTaiere2"), row.Real("Lungime2Min"))})
                if (cut > 0 && MaiMicRotunjit(cut, shortest, -1)) // what fits isn't cut
                    check.Warn(check.RS.rsLungTaiereXLaPiesaXMaiMicCaLungimeMinX,
                               {check.Shortest(cut), row.Text("Cod"), check.Shortest(shortest)});
        });
    }
}
