#include "engine/design/totals/window_counts.h"

#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/model/shape_queries.h"
#include "engine/vocabulary/profile_types.h"

namespace {

template <class TTest>
int CountOpenings(const std::vector<TOchi*>& openings, TTest test) {
    return int(AllThat(openings, test).size());
}

template <class TTest>
int CountMullions(const TFereastraUsa& window, TTest test) {
    return int(std::ranges::count_if(window.Bandouri(), test));
}

template <class TTest>
int CountLines(const TFereastraUsa& window, TTest test) {
    return CountMullions(window, [&](const TBandouSort& mullion) {
        return mullion.PImpLat() && std::invoke(test, *mullion.PImpLat());
    });
}

template <class TTest>
int CountFrameSides(const TFereastraUsa& window, TTest test) {
    int count = 0;
    for (const TRama* frame : window.FRame)
        if (frame->FormaNereg())
            count += int(AllThat(frame->FormaNereg()->Laturi(), test).size());
    return count;
}

double AreaOfOuterOpenings(const TFereastraUsa& window, bool withSash) {
    double area = 0;
    for (const TOchi* opening : OchiuriPrinParcurgereRecursiva(window))
        if (!opening->EOchiImpartit() && opening->EOchiCuCcv() == withSash)
            area += SuprafataMP(*opening);
    return area;
}

TRama* LargestOf(const std::vector<TRama*>& sashes) {
    const auto area = [](const TRama* sash) { return SuprafataMP(*sash->Ochi()); };
    return sashes.empty() ? nullptr : *std::ranges::max_element(sashes, {}, area);
}

std::vector<TRama*> ActiveSashes(const TFereastraUsa& window) {
    return AllThat(window.Cercevele(), [](const TRama& sash) { return sash.FParinteOchi->FActiv; });
}

} // namespace

// Counts

int NrGeamuri(const TFereastraUsa& window) {
    return CountOpenings(window.FOchiuri, EOchiCuGeam);
}

int NrMaxUmplutura(const TFereastraUsa& window) {
    return SquaresWithGlassCount(window);
}

int NrTotalOchiFix(const TFereastraUsa& window) {
    return int(OchiuriCuGeam(window).size());
}

int NrTotalPaneluri(const TFereastraUsa& window) {
    return CountOpenings(OchiuriCuGeam(window),
                         [](const TOchi& opening) { return opening.FTermopan.EstePanel(); });
}

int NrTotalTermopane(const TFereastraUsa& window) {
    return CountOpenings(OchiuriCuGeam(window),
                         [](const TOchi& opening) { return opening.FTermopan.EsteTermopan(); });
}

int NrBolte(const TFereastraUsa& window) {
    if (!window.FormaNereg())
        return 0;
    int count = 0;
    for (const TRama* frame : window.FRame)
        count += NrBoltePeLaturi(*frame->FormaNereg());
    for (const TOchi* opening : window.FOchiuri)
        count += NrBolteImpartiri(*opening->FFormaNereg);
    return count;
}

int NrProfileCurbate(const TFereastraUsa& window) {
    return CountFrameSides(window, &TLatura::AreBolta) + CountLines(window, &TImpartLat::AreBolta);
}

int NrProfileUnghi(const TFereastraUsa& window) {
    const auto hasOddCorner = [](const TLatura& side) {
        return !Unghi45sau90(side.FUnghi, 0.1) || !Unghi45sau90(side.LDr()->FUnghi, 0.1);
    };
    const auto hasSlantedEnd = [](const TImpartLat& line) {
        return !Unghi90sau270(line.Unghi1, 0.1) || !Unghi90sau270(line.Unghi2, 0.1);
    };
    return CountFrameSides(window, hasOddCorner) + CountLines(window, hasSlantedEnd);
}

int NrMontantDiagonal(const TFereastraUsa& window) {
    return CountLines(window, [](const TImpartLat& line) {
        return RO_ProfilBandou(line.Profil.TipProfilConsDeb) && line.EsteDreaptaDiagonala();
    });
}

int NrStulp(const TFereastraUsa& window) {
    return CountMullions(window, [](const TBandouSort& mullion) {
        return RO_ProfilStulp(mullion.Profil().TipProfilConsDeb);
    });
}

int NrCerceveleActive(const TFereastraUsa& window) {
    return int(ActiveSashes(window).size());
}

int NrCerceveleInactive(const TFereastraUsa& window) {
    return int(window.Cercevele().size()) - NrCerceveleActive(window);
}

// Areas

double SuprafataGeamMP(const TFereastraUsa& window) {
    return SumOver(window.FOchiuri, SuprafataMP_Geam);
}

double SuprafataOchiuriFixeMP(const TFereastraUsa& window) {
    return AreaOfOuterOpenings(window, false);
}

double SuprafataOchiuriCuCerceveaMP(const TFereastraUsa& window) {
    return AreaOfOuterOpenings(window, true);
}

double SuprafataOchiuriFixeFerMP(const TFereastraUsa& window) {
    return window.FTip == "Fereastra" ? SuprafataOchiuriFixeMP(window) : 0;
}

double SuprafataOchiuriFixeUsaMP(const TFereastraUsa& window) {
    return EsteTipUsa(window) ? SuprafataOchiuriFixeMP(window) : 0;
}

double SuprafataOchiuriFixeUsaBalconMP(const TFereastraUsa& window) {
    return EsteTipUsaBalcon(window) ? SuprafataOchiuriFixeMP(window) : 0;
}

double SuprafataOchiuriCuCerceveaFerMP(const TFereastraUsa& window) {
    return window.FTip == "Fereastra" ? SuprafataOchiuriCuCerceveaMP(window) : 0;
}

double SuprafataOchiuriCuCerceveaUsaMP(const TFereastraUsa& window) {
    return EsteTipUsa(window) ? SuprafataOchiuriCuCerceveaMP(window) : 0;
}

double SuprafataOchiuriCuCerceveaUsaBalconMP(const TFereastraUsa& window) {
    return EsteTipUsaBalcon(window) ? SuprafataOchiuriCuCerceveaMP(window) : 0;
}

// Lengths

double Perimetru(const TFereastraUsa& window) {
    return 2 * window.FHeight + 2 * window.FWidth;
}

int GrosimeMaxTermopanPeProfil(const TFereastraUsa& window, int idUnicPrBaza) {
    const auto isTheBar = [&](const TProfil& bar) {
        return bar.AreIDUnicProfilOricare(idUnicPrBaza);
    };
    int thickest = 0;
    for (const TOchi* opening : OchiuriCuGeam(window))
        if (idUnicPrBaza < 0 || FirstThat(opening->ProfileLaturi(), isTheBar))
            thickest = std::max(thickest, opening->FTermopan.Grosime);
    return thickest;
}

TRama* CcvCeaMaiMare(const TFereastraUsa& window) {
    return LargestOf(window.Cercevele());
}

TRama* CcvCeaMaiMareSiActiva(const TFereastraUsa& window) {
    return LargestOf(ActiveSashes(window));
}

double LatimeGolTrecere(const TFereastraUsa& window) {
    const TRama* sash = CcvCeaMaiMare(window);
    if (!sash)
        return 0;
    double width = WidthCota(*sash->FParinteOchi, cpTotal);
    if (const TOchi* partner = sash->FParinteOchi->OchiLangaStulp()) {
        width += WidthCota(*partner, cpTotal);
        for (const TProfil* bar : {&partner->ProfilSt(), &partner->ProfilDr()})
            if (RO_ProfilStulp(bar->TipProfil))
                width += 2 * bar->C_Total;
    }
    return width;
}

double LatimeGolTrecereActiv(const TFereastraUsa& window) {
    const TRama* sash = CcvCeaMaiMareSiActiva(window);
    return sash ? WidthCota(*sash->FParinteOchi, cpTotal) : 0;
}
