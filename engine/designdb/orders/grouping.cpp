/*
 * Turns an offer's windows, panel parts and accessories into the comma-separated element lists
 * that orders carry, and reworks such lists later. MembersOf flattens the order into members,
 * which ElementListsOfOrders either puts into one list or lets TakeGroup sort into several by the
 * traits that the settings choose. The functions for placed orders start from an existing list,
 * parse it with ItemsOfElementList and join it again. Items are compared as plain text, so one
 * element has to be written the same way throughout. Members only point into the order, which has
 * to outlive them.
 */
#include "engine/designdb/orders/grouping.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/features/item_features.h"
#include "engine/design/features/panel_features.h"
#include "engine/design/orders/element_list.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "foundation/text/lists.h"

namespace {

constexpr char OwnAccessoriesItem[] = "Accesorii";
constexpr char NoAccessoriesItem[] = "AccGr=---";
constexpr char AccessoriesPrefix[] = "AccNo=";

// The panel at position 3 gives "3000". The factor keeps these items clear of plain positions,
// which AjusteazaElementeLaV12 takes to be 1 to 999.
QString OwnPartsItem(const TPanou& panel) {
    return QString::number(panel.FPozitie * 1000);
}

// A single remark with text is enough; without remarks only the parts count.
bool HasPartsOrRemark(const TPanou& panel) {
    return ArePrLegAdausTocAcc(panel) || !std::ranges::all_of(panel.FObservatii, &QString::isEmpty);
}

/// A window, or the parts of a panel that are none of its windows.
struct TGroupMember {
    const TObjComanda* Item;
    const TPanou* Panel = nullptr; ///< that it is, or stands in

    // A panel's own member has the panel itself as its item. A window outside panels has a null
    // Panel, so it differs as well and counts as a window.
    bool IsWindow() const { return Item != Panel; }
    bool IsIncluded() const {
        return IsWindow() ? Item->InclusInComanda() : Panel->FInclusInComandaPrLegAdausTocAcc;
    }
    QString Text() const {
        return IsWindow() ? QString::number(Item->FPozitie) : OwnPartsItem(*Panel);
    }
};

// A panel comes first, directly followed by its windows, and lists built from this keep that
// order.
std::vector<TGroupMember> MembersOf(const TComandaCFU& order) {
    std::vector<TGroupMember> members;
    for (const TObjComanda* item : order.Obiecte()) {
        const TPanou* panel = AsPanel(*item);
        members.push_back({item, panel});
        if (panel)
            for (const TFereastraUsa* window : panel->FerestreUsi())
                members.push_back({window, panel});
    }
    return members;
}

/// What the settings can ask to be alike in an order.
struct TCaracteristiciObj {
    QStringList OfAll;     ///< series and colour
    QStringList OfWindows; ///< a panel's own parts go with any of these

    // Values are appended in a fixed order and compared by place, so two members can be compared
    // only under the same settings. The series adds two entries whether or not the subseries is
    // asked for.
    TCaracteristiciObj(const TSetariOV& settings, const TObjComanda& item) {
        if (settings.MediuDeLucru_cbxImparteCom_Serie)
            OfAll << item.FSerieProfile
                  << (settings.MediuDeLucru_cbxImparteCom_SerieSiSubSerie ? item.FSubSerieProfile
                                                                          : "");
        if (settings.MediuDeLucru_cbxImparteCom_Culoare)
            OfAll << item.FCuloare.CuloareCompleta();
        if (settings.MediuDeLucru_cbxImparteCom_FN)
            OfWindows << QString::number(AreIntradevarFormeNereg(item, mnfuToate));
        if (settings.MediuDeLucru_cbxImparteCom_AcelasiPr)
            OfWindows << QString::number(ToateLaturileToculuiAuAcelasiProfil(item));
        if (settings.MediuDeLucru_cbxImparteCom_FeroFerUsa)
            OfWindows << QString::number(AreFeronerieDeUsa(item));
        if (settings.MediuDeLucru_cbxImparteCom_CoduriToc)
            OfWindows << CodToc(item);
        if (settings.MediuDeLucru_cbxImparteCom_CoduriCcv)
            OfWindows << CodCercevea(item);
        if (settings.MediuDeLucru_cbxImparteCom_TipFereastra)
            OfWindows << TipFereastra(item);
    }
};

// Only these settings split an offer. Those for whole panels, panel profiles and subseries merely
// refine a split, and have no effect by themselves.
bool GroupsOrders(const TSetariOV& s) {
    return s.MediuDeLucru_cbxImparteCom_Serie || s.MediuDeLucru_cbxImparteCom_Culoare ||
           s.MediuDeLucru_cbxImparteCom_FN || s.MediuDeLucru_cbxImparteCom_AcelasiPr ||
           s.MediuDeLucru_cbxImparteCom_FeroFerUsa || s.MediuDeLucru_cbxImparteCom_CoduriToc ||
           s.MediuDeLucru_cbxImparteCom_CoduriCcv || s.MediuDeLucru_cbxImparteCom_TipFereastra ||
           s.MediuDeLucru_cbxImparteCom_AccGr;
}

/// Takes the first of those that wait, and all that are like it.
QStringList TakeGroup(const TSetariOV& settings, std::vector<TGroupMember>& waiting) {
    const bool keepsPanelsWhole = settings.MediuDeLucru_cbxImparteCom_PastreazaPanourileIntregi;
    const auto traitsOf = [&](const TGroupMember& member) {
        // With whole panels, every member of a panel is judged by the panel's traits, so they are
        // all taken or all left together.
        return TCaracteristiciObj(settings,
                                  keepsPanelsWhole && member.Panel ? *member.Panel : *member.Item);
    };
    const TCaracteristiciObj first = traitsOf(waiting.front());
    QStringList group;
    std::vector<TGroupMember> others;
    for (const TGroupMember& member : waiting) {
        const TCaracteristiciObj traits = traitsOf(member);
        const bool goesWithAny = !member.IsWindow() && !keepsPanelsWhole;
        if (traits.OfAll == first.OfAll && (goesWithAny || traits.OfWindows == first.OfWindows))
            group.append(member.Text());
        else
            others.push_back(member);
    }
    waiting = others;
    return group;
}

QStringList ListsOfGroups(TComandaCFU& offer) {
    const TSetariOV& settings = offer.FOVEng.SetariOV();
    const bool byAccessoryGroups = settings.MediuDeLucru_cbxImparteCom_AccGr;
    // When accessory groups get orders of their own, each list of windows or parts ends with the
    // item that excludes accessories, lest they be ordered twice.
    const QString end = byAccessoryGroups && !settings.MediuDeLucru_cbxImparteCom_AccGrInclusivPeFer
                            ? QString(',') + NoAccessoriesItem
                            : "";
    std::vector<TGroupMember> waiting = MembersOf(offer);
    QStringList lists;

    if (settings.MediuDeLucru_cbxImparteCom_ProfilePanou &&
        FirstThat(offer.Panouri(), ArePrLegAdausTocAcc)) {
        QStringList parts;
        for (const TPanou* panel : AllThat(offer.Panouri(), HasPartsOrRemark))
            parts.append(OwnPartsItem(*panel));
        lists.append(parts.join(',') + end);
        // The parts have their list now; left here, they would be grouped a second time with the
        // windows.
        std::erase_if(waiting, [](const TGroupMember& member) { return !member.IsWindow(); });
    }

    // A panel with only a remark may join a group but doesn't keep the loop going, so the loop can
    // end with some still waiting.
    const auto needsOrder = [](const TGroupMember& member) {
        return member.IsWindow() || ArePrLegAdausTocAcc(*member.Panel);
    };
    const qsizetype listsBefore = lists.size();
    while (!offer.AscundeFerUsi() && std::ranges::any_of(waiting, needsOrder))
        lists.append(TakeGroup(settings, waiting).join(',') + end);

    if (byAccessoryGroups) {
        for (const QString& group : CreeazaListaDinText(GrupeAccesorii(offer)))
            if (!group.trimmed().isEmpty())
                lists.append("AccGr=" + group.trimmed());
    } else if (offer.FAccesorii->Count() > 0 && lists.size() > listsBefore) {
        // The order's accessories go with the first list, which is that of the panel parts if
        // there is one, but only if the loop has added a list. Otherwise they get a list to
        // themselves.
        lists.front() += QString(',') + OwnAccessoriesItem;
    } else if (offer.FAccesorii->Count() > 0) {
        lists.append(OwnAccessoriesItem);
    }
    return lists;
}

QString ListOfAll(const TComandaCFU& offer) {
    QStringList items;
    for (const TGroupMember& member : MembersOf(offer))
        if (member.IsWindow() || HasPartsOrRemark(*member.Panel))
            items.append(member.Text());
    // Accessories are named here only when all of them are included; a partial choice is left out.
    if (offer.FAccesorii->Count() > 0 && offer.FAccesorii->IncluseToateInComanda())
        items.append(OwnAccessoriesItem);
    return items.join(',');
}

/// What a placed order includes of the accessories that aren't its windows' and panels' alone.
QStringList AccessoryItems(const TComandaCFU& order) {
    if (order.SuntExcluseToateAccesoriile())
        return {NoAccessoriesItem};
    if (order.EsteInclusDoarOGrupaDeAcc())
        return AreAccesoriiIncluseInComanda(order) ? ItemsOfIncludedGroup(order, false)
                                                   : QStringList();
    // Each place is "0." and an index from zero. Of three accessories with the second excluded,
    // this gives "AccNo=0.0;0.2"; with none excluded, the single word for all of them.
    const TAccesorii& own = *order.FAccesorii;
    QStringList places;
    for (int index = 0; index < own.Count(); ++index)
        if (own.InclusInComandaV12(index))
            places.append("0." + QString::number(index));
    if (places.isEmpty())
        return {};
    return {places.size() == own.Count() ? OwnAccessoriesItem
                                         : AccessoriesPrefix + places.join(';')};
}

QStringList Without(QStringList items, const QStringList& others) {
    items.removeIf([&](const QString& item) { return others.contains(item); });
    return items;
}

/// Both lists are a group and its accessories: "AccGr=Rulouri,AccNo=0.2;3.0".
TElementeImpartite SplitAccessories(const TComandaCFU& order, const QString& elemente,
                                    const QString& chosen) {
    // A list that names just the group stands for all its accessories, so it is spelled out before
    // anything can be taken from it.
    QStringList had = ItemsOfElementList(order, elemente);
    if (had.size() == 1 && had.front().startsWith("AccGr="))
        had = ItemsOfIncludedGroup(order, true);
    const QStringList moves = ItemsOfElementList(order, chosen);
    if (had.size() != 2 || moves.size() != 2)
        return {-5};
    const auto listed = [](const QString& item) {
        // The array's size counts its closing null, so one less is the length of the prefix to cut
        // off.
        return ImparteTextInLista(item.mid(sizeof AccessoriesPrefix - 1), ';', true).Lines();
    };
    const QStringList all = listed(had[1]);
    const QStringList stay = Without(all, listed(moves[1]));
    // Both parts must get something: a choice of everything, or of nothing that the order has, is
    // refused.
    if (stay.isEmpty() || stay == all)
        return {-6};
    return {0, moves[0] + ',' + AccessoriesPrefix + stay.join(';'), chosen};
}

} // namespace

QStringList ElementListsOfOrders(TComandaCFU& offer) {
    const QStringList lists = GroupsOrders(offer.FOVEng.SetariOV()) ? ListsOfGroups(offer)
                                                                    : QStringList(ListOfAll(offer));
    // Callers get at least one entry even when grouping finds nothing to order.
    return lists.isEmpty() ? QStringList("") : lists;
}

QString AjusteazaElementeLaV12(const TComandaCFU& order, const QString& elemente) {
    QStringList items;
    for (const QString& item : ItemsOfElementList(order, elemente)) {
        // Text that is no number becomes 0 and passes through unchanged, like "2000" or a window's
        // position. If panel 2 has parts and windows 3 and 4, "2,5" becomes "2000,3,4,5".
        const int position = item.toInt();
        const TPanou* panel =
            position >= 1 && position <= 999 ? order.PanouDupaPozitie(position) : nullptr;
        if (!panel) {
            items.append(item);
            continue;
        }
        if (ArePrLegAdausTocAcc(*panel))
            items.append(OwnPartsItem(*panel));
        for (const TFereastraUsa* window : panel->FerestreUsi())
            items.append(QString::number(window->FPozitie));
    }
    return items.join(',');
}

QString ElementeActuale(const TComandaCFU& order) {
    QStringList now;
    for (const TGroupMember& member : MembersOf(order))
        if (member.IsIncluded())
            now.append(member.Text());
    now += AccessoryItems(order);
    const QStringList before = ItemsOfElementList(order, order.FElementeLaSalvare);
    // Sets ignore order and repetition, so the stored text is kept, wording included, unless the
    // elements themselves differ.
    const bool isUnchanged = QSet(now.begin(), now.end()) == QSet(before.begin(), before.end());
    return isUnchanged ? order.FElementeLaSalvare : now.join(',');
}

TElementeImpartite SplitElementList(const TComandaCFU& order, const QString& elemente,
                                    const QString& chosen) {
    if (order.EsteInclusDoarOGrupaDeAcc())
        return SplitAccessories(order, elemente, chosen);
    const QStringList had = Without(ItemsOfElementList(order, elemente), {NoAccessoriesItem});
    // What moves is derived from what stays, so chosen items that the order lacks drop out. From
    // 1, 2, 3 with 2 and 9 chosen, 1 and 3 stay and 2 moves.
    const QStringList stay = Without(had, ItemsOfElementList(order, chosen));
    const QStringList moves = Without(had, stay);
    if (moves.isEmpty())
        return {-7};
    if (stay.isEmpty())
        return {-8};
    // Where the accessories have orders of their own, neither part has them.
    const QString end =
        order.SuntExcluseToateAccesoriile() ? QString(", ") + NoAccessoriesItem : "";
    return {0, stay.join(',') + end, moves.join(',') + end};
}
