#include "apps/admin/pages/fields_page.h"

#include "desktop/controls/base/errors.h"

#include <QPushButton>
#include <QVBoxLayout>

TFieldsPage::TFieldsPage(TOVConnection& connection, const QString& title, const QString& gridName,
                         std::function<void()> apply)
    : FTable(new TTableEditor(connection.ucDL(), title, gridName)) {
    auto* button = new QPushButton("Aplică modificările");
    button->setObjectName(gridName + "_apply");
    connect(button, &QPushButton::clicked, this, [this, apply = std::move(apply)] {
        Attempt(this, [&] {
            FTable->Post();
            if (apply && FTable->Query().Active())
                apply();
        });
    });
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(12, 12, 12, 12);
    layout->addWidget(button, 0, Qt::AlignLeft);
    layout->addWidget(FTable, 1);
}

void SetUpSummaryField(TGridColumn& column) {
    if (column.Is("Tip"))
        column.PickList = {"Binary", "Boolean", "Date", "DateTime", "Decimal", "Integer", "String"};
    if (column.Is("Contor_TabelSursa"))
        column.PickList = {"Ferestre", "Rame", "ProfileUnice", "Termopan", "Accesorii"};
    if (column.Is("Contor_Tip"))
        column.PickList = {"NumarCititePerTotal", "NumarTotal", "OreCititePerTotal", "OreTotal",
                           "NumarCompletatePerTotal"};
}
