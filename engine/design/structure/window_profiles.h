#pragma once

#include "engine/model/window.h"

class TStringTreeNode;

// Changes of a window's bars, and of what goes with them.

/// Every copy of a bar in the outer frame of a shaped window becomes this record.
void AplicaTProfilInToataFerestra(TFereastraUsa& window, TProfil profile);

/// Marks nothing and computes nothing again.
void SeteazaCodOtelTocLatura(TFereastraUsa& window, int nrLatura, const TCodDenOtel& steel,
                             const QString& functieDXF, bool swIx);

/// The corners of the outer frame's openings get the joints of the catalogue.
void RefaceImbinariColtInTocLaProfileDiferite(TFereastraUsa& window);

// Cladding, of a window or a panel. In a panel only what has the panel's series gets another one.
void SchimbaCuloarePlacare(TObjComanda& item, const TCuloare& cladding);
/// The remark of the item, if it has that cladding, and of all bars that have it.
void Set_CuloarePlcObs(TObjComanda& item, const QString& obs, const QString& culDeVerificat);

// The kind of beads and gaskets, also of the openings that are there
void SetTipSGTocImplicita(TFereastraUsa& window, const QString& value);
void SetTipSGCcvImplicita(TFereastraUsa& window, const QString& value);

/// By its code or else its name; one that the series doesn't have changes nothing.
void SeteazaScurgere(TFereastraUsa& window, const QString& cod, const QString& denumire);

/// Where the settings name a script function that tells a window's type.
void ActualizeazaTipFereastra(TFereastraUsa& window, TStringTreeNode* messages);
