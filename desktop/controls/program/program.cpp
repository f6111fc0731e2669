/*
 * Builds the application first and the window after it, since Qt allows no widget without a
 * QApplication.
 */
#include "desktop/controls/program/program.h"

#include "desktop/controls/base/errors.h"

#include <QApplication>
#include <QWidget>

int RunDesktopProgram(int argc, char** argv, const char* name,
                      const std::function<std::unique_ptr<QWidget>()>& makeMainWindow,
                      TTargets targets) {
    QApplication application(argc, argv);
    QApplication::setApplicationName(name);
    ApplyLook(application, targets);
    // Declared after the application, so it is destroyed before it on each way out.
    std::unique_ptr<QWidget> window;
    if (!Attempt(nullptr, [&] { window = makeMainWindow(); }))
        return 1;
    if (!window)
        return 0;
    window->show();
    return QApplication::exec();
}
