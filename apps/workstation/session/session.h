#pragma once

#include "tracking/client-core/reading/registration/answer.h"

#include <optional>

class Exception;
class TDataModuleTarkonClient;

enum class TCodeKind {
    Login,     ///< a badge
    LogOff,    ///< log off the user
    SwitchOff, ///< switch the computer off
    Refused,   ///< nobody is logged in, or the workstation isn't set up
    Read,      ///< an element, or a keyword of the data module
    NotFound,  ///< no element has that code
    Failed,    ///< an error, and nothing is registered
};

/// What a code did, for the screen.
struct TCodeAnswer {
    TCodeKind Kind;
    QString CodCurent = {}; ///< the code that was recognised
    TpnlMesajMare Mesaj = {};

    bool IsRefusal() const {
        return Kind == TCodeKind::Refused || Kind == TCodeKind::NotFound ||
               Kind == TCodeKind::Failed;
    }
};

/// Carries out a code that was read at the workstation: a badge logs in, other codes are for
/// whoever is logged in. Connects first when the server was away. Logging off and switching off are
/// left to the program. Never raises: an error is an answer, too, and the next code may succeed.
TCodeAnswer ProceseazaCodCitit(TDataModuleTarkonClient& data, const QString& code);

/// What the program itself does at such a code, whatever follows the keyword.
std::optional<TCodeKind> ProgramCommand(const QString& code);

/// What a worker reads of an error: first that the server is away, when it is.
QString TextForWorker(const TDataModuleTarkonClient& data, const Exception& error);
