/*
 * Gathers the messages that lie on an order's items into lines headed by the item's name. A table
 * of member pointers says which lists make up one kind of message, and a single walk over the
 * windows and panels reads them for whichever kind is asked. The queries make that walk anew at
 * each call, even those that answer yes or no, so they reflect the lists as they stand.
 */
#include "engine/design/orders/order_messages.h"

#include "engine/design/names/display_names.h"

namespace {

/// Where one kind of message is kept.
struct TMessageLists {
    TStringList TObjComanda::*OfItem;
    TStringList TObjComanda::*OfStrengthCheck;
    // Null for errors, which have no list on the openings, so the walk tests it before use.
    TStringList TOchi::*OfHardware;
};

constexpr TMessageLists Errors{&TObjComanda::FMsgErr, &TObjComanda::FMsgErr_Rezistenta, nullptr};
constexpr TMessageLists AgainstSaving{&TObjComanda::FMsgBlockSave,
                                      &TObjComanda::FMsgBlockSave_Rezistenta,
                                      &TOchi::FMsgBlockSave_IntroducereSetFeronerie};
constexpr TMessageLists AgainstReports{&TObjComanda::FMsgBlockReports,
                                       &TObjComanda::FMsgBlockReports_Rezistenta,
                                       &TOchi::FMsgBlockReports_IntroducereSetFeronerie};

/// Each after the name of its item.
TStringList MessagesOfOrder(const TComandaCFU& order, const TMessageLists& lists) {
    TStringList lines;
    for (const TObjComanda* item : order.ToateFerestreleSiPanourile()) {
        const auto add = [&](const TStringList& messages) {
            for (const QString& message : messages)
                lines.Add(FormateazaDenumire(*item, {.RO = true}) + ": " + message);
        };
        add(item->*lists.OfItem);
        add(item->*lists.OfStrengthCheck);
        // Null for a panel, whose openings are reached through its windows; those come up in the
        // walk as items themselves.
        const auto* window = dynamic_cast<const TFereastraUsa*>(item);
        if (window && lists.OfHardware)
            for (const TOchi* opening : window->FOchiuri)
                add(opening->*lists.OfHardware);
    }
    return lines;
}

} // namespace

TStringList MsgErrStrings(const TComandaCFU& order) {
    return MessagesOfOrder(order, Errors);
}

bool AreMsgErr(const TComandaCFU& order) {
    return !MsgErrStrings(order).IsEmpty();
}

QString MsgErrText(const TComandaCFU& order) {
    return MsgErrStrings(order).Text();
}

bool AreMsgBlockSave(const TComandaCFU& order) {
    return !MessagesOfOrder(order, AgainstSaving).IsEmpty();
}

QString MsgBlockSaveText(const TComandaCFU& order) {
    return MessagesOfOrder(order, AgainstSaving).Text();
}

bool AreMsgBlockReports(const TComandaCFU& order) {
    return !MessagesOfOrder(order, AgainstReports).IsEmpty();
}

QString MsgBlockReportsText(const TComandaCFU& order) {
    return MessagesOfOrder(order, AgainstReports).Text();
}
