/*
 * Makes up order data for the demo, once as a data set in memory and once as a table on a
 * PostgreSQL server. Both are computed from the row number with remainders, without random
 * numbers, so each run gives the same rows. In memory the rows are appended one by one, and the
 * first ten carry a PNG drawn here; on the server a single statement makes them all.
 */
#include "desktop/controls/demo/demo_data.h"

#include <QBuffer>
#include <QPainter>

namespace {

/// A window of so many sashes.
QByteArray Drawing(int sashes) {
    QImage image(300, 200, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    painter.setPen(QPen(QColor("#3b4045"), 4));
    for (int i = 0; i < sashes; ++i) {
        // Multiplying before dividing spreads the remainder of the division. With 4 sashes the
        // left edges are 10, 80, 150 and 220, each sash 64 wide with a gap of 6.
        const QRect sash(10 + i * 280 / sashes, 10, 280 / sashes - 6, 180);
        painter.drawRect(sash);
        // The two lines run from the left corners to the middle of the right edge and form the
        // triangle of an opening sash.
        painter.drawLine(sash.topLeft(), QPoint(sash.right(), sash.center().y()));
        painter.drawLine(sash.bottomLeft(), QPoint(sash.right(), sash.center().y()));
    }
    QByteArray bytes;
    QBuffer buffer(&bytes);
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, "PNG");
    return bytes;
}

} // namespace

void FillOrders(TClientDataSet& orders, int count) {
    using enum TFieldKind;
    orders.SetName("Comenzi");
    // The order here is the order of the values below, which are written by position. A field
    // added in one list needs its place in the other.
    orders.FieldDefs() = {{"NrOferta", Int32},
                          {"Nume", WideString, 40},
                          {"CodIntern", WideString, 12},
                          {"Dealer", WideString, 25},
                          {"DataLivrare", Date},
                          {"DataModificare", DateTime},
                          {"Culoare", WideString, 20},
                          {"TotalFerestreUsi", Int32},
                          {"TotalSuprafata", Float},
                          {"InLucru", WideString, 1},
                          {"Obs", WideMemo},
                          {"TipCitiri", WideString, 5},
                          {"Img1", Blob}};
    orders.CreateDataSet();
    orders.SetLogChanges(false);
    const QStringList names{"Popescu Ion",   "Ștefănescu Maria", "Construct Nord SRL", "Țiriac Ana",
                            "Casa Verde SA", "Ionescu Gheorghe", "Vilă Brașov"};
    const QStringList colours{"Alb", "Stejar auriu", "Antracit", "Nuc", "Mahon închis"};
    const QStringList remarks{"", "Montaj la etaj\r\nfără lift", "Urgent", "Plătit integral"};
    const QDate firstDay(2024, 1, 2);
    // Lives until the function returns, so it spans First() as well as the loop.
    TControlsDisabler disabler(orders);
    for (int i = 0; i < count; ++i) {
        // Days advance by a week and wrap within 730, from 2 January 2024 to 31 December 2025. Row
        // 105 gives 735 % 730 = 5, which is 7 January 2024.
        const QDate day = firstDay.addDays(i * 7 % 730);
        // For i = 4 this gives order 5, "Vilă Brașov" (20 % 7 = 6), "C4/2024", 30 January at
        // 11:04, "Antracit", 13 pieces, 1.48, the mark "X" and a drawing with one sash. The
        // delivery date is null in each 11th row, starting with the first.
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
                                  QString::number(i % 6),
                                  i < 10 ? QVariant(Drawing(1 + i % 4)) : QVariant()};
        orders.Append();
        for (int field = 0; field < values.size(); ++field)
            orders.Field(field).SetValue(values[field]);
        orders.Post();
    }
    orders.First();
}

// The table must not exist yet, or CREATE TABLE fails.
void FillServer(TDbConnection& connection, int count) {
    connection.Execute("CREATE TABLE Comenzi (NrOferta INTEGER PRIMARY KEY, Nume VARCHAR(40), "
                       "Culoare VARCHAR(20), DataLivrare DATE, DataModificare TIMESTAMP, "
                       "Pret NUMERIC(12,2), Obs TEXT)");
    // Here i starts at 1 and is the order number itself. Row 1 becomes "Client 7", "Nuc", 9
    // January 2024, 07:11 and price 37. A count of 0 leaves the table empty.
    connection.Execute("INSERT INTO Comenzi SELECT i, 'Client ' || (i * 7 % 5000), "
                       "CASE i % 3 WHEN 0 THEN 'Alb' WHEN 1 THEN 'Nuc' ELSE 'Antracit' END, "
                       "DATE '2024-01-02' + i * 7 % 730, "
                       "TIMESTAMP '2024-01-02 07:00' + i * INTERVAL '11 minutes', i * 37 % 5000, "
                       "'Observații ' || i FROM generate_series(1, :1) i",
                       {count});
}
