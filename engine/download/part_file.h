#pragma once

#include <QString>

/// A download in a data folder: "NAME.partdb" while it grows, "NAME.newdb" once it is whole.
/// Meanwhile "NAME.partid" tells of which database it is a part. Raises EFileError.
class TPartFile {
public:
    /// The name comes from a server: raises Exception unless it is a plain file name.
    TPartFile(const QString& folder, const QString& name);

    QString FinishedName() const { return FName + ".newdb"; } ///< without the folder
    bool IsFinished() const;
    qint64 Size() const;

    /// Keeps a part of the same database; otherwise clears the folder of all downloads.
    void StartOrResume(const QString& databaseId);
    void Append(qint64 position, const QByteArray& bytes); ///< the position must be its end
    void Finish();
    void DeleteFinished();

private:
    QString PathOf(const char* extension) const { return FFolder + FName + extension; }

    QString FFolder;
    QString FName;
};
