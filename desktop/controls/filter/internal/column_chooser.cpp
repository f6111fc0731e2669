#include "desktop/controls/filter/internal/column_chooser.h"

#include "desktop/controls/base/form_controls.h"
#include "desktop/controls/inputs/check_list_box.h"
#include "foundation/text/texts.h"

#include <QCheckBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>
#include <QPushButton>
#include <QVBoxLayout>

namespace {

QString Searched(const QString& text) {
    return FaraDiacritice(text).toUpper();
}

} // namespace

TColumnChooser::TColumnChooser(QWidget* parent) : QWidget(parent) {
    auto* accept = new QPushButton("OK");
    auto* cancel = new QPushButton("Anulează");
    FAll = new QCheckBox("Toate");
    FSearch = new QLineEdit;
    FSearch->setPlaceholderText("Caută");
    FSearch->setClearButtonEnabled(true);
    FList = new TZDCheckListBox;
    FList->SetSeveralColumns(true);

    auto* layout = new QVBoxLayout(this);
    auto* bar = new QHBoxLayout;
    layout->addLayout(bar);
    layout->addWidget(FSearch);
    layout->addWidget(FList);
    bar->addWidget(accept);
    bar->addWidget(cancel);
    bar->addWidget(FAll);
    bar->addStretch();
    setFocusProxy(FSearch);
    hide();

    connect(accept, &QPushButton::clicked, this, [this] {
        hide();
        emit Accepted();
    });
    connect(cancel, &QPushButton::clicked, this, &QWidget::hide);
    connect(FAll, &QCheckBox::clicked, this,
            [this](bool checked) { FList->SetAllChecked(checked); });
    connect(FSearch, &QLineEdit::textChanged, this, &TColumnChooser::FillList);
    connect(FList, &QListWidget::itemChanged, this, &TColumnChooser::ReadList);
}

void TColumnChooser::Choose(std::vector<TChoice> choices) {
    FChoices = std::move(choices);
    std::sort(FChoices.begin(), FChoices.end(), [](const TChoice& a, const TChoice& b) {
        return a.Caption.localeAwareCompare(b.Caption) < 0;
    });
    FSearch->clear();
    FillList();
    setGeometry(parentWidget()->rect());
    raise();
    show();
    SetFocusDacaPosibil(FSearch);
}

void TColumnChooser::FillList() {
    const QSignalBlocker blocker(FList);
    FList->clear();
    const QString wanted = Searched(FSearch->text());
    for (size_t i = 0; i < FChoices.size(); ++i) {
        if (!Searched(FChoices[i].Caption).contains(wanted))
            continue;
        FList->AddItem(FChoices[i].Caption, FChoices[i].Visible);
        FList->item(FList->count() - 1)->setData(Qt::UserRole, int(i));
    }
    FAll->setChecked(FList->CheckedItemsText().size() == FList->count());
}

void TColumnChooser::ReadList() {
    for (int i = 0; i < FList->count(); ++i)
        FChoices[size_t(FList->item(i)->data(Qt::UserRole).toInt())].Visible = FList->Checked(i);
}

void TColumnChooser::keyPressEvent(QKeyEvent* event) {
    if (event->key() != Qt::Key_Escape)
        return event->ignore();
    if (FSearch->text().isEmpty())
        hide();
    FSearch->clear();
}

void TColumnChooser::paintEvent(QPaintEvent*) {
    QPainter(this).fillRect(rect(), palette().window());
}
