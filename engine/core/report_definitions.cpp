#include "engine/core/report_definitions.h"

#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"

#include <QLocale>

#include <cmath>

QVariant ValoareAccScript(const TAccCuScript& accessory, const QString& name) {
    const QList<TOVNameValuePair> properties{
        {"Width", accessory.ScriptParamW},      {"Height", accessory.ScriptParamH},
        {"AccName", accessory.Denumire},        {"AccQty", accessory.Cantitate},
        {"AccRemarks", accessory.Obs},          {"AccColor", accessory.Culoare},
        {"AccColorCode", accessory.CodCuloare}, {"DelivOnWnd", accessory.LivrarePeFer}};
    for (const TOVNameValuePair& pair : properties + accessory.ScriptParams)
        if (pair.Name.compare(name, Qt::CaseInsensitive) == 0)
            return pair.Value;
    return QVariant::fromValue(nullptr);
}

QString TDefinitiiRapoarte::DimToText(double millimetres, int decimals) const {
    if (swDesenInSistemImperial)
        return MmInInchText(millimetres);
    if (decimals == 0)
        return QString::number(RotunjesteLaIntreg(millimetres));

    // By way of its 15 digits, so that 1.005 is a half. Adding 0 turns −0 into 0.
    const double scale = std::pow(10.0, std::clamp(decimals, 0, 15));
    const double units = std::round(TextCuPunctInReal(RealInTextCuPunct(millimetres * scale)));
    return QString::number(units / scale + 0.0, 'f', QLocale::FloatingPointShortest)
        .replace('.', QLocale().decimalPoint());
}

int TDefinitiiRapoarte::GasesteValoare(const QString& list, int index) {
    const QString item = list.split(';').value(index);
    return EsteNumarIntreg(item) ? TextInIntegerDef(item, -1) : -1;
}
