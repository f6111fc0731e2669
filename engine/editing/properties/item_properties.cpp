/*
 * Reads and writes the properties of a window or panel in an order. What both kinds have in common
 * is done once, and calls such as AplicaSerie and DropDefaultGlass are answered by the class for
 * each kind. Several writes build a new object in place of the bound one, so FObj is set again
 * after them, and a pointer kept from before may be stale. TProprietatiObiect chooses between the
 * two facades by the object's actual type.
 */
#include "engine/editing/properties/item_properties.h"

#include "engine/core/engine_base.h"
#include "engine/design/articles/panel_articles.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/parts/panel_selection.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/selection.h"
#include "engine/design/sizes/arches.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/editing/properties/mullion_properties.h"
#include "engine/model/order.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/size/common_arch.h"
#include "engine/operations/change/size/direct_edits.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

// Of both kinds

void TProprietatiPozitie::Bind(TObjComanda* item) {
    FObj = item;
    // Null unbinds. For an object, the catalogue is set to its series, so that the colour lists
    // match it.
    if (item)
        UseSeries(item->FSerieProfile);
}

TObjComanda* TProprietatiPozitie::SchimbaSerie(const TSerieSiSubSerie& target) {
    TOperatie operation(Obj());
    TObjComanda* changed = AplicaSerie(target, operation);
    // Null means that the series wasn't changed, and the old binding stays. Otherwise binding anew
    // also moves the catalogue to the new series.
    if (changed)
        Bind(changed);
    return changed;
}

void TProprietatiPozitie::SetCuloare(const TCuloareSimplu& value) {
    TComandaCFU& order = Bound(Obj().ParinteComanda());
    // Noted now, because the bound object is replaced on commit and can then be found only by its
    // position.
    const int position = Obj().FPozitie;
    TOperatie operation(Obj());
    std::unique_ptr<TObjComanda> changed =
        SchimbaCuloareObj(Obj(), value, opSchimbCul, &operation.FNod);
    // The recoloured object is still separate from the order here. Any message at all, even a
    // warning, discards it, and the order keeps the old one.
    if (!changed || operation.HasMessages())
        return;
    CommitColour(order, position, std::move(changed));
    FObj = order.ObjComandaDupaOricePozitie(position);
}

void TProprietatiPozitie::SetCuloareBaza(const QString& value) {
    // The other parts of the colour are kept, and only Baza is replaced.
    TCuloareSimplu colour = Culoare();
    colour.Baza = value;
    SetCuloare(colour);
}

QString TProprietatiPozitie::GrupaFeronerieImplicita() const {
    // The first window speaks for all of them; without windows the answer is empty.
    const TFereastraUsa* first = ItemAt(Windows(), 0);
    return first ? first->FGrupaFeronerieImplicita : QString();
}

void TProprietatiPozitie::SetGrupaFeronerieImplicita(const QString& value) {
    TOperatie operation(Obj());
    for (TFereastraUsa* window : Windows()) {
        // Compared before the call, since `window` may not outlive it. For a panel no window is
        // the bound object, and FObj stays.
        const bool isBound = window == FObj;
        TFereastraUsa& current = SchimbaGrupaFeronerie(*window, value, &operation.FNod);
        if (isBound)
            FObj = &current;
    }
}

void TProprietatiPozitie::SetDenTermopanImplicit(const QString& value) {
    const TOperatie operation(Obj());
    const std::optional<TTermopan> glass = GlassNamed(value);
    // A name that isn't in the catalogue, such as an empty one, takes the default glass away.
    if (!glass) {
        DropDefaultGlass();
        return;
    }
    QString example;
    // `example` is filled with a differing glass if there is one. Only then is the user asked, and
    // a no limits the change to the glass that is the default now.
    const bool isAllAlike = HasOnlyDefaultGlass(example);
    SchimbaTermopan(Obj(), *glass,
                    isAllAlike ? QString() : AskWhichGlass(example, DenTermopanImplicit()));
}

TRama* TProprietatiPozitie::RamaCuManer() const {
    // The first frame with a handle height above zero counts, so in an item with several handles
    // the others are neither read nor set by HManerCcv.
    for (const TFereastraUsa* window : Windows())
        for (TRama* frame : RameSort(*window))
            if (InaltimeManer(*frame, cmDeJos) > 0)
                return frame;
    return nullptr;
}

int TProprietatiPozitie::HManerCcv() const {
    const TRama* sash = RamaCuManer();
    // Zero stands for no handle, which RamaCuManer never takes for a height.
    return sash ? ClampedInt(InaltimeManer(*sash, cmDeJos)) : 0;
}

void TProprietatiPozitie::SetHManerCcv(int value) {
    if (TRama* sash = RamaCuManer())
        SeteazaInaltimeManerInSet(*sash, value, cmDeJos);
}

// Of a window

TObjComanda* TProprietatiFereastra::AplicaSerie(const TSerieSiSubSerie& target,
                                                TOperatie& operation) {
    return SchimbaSerieFerUsa(FerUsa(), target, operation.FNod, operation.FNodWarn);
}

bool TProprietatiFereastra::HasOnlyDefaultGlass(QString& exempluDiferit) const {
    return ToateOchiurileAuTermopanulFerestrei(FerUsa(), exempluDiferit);
}

void TProprietatiFereastra::DropDefaultGlass() {
    SchimbaSimpluTermopan(FerUsa(), {});
}

double TProprietatiFereastra::HBolta() const {
    const TLatura* side = LaturaSelectata(FerUsa());
    // Height and direction are joined in one signed number: 120 with direction -1 reads as -120.
    // SetHBolta takes it apart again.
    return side ? side->FDirBolta * side->FHBolta : 0;
}

void TProprietatiFereastra::SetHBolta(double value) {
    TFereastraUsa& window = FerUsa();
    if (const TComandaCFU* order = window.ParinteComanda(); order && order->FIsReadOnly) {
        FOVEng.ShowMessage(FOVEng.RS().rsFisierReadOnly);
        return;
    }
    const TLatura* side = LaturaSelectata(window);
    // With no side selected, or a selection other than the frame's own opening, the value bends
    // the selected mullion. Otherwise it is for a side of the outer frame.
    if (!side || window.OchiSelectat() != window.Toc()->Ochi()) {
        if (TFereastraUsa* rebuilt = BendSelectedMullion(window, value))
            FObj = rebuilt;
    } else if (window.FOchiuri.size() == 1 || RO_ProfilPrag(side->FProfil.TipProfil)) {
        SetBoltaLaturaSelectata(window, value); // which a threshold refuses
    } else {
        // With several openings the whole outline is rebuilt. The sign gives the direction: -50
        // becomes height 50 and direction -1, and 0 gives 0 for both.
        RebuildWithSide({side->P1(), side->P2(), std::abs(value), (value > 0) - (value < 0)});
    }
}

void TProprietatiFereastra::MovePoint(const TPointD& to) {
    TFereastraUsa& window = FerUsa();
    const TLatura* side = LaturaSelectata(window);
    if (!side)
        return;
    // With several openings the window is rebuilt around the new outline: the side's first point
    // moves, while its second point and its arch stay. A single opening has its X and Y set
    // directly.
    if (window.FOchiuri.size() > 1) {
        RebuildWithSide({to, side->P2(), side->FHBolta, side->FDirBolta});
        return;
    }
    SetXPunctLaturaSelectata(window, to.X);
    SetYPunctLaturaSelectata(window, to.Y);
}

void TProprietatiFereastra::MovePointBy(const TPointD& step) {
    // The step is counted from the first point of the selected side, the one that MovePoint moves.
    if (const TLatura* side = LaturaSelectata(FerUsa()))
        MovePoint(side->P1() + step);
}

void TProprietatiFereastra::RebuildWithSide(const TNewSide& selected) {
    // Owns the outline until the rebuilding is over, which is given only a bare pointer to it.
    const std::unique_ptr<TFormaNereg> outline = FormaNeregNoua(*FerUsa().FormaNereg(), selected);
    if (TFereastraUsa* rebuilt = ModificaFormaNeregDirect(FerUsa(), {.FormaModif = outline.get()}))
        FObj = rebuilt;
}

// Of a panel

TObjComanda* TProprietatiPanou::AplicaSerie(const TSerieSiSubSerie& target, TOperatie& operation) {
    // A panel is changed in place, so success answers the same object that was bound.
    return SchimbaSeriePanou(Panou(), target, operation.FNod, operation.FNodWarn) ? FObj : nullptr;
}

bool TProprietatiPanou::HasOnlyDefaultGlass(QString& exempluDiferit) const {
    return ToateFerestreleAuTermopanulPanoului(Panou(), exempluDiferit);
}

void TProprietatiPanou::SetHBolta(double value) {
    // All windows of the panel are selected first, so that the arch is set across the whole of it.
    SelecteazaToateFerUsi(Panou());
    SeteazaHBolta(Panou(), value);
}

// Of either

void TProprietatiObiect::SetObj(TObjComanda* item) {
    // Cleared first: if the object is null or of neither kind, Bound raises, and no facade is left
    // in use from before.
    FPropObj = nullptr;
    if (auto* panel = dynamic_cast<TPanou*>(item)) {
        FPropPanou.SetPanou(panel);
        FPropObj = &FPropPanou;
    } else {
        FPropFer.SetFerUsa(&Bound(dynamic_cast<TFereastraUsa*>(item)));
        FPropObj = &FPropFer;
    }
}
