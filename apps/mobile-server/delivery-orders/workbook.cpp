// The elements of a delivery order as a workbook.

#include "apps/mobile-server/delivery-orders/delivery_orders.h"
#include "foundation/translation/messages.h"
#include "foundation/workbook/dataset_workbook.h"
#include "platform/data/client_dataset.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/reading/data_module.h"

namespace {

QString KindName(TElementKind kind) {
    return kind == TElementKind::Window      ? "Tamplarie"
           : kind == TElementKind::Accessory ? "Accesorii"
                                             : "Termopan";
}

/// An element whose offer is gone is listed all the same.
void AddElements(TClientDataSet& list, TDataModuleTarkonClient& dm, int number, TElementKind kind,
                 int year) {
    const QString elements = ElementTable(dm, kind, year);
    if (elements.isEmpty())
        return;
    const QString offers = dm.NumeTabelOferte(QDate(year, 1, 1));
    const bool hasOffers = dm.OVConn().TableExists_DL(offers);
    TRowReader rows(
        dm.OVConn().ucDL(),
        QString("SELECT e.IDUnicOferta,e.NrDispLivrare,e.Denumire,e.Locatie,e.Pachet%1 "
                "FROM %2 e%3 WHERE e.NrDispLivrare=:1 ORDER BY e.CodUnicElement")
            .arg(hasOffers ? ",o.CodIntern,o.NumeFisier" : "", elements,
                 hasOffers ? " LEFT JOIN " + offers + " o ON o.IDUnicOferta=e.IDUnicOferta" : ""),
        {number});
    while (rows.Next()) {
        list.Append();
        for (int i = 0; i < rows.Fields().Count(); ++i)
            list.FieldByName(rows.Fields()[i].Name).SetValue(rows.Row().Value(i));
        list.FieldByName("Tip").SetValue(KindName(kind));
        list.Post();
    }
}

} // namespace

QString TDispLivBaza::ExportXLSPerElement(QByteArray& workbook) {
    ExecutaPost();
    TOptiuniWorkbook options{.DoubleHeader = true,
                             .Title = ValueOfDeliveryOrder("Observatii").toString()};
    TClientDataSet list;
    list.FieldDefs() = {
        {"NrDispLivrare", TFieldKind::Int32},        {"CodIntern", TFieldKind::WideString, 70},
        {"NumeFisier", TFieldKind::WideString, 200}, {"Denumire", TFieldKind::WideString, 100},
        {"Tip", TFieldKind::WideString, 20},         {"Locatie", TFieldKind::WideString, 20},
        {"Pachet", TFieldKind::WideString, 20}};
    for (const TFieldDef& field : list.FieldDefs())
        options.Fields.append(field.Name);
    list.FieldDefs().Add("IDUnicOferta", TFieldKind::WideString, 20); // only orders the rows
    list.CreateDataSet();

    for (const int year : OfferYears(FdmTarkonC))
        for (const TElementKind kind : CheckedKinds())
            AddElements(list, FdmTarkonC, FNrDispLiv, kind, year);
    if (list.IsEmpty())
        throw EDoNotSendException(FdmTarkonC.TS().rsDispozitiaNuAreElementeDeExportat);
    list.SetIndexFieldNames("IDUnicOferta;Denumire");
    FdmTarkonC.TS().FTrsFN.TranslateDataSetFields(list);
    workbook = ScrieDataSetInExcel(list, options);
    return QString("DispLiv %1.xlsx").arg(FNrDispLiv);
}
