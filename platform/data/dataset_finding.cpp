#include "platform/base/errors.h"
#include "platform/data/filter/filter.h"
#include "platform/data/internal/cursor.h"

#include <algorithm>

namespace {

/// Makes a row the current one as long as a filter looks at it.
class TTestedRow {
public:
    TTestedRow(const TRowView*& tested, const TRowView& row)
        : FTested(tested), FOuter(std::exchange(tested, &row)) {}
    ~TTestedRow() { FTested = FOuter; }
    TTestedRow(const TTestedRow&) = delete;
    TTestedRow& operator=(const TTestedRow&) = delete;

private:
    const TRowView*& FTested;
    const TRowView* FOuter;
};

/// One field of a search.
struct TWanted {
    int Field;
    TColumnKey Key;
    bool Partial;

    bool Matches(const TRowLayout& layout, const char* record, bool ignoreCase) const {
        const QByteArrayView value = layout.Raw(record, Field);
        if (Partial)
            return Key.Begins(value, ignoreCase);
        return ignoreCase ? Key.Compare(value, true) == 0 : Key.Equals(value);
    }
};

/// The wanted values in the order's words, when it begins with just these fields.
std::vector<TColumnKey> KeyOfOrder(const TRowOrder& order, const std::vector<TWanted>& wanted) {
    std::vector<TColumnKey> key;
    for (size_t i = 0; i < wanted.size() && i < order.size(); ++i) {
        const auto found = std::find_if(wanted.begin(), wanted.end(), [&](const TWanted& field) {
            return field.Field == order[i].Field && !field.Partial && !order[i].IgnoreCase;
        });
        if (found != wanted.end())
            key.push_back(found->Key);
    }
    return key.size() == wanted.size() ? key : std::vector<TColumnKey>();
}

// A table that is searched this often without a change in between gets an index for the search. The
// store keeps it until the rows change.
constexpr int searchesBeforeIndex = 16;
constexpr qsizetype fewestRowsForIndex = 32;

/// The first place of a shown row that has the values, or −1. None when an index doesn't help.
std::optional<qsizetype> FindByIndex(TRowStore& store, const TShownRows& shown,
                                     const std::vector<TWanted>& wanted) {
    TRowOrder order;
    std::vector<TColumnKey> key;
    for (const TWanted& field : wanted) {
        if (field.Partial || !CanOrder(store.Fields()[field.Field]))
            return std::nullopt;
        order.push_back({field.Field});
        key.push_back(field.Key);
    }
    const std::shared_ptr<const TRowIndex> index = store.Index(order);
    const qsizetype begin = index->FindKey(key), end = index->FindKey(key, true);
    if (end - begin > fewestRowsForIndex) // so common that a walk soon meets one
        return std::nullopt;
    qsizetype first = -1;
    for (qsizetype i = begin; i < end; ++i) {
        const qsizetype place = shown.Find(index->Rows()[i]);
        if (place >= 0 && (first < 0 || place < first))
            first = place;
    }
    return first;
}

} // namespace

bool TDataSet::Locate(const QString& fieldNames, const QVariantList& values,
                      TLocateOptions options) {
    CheckActive();
    EndEditing();
    const std::vector<int> fields = FieldIndexes(fieldNames);
    if (fields.empty() || fields.size() != size_t(values.size()))
        throw EDatabaseError(
            QString("Locate: %1 values for the fields %2").arg(values.size()).arg(fieldNames));
    const TRowLayout& layout = Rows().Layout();
    std::vector<TWanted> wanted;
    try {
        for (size_t i = 0; i < fields.size(); ++i) {
            const TColumn& column = layout.Column(fields[i]);
            if (column.Slot < 0)
                throw EDatabaseError(QString("Rows can't be located by the field '%1'")
                                         .arg(Field(fields[i]).Name()));
            const bool partial = options & TLocateOption::PartialKey && IsTextKind(column.Kind);
            wanted.push_back({fields[i], TColumnKey(column, values[qsizetype(i)]), partial});
        }
    } catch (const EConvertError&) {
        return false; // no row of the column's kind can have it
    }
    const bool ignoreCase = options & TLocateOption::CaseInsensitive;
    const auto matches = [&](TRowId row) {
        const char* record = Rows().Record(row);
        return std::all_of(wanted.begin(), wanted.end(), [&](const TWanted& field) {
            return field.Matches(layout, record, ignoreCase);
        });
    };
    const TShownRows& shown = ShownRows();
    if (!ignoreCase) {
        if (const auto key = KeyOfOrder(shown.Order(), wanted); !key.empty()) {
            FetchRows(std::numeric_limits<qsizetype>::max());
            const qsizetype place = shown.FindKey(key);
            if (place >= shown.Size() || !matches(shown[place]))
                return false;
            GoTo(place);
            return true;
        }
    }
    TCursor& cursor = *FCursor;
    if (std::exchange(cursor.SearchedVersion, Rows().Version()) != Rows().Version())
        cursor.Searches = 0;
    if (cursor.Searches < searchesBeforeIndex) {
        ++cursor.Searches;
    } else if (!ignoreCase && AllFetched() && shown.Size() >= fewestRowsForIndex) {
        if (const auto place = FindByIndex(Rows(), shown, wanted)) {
            if (*place >= 0)
                GoTo(*place);
            return *place >= 0;
        }
    }
    for (qsizetype place = 0;; ++place) {
        FetchRows(place + 1);
        if (place >= shown.Size())
            return false;
        if (matches(shown[place])) {
            GoTo(place);
            return true;
        }
    }
}

// Filter

const QString& TDataSet::Filter() const {
    return FCursor->Filter;
}

bool TDataSet::Filtered() const {
    return FCursor->Filtered;
}

void TDataSet::SetFilter(const QString& expression) {
    const QString old = std::exchange(FCursor->Filter, expression);
    try {
        ChangeFilter(FCursor->Filtered);
    } catch (...) {
        FCursor->Filter = old;
        throw;
    }
}

void TDataSet::SetFiltered(bool filtered) {
    const bool old = std::exchange(FCursor->Filtered, filtered);
    try {
        ChangeFilter(old != filtered);
    } catch (...) {
        FCursor->Filtered = old;
        throw;
    }
}

void TDataSet::SetFilterFunction(std::function<bool(const TRowView&)> accepts) {
    std::swap(FCursor->FilterFunction, accepts);
    try {
        ChangeFilter(FCursor->Filtered);
    } catch (...) {
        std::swap(FCursor->FilterFunction, accepts);
        throw;
    }
}

void TDataSet::ChangeFilter(bool isEffective) {
    if (!Active() || !isEffective)
        return;
    EndEditing();
    ApplyFilter();
    ShowOtherRows();
}

void TDataSet::ShowOtherRows() {
    FCursor->FindPlaceAgain();
    FCursor->Notify(TDataSetNotice::Rows);
    First();
}

void TDataSet::ApplyFilter() {
    TCursor& cursor = *FCursor;
    TRowTest test;
    if (cursor.Filtered && !cursor.Filter.trimmed().isEmpty())
        test = MakeFilter(cursor.Filter, Rows().Fields(), Rows().Layout());
    if (cursor.Filtered && cursor.FilterFunction) {
        test = [&cursor, test](const TRowView& row) {
            const TTestedRow tested(cursor.Tested, row);
            return (!test || test(row)) && cursor.FilterFunction(row);
        };
    }
    cursor.Shown->SetFilter(test);
    cursor.FindPlaceAgain();
}

// Order

const QString& TDataSet::IndexFieldNames() const {
    return FCursor->IndexFieldNames;
}

void TDataSet::SetIndexFieldNames(const QString& fieldNames) {
    const QString old = std::exchange(FCursor->IndexFieldNames, fieldNames);
    if (!Active())
        return;
    try {
        EndEditing();
        ApplyOrder();
    } catch (...) {
        FCursor->IndexFieldNames = old;
        throw;
    }
    FCursor->Notify(TDataSetNotice::Rows);
}

TRowOrder TDataSet::OrderOf(const QString& fieldNames) const {
    TRowOrder order;
    for (const QString& item : fieldNames.split(';', Qt::SkipEmptyParts)) {
        QString name = item.trimmed();
        const bool descending = !FindField(name) && name.endsWith(" DESC", Qt::CaseInsensitive);
        if (descending)
            name = name.chopped(5).trimmed();
        const TField& field = FieldByName(name);
        if (!CanOrder(field.Def()))
            throw EDatabaseError(QString("Rows can't be ordered by the field '%1'").arg(name));
        order.push_back({field.Index(), descending});
    }
    return order;
}

void TDataSet::ApplyOrder() {
    SetOrder(OrderOf(FCursor->IndexFieldNames));
}

void TDataSet::SetOrder(const TRowOrder& order) {
    FCursor->Shown->SetOrder(order);
    ApplyRange();
    FCursor->FindPlaceAgain();
    FCursor->Bof = FCursor->Eof = FCursor->Place < 0;
}
