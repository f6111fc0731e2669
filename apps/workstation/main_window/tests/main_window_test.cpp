#include "apps/workstation/desk/desk.h"
#include "apps/workstation/main_window/main_window.h"
#include "apps/workstation/windows/base/work_window.h"
#include "desktop/controls/base/look.h"
#include "foundation/schema/period_names.h"
#include "platform/base/files.h"
#include "platform/data/row_reader.h"
#include "platform/settings/settings.h"
#include "samples/plant/workstations.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QApplication>
#include <QLineEdit>
#include <QListWidget>
#include <QTest>
#include <QWindow>

#include <gtest/gtest.h>

namespace {

class MainWindow : public testing::Test {
protected:
    MainWindow() { Start(sample::PostGeamuire); }
    void Start(int post) {
        TMemIniFile settings = UserSettings();
        settings.WriteInteger(R"(\Software\Norvend\Tallox 5.0)", "NrPost", post);
        settings.UpdateFile();
        Window.reset();
        Window = std::make_unique<TFormOVTarkon>();
        Window->SwitchOff = [this] { ++TimesSwitchedOff; };
        Window->show();
        QTest::qWait(100);
    }
    /// Types as a scanner does that was plugged in as a keyboard. "\n" is Enter, "|" a pause. The
    /// program gets to its events only afterwards, as if it had been busy all the time.
    void Scan(const QString& text) {
        for (const QChar character : text) {
            Time += character == '|' ? 150 : 5;
            if (character == '|')
                continue;
            const bool isEnter = character == '\n';
            QKeyEvent key(QEvent::KeyPress,
                          isEnter ? int(Qt::Key_Return) : character.toUpper().unicode(),
                          character.isUpper() ? Qt::ShiftModifier : Qt::NoModifier,
                          isEnter ? QString() : QString(character));
            key.setTimestamp(Time);
            QCoreApplication::sendEvent(Window->windowHandle(), &key);
        }
        QTest::qWait(2 * TKeyboardWedge::Pause);
    }
    /// What was registered since the last call.
    QStringList Registered() {
        QStringList actions;
        const auto db = Plant.Connect();
        TRowReader rows(*db,
                        "SELECT ID, CodBare, Actiune, Obiect FROM " +
                            YearlyName(Window->Data().OVConn().TblNames().Log,
                                       Window->Data().DataDePeServer().date().year()) +
                            " WHERE ID > :1 ORDER BY ID",
                        {LastID});
        while (rows.Next()) {
            LastID = rows.Row().AsInt64(0);
            const QString code = rows.Row().AsString(1);
            actions.append(rows.Row().AsString(2) + ' ' +
                           (code.isEmpty() ? rows.Row().AsString(3) : code));
        }
        return actions;
    }

    TTestPlant Plant;
    TTestSettings Settings{Plant.Settings()};
    const TSampleCodes& Codes = Plant.Codes();
    std::unique_ptr<TFormOVTarkon> Window;
    int TimesSwitchedOff = 0;
    quint64 Time = 1000;
    qint64 LastID = 0;
};

} // namespace

TEST_F(MainWindow, NoCodeIsLostWhateverHasTheFocus) {
    Scan(Codes.Badge + '\n');
    Registered();
    const QStringList read{"READ " + Codes.WindowInWork, "READ " + Codes.WindowNotStarted,
                           "READ " + Codes.WindowFinished};
    Scan(Codes.WindowInWork + '|' + Codes.WindowNotStarted + '\n' + Codes.WindowFinished);
    EXPECT_EQ(Registered(), read);
    // What is typed goes nowhere else.
    auto* cycle = Window->findChild<QLineEdit*>("edtCodCicluProd");
    const QString text = cycle->text();
    cycle->setFocus();
    Scan("LOCA7");
    EXPECT_EQ(Registered(), QStringList{"LOC " + Codes.WindowFinished});
    EXPECT_EQ(cycle->text(), text);
}

TEST_F(MainWindow, CodesWaitForADialog) {
    Scan(Codes.Badge + '\n');
    Scan(Codes.WindowInWork + '\n');
    Registered();
    Window->Data().Screen.Proc_DEFECT_Info = [&](bool) {
        Window->SubmitCode(Codes.WindowFinished); // from a serial scanner
        return TDefectInfo{{}, "Zgâriat"};
    };
    Window->SubmitCode("DEFECT");
    EXPECT_EQ(Registered(),
              QStringList({"DEFECT " + Codes.WindowInWork, "READ " + Codes.WindowFinished}));
}

TEST_F(MainWindow, AReadWaitsForItsAnswers) {
    Start(sample::PostControl);
    Scan(Codes.InspectorBadge + '\n');
    Registered();
    Window->Desk().OpenWindow(TDeskWindow::Centralizator); // lies over the questions
    // The second code would end the first read.
    Scan(Codes.WindowInWork + '\n' + Codes.WindowFinished + '\n');
    EXPECT_EQ(Registered(), QStringList());
    auto* questions = Window->Desk().Find<QWidget>(TDeskWindow::Formular);
    for (QListWidget* answers : questions->findChildren<QListWidget*>())
        answers->setCurrentRow(0);
    Scan(Codes.WindowFinished + '\n');
    EXPECT_EQ(Registered(), QStringList{"READ " + Codes.WindowInWork});
}

TEST_F(MainWindow, StartingAndClosingChangeNoSetting) {
    const QString file = UserSettingsFolder() + "settings.ini";
    const QByteArray before = ReadWholeFile(file);
    Window->close();
    EXPECT_EQ(ReadWholeFile(file), before);

    Start(sample::PostGeamuire);
    Window->Desk().Find<QWidget>(TDeskWindow::Text)->parentWidget()->move(10, 20);
    Window->SubmitCode("SHUTDOWN");
    EXPECT_EQ(TimesSwitchedOff, 1);
    EXPECT_TRUE(ReadWholeFile(file).contains("FormText_Left=10\nFormText_Top=20\n"));
}
