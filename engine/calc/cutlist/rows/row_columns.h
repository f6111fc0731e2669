#pragma once

#include "engine/calc/cutlist/rows/article_facts.h"

/// Which of a piece's rows is being written.
struct TRowOfPiece {
    int Copy = 0;   ///< from 0
    int Copies = 1; ///< that get rows of their own
    int Parts = 1;
    int NrBucati = 0;
};

/// Those columns of the cut list that depend only on the order.
TCellValues ColumnsOfOrder(const TComandaCFU& order);

/// Fills the cut list's new row with one part of one copy of a piece.
void FillCutRow(TCutListRun& run, const TPendingPiece& pending, const TDimProfilLaAdaugare& part,
                const TRowOfPiece& row);

/// "F3", or the item's code where the order goes by those.
QString NameOfItem(const TComandaCFU& order, const TObiectDimDeb& item);
