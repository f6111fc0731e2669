/*
 * Sets up a throwaway installation around a copy of the sample catalogue and edits tables of such
 * a catalogue through a TFolderCache. Both editing functions open a table, change it in memory and
 * save it back through the same cache.
 */
#include "engine/testing/sample_installation.h"

#include "engine/core/folders.h"
#include "engine/maintenance/table_care.h"
#include "foundation/cache/folder_cache.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "samples/catalogue/packing/table_text.h"

// FRoot is declared before FCai, so the temporary folder exists when the paths are worked out from
// it.
TSampleInstallation::TSampleInstallation()
    : FCai(DeterminaCaiOV("Date Sample", FRoot.path() + "/")) {
    ReplaceFile(ArchiveFile(), ReadWholeFile(SAMPLE_CATALOGUE));
}

void AddCatalogueRows(TFolderCache& cache, const QString& fileName, const QString& rows) {
    auto table = std::make_unique<TZDClientDataSet>();
    if (cache.FileExists(fileName))
        cache.OpenTable(*table, fileName);
    else
        table = NewCatalogueTable(fileName);
    AppendRowsOfText(*table, rows);
    cache.SaveTable(*table, fileName);
}

void ChangeCatalogueRows(TFolderCache& cache, const QString& fileName, const QString& filter,
                         const QVariantMap& values) {
    TZDClientDataSet table;
    cache.OpenTable(table, fileName);
    table.SetFilter(filter);
    table.SetFiltered(true);
    // Stops a test whose filter is misspelt, which would otherwise go on with an unchanged
    // catalogue.
    if (table.IsEmpty())
        throw Exception(fileName + " has no row with " + filter);
    // The rows are collected before any is changed: a new value in a filtered column would take
    // its row out of the filter and shift the rest.
    std::vector<TBookmark> rows;
    for (int row = 0; row < table.RowCount(); ++row)
        rows.push_back(table.BookmarkAt(row));
    table.SetFiltered(false);
    for (const TBookmark& row : rows) {
        table.GotoBookmark(row);
        table.Edit();
        for (auto value = values.begin(); value != values.end(); ++value)
            table.FieldByName(value.key()).SetValue(*value);
        table.Post();
    }
    cache.SaveTable(table);
}
