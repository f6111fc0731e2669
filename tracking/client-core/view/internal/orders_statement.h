#pragma once

#include "tracking/client-core/view/internal/element_kinds.h"

class TOVConnection;

/// Which orders are listed, and with which columns.
struct TAlegereOferte {
    QList<int> Ani;             ///< years of the offers' tables, newest first
    QStringList PrimeleCampuri; ///< columns before those of progress
    QStringList AlteCampuri;    ///< and behind
    std::array<QList<int>, FeluriElemente.size()> PosturiFinal; ///< workstations, by kind
    TCondition Conditie;                                        ///< on the offers "O"
    TCondition FiltruTastat; ///< on them, or on what is counted of them
    int NrMaxim = 0;         ///< the newest ones; 0: all

    // On what is in production
    bool DoarInProductie = false;
    int PostNefinalizat = 0; ///< with windows that this workstation hasn't read; 0: any
    int CicluProd = 0;       ///< 0: any
    QDate DataProductie;     ///< when elements were launched; invalid: whenever
};

/// Makes the query's statement. Where a year has no tables its orders are left out.
void SeteazaSQLOferte(TQuery& query, TOVConnection& connection, const TAlegereOferte& choice);
