/*
 * Finds the handle height for a sash and the rebate height that leads to a fitting espagnolette.
 * ChooseHandleHeight tries the height that is asked for now, then the one in the present set, and
 * may keep the latter by a setting; HandleHalfWayUp tries the middle of the handle's side. Both
 * search through CautaCremonDupaInaltimeManer, which goes over the set's articles and keeps the
 * best fit so far. NecesarPrelungiri supplies the missing lengths by which that search rejects or
 * compares them.
 */
#include "engine/design/hardware-choice/espagnolette.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-choice/catalogue_set.h"
#include "engine/design/hardware-choice/sash_to_equip.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/model/window.h"
#include "engine/vocabulary/sides.h"
#include "foundation/numbers/intervals.h"

namespace {

/// How well an espagnolette suits a handle height.
struct TEspagnoletteFit {
    // The largest possible values let the first candidate that passes the tests win over the empty
    // start.
    int Distance = std::numeric_limits<int>::max(); ///< from the height that it is made for
    int Need = std::numeric_limits<int>::max();     ///< of extensions; negative when it is too long
    int RebateHeight = 0;
};

/// Looks for the espagnolette that suits one handle height best.
class TEspagnoletteSearch {
public:
    TEspagnoletteSearch(TSashToEquip& sash, TCatalogueSet& set, int height)
        : FSash(sash), FSet(set), FHeight(height), FLength(sash.HandleSideLength()) {}

    /// 0 when none suits.
    int RebateHeight() {
        for (const TCatalogueSetRow& row : FSet.Articles)
            if (const TDataSet* article = FSet.Article(row.Cod))
                Consider(row, *article);
        return FBest.RebateHeight;
    }

private:
    void Consider(const TCatalogueSetRow& row, const TDataSet& article) {
        const TDataSet& columns = FSet.Row(row);
        const TPozitieProfilSDSJ side =
            FSash.SideOf(OwnOrArticles(columns, article, "Latura"), false);
        // Mechanisms of inactive leaves don't count here, hence the false. The conditions come
        // last, so they are evaluated only for articles that already pass on handle and width.
        if (!FSash.ArticolDepindeDeInaltimeManer(FHeight, TCurrentRow(article).Text("TipArticol"),
                                                 false, side) ||
            !ValoareInInterval(FSash.Sizes.Propriu.Jos, row.MinX, row.MaxX) ||
            !Applies(row, article, side))
            return;
        const TExtensionNeeds needs = NecesarPrelungiri(article, row, {side, FLength, FHeight});
        // The worse end decides. A positive number is still missing with the mechanism at its
        // longest, so extensions have to cover it.
        const int need = std::max(needs.Top.Least, needs.Bottom.Least);
        const bool canBeExtended = TCurrentRow(columns).IsMarked("PrelungiriCremon") &&
                                   TCurrentRow(columns).Whole("MaxPrelungire") >= need;
        // With a fixed handle the row's own range must hold the side, or extensions must bridge
        // the rest. For a side of 2300 and a row from 1801 to 2200, the answer is 1802, a height
        // inside the row's range, because 2300 itself wouldn't find the row again.
        if (int own = 0; AreInaltimeManerFixa(article, own)) {
            if (FLength >= row.MinY && (FLength <= row.MaxY || canBeExtended) &&
                row.MaxY >= FHeight)
                ConsiderFixed(
                    {std::abs(FHeight - own), need, FLength > row.MaxY ? row.MinY + 1 : FLength});
        } else if (need <= 0 || canBeExtended) {
            const TField& shortest = article.FieldByName("MinFalt");
            ConsiderMovable(row, shortest.IsNull() ? row.MinY : shortest.AsInteger(), need);
        }
    }

    bool Applies(const TCatalogueSetRow& row, const TDataSet& article,
                 TPozitieProfilSDSJ side) const {
        // The conditions of the article and of the row are judged as one text. If both are empty,
        // the line break between them is trimmed away and the article applies.
        return FSash.Holds(FunctiiArticoleFero(article) + "\r\n" + row.Functii, FSash.Opening, side,
                           [&] {
                               // Left and right both get the length of the handle's side, and up
                               // gets that of down, so a condition may name either one.
                               TScriptValues values = FSash.ValuesFor(FSash.Opening, ppNu);
                               values.PrPosition = int(side);
                               values.Left = values.Right = FLength;
                               values.Up = values.Down;
                               values.ArticleColor = TCurrentRow(article).Text("Culoare");
                               return values;
                           });
    }

    /// Of two that are as near: the one with fewer extensions, or with less to cut off.
    void ConsiderFixed(const TEspagnoletteFit& fit) {
        // If the best so far needs 200, a need of 150 is better. If it has -100, 0 is better but
        // 50 isn't, as that would call for an extension.
        const bool wastesLess =
            FBest.Need >= 1 ? fit.Need < FBest.Need : fit.Need < 1 && fit.Need > FBest.Need;
        if (fit.Distance < FBest.Distance || (fit.Distance == FBest.Distance && wastesLess))
            FBest = fit;
    }

    /// Its handle is in its middle, so the nearer corner limits its length.
    void ConsiderMovable(const TCatalogueSetRow& row, int shortest, int need) {
        // On a side of 1400 with the handle at 500, the nearer corner leaves room for 2 * 500 =
        // 1000. A row whose MinY is 900 then has a distance of 500 - 450 = 50.
        const int toCorner = std::min(FHeight, FLength - FHeight);
        const int room = 2 * toCorner;
        const int distance = std::abs(toCorner - row.MinY / 2);
        // A candidate replaces the best one when it is nearer or when it needs less; it doesn't
        // have to be both.
        if (room < shortest || (distance >= FBest.Distance && need >= FBest.Need))
            return;
        // Prefers the side's real length, then the room around the handle, and last the row's
        // lower limit. With a row from 900 to 1200, the side of 1400 falls outside and the room of
        // 1000 is taken.
        FBest = {distance, need,
                 ValoareInInterval(FLength, row.MinY, row.MaxY) ? FLength
                 : room >= row.MinY && room <= row.MaxY         ? room
                                                                : row.MinY};
    }

    TSashToEquip& FSash;
    TCatalogueSet& FSet;
    const int FHeight;
    const int FLength;
    TEspagnoletteFit FBest;
};

/// No height when no espagnolette suits this one.
THandleChoice CautaCremonDupaInaltimeManer(TSashToEquip& sash, TCatalogueSet& set, int height) {
    const int rebateHeight = height > 0 ? TEspagnoletteSearch(sash, set, height).RebateHeight() : 0;
    return {rebateHeight > 0 ? height : 0, rebateHeight};
}

} // namespace

THandleChoice ChooseHandleHeight(TSashToEquip& sash, TCatalogueSet& set, int cotaManer) {
    TOchi& opening = sash.Opening;
    TDetaliiCremon present;
    const int presentHeight = InaltimeManerDinSet(*opening.FRama, &present);
    const bool wasAskedFor = present.InaltimeManerCeruta >= 1;
    int fixedHeight = 0;
    const bool isFixed =
        presentHeight >= 1 && AreInaltimeManerFixa(opening.FOVEng, present.Cod, fixedHeight);

    // Without a new height, a fixed espagnolette is looked up by its own height, provided that the
    // user had asked for one. Otherwise 0 skips the search.
    THandleChoice choice = CautaCremonDupaInaltimeManer(sash, set,
                                                        cotaManer >= 1           ? cotaManer
                                                        : isFixed && wasAskedFor ? fixedHeight
                                                                                 : 0);
    // A height that only came with a fixed espagnolette goes with it.
    const bool presentCounts = presentHeight >= 1 && (!isFixed || wasAskedFor || cotaManer >= 1);
    if (choice.Height == 0 && presentCounts) {
        choice = CautaCremonDupaInaltimeManer(sash, set, wasAskedFor ? presentHeight : 0);
        // Nothing in the set fits, but the setting can keep the present height; the rebate height
        // is then simply the sash's left side.
        if (choice.Height == 0 && opening.FOVEng.SetariOV().Read_PastrareCotaManer(
                                      opening.FParinteFereastraUsa->FSerieProfile))
            choice = {presentHeight, sash.Sizes.Propriu.St};
    }
    // The wish outlives a failed search: if 1050 is asked for, nothing is chosen and no height was
    // asked for before, Height is 0 and Required is 1050.
    choice.Required = choice.Height >= 1 ? choice.Height
                      : wasAskedFor      ? present.InaltimeManerCeruta
                                         : std::max(cotaManer, 0);
    choice.AskedBefore = wasAskedFor ? present.InaltimeManerCeruta : 0;
    return choice;
}

THandleChoice HandleHalfWayUp(TSashToEquip& sash, TCatalogueSet& set, const THandleChoice& before) {
    const TDimFalt sizes = CalculeazaDimFalt(sash.Opening).Propriu; // also where others are forced
    const bool isRight = PozitieLaturaManerDupaModDeschidere(sash.Opening.FModDeschidere) == ppDr;
    THandleChoice choice =
        CautaCremonDupaInaltimeManer(sash, set, (isRight ? sizes.Dr : sizes.St) / 2);
    // The middle is recorded as nobody's wish, so just the earlier request is carried over, or 0.
    choice.Required = choice.AskedBefore = before.AskedBefore;
    return choice;
}

TExtensionNeeds NecesarPrelungiri(const TDataSet& article, const TCatalogueSetRow& row,
                                  const TMechanismPlace& place) {
    const auto length = [&](const QString& column, int ofRow) {
        // The article's own length counts on the left and right sides only; elsewhere, or when it
        // is 0, the row's limit stands in.
        const int own =
            place.Side == ppSt || place.Side == ppDr ? TCurrentRow(article).Whole(column) : 0;
        return own != 0 ? own : ofRow;
    };
    const int shortest = length("MinFalt", row.MinY);
    const int longest = length("MaxFalt", row.MaxY);
    if (longest <= 0)
        return {};
    // A fixed handle can't shift the mechanism, so the whole shortage is put at the top and the
    // bottom stays 0.
    if (int own = 0; AreInaltimeManerFixa(article, own))
        return {{place.SideLength - longest, place.SideLength - shortest}, {}};
    // Half of the mechanism lies on either side of the handle. For a side of 1400, a handle at 500
    // and lengths from 900 to 1200, the top lacks 300 to 450 and the bottom -100 to 50.
    const int above = place.SideLength - place.HandleHeight;
    const int below = place.HandleHeight;
    return {{above - longest / 2, above - shortest / 2},
            {below - longest / 2, below - shortest / 2}};
}
