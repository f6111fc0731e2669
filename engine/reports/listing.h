#pragma once

#include "engine/core/report_definitions.h"
#include "engine/core/seams/listing.h"
#include "engine/plans/bar_plan.h"
#include "engine/reports/filters/export_filters.h"
#include "engine/reports/tables/table_builder.h"
#include "foundation/data/zd_client_dataset.h"
#include "foundation/settings/setari_date_memory.h"
#include "foundation/text/string_list.h"

#include <mutex>

class QPagedPaintDevice;
class TReport;
class TReportScene;

/// An order that is handed to the listing.
struct TComandaMain {
    TComandaCFU* Com = nullptr;
    bool HasNod = false; ///< a host shows it in a tree, where the user leaves items out
};

/// How the tables of a report are built.
struct TTableBuilding {
    bool swPastreaza_ExclusLaListare = false; ///< for the host's selection: its marks stay
    bool swCuVerificareRezistenta = false;
    int FiltruCodUnicElement = -1; ///< the one piece that a window list shows
};

/// What a report is saved as, and where.
struct TDocumentSaving {
    TFormatDocument FormatDocument = fdPDF;
    /// What the file's name begins with: "(1).PDF" follows, with the first number that is free.
    QString sCaleSalvare = {};
    QByteArray* OutStream = nullptr; ///< takes the document in place of the file
    int DPI = 96;                    ///< of pictures
    int FiltruCodUnicElement = -1;
    bool swPastreaza_ExclusLaListare = true;
};

/// Turns orders into documents. A report is a row of the catalogue's "SetariRapoarte.cds": a name,
/// a template, and marks that tell which tables it is made from.
///
///     QByteArray pdf;
///     listing.SaveDocToStream(order, "Ofertă", {.OutStream = &pdf});
///
/// Step by step: fill ListaComenzi, SelecteazaRaport, CreazaTabeleRaportSelectat,
/// GenereazaRaportSelectat, show or export the pages, GolesteListaComenzi. Used by its engine's
/// thread.
class TListare final : public IListing {
public:
    /// Raises when the catalogue has no table of reports.
    explicit TListare(TOVEngineBase& engine);
    ~TListare() override;

    TReport& frxReport1() const { return *FReport; } ///< its pages; its hook for dialogs
    TCreareTableleListare& CreareTab() { return FCreareTab; }

    // The orders
    std::vector<TComandaMain> ListaComenzi;
    std::vector<TComandaCFU*> ListaComenziSel; ///< those of them that are listed
    TComandaCFU* ComandaSel = nullptr;         ///< when that is only one
    /// Fills those two; at first with all of ListaComenzi.
    std::function<void(bool swPastreaza_ExclusLaListare)> CreazaListaComenziSel;
    std::function<void(bool swPastreaza_ExclusLaListare)> CreazaTreeOferte; ///< before a save
    /// Also drops the pages, whose drawings read the orders. Call it before one of those goes.
    void GolesteListaComenzi();

    bool EsteSelectataOComandaDeschisaDinFisier() const;
    bool OferteleSelectateAuIDUnicOfertaDistinct(QString& numeFis1, QString& numeFis2) const;
    bool OComandaAreCCVDescExtSiOchiFixInTocSiNuEstePermis() const; ///< and tells the user
    bool OComandaAreMsgBlockReports() const;
    QString MsgBlockReportsText() const;
    QString CoduriUniceOfertaComenziSel() const;
    void CopiazaDateOferteInListaOferteSiClienti();

    // A run
    /// Goes to the report's row and loads its template. With `swMesajeEroare` a missing one raises.
    bool SelecteazaRaport(const QString& denumire, bool swCuTraducere, bool swMesajeEroare);
    bool swUltimulRapSel() const { return FswUltimulRapSel; }
    void ResetLastReportFile() { FLastReportFile.clear(); }
    /// Cancel, after a message, for orders that can't be listed so.
    TListingResult CreazaTabeleRaportSelectat(const TTableBuilding& options = {});
    /// Prepares the pages. What the script has computed for a single order is written back.
    TGeneratedReport GenereazaRaportSelectat();
    TGeneratedReport GenereazaRaportOferta(TComandaCFU& order) override;

    // Documents. The first two answer the file's name; it is empty when nothing was saved.
    QString SalveazaRaportXInFormatX(const QString& numeRaport, const TDocumentSaving& saving);
    QString SaveDocToStream(TComandaCFU& order, const QString& numeRaport,
                            const TDocumentSaving& saving);
    QByteArray* StreamSavePDFLaListare = nullptr;
    void SalveazaInStreamPDFLaListare(); ///< the pages into that, if the host has set it
    /// What prints into a PDF file gets what an export would show.
    void Print(QPagedPaintDevice& printer, const QString& printerName);
    bool InverseazaVisibilityExportPrint(); ///< whether any view has changed
    void TrimiteRaspunsEmail(TComandaCFU* order, const QString& listaDoc, const QString& titluMesaj,
                             const QString& corpMesaj) override;

    // For a host's preview
    TfrxPDFExport frxPDFExport1;
    TfrxPNGExportZD frxPNGExport1;
    TfrxEMFExportZD frxEMFExport1;
    TWriteErrors WriteErrors; ///< of a PNG picture that is saved

    // Variables. Building the tables clears them.
    void Rapoarte_SetParam(const QString& name, const QVariant& value);
    QVariant Rapoarte_GetParam(const QString& name) const; ///< Null when missing
    void CompleteazaVariabileRapoarte();
    /// Of the orders that are listed, or of those in a plan's bars.
    void GenereazaNumeComenziSiScrieInParamRapoarte(const TArrayOfTListaProfile& plan = {});
    void SetCodBareOptimizare(const QString& code);
    void SetDenSetariMasini(const QString& name);
    void SetNrFisierCNC(int number);
    void SetNrStocOpti(int number);
    int SetariGenerale_CodCP = 0; ///< the production cycle

    // The reports
    TZDClientDataSet cdsSetariRapoarte_Loc;
    TZDClientDataSet cdsClonaSetariRap; ///< a second cursor in it
    TZDClientDataSet cdsVisibleDoc;     ///< what this installation hides; a host edits it
    void IncarcaSetariRapoarte(bool obligatoriu) override;
    bool RaportDinCdsSetariRapoarte_Loc_EsteVizibil();
    void CompleteazaListaRapoarteVizibile(TStringList& lista, TStringList& listaTradusa);
    void Save_cdsVisibleDoc();
    TStringList frxReport1_GetReportList(bool swCuExtensie) const; ///< the templates on the disk
    void TraduceRapoarte_Denumiri() override;
    void TraduceToateRapoartele(const std::function<void(const QString&)>& afisMesaj) override;
    void ActualizeazaFunctiiTS(); ///< the loaded script names its engine in calls on tables
    void EditeazaRaport(const QString& denumire) const; ///< only says that there is no designer

    // A host's window for listings
    void FormShow();
    void FormHide();
    void RefreshBazaDate() { FCreareTab.RefreshBazadate(); }

private:
    class TBuildingRun;

    void SelectAllOrders();
    void SelectOnly(TComandaCFU& order);
    void ForgetDrawnObjects();
    void LoadTemplate(const QByteArray& file, const QString& fileName);
    /// All that templates and their scripts can name, with the names.
    std::vector<std::pair<QString, TDataSet*>> DataSets();
    TDataSet* FindDataSet(const QString& name);
    bool PreparePages();
    QVariant ValueOfVariable(const QString& name) const;
    bool SelectionCanBeListed();
    bool ReportIsAvailable() const;
    bool WriteBack(TComandaCFU& order);
    void SetOrderVariables(TComandaCFU& order);
    void SetGlobalValues(TComandaCFU& order);
    bool WriteDocument(const QString& fileName, const QString& title,
                       const TDocumentSaving& saving);
    void SaveReply(TComandaCFU& order, const QString& address, const QString& listaDoc,
                   const QString& titluMesaj, const QString& corpMesaj);
    void OpenVisibleDoc();
    /// Reports of all engines are prepared and exported one at a time. Not owned after ten minutes.
    static std::unique_lock<std::recursive_timed_mutex> LockReports();

    TOVEngineBase& FOVEng;
    TCreareTableleListare FCreareTab;
    std::shared_ptr<TReportScene> FScene;
    std::unique_ptr<TReport> FReport;
    TSetariDateMemory VariabileFR;

    bool FswUltimulRapSel = false;
    QString FLastReportFile;
    QString FLastReportLanguage; ///< that it was translated into; empty when it wasn't
    QString FSetariGenerale_NumeComenzi;
    QString FValutaFinala;      ///< in which the tables are priced, when a builder has told
    QString FFisier_VisibleDoc; ///< empty when that couldn't be read, and so isn't written
};
