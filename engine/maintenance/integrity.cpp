#include "engine/maintenance/integrity.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/structure.h"
#include "foundation/files/files.h"
#include "foundation/settings/setari_date.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "platform/base/paths.h"
#include "platform/settings/ini_file.h"

#include <QDir>

namespace {

constexpr char RegisterFile[] = "LastModified.ini";
constexpr char RegisterSection[] = "Modified";

/// When the file was written, in days since 1899-12-30 of the local calendar.
QString WriteTimeText(const QString& fileName) {
    const QDateTime time = QFileInfo(fileName).lastModified();
    return RealInTextCuPunct(double(QDate(1899, 12, 30).daysTo(time.date())) +
                             time.time().msecsSinceStartOfDay() / 86'400'000.0);
}

void CheckTableFile(const TOVEngineBase& engine, const QFileInfo& file) {
    StergeAtributReadOnly(file.filePath());
    if (file.size() == 0)
        throw EFormatError(file.fileName() + " file size is 0");
    TSetariDateCDS* settings = engine.VarOV().SetariDate.get();
    if (settings && file.fileName().compare("SetariDate.cds", Qt::CaseInsensitive) == 0) {
        settings->SalveazaSetari();
        settings->InchideFisierSetari();
    }
    TZDClientDataSet table;
    table.LoadFromFileMsgPlus(file.filePath());
    ConvertesteCDSLaUnicode(table, file.filePath());
}

} // namespace

bool VerificaIntegritateaTabelelor(TOVEngineBase& engine) {
    const QString status = engine.RS().rsSeVerificaIntegritateaDatelor;
    engine.AfiseazaMesajStare(status);
    if (engine.BazaDeDateBlocata())
        return true;
    const QDir folder(engine.DateCache().Folder());
    TMemIniFile sound(folder.filePath(RegisterFile));
    bool changed = false;
    for (const QFileInfo& file : folder.entryInfoList({"*.cds"}, QDir::Files | QDir::Hidden)) {
        if (sound.ReadString(RegisterSection, file.fileName()) == WriteTimeText(file.filePath()))
            continue;
        engine.AfiseazaMesajStare(status + " (" + file.fileName() + ")");
        try {
            CheckTableFile(engine, file);
        } catch (const Exception& error) {
            engine.AddToLog(error.Message());
            QFile::remove(PathBelowFolder(folder.path(), "SeriiProfile.cds"));
            engine.FswBazaDateDisponibila = false;
            engine.ShowMessage(
                FormatText(engine.RS().rsFisierXDefectReincarcareDate, {file.filePath()}));
            return false;
        }
        sound.WriteString(RegisterSection, file.fileName(), WriteTimeText(file.filePath()));
        changed = true;
    }
    if (changed)
        sound.UpdateFile();
    return true;
}

void InregistreazaDataFisierului(const TOVEngineBase& engine, const QString& fileName) {
    const QFileInfo file(fileName);
    if (engine.BazaDeDateBlocata() || !fileName.endsWith(".cds", Qt::CaseInsensitive) ||
        !file.exists())
        return;
    TIniFile sound(engine.DateCache().Folder() + RegisterFile);
    if (const QString time = WriteTimeText(fileName);
        sound.ReadString(RegisterSection, file.fileName()) != time)
        sound.WriteString(RegisterSection, file.fileName(), time);
}
