#pragma once

class TClientDataSet;
class TConsumptionRun;
class TDataSet;

// From the two tables of the part in hand into those of the order.

enum class TPartOf { Position, FinalOptions };
/// In the order's currency, and with what the user had corrected. The part's tables are empty
/// afterwards.
void MovePartIntoOrder(TConsumptionRun& run, TPartOf part);
void ToBaseCurrency(TConsumptionRun& run, TClientDataSet& priced);

/// To a number of the row that is being edited; answers the sum.
double AddToColumn(TDataSet& table, const char* column, double amount);
