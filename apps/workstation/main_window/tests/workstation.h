#pragma once

#include "apps/workstation/desk/desk.h"
#include "apps/workstation/main_window/bottom_bar.h"
#include "apps/workstation/main_window/main_window.h"
#include "apps/workstation/main_window/message_panel.h"
#include "platform/testing/print.h"
#include "platform/testing/wait.h"
#include "samples/plant/workstations.h"
#include "samples/testing/test_plant.h"
#include "tracking/client-core/testing/test_settings.h"

#include <QTest>

#include <gtest/gtest.h>

/// Waits for what a window shows when the program gets to it.
#define EXPECT_SOON(condition) EXPECT_TRUE(Eventually([&] { return bool(condition); }))

/// The whole program on the sample plant, in Romanian.
class Workstation : public testing::Test {
protected:
    /// Starts it anew, with these values among its stored settings.
    void Start(int post = sample::PostGeamuire, const QMap<QString, QString>& settings = {});

    /// Presses keys `step` ms apart, by their own clock. "\n" is Enter, "|" a pause. The program
    /// gets to its events only afterwards, as if it had been busy all the time.
    void Type(const QString& text, int step = 5);
    void Press(int key, Qt::KeyboardModifiers modifiers = {}, const QString& text = {});
    void Scan(const QString& text); ///< types, and waits until all is carried out
    void Click(const QString& buttonText);
    void ChooseAnswers();                 ///< the first one to each question
    bool Choose(const QString& menuItem); ///< false when it is grey
    /// For the next modal dialog, which it has to close.
    void InDialog(const std::function<void(QWidget& dialog)>& use);

    QStringList Registered(); ///< since the last call
    /// A column of the element that was read, as it is in the database now.
    QString Stored(const QString& column);
    const TpnlMesajMare& Answer() const { return Window->findChild<TMessagePanel*>()->Message(); }
    TBottomBar& Bar() const { return *Window->findChild<TBottomBar*>(); }
    /// A control of a window, which is brought to the front.
    template <class TControl>
    TControl& In(TDeskWindow window, const QString& name = {}) {
        Window->Desk().BringToFront(window);
        return *Window->Desk().Find<QWidget>(window)->findChild<TControl*>(name);
    }

    TTestPlant Plant;
    TTestSettings Settings{Plant.Settings()};
    const TSampleCodes& Codes = Plant.Codes();
    std::unique_ptr<TFormOVTarkon> Window;
    int TimesSwitchedOff = 0;
    int TimesRestarted = 0;

private:
    quint64 FTime = 1000;
    qint64 FLastID = 0;
};
