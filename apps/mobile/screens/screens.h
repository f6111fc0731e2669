#pragma once

#include "apps/mobile/form/main_form.h"

#include <QQmlApplicationEngine>

class QQuickWindow;

/// The app's window. It draws the form with the pages of qml/, and hands it touches, the keys of a
/// scanner, and that the app was left.
class TScreens : public QObject {
public:
    explicit TScreens(TMainForm& form); ///< shows it; raises Exception when a page can't be loaded
    ~TScreens() override;

    QQuickWindow& Window() const { return *FWindow; }

private:
    bool eventFilter(QObject* watched, QEvent* event) override;

    TMainForm& FForm;
    QQmlApplicationEngine FEngine;
    QQuickWindow* FWindow = nullptr; ///< the engine's
};
