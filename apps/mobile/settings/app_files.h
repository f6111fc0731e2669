#pragma once

#include <QString>

// The app's small files: its language, and texts that it keeps between two runs.

/// The language saved in the folder, by its plain name ("English"); empty when none was chosen.
/// With `fromSystem` the system's language takes its place, where there is a translation into it.
QString CitesteLimbaSalvata(const QString& folder, bool fromSystem);
void SalveazaLimba(const QString& folder, const QString& language);
/// By a language's two letters; empty for one without a translation.
QString LimbaDupaCod(const QString& code);

void SalveazaTextInFisier(const QString& text, const QString& fileName); ///< raises EFileError
QString CitesteTextDinFisier(const QString& fileName); ///< empty when there is no such file
