/*
 * Keeps a delivery distance typed by hand in step with its texts, and reads single values out of
 * an order's data.
 */
#include "engine/records/order_data.h"

#include "foundation/text/conversions.h"

void TDistLiv::SeteazaValuareManual(int km) {
    Km = km;
    distance_value = QString::number(km);
    distance_text = distance_value + " km";
    IntrodusManual = true;
}

QString TDateOferta::ValoareCampSup(const QString& name) const {
    // Of several fields with one name, the first wins.
    for (const TOVNameValuePairStr& field : CampSup)
        if (field.Name.compare(name, Qt::CaseInsensitive) == 0)
            return field.Value;
    return {};
}

int TDateCreare::MajorVersion() const {
    return TextInIntegerDef(VersiuneOV.section('.', 0, 0));
}
