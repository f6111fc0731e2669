/*
 * Reads a table once into lists of codes, names and colours in the order of the names, so that
 * later lookups need not touch the dataset. Entry i of these three lists comes from the same row,
 * while the two visible lists are a subset with indexes of their own. The lists are a snapshot
 * until the next rebuilding.
 */
#include "foundation/catalogue/code_names.h"

#include "foundation/data/field_values.h"

#include <QScopeGuard>

void TListaCodDen::RefaceListaCodDen(TDataSet& dataSet) {
    try {
        dataSet.Open();
    } catch (const Exception&) { // the lists stay as they were
        return;
    }
    const TControlsDisabler quiet(dataSet);
    dataSet.SetIndexFieldNames(CampDenumire);
    // Holds copies of the filter from before the change and puts them back on every way out, also
    // when reading a field throws. The index order and the current row are not restored.
    const auto restore =
        qScopeGuard([&dataSet, filter = dataSet.Filter(), filtered = dataSet.Filtered()] {
            dataSet.SetFilter(filter);
            dataSet.SetFiltered(filtered);
        });
    if (!FiltruVizibil.isEmpty()) {
        dataSet.SetFilter(FiltruVizibil);
        dataSet.SetFiltered(true);
    }

    for (TStringList* list : {&FCod, &FDen, &FCodVizibil, &FDenVizibil})
        list->Clear();
    FCulori.clear();
    for (dataSet.First(); !dataSet.Eof(); dataSet.Next()) {
        const QString code = dataSet.FieldByName(CampCod).AsString();
        const QString name = dataSet.FieldByName(CampDenumire).AsString();
        FCod.Add(code);
        FDen.Add(name);
        const int colour = CitesteCampInteger(dataSet, "RGB");
        // A colour of 0 counts as none, so black can't be told from an empty field here.
        FCulori.push_back(colour == 0 ? -1 : colour);
        if (!CampVizibil.isEmpty() && CitesteCampBoolean(dataSet, CampVizibil, true)) {
            FCodVizibil.Add(code);
            FDenVizibil.Add(name);
        }
    }
}

QString TListaCodDen::IntoarceDenumire(const QString& code) const {
    const int index = FCod.IndexOf(code);
    return index < 0 ? QString() : FDen[index];
}

TListaCodDen& TNameListaCodDenList::Add(const QString& name, std::unique_ptr<TListaCodDen> list) {
    // Assigning destroys a former list of that name, so references and pointers to it end here.
    return *(FLists[name.toCaseFolded()] = std::move(list));
}

TListaCodDen* TNameListaCodDenList::ItemByName(const QString& name) const {
    const auto found = FLists.find(name.toCaseFolded());
    return found == FLists.end() ? nullptr : found->second.get();
}
