/*
 * Works out what kind of window it is from its bars, openings, hardware and accessories. Questions
 * about sashes go through HasSashOpening, and those about the opening direction build on one
 * another, up to TocInversatIntExt. Nearly all of them only read; TipImbColt also stores its
 * result in the window, and later calls reuse it.
 */
#include "engine/design/features/window_features.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/rules.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/hardware_rows.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/vocabulary/kinds.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"
#include "foundation/text/lists.h"

#include <ranges>

namespace {

template <class TTest>
bool HasSashOpening(const TFereastraUsa& window, TTest test) {
    return FirstThat(OchiuriCuCercevea(window), test) != nullptr;
}

/// The last of the articles in the set decides.
bool HasArticleOnBar(const TOchi& opening, int idProfil, const TStringList& codes) {
    // The opening must have a sash, as FRama is used without a test. HasSashOpening passes only
    // such openings.
    const TRama& sash = *opening.FRama;
    // Where the handle and the hinges sit on this sash, which is needed to turn a row's Latura
    // into a position.
    const TLaturiFeronerie roles{.Maner = sash.FPozLaturaManer,
                                 .Balamale = PozLaturaBalamale(sash)};
    bool isOnBar = false;
    ForEachHardwareRow(cdsSetFerOchiActiv(opening), [&](const TDataSet& set) {
        const TCurrentRow row(set);
        if (!codes.Contains(row.Text("Cod")) || row.Real("Cantitate") <= 0)
            return;
        // The bar is looked for on the opening's shape if LocMontaj is "T", otherwise on the
        // sash's. If there is no shape, or no side of it has this profile, the row leaves the
        // result as it was.
        const TFormaNereg* shape =
            row.Text("LocMontaj") == "T" ? opening.FormaNereg() : sash.FormaNereg();
        if (const TLatura* side = shape ? shape->LaturaDupaIDProfil(idProfil) : nullptr) {
            const TPozitieProfilSDSJ position = PozitieLaturaDupaCampulLaturaFero(
                row.Text("Latura"), opening.FModDeschidere, roles);
            // ppNu is ruled out first, so a row without a position doesn't match a side that has
            // none either.
            isOnBar = position != ppNu && position == side->PozitieProfil();
        }
    });
    return isOnBar;
}

// Windows are compared by address: a bar counts only if it belongs to this very window, not to a
// like one in the panel.
bool PanelDeliversBarsOn(const TPanou& panel, const TFereastraUsa& window) {
    for (const TProfileSupLatura* list : panel.PrSup().Liste())
        for (int index = 1; index <= list->Count(); ++index)
            if (list->GetProfile(index)->LivrarePeFer() &&
                list->FereastraDeCareAparinte(index) == &window)
                return true;
    return FirstThat(panel.ProfileLegatura(), [&](const TProfilLegatura& coupling) {
        return coupling.FLivrarePeFer && coupling.FereastraDeCareAparinte() == &window;
    });
}

} // namespace

// Its kind

bool AreBolte(const TFereastraUsa& window) {
    return FirstThat(window.FOchiuri, &TOchi::FormaAreBolte);
}

bool AreBandouri(const TFereastraUsa& window) {
    return NrMontanti(window) > 0;
}

bool AreStulp(const TFereastraUsa& window) {
    return std::ranges::any_of(window.Bandouri(), [](const TBandouSort& mullion) {
        return RO_ProfilStulp(mullion.Profil().TipProfil);
    });
}

bool AreOptiuneSel(const TFereastraUsa& window, const QString& optiune) {
    const QString option = optiune.toUpper();
    // The window's own options come first, then those of its order. A window without an order has
    // only its own.
    return window.FOptiuniSel.Contains(option) ||
           (window.ParinteComanda() && window.ParinteComanda()->FOptiuniSel.Contains(option));
}

// The kind is settled once and then returned from FTipImbColt. After a change of the wish, in the
// window or its order, it takes a call with `forteaza` to see it.
int TipImbColt(TFereastraUsa& window, bool forteaza, TStringTreeNode* messages) {
    if (!forteaza && window.FTipImbColt != TFereastraUsa::ImbColtNesetata)
        return window.FTipImbColt;
    int wanted = window.FTipImbColtDorita;
    // A window without a wish of its own takes that of its order, and without an order it gets
    // plain corners.
    if (wanted == TFereastraUsa::ImbColtNesetata)
        wanted = window.ParinteComanda() ? window.ParinteComanda()->FTipImbColt : int(PlainCorner);
    // A wish is granted only if the window or the rules allow it. Anything else becomes
    // PlainCorner, which is also the way a wish for plain corners takes. `messages` can be filled
    // only for CornerNotDeburred.
    const bool isPossible = (wanted == CornerLikeWood && window.FPermiteImbTehnoHFL) ||
                            (wanted == CornerNotDeburred &&
                             window.FOVEng.Rules().FunctieNoDeburringWelding(window, messages));
    window.FTipImbColt = isPossible ? wanted : int(PlainCorner);
    return window.FTipImbColt;
}

// Which way it opens

bool AreOchiFixIntInToc(const TFereastraUsa& window) {
    return FirstThat(OchiuriCuGeam(window), &TOchi::EOchiInToc);
}

// Returns the name of the first window that has both an outward opening and fixed glass in its
// frame, though both settings of its series are on. An empty optional means that there is none.
std::optional<QString> AreCCVDescExtSiOchiFixInTocSiNuEstePermis(const TComandaCFU& order) {
    const TSetariOV& settings = order.FOVEng.SetariOV();
    for (const TFereastraUsa* window : order.ToateFerestrele()) {
        if (settings.Read_PermiteDescExtDoarInToc(window->FSerieProfile) &&
            settings.Read_PermiteDescExtDoarInTocSauFaraOchiFix(window->FSerieProfile) &&
            AreDeschidereExtInToc(*window) && AreOchiFixIntInToc(*window))
            return FormateazaDenumire(*window, {.CuNrBuc = true});
    }
    return std::nullopt;
}

bool CreataCaFiindCuDeschidereExteriorSiNuAreCcv(const TFereastraUsa& window) {
    // A single entry in FRame is the outer frame, so there is no sash.
    return window.FCreataCaFiindCuDeschidereExterior && window.FRame.size() == 1;
}

// Bars of the frames come before the mullions, and the first one marked 'E' or 'I' decides; other
// marks are passed over. Without a marked bar the result is a null character, which
// EsteCuDeshidereExt tests for.
QChar CautaProfilIntExt(const TFereastraUsa& window) {
    const auto isMarked = [](const TProfil& bar) { return bar.IntExt == 'E' || bar.IntExt == 'I'; };
    for (const TRama* frame : window.FRame)
        if (const TProfil* bar = FirstThat(frame->Ochi()->ProfileLaturi(), isMarked))
            return bar->IntExt;
    for (const TBandouSort& mullion : window.Bandouri())
        if (isMarked(mullion.Profil()))
            return mullion.Profil().IntExt;
    return {};
}

bool EsteCuDeshidereExt(const TFereastraUsa& window) {
    if (window.FRame.size() != 1)
        return AreDeschidereExtInToc(window);
    // Without sashes, a mark on a bar outweighs the way the window was created: 'I' gives false
    // even if FCreataCaFiindCuDeschidereExterior is set. The flag decides only when no bar is
    // marked.
    const QChar mark = CautaProfilIntExt(window);
    return mark.isNull() ? window.FCreataCaFiindCuDeschidereExterior : mark == 'E';
}

bool ProfileInversateIntExt(const TFereastraUsa& window) {
    if (!AreDeschidereExtInToc(window) && !CreataCaFiindCuDeschidereExteriorSiNuAreCcv(window))
        return false;
    // With this setting, one inward opening or one fixed glass in the frame is enough to prevent
    // the inversion.
    if (window.FTipInversareTocIntExt == ttbDescExtInTocSiNuAreOchiFixNiciDescIntInToc)
        return !AreDeschidereIntInToc(window) && !AreOchiFixIntInToc(window);
    return window.FTipInversareTocIntExt == ttbDescExtInToc;
}

bool TocInversatIntExt(const TFereastraUsa& window) {
    // The two cancel each other out: an inverted window whose profile has BaghetaPeExterior gives
    // true != true, so false. Without the inversion the same profile gives true.
    return window.FToc && ProfileInversateIntExt(window) != window.ProfilToc().BaghetaPeExterior;
}

// Hardware

bool AreFeronerie(const TFereastraUsa& window, TSetModDeschidere tipDesc) {
    return HasSashOpening(window, [&](const TOchi& opening) {
        return tipDesc.Contains(ModDeschidere_RO(opening.OpeningType()));
    });
}

bool AreDeschidereCulisanta_PtFonic(const TFereastraUsa& window) {
    return AreFeronerie(window, {mdCS, mdCD});
}

bool ProfilDupaIDAreFeronerieCuArticol(const TFereastraUsa& window, int idProfil,
                                       const QString& articole) {
    // Split once, ahead of the walk over the openings. One opening with a matching article is
    // enough.
    const TStringList codes = CreeazaListaDinText(articole);
    return HasSashOpening(
        window, [&](const TOchi& opening) { return HasArticleOnBar(opening, idProfil, codes); });
}

// Accessories

bool AreAccCuLivrarePeFer(const TFereastraUsa& window, const QString& grupeAcceptate) {
    return std::ranges::any_of(window.Accesorii().FAccesorii, [&](const TAccesoriu& accessory) {
        // An empty `grupeAcceptate` accepts every group. Otherwise groups are compared whole,
        // spaces included: "A, B" doesn't accept the group "B".
        return accessory.LivrarePeFer &&
               (grupeAcceptate.isEmpty() || grupeAcceptate.split(',').contains(accessory.Grupa));
    });
}

bool AreAccSauPrCuLivrarePeFer(const TFereastraUsa& window) {
    // Bars that belong to the panel but are delivered on this window count too. InPanou() has to
    // be asked before FParintePanou is used.
    return AreAccCuLivrarePeFer(window, {}) ||
           FirstThat(window.PrSup().ProfileSupLaturi(), &TProfilSupLatura::LivrarePeFer) ||
           (window.InPanou() && PanelDeliversBarsOn(*window.FParintePanou, window));
}
