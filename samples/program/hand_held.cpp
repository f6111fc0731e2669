/*
 * Gives the server and the hand-held settings of this user one shared password, made at random if
 * there is none yet.
 */
#include "samples/program/hand_held.h"

#include "apps/mobile-server/protocol/device_login.h"
#include "apps/mobile/settings/pocklet_settings.h"

#include <QRandomGenerator>

namespace {

/// Letters and digits, with a colon behind the fifth.
QString NewPassword() {
    // Without I, O, l, 0 and 1, which are easily mistaken for each other.
    const QString characters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz23456789";
    QString password;
    for (int i = 0; i < 11; ++i)
        password += characters[QRandomGenerator::system()->bounded(int(characters.size()))];
    return password.insert(5, ':');
}

} // namespace

void SetUpHandHeld() {
    if (ParolaDataSnap().isEmpty())
        SetParolaDataSnap(NewPassword());
    TPockletSettings device;
    if (device.HostName.isEmpty()) {
        device.HostName = "127.0.0.1";
        device.SetCodConfig("TOATE"); // with every page
    }
    // Copied at each run, so the device follows the server's password even where its host was set
    // before.
    device.ParolaDataSnap = ParolaDataSnap();
    device.Save();
}
