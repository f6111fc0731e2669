#pragma once

#include "tracking/client-core/reading/registration/answer.h"

class TDataModuleTarkonClient;

enum class TCodeKind {
    Empty,     ///< nothing was read
    Login,     ///< a badge
    LogOff,    ///< log off the user
    SwitchOff, ///< switch the computer off
    Refused,   ///< nobody is logged in, or the workstation isn't set up
    Read,      ///< what the data module does, also for a code that isn't found
    Failed,    ///< an error, and nothing is registered
};

/// What a code did, for the screen.
struct TCodeAnswer {
    TCodeKind Kind = TCodeKind::Empty;
    QString CodCurent = {}; ///< the code that was recognised
    TpnlMesajMare Mesaj = {};
};

/// Carries out a code that was read at the workstation: a badge logs in, other codes are for
/// whoever is logged in. Connects first when the server was away. Logging off and switching off are
/// left to the program. Never raises: an error is an answer, too, and the next code may succeed.
TCodeAnswer ProceseazaCodCitit(TDataModuleTarkonClient& data, const QString& code);
