#include "engine/vocabulary/units.h"

#include <QStringList>

namespace {

bool IsProfileByTheMetre(const QString& unit, TTipSursaAccesoriu source) {
    return source == tsaProfile && unit.compare("ml", Qt::CaseInsensitive) == 0;
}

} // namespace

bool RO_UM_EsteBucata(const QString& unit) {
    static const QStringList units{"buc", "per", "set", "ex", "tabel", "functii", "script"};
    return units.contains(unit, Qt::CaseInsensitive);
}

bool RO_UM_EsteDimensiune(const QString& unit) {
    static const QStringList units{"ml", "mm", "mp", "mc", "km", "kg", "g", "min"};
    return units.contains(unit, Qt::CaseInsensitive);
}

bool IsPieceUnit(const QString& unit) {
    return unit == u"buc" || unit == u"per" || unit == u"set";
}

bool RO_UM_CantCaBucata(const QString& unit, TTipSursaAccesoriu source) {
    return IsProfileByTheMetre(unit, source) || RO_UM_EsteBucata(unit);
}

bool RO_UM_CantCaDimensiune(const QString& unit, TTipSursaAccesoriu source) {
    return !IsProfileByTheMetre(unit, source) && RO_UM_EsteDimensiune(unit);
}
