/*
 * Fills the dealer and sales point boxes, keeps them in step and turns a sales point's label into
 * its number and back. The label itself carries the key, so a chosen text is enough to find the
 * row again. The functions share one data set and move its cursor and index, so whatever is needed
 * from the current row must be read before calling another.
 */
#include "engine/designdb/people/dealers.h"

#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"

namespace {

constexpr int KeyDigits = 20;

/// By name; those of all dealers for an empty one.
QStringList SalesPointsOf(TDataSet& dealers, const QString& dealer) {
    // The index stays on Nume afterwards and the cursor ends past the last row.
    dealers.SetIndexFieldNames("Nume");
    QStringList points;
    for (dealers.First(); !dealers.Eof(); dealers.Next())
        if (dealer.isEmpty() || CitesteCampString(dealers, "Dealer") == dealer)
            points.append(NumeSiNrCheie(dealers));
    return points;
}

void SelectItem(IGenericComboBox& box, const QString& item) {
    // An item that isn't in the box gives −1, which clears the selection.
    box.SetItemIndex(int(box.Items().indexOf(item)));
}

} // namespace

void InitializeazaListaDealerSiPunctOfertare(TDataSet& dealers, const QString& ownNrCheie,
                                             IGenericComboBox& dealer,
                                             IGenericComboBox& salesPoint) {
    dealers.Open();
    // Without a row of its own the installation shows just its number, as "#1042", and both boxes
    // are locked.
    if (!dealers.Locate("NrCheie", ownNrCheie)) {
        dealer.SetItems({});
        salesPoint.SetItems({'#' + ownNrCheie});
        salesPoint.SetItemIndex(0);
        dealer.SetEnabled(false);
        salesPoint.SetEnabled(false);
        return;
    }
    // Taken now, because filling the boxes moves the cursor off this row.
    const QString ownDealer = CitesteCampString(dealers, "Dealer");
    const bool isSalesPoint = !CitesteCampString(dealers, "CodPunctOfertare").isEmpty();
    const QString ownPoint = NumeSiNrCheie(dealers);

    dealers.SetIndexFieldNames("Dealer");
    // The empty name comes first and stands for all dealers. Rows without a dealer can bring it a
    // second time, hence the removal of duplicates.
    QStringList names = QStringList("") + IncarcaValoriDistincte(dealers, "Dealer").Lines();
    names.removeDuplicates();
    dealer.SetItems(names);
    salesPoint.SetItems(SalesPointsOf(dealers, {}));
    // Puts the cursor back on the installation's own row.
    dealers.Locate("NrCheie", ownNrCheie);

    if (!ownDealer.isEmpty()) {
        SelectItem(dealer, ownDealer);
        dealer.SetEnabled(false);
    }
    if (isSalesPoint)
        SelectItem(salesPoint, ownPoint);
    // With a dealer but no code of its own, the sales point box is locked with nothing selected.
    if (isSalesPoint || !ownDealer.isEmpty())
        salesPoint.SetEnabled(false);
}

void cboxDealerChange(TDataSet& dealers, const IGenericComboBox& dealer,
                      IGenericComboBox& salesPoint) {
    // Must be read before SetItems, which drops the selection. The choice is kept if the new
    // dealer has that point too; otherwise the first point is taken.
    const QString chosen = salesPoint.Text();
    const QStringList points = SalesPointsOf(dealers, dealer.Text());
    salesPoint.SetItems(points);
    if (!points.isEmpty())
        SelectItem(salesPoint, points.contains(chosen) ? chosen : points.front());
}

void cboxNumeSiCodPunctOfChange(TDataSet& dealers, IGenericComboBox& dealer,
                                const IGenericComboBox& salesPoint) {
    if (dealers.Locate("NrCheie", NrCheieOfDinNumeSiNrCheie(salesPoint.Text())))
        SelectItem(dealer, CitesteCampString(dealers, "Dealer"));
}

QString NumeSiNrCheie(const TDataSet& dealers) {
    // Key 1042 becomes 16 zeros and 1042, so the last 20 characters are always the key, whatever
    // the name and town contain. This holds for keys of up to 20 digits.
    return CitesteCampString(dealers, "Nume") + ' ' + CitesteCampString(dealers, "Oras") + ' ' +
           CitesteCampString(dealers, "NrCheie").rightJustified(KeyDigits, '0');
}

QString NumeSiNrCheieDinCodPunctOf(TDataSet& dealers, const QString& codPunctOfertare) {
    return dealers.Locate("CodPunctOfertare", codPunctOfertare) ? NumeSiNrCheie(dealers)
                                                                : QString();
}

QString NrCheieOfDinNumeSiNrCheie(const QString& shown) {
    // Undoes the padding: 16 zeros and 1042 give "1042" again. A key that began with zeros itself
    // would lose them.
    QString key = shown.right(KeyDigits);
    while (key.startsWith('0'))
        key.remove(0, 1);
    return key;
}

QString CodPunctOfDinNumeSiNrCheie(TDataSet& dealers, const QString& shown) {
    return dealers.Locate("NrCheie", NrCheieOfDinNumeSiNrCheie(shown))
               ? CitesteCampString(dealers, "CodPunctOfertare")
               : QString();
}
