#pragma once

#include "engine/model/fwd.h"

#include <QFlags>
#include <QStringList>

#include <vector>

class TDataSet;

// Rows of consumption and cut lists name what they belong to by "Pozitie", the position in the
// order, and by two labels within it, "SubPozitie" and "SubPozitie2":
//
//     F000, F002     a window that stands alone; the second one of a panel
//     F002T001       its first glass, and F002T001S the glazing bars of that
//     F002S…         its additional profiles
//     F002R01…       its frame with index 1, in "SubPozitie2"
//     P, L…, S…      a panel itself, its coupling profiles, its additional profiles
//     A007, F000A007 accessory 7 of the order or a panel; of a window

struct TPozitieSubPozitie {
    int Pozitie = 0;
    QString SubPozitie; ///< what its labels begin with; empty for a panel

    bool operator==(const TPozitieSubPozitie&) const = default;
};
TPozitieSubPozitie Pozitie_SubPozitie_Obj(const TObjComanda& item);
TPozitieSubPozitie Pozitie_SubPozitie_Acc(const TAccesorii& accessories);

enum class TRowsOfItem {
    Own = 1,
    Glass = 2,
    GlazingBars = 4,
    Additions = 8,
    Panel = 16,
};
Q_DECLARE_FLAGS(TRowsOfItemSet, TRowsOfItem)
Q_DECLARE_OPERATORS_FOR_FLAGS(TRowsOfItemSet)

// Filter texts for such tables
QString FiltruSubPozitiiFereastra(const TObjComanda& item, TRowsOfItemSet rows);
QString FiltruSubPozitiiPanou(const TObjComanda& item);
QString FiltruSubPozitiiPanouFaraT(const TPanou& panel); ///< without the glass
QString FiltruRama(const TRama& frame);
QString FiltruAccesoriu(const TAccesorii& accessories, int index); ///< all for a negative one
QString FiltruCategorii(TDataSet& categories); ///< any of that table's; empty without one

// Conditions for the design database that select these orders; empty for none.
QString ListaCodUnicIN(const std::vector<TComandaCFU*>& orders);
/// The identifiers are parameters, numbered from `firstParameter` on.
struct TConditieCuParametri {
    QString Conditie;
    QStringList Parametri;
};
TConditieCuParametri ListaIDUnicOfertaIN(const std::vector<TComandaCFU*>& orders,
                                         int firstParameter = 1);
