// What the checks have said about the items of an order.

#include "engine/design/names/display_names.h"
#include "engine/model/order.h"

namespace {

/// Where one kind of message is kept.
struct TMessageLists {
    TStringList TObjComanda::*OfItem;
    TStringList TObjComanda::*OfStrengthCheck;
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
        const auto* window = dynamic_cast<const TFereastraUsa*>(item);
        if (window && lists.OfHardware)
            for (const TOchi* opening : window->FOchiuri)
                add(opening->*lists.OfHardware);
    }
    return lines;
}

} // namespace

TStringList TComandaCFU::MsgErrStrings() const {
    return MessagesOfOrder(*this, Errors);
}

bool TComandaCFU::AreMsgErr() const {
    return !MsgErrStrings().IsEmpty();
}

QString TComandaCFU::MsgErrText() const {
    return MsgErrStrings().Text();
}

bool TComandaCFU::AreMsgBlockSave() const {
    return !MessagesOfOrder(*this, AgainstSaving).IsEmpty();
}

QString TComandaCFU::MsgBlockSaveText() const {
    return MessagesOfOrder(*this, AgainstSaving).Text();
}

bool TComandaCFU::AreMsgBlockReports() const {
    return !MessagesOfOrder(*this, AgainstReports).IsEmpty();
}

QString TComandaCFU::MsgBlockReportsText() const {
    return MessagesOfOrder(*this, AgainstReports).Text();
}
