/*
 * Decides whether a sash's rebate lies within the sizes that a catalogue set allows, and tells the
 * user when it doesn't. Rows without a side give ranges for the whole sash, and one that holds the
 * sash is enough. If none does, the sash is refused or, where the setting allows it, its sizes are
 * overwritten with the nearest that fit. Rows with a side are conditions that must hold together,
 * and they are measured on the opening itself, so forced sizes don't count there. SashOfSet
 * repeats the forcing without a message.
 */
#include "engine/design/hardware-choice/size_ranges.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-choice/catalogue_set.h"
#include "engine/design/hardware-choice/sash_to_equip.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/model/model_state.h"
#include "engine/model/window.h"
#include "engine/vocabulary/hardware_types.h"
#include "foundation/numbers/intervals.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

#include <QPoint>

namespace {

bool IsWithin(int size, int min, int max) {
    return size >= min && size <= max;
}

/// What is too large ends one below the limit.
int ShiftInto(int size, int min, int max) {
    // With limits 0 and 1400, a size of 1401 gives -2 and so ends at 1399, whereas one that is too
    // small is raised to exactly min.
    return IsWithin(size, min, max) ? 0 : size >= max ? max - size - 1 : min - size;
}

/// Those of the whole sash that its conditions leave.
std::vector<const TCatalogueSetRow*> OverallRanges(const TSashToEquip& sash,
                                                   const TCatalogueSet& set) {
    // The pointers lead into set.Ranges, so the answer may be used only while the set lives and
    // its ranges stay as they are.
    std::vector<const TCatalogueSetRow*> ranges;
    for (const TCatalogueSetRow& range : set.Ranges)
        if (range.Latura.isEmpty() && sash.Holds(range.Functii, sash.Opening, ppNu, [&] {
                return sash.ValuesFor(sash.Opening, ppNu);
            }))
            ranges.push_back(&range);
    return ranges;
}

bool IsInOneOf(const std::vector<const TCatalogueSetRow*>& ranges, const TSashToEquip& sash) {
    // Width and height must fit the same range; a width from one row and a height from another
    // don't add up to a fit. An empty list answers false.
    return std::ranges::any_of(ranges, [&](const TCatalogueSetRow* range) {
        return IsWithin(sash.Largest.FFB, range->MinX, range->MaxX) &&
               IsWithin(sash.Largest.FFH, range->MinY, range->MaxY);
    });
}

/// Answers how far the nearest one was.
int ForteazaDomeniuFalt(TSashToEquip& sash, const std::vector<const TCatalogueSetRow*>& ranges) {
    TDimFalt& own = sash.Sizes.Propriu;
    // Copied before own is overwritten below. On a shaped sash the longer of two opposite sides
    // counts.
    const QPoint size(std::max(own.Sus, own.Jos), std::max(own.St, own.Dr));
    const auto shift = [size](const TCatalogueSetRow* range) {
        return QPoint(ShiftInto(size.x(), range->MinX, range->MaxX),
                      ShiftInto(size.y(), range->MinY, range->MaxY));
    };
    const auto distance = [&](const TCatalogueSetRow* range) {
        // The straight-line distance, rounded up: shifts of -2 and 0 give 2, shifts of -2 and -2
        // give 3.
        return ClampedInt(std::ceil(std::hypot(shift(range).x(), shift(range).y())));
    };
    // The list must not be empty, as the result is dereferenced at once; both callers see to that.
    // Among equal distances the first row wins.
    const TCatalogueSetRow* nearest = *std::ranges::min_element(ranges, {}, distance);
    const QPoint forced = size + shift(nearest);

    TDimFalt& inactive = sash.Sizes.Inactiv;
    // From here on the sash counts as a rectangle, even if it is sloped. Largest is not touched,
    // so IsInOneOf still judges by the sizes from before.
    own = {forced.x(), forced.x(), forced.y(), forced.y()};
    // Top and bottom are at most raised to the forced width, but left and right take the forced
    // height even when they were longer.
    inactive = {std::max(inactive.Sus, forced.x()), std::max(inactive.Jos, forced.x()), forced.y(),
                forced.y()};
    // Keeps TellOfMissingEspagnolette silent, since the user learns of the forced sizes anyway.
    sash.SizesAreForced = true;
    // Still measured from the old sizes, because the lambdas hold the copy and not own.
    return distance(nearest);
}

QString OutOfRange(const TSashToEquip& sash) {
    return sash.WithWindow(FormatText(sash.RS.rsFeroneriaXInAfaraDomeniului, {sash.FillNumber()}));
}

/// Whether the row names an espagnolette or lock for a rectangular sash as large as this one.
bool IsEspagnoletteForWholeSash(const TSashToEquip& sash, TCatalogueSet& set,
                                const TCatalogueSetRow& row) {
    const TDataSet* article = set.Article(row.Cod);
    if (!article || row.CanatInactiv ||
        !TipArticol_RO_CremonSauBroasca(TCurrentRow(*article).Text("TipArticol")) ||
        !ValoriInIntervale(sash.Largest.FFB, row.MinX, row.MaxX, sash.Largest.FFH, row.MinY,
                           row.MaxY))
        return false;
    const QString colour = TCurrentRow(*article).Text("Culoare");
    const TPozitieProfilSDSJ side =
        sash.SideOf(OwnOrArticles(set.Row(row), *article, "Latura"), false);
    // The conditions of the article and those of the row are joined into one text, so both have to
    // hold for this side and colour.
    return CuloareFeronerieOK(sash.Opening, colour) &&
           sash.Holds(FunctiiArticoleFero(*article) + "\r\n" + row.Functii, sash.Opening, side,
                      [&] {
                          TScriptValues values = sash.ValuesFor(sash.Opening, side);
                          sash.TellArticle(values, {false, side}, colour);
                          return values;
                      });
}

} // namespace

bool FitsOverallRange(TSashToEquip& sash, TCatalogueSet& set) {
    TOchi& opening = sash.Opening;
    const std::vector<const TCatalogueSetRow*> ranges = OverallRanges(sash, set);
    // Set before the sizes are looked at, so it is up to date even when the sash is refused.
    // Without ranges it becomes false.
    opening.FFerAreManer = std::ranges::any_of(ranges, [&](const TCatalogueSetRow* range) {
        return TCurrentRow(set.Row(*range)).Text("Denumire").startsWith("HANDLE");
    });
    // A set that has no range for the whole sash is reported, but the sash is still accepted.
    if (ranges.empty()) {
        sash.AdaugaMesaj(
            sash.WithWindow(FormatText(sash.RS.rsFeroneriaXNuAreDomeniu, {sash.FillNumber()})));
    } else if (IsInOneOf(ranges, sash)) {
        return true;
    } else if (opening.FOVEng.SetariOV().SetariDiverse_cbxFortareDomeniuFeronerie) {
        // This has to run before the message is put together, which reads the new width and height
        // from sash.Sizes.
        const int distance = ForteazaDomeniuFalt(sash, ranges);
        const TDimFalt& forced = sash.Sizes.Propriu;
        sash.AdaugaMesaj(
            sash.WithWindow(FormatText(sash.RS.rsFeroneriaXInAfaraDomeniuluiForteazaX,
                                       {sash.FillNumber(), QString::number(distance)})) +
            "\r\n" + sash.RS.rsFaltNou + QString(" = %1x%2").arg(forced.Jos).arg(forced.St));
    } else {
        sash.AdaugaMesaj(OutOfRange(sash));
        return false;
    }
    return true;
}

void TellOfMissingEspagnolette(const TSashToEquip& sash, TCatalogueSet& set) {
    // FActiv is asked first, because the search after it dereferences FRama. A set with no
    // espagnolette or lock for a sash of this size gives no message.
    if (sash.Opening.FActiv && !sash.SizesAreForced &&
        !LocateCremonSauBroasca(*sash.Opening.FRama) &&
        std::ranges::any_of(set.Articles, [&](const TCatalogueSetRow& row) {
            return IsEspagnoletteForWholeSash(sash, set, row);
        }))
        sash.AdaugaMesaj(OutOfRange(sash));
}

TSashToEquip SashOfSet(TOchi& opening) {
    TSashToEquip sash(opening, {});
    TOVEngineBase& engine = opening.FOVEng;
    TBazaDateCDS& series = *engine.VarDefO().FTab;
    // If the series can't be set, the sash goes back with its true sizes.
    if (engine.SetariOV().SetariDiverse_cbxFortareDomeniuFeronerie &&
        series.SeteazaSerie(opening.FParinteFereastraUsa->FSerieProfile, {tabFeronerie})) {
        const TCatalogueSet set(series, engine.TabConsDeb(), opening.FFeronerie);
        if (const auto ranges = OverallRanges(sash, set);
            !ranges.empty() && !IsInOneOf(ranges, sash))
            ForteazaDomeniuFalt(sash, ranges);
    }
    return sash;
}

bool FitsSideRanges(const TSashToEquip& sash, const TCatalogueSet& set) {
    // Calculated anew from the opening, because sash.Sizes may hold forced values by now.
    const TDimFalt sizes = CalculeazaDimFalt(sash.Opening).Propriu;
    for (const TCatalogueSetRow& range : set.Ranges) {
        const TPozitieProfilSDSJ side = sash.SideOf(range.Latura, range.CanatInactiv);
        if (range.Latura.isEmpty() || !sash.Holds(range.Functii, sash.Opening, side, {}))
            continue;
        // Left and right are measured as heights and so use the Y limits; for the other sides the
        // X limits count.
        if (side == ppSt || side == ppDr ? IsWithin(sizes.Of(side), range.MinY, range.MaxY)
                                         : IsWithin(sizes.Of(side), range.MinX, range.MaxX))
            continue;
        // The first side that doesn't fit ends the check, so the user gets one message even if
        // several are out of range.
        sash.AdaugaMesaj(OutOfRange(sash) + "\r\n\r\n" + sash.RS.rsCcvNuPoateFiPusa + "!");
        return false;
    }
    return true;
}
