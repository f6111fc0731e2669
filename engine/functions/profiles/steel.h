#pragma once

#include "engine/records/profile.h"
#include "foundation/text/string_list.h"

class TClientDataSet;
class TDataSet;
class TOVEngineBase;

// The steel that reinforces a profile. Its row lists what fits in "Armaturi", an entry on each
// line: "CODE", then perhaps ",IX" and ">DXF(…)"; an empty line for no steel; or the call of a
// script function that answers further entries.

/// How much steel goes into a bar of the current row's profile: none, or whole steps.
double LungimeOtelDupaPasArmatura(const TDataSet& profiles, double length);

/// Takes ",IX" off the end of the code, and answers whether it stood there.
bool ExtrageCodOtelSiIx(QString& code);
/// Whether the entry is the steel that the profile has, lying as it does there.
bool IsSteelOf(const TProfil& profile, const QString& entry);

/// Gives an entry to a profile that has its code already. Without a drawing function of its own it
/// gets the catalogue's for the pair.
void CompleteazaCodOtelSiExtrageFunctieDXFSiIx(const TOVEngineBase& engine, const QString& entry,
                                               TProfil& profile);

/// How a steel would be cut stays: that is the profile's own.
void RemoveSteel(TProfil& profile);

struct TOtelAles {
    QString Cod = {}; ///< without ",IX"
    QString FunctieDXF = {};
    bool swIx = false;
};
/// The steel of the current row's profile: the given one, else its first, unless it can do without.
TOtelAles CodOtelAlesSiFunctieDXF(const TOVEngineBase& engine, const TDataSet& profiles,
                                  const QString& steelCode);

/// The profile that a steel is chosen for.
struct TAlegereOtel {
    TDataSet& Profile;      ///< the series' table, where steels are looked up
    const TDataSet& Profil; ///< standing on the profile
    TCuloareSimplu Culoare;
    QString TipFerUsa;
};

/// Its entries as `CODE>function` lines, with calls replaced by what they answer.
TStringList SelProfil_CompleteazaOtelInLista(const TOVEngineBase& engine,
                                             const TAlegereOtel& profile, bool withoutHidden);

// The table from which a steel is chosen: empty, and with a row for each entry that isn't hidden.
void SelProfil_CreazaTabelOtel(TClientDataSet& steels);
void SelProfil_CompleteazaTabelOtel(const TOVEngineBase& engine, TClientDataSet& steels,
                                    const TAlegereOtel& profile);
