#pragma once

#include "apps/mobile-server/protocol/methods.h"
#include "apps/mobile/settings/pocklet_settings.h"
#include "platform/base/boot_deadline.h"
#include "platform/remote/client/remote_client.h"

#include <QSet>
#include <QStringList>
#include <QTimer>

/// What a configuration may offer, with the server's numbers.
enum class TScreen {
    PutElement = 1,
    PutFrame,
    PutProfile,
    MakePackage,
    PackageContent,
    DeliveryByNumber,
    DeliveryByGroup,
    OrderLocations,
    Offcuts,
    FrameLocations,
};

/// The screens that a configuration offers, by the numbers in the text "1,4,5,". Raises
/// EConvertError for what is no number.
QSet<int> OptiuniDinText(const QString& text);

/// The hand-held's session at the server, from one badge to the next.
class TDeviceSession {
public:
    /// `languageName` tells the language of the server's messages.
    TDeviceSession(TPockletSettings& settings, std::function<QString()> languageName, int port);

    TRemoteClient Client;

    /// Calls a method. What it raises, and what `answered` raises, goes to OnError.
    template <class TAnswer, class... TInputs, class TAnswered>
    void Call(const TRemoteMethod<TAnswer(TInputs...)>& method,
              const std::type_identity_t<std::tuple<TInputs...>>& inputs, TAnswered answered) {
        Client.Call(method, inputs, [this, answered](const TRemoteReply<TAnswer>& reply) {
            try {
                if constexpr (std::is_void_v<TAnswer>) {
                    reply.Get();
                    answered();
                } else {
                    answered(reply.Get());
                }
            } catch (const Exception& error) {
                OnError(error);
            }
            OnAnswered();
        });
    }
    std::function<void(const Exception&)> OnError;
    std::function<void()> OnAnswered; ///< after each of these calls

    /// Connects anew and logs the badge in, which takes two round trips; `done` is told whether the
    /// server accepts it.
    void ConecteazaSiAutentifica(const QString& badge, std::function<void(bool accepted)> done);
    /// Calls that wait for an answer are given up.
    void Deconectare();
    bool IsLoggedIn() const { return FIsLoggedIn; }
    /// Such a code is never shown.
    bool MayBeBadge(const QString& code) const;

    // The hand-held's configurations, also those of the last login
    const QStringList& ListaCodConfig() const { return FListaCodConfig; }
    const QStringList& ListaDenConfig() const { return FListaDenConfig; }
    /// Whether the configuration offers a screen.
    bool AreOptiunea(TScreen screen) const;

    /// With all that a worker does: the session is kept alive, and ends when nobody works.
    void RepornesteTimere();
    std::function<void()> OnLogout; ///< nobody has worked for long enough
    /// The same, for a device that has slept meanwhile.
    bool IsIdleTooLong() const { return FLogoutTime.HasExpired(); }

private:
    TPockletSettings& FSettings;
    std::function<QString()> FLanguageName;
    int FPort;
    bool FIsLoggedIn = false;
    QString FCodConfig; ///< at the time of the login
    QSet<int> FOptiuni;
    QStringList FPrefixeLogin;
    QStringList FListaCodConfig, FListaDenConfig;
    QTimer FTimerKeppAlive, FTimerLogout;
    TBootDeadline FLogoutTime; ///< when FTimerLogout ends
};
