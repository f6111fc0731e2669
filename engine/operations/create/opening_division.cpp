/*
 * Divides an opening by trying each mullion out in the window itself and moving on when it is
 * accepted. A change that is to be shown goes through ImparteFaraAInainta, which takes the profile
 * from the current rows of the two lists, spreads the remaining length over the later mullions and
 * builds the current one anew. After accepting, grouped mullions add up their distances along one
 * side, while the others go on in the part that is left. Finish ends the division; without it the
 * destructor undoes what is still open. ImparteOchiSel and ImparteOchiSelSimplu run the same steps
 * in one go.
 */
#include "engine/operations/create/opening_division.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/features/window_features.h"
#include "engine/design/joints/mullion_fixing.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/design/structure/structure.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "engine/model/shape_queries.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/numbers/rounding.h"

#include <QScopedValueRollback>

namespace {

constexpr int mostParts = 1000;
constexpr double sizeAfterFailedPreview = 201;

// The tolerance absorbs small deviations in computed angles: 90.05 counts as square, 90.5 doesn't.
bool IsSquare(double angle) {
    return std::abs(angle - 90) <= 0.1;
}

// Distances are counted across the mullions, so upright ones need a level side to count along.
TPozitieProfil ReferenceFor(bool verticalMullions) {
    return verticalMullions ? ppORIZONTAL : ppVERTICAL;
}

} // namespace

// Selected() already runs in the initialiser list and reads FFerUsa, which must therefore stay
// declared before swImpartireGrupata. If it raises, the destructor doesn't run.
TImpartNereg::TImpartNereg(TFereastraUsa& window, int nrOchiuri, TPozitieProfil pozLaturaImp,
                           std::function<void()> bandouAfterScroll)
    : FOVEng(window.FOVEng), FFerUsa(&window), FTab(window.FOVEng),
      swImpartireGrupata(EOchiImpartitSauCuCercevea(Selected())),
      FImparteCuVirgula(FOVEng.SetariOV().MediuDeLucru_cbxImpartireImplicitaCuVirgula) {
    if (nrOchiuri < 1 || nrOchiuri > mostParts)
        throw Exception(QString("An opening can't be divided into %1 parts").arg(nrOchiuri));
    FTab.DeschideTabeleSerie(window.FSerieProfile);
    FTab.LocateSettings(window.FSubSerieProfile);
    FTab.OpenList(FcdsBandou, FTab.PreferredOrder("Cod_Mag"));
    SelProfil_CreazaTabelOtel(FcdsOtel);
    SetCuloare(window.FCuloare);

    // One line fewer than parts: 3 parts give 2 mullions, and 1 part gives none, so that
    // HasCurrent is false from the start. By its id a grouped line is found in the window again,
    // for ShownLine and for cancelling.
    DimImpN.resize(size_t(nrOchiuri - 1));
    for (TImpartLat& line : DimImpN)
        line.IDGrupa = swImpartireGrupata ? GenereazaIDGrupaBandou(window) : 0;
    SelecteazaLaturaImp(pozLaturaImp);
    InitializeazaImpartirea(false);

    FcdsProfilLocAfterScroll_Extern = std::move(bandouAfterScroll);
    // Attached only now, because the handler builds the preview from the sizes and the reference
    // side set above. The call by hand then fills the steels and shows the first mullion; it also
    // runs the caller's callback, still inside this constructor.
    FcdsBandou.AfterScroll = [this](TDataSet&) { cdsBandouAfterScroll(); };
    cdsBandouAfterScroll();
}

TImpartNereg::~TImpartNereg() {
    // An exception that left a destructor would end the program, so one raised while cancelling
    // goes to the log instead.
    try {
        FinalizeazaFaraDestroy();
    } catch (const Exception& error) {
        FOVEng.AddToLog(error.Message());
    }
}

void TImpartNereg::FinalizeazaFaraDestroy() {
    // Clearing FFerUsa first makes a second call, such as the destructor's, do nothing, and
    // HasCurrent is false from here on.
    TFereastraUsa* window = std::exchange(FFerUsa, nullptr);
    if (!window || FImpartireFinalizata)
        return;
    // Grouped mullions are removed together, accepted ones included. Otherwise only the opening
    // selected now is emptied, and the mullions accepted before it stay.
    if (swImpartireGrupata)
        return StergeBandouGrupatLaOchiSelectat(*window, DimImpN);
    // A mullion that was only tried out has changed neither glass nor hardware.
    GolesteOchiulDupaNr(*window, window->FSelection.OchiSel);
    AjusteazaDupaCreareaCompleta(*window);
}

TOchi& TImpartNereg::Selected() const {
    TOchi* opening = FFerUsa ? FFerUsa->OchiSelectat() : nullptr;
    if (!opening || !opening->FormaNereg())
        throw Exception("TImpartNereg: no opening with a shape is selected");
    return *opening;
}

const TImpartLat& TImpartNereg::Current() const {
    // Stands in once the last mullion is accepted, or when there are none, so that getters such as
    // EditUnghi still have a line to read.
    static const TImpartLat none;
    return FIndexBandou < Count() ? DimImpN[size_t(FIndexBandou)] : none;
}

const TImpartLat* TImpartNereg::ShownLine() const {
    if (!HasCurrent())
        return nullptr;
    return swImpartireGrupata ? ImpartLatGrupa(*FFerUsa, Current().IDGrupa)
                              : PImpartLatNereg(Selected(), 0);
}

void TImpartNereg::Repaint() const {
    if (FProceduraRepaintExt)
        FProceduraRepaintExt();
}

// The reference side

TLatura& TImpartNereg::ReferenceSide() const {
    // Follows the selection: after SetOchiSel the same call answers a side of another opening, so
    // a side that is needed across such a change must be fetched before it.
    return *Selected().FormaNereg()->FLaturaSelectata;
}

TPointD TImpartNereg::PreviousAxis() const {
    // Cumulat stays 0 unless the mullions are grouped; ungrouped ones start again at P1 of each
    // remaining opening.
    return ReferenceSide().PLaDistDeP1(Cumulat);
}

TPointD TImpartNereg::CurrentAxis() const {
    return ReferenceSide().PLaDistDeP1(Cumulat + Current().Dim);
}

void TImpartNereg::SelecteazaLaturaImp(TPozitieProfil direction) {
    TFormaNereg& shape = *Selected().FormaNereg();
    // The sides are searched from the top one for a level reference and from the right one for an
    // upright reference. A slanted shape may have no side that truly runs that way; then the
    // direction a side is forced into decides, and failing that the last side is taken.
    const std::vector<TLatura*> sides =
        shape.LaturiDeLa(direction == ppORIZONTAL ? *shape.LaturaSus() : *shape.LaturaDr());
    TLatura* found =
        FirstThat(sides, [&](const TLatura& s) { return s.PozProfilOV() == direction; });
    if (!found)
        found = FirstThat(
            sides, [&](const TLatura& s) { return s.PozObligatorieProfilOV() == direction; });
    shape.SetLaturaSelectata(found ? found : sides.back());
}

// Proposals

void TImpartNereg::InitializeazaImpartirea(bool cuImpartire) {
    const TLatura& side = ReferenceSide();
    for (TImpartLat& line : DimImpN) {
        line.Unghi1 = 90;
        line.SetHBolta(0);
    }
    // Has to come before the parts are counted, since it sets FIndexDimImpNSchimbabil, the first
    // mullion whose size is free.
    const double fixed = FixSizesAtThreshold();
    const int parts = Count() + 1 - FIndexDimImpNSchimbabil;
    const double rest = side.Length() - fixed;
    // The small addition keeps a length such as 999.9999999999 from losing a whole millimetre.
    // Whole sizes give the remainder to the first parts: 1000 into 3 parts makes 334 and 333, and
    // 333 is left over as the last part, which has no line of its own.
    const int whole = ClampedInt(std::trunc(rest + 1e-9));
    for (int i = FIndexDimImpNSchimbabil; i < Count(); ++i)
        DimImpN[size_t(i)].Dim =
            FImparteCuVirgula ? RotunjesteLaCifra(rest / parts, -2)
                              : whole / parts + (i - FIndexDimImpNSchimbabil < whole % parts);
    FButtonMinVisible = IsSquare(side.UnghiCuLatSt());
    FButtonMaxVisible = IsSquare(side.UnghiCuLatDr());
    // ApplyCurrent is called directly here, so a line that can't be built raises to the caller
    // instead of falling back as in ImparteFaraAInainta.
    if (cuImpartire && HasCurrent()) {
        TakeProfile();
        ApplyCurrent();
        Repaint();
    }
}

/// The first mullions stand where the threshold ends. Answers how far along the side that is.
double TImpartNereg::FixSizesAtThreshold() {
    FIndexDimImpNSchimbabil = 0;
    const TLatura& side = ReferenceSide();
    // The ends are compared by X alone, which only makes sense along a side at the top.
    if (side.PozProfilLaturaSDSJ() != ppSus)
        return 0;
    double reached = side.FX;
    for (const TPointD& end : PunctLiberPragColiniarCuToc(Selected())) {
        if (FIndexDimImpNSchimbabil == Count() || end.X < side.FX)
            break;
        // Each size counts from the mullion before it. With the side starting at X 50 and ends at
        // 250 and 850, the sizes are 200 and 600 and the answer is 800. This relies on the ends
        // being sorted from the left.
        DimImpN[size_t(FIndexDimImpNSchimbabil++)].Dim = end.X - reached;
        reached = end.X;
    }
    return reached - side.FX;
}

// Sets the lines from `first` on. Both callers pass one part more than there are such lines,
// because the last part is simply what remains behind the last mullion.
void TImpartNereg::ProposeFrom(int first, double length, int parts) {
    const int whole = ClampedInt(std::trunc(length + 1e-9));
    for (int i = first; i < Count(); ++i)
        DimImpN[size_t(i)].Dim =
            FImparteCuVirgula ? length / parts : whole / parts + (i <= whole % parts);
}

// The current mullion

double TImpartNereg::EditDim() const {
    double size = Current().Dim;
    if (FTipCota == tcJosAx) {
        const TLatura& side = ReferenceSide();
        // Measured from the far edge of the window instead of along the side: from its bottom for
        // an upright side, from its right for a level one.
        const TPointD axis = side.PLaDistDeP1(size);
        size = side.PozObligatorieProfilOV() == ppVERTICAL ? FFerUsa->Height() - axis.Y
                                                           : FFerUsa->Width() - axis.X;
    }
    return FImparteCuVirgula ? RotunjesteLaCifra(size, -2) : double(TrunchiazaPrecis(size));
}

void TImpartNereg::SetSimplu_EditDim(double value) {
    if (!HasCurrent())
        return;
    if (FTipCota == tcJosAx) {
        const TLatura& side = ReferenceSide();
        // The way back from the window's edge to a distance along the side. With a window height
        // of 1500, a side with FY 100, way.Y 1200 and a length of 1200, the value 900 gives (1500
        // - 900 - 100) / 1200 of the side, which is 500. The absolute value makes it independent
        // of the direction in which the side runs.
        const TPointD way = side.P2() - side.P1();
        const double part = side.PozObligatorieProfilOV() == ppVERTICAL
                                ? (FFerUsa->Height() - value - side.FY) / way.Y
                                : (FFerUsa->Width() - value - side.FX) / way.X;
        value = std::abs(part) * side.Length();
    }
    // A side without extent in the measured direction leads to a division by zero; the size then
    // stays as it was.
    if (std::isfinite(value))
        DimImpN[size_t(FIndexBandou)].Dim = value;
}

std::span<TImpartLat> TImpartNereg::EditedTogether() {
    if (!HasCurrent())
        return {};
    // Only while the first mullion is current does an edit reach the others; later ones are edited
    // alone, so accepted lines aren't touched.
    return FIndexBandou == 0 ? std::span(DimImpN) : std::span(&DimImpN[size_t(FIndexBandou)], 1);
}

void TImpartNereg::SetSimplu_EditUnghi(double value) {
    // Written as a negation so that NaN is caught too. 5 and 180 both become 10, while 170 and 190
    // are kept.
    const bool runsAlongSide = !(value >= 10) || (value > 170 && value < 190);
    for (TImpartLat& line : EditedTogether())
        line.Unghi1 = runsAlongSide ? 10 : value;
}

void TImpartNereg::SetSimplu_EditHBolta(double value) {
    for (TImpartLat& line : EditedTogether())
        line.SetHBolta(value);
}

void TImpartNereg::SetEditDim(double value) {
    SetSimplu_EditDim(value);
    ImparteFaraAInainta();
}

void TImpartNereg::SetEditUnghi(double value) {
    SetSimplu_EditUnghi(value);
    ImparteFaraAInainta();
}

void TImpartNereg::SetEditHBolta(double value) {
    SetSimplu_EditHBolta(value);
    ImparteFaraAInainta();
}

void TImpartNereg::SetEditDreaptaImp(const TEcuatieDreapta& line) {
    if (HasCurrent())
        DimImpN[size_t(FIndexBandou)].DreaptaImp = line;
}

void TImpartNereg::SetTipImpartire(TTipImpNereg value) {
    // Only a real change to tinDreapta resets the lines; setting the same type again keeps those
    // already given.
    if (std::exchange(FTipImpartire, value) != value && value == tinDreapta)
        for (TImpartLat& line : DimImpN)
            line.DreaptaImp = {1, 1, 1}; // outside the window, until the caller gives one
}

void TImpartNereg::SetTipCota(TTipCotaImpart value) {
    FTipCota = value;
    Repaint();
}

void TImpartNereg::SetImparteCuVirgula(bool value) {
    // The order of the conditions matters: the exchange comes last, so a refused call leaves the
    // flag as it was.
    if (!HasCurrent() || FIndexBandou > 0 || std::exchange(FImparteCuVirgula, value) == value)
        return;
    FButtonToateVisible = false;
    if (FIndexDimImpNSchimbabil == 0) {
        // Only the first size is worked out here, and ImparteFaraAInainta spreads the rest over
        // the others. For a side of 1000 and two mullions it is 333.33 or 333. A first mullion at
        // a threshold keeps its size.
        const double size = (ReferenceSide().Length() - Cumulat) / (Count() + 1);
        DimImpN.front().Dim = value ? RotunjesteLaCifra(size, -2) : ClampedInt(size);
    }
    ImparteFaraAInainta();
}

// Its profile

void TImpartNereg::SetCuloare(TCuloareSimplu value) {
    FCuloare = std::move(value);
    SeteazaFiltruProfil(TTipPrImplicitImpartire::Bandou);
}

void TImpartNereg::SeteazaFiltruProfil(TTipPrImplicitImpartire tipPrImplicit) {
    const TOchi& opening = Selected();
    const bool isInOuterFrame = opening.EOchiInToc();
    const TDivisionPlace place{.OchiInToc = isInOuterFrame,
                               .swImpartireGrupataInTocCuCcv =
                                   swImpartireGrupata && isInOuterFrame && AreCercevea(*FFerUsa),
                               .swFaraStulp = swFaraStulp,
                               .TipPrOchi = opening.ProfilSus().TipProfil};
    // Read before the list is filtered, because a scroll caused by the filtering already uses it
    // up in cdsBandouAfterScroll.
    FDefaultSteel = FTab.Setting(DefaultMullionColumn(tipPrImplicit, isInOuterFrame) + "_Otel");
    Impartire_SeteazaFiltruProfil(FOVEng, FcdsBandou, FcdsOtel,
                                  FTab.ChoiceFor(*FFerUsa, FCuloare, FInSetariInitiale), place,
                                  tipPrImplicit);
}

void TImpartNereg::cdsBandouAfterScroll() {
    if (!FFerUsa)
        return;
    // The order matters: the steels depend on the mullion, the default can only be looked for
    // among them, and the preview takes both current rows. The default steel is cleared as it is
    // used, so it counts for one filling only.
    FTab.FillSteels(FcdsOtel, FcdsBandou, FCuloare, FFerUsa->FTip);
    SeteazaProfilulImplicit(*FTab.cdsProfile, FcdsOtel, std::exchange(FDefaultSteel, {}));
    ImparteFaraAInainta();
    if (FcdsProfilLocAfterScroll_Extern)
        FcdsProfilLocAfterScroll_Extern();
}

void TImpartNereg::RetineProfilImplicit() {
    FTab.SaveSettings(
        {{DefaultMullionColumn(TTipPrImplicitImpartire::Bandou, Selected().EOchiInToc()),
          TCurrentRow(FcdsBandou).Text("COD_MAG")}});
}

// Writes to the current line without a check, so callers must have made sure that there is one and
// that the list has a row.
void TImpartNereg::TakeProfile() {
    DimImpN[size_t(FIndexBandou)].Profil = FTab.ProfileFrom(
        FcdsBandou, &FcdsOtel,
        {FFerUsa->FSerieProfile, FCuloare, FFerUsa->FCuloarePlc, FFerUsa->FCuloarePlcObs});
}

// The steps

void TImpartNereg::ApplyCurrent() {
    // Works on a copy, so that DimImpN keeps the distance from the previous mullion. With 400
    // accepted and a size of 300, a grouped line is placed at 700.
    TImpartLat line = Current();
    line.Dim += Cumulat;
    ImparteOchiNeregSelectat(*FFerUsa, {std::move(line)}, FTipImpartire, swImpartireGrupata);
}

void TImpartNereg::ImparteFaraAInainta() {
    // swSeImparte stops the calls that come back through list handlers or callbacks while a
    // preview is being built, and it also lets ButtonToateClick run without previews.
    if (!HasCurrent() || swSeImparte || FcdsBandou.IsEmpty())
        return;
    const QScopedValueRollback running(swSeImparte, true);
    TakeProfile();
    // A mullion at a threshold has a fixed size and so have perhaps those after it; proposing anew
    // would overwrite them.
    if (FIndexBandou >= FIndexDimImpNSchimbabil)
        ProposeFrom(FIndexBandou + 1, ReferenceSide().Length() - Cumulat - Current().Dim,
                    Count() - FIndexBandou);
    try {
        ApplyCurrent();
    } catch (const Exception&) { // a line that can't be built gives way to one that can
        // For the first mullion the angle goes back to 90, on all lines, since they share it. A
        // later one keeps its angle and only changes its distance. If this second attempt fails
        // too, the exception reaches the caller.
        if (FIndexBandou == 0)
            SetSimplu_EditUnghi(90);
        DimImpN[size_t(FIndexBandou)].Dim = sizeAfterFailedPreview;
        ApplyCurrent();
    }
    Repaint();
}

void TImpartNereg::AcceptCurrent() {
    TakeProfile();
    ApplyCurrent();
    const TOchi* parent = Selected().FParinteOchi;
    // With tinDreapta the division goes on in part 0 of the divided opening. If the new line has
    // left that part undivided, it is tried in part 1 of the same parent; the first mullion has no
    // such sibling to turn to.
    if (FTipImpartire == tinDreapta && !Selected().EOchiImpartit() && FIndexBandou > 0 && parent) {
        // The line lies on the other side of the one before it.
        SetOchiSel(*FFerUsa, parent->Ochiuri()[1]->FNrOchi);
        ApplyCurrent();
    }
    // Grouped mullions stay in one opening, so the next distance starts where this one ended. The
    // sum isn't raised after the last, as nothing follows it. Ungrouped ones move the selection
    // instead, and the new opening's own side starts at 0.
    if (swImpartireGrupata)
        Cumulat += FIndexBandou + 1 < Count() ? Current().Dim : 0;
    else
        SelecteazaOchiulDoiPentruImpartire();
    ++FIndexBandou;
}

void TImpartNereg::SelecteazaOchiulDoiPentruImpartire() {
    // Fewer than two parts means that the line didn't divide the opening, so the selection stays.
    const TPointers<TOchi> parts = Selected().Ochiuri();
    if (parts.size() < 2)
        return;
    if (FTipImpartire == tinDreapta)
        return SetOchiSel(*FFerUsa, parts[0]->FNrOchi);
    if (FTipImpartire != tinLaturaUnghi)
        throw Exception("TImpartNereg.SelecteazaOchiulDoiPentruImpartire, TipImpartire undefined");

    // Fetched before the selection changes, because its profile is still compared below.
    const TLatura& side = ReferenceSide();
    const auto distance = [&](const TOchi* part) {
        return Distanta(CentruDeGreutate(*part->FormaNereg()), side.P1());
    };
    // Distances count from P1, so the part whose centre of gravity lies farther from it is the one
    // still to be divided.
    const TOchi* rest = distance(parts[1]) > distance(parts[0]) ? parts[1] : parts[0];
    SetOchiSel(*FFerUsa, rest->FNrOchi);
    TFormaNereg& shape = *rest->FormaNereg();
    // The reference side has been cut in two. Its piece in the new opening is recognised by the
    // profile's unique id, so that the next distances run along the same profile.
    shape.SetLaturaSelectata(
        FirstThat(shape.LaturiDeLa(*shape.FLaturaSelectata), [&](const TLatura& piece) {
            return piece.FProfil.IDUnicProfil == side.FProfil.IDUnicProfil;
        }));
}

void TImpartNereg::ButtonOKClick() {
    if (!HasCurrent() || FcdsBandou.IsEmpty())
        return;
    AcceptCurrent();
    if (FIndexBandou == Count())
        return Finish();
    // For grouped mullions the side is still the whole one, hence the subtraction: of 1000 with
    // 300 accepted, 700 are shared out. Otherwise the side is already that of the remaining
    // opening and Cumulat is 0.
    if (FIndexBandou >= FIndexDimImpNSchimbabil)
        ProposeFrom(FIndexBandou, ReferenceSide().Length() - Cumulat, Count() + 1 - FIndexBandou);

    // No opening lies between two French mullions.
    const bool wasFrench = RO_ProfilStulp(DimImpN[size_t(FIndexBandou - 1)].Profil.TipProfil);
    // The list is filtered anew only when the answer changes, since filtering may move it away
    // from the profile the user has chosen.
    if (std::exchange(swFaraStulp, wasFrench) != wasFrench)
        SeteazaFiltruProfil(TTipPrImplicitImpartire::Bandou);
    TakeProfile();
    ApplyCurrent();
}

void TImpartNereg::ButtonToateClick() {
    if (!FFerUsa || FImpartireFinalizata || FcdsBandou.IsEmpty())
        return;
    // Filtering the list below may scroll it; without this each scroll would build a preview and
    // propose the later sizes again.
    const QScopedValueRollback noPreview(swSeImparte, true);
    while (HasCurrent()) {
        // The current row is still the mullion accepted in the round before, which is why the
        // first round is left out.
        swFaraStulp =
            FIndexBandou > 0 && RO_ProfilStulp(TCurrentRow(FcdsBandou).Text("Tip_Profil"));
        if (swFaraStulp)
            SeteazaFiltruProfil(TTipPrImplicitImpartire::Bandou);
        AcceptCurrent();
    }
    Finish();
}

void TImpartNereg::Finish() {
    // Set first, so that HasCurrent is false during the final adjustments and the destructor
    // leaves the window as it is even if one of them raises.
    FImpartireFinalizata = true;
    AplicaLogica_PrindereBandouCuSetariDinBazaDate(*FFerUsa, FTab.cdsProfile);
    AjusteazaDupaCreareaCompleta(*FFerUsa);
}

// At once

void ImparteOchiSel(TFereastraUsa& window, const TArrayOfAtributeImp& mullions, bool vertical) {
    if (mullions.empty())
        return GolesteOchiulSelectat(window);
    TImpartNereg division(window, int(mullions.size()) + 1, ReferenceFor(vertical));
    // If a step raises before the last mullion is accepted, the destructor of `division` cancels
    // what is open.
    for (const TAtributeImp& mullion : mullions) {
        // Comes before the size, because SetSimplu_EditDim reads the number according to it.
        division.SetTipCota(mullion.TipCota);
        if (mullion.Cota > 0)
            division.SetSimplu_EditDim(mullion.Cota);
        if (mullion.VariantaBandou.isEmpty())
            division.cdsBandou().Locate("Cod_Mag", mullion.CodBandou);
        else
            division.cdsBandou().Locate("Cod_Mag;Varianta",
                                        {mullion.CodBandou, mullion.VariantaBandou});
        // Comes after the mullion has been located, since scrolling that list fills the steels
        // anew.
        if (!mullion.CodOtel.isEmpty())
            division.cdsOtel().Locate("Cod_Mag", mullion.CodOtel);
        division.ButtonOKClick();
    }
}

bool ImparteOchiSelSimplu(TFereastraUsa& window, int nrOchiuri, bool vertical) {
    const TOchi* opening = window.OchiSelectat();
    if (nrOchiuri < 1 || !opening)
        return false;
    // Emptying needs no shape, so it is dealt with before the shape is asked for. More parts than
    // the constructor allows raise an exception instead of answering false.
    if (nrOchiuri == 1) {
        GolesteOchiulSelectat(window);
        return true;
    }
    if (!opening->FormaNereg())
        return false;
    // The temporary is destroyed at the end of this statement, before the mullion is selected.
    // `opening` stays the divided one, and index 0 is its first mullion.
    TImpartNereg(window, nrOchiuri, ReferenceFor(vertical)).ButtonToateClick();
    SetBandouSelectat(window,
                      {window.IndexOchi(opening), 0, window.IndexRama(opening->RamaInCareEste())});
    return true;
}

// Thresholds

std::vector<TPointD> PunctLiberPragColiniarCuToc(const TOchi& opening) {
    std::vector<TPointD> ends;
    for (const TLatura* side : opening.FormaNereg()->Laturi()) {
        if (side->PozProfilLaturaSDSJ() != ppJos || !RO_ProfilPrag(side->FProfil.TipProfil))
            continue;
        // The two tests are independent: a threshold that runs on at both sides gives both of its
        // ends.
        if (side->EsteColiniaraCuLaturaDr())
            ends.push_back(side->P2());
        if (side->FEsteColiniaraCuLaturaSt)
            ends.push_back(side->P1());
    }
    // Ends where a mullion already stands are dropped, or FixSizesAtThreshold would propose a
    // second one at the same place.
    std::erase_if(ends, [&](const TPointD& end) {
        return PunctAlUnuiCapatDeBandou(*opening.FParinteFereastraUsa, end);
    });
    std::ranges::stable_sort(ends, {}, &TPointD::X);
    return ends;
}

bool PunctAlUnuiCapatDeBandou(const TFereastraUsa& window, const TPointD& point) {
    return std::ranges::any_of(window.Bandouri(), [&](const TBandouSort& mullion) {
        // A mullion without a dividing line has no ends to compare and is passed over.
        const TImpartLat* line = mullion.PImpLat();
        return line && (line->P1.SimilarTo(point, 1) || line->P2.SimilarTo(point, 1));
    });
}
