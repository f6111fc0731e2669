#pragma once

#include "engine/model/window.h"

// Changes of a window's bars, and of what goes with them.

/// Every copy of a bar in the outer frame of a shaped window becomes this record.
void AplicaTProfilInToataFerestra(TFereastraUsa& window, TProfil profile);

// These two mark nothing and compute nothing again.
void SeteazaCodOtelTocLatura(TFereastraUsa& window, int nrLatura, const TCodDenOtel& steel,
                             const QString& functieDXF, bool swIx);
void SchimbaSuperficialCodProfilPesteTot(TFereastraUsa& window, int idProfil, QString codPr,
                                         QString codOtel, QString functieDXF);

/// The corners of the outer frame's openings get the joints of the catalogue.
void RefaceImbinariColtInTocLaProfileDiferite(TFereastraUsa& window);

// Additional profiles. Both leave the window's flags as they are.
void AdaugaAdausTocInLocDeBuzaToc(TFereastraUsa& window); ///< each frame lip counts as one
void ConvertesteProfileSupOLD(TFereastraUsa& window);     ///< from the lists of older files

// The kind of beads and gaskets, also of the openings that are there
void SetTipSGTocImplicita(TFereastraUsa& window, const QString& value);
void SetTipSGCcvImplicita(TFereastraUsa& window, const QString& value);

/// By its code or else its name; one that the series doesn't have changes nothing.
void SeteazaScurgere(TFereastraUsa& window, const QString& cod, const QString& denumire);

/// Where the settings name a script function that tells a window's type.
void ActualizeazaTipFereastra(TFereastraUsa& window, TStringTreeNode* messages);
