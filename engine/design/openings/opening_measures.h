#pragma once

#include "engine/model/opening.h"

// Sizes of an opening, with or without a shape. They are millimetres, MP square metres, ML metres.

// Of the bounding box at a level. For a rectangle cpFalt is the rebate of its sash.
double WidthCota(const TOchi& opening, TTipCotaProfil level);
double HeightCota(const TOchi& opening, TTipCotaProfil level);
TPointD TopLeft(const TOchi& opening);

double InternalWidth(const TOchi& opening);
double InternalHeight(const TOchi& opening);
double FaltWidth(const TOchi& opening); ///< at the lip of its sash, or else at its own rebate
double FaltHeight(const TOchi& opening);
double Lumina_Width(const TOchi& opening); ///< of its light, or that of its sash
double Lumina_Height(const TOchi& opening);

// Of a side's bar at a level, along its arch
double LengthProfil(const TOchi& opening, TPozitieProfilSDSJ side, TTipCotaProfil level);
double FaltLength(const TOchi& opening, TPozitieProfilSDSJ side); ///< the chord at the rebate

// The glass

/// Width and height of the pane as it is ordered.
TPointD DeterminaDimensiuniCotaGeam(const TOchi& opening);
double GlassWidth(const TOchi& opening); ///< without what FDifC_Geam and accessories take off
double GlassHeight(const TOchi& opening);
double GlassLeft(const TOchi& opening);
double GlassTop(const TOchi& opening);
bool FormaGeamEsteDreptunghi(const TOchi& opening);
bool FormaGeamEsteCuBolta(const TOchi& opening);
bool EOchiCuLuminaPeste0mm(const TOchi& opening);          ///< its profiles leave some light
std::vector<TPointD> CornersOfLight(const TOchi& opening); ///< a rectangle's from its top left

double SuprafataMP(const TOchi& opening);
// These are 0 for an opening that is divided or holds a sash.
double SuprafataMP_Geam(const TOchi& opening);
double SuprafataMP_GeamVizibil(const TOchi& opening);
double PerimetruML_GeamVizibil(const TOchi& opening);

// Its middle, that of its glass, and that of its light
TPointD CentruDeGreutate(const TOchi& opening);
TPointD CentruDeGreutateGeam(const TOchi& opening);
TPointD CentruDeGreutateLumina(const TOchi& opening);

// Where it lies from another one, within 1 mm

bool CompletInDrFataDe(const TOchi& opening, const TOchi& other);  ///< wholly to its right
bool CompletInJosFataDe(const TOchi& opening, const TOchi& other); ///< wholly below it
/// −1 when its middle lies further right or down, 0 when level with the other's, else 1.
int MaiInDrFataDe(const TOchi& opening, const TOchi& other);
int MaiInJosFataDe(const TOchi& opening, const TOchi& other);
bool DifCentruMaiMarePeX(const TOchi& opening, const TOchi& other); ///< more beside than above

// The rebate, in whole millimetres, as hardware is chosen by it

/// The length of each side.
struct TDimFalt {
    int Sus = 0;
    int Jos = 0;
    int St = 0;
    int Dr = 0;

    int Of(TPozitieProfilSDSJ side) const; ///< 0 for ppNu
    bool operator==(const TDimFalt&) const = default;
};

/// Of a sash, and of the two leaves of its pair.
struct TDimFaltPereche {
    TDimFalt Propriu;
    TDimFalt Activ;
    TDimFalt Inactiv; ///< 0 without one; −1 where a shaped sash has no hinge side
};
TDimFaltPereche CalculeazaDimFalt(const TOchi& opening);

/// Width (FFB) and height (FFH), and those of the inactive leaf.
struct TLimiteFalt {
    int FFB = 0;
    int FFH = 0;
    int FFB_Inactiv = 0;
    int FFH_Inactiv = 0;
};
TLimiteFalt CalculeazaDimFaltMax(const TOchi& opening); ///< of the bounding box
/// Of the shortest level and upright side; the largest int where there is none.
TLimiteFalt CalculeazaDimFaltMin(const TOchi& opening);
