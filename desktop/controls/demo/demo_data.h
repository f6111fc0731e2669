#pragma once

#include "platform/data/client_dataset.h"

/// Orders as the plant has them, made up: texts, numbers, dates, marks and remarks of several
/// lines.
void FillOrders(TClientDataSet& orders, int count);
