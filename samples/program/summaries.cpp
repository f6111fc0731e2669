/*
 * Fills the column definitions of two kinds of summaries, sets the notes column in the rows of
 * users other than Admin, then makes a summary of orders and one of production cycles for each of
 * three weeks. The definitions go in before the summaries are opened, and one connection serves
 * them all. Each launched order that the weekly query finds feeds both summaries, the second by
 * way of its cycle number.
 */
#include "samples/program/summaries.h"

#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"
#include "samples/plant/workstations.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/summaries/summary.h"

namespace {

constexpr int Weeks = 3;

struct TSummaryField {
    const char* Name;
    const char* Kind;
    const char* Source = ""; ///< what is counted, and how
    const char* Counter = "";
    // 0 where no single workstation is meant: Total counts without one, Observatii and Termen
    // count nothing.
    int Post = 0;
};

constexpr TSummaryField Fields[] = {
    {"Total", "Integer", "Ferestre", "NumarTotal"},
    {"Debitate", "String", "Ferestre", "NumarCititePerTotal", sample::PostDebitare},
    {"Sudate", "String", "Rame", "NumarCititePerTotal", sample::PostSudare},
    {"Geamuite", "String", "Ferestre", "NumarCititePerTotal", sample::PostGeamuire},
    {"Termopane", "String", "Termopan", "NumarCititePerTotal", sample::PostTermopane},
    {"OreFeronerie", "String", "Ferestre", "OreCititePerTotal", sample::PostFeronerie},
    {"Gata", "Boolean", "Ferestre", "NumarCititePerTotal", sample::PostDepozit},
    {"Observatii", "String"},
    {"Termen", "Date"},
};

// The place of a field in Fields becomes its Ordine, from 1 for Total to 9 for Termen, so moving
// an entry there moves its column.
void AddFields(TOVConnection& connection, const QString& fieldsTable, const QString& linesTable) {
    int order = 0;
    for (const TSummaryField& field : Fields)
        connection.ucDL().Execute(
            "INSERT INTO " + fieldsTable +
                " (Nume, Ordine, Tip, Lungime, Contor_TabelSursa, Contor_Tip, "
                "Contor_Post) VALUES (:1, :2, :3, 100, :4, :5, :6)",
            {field.Name, ++order, field.Kind, field.Source, field.Counter, field.Post});
    connection.ActualizeazaCampuriCentralizator(fieldsTable, linesTable);
}

} // namespace

void MakeSummaries() {
    const TOVTrsStringsV2 texts;
    TOVConnection connection(TSettingsScope::User, texts);
    connection.Connect();
    const TOVTarkonTableNames& names = connection.TblNames();
    AddFields(connection, names.CampuriCentrComenzi, names.CentrComenzi);
    AddFields(connection, names.CampuriCentrCicluriProd, names.CentrCicluriProd);
    connection.ucDL().Execute("UPDATE " + names.Utilizatori +
                              " SET CampuriModifCentrComenzi = 'Observatii', "
                              "CampuriModifCentrCicluri = 'Observatii' WHERE UserName <> 'Admin'");

    TCentralizator orders(connection, TTipCentralizator::Comezi);
    TCentralizator cycles(connection, TTipCentralizator::Cicluri);
    orders.Open();
    cycles.Open();
    const QDate today = connection.DataDePeServer().date();
    for (int week = Weeks; week > 0; --week) {
        // Goes from the oldest week to the current one. On a Wednesday dayOfWeek() is 3, so the
        // loop gives today minus 16, minus 9 and minus 2 days, each a Monday.
        const QDate monday = today.addDays(1 - today.dayOfWeek() - 7 * (week - 1));
        orders.AdaugaCentralizator(monday);
        cycles.AdaugaCentralizator(monday);
        TRowReader launched(connection.ucDL(),
                            "SELECT CodUnic, CodUnicOferta, NumeFisier, CodCicluProd FROM Comenzi "
                            "WHERE DataLansareExec >= :1 AND DataLansareExec < :2 ORDER BY CodUnic",
                            {monday, monday.addDays(7)});
        while (launched.Next()) {
            const TRowView order = launched.Row();
            orders.AdaugaComanda(int(order.AsInt64(0)), int(order.AsInt64(1)), order.AsString(2));
            // Runs once per order, so a cycle with several orders in the week is passed several
            // times.
            cycles.AdaugaCicluProd(int(order.AsInt64(3)));
        }
    }
}
