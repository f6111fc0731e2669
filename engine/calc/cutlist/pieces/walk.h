#pragma once

#include "engine/calc/cutlist/rows/row_writer.h"
#include "engine/design/joints/side_cutting.h"
#include "engine/rules/links/bar_places.h"

// The steps of the walk over an order. Each writes its pieces through the row writer. Where one
// takes `details`, they are those that the pieces of the current item share.

// ---- Items (items.cpp, windows.cpp)

/// All of the order that stands among the parts.
void AdaugaComanda(TCutListRun& run, TComandaCFU& order, const TElementeComenzi& parts);
/// Makes a window or a panel the item that pieces are listed under. Those of a panel lie with its
/// first window.
void DescribeItem(TCutListRun& run, TObjComanda& item);
QString NameInMessages(const TObjComanda& item);
/// Tells the link rules whether an item is installed. Its series is open.
void TellInstallation(const TCutListRun& run, const TObjComanda& item);
void AdaugaFereastra(TCutListRun& run, TFereastraUsa& window);
/// That of a panel's first window.
TFereastraUsa* WindowOrFirstOf(TFereastraUsa* window, const TPanou* panel);
inline constexpr int DrawerOfEmptyPanel = 10000;

// ---- The bars of a window (sides.cpp, frames.cpp, mullions.cpp, beads.cpp)

/// From the top clockwise, without those that are bent with an arch, or left out as arches.
std::vector<TLatura*> SidesToCut(const TCutListRun& run, const TFormaNereg& shape);
/// "Sus", "St" … as the viewer sees it, or "L3" in a shape that has no such four sides.
QString SideName(const TCutListRun& run, const TLatura& side);
bool IsSeenFromOutside(const TObjComanda& item);
/// What labels tell of the bar in hand, whichever frame it belongs to.
void DescribeBar(const TCutListRun& run, TDate_DimDebGen& details);

void AdaugaToc(TCutListRun& run, TDate_DimDebGen& details);
void AdaugaBandouri(TCutListRun& run, TDate_DimDebGen& details);
/// With its drip profile and its rods.
void AdaugaCercevea(TCutListRun& run, TRama& sash, TDate_DimDebGen& details);
void AdaugaBaghete(TCutListRun& run); ///< of all glass

// ---- What goes with them (additions.cpp, derived.cpp, glazing_bars.cpp, hardware.cpp)

/// Bar `index` of a side's additional profiles. False when it gives no row.
bool AdaugaProfileAdausToc(TCutListRun& run, TProfileSupLatura& list, int index,
                           TDate_DimDebGen details);

/// A bar whose link list may ask for further profiles.
struct TBaseBar {
    const TProfil& Profil;
    int IDUnicProfilLiber; ///< the first free identifier for those profiles; 0 for none
    const TDimensiuni_DimDebGen& Dim;
    const TArrayOfTCodOtelDXF& Otel;
    const TDate_DimDebGen& Date;
    TSertarePiesa Sertare;
    TProfileLinks Place; ///< with the profile whose list it is: the bar's, or that of a bead on it
};
struct TDerivedRows {
    bool AreRanduri = false;
    QString CodDinFunctii = {}; ///< under which the bar is cut, if not under its own
    int IDUnicProfilLiber = 0;  ///< the next free one
};
/// Writes those profiles, and theirs in turn.
TDerivedRows AdaugaProfileDinFunctii(TCutListRun& run, const TBaseBar& base);
/// Writes the profile in hand, and then those of its list. `own` is its record in the model.
/// Answers its machine code.
QString AdaugaProfilCuDerivate(TCutListRun& run, const TPiesaDebitare& piece, TProfil& own,
                               TDate_DimDebGen& details, TProfileLinks place);

/// A piece that the link list of an installation, a filling or a glazing bar asks for.
struct TSimpleDerivation {
    QString TipProfil;
    int Cantitate = 0;
    TDimensiuni_DimDebGen Parent = {}, Base = {};
    const TOchi* Ochi = nullptr;
    const TPanou* Panou = nullptr;
};
/// Answers its size.
TDimensiuni_DimDebGen AdaugaProfilDerivat(TCutListRun& run, const TProfilLung& derived,
                                          const TSimpleDerivation& from);
TSertarePiesa DrawersOfLoosePiece(const TDateGenerale_DimDebGen& DG); ///< that belongs to no frame
void AdaugaMontaj(TCutListRun& run, TObjComanda& item);
void AdaugaUmpluturaOchi(TCutListRun& run, TOchi& opening);
void AdaugaSprosuriOchi(TCutListRun& run, TOchi& opening, TDate_DimDebGen details);

/// What a sash's hardware has by the metre, with the lengths of its layout.
void AdaugaPieseFeronerieDinDesen(TCutListRun& run, const TRama& sash);
/// The articles of an opening's set that are cut to size. Those that don't suit its bars are
/// reported.
void AdaugaPieseSetFeronerie(TCutListRun& run, TOchi& opening);

// ---- Accessories (accessories.cpp)

void AdaugaAccesorii(TCutListRun& run, TAccesorii& accessories);
