#pragma once

#include "engine/functions/colours.h"
#include "foundation/text/string_list.h"

// What the current row of a profile table says.

/// What a profile is wanted as.
struct TProfilCerut {
    QString Serie;
    TCuloareSimplu Culoare = {};
    QString CuloarePlc = {};
    QString CuloarePlcObs = {};
    TPozitieProfilSDSJ Pozitie = ppNu; ///< a bottom profile may have an air gap of its own
};

/// Fills a profile record. It keeps its identifiers and joints, a total width that the row allows,
/// and what comes from a table that isn't given.
void ExtrageProfilDinTabel(const TOVEngineBase& engine, TProfil& profile,
                           const TTabeleProfil& tables, const TProfilCerut& wanted,
                           const TApelant& caller = {});

/// The same for a drip bar, which takes the outer colour that goes with the wanted one: that of the
/// frame or sash that carries it, whose colour category is given too.
void ExtrageProfilLacrimarDinTabel(const TOVEngineBase& engine, TProfil& profile,
                                   const TTabeleProfil& tables, const TProfilCerut& wanted,
                                   const QString& carrierCategory);

/// Takes the joint out of the corner between the first one's right end and the second one's left
/// end. What is drawn there stays.
void ReseteazaImbinareColtP1P2(TProfil& first, TProfil& second);

/// The total widths that the profile can have, one on each line, written with a point.
QString ListaCotaTotal(const TDataSet& profiles);
/// The old width when the row lists it, else the row's own.
double C_TotalDinListaCotaTotal(double oldWidth, const TDataSet& profiles);

/// Whether it is hidden: for all, for this type of item, or in this installation's offer zones.
bool ProfileExVizualizare(const TOVEngineBase& engine, const TDataSet& profiles,
                          const QString& itemType);

// Adds the allowance for cutting, so much for each metre and so much for the piece, or half of it.
void AdaugaDeviatiiDebitare(double& length, const TDataSet& profiles, bool half);
void AdaugaDeviatiiDebitare(double& length, double mmPerMetre, double fixed, bool half);
