#pragma once

#include "engine/model/fwd.h"
#include "foundation/data/zd_client_dataset.h"

/// What is stored beside an order in the design database: the numbers of its windows, doors, fixed
/// lights and sashes, and the values of its price variables. Each has a row for the whole order,
/// for each series and for each colour, with the columns Cod, Serie, Culoare, Denumire and Valoare.
std::unique_ptr<TZDClientDataSet> CreazaTabelVariabileStatistica(const TComandaCFU& order);

/// The same table, packed and enciphered as an order file is.
QByteArray CreazaTabelVariabileStatisticaInStreamCriptat(const TComandaCFU& order);
