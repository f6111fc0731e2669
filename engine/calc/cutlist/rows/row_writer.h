#pragma once

#include "engine/calc/cutlist/rows/run.h"

struct TScriptMessages;

/// The one way into the cut list. It completes a piece from the catalogue, and appends a row for
/// all its copies, or one for each, and for each part where it has to be divided. Answers the last
/// row's `CodMasina`; none when the piece is left out.
///
/// The profile learns whether it is excluded from cutting, and the colour that it is stocked in;
/// the details learn whether it is optimised. What is derived from the piece then agrees with it.
std::optional<QString> AdaugaRandDimDebGen(TCutListRun& run, TPiesaDebitare piece, TProfil& profile,
                                           TDate_DimDebGen& details);
/// For what is no profile.
void AdaugaRandDimDebGen(TCutListRun& run, TPiesaDebitare piece, TDate_DimDebGen details);

/// Under the item's node, each behind the name of what the script ran for.
void ReportScriptMessages(const TCutListRun& run, const QString& subject,
                          const TScriptMessages& messages);
