#pragma once

#include "engine/model/panel.h"

// What the calculation has left with a window: its messages.

void Msg_Rezistenta_Clear(TObjComanda& item); ///< those of the strength check

// A message on each line
QString MsgErrComplet(const TFereastraUsa& window);
QString MsgErrRezistentaComplet(const TFereastraUsa& window);
QString ReportsMsgComplet(const TFereastraUsa& window); ///< with those of its hardware

// Those of its windows, with an empty line between them
QString MsgErrComplet(const TPanou& panel);
QString MsgErrRezistentaComplet(const TPanou& panel);
QString ReportsMsgComplet(const TPanou& panel);
