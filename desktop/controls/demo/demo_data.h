#pragma once

#include "platform/data/client_dataset.h"
#include "platform/data/connection.h"

/// Orders as the plant has them, made up: texts, numbers, dates, marks and remarks of several
/// lines.
void FillOrders(TClientDataSet& orders, int count);

/// The table "Comenzi" with rows of the same kind.
void FillServer(TDbConnection& connection, int count);
