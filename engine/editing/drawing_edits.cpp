/*
 * Carries out what the user types or clicks on the drawing of a window. ApplyEdit looks up the
 * opening by its number and hands the value to the routine for its kind. Sizes, mullion positions
 * and handle heights are changed inside ChangeOrUndo, which records the undo step before the model
 * is touched and takes it back on failure. Glazing bars are changed directly, without a step
 * recorded here. Since a change may put another window in the place of this one, the engine's
 * state is fetched first and the host is refreshed through it.
 */
#include "engine/editing/drawing_edits.h"

#include "engine/core/engine_base.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/parts/selection.h"
#include "engine/design/sizes/item_sizes.h"
#include "engine/design/sizes/opening_resizing.h"
#include "engine/editing/glazing_bar_edits.h"
#include "engine/editing/host_hooks.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/mullions_by_id.h"
#include "engine/model/order.h"
#include "engine/operations/change/size/direct_edits.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"

#include <cmath>

namespace {

/// Calls the action with the window's panel, or else with its order.
template <class TAction>
void InHolderOf(const TFereastraUsa& window, TAction action) {
    // A window with neither panel nor order is passed over, and the action doesn't run.
    if (window.InPanou())
        action(*window.FParintePanou);
    else if (TComandaCFU* order = window.ParinteComanda())
        action(*order);
}

void EditTotalSize(TFereastraUsa& window, bool isWidth, double value) {
    // Fetched before the change: afterwards `window` may no longer be there to ask.
    const TVariabile_DefOchiuri& state = window.FOVEng.VarDefO();
    ChangeOrUndo(state, RealInTextCuPunct(value), [&] {
        // Stays true when InHolderOf finds no holder, and the undo step is then kept.
        bool fits = true;
        // The position is copied into the lambda, so it doesn't depend on the window while the
        // holder is changing it.
        InHolderOf(window, [&, position = window.FPozitie](auto& holder) {
            fits = isWidth ? SetTotalWidthFerUsaPoz(holder, position, value)
                           : SetTotalHeightFerUsaPoz(holder, position, value);
        });
        return fits;
    });
    // Runs after a refused value too, so that the drawing shows what the model holds.
    RefreshHost(state);
}

/// The transom above or below an opening, also where a sash stands between them.
std::optional<TBandouSelectat> TransomBeside(const TOchi& opening,
                                             TLatura* (TFormaNereg::*edge)() const) {
    // An opening inside a sash has no transom of its own outside it, so the search goes on from
    // the opening that the sash fills. The outer frame fills none, and there the search ends.
    if (const TRama* frame = opening.FParinteRama)
        return frame->FParinteOchi ? TransomBeside(*frame->FParinteOchi, edge) : std::nullopt;
    // `edge` picks the side to look at, the upper or the lower one. The opening must have a
    // FormaNereg, which EditSizeOchiSel checks before it comes here.
    const TLatura* side = (opening.FormaNereg()->*edge)();
    if (!side)
        return std::nullopt;
    const TOchi& parent = *opening.FParinteOchi;
    // The side carries the id of the bar it lies on. If the parent isn't divided by that bar, the
    // bar lies further out, and the same edge of the parent is tried next.
    const int index = IndexBandou(parent, side->FProfil.IDUnicProfil);
    if (index < 0)
        return TransomBeside(parent, edge);
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    return TBandouSelectat{window.IndexOchi(&parent), index,
                           window.IndexRama(parent.RamaInCareEste())};
}

/// Moves the transom above an opening, or else makes the whole window higher.
bool RaiseTop(const TOchi& opening, double rise) {
    // A negative rise lowers the top in the same way.
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const auto transom = TransomBeside(opening, &TFormaNereg::LaturaDreaptaOrizontalaSus);
    if (!transom) {
        InHolderOf(window, [&](auto& holder) {
            SetTotalHeightFerUsaPoz(holder, window.FPozitie, window.TotalHeight() + rise);
        });
        return true;
    }
    // The rebuilding works on the selected transom, so the selection is moved there and put back
    // by number afterwards, in whichever window stands then.
    const int selected = opening.FNrOchi;
    SetBandouSelectat(window, *transom);
    const TImpartLat& line = *ImpLatSelectatSauGrupa(window);
    // Y runs downwards, so the rise is subtracted: with a rise of 50, a point at Y 800 goes to Y
    // 750.
    TFereastraUsa* rebuilt = ModificaFormaNeregDirect(
        window, {.MiscaBandouLa = MijlocSegment(line.P1, line.P2) - TPointD{0, rise}});
    SelecteazaOchi(rebuilt ? *rebuilt : window, selected);
    return rebuilt != nullptr;
}

/// Whether a height is measured to the floor, past a transom: then it tells of the top alone.
bool IsHeightOfTop(const TOchi& opening, const TEditCota& edit) {
    return edit.Kind == TEditKind::HeightOchiSel && edit.CotaDiferenta > 0 &&
           TransomBeside(opening, &TFormaNereg::LaturaDreaptaOrizontalaJos);
}

void EditSizeOchiSel(TOchi& opening, const TEditCota& edit, double value) {
    const TVariabile_DefOchiuri& state = opening.FOVEng.VarDefO();
    const bool isWidth = edit.Kind == TEditKind::WidthOchiSel;
    // The box may show more than the opening itself, and CotaDiferenta is that surplus. With a
    // surplus of 60 and a minimum of 200, typing 1500 gives 1440, and typing 100 gives 200 rather
    // than 40.
    const double size = std::max(value - edit.CotaDiferenta, edit.CotaMinima);
    const auto resize = [&] {
        if (!opening.FormaNereg())
            return isWidth ? ChangeWidth(opening, size) : ChangeHeight(opening, size);
        // Only the difference is passed on: an opening 1400 high that is to become 1440 has its
        // top raised by 40.
        if (IsHeightOfTop(opening, edit))
            return RaiseTop(opening, size - opening.FHeight);
        InHolderOf(*opening.FParinteFereastraUsa, [&](auto& holder) {
            isWidth ? SetWidthOchiSel(holder, size) : SetHeightOchiSel(holder, size);
        });
        return true;
    };
    if (ChangeOrUndo(state, RealInTextCuPunct(size), resize))
        RefreshHost(state);
}

void EditCotaBandouSelKeyDown(TFereastraUsa& window, TCotaBandouSelectat kind, double value) {
    const TVariabile_DefOchiuri& state = window.FOVEng.VarDefO();
    // No window in answer means that the value was refused: the step is taken back.
    if (ChangeOrUndo(state, RealInTextCuPunct(value), [&] {
            return ModificaValoareBandouSelNereg(window, float(value), kind) != nullptr;
        }))
        CallHook(state.DesenPaintBoxRefresh);
}

/// How far along its side's rebate a handle at this Y has to go in order to rise by so much.
double WayAlongSide(const TLatura& side, double handleY, double rise) {
    // On a slanting side the way is longer than the rise: with a length of 1000 over a height of
    // 800, rising by 80 takes 100. A level side can't raise the handle at all.
    if (side.EsteDreapta())
        return side.LengthY() > 0 ? rise * side.Length() / side.LengthY() : 0;
    // On an arc the way is the radius times the change of angle. With radius 1000 and a handle
    // level with the centre, rising by 500 gives asin(0.5), so about 524. The clamp keeps asin
    // defined when the typed height lies beyond the circle.
    const double radius = side.RazaCercC(cpBuza);
    const auto angleAt = [&](double y) {
        return std::asin(std::clamp((side.PCentruCerc().Y - y) / radius, -1.0, 1.0));
    };
    return radius * (angleAt(handleY - rise) - angleAt(handleY));
}

double HandleHeightAtRebate(const TRama& sash, const TEditCota& edit, int value) {
    const TLatura* side = sash.FormaNereg() ? sash.FormaNereg()->FLaturaManerCcv : nullptr;
    // Along an upright straight side, height and way are the same, and the typed value less its
    // surplus will do. Elsewhere the present height along the rebate is corrected by the way that
    // belongs to the typed change.
    if (!side || side->EsteDreaptaVerticala() || edit.YInitial == 0)
        return value - edit.CotaDiferenta;
    return InaltimeManer(sash, cmFaltCcv) +
           WayAlongSide(*side, edit.YInitial, value - edit.CotaInitiala);
}

void EditInaltimeManerKeyDown(TRama& sash, const TEditCota& edit, int value) {
    const TOVEngineBase& engine = sash.FOVEng;
    ChangeOrUndo(engine.VarDefO(), engine.RS().vtafManer + '=' + QString::number(value), [&] {
        SeteazaInaltimeManerInSet(sash, ClampedInt(HandleHeightAtRebate(sash, edit, value)));
        return true;
    });
    CallHook(engine.VarDefO().DesenPaintBoxRefresh);
}

/// Of the opening whose glazing bars are being edited.
template <class TChange>
void ChangeGlazingBars(const TFereastraUsa& window, const TEditCota& edit, TChange change) {
    // Without such an opening, or without bars in it, only the drawing is refreshed.
    if (const TOchi* opening = window.OchiDupaNr(edit.NrOchi); opening && opening->FSprosuri)
        change(*opening->FSprosuri);
    CallHook(window.FOVEng.VarDefO().DesenPaintBoxRefresh);
}

} // namespace

void ApplyEdit(TFereastraUsa& window, TEditCota edit, double value) {
    // A NaN would also slip through the std::max in EditSizeOchiSel, since comparing with it is
    // false.
    if (!std::isfinite(value))
        return;
    TOchi* opening = window.OchiDupaNr(edit.NrOchi);
    switch (edit.Kind) {
    case TEditKind::TotalWidth:
    case TEditKind::TotalHeight:
        EditTotalSize(window, edit.Kind == TEditKind::TotalWidth, value);
        break;
    case TEditKind::WidthOchiSel:
    case TEditKind::HeightOchiSel:
        if (opening)
            EditSizeOchiSel(*opening, edit, value);
        break;
    case TEditKind::CotaBandouSel:
        if (opening)
            EditCotaBandouSelKeyDown(window, edit.CotaBandouSel, value);
        break;
    // Only an opening within a sash has a handle to move.
    case TEditKind::CotaManer:
        if (opening && opening->FParinteRama)
            EditInaltimeManerKeyDown(*opening->FParinteRama, edit, ClampedInt(value));
        break;
    case TEditKind::Profil: // is clicked, not typed
        break;
    // Every kind not named above is taken for one of a glazing bar, so a new kind needs a case of
    // its own.
    default:
        ChangeGlazingBars(window, edit,
                          [&](TSprosuri& bars) { EditCotaKeyDown(bars, edit, ClampedInt(value)); });
    }
}

void EditMargButtonClick(TFereastraUsa& window, TEditCota edit) {
    // Any kind but SprosMarg1 stands for the second end.
    ChangeGlazingBars(window, edit, [&](TSprosuri& bars) {
        ShortenToNextBar(bars, edit.Kind == TEditKind::SprosMarg1);
    });
}
