#pragma once

#include "engine/order-file/binary/stream.h"

// The records of a binary order file. Their fields stand in the order in which versions added them.

// values.cpp
TProfil ReadProfile(TOrderStream& in);
TArrayOfTVariabila ReadVariables(TOrderStream& in);
void ReadAccessories(TOrderStream& in, TAccesorii& list);
QString ReadMarkups(TOrderStream& in); ///< raises Exception where they are rich text
void ReadSeries(TOrderStream& in, QString& series, QString& subSeries);
void ReadDefaultHardware(TOrderStream& in, QString& group, QString& colour);
void ReadGlassThickness(TOrderStream& in, TTermopan& glass);
QString ReadGlassName(TOrderStream& in);

// items.cpp
std::unique_ptr<TFereastraUsa> ReadWindow(TOrderStream& in);
std::unique_ptr<TPanou> ReadPanel(TOrderStream& in);
