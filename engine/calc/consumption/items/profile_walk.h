#pragma once

#include "engine/model/fwd.h"

#include <QScopedValueRollback>
#include <QVariant>

class TConsumptionRun;
class TLegaturi;

/// Books the articles on a frame of their window for as long as it lives.
class TOfFrame {
public:
    TOfFrame(TLegaturi& links, const TRama& frame);

private:
    QScopedValueRollback<QVariant> FNumber;
    QScopedValueRollback<QString> FLabel;
};

/// All that a window is built of: frames, mullions, what holds and fills each pane, then the
/// gaskets and the hardware of its sashes.
void ConsumProfileFerUsa(TConsumptionRun& run, TFereastraUsa& window);

// These are elements of their own, and keep their labels and their cost.
void ConsumProfilLegatura(TConsumptionRun& run, TPanou& panel, int index);
void ConsumProfileSupLaturi(TConsumptionRun& run, TObjComanda& item);
