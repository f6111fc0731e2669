#include "engine/order-file/internal/container.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/functions/order_passwords.h"
#include "engine/order-file/order_file.h"
#include "foundation/settings/setari_date.h"
#include "foundation/text/ciphers.h"

namespace {

/// 0 for the first, up to 30; empty when there is none.
QByteArray AdministratorPassword(const TOVEngineBase& engine, int number) {
    const TSetariDateCDS* settings = engine.VarOV().SetariDate.get();
    const QString name = number == 0 ? "P" : "P" + QString::number(number);
    return settings ? settings->ReadValAnsiStr("Intrare", name) : QByteArray();
}

void Scramble(QByteArray& file, const QByteArray& password) {
    if (password.isEmpty() || file.size() < 2)
        return;
    const quint16 mask = SumaControlXor16(password);
    file[0] = char(file[0] ^ (mask & 0xFF));
    file[1] = char(file[1] ^ (mask >> 8));
}

bool IsScrambledArchive(const TOVEngineBase& engine, const QByteArray& file) {
    for (int number = 0; number <= 30 && engine.BazaDateDisponibila(); ++number) {
        QByteArray signature = file.left(2);
        Scramble(signature, AdministratorPassword(engine, number));
        if (signature == "PK")
            return true;
    }
    return false;
}

} // namespace

void CriptDecriptCuPrimaParolaAdmin(const TOVEngineBase& engine, QByteArray& file) {
    Scramble(file, AdministratorPassword(engine, 0));
}

QByteArray PackOrderFile(const TOVEngineBase& engine, const QByteArray& xml) {
    return CripteazaCuParolaCFU(engine, ArhiveazaStreamZip(xml, XmlEntryName));
}

std::optional<TFisierZip> UnpackOrderFile(const TOVEngineBase& engine, const QByteArray& file) {
    if (file.startsWith("PK"))
        return CitestePrimulFisierDinZip(file);

    std::optional<TFisierZip> entry;
    const auto opens = [&](const QByteArray& archive) {
        try {
            entry = CitestePrimulFisierDinZip(archive);
            return true;
        } catch (const EFormatError&) {
            return false;
        }
    };
    if (DecripteazaCuParolaCFU(engine, file, opens))
        return entry;
    if (IsScrambledArchive(engine, file))
        return CitestePrimulFisierDinZip("PK" + file.mid(2));
    return TFisierZip{{}, file};
}
