#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/columns.h"
#include "engine/core/variables.h"
#include "engine/functions/tables.h"
#include "engine/reports/listing.h"
#include "engine/reports/template_translation.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/field_values.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/files.h"
#include "platform/base/paths.h"
#include "platform/report/report.h"

#include <QDir>
#include <QScopeGuard>

// Which reports there are, which of them this installation shows, and what they are called.

void TListare::IncarcaSetariRapoarte(bool obligatoriu) {
    TFolderCache& catalogue = FOVEng.DateCache();
    if (!obligatoriu && cdsSetariRapoarte_Loc.Active() &&
        !catalogue.FileChangedFromLastOpen(cdsSetariRapoarte_Loc))
        return;
    catalogue.OpenTable(cdsSetariRapoarte_Loc, "SetariRapoarte.cds");
    cdsSetariRapoarte_Loc.SetIndexFieldNames("Ordine");
    cdsSetariRapoarte_Loc.First();
    cdsClonaSetariRap.CloneCursor(cdsSetariRapoarte_Loc);
}

bool TListare::RaportDinCdsSetariRapoarte_Loc_EsteVizibil() {
    const TCurrentRow row(cdsSetariRapoarte_Loc);
    const bool isHiddenHere = cdsVisibleDoc.Locate("Denumire", row.Text("Denumire")) &&
                              !cdsVisibleDoc.FieldByName("Vizibil").AsBoolean();
    return row.IsMarked("Denumire") && !isHiddenHere && ReportIsAvailable() &&
           FOVEng.SetariOV().ZoneOfertareOK(CitesteCampString(cdsSetariRapoarte_Loc, "ZoneOf")) &&
           !(FOVEng.BazaDeDateBlocata() && row.IsMarked("ExcludeDinBDGalerix"));
}

void TListare::CompleteazaListaRapoarteVizibile(TStringList& lista, TStringList& listaTradusa) {
    TDataSet& reports = cdsSetariRapoarte_Loc;
    const TBookmark selected = reports.Bookmark();
    lista.Clear();
    for (reports.First(); !reports.Eof(); reports.Next()) {
        if (!RaportDinCdsSetariRapoarte_Loc_EsteVizibil())
            continue;
        const QString name = TCurrentRow(reports).Text("Denumire");
        lista.Add(name);
        listaTradusa.Add(FOVEng.TrsEng().TranslateReportName(name));
    }
    if (reports.BookmarkValid(selected))
        reports.GotoBookmark(selected);
}

void TListare::OpenVisibleDoc() {
    const QString name = "VisibleDoc.cds";
    const QString file = PathBelowFolder(FOVEng.VarOV().Path.sRootPath, name);
    FFisier_VisibleDoc = file;
    try {
        if (QFile::exists(file)) {
            cdsVisibleDoc.LoadFromFileMsgPlus(file, std::chrono::milliseconds(200));
            if (!cdsVisibleDoc.FindField("Denumire") || !cdsVisibleDoc.FindField("Vizibil"))
                throw EFormatError(file);
        }
    } catch (const EFormatError&) {
        FOVEng.ShowMessage(FormatText(FOVEng.RS().rsFisierXDefectVaFiRecreat, {name}));
        cdsVisibleDoc.Close();
        QFile::remove(file);
    } catch (const EFileError& error) {
        FOVEng.AddToLog(error.Message());
        FFisier_VisibleDoc.clear();
    }
    if (!cdsVisibleDoc.Active())
        CreateTable(cdsVisibleDoc, ColumnsFrom({"Denumire W100, Vizibil B"}));
    cdsVisibleDoc.SetLogChanges(false);
}

void TListare::Save_cdsVisibleDoc() {
    if (!FFisier_VisibleDoc.isEmpty())
        cdsVisibleDoc.SaveToFile(FFisier_VisibleDoc);
}

TStringList TListare::frxReport1_GetReportList(bool swCuExtensie) const {
    TStringList names;
    const QDir folder(FOVEng.VarOV().Path.sFastReport_Path);
    for (const QFileInfo& file : folder.entryInfoList({"*.fr3"}, QDir::Files | QDir::Hidden))
        names.Add(swCuExtensie ? file.fileName() : file.completeBaseName());
    return names;
}

void TListare::TraduceRapoarte_Denumiri() {
    TOVTrsEngineV2& translation = FOVEng.TrsEng();
    if (translation.LangASCIIName().isEmpty())
        return;
    AddTranslations(FOVEng, [&] {
        for (cdsClonaSetariRap.First(); !cdsClonaSetariRap.Eof(); cdsClonaSetariRap.Next())
            translation.TranslateReportName(TCurrentRow(cdsClonaSetariRap).Text("Denumire"), true);
    });
}

void TListare::TraduceToateRapoartele(const std::function<void(const QString&)>& afisMesaj) {
    const auto forget = qScopeGuard([this] { ResetLastReportFile(); });
    for (const QString& file : frxReport1_GetReportList(true)) {
        if (afisMesaj)
            afisMesaj(FOVEng.TrsEng().LangUnicodeName() + " - report - " + file);
        LoadTemplate(ReadWholeFile(FOVEng.VarOV().Path.sFastReport_Path + file), file);
        TranslateTemplate(FOVEng, FReport->Template(), file);
    }
}
