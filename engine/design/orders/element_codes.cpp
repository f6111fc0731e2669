/*
 * Numbers the pieces of an order through one flat list: CodedElements gathers pointers to the code
 * fields of windows, panels, additions and accessories, so writing through it changes the order
 * itself. FCodUnicElementLiber carries the next free code from call to call.
 * GenereazaCodUnicElement first fills in missing codes, and may then reset them and number again.
 * Other functions compare the codes of two states of an order, or find the window that a code
 * belongs to.
 */
#include "engine/design/orders/element_codes.h"

#include "engine/core/engine_base.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/old_additions.h"
#include "engine/model/order.h"
#include "foundation/numbers/rounding.h"
#include "tracking/schema/tracking_database.h"

namespace {

// Points into the order's own data, so a list of these holds only as long as the order's elements
// stay where they are. Kind lets an operation leave some elements out, as a reset does with old
// additions.
struct TCodedElement {
    enum class TKind { Usual, OldAddition, OldAdditionOfShape, AdditionOfPanel };

    int* Code;
    int Pieces;
    bool* IsModified; ///< the flag of what holds it
    TKind Kind = TKind::Usual;
};
using TCodedElements = std::vector<TCodedElement>;

void AddCodedElements(TCodedElements& elements, TAccesorii& list) {
    for (TAccesoriu& accessory : list.FAccesorii)
        elements.push_back(
            {&accessory.CodUnicElement, accessory.NrBucIntegerDinCantitate(), &list.FswModificat});
}

void AddCodedElements(TCodedElements& elements, TFereastraUsa& window) {
    using enum TCodedElement::TKind;
    // Each bar takes as many codes as the window has pieces: with 3 pieces and 1 as the free code,
    // the window gets 1 to 3 and its first bar 4 to 6.
    const int pieces = window.NrBucatiTotal();
    elements.push_back({&window.FCodUnicElement, pieces, &window.FswModificat});
    for (TProfilSupLatura* bar : window.PrSup().ProfileSupLaturi())
        elements.push_back({&bar->FProfil.CodUnicElement, pieces, &window.FswModificat});
    TProfileSup4Laturi& old = *window.FProfileSupOLD;
    for (TProfileSup* list : {&old.FSt, &old.FDr, &old.FSus, &old.FJos})
        for (TProfilSup& bar : list->FProfile)
            elements.push_back({&bar.Profil.CodUnicElement, pieces, &window.FswModificat,
                                window.FN() ? OldAdditionOfShape : OldAddition});
    AddCodedElements(elements, window.Accesorii());
}

/// In the order in which they get their codes.
TCodedElements CodedElements(const TComandaCFU& order) {
    TCodedElements elements;
    for (TFereastraUsa* window : order.FerestreUsi())
        AddCodedElements(elements, *window);
    for (TPanou* panel : order.Panouri()) {
        for (TFereastraUsa* window : panel->FerestreUsi())
            AddCodedElements(elements, *window);
        for (TProfilLegatura* bar : panel->ProfileLegatura())
            elements.push_back(
                {&bar->FProfil.CodUnicElement, panel->FNrBucati, &panel->FswModificat});
        for (TProfilSupLatura* bar : panel->PrSup().ProfileSupLaturi())
            elements.push_back({&bar->FProfil.CodUnicElement, panel->FNrBucati,
                                &panel->FswModificat, TCodedElement::TKind::AdditionOfPanel});
        AddCodedElements(elements, panel->Accesorii());
    }
    AddCodedElements(elements, *order.FAccesorii);
    return elements;
}

/// From the order's first free code on; answers whether any got one.
bool GiveElementCodes(TComandaCFU& order) {
    // Refers to the order's own field, which the next call raises above the codes in use, so that
    // call has to come before the loop.
    int& next = order.FCodUnicElementLiber;
    const int first = CodUnicElement_CFU_Liber(order).Liber;
    for (const TCodedElement& element : CodedElements(order)) {
        if (*element.Code != 0 || element.Pieces <= 0)
            continue;
        *element.Code = next;
        *element.IsModified = true;
        next = ClampedInt(double(next) + element.Pieces);
    }
    return next != first;
}

} // namespace

TCodUnicElementLiber CodUnicElement_CFU_Liber(TComandaCFU& order) {
    // In reals, since files may bring any numbers.
    double free = 1;
    double needed = 0;
    for (const TCodedElement& element : CodedElements(order)) {
        const int pieces = std::max(element.Pieces, 0);
        if (*element.Code > 0)
            free = std::max(free, double(*element.Code) + pieces);
        if (element.Kind != TCodedElement::TKind::AdditionOfPanel)
            needed += pieces;
    }
    // The remembered code isn't lowered, so those of removed elements aren't given again: code 10
    // with 4 pieces makes 14 free, but a remembered 20 stays.
    order.FCodUnicElementLiber = std::max(ClampedInt(free), order.FCodUnicElementLiber);
    return {order.FCodUnicElementLiber, ClampedInt(needed)};
}

bool CodUnicElementSeSuprapun(const TComandaCFU& order) {
    using enum TCodedElement::TKind;
    std::vector<std::pair<qint64, qint64>> ranges; // the first code, and the one behind the last
    for (const TCodedElement& element : CodedElements(order))
        if (*element.Code > 0 && element.Pieces > 0 &&
            (element.Kind == Usual || element.Kind == OldAddition))
            ranges.emplace_back(*element.Code, qint64(*element.Code) + element.Pieces);
    std::ranges::sort(ranges);
    // The end is exclusive, so a range that ends at 4 doesn't overlap one that begins there. After
    // the sort neighbours are enough, since a range that reaches into a later one also reaches
    // into the one right behind it.
    const auto overlap = [](const auto& a, const auto& b) { return a.second > b.first; };
    return std::ranges::adjacent_find(ranges, overlap) != ranges.end();
}

bool GenereazaCodUnicElement(TComandaCFU& order, bool refaceDacaSeSuprapun) {
    const bool gaveCodes = GiveElementCodes(order);
    if (order.EsteComandaSauComandaEx())
        return gaveCodes;
    const auto [free, needed] = CodUnicElement_CFU_Liber(order);
    // With 1200 as the free code, 40 needed codes are wasteful, but 1000 aren't.
    const bool isWasteful = free >= 1000 && needed <= 999;
    if (!isWasteful && !(refaceDacaSeSuprapun && CodUnicElementSeSuprapun(order)))
        return gaveCodes;
    const auto& tracking = order.FOVEng.DateOVTarkon;
    if (tracking.IsSet() && tracking().OfertaExista(order.FIDUnicOferta))
        return gaveCodes;
    ReseteazaCodUnicElement(order);
    GiveElementCodes(order);
    return true;
}

void ReseteazaCodUnicElement(TComandaCFU& order) {
    using enum TCodedElement::TKind;
    order.SetswReConsum(true);
    // Without this, CodUnicElement_CFU_Liber would keep the old value as its lower bound, and the
    // new codes would go on from there.
    order.FCodUnicElementLiber = 0;
    // Both kinds of old additions keep their codes, and the next numbering starts above them.
    for (const TCodedElement& element : CodedElements(order))
        if (element.Kind == Usual || element.Kind == AdditionOfPanel)
            *element.Code = 0;
}

QHash<int, int> PiecesByCode(const TComandaCFU& order) {
    QHash<int, int> pieces;
    // Of elements that share a code, as those without one share 0, the last count stays.
    for (const TCodedElement& element : CodedElements(order))
        pieces[*element.Code] = element.Pieces;
    return pieces;
}

bool ResetNewCodes(TComandaCFU& order, QHash<int, int> piecesThen) {
    bool needsCodes = false;
    // A code that isn't in the hash counts as having had 0 pieces. One that had 3 keeps its code
    // with 2 pieces now and loses it with 4.
    for (const TCodedElement& element : CodedElements(order)) {
        // Each is taken once, so that a copy doesn't keep the code that it has from its model.
        if (element.Pieces > piecesThen.take(*element.Code))
            *element.Code = 0;
        needsCodes |= *element.Code == 0 && element.Pieces > 0;
    }
    return needsCodes;
}

TFereastraUsa* FereastraUsaDupaCodUnicElm(const TComandaCFU& order, int codUnicElm) {
    return FirstThat(order.ToateFerestrele(), [&](const TFereastraUsa& window) {
        const int first = window.FCodUnicElement;
        // Code 10 with 3 pieces matches 10 to 12. The difference can't overflow, as both numbers
        // are positive by then.
        return first > 0 && codUnicElm >= first && codUnicElm - first < window.NrBucatiTotal();
    });
}
