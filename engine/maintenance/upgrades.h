#pragma once

#include <QString>

class TClientDataSet;
class TOVEngineBase;

// What older versions wrote, brought into today's form.

/// Makes the tables that are missing, moves rows that have tables of their own now, and mends what
/// a program of that version got wrong. Each step does nothing the second time.
void UpgradeCatalogue(TOVEngineBase& engine, int storedVersion);

/// Gives a table of filling types today's columns, and answers whether any changed.
bool ActualizeazaTabelTipuriUmplutura(TClientDataSet& fillings);
/// Moves the pictures and plate sizes of "ImaginiTipuriUmplutura.cds", if there is one, into files
/// and into the filling types.
void MoveFillingPictures(const TOVEngineBase& engine, TClientDataSet& fillings);

/// Takes over the translations that were kept in a folder for each language.
void UpgradeTraducereLaV12(TOVEngineBase& engine);

/// Shows that the catalogue is being brought up to date, and with which file.
void ShowUpgradeStatus(const TOVEngineBase& engine, const QString& fileName = {});
