#include "apps/web-workstation/session/main_module.h"

#include "platform/base/files.h"

#include <QDir>
#include <QFileInfo>

namespace {

/// Names come from browsers and from a table that people edit.
QString SoundPath(const TDataModuleTarkonClient& data, const QString& fileName) {
    return data.RootPath() + "files/" + QFileInfo(QString(fileName).replace('\\', '/')).fileName();
}

} // namespace

TUniMainModule::TUniMainModule(TWebSession& session, TPicturePool& pictures)
    : TTrackingWebModule(session), Pictures(pictures) {}

void TUniMainModule::SaveSound(const QString& fileName, const QByteArray& content) {
    const QString path = SoundPath(dmTarkonC, fileName);
    QDir().mkpath(QFileInfo(path).path());
    ReplaceFile(path, content);
}

QByteArray TUniMainModule::ReadSound(const QString& fileName) const {
    const QString path = SoundPath(dmTarkonC, fileName);
    return QFileInfo(path).isFile() ? ReadWholeFile(path) : QByteArray();
}
