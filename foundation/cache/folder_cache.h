#pragma once

#include "foundation/cache/arhiva_ov.h"
#include "foundation/data/zd_client_dataset.h"

#include <QHash>

class IGenericGestiuneContainere;
class QFileInfo;

/// What opening a table does when its file is missing.
enum class TFisierLipsa { Eroare, InchideTabelul };

enum class TDeschidereArhiva {
    Reusita, ///< also when there is no such file
    MemorieInsuficienta,
    Inaccesibila,
    Defecta,
};

/// The files of the design data: tables, pictures and texts of a folder, or of one archive in it.
///
/// A path is a sub-path and a file name in one text ("Images\Termopan\4.jpg"). Either separator
/// serves, letter case makes no difference, and no path leads out of the folder. Used by one thread
/// at a time.
class TFolderCache {
public:
    explicit TFolderCache(const QString& folder, const QString& containerName = {},
                          const QString& rootFolder = {},
                          IGenericGestiuneContainere* containers = nullptr);
    ~TFolderCache();

    const QString& Folder() const { return FFolder; } ///< ends with a separator
    const QString& ContainerName() const { return FContainerName; }

    // Files. Reading a missing one raises EFileError: its full name, a line break and
    // "File not found!".
    bool FileExists(const QString& path);
    QDateTime GetFileDate(const QString& path); ///< invalid when missing
    QByteArray OpenFile(const QString& path);
    TStringList OpenStrings(const QString& path); ///< the lines of an UTF-8 text
    void SaveFile(const QString& path, const QByteArray& content, bool uncompressed = false);
    void DeleteFile(const QString& path);
    bool RenameFile(const QString& path, const QString& newPath); ///< never in an archive
    /// The files below a folder that end with the extension (".cfu"), as paths from there.
    TStringList GetFilesWithExtensionRecursive(const QString& subPath, const QString& extension);

    // Tables. One that shows the file as it still is isn't loaded again, and a file is parsed once
    // for all tables that are opened on it.
    bool TableExists(const QString& name) { return FileExists(name + ".cds"); }
    void OpenTable(TZDClientDataSet& dataSet, const QString& path,
                   TFisierLipsa missing = TFisierLipsa::Eroare);
    /// Opens the table's file again, if it ever had one.
    void ReOpenTable(TZDClientDataSet& dataSet, TFisierLipsa missing = TFisierLipsa::Eroare);
    /// Tells which file ReOpenTable will load. Closes the table when that is missing.
    void SetTable(TZDClientDataSet& dataSet, const QString& path);
    bool FileChangedFromLastOpen(const TZDClientDataSet& dataSet);
    /// Writes an open table to the file it came from, unless that is gone. Nothing stays in its
    /// change log.
    void SaveTable(TZDClientDataSet& dataSet);
    void SaveTable(TZDClientDataSet& dataSet, const QString& path);

    /// Whether the currency table is the installation's own, kept in the root folder.
    bool ValutaLocala = false;
    void OpenTableValuta(TZDClientDataSet& dataSet, const QString& fileName);
    void SaveTableValuta(TZDClientDataSet& dataSet, const QString& fileName);

    // The archive. One that disappears or is replaced is looked for and opened again by itself.
    /// Serves the files of this archive of the folder, and no longer those of the former one.
    TDeschidereArhiva SetArhivaOVFile(const QString& fileName, int requestedVer,
                                      QString* errorText = nullptr);
    bool ArhivaOV_Active() const { return FArhiva != nullptr; }
    const QString& ArhivaOVFile() const { return FArhivaOVFile; } ///< without the folder
    QString ArhivaOVFileName() const;                             ///< with the folder
    bool TestArhivaOV_CRC() const;
    /// Writes what was saved into the open archive to its file.
    void ArhivaOV_SaveMemoryArchive();
    bool ArhivaOV_ExtractAll(const QString& folder, TStringList* errors = nullptr);
    void CloseWithoutSave(); ///< serves the files of the folder again
    /// For sessions that outlive an exchange of the design data: an archive that was closed, or
    /// missing for a while, is opened again too.
    bool RedeschideArhiva = false;

    // A damaged archive leaves a marker that asks for the design data to be fetched again.
    bool ArhivaMarcataCuReloadBD() const;
    void StergeMarcajReloadBD();

private:
    struct TFisier;
    std::optional<TFisier> GasesteFisier(const QString& path);
    QByteArray Citeste(const TFisier& file);
    const TZDClientDataSet& ParsedTable(const TFisier& file, int codePage);
    QFileInfo FileOfFolder(const QString& path);
    QString FullName(const QString& path) const;
    void RevalideazaArhiva();

    QString FFolder;
    QString FContainerName;
    QString FRootFolder;
    IGenericGestiuneContainere* FContainere;
    QHash<QString, QString> FNamesOnDisk;                        ///< by path
    std::unordered_map<QString, TZDClientDataSet> FParsedTables; ///< by KeyOfPath
    std::unique_ptr<TArhivaOV> FArhiva;
    QString FArhivaOVFile;
    QString FLastArhivaOVFile;
    int FLastRequestedVer = 0;
    QDateTime FDataArhiveiRespinse; ///< of the archive file that didn't open
};
