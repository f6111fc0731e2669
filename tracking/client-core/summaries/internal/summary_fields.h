#pragma once

#include "platform/data/field_defs.h"
#include "tracking/client-core/configuration/workstation.h"
#include "tracking/client-core/summaries/internal/summary_tables.h"

/// What a column of the summaries counts, over the elements of its line.
enum class TTipContor {
    Fara, ///< nothing: users fill it in
    NumarCititePerTotal,
    NumarTotal,
    OreCititePerTotal, ///< of labour
    OreTotal,
    NumarCompletatePerTotal, ///< windows of which all parts were read
};

/// A column that the installation has added.
struct TCampCentralizator {
    QString Nume;
    TFieldKind Fel = TFieldKind::Unknown;
    int Lungime = 0;          ///< 0: no limit
    bool AreUrmarire = false; ///< there are Nume_date and Nume_user for whoever changes it

    TTipContor Contor = TTipContor::Fara;
    TTipCitiri Sursa = TTipCitiri::Ferestre; ///< the elements that are counted
    int Post = 0;                            ///< the workstation that is meant; 0: none
    QString Filtru;                          ///< condition on the elements, as it was typed
    bool EsteFiltrulCorect = true;           ///< otherwise nothing can be counted
};

/// Those that the lines really have.
std::vector<TCampCentralizator> CampuriCentralizator(TOVConnection& connection,
                                                     const TTabeleCentralizator& tables);

/// Years that have tables of elements, newest first.
QList<int> AniUrmariti(TOVConnection& connection);
