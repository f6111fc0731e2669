/*
 * Edits, posts, duplicates and finds rows, and collects the distinct texts of a column. Both ways
 * of duplicating first take the current row's values as a list of names and values, because Append
 * leaves that row, and then match them to columns by name. Copied values go through CopyValues,
 * which passes over columns that are missing or not to be written; values that the caller names go
 * through SetValues, which passes over none.
 */
#include "foundation/data/editing.h"

#include "foundation/data/zd_client_dataset.h"

#include <QScopeGuard>
#include <QSet>

namespace {

QList<TOVNameValuePair> CurrentValues(const TDataSet& dataSet) {
    QList<TOVNameValuePair> values;
    for (int i = 0; i < dataSet.FieldCount(); ++i)
        values.append({dataSet.Field(i).Name(), dataSet.Field(i).Value()});
    return values;
}

void SetValues(TDataSet& dataSet, const QList<TOVNameValuePair>& values) {
    for (const TOVNameValuePair& pair : values)
        dataSet.FieldByName(pair.Name).SetValue(pair.Value);
}

/// Sets those values that the table has a column for.
void CopyValues(TDataSet& dataSet, const QList<TOVNameValuePair>& values) {
    for (const TOVNameValuePair& pair : values) {
        TField* field = dataSet.FindField(pair.Name);
        // An auto-increment column is left out so that the new row doesn't take over the number of
        // the copied one.
        if (field && !field->ReadOnly() && !field->IsCalculated() &&
            field->Kind() != TFieldKind::AutoIncrement)
            field->SetValue(pair.Value);
    }
}

} // namespace

void PuneInEditare(TDataSet& dataSet) {
    if (dataSet.Active() && !dataSet.IsEditing())
        dataSet.Edit();
}

void SalveazaInregistrare(TDataSet& dataSet) {
    if (!dataSet.IsEditing())
        return;
    try {
        dataSet.Post();
    } catch (const EDatabaseError& error) {
        const auto* table = dynamic_cast<const TZDClientDataSet*>(&dataSet);
        // Without a file to name, the error goes on unchanged. Otherwise the new one keeps kind
        // and details, so callers can still tell the cases apart.
        if (!table || table->CachedFile.Path.isEmpty())
            throw;
        throw EDatabaseError(table->CachedFile.Path + ": " + error.Message(), error.Kind(),
                             error.Details());
    }
}

void DubleazaInregistrare(TDataSet& dataSet, const QList<TOVNameValuePair>& values) {
    // Taken before the edit, so the given values reach only the old row. If a column holds 1 and
    // the caller gives 2, the old row is posted with 2 and the appended one starts with 1.
    const QList<TOVNameValuePair> copied = CurrentValues(dataSet);
    if (!values.isEmpty()) {
        dataSet.Edit();
        SetValues(dataSet, values);
        dataSet.Post();
    }
    dataSet.Append();
    CopyValues(dataSet, copied);
}

void AdaugaInregistrareCopie(const TDataSet& source, TDataSet& target,
                             const QList<TOVNameValuePair>& values) {
    const QList<TOVNameValuePair> copied = CurrentValues(source);
    target.Append();
    CopyValues(target, copied);
    // Comes after the copied values, so that the given ones win.
    SetValues(target, values);
    target.Post();
}

bool LocalizeazaInregistrare(TDataSet& dataSet, const QString& fieldNames,
                             const QVariantList& values) {
    const QStringList names = fieldNames.split(';');
    // When the numbers of names and values differ, the current row isn't looked at and Locate
    // decides. When it matches in every field, the cursor doesn't move, even if an earlier row
    // would match too.
    bool isThere = !dataSet.IsEmpty() && names.size() == values.size();
    for (qsizetype i = 0; isThere && i < names.size(); ++i)
        isThere = dataSet.FieldByName(names[i]).Value() == values[i];
    return isThere || dataSet.Locate(fieldNames, values);
}

TStringList IncarcaValoriDistincte(TDataSet& dataSet, const QString& fieldName,
                                   const QString& filter, bool withEmptyFirst,
                                   const QString& exceptField) {
    const TControlsDisabler quiet(dataSet);
    // Filter, state and place are noted before anything changes. The filter is put back first,
    // since the other one may hide the row to return to. This guard is declared after quiet and so
    // runs while the controls are still disabled.
    const auto restore = qScopeGuard([&dataSet, filter = dataSet.Filter(),
                                      filtered = dataSet.Filtered(), place = dataSet.Bookmark()] {
        dataSet.SetFilter(filter);
        dataSet.SetFiltered(filtered);
        if (dataSet.BookmarkValid(place))
            dataSet.GotoBookmark(place);
    });
    // Takes the place of the dataset's own filter while reading and isn't joined to it; without
    // one given, the dataset's own filter stays in force.
    if (!filter.isEmpty()) {
        dataSet.SetFilter(filter);
        dataSet.SetFiltered(true);
    }
    const int field = dataSet.FieldByName(fieldName).Index();
    // A name that the table has no column for excludes nothing.
    const TField* except = exceptField.isEmpty() ? nullptr : dataSet.FindField(exceptField);
    QStringList values;
    if (withEmptyFirst)
        values.append(QString());
    // Starts with the empty text if that was put first, so an empty cell doesn't add it twice:
    // cells b, empty, a, b give empty, b, a.
    QSet<QString> known(values.begin(), values.end());
    const int count = dataSet.RecordCount();
    for (int i = 0; i < count; ++i) {
        const TRowView row = dataSet.RowAt(i);
        const QString value = row.AsString(field);
        if ((except && !row.AsString(except->Index()).isEmpty()) || known.contains(value))
            continue;
        known.insert(value);
        values.append(value);
    }
    return TStringList(values);
}
