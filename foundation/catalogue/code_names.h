#pragma once

#include "foundation/text/string_list.h"
#include "platform/data/dataset.h"

#include <unordered_map>
#include <vector>

/// The codes and names of a table's rows, in the order of the names, for combo boxes.
class TListaCodDen {
public:
    // Where they are read from.
    QString CampCod = "Cod";
    QString CampDenumire = "Denumire";
    QString CampVizibil =
        "Vizibil";         ///< a row is visible when it has something there, or no such column
    QString FiltruVizibil; ///< leaves out rows altogether

    /// Opens the table when it is closed. One that can't be opened leaves the lists as they were.
    void RefaceListaCodDen(TDataSet& dataSet);

    const TStringList& ListaCod() const { return FCod; }
    const TStringList& ListaDen() const { return FDen; }
    const std::vector<int>& ListaCulori() const { return FCulori; } ///< −1 for a row without colour
    const TStringList& ListaCodVizibil() const { return FCodVizibil; }
    const TStringList& ListaDenVizibil() const { return FDenVizibil; }

    QString IntoarceDenumire(const QString& code) const; ///< empty for an unknown code

private:
    TStringList FCod, FDen, FCodVizibil, FDenVizibil;
    std::vector<int> FCulori;
};

/// Code/name lists by name, in any letter case.
class TNameListaCodDenList {
public:
    /// Replaces the list of that name.
    TListaCodDen& Add(const QString& name, std::unique_ptr<TListaCodDen> list);
    TListaCodDen* ItemByName(const QString& name) const; ///< null when missing

private:
    std::unordered_map<QString, std::unique_ptr<TListaCodDen>> FLists;
};
