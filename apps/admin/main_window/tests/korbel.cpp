/*
 * Drives the window as a user would, by keys and clicks, and reads back what the grids show and
 * the database holds. SetUp prepares the administrator's password and the language; Start() must
 * then run before the helpers that use Window. Dialogs are modal, so their answers are registered
 * with Dialogs.Expect before the step that opens them.
 */
#include "apps/admin/main_window/tests/korbel.h"

#include "platform/data/row_reader.h"
#include "platform/settings/settings.h"

#include <QApplication>
#include <QComboBox>
#include <QDialog>
#include <QDialogButtonBox>
#include <QPushButton>
#include <QTabWidget>
#include <QTest>

void PressOK(QDialog& dialog) {
    dialog.findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Ok)->click();
}

void TKorbelTest::SetUp() {
    TNewPlant::SetUp();
    const int admin = Db.QueryValue("SELECT ID FROM " + Names.Utilizatori).toInt();
    Connection.SetBadge(admin, "USER", AdminPassword);
    // The file and entry from which the window's constructor reads its language.
    TIniFile(UserSettingsFolder() + "Tallox/Korbel.INI").WriteString("Main", "Lang", "Romana");
}

bool TKorbelTest::Start(const std::optional<QString>& password) {
    // Otherwise the new window would be made while the old one still exists.
    Window.reset();
    // Without a password no login is expected, as when there is no connection.
    if (password) {
        Dialogs.Expect([password](QDialog& login) {
            Type(login, "edtPasswordLogin", *password);
            login.accept();
        });
    }
    Window = std::make_unique<TFormKorbel>();
    if (!Window->Start())
        return false;
    Window->show();
    return true;
}

QWidget& TKorbelTest::Show(const QString& name) {
    auto* control = Window->findChild<QWidget*>(name);
    if (!control)
        throw Exception("There is no control " + name);
    auto& pages = *Window->findChild<QTabWidget*>();
    for (int i = 0; i < pages.count(); ++i) {
        // The page is found however deep the control lies in it; a control outside the pages
        // leaves the current one in front.
        if (pages.widget(i)->isAncestorOf(control))
            pages.setCurrentIndex(i);
    }
    QApplication::processEvents();
    return *control;
}

void TKorbelTest::Click(const QString& button) {
    Find<QAbstractButton>(button).click();
}

void TKorbelTest::Press(Qt::Key key, Qt::KeyboardModifiers modifiers) {
    QTest::keyClick(Window->focusWidget(), key, modifiers);
}

void TKorbelTest::Select(TDBGrid& grid, const QString& fieldName) {
    grid.setFocus();
    grid.SelectField(fieldName);
    ASSERT_EQ(grid.SelectedFieldName(), fieldName);
}

void TKorbelTest::Type(TDBGrid& grid, const QString& fieldName, const QString& text) {
    Select(grid, fieldName);
    for (const QChar character : text) // the first one opens the cell
        QTest::keyClick(Window->focusWidget(), character.toLatin1());
    // Where the keys opened no editor, as in a cell that can't be changed, there is nothing to
    // confirm.
    if (grid.IsEditingCell())
        Press(Qt::Key_Return, Qt::ControlModifier);
}

void TKorbelTest::Type(QWidget& window, const QString& field, const QString& text) {
    auto* control = window.findChild<QWidget*>(field);
    ASSERT_TRUE(control) << qPrintable(field);
    QTest::keyClick(control, Qt::Key_A, Qt::ControlModifier);
    QTest::keyClick(control, Qt::Key_Delete);
    for (const QChar character : text) {
        if (character == '\n')
            QTest::keyClick(control, Qt::Key_Return);
        else
            QTest::keyClick(control, character.toLatin1());
    }
}

void TKorbelTest::FillDialog(TDBGrid& grid, const QString& fieldName,
                             const QMap<QString, QString>& texts) {
    Select(grid, fieldName);
    Dialogs.Expect([texts](QDialog& dialog) {
        // QMap gives its keys sorted, so the fields are filled by name and not in the order the
        // caller listed them.
        for (const QString& field : texts.keys())
            Type(dialog, field, texts[field]);
        PressOK(dialog);
    });
    Press(Qt::Key_F2);
}

void TKorbelTest::Choose(TDBGrid& grid, const QString& fieldName, int item) {
    Select(grid, fieldName);
    Press(Qt::Key_F2);
    auto* list = grid.findChildren<QComboBox*>().last();
    list->hidePopup();
    list->setCurrentIndex(item);
    // Setting the index by code emits no activated(), which a choice by hand would.
    emit list->activated(item);
}

QString TKorbelTest::Shown(const TDBGrid& grid, const QString& fieldName) {
    const TDataSet& rows = *grid.DataSet();
    QStringList texts;
    // Goes through the data set and not the painted cells; three rows give "A,C,D".
    for (int row = 0; row < rows.RowCount(); ++row)
        texts += rows.RowAt(row).AsString(rows.FieldByName(fieldName).Index());
    return texts.join(',');
}

QString TKorbelTest::Stored(const QString& select) {
    QStringList texts;
    for (TRowReader rows(Db, select); rows.Next();)
        texts += rows.Row().AsString(0);
    return texts.join(',');
}
