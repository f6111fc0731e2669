#pragma once

#include <QByteArray>
#include <QHash>
#include <QString>

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>

/// What a session serves to its browser under names that nobody can guess. For all threads.
class TSessionFiles {
public:
    struct TFile {
        QByteArray Content;
        QByteArray ContentType;
        QString Name;
        bool IsDownload = false;
    };

    explicit TSessionFiles(const QString& folder) : FFolder(folder) {}

    QString Add(TFile file); ///< answers its address
    void Remove(const QString& address);
    /// Once a page asks for files, browsers may send large ones.
    bool TakesUploads() const { return FTakesUploads; }
    void TakeUploads() { FTakesUploads = true; }

    std::optional<TFile> Find(const QString& token) const; ///< the part behind the folder

private:
    const QString FFolder;
    std::atomic<bool> FTakesUploads = false;
    mutable std::mutex FLock;
    QHash<QString, TFile> FFiles; ///< by token
};

/// Keeps a file served while it lives.
class TServedFile {
public:
    TServedFile(std::shared_ptr<TSessionFiles> files, TSessionFiles::TFile file)
        : FFiles(std::move(files)), FAddress(FFiles->Add(std::move(file))) {}
    ~TServedFile() { FFiles->Remove(FAddress); }
    TServedFile(const TServedFile&) = delete;
    TServedFile& operator=(const TServedFile&) = delete;

    const QString& Address() const { return FAddress; }

private:
    std::shared_ptr<TSessionFiles> FFiles;
    QString FAddress;
};

/// 128 random bits as text.
QString RandomToken();

/// The content type of a picture by its first bytes; empty for what browsers don't draw safely.
QByteArray PictureType(const QByteArray& picture);
