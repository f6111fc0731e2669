#pragma once

#include "engine/model/fwd.h"
#include "engine/records/enumerations.h"

class TDataSet;
class TStringTreeNode;

// A group of the catalogue's default hardware prescribes a brand and a set for each kind of sash.

/// What the columns for the sash of this opening begin with.
QString DeterminaCampDinSetariFeronerieImplicita(const QString& openingCode, const QString& kind,
                                                 const TOchi& opening, bool active,
                                                 const TDataSet& defaults);

struct TMarcaSiSet {
    QString Marca;
    QString Set;

    bool EsteComplet() const { return !Marca.isEmpty() && !Set.isEmpty(); }
};
TMarcaSiSet DeterminaSetGrupaFeronerie(const TRama& sash, const QString& group);

/// Also when the group prescribes nothing for it.
bool CerceveaPeGrupaFero(const QString& group, const TRama& sash);
bool ToateCerceveleleSuntPeGrupaFero(const TFereastraUsa& window); ///< on the window's own

/// Gives all sashes what the group prescribes, and reports those for which it has nothing. Answers
/// the window that stands in this one's place afterwards.
TFereastraUsa& SchimbaGrupaFeronerie(TFereastraUsa& window, QString group,
                                     TStringTreeNode* messages);

/// Outward as soon as one sash opens so.
TDeschidereIntExt DeterminaDescIntExt(const TFereastraUsa& window);

// What offers say of the hardware: each text once, translated and joined by ", ".

// Of the active sashes that open
QString MarcaFeronerieFereastra(const TFereastraUsa& window);
QString MarcaPlusCuloareFeronerieFereastra(const TFereastraUsa& window);
QString MarcaPlusCuloareFeroneriePanou(const TPanou& panel);

// Of all sashes: their sets, and what the series' list of sets says about those
QString DenFeronerieFereastra(const TFereastraUsa& window);
QString DenFeroneriePanou(const TPanou& panel);
QString DescriereFeronerieFereastra(const TFereastraUsa& window, TDataSet& sets);
QString DescriereFeroneriePanou(const TPanou& panel, TDataSet& sets);
