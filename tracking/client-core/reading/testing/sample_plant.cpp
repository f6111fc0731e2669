#include "tracking/client-core/reading/testing/sample_plant.h"

TSamplePlant::TSamplePlant(TDialect dialect) : Plant(dialect) {
    OVConn.Connect();
}

void TSamplePlant::Find(const QString& code) {
    if (!Found.CautaCodBare(code) || !Found.CautaFerestreAccesoriiSauTermopane())
        throw Exception("The sample plant has no element " + code);
}

void TSamplePlant::SetElement(const QString& column, const QVariant& value) {
    const TRowKey element = Found.FerAccTerm();
    const QString place = ':' + QString::number(element.Values.size() + 1);
    OVConn.ucDL().Execute("UPDATE " + element.Table + " SET " + column + '=' + place + " WHERE " +
                              element.Condition,
                          element.Values + QVariantList{value});
    Found.uqFerAccTerm().Refresh();
}
