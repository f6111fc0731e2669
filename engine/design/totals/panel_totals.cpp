#include "engine/design/totals/panel_totals.h"

#include "engine/design/shapes/shape_queries.h"
#include "engine/design/totals/item_prices.h"
#include "engine/design/totals/order_totals.h"
#include "engine/design/totals/window_counts.h"
#include "engine/model/additions.h"

namespace {

/// Each window's figure, times its pieces.
template <class Figure>
auto SumOfPieces(const TPanou& panel, Figure figureOf) {
    return SumOver(panel.FerestreUsi(), [&](const TFereastraUsa& window) {
        return std::invoke(figureOf, window) * window.FNrBucati;
    });
}

/// Names the window's one among the functions of the same name.
double AreaOfPieces(const TPanou& panel, double (*areaOf)(const TFereastraUsa&)) {
    return SumOfPieces(panel, areaOf);
}

double AreaWithOwnProfiles(const TPanou& panel, double (TObjComanda::*areaOf)() const) {
    return SumOfPieces(panel, areaOf) + SuprafataImbinariMP(panel) + SuprafataAdausTocMP(panel);
}

int PiecesOfKind(const TPanou& panel, const QString& tip) {
    return panel.FNrBucati *
           SumOfPieces(panel, [&](const TFereastraUsa& window) { return window.FTip == tip; });
}

TRama* LargestOfWindows(const TPanou& panel, TRama* (*largestOf)(const TFereastraUsa&)) {
    TRama* largest = nullptr;
    double largestArea = 0;
    for (const TFereastraUsa* window : panel.FerestreUsi()) {
        TRama* sash = largestOf(*window);
        if (!sash)
            continue;
        const double area = sash->FormaNereg() ? SuprafataAproxMP(*sash->FormaNereg())
                                               : sash->Width() * sash->Height() / 1'000'000;
        if (!largest || area > largestArea) {
            largest = sash;
            largestArea = area;
        }
    }
    return largest;
}

/// Of its additional profiles and its coupling profiles.
double SumOfOwnProfiles(const TPanou& panel, double TProfilSupLatura::*ofAddition,
                        double TProfilLegatura::*ofCoupling) {
    const auto additions =
        AllThat(panel.PrSup().ProfileSupLaturi(), &TProfilSupLatura::EstePrAdaus);
    return SumOver(additions, ofAddition) + SumOver(panel.ProfileLegatura(), ofCoupling);
}

} // namespace

// Counts

int NrTotalFerestreUsi(const TPanou& panel) {
    return panel.FNrBucati * SumOver(panel.FerestreUsi(), &TObjComanda::FNrBucati);
}

int NrTotalFerestre(const TPanou& panel) {
    return PiecesOfKind(panel, "Fereastra");
}

int NrTotalUsi(const TPanou& panel) {
    return PiecesOfKind(panel, "Usa");
}

int NrTotalUsiBalcon(const TPanou& panel) {
    return PiecesOfKind(panel, "UsaBalcon");
}

int NrTotalRame(const TPanou& panel) {
    return panel.FNrBucati * SumOfPieces(panel, [](const TFereastraUsa& window) {
               return window.InclusInComanda() ? window.FramesCount() : 0;
           });
}

int NrGeamuri(const TPanou& panel) {
    return SumOfPieces(panel, [](const TFereastraUsa& window) { return NrGeamuri(window); });
}

int NrFerCuSprosuriTip(const TPanou& panel, TTipSpros tip, TModInsumareElemente counting) {
    return SumOfPieces(panel, [&](const TFereastraUsa& window) {
        return IsCounted(window, counting) && window.AreSprosuriTip(tip);
    });
}

int NrCercevele(const TPanou& panel) {
    return SumOver(panel.FerestreUsi(), [](auto& window) { return window.FramesCount() - 1; });
}

int NrCerceveleActive(const TPanou& panel) {
    return SumOver(panel.FerestreUsi(), [](const TFereastraUsa& window) {
        return SumOver(window.Cercevele(),
                       [](const TRama& sash) { return int(sash.FParinteOchi->FActiv); });
    });
}

int TPanou::SquaresWithGlassCount() const {
    return SumOver(FerestreUsi(), &TFereastraUsa::SquaresWithGlassCount);
}

TOVSquare* TPanou::SquaresWithGlass(int index) const {
    for (const TFereastraUsa* window : FerestreUsi()) {
        const int count = window->SquaresWithGlassCount();
        if (index < count)
            return window->SquaresWithGlass(index);
        index -= count;
    }
    return nullptr;
}

// Areas

double SuprafataImbinariMP(const TPanou& panel) {
    return SumOver(panel.ProfileLegatura(), &TProfilLegatura::SuprafataMP);
}

double SuprafataAdausTocMP(const TPanou& panel) {
    return SumOver(panel.PrSup().Liste(), SuprafataMPTotal);
}

double TPanou::SuprafataTamplarieMP() const {
    return AreaWithOwnProfiles(*this, &TObjComanda::SuprafataTamplarieMP);
}

double TPanou::SuprafataTamplarieMPTotal() const {
    return AreaWithOwnProfiles(*this, &TObjComanda::SuprafataTamplarieMPTotal);
}

double TPanou::SuprafataTamplarieMPBrut() const {
    return AreaWithOwnProfiles(*this, &TObjComanda::SuprafataTamplarieMPBrut);
}

double TPanou::SuprafataTamplarieMPBrutTotal() const {
    return AreaWithOwnProfiles(*this, &TObjComanda::SuprafataTamplarieMPBrutTotal);
}

double TPanou::SuprafataProfilVizibilMP() const {
    return AreaWithOwnProfiles(*this, &TObjComanda::SuprafataProfilVizibilMP);
}

double TPanou::SuprafataProfilVizibilMPTotal() const {
    return AreaWithOwnProfiles(*this, &TObjComanda::SuprafataProfilVizibilMPTotal);
}

double TPanou::SuprafataGeamVizibilMP() const {
    return SumOfPieces(*this, &TObjComanda::SuprafataGeamVizibilMP);
}

double TPanou::PerimetruGeamVizibilML() const {
    return SumOfPieces(*this, &TObjComanda::PerimetruGeamVizibilML);
}

double SuprafataGeamMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataGeamMP);
}

double SuprafataOchiuriFixeFerMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriFixeFerMP);
}

double SuprafataOchiuriFixeUsaMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriFixeUsaMP);
}

double SuprafataOchiuriFixeUsaBalconMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriFixeUsaBalconMP);
}

double SuprafataOchiuriCuCerceveaFerMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriCuCerceveaFerMP);
}

double SuprafataOchiuriCuCerceveaUsaMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriCuCerceveaUsaMP);
}

double SuprafataOchiuriCuCerceveaUsaBalconMP(const TPanou& panel) {
    return AreaOfPieces(panel, SuprafataOchiuriCuCerceveaUsaBalconMP);
}

void TPanou::CompleteazaSuprafataSiPerimetruGeam(std::vector<TSuprafataTermopan>& list, int) const {
    for (const TFereastraUsa* window : FerestreUsi())
        window->CompleteazaSuprafataSiPerimetruGeam(list, window->FNrBucati);
}

// Lengths

double PerimetruPtMontaj(const TPanou& panel) {
    return 2 * panel.TotalWidth() + 2 * panel.TotalHeight();
}

TRama* CcvCeaMaiMare(const TPanou& panel) {
    return LargestOfWindows(panel, CcvCeaMaiMare);
}

TRama* CcvCeaMaiMareSiActiva(const TPanou& panel) {
    return LargestOfWindows(panel, CcvCeaMaiMareSiActiva);
}

double LatimeGolTrecere(const TPanou& panel) {
    const TRama* sash = CcvCeaMaiMare(panel);
    return sash ? LatimeGolTrecere(*sash->FParinteFereastraUsa) : 0;
}

double LatimeGolTrecereActiv(const TPanou& panel) {
    const TRama* sash = CcvCeaMaiMareSiActiva(panel);
    return sash ? LatimeGolTrecereActiv(*sash->FParinteFereastraUsa) : 0;
}

// Prices

double ValVariabilaAdausuriFaraFer(const TPanou& panel, const QString& denumire) {
    return ValueOfFirstVariable(panel.FVariabileAdausuriFaraFer, denumire);
}

double TPanou::PretTamplarie() const {
    return FPretTamplarieFixat.value_or(CautaPretTamplarieObjCom(*this));
}

double TPanou::PretMontaj() const {
    return FPretMontajFixat.value_or(CautaPretMontajObjCom(*this));
}

// Materials

double TPanou::Materiale_Pret_Elm_Total() const {
    return FMateriale_Pret_Elm + SumOver(FerestreUsi(), &TObjComanda::Materiale_Pret_Elm_Total) +
           SumOfOwnProfiles(*this, &TProfilSupLatura::FMateriale_Pret_Elm,
                            &TProfilLegatura::FMateriale_Pret_Elm);
}

double TPanou::Materiale_Pret_Elm_Montaj_Total() const {
    return FMateriale_Pret_Elm_Montaj +
           SumOver(FerestreUsi(), &TObjComanda::Materiale_Pret_Elm_Montaj_Total);
}

double TPanou::Materiale_GreutateKg_Elm_Total() const {
    return FMateriale_GreutateKg_Elm +
           SumOver(FerestreUsi(), &TObjComanda::Materiale_GreutateKg_Elm_Total) +
           SumOfOwnProfiles(*this, &TProfilSupLatura::FMateriale_GreutateKg_Elm,
                            &TProfilLegatura::FMateriale_GreutateKg_Elm);
}

double TPanou::Materiale_GreutateKg_Elm_Montaj_Total() const {
    return FMateriale_GreutateKg_Elm_Montaj +
           SumOver(FerestreUsi(), &TObjComanda::Materiale_GreutateKg_Elm_Montaj_Total);
}
