/*
 * Turns the inclusion flags of an order into a comma-separated text and back. Its items are
 * positions, "Accesorii" for the order's own accessories, "AccGr=" with a group's name and
 * "AccNo=" with single accessories. For reading, SeteazaElementeleComenzii gets the items split by
 * ItemsOfElementList and sifted by CreazaListaElemente, clears the flags and raises those that are
 * named. The functions at the end read the flags for one consumption entry or one element code.
 */
#include "engine/design/orders/element_list.h"

#include "engine/design/accessories/order_accessories.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "foundation/text/conversions.h"
#include "foundation/text/lists.h"

namespace {

constexpr QLatin1String OwnAccessories("Accesorii");
constexpr QLatin1String GroupPrefix("AccGr=");
constexpr QLatin1String IndexListPrefix("AccNo=");

/// Raises EConvertError for anything else, also for an empty text.
int RequiredNumber(const QString& text) {
    return TextInIntegerDef(text.isEmpty() ? " " : text);
}

// Writing

QStringList IncludedPositions(const TComandaCFU& order) {
    QStringList positions;
    for (const TObjComanda* item : order.Obiecte()) {
        // An included object needs just its own position, since reading that includes all its
        // parts. Otherwise a panel names its included windows, and 1000 times its position stands
        // for its couplings and additions: panel 12 may give 12003 and 12000.
        if (item->InclusInComanda()) {
            positions << QString::number(item->FPozitie);
        } else if (const auto* panel = dynamic_cast<const TPanou*>(item)) {
            for (const auto* window : AllThat(panel->FerestreUsi(), &TObjComanda::InclusInComanda))
                positions << QString::number(window->FPozitie);
            if (panel->InclusInComandaPrLegAdausTocAcc())
                positions << QString::number(panel->FPozitie * 1000);
        }
    }
    return positions;
}

// Reading

QString WithoutBlanks(QString text) {
    return text.remove(' ');
}

/// The group whose name stands at the beginning of these parts, as its accessories have it, and how
/// many parts that takes: of several that fit it is the longest.
std::pair<QString, qsizetype> GroupAt(const QStringList& groups, const QStringList& parts) {
    // A group's name may hold commas, at which the text has been split. With the groups "A" and
    // "A,B", the parts A, B and 5 are tried as "A,B,5" and then as "A,B", which fits and takes two
    // parts. Blanks don't count on either side.
    for (qsizetype count = parts.size(); count > 0; --count) {
        const QString name = WithoutBlanks(parts.first(count).join(','));
        const auto group = std::ranges::find(groups, name, WithoutBlanks);
        if (group != groups.end())
            return {*group, count};
    }
    return {parts.front().trimmed(), 1}; // "---", or a group that has no accessories any more
}

void IncludeWithAllParts(TObjComanda& item, bool isIncluded) {
    item.FInclusInComanda = isIncluded;
    if (auto* panel = AsPanel(item)) {
        panel->SetInclusInComandaPrLegAdausTocAcc(isIncluded);
        for (TFereastraUsa* window : panel->FerestreUsi())
            IncludeWithAllParts(*window, isIncluded);
    }
    item.Accesorii().SetIncluseToateInComanda(isIncluded);
}

void IncludeWholeOrder(TComandaCFU& order, bool isIncluded) {
    order.FGrupaAccInclusa.clear();
    order.FAccesorii->SetIncluseToateInComanda(isIncluded);
    for (TObjComanda* item : order.ObiecteInListe())
        IncludeWithAllParts(*item, isIncluded);
}

void IncludePosition(TComandaCFU& order, int position) {
    // The whole number is tried as an object first. Failing that, 12003 leads to panel 12 and its
    // window, and 12000 to the panel's own parts. A window named in this way gets only its own
    // flag, not those of its accessories; an unknown position is passed over.
    if (TObjComanda* item = order.ObiectDupaPozitie(position)) {
        IncludeWithAllParts(*item, true);
    } else if (TPanou* panel = order.PanouDupaPozitie(position / 1000)) {
        panel->FInclusInComanda = true;
        if (position % 1000 == 0)
            panel->SetInclusInComandaPrLegAdausTocAcc(true);
        else if (TFereastraUsa* window = panel->FereastraUsaDupaPozitie(position))
            window->FInclusInComanda = true;
    }
}

/// Those of "0.2;3.0" whose list is there.
std::vector<TAccessoryPlace> ListedAccessories(const TComandaCFU& order, const QString& indexList) {
    std::vector<TAccessoryPlace> places;
    for (const QString& entry : ImparteTextInLista(indexList, ';', true)) {
        const qsizetype dot = entry.indexOf('.');
        if (dot < 0)
            continue;
        // In "0.2;3.0" the first entry is accessory 2 of the order's own list, the second
        // accessory 0 of the object at position 3. Both numbers have to be readable even when that
        // list doesn't exist.
        const int position = RequiredNumber(entry.left(dot));
        const int index = RequiredNumber(entry.mid(dot + 1));
        if (auto* list = position == 0 ? order.FAccesorii.get() : AccesoriiPozObj(order, position))
            places.push_back({list, index});
    }
    return places;
}

// Works both ways: accessories of other groups are taken out, even where their object has been
// included.
void IncludeOnlyTheGroup(TComandaCFU& order) {
    for (TAccesorii* list : AccessoryLists(order))
        for (TAccesoriu& accessory : list->FAccesorii)
            accessory.InclusInComanda = accessory.Grupa == order.FGrupaAccInclusa;
}

// Elements by their codes

struct TElementFlags {
    bool IsIncluded = false;
    bool IsExcludedFromListings = false;
};

// Compares the first code of a bar, so the codes of its further pieces don't match.
bool HasAdditionWithCode(const TObjComanda& item, int code) {
    return FirstThat(item.PrSup().ProfileSupLaturi(), [&](const TProfilSupLatura& bar) {
        return bar.FProfil.CodUnicElement == code;
    });
}

std::optional<TElementFlags> FlagsOfElement(const TAccesorii& list, int code) {
    for (int index = 0; index < list.Count(); ++index)
        if (list.FAccesorii[index].CodUnicElement == code)
            return TElementFlags{list.InclusInComandaV12(index), list.ExclusLaListare(index)};
    return std::nullopt;
}

// Additions share the flags of their window, while each accessory has its own.
std::optional<TElementFlags> FlagsOfElement(const TFereastraUsa& window, int code) {
    if (window.FCodUnicElement == code || HasAdditionWithCode(window, code))
        return TElementFlags{window.InclusInComanda(), window.ExclusLaListare()};
    return FlagsOfElement(window.Accesorii(), code);
}

std::optional<TElementFlags> FlagsOfElement(const TPanou& panel, int code) {
    for (const TFereastraUsa* window : panel.FerestreUsi())
        if (const auto flags = FlagsOfElement(*window, code))
            return flags;
    const auto hasCode = [&](const TProfilLegatura& bar) {
        return bar.FProfil.CodUnicElement == code;
    };
    if (FirstThat(panel.ProfileLegatura(), hasCode) || HasAdditionWithCode(panel, code))
        return TElementFlags{panel.InclusInComandaPrLegAdausTocAcc(),
                             panel.ExclusLaListarePrLegAdausTocAcc()};
    return FlagsOfElement(panel.Accesorii(), code);
}

TElementFlags FlagsOfElement(const TComandaCFU& order, int code) {
    // Elements without a code hold 0, so a search for 0 would find the first of those.
    if (code <= 0)
        return {};
    for (const TFereastraUsa* window : order.FerestreUsi())
        if (const auto flags = FlagsOfElement(*window, code))
            return *flags;
    for (const TPanou* panel : order.Panouri())
        if (const auto flags = FlagsOfElement(*panel, code))
            return *flags;
    return FlagsOfElement(*order.FAccesorii, code).value_or(TElementFlags());
}

} // namespace

QString ListaElementeComanda(const TComandaCFU& order, bool detaliat) {
    QStringList items = IncludedPositions(order);
    // The order's own accessories are named only when there are some, all are included, and no
    // single group is chosen.
    if (order.EsteInclusDoarOGrupaDeAcc())
        items << ItemsOfIncludedGroup(order, detaliat);
    else if (order.FAccesorii->Count() > 0 && order.FAccesorii->IncluseToateInComanda())
        items << OwnAccessories;
    return items.join(',');
}

QStringList ItemsOfIncludedGroup(const TComandaCFU& order, bool detaliat) {
    QStringList places;
    bool isWhole = true;
    for (const TAccesorii* list : AccessoryLists(order)) {
        // Position 0 marks the order's own list, and ListedAccessories reads it back as such.
        const int position = list->FParinteObj ? list->FParinteObj->FPozitie : 0;
        for (int index = 0; index < list->Count(); ++index) {
            if (list->FAccesorii[index].Grupa != order.FGrupaAccInclusa)
                continue;
            if (list->InclusInComandaV12(index))
                places << QString("%1.%2").arg(position).arg(index);
            else
                isWhole = false;
        }
    }
    QStringList items{GroupPrefix + order.FGrupaAccInclusa};
    // The name alone stands for the whole group, so the single accessories have to follow once one
    // of the group is left out, even if none remains to be listed.
    if (detaliat || !isWhole)
        items << IndexListPrefix + places.join(';');
    return items;
}

QStringList ItemsOfElementList(const TComandaCFU& order, const QString& elemente) {
    QStringList groups;
    for (const TAccesorii* list : AccessoryLists(order))
        for (const TAccesoriu& accessory : list->FAccesorii)
            groups.append(accessory.Grupa);
    const QStringList parts = elemente.split(',');
    QStringList items;
    for (qsizetype part = 0; part < parts.size(); ++part) {
        QString item = parts[part].trimmed();
        if (item.startsWith(GroupPrefix)) {
            QStringList rest = parts.mid(part);
            rest.front() = item.mid(GroupPrefix.size());
            const auto [group, count] = GroupAt(groups, rest);
            item = GroupPrefix + group;
            // Skips the parts that the group's name took up; the loop's own step covers one of
            // them.
            part += count - 1;
        }
        if (!item.isEmpty())
            items << item;
    }
    return items;
}

TStringList CreazaListaElemente(const TComandaCFU& order, const QString& elemente) {
    TStringList items;
    for (const QString& item : ItemsOfElementList(order, elemente)) {
        // The number -1 isn't kept as a position, and text of no known kind is dropped.
        const bool isPosition = EsteNumarIntreg(item) && TextInIntegerDef(item) != -1;
        if (isPosition || item == OwnAccessories || item.startsWith(GroupPrefix) ||
            item.startsWith(IndexListPrefix))
            items.Add(item);
    }
    return items;
}

// The text comes by value, which lets SeteazaElementeleDeLaUltimaSalvare pass the very field that
// is overwritten here.
void SeteazaElementeleComenzii(TComandaCFU& order, QString elemente) {
    const TStringList items = CreazaListaElemente(order, elemente);
    QStringList indexLists;
    for (const QString& item : items)
        if (item.startsWith(IndexListPrefix))
            indexLists << item.mid(IndexListPrefix.size());
    // Numbers that may raise an error are read before the order is touched, so a malformed text
    // leaves it as it was.
    const std::vector<TAccessoryPlace> listed = ListedAccessories(order, indexLists.join(';'));

    order.FElementeLaSalvare = std::move(elemente);
    // Has to come before the loop, since it also clears the group that an item may set.
    IncludeWholeOrder(order, false);
    for (const QString& item : items) {
        if (item == OwnAccessories)
            order.FAccesorii->SetIncluseToateInComanda(true);
        else if (item.startsWith(GroupPrefix))
            order.FGrupaAccInclusa = item.mid(GroupPrefix.size());
        else if (!item.startsWith(IndexListPrefix))
            IncludePosition(order, TextInIntegerDef(item));
    }
    for (const auto& [list, index] : listed)
        list->SetInclusInComandaV12(index, true);
    // With an index list, even an empty one, the group's name is just remembered; on its own the
    // name brings in the whole group.
    if (!order.FGrupaAccInclusa.isEmpty() && indexLists.isEmpty())
        IncludeOnlyTheGroup(order);
}

void SeteazaElementeleDeLaUltimaSalvare(TComandaCFU& order) {
    order.SetTipListaLaDeschidere(order.FTipListaLaDeschidereLaSalvare);
    SeteazaElementeleComenzii(order, order.FElementeLaSalvare);
}

void ReseteazaElementeleComenzii(TComandaCFU& order) {
    IncludeWholeOrder(order, true);
}

bool ConsumElm_InclusInComanda(const TComandaCFU& order, int pozitie, const QString& subPozitie2) {
    // Reads three characters from the start given, and raises an error if they aren't a number.
    const auto numberAt = [&](int start) { return RequiredNumber(subPozitie2.mid(start, 3)); };
    if (!order.EsteComandaSauComandaEx())
        return true;
    if (pozitie == TComandaCFU::PozitieAccesorii)
        return order.FAccesorii->InclusInComandaV12(numberAt(1));

    const TObjComanda* item = order.ObiectDupaPozitie(pozitie);
    const auto* panel = dynamic_cast<const TPanou*>(item);
    if (!item)
        return false;
    // For an object that isn't a panel, an A as the fifth character marks an accessory, whose
    // index is in the three characters after it.
    if (!panel)
        return subPozitie2.mid(4, 1) == u"A" ? item->Accesorii().InclusInComandaV12(numberAt(5))
                                             : item->InclusInComanda();
    if (subPozitie2.startsWith('A'))
        return panel->Accesorii().InclusInComandaV12(numberAt(1));
    // F003 with position 12 leads to window 12003. A window that isn't found counts as not
    // included.
    if (subPozitie2.startsWith('F')) {
        const TFereastraUsa* window = panel->FereastraUsaDupaPozitie(pozitie * 1000 + numberAt(1));
        return window && window->InclusInComanda();
    }
    if (subPozitie2.startsWith('L') || subPozitie2.startsWith('S'))
        return panel->InclusInComandaPrLegAdausTocAcc();
    return panel->InclusInComanda();
}

// Outside a placed order the code isn't even looked up; in one, an unknown code counts as not
// included.
bool CodUnicElementInclusInComanda(const TComandaCFU& order, int primulCod) {
    return !order.EsteComandaSauComandaEx() || FlagsOfElement(order, primulCod).IsIncluded;
}

// Unlike inclusion, this is looked up whatever the state of the order, and an unknown code counts
// as not excluded.
bool CodUnicElementExclusLaListare(const TComandaCFU& order, int primulCod) {
    return FlagsOfElement(order, primulCod).IsExcludedFromListings;
}
