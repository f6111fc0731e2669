#include "apps/workstation/main_window/tests/workstation.h"

#include "foundation/schema/period_names.h"
#include "platform/data/row_reader.h"
#include "platform/settings/settings.h"

#include <QAction>
#include <QApplication>
#include <QListWidget>
#include <QMenu>
#include <QPushButton>
#include <QScrollArea>
#include <QWindow>

void Workstation::Start(int post, const QMap<QString, QString>& settings) {
    Window.reset();
    const QString section = R"(\Software\Norvend\Tallox 5.0)";
    TMemIniFile ini = UserSettings();
    ini.WriteInteger(section, "NrPost", post);
    ini.WriteString(section, "Lang", "Romana");
    for (auto value = settings.begin(); value != settings.end(); ++value)
        ini.WriteString(section, value.key(), value.value());
    ini.UpdateFile();
    Window = std::make_unique<TFormOVTarkon>();
    Window->SwitchOff = [this] { ++TimesSwitchedOff; };
    Window->OnRestart = [this] { ++TimesRestarted; };
    Window->show();
    EXPECT_SOON(Window->isActiveWindow() && Window->Desk().IsOpen(TDeskWindow::Text));
}

void Workstation::Press(int key, Qt::KeyboardModifiers modifiers, const QString& text) {
    QKeyEvent event(QEvent::KeyPress, key, modifiers, text);
    event.setTimestamp(FTime);
    QWindow* window = QGuiApplication::focusWindow();
    QCoreApplication::sendEvent(window ? window : Window->windowHandle(), &event);
}

void Workstation::Type(const QString& text, int step) {
    for (const QChar character : text) {
        FTime += quint64(character == '|' ? 150 : step);
        if (character == '\n')
            Press(Qt::Key_Return);
        else if (character != '|')
            Press(character.toUpper().unicode(),
                  character.isUpper() ? Qt::ShiftModifier : Qt::NoModifier, character);
    }
}

void Workstation::Scan(const QString& text) {
    Type(text);
    EXPECT_SOON(!Window->IsBusy());
}

void Workstation::Click(const QString& buttonText) {
    for (QAbstractButton* button : Window->findChildren<QAbstractButton*>()) {
        if (button->text() == buttonText && button->isVisible())
            return button->click();
    }
    ADD_FAILURE() << "No button " << qPrintable(buttonText);
}

void Workstation::ChooseAnswers() {
    for (QListWidget* answers : In<QScrollArea>(TDeskWindow::Formular).findChildren<QListWidget*>())
        answers->setCurrentRow(0);
}

bool Workstation::Choose(const QString& menuItem) {
    bool isOffered = false;
    for (QAction* action : Window->findChildren<QAction*>()) {
        if (action->text() != menuItem)
            continue;
        if (auto* menu = qobject_cast<QMenu*>(action->parent()))
            emit menu->aboutToShow();
        isOffered = action->isEnabled();
        action->trigger();
    }
    EXPECT_SOON(!Window->IsBusy());
    return isOffered;
}

void Workstation::InDialog(const std::function<void(QWidget& dialog)>& use) {
    QTimer::singleShot(5, Window.get(), [=, this] {
        QWidget* dialog = QApplication::activeModalWidget();
        dialog && dialog->isActiveWindow() ? use(*dialog) : InDialog(use);
    });
}

QStringList Workstation::Registered() {
    TOVConnection& connection = Window->Data().OVConn();
    const QString log =
        YearlyName(connection.TblNames().Log, connection.DataDePeServer().date().year());
    const auto db = Plant.Connect();
    TRowReader rows(
        *db, "SELECT ID, CodBare, Actiune, Obiect FROM " + log + " WHERE ID > :1 ORDER BY ID",
        {FLastID});
    QStringList actions;
    while (rows.Next()) {
        FLastID = rows.Row().AsInt64(0);
        const QString code = rows.Row().AsString(1);
        actions.append(rows.Row().AsString(2) + ' ' +
                       (code.isEmpty() ? rows.Row().AsString(3) : code));
    }
    return actions;
}

QString Workstation::Stored(const QString& column) {
    const TRowKey row = Window->Data().Found().FerAccTerm();
    return Plant.Connect()
        ->QueryValue("SELECT " + column + " FROM " + row.Table + " WHERE " + row.Condition,
                     row.Values)
        .toString();
}
