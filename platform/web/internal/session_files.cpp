/*
 * Keeps a session's files in a table by random token and makes the addresses under which they are
 * served: folder, token, then the file's name. The table is touched only under FLock, and Find
 * answers a copy, so a file in use outlives its Remove.
 */
#include "platform/web/internal/session_files.h"

#include "platform/base/random.h"

#include <QUrl>

QString RandomToken() {
    return QString::fromLatin1(RandomBytes(16).toHex());
}

QByteArray PictureType(const QByteArray& picture) {
    if (picture.startsWith("\x89PNG"))
        return "image/png";
    if (picture.startsWith("\xFF\xD8\xFF"))
        return "image/jpeg";
    if (picture.startsWith("GIF8"))
        return "image/gif";
    if (picture.startsWith("BM"))
        return "image/bmp";
    if (picture.startsWith("RIFF") && picture.mid(8, 4) == "WEBP")
        return "image/webp";
    return {};
}

QString TSessionFiles::Add(TFile file) {
    const QString token = RandomToken();
    const QString name = QString::fromLatin1(QUrl::toPercentEncoding(file.Name));
    const std::lock_guard lock(FLock);
    FFiles.insert(token, std::move(file));
    return FFolder + token + "/" + name;
}

void TSessionFiles::Remove(const QString& address) {
    const std::lock_guard lock(FLock);
    // "/files/1/ab/x.png" without the folder "/files/1/" is "ab/x.png", whose first section "ab"
    // is the key.
    FFiles.remove(address.mid(FFolder.size()).section('/', 0, 0));
}

std::optional<TSessionFiles::TFile> TSessionFiles::Find(const QString& token) const {
    const std::lock_guard lock(FLock);
    const auto found = FFiles.find(token);
    return found == FFiles.end() ? std::nullopt : std::optional(*found);
}
