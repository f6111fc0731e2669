/*
 * Serves files by relative path, from a folder or, while an archive is open, from that archive
 * alone. Lookups go through GasesteFisier, which first lets RevalideazaArhiva swap a changed
 * archive and then describes the file as it stands; Citeste reads what was described. Tables take
 * one step more: ParsedTable keeps a parsed copy by path, good as long as the file's date and size
 * stay the same, and OpenTable copies it into the caller's data set. Saving, deleting or renaming
 * a file drops its parsed copy, and closing the archive drops them all.
 */
#include "foundation/cache/folder_cache.h"

#include "foundation/cache/container_manager.h"
#include "foundation/files/files.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/base/paths.h"

#include <QDirIterator>

#include <thread>

/// A file that exists, as it stands now.
struct TFolderCache::TFisier {
    QString Path;
    // -1 for a file of the folder; otherwise Name stays empty. The number holds only for the
    // archive that is open now, so don't keep a TFisier past the next lookup or change.
    int Index = -1; ///< in the archive
    QString Name;   ///< in the folder
    QDateTime Date;
    qint64 Size = 0;

    TCachedFile Cached() const { return {Path, Date, Size}; }
};

namespace {

QString KeyOfPath(const QString& path) {
    // Lower case lets "Serii.cds" and "SERII.cds" share one parsed table.
    return CleanRelativePath(path).toLower();
}

} // namespace

TFolderCache::TFolderCache(const QString& folder, const QString& containerName,
                           const QString& rootFolder, IGenericGestiuneContainere* containers)
    : FFolder(QDir(folder).path() + "/"), FContainerName(containerName), FRootFolder(rootFolder),
      FContainere(containers) {}

TFolderCache::~TFolderCache() = default;

QFileInfo TFolderCache::FileOfFolder(const QString& path) {
    // A reference into the hash, so the name found below is remembered for the next call. The
    // search is repeated only when the remembered file has gone.
    QString& name = FNamesOnDisk[path];
    QFileInfo file(name);
    if (name.isEmpty() || !file.exists()) {
        name = PathBelowFolder(FFolder, path);
        file.setFile(name);
    }
    return file;
}

// With an archive open, a file that stands only in the folder counts as missing. The archive is
// checked first, because a number taken from one that is then replaced could mean another entry.
std::optional<TFolderCache::TFisier> TFolderCache::GasesteFisier(const QString& path) {
    RevalideazaArhiva();
    if (FArhiva) {
        const int index = FArhiva->IndexOf(path);
        if (index < 0)
            return std::nullopt;
        const TArhFileInfo& entry = FArhiva->FileInfo(index);
        return TFisier{path, index, {}, entry.Date, entry.Size};
    }
    const QFileInfo file = FileOfFolder(path);
    // A folder of that name counts as missing too.
    if (!file.isFile())
        return std::nullopt;
    return TFisier{path, -1, file.filePath(), file.lastModified(), file.size()};
}

// Doesn't check the archive again: `file` has to come from a GasesteFisier call with nothing in
// between that changes or swaps the archive.
QByteArray TFolderCache::Citeste(const TFisier& file) {
    if (file.Index < 0)
        return ReadWholeFile(file.Name);
    const std::optional<QByteArray> content = FArhiva->ExtractFile(file.Index);
    if (!content)
        throw EFormatError(FullName(file.Path) + ": the archive's index tells another size");
    return *content;
}

// For messages only: "Date.ov17b/Serii.cds" in an archive, without its folder, but the full path
// in a folder.
QString TFolderCache::FullName(const QString& path) const {
    return (FArhiva ? FArhivaOVFile + "/" : FFolder) + path;
}

// ---- files

bool TFolderCache::FileExists(const QString& path) {
    return GasesteFisier(path).has_value();
}

QDateTime TFolderCache::GetFileDate(const QString& path) {
    const std::optional<TFisier> file = GasesteFisier(path);
    return file ? file->Date : QDateTime();
}

QByteArray TFolderCache::OpenFile(const QString& path) {
    const std::optional<TFisier> file = GasesteFisier(path);
    if (!file)
        throw EFileError(FullName(path) + "\r\nFile not found!");
    return Citeste(*file);
}

TStringList TFolderCache::OpenStrings(const QString& path) {
    TStringList lines;
    lines.SetText(QString::fromUtf8(OpenFile(path)));
    return lines;
}

void TFolderCache::SaveFile(const QString& path, const QByteArray& content, bool uncompressed) {
    RevalideazaArhiva();
    // Dropped before the write, so a write that fails costs no more than parsing the file again.
    FParsedTables.erase(KeyOfPath(path));
    if (FArhiva) {
        // Changes only the open archive; ArhivaOV_SaveMemoryArchive brings it to the disk.
        FArhiva->AddFile(path, content, uncompressed ? TArhOption::Uncompressed : TArhOptions());
        return;
    }
    const QString name = PathBelowFolder(FFolder, path);
    if (name.isEmpty())
        throw EFileError(path + ": no name for a file of the design data");
    const QDateTime before = QFileInfo(name).lastModified();
    ReplaceFile(name, content);
    // Tables that are open on the file tell by its date that it has changed.
    QFile file(name);
    // Two writes within one tick of the file system's clock, or a clock set back, would leave the
    // date as it was or earlier. A file of 12:00:00.500 that gets the same date again is moved to
    // .501. ReadWrite is needed because setFileTime wants an open file and WriteOnly would empty
    // it.
    if (QFileInfo(name).lastModified() <= before && file.open(QIODevice::ReadWrite))
        file.setFileTime(before.addMSecs(1), QFile::FileModificationTime);
}

void TFolderCache::DeleteFile(const QString& path) {
    const std::optional<TFisier> file = GasesteFisier(path);
    // Deleting a missing file is no error; one that can't be removed from the folder raises
    // EFileError.
    if (!file)
        return;
    FParsedTables.erase(KeyOfPath(path));
    if (file->Index >= 0)
        FArhiva->DeleteFile(file->Index);
    else if (QFile stored(file->Name); !stored.remove())
        throw EFileError(file->Name + ": " + stored.errorString());
}

bool TFolderCache::RenameFile(const QString& path, const QString& newPath) {
    const std::optional<TFisier> file = GasesteFisier(path);
    const QString newName = PathBelowFolder(FFolder, newPath);
    FParsedTables.erase(KeyOfPath(path));
    FParsedTables.erase(KeyOfPath(newPath));
    // False for a missing file, an entry of an archive, or a new name that is already taken, since
    // QFile::rename doesn't overwrite.
    return file && file->Index < 0 && !newName.isEmpty() && QFile::rename(file->Name, newName);
}

TStringList TFolderCache::GetFilesWithExtensionRecursive(const QString& subPath,
                                                         const QString& extension) {
    RevalideazaArhiva();
    const QString clean = CleanRelativePath(subPath);
    // A sub-path of which nothing is left after cleaning is refused; going on would list the whole
    // folder.
    if (clean.isEmpty() && !subPath.isEmpty())
        return {};
    QStringList paths; // from the sub-path on
    if (FArhiva) {
        // The slash keeps "Images" from matching "Images2/4.jpg". "Images/Termopan/4.jpg" is cut
        // to "Termopan/4.jpg" and returned as "Termopan\4.jpg".
        const QString start = clean.isEmpty() ? QString() : clean + "/";
        for (int i = 0; i < FArhiva->Count(); ++i) {
            const QString& path = FArhiva->FileInfo(i).Path;
            if (path.startsWith(start, Qt::CaseInsensitive))
                paths.append(path.mid(start.size()));
        }
    } else {
        const QDir top(clean.isEmpty() ? FFolder : PathBelowFolder(FFolder, clean));
        QDirIterator files(top.path(), QDir::Files, QDirIterator::Subdirectories);
        while (files.hasNext())
            paths.append(top.relativeFilePath(files.next()));
        // QDirIterator promises no order. Entries of an archive keep the order of its index.
        paths.sort();
    }
    TStringList result;
    for (const QString& path : paths) {
        if (path.endsWith(extension, Qt::CaseInsensitive))
            result.Add(QString(path).replace('/', '\\'));
    }
    return result;
}

// ---- tables

const TZDClientDataSet& TFolderCache::ParsedTable(const TFisier& file, int codePage) {
    TZDClientDataSet& table = FParsedTables[KeyOfPath(file.Path)];
    // The path is left out, because the same entry serves different spellings of it.
    const TCachedFile state{{}, file.Date, file.Size};
    if (!table.Active() || table.CachedFile != state || table.CodePage() != codePage) {
        table.Close();
        table.SetCodePage(codePage);
        table.LoadFromBytes(Citeste(file));
        // Noted only after loading has succeeded, so a failed load isn't taken for the file's
        // present state.
        table.CachedFile = state;
    }
    return table;
}

void TFolderCache::OpenTable(TZDClientDataSet& dataSet, const QString& path, TFisierLipsa missing) {
    const std::optional<TFisier> file = GasesteFisier(path);
    // The data set is left alone here, with any edits that it holds.
    if (file && dataSet.Active() && file->Cached() == dataSet.CachedFile)
        return;
    // Raised before the data set is touched, so it keeps its old rows.
    if (!file && missing == TFisierLipsa::Eroare)
        throw EFileError(FullName(path) + "\r\nFile not found!");
    dataSet.Close();
    // The path is noted before loading, so that ReOpenTable can try again after a missing or
    // damaged file. The empty date and size keep it from passing for loaded.
    dataSet.CachedFile = {path, {}, 0};
    if (!file)
        return;
    try {
        dataSet.OpenCopyOf(ParsedTable(*file, dataSet.CodePage()));
    } catch (const EFormatError& error) {
        // Only damaged content marks the archive; an EFileError passes through without doing so.
        if (FArhiva)
            FArhiva->MarcheazaBazaCaDefecta();
        throw EFormatError("Error loading " + path + ": " + error.Message());
    }
    dataSet.CachedFile = file->Cached();
}

void TFolderCache::ReOpenTable(TZDClientDataSet& dataSet, TFisierLipsa missing) {
    // Copied, because OpenTable overwrites the record that the path comes from.
    if (const QString path = dataSet.CachedFile.Path; !path.isEmpty())
        OpenTable(dataSet, path, missing);
}

void TFolderCache::SetTable(TZDClientDataSet& dataSet, const QString& path) {
    // Without date and size, the next OpenTable loads the file even if the data set is still open.
    dataSet.CachedFile = {path, {}, 0};
    if (!FileExists(path))
        dataSet.Close();
}

bool TFolderCache::FileChangedFromLastOpen(const TZDClientDataSet& dataSet) {
    const std::optional<TFisier> file = GasesteFisier(dataSet.CachedFile.Path);
    // A missing file counts as changed.
    return !file || file->Cached() != dataSet.CachedFile;
}

void TFolderCache::SaveTable(TZDClientDataSet& dataSet) {
    if (dataSet.Active() && FileExists(dataSet.CachedFile.Path))
        SaveTable(dataSet, dataSet.CachedFile.Path);
}

void TFolderCache::SaveTable(TZDClientDataSet& dataSet, const QString& path) {
    dataSet.MergeChangeLog();
    SaveFile(path, dataSet.SaveToBytes());
    // Looked up again for the date and size that the write gave the file; otherwise the data set
    // would take its own save for a change from outside.
    const std::optional<TFisier> file = GasesteFisier(path);
    dataSet.CachedFile = file ? file->Cached() : TCachedFile{path, {}, 0};
}

void TFolderCache::OpenTableValuta(TZDClientDataSet& dataSet, const QString& fileName) {
    if (!ValutaLocala) {
        OpenTable(dataSet, fileName, TFisierLipsa::InchideTabelul);
        return;
    }
    // A second cache, on the root folder and without an archive. On first use it gets a copy of
    // the design data's table, and from then on the two go separate ways.
    TFolderCache own(FRootFolder);
    if (!own.FileExists(fileName) && FileExists(fileName))
        own.SaveFile(fileName, OpenFile(fileName));
    own.OpenTable(dataSet, fileName, TFisierLipsa::InchideTabelul);
    // A table without both fields can't be used. Deleting it lets the next call copy the design
    // data's table again; this call leaves the data set closed.
    if (dataSet.Active() && !(dataSet.FindField("Ordine") && dataSet.FindField("Valoare"))) {
        dataSet.Close();
        own.DeleteFile(fileName);
    }
}

void TFolderCache::SaveTableValuta(TZDClientDataSet& dataSet, const QString& fileName) {
    if (ValutaLocala)
        TFolderCache(FRootFolder).SaveTable(dataSet, fileName);
    else
        SaveTable(dataSet, fileName);
}

// ---- the archive

TDeschidereArhiva TFolderCache::SetArhivaOVFile(const QString& fileName, int requestedVer,
                                                QString* errorText) {
    // Whatever comes of the new file, the former archive goes, along with additions that weren't
    // saved.
    CloseWithoutSave();
    const QString fullName = PathBelowFolder(FFolder, fileName);
    if (!QFileInfo::exists(fullName))
        return TDeschidereArhiva::Reusita;
    FLastRequestedVer = requestedVer;
    FLastArhivaOVFile = fileName;
    // Set before trying and cleared on success, so after a refusal it holds the date of the
    // refused file, and RevalideazaArhiva leaves that file alone until the date changes.
    FDataArhiveiRespinse = QFileInfo(fullName).lastModified();

    const auto refused = [errorText](TDeschidereArhiva reason, const QString& text) {
        if (errorText)
            *errorText = text;
        return reason;
    };
    auto archive = std::make_unique<TArhivaOV>(requestedVer);
    // Five tries with four pauses of a second between them. Only EFileError is tried again; damage
    // or lack of memory ends the loop at once.
    for (int triesLeft = 4;; --triesLeft) { // another program may hold the file
        try {
            archive->LoadFromFile(fullName);
            break;
        } catch (const EFileError& error) {
            if (triesLeft == 0)
                return refused(TDeschidereArhiva::Inaccesibila, error.Message());
        } catch (const EFormatError& error) {
            return refused(TDeschidereArhiva::Defecta, error.Message());
        } catch (const std::bad_alloc&) {
            return refused(TDeschidereArhiva::MemorieInsuficienta, fullName + ": out of memory");
        }
        std::this_thread::sleep_for(std::chrono::seconds(1));
    }
    FArhiva = std::move(archive);
    FArhivaOVFile = fileName;
    FDataArhiveiRespinse = {};
    return TDeschidereArhiva::Reusita;
}

void TFolderCache::RevalideazaArhiva() {
    // An open archive with unsaved changes stays even if its file has changed, since loading it
    // again would lose them. With none open, there is something to do only if RedeschideArhiva is
    // set and an archive was tried before.
    const bool current = FArhiva ? !FArhiva->FileChanged() || FArhiva->Modified()
                                 : !RedeschideArhiva || FLastArhivaOVFile.isEmpty();
    if (current)
        return;
    QString fileName = FLastArhivaOVFile;
    // When the former file is gone, the host may first put one in place; then the folder is
    // searched, and the name may differ from the former one.
    if (!QFileInfo::exists(PathBelowFolder(FFolder, fileName))) {
        if (FContainere)
            FContainere->PregatesteContainer(FFolder, FContainerName);
        fileName = CautaFisierArhivaOV(FFolder);
    }
    const QDateTime date = QFileInfo(PathBelowFolder(FFolder, fileName)).lastModified();
    // An open archive is replaced whatever the date. A closed one is tried unless it is the file
    // that was refused last.
    if (FArhiva || date != FDataArhiveiRespinse)
        SetArhivaOVFile(fileName, FLastRequestedVer);
}

QString TFolderCache::ArhivaOVFileName() const {
    return FArhiva ? FArhiva->FileName() : QString();
}

bool TFolderCache::TestArhivaOV_CRC() const {
    return FArhiva && FArhiva->TestCRC();
}

void TFolderCache::ArhivaOV_SaveMemoryArchive() {
    if (FArhiva)
        FArhiva->SaveMemoryArchive();
}

bool TFolderCache::ArhivaOV_ExtractAll(const QString& folder, TStringList* errors) {
    return FArhiva && FArhiva->ExtractAll(folder, errors);
}

void TFolderCache::CloseWithoutSave() {
    // The keys don't tell a folder's file from an archive's, so no parsed table may outlive the
    // change. FLastArhivaOVFile stays, for RevalideazaArhiva to find the archive again.
    FParsedTables.clear();
    FArhiva.reset();
    FArhivaOVFile.clear();
}

bool TFolderCache::ArhivaMarcataCuReloadBD() const {
    return QFileInfo::exists(FFolder + TArhivaOV::MarcajReloadBD);
}

void TFolderCache::StergeMarcajReloadBD() {
    QFile::remove(FFolder + TArhivaOV::MarcajReloadBD);
}
