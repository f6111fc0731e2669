/*
 * Unpacks the tables that the piece's row holds as blobs into client datasets. Both datasets are
 * filled through Load, which closes the old table first, so that the previous piece's rows can't
 * stay in view when nothing can be loaded.
 */
#include "tracking/client-core/reading/element/shown_tables.h"

#include "tracking/client-core/connection/connection.h"
#include "tracking/schema/tables.h"

QString TTabeleAfisate::NrTabel() const {
    const int number = FPost.NrTab.value(FIndexTabel);
    return number > 0 ? QString::number(number) : QString();
}

void TTabeleAfisate::SetIndexTabel(int index) {
    FIndexTabel = index;
    // An index outside the list, such as -1, gives number 0, which Load takes for no table.
    Load(FTabel, FPost.NrTab.value(index));
}

TClientDataSet& TTabeleAfisate::dsTabel3Acc() {
    constexpr int accessories = 3;
    Load(FTabel3Acc, FPost.NrTab.contains(accessories) ? accessories : 0);
    return FTabel3Acc;
}

void TTabeleAfisate::Load(TClientDataSet& table, int number) {
    const QString order = table.IndexFieldNames();
    table.Close();
    table.SetIndexFieldNames({});
    if (number < 1 || number > NrMaximTabele)
        return;
    const QByteArray packet =
        ReadBlob(FConnection.ucDL(), FFound.Profil(), QString("Tab%1").arg(number));
    if (packet.isEmpty())
        return;
    try {
        table.LoadFromBytes(packet);
        // The column of "Cod DESC" is looked up as "Cod". A table without it stays in its stored
        // order.
        if (table.FindField(order.section(" DESC", 0, 0))) { // the same table of another piece
            table.SetIndexFieldNames(order);
            table.First();
        }
    } catch (const EFormatError&) {
        // A damaged table mustn't keep the element from being read.
    }
}

void TTabeleAfisate::SetCampSortareTabel(const QString& field) {
    FTabel.SetIndexFieldNames(field);
}

void TTabeleAfisate::SetCampSortareTabelTermFer(const QString& field) {
    FFound.uqTermFer().SetIndexFieldNames(field);
}
