#include "engine/maintenance/upgrades.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/seams/listing.h"
#include "engine/core/variables.h"
#include "engine/maintenance/rich_text.h"
#include "engine/maintenance/table_care.h"
#include "foundation/data/editing.h"
#include "foundation/translation/languages.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"

#include <QFile>
#include <QScopeGuard>

namespace {

class TCatalogueUpgrade {
public:
    explicit TCatalogueUpgrade(TOVEngineBase& engine)
        : FEngine(engine), FCache(engine.DateCache()),
          FTab({tabSeriiProfile, tabAdausuri, tabProfile}, FCache) {}

    void Run(int storedVersion) {
        CreazaTabeleleLipsa();
        ShowUpgradeStatus(FEngine);
        if (Lacks("ArticoleMontaj.cds")) {
            SeparateInstallationAdditions(); // first, since only the other's file tells it is done
            SeparateInstallationArticles();
        }
        if (Lacks("ManoperaMontaj.cds"))
            SeparateInstallationLabour();
        UpgradeFillingTypes();
        FEngine.AscundeMesajStare();
        ActualizeazaTabeleFeronerie(storedVersion);
    }

private:
    bool Lacks(const QString& fileName) { return !FCache.FileExists(fileName); }

    void CreazaTabeleleLipsa() {
        for (const char* file :
             {"OV_Ver.cds", "ValoriGlobale.cds", "FiltreOfertarePeSisteme.cds",
              "FormeOfertarePeSisteme.cds", "ScriptTrsTables.cds", "AccesoriiComp.cds",
              "FunctiiDXF.cds", "AdausuriAccesorii.cds", "DesenArtFer.cds"}) {
            if (Lacks(file))
                FCache.SaveTable(*NewCatalogueTable(file), file);
        }
        for (const char* file : {"SetariOptiPtConsum.cds", "ImaginiSerii.cds"}) {
            if (Lacks(file))
                CreateWithRowForEachSeries(file);
        }
        FCache.DeleteFile("OV_VerFer.cds");
        if (Lacks("CategoriiListGreutate.cds") && !Lacks("CategoriiListConsum.cds"))
            FCache.SaveFile("CategoriiListGreutate.cds",
                            FCache.OpenFile("CategoriiListConsum.cds"));
    }

    void CreateWithRowForEachSeries(const QString& fileName) {
        const auto table = NewCatalogueTable(fileName);
        for (const QString& series : FTab.DenumiriiSeriiProfile()) {
            table->Append();
            table->FieldByName("Serie").SetValue(series);
            table->Post();
        }
        FCache.SaveTable(*table, fileName);
    }

    void SeparateInstallationArticles() {
        const auto articles = NewCatalogueTable("ArticoleMontaj.cds");
        TDataSet& profiles = *FTab.cdsProfile;
        profiles.SetFilter("CategorieConsum = 'Montaj' OR CategorieConsum = 'Montage'");
        profiles.SetFiltered(true);
        for (const QString& series : FTab.DenumiriiSeriiProfile()) {
            FTab.SeteazaSerie(series);
            for (; profiles.Active() && !profiles.Eof(); profiles.Next()) {
                if (!articles->Locate("Cod_Mag", profiles.FieldByName("Cod_Mag").Value()))
                    AppendValuesOfSameName(profiles, *articles);
            }
        }
        FCache.SaveTable(*articles, "ArticoleMontaj.cds");
    }

    void SeparateInstallationAdditions() {
        const auto installation = NewCatalogueTable("AdausuriMontaj.cds");
        TZDClientDataSet& additions = *FTab.cdsAdausuri;
        for (; additions.Active() && !additions.Eof(); additions.Next()) {
            installation->Append();
            for (const char* name : {"DenumireSet", "Serie"})
                installation->FieldByName(name).SetValue(additions.FieldByName(name).Value());
            installation->Post();
            TField& text = additions.FieldByName("Adausuri");
            additions.Edit();
            text.SetValue(PlainTextOfRichText(text.AsString()));
            additions.Post();
        }
        FCache.SaveTable(*installation, "AdausuriMontaj.cds");
        FTab.SaveTable(additions);
    }

    void SeparateInstallationLabour() {
        TZDClientDataSet workshop, installation;
        FCache.OpenTable(workshop, "Manopera.cds");
        FCache.OpenTable(installation, "Manopera.cds");
        const auto isInstallation = [](const TDataSet& labour) {
            const QString category = labour.FieldByName("CategorieConsum").AsString();
            return category == u"ManoperaMontaj" || category == u"MontageLabour";
        };
        DeleteRowsWhere(workshop, isInstallation);
        DeleteRowsWhere(installation, std::not_fn(isInstallation));
        FCache.SaveTable(installation, "ManoperaMontaj.cds");
        FCache.SaveTable(workshop);
    }

    void UpgradeFillingTypes() {
        const QString file = TableFileName(tabTipuriUmplutura);
        ShowUpgradeStatus(FEngine, file);
        TZDClientDataSet fillings;
        FCache.OpenTable(fillings, file, TFisierLipsa::InchideTabelul);
        if (!fillings.Active())
            return;
        const bool hadPictures = fillings.FindField("DbImage");
        if (!ActualizeazaTabelTipuriUmplutura(fillings))
            return;
        if (!hadPictures)
            MoveFillingPictures(FEngine, fillings);
        FCache.SaveTable(fillings);
        if (!hadPictures)
            FCache.DeleteFile("ImaginiTipuriUmplutura.cds");
    }

    void ActualizeazaTabeleFeronerie(int storedVersion) {
        const bool hasOddRanges = storedVersion < 3'001'017;
        const bool hasSidesInRanges = storedVersion < 15'000'079;
        if (storedVersion <= 1 || !hasSidesInRanges)
            return;
        TDataSet& series = *FTab.cdsSeriiProfile;
        for (series.First(); !series.Eof(); series.Next()) {
            TZDClientDataSet sets;
            FCache.OpenTable(sets,
                             TableFileName(tabFeronerie, series.FieldByName("Cod").AsString()));
            sets.SetLogChanges(false);
            for (; !sets.Eof(); sets.Next()) {
                sets.Edit();
                if (hasOddRanges)
                    RotunjesteLa5(sets);
                if (sets.FieldByName("Cod_Mag").AsString() == u"XY")
                    sets.FieldByName("Latura").SetValue(QString(""));
            }
            FCache.SaveTable(sets);
        }
    }

    static void RotunjesteLa5(TDataSet& sets) {
        for (const char* name : {"MinX", "MaxX", "MinY", "MaxY"}) {
            TField& limit = sets.FieldByName(name);
            if (const int size = limit.AsInteger(); size > 0)
                limit.SetValue(size - size % 5);
        }
    }

    TOVEngineBase& FEngine;
    TFolderCache& FCache;
    TBazaDateCDS FTab;
};

void TakeOverOldTranslations(TOVEngineBase& engine, const QString& language) {
    TOVTrsEngineV2& translation = engine.TrsEng();
    engine.AfiseazaMesajStare(language);
    translation.SetLangASCIIName(language);
    if (translation.cdsAddTrs_Active() && translation.cdsOldTrs_Active()) {
        engine.AfiseazaMesajStare(translation.LangUnicodeName() + " - reports");
        if (engine.Listing.IsSet()) {
            engine.Listing().TraduceRapoarte_Denumiri();
            engine.Listing().TraduceToateRapoartele(
                [&engine](const QString& text) { engine.AfiseazaMesajStare(text); });
        }
        engine.AfiseazaMesajStare(translation.LangUnicodeName() + " - application");
        translation.UpgradeTraducereVeche();
        translation.SaveAddTrs();
    }
    translation.DeleteOldTrsFolder();
}

} // namespace

void ShowUpgradeStatus(const TOVEngineBase& engine, const QString& fileName) {
    const QString status = engine.RS().rsSeActualizeazaBazaDeDate;
    engine.AfiseazaMesajStare(fileName.isEmpty() ? status : status + " (" + fileName + ")");
}

void UpgradeCatalogue(TOVEngineBase& engine, int storedVersion) {
    TCatalogueUpgrade(engine).Run(storedVersion);
    if (!engine.VarOV().TechnicalDBVersionOK())
        engine.VarOV().SetTechnicalDBVersion();
    if (engine.HasTabConsDeb())
        engine.TabConsDeb().RedeschideToateTabele();
}

void UpgradeTraducereLaV12(TOVEngineBase& engine) {
    // Meanwhile the catalogue tells no version, as those that had such folders did.
    const QString version = engine.DateCache().Folder() + "OV_Ver.cds";
    const QString setAside = engine.DateCache().Folder() + "OV_VerOLD.cds";
    if (QFile::exists(version)) {
        QFile::remove(setAside);
        QFile::rename(version, setAside);
    }
    TOVTrsEngineV2& translation = engine.TrsEng();
    const auto putBack = qScopeGuard([&] {
        QFile::rename(setAside, version);
        engine.AscundeMesajStare();
    });
    const QString current = translation.LangASCIIName();
    for (const QString& nativeName : IncarcaListaLimbi(TranslationFolder())) {
        if (const QString language = NumeLimbaASCII(nativeName);
            translation.OLD_ExistaFolderVechi(language))
            TakeOverOldTranslations(engine, language);
    }
    translation.SetLangASCIIName(current);
}
