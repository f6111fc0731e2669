/*
 * Adds, replaces, exchanges and removes the windows and coupling profiles of one panel. Windows
 * are addressed by position, but couplings, additional profiles and consumption refer to them by
 * index. After an exchange or a removal, FollowWindows and the renumbering of the consumption
 * therefore each get a map from old to new index. FollowChangedParts comes once the lists agree
 * again. A panel may have no order, and then the steps that concern the order are skipped.
 */
#include "engine/design/items/panel_parts.h"

#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/items/new_items.h"
#include "engine/design/joints/closing.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"

namespace {

void MakeOrderDue(const TPanou& panel) {
    if (TComandaCFU* order = panel.ParinteComanda())
        order->SeteazaSwReconsumLaToateElementele();
}

void LinkToPanel(TFereastraUsa& window, TPanou& panel) {
    window.FParintePanou = &panel;
    window.FParinteCustomComanda = panel.FParinteCustomComanda;
}

// Needs the window's final position, which is stamped on its accessories. The window's own list is
// emptied first, so they end up with the panel alone.
void MoveAccessoriesToPanel(TFereastraUsa& window, TAccesorii& ofPanel) {
    for (TAccesoriu& accessory : std::exchange(window.Accesorii().FAccesorii, {})) {
        accessory.PozitieFerUsa = window.FPozitie;
        ofPanel.AddSimple(std::move(accessory));
    }
    PostAddAll(ofPanel);
}

/// Lets all that is delivered with a window, or sits on it, follow that window to another index in
/// the panel's list.
void FollowWindows(TPanou& panel, const std::function<int(int)>& newIndex) {
    for (TProfilLegatura* bar : panel.ProfileLegatura())
        bar->FIndexFerPtLivrare = newIndex(bar->FIndexFerPtLivrare);
    for (TProfilSupLatura* bar : panel.PrSup().ProfileSupLaturi())
        bar->FIndexFerPtLivrare = newIndex(bar->FIndexFerPtLivrare);
    // With panel 2, an accessory at 2003 has index 2; if that becomes 1, it moves to 2001 + 1 =
    // 2002. Those at 0 or below are tied to no window and are skipped.
    const int firstPosition = panel.FPozitie * 1000 + 1;
    for (TAccesoriu& accessory : panel.Accesorii().FAccesorii)
        if (accessory.PozitieFerUsa > 0)
            accessory.PozitieFerUsa = firstPosition + newIndex(accessory.PozitieFerUsa % 1000 - 1);

    // Positions are given by place in the list, so the list must already be in its new order when
    // this runs.
    for (int index = 0; index < panel.FerestreUsi().size(); ++index)
        panel.FereastraUsa(index)->FPozitie = firstPosition + index;
    ActualizeazaPozitieFerUsa(panel.Accesorii());
    panel.FSelection.SprosSel1 = panel.FSelection.SprosSel2 = {};
}

/// How many pieces stand before this window.
int PiecesBefore(const TPanou& panel, int index) {
    int pieces = 0;
    for (int i = 0; i < index; ++i)
        pieces += panel.FereastraUsa(i)->FNrBucati;
    return pieces;
}

/// The window that has this piece, or else the last one.
int IndexOfWindowWithPiece(const TPanou& panel, int piece) {
    // With quantities 1, 3 and 2, piece 3 belongs to index 1, as 1 piece stands before that window
    // and 4 before the next. Piece 9 ends at index 2.
    int index = 0;
    while (index + 1 < panel.FerestreUsi().size() && PiecesBefore(panel, index + 1) <= piece)
        ++index;
    return index;
}

// The raw pointers in the selection have to go before the erase destroys the bar. In the
// consumption, erasing 1 of 0 to 3 maps 1 to −1, 2 to 1 and 3 to 2.
void EraseCoupling(TPanou& panel, int index) {
    const TProfilLegatura* bar = panel.ProfileLegatura()[index];
    if (panel.FSelection.ProfilLegaturaSel == bar)
        panel.FSelection.ProfilLegaturaSel = nullptr;
    std::erase(panel.FSelection.ProfileLegSel, bar);
    panel.FProfileLegatura.erase(panel.FProfileLegatura.begin() + index);
    RenumberCouplingsInConsumption(panel, [&](int other) {
        return other == index ? -1 : other > index ? other - 1 : other;
    });
}

// Sorting moves the owners, not the bars themselves, so the saved pointers still tell which bar
// had an old index: ties to windows 2, 0, 1 give old 0 the new index 2. The stable sort keeps the
// bars of one window in their order.
void OrderCouplingsByWindows(TPanou& panel) {
    const std::vector<TProfilLegatura*> before = panel.ProfileLegatura().ToVector();
    std::ranges::stable_sort(panel.FProfileLegatura, {},
                             [](const auto& bar) { return bar->FIndexFerPtLivrare; });
    RenumberCouplingsInConsumption(
        panel, [&](int old) { return IndexOfItem(panel.ProfileLegatura(), ItemAt(before, old)); });
}

/// Whether it is a single row or column, not a grid.
bool IsLine(const TPanou& panel) {
    const TPointers<TProfilLegatura> bars = panel.ProfileLegatura();
    // Looks for two neighbours of different direction. With none found, or fewer than two bars, it
    // counts as a line.
    return std::ranges::adjacent_find(bars, std::not_equal_to{}, &TProfilLegatura::FPozitie) ==
           bars.end();
}

/// Each stands where the other did when the panel was last laid out, by which the coupling profiles
/// there are measured.
void ExchangePlaces(TFereastraUsa& one, TFereastraUsa& other) {
    std::swap(one.FSizeInPanel, other.FSizeInPanel);
    for (const auto places : {&TFereastraUsa::FLeft, &TFereastraUsa::FTop})
        std::swap_ranges((one.*places).begin(),
                         (one.*places).begin() + std::min(one.FNrBucati, other.FNrBucati),
                         (other.*places).begin());
}

/// Couplings and pieces take turns, so each piece has a coupling after it. The last piece of a row
/// or of a column has only the one before it.
void DeleteCouplingsBesideWindow(TPanou& panel, int index) {
    const TPointers<TProfilLegatura> bars = panel.ProfileLegatura();
    const int first = PiecesBefore(panel, index);
    const int pieces = panel.FereastraUsa(index)->FNrBucati;
    const TProfilLegatura* before = ItemAt(bars, first - 1);
    const TProfilLegatura* after = ItemAt(bars, first + pieces - 1);
    // A coupling that isn't vertical before it and a vertical one after it mean that the window
    // closes its column. Take A above B, then C above D, with bars 0 horizontal, 1 vertical, 2
    // horizontal: for B, bar 0 goes, and bar 1 between the columns stays.
    const bool endsColumn =
        before && before->FPozitie != ppVERTICAL && after && after->FPozitie == ppVERTICAL;
    if (endsColumn) // now the one above does
        ExchangePlaces(*panel.FereastraUsa(index), *panel.FereastraUsa(index - 1));
    const bool isLast = index + 1 == panel.FerestreUsi().size();
    // In a row of three single pieces, deleting the middle one removes bar 1, which comes after
    // it; deleting the last one also removes bar 1, which comes before it.
    const int start = isLast || endsColumn ? first - 1 : first;
    // Runs backwards, as EraseCoupling shifts the later bars down. For a lone window without
    // couplings start is −1 and nothing is erased.
    for (int i = std::min(start + pieces, bars.size()) - 1; i >= std::max(start, 0); --i)
        EraseCoupling(panel, i);
}

int DeleteCouplingsDeliveredWith(TPanou& panel, int index) {
    int deleted = 0;
    for (int i = panel.ProfileLegatura().size() - 1; i >= 0; --i) {
        const TProfilLegatura& bar = *panel.ProfileLegatura()[i];
        if (bar.FLivrarePeFer && bar.FIndexFerPtLivrare == index) {
            EraseCoupling(panel, i);
            ++deleted;
        }
    }
    return deleted;
}

// Works with the old numbers, so it has to run before FollowWindows, after which the next window
// bears this position. Additional profiles stay in the panel and merely lose their tie;
// accessories are deleted.
void DeleteWhatSitsOnWindow(TPanou& panel, int index, int pozitie) {
    for (TProfilSupLatura* bar : panel.PrSup().ProfileSupLaturi())
        if (bar->FIndexFerPtLivrare == index)
            bar->FIndexFerPtLivrare = -1;
    TAccesorii& accessories = panel.Accesorii();
    for (int i = accessories.Count() - 1; i >= 0; --i)
        if (accessories.FAccesorii[i].PozitieFerUsa == pozitie)
            accessories.Delete(i);
}

void StergePrSupDacaPanouGol(TPanou& panel) {
    if (!panel.FerestreUsi().empty() || !panel.ProfileLegatura().empty())
        return;
    for (TProfileSupLatura* list : panel.PrSup().Liste())
        DeleteAll(*list);
}

} // namespace

int AdaugaFerUsa(TPanou& panel, TNewWindow window, std::unique_ptr<TFormaNereg> shape) {
    // A full panel, or an exception from NewWindowAt, ends the call before the panel is touched.
    CheckRoomForItem(panel.FFerestreUsi.size());
    auto made =
        NewWindowAt(panel.FOVEng, panel.UltimaPozitie() + 1, std::move(window), std::move(shape));
    panel.MarkChanged();
    MakeOrderDue(panel);
    TFereastraUsa& added = *panel.FFerestreUsi.emplace_back(std::move(made));
    LinkToPanel(added, panel);
    std::ranges::fill(added.FLeft, InnerCorner(panel).X);
    std::ranges::fill(added.FTop, InnerCorner(panel).Y);
    FollowChangedParts(panel);
    if (TComandaCFU* order = panel.ParinteComanda()) {
        if (added.FSerieProfile != panel.FSerieProfile)
            TakeMarkupsOfSeries(added, *order);
        AdaugaImagineTermopan(*order, added.FTermopanImplicit.Denumire);
        IntroduceSerieIn_cdsSetariSeriiLoc(*order, added.FSerieProfile, added.FSubSerieProfile);
    }
    return added.FPozitie;
}

int AdaugaFereastraUsa(TPanou& panel, std::unique_ptr<TFereastraUsa> window) {
    if (!window)
        return -1;
    CheckRoomForItem(panel.FFerestreUsi.size());
    panel.MarkChanged();
    MakeOrderDue(panel);
    TFereastraUsa& added = *panel.FFerestreUsi.emplace_back(std::move(window));
    // The window is in the list already, so UltimaPozitie counts it and no 1 is added, unlike in
    // AdaugaFerUsa.
    added.SetPozitie(panel.UltimaPozitie());
    LinkToPanel(added, panel);
    added.FAmplasare = panel.FAmplasare;
    added.SetCodObj(panel.FCodObj);
    added.FTipMontaj.clear();
    FollowChangedParts(panel);
    MoveAccessoriesToPanel(added, *panel.FAccesorii);
    if (TComandaCFU* order = panel.ParinteComanda()) {
        TakeMarkupsOfSeries(added, *order);
        AdaugaImaginiTermopane(*order, added);
        IntroduceSerieIn_cdsSetariSeriiLoc(*order, added.FSerieProfile, added.FSubSerieProfile);
    }
    return added.FPozitie;
}

std::unique_ptr<TFereastraUsa> SetFereastraUsaDupaPozitie(TPanou& panel, int pozitie,
                                                          std::unique_ptr<TFereastraUsa> window) {
    const int index = panel.IndexFereastraDupaPozitie(pozitie);
    if (!window || index < 0)
        return window;
    panel.MarkChanged();
    window->SetPozitie(pozitie);
    LinkToPanel(*window, panel);
    // Size and place are taken over while the old window is still in the list; after the swap
    // `window` holds the old one.
    window->FSizeInPanel = panel.FFerestreUsi[index]->FSizeInPanel;
    if (!panel.FSaAranjatManual) // one that was kept for undoing may have stood elsewhere
        AssignLeftTop(*window, *panel.FFerestreUsi[index]);
    std::swap(panel.FFerestreUsi[index], window);
    FollowChangedParts(panel);
    // Only now, since some take their sizes from the whole panel.
    TFereastraUsa& current = *panel.FFerestreUsi[index];
    RefaceDimensiuniAccesorii(current);
    if (TComandaCFU* order = panel.ParinteComanda())
        IntroduceSerieIn_cdsSetariSeriiLoc(*order, current.FSerieProfile, current.FSubSerieProfile);
    WarnOfGaps(current);
    return window;
}

bool InterschimbaFerestre(TPanou& panel, int pozitie1, int pozitie2) {
    const int first = panel.IndexFereastraDupaPozitie(pozitie1);
    const int second = panel.IndexFereastraDupaPozitie(pozitie2);
    if (first < 0 || second < 0)
        return false;
    std::swap(panel.FFerestreUsi[first], panel.FFerestreUsi[second]);
    const auto newIndex = [&](int index) {
        return index == first ? second : index == second ? first : index;
    };
    FollowWindows(panel, newIndex);
    RenumberWindowsInConsumption(panel, newIndex);
    if (panel.FSaAranjatManual || IsLine(panel)) {
        OrderCouplingsByWindows(panel);
    } else { // each belongs to the window that now stands there, or a column might become a row
        // FollowWindows has mapped the bars once already, and this second pass undoes it: with 0
        // and 2 exchanged, a bar of window 0 went to 2 and now returns to 0. The grid of couplings
        // stays as it was.
        for (TProfilLegatura* bar : panel.ProfileLegatura())
            bar->FIndexFerPtLivrare = newIndex(bar->FIndexFerPtLivrare);
        ExchangePlaces(*panel.FereastraUsa(first), *panel.FereastraUsa(second));
    }
    FollowChangedParts(panel);
    return true;
}

// Couplings go first, while the old indices still hold. Those delivered with the window are
// deleted even in a panel arranged by hand; the ones beside it go only if there were none of these
// and the panel isn't arranged by hand. RetrageFereastra then takes the window out, and as its
// result isn't kept, the window is destroyed.
void StergeFereastra(TPanou& panel, int pozitie) {
    const int index = panel.IndexFereastraDupaPozitie(pozitie);
    if (index >= 0 && DeleteCouplingsDeliveredWith(panel, index) == 0 && !panel.FSaAranjatManual)
        DeleteCouplingsBesideWindow(panel, index);
    RetrageFereastra(panel, pozitie);
}

std::unique_ptr<TFereastraUsa> RetrageFereastra(TPanou& panel, int pozitie) {
    const int index = panel.IndexFereastraDupaPozitie(pozitie);
    if (index < 0)
        return nullptr;
    panel.MarkChanged();
    MakeOrderDue(panel);
    DeleteWhatSitsOnWindow(panel, index, pozitie);
    std::unique_ptr<TFereastraUsa> window = std::move(panel.FFerestreUsi[index]);
    panel.FFerestreUsi.erase(panel.FFerestreUsi.begin() + index);
    panel.FSelection.PozFereastraUsaSel = -1;
    panel.FSelection.FerUsiSel.clear();
    // Here the removed index maps to itself, so a coupling still tied to it passes to the window
    // that moves up into its place, if one does. The consumption gets −1 for that index instead.
    FollowWindows(panel, [&](int other) { return other > index ? other - 1 : other; });
    RenumberWindowsInConsumption(panel, [&](int other) {
        return other == index ? -1 : other > index ? other - 1 : other;
    });
    StergePrSupDacaPanouGol(panel);
    FollowChangedParts(panel);
    return window;
}

void StergeFereastraSelectata(TPanou& panel) {
    panel.MarkChanged();
    StergeFereastra(panel, panel.FSelection.PozFereastraUsaSel);
}

// Coupling profiles

TProfilLegatura* AdaugaProfilLegatura(TPanou& panel, double lungime, TPozitieProfil pozitie,
                                      TProfil profile, std::optional<int> indexFereastra) {
    panel.MarkChanged();
    // Goes back past the bars of later windows: with ties 0, 1, 1, 2 and a new bar for window 1,
    // it lands at index 3, after the others of that window. Without a window it stays at the end.
    auto place = panel.FProfileLegatura.end();
    while (indexFereastra && place != panel.FProfileLegatura.begin() &&
           (*std::prev(place))->FIndexFerPtLivrare > *indexFereastra)
        --place;
    const int index = int(place - panel.FProfileLegatura.begin());
    TProfilLegatura& bar =
        **panel.FProfileLegatura.insert(place, std::make_unique<TProfilLegatura>(panel));
    // Without a given window, the bar belongs to the one whose piece has the same number, since
    // coupling n follows piece n.
    bar.FIndexFerPtLivrare = indexFereastra.value_or(IndexOfWindowWithPiece(panel, index));
    // A bar added at the end shifts no other; otherwise those from `index` on have moved up by
    // one.
    if (index + 1 < panel.ProfileLegatura().size())
        RenumberCouplingsInConsumption(panel, [&](int old) { return old < index ? old : old + 1; });
    bar.FProfil = std::move(profile);
    bar.FPozitie = pozitie;
    bar.FLungime = lungime;
    bar.FGrosime = bar.FProfil.C_Int;
    panel.GenereazaIDuriProfilFaraBaghete(bar.FProfil);
    bar.FLeft = InnerCorner(panel).X;
    bar.FTop = InnerCorner(panel).Y;
    FollowChangedParts(panel);

    // The new bar becomes the selection in place of any window, in the panel and, if there is one,
    // in the order.
    panel.FSelection.ProfilLegaturaSel = &bar;
    panel.FSelection.PozFereastraUsaSel = -1;
    panel.FSelection.FerUsiSel.clear();
    if (TComandaCFU* order = panel.ParinteComanda())
        order->SetPozObjSelUnic(bar.PozitieNrInPanou(index));
    return &bar;
}

void StergeProfilLegatura(TPanou& panel, int index) {
    // An index outside the list changes nothing. StergeLegatura relies on this, as it passes on a
    // number that it hasn't checked.
    if (!ItemAt(panel.ProfileLegatura(), index))
        return;
    MakeOrderDue(panel);
    EraseCoupling(panel, index);
    StergePrSupDacaPanouGol(panel);
    FollowChangedParts(panel);
}

void StergeProfilLegaturaSelectat(TPanou& panel) {
    panel.MarkChanged();
    StergeProfilLegatura(panel,
                         IndexOfItem(panel.ProfileLegatura(), panel.FSelection.ProfilLegaturaSel));
}
