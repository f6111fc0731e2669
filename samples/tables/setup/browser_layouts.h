#pragma once

#include <QString>

namespace sample {

/// The layout of a workstation's page in the browser, as its configuration keeps it.
QString BrowserLayout(int post);

} // namespace sample
