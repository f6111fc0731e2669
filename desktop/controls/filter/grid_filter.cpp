/*
 * Joins a grid with a row of filter fields above its columns, and keeps both in step with one
 * dataset. SetCDS attaches the dataset and listens to its notices; Open then opens it, restores
 * the order, settles which columns are visible, makes a field for each column that can be
 * filtered, and applies the filter the first time. PlaceFields puts the fields over their columns
 * and runs again whenever columns, size or buttons change. When the dataset closes or goes away,
 * OnNotice marks the control as inactive and keeps the order for the next Open.
 */
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/base/look.h"
#include "desktop/controls/filter/internal/filter_parts.h"

#include <QApplication>
#include <QLabel>
#include <QMenu>
#include <QShortcut>
#include <QVBoxLayout>

// Ignores case and answers null for an unknown column. The pointer leads into Columns, so it is
// good only until that list changes.
TDBGridFilter::TParts::TColumn* TDBGridFilter::TParts::Find(const QString& fieldName) {
    const auto found = std::find_if(Columns.begin(), Columns.end(), [&](const TColumn& column) {
        return column.FieldName.compare(fieldName, Qt::CaseInsensitive) == 0;
    });
    return found == Columns.end() ? nullptr : &*found;
}

/// Later, since one of them may be telling something right now.
void TDBGridFilter::TParts::DropFields() {
    for (const TColumn& column : Columns) {
        // Fields that MakeFields has taken over into its new list are null here and must stay
        // alive.
        if (!column.Fields)
            continue;
        // Hiding a widget that has the focus makes Qt pass it on to some other one; the grid is
        // the better place for it.
        if (column.Fields->isAncestorOf(QApplication::focusWidget()))
            Grid->setFocus();
        column.Fields->hide();
        column.Fields->deleteLater();
    }
    Columns.clear();
}

TDBGridFilter::TDBGridFilter(QWidget* parent) : QWidget(parent), FParts(new TParts) {
    TParts& parts = *FParts;
    // Comes first because the layout below needs parts.Row.
    MakeFilterRow();
    parts.Grid = new TDBGrid;
    parts.Advanced = new QLineEdit;
    parts.Advanced->setPlaceholderText("Filtru avansat");
    parts.Advanced->hide();
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(1);
    layout->addWidget(parts.Row);
    layout->addWidget(parts.Advanced);
    layout->addWidget(parts.Grid, 1);
    setFocusProxy(parts.Grid);
    // The grid's name follows that of this control: "Orders" gives "OrdersDBGrid".
    connect(this, &QObject::objectNameChanged, parts.Grid,
            [grid = parts.Grid](const QString& name) { grid->setObjectName(name + "DBGrid"); });

    parts.Chooser = new TColumnChooser(this);
    // Each change of a field starts the 250 ms again, so with the instant filter a quickly typed
    // word leads to one filtering after its last letter, not to one per key.
    parts.Instant.setSingleShot(true);
    parts.Instant.setInterval(250);
    connect(&parts.Instant, &QTimer::timeout, this, &TDBGridFilter::AplicaFiltru);
    connect(parts.Advanced, &QLineEdit::returnPressed, this, &TDBGridFilter::ApplyAdvanced);
    // Escape counts only while the advanced field itself has the focus; elsewhere in the window
    // the key keeps its meaning.
    connect(new QShortcut(Qt::Key_Escape, parts.Advanced, nullptr, nullptr, Qt::WidgetShortcut),
            &QShortcut::activated, this, &TDBGridFilter::AnuleazaFiltru);
    connect(parts.Chooser, &TColumnChooser::Accepted, this, &TDBGridFilter::TakeChosenColumns);
    connect(parts.Grid, &TDBGrid::ColumnsPlaced, this, &TDBGridFilter::PlaceFields);
    connect(parts.Grid, &TDBGrid::TitleClicked, this, &TDBGridFilter::SorteazaDupaColoana);
    TraduceControale(*this);
}

TDBGridFilter::~TDBGridFilter() {
    // The grid is a child, which QWidget destroys only after this class's own members are gone. It
    // is cut off first, so that letting go of the dataset can't call back into PlaceFields.
    FParts->Grid->disconnect(this);
    FParts->Grid->SetDataSet(nullptr);
    delete FParts->Row; // while there is somebody to hear where its focus goes
}

/// The fields stand above their columns; the buttons lie over them at the right.
void TDBGridFilter::MakeFilterRow() {
    TParts& parts = *FParts;
    parts.Row = new QWidget;
    parts.FieldArea = new QWidget(parts.Row);
    parts.Buttons = new QWidget(parts.Row);
    // The buttons lie over the fields, which would show through without a background.
    parts.Buttons->setAutoFillBackground(true);

    parts.Max = new QLineEdit("0");
    parts.Max->setFixedWidth(parts.Max->fontMetrics().horizontalAdvance("0000000"));
    parts.MaxMarker = new QWidget;
    parts.MaxMarker->setAutoFillBackground(true);
    QPalette red = parts.MaxMarker->palette();
    red.setColor(QPalette::Window, Look().Error);
    red.setColor(QPalette::WindowText, Look().AccentText);
    parts.MaxMarker->setPalette(red);
    auto* marker = new QHBoxLayout(parts.MaxMarker);
    marker->setContentsMargins(6, 2, 2, 2);
    parts.MaxLabel = new QLabel("Max.");
    marker->addWidget(parts.MaxLabel);
    marker->addWidget(parts.Max);
    // Stays hidden until ShowMaxMarker finds that the limit has been reached.
    parts.MaxMarker->hide();

    parts.FilterButton = new QPushButton("Filtrează");
    parts.MenuButton = new QPushButton("☰");
    parts.MenuButton->setToolTip("Meniu");
    auto* buttons = new QHBoxLayout(parts.Buttons);
    buttons->setContentsMargins(2, 0, 0, 0);
    buttons->setSpacing(2);
    for (QWidget* widget : {parts.MaxMarker, static_cast<QWidget*>(parts.FilterButton),
                            static_cast<QWidget*>(parts.MenuButton)})
        buttons->addWidget(widget, 0, Qt::AlignVCenter);
    parts.MenuButton->setFixedWidth(Look().ControlHeight + 6);
    // The menu is made once, when the connection is set up, and then opens under the lower left
    // corner of the button.
    connect(parts.MenuButton, &QPushButton::clicked, this, [this, menu = MakeMenu()] {
        const QWidget& button = *FParts->MenuButton;
        menu->popup(button.mapToGlobal(QPoint(0, button.height())));
    });
    connect(parts.FilterButton, &QPushButton::clicked, this, &TDBGridFilter::AplicaFiltru);
    connect(parts.Max, &QLineEdit::returnPressed, this, [this] {
        bool isNumber = false;
        const int count = FParts->Max->text().trimmed().toInt(&isNumber);
        // Writes the number back, so the field shows what is in force. Text that is no number
        // becomes 1 on Enter, whereas NrArticoleMax reads such text as 100 as long as Enter hasn't
        // been pressed.
        SetNrArticoleMax(isNumber ? count : 1);
        if (DupaSchimbareArticoleMax)
            Attempt(this, DupaSchimbareArticoleMax);
    });
}

QMenu* TDBGridFilter::MakeMenu() {
    auto* menu = new QMenu(this);
    menu->addAction("Anulează filtrul", this, &TDBGridFilter::AnuleazaFiltru);
    menu->addAction("Coloane", this, &TDBGridFilter::ChooseColumns);
    menu->addSeparator();
    menu->addAction("Caută urmatoarea dublură în sortarea curentă", this,
                    [this] { Attempt(this, [this] { CautaDublura(); }); });
    return menu;
}

TDBGrid& TDBGridFilter::DBGrid() const {
    return *FParts->Grid;
}

// Opening

void TDBGridFilter::SetCDS(TDataSet* dataSet) {
    TParts& parts = *FParts;
    // Setting the same dataset again must not make an open control inactive.
    if (dataSet == parts.DataSet)
        return;
    // A new dataset counts as inactive here until Open is called, even if it is open already.
    parts.IsActive = false;
    parts.DataSet = dataSet;
    // The old subscription ends before the new one begins, so no notice of the former dataset
    // arrives after the change.
    parts.Subscription = {};
    if (dataSet)
        parts.Subscription =
            dataSet->Subscribe([this](TDataSetNotice notice) { OnNotice(notice); });
    parts.Grid->SetDataSet(dataSet);
}

TDataSet* TDBGridFilter::CDS() const {
    return FParts->DataSet;
}

void TDBGridFilter::OnNotice(TDataSetNotice notice) {
    TParts& parts = *FParts;
    // Forgotten before anything else, as the code below and Active() would otherwise use a dataset
    // that is gone.
    if (notice == TDataSetNotice::Destroyed)
        parts.DataSet = nullptr;
    if (notice == TDataSetNotice::Rows && parts.WatchesMax)
        ShowMaxMarker();
    // A notice of closing counts only if the dataset is really closed by now. The test for
    // Destroyed stands first, which keeps the null pointer from being followed.
    const bool isGone = notice == TDataSetNotice::Destroyed ||
                        (notice == TDataSetNotice::Closed && !parts.DataSet->Active());
    if (!isGone)
        return;
    parts.IsActive = false;
    SetariRefacute = false;
    // The dataset may come back without the fields of its order.
    if (parts.DataSet && !parts.DataSet->IndexFieldNames().isEmpty()) {
        // The order is set aside for the next Open, which puts it back if it still can.
        parts.Order = parts.DataSet->IndexFieldNames();
        parts.DataSet->SetIndexFieldNames({});
    }
}

// May be called again on an open dataset, for instance to rebuild the columns. The order of the
// steps matters: columns first, then titles, order and visibility, and the fields last, since they
// are made from the resulting columns.
void TDBGridFilter::Open(bool withColumnsRebuild) {
    TParts& parts = *FParts;
    if (!parts.DataSet)
        return;
    // Must be read before the dataset is opened and IsActive set, or the filter at the end would
    // never be applied.
    const bool wasActive = Active();
    SetariRefacute = false;
    parts.DataSet->Open();
    parts.IsActive = true;
    if (withColumnsRebuild)
        parts.Grid->SetColumnsFromFields();
    // Clears the titles in the grid and the labels of the fields alike. It works on a copy of the
    // columns, which is then handed back to the grid.
    if (DeleteColumnNames) {
        std::vector<TGridColumn> columns = parts.Grid->Columns();
        for (TGridColumn& column : columns) {
            column.Title.clear();
            if (TField* field = parts.DataSet->FindField(column.FieldName))
                field->SetDisplayLabel({});
        }
        parts.Grid->SetColumns(std::move(columns));
    }
    // The kept order is taken out and so used once. It gives way to an order the dataset already
    // has, and is dropped if its fields can't be ordered by any more.
    const QString order = std::exchange(parts.Order, {});
    if (!order.isEmpty() && parts.DataSet->IndexFieldNames().isEmpty() && CanOrderBy(order))
        OrderBy(order);
    // What the program has hidden by itself can be brought back by the user.
    for (const TGridColumn& column : parts.Grid->Columns()) {
        // Names are kept in capitals in both sets, so that a different spelling of a field doesn't
        // count as another column.
        if (!column.Visible && !parts.ProgramHidden.contains(column.FieldName.toUpper()))
            parts.UserHidden.insert(column.FieldName.toUpper());
    }
    ApplyVisibility();
    MakeFields();
    if (!wasActive)
        AplicaFiltru();
}

void TDBGridFilter::SetButtonFilterText(const QString& caption) {
    FParts->FilterButton->setText(caption);
}

void TDBGridFilter::SetArticoleMaxText(const QString& caption) {
    FParts->MaxLabel->setText(caption);
}

// Resets nothing by itself: the dataset's notice of closing brings OnNotice to do that, as it does
// when somebody else closes the dataset.
void TDBGridFilter::Close() {
    if (FParts->DataSet)
        FParts->DataSet->Close();
}

// Needs both: Open was called here, and the dataset is still open.
bool TDBGridFilter::Active() const {
    return FParts->IsActive && FParts->DataSet && FParts->DataSet->Active();
}

// The filter row

/// A field that was there for the same kind of column keeps what was typed.
void TDBGridFilter::MakeFields() {
    TParts& parts = *FParts;
    std::vector<TParts::TColumn> columns;
    for (const TGridColumn& column : parts.Grid->Columns()) {
        const TField* field = parts.DataSet->FindField(column.FieldName);
        // Columns without a field in the dataset, or of a kind that can't be filtered, get no
        // filter field.
        const TFilterKind kind = field ? FilterKind(field->Def()) : TFilterKind::None;
        if (kind == TFilterKind::None)
            continue;
        TParts::TColumn* known = parts.Find(column.FieldName);
        // The kind must match too: after a reopening the same name may stand for another type,
        // whose conditions are typed differently.
        if (known && known->Fields && known->Fields->Kind() == kind) {
            columns.push_back(*known);
            // Marks the field as taken over, so that DropFields leaves it alone.
            known->Fields = nullptr;
            continue;
        }
        auto* fields = new TColumnFilter(kind, parts.IsSimple, parts.FieldArea);
        connect(fields, &TColumnFilter::Entered, this, &TDBGridFilter::AplicaFiltru);
        connect(fields, &TColumnFilter::Cancelled, this, &TDBGridFilter::AnuleazaFiltru);
        connect(fields, &TColumnFilter::Changed, this, [this] {
            ShowFieldStates();
            if (FParts->IsInstant)
                FParts->Instant.start();
        });
        // The name is captured by value, because the grid's columns may be replaced while the
        // field lives on.
        connect(fields, &TColumnFilter::Focused, parts.Grid,
                [grid = parts.Grid, name = column.FieldName] { grid->SelectField(name); });
        columns.push_back({column.FieldName, fields, {}});
    }
    // What is left in the old list belongs to columns that are gone or have changed their kind. It
    // has to go before the new list takes its place.
    parts.DropFields();
    parts.Columns = std::move(columns);
    // Tab leads from column to column in the order of the grid. Starting at 1 also covers an empty
    // list and a single field.
    for (size_t i = 1; i < parts.Columns.size(); ++i)
        setTabOrder(&parts.Columns[i - 1].Fields->LastField(),
                    &parts.Columns[i].Fields->LastField());
    PlaceFields();
}

void TDBGridFilter::PlaceFields() {
    TParts& parts = *FParts;
    // isHidden and not isVisible, so that the answer is right before the window itself is shown.
    const bool hasButtons = FilterVisible() && !parts.Buttons->isHidden();
    const QSize buttons = hasButtons ? parts.Buttons->sizeHint() : QSize(0, 0);
    const int fieldHeight = TColumnFilter::HeightFor(*this, parts.IsSimple);
    parts.Row->setFixedHeight(std::max(fieldHeight, buttons.height()));
    parts.Buttons->setGeometry(parts.Row->width() - buttons.width(), 0, buttons.width(),
                               parts.Row->height());
    // The grid keeps as much space free behind its last column as the buttons cover in the row
    // above.
    parts.Grid->SetRoomBehindColumns(buttons.width());

    const int left = parts.Grid->LinesRectangle().left();
    // The area begins where the grid's lines do, so fields that are scrolled out to the left are
    // cut off at that edge.
    parts.FieldArea->setGeometry(parts.Grid->viewport()->x() + left, 0, parts.Row->width(),
                                 parts.Row->height());
    const std::vector<TGridColumn>& columns = parts.Grid->Columns();
    for (const TParts::TColumn& column : parts.Columns) {
        const auto shown = std::find_if(columns.begin(), columns.end(), [&](const auto& candidate) {
            return candidate.Is(column.FieldName);
        });
        // A field whose column is no longer in the grid gets an empty rectangle, and is hidden
        // below.
        const QRect title = shown == columns.end()
                                ? QRect()
                                : parts.Grid->TitleRectangle(int(shown - columns.begin()));
        // Positions count from the left edge of the area: with `left` 20, a title at 120 that is
        // 80 wide gives a field at 100 that is 79 wide, which leaves a gap of one pixel.
        column.Fields->setGeometry(title.left() - left, 0, title.width() - 1, fieldHeight);
        column.Fields->setVisible(!title.isEmpty());
    }
}

void TDBGridFilter::resizeEvent(QResizeEvent*) {
    // The chooser isn't part of the layout, so it is stretched over the whole control by hand.
    FParts->Chooser->setGeometry(rect());
    PlaceFields();
}

void TDBGridFilter::SetFilterVisible(bool visible) {
    FParts->Row->setVisible(visible);
    // The space kept behind the columns depends on the buttons being visible, so it has to be
    // worked out again.
    PlaceFields();
}

bool TDBGridFilter::FilterVisible() const {
    return !FParts->Row->isHidden();
}

void TDBGridFilter::SetOnlySimpleFilter(bool simple) {
    FParts->IsSimple = simple;
    FParts->Buttons->setVisible(!simple);
    // A field gets its simple or full form when it is made, and MakeFields would keep one of the
    // same kind. All are dropped, and what was typed in them is lost.
    FParts->DropFields();
    if (Active())
        MakeFields();
}

void TDBGridFilter::SetFiltruAvansat(bool advanced) {
    FParts->Advanced->setVisible(advanced);
}

void TDBGridFilter::SetInstantFilter(bool instant) {
    FParts->IsInstant = instant;
    FParts->FilterButton->setVisible(!instant);
    // Without its filter button the group of buttons is narrower.
    PlaceFields();
}

// Answers whether the focus has really arrived, which can fail even when there is a field to go
// to.
bool TDBGridFilter::FocusPePrimaCasuteDeFiltru() {
    if (!Active() || FParts->Columns.empty() || !FilterVisible())
        return false;
    QWidget& field = FParts->Columns.front().Fields->LastField();
    SetFocusDacaPosibil(&field);
    return field.hasFocus();
}

// Does nothing for a column that has no filter field.
void TDBGridFilter::Focus_edtCondJ(const QString& fieldName) {
    if (const TParts::TColumn* column = FParts->Find(fieldName))
        SetFocusDacaPosibil(&column->Fields->LastField());
}

// The greatest number of rows

int TDBGridFilter::NrArticoleMax() const {
    bool isNumber = false;
    const int count = FParts->Max->text().trimmed().toInt(&isNumber);
    return isNumber ? count : 100;
}

void TDBGridFilter::SetNrArticoleMax(int count) {
    FParts->Max->setText(QString::number(count));
}

void TDBGridFilter::VerificaArticoleMax() {
    const int countedAtOnce = 10'000; // more are counted as they are scrolled to
    // With a limit of 50000, only 10000 rows are fetched here and the marker stays hidden at
    // first. It can appear later, as WatchesMax makes each notice about rows check again.
    if (Active())
        FParts->DataSet->FetchRows(std::min(NrArticoleMax(), countedAtOnce));
    FParts->WatchesMax = true;
    ShowMaxMarker();
}

// Appears as soon as the limit is reached, not only when it is passed: with a limit of 100, at the
// hundredth row.
void TDBGridFilter::ShowMaxMarker() {
    const int max = NrArticoleMax();
    FParts->MaxMarker->setVisible(Active() && max > 0 && FParts->DataSet->RowCount() >= max);
    // The marker changes the width of the buttons, and with it the space left for the last
    // columns.
    PlaceFields();
}
