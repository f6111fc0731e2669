#pragma once

#include "engine/drawing/paper/sheet.h"
#include "engine/model/window.h"

// The layers of a window's drawing. Each takes the sheet of the window's outline, and sets the
// tools that it needs.

// Outlines: outlines.cpp
TEdge EdgeAt(const TLatura& side, TTipCotaProfil level);
TContour ContourAt(const TFormaNereg& shape, TTipCotaProfil level = cp0);
TContour ContourOf(const TBounds& box);
TBounds BoxAt(const TOchi& opening, TTipCotaProfil level); ///< with or without a shape
/// The bars around a frame.
void DeseneazaProfilul(const TRama& frame, const TSheet& sheet, const TDrawingOptions& options);
/// The additional profiles of a window or panel.
void DeseneazaProfileSup(const TObjComanda& item, const TSheet& sheet,
                         const TDrawingOptions& options);

// Mullions: mullions.cpp
TContour MullionContour(const TOchi& opening, int index);
TContour MullionContour(const TImpartLat& line);
/// The axis, from one bar's edge to the other's.
TEdge MullionAxis(const TOchi& opening, int index);
void DeseneazaBandouri(TOchi& opening, const TSheet& sheet, const TDrawingOptions& options);
void DrawSeamsOfLeaves(const TOchi& opening, const TSheet& sheet);

// Openings and frames: openings.cpp
bool OpensTowardsViewer(const TOchi& opening, const TSheet& sheet); ///< of one that holds a sash
void UmpleInteriorGeamLaCotaTotal(const TOchi& opening, const TSheet& sheet,
                                  const TDrawingOptions& options);
/// With all that is in it but sashes.
void DeseneazaRama(TRama& frame, const TSheet& sheet, const TDrawingOptions& options);
void DeseneazaNrUmpluturi(const TFereastraUsa& window, const TSheet& sheet);

// How a sash opens: symbols.cpp
/// With `tiltsDownward` the mark for tilting stands on its head, as it does in imperial drawings.
void DrawSymbolInBox(const TSheet& sheet, TModDeschidere mode, const TBounds& box,
                     bool tiltsDownward = false);
/// The lines from a side of a shaped sash, where it turns or tilts about that side.
std::vector<TPointD> SwingPath(TModDeschidere mode, const TLatura& side,
                               const TPuncteOsciloBatant& tips);
void DeseneazaSimbolDeschidere(const TRama& frame, const TSheet& sheet,
                               const TDrawingOptions& options);

// Hardware: hardware.cpp, handles.cpp
bool DeseneazaFeroneria(const TFereastraUsa& window, const TSheet& sheet); ///< whether it drew any
/// Without `paints` it only finds the handles.
void DeseneazaFeroneriaDinSet(const TFereastraUsa& window, const TSheet& sheet, int kind,
                              bool paints);
void DeseneazaDenumireSetFeronerie(const TRama& frame, const TSheet& sheet);
/// A plain handle with its height, for drawings without the set's.
void DeseneazaManer(TRama& sash, const TSheet& sheet, const TDrawingOptions& options);
/// The height of the handle that the set's drawing has placed.
void DeseneazaCotaManerDupaPCotaManerDinDesen(TRama& sash, const TSheet& sheet,
                                              const TDrawingOptions& options);

// Glazing bars: glazing_bars.cpp
enum class TBarMark { None, Selected, FirstPicked, SecondPicked };
void DeseneazaSpros(const TSprosuri& bars, int index, const TSheet& sheet, TBarMark mark,
                    bool inColour = true);
void DeseneazaSprosuri(const TSprosuri& bars, const TSheet& sheet, bool marksSelected,
                       bool inColour);
void DeseneazaCoteSprosSel(const TSprosuri& bars, const TSheet& sheet, TListaEditCote* edits);

// Accessories: accessories.cpp
void RefreshAccessoryDrawings(const TFereastraUsa& window, const TSheet& sheet);
bool HasAccessoriesBehind(const TOchi& opening);
void DeseneazaAccesoriulDinSpateleFerestreiCarePicaDirectPeAcestOchi(
    const TOchi& opening, const TSheet& sheet, const TDrawingOptions& options);
void DrawBuiltInAccessories(const TOchi& opening, const TSheet& sheet,
                            const TDrawingOptions& options);
void DeseneazaAccesoriulDinFataFerestreiCarePicaDirectPeAcestOchi(const TOchi& opening,
                                                                  const TSheet& sheet,
                                                                  const TDrawingOptions& options);
void DrawGrille(const TSheet& sheet, const TDrawingOptions& options, const TBounds& box);
