#pragma once

#include "engine/model/fwd.h"
#include "foundation/records/colours.h"

class TDataSet;
struct TProfil;

// What an order takes along from the catalogue, so that it can be drawn without one. What the
// catalogue lacks is passed over in silence.

// Pictures. Both answer whether one was added.
bool AdaugaImagineTermopan(TComandaCFU& order, const QString& denumire);
/// A texture; `siVertical` adds it turned by a right angle too.
bool AdaugaImagineDbImage(TComandaCFU& order, const QString& dbImage, bool siVertical);
void AdaugaImaginiTermopane(TComandaCFU& order, const TFereastraUsa& window); ///< of all its glass
void RenameGlassPicture(TComandaCFU& order, const QString& oldName, const QString& newName);
void StergeImaginiTermopaneInexistente(TComandaCFU& order); ///< those that no opening has

/// What a profile is painted with: its texture, or its colour where it has none.
struct TAspectProfil {
    TColor RGB = clAlb;
    QString DbImage;

    bool operator==(const TAspectProfil&) const = default;
};
TAspectProfil CuloareProfil(const TComandaCFU& order, const TProfil& profile); ///< as it is seen

// The drawings of keeps

/// A code on each line; `articles` are the catalogue's hardware articles.
void AdaugaBlocatoriLaDetaliiBlocatori(TComandaCFU& order, const QString& blocatori,
                                       TDataSet& articles);
void AdaugaBlocatoriObjLaDetaliiBlocatori(TComandaCFU& order, const TObjComanda& item);
