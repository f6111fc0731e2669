#include "tracking/client-core/reading/element/element_changes.h"

#include "foundation/translation/messages.h"
#include "platform/base/error_text.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/found/found_element.h"

#include <set>

namespace {

/// Answers in how many rows.
int Set(TOVConnection& connection, const TRowKey& rows, const QString& column,
        const QString& text) {
    const QString place = ':' + QString::number(rows.Values.size() + 1);
    return connection.ucDL().Execute("UPDATE " + rows.Table + " SET " + column + '=' + place +
                                         " WHERE " + rows.Condition,
                                     rows.Values + QVariantList{text});
}

/// The office may have taken the order out of production since the element was read.
void CheckIsStored(int rows) {
    if (rows == 0)
        throw EDatabaseError(ErrorText("The element was deleted meanwhile"),
                             EDatabaseError::TKind::NotFound);
}

/// All windows of the element's production cycle, which takes orders of this year and of the last.
std::vector<TRowKey> WindowsOfCycle(TOVConnection& connection, TFoundElement& found,
                                    const TOVTrsStringsV2& texts) {
    const int cycle = found.uqFerAccTerm().FieldByName("CodCicluProd").AsInteger();
    if (cycle <= 0)
        throw Exception(texts.rsElementulNuEsteInCicluDeProductie);
    const int thisYear = connection.DataDePeServer().date().year();
    std::vector<TRowKey> windows;
    for (const int year : std::set{thisYear, thisYear - 1, found.An()}) {
        const QString table = YearlyName(connection.TblNames().Ferestre, year);
        if (connection.TableExists_Tarkon(table))
            windows.push_back({table, "CodCicluProd=:1", {cycle}});
    }
    return windows;
}

/// What a colleague has written since the element was read isn't replaced unseen.
void ReadText20Anew(TQuery& element, const QString& written) {
    const QString seen = element.FieldByName("Text20").AsString();
    element.Refresh();
    const QString text = element.FieldByName("Text20").AsString();
    if (!element.IsEmpty() && text != seen && text != written)
        throw Exception(
            ErrorText("Somebody has changed the text meanwhile. It is now: %s", {text}));
}

} // namespace

void SeteazaText20(TOVConnection& connection, TFoundElement& found, TTipGrupareProduse grouping,
                   const QString& text, const TOVTrsStringsV2& texts) {
    if (found.FerAccTerm().IsEmpty())
        throw Exception(texts.rsScanatiIntaiPiesa);
    const std::vector<TRowKey> windows =
        grouping == TTipGrupareProduse::CicluProd
            ? WindowsOfCycle(connection, found, texts)
            : std::vector{found.KeyBy({"IDUnicOferta"}, connection.TblNames().Ferestre)};
    ReadText20Anew(found.uqFerAccTerm(), text);
    TTransaction transaction(connection.ucDL());
    int stored = 0;
    for (const TRowKey& rows : windows)
        stored += Set(connection, rows, "Text20", text);
    if (found.uqFerAccTerm().IsEmpty()) // an order of accessories alone has no windows, either
        CheckIsStored(stored);
    transaction.Commit();
    found.uqFerAccTerm().Refresh();
}

void WriteWndCode(TOVConnection& connection, TFoundElement& found, const QString& code,
                  const TOVTrsStringsV2& texts) {
    if (found.GasitFerestre().isEmpty())
        throw Exception(texts.rsScanatiIntaiPiesa);
    const TQuery& window = found.uqFerAccTerm();
    TTransaction transaction(connection.ucDL());
    CheckIsStored(Set(connection, found.FerAccTerm(), "WndCode", code.trimmed()));
    // Always a new row: the export may just be sending the code of an earlier one.
    connection.ucDL().Execute("INSERT INTO " + connection.TblNames().ExportWndCode +
                                  " (AnOferta,IDUnicOferta,CodUnicElement) VALUES (:1,:2,:3)",
                              {found.An(), window.FieldByName("IDUnicOferta").Value(),
                               window.FieldByName("CodUnicElement").Value()});
    transaction.Commit();
}
