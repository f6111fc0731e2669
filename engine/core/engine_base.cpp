#include "engine/core/engine_base.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/exchange_rates.h"
#include "engine/core/functions_state.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/report_definitions.h"
#include "engine/core/seams/design_database.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/variables.h"
#include "engine/records/order_data.h"
#include "foundation/log/log.h"
#include "foundation/records/program_version.h"
#include "foundation/settings/setari_date.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "platform/base/paths.h"

/// The host's translation engine reads the catalogue's translations for as long as this lives.
struct TOVEngineBase::TTranslationLoan {
    TOVTrsEngineV2& Translation;
    ~TTranslationLoan() { Translation.SetDateCache(nullptr); }
};

namespace {

constexpr TTabeleBazaDate ConsumptionTables{tabSeriiProfile,
                                            tabSetariSeriiProfile,
                                            tabSetariOptiPtConsum,
                                            tabManopera,
                                            tabManoperaMontaj,
                                            tabUmpluturi,
                                            tabTipuriUmplutura,
                                            tabScriptPretTermopan,
                                            tabSprosuriAplicateProfile,
                                            tabSprosuriAplicateCulori,
                                            tabSprosuriInterioareProfile,
                                            tabSprosuriInterioareCulori,
                                            tabValuta,
                                            tabCatAdausuri,
                                            tabCatListGreutate,
                                            tabAccesorii,
                                            tabAccesoriiCulori,
                                            tabAccesoriiComp,
                                            tabArticoleMontaj,
                                            tabArticoleFeronerie,
                                            tabValoriGlobale,
                                            tabFunctiiDXF,
                                            tabProfile,
                                            tabProfilePreturi,
                                            tabCulori,
                                            tabCuloriPlc,
                                            tabCuloriApl,
                                            tabCuloriAplExOptiPtConsum,
                                            tabListaSeturi,
                                            tabTipGarnituri,
                                            tabSipciSiGarnituri,
                                            tabMontaj,
                                            tabScurgere,
                                            tabImbinariColt,
                                            tabOptiuniSel,
                                            tabRezistentaCcv};

void OrderForConsumption(TBazaDateCDS& tables) {
    tables.cdsAccesorii->SetIndexFieldNames("Denumire");
    tables.cdsAccesoriiComp->SetIndexFieldNames("Cod_Mag;CategorieCuloare");
    tables.cdsArticoleFeronerie->SetIndexFieldNames("Cod_Mag");
    tables.cdsTipuriUmplutura->SetIndexFieldNames("Denumire");
    tables.cdsUmpluturi->SetIndexFieldNames("Cod_Mag");
    tables.cdsProfilePreturi->SetIndexFieldNames(
        "Cod_Mag;CategoriePretBaza;CategoriePretInt;CategoriePretExt;CategoriePretFlt");
    tables.cdsProfile->SetIndexFieldNames("Cod_Mag;Varianta");
}

} // namespace

// ---- starting

TOVEngineBase::TOVEngineBase(TOVTrsEngineV2& translation, const TEngineOptions& options)
    : FTrsEng(translation), FOptions(options), FVarOV(std::make_unique<TVariabile_OV>()) {
    const TCaiOrvanta& folders = options.Cai;
    FVarOV->Path = folders;
    FVarOV->sUserName_GrupaBazaDate = folders.sNumeContainerDate();
    if (CuBazaDeDate()) {
        if (folders.sRootPath.isEmpty())
            throw EFileError("The engine has no root folder");
        FVarOV->Keys = TInstallationKeys::Load(folders.sRootPath);
        FVarOV->FccDateCache = std::make_unique<TFolderCache>(
            folders.sDatePath, folders.sNumeContainerDate(), folders.sRootPath, GestContainere());
        SetariLocale_Create();
    }
    FStrLists = std::make_unique<TStringLists>(*this);
    FFunctiiOV = std::make_unique<TFunctiiOV>(*this);
    FSetariOV = std::make_unique<TSetariOV>(*this);
    FDefRapoarte = std::make_unique<TDefinitiiRapoarte>();
    FCursuri = std::make_unique<TCursuriValutare>(*this);
}

TOVEngineBase::~TOVEngineBase() = default;

void TOVEngineBase::SetariLocale_Create() {
    const auto tell = [this](const QString& fileName) {
        ShowMessage(FormatText(RS().rsFisierXDefectVaFiRecreat, {fileName}));
    };
    FVarOV->SetariLocale = std::make_unique<TSetariDateCDS>(
        PathBelowFolder(FVarOV->Path.sRootPath, "SetariLocale.cds"),
        TOptiuniSetari{.CreateMissing = true,
                       .RecreateDamaged = true,
                       .OnDamaged = tell,
                       .Private = true,
                       .SaveUpgraded = true});
}

void TOVEngineBase::OpenCatalogue() {
    if (!CuBazaDeDate())
        return;
    if (!FTranslationLoan)
        FTranslationLoan.reset(new TTranslationLoan{FTrsEng});
    FTrsEng.SetDateCache(&DateCache());
    if (!BazaDateDisponibila())
        return;
    FTabConsDeb = std::make_unique<TBazaDateCDS>(ConsumptionTables, DateCache());
    FTabConsDeb->FFuncParolaAdminOK = FFunctParolaAdminOK;
    OrderForConsumption(*FTabConsDeb);
    FFunctiiOV->OpenTables();
}

void TOVEngineBase::ReadCatalogue() {
    if (!BazaDateDisponibila())
        return;
    FSetariOV->CitesteSetariDate();
    // First, since a newer catalogue's tables may be beyond this program.
    const QString& needed = FSetariOV->Administrator_edtVerMinOV;
    if (VersiuneCurenta().LowerThan(TZDVersion::FromString(needed)))
        throw EVerOVMinException(FormatText(RS().rsBazaDeDateNecesitaMinimVersiuneaX, {needed}));
    FStrLists->RefaceToateListele();
}

// ---- what it hands out

const TOVTrsStringsV2& TOVEngineBase::RS() const {
    return FTrsEng.TS();
}

const TTraducereDate& TOVEngineBase::TradDate() const {
    return FTrsEng.TradDate();
}

TDateList& TOVEngineBase::DateList() const {
    if (!FDateList)
        FDateList = std::make_unique<TDateList>(
            [this] { return FSetariOV->Rapoarte_gbSortareComenziInListare; });
    return *FDateList;
}

TFolderCache& TOVEngineBase::DateCache() const {
    return Existing(FVarOV->FccDateCache.get(), "catalogue");
}

TBazaDateCDS& TOVEngineBase::TabConsDeb() const {
    return Existing(FTabConsDeb.get(), "catalogue");
}

IGenericProgressBar* TOVEngineBase::ProgressConsDeb() const {
    return ProgressHidden ? nullptr : FOptions.ProgressConsDeb;
}

IGenericProgressBar* TOVEngineBase::ProgressConsDebBaza() const {
    return ProgressHidden ? nullptr : FOptions.ProgressConsDebBaza;
}

// ---- messages

void TOVEngineBase::ShowMessage(const QString& text) const {
    Ask(text, TMessageKind::Plain, {TAnswer::Ok});
}

TAnswer TOVEngineBase::Ask(const QString& text, TMessageKind kind, const TAnswers& answers) const {
    if (LogShowMessage() || !(ExternalShowMessage || OnMessageDlg))
        AddToLog(text);
    else if (ExternalShowMessage)
        ExternalShowMessage(text);
    else
        return OnMessageDlg(text, kind, answers);
    return TAnswer::Cancel;
}

bool TOVEngineBase::MessageDlg(const QString& text, TMessageKind kind,
                               const TAnswers& answers) const {
    static const TAnswers positive{TAnswer::Ok, TAnswer::Yes, TAnswer::All, TAnswer::YesToAll,
                                   TAnswer::Continue};
    return positive.contains(Ask(text, kind, answers));
}

void TOVEngineBase::SetLogShowMessage(bool logs) {
    FOptions.LogShowMessage = logs;
    if (logs)
        FLog.clear();
}

void TOVEngineBase::AddToLog(const QString& text) const {
    if (FLog.size() == LogCapacity)
        FLog.removeFirst();
    FLog << text;
    if (FOptions.HostLog)
        FOptions.HostLog(text);
    else
        TOVLog::SalveazaInLog(text);
}

void TOVEngineBase::AfiseazaMesajStare(const QString& text) const {
    if (OnMesajStare)
        OnMesajStare(text);
}

// ---- stamps

QDateTime TOVEngineBase::DataCurentaServerSauLocal() const {
    if (DesignDatabase.IsSet() && DesignDatabase().Connected())
        return DesignDatabase().DataDePeServer();
    return QDateTime::currentDateTime();
}

void TOVEngineBase::CompleteazaTDateCreare(TDateCreare& stamp) const {
    stamp.Data = DataCurentaServerSauLocal();
    stamp.NumeUtilizator = FVarOV->sUserName;
    stamp.NrCheie = FVarOV->Keys.NrCheie;
    stamp.BazaDeDate = FFunctiiOV->NumeBazaDeDateActuala();
    stamp.VersiuneOV = VersiuneCompletaText();
    stamp.ZoneOf = FSetariOV->ZoneOfertare();
}

// ---- tables

bool TOVEngineBase::ExecutaPostOK(TDataSet& table, bool withMessage) const {
    try {
        if (table.Active() && table.IsEditing())
            table.Post();
        return true;
    } catch (const Exception& error) {
        const auto* ofTable = dynamic_cast<const EDatabaseError*>(&error);
        const bool isDouble = ofTable && ofTable->Kind() == EDatabaseError::TKind::KeyViolation;
        if (withMessage)
            ShowMessage(isDouble ? RS().rsArticolDublu : error.Message());
        return false;
    }
}

void TOVEngineBase::ApplyUpdatesCDS(TClientDataSet& table) const {
    if (!ExecutaPostOK(table, true) || !table.Active())
        return;
    if (table.FileName().isEmpty())
        throw Exception("OLD ApplyUpdatesCDS!");
    if (table.LogChanges() && table.ChangeCount() == 0)
        return;
    table.SaveToFile(); // first, so that a failure leaves the changes pending
    table.MergeChangeLog();
}

// ---- the host

void TOVEngineBase::SetswProgramulSeInchideFortat(bool closes) {
    FswProgramulSeInchideFortat = swProgramulSeInchide = closes;
}

void TOVEngineBase::SetFuncParolaAdminOK(std::function<bool()> isAdministrator) {
    FFunctParolaAdminOK = std::move(isAdministrator);
    if (FTabConsDeb)
        FTabConsDeb->FFuncParolaAdminOK = FFunctParolaAdminOK;
}
