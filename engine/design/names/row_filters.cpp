/*
 * Writes the conditions that find an item's rows in consumption and cut lists, and those that
 * select orders in the database. An item is first turned into its position and the beginning of
 * its labels; the filters for windows, frames and accessories then extend that beginning with a
 * pattern. This keeps the numbering of windows in panels in one place. The order conditions go
 * another way: they gather codes or numbered parameters into several lists and join these with OR.
 */
#include "engine/design/names/row_filters.h"

#include "engine/design/parts/frame_queries.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/vocabulary/names.h"
#include "foundation/sql/text.h"

namespace {

// The outer parentheses keep the AND together when a caller joins the text with other conditions.
QString RowsAtPosition(int pozitie, const QString& condition) {
    return "(Pozitie=" + QString::number(pozitie) + " AND " + condition + ')';
}

/// Servers limit the length of a list, so several are joined.
QString InAnyList(const QString& column, const std::vector<QStringList>& lists) {
    // Codes 4, 9 in one list and 12 in another give "(CodUnic IN (4,9) OR CodUnic IN (12))".
    // Without lists the text is empty, since "()" would not be valid.
    QStringList conditions;
    for (const QStringList& list : lists)
        conditions << column + " IN (" + list.join(',') + ')';
    return lists.empty() ? QString() : '(' + conditions.join(" OR ") + ')';
}

} // namespace

TPozitieSubPozitie Pozitie_SubPozitie_Obj(const TObjComanda& item) {
    if (AsPanel(item))
        return {item.FPozitie, {}};
    const TFereastraUsa& window = AsWindow(item);
    if (!window.InPanou())
        return {window.FPozitie, "F000"};
    // Window 3005 of the panel at position 3 gives position 3 and "F005". The position comes from
    // the panel itself, and only the last three digits from the window.
    return {window.FParintePanou->FPozitie, 'F' + WithDigits(window.FPozitie % 1000, 3)};
}

TPozitieSubPozitie Pozitie_SubPozitie_Acc(const TAccesorii& accessories) {
    if (!accessories.FParinteObj)
        return {TComandaCFU::PozitieAccesorii, "A"};
    const TPozitieSubPozitie owner = Pozitie_SubPozitie_Obj(*accessories.FParinteObj);
    return {owner.Pozitie, owner.SubPozitie.isEmpty() ? "A" : "F000A"};
}

QString FiltruSubPozitiiFereastra(const TObjComanda& item, TRowsOfItemSet rows) {
    const auto [position, prefix] = Pozitie_SubPozitie_Obj(item);
    // In LIKE each "_" stands for exactly one character, so "F002T___" finds F002T001 but not its
    // glazing bars F002T001S. That is why glass and bars can be chosen apart.
    const std::pair<TRowsOfItem, QString> terms[] = {
        {TRowsOfItem::Own, "SubPozitie=" + TextPentruFiltru(prefix)},
        {TRowsOfItem::Glass, "SubPozitie LIKE " + TextPentruFiltru(prefix + "T___") + ' '},
        {TRowsOfItem::GlazingBars, "SubPozitie LIKE " + TextPentruFiltru(prefix + "T___S")},
        {TRowsOfItem::Additions, "SubPozitie LIKE " + TextPentruFiltru(prefix + "S%")},
        {TRowsOfItem::Panel, "SubPozitie LIKE 'P'"},
    };
    QStringList chosen;
    for (const auto& [kind, term] : terms)
        if (rows.testFlag(kind))
            chosen << term;
    // With no kind chosen the filter must match no row; an empty text would leave the rows
    // unfiltered.
    return chosen.isEmpty() ? "1=0" : RowsAtPosition(position, '(' + chosen.join(" OR ") + ')');
}

QString FiltruSubPozitiiPanou(const TObjComanda& item) {
    return RowsAtPosition(item.FPozitie, "(SubPozitie = 'P' OR SubPozitie LIKE 'F%' OR "
                                         "SubPozitie LIKE 'L%' OR SubPozitie LIKE 'S%')");
}

QString FiltruSubPozitiiPanouFaraT(const TPanou& panel) {
    // "F___T%" also covers F002T001S, so the glazing bars go with the glass.
    return FiltruSubPozitiiPanou(panel) + " AND NOT SubPozitie LIKE 'F___T%'";
}

QString FiltruRama(const TRama& frame) {
    const auto [position, prefix] = Pozitie_SubPozitie_Obj(*frame.FParinteFereastraUsa);
    const QString pattern = prefix + 'R' + WithDigits(NrRamaInListaRame(frame), 2) + '%';
    return RowsAtPosition(position, "SubPozitie2 LIKE " + TextPentruFiltru(pattern));
}

QString FiltruAccesoriu(const TAccesorii& accessories, int index) {
    const auto [position, prefix] = Pozitie_SubPozitie_Acc(accessories);
    if (index < 0)
        return RowsAtPosition(position, "SubPozitie LIKE " + TextPentruFiltru(prefix + '%'));
    return RowsAtPosition(position,
                          "SubPozitie=" + TextPentruFiltru(prefix + WithDigits(index, 3)));
}

QString FiltruCategorii(TDataSet& categories) {
    if (!categories.Active() || categories.IsEmpty())
        return {};
    const int code = categories.FieldByName("Cod").Index();
    QStringList terms;
    for (int row = 0; row < categories.RecordCount(); ++row)
        terms << "(Categorie = " + TextPentruFiltru(categories.RowAt(row).AsString(code)) + ')';
    return '(' + terms.join(" or ") + ')';
}

QString ListaCodUnicIN(const std::vector<TComandaCFU*>& orders) {
    std::vector<QStringList> lists;
    for (size_t index = 0; index < orders.size(); ++index) {
        if (orders[index]->FCodUnic <= 0)
            continue;
        // The first order may have been skipped for want of a positive code, so the first list is
        // opened by the first code that is kept, whatever its index.
        if (lists.empty() || index % 498 == 0)
            lists.emplace_back();
        lists.back() << QString::number(orders[index]->FCodUnic);
    }
    return InAnyList("CodUnic", lists);
}

TConditieCuParametri ListaIDUnicOfertaIN(const std::vector<TComandaCFU*>& orders,
                                         int firstParameter) {
    std::vector<QStringList> lists;
    QStringList identifiers;
    for (const TComandaCFU* order : orders) {
        if (identifiers.size() % 490 == 0)
            lists.emplace_back();
        // The number is taken before the identifier is added, so Parametri[i] belongs to parameter
        // firstParameter + i. From 1 on, 491 orders give :1 to :490 in the first list and :491 in
        // a second.
        lists.back() << ':' + QString::number(firstParameter + identifiers.size());
        identifiers << order->FIDUnicOferta;
    }
    return {InAnyList("IDUnicOferta", lists), identifiers};
}
