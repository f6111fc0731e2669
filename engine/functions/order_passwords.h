#pragma once

#include <QByteArray>
#include <QString>

#include <functional>
#include <optional>

class TOVEngineBase;

// The cipher of order files, by which only installations that know the password open them. Its form
// is fixed by the files that exist. A password of four characters or fewer is none.

/// With the first password; unchanged without one.
QByteArray CripteazaCuParolaCFU(const TOVEngineBase& engine, const QByteArray& archive);

/// The ZIP archive that the first or else the second password makes of the bytes; none when neither
/// does. Passwords may begin alike, so the one counts under which the archive `opens`.
std::optional<QByteArray>
DecripteazaCuParolaCFU(const TOVEngineBase& engine, const QByteArray& bytes,
                       const std::function<bool(const QByteArray&)>& opens);

/// A password as the catalogue's settings store it. Raises Exception without the installation's
/// key.
QString CripteazaParolaCFU(const TOVEngineBase& engine, const QString& password);

/// Makes a stored password the engine's first (1) or second one. Without the installation's key, or
/// for an empty text or one of odd length, that stays as it is.
void DecripteazaParolaCFU(TOVEngineBase& engine, const QString& stored, int number);
