#pragma once

#include "engine/hardware/article_drawing.h"
#include "engine/records/enumerations.h"
#include "engine/records/handle.h"
#include "foundation/geometry/circles.h"

#include <array>
#include <vector>

class TClientDataSet;

// Where the articles of a hardware set lie along the rebate of their sash, how long each may be,
// and where its locking points are. Millimetres in the window, Y downward.

/// A side of a sash at the rebate; it runs clockwise round the sash.
struct TRebateSide {
    TPointD Start = {};
    TPointD End = {};
    double Length = 0; ///< along the arch, if it has one
    TCerc Arch = {};   ///< all zero for a straight side
    int DirBolta = 1;  ///< -1 when the arch bulges into the sash
};

/// All that the layout must know of a sash.
struct TRebate {
    TRebateSide Sus, Jos, St, Dr;
    int LatFalt = 0;
    int InaltFalt = 0;
    double WindowWidth = 0;
    TModDeschidere ModDeschidere = mdFIX;
    TPozitieProfilSDSJ HandleSide = ppNu;
    TDetaliiCremon Cremon;
    bool Activ = true;             ///< the inactive leaf of a pair takes the rows marked for it
    bool DesenFeronerieV8 = false; ///< an old set, whose rows have no order of positioning

    /// A rectangle; the other values are still to be set.
    static TRebate Between(const TPointD& topLeft, const TPointD& bottomRight);
    const TRebateSide& Side(TPozitieProfilSDSJ position) const;
};

/// A locking point.
struct TBlocator {
    QString Cod;
    TPointD P = {}; ///< zero when it is switched off
    TArticleEnd End = {};
    TFlipTypes Flip = {};
    TPozitieProfilSDSJ PozLatura = ppNu;
};
using TArrayOfTBlocator = std::vector<TBlocator>;

/// A row of the set in its place.
struct TLaidArticle {
    TParamDesenArtFeronerieDinSet Drawing;
    TPozitieProfilSDSJ Side = ppNu;
    TArrayOfTBlocator BlocList;
    int NrCrt = 0;
    QString IntExt;                    ///< from which face it is seen
    std::array<bool, 4> TipDesen = {}; ///< the kinds of drawing that show it
};

struct THardwareLayout {
    std::vector<TLaidArticle> Articles; ///< in the order of drawing
    TPointD PCotaManerDinDesen;         ///< where the handle's dimension stands; zero without one
};

/// Numbers the set's rows, places those of this leaf, and writes their lengths and positions into
/// them: the cut list and the consumption read them there.
THardwareLayout LayOutHardwareSet(TClientDataSet& set, const TRebate& rebate);
