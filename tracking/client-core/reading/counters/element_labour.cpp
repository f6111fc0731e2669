#include "tracking/client-core/reading/counters/element_labour.h"

TElementTable TableOf(TTipCitiri kind) {
    using TNames = TOVTarkonTableNames;
    switch (kind) {
    case TTipCitiri::Rame:
        return {&TNames::Rame, "NrRama", 0};
    case TTipCitiri::Profile:
        return {&TNames::ProfileUnice, "IDUnicProfil", -1}; // none is the first
    case TTipCitiri::Termopane:
        return {&TNames::Termopane, "NrTermopan", 1};
    case TTipCitiri::Accesorii:
        return {&TNames::Accesorii};
    default:
        return {&TNames::Ferestre};
    }
}

QString LabourJoin(const QString& table, const TElementTable& element) {
    QString join = " JOIN " + table +
                   " c ON c.IDUnicOferta=f.IDUnicOferta"
                   " AND c.PrimulCodUnicElement<=f.CodUnicElement"
                   " AND c.PrimulCodUnicElement+c.NrBucTotalElement>f.CodUnicElement";
    if (element.PartNumber)
        join += QString(" AND (c.%1=f.%1 OR (c.%1 IS NULL AND f.%1=%2))")
                    .arg(element.PartNumber)
                    .arg(element.FirstPart);
    return join;
}
