#pragma once

#include "engine/model/window.h"

// What the calculation has left with a window: its messages. Its prices and weights are members.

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
