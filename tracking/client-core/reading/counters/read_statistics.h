#pragma once

#include "platform/data/query.h"
#include "tracking/client-core/configuration/workstation.h"

class TOVConnection;

/// What of the reads is added up: their number, or the hours or the price of their labour.
enum class TTipTotalCitiri { Numar, Ore, Pret };

/// How reads are credited.
struct TContorizare {
    TTipTotalCitiri TipTotal = TTipTotalCitiri::Numar;
    bool VerificaSiPostSecundar = false; ///< also to the second user
    QString Statie; ///< only what was read at this station, whoever did it; empty: everywhere
};

/// The reads of a workstation that are counted.
struct TCitiriFilter {
    TTipCitiri TipElement = TTipCitiri::Ferestre;
    int AnTabel = 0; ///< year of the elements' tables
    int NrPost = 0;
    TStringList CoduriManopere; ///< articles of labour; without any, only numbers can be counted
    QString Utilizator;         ///< empty: everybody
    QString TaraLivrare;        ///< beginning of the delivery's country, for windows
    QString FiltruCitiri;       ///< condition on the elements, as an administrator typed it
    QDateTime Inceput;          ///< invalid: from the first one on
    QDateTime Sfarsit;          ///< the first moment that doesn't count
    bool Detaliat = false;      ///< a row for each article of labour
};

/// Adds the reads to the statement, behind UNION ALL when it has one already; nothing when the year
/// has no such table. The rows are by user: NrCitiri, TotalOre or TotalPret, then PostX, the user,
/// and NrUtiliz, how many users share it; when detailed, of labour also Cod_Mag and Denumire.
/// Raises EDatabaseError for a condition that can't be understood.
void AdaugaLaSQLCitiri(TOVConnection& connection, TQuery& query, const TCitiriFilter& filter,
                       const TContorizare& mode);
