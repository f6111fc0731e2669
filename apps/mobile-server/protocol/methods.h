#pragma once

#include "platform/remote/methods.h"

// What hand-helds and their server say to each other. Lists are texts whose lines end with CR LF.

/// The colour in which a worker sees an answer.
enum TMsgColor {
    mcVerde = 0, ///< done
    mcAqua = 1,  ///< accepted, waiting for the next scan
    mcRosu = 2,  ///< refused or failed
    mcAlb = 3,
};

/// What a hand-held needs to know when it is logged in.
struct TRaspunsLogin {
    QString OutListaCodConfig; ///< the configurations
    QString OutListaDenConfig; ///< their names, in the same order
    QString OutOptiuni;        ///< of the chosen one, as OptiuniPocklet answers them
    QString OutPrefixeLogin;   ///< a code that holds one of these may be a badge: screens hide it
    bool Result = false;       ///< whether the badge is accepted; the others are empty otherwise
    auto Values() {
        return std::tie(OutListaCodConfig, OutListaDenConfig, OutOptiuni, OutPrefixeLogin, Result);
    }
};

struct TRaspunsMesaj {
    QString OutMsg;
    int OutMsgColor = mcAlb;
    QDateTime OutLogTime;
    auto Values() { return std::tie(OutMsg, OutMsgColor, OutLogTime); }
};

struct TRaspunsLivrare {
    QString OutItems;
    QString OutMsg;
    int OutMsgColor = mcAlb;
    bool OutLivrareFinalizata = false;
    QDateTime OutLogTime;
    auto Values() {
        return std::tie(OutItems, OutMsg, OutMsgColor, OutLivrareFinalizata, OutLogTime);
    }
};

struct TRaspunsDispLivrare {
    QString OutCodTransport;
    QString OutItems;
    bool Result = false; ///< false: there is no such delivery order
    auto Values() { return std::tie(OutCodTransport, OutItems, Result); }
};

struct TRaspunsDispLivrare2 {
    QString OutCodTransport; ///< of a group: those of its orders, separated by ","
    QString OutItems;
    bool OutLivrareFinalizata = false;
    bool Result = false;
    auto Values() { return std::tie(OutCodTransport, OutItems, OutLivrareFinalizata, Result); }
};

struct TRaspunsPachet {
    int NrArtIntrod = 0;
    QString OutItems;
    QString OutMsg;
    int OutMsgColor = mcAlb;
    QDateTime OutLogTime;
    auto Values() { return std::tie(NrArtIntrod, OutItems, OutMsg, OutMsgColor, OutLogTime); }
};

struct TRaspunsPachet2 {
    int NrArtIntrod = 0;
    QString OutOrderItems;
    QString OutItems;
    QString OutMsg;
    int OutMsgColor = mcAlb;
    QDateTime OutLogTime;
    auto Values() {
        return std::tie(NrArtIntrod, OutOrderItems, OutItems, OutMsg, OutMsgColor, OutLogTime);
    }
};

struct TRaspunsLocatiiComanda {
    QString OutItems;
    QString OutCoduriInterne; ///< the orders that match
    QString OutMsg;
    bool Result = false; ///< one order was found, and OutItems tells where its elements lie
    auto Values() { return std::tie(OutItems, OutCoduriInterne, OutMsg, Result); }
};

struct TRaspunsLocatiiTocCcv {
    QString OutListaRame;
    QString OutMsg;
    int OutMsgColor = mcAlb;
    bool Result = false; ///< always: the colour tells
    auto Values() { return std::tie(OutListaRame, OutMsg, OutMsgColor, Result); }
};

namespace mobile {

#define REMOTE_METHOD(name, ...)                                                                   \
    inline constexpr TRemoteMethod<__VA_ARGS__> name{"TDataSnapTarkonMobile." #name};
#include "apps/mobile-server/protocol/methods.inc"
#undef REMOTE_METHOD

} // namespace mobile
