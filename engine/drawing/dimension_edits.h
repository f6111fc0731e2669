#pragma once

#include "engine/records/enumerations.h"
#include "foundation/drawing/tools.h"

#include <QPoint>

#include <vector>

/// What a value on a drawing stands for.
enum class TEditKind {
    TotalWidth, ///< of the window
    TotalHeight,
    WidthOchiSel, ///< of its selected opening
    HeightOchiSel,
    CotaBandouSel, ///< of its selected mullion
    CotaManer,     ///< the height of a handle
    Profil,        ///< the bar on a side of the selected opening

    // Of the selected glazing bar
    SprosCota,    ///< from the top or left of the light
    SprosCota2,   ///< from its other edge
    SprosCota1Sp, ///< from the bar before it
    SprosCota2Sp, ///< from the bar after it
    SprosMarg1,   ///< how far its ends stand back
    SprosMarg2
};

/// A value that the user may type over: where its box belongs, and what it edits.
struct TEditCota {
    TEditKind Kind = TEditKind::TotalWidth;
    QPoint Place = {};           ///< the pixel of its middle; of a handle's, the top left corner
    double Value = 0;            ///< millimetres, or the degrees of tcbsUnghi
    int NrOchi = -1;             ///< the opening; of a handle, the root of its sash
    int MaxNumberOfDigits = 0;   ///< decimals
    bool SistemImperial = false; ///< it is shown in inches
    double CotaDiferenta = 0;    ///< the value less the opening's size, or the rebate's height
    double CotaMinima = 0;       ///< the least size of the opening
    double CotaInitiala = 0;     ///< a handle's height before it was rounded
    double YInitial = 0;         ///< and its Y in the window, when its set has placed it
    TCotaBandouSelectat CotaBandouSel = tcbsUnghi;
    int Tag = -1;      ///< the number of a profile's side, or the index of the other glazing bar
    QString Text = {}; ///< a profile's code
};

/// The edits of one drawing, in the order in which they were placed. A host shows a box for each,
/// and reuses its boxes by their index.
class TListaEditCote {
public:
    void ReseteazaPosition() { FItems.clear(); } ///< before each drawing
    void Add(TEditCota edit) { FItems.push_back(std::move(edit)); }
    const std::vector<TEditCota>& Items() const { return FItems; }
    const TEditCota* Find(TEditKind kind) const; ///< the first; null without one

    void SeteazaFont(const TVCLFontEml& font); ///< the boxes show it in bold
    const TVCLFontEml& Font() const { return FFont; }

private:
    std::vector<TEditCota> FItems;
    TVCLFontEml FFont;
};
