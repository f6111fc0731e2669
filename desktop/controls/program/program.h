#pragma once

#include "desktop/controls/base/look.h"

#include <functional>
#include <memory>

class QWidget;

/// Runs a desktop program: gives it the common look, makes its main window, shows that, and deletes
/// it at the end. Without a window the program ends; so it does after an error, which is told.
int RunDesktopProgram(int argc, char** argv, const char* name,
                      const std::function<std::unique_ptr<QWidget>()>& makeMainWindow,
                      TTargets targets = TTargets::Desk);
