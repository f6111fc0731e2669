#pragma once

#include "engine/records/installation.h"

#include <QTemporaryDir>

class TFolderCache;

/// The folders of an installation, with a copy of the sample catalogue (samples/catalogue/) that is
/// one test's own. They go with it.
class TSampleInstallation {
public:
    TSampleInstallation();

    const TCaiOrvanta& Cai() const { return FCai; } ///< for TEngineOptions
    QString ArchiveFile() const { return FCai.sDatePath + "Sample.ov17b"; }

private:
    QTemporaryDir FRoot;
    TCaiOrvanta FCai;
};

// The series of the sample catalogue. Each has the sub-series "Standard".
inline constexpr char SamplePvcSeries[] = "Brădet 70";       ///< its files begin with "B70"
inline constexpr char SampleAluminiumSeries[] = "Vultur 65"; ///< "V65"

// Changes of a catalogue's table ("B70Profile.cds"). Holders see them
// once they reopen the table.

/// The rows are written as in samples/catalogue/. Makes the table when it is missing.
void AddCatalogueRows(TFolderCache& cache, const QString& fileName, const QString& rows);
/// Sets values in the rows that pass a filter. Raises Exception when none does.
void ChangeCatalogueRows(TFolderCache& cache, const QString& fileName, const QString& filter,
                         const QVariantMap& values);
