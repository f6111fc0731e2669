#pragma once

#include "engine/model/windows/window.h"

// What the calculation has left with a window: its weight and its messages. Its prices are members.

/// In kg, from the window's rows of a consumption table. `termenAprovizionare` gets the longest
/// time in which their articles are supplied.
double GreutateInKgDinTabelConsumSursa(const TFereastraUsa& window, TClientDataSet& cdsSursa,
                                       bool cuTermopan, int& termenAprovizionare);

// Notes for reports
void ReportsMsgAdd(TFereastraUsa& window, const QString& message);
void ReportsMsg_RezistentaAdd(TFereastraUsa& window, const QString& message);

// A message on each line
QString MsgErrComplet(const TFereastraUsa& window);
QString MsgErrRezistentaComplet(const TFereastraUsa& window);
QString ReportsMsgComplet(const TFereastraUsa& window); ///< with those of its hardware

// Those of its windows, with an empty line between them
QString MsgErrComplet(const TPanou& panel);
QString MsgErrRezistentaComplet(const TPanou& panel);
QString ReportsMsgComplet(const TPanou& panel);
