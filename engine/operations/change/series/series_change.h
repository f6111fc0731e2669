#pragma once

#include "engine/model/fwd.h"

#include <QString>

class TStringTreeNode;

struct TSerieSiSubSerie {
    QString Serie;
    QString SubSerie;

    bool operator==(const TSerieSiSubSerie&) const = default;
};

// Items go into another series by the catalogue's change tables for the pair of series. Without
// those, and where the settings allow it, windows are made anew after themselves. The two nodes
// stay the caller's, also when they get no message.

/// Answers the window that stands in its place. None when it has that series already, or draws any
/// message or warning: then it stays as it was.
TFereastraUsa* SchimbaSerieFerUsa(TFereastraUsa& window, const TSerieSiSubSerie& target,
                                  TStringTreeNode& messages, TStringTreeNode& warnings);

/// In place; answers whether the panel itself changed. Windows that are refused keep their series.
bool SchimbaSeriePanou(TPanou& panel, const TSerieSiSubSerie& target, TStringTreeNode& messages,
                       TStringTreeNode& warnings);

/// Its defaults, and then each item. Answers whether the defaults changed.
bool SchimbaSerieComanda(TComandaCFU& order, const TSerieSiSubSerie& target,
                         TStringTreeNode& messages, TStringTreeNode& warnings);
