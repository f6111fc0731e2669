#pragma once

class TOVEngineBase;

/// Looks after an engine's catalogue. What else keeps a catalogue in order stands beside it as free
/// functions: dealer_glass.h, table_care.h, price_list.h, upgrades.h.
class TFunctiiDateProd {
public:
    /// Finds out whether the catalogue is available. If so, it opens its settings, reads its
    /// passwords, brings its tables up to date and merges the dealer's glass into them.
    explicit TFunctiiDateProd(TOVEngineBase& engine);

    /// Opens the archive of the data folder, which makes the catalogue available and locked. One
    /// that was open already is available and stays as unlocked as it was. A damaged archive is
    /// renamed to "….err", unless it may still be arriving.
    bool VerificaBazaDeDateDisponibila();

    /// Checks the table files and upgrades the tables of older versions, unless the catalogue is
    /// locked.
    void ActualizeazaTabelele();

    int VersiuneOVInBD() const { return FVerOrvantaInBD; } ///< of the program that wrote it
    bool VersiuneOVInBDEsteOK() const;                     ///< the major version is this program's

private:
    void OpenArchive();
    void OpenSettings();

    TOVEngineBase& FEngine;
    int FVerOrvantaInBD = 0;
};

/// Gives a catalogue that has none a random password for its order files, and a mark for exports.
void CreazaParolaCFUSiExportERP(TOVEngineBase& engine);
