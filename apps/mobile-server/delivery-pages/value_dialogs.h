#pragma once

#include "apps/mobile-server/delivery-pages/main_module.h"

// Dialogs that ask for one value. Caption and label are translated already; `entered` is called
// only after OK.

/// A line of text, which Enter confirms.
void AskForText(TUniMainModule& module, const QString& caption, const QString& label,
                std::function<void(const QString&)> entered);

void AskForLines(TUniMainModule& module, const QString& caption, const QString& label,
                 std::function<void(const QStringList&)> entered);
