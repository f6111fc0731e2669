/*
 * Opens a dataset, walks its rows and reads them, while the rows themselves come through OpenRows
 * and FetchMoreRows. All methods share one TCursor with the state, the current row, its place
 * among the shown rows, and Bof and Eof. A move ends any editing, fetches as many rows as it needs
 * and stands on its target, with BeforeScroll and AfterScroll around it. A row being inserted or
 * edited is kept apart from the stored ones, and reading by index puts it in its place among them.
 * Subscribers learn of changes by notices, which DisableControls holds back.
 */
#include "platform/data/dataset.h"

#include "platform/base/error_text.h"
#include "platform/data/internal/cursor.h"

TDataSet::TDataSet() : FCursor(std::make_unique<TCursor>()) {}

TDataSet::~TDataSet() {
    // Otherwise the last notice would wait for an EnableControls that no longer comes.
    FCursor->ControlsDisabled = 0;
    FCursor->Notify(TDataSetNotice::Destroyed);
}

void TDataSet::CheckActive() const {
    if (!Active())
        throw EDatabaseError(FName.isEmpty() ? QString("The dataset is closed")
                                             : QString("%1: the dataset is closed").arg(FName));
}

void TDataSet::Open() {
    if (Active())
        return;
    TCursor& cursor = *FCursor;
    try {
        Call(BeforeOpen, *this);
        cursor.AllFetched = false;
        OpenRows();
        // Has to come before FetchRows, which raises an error for a closed dataset. Order and
        // filter are in place before the first fetch, since they decide how many rows it must
        // read.
        cursor.State = TDataSetState::Browse;
        ApplyOrder();
        ApplyFilter();
        FetchRows(1);
        cursor.StandFirst();
    } catch (...) {
        // Also after an exception from BeforeOpen: the dataset is closed again, and subscribers
        // hear nothing of the attempt.
        Reset();
        throw;
    }
    cursor.Notify(TDataSetNotice::Opened);
    Call(AfterOpen, *this);
    Call(AfterScroll, *this);
}

void TDataSet::Close() {
    if (!Active())
        return;
    // An exception from this event leaves the dataset open and unchanged.
    Call(BeforeClose, *this);
    Reset();
    FCursor->Notify(TDataSetNotice::Closed);
    Call(AfterClose, *this);
}

void TDataSet::Reset() {
    TCursor& cursor = *FCursor;
    cursor.State = TDataSetState::Inactive;
    cursor.Row = NoRow;
    cursor.Place = -1;
    // Both are true without a row, so loops in either direction end at once.
    cursor.Bof = cursor.Eof = true;
    cursor.Modified = false;
    cursor.Detach();
    CloseRows();
}

bool TDataSet::Active() const {
    return FCursor->State != TDataSetState::Inactive;
}

void TDataSet::SetActive(bool active) {
    active ? Open() : Close();
}

void TDataSet::SetFields(const TFieldDefs& defs, int codePage) {
    UseRows(std::make_shared<TRowStore>(defs, codePage, FCursor->Calculated));
}

void TDataSet::UseRows(std::shared_ptr<TRowStore> rows) {
    FCursor->Attach(std::move(rows));
    int index = 0;
    for (const TFieldDef& def : FCursor->Store->Fields())
        FCursor->Fields.emplace_back(new TField(*this, def, index++));
}

// Joins the list that SetFields hands to each store it makes.
void TDataSet::AddCalculatedField(const TFieldDef& def) {
    FCursor->Calculated.Insert(FCursor->Calculated.Count(), def);
}

const TFieldDefs& TDataSet::CalculatedFields() const {
    return FCursor->Calculated;
}

TRowStore& TDataSet::Rows() const {
    return *FCursor->Store;
}

TShownRows& TDataSet::ShownRows() const {
    return *FCursor->Shown;
}

int TDataSet::FieldCount() const {
    return int(FCursor->Fields.size());
}

TField& TDataSet::Field(int index) const {
    // A wrong index raises std::out_of_range, a negative one too, as it becomes a huge size_t.
    return *FCursor->Fields.at(size_t(index));
}

TField* TDataSet::FindField(QAnyStringView name) const {
    return FCursor->FindField(name);
}

TField& TDataSet::FieldByName(QAnyStringView name) const {
    if (TField* field = FindField(name))
        return *field;
    const QString where = FName.isEmpty() ? QString() : FName + ": ";
    throw EDatabaseError(QString("%1Field '%2' not found").arg(where, name.toString()),
                         EDatabaseError::TKind::FieldNotFound);
}

// "Id; Name;" gives two indexes in this order: blanks around a name and empty parts don't count.
// An unknown name raises FieldNotFound.
std::vector<int> TDataSet::FieldIndexes(QAnyStringView fieldNames) const {
    std::vector<int> indexes;
    indexes.reserve(4);
    const auto add = [&](auto names) {
        for (const auto name : QStringTokenizer(names, u';', Qt::SkipEmptyParts))
            indexes.push_back(FieldByName(name.trimmed()).Index());
    };
    fieldNames.visit([&](auto names) {
        // QStringTokenizer doesn't take UTF-8, so such names are converted first. The converted
        // string lives until `add` returns, which is long enough for the view on it.
        if constexpr (std::is_same_v<decltype(names), QUtf8StringView>)
            add(QStringView(names.toString()));
        else
            add(names);
    });
    return indexes;
}

// Walking

void TDataSet::FetchRows(qsizetype count) {
    CheckActive();
    TCursor& cursor = *FCursor;
    if (!cursor.Shown->Order().empty())
        count = std::numeric_limits<qsizetype>::max(); // the first may be among the last to come
    // `count` means shown rows, not fetched ones. With a filter, the loop below goes on past rows
    // that fail it until enough have passed or none are left.
    if (cursor.AllFetched || cursor.Shown->Size() >= count)
        return;
    const qsizetype known = cursor.Store->Count();
    cursor.Silent = true;
    try {
        while (!cursor.AllFetched && cursor.Shown->Size() < count)
            cursor.AllFetched = !FetchMoreRows();
    } catch (...) {
        cursor.Silent = false;
        // Rows that came before the failure stay, and with an order they may stand before the
        // current one, so its place is looked up again here as well.
        cursor.FindPlaceAgain();
        throw;
    }
    cursor.Silent = false;
    cursor.FindPlaceAgain();
    // Counts the store, so rows that the filter hides are told, too. One notice serves for the
    // whole fetch.
    if (cursor.Store->Count() != known)
        cursor.Notify(TDataSetNotice::Rows);
}

bool TDataSet::AllFetched() const {
    // A closed dataset has nothing more to come.
    return !Active() || FCursor->AllFetched;
}

void TDataSet::FetchAgain() {
    Rows().Clear();
    // Without this, FetchRows would return at once if everything had been read before.
    FCursor->AllFetched = false;
    FetchRows(1);
}

template <class TMove>
void TDataSet::Scroll(const TMove& move) {
    // An exception from this event stops the move before anything has changed.
    Call(BeforeScroll, *this);
    move(*FCursor);
    FCursor->Notify(TDataSetNotice::Scrolled);
    Call(AfterScroll, *this);
}

void TDataSet::GoTo(qsizetype place) {
    Scroll([place](TCursor& cursor) {
        cursor.Stand(place);
        // Only a missing row sets them here. Jumping to the first or last row by its number or
        // bookmark leaves both false.
        cursor.Bof = cursor.Eof = cursor.Place < 0;
    });
}

void TDataSet::First() {
    CheckActive();
    EndEditing();
    FetchRows(1);
    Scroll([](TCursor& cursor) { cursor.StandFirst(); });
}

void TDataSet::Last() {
    CheckActive();
    EndEditing();
    FetchRows(std::numeric_limits<qsizetype>::max());
    Scroll([](TCursor& cursor) {
        // Without rows this is -1, and both flags become true. Otherwise Eof is true although the
        // cursor stands on the last row.
        cursor.Stand(cursor.Shown->Size() - 1);
        cursor.Bof = cursor.Place < 0;
        cursor.Eof = true;
    });
}

int TDataSet::MoveBy(int rows) {
    TCursor& cursor = *FCursor;
    if (cursor.State != TDataSetState::Browse) {
        CheckActive();
        EndEditing();
    }
    // A move further past an end does nothing and raises no scroll events.
    if (rows == 0 || (rows > 0 ? cursor.Eof : cursor.Bof))
        return 0;
    int moved = 0;
    Scroll([&](TCursor&) {
        if (!cursor.AllFetched)
            FetchRows(cursor.Place + rows + 1);
        const qsizetype from = cursor.Place;
        const qsizetype to = from + rows;
        // From place 2, MoveBy(-5) aims at -3, stands on 0, sets Bof and answers -2. MoveBy(-2)
        // reaches the same row, but Bof stays false.
        cursor.Stand(std::max<qsizetype>(to, 0));
        cursor.Bof = to < 0 || cursor.Place < 0;
        cursor.Eof = to >= cursor.Shown->Size();
        moved = int(cursor.Place - from);
    });
    return moved;
}

void TDataSet::Next() {
    MoveBy(1);
}

void TDataSet::Prior() {
    MoveBy(-1);
}

bool TDataSet::Bof() const {
    return FCursor->Bof;
}

bool TDataSet::Eof() const {
    return FCursor->Eof;
}

bool TDataSet::IsEmpty() const {
    return RowCount() == 0;
}

// Reads all remaining rows first, which can take long. RowCount counts only those that have come
// so far, and the one being inserted.
int TDataSet::RecordCount() {
    CheckActive();
    FetchRows(std::numeric_limits<qsizetype>::max());
    return int(FCursor->Shown->Size());
}

int TDataSet::RecNo() const {
    // Counts from 1; without a current row the place is -1 and the answer 0.
    return int(State() == TDataSetState::Insert ? FCursor->NewPlace : FCursor->Place) + 1;
}

void TDataSet::SetRecNo(int recNo) {
    CheckActive();
    EndEditing();
    FetchRows(recNo);
    // A number out of range leaves the cursor where it is, though editing has ended by then.
    if (recNo > 0 && recNo <= FCursor->Shown->Size())
        GoTo(recNo - 1);
}

TBookmark TDataSet::Bookmark() const {
    // Holds the row's id, not its place, so GotoBookmark has to look up where the row stands now.
    return {FCursor->Row == NoRow ? -1 : qint64(FCursor->Row)};
}

bool TDataSet::BookmarkValid(const TBookmark& bookmark) const {
    return Active() && bookmark.IsValid() && FCursor->Shown->Find(TRowId(bookmark.Row)) >= 0;
}

void TDataSet::GotoBookmark(const TBookmark& bookmark) {
    CheckActive();
    EndEditing();
    const qsizetype place = bookmark.IsValid() ? FCursor->Shown->Find(TRowId(bookmark.Row)) : -1;
    if (place < 0)
        throw EDatabaseError(ErrorText("The row is no longer there"));
    GoTo(place);
}

// Reading

int TDataSet::RowCount() const {
    return Active() ? int(FCursor->Shown->Size()) + (State() == TDataSetState::Insert) : 0;
}

TRowView TDataSet::RowAt(int index) const {
    const TCursor& cursor = *FCursor;
    qsizetype place = index;
    if (cursor.State == TDataSetState::Insert) {
        if (place == cursor.NewPlace)
            return TRowView(*cursor.Edited);
        // With NewPlace 2, index 1 is stored place 1, index 2 the new row, and index 3 stored
        // place 2.
        place -= place > cursor.NewPlace;
    } else if (cursor.State == TDataSetState::Edit && place == cursor.Place) {
        return TRowView(*cursor.Edited);
    }
    if (place < 0 || place >= cursor.Shown->Size())
        throw EDatabaseError(QString("There is no row %1").arg(index));
    return (*cursor.Store)[(*cursor.Shown)[place]];
}

TBookmark TDataSet::BookmarkAt(int index) const {
    const TCursor& cursor = *FCursor;
    qsizetype place = index;
    if (cursor.State == TDataSetState::Insert) {
        // The new row isn't among the shown ones and has no id to give yet.
        if (place == cursor.NewPlace)
            return {};
        place -= place > cursor.NewPlace;
    }
    return {qint64((*cursor.Shown)[place])};
}

TRowView TDataSet::CurrentRow() const {
    const TCursor& cursor = *FCursor;
    // While it is set, this row stands in for the current one, whatever the state.
    if (cursor.Tested)
        return *cursor.Tested;
    // When browsing without a current row, the answer is Edited, so there is a row to read from
    // even in an empty dataset.
    const bool isStored = cursor.State == TDataSetState::Browse && cursor.Row != NoRow;
    return isStored ? (*cursor.Store)[cursor.Row] : TRowView(*cursor.Edited);
}

TRowView TDataSet::OldRow() const {
    // Changes are made in Edited, so the store still has the row as it was. There must be a
    // current row.
    return (*FCursor->Store)[FCursor->Row];
}

// Controls

void TDataSet::DisableControls() {
    ++FCursor->ControlsDisabled;
}

void TDataSet::EnableControls() {
    TCursor& cursor = *FCursor;
    // Calls nest: only the one that brings the count to 0 tells what waited, and one too many is
    // ignored.
    if (cursor.ControlsDisabled == 0 || --cursor.ControlsDisabled > 0)
        return;
    // Each kind once. A dataset that was closed and opened again tells both.
    const unsigned pending = std::exchange(cursor.PendingNotices, 0);
    const auto tell = [&](TDataSetNotice notice) {
        if (pending >> unsigned(notice) & 1)
            cursor.Notify(notice);
    };
    tell(TDataSetNotice::Closed);
    // The other notices are about rows that a closed dataset no longer has.
    if (!Active())
        return;
    for (const auto notice :
         {TDataSetNotice::Opened, TDataSetNotice::Rows, TDataSetNotice::Scrolled,
          TDataSetNotice::Record, TDataSetNotice::State})
        tell(notice);
}

bool TDataSet::ControlsDisabled() const {
    return FCursor->ControlsDisabled > 0;
}

TSubscription TDataSet::Subscribe(std::function<void(TDataSetNotice)> notify) {
    const auto subscriber = std::make_shared<TSubscriber>(TSubscriber{std::move(notify)});
    FCursor->Subscribers->push_back(subscriber);
    // The subscription may outlive the dataset, so it holds the list only weakly. Ended is set
    // first, for whoever still holds this subscriber once it has left the list.
    return TSubscription([subscriber, list = std::weak_ptr(FCursor->Subscribers)] {
        subscriber->Ended = true;
        if (const auto subscribers = list.lock())
            std::erase(*subscribers, subscriber);
    });
}
