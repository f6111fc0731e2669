#pragma once

#include "engine/design/hardware-sets/table_walks.h"
#include "engine/records/handle.h"

class TBazaDateCDS;

/// A row of a catalogue's hardware set: an article that may belong to it, or the sizes that it is
/// made for. X is the rebate's width, Y its height.
struct TCatalogueSetRow {
    TBookmark Bookmark;
    QString Cod;
    QString Latura;
    QString Functii; ///< its conditions
    QString Culoare;
    int MinX = 0, MaxX = 0, MinY = 0, MaxY = 0;
    double GreutateMax = 0; ///< kg of glass; 0 when it doesn't matter
    bool CanatInactiv = false;
};

/// One set of the catalogue and the articles that it names, under cursors that rules and scripts
/// don't move.
class TCatalogueSet {
public:
    /// Of the series that is current in `series`.
    TCatalogueSet(TBazaDateCDS& series, TBazaDateCDS& consumption, const TFeronerie& key);

    QString StDr; ///< the hand that the opening code names, "S" or "D"; else empty
    std::vector<TCatalogueSetRow> Ranges;
    /// Espagnolettes and locks, then the mechanisms of inactive leaves, then the rest; each of them
    /// from the lightest class on.
    std::vector<TCatalogueSetRow> Articles;

    const TDataSet& Row(const TCatalogueSetRow& row); ///< the set's table, standing on it
    const TDataSet* Article(const QString& code); ///< the articles' table; null for an unknown one

private:
    void NumeroteazaArticoleSet();

    TOwnCursor FRows;
    TOwnCursor FArticles;
};

/// A text of the set's row, else that of its article.
QString OwnOrArticles(const TDataSet& row, const TDataSet& article, const QString& column);
