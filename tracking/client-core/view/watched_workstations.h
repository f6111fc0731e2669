#pragma once

#include "platform/data/query.h"
#include "tracking/client-core/configuration/workstation.h"

#include <QColor>

#include <deque>

class TOVConnection;

/// A workstation as lists, drawings and statistics show it.
struct TPostWatch {
    int Cod = 0; ///< 1 to 20; 0: there is no such workstation
    QString Denumire;
    QColor Culoare;
    TTipCitiri TipCitiri = TTipCitiri::Fara;

    // Labour
    TStringList CoduriManopere; ///< articles of the element's consumption that are done here
    double MinuteManopera = 0;  ///< of a piece, where there are no articles
    QString FiltruCitiri;       ///< condition on the reads that are counted
};

/// The plant's workstations by their numbers, each with a query for its statistics.
class TPosturiWatch {
public:
    explicit TPosturiWatch(TOVConnection& connection);

    void RefaceListaPosturi(); ///< reads them again, and clears the queries
    int Posturi_High() const { return int(FPosturi.size()) - 1; } ///< the last index
    const TPostWatch& GetPost(int index) const;
    const TPostWatch& PostNr(int number) const; ///< an empty one when there is none

    TQuery& GetUqTemp(int index);
    void Reset_uqTemp(); ///< closes the queries and forgets their statements

private:
    TOVConnection& FConnection;
    std::vector<TPostWatch> FPosturi;
    std::deque<TQuery> FTemp;
};
