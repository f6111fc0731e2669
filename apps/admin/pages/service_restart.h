#pragma once

#include <QStringList>

#include <functional>

class QObject;

/// The program that restarts the order-progress web server, and its arguments: the machine's
/// settings "ComandaRepornire" and "ServiciuWebServer".
QStringList WebServerRestartCommand();

/// Runs the command while the program goes on. `done` hears why it failed, or an empty text; it
/// isn't called after `owner` has gone.
void RestartService(QObject* owner, const QStringList& command,
                    const std::function<void(const QString& error)>& done);
