#include "apps/monitor/main_window/tests/running_monitor.h"

#include "desktop/controls/inputs/check_list_box.h"
#include "foundation/schema/period_names.h"
#include "platform/settings/settings.h"

#include <QAbstractButton>
#include <QAction>
#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QTabWidget>

TRunningMonitor::TRunningMonitor(TDialect dialect) : Plant(dialect) {
    TSetariMonitor settings;
    settings.PosturiFinal[0].SetText("5\n11");
    ScrieSetariMonitor(settings);
    QDir().mkpath(UserSettingsFolder() + "Tallox");
    TIniFile(UserSettingsFolder() + "Tallox/Korbel.INI").WriteString("Main", "Lang", "Romana");
}

TRunningMonitor::~TRunningMonitor() {
    EXPECT_EQ(Dialogs.TakeMessages(), "");
}

void TRunningMonitor::Start(const QString& user) {
    if (Window)
        Window->close();
    Window.reset();
    Window = std::make_unique<TFormVistel>();
    ExpectLogin(user, "exemplu");
    ASSERT_TRUE(Window->Start());
    Window->show();
}

void TRunningMonitor::ExpectLogin(const QString& user, const QString& password) {
    Dialogs.Expect([=](QDialog& dialog) {
        dialog.findChild<QLineEdit*>("edtUserNameLogin")->setText(user);
        dialog.findChild<QLineEdit*>("edtPasswordLogin")->setText(password);
        dialog.accept();
    });
}

QString TRunningMonitor::TitleOf(const QString& grid, const QString& field) const {
    const TDBGrid& shown = Control<TDBGrid>(grid);
    for (size_t i = 0; i < shown.Columns().size(); ++i) {
        if (shown.Columns()[i].Is(field) && shown.Columns()[i].Visible)
            return shown.TitleOf(int(i));
    }
    return {};
}

QString TRunningMonitor::HintOf(const QString& grid) const {
    return Control<TDBGrid>(grid).findChild<QLabel*>("Hint")->text();
}

void TRunningMonitor::Open(const QString& tabTitle) {
    for (QTabWidget* pages : Window->findChildren<QTabWidget*>()) {
        for (int i = 0; pages->isVisible() && i < pages->count(); ++i) {
            if (pages->tabText(i) == tabTitle && pages->isTabVisible(i))
                return pages->setCurrentIndex(i);
        }
    }
    throw Exception("The monitor shows no tab " + tabTitle);
}

void TRunningMonitor::Click(const QString& buttonName) {
    auto& button = Control<QAbstractButton>(buttonName);
    ASSERT_TRUE(button.isVisible()) << qPrintable(buttonName);
    button.click();
}

void TRunningMonitor::Press(const QString& buttonText) {
    for (QAbstractButton* button : Window->findChildren<QAbstractButton*>()) {
        if (button->isVisible() && button->text() == buttonText)
            return button->click();
    }
    throw Exception("The monitor shows no button " + buttonText);
}

void TRunningMonitor::Choose(const QString& comboBox, int index) {
    auto& box = Control<QComboBox>(comboBox);
    box.setCurrentIndex(index);
    emit box.activated(index);
}

void TRunningMonitor::Command(const QString& grid, const QString& text) {
    for (QAction* action : Control<TDBGrid>(grid).actions()) {
        if (action->text() == text)
            return action->trigger();
    }
    throw Exception("The grid has no command " + text);
}

void TRunningMonitor::ExpectExport(const QString& fileName) {
    Dialogs.Expect([=, this](QDialog& dialog) {
        auto* name = dialog.findChild<QLineEdit*>("fileNameEdit");
        ProposedFile = name->text();
        name->setText(Exports.filePath(fileName));
        dialog.accept();
    });
    Dialogs.Expect([this](QDialog& dialog) {
        ProposedColumns = dialog.findChild<TZDCheckListBox*>()->CheckedItemsText();
        dialog.accept();
    });
}

int TRunningMonitor::Number(const QString& sql, const QVariantList& values) {
    return Db.QueryValue(sql, values).toInt();
}

QString TRunningMonitor::WindowsTable() const {
    return YearlyName(Names.Ferestre, Plant.Found.An());
}
