#include "engine/maintenance/catalogue_maintenance.h"

#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/variables.h"
#include "engine/functions/order_passwords.h"
#include "engine/maintenance/dealer_glass.h"
#include "engine/maintenance/integrity.h"
#include "engine/maintenance/upgrades.h"
#include "foundation/cache/container_manager.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/files/files.h"
#include "foundation/records/program_version.h"
#include "foundation/settings/setari_date.h"
#include "foundation/text/unique_codes.h"
#include "foundation/translation/messages.h"

#include <QFileInfo>
#include <QRandomGenerator>
#include <QScopeGuard>

namespace {

int MajorOfVersion(int version) {
    return version / 1'000'000;
}

/// One that is refused only for its version is sound, and one that was written just now may still
/// be arriving.
bool IsDamagedArchive(const QString& fileName) {
    constexpr int QuietSeconds = 60;
    if (QFileInfo(fileName).lastModified().secsTo(QDateTime::currentDateTime()) < QuietSeconds)
        return false;
    try {
        TArhivaOV().LoadFromFile(fileName);
    } catch (const EFormatError&) {
        return true;
    } catch (const EFileError&) {
        return false;
    }
    return false;
}

QString RandomTextOfLength(int shortest, int longest) {
    return GenereazaTextAleator(QRandomGenerator::system()->bounded(shortest, longest + 1));
}

} // namespace

TFunctiiDateProd::TFunctiiDateProd(TOVEngineBase& engine) : FEngine(engine) {
    if (!VerificaBazaDeDateDisponibila())
        return;
    FVerOrvantaInBD = engine.VarOV().GetVersiuneOVInBD();
    OpenSettings();
    ActualizeazaTabelele();
    if (engine.BazaDateDisponibila())
        ActualizeazaTermopaneDealer(engine);
}

bool TFunctiiDateProd::VerificaBazaDeDateDisponibila() {
    FEngine.FswBazaDateDisponibila = false;
    if (!FEngine.CuBazaDeDate())
        return false;
    TFolderCache& cache = FEngine.DateCache();
    if (!cache.ArhivaOV_Active()) {
        FEngine.FswBazaDeDateBlocata = false;
        OpenArchive();
        if (!cache.ArhivaOV_Active())
            return false;
        FEngine.VarOV().LoadServerBDParam();
        FEngine.FswBazaDeDateBlocata = true;
    }
    return FEngine.FswBazaDateDisponibila = true;
}

void TFunctiiDateProd::OpenArchive() {
    TFolderCache& cache = FEngine.DateCache();
    if (IGenericGestiuneContainere* containers = FEngine.GestContainere())
        containers->PregatesteContainer(cache.Folder(), cache.ContainerName());
    const QString name = CautaFisierArhivaOV(cache.Folder());
    if (name.isEmpty())
        return;
    QString error;
    const TDeschidereArhiva result = cache.SetArhivaOVFile(name, VersiuneCurenta().Major, &error);
    if (result != TDeschidereArhiva::Reusita) {
        FEngine.ShowMessage(FormatText(FEngine.RS().rsBazaDateOrvantaInvalida, {'"' + name + '"'}) +
                            (error.isEmpty() ? "" : "\r\n" + error));
        const QString file = cache.Folder() + name;
        if (result == TDeschidereArhiva::Defecta && IsDamagedArchive(file))
            QFile::rename(file, file + ".err");
    } else if (cache.ArhivaOV_Active() && !cache.TestArhivaOV_CRC()) {
        FEngine.AddToLog(cache.ArhivaOVFileName() + ": the checksum is wrong");
        cache.CloseWithoutSave();
    }
}

void TFunctiiDateProd::OpenSettings() {
    std::unique_ptr<TSetariDateCDS>& settings = FEngine.VarOV().SetariDate;
    const auto tell = [&engine = FEngine](const QString& fileName) {
        engine.ShowMessage(fileName + " is damaged: all settings have their defaults");
    };
    settings = std::make_unique<TSetariDateCDS>(FEngine.DateCache(), "SetariDate.cds",
                                                TOptiuniSetari{.OnDamaged = tell});
    if (!settings->FswInitializat())
        return;
    DecripteazaParolaCFU(FEngine, settings->ReadValStr("Intrare", "CFU"), 1);
    DecripteazaParolaCFU(FEngine, settings->ReadValStr("Intrare", "CFU2"), 2);
    FEngine.FunctiiOV().ParolaExportERP = settings->ReadValStr("Export", "CFU");
}

bool TFunctiiDateProd::VersiuneOVInBDEsteOK() const {
    return MajorOfVersion(FVerOrvantaInBD) == VersiuneCurenta().Major;
}

void TFunctiiDateProd::ActualizeazaTabelele() {
    if (FEngine.BazaDeDateBlocata())
        return;
    const auto hideStatus = qScopeGuard([this] { FEngine.AscundeMesajStare(); });
    if (!VerificaIntegritateaTabelelor(FEngine))
        return;
    const bool isOld = MajorOfVersion(FVerOrvantaInBD) < VersiuneCurenta().Major ||
                       !FEngine.VarOV().TechnicalDBVersionOK();
    if (isOld && FEngine.DateCache().FileExists("SeriiProfile.cds"))
        UpgradeCatalogue(FEngine, FVerOrvantaInBD);
}

void CreazaParolaCFUSiExportERP(TOVEngineBase& engine) {
    TSetariDateCDS* settings = engine.VarOV().SetariDate.get();
    if (!settings)
        return;
    const auto lacks = [&](const char* category) {
        return settings->ReadValStr(category, "CFU", "?") == "?";
    };
    if (lacks("Intrare")) {
        const QString password = "OV17" + RandomTextOfLength(100, 199);
        settings->WriteValStr("Intrare", "CFU", CripteazaParolaCFU(engine, password));
        settings->SalveazaSetari();
    }
    if (lacks("Export")) {
        settings->WriteValStr("Export", "CFU", RandomTextOfLength(20, 39));
        settings->SalveazaSetari();
    }
}
