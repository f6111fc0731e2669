/*
 * Changes the measures or the profile of a coupling profile, marks its panel as changed and has
 * the panel stretch and place its parts again; a measure that stays equal triggers nothing.
 */
#include "engine/design/layout/couplings.h"

#include "engine/design/layout/panel_layout.h"

namespace {

enum class TArranged { AsBefore, ByHand };

void ChangeMeasure(TProfilLegatura& bar, double& field, double value, TArranged arranged) {
    if (std::exchange(field, value) == value)
        return;
    TPanou& panel = *bar.FParintePanou;
    panel.MarkChanged();
    // Set before the panel follows, or the automatic line-up would overwrite the new place at
    // once. Later changes of length or thickness don't clear it.
    panel.FSaAranjatManual |= arranged == TArranged::ByHand;
    FollowChangedParts(panel);
}

} // namespace

void SetProfil(TProfilLegatura& bar, TProfil profile) {
    TPanou& panel = *bar.FParintePanou;
    panel.MarkChanged();
    panel.SetswVerificatIy(false);
    bar.FProfil = std::move(profile);
    bar.FGrosime = bar.FProfil.C_Int;
    FollowChangedParts(panel);
}

void SetLungime(TProfilLegatura& bar, double value) {
    ChangeMeasure(bar, bar.FLungime, value, TArranged::AsBefore);
}

void SetGrosime(TProfilLegatura& bar, double value) {
    ChangeMeasure(bar, bar.FGrosime, value, TArranged::AsBefore);
}

void SetLeft(TProfilLegatura& bar, double value) {
    ChangeMeasure(bar, bar.FLeft, value, TArranged::ByHand);
}

void SetTop(TProfilLegatura& bar, double value) {
    ChangeMeasure(bar, bar.FTop, value, TArranged::ByHand);
}
