#pragma once

#include "foundation/text/string_list.h"

/// Languages have a plain name in files and settings ("Romana") and one that users read ("Română").
QString NumeLimbaNativ(const QString& asciiName);
QString NumeLimbaASCII(const QString& nativeName);

/// The folder "Translation" beside the program, with a separator at the end.
QString TranslationFolder();

/// The native names of the languages that have a table in the folder; none when "English.cds" is
/// missing there.
TStringList IncarcaListaLimbi(const QString& folder);

/// The plain name of a language that was stored, or of the first one in the folder when that one
/// has no table there.
QString LimbaDisponibila(const QString& folder, const QString& asciiName);

/// Lets a server write dates and numbers as in Romania where its machine's region tells nothing of
/// the plant: services often have none, and many machines are installed in American English.
void SetRegionOfServer();
