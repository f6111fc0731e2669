#pragma once

#include "engine/model/shape.h"

// These move the outline alone; the corners at the levels are stale afterwards.

void Deplaseaza(TFormaNereg& shape, const TPointD& offset);
void Repozitioneaza(TFormaNereg& shape); ///< its bounding box starts at (0, 0)
/// Then it is repositioned. No arch stays higher than a half circle.
void Scaleaza(TFormaNereg& shape, double zoomX, double zoomY);
/// Moves every side inwards, the top one by `cotaSupSus` more.
void ScaleazaLaturileCuCota(TFormaNereg& shape, double cota, double cotaSupSus);

/// Cuts a side in two bars at a distance along it, in the middle for 0. Answers the second one.
TLatura* ImparteInDoua(TLatura& side, double lungLatura = 0);
/// Lets the neighbours of a side meet in its place. Answers false if they never do.
bool ExcludeLatura(TLatura& side);

// Moves the corner where the selected side starts, repositions the shape and computes its corners.
void SetXPunctLaturaSelectata(TFormaNereg& shape, double x);
void SetYPunctLaturaSelectata(TFormaNereg& shape, double y);

// Bare copies: without profiles, divisions or parents, and all levels on the outline.

std::unique_ptr<TFormaNereg> CopieForma(const TFormaNereg& shape, bool oglindireStDr = false);
std::unique_ptr<TFormaNereg> FormaRotita(const TFormaNereg& shape, double unghi,
                                         bool oglindireStDr = false);

// Its bars

void SchimbaProfile(TFormaNereg& shape, const TProfil& profilToc);
void SchimbaProfile(TFormaNereg& shape, const TProfil& profilToc, const TProfil& profilPrag);
/// One for each side; the last serves all further ones.
void SchimbaProfile(TFormaNereg& shape, const std::vector<TProfil>& profiles);
void SchimbaCuloarePlacare(TFormaNereg& shape, const TCuloare& cladding);
void Set_CuloarePlcObs(TFormaNereg& shape, const QString& obs, const QString& culDeVerificat);

/// From the hinge side of a sash: its handle side, and the tips of its opening symbols.
void CalculeazaPuncteOsciloBatant(TFormaNereg& shape);
