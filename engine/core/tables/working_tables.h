#pragma once

class TClientDataSet;
class TDataSet;

// The tables in which an order is calculated. Each order has its own, and order files store their
// rows. Each function opens an empty table that logs no changes.

/// Consumption: a row for each position, category and stock code, in that order.
void CreazaTabelConsum(TClientDataSet& table);
/// The same for each element of a position, in no order.
void CreazaTabelConsumElement(TClientDataSet& table);
/// The cut list: a row for each piece.
void CreazaTabelDimDebGen(TClientDataSet& table);
inline constexpr int SteelsOfAProfile = 10; ///< that its rows have room for
inline constexpr double NotchedEnd = 4545;  ///< in its rows, in place of the angle of such an end

/// The parts of accessories that are cut from sheets.
void CreazaTabelAccCompPanlux(TClientDataSet& table);

// Whether something in them is optimised for consumption. The cursor stays on the first such row.
bool cdsDimDebGen_OptiPtConsum(TDataSet& cutList);
bool cdsAccCompPanlux_OptiPtConsum(TDataSet& sheetParts);
