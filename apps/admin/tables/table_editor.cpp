#include "apps/admin/tables/table_editor.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/layouts/layouts.h"

#include <QHBoxLayout>
#include <QLabel>
#include <QPushButton>
#include <QVBoxLayout>

TTableEditor::TTableEditor(TDbConnection& connection, const QString& title, const QString& gridName)
    : FQuery(connection), FGrid(new TDBGrid) {
    FGrid->setObjectName(gridName);
    FGrid->SetReadOnly(false);
    FGrid->SetDataSet(&FQuery);

    auto* bar = new QHBoxLayout;
    auto* label = new QLabel(title);
    QFont bold = label->font();
    bold.setBold(true);
    label->setFont(bold);
    bar->addWidget(label);
    const auto add = [&](const QString& text, const char* name, std::function<void()> action) {
        auto* button = new QPushButton(text);
        button->setObjectName(gridName + name);
        connect(button, &QPushButton::clicked, this, [this, action = std::move(action)] {
            if (FQuery.Active())
                Attempt(this, action);
        });
        bar->addWidget(button);
    };
    add("Adaugă rând", "_insert", [this] {
        FQuery.Append();
        FGrid->setFocus();
    });
    add("Șterge rând", "_delete", [this] {
        if (!FQuery.IsEmpty() && Confirm(this, Tradus("Ștergeți rândul?")))
            FQuery.Delete();
    });
    bar->addStretch();

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addLayout(bar);
    layout->addWidget(FGrid, 1);
}

void TTableEditor::Open(const QString& table, const QString& key, const QString& order,
                        const QString& statement) {
    FQuery.SetSQL((statement.isEmpty() ? "SELECT * FROM " + table : statement) + " ORDER BY " +
                  order);
    FQuery.SetUpdateTable(table, key);
    FQuery.Open();
    ShowColumns();
}

void TTableEditor::ShowColumns() {
    FGrid->SetColumnsFromFields();
    std::vector<TGridColumn> columns = FGrid->Columns();
    if (SetUpColumn) {
        for (TGridColumn& column : columns)
            SetUpColumn(column);
    }
    FGrid->SetColumns(std::move(columns));
    RefaceSetariDBGrid(*FGrid, FGrid->objectName(), NumeFisierSetari + ".ini");
    ShowTitles();
}

void TTableEditor::ShowTitles() {
    TraduceTitluriColoane(*FGrid);
}

void TTableEditor::Post() {
    if (FGrid->IsEditingCell() && !FGrid->CommitCell())
        return;
    if (FQuery.IsEditing())
        FQuery.Post();
}

void TTableEditor::Refresh() {
    Post();
    if (FQuery.Active())
        FQuery.Refresh();
}

void TTableEditor::SaveLayout() {
    if (FQuery.Active())
        SalveazaSetariDbGrid(*FGrid, FGrid->objectName(), NumeFisierSetari + ".ini");
}

void TTableEditor::Store(const QString& fieldName, const QVariant& value) {
    if (!FQuery.IsEditing())
        FQuery.Edit();
    FQuery.FieldByName(fieldName).SetValue(value);
    FQuery.Post();
}
