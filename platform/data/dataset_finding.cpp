/*
 * Finds rows by their values, and chooses and orders the rows that are shown. Locate converts the
 * wanted values to column keys once, then takes the cheapest way that fits: a key search in the
 * shown order, an index of the store after repeated searches, or a walk that fetches rows as it
 * goes. The setters for filter and order store the new setting first, end any editing, and then
 * apply it to the shown rows. If that raises, they put the old setting back.
 */
#include "platform/base/errors.h"
#include "platform/data/filter/filter.h"
#include "platform/data/internal/cursor.h"

#include <algorithm>

namespace {

/// Makes a row the current one as long as a filter looks at it.
class TTestedRow {
public:
    // The outer row is kept and put back by the destructor, so tests can nest and a filter
    // function that raises leaves no dangling pointer behind.
    TTestedRow(const TRowView*& tested, const TRowView& row)
        : FTested(tested), FOuter(std::exchange(tested, &row)) {}
    ~TTestedRow() { FTested = FOuter; }
    TTestedRow(const TTestedRow&) = delete;
    TTestedRow& operator=(const TTestedRow&) = delete;

private:
    const TRowView*& FTested;
    const TRowView* FOuter;
};

/// The values that a search looks for, each in its field.
struct TWanted {
    // Fields and Keys run in parallel: Keys[i] is the value for Fields[i], so they must be swapped
    // together.
    std::vector<int> Fields;
    std::vector<TColumnKey> Keys;
    TLocateOptions Options;

    // Only text can match by its beginning; a number in the same search is still compared as a
    // whole.
    bool IsPartial(size_t i) const {
        return Options & TLocateOption::PartialKey && Keys[i].IsText();
    }
    bool Matches(const TRowLayout& layout, const char* record) const {
        const bool ignoreCase = Options & TLocateOption::CaseInsensitive;
        for (size_t i = 0; i < Fields.size(); ++i) {
            const QByteArrayView value = layout.Raw(record, Fields[i]);
            const bool matches = IsPartial(i) ? Keys[i].Begins(value, ignoreCase)
                                 : ignoreCase ? Keys[i].Compare(value, true) == 0
                                              : Keys[i].Equals(value);
            if (!matches)
                return false;
        }
        return true;
    }

    /// Puts the fields as the order has them; false when it doesn't begin with just these.
    bool Follow(const TRowOrder& order) {
        // The key search relies on exact comparison, so a search or an order that ignores letter
        // case can't use it, nor can a partial key.
        if (Options & TLocateOption::CaseInsensitive || order.size() < Fields.size())
            return false;
        // For the order A;B;C, a search for B;A is turned into A;B and succeeds. A search for A;C
        // fails at the second field, since B stands there. Swaps made before a failure do no harm,
        // as each key stays with its field.
        for (size_t i = 0; i < Fields.size(); ++i) {
            const auto found =
                std::find(Fields.begin() + qsizetype(i), Fields.end(), order[i].Field);
            if (found == Fields.end() || order[i].IgnoreCase)
                return false;
            const auto place = size_t(found - Fields.begin());
            if (IsPartial(place))
                return false;
            if (place != i) {
                std::swap(Fields[i], Fields[place]);
                std::swap(Keys[i], Keys[place]);
            }
        }
        return true;
    }
};

// A table that is searched this often without a change in between gets an index for the search. The
// store keeps it until the rows change.
constexpr int searchesBeforeIndex = 16;
// Serves twice: fewer shown rows than this aren't worth an index, and more matches than this
// aren't worth looking up one by one.
constexpr qsizetype fewestRowsForIndex = 32;

/// The first place of a shown row that has the values, or −1. None when an index doesn't help.
std::optional<qsizetype> FindByIndex(TRowStore& store, const TShownRows& shown,
                                     const TWanted& wanted) {
    TRowOrder order;
    for (size_t i = 0; i < wanted.Fields.size(); ++i) {
        if (wanted.IsPartial(i) || !CanOrder(store.Fields()[wanted.Fields[i]]))
            return std::nullopt;
        order.push_back({wanted.Fields[i]});
    }
    // The index covers the whole store, so it also has rows that the filter hides.
    const std::shared_ptr<const TRowIndex> index = store.Index(order);
    const qsizetype begin = index->FindKey(wanted.Keys), end = index->FindKey(wanted.Keys, true);
    if (end - begin > fewestRowsForIndex) // so common that a walk soon meets one
        return std::nullopt;
    // The index has its own order, so all matches are looked at for the smallest place, the one a
    // walk would meet first. Matches at places 40 and 7 and a hidden one give 7.
    qsizetype first = -1;
    for (qsizetype i = begin; i < end; ++i) {
        const qsizetype place = shown.Find(index->Rows()[i]);
        if (place >= 0 && (first < 0 || place < first))
            first = place;
    }
    return first;
}

} // namespace

bool TDataSet::Locate(QAnyStringView fieldNames, const QVariantList& values,
                      TLocateOptions options) {
    CheckActive();
    // Comes before the search, because posting can change the rows and their places. An edit is
    // therefore ended even if nothing is found.
    EndEditing();
    TWanted wanted{FieldIndexes(fieldNames), {}, options};
    if (wanted.Fields.empty() || wanted.Fields.size() != size_t(values.size()))
        throw EDatabaseError(QString("Locate: %1 values for the fields %2")
                                 .arg(values.size())
                                 .arg(fieldNames.toString()));
    const TRowLayout& layout = Rows().Layout();
    wanted.Keys.reserve(wanted.Fields.size());
    try {
        for (size_t i = 0; i < wanted.Fields.size(); ++i) {
            const TColumn& column = layout.Column(wanted.Fields[i]);
            // Such a column has no bytes in the record to compare with.
            if (column.Slot < 0)
                throw EDatabaseError(QString("Rows can't be located by the field '%1'")
                                         .arg(Field(wanted.Fields[i]).Name()));
            wanted.Keys.emplace_back(column, values[qsizetype(i)]);
        }
    } catch (const EConvertError&) {
        return false; // no row of the column's kind can have it
    }
    const auto matches = [&](TRowId row) { return wanted.Matches(layout, Rows().Record(row)); };
    const TShownRows& shown = ShownRows();
    if (wanted.Follow(shown.Order())) {
        // A key search is right only over the complete rows, so the rest is fetched first.
        FetchRows(std::numeric_limits<qsizetype>::max());
        const qsizetype place = shown.FindKey(wanted.Keys);
        // FindKey gives the place where the key would stand, not proof that it is there. Among 10,
        // 20, 30 a search for 25 gives place 2, which holds 30, and one for 40 gives 3, behind the
        // last row.
        if (place >= shown.Size() || !matches(shown[place]))
            return false;
        GoTo(place);
        return true;
    }
    TCursor& cursor = *FCursor;
    // A change of the rows starts the count again, since an index would have to be built anew. The
    // first 16 searches of a version walk, and the next may use an index.
    if (std::exchange(cursor.SearchedVersion, Rows().Version()) != Rows().Version())
        cursor.Searches = 0;
    if (cursor.Searches < searchesBeforeIndex) {
        ++cursor.Searches;
    } else if (!(options & TLocateOption::CaseInsensitive) && AllFetched() &&
               shown.Size() >= fewestRowsForIndex) {
        // An empty result means that the index doesn't help and the walk below must decide; −1 is
        // a definite no.
        if (const auto place = FindByIndex(Rows(), shown, wanted)) {
            if (*place >= 0)
                GoTo(*place);
            return *place >= 0;
        }
    }
    // Fetches only as far as needed, so an early match spares the remaining portions. A place that
    // is still missing after the fetch is the end of the rows.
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

// While the filter is off or the dataset is closed, the text is only stored. A mistake in it then
// shows up later, when the filter is applied.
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
    // Setting the same value again changes nothing and leaves the cursor where it is.
    const bool old = std::exchange(FCursor->Filtered, filtered);
    try {
        ChangeFilter(old != filtered);
    } catch (...) {
        FCursor->Filtered = old;
        throw;
    }
}

void TDataSet::SetFilterFunction(std::function<bool(const TRowView&)> accepts) {
    // After the swap the parameter holds the old function, and a second swap brings it back.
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
    // Raises on a bad expression before the shown rows are touched, so they keep the old filter.
    if (cursor.Filtered && !cursor.Filter.trimmed().isEmpty())
        test = MakeFilter(cursor.Filter, Rows().Fields(), Rows().Layout());
    if (cursor.Filtered && cursor.FilterFunction) {
        // The text filter is captured by value, since test itself is about to be replaced by this
        // function. It goes first, and the filter function sees only rows that pass it.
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
    // OrderOf understands all the names before the order is changed, so a wrong name leaves the
    // rows as they stood. Unlike a new filter, a new order doesn't send the cursor to the first
    // row.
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
        // A field whose own name ends in " DESC" wins over the keyword. Otherwise "Cod_Mag;
        // Lungime DESC" gives Cod_Mag ascending and Lungime descending.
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
    // The range depends on the leading fields of the order and decides which rows are there, so it
    // comes after the order and before the cursor looks for its place.
    ApplyRange();
    FCursor->FindPlaceAgain();
    FCursor->Bof = FCursor->Eof = FCursor->Place < 0;
}
