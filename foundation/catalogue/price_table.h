#pragma once

#include "platform/data/client_dataset.h"

/// Makes an empty table of prices with taxes, by category and currency.
void InitTabelPretCuTaxe(TClientDataSet& dataSet);
