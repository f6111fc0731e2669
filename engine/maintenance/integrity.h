#pragma once

#include <QString>

class TOVEngineBase;

// The table files that lie in the data folder itself. "LastModified.ini" tells when each was last
// found sound, so that it is read again only after it has changed.

/// Loads the changed files, and turns their texts into Unicode. A damaged one is shown to the user
/// and makes the catalogue unavailable until it is fetched again; the answer is false then.
bool VerificaIntegritateaTabelelor(TOVEngineBase& engine);

/// Takes a table file that the engine has written as sound. Nothing in a locked catalogue.
void InregistreazaDataFisierului(const TOVEngineBase& engine, const QString& fileName);
