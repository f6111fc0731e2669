/*
 * Keeps references to the data module and settings, not copies.
 */
#include "apps/workstation/windows/base/work_window.h"

TWorkWindow::TWorkWindow(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : Data(data), Settings(settings) {}
