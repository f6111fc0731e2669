#pragma once

#include "engine/core/seams/rules.h"
#include "engine/model/fwd.h"

#include <QSize>

// An accessory as its script draws it, or else its picture in the catalogue, in whatever format
// that has. Empty when it has neither. A script's error is shown to the user.

QByteArray CreazaImagineAccesoriuEMF(TAccesorii& accessories, int index, const QSize& size);
QByteArray CreazaImagineAccesoriuPNG(TAccesorii& accessories, int index, const QSize& size);

// On a canvas, by a script; `kind` is Desen or DesenVExt.

/// As large as its last drawing was, at so many pixels to the millimetre, from the area's corner.
void CreazaImagineAccesoriuCanvas(TAccesorii& accessories, int index, TTipScriptAcc kind,
                                  TAccessoryCanvas place, double zoom);
/// Fitted into the area, by the catalogue's script or by the one that is given.
void CreazaImagineAccesoriuCanvas(TAccesorii& accessories, int index, TTipScriptAcc kind,
                                  const TAccessoryCanvas& place);
void CreazaImagineAccesoriuCanvas(TAccesorii& accessories, int index,
                                  const TAccessoryScript& script, const TAccessoryCanvas& place);
