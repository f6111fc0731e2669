#pragma once

#include "engine/selection/selection.h"
#include "foundation/data/zd_client_dataset.h"

#include <array>

/// The profile systems, each a series and a sub-series, that are offered in this installation's
/// zones, narrowed by five lists of values.
class TSelectieSistemBaza : public TSelectieCuValori {
public:
    static constexpr size_t NrFiltre = 5;
    TSelectieSistemBaza();

    // Setting up
    void Initializeaza(TStringList* systems, const std::array<TStringList*, NrFiltre>& values,
                       bool translated);
    void SeteazaDateCache(TFolderCache* cache);
    void Reseteaza();

    // The chosen system, and how a line names one
    void SetSerieSiSubSerie(const QString& series, const QString& subSeries);
    QString SistemSelectat() const { return Sistem(SerieProfile, SubSerieProfile); }
    static QString Sistem(const QString& series, const QString& subSeries);

    /// The lines that the user has ticked in one of the lists 1 to 5.
    TStringList& FiltruSel(int number) { return FValori.at(size_t(number - 1)).Bifate; }

    // Filling the host's lists
    bool UpdateTables(); ///< false when the catalogue has no sub-series
    void InitBeforeShow(bool forceRebuild);
    void RefaceFiltrul();

private:
    void Filtreaza(const QString& expression);
    bool SistemVizibil(); ///< of the current row
    void RefaceListaSisteme();
    void RefaceListaValori(const TListaValori& list);

    TStringList* FSistem = nullptr;
    std::array<TListaValori, NrFiltre> FValori;
    TCachedFile FFisierSisteme; ///< what the lists were made from
    TZDClientDataSet cdsSeriiProfile, cdsSetariSeriiProfile;
};
