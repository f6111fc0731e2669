/*
 * Adds the article rows of an order's elements to the shared table of totals, `cdsConsum`. A
 * filter first decides whether a row counts; the row is then looked up by category and article
 * code. It joins a sum of the same name and price, or else starts a new one, under a numbered code
 * if its own is taken. The lookup leaves the table standing on the sum to increase, and the steps
 * after it rely on that cursor. Nothing is emptied here, so the sums add to what the table already
 * holds.
 */
#include "engine/calc/consumption/consumption.h"
#include "engine/calc/consumption/order/parts.h"
#include "engine/core/engine_base.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/orders/element_list.h"
#include "engine/design/totals/item_materials.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/item.h"
#include "engine/model/order.h"

#include <QRegularExpression>

namespace {

/// Tells which rows of an order's elements are added up.
class TSummedRows {
public:
    TSummedRows(const TComandaCFU& order, TModInsumareElemente counting)
        : FOrder(order), FCounting(counting) {}

    // While an order is limited to one accessory group, the group alone decides. Otherwise the
    // answer for a position and element is kept until either changes, so neighbouring rows of one
    // element cost one lookup.
    bool Counts(const TDataSet& elements) {
        const TCurrentRow row(elements);
        if (FOrder.EsteInclusDoarOGrupaDeAcc())
            return row.Text("GrupaAccesoriu") == FOrder.FGrupaAccInclusa;
        const std::pair place(row.Whole("Pozitie"), row.Whole("PrimulCodUnicElement"));
        if (place != FLastPlace) {
            FLastPlace = place;
            FLastCounts = PositionCounts(place.first) && ElementCounts(place.second);
        }
        // This depends on the single row and not on its place, so it stays outside the kept
        // answer. The order's own accessories are judged by their list in PositionCounts instead.
        const bool isAccessoryOfItem = place.first != TComandaCFU::PozitieAccesorii &&
                                       !elements.FieldByName("IndexAccesoriu").IsNull();
        return FLastCounts && !(isAccessoryOfItem && FOrder.SuntExcluseToateAccesoriile());
    }

private:
    bool ElementCounts(int code) const {
        if (FCounting == mnfuInclusInComanda)
            return CodUnicElementInclusInComanda(FOrder, code);
        return FCounting == mnfuToate || !CodUnicElementExclusLaListare(FOrder, code);
    }

    // A position without an item in the order doesn't count.
    bool PositionCounts(int position) const {
        if (position == TComandaCFU::PozitieAccesorii)
            return !FOrder.FAccesorii->ExcluseToateLaListare();
        const TObjComanda* item = FOrder.ObiectDupaPozitie(position);
        return item && !item->ExclusLaListare();
    }

    const TComandaCFU& FOrder;
    TModInsumareElemente FCounting;
    // No ordinary position has this value, so the first row is looked up rather than given the
    // initial false.
    std::pair<int, int> FLastPlace{INT_MIN, INT_MIN};
    bool FLastCounts = false;
};

/// Whether two rows have one name and were bought at one price.
bool AreAlike(const TDataSet& first, const TDataSet& second) {
    // The initial price, with its own currency, goes before the present one, so rows whose prices
    // were changed later still match if they began alike.
    const auto priceOf = [](const TDataSet& table) {
        const TCurrentRow row(table);
        return table.FieldByName("PretCuTaxeInitial").IsNull()
                   ? std::pair(row.Real("PretCuTaxe"), row.Text("Valuta"))
                   : std::pair(row.Real("PretCuTaxeInitial"), row.Text("ValutaInitial"));
    };
    const auto [price, currency] = priceOf(first);
    const auto [otherPrice, otherCurrency] = priceOf(second);
    // Prices of 4.2000 and 4.2005 are alike, 4.20 and 4.21 aren't. Amounts aren't converted: equal
    // worth in two currencies makes two sums.
    return std::abs(price - otherPrice) <= 0.001 && currency == otherCurrency &&
           TCurrentRow(first).Text("Denumire") == TCurrentRow(second).Text("Denumire");
}

// Leaves the row in edit mode; the caller writes further columns and posts it.
void AddQuantities(TDataSet& sums, const TDataSet& elements, double factor) {
    const TCurrentRow row(elements);
    sums.Edit();
    AddWithWaste(sums, row.Real("Cantitate") * factor, row.Real("ProcentPierdere"),
                 row.Real("Gramaj"));
    AddToColumn(sums, "NrBuc", row.Real("NrBuc") * factor);
    // A total of 0 isn't written, so the column of an unpainted article stays empty.
    TField& painted = sums.FieldByName("SuprafataVopsire");
    if (const double area = painted.AsFloat() + row.Real("SuprafataVopsire"); area > 0)
        painted.SetValue(area);
}

/// "(2x600)" and "1x900" give "(2x600, 1x900)".
void AdaugaCantitateStr(TDataSet& sums, const TDataSet& elements) {
    static const QRegularExpression outerParentheses("^[()]+|[()]+$");
    TField& field = sums.FieldByName("CantitateStr");
    QString text = TCurrentRow(elements).Text("CantitateStr");
    if (text.isEmpty())
        return;
    if (QString earlier = field.AsString(); !earlier.isEmpty())
        text = "(" + earlier.remove(outerParentheses) + ", " + text.remove(outerParentheses) + ")";
    // With a field of 20 characters, a longer text keeps its first 16 and ends in "...)". Further
    // additions to such a text leave it as it is, since its beginning doesn't change.
    field.SetValue(text.size() > field.Size() ? text.left(field.Size() - 4) + "...)" : text);
}

/// Goes to the row that an element's joins, or else answers the code of a new one.
std::optional<QString> FindSumOrFreeCode(TClientDataSet& sums, const TDataSet& elements) {
    const int category = TCurrentRow(elements).Whole("OrdineCat");
    const QString code = TCurrentRow(elements).Text("Cod_Mag");
    if (!sums.FindKey({category, code}))
        return code;
    // The code is taken, perhaps by another price. A sum under a numbered code remembers its first
    // code in Cod_Mag_Initial, so Locate may reach it directly; the loop below finds the others.
    if (AreAlike(sums, elements) ||
        (sums.Locate("Cod_Mag_Initial", code) && AreAlike(sums, elements)))
        return {};
    const int size = sums.FieldByName("Cod_Mag").Size();
    // If P is held at a price of 10 and P_1 at 12, a row at 12 stops on P_1 and one at 15 gets
    // P_2.
    for (int n = 1;; ++n) {
        const QString ending = "_" + QString::number(n);
        // The code is shortened to make room for the ending: in 10 characters, ABCDEFGHIJ becomes
        // ABCDEFGH_1, and later ABCDEFG_10.
        const QString numbered = code.left(size - ending.size()) + ending;
        if (!sums.FindKey({category, numbered}))
            return numbered;
        if (AreAlike(sums, elements))
            return {};
    }
}

void AppendSum(TDataSet& sums, const TDataSet& elements, const QString& code, double factor) {
    const TCurrentRow row(elements);
    sums.AppendCopyOf(elements.CurrentRow());
    sums.FieldByName("Pozitie").SetValue(0);
    sums.FieldByName("Produs").SetValue("Total");
    sums.FieldByName("Cantitate").SetValue(row.Real("Cantitate") * factor);
    sums.FieldByName("NrBuc").SetValue(row.Real("NrBuc") * factor);
    sums.FieldByName("Cod_Mag").SetValue(code);
    // Keeps the code that the article had before numbering, for FindSumOrFreeCode to locate; one
    // that was already marked stays.
    if (code != row.Text("Cod_Mag") && !row.IsMarked("Cod_Mag_Initial"))
        sums.FieldByName("Cod_Mag_Initial").SetValue(row.Text("Cod_Mag"));
}

} // namespace

void TConsum::AdaugaComandaLa_cdsConsum(TComandaCFU& order, const TConsumptionSumming& summing) {
    TClientDataSet& sums = FOVEng.DateList().cdsConsum;
    TDataSet& elements = order.FConsumElement;
    TSummedRows summed(order, summing.ModInsumare);
    for (elements.First(); !elements.Eof(); elements.Next()) {
        if (!summed.Counts(elements))
            continue;
        // Here the code alone decides: name, price and category may differ, and the text of sizes
        // isn't extended. A code that isn't there yet falls through to the search below, which
        // appends it.
        if (summing.InsumeazaStrictDupaCod &&
            sums.Locate("Cod_Mag", TCurrentRow(elements).Text("Cod_Mag"))) {
            AddQuantities(sums, elements, summing.Dubiu);
        } else if (const std::optional<QString> code = FindSumOrFreeCode(sums, elements)) {
            AppendSum(sums, elements, *code, summing.Dubiu);
        } else {
            // This has to come first, as it opens the row for editing that the text is then
            // written to.
            AddQuantities(sums, elements, summing.Dubiu);
            AdaugaCantitateStr(sums, elements);
        }
        sums.Post();
    }
}
