/*
 * Works out where an installation keeps its files and creates the folders that it needs.
 * DeterminaCaiOV settles the root, fills a new one from an older version, then fills the record of
 * paths and makes the folders of the chosen catalogue. The search for an older root goes back
 * through the versions and weighs the plain folder against the copy of a packaged installation by
 * the age of their settings files. Paths are joined as plain text, so the folders passed between
 * these functions have to end with "/".
 */
#include "engine/core/folders.h"

#include "foundation/files/files.h"
#include "foundation/log/log_file.h"
#include "foundation/records/program_version.h"
#include "platform/base/errors.h"
#include "platform/base/paths.h"
#include "platform/settings/settings.h"

#include <QCoreApplication>
#include <QDir>

namespace {

constexpr char ProductBelowHome[] = "/Norvend/Orvanta";

// An empty folder would become "/", the root of the disk, so callers test for empty first.
QString WithSeparator(const QString& folder) {
    return folder.endsWith('/') ? folder : folder + '/';
}

bool IsFolder(const QString& path) {
    return !path.isEmpty() && QFileInfo(path).isDir();
}

void MakeFolder(const QString& folder) {
    // mkpath also succeeds for a folder that already exists, so this is raised only when there is
    // none afterwards.
    if (!QDir().mkpath(folder))
        throw EFileError(folder + ": the folder can't be created");
}

/// In the letter case that it has on disk: catalogues and their names come from Windows.
QString FolderOfCatalogue(const QString& parent, const QString& name) {
    // An empty path means that the name gives no folder below the parent, and it is refused before
    // anything is created.
    const QString folder = PathBelowFolder(parent, name);
    if (folder.isEmpty())
        throw EFileError(parent + name + ": the folder can't be created");
    MakeFolder(folder);
    return folder + '/';
}

QString RootOfVersion(int major, int minor) {
    return DosarProducator() + NumeVersiuneProdus(major, minor) + '/';
}

/// Empty when there is none.
QString LatestOlderRoot() {
    // From version 17 this tries 16.0, 15.0 and so on to 5.0, and then 4.2 and 4.1 below. The
    // first root found ends the search.
    for (int major = VersiuneCurenta().Major - 1; major >= 5; --major) {
        const QString plain = RootOfVersion(major, 0);
        const QString packaged = CaleInPachetMSIX(plain, major);
        // With only one of the two folders, that one is taken. With both, the newer settings file
        // decides; if neither has one, the answer is empty and the search goes on with the version
        // before.
        const QString root = !IsFolder(plain)     ? packaged
                             : packaged.isEmpty() ? plain
                                                  : CaleCuIniMaiNou(plain, packaged);
        if (!root.isEmpty())
            return root;
    }
    for (int minor : {2, 1})
        if (IsFolder(RootOfVersion(4, minor)))
            return RootOfVersion(4, minor);
    return {};
}

/// The engine starts with what could be copied.
void CarryOverOlderRoot(const QString& root) {
    const QString older = LatestOlderRoot();
    if (older.isEmpty())
        return;
    try {
        CopiazaDosar(older, root, {}, true);
    } catch (const EFileError& error) {
        // The log folder is made here because DeterminaCaiOV makes it only after this step, and
        // the copy may have failed before creating anything.
        MakeFolder(root + "Log");
        ScrieLinieLog(error.Message(), root + "Log/CarryOver.log");
    }
}

} // namespace

TCaiOrvanta DeterminaCaiOV(const QString& dataFolderName, const QString& rootPath) {
    const QString root = rootPath.isEmpty() ? CaleRadacinaImplicita() : WithSeparator(rootPath);
    // Must come before the first MakeFolder: creating "Log" also creates the root, which would
    // then no longer count as new, and nothing would be carried over.
    if (!IsFolder(root))
        CarryOverOlderRoot(root);
    MakeFolder(root + "Log");

    TCaiOrvanta folders;
    folders.sAppExePath = WithSeparator(QCoreApplication::applicationDirPath());
    folders.sRootPath = root;
    folders.sTempPath = WithSeparator(QDir::tempPath());
    folders.sDateLocalePath = root + "DateLocale/";
    folders.sConsumuriPath = root + "Consumuri/";
    folders.sRapunsEMail_Path = root + "RaspunsEMail/";
    MakeFolder(folders.sRapunsEMail_Path);

    folders.sDateFolder = dataFolderName;
    // The old folder gets a numbered name. A caller that named no catalogue is given this one; a
    // name that was passed in stays.
    if (IsFolder(root + "Date")) { // of a version that knew one catalogue only
        QDir(root).rename("Date", "Date 1");
        if (dataFolderName.isEmpty())
            folders.sDateFolder = "Date 1";
    }
    folders.sDatePath_DBNames = "DB_Names " + folders.sNumeContainerDate() + ".txt";
    // Without a catalogue the paths below stay unset, while those of the root are already filled
    // in.
    if (folders.sDateFolder.isEmpty())
        return folders;

    folders.sDatePath = FolderOfCatalogue(root, folders.sDateFolder);
    folders.sFastReport_Path = FolderOfCatalogue(folders.sDatePath, "FastReport");
    folders.sDateImgPath = FolderOfCatalogue(folders.sDatePath, "Images");
    folders.sDateScriptTablesPath = FolderOfCatalogue(folders.sDatePath, "ScriptTables");
    folders.sFormePredefPath = FolderOfCatalogue(folders.sDatePath, "FormePredef");
    return folders;
}

QString NumeVersiuneProdus(int major, int minor) {
    return QString("Orvanta%1.%2").arg(major).arg(minor);
}

QString NumeVersiuneProdusCurent() {
    return NumeVersiuneProdus(VersiuneCurenta().Major, VersiuneCurenta().Minor);
}

QString DosarProducator() {
    return UserSettingsFolder();
}

QString CaleRadacinaImplicita() {
    return DosarProducator() + NumeVersiuneProdusCurent() + '/';
}

QString CaleInPachetMSIX(const QString& folder, int version) {
    const QString appData = "/AppData/";
    const qsizetype home = folder.indexOf(appData);
    const qsizetype product = folder.indexOf(ProductBelowHome);
    // Both parts are needed: the first gives the user's home, the second the part that is repeated
    // inside the package.
    if (home < 0 || product < 0)
        return {};
    // Takes two characters after the product's name: "16.0" gives "16", and "5.0" gives "5.",
    // which becomes 5 without the point.
    if (version == 0)
        version = folder.mid(product + qstrlen(ProductBelowHome), 2).remove('.').toInt();

    const QDir packages(folder.left(home) + appData + "Local/Packages");
    // The "_" closes the number, so that version 1 doesn't match a package of version 17. The
    // first package that really holds the folder is taken.
    for (const QString& package :
         packages.entryList({QString("*orvanta.orvanta%1_*").arg(version)}, QDir::Dirs)) {
        const QString copy =
            packages.filePath(package) + "/LocalCache/Roaming" + folder.mid(product);
        if (IsFolder(copy))
            return copy;
    }
    return {};
}

QString CaleCuIniMaiNou(const QString& folder1, const QString& folder2) {
    const QFileInfo first(folder1 + "Orvanta.ini");
    const QFileInfo second(folder2 + "Orvanta.ini");
    // The second folder wins only with a strictly newer file, so equal times leave the first.
    if (second.exists() && (!first.exists() || second.lastModified() > first.lastModified()))
        return folder2;
    return first.exists() ? folder1 : QString();
}
