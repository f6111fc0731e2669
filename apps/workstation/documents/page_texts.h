#pragma once

#include "apps/workstation/documents/printing.h"
#include "platform/data/client_dataset.h"

// The texts on printed documents, as the settings keep them: a table as hexadecimal text.

/// Opens the table that users edit; a damaged one is empty.
void OpenTexteSup(TClientDataSet& table, const QString& hex);

/// Those of one document, from 1. A row without a place, or of an unknown kind, prints nothing.
std::vector<TPageText> PageTexts(const QString& hex, int document);
