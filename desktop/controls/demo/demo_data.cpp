#include "desktop/controls/demo/demo_data.h"

void FillOrders(TClientDataSet& orders, int count) {
    using enum TFieldKind;
    orders.SetName("Comenzi");
    orders.FieldDefs() = {
        {"NrOferta", Int32},         {"Nume", WideString, 40},    {"CodIntern", WideString, 12},
        {"Dealer", WideString, 25},  {"DataLivrare", Date},       {"DataModificare", DateTime},
        {"Culoare", WideString, 20}, {"TotalFerestreUsi", Int32}, {"TotalSuprafata", Float},
        {"InLucru", WideString, 1},  {"Obs", WideMemo},           {"TipCitiri", WideString, 5}};
    orders.CreateDataSet();
    orders.SetLogChanges(false);
    const QStringList names{"Popescu Ion",   "Ștefănescu Maria", "Construct Nord SRL", "Țiriac Ana",
                            "Casa Verde SA", "Ionescu Gheorghe", "Vilă Brașov"};
    const QStringList colours{"Alb", "Stejar auriu", "Antracit", "Nuc", "Mahon închis"};
    const QStringList remarks{"", "Montaj la etaj\r\nfără lift", "Urgent", "Plătit integral"};
    const QDate firstDay(2024, 1, 2);
    TControlsDisabler disabler(orders);
    for (int i = 0; i < count; ++i) {
        const QDate day = firstDay.addDays(i * 7 % 730);
        const QVariantList values{i + 1,
                                  names[i * 5 % names.size()],
                                  QString("C%1/%2").arg(i % 9000).arg(day.year()),
                                  i % 3 ? "Tâmplărie Cluj" : "Geamuri Iași",
                                  i % 11 ? QVariant(day) : QVariant(),
                                  QDateTime(day, QTime(7 + i % 9, i % 60)),
                                  colours[i * 3 % colours.size()],
                                  i * 13 % 40 + 1,
                                  (i * 37 % 5000) / 100.0,
                                  i % 4 ? "" : "X",
                                  remarks[i % remarks.size()],
                                  QString::number(i % 6)};
        orders.Append();
        for (int field = 0; field < values.size(); ++field)
            orders.Field(field).SetValue(values[field]);
        orders.Post();
    }
    orders.First();
}
