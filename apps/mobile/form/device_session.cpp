#include "apps/mobile/form/device_session.h"

#include "apps/mobile-server/protocol/device_login.h"
#include "apps/mobile/settings/app_files.h"
#include "foundation/text/conversions.h"

namespace {

constexpr auto KeppAliveInterval = std::chrono::minutes(10);
constexpr std::chrono::minutes LongestTimer = std::chrono::days(24); // counts 32-bit milliseconds
constexpr char FisierCoduri[] = "FListaCodConfigPocklet.Text";
constexpr char FisierDenumiri[] = "cbxDenConfigPocklet.Items.Text";

QStringList NonEmptyLines(const QString& text) {
    return text.split("\r\n", Qt::SkipEmptyParts);
}

} // namespace

QSet<int> OptiuniDinText(const QString& text) {
    QSet<int> options;
    for (const QString& item : text.split(',', Qt::SkipEmptyParts))
        options.insert(TextInIntegerDef(item) % 256);
    return options;
}

TDeviceSession::TDeviceSession(TPockletSettings& settings, std::function<QString()> languageName,
                               int port)
    : FSettings(settings), FLanguageName(std::move(languageName)), FPort(port),
      FListaCodConfig(NonEmptyLines(CitesteTextDinFisier(settings.RootPath() + FisierCoduri))),
      FListaDenConfig(NonEmptyLines(CitesteTextDinFisier(settings.RootPath() + FisierDenumiri))) {
    FTimerKeppAlive.callOnTimeout([this] {
        if (Client.WaitingCalls() == 0)
            Call(mobile::KeppAlive, {}, [] {});
    });
    FTimerKeppAlive.setInterval(KeppAliveInterval);
    FTimerLogout.callOnTimeout([this] { OnLogout(); });
}

void TDeviceSession::ConecteazaSiAutentifica(const QString& badge,
                                             std::function<void(bool accepted)> done) {
    Client.Open({FSettings.HostName.trimmed(), FPort, UtilizatorDS(FSettings.DeviceID()),
                 FSettings.ParolaDataSnap});
    const QString configuration = FSettings.CodConfig();
    const auto answered = [=, this](const TRaspunsLogin& answer) {
        if (!answer.Result)
            return done(false);
        FListaCodConfig = NonEmptyLines(answer.OutListaCodConfig);
        FListaDenConfig = NonEmptyLines(answer.OutListaDenConfig);
        FCodConfig = configuration;
        FOptiuni = OptiuniDinText(answer.OutOptiuni);
        FPrefixeLogin = NonEmptyLines(answer.OutPrefixeLogin);
        FIsLoggedIn = true;
        done(true);
        // Last: on a device without room for them one can work all the same.
        SalveazaTextInFisier(answer.OutListaCodConfig, FSettings.RootPath() + FisierCoduri);
        SalveazaTextInFisier(answer.OutListaDenConfig, FSettings.RootPath() + FisierDenumiri);
    };
    Call(mobile::LoginOVTarkon2, {badge, FLanguageName(), configuration}, answered);
}

bool TDeviceSession::MayBeBadge(const QString& code) const {
    return std::ranges::any_of(FPrefixeLogin, [&](const QString& prefix) {
        return code.contains(prefix, Qt::CaseInsensitive);
    });
}

void TDeviceSession::Deconectare() {
    FIsLoggedIn = false;
    Client.Close();
    RepornesteTimere();
}

bool TDeviceSession::AreOptiunea(TScreen screen) const {
    using enum TScreen;
    const bool onlyWithConfiguration =
        screen == PutFrame || screen == PutProfile || screen == FrameLocations;
    return FCodConfig.isEmpty() ? !onlyWithConfiguration : FOptiuni.contains(int(screen));
}

void TDeviceSession::RepornesteTimere() {
    FTimerKeppAlive.stop();
    FTimerLogout.stop();
    FLogoutTime = {};
    if (!Client.IsOpen())
        return;
    FTimerKeppAlive.start();
    if (FSettings.LogoutAuto > 0) {
        const auto idle = std::min(std::chrono::minutes(FSettings.LogoutAuto), LongestTimer);
        FTimerLogout.start(idle);
        FLogoutTime = TBootDeadline(idle);
    }
}
