#pragma once

#include <QString>

#include <functional>

class QObject;

/// How the order-progress web server is restarted: settings of this machine.
struct TServiceRestart {
    QString Command = "systemctl restart"; ///< a program and its first arguments; no shell reads it
    QString Service = "OVTarkon_WebServer"; ///< the last argument

    bool operator==(const TServiceRestart&) const = default;
};

// These raise EFileError.
TServiceRestart ReadServiceRestart();
void WriteServiceRestart(const TServiceRestart& restart);

/// Runs the command while the program goes on. `done` hears why it failed, or an empty text. When
/// `owner` goes first, the command isn't broken off and nobody is told.
void RestartService(QObject* owner, const TServiceRestart& restart,
                    const std::function<void(const QString& error)>& done);
