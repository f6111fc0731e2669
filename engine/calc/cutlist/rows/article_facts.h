#pragma once

#include "engine/calc/cutlist/rows/run.h"

// What the catalogue adds to a piece before its rows are written.

/// What it says of the piece's article. One that it lacks has no bars, and is never divided.
struct TArticleFacts {
    std::array<double, 5> LungBara{}; ///< the bars that it comes in, in metres
    bool IgnoraLungMaxBara = false;
    TTipAjustareConsum OptiPtConsum = tacNu;
    TTipImpartPrInDebLaBara ImpartPrInDebLaBara = tipNu;
    QString CodMasina;
    QString SufixCod;
    QString DbImage;
    std::optional<bool> LivrarePeFer;

    // Its colour: as the window has it, and on each face
    QString CodCuloareAfisata;
    QString CuloareAfisata;
    QString DenCuloare;
    QString CuloareInt;
    QString CuloareExt;

    int LongestBar() const; ///< in millimetres
};

/// A piece on its way into the cut list.
struct TPendingPiece {
    TPiesaDebitare Piece;
    TProfil& Profil; ///< empty for what is no profile
    TDate_DimDebGen& Date;
    TDimProfilLaAdaugare Size = {}; ///< as it is cut
    TArticleFacts Facts = {};
};

/// Reads the article's row, and adds its allowances to the size. False when that row keeps the
/// piece out of this kind of list.
bool ReadArticle(TCutListRun& run, TPendingPiece& pending);

/// Reads the colour's row: the colour that the bars are stocked in, and whether they are optimised.
void ReadColour(TCutListRun& run, TPendingPiece& pending);
