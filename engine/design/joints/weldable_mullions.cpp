/*
 * Finds the mullions that run right across their frame, and picks those that the welder can take
 * with its settings. A mullion is passed on as indices of its pane, its place in the pane and its
 * frame. The choice starts from the plain search and only ever removes entries. First go those of
 * the wrong kind, size, distance or ends, then in each frame those for which there are no heads,
 * and last the sets that are no longer complete. This order counts, because the last step compares
 * what the earlier ones have left.
 */
#include "engine/design/joints/weldable_mullions.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/design/joints/mullion_ends.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/model/mullions_by_id.h"
#include "engine/vocabulary/profile_types.h"

namespace {

bool IsThresholdBar(const TProfil& bar) {
    return RO_ProfilPrag(bar.TipProfilConsDeb);
}

// Only mullions in rectangular panes count. The direction is worked out once and decides both
// which sides are tested and which list takes the entry.
TBandouriSudabile MullionsAcrossFrames(const TFereastraUsa& window, bool inclusivPrag) {
    TBandouriSudabile found;
    for (const TBandouSort& mullion : window.Bandouri()) {
        const TOchi& opening = *mullion.Ochi;
        const TRama* frame = opening.RamaInCareEste();
        const TPozitieProfil direction = PozitieBandouOV90Grade(opening, mullion.IndexBnd);
        if (opening.FormaEsteDreptunghi() && RO_ProfilBandou(mullion.Profil().TipProfilConsDeb) &&
            BandouPrinsPeAmbelePartiAleRamei(direction, opening, *frame, inclusivPrag))
            (direction == ppORIZONTAL ? found.Oriz : found.Vert)
                .push_back({window.IndexOchi(&opening), mullion.IndexBnd, window.IndexRama(frame)});
    }
    return found;
}

// A limit that isn't set lets everything pass.
bool IsBelowLimit(double value, const QVariant& limit) {
    // The margin keeps a value that equals the limit from failing through rounding, so limits are
    // inclusive on both sides.
    return !limit.isNull() && value < limit.toDouble() - ComputingNoise;
}

bool IsAboveLimit(double value, const QVariant& limit) {
    return !limit.isNull() && value > limit.toDouble() + ComputingNoise;
}

int CountInFrame(const TArrayOfTBandouSelectat& list, int frame) {
    return int(std::ranges::count(list, frame, &TBandouSelectat::IndexRama));
}

// Erases the first entry of the frame until few enough are left, so the later ones stay. The
// entries of other frames keep their place. The number to keep must not be negative, or find would
// run out of entries to erase.
void KeepLastInFrame(TArrayOfTBandouSelectat& list, int frame, int kept) {
    for (int count = CountInFrame(list, frame); count > kept; --count)
        list.erase(std::ranges::find(list, frame, &TBandouSelectat::IndexRama));
}

// All or nothing: a set with another count is emptied for this frame.
void KeepInFrameOnlyIfCountIs(TArrayOfTBandouSelectat& list, int frame, int count) {
    if (CountInFrame(list, frame) != count)
        KeepLastInFrame(list, frame, 0);
}

/// Takes out of a window's candidates, step by step, what the welder can't do.
class TWelderChoice {
public:
    explicit TWelderChoice(const TFereastraUsa& window)
        : FWindow(window), FWelder(window.FOVEng.VarOV()),
          FCandidates(CautaBandouriSudabile(window)), FChosen(FCandidates) {}

    TBandouriSudabile Choose() {
        // Four heads go to the corners and each mullion needs two. Eight heads leave 2 pairs and
        // six leave 1, while five leave none, as the division drops the half.
        const int heads = (FWelder.NrCapete_SuduraX - 4) / 2; // pairs that the corners leave
        if (heads <= 0 || (FWelder.NuBndDinUsa_SuduraX && EsteTipUsa(FWindow)))
            return {};
        // The level ones must go before the heads are shared out.
        if (FWelder.DoarBndV_SuduraX)
            FChosen.Oriz.clear();
        DropUnsuited(FChosen.Oriz, ppORIZONTAL);
        DropUnsuited(FChosen.Vert, ppVERTICAL);
        for (int frame = 0; frame < FWindow.FramesCount(); ++frame) {
            ShareHeads(frame, heads);
            DropIncompleteSets(frame);
        }
        return FChosen;
    }

private:
    TBandouSort Mullion(const TBandouSelectat& entry) const {
        return {FWindow.FOchiuri[entry.IndexOchi], entry.IndexBandou};
    }

    void DropUnsuited(TArrayOfTBandouSelectat& list, TPozitieProfil direction) const {
        std::erase_if(list, [&](auto& entry) { return !HasRightKindAndSize(entry, direction); });
        // Crowding is judged before the ends, so a mullion that fails at its ends can still push
        // out its neighbour.
        DropCrowded(list, direction);
        std::erase_if(list, [&](auto& entry) { return !HasRightEnds(Mullion(entry), direction); });
    }

    bool HasRightKindAndSize(const TBandouSelectat& entry, TPozitieProfil direction) const {
        const TBandouSort mullion = Mullion(entry);
        if (FWelder.DoarBndCuWeld_SuduraX &&
            !mullion.Profil().Varianta.endsWith("weld", Qt::CaseInsensitive))
            return false;

        const TRama& frame = *FWindow.FRame[entry.IndexRama];
        const bool isLevel = direction == ppORIZONTAL;
        // The mullion runs right across, so the size of the frame in its direction stands for its
        // length.
        const double length = isLevel ? frame.Width() : frame.Height();
        // Level mullions have a maximum of their own. If it isn't set, the general one applies to
        // them too.
        const QVariant& longest = isLevel && !FWelder.DimRamaMaxOriz_SuduraX.isNull()
                                      ? FWelder.DimRamaMaxOriz_SuduraX
                                      : FWelder.DimRamaMax_SuduraX;
        const double axis = AxisOfMullion(mullion, direction);
        // The nearer of the two sides decides: an axis at 1500 in a frame from 0 to 1900 gives
        // 400.
        const double toEdge = std::min(std::abs(axis - (isLevel ? frame.Top() : frame.Left())),
                                       std::abs(axis - (isLevel ? frame.Bottom() : frame.Right())));
        return !IsBelowLimit(length, FWelder.DimRamaMin_SuduraX) &&
               !IsAboveLimit(length, longest) &&
               !IsAboveLimit(std::max(frame.Width(), frame.Height()),
                             FWelder.DimRamaMaxLatInalt_SuduraX) &&
               !IsBelowLimit(toEdge, FWelder.DimMinAxAxTocBnd_SuduraX);
    }

    /// Of two that stand too close, the later one stays.
    void DropCrowded(TArrayOfTBandouSelectat& list, TPozitieProfil direction) const {
        const auto axisAt = [&](size_t i) { return AxisOfMullion(Mullion(list[i]), direction); };
        const auto isCloseToNext = [&](size_t i) {
            return i + 1 < list.size() && IsBelowLimit(std::abs(axisAt(i) - axisAt(i + 1)),
                                                       FWelder.DimMinAxAxBndBnd_SuduraX);
        };
        // After an erase i stays where it is, so the entry that moved up is compared with both its
        // neighbours. With a least distance of 701, axes at 700 and 1400 lose the first and keep
        // the second.
        for (size_t i = 0; i < list.size();) {
            if ((i > 0 && isCloseToNext(i - 1)) || isCloseToNext(i))
                list.erase(list.begin() + qsizetype(i));
            else
                ++i;
        }
    }

    bool HasRightEnds(const TBandouSort& mullion, TPozitieProfil direction) const {
        const auto isListed = [&](const TProfil& bar) {
            return FWelder.PerechiBndToc_SuduraX_InLista(mullion.Profil().Cod, bar.Cod);
        };
        // The line knows on which bar of a straight run it ends.
        const auto ends = BarsAtEnds(mullion, mullion.PImpLat() ? ppDIAGONAL : direction);
        // All the bars met at the ends must form a listed pair with the mullion. A threshold at an
        // end also needs the setting that allows welding on one side only.
        return AllAre(BarsAtEnds(mullion, direction), isListed) &&
               (FWelder.BndSiDoarPeOParte_SuduraX || !FirstThat(ends, IsThresholdBar));
    }

    /// Upright mullions go first. A threshold that is welded takes heads from the level ones.
    void ShareHeads(int frame, int heads) {
        const TProfil& threshold = FWindow.FRame[frame]->ProfilPrag();
        const bool isWelded = RO_ProfilPrag(threshold.TipProfil) && !threshold.PrindereMecSt &&
                              !threshold.PrindereMecDr;
        const bool hasUpright = CountInFrame(FChosen.Vert, frame) > 0;
        KeepLastInFrame(FChosen.Vert, frame, heads);
        KeepLastInFrame(FChosen.Oriz, frame, hasUpright ? 0 : heads - isWelded);
    }

    void DropIncompleteSets(int frame) {
        auto& [level, upright] = FChosen;
        // The level ones were cleared at the start, so the three settings come to the same here:
        // all the upright ones or none.
        if (FWelder.DoarBndV_SuduraX) {
            if (FWelder.ToateBndAceeasiDirSauNu_SuduraX ||
                FWelder.ToateBndSudAceeasiDirSauNu_SuduraX || FWelder.ToateBndSauNu_SuduraX)
                KeepInFrameOnlyIfCountIs(upright, frame, NrMontantV(FWindow, frame));
            return;
        }
        // Each direction is judged by itself, so a missing level one doesn't take the upright ones
        // with it.
        if (FWelder.ToateBndAceeasiDirSauNu_SuduraX) {
            KeepInFrameOnlyIfCountIs(level, frame, NrMontantO(FWindow, frame));
            KeepInFrameOnlyIfCountIs(upright, frame, NrMontantV(FWindow, frame));
        }
        if (FWelder.ToateBndSudAceeasiDirSauNu_SuduraX) {
            KeepInFrameOnlyIfCountIs(level, frame, int(FCandidates.Oriz.size()));
            KeepInFrameOnlyIfCountIs(upright, frame, int(FCandidates.Vert.size()));
        }
        // Here both directions count together: two chosen out of three mullions leave none.
        if (FWelder.ToateBndSauNu_SuduraX &&
            CountInFrame(level, frame) + CountInFrame(upright, frame) != NrMontanti(FWindow)) {
            KeepLastInFrame(level, frame, 0);
            KeepLastInFrame(upright, frame, 0);
        }
    }

    const TFereastraUsa& FWindow;
    const TSetariSuduraX& FWelder;
    // Members are initialised in the order of their declaration, so this must stand before
    // FChosen, which starts as its copy. It stays as found, to be counted against later.
    const TBandouriSudabile FCandidates;
    TBandouriSudabile FChosen;
};

} // namespace

bool BandouPrinsPeAmbelePartiAleRamei(TPozitieProfil pozBnd, const TOchi& ochiBnd,
                                      const TRama& frame, bool inclusivPrag) {
    // A pane that reaches the frame has the same bar on that side as the frame's own opening. If
    // another mullion lies between, the pane has that one's id there.
    const auto reaches = [&](TPozitieProfilSDSJ side) {
        return ochiBnd.ProfilLatura(side).IDUnicProfil ==
               frame.Ochi()->ProfilLatura(side).IDUnicProfil;
    };
    if (pozBnd == ppORIZONTAL)
        return reaches(ppSt) && reaches(ppDr);
    // Only an upright mullion can stand on the threshold, so the flag has no effect on a level
    // one. A slanted one never counts as running across.
    return pozBnd == ppVERTICAL && reaches(ppSus) && reaches(ppJos) &&
           (inclusivPrag || !IsThresholdBar(frame.ProfilJos()));
}

TBandouriSudabile CautaBandouriSudabile(const TFereastraUsa& window) {
    // A mullion on a threshold is a candidate only if the settings allow welding at one end.
    return MullionsAcrossFrames(window, window.FOVEng.VarOV().BndSiDoarPeOParte_SuduraX);
}

TBandouriSudabile CautaBandouriSudabileConformSetariCNC(const TFereastraUsa& window) {
    return TWelderChoice(window).Choose();
}

// Thresholds are always allowed here, whatever the welder's settings say. The frame must belong to
// a window, because the search goes over the whole window and is then narrowed to this frame.
TBandouriSudabile CautaBandouriInRamaDreptunghiulara(const TRama& frame) {
    const TFereastraUsa& window = *frame.FParinteFereastraUsa;
    const int index = window.IndexRama(&frame);
    TBandouriSudabile found = MullionsAcrossFrames(window, true);
    for (TArrayOfTBandouSelectat* list : {&found.Oriz, &found.Vert}) {
        std::erase_if(*list,
                      [&](const TBandouSelectat& entry) { return entry.IndexRama != index; });
        for (TBandouSelectat& entry : *list)
            entry.IndexRama = 0;
    }
    return found;
}
