#pragma once

#include "engine/catalogue/table_kinds.h"
#include "foundation/cache/folder_cache.h"

#include <optional>
#include <vector>

class TCNCClientDataSet;

/// The tables of a TBazaDateCDS by name. Null where the kind wasn't asked for; closed while the
/// file is missing.
struct TCatalogueTables {
    TZDClientDataSet* cdsValutaEx = nullptr; ///< always there

    // For all series
    TZDClientDataSet* cdsSeriiProfile = nullptr;
    TZDClientDataSet* cdsSetariSeriiProfile = nullptr;
    TZDClientDataSet* cdsSetariFeronerieImplicita = nullptr;
    TZDClientDataSet* cdsSetariOptiPtConsum = nullptr;
    TZDClientDataSet* cdsManopera = nullptr;
    TZDClientDataSet* cdsManoperaMontaj = nullptr;
    TZDClientDataSet* cdsUmpluturi = nullptr;
    TZDClientDataSet* cdsTipuriUmplutura = nullptr;
    TZDClientDataSet* cdsScriptPretTermopan = nullptr;
    TZDClientDataSet* cdsSprAplPr = nullptr;
    TZDClientDataSet* cdsSprAplCul = nullptr;
    TZDClientDataSet* cdsSprIntPr = nullptr;
    TZDClientDataSet* cdsSprIntCul = nullptr;
    TZDClientDataSet* cdsAdausuri = nullptr;
    TZDClientDataSet* cdsAdausuriMontaj = nullptr;
    TZDClientDataSet* cdsAdausuriAccesorii = nullptr;
    TZDClientDataSet* cdsCatAdausuri = nullptr;
    TZDClientDataSet* cdsCatListConsum = nullptr;
    TZDClientDataSet* cdsCatListFisaFer = nullptr;
    TZDClientDataSet* cdsCatListGreutate = nullptr;
    TZDClientDataSet* cdsCatListDiverseCat = nullptr;
    TZDClientDataSet* cdsCatListComProfile = nullptr;
    TZDClientDataSet* cdsCatListComFeronerie = nullptr;
    TZDClientDataSet* cdsCatExportConsum = nullptr;
    TZDClientDataSet* cdsAccesorii = nullptr;
    TZDClientDataSet* cdsAccesoriiComp = nullptr;
    TZDClientDataSet* cdsSetariRapoarte = nullptr;
    TZDClientDataSet* cdsArticoleMontaj = nullptr;
    TZDClientDataSet* cdsImaginiSerii = nullptr;
    TZDClientDataSet* cdsArticoleFeronerie = nullptr;
    TZDClientDataSet* cdsFurnizorFeronerie = nullptr;
    TZDClientDataSet* cdsDesenArtFer = nullptr;
    TZDClientDataSet* cdsValoriGlobale = nullptr;
    TZDClientDataSet* cdsFunctiiDXF = nullptr;

    // Of the current series
    TZDClientDataSet* cdsProfile = nullptr;
    TZDClientDataSet* cdsProfilePreturi = nullptr;
    TZDClientDataSet* cdsCulori = nullptr;
    TZDClientDataSet* cdsCuloriPlc = nullptr;
    TZDClientDataSet* cdsCuloriApl = nullptr;
    TCNCClientDataSet* cdsCuloriAplExOptiPtConsum = nullptr;
    TZDClientDataSet* cdsFeronerie = nullptr;
    TZDClientDataSet* cdsListaSeturi = nullptr;
    TZDClientDataSet* cdsDesenSetFer = nullptr;
    TZDClientDataSet* cdsTipGarnituri = nullptr;
    TZDClientDataSet* cdsSipciSiGarnituri = nullptr;
    TZDClientDataSet* cdsMontaj = nullptr;
    TZDClientDataSet* cdsScurgere = nullptr;
    TZDClientDataSet* cdsImbinariColt = nullptr;
    TZDClientDataSet* cdsOptiuniSel = nullptr;
    TZDClientDataSet* cdsTransmitPrComb = nullptr;
    TZDClientDataSet* cdsParamPerformanta = nullptr;
    TZDClientDataSet* cdsSeturiPrCcv = nullptr;
    TZDClientDataSet* cdsSeturiPrToc = nullptr;
    TZDClientDataSet* cdsFonicSimplaRw = nullptr;
    TZDClientDataSet* cdsFonicSimplaRwCtr = nullptr;
    TZDClientDataSet* cdsFonicCulisantaRw = nullptr;
    TZDClientDataSet* cdsFonicCulisantaRwCtr = nullptr;
    TZDClientDataSet* cdsRezistentaCcv = nullptr;

    // Their users open them through the cache, under names of their own
    TZDClientDataSet* cdsAccesoriiCulori = nullptr;
    TZDClientDataSet* cdsSchimbareProfile = nullptr;
    TZDClientDataSet* cdsSchimbareTermopan = nullptr;
    TZDClientDataSet* cdsSchimbareFeronerie = nullptr;
};

/// Some of the catalogue's tables, with cursors and a current profile series of their own. Whoever
/// reads the catalogue holds one over the engine's cache, which parses each file once. A table is
/// loaded again only when its file has changed, so reopening before each use is cheap; its fields
/// (`TField&`) don't outlive that. Used by the engine's thread.
class TBazaDateCDS : public TCatalogueTables {
public:
    /// Without `openTables` the general tables are loaded by the first reopening. A missing file
    /// never raises.
    TBazaDateCDS(TTabeleBazaDate kinds, TFolderCache& cache, bool logChanges = false,
                 bool openTables = true);
    ~TBazaDateCDS();
    TBazaDateCDS(const TBazaDateCDS&) = delete;
    TBazaDateCDS& operator=(const TBazaDateCDS&) = delete;

    TFolderCache& Cache() const { return FCache; }
    TZDClientDataSet* Table(TTabelBazaDate kind) const; ///< null when it wasn't asked for

    // The series. From here on an empty set of kinds means all of them.
    /// Opens the series' tables of these kinds; the others stay as they were. For an unknown name
    /// (letter case counts) all series tables close and no series is current.
    bool SeteazaSerie(const QString& seriesName, TTabeleBazaDate kinds = {});
    const QString& SerieProfile() const { return FSerieProfile; } ///< empty when none is current
    QString CodSerieProfile(); ///< what the names of its files begin with
    QStringList DenumiriiSeriiProfile();

    // Reopening. A file that is gone raises EFileError, or closes its table.
    void RedeschideToateTabele(bool closeIfMissing = true, TTabeleBazaDate kinds = {});
    void RedeschideTabele(bool closeIfMissing = true, TTabeleBazaDate kinds = {}); ///< general ones
    void RedeschideTabeleSerii(bool closeIfMissing = true, TTabeleBazaDate kinds = {});
    void RedeschideTabeleSchimbSerii(bool closeIfMissing = true, TTabeleBazaDate kinds = {});
    void InchideToateTabele(); ///< but for cdsAccesoriiCulori

    // Changes. The currency table has its own SaveTableValuta and takes no part in the others.
    void ExecutePostForAllTables();
    int ChangeCountForAllTables() const; ///< a row that is being edited counts too
    void SaveAllTablesWithChangeCount();
    void SaveTable(TZDClientDataSet& table) { FCache.SaveTable(table); }
    void SaveTableValuta();

    // Files
    bool TableExists(const QString& name) { return FCache.TableExists(name); } ///< without ".cds"
    bool FileExists(const QString& fileName) { return FCache.FileExists(fileName); }
    bool RenameFile(const QString& subPath, const QString& oldName, const QString& newName);

    /// Asks for the administrator's password; kept for those who are handed these tables.
    std::function<bool()> FFuncParolaAdminOK;

private:
    struct TTabelBazaDateCDS {
        TTabelBazaDate Tip;
        std::unique_ptr<TZDClientDataSet> cds;
    };

    void CreateTable(TTabelBazaDate kind);
    void Open(TZDClientDataSet& table, const QString& fileName);
    void OpenCurrencies();
    bool LocateSeries(const QString& seriesName);
    void Reopen(TTableGroup group, bool closeIfMissing, TTabeleBazaDate kinds);

    TFolderCache& FCache;
    bool FLogChanges;
    QString FSerieProfile;
    TZDClientDataSet FcdsSeriiPr; ///< to look series up without moving cdsSeriiProfile
    TZDClientDataSet FValuta;
    TSubscription FCurrencyEdits;
    std::vector<TTabelBazaDateCDS> FTabele;
};
