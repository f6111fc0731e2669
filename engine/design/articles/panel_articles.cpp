/*
 * Describes a panel by what its windows have. Gasket and drainage texts are merged through
 * OfWindows, so that a text shared by several windows appears once, while hardware codes and
 * options keep one answer for each window through OfEachWindow. Glass, series and profiles can't
 * be merged: one value is chosen, from a window or from the panel's own defaults. Hinges and
 * remarks are gathered window by window in loops of their own.
 */
#include "engine/design/articles/panel_articles.h"

#include "engine/core/engine_base.h"
#include "engine/design/features/window_features.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/names/distinct_texts.h"
#include "engine/model/additions.h"
#include "engine/vocabulary/short_names.h"

namespace {

// The callers pass functions as well as pointers to data members, hence the open type.
template <class Texts>
TDistinctTexts OfWindows(const TPanou& panel, Texts textsOf) {
    return TDistinctTexts::Of(panel.FerestreUsi(), textsOf);
}

/// What each window answers, in turn.
template <class Text>
QStringList OfEachWindow(const TPanou& panel, Text textOf) {
    // Repeats stay: two windows that both answer "A" give "A" twice.
    QStringList texts;
    for (const TFereastraUsa* window : panel.FerestreUsi())
        texts << std::invoke(textOf, *window);
    return texts;
}

QStringList WithoutEmptyTexts(QStringList texts) {
    // Without this, "A", an empty text and "B" would be joined as "A, , B". In Qt a null text
    // equals an empty one, so both kinds go.
    texts.removeAll(QString());
    return texts;
}

} // namespace

TStringList CreazaLista_CodPrSupPanou(const TPanou& panel) {
    TStringList codes = CreeazaListaDinText({});
    // Bars that weren't added are passed over, and a code that several sides share is listed once,
    // in the order of the bars.
    for (const TProfilSupLatura* bar : panel.PrSup().ProfileSupLaturi())
        if (bar->EstePrAdaus() && !codes.Contains(bar->FProfil.Cod))
            codes.Add(bar->FProfil.Cod);
    return codes;
}

// Glass, and what holds it

TTermopan Termopan(const TPanou& panel) {
    const auto hasDefault = [&](const TFereastraUsa& window) {
        return Termopan(window).Denumire == panel.FTermopanImplicit.Denumire;
    };
    // One window with the panel's default is enough for the default to stand. With the default
    // "X", windows with "Y" and "X" give X, while "Y" and "Z" give Y, the first window's. The test
    // for no windows must come before front() is called.
    if (panel.FerestreUsi().empty() || FirstThat(panel.FerestreUsi(), hasDefault))
        return panel.FTermopanImplicit;
    return Termopan(*panel.FerestreUsi().front());
}

bool ToateFerestreleAuTermopanulPanoului(const TPanou& panel, QString& exempluDiferit) {
    return AllAre(panel.FerestreUsi(), [&](const TFereastraUsa& window) {
        // A window whose default differs from the panel's is the example itself; otherwise its
        // openings are compared with the window's glass and may supply one. Read exempluDiferit
        // after the answer false.
        if (DenTermopanImplicit(window) == DenTermopanImplicit(panel))
            return ToateOchiurileAuTermopanulFerestrei(window, exempluDiferit);
        exempluDiferit = DenTermopanImplicit(window);
        return false;
    });
}

// Gaskets and drainage

QString DenTipSG_FerUsi(const TPanou& panel) {
    return OfWindows(panel, DenTipSG).TrimmedLines();
}

QString DenTipGarnituriBataie_FerUsi(const TPanou& panel) {
    return OfWindows(panel, &TFereastraUsa::FDenTipGarnituriBataie).TrimmedLines();
}

QString DenTipGarnituriBataieInt_FerUsi(const TPanou& panel) {
    return OfWindows(panel, &TFereastraUsa::FDenTipGarnituriBataieInt).TrimmedLines();
}

QString DenTipGarnituriBataieExt_FerUsi(const TPanou& panel) {
    return OfWindows(panel, &TFereastraUsa::FDenTipGarnituriBataieExt).TrimmedLines();
}

QString DenTipGarnituriBataieFlt_FerUsi(const TPanou& panel) {
    return OfWindows(panel, &TFereastraUsa::FDenTipGarnituriBataieFlt).TrimmedLines();
}

QString TipSGTocImplicita_FerUsi(const TPanou& panel) {
    return OfWindows(panel, &TFereastraUsa::FTipSGTocImplicita).TrimmedLines();
}

QString TipSGCcvImplicita_FerUsi(const TPanou& panel) {
    return OfWindows(panel, &TFereastraUsa::FTipSGCcvImplicita).TrimmedLines();
}

QString TipScurgere_FerUsi(const TPanou& panel) {
    return OfWindows(panel, &TFereastraUsa::FTipScurgere).TrimmedLines();
}

// Hardware

QString Fero_Desc(const TPanou& panel, bool traduse) {
    const auto codesOf = [&](const TFereastraUsa& window) { return Fero_Desc(window, traduse); };
    return WithoutEmptyTexts(OfEachWindow(panel, codesOf)).join(", ");
}

TListeBalamale CreazaLista_CodDenCant_BalamaleUsa(const TPanou& panel) {
    TListeBalamale hinges;
    // Set before the first hinge is added, so that letter case is already ignored when codes are
    // compared.
    hinges.Cod.SetCaseSensitive(false);
    for (const TFereastraUsa* window : panel.FerestreUsi()) {
        const TListeBalamale own = CreazaLista_CodDenCant_BalamaleUsa(*window);
        for (int i = 0; i < own.Cod.Count(); ++i)
            hinges.Add(own.Cod[i], own.Den[i], own.Cant[i].toInt());
    }
    return hinges;
}

// Options and remarks

QString OptiuniSel(const TPanou& panel) {
    // Trimmed before the empty texts are dropped, so a window whose options are just blanks leaves
    // no empty line.
    const auto optionsOf = [](auto& window) { return window.FOptiuniSel.Text().trimmed(); };
    return WithoutEmptyTexts(OfEachWindow(panel, optionsOf)).join("\r\n");
}

QString ObservatiiInclusivFer(const TPanou& panel, int nrObs) {
    // Remarks count from 1. A number outside the range gives no text of the panel's own, but the
    // windows' remarks still follow.
    const bool isRemark = nrObs >= 1 && nrObs <= int(panel.FObservatii.size());
    QString text = isRemark ? panel.ObservatiiNr(nrObs) : QString();
    for (const TFereastraUsa* window : panel.FerestreUsi())
        if (const QString remark = window->ObservatiiNr(1); !remark.isEmpty())
            text += "\r\n" + ROTipObjToIndiceObj(panel.FOVEng.RS(), window->FTip) +
                    QString::number(window->FPozitie % 1000) + ": " + remark;
    // Removes the line break at the start when the panel has no remark of its own.
    return text.trimmed();
}

// Of the first window

QString SerieProfileFU(const TPanou& panel) {
    if (const TFereastraUsa* first = panel.FereastraUsa(0))
        return first->FSerieProfile;
    // A panel without windows may still have connecting bars, and the first of them gives the
    // series before the panel's own is used. The subseries below has no such step.
    const TProfilLegatura* bar = ItemAt(panel.ProfileLegatura(), 0);
    return bar ? bar->FProfil.Serie : panel.FSerieProfile;
}

QString SubSerieProfileFU(const TPanou& panel) {
    const TFereastraUsa* first = panel.FereastraUsa(0);
    return first ? first->FSubSerieProfile : panel.FSubSerieProfile;
}

TProfil ProfilToc(const TPanou& panel) {
    const TFereastraUsa* first = panel.FereastraUsa(0);
    return first ? first->ProfilToc() : ProfilGol();
}

TProfil ProfilCcv(const TPanou& panel) {
    // Takes the first window that has sashes, which needn't be the one that ProfilToc uses: if the
    // first window is fixed and the second opens, the second answers.
    const TFereastraUsa* first = FirstThat(panel.FerestreUsi(), AreCercevea);
    return first ? ProfilCcv(*first) : ProfilGol();
}
