#pragma once

#include "engine/records/profile.h"
#include "engine/vocabulary/caller.h"

#include <optional>

class TDataSet;
class TOVEngineBase;

// Colour records from the catalogue's tables of base colours, foils and claddings. A table stands
// on the wanted row, unless the function locates it.

/// A series may lack a table, which then is closed and has no colours.
bool LocateColour(TDataSet& table, const QString& name);

/// The colour's code for a variant: "CodCuloare" for 0, "CodCuloare2" for 2. A missing column is
/// reported and gives "??"; without a node to report to, it raises.
QString VariantaCodCuloare(int variant, const TDataSet& colours, const TApelant& caller = {});
/// For the variant that the article's row names.
QString VariantaCodCuloare(const TDataSet& article, const TDataSet& colours,
                           const TApelant& caller = {});

// Base colours. A table without price categories gives only name, code and category.
void ExtrageCuloareBazaDinTabel(const TDataSet& colours, int variant, TCuloareBaza& colour,
                                const TApelant& caller = {});
void ExtrageCuloareBazaPrDinTabel(const TDataSet& profiles, const TDataSet& colours,
                                  TCuloareBaza& colour, const TApelant& caller = {});
/// Clears the record when there is no such colour.
bool ExtrageCuloareBazaDinTabelLocate(TDataSet& colours, int variant, QString name,
                                      TCuloareBaza& colour, const TApelant& caller = {});

// Foils and claddings. The record keeps its suffix.
void ExtrageCuloareAplDinTabel(const TDataSet& foils, int variant, TCuloare& colour,
                               const TApelant& caller = {});
/// Empties the record, to black, when there is no such foil.
bool ExtrageCuloareAplDinTabelLocate(TDataSet& foils, int variant, QString name, TCuloare& colour,
                                     const TApelant& caller = {});
void ExtrageCuloarePlcDinTabel(const TDataSet& claddings, int variant, TCuloare& colour,
                               const TApelant& caller = {});
void ExtrageCuloarePlcPrDinTabel(const TDataSet& profiles, const TDataSet& claddings,
                                 TCuloare& colour, const TApelant& caller = {});

/// A foil's price category. One that isn't there is reported behind the prefix.
QString CategoriePret(const TOVEngineBase& engine, TDataSet& foils, const QString& foil,
                      const QString& messagePrefix, TStringTreeNode* errors);

/// The tables that a profile record is filled from. Those of profiles and steel stand on their
/// rows.
struct TTabeleProfil {
    TDataSet& Profile;
    TDataSet* Culori = nullptr;
    TDataSet* CuloriApl = nullptr;
    TDataSet* CuloriPlc = nullptr;
    TDataSet* Otel = nullptr;
};

/// Gives the profile the base colour, and those of the foils that the base colour and the profile
/// both take. False when one isn't in its table; a missing foil is also reported, or raised.
bool ExtrageCuloriPrDinTabel(const TOVEngineBase& engine, const TTabeleProfil& tables,
                             const TCuloareSimplu& wanted, TProfil& profile,
                             const TApelant& caller = {});

/// The base colour that goes with one face of a profile, and a second choice; each with the column
/// that names it.
struct TCuloriBazaFata {
    QString Cul1, Camp1;
    QString Cul2, Camp2;

    bool operator==(const TCuloriBazaFata&) const = default;
};

struct TCuloriBazaBagheta {
    TCuloriBazaFata Int, Ext;
    TCuloriBazaFata Bagheta; ///< the face on which the bead lies
};

/// Where an opening lies, as far as that decides the face of its beads.
enum class TLocBagheta { InToc, InTocCuDescExt, InCcv };

/// The table of base colours stands on the profile's.
TCuloriBazaBagheta DeterminaCulBazaBaghetaIntExt(const TProfil& profile, TLocBagheta place,
                                                 const TDataSet& colours, TDataSet& foils,
                                                 TDataSet& claddings);

/// The colour of the hardware that goes with the face on which the handle is.
QString CuloareFeronerieImplicita(const TCuloareSimplu& colour, TDataSet& foils, TDataSet& colours,
                                  bool opensInward);

/// Goes to the row of a glazing bar in the dearer of two colours, and answers that colour; none
/// when it doesn't exist in the first. Missing rows are reported.
std::optional<TCuloare>
LocateSprosCuCuloareCuPretMaiMare(const TOVEngineBase& engine, TDataSet& bars, const QString& code,
                                  const std::pair<TCuloare, TCuloare>& colours,
                                  TStringTreeNode* errors);
