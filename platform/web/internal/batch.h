#pragma once

#include "platform/web/internal/session_files.h"

#include <QJsonArray>
#include <QJsonObject>

/// What goes to the browser at once: changes of states, then what follows from them, such as the
/// rows of a grid.
struct TWebBatch {
    std::shared_ptr<TSessionFiles> Files;
    int& LastId; ///< given to a widget so far
    int Number;
    QJsonArray Changes = {};
    QJsonArray Messages = {};
};
