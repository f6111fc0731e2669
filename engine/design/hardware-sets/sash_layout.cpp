/*
 * Gathers what the layout has to know about a sash in a TRebate (outline, window width, way of
 * opening, handle) and passes it with the active leaf's set to LayOutHardwareSet. Of the answer
 * the sash keeps only FPCotaManerDinDesen; the rest goes to the caller. The other two entry points
 * run this for the sashes of a window that aren't mdFIX, or for the active leaf of a pair, and
 * drop the returned layout.
 */
#include "engine/design/hardware-sets/sash_layout.h"

#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/window.h"
#include "foundation/numbers/rounding.h"

namespace {

TRebateSide RebateAlong(const TLatura& side) {
    TRebateSide rebate{side.P1C(cpBuza), side.P2C(cpBuza), side.LengthProfileC(cpBuza)};
    // The arc is filled in only from an FHBolta of 1 upwards; a side below that goes in with its
    // two end points and length alone.
    if (side.FHBolta >= 1) {
        rebate.Arch = {side.PCentruCerc().X, side.PCentruCerc().Y, side.RazaCercC(cpBuza)};
        rebate.DirBolta = side.FDirBolta;
    }
    return rebate;
}

TRebate RebateOutline(const TRama& sash) {
    const TFormaNereg* shape = sash.FormaNereg();
    // A sash without an irregular shape is a plain box, moved in on each side by that profile's
    // C_Buza: from Left 0 to Right 800 with 20 on both sides, the rebate runs from 20 to 780.
    if (!shape)
        return TRebate::Between(
            {sash.Left() + sash.ProfilSt().C_Buza, sash.Top() + sash.ProfilSus().C_Buza},
            {sash.Right() - sash.ProfilDr().C_Buza, sash.Bottom() - sash.ProfilJos().C_Buza});
    TRebate rebate;
    rebate.Sus = RebateAlong(*shape->LaturaSus());
    rebate.Jos = RebateAlong(*shape->LaturaJos());
    rebate.St = RebateAlong(*shape->LaturaSt());
    rebate.Dr = RebateAlong(*shape->LaturaDr());
    rebate.LatFalt = ClampedInt(WidthCota(*sash.FOchi, cpBuza));
    rebate.InaltFalt = ClampedInt(HeightCota(*sash.FOchi, cpBuza));
    return rebate;
}

} // namespace

THardwareLayout LayOutHardware(TRama& sash) {
    // Cleared ahead of the early return, so that a sash without an open set doesn't keep the place
    // from an earlier layout.
    sash.FPCotaManerDinDesen = {};
    const TOchi* opening = sash.FParinteOchi;
    TClientDataSet* set = opening ? cdsSetFerOchiActiv(*opening) : nullptr;
    if (!set || !set->Active())
        return {};

    TRebate rebate = RebateOutline(sash);
    rebate.WindowWidth = sash.FParinteFereastraUsa->FWidth;
    rebate.ModDeschidere = opening->FModDeschidere;
    rebate.HandleSide = PozLaturaManerChiarSiFaraManer(sash).Latura;
    rebate.Activ = opening->FActiv;
    rebate.DesenFeronerieV8 = opening->FDesenFeronerieV8;
    // Gets a pointer to rebate.Cremon, so it has to run before the rebate goes to
    // LayOutHardwareSet.
    InaltimeManerSiPtInactiv(sash, cmFaltCcv, &rebate.Cremon);

    THardwareLayout layout = LayOutHardwareSet(*set, rebate);
    sash.FPCotaManerDinDesen = layout.PCotaManerDinDesen;
    return layout;
}

void LayOutHardware(const TFereastraUsa& window) {
    for (TRama* sash : CcvSort(window))
        if (sash->FParinteOchi->FModDeschidere != mdFIX)
            LayOutHardware(*sash);
}

void DeseneazaFeroneriaDinSetDoarPentruCalcul(TRama& sash) {
    // Does nothing when the active leaf holds no sash.
    if (TRama* active = sash.FParinteOchi ? sash.FParinteOchi->OchiActivOricare()->Rama() : nullptr)
        LayOutHardware(*active);
}
