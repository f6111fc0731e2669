#include "tracking/client-core/reading/data_module.h"

#include "foundation/settings/setari_date.h"
#include "tracking/client-core/reading/internal/state.h"
#include "tracking/schema/upgrade.h"

#include <QDir>
#include <QSysInfo>

namespace {

// Where the settings stand: those of the user, and those in the tracking database.
constexpr char WorkstationSection[] = R"(\Software\Norvend\Tallox 5.0)";
constexpr char CommonCategory[] = "TalloxSrv";

constexpr int LongestName = 20; ///< of stations and places, as the tables hold them

} // namespace

TDataModuleTarkonClient::TDataModuleTarkonClient(const std::function<void(int seconds)>& startDelay,
                                                 const QString& languageName, TSettingsScope scope,
                                                 TConnecting connecting)
    : FState(std::make_unique<TState>(*this, languageName, scope)) {
    QDir().mkpath(RootPath());
    QString settingsError = OVConn().SettingsError();
    try {
        FState->ReadSettings();
    } catch (const EFileError& error) { // mostly the file that the connection has told of
        if (settingsError.isEmpty())
            settingsError = error.Message();
    }
    FState->ConfigClientSrv.OnChoice = [this] { FState->ApplyConfiguration(); };
    if (!settingsError.isEmpty())
        FState->MesajeCreare.Add(settingsError);
    if (startDelay && OVConn().Address.IntarzierePornire > 0)
        startDelay(OVConn().Address.IntarzierePornire);
    try {
        if (connecting == TConnecting::AtOnce)
            VerificaConectareaLaServer();
    } catch (const Exception& error) {
        FState->MesajeCreare.Add(error.Message());
    }
}

TDataModuleTarkonClient::~TDataModuleTarkonClient() = default;

// What it is made of

const TStringList& TDataModuleTarkonClient::MesajeCreare() const {
    return FState->MesajeCreare;
}

const QString& TDataModuleTarkonClient::RootPath() const {
    return FState->RootPath;
}

TOVConnection& TDataModuleTarkonClient::OVConn() const {
    return FState->OVConn;
}

TOVTrsEngineV2& TDataModuleTarkonClient::TrsEngV2() const {
    return FState->TrsEngV2;
}

const TOVTrsStringsV2& TDataModuleTarkonClient::TS() const {
    return FState->TrsEngV2.TS();
}

const TStringList& TDataModuleTarkonClient::LimbiUnicodeV2() const {
    return FState->LimbiUnicodeV2;
}

const QString& TDataModuleTarkonClient::FisierIni() const {
    return FState->FisierIni;
}

TConfigClientSrv& TDataModuleTarkonClient::ConfigClientSrv() const {
    return FState->ConfigClientSrv;
}

TConfigPocklet& TDataModuleTarkonClient::ConfigPocklet() const {
    return FState->ConfigPocklet;
}

TTabeleAfisate& TDataModuleTarkonClient::TabeleAfisate() const {
    return FState->TabeleAfisate;
}

TFoundElement& TDataModuleTarkonClient::Found() const {
    return FState->Found;
}

TQuery& TDataModuleTarkonClient::uqPosturi() const {
    return FState->uqPosturi;
}

TQuery& TDataModuleTarkonClient::uqIntrebariFormular() const {
    return FState->uqIntrebariFormular;
}

TQuery& TDataModuleTarkonClient::uqTemp() const {
    return FState->uqTemp;
}

// The connection

void TDataModuleTarkonClient::VerificaConectareaLaServer() {
    if (OVConn().Connected() && FState->TablesAreOpen)
        return;
    OVConn().Connect();
    FState->OpenTables();
    FState->MesajeCreare.Clear();
}

void TDataModuleTarkonClient::RefreshTables() {
    FState->OpenTables();
}

void TDataModuleTarkonClient::TState::OpenTables() {
    TablesAreOpen = false; // the connection may be lost before they all are
    const TOVTarkonTableNames& names = OVConn.TblNames();
    uqPosturi.SetSQL("SELECT * FROM " + names.Posturi + " ORDER BY Cod");
    uqPosturi.SetUpdateTable(names.Posturi, "Cod");
    uqPosturi.Open();
    uqIntrebariFormular.SetSQL("SELECT * FROM " + names.IntrebariFormular + " ORDER BY Numar");
    uqIntrebariFormular.Open();
    uqSetari.SetSQL("SELECT * FROM " + names.Setari);
    uqSetari.SetUpdateTable(names.Setari, "Categorie;Denumire");
    ReadSettingsSetariOVTarkon();
    Owner.SetNrPost(Owner.NrPost());
    TablesAreOpen = true;
}

QDateTime TDataModuleTarkonClient::DataDePeServer() {
    return OVConn().DataDePeServer();
}

TZDVersion TDataModuleTarkonClient::OVTarkonVersion(bool refresh) {
    if (refresh || !FState->Version)
        FState->Version = TrackingVersion(OVConn().ucDL(), OVConn().ucDL().Settings().Database);
    return *FState->Version;
}

// This workstation

int TDataModuleTarkonClient::NrPost() const {
    return FState->Registration.NrPost;
}

void TDataModuleTarkonClient::SetNrPost(int number) {
    FState->Registration.NrPost = number;
    FState->Post = uqPosturi().Active() ? CautaPost(uqPosturi(), number) : TPost();
}

const TPost& TDataModuleTarkonClient::Post() const {
    return FState->Post;
}

QString TDataModuleTarkonClient::NumePost(int number) {
    return uqPosturi().Active() ? CautaPost(uqPosturi(), number).Nume : QString();
}

const QString& TDataModuleTarkonClient::NumeStatie() const {
    return FState->Registration.Statie;
}

void TDataModuleTarkonClient::SetNumeStatie(const QString& name) {
    FState->Registration.Statie = name.left(LongestName);
}

const QString& TDataModuleTarkonClient::Locatie() const {
    return FState->Registration.Locatie;
}

void TDataModuleTarkonClient::SetLocatie(const QString& location) {
    FState->Registration.Locatie = location.trimmed().left(LongestName);
}

/// A configuration stands for a workstation. Without one nothing can be read, unless the plant has
/// none.
void TDataModuleTarkonClient::TState::ApplyConfiguration() {
    const TOptiuniClientSrv& options = ConfigClientSrv.Optiuni();
    Owner.DoiUtilizatoriSimultan = options.DoiUtilizatoriSimultan;
    Owner.BufferFerIntrePosturi_NrPost = options.BufferFerIntrePosturi_NrPost;
    Owner.BufferFerIntrePosturi_Statie = options.BufferFerIntrePosturi_Statie;
    const bool isNeeded = !ConfigClientSrv.ListaDenumiri().isEmpty();
    Owner.SetNrPost(isNeeded ? options.Post : Owner.NrPost());
}

// Settings

/// A server's sessions are told their station and place by the browser.
void TDataModuleTarkonClient::TState::ReadSettings() {
    if (Scope == TSettingsScope::Machine) {
        Owner.MemoPosturiFinalFer = OVConn.Server.PosturiFinalWebServer;
        Owner.MemoPosturiFinalAcc = OVConn.Server.PosturiFinalAccWebServer;
        return;
    }
    Owner.SetNumeStatie(QSysInfo::machineHostName());
    Owner.SetLocatie(QSysInfo::machineHostName());
    const TMemIniFile settings = UserSettings();
    const auto read = [&](const char* key, const QString& missing = {}) {
        return settings.ReadString(WorkstationSection, key, missing);
    };
    Owner.SetNrPost(settings.ReadInteger(WorkstationSection, "NrPost", 0));
    Owner.SetNumeStatie(read("Statie", Owner.NumeStatie()));
    Owner.SetLocatie(read("Locatie", Owner.Locatie()));
    Owner.MemoPosturiFinalFer.SetText(read("MemoPosturiFinal"));
    Owner.MemoPosturiFinalAcc.SetText(read("MemoPosturiFinalAcc"));
}

void TDataModuleTarkonClient::SaveSettings() {
    TMemIniFile settings = UserSettings();
    // What is missing stays missing until it is changed, such as the computer's name.
    const auto write = [&](const char* key, const QString& value, const QString& missing = {}) {
        if (settings.ReadString(WorkstationSection, key, missing) != value)
            settings.WriteString(WorkstationSection, key, value);
    };
    write("NrPost", QString::number(NrPost()), "0");
    write("Statie", NumeStatie(), QSysInfo::machineHostName());
    write("Locatie", Locatie(), QSysInfo::machineHostName());
    write("MemoPosturiFinal", MemoPosturiFinalFer.Text());
    write("MemoPosturiFinalAcc", MemoPosturiFinalAcc.Text());
    settings.UpdateFile();
}

void TDataModuleTarkonClient::TState::ReadSettingsSetariOVTarkon() {
    const TSetariDateCDS settings(uqSetari);
    const auto read = [&](const char* name, const QString& missing = {}) {
        return settings.ReadValStr(CommonCategory, name, missing);
    };
    Owner.DefaultClientTheme = read("DefaultClientTheme", "neptune");
    Owner.DefaultClientLang = read("DefaultClientLang", "English");
    Owner.ListaPosturiAuto.clear();
    for (const QString& number : read("ListaPosturiAuto").split(',', Qt::SkipEmptyParts))
        Owner.ListaPosturiAuto.append(number.toInt());
    Registration.PosturiAuto = Owner.ListaPosturiAuto;
    if (Scope == TSettingsScope::User) // who counts by settings of its own
        return;
    Owner.VerificaSiPostSecundarLaContorCitiri =
        settings.ReadValBool(CommonCategory, "VerificaSiPostSecundarLaContorCitiri");
    Owner.VerificaPerStatieLaContorCitiri =
        settings.ReadValBool(CommonCategory, "VerificaPerStatieLaContorCitiri");
    Owner.VerificaContorCitiri_TipTotal = TTipTotalCitiri(
        qBound(0, settings.ReadValInt(CommonCategory, "VerificaContorCitiri_TipTotal"), 2));
    Owner.CoefMulAfisCitiri = settings.ReadValFloat(CommonCategory, "CoefMulAfisCitiri", 1);
}

void TDataModuleTarkonClient::SaveSettingsSetariOVTarkon() {
    QStringList posts;
    for (const int number : ListaPosturiAuto)
        posts.append(QString::number(number));
    TSetariDateCDS settings(FState->uqSetari);
    settings.WriteValStr(CommonCategory, "DefaultClientTheme", DefaultClientTheme);
    settings.WriteValStr(CommonCategory, "DefaultClientLang", DefaultClientLang);
    settings.WriteValStr(CommonCategory, "ListaPosturiAuto", posts.join(','));
    settings.WriteValBool(CommonCategory, "VerificaSiPostSecundarLaContorCitiri",
                          VerificaSiPostSecundarLaContorCitiri);
    settings.WriteValBool(CommonCategory, "VerificaPerStatieLaContorCitiri",
                          VerificaPerStatieLaContorCitiri);
    settings.WriteValInt(CommonCategory, "VerificaContorCitiri_TipTotal",
                         int(VerificaContorCitiri_TipTotal));
    settings.WriteValFloat(CommonCategory, "CoefMulAfisCitiri", CoefMulAfisCitiri);
    FState->Registration.PosturiAuto = ListaPosturiAuto;
}
