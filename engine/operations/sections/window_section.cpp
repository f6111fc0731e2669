/*
 * Lays out the drawings of a window's cut bars, or of a single side, as one section. CrossedBars
 * finds where the line meets frames and mullions, TSideSections draws each bar with what belongs
 * to it, and one of the two Into functions gives the commands that turn and move that drawing. The
 * catalogue's drawings are kept between calls in FDrawings, whose series is set anew for each
 * section.
 */
#include "engine/operations/sections/window_section.h"

#include "engine/core/engine_base.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/model/additions.h"
#include "engine/model/shape_queries.h"
#include "engine/model/window.h"
#include "engine/operations/sections/side_section.h"
#include "engine/vocabulary/profile_types.h"

namespace {

const TRama* FrameAround(const TRama& frame) {
    return frame.FParinteOchi ? frame.FParinteOchi->RamaInCareEste() : nullptr;
}

// Accepts null, so that FrameAround's result for the outermost frame can be passed on as it is.
bool OpensOutwards(const TRama* frame) {
    return frame && RO_ProfilCcvExterior(frame->ProfilSus().TipProfil);
}

/// How far a side stands out from the outer frame.
double DepthOf(const TLatura& side, bool isTurned) {
    const TOchi& opening = *side.ParinteOchi();
    const TRama& frame = *opening.RamaInCareEste();
    if (RO_ProfilToc(frame.ProfilSus().TipProfil))
        return 0;
    double depth = 0;
    // Adds up the sashes from the inside out and stops at the outer frame, which adds nothing: a
    // sash of 18 within one of 10 gives 28 if both stand forward.
    for (const TRama* sash = &frame; sash->FParinteOchi; sash = FrameAround(*sash)) {
        const TProfil& top = sash->ProfilSus();
        // In a turned window the signs change places, and the sum is negated at the end.
        const bool standsBack =
            isTurned ? RO_ProfilCcvInterior(top.TipProfil) : OpensOutwards(sash);
        depth += standsBack ? -top.C_GarnBuza : top.C_GarnBuza;
    }
    const TProfil& bar = side.FProfil;
    if ((RO_ProfilBandou(bar.TipProfil) && OpensOutwards(&frame)) ||
        (RO_ProfilCcv(bar.TipProfil) && OpensOutwards(FrameAround(frame))))
        depth -= bar.C_Latime;
    if (RO_ProfilStulp(bar.TipProfil))
        depth += (opening.Rama() ? opening.Rama()->ProfilSt().C_GarnBuza : 0) - bar.C_Latime;
    return isTurned ? -depth : depth;
}

// From the drawing of a side's profile to its place in the section. `isTurned` is a window that
// opens outwards.

QStringList IntoUprightSection(const TLatura& side, double y, bool facesBack, bool isTurned) {
    QStringList commands;
    if (isTurned && side.ParinteOchi()->EOchiInToc())
        commands += "X";
    // Turning comes before moving, since it is about the drawing's own origin. A mullion isn't
    // turned: its drawing already has the beads of both panes in place.
    if (facesBack && !RO_ProfilBandou(side.FProfil.TipProfil))
        commands += "Y";
    return commands << Translation(DepthOf(side, isTurned), -y);
}

QStringList IntoLevelSection(const TLatura& side, double x, bool facesBack, bool isTurned) {
    const TProfil& bar = side.FProfil;
    const TOchi& opening = *side.ParinteOchi();
    const bool isMullion = RO_ProfilBandou(bar.TipProfil);
    QStringList commands;
    if (RO_ProfilStulp(bar.TipProfil)) {
        // The two cases are mirror images: a point at X = a goes to -a - C_Int or to a + C_Int.
        if (opening.FActiv == facesBack)
            commands << "X" << Translation(-bar.C_Int, 0);
        else
            commands += Translation(bar.C_Int, 0);
        if (isTurned && opening.EOchiInToc())
            commands += "Y";
    } else {
        // Swaps X and Y, as the depth runs along Y here. In a window that isn't turned, -70,66
        // becomes 66,-70, then 66,70, and for a right side -66,70.
        commands += "D";
        if (!isTurned || !(RO_ProfilToc(bar.TipProfil) || (isMullion && opening.EOchiInToc())))
            commands += "Y";
        if (facesBack && !isMullion)
            commands += "X";
    }
    return commands << Translation(x, -DepthOf(side, isTurned));
}

/// Where a line cuts the bars of a shaped window: the sides of each frame, then the mullions.
std::vector<TSolutie> CrossedBars(const TFereastraUsa& window, const TDreaptaSauCerc& line) {
    std::vector<TSolutie> crossed;
    for (const TRama* frame : window.FRame) {
        TLatura& first = *frame->FormaNereg()->Latura();
        const std::vector<TSolutie> crossings = IntersectiiCuLaturile(first, first, cp0, line);
        std::ranges::copy(crossings | std::views::take(2), std::back_inserter(crossed));
    }
    for (const TBandouSort& mullion : window.Bandouri()) {
        // One side stands for the mullion, taken from its first opening; TSideSections::Of goes up
        // to the parent opening to find the panes on both sides.
        TLatura* side = mullion.Ochi1()->FormaNereg()->Latura();
        for (const TPointD& point : IntersectiiCuLatura(*side, cp0, line))
            crossed.push_back({point, side});
    }
    return crossed;
}

} // namespace

TSectiuneFerUsa::TSectiuneFerUsa(TOVEngineBase& engine) : FOVEng(engine) {}

TSectiuneFerUsa::~TSectiuneFerUsa() = default;

TProfileDrawings& TSectiuneFerUsa::DrawingsFor(const TFereastraUsa& window) {
    if (!FDrawings)
        FDrawings = std::make_unique<TProfileDrawings>(FOVEng);
    // One object may draw windows of different series, so this is set at each call and not only
    // when the drawings are made.
    FDrawings->SeteazaSerie(window.FSerieProfile);
    return *FDrawings;
}

void TSectiuneFerUsa::CreazaSectiuneFerUsa(const TFereastraUsa& window, TOVDXF& section,
                                           double cota, bool vertical) {
    section.Clear();
    if (!window.FormaNereg() || !FOVEng.BazaDateDisponibila())
        return;
    TDreaptaSauCerc line;
    line.P1 = vertical ? TPointD{cota, 0} : TPointD{0, cota};
    // Only the direction counts, not the length: a bar at 1200 is cut too.
    line.P2 = vertical ? TPointD{cota, 1000} : TPointD{1000, cota};
    const TPointD origin{window.PrSup().C_TotalExtStPrivitor(), window.PrSup().FC_TotalExtSus};
    const bool isTurned = AreDeschidereExtInToc(window);

    TSideSections sides(DrawingsFor(window), window, vertical);
    for (const auto& [point, side] : CrossedBars(window, line)) {
        TOVDXF drawing = sides.Of(*side, point);
        const TPointD place = origin + point;
        const bool facesBack = sides.FacesBack(*side, point);
        section.CutPasteEntities(drawing,
                                 vertical ? IntoUprightSection(*side, place.Y, facesBack, isTurned)
                                          : IntoLevelSection(*side, place.X, facesBack, isTurned));
    }
    const TRectDXF limits = section.GetLimits();
    // Only the depth is moved to start at 0; along the other axis the bars keep their places in
    // the window.
    section.Translate(vertical ? -limits.Left : 0, vertical ? 0 : -limits.Top);
}

void TSectiuneFerUsa::CreazaSectiuneProfil(const TLatura& side, TOVDXF& section) {
    section.Clear();
    const TFereastraUsa* window = side.ParinteFereastraUsa();
    if (!window || !FOVEng.BazaDateDisponibila())
        return;
    // Neither of the Into functions is applied: the side is shown the way its profile's drawing
    // lies.
    section =
        TSideSections(DrawingsFor(*window), *window, side.PozObligatorieProfilOV() == ppVERTICAL)
            .Of(side, side.PMijlocPeBolta());
    const TRectDXF limits = section.GetLimits();
    section.Translate(-limits.Left, -limits.Top);
}
