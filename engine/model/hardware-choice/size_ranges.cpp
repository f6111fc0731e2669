#include "engine/model/hardware-choice/size_ranges.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/model/hardware-choice/catalogue_set.h"
#include "engine/model/hardware-choice/sash_to_equip.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

#include <QPoint>

namespace {

bool IsWithin(int size, int min, int max) {
    return size >= min && size <= max;
}

/// What is too large ends one below the limit.
int ShiftInto(int size, int min, int max) {
    return IsWithin(size, min, max) ? 0 : size >= max ? max - size - 1 : min - size;
}

void ForteazaDomeniuFalt(TSashToEquip& sash, const std::vector<const TCatalogueSetRow*>& ranges) {
    TDimFalt& own = sash.Sizes.Propriu;
    const QPoint size(std::max(own.Sus, own.Jos), std::max(own.St, own.Dr));
    const auto shift = [size](const TCatalogueSetRow* range) {
        return QPoint(ShiftInto(size.x(), range->MinX, range->MaxX), ShiftInto(size.y(), range->MinY, range->MaxY));
    };
    const auto distance = [&](const TCatalogueSetRow* range) {
        return ClampedInt(std::ceil(std::hypot(shift(range).x(), shift(range).y())));
    };
    const TCatalogueSetRow* nearest = *std::ranges::min_element(ranges, {}, distance);
    const QPoint forced = size + shift(nearest);

    TDimFalt& inactive = sash.Sizes.Inactiv;
    own = {forced.x(), forced.x(), forced.y(), forced.y()};
    inactive = {std::max(inactive.Sus, forced.x()), std::max(inactive.Jos, forced.x()), forced.y(), forced.y()};
    sash.SizesAreForced = true;
    sash.AdaugaMesaj(sash.WithWindow(FormatText(sash.RS.rsFeroneriaXInAfaraDomeniuluiForteazaX,
                                                {sash.FillNumber(), QString::number(distance(nearest))})) +
                     "\r\n" + sash.RS.rsFaltNou + QString(" = %1x%2").arg(forced.x()).arg(forced.y()));
}

QString OutOfRange(const TSashToEquip& sash) {
    return sash.WithWindow(FormatText(sash.RS.rsFeroneriaXInAfaraDomeniului, {sash.FillNumber()}));
}

} // namespace

bool FitsOverallRange(TSashToEquip& sash, TCatalogueSet& set) {
    TOchi& opening = sash.Opening;
    std::vector<const TCatalogueSetRow*> ranges;
    bool fits = false;
    opening.FFerAreManer = false;
    for (const TCatalogueSetRow& range : set.Ranges) {
        if (!range.Latura.isEmpty() ||
            !sash.Holds(range.Functii, opening, ppNu, [&] { return sash.ValuesFor(opening, ppNu); }))
            continue;
        ranges.push_back(&range);
        fits |= IsWithin(sash.Largest.FFB, range.MinX, range.MaxX) &&
                IsWithin(sash.Largest.FFH, range.MinY, range.MaxY);
        opening.FFerAreManer |= TCurrentRow(set.Row(range)).Text("Denumire").startsWith("HANDLE");
    }

    if (ranges.empty()) {
        sash.AdaugaMesaj(sash.WithWindow(FormatText(sash.RS.rsFeroneriaXNuAreDomeniu, {sash.FillNumber()})));
    } else if (!fits && opening.FOVEng.SetariOV().SetariDiverse_cbxFortareDomeniuFeronerie) {
        ForteazaDomeniuFalt(sash, ranges);
    } else if (!fits) {
        sash.AdaugaMesaj(OutOfRange(sash));
        return false;
    }
    return true;
}

bool FitsSideRanges(const TSashToEquip& sash, const TCatalogueSet& set) {
    const TDimFalt sizes = CalculeazaDimFalt(sash.Opening).Propriu;
    for (const TCatalogueSetRow& range : set.Ranges) {
        const TPozitieProfilSDSJ side = sash.SideOf(range.Latura, range.CanatInactiv);
        if (range.Latura.isEmpty() || !sash.Holds(range.Functii, sash.Opening, side, {}))
            continue;
        if (side == ppSt || side == ppDr ? IsWithin(sizes.Of(side), range.MinY, range.MaxY)
                                         : IsWithin(sizes.Of(side), range.MinX, range.MaxX))
            continue;
        sash.AdaugaMesaj(OutOfRange(sash) + "\r\n\r\n" + sash.RS.rsCcvNuPoateFiPusa + "!");
        return false;
    }
    return true;
}
