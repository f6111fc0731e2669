/*
 * Keeps an order's consumption rows in step when its items, windows or couplings move or go, and
 * tells which items still need a calculation. TConsumptionByPosition moves and deletes rows
 * through an index on Pozitie, in both tables that ConsumptionOf returns. Renumbering windows and
 * couplings walks the table by element only. Rows set aside for something deleted wait at
 * positions below Aside until DeleteConsumptionOfDeletedItems removes them, while Aside itself
 * serves only in the middle of a swap.
 */
#include "engine/design/items/item_consumption.h"

#include "engine/design/names/display_names.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"
#include "engine/vocabulary/names.h"

namespace {

/// The position of rows whose items are changing places. Below it wait those of deleted items.
constexpr int Aside = -1;

/// Its rows by position. The table itself keeps its order, its filter and its cursor.
class TConsumptionByPosition {
public:
    explicit TConsumptionByPosition(TClientDataSet& table) {
        FRows.CloneCursor(table, true);
        // FindKey searches the fields of the index, so Move and Delete depend on this one.
        FRows.SetIndexFieldNames("Pozitie");
    }

    void Move(int from, int to) {
        TField* ofWindow = FRows.FindField("PozitieFerUsa"); // only where elements are told apart
        // Posting the new Pozitie takes the row out of the key that is searched, so each search
        // finds the next row until none is left. With from equal to to, that would never end.
        while (from != to && FRows.FindKey({from})) {
            FRows.Edit();
            // The field holds either the item's position itself or position * 1000 + window.
            // Moving 2 to 3 turns 2 into 3 and 2001 into 3001; 0 stays. A detour through Aside
            // keeps the window: 2001 becomes -999, and from there position 5 gives 5001.
            if (const int window = ofWindow ? ofWindow->AsInteger() : 0; window != 0)
                ofWindow->SetValue(window == from ? to : window + (to - from) * 1000);
            FRows.FieldByName("Pozitie").SetValue(to);
            FRows.Post();
        }
    }
    void Delete(int position) {
        while (FRows.FindKey({position}))
            FRows.Delete();
    }
    // The lowest position, negative while rows of deleted items wait. An empty table gives 0, as a
    // null field does, which ends the loop in DeleteConsumptionOfDeletedItems.
    int First() {
        FRows.First();
        return FRows.FieldByName("Pozitie").AsInteger();
    }

private:
    TClientDataSet FRows;
};

/// The label of an element: "F002R00" in the second window of a panel.
QString WithNrOfWindow(const QString& label, int nr) {
    // The letter and three digits take four characters, and mid(4) keeps the rest: "F001R00" with
    // 2 becomes "F002R00". Labels with another first letter stay.
    return label.startsWith('F') ? 'F' + WithDigits(nr, 3) + label.mid(4) : label;
}

/// After their present places.
void LabelWindowsAnew(const TPanou& panel) {
    for (TFereastraUsa* window : panel.FerestreUsi()) {
        const int nr = window->FPozitie % 1000;
        window->FSubPozitie = WithNrOfWindow(window->FSubPozitie, nr);
        window->FSubPozitie2 = WithNrOfWindow(window->FSubPozitie2, nr);
        for (TProfilSupLatura* bar : window->PrSup().ProfileSupLaturi()) {
            bar->FSubPozitie = WithNrOfWindow(bar->FSubPozitie, nr);
            bar->FSubPozitie2 = WithNrOfWindow(bar->FSubPozitie2, nr);
        }
    }
}

void ForEachElementOf(const TPanou& panel, const std::function<void(TClientDataSet& row)>& visit) {
    TComandaCFU* order = panel.ParinteComanda();
    if (!order)
        return;
    TClientDataSet rows;
    rows.CloneCursor(order->FConsumElement, true);
    // Visits may change Pozitie. Without an index the row keeps its place then; in an index on
    // that field it would jump, and the walk could miss rows.
    rows.SetIndexFieldNames({});
    const TField& position = rows.FieldByName("Pozitie");
    for (rows.First(); !rows.Eof(); rows.Next())
        if (position.AsInteger() == panel.FPozitie)
            visit(rows);
}

/// The row that is being edited.
void Relabel(TDataSet& rows, const std::function<QString(const QString& old)>& newLabel) {
    for (const char* column : {"SubPozitie", "SubPozitie2"}) {
        TField& label = rows.FieldByName(column);
        label.SetValue(newLabel(label.AsString()));
    }
}

} // namespace

TConsumptionTables ConsumptionOf(TComandaCFU& order) {
    return {&order.FConsum, &order.FConsumElement};
}

void ModificaPozitieInConsum(TClientDataSet& table, int pozVeche, int pozNoua) {
    TConsumptionByPosition(table).Move(pozVeche, pozNoua);
}

void InverseazaPozitieInConsum(TClientDataSet& table, int poz1, int poz2) {
    TConsumptionByPosition rows(table);
    // Moved straight to poz2, the rows of both items would mix and could no longer be told apart.
    // Aside has to be empty at the start, which is why rows of deleted items wait below it.
    rows.Move(poz1, Aside);
    rows.Move(poz2, poz1);
    rows.Move(Aside, poz2);
}

void InverseazaPozitieInConsum(TComandaCFU& order, int poz1, int poz2) {
    if (!order.FConsumulAFostModificat)
        return;
    for (TClientDataSet* table : ConsumptionOf(order))
        InverseazaPozitieInConsum(*table, poz1, poz2);
}

void DeleteConsumptionOf(TComandaCFU& order, const std::vector<int>& positions) {
    for (TClientDataSet* table : ConsumptionOf(order)) {
        TConsumptionByPosition rows(*table);
        for (const int position : positions)
            rows.Delete(position);
        // Merges the deletions into the data, so the change log doesn't keep the deleted rows.
        table->MergeChangeLog();
    }
}

void CloseGapInConsumption(TComandaCFU& order, int pozitie) {
    // The item is already gone from the order, but the rows still go one position further than its
    // items.
    const int last = order.UltimaPozitie() + 1;
    if (!order.FConsumulAFostModificat)
        return DeleteConsumptionOf(order, {last});
    for (TClientDataSet* table : ConsumptionOf(order)) {
        TConsumptionByPosition rows(*table);
        // One below the lowest position in use, so that each deleted item has a position of its
        // own: -2 if none waits yet, -3 if -2 is taken.
        rows.Move(pozitie, std::min(rows.First(), Aside) - 1);
        // Ascending, since each move needs the position before it to be empty already.
        for (int next = pozitie + 1; next <= last; ++next)
            rows.Move(next, next - 1);
    }
}

void RenumberWindowsInConsumption(TPanou& panel, const std::function<int(int)>& newIndex) {
    LabelWindowsAnew(panel);
    ForEachElementOf(panel, [&](TClientDataSet& rows) {
        TField& ofWindow = rows.FieldByName("PozitieFerUsa");
        // The last three digits are the window's number; rows with 0 there belong to none and stay
        // as they are.
        const int window = ofWindow.AsInteger() % 1000;
        if (window == 0)
            return;
        // newIndex counts from 0, the numbers from 1: for window 3 it gets 2, and an answer of 1
        // makes it window 2. The -1 of a deleted window becomes 0.
        const int nr = newIndex(window - 1) + 1;
        // Has to come before the edit, while the row still has its old position and labels.
        if (nr == 0)
            TakeOffPosition(*panel.ParinteComanda(), rows);
        rows.Edit();
        ofWindow.SetValue(panel.FPozitie * 1000 + nr);
        Relabel(rows, [nr](const QString& label) { return WithNrOfWindow(label, nr); });
        if (nr == 0)
            rows.FieldByName("Pozitie").SetValue(Aside - 1);
        rows.Post();
    });
}

void RenumberCouplingsInConsumption(const TPanou& panel, const std::function<int(int)>& newIndex) {
    ForEachElementOf(panel, [&](TClientDataSet& rows) {
        const QString label = rows.FieldByName("SubPozitie2").AsString();
        // Coupling labels hold the index itself, counted from 0: "L002" asks for newIndex(2). Any
        // other label gives -1 for old and index alike, so its row is left alone.
        const int old = label.startsWith('L') ? label.mid(1, 3).toInt() : -1;
        const int index = old < 0 ? old : newIndex(old);
        if (index == old)
            return;
        if (index < 0)
            TakeOffPosition(*panel.ParinteComanda(), rows);
        rows.Edit();
        if (index < 0)
            rows.FieldByName("Pozitie").SetValue(Aside - 1);
        else
            Relabel(rows, [index](const QString& label) {
                return 'L' + WithDigits(index, 3) + label.mid(4);
            });
        rows.Post();
    });
}

void DeleteConsumptionOfDeletedItems(TComandaCFU& order) {
    for (TClientDataSet* table : ConsumptionOf(order)) {
        TConsumptionByPosition rows(*table);
        // First() is read anew after each deletion, so the loop works up from the lowest position
        // and stops at the first that isn't negative.
        for (int position = rows.First(); position < 0; position = rows.First())
            rows.Delete(position);
    }
}

bool NeedsMaterial(const TObjComanda& item) {
    return item.NrBucatiTotal() > 0 || item.Accesorii().Count() > 0;
}

bool ToatePozitiileAuConsum(const TComandaCFU& order) {
    const TDataSet& rows = order.FConsum;
    const int column = rows.FieldByName("Pozitie").Index();
    QSet<qint64> positions;
    for (int row = 0; row < rows.RowCount(); ++row)
        positions.insert(rows.RowAt(row).AsInt64(column));
    return AllAre(order.ObiecteInListe(), [&](const TObjComanda& item) {
        return positions.contains(item.PozitieBaza()) || !NeedsMaterial(item);
    });
}

bool swReConsumNecesarInConsum(const TComandaCFU& order) {
    // The comparison with the table's rows comes last and runs only when neither an item nor the
    // order's accessories ask for a calculation.
    return FirstThat(order.ObiecteInListe(), &TObjComanda::swReConsumNecesarInConsum) ||
           order.FAccesorii->swReConsum() || !ToatePozitiileAuConsum(order);
}

QString ItemsThatAreDue(const TComandaCFU& order) {
    QStringList names;
    for (const TObjComanda* item : order.ObiecteInListe())
        if (item->swReConsum() && NeedsMaterial(*item))
            names.append(FormateazaDenumire(*item));
    return names.join(", ");
}
