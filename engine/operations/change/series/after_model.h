#pragma once

#include "engine/operations/change/series/series_change.h"

/// Makes a window or a panel after a model: as a copy, or from nothing as a designer would, with
/// the profiles and hardware that a series has as its defaults. A window joins the panel of the
/// order's selection, if there is one.
class TCreareDupaModel {
public:
    /// For a change of series the new item also takes the model's colour, code, prices and remarks.
    explicit TCreareDupaModel(bool pentruSchimbareSerie)
        : FPtSchimbareSerie(pentruSchimbareSerie) {}

    /// Answers it as it stands in the order. It is made anew in a change of series, and when a
    /// series is named for a model whose order is a library of patterns; else it is copied.
    ///
    /// None when its creation is refused, with the reason under `messages`, and for a copy of a
    /// series that isn't offered. Raises Exception when the model can't be built so; nothing of it
    /// stays in the order then.
    TObjComanda* CreareObjComanda(TComandaCFU& order, const TObjComanda& model,
                                  const TSerieSiSubSerie& series, TStringTreeNode* messages) const;

private:
    bool FPtSchimbareSerie;
};

/// A window of an order makes way for one that is made after it. Fails as CreareObjComanda does.
TFereastraUsa* RecreeazaDupaModel(TFereastraUsa& window, const TSerieSiSubSerie& series,
                                  TStringTreeNode& messages);

/// An item of its order's series is priced by the order's formulas, any other by those of its own.
void TakeMarkupsForSeries(TObjComanda& item);
