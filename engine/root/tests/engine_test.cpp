#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/functions_state.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/records/order_data.h"
#include "engine/root/engine.h"
#include "engine/testing/sample_installation.h"
#include "foundation/data/structure.h"
#include "foundation/settings/setari_date.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/files.h"
#include "platform/testing/database/database.h"
#include "platform/testing/print.h"
#include "tracking/schema/tracking_database.h"

#include <QDir>

#include <gmock/gmock.h>

namespace {

using testing::HasSubstr;

class EngineStart : public testing::Test {
protected:
    std::unique_ptr<TOVEngine> Start() {
        return std::make_unique<TOVEngine>(
            Translation, TEngineOptions{.Cai = Installation.Cai(), .LogShowMessage = true});
    }

    std::string StartError() {
        try {
            Start();
            return "It started";
        } catch (const Exception& error) {
            Translation.SetLangASCIIName("Romana"); // must not reach for the catalogue that is gone
            return error.what();
        }
    }

    void ChangeArchive(const std::function<void(TFolderCache&)>& change) {
        TFolderCache cache(Installation.Cai().sDatePath);
        cache.SetArhivaOVFile("Sample.ov17b", 17);
        change(cache);
        cache.ArhivaOV_SaveMemoryArchive();
    }

    TSampleInstallation Installation;
    TOVTrsEngineV2 Translation{Installation.Cai().sRootPath};
    const QString LocalSettings = Installation.Cai().sRootPath + "SetariLocale.cds";
};

TEST_F(EngineStart, OpensTheCatalogueAndStampsWithItsName) {
    ChangeArchive([](TFolderCache& cache) { cache.SaveFile("!DBN", "Spring prices"); });
    TInstallationKeys keys = TInstallationKeys::Load(Installation.Cai().sRootPath);
    keys.NrCheie = "4711";
    keys.Save(Installation.Cai().sRootPath);

    const auto engine = Start();
    EXPECT_THAT(engine->Log(), testing::IsEmpty());
    EXPECT_TRUE(engine->BazaDateDisponibila() && engine->BazaDeDateBlocata());
    EXPECT_EQ(engine->SetariOV().ConsumSiOferta_TVA, 21);
    for (TBazaDateCDS* tables : {&engine->TabConsDeb(), &engine->FunctiiOV().Tab()}) {
        ASSERT_TRUE(tables->SeteazaSerie(SamplePvcSeries));
        EXPECT_TRUE(tables->cdsProfile->FindKey({"B70.101"}));
    }

    TDateCreare stamp;
    engine->CompleteazaTDateCreare(stamp);
    EXPECT_EQ(stamp.BazaDeDate, "Spring prices");
    EXPECT_EQ(stamp.NrCheie, "4711");
    EXPECT_EQ(stamp.MajorVersion(), 17);
}

TEST_F(EngineStart, GoesOnWithoutASoundArchiveAndNamesIt) {
    ReplaceFile(Installation.ArchiveFile(), ReadWholeFile(Installation.ArchiveFile()).left(1000));
    const auto engine = Start();
    EXPECT_FALSE(engine->BazaDateDisponibila());
    EXPECT_THAT(engine->Log().join('\n').toStdString(), HasSubstr("Sample.ov17b"));
    EXPECT_TRUE(engine->StrLists().ListaDenSeriiProfile.IsEmpty());
    EXPECT_THROW(engine->FunctiiOV().Tab(), Exception);
}

TEST_F(EngineStart, RefusesACatalogueForANewerProgram) {
    const auto require = [this](const QString& version) {
        ChangeArchive([&](TFolderCache& cache) {
            TSetariDateCDS settings(cache, "SetariDate.cds");
            settings.WriteValStr("Administrator", "VerMinOV", version);
            settings.SalveazaSetari();
        });
    };
    require("17.0.5");
    EXPECT_NO_THROW(Start());
    require("99.2");
    EXPECT_THROW(Start(), EVerOVMinException);
    EXPECT_THAT(StartError(), HasSubstr("99.2"));
}

TEST_F(EngineStart, NamesTheTableThatIsMissingOrDamaged) {
    const QByteArray sound = ReadWholeFile(Installation.ArchiveFile());
    for (const char* table : {"Valuta.cds", "Serii.cds", "Accesorii.cds", "SeriiProfile.cds",
                              "SetariSeriiProfile.cds"}) {
        ReplaceFile(Installation.ArchiveFile(), sound);
        ChangeArchive([&](TFolderCache& cache) { cache.DeleteFile(table); });
        EXPECT_THAT(StartError(), HasSubstr(table));
        ChangeArchive([&](TFolderCache& cache) { cache.SaveFile(table, "rubbish"); });
        EXPECT_THAT(StartError(), HasSubstr(table));
    }
}

TEST_F(EngineStart, NamesTheColumnThatIsMissing) {
    const QByteArray sound = ReadWholeFile(Installation.ArchiveFile());
    const std::pair<const char*, const char*> cases[] = {{"Valuta.cds", "Valoare"},
                                                         {"SeriiProfile.cds", "Ordine"},
                                                         {"FurnizorFeronerie.cds", "Marca"},
                                                         {"ArticoleFeronerie.cds", "Cod_Mag"},
                                                         {"B70Montaj.cds", "TipMontaj"}};
    for (const auto& [file, column] : cases) {
        ReplaceFile(Installation.ArchiveFile(), sound);
        ChangeArchive([&](TFolderCache& cache) {
            TZDClientDataSet table;
            cache.OpenTable(table, file);
            StergeCampCDS(table, column);
            cache.SaveTable(table);
        });
        EXPECT_THAT(StartError(), testing::AllOf(HasSubstr(file), HasSubstr(column)));
    }
}

TEST_F(EngineStart, MakesOnlyDamagedLocalSettingsAnew) {
    ReplaceFile(LocalSettings, "rubbish");
    EXPECT_THAT(Start()->Log().join('\n').toStdString(), HasSubstr("SetariLocale.cds"));
    EXPECT_THAT(Start()->Log(), testing::IsEmpty());

    QFile::remove(LocalSettings);
    QDir().mkdir(LocalSettings); // there, and not to be read
    EXPECT_THAT(StartError(), HasSubstr("SetariLocale.cds"));
}

TEST_F(EngineStart, WidensTheLocalSettingsOfAnOlderVersion) {
    TClientDataSet stored;
    stored.FieldDefs() = {{"Categorie", TFieldKind::String, 50},
                          {"Denumire", TFieldKind::String, 50},
                          {"ValInt", TFieldKind::Int32}};
    stored.CreateDataSet();
    stored.Append();
    stored.Field(0).SetValue("CodIntern");
    stored.Field(1).SetValue("CodIntern");
    stored.Field(2).SetValue(41);
    stored.Post();
    stored.SaveToFile(LocalSettings);

    EXPECT_EQ(Start()->SetariOV().CodIntern_CodIntern, 41);
    stored.LoadFromFile(LocalSettings);
    EXPECT_EQ(stored.FieldByName("Denumire").Size(), 100);
}

TEST_F(EngineStart, ATrackingDatabaseThatIsTooOldClosesTheProgram) {
    const TTestDatabase database(TDialect::PostgreSql);
    const auto server = database.Connect();
    const TOVTarkonTableNames names(TDialect::PostgreSql, database.Settings().Database);
    for (const QString& sql :
         {QString("CREATE SCHEMA ovtarkon"), "CREATE TABLE " + names.Ver + " (Ver INTEGER)",
          "INSERT INTO " + names.Ver + " VALUES (4002018)"})
        server->Execute(sql);
    const auto engine = Start();
    engine->ConnectDesignDatabase({.FallsBackToSqlite = false, .Server = database.Settings()});
    EXPECT_THROW(engine->ConnectTrackingDatabase(), ETarkonPreaVechi);
    EXPECT_TRUE(engine->swProgramulSeInchideFortat());
    EXPECT_FALSE(engine->DateOVTarkon().swBazaTarkonExista());

    server->Execute("UPDATE " + names.Ver + " SET Ver = 4002019");
    EXPECT_TRUE(engine->ConnectTrackingDatabase().swBazaTarkonExista());
}

} // namespace
