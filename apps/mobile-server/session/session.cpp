#include "apps/mobile-server/session/session.h"

#include "foundation/log/log.h"
#include "foundation/translation/messages.h"
#include "foundation/translation/translation_engine.h"
#include "tracking/client-core/reading/data_module.h"

namespace {

using enum TOptiunePocklet;

/// What a hand-held without a configuration offers.
constexpr TSetOfOptiuniPocklet FaraConfiguratie = InregLocatie | CrearePachet | ContinutPachet |
                                                  LivrareDupaNumar | LivrareDupaGrupa |
                                                  LocatiiComanda | GestiuneResturiDinOpti;
constexpr TSetOfOptiuniPocklet OriceLocatie = InregLocatie | InregLocatieCadru | InregLocatieProfil;

QString Lines(const QStringList& items) {
    QString text;
    for (const QString& item : items)
        text += item + "\r\n";
    return text;
}

} // namespace

TRemoteMethods MetodeTarkonMobile() {
    TRemoteMethods methods;
#define REMOTE_METHOD(name, ...) methods.Add(mobile::name, &TDataSnapTarkonMobile::name);
#include "apps/mobile-server/protocol/methods.inc"
#undef REMOTE_METHOD
    return methods;
}

TDataSnapTarkonMobile::TWorkers::TWorkers(TDataModuleTarkonClient& dm)
    : InregProdFinit(dm), Livrare(dm), PachetMobile(dm), ContinutPachet(dm), LocatiiComanda(dm),
      LocatiiTocCcv(dm), GestRest(dm) {}

TDataSnapTarkonMobile::TDataSnapTarkonMobile()
    : FdmTarkonC(std::make_unique<TDataModuleTarkonClient>(nullptr, "", TSettingsScope::Machine)) {
    FdmTarkonC->SetNrPost(1);
}

TDataSnapTarkonMobile::~TDataSnapTarkonMobile() = default;

// Who may do what

TDataModuleTarkonClient& TDataSnapTarkonMobile::LoggedIn() const {
    if (FdmTarkonC->OVConn().UserNameTarkon().isEmpty())
        throw Exception(FdmTarkonC->TrsEngV2().TranslateAnyText("Nu sunteți autentificat!"));
    FdmTarkonC->OVConn().ucDL().Ping(); // one that was lost since the last call opens anew
    return *FdmTarkonC;
}

TDataSnapTarkonMobile::TWorkers& TDataSnapTarkonMobile::Workers(TSetOfOptiuniPocklet screens) {
    TDataModuleTarkonClient& dm = LoggedIn();
    const TSetOfOptiuniPocklet offered =
        FCodConfig.isEmpty() ? FaraConfiguratie : dm.ConfigPocklet().Optiuni();
    if (!(offered & screens))
        throw Exception(
            dm.TrsEngV2().TranslateAnyText("Configurația acestui dispozitiv nu permite operația!"));
    return *FWorkers;
}

bool TDataSnapTarkonMobile::LoginOVTarkon(const QString& sCodBare) {
    FdmTarkonC->VerificaConectareaLaServer();
    if (!AtLoginPace([&] { return FdmTarkonC->LoginOVTarkon(sCodBare); }))
        return false;
    FWorkers.emplace(*FdmTarkonC);
    return true;
}

TRaspunsLogin TDataSnapTarkonMobile::LoginOVTarkon2(const QString& sCodBare,
                                                    const QString& ALangASCII,
                                                    const QString& ACodConfig) {
    SetLanguage(ALangASCII); // first, for the errors of the login
    if (!LoginOVTarkon(sCodBare))
        return {};
    SetConfigPocklet(ACodConfig);
    return {ListaCodConfigPocklet(), ListaDenConfigPocklet(), OptiuniPocklet(),
            Lines(FdmTarkonC->OVConn().BadgePrefixes()), true};
}

QDateTime TDataSnapTarkonMobile::LogOffOVTarkon() {
    const QDateTime time = QDateTime::currentDateTime();
    TLogEntry entry;
    entry.Data = time;
    entry.Actiune = "Logout";
    if (FWorkers)
        Log(entry);
    FdmTarkonC->LogOffOVTarkon();
    FWorkers.reset();
    return time;
}

void TDataSnapTarkonMobile::SetLanguage(const QString& ALangASCII) {
    FdmTarkonC->TrsEngV2().SetLangASCIIName(ALangASCII);
}

bool TDataSnapTarkonMobile::EsteUserTarkonAdmin() {
    return FdmTarkonC->OVConn().UserNameTarkonEsteAdmin();
}

// Scans

/// The operation stands, whether or not it can be logged.
void TDataSnapTarkonMobile::Log(const TLogEntry& entry) const {
    try {
        FdmTarkonC->LogLocal(entry);
    } catch (const EDatabaseError& error) {
        TOVLog::SalveazaInLog("Operation log: " + error.Message());
    }
}

/// Codes that may be guesses are tried at the pace of logins, or scans would tell a guesser which
/// of them log in. Raises EDoNotSendException when that pace is exceeded.
bool TDataSnapTarkonMobile::IsBadge(const QString& code) {
    const auto isFound = [&] { return FdmTarkonC->OVConn().FindBadge(code).has_value(); };
    return FdmTarkonC->MayGuessBadge(code) ? AtLoginPace(isFound) : isFound();
}

/// Carries a scan out. A badge is no code to be worked with: it would end up as a place or in the
/// log, for everybody to read. A database that is away is a red answer and no error, which would
/// log the worker off.
template <class TWork>
auto TDataSnapTarkonMobile::Scan(const QString& code, const TWork& work) {
    const QDateTime time = QDateTime::currentDateTime();
    decltype(work()) answer;
    const auto refuse = [&](const QString& message) {
        answer.OutMsg = message;
        answer.OutMsgColor = mcRosu;
    };
    try {
        if (IsBadge(code))
            refuse(FdmTarkonC->TS().rsCodBareNerecunoscut);
        else
            answer = work();
    } catch (const EDoNotSendException& error) { // too many wrong badges
        refuse(error.Message());
    } catch (const Exception& error) {
        if (!EsteLegaturaPierduta(error))
            throw;
        refuse(TextEroare(*FdmTarkonC, error));
    }
    if constexpr (requires { answer.OutLogTime; })
        answer.OutLogTime = time;
    return answer;
}

template <class TWorker, class TAnswer>
TAnswer TDataSnapTarkonMobile::LoggedScan(const char* action, TWorker& worker,
                                          TAnswer (TWorker::*scan)(const QString&),
                                          const QString& code) {
    return Scan(code, [&] {
        TLogEntry entry;
        entry.Data = QDateTime::currentDateTime();
        const TAnswer answer = (worker.*scan)(code);
        entry.CodUnicOferta = worker.Produs().CodUnicOferta;
        entry.IDUnicOferta = worker.Produs().IDUnicOferta;
        entry.Obiect = worker.Produs().Denumire;
        entry.CodBare = code;
        entry.Actiune = action;
        entry.Mesaj = answer.OutMsg;
        entry.CuloareMesaj = NumeCuloareMesaj(answer.OutMsgColor);
        Log(entry);
        return answer;
    });
}

TRaspunsMesaj TDataSnapTarkonMobile::InregProdFinit_PrelucreazaCodBare(const QString& sBC) {
    return LoggedScan(__func__, Workers(InregLocatie).InregProdFinit,
                      &TTarkonClientInregProdFinit::PrelucreazaCodBare, sBC);
}

TRaspunsMesaj
TDataSnapTarkonMobile::InregProdFinit_PrelucreazaCodBareProfileUnice(const QString& sBC) {
    return LoggedScan(__func__, Workers(InregLocatieProfil).InregProdFinit,
                      &TTarkonClientInregProdFinit::PrelucreazaCodBareProfileUnice, sBC);
}

TRaspunsMesaj TDataSnapTarkonMobile::InregProdFinit_PrelucreazaCodBareRame(const QString& sBC) {
    return LoggedScan(__func__, Workers(InregLocatieCadru).InregProdFinit,
                      &TTarkonClientInregProdFinit::PrelucreazaCodBareRame, sBC);
}

TRaspunsMesaj TDataSnapTarkonMobile::InregProdFinit_SeteazaLocatiePrestabilita(const QString& sBC) {
    return LoggedScan(__func__, Workers(OriceLocatie).InregProdFinit,
                      &TTarkonClientInregProdFinit::SeteazaLocatiePrestabilita, sBC);
}

QDateTime TDataSnapTarkonMobile::InregProdFinit_Reseteaza() {
    Workers(OriceLocatie).InregProdFinit.Reseteaza();
    TLogEntry entry;
    entry.Data = QDateTime::currentDateTime();
    entry.Actiune = __func__;
    Log(entry);
    return entry.Data;
}

TRaspunsLivrare TDataSnapTarkonMobile::Livrare_PrelucreazaCodBare(const QString& sBC) {
    return LoggedScan(__func__, Workers(LivrareDupaNumar | LivrareDupaGrupa).Livrare,
                      &TTarkonClientLivrare::PrelucreazaCodBare, sBC);
}

TRaspunsDispLivrare TDataSnapTarkonMobile::Livrare_SetNrDispLivrare(int Value) {
    const TRaspunsDispLivrare2 answer = Livrare_SetNrDispLivrare2(Value);
    return {answer.OutCodTransport, answer.OutItems, answer.Result};
}

TRaspunsDispLivrare2 TDataSnapTarkonMobile::Livrare_SetNrDispLivrare2(int Value) {
    return Workers(LivrareDupaNumar).Livrare.SetNrDispLivrare2(Value);
}

TRaspunsDispLivrare2 TDataSnapTarkonMobile::Livrare_SetGrupaDispLivrare(int Value) {
    return Workers(LivrareDupaGrupa).Livrare.SetGrupaDispLivrare(Value);
}

QString TDataSnapTarkonMobile::PachetMobile_NumarArticoleIntroduse() {
    return Workers(CrearePachet).PachetMobile.NumarArticoleIntroduse();
}

TRaspunsPachet TDataSnapTarkonMobile::PachetMobile_PrelucreazaCodBare(const QString& sBC) {
    return IntrOSinguraLista(PachetMobile_PrelucreazaCodBare2(sBC));
}

TRaspunsPachet2 TDataSnapTarkonMobile::PachetMobile_PrelucreazaCodBare2(const QString& sBC) {
    auto& worker = Workers(CrearePachet).PachetMobile;
    return Scan(sBC, [&] { return worker.PrelucreazaCodBare2(sBC); });
}

QDateTime TDataSnapTarkonMobile::PachetMobile_StergeLista() {
    Workers(CrearePachet).PachetMobile.StergeLista();
    return QDateTime::currentDateTime();
}

TRaspunsPachet TDataSnapTarkonMobile::ContinutPachet_PrelucreazaCodBare(const QString& sBC) {
    return IntrOSinguraLista(ContinutPachet_PrelucreazaCodBare2(sBC));
}

TRaspunsPachet2 TDataSnapTarkonMobile::ContinutPachet_PrelucreazaCodBare2(const QString& sBC) {
    auto& worker = Workers(ContinutPachet).ContinutPachet;
    return Scan(sBC, [&] { return worker.PrelucreazaCodBare2(sBC); });
}

TRaspunsMesaj TDataSnapTarkonMobile::GestRest_PrelucreazaCodBare(const QString& sBC) {
    auto& worker = Workers(GestiuneResturiDinOpti).GestRest;
    return Scan(sBC, [&] { return worker.PrelucreazaCodBare(sBC); });
}

// Questions

TRaspunsLocatiiComanda
TDataSnapTarkonMobile::LocatiiComanda_PrelucreazaCodIntern(const QString& sCodIntern) {
    return Workers(LocatiiComanda).LocatiiComanda.PrelucreazaCodIntern(sCodIntern);
}

TRaspunsLocatiiTocCcv
TDataSnapTarkonMobile::LocatiiTocCcv_PrelucreazaCodBare(const QString& sCodBare) {
    auto& worker = Workers(LocatiiTocCcv).LocatiiTocCcv;
    return Scan(sCodBare, [&] { return worker.PrelucreazaCodBare(sCodBare); });
}

// Configurations

int TDataSnapTarkonMobile::CodUnicitatePocklet() {
    return int(FdmTarkonC->OVConn().Server.CodUnicitatePocklet);
}

QString TDataSnapTarkonMobile::ListaCodConfigPocklet() {
    return Lines(LoggedIn().ConfigPocklet().ListaCoduri());
}

QString TDataSnapTarkonMobile::ListaDenConfigPocklet() {
    return Lines(LoggedIn().ConfigPocklet().ListaDenumiri());
}

void TDataSnapTarkonMobile::SetConfigPocklet(const QString& ACod) {
    LoggedIn().ConfigPocklet().SetCodConfig(ACod);
    FCodConfig = ACod;
}

/// The numbers of the screens that the configuration offers, each followed by a comma.
QString TDataSnapTarkonMobile::OptiuniPocklet() {
    const TSetOfOptiuniPocklet options = LoggedIn().ConfigPocklet().Optiuni();
    QString text;
    for (int i = 1; i <= 15; ++i)
        if (options.testFlag(TOptiunePocklet(1 << i)))
            text += QString::number(i) + ',';
    return text;
}
