/*
 * Edits a row in a builder beside the store, so that the stored rows stay as they were until Post.
 * Append, Insert and Edit prepare the builder and set the state, fields write into it, and
 * Modified tells whether there is something to post. Post and Delete ask the derived class first
 * and then change the store by way of ChangeRows, while Cancel just drops what the builder holds.
 * All of them end in FinishEditing, which leads back to Browse.
 */
#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/internal/cursor.h"

TDataSetState TDataSet::State() const {
    return FCursor->State;
}

bool TDataSet::Modified() const {
    return FCursor->Modified;
}

bool TDataSet::ReadOnly() const {
    return FCursor->ReadOnly;
}

void TDataSet::SetReadOnly(bool readOnly) {
    FCursor->ReadOnly = readOnly;
}

// Post can raise here. Callers run this before they touch the cursor, so a refused row stays in
// editing with its values.
void TDataSet::EndEditing() {
    if (IsEditing())
        Modified() ? Post() : Cancel();
}

// Writing here goes past the checks of SetFieldValue and leaves Modified alone, which is why
// AppendCopyOf sets it itself.
TRowBuilder& TDataSet::EditedRow() {
    return *FCursor->Edited;
}

void TDataSet::CheckWritable() const {
    CheckActive();
    if (FCursor->ReadOnly)
        throw EDatabaseError(ErrorText("The dataset is read-only"));
}

void TDataSet::Append() {
    StartNewRow(true);
}

void TDataSet::Insert() {
    StartNewRow(false);
}

void TDataSet::AppendCopyOf(const TRowView& row) {
    Append();
    TRowBuilder& copy = EditedRow();
    const int count = std::min(copy.Layout().ColumnCount(), row.Layout().ColumnCount());
    for (int i = 0; i < count; ++i) {
        const TColumn& column = copy.Layout().Column(i);
        // Columns that store alike are copied as raw bytes, others are converted through a
        // QVariant. A null is skipped, so a default that the new row already has survives.
        if (column.StoresLike(row.Layout().Column(i))) {
            if (const QByteArrayView value = row.Raw(i); !value.isNull())
                copy.SetRaw(i, value);
        } else if (column.Slot >= 0 && !row.IsNull(i)) {
            copy.SetValue(i, row.Value(i));
        }
    }
    // Without this, EndEditing would take the copy for an untouched new row and cancel it.
    FCursor->Modified = true;
    FCursor->Notify(TDataSetNotice::Record);
}

void TDataSet::StartNewRow(bool atEnd) {
    CheckWritable();
    EndEditing();
    Call(BeforeInsert, *this);
    Call(BeforeScroll, *this);
    TCursor& cursor = *FCursor;
    cursor.Edited->Clear();
    // Taken after EndEditing, since a post can move the rows. Place is negative without a current
    // row, and the new one then stands at 0.
    cursor.NewPlace = atEnd ? cursor.Shown->Size() : std::max<qsizetype>(cursor.Place, 0);
    cursor.State = TDataSetState::Insert;
    cursor.Bof = cursor.Eof = false;
    // The state is already Insert, because fields refuse values outside editing. If a default
    // fails, the new row is dropped and the former one is current again.
    try {
        FillNewRow();
        Call(OnNewRecord, *this);
    } catch (...) {
        FinishEditing();
        throw;
    }
    // Defaults don't count as a change, so a new row that nobody fills in is cancelled rather than
    // posted.
    cursor.Modified = false;
    cursor.Notify(TDataSetNotice::State);
    cursor.Notify(TDataSetNotice::Rows);
    cursor.Notify(TDataSetNotice::Scrolled);
    Call(AfterInsert, *this);
    Call(AfterScroll, *this);
}

void TDataSet::Edit() {
    CheckWritable();
    if (IsEditing())
        return;
    if (IsEmpty())
        return Append();
    Call(BeforeEdit, *this);
    FCursor->Edited->Load(CurrentRow());
    FCursor->State = TDataSetState::Edit;
    FCursor->Modified = false;
    FCursor->Notify(TDataSetNotice::State);
}

void TDataSet::SetFieldValue(const TField& field, const QVariant& value) {
    if (!IsEditing())
        throw EDatabaseError(
            QString("Field '%1' can't be changed: its row isn't being edited").arg(field.Name()));
    if (field.ReadOnly() || field.IsCalculated())
        throw EDatabaseError(ErrorText("Field '%s' is read-only", {field.DisplayLabel()}));
    try {
        FCursor->Edited->SetValue(field.Index(), value);
    } catch (const EConvertError& error) {
        throw EConvertError(ErrorText("Field '%s': %s", {field.DisplayLabel(), error.Message()}));
    }
    // Reached only when the conversion succeeded; a refused value leaves Modified as it was.
    FCursor->Modified = true;
    FCursor->Notify(TDataSetNotice::Record);
}

void TDataSet::CheckRequiredFields() const {
    for (const auto& field : FCursor->Fields) {
        if (field->Required() && field->Kind() != TFieldKind::AutoIncrement && field->IsNull())
            throw EDatabaseError(
                ErrorText("Field '%s' must have a value", {field->DisplayLabel()}));
    }
}

void TDataSet::Post() {
    CheckActive();
    if (!IsEditing())
        throw EDatabaseError("No row is being edited");
    // The handler runs before the check, so it can still fill in required fields. What StoreRow
    // sets comes too late for that check.
    Call(BeforePost, *this);
    CheckRequiredFields();
    StoreRow();
    ChangeRows([this](TRowStore& store) {
        TCursor& cursor = *FCursor;
        if (cursor.State == TDataSetState::Edit)
            return store.Replace(cursor.Row, *cursor.Edited);
        // A place among the shown rows means something to the store only without an order. With
        // NewPlace 2 of 5 rows, the new row goes before the one now at place 2; otherwise it gets
        // no successor.
        const bool isBetween =
            cursor.Shown->Order().empty() && cursor.NewPlace < cursor.Shown->Size();
        const TRowId next = isBetween ? (*cursor.Shown)[cursor.NewPlace] : NoRow;
        cursor.Row = store.Insert(*cursor.Edited, next);
        cursor.Place = cursor.NewPlace;
    });
    Call(AfterPost, *this);
}

void TDataSet::ChangeRows(const std::function<void(TRowStore&)>& change) {
    TCursor& cursor = *FCursor;
    const quint64 version = cursor.Store->Version();
    cursor.Silent = true;
    try {
        change(*cursor.Store);
    } catch (...) {
        cursor.Silent = false;
        // An unchanged version means that the store refused the row: editing goes on and the
        // values can be corrected. Otherwise the row is stored, and editing has to end despite the
        // error.
        if (cursor.Store->Version() != version) // done, but a filter failed on the row
            FinishEditing();
        throw;
    }
    cursor.Silent = false;
    FinishEditing();
}

void TDataSet::FinishEditing() {
    TCursor& cursor = *FCursor;
    cursor.Edited->Clear();
    cursor.State = TDataSetState::Browse;
    cursor.Modified = false;
    cursor.FindPlaceAgain();
    cursor.Notify(TDataSetNotice::State);
    cursor.Notify(TDataSetNotice::Rows);
}

void TDataSet::Cancel() {
    if (!IsEditing())
        return;
    // Only leaving a new row counts as scrolling; a cancelled edit stays on its row.
    const bool isNew = State() == TDataSetState::Insert;
    if (isNew)
        Call(BeforeScroll, *this);
    FinishEditing();
    Call(AfterCancel, *this);
    if (isNew) {
        FCursor->Notify(TDataSetNotice::Scrolled);
        Call(AfterScroll, *this);
    }
}

void TDataSet::Delete() {
    CheckWritable();
    if (State() == TDataSetState::Insert)
        return Cancel();
    TCursor& cursor = *FCursor;
    if (cursor.Row == NoRow)
        throw EDatabaseError(ErrorText("There is no row to delete"));
    Call(BeforeDelete, *this);
    Call(BeforeScroll, *this);
    StoreDeletion();
    // Kept because ChangeRows moves the cursor. The row behind the deleted one moves up to this
    // place, and may have to be fetched first. Deleting place 4 of 5 leaves 4 rows, so if no more
    // come, Eof is set.
    const qsizetype place = cursor.Place;
    ChangeRows([&](TRowStore& store) { store.Remove(cursor.Row); });
    FetchRows(place + 1);
    cursor.Eof = place >= cursor.Shown->Size();
    cursor.Notify(TDataSetNotice::Scrolled);
    Call(AfterDelete, *this);
    Call(AfterScroll, *this);
}
