#include "engine/core/settings/settings.h"

#include "engine/core/engine_base.h"
#include "engine/core/seams/design_database.h"
#include "engine/core/settings/stores.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/variables.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/records/program_version.h"
#include "foundation/text/ciphers.h"
#include "foundation/text/conversions.h"
#include "platform/base/files.h"
#include "platform/base/paths.h"
#include "platform/distance-meter/distance_meter.h"

#include <QFileInfo>

namespace {

constexpr char NoNewPassword[] = "Password";
constexpr char DistanceKeyName[] = "edtCheieGoogleAPI_DistLivKm";
constexpr char ExportSection[] = "FormatExportConsum";

QString OfThisVersion(const char* database) {
    return database + QString::number(VersiuneCurenta().Major);
}

/// Empty without the key, or when what is stored is damaged.
QString Deciphered(const std::function<QByteArray()>& stored, const QString& key) {
    try {
        return key.isEmpty() ? QString() : DecodificaTextCuCheie(stored(), key);
    } catch (const EConvertError&) {
        return {};
    }
}

QByteArray Enciphered(const QString& secret, const TInstallationKeys& keys,
                      QString TInstallationKeys::*key) {
    return secret.isEmpty() ? QByteArray() : CodificaTextCuCheie(secret, keys.Required(key));
}

/// In the manner of the system that the folder was named on.
QString WithFinalSeparator(const QString& folder) {
    if (folder.isEmpty() || folder.endsWith('\\') || folder.endsWith('/'))
        return folder;
    return folder + (folder.startsWith('/') ? '/' : '\\');
}

/// 0 and less stand for stock 1.
QString NameOfManualOffcuts(int stock) {
    return "GestiuneManualaResturiStoc" + QString::number(std::max(stock, 1));
}

/// The lists of reports to save stand in the database or in the workstation's store.
template <class TVisit>
void EachReportList(TSetariOV& settings, bool inDatabase, const TVisit& visit) {
    if (settings.Rapoarte_cbxRetinePeServerListaDeRapoarteSalvateAutomatPtOferte == inDatabase)
        visit({"Rapoarte", "memoRapoarteSalvateAutoOferte"},
              settings.Rapoarte_memoRapoarteSalvateAutoOferte, QString());
    if (settings.Rapoarte_cbxRetinePeServerListaDeRapoarteSalvateAutomatPtComenzi == inDatabase)
        visit({"Rapoarte", "memoRapoarteSalvateAutoComenzi"},
              settings.Rapoarte_memoRapoarteSalvateAutoComenzi, QString());
}

} // namespace

// ---- the four lists

#define SETTING(type, field, missing) visit(TSettingKey::OfField(#field), field, type(missing));
#define SETTING_AT(type, field, section, key, missing) visit({section, key}, field, type(missing));

template <class TVisit>
void TSetariOV::EachShared(const TVisit& visit) {
#include "engine/core/settings/shared.inc"
}

template <class TVisit>
void TSetariOV::EachSharedBesides(const TVisit& visit) const {
    visit({"SetariDiverse", "AfiseazaDenFirma"}, SetariDiverse_AfiseazaDenFirma, true);
    visit({ExportSection, "sedtPrecizieExpConsum"},
          QString::number(FormatExportConsum_sedtPrecizieExpConsum), QString());
    visit({"FiltruZoneOf", "Zone"}, FZoneOfertare, QString());
}

template <class TVisit>
void TSetariOV::EachLocal(const TVisit& visit) {
#include "engine/core/settings/local.inc"
    EachReportList(*this, false, visit);
}

template <class TVisit>
void TSetariOV::EachOfConnection(const TVisit& visit) {
#include "engine/core/settings/connection.inc"
}

template <class TVisit>
void TSetariOV::EachOfDatabase(const TVisit& visit) {
#include "engine/core/settings/database.inc"
    EachReportList(*this, true, visit);
}

#undef SETTING
#undef SETTING_AT

// ---- the stores

struct TSetariOV::TKnown {
    TKnownSettings Shared, Local, OfConnection, OfDatabase;
};

TSetariOV::TSetariOV(TOVEngineBase& engine)
    : varParolaDL(NoNewPassword), FEngine(engine),
      FNoStore(std::make_unique<TSetariDateCDS>(QByteArray())), FKnown(std::make_unique<TKnown>()) {
    EachOfDatabase(TSettingReader{*FNoStore});
    MediuDeLucru_SeLucreazaDoarCuFisiereDeOf = false; // until the database's kind is known
    EachOfConnection(TSettingReader{*FNoStore});
    EachShared(TSettingReader{*FNoStore});
    TidyShared();
    CitesteSetariLocale();
    CitesteSetariINI();
    FollowDistanceMeter();
}

TSetariOV::~TSetariOV() {
    SetZoneOfertare({});
    SeteazaDateCache(nullptr);
}

TSetariDateCDS& TSetariOV::SharedStore() const {
    return FEngine.VarOV().SetariDate ? *FEngine.VarOV().SetariDate : *FNoStore;
}

TSetariDateCDS& TSetariOV::LocalStore() const {
    return FEngine.VarOV().SetariLocale ? *FEngine.VarOV().SetariLocale : *FNoStore;
}

TSetariDateCDS& TSetariOV::DatabaseStore() const {
    const bool isThere = FEngine.DesignDatabase.IsSet() && FEngine.DesignDatabase().Connected();
    return isThere ? FEngine.DesignDatabase().SetariDateLoc() : *FNoStore;
}

QString TSetariOV::ContainerName() const {
    return FEngine.VarOV().Path.sNumeContainerDate();
}

void TSetariOV::CitesteToateSetarile() {
    CitesteSetariINI();
    CitesteSetariDate();
    CitesteSetariDateLoc();
    CitesteSetariLocale();
}

void TSetariOV::SalveazaToateSetarile() {
    SalveazaSetariINI();
    SalveazaSetariDate();
    SalveazaSetariDateLoc();
    SalveazaSetariLocale();
}

// ---- the catalogue's

void TSetariOV::CitesteSetariDate() {
    TSetariDateCDS& store = SharedStore();
    MarkAccessoriesToFollowColour();
    EachShared([&]<class T>(const TSettingKey& key, T& field, const T& missing) {
        TSettingReader{store}(key, field, missing);
        if constexpr (std::is_same_v<T, QString>)
            if (field.isEmpty() && key.Section == ExportSection)
                field = missing;
    });

    ConsumSiOferta_cbxNotInPrice = store.ReadValBool("ConsumSiOferta", "cbxNotInPrice", true);
    const int precision = store.ReadValStr(ExportSection, "sedtPrecizieExpConsum").toInt();
    FormatExportConsum_sedtPrecizieExpConsum = precision >= 1 ? precision : 3;
    FormarePret_edtCheieGoogleAPI_DistLivKm = FStoredDistanceKey =
        Deciphered([&] { return HexInBytes(store.ReadValStr("FormarePret", DistanceKeyName)); },
                   FEngine.VarOV().Keys.Settings);
    if (FormarePret_edtCodVarSupNeta == "SupBruta") // a default that older versions stored
        FormarePret_edtCodVarSupNeta = "SupNeta";

    TidyShared();
    FEngine.VarOV().Tip_NumeFisPersonalizat = MediuDeLucru_FormatNumeFisPersonalizat;
    SetZoneOfertare(store.ReadValStr("FiltruZoneOf", "Zone"));
    EachShared(TSettingKeeper{FKnown->Shared});
    EachSharedBesides(TSettingKeeper{FKnown->Shared});
}

void TSetariOV::SalveazaSetariDate() {
    std::optional<QByteArray> distanceKey;
    if (FormarePret_edtCheieGoogleAPI_DistLivKm != FStoredDistanceKey)
        distanceKey = Enciphered(FormarePret_edtCheieGoogleAPI_DistLivKm, FEngine.VarOV().Keys,
                                 &TInstallationKeys::Settings);
    TidyShared();
    UpdatePickers();

    TSetariDateCDS& store = SharedStore();
    EachShared(TSettingWriter{store, FKnown->Shared});
    EachSharedBesides(TSettingWriter{store, FKnown->Shared});
    if (distanceKey)
        store.WriteValStr("FormarePret", DistanceKeyName, BytesInHex(*distanceKey));
    store.SalveazaSetari();
    FStoredDistanceKey = FormarePret_edtCheieGoogleAPI_DistLivKm;
}

void TSetariOV::TidyShared() {
    FormarePret_edtZoneOf_DistLivKm = FormarePret_edtZoneOf_DistLivKm.trimmed();
    FormatExportConsum_edtExportPath = WithFinalSeparator(FormatExportConsum_edtExportPath);
    if (MediuDeLucru_TipVedereIntExt == int(wsGlobalSettings)) {
        const bool inside = SharedStore().ReadValBool("MediuDeLucru", "cbxVedereDinInterior", true);
        MediuDeLucru_TipVedereIntExt = int(inside ? wsFromInside : wsFromOutside);
    }
    const int naming = MediuDeLucru_FormatNumeSalvare;
    FEngine.VarOV().Tip_NumeFisierSalvat = naming >= 2 && naming <= 10 ? naming : 1;
}

/// Older catalogues had one setting for what each accessory now says for itself.
void TSetariOV::MarkAccessoriesToFollowColour() {
    constexpr char oldSetting[] = "cbxSchimbaAutomatSiCuloareAcc";
    if (!SharedStore().ReadValBool("SetariDiverse", oldSetting))
        return;
    TZDClientDataSet accessories;
    FEngine.DateCache().OpenTable(accessories, "Accesorii.cds");
    TField* follows = accessories.FindField("SchimbAutoCuloare");
    if (!follows)
        return;
    accessories.SetLogChanges(false);
    for (accessories.First(); !accessories.Eof(); accessories.Next()) {
        accessories.Edit();
        follows->SetValue("X");
        accessories.Post();
    }
    FEngine.DateCache().SaveTable(accessories);
    SharedStore().DeleteVal("SetariDiverse", oldSetting);
    SharedStore().SalveazaSetari();
}

double TSetariOV::CoefCurbura() const {
    return TextCuPunctInReal("0." + QString::number(MediuDeLucru_CoeficientCurbura));
}

TShowGlassNames TSetariOV::SetariDiverse_cbxAfiseazaToateGeamurile_TShowGlassNames() const {
    return SetariDiverse_cbxAfiseazaToateGeamurile ? TShowGlassNames::True : TShowGlassNames::False;
}

// ---- the workstation's

void TSetariOV::CitesteSetariLocale() {
    TSetariDateCDS& store = LocalStore();
    FStoredEMailPassword =
        Deciphered([&] { return store.ReadValAnsiStr("SetariEMail", "EMail_Password"); },
                   FEngine.VarOV().Keys.EMail);
    if (FStoredEMailPassword.isEmpty()) // older versions stored it as it is
        FStoredEMailPassword = store.ReadValStr("SetariEMail", "EMail_Password");
    SetariEMail_EMail_Password = FStoredEMailPassword;
    EachLocal(TSettingReader{store});
    EachLocal(TSettingKeeper{FKnown->Local});
    ShareLocal();
}

void TSetariOV::SalveazaSetariLocale() {
    TSetariDateCDS& store = LocalStore();
    const TInstallationKeys& keys = FEngine.VarOV().Keys;
    const bool isOldForm =
        !store.ReadValStr("SetariEMail", "EMail_Password").isEmpty() && !keys.EMail.isEmpty();
    if (SetariEMail_EMail_Password != FStoredEMailPassword || isOldForm) {
        store.WriteValAnsiStr(
            "SetariEMail", "EMail_Password",
            Enciphered(SetariEMail_EMail_Password, keys, &TInstallationKeys::EMail));
        store.WriteValStr("SetariEMail", "EMail_Password", {});
    }
    EachLocal(TSettingWriter{store, FKnown->Local});
    ShareLocal();
    store.SalveazaSetari();
    FStoredEMailPassword = SetariEMail_EMail_Password;
    FollowDistanceMeter();
}

void TSetariOV::ShareLocal() {
    FEngine.VarOV().swInregistrareCopieInComenzi = MediuDeLucru_cbxInregistrareCopieInComenzi;
    FEngine.VarOV().swBuzaTocVizibila = SetariDiverse_cbxDeseneazaBuzaToculuiDeRenovare;
}

void TSetariOV::FollowDistanceMeter() {
    const QString& device = ConectareDate_cboxTelemetruLaser;
    if (FTelemetru && FTelemetru->DeviceName() == device)
        return;
    FTelemetru.reset();
    if (!device.isEmpty())
        FTelemetru = std::make_unique<TTelemetruLaser>(device);
}

// ---- Local.INI

QString TSetariOV::ConnectionSection() const {
    return "ConectareDateLocale" + (ConectareDateLocale_PerContainer ? ContainerName() : QString());
}

QString TSetariOV::ConnectionPasswordFile() const {
    const QString container = ConectareDateLocale_PerContainer ? ContainerName() : QString();
    return PathBelowFolder(FEngine.VarOV().Path.sRootPath, "Local" + container + ".psw");
}

void TSetariOV::CitesteSetariINI() {
    if (!FEngine.CuBazaDeDate())
        return;
    const QString& root = FEngine.VarOV().Path.sRootPath;
    const TIniFile file(root + "Local.INI");
    EachOfConnection(TSettingReader{file});
    if (ConectareDateLocale_ServerType == "SQLServer")
        ConectareDateLocale_ServerType = "SQL Server";
    if (CaleExport_Vidrel.isEmpty())
        CaleExport_Vidrel = root + "ExportVidrel/";
    EachOfConnection(TSettingKeeper{FKnown->OfConnection});
    varParolaDL = NoNewPassword;
}

void TSetariOV::SalveazaSetariINI() {
    if (!FEngine.CuBazaDeDate())
        return;
    const TVariabile_OV& variables = FEngine.VarOV();
    TMemIniFile file(variables.Path.sRootPath + "Local.INI");
    EachOfConnection(TSettingWriter{file, FKnown->OfConnection});

    const QString passwordFile = ConnectionPasswordFile();
    if (varParolaDL != NoNewPassword)
        SalveazaTextCodificat(passwordFile, varParolaDL,
                              variables.Keys.Required(&TInstallationKeys::Connection));
    else if (ConectareDateLocale_PerContainer && !QFileInfo::exists(passwordFile))
        if (const QString common = PathBelowFolder(variables.Path.sRootPath, "Local.psw");
            QFileInfo::exists(common))
            ReplaceFile(passwordFile, ReadWholeFile(common), true);
    file.UpdateFile();
}

// ---- the design database's

void TSetariOV::CitesteSetariDateLoc() {
    TSetariDateCDS& store = DatabaseStore();
    store.ReimprospateazaDacaEstePeServer();
    EachOfDatabase(TSettingReader{store});
    MediuDeLucru_SeLucreazaDoarCuFisiereDeOf = SeLucreazaCuOferteDinFisier();
    ExportConsum_VarFormarePret = ExportConsum_VarFormarePret.trimmed();
    EachOfDatabase(TSettingKeeper{FKnown->OfDatabase});
    UpdateGlassPicker();
}

void TSetariOV::SalveazaSetariDateLoc() {
    TSetariDateCDS& store = DatabaseStore();
    store.ReimprospateazaDacaEstePeServer();
    ExportConsum_VarFormarePret = ExportConsum_VarFormarePret.trimmed();
    EachOfDatabase(TSettingWriter{store, FKnown->OfDatabase});
    FEngine.DateList().SeteazaIndex_cdsDimDebGen();
    UpdateGlassPicker();
    store.SalveazaSetari();
}

bool TSetariOV::SeLucreazaCuOferteDinFisier() const {
    return MediuDeLucru_SeLucreazaDoarCuFisiereDeOf &&
           FEngine.VarOV().sDateLocalePeServerX == "SQLite";
}

bool TSetariOV::Read_GestiuneManualaResturi(int stock) const {
    return DatabaseStore().ReadValBool("Optimizare", NameOfManualOffcuts(stock));
}

void TSetariOV::Write_GestiuneManualaResturi(int stock, bool byHand) {
    DatabaseStore().WriteValBool("Optimizare", NameOfManualOffcuts(stock), byHand);
}
