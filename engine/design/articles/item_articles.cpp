/*
 * Builds the texts that describe the articles of an item, be it a single window or a panel. Most
 * functions pass a list function for one window to a shared helper, which asks AsPanel what the
 * item is. A window's list becomes text directly; the lists of a panel's windows are first merged
 * in a TDistinctTexts. The helpers differ in how they join the result: with commas, as trimmed or
 * untrimmed lines, or with an end on each line. Steel, frame names with their sides, handle
 * heights and window types need more than one plain list and have loops of their own.
 */
#include "engine/design/articles/item_articles.h"

#include "engine/design/articles/window_articles.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/names/distinct_texts.h"
#include "engine/model/panel.h"
#include "foundation/numbers/rounding.h"

#include <set>

namespace {

using TListOfWindow = TStringList (*)(const TFereastraUsa&);

TDistinctTexts Merged(const TPanou& panel, TListOfWindow listOf) {
    return TDistinctTexts::Of(panel.FerestreUsi(), listOf);
}

// If one window of a panel uses "A" and "B" and the next "B" and "C", the panel gives A, B and C.
QString ArticleCodes(const TObjComanda& item, TListOfWindow listOf) {
    if (const TPanou* panel = AsPanel(item))
        return Merged(*panel, listOf).BetweenCommas();
    // AsWindow is reached after AsPanel has answered null, so the item must be a window here. The
    // other helpers rely on the same order.
    return ListaInTextVirgulaSiElibereaza(listOf(AsWindow(item)));
}

QString ArticleNames(const TObjComanda& item, TListOfWindow listOf) {
    if (const TPanou* panel = AsPanel(item))
        return Merged(*panel, listOf).TrimmedLines();
    return ListaInTextFaraSfarsit(listOf(AsWindow(item)));
}

/// The same, but a panel's aren't trimmed.
QString UntrimmedNames(const TObjComanda& item, TListOfWindow listOf) {
    const TPanou* panel = AsPanel(item);
    // ArticleNames gets here with an item that is no panel, so it takes its branch for a window.
    return panel ? Merged(*panel, listOf).Lines() : ArticleNames(item, listOf);
}

/// Each line has its end.
QString NamesWithLineEnds(const TObjComanda& item, TListOfWindow listOf) {
    const TPanou* panel = AsPanel(item);
    return (panel ? Merged(*panel, listOf).List() : listOf(AsWindow(item))).Text();
}

// In a panel, codes and names are merged and sorted apart from each other, so the first code
// needn't belong to the first name. Steel "A" named "Zinc" and "B" named "Plain" gives the codes
// A, B but the names Plain, Zinc.
TCodDenOtel SteelOf(const TObjComanda& item, TListeOtel (*steelOf)(const TFereastraUsa&)) {
    const TPanou* panel = AsPanel(item);
    if (!panel)
        return steelOf(AsWindow(item)).Texts();
    TDistinctTexts codes;
    TDistinctTexts names;
    for (const TFereastraUsa* window : panel->FerestreUsi()) {
        const TListeOtel steel = steelOf(*window);
        codes.Add(steel.Cod);
        names.Add(steel.Den);
    }
    return {codes.Sorted().BetweenCommas(), names.Sorted().TrimmedLines()};
}

// The list function has a further parameter for the sides. A function pointer carries no default
// arguments, so this wrapper gives it the type that the helpers take.
TStringList NamesOfFrame(const TFereastraUsa& window) {
    return CreazaLista_DenumireToc(window);
}

const TProfil& LeftBarOfFrame(const TObjComanda& item) {
    const TPanou* panel = AsPanel(item);
    // A panel answers through its first window. A panel without windows, or a window without a
    // frame, gives the empty profile.
    const TFereastraUsa* window = panel ? panel->FereastraUsa(0) : &AsWindow(item);
    return window && window->FToc ? window->FToc->ProfilSt() : ProfilGol();
}

} // namespace

// Frame and sashes

QString CodToc(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodToc);
}

QString DenumireToc(const TObjComanda& item) {
    return ArticleNames(item, NamesOfFrame);
}

QString DenumireTocCuPozitii(const TObjComanda& item) {
    const TPanou* panel = AsPanel(item);
    // The sides at an index belong to the name at the same index. The merged names therefore stay
    // unsorted, since sorting them alone would break the pairs.
    std::vector<TSetPozitieProfilSDSJ> sides;
    if (!panel) {
        const TStringList names = CreazaLista_DenumireToc(AsWindow(item), &sides);
        return DenumiriTocCuPozitii(item.FOVEng, names, sides);
    }
    TDistinctTexts names;
    for (const TFereastraUsa* window : panel->FerestreUsi()) {
        std::vector<TSetPozitieProfilSDSJ> ownSides;
        const TStringList own = CreazaLista_DenumireToc(*window, &ownSides);
        names.Add(own);
        // New names come at the end, so growing the sides keeps the earlier pairs. If the first
        // window has "F" at the left, and the second "G" at the top and "F" at the right, the
        // names are F, G; the sides grow from 1 to 2, F has left and right, and G has top.
        sides.resize(size_t(names.List().Count()));
        // The names were added above because IndexOf needs them in the merged list. The smaller
        // count guards against a window that gives fewer sides than names.
        for (int i = 0; i < std::min(own.Count(), int(ownSides.size())); ++i)
            sides[names.List().IndexOf(own[i])] |= ownSides[i];
    }
    return DenumiriTocCuPozitii(item.FOVEng, names.List(), sides);
}

TCodDenOtel CodDenOtelToc(const TObjComanda& item) {
    return SteelOf(item, CreazaLista_CodDenOtelToc);
}

QString CodCulAplIntToc(const TObjComanda& item) {
    return LeftBarOfFrame(item).CulAplInt.CodCuloare;
}

QString CodCulAplExtToc(const TObjComanda& item) {
    return LeftBarOfFrame(item).CulAplExt.CodCuloare;
}

QString CodPrag(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodPrag);
}

QString DenumirePrag(const TObjComanda& item) {
    return ArticleNames(item, CreazaLista_DenumirePrag);
}

QString CodCercevea(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodCercevea);
}

QString DenumireCercevea(const TObjComanda& item) {
    return ArticleNames(item, CreazaLista_DenumireCercevea);
}

TCodDenOtel CodDenOtelCercevea(const TObjComanda& item) {
    return SteelOf(item, CreazaLista_CodDenOtelCercevea);
}

QString CodLacrimar(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodLacrimar);
}

QString DenumireLacrimar(const TObjComanda& item) {
    return ArticleNames(item, CreazaLista_DenumireLacrimar);
}

// Mullions and glazing bars

QString CodBandou(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodBandou);
}

QString DenumireBandou(const TObjComanda& item) {
    return ArticleNames(item, CreazaLista_DenumireBandou);
}

TCodDenOtel CodDenOtelBandou(const TObjComanda& item) {
    return SteelOf(item, CreazaLista_CodDenOtelBandou);
}

QString CodStulp(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodStulp);
}

QString DenumireStulp(const TObjComanda& item) {
    return ArticleNames(item, CreazaLista_DenumireStulp);
}

QString CodSpros(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodSpros);
}

QString DenumireSpros(const TObjComanda& item) {
    return UntrimmedNames(item, CreazaLista_DenumireSpros);
}

QString CuloareSpros(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CuloareSpros);
}

// Glass, and what holds it

QString ListaCodTermopanVirgula(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_ListaCodTermopan);
}

QString ListaDenTermopan(const TObjComanda& item) {
    return ArticleNames(item, CreazaLista_ListaDenTermopan);
}

QString CodBaghetaDinConsum(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodBaghetaDinConsum);
}

QString DenBaghetaDinConsum(const TObjComanda& item) {
    return NamesWithLineEnds(item, CreazaLista_DenBaghetaDinConsum);
}

QString CodPrSupBaghetaDinConsum(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodPrSupBaghetaDinConsum);
}

QString DenPrSupBaghetaDinConsum(const TObjComanda& item) {
    return NamesWithLineEnds(item, CreazaLista_DenPrSupBaghetaDinConsum);
}

QString CodGarnituraGeamDinConsum(const TObjComanda& item) {
    return ArticleCodes(item, CreazaLista_CodGarnituraGeamDinConsum);
}

// Hardware

QString DenumireManer(const TObjComanda& item) {
    return UntrimmedNames(item, CreazaLista_DenumireManer);
}

QString ArticoleFeronerieAfisatePeOferta(const TObjComanda& item) {
    // A panel's articles are sorted, while a single window keeps the order of its own list.
    if (const TPanou* panel = AsPanel(item))
        return Merged(*panel, CreazaLista_ArticoleFeronerieAfisatePeOferta).Sorted().Lines();
    return ListaInTextFaraSfarsit(CreazaLista_ArticoleFeronerieAfisatePeOferta(AsWindow(item)));
}

QString CoteManerDeJos(const TObjComanda& item) {
    QStringList heights;
    // Unlike the merged lists, equal heights stay: two sashes at 550 give "550 / 550".
    for (const TFereastraUsa* window : WindowsOfItem(item)) {
        for (const TRama* sash : window->Cercevele()) {
            const double alongRebate =
                sash->FParinteOchi->FActiv ? InaltimeManer(*sash, cmFaltCcv) : 0;
            // A handle on a level side lies at the height of that side, so the distance along the
            // rebate mustn't be added. It still has to be above 0 for the sash to be listed.
            const double aboveRebate = HandleIsOnLevelSide(*sash) ? 0 : alongRebate;
            if (alongRebate > 0)
                heights.append(QString::number(RotunjesteLaIntreg(
                    window->FHeight - (YFaltJosPropriuLatManer(*sash) - aboveRebate))));
        }
    }
    return heights.join(" / ");
}

QString TipFereastra(const TObjComanda& item) {
    const TPanou* panel = AsPanel(item);
    if (!panel)
        return AsWindow(item).FTipFereastra;
    // The set sorts the types and drops repeats, but keeps "Door" and "door" as two.
    std::set<QString> types;
    for (const TFereastraUsa* window : panel->FerestreUsi())
        types.insert(window->FTipFereastra);
    // An empty type sorts first and would leave a line break at the start, which trimming removes.
    return QStringList(types.begin(), types.end()).join("\r\n").trimmed();
}
