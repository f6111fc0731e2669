#include "apps/admin/tables/table_editor.h"

#include "apps/admin/dialogs/memo_dialog.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/layouts/layouts.h"
#include "foundation/translation/messages.h"

#include <QKeyEvent>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

TTableEditor::TTableEditor(TDbConnection& connection, const QString& title, const QString& gridName)
    : FQuery(connection), FGrid(new TDBGrid), FButtons(new QHBoxLayout), FNote(new QLabel) {
    FGrid->setObjectName(gridName);
    FGrid->SetReadOnly(false);
    FGrid->SetDataSet(&FQuery);
    FGrid->OnEditButtonClick = [this](const QString& fieldName) { EditInDialog(fieldName); };
    FGrid->OnKeyDown = [this](QKeyEvent& event) {
        if (event.keyCombination() == QKeyCombination(Qt::Key_Insert))
            Attempt(this, [this] { AddRow(); });
        else if (event.keyCombination() == (Qt::CTRL | Qt::Key_Delete))
            Attempt(this, [this] { DeleteRow(); });
        else
            return false;
        return true;
    };
    connect(FGrid, &TDBGrid::FieldSelected, this, &TTableEditor::ShowExplanation);

    FQuery.BeforeInsert = [this](TDataSet&) { FOldValues.clear(); };
    FQuery.BeforeEdit = [this](TDataSet& rows) {
        FOldValues.clear();
        for (int i = 0; i < rows.FieldCount(); ++i)
            FOldValues.append(rows.Field(i).Value());
        ShowExplanation();
    };
    FQuery.BeforePost = [this](TDataSet&) {
        CheckRow();
        CheckKey();
    };
    FQuery.AfterPost = FQuery.AfterCancel = [this](TDataSet&) { ShowExplanation(); };

    auto* label = new QLabel(title);
    QFont bold = label->font();
    bold.setBold(true);
    label->setFont(bold);
    FButtons->addWidget(label);
    FButtons->addSpacing(12);
    FButtons->addStretch();
    AddButton("Adaugă rând", gridName + "_insert", [this] { AddRow(); });
    AddButton("Șterge rând", gridName + "_delete", [this] { DeleteRow(); });
    FNote->setObjectName(gridName + "_note");
    FNote->setForegroundRole(QPalette::PlaceholderText);
    FNote->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed);

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addLayout(FButtons);
    layout->addWidget(FGrid, 1);
    layout->addWidget(FNote);
    setEnabled(false);
}

void TTableEditor::AddButton(const QString& text, const QString& name,
                             std::function<void()> action) {
    auto* button = new QPushButton(text);
    button->setObjectName(name);
    connect(button, &QPushButton::clicked, this,
            [this, action = std::move(action)] { Attempt(this, action); });
    FButtons->insertWidget(FButtons->count() - 1, button);
}

void TTableEditor::OpenTable(const QString& table, const QString& key, const QString& order,
                             const QString& columns) {
    FQuery.SetSQL("SELECT " + columns + " FROM " + table + " ORDER BY " + order);
    FKey = key;
    FQuery.SetUpdateTable(table, key);
    FQuery.Open();
    std::vector<TGridColumn> shown = FGrid->Columns();
    for (TGridColumn& column : shown) {
        const TField& field = FQuery.FieldByName(column.FieldName);
        column.Width = 0;
        column.Visible = IsTextKind(field.Kind()) || !IsBlobKind(field.Kind());
        column.CheckBox = IsTextKind(field.Kind()) && field.Size() == 1;
        SetUpColumn(column);
    }
    FGrid->SetColumns(std::move(shown));
    setEnabled(true);
    RefaceSetariDBGrid(*FGrid, FGrid->objectName(), NumeFisierSetari + ".ini");
}

void TTableEditor::SaveLayout() {
    SalveazaSetariDbGrid(*FGrid, FGrid->objectName(), NumeFisierSetari + ".ini");
}

// What stands below the grid

void TTableEditor::Tell(const QString& romanian) {
    FNote->setText(Tradus(romanian));
}

void TTableEditor::ShowExplanation() {
    Tell(Explanation(FGrid->SelectedFieldName()));
}

void TTableEditor::changeEvent(QEvent* event) {
    if (event->type() != QEvent::LanguageChange)
        return QWidget::changeEvent(event);
    TraduceTitluriColoane(*FGrid);
    ShowExplanation();
}

// Rows

void TTableEditor::AddRow() {
    Post();
    FQuery.Append();
    const std::vector<TGridColumn>& columns = FGrid->Columns();
    const auto first = std::ranges::find(columns, false, &TGridColumn::ReadOnly);
    if (first != columns.end())
        FGrid->SelectField(first->FieldName);
    FGrid->setFocus();
}

void TTableEditor::DeleteRow() {
    FGrid->CancelCell();
    if (FQuery.State() == TDataSetState::Insert)
        return FQuery.Cancel();
    if (FQuery.IsEmpty())
        return;
    FGrid->ShowCurrentCell(); // whoever has scrolled on thinks of another row
    if (!Confirm(this, Tradus("Ștergeți rândul?")))
        return;
    FQuery.Cancel();
    FQuery.Delete();
}

void TTableEditor::Post() {
    try {
        FGrid->Post();
    } catch (const Exception&) {
        if (!FGrid->IsEditingCell())
            FGrid->setFocus();
        Tell("Rândul nu este salvat. Esc renunță la modificările lui.");
        throw;
    }
}

void TTableEditor::Refresh() {
    Post();
    if (FQuery.Active())
        FQuery.Refresh();
}

void TTableEditor::EditInDialog(const QString& fieldName) {
    const TField& field = FQuery.FieldByName(fieldName);
    EditeazaMemo(this, TitluCamp(field), Tradus(Explanation(fieldName)), field.AsString(),
                 [&](const QString& text) {
                     if (field.Size() > 0 && text.size() > field.Size())
                         Refuse("Textul poate avea cel mult %s caractere.",
                                {QString::number(field.Size())});
                     Store(fieldName, text);
                 });
}

void TTableEditor::Store(const QString& fieldName, const QVariant& value) {
    FQuery.Edit();
    FQuery.FieldByName(fieldName).SetValue(value);
    FQuery.Post();
}

// For checking a row

/// The server would refuse it too, without telling which column is meant.
void TTableEditor::CheckKey() const {
    const TField& key = FQuery.FieldByName(FKey);
    if (OtherValues(FKey).contains(key.Value()))
        Refuse("Alt rând are deja %s în coloana „%s”.", {key.AsString(), TitluCamp(key)});
}

QVariant TTableEditor::OldValue(const QString& fieldName) const {
    return FOldValues.value(FQuery.FieldByName(fieldName).Index());
}

QVariantList TTableEditor::OtherValues(const QString& fieldName) const {
    const int field = FQuery.FieldByName(fieldName).Index();
    QVariantList values;
    for (int row = 0; row < FQuery.RowCount(); ++row) {
        if (row + 1 != FQuery.RecNo())
            values.append(FQuery.RowAt(row).Value(field));
    }
    return values;
}

void TTableEditor::Require(const QString& fieldName) const {
    const TField& field = FQuery.FieldByName(fieldName);
    if (field.AsString().trimmed().isEmpty())
        Refuse("Completați coloana „%s”.", {TitluCamp(field)});
}

void TTableEditor::Refuse(const QString& romanian, const QStringList& values) {
    throw EDoNotSendException(FormatText(Tradus(romanian), values));
}
