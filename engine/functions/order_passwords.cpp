#include "engine/functions/order_passwords.h"

#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/variables.h"
#include "foundation/text/ciphers.h"

#include <cctype>

namespace {

bool IsOrderPassword(const QString& password) {
    return password.size() > 4;
}

QByteArray XorWithText(QByteArray bytes, const QString& key) {
    const QByteArray mask = key.toLatin1(); // "?" for each other character
    qsizetype at = 0;
    for (char& byte : bytes) {
        byte ^= mask[at];
        if (++at == mask.size())
            at = 0;
    }
    return bytes;
}

/// From the first pair that is no hexadecimal number on, the bytes are 0.
QByteArray BytesOfStoredPassword(const QString& stored) {
    const QByteArray digits = stored.toLatin1();
    const qsizetype valid =
        std::ranges::find_if_not(digits, [](uchar c) { return std::isxdigit(c); }) - digits.begin();
    return QByteArray::fromHex(digits.left(valid / 2 * 2)).leftJustified(digits.size() / 2, '\0');
}

} // namespace

QByteArray CripteazaCuParolaCFU(const TOVEngineBase& engine, const QByteArray& archive) {
    const QString& password = engine.FunctiiOV().ParolaCFU;
    return IsOrderPassword(password) ? XorWithText(archive, password) : archive;
}

std::optional<QByteArray>
DecripteazaCuParolaCFU(const TOVEngineBase& engine, const QByteArray& bytes,
                       const std::function<bool(const QByteArray&)>& opens) {
    for (const QString& password : {engine.FunctiiOV().ParolaCFU, engine.FunctiiOV().ParolaCFU2}) {
        if (!IsOrderPassword(password) || XorWithText(bytes.left(4), password) != "PK\3\4")
            continue;
        if (QByteArray archive = XorWithText(bytes, password); opens(archive))
            return archive;
    }
    return std::nullopt;
}

QString CripteazaParolaCFU(const TOVEngineBase& engine, const QString& password) {
    if (password.isEmpty())
        return {};
    const QString& key = engine.VarOV().Keys.Required(&TInstallationKeys::CheieParolaCFU);
    return BytesInHex(XorWithText(password.toLatin1(), key));
}

void DecripteazaParolaCFU(TOVEngineBase& engine, const QString& stored, int number) {
    if (stored.isEmpty() || stored.size() % 2 != 0)
        return;
    const QString& key = engine.VarOV().Keys.CheieParolaCFU;
    if (key.isEmpty()) {
        engine.AddToLog("The catalogue has a password for order files, but Installation.ini has no "
                        "key to read it");
        return;
    }
    const QByteArray password = XorWithText(BytesOfStoredPassword(stored), key);
    TFunctiiOV& state = engine.FunctiiOV();
    (number == 1 ? state.ParolaCFU : state.ParolaCFU2) =
        QString::fromLatin1(password.constData(), password.size());
}
