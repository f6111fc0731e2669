/*
 * Keeps a dataset's rows and the browser's grid in step. Notices of the dataset and changes of the
 * columns are marked in TRows, and Prepare later turns the marks into column descriptions, a new
 * version and a "gridData" message with the rows looked at. The other way, Receive gives
 * "gridView" to ChangeView, notes which rows "gridFetch" wants, and for clicks and edits has
 * FindRow tell the row, which becomes the current one before anything else is done with it. Column
 * numbers exchanged with the browser are places in FColumns, so cells and colours have to keep
 * that order.
 */
#include "platform/web/widgets/grid.h"

#include "platform/web/internal/batch.h"
#include "platform/web/internal/enter_text.h"

namespace {

constexpr int MostRows = 500;        ///< in one message
constexpr int MostCharacters = 2000; ///< of a cell that is only read

QString KindName(TWebColumn::TKind kind) {
    using TKind = TWebColumn::TKind;
    return kind == TKind::Lines    ? "lines"
           : kind == TKind::Check  ? "check"
           : kind == TKind::Choice ? "choice"
                                   : "text";
}

/// The column's longest line, as far as the first rows tell.
QString LongestText(const TField& field) {
    // Looks at 20 rows at most and takes single lines, not whole texts: "ab\ncdef" counts as
    // "cdef". The result is cut to 40 characters, so that one long text doesn't decide the
    // column's width.
    QString longest;
    for (int i = 0; i < std::min(field.DataSet().RowCount(), 20); i++)
        for (const QString& line : field.DisplayText(field.DataSet().RowAt(i)).split('\n'))
            if (line.size() > longest.size())
                longest = line;
    return longest.left(40);
}

QJsonObject DescribeColumn(const TWebColumn& column, const TField& field) {
    const bool isBlob = IsBlobKind(field.Kind());
    return {
        {"title", column.Title.isEmpty() ? field.DisplayLabel() : column.Title},
        {"width", column.Width},
        {"hidden", !column.Visible},
        {"editable", column.Editable && !field.ReadOnly()},
        {"sortable", column.Sortable && !isBlob},
        {"filterable", column.Filterable},
        {"type", KindName(column.Kind)},
        {"choices", QJsonArray::fromStringList(column.Choices)},
        {"maxLength", IsTextKind(field.Kind()) && !isBlob ? field.Size() : 0},
        {"isNumber", IsNumberKind(field.Kind())},
        {"longest", LongestText(field)},
    };
}

} // namespace

/// What the browser knows of the rows.
struct TWebGrid::TRows {
    TSubscription Subscription;
    int Version = 0; ///< of the rows and their places; counts up
    // Makes Prepare count up the version and send the portion again.
    bool AreNew = true;
    bool AreColumnsNew = true;
    bool IsCurrentNew = false; ///< a value of the current row
    bool AreWanted = false;    ///< the browser asked for them
    // The portion stays as it is until the next "gridFetch", so changed rows are sent again for
    // the same place.
    int From = 0;              ///< what the browser looks at
    int Count = 60;
    QJsonObject Typed; ///< the edit of the cell that the user is in
};

TWebGrid::TWebGrid(const QString& name)
    : TWebWidget("grid", name), FRows(std::make_unique<TRows>()) {
    Set("current", -1);
}

// Stands here because unique_ptr can free TRows only where the type is complete.
TWebGrid::~TWebGrid() = default;

// Rows and columns

void TWebGrid::SetDataSet(TDataSet* dataSet) {
    FDataSet = dataSet;
    FRows->Subscription = {};
    FRows->AreNew = FRows->AreColumnsNew = true;
    NoteChange();
    // With null, the marks set above still make Prepare send no columns and a count of 0.
    if (!dataSet)
        return;
    // For a dataset that is open already; one that opens later gets its columns by the Opened
    // notice.
    MakeColumns();
    FRows->Subscription = dataSet->Subscribe([this](TDataSetNotice notice) {
        if (notice == TDataSetNotice::Opened) {
            MakeColumns();
            FRows->AreColumnsNew = true;
        }
        // A change within the current row sends that row alone, and the version stays. Scrolling
        // and a change of state send no rows, but NoteChange still lets Prepare tell the browser
        // the new current row.
        if (notice == TDataSetNotice::Record)
            FRows->IsCurrentNew = true;
        else if (notice != TDataSetNotice::Scrolled && notice != TDataSetNotice::State)
            FRows->AreNew = true;
        NoteChange();
    });
}

void TWebGrid::SetColumns(std::vector<TWebColumn> columns) {
    FColumns = std::move(columns);
    // An empty list gives the choice back to the dataset: MakeColumns then fills in its visible
    // fields, if it is open.
    FHasOwnColumns = !FColumns.empty();
    MakeColumns();
    ShowColumns();
}

void TWebGrid::MakeColumns() {
    if (FHasOwnColumns || !FDataSet || !FDataSet->Active())
        return;
    // Columns known from before are taken over by field name, whatever the case, so a width or a
    // hidden column that the user chose survives when the dataset is opened again. Only fields new
    // to the grid get default settings.
    const std::vector<TWebColumn> old = std::exchange(FColumns, {});
    for (int i = 0; i < FDataSet->FieldCount(); i++) {
        if (!FDataSet->Field(i).Visible())
            continue;
        const QString& name = FDataSet->Field(i).Name();
        const auto known = std::find_if(old.begin(), old.end(), [&](const TWebColumn& column) {
            return column.FieldName.compare(name, Qt::CaseInsensitive) == 0;
        });
        FColumns.push_back(known == old.end() ? TWebColumn{.FieldName = name} : *known);
    }
}

void TWebGrid::ShowColumns() {
    FRows->AreColumnsNew = FRows->AreNew = true;
    NoteChange();
}

TWebColumn* TWebGrid::FindColumn(const QString& fieldName) {
    const auto found = std::find_if(FColumns.begin(), FColumns.end(), [&](const auto& column) {
        return column.FieldName.compare(fieldName, Qt::CaseInsensitive) == 0;
    });
    // Points into FColumns, so it holds only until the columns are set or made again.
    return found == FColumns.end() ? nullptr : &*found;
}

// To the browser

void TWebGrid::Prepare(TWebBatch& batch) {
    const bool isOpen = FDataSet && FDataSet->Active();
    // Each mark is cleared as it is read, so that a change is sent once.
    const bool isCurrentNew = std::exchange(FRows->IsCurrentNew, false);
    if (std::exchange(FRows->AreColumnsNew, false)) {
        QJsonArray columns;
        for (int i = 0; isOpen && i < int(FColumns.size()); i++)
            if (const TField* field = FDataSet->FindField(FColumns[size_t(i)].FieldName)) {
                QJsonObject column = DescribeColumn(FColumns[size_t(i)], *field);
                // The place in FColumns, not in the sent array: if the second of three columns has
                // no field, the browser gets the indexes 0 and 2, and its later "column" values
                // still fit.
                column["index"] = i;
                columns.append(column);
            }
        Set("columns", columns);
    }
    const bool areNew = std::exchange(FRows->AreNew, false);
    // Counted up before SendRows, so that the rows bear the new version.
    if (areNew)
        Set("version", ++FRows->Version);
    const QString order = isOpen ? FDataSet->IndexFieldNames() : QString();
    // The order "Name DESC" gives "Name" here, and the column's index follows from its address in
    // FColumns. Without such a column it is −1.
    const TWebColumn* ordered = FindColumn(order.section(' ', 0, 0));
    Set("orderedBy", ordered ? int(ordered - FColumns.data()) : -1);
    Set("descending", order.endsWith(" DESC"));
    Set("count", isOpen ? FDataSet->RowCount() : 0);
    Set("hasMore", isOpen && !FDataSet->AllFetched());
    // The dataset counts records from 1, the browser rows from 0: record 5 is row 4.
    Set("current", isOpen && FDataSet->RowCount() > 0 ? FDataSet->RecNo() - 1 : -1);
    if (!isOpen)
        return;
    // The exchange has to stand first: after a true areNew, || would skip it, and the request
    // would be answered a second time by the next Prepare.
    if (std::exchange(FRows->AreWanted, false) || areNew)
        SendRows(batch, FRows->From, FRows->Count);
    else if (isCurrentNew)
        SendRows(batch, FDataSet->RecNo() - 1, 1);
}

QJsonObject TWebGrid::Describe(TWebBatch& batch) {
    FRows->AreNew = FRows->AreColumnsNew = true; // a browser that draws the grid has no rows
    return TWebWidget::Describe(batch);
}

void TWebGrid::SendRows(TWebBatch& batch, int from, int count) {
    // From 100, 60 rows of 130 end at 130, so 30 are sent. If the dataset has shrunk and from is
    // now past the end, as 200 of 130, it becomes 129 and the last row is sent; an empty dataset
    // gives an empty list from 0.
    const int end = std::min(from + count, FDataSet->RowCount());
    from = std::clamp(from, 0, std::max(0, end - 1));
    const std::vector<const TField*> fields = Fields();
    QJsonArray rows;
    for (int i = from; i < end; i++)
        rows.append(DescribeRow(FDataSet->RowAt(i), fields));
    Send(batch, "gridData", {{"version", FRows->Version}, {"from", from}, {"rows", rows}});
}

/// Of the columns; null where the dataset has none.
std::vector<const TField*> TWebGrid::Fields() const {
    // One entry for each column, nulls included, since DescribeCells and DescribeRow use the same
    // index for fields and columns. The dataset must be set.
    std::vector<const TField*> fields;
    for (const TWebColumn& column : FColumns)
        fields.push_back(FDataSet->FindField(column.FieldName));
    return fields;
}

QJsonArray TWebGrid::DescribeCells(const TRowView& row,
                                   const std::vector<const TField*>& fields) const {
    QJsonArray cells;
    for (size_t i = 0; i < fields.size(); ++i) {
        const QString text = fields[i] ? fields[i]->DisplayText(row) : QString();
        // Editable texts stay whole, because an edit sends the cell's text back to be stored.
        // FindRow compares with these same cut texts, so both sides must go through here.
        const bool isCut = text.size() > MostCharacters && !FColumns[i].Editable;
        cells.append(isCut ? text.left(MostCharacters) + u'…' : text);
    }
    return cells;
}

QJsonObject TWebGrid::DescribeRow(const TRowView& row,
                                  const std::vector<const TField*>& fields) const {
    QJsonObject colors;
    // Without CellColor the loop ends at once. Colours are keyed by column index as text, such as
    // "2", and only for cells that have one.
    for (size_t i = 0; CellColor && i < fields.size(); i++) {
        const QColor color = fields[i] ? CellColor(row, *fields[i]) : QColor();
        if (color.isValid())
            colors[QString::number(i)] = color.name();
    }
    QJsonObject described{{"cells", DescribeCells(row, fields)}};
    if (!colors.isEmpty())
        described["colors"] = colors;
    return described;
}

// From the browser

void TWebGrid::Receive(const QString& event, const QJsonObject& details) {
    if (event == "gridView")
        return ChangeView(details);
    // A finished edit brings its own text, so what was noted while typing is dropped, and
    // PostTyped won't enter it again.
    if (event == "gridTyping" || event == "gridEdit")
        FRows->Typed = event == "gridTyping" ? details : QJsonObject();
    if (event == "gridTyping")
        return;
    if (event == "size")
        return TWebWidget::Receive(event, details);
    if (!FDataSet || !FDataSet->Active())
        return;
    if (event == "gridFetch") {
        // The upper bound leaves room for the largest count, so From + Count stays within an int
        // in SendRows.
        FRows->From = std::clamp(details["from"].toInt(), 0, INT_MAX - MostRows);
        FRows->Count = std::clamp(details["count"].toInt(), 1, MostRows);
        // Fetches up to the end of the portion, not just its length: from 120 with 60 rows needs
        // 180. The rows themselves go out with the next Prepare.
        FDataSet->FetchRows(qsizetype(FRows->From) + FRows->Count);
        FRows->AreWanted = true;
        return NoteChange();
    }
    if (event == "click" || event == "open") // another is told if it has moved, or is refused
        TakeOver("current", details["row"]);
    const int row = FindRow(details);
    if (row < 0)
        return;
    // Moving comes before Enter, OnClick and OnOpen, which all work on the current row. Nothing is
    // moved when the user stays in the row.
    if (FDataSet->RecNo() != row + 1)
        FDataSet->SetRecNo(row + 1);
    if (details.contains("edit")) // of the row that was clicked, wherever it has gone
        Act("edit", {{"column", details["edit"]}});
    if (event == "gridEdit")
        Enter(details["column"].toInt(-1), details["text"].toString());
    else if (event == "click" && OnClick)
        OnClick();
    else if (event == "open" && OnOpen)
        OnOpen();
}

void TWebGrid::PostTyped() {
    // The copy is needed because Receive empties Typed while it still reads the details. As it
    // goes through FindRow, the text lands in the row where it was typed, and a second call finds
    // nothing to post.
    if (FRows->Typed.contains("text"))
        Receive("gridEdit", QJsonObject(FRows->Typed));
}

/// The row that the user means; −1 when it can't be told. Rows may have come and gone since the
/// browser was told their places: then it is the one that looks as the user saw it. A null stands
/// for a cell that the user has changed since, of which the dataset may have made something else.
int TWebGrid::FindRow(const QJsonObject& details) const {
    const int place = details["row"].toInt(-1);
    const int count = FDataSet->RowCount();
    const bool isPlace = place >= 0 && place < count;
    // With the browser's version equal to the grid's, the place alone decides, and the cells
    // aren't compared.
    if (details["version"].toInt() == FRows->Version)
        return isPlace ? place : -1;
    const QJsonArray seen = details["cells"].toArray();
    const std::vector<const TField*> fields = Fields();
    const auto isSeen = [&](int i) {
        const QJsonArray cells = DescribeCells(FDataSet->RowAt(i), fields);
        // Lists of different length don't match, so a view with other columns finds no row.
        return std::equal(cells.begin(), cells.end(), seen.begin(), seen.end(),
                          [](const QJsonValue& cell, const QJsonValue& was) {
                              return was.isNull() || cell == was;
                          });
    };
    // The old place is tried first, which also settles it between rows that look alike. Otherwise
    // all rows are searched: if a row was inserted above row 3, the one the user saw is found at
    // 4. Two matches elsewhere give −1, since an edit could hit the wrong one.
    if (isPlace && isSeen(place))
        return place;
    int found = -1;
    for (int i = 0; i < count; i++)
        if (isSeen(i)) {
            if (found >= 0)
                return -1;
            found = i;
        }
    return found;
}

void TWebGrid::Enter(int index, const QString& text) {
    if (index < 0 || index >= int(FColumns.size()))
        return;
    const TWebColumn& column = FColumns[size_t(index)];
    TField* field = FDataSet->FindField(column.FieldName);
    const bool isChoice = column.Kind == TWebColumn::TKind::Choice;
    // Checked here again, since the browser's message may name a column that is no longer
    // editable, or a choice no longer offered.
    if (!field || !column.Editable || (isChoice && !column.Choices.contains(text)))
        return;
    // Marked before EnterText, so that the row's real values are sent even if that raises an
    // error.
    FRows->IsCurrentNew = true; // the browser shows what was typed, whatever comes of it
    NoteChange();
    // A checkbox stores "X" for any text that isn't empty, and an empty text for unchecked.
    EnterText(*field,
              column.Kind == TWebColumn::TKind::Check ? QString(text.isEmpty() ? "" : "X") : text);
}

void TWebGrid::ChangeView(const QJsonObject& details) {
    if (details["clearFilters"].toBool()) {
        TakeOver("filters", QJsonObject());
        if (OnClearFilters)
            OnClearFilters();
        return;
    }
    const int index = details["column"].toInt(-1);
    if (index < 0 || index >= int(FColumns.size()))
        return;
    TWebColumn& column = FColumns[size_t(index)];
    // Only the keys that are present change something. AreColumnsNew stays unset, as the browser
    // shows its own change already; the values are kept for when the columns are described again.
    if (details.contains("hidden"))
        column.Visible = !details["hidden"].toBool();
    // A width of 5000 becomes 4000, and one below 0 becomes 0, which stands for a share of the
    // space left.
    if (details.contains("width"))
        column.Width = std::clamp(details["width"].toInt(), 0, 4000);
    if (details["sort"].toBool() && column.Sortable)
        Sort(column);
    // An empty string passes too, since it ends the filter; a missing one doesn't.
    if (details["filter"].isString() && column.Filterable && OnFilter) {
        QJsonObject filters = Get("filters").toObject();
        filters[QString::number(index)] = details["filter"];
        TakeOver("filters", filters); // for a browser that draws the grid anew
        // The handler gets a copy, as it may set other columns and so free this one.
        OnFilter(TWebColumn(column), details["filter"].toString());
    }
    NoteChange();
}

void TWebGrid::Sort(const TWebColumn& column) {
    if (OnSort)
        return OnSort(TWebColumn(column));
    if (!FDataSet || !FDataSet->Active())
        return;
    // Only the plain ascending order turns round: "Name" becomes "Name DESC", and the next click
    // gives "Name" again. Any other order starts ascending.
    const bool turnsRound = FDataSet->IndexFieldNames() == column.FieldName;
    FDataSet->SetIndexFieldNames(column.FieldName + (turnsRound ? " DESC" : ""));
}
