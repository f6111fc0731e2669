/*
 * Runs a catalogue template over the engine's tables and the selected orders, and leaves the
 * prepared pages in one report object that is reused from run to run. Selecting a report moves the
 * cursor of the reports' table and loads the template; generating then reads the name from that
 * same row, so nothing may move the cursor in between. While it runs, the report calls back
 * through its host hooks for tables, variables and pictures. Afterwards the tables are put back as
 * they were, and a single order receives the values that its script computed.
 */
#include "engine/reports/listing.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/design_database.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/features/window_features.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/order_changes.h"
#include "engine/design/orders/order_messages.h"
#include "engine/model/accessories.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "engine/plans/glass/glass_plans.h"
#include "engine/reports/objects/engine_view.h"
#include "engine/reports/report_database.h"
#include "engine/reports/script_routines.h"
#include "engine/reports/table_state.h"
#include "engine/reports/template_translation.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/files.h"
#include "platform/report/report.h"

#include <QFileInfo>
#include <QScopeGuard>

namespace {

constexpr char TemplateFolder[] = "FastReport\\";

/// What scripts and expressions call the engine and the report. They only hand these on.
const QHash<QString, QString>& ScriptHandles() {
    // The keys are in lower case because ValueOfVariable lowers a name before it looks here. The
    // constructor declares the same entries in each script.
    static const QHash<QString, QString> handles = {{"ovengine", "1"}, {"ovparentreport", "2"}};
    return handles;
}

/// The catalogue's own files may stand in its archive. Empty when it is missing.
QByteArray ReadLinkedPicture(const TOVEngineBase& engine, const QString& name) {
    // Slashes are made uniform before the prefix is compared. With a catalogue folder of "/cat/",
    // the name "\cat\logo.png" is looked up as "logo.png".
    const QString path = QString(name).replace('\\', '/');
    TFolderCache& catalogue = engine.DateCache();
    if (path.startsWith(catalogue.Folder())) {
        const QString inCatalogue = path.mid(catalogue.Folder().size());
        // A name inside the folder that the cache doesn't know still gets its chance on the disk
        // below.
        if (catalogue.FileExists(inCatalogue))
            return catalogue.OpenFile(inCatalogue);
    }
    return QFileInfo(path).isFile() ? ReadWholeFile(path) : QByteArray();
}

bool IsFromFile(const TComandaCFU& order) {
    return order.FTipListaLaDeschidere == tlNu;
}

} // namespace

TListare::TListare(TOVEngineBase& engine)
    : FOVEng(engine), FCreareTab(engine), FScene(std::make_shared<TReportScene>(engine)) {
    TFunctions& functions = engine.ScriptFunctions();
    TScriptLibrary library = *functions.NewLibrary();
    // The lambda reads FReport only when a routine runs. It can't take the report itself, which
    // doesn't exist yet: its constructor needs this very library.
    AddRoutinesOfEngineReports(library, engine, [this]() -> TReport& { return *FReport; });
    FReport = std::make_unique<TReport>(functions.Runtime(), EngineReportClasses(FScene), library);

    TReportHost& host = FReport->Host;
    host.OnDataSet = [this](const QString& name) { return FindDataSet(name); };
    host.OnGetValue = [this](const QString& name) { return ValueOfVariable(name); };
    host.OnReadFile = [&engine](const QString& name) { return ReadLinkedPicture(engine, name); };
    host.OnScript = [](TScript& script) {
        for (const auto& [name, handle] : ScriptHandles().asKeyValueRange())
            script.DeclareVariable(name, "Variant", handle);
    };

    frxPDFExport1.OnBeginExport = [&engine](const TfrxPDFExport& filter) {
        engine.VarDefO().PDF_PrintOptimized = filter.PrintOptimized;
        engine.VarDefO().PDF_Transparency = filter.Transparency;
    };
    // One hook serves both, but it is called only in the message box mode; the default mode
    // throws.
    WriteErrors.OnShow = frxPNGExport1.WriteErrors.OnShow = [&engine](const QString& text) {
        engine.ShowMessage(text);
    };
    CreazaListaComenziSel = [this](bool) { SelectAllOrders(); };

    IncarcaSetariRapoarte(false);
    OpenVisibleDoc();
    // Comes last, so that an exception from the loading above leaves no half-built listing
    // registered with the engine.
    engine.Listing.Set(this);
}

TListare::~TListare() {
    // Unregistered before anything is taken down, so that the engine no longer offers a listing
    // that is going.
    FOVEng.Listing.Set(nullptr);
    FScene->Close();
    // An exception that left the destructor would end the program, so a failed save is only
    // logged.
    try {
        Save_cdsVisibleDoc();
    } catch (const Exception& error) {
        FOVEng.AddToLog(error.Message());
    }
}

// A source's table stands here twice, under its user name and its component name, so that a
// template may use either. The order counts: FindDataSet takes the first match.
std::vector<std::pair<QString, TDataSet*>> TListare::DataSets() {
    std::vector<std::pair<QString, TDataSet*>> all;
    for (const TReportSource& source : FOVEng.DateList().ReportSources()) {
        all.emplace_back(source.UserName, source.Table);
        all.emplace_back(source.ComponentName(), source.Table);
    }
    TPanluxBaza& glass = FCreareTab.PanluxBaza();
    all.insert(all.end(), {{"Panlux", &glass.cdsPanlux},
                           {"ListaTermopane", &glass.cdsListaTermopane},
                           {"ListaGeamuri", &glass.cdsListaGeamuri},
                           {"ListaCapeti", &glass.cdsListaCapeti}});
    // An engine may run without a design database; its tables are then simply absent.
    if (FOVEng.DesignDatabase.IsSet())
        std::ranges::move(FOVEng.DesignDatabase().ReportDataSets(), std::back_inserter(all));
    return all;
}

// Ignores case, and answers null for a name that isn't in the list.
TDataSet* TListare::FindDataSet(const QString& name) {
    for (const auto& [userName, table] : DataSets()) {
        if (userName.compare(name, Qt::CaseInsensitive) == 0)
            return table;
    }
    return nullptr;
}

/// Whatever the script does to the tables, the next report finds them as this one did.
bool TListare::PreparePages() {
    std::vector<TTableState> states;
    for (const auto& [name, table] : DataSets())
        states.emplace_back(*table);
    // The guard also runs when Prepare throws. Each state has its own try, so a table that can't
    // be put back doesn't keep the others from it, and nothing is thrown while another exception
    // is under way.
    const auto putBack = qScopeGuard([&] {
        for (const TTableState& state : states) {
            try {
                state.PutBack();
            } catch (const Exception& error) {
                FOVEng.AddToLog(error.Message());
            }
        }
    });
    return FReport->Prepare();
}

QVariant TListare::ValueOfVariable(const QString& name) const {
    // The handles come before the parameters, so a parameter of the same name can't hide them. A
    // missing parameter arrives as a Null and leaves as an invalid QVariant.
    if (const auto handle = ScriptHandles().find(name.toLower()); handle != ScriptHandles().end())
        return *handle;
    const QVariant value = Rapoarte_GetParam(name);
    return value.isNull() ? QVariant() : value;
}

std::unique_lock<std::recursive_timed_mutex> TListare::LockReports() {
    // Being static, the mutex is shared by all listings of the process; being recursive, it lets a
    // thread that holds it lock again. After a wait in vain the lock comes back unowned, so
    // callers must test it.
    static std::recursive_timed_mutex reports;
    return {reports, std::chrono::minutes(10)};
}

// The orders

void TListare::SelectAllOrders() {
    ListaComenziSel.clear();
    for (const TComandaMain& listed : ListaComenzi)
        ListaComenziSel.push_back(listed.Com);
    // Null for no order as well as for several, so whatever works on a single order has to test
    // it.
    ComandaSel = ListaComenziSel.size() == 1 ? ListaComenziSel[0] : nullptr;
}

void TListare::SelectOnly(TComandaCFU& order) {
    ListaComenzi = {{.Com = &order}};
    SelectAllOrders();
}

void TListare::GolesteListaComenzi() {
    ListaComenzi.clear();
    ListaComenziSel.clear();
    ComandaSel = nullptr;
    ForgetDrawnObjects();
}

void TListare::ForgetDrawnObjects() {
    FReport->ClearPages();
    FScene->StartNextRun();
    // These two lists belong to the engine and not to the report, so clearing the pages alone
    // would leave them filled for the next run.
    FOVEng.DefRapoarte().ListaObj.clear();
    FOVEng.DefRapoarte().ListaAccScript.clear();
}

bool TListare::EsteSelectataOComandaDeschisaDinFisier() const {
    return FirstThat(ListaComenziSel, IsFromFile) != nullptr;
}

// Stops at the first order from a file that shares its offer's ID with one further down the list,
// and fills in the names of both files. When the answer is true, the two strings stay as they
// were.
bool TListare::OferteleSelectateAuIDUnicOfertaDistinct(QString& numeFis1, QString& numeFis2) const {
    for (auto first = ListaComenziSel.begin(); first != ListaComenziSel.end(); ++first) {
        const auto twin = std::ranges::find(first + 1, ListaComenziSel.end(),
                                            (*first)->FIDUnicOferta, &TComandaCFU::FIDUnicOferta);
        if (IsFromFile(**first) && twin != ListaComenziSel.end()) {
            numeFis1 = DoarFisierComanda(**first);
            numeFis2 = DoarFisierComanda(**twin);
            return false;
        }
    }
    return true;
}

bool TListare::OComandaAreCCVDescExtSiOchiFixInTocSiNuEstePermis() const {
    for (const TComandaCFU* order : ListaComenziSel) {
        // The first such order ends the search, so the user gets one message however many there
        // are.
        if (const auto window = AreCCVDescExtSiOchiFixInTocSiNuEstePermis(*order)) {
            FOVEng.ShowMessage(FOVEng.RS().rsNuSuntPermiseDescExtSiOchiuriFixeInToc + "\r\n" +
                               *window);
            return true;
        }
    }
    return false;
}

bool TListare::OComandaAreMsgBlockReports() const {
    return FirstThat(ListaComenziSel, AreMsgBlockReports) != nullptr;
}

QString TListare::MsgBlockReportsText() const {
    QString text;
    // The leading :: reaches the free function that takes an order; within the class, the member
    // of the same name would hide it.
    for (const TComandaCFU* order : AllThat(ListaComenziSel, AreMsgBlockReports))
        text += DoarFisierComanda(*order) + ":\r\n" + ::MsgBlockReportsText(*order) + "\r\n\r\n";
    return text;
}

QString TListare::CoduriUniceOfertaComenziSel() const {
    QStringList codes;
    for (const TComandaCFU* order : ListaComenziSel)
        codes << QString::number(order->FDateOferta.CodUnicOferta);
    return codes.join(", ");
}

void TListare::CopiazaDateOferteInListaOferteSiClienti() {
    CopyOffersIntoDatabase(FOVEng, ListaComenziSel);
}

// A run

bool TListare::SelecteazaRaport(const QString& denumire, bool swCuTraducere, bool swMesajeEroare) {
    // Cleared first, so that every early way out, a raised error included, leaves it false.
    FswUltimulRapSel = false;
    const auto missing = [&](const QString& message, const QString& name) {
        if (swMesajeEroare)
            throw EDoNotSendException(FormatText(message, {name}));
        return false;
    };
    // Refused without a message, even when the caller wants missing reports to raise.
    if (denumire.startsWith('-'))
        return false;
    // Locate leaves the cursor on the report's row, which GenereazaRaportSelectat reads later for
    // the title.
    if (!cdsSetariRapoarte_Loc.Locate("Denumire", denumire))
        return missing(FOVEng.RS().rsRaportulXNuExista, denumire);
    const QString file = cdsSetariRapoarte_Loc.FieldByName("DenRaport").AsString();
    if (file.isEmpty() || !FOVEng.DateCache().FileExists(TemplateFolder + file))
        return missing(FOVEng.RS().rsMachetaXNuExista, file);

    const QString language = swCuTraducere ? FOVEng.TrsEng().LangASCIIName() : QString();
    // A loaded template is used again only for a translated run with the same file and language.
    // An untranslated run loads it each time and records an empty language, so a translated run
    // after it loads afresh too.
    if (!swCuTraducere || file != FLastReportFile || language != FLastReportLanguage) {
        LoadTemplate(FOVEng.DateCache().OpenFile(TemplateFolder + file), file);
        FLastReportLanguage = language;
        if (swCuTraducere)
            TranslateTemplate(FOVEng, FReport->Template(), file);
    }
    return FswUltimulRapSel = true;
}

void TListare::LoadTemplate(const QByteArray& file, const QString& fileName) {
    // A template that builds on another has its parent read from the same folder of the catalogue.
    FReport->Load(file, {.ReadParent = [this](const QString& parent) {
                      return FOVEng.DateCache().OpenFile(TemplateFolder + parent);
                  }});
    FLastReportFile = fileName;
}

TGeneratedReport TListare::GenereazaRaportSelectat() {
    constexpr int LongestName = 200;
    const QString name = cdsSetariRapoarte_Loc.FieldByName("Denumire").AsString() + " (" +
                         FSetariGenerale_NumeComenzi + ')';
    // A name of 200 characters stays whole. One of 250 is cut to 194, and with the five of "....)"
    // makes 199, so the bracket is still closed.
    FReport->Template().Title =
        name.size() > LongestName ? name.left(LongestName - 6) + "....)" : name;

    FOVEng.ScriptFunctions().Runtime(); // takes the present limits and locale
    // The lock lives only as long as this if statement: it covers the preparation and is released
    // before the order is written to. The result is empty both when the lock wasn't had in time
    // and when the preparation failed.
    if (const auto lock = LockReports(); !lock || !PreparePages())
        return {};
    // With no order or several selected, nothing is written back and the total counts as not
    // computed.
    return {.Prepared = true,
            .TabelOferte_TotalPret_CALCULAT = ComandaSel && WriteBack(*ComandaSel)};
}

/// Whether the script has computed the offer's total price; −1 says that it has none.
bool TListare::WriteBack(TComandaCFU& order) {
    // A total of 1250.5 is put into the order and stored, with the answer true. For −1 the order
    // gets 0, StoreOfferTotal is passed over, and the answer is still true. For 0 the order keeps
    // its price and the answer is false.
    const double total = TScriptValue::FromVariant(FReport->ScriptVariable("TabelOferte_TotalPret"))
                             .OrEmpty()
                             .AsReal(FOVEng.ScriptFunctions().Runtime().Locale);
    const bool isComputed = total > 0 || total == -1;
    if (isComputed) {
        order.FDateOferta.TotalPret = std::max(total, 0.0);
        order.FswModificat = true;
    }
    if (total > 0)
        StoreOfferTotal(order);
    // Done whether or not there was a total, since a script may report other fields without one.
    StoreReportedFields(order,
                        [this](const QString& name) { return FReport->ScriptVariable(name); });
    return isComputed;
}

TGeneratedReport TListare::GenereazaRaportOferta(TComandaCFU& order) {
    // Empties the lists and drops the pages on every way out, so the caller gets only the result
    // and what was written into the order, and has no pages left to show.
    const auto empty = qScopeGuard([this] { GolesteListaComenzi(); });
    SelectOnly(order);
    SeteazaExclusLaListare(order, false);
    // A host may have put its own selection here; this run needs the plain one, which takes the
    // order that was just set.
    CreazaListaComenziSel = [this](bool) { SelectAllOrders(); };

    // The offer is printed with the first report of the table, so the order of its rows decides
    // which. The tables are built only once that report has been selected.
    cdsSetariRapoarte_Loc.First();
    if (!SelecteazaRaport(cdsSetariRapoarte_Loc.FieldByName("Denumire").AsString(), false, false) ||
        CreazaTabeleRaportSelectat() == TListingResult::Cancel)
        return {};
    return GenereazaRaportSelectat();
}

void TListare::ActualizeazaFunctiiTS() {
    // Changes only the template in memory, so it has to follow the loading, and the next loading
    // undoes it.
    FReport->Template().Script = WithEngineBoundCalls(FReport->Template().Script);
}

void TListare::EditeazaRaport(const QString&) const {
    FOVEng.ShowMessage("Editing document templates is not available.");
}

// A host's window

void TListare::FormShow() {
    FCreareTab.RefreshBazadate();
    IncarcaSetariRapoarte(false);
    FCreareTab.StrmLastOpti.clear();
}

void TListare::FormHide() {
    // Must run before the lists are emptied below, as it finds the orders through them. Marks on
    // items are taken off only where the host showed a tree to set them in, those on the order's
    // own accessories everywhere.
    for (const auto& [order, hasNod] : ListaComenzi) {
        if (hasNod)
            SeteazaExclusLaListare(*order, false);
        order->FAccesorii->SetExcluseToateLaListare(false);
    }
    GolesteListaComenzi();
    FOVEng.SetariOV().SalveazaSetariLocale();
}
