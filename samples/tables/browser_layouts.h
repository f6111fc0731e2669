#pragma once

#include <QString>

/// The layout of a workstation's page in the browser, as its configuration keeps it.
QString BrowserLayout(int post);
