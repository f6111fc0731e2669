#include "apps/workstation/windows/base/work_window.h"

TWorkWindow::TWorkWindow(TDataModuleTarkonClient& data, TSetariPost& settings)
    : Data(data), Settings(settings) {}
