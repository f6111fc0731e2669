/*
 * Sends one PowerOff call over the system bus and turns an error into an Exception.
 */
#include "platform/power/power.h"

#include "platform/base/errors.h"

#include <QDBusConnection>
#include <QDBusMessage>

void SwitchComputerOff() {
    QDBusMessage call =
        QDBusMessage::createMethodCall("org.freedesktop.login1", "/org/freedesktop/login1",
                                       "org.freedesktop.login1.Manager", "PowerOff");
    call.setArguments({false}); // nobody is there to be asked for a password
    // Blocks until the answer is there; a bus out of reach or a timeout also arrives as an error
    // message.
    const QDBusMessage answer = QDBusConnection::systemBus().call(call);
    if (answer.type() == QDBusMessage::ErrorMessage)
        throw Exception(answer.errorMessage());
}
