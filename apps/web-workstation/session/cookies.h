#pragma once

#include "platform/web/web_session.h"

/// What a browser remembers of its workstation.
namespace cookies {

constexpr char Theme[] = "TalloxSrv_Theme";
constexpr char Lang[] = "TalloxSrv_Lang";
constexpr char CodConfig[] = "TalloxSrv_CodConfig";
constexpr char FullScr[] = "TalloxSrv_FullScr"; ///< "no" or anything else
constexpr char Statie[] = "TalloxSrv_Statie";
constexpr char Locatie[] = "TalloxSrv_Locatie";
constexpr char PrinterSrv[] = "TalloxSrv_PrinterSrv";       ///< the print agent's computer
constexpr char PrintDocXAuto[] = "TalloxSrv_PrintDocXAuto"; ///< printed after each read: 1 to 5

/// The printer of a document, from 1.
inline QString DocPrnName(int document) {
    return QString("TalloxSrv_Doc%1PrnName").arg(document);
}

constexpr int Days = 1000; ///< from the last visit

inline void Keep(TWebSession& session, const QString& name, const QString& value) {
    session.SetCookie(name, value, Days);
}

} // namespace cookies
