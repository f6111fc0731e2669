#include "apps/admin/pages/service_restart.h"

#include "platform/settings/settings.h"

#include <QProcess>

QStringList WebServerRestartCommand() {
    constexpr char section[] = "\\SOFTWARE\\Norvend\\OVTarkon";
    const TMemIniFile settings = MachineSettings();
    return QProcess::splitCommand(
               settings.ReadString(section, "ComandaRepornire", "systemctl restart")) +
           QStringList(settings.ReadString(section, "ServiciuWebServer", "OVTarkon_WebServer"));
}

void RestartService(QObject* owner, const QStringList& command,
                    const std::function<void(const QString& error)>& done) {
    auto* process = new QProcess(owner);
    process->setProcessChannelMode(QProcess::MergedChannels);
    QObject::connect(process, &QProcess::errorOccurred, owner, [=](QProcess::ProcessError error) {
        if (error != QProcess::FailedToStart)
            return; // whatever else happens ends the process, which is told below
        done(command.first() + ": " + process->errorString());
        process->deleteLater();
    });
    QObject::connect(
        process, &QProcess::finished, owner, [=](int code, QProcess::ExitStatus status) {
            const QString output = QString::fromLocal8Bit(process->readAll()).trimmed();
            if (status == QProcess::NormalExit && code == 0)
                done({});
            else
                done(output.isEmpty() ? command.join(' ') + ": " + QString::number(code) : output);
            process->deleteLater();
        });
    process->start(command.first(), command.mid(1), QIODevice::ReadOnly);
}
