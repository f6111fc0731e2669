/*
 * Builds the SELECT statements for orders, offers, clients and stock movements, and sets them on
 * queries. A caller's condition and its values travel together in a TListFilter, which may first
 * be narrowed to what the user may see. TListSelect turns tables and columns into SQL, and
 * PointQuery sets that on the query, names the table to write to and fills in the values. Offers
 * lie in a table for each year, so their functions first work out which tables exist and then join
 * them with UNION ALL.
 */
#include "engine/designdb/lists/list_queries.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/designdb/database.h"
#include "engine/designdb/lists/extra_fields.h"
#include "engine/designdb/lists/list_columns.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/tables.h"
#include "foundation/data/editing.h"
#include "foundation/sql/text.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"
#include "platform/data/spelling.h"

#include <QScopeGuard>

namespace {

/// Rows of a single table can be changed, by their key.
void PointQuery(TDateLoc& db, TQuery& query, TListSelect select, const TListFilter& filter,
                const QString& keyFields) {
    // Edits are saved first, while the query still has the statement and the update table that
    // they belong to.
    SalveazaInregistrare(query);
    select.Condition = filter.Text;
    query.SetSQL(select.SQL(db.Dialect()));
    // With several tables there is no one table to write to, so the name is left empty and the key
    // has nothing to work on.
    query.SetUpdateTable(select.Tables.size() == 1 ? select.Tables.front() : QString(), keyFields);
    // Values are matched to places by name, after the SQL that holds the places is set. A value
    // without a place is skipped. If two values have the same name, the later one stays.
    for (const TOVNameValuePair& value : filter.Params)
        if (TParam* param = query.Params().Find(value.Name))
            param->Value = value.Value;
}

// Takes only the plant's columns that the user may see. Their names come from data, so they are
// quoted for the dialect; `columns` is SQL already and goes in unchanged.
QString WithExtraColumns(TDateLoc& db, const QString& columns, const QString& table) {
    QStringList all{columns};
    for (const QString& name : ListaCampuriSupOfCom(db, table, true))
        all.append(QuotedName(db.Dialect(), name));
    return all.join(", ");
}

// PointQuery is given IDUnicOferta as the key, so a caller's own choice of columns must include
// it. The search is for the bare text, in any case.
QString WithOfferKey(const QString& columns) {
    return columns.contains("IDUnicOferta", Qt::CaseInsensitive) ? columns
                                                                 : "IDUnicOferta, " + columns;
}

// Newest first. With a start of 10 March 2023, no DataTabel and today in 2025, the tables are
// those of 2025, 2024 and 2023. An empty result means that there is nothing to select from.
QStringList TablesOfOffers(TDateLoc& db, const TListaOferte& list) {
    QStringList tables;
    const auto add = [&](const QDateTime& date) {
        if (!date.isValid() || !SeteazaTabelOferte(db, date, false))
            return false;
        tables.append(NumeTabelOferte(date));
        return true;
    };
    const QDateTime now = QDateTime::currentDateTime();
    // Without a table for DataTabel only a start date can help; DataTabel2 isn't tried by itself.
    if (!add(list.DataTabel)) {
        if (!list.DataStart.isValid())
            return {};
        add(now); // a new year may have no table yet
    }
    add(list.DataTabel2);
    // Goes back a year at a time and ends at the first year without a table, so years before a gap
    // are left out.
    if (list.DataStart.isValid())
        for (int year = now.date().year() - 1; year >= list.DataStart.date().year(); --year)
            if (!add(FirstDayOfYear(year)))
                break;
    // UNION ALL keeps duplicates, so a table named twice would show its offers twice.
    tables.removeDuplicates();
    return tables;
}

// Reads four characters as a year. "2025+2024" gives 2025 at position 0 and 2024 at position 5.
// Text that is no number becomes 0, which is out of range, and the date returned is invalid: that
// is how a caller tells years from other periods.
QDateTime YearAt(const QString& period, int position) {
    const int year = period.mid(position, 4).toInt();
    return year >= 2000 && year <= 3000 ? FirstDayOfYear(year) : QDateTime();
}

// The texts are compared with the same translated messages that CompleteazaPerioadeOferte offers.
// Otherwise the first two characters are the number of months: "3 " gives 3 and "36" gives 36. A
// translation must therefore begin with the number, which can have two digits at most.
QDateTime StartOfPeriod(const TOVTrsStringsV2& rs, const QString& period) {
    const QDateTime now = QDateTime::currentDateTime();
    if (period == rs.rsOSaptamanaInUrma)
        return now.addDays(-7);
    if (period == rs.rsOLunaInUrma)
        return now.addMonths(-1);
    return now.addMonths(-int(TextInInt64(period.left(2).trimmed())));
}

} // namespace

// The values of both filters end up in one list, so their places need different names. U1, U3 and
// so on belong to the user's limits, and CreatDin to the start of a period.
void TListFilter::And(const TListFilter& other) {
    AdaugaConditieAND(Text, other.Text);
    Params += other.Params;
}

// There are three cases. Without the right to see others' offers, a user gets their own and those
// that nobody has registered. With the group right and a group name, the rows are those of the
// group's members. Otherwise the filter stays as it is.
void AdaugaFiltruVizualizareOferte(TDateLoc& db, TListFilter& filter) {
    const TVariabile_OV& variables = db.FOVEng.VarOV();
    if (!IsCurrentUserRigthTrue(db, UserRight::SeeOthersOffers)) {
        filter.And({"(CreatDe=:U1) OR (InregistratDe=:U1) OR (InregistratDe IS NULL)",
                    {{"U1", db.UserName()}}});
    } else if (IsCurrentUserRigthTrue(db, UserRight::SeeOnlyOwnGroup) &&
               !variables.sUserName_Grupa.isEmpty()) {
        QStringList conditions;
        TListFilter group;
        for (const QString& member : UtilizatoriInGrupa(db)) {
            // Each member gets a place of their own, used twice in the condition: the first is U1,
            // the second U3, the third U5.
            const QString place = 'U' + QString::number(2 * conditions.size() + 1);
            conditions.append(QString("CreatDe=:%1 OR  InregistratDe=:%1").arg(place));
            group.Params.append({place, member});
        }
        group.Text = conditions.join(" OR ");
        filter.And(group);
    }
}

QString TListSelect::SQL(TDialect dialect) const {
    // SQL Server takes the limit as TOP inside each SELECT, the others as one LIMIT after the
    // whole union. With MaxRows 100 and two tables, SQL Server can return 200 rows and the others
    // 100.
    const bool hasTop = MaxRows > 0 && dialect == TDialect::SqlServer;
    QStringList blocks;
    for (const QString& table : Tables) {
        QString sql = "SELECT\n";
        if (hasTop)
            sql += QString("TOP (%1)\n").arg(MaxRows);
        sql += Columns + (WithSourceTable ? ", '" + table + "' AS SourceTable" : "");
        sql += "\nFROM " + CheckedName(table);
        blocks.append(Condition.isEmpty() ? sql : sql + "\nWHERE " + Condition);
    }
    // The union matches columns by position, which works because each block has the same column
    // text.
    const QString sql = blocks.join("\nUNION ALL\n");
    return MaxRows > 0 && !hasTop ? sql + "\nLIMIT " + QString::number(MaxRows) : sql;
}

// Orders

void SeteazaSQLQueryComenzi(TDateLoc& db, TQuery& query, TListFilter filter) {
    // "1=0" matches no row, so limiting it to the user would change nothing. The text must be
    // exactly this.
    if (filter.Text != "1=0")
        AdaugaFiltruVizualizareOferte(db, filter);
    // The sashes are computed by the database: 10 in TotalRame and 4 in TotalFerestreUsi give 6.
    const QString columns = QString("%1, (TotalRame-TotalFerestreUsi) AS TotalCercevele, %2")
                                .arg(OrderColumnsToFrames, OrderColumnsFromFile);
    PointQuery(db, query, {{"Comenzi"}, WithExtraColumns(db, columns, "Comenzi")}, filter,
               "CodUnic");
}

bool SeteazaSQLQueryComenziExX(TDateLoc& db, TQuery& query, const QDateTime& date,
                               TListFilter filter, int maxRows, bool createsMissing) {
    // Answers before PointQuery is reached, so the query keeps its earlier statement when there is
    // no table.
    if (!SeteazaTabelComenziEx(db, date, createsMissing))
        return false;
    const QString table = NumeTabelComenziEx(date);
    AdaugaFiltruVizualizareOferte(db, filter);
    PointQuery(db, query, {{table}, WithExtraColumns(db, ExtendedOrderColumns, table), {}, maxRows},
               filter, "CodUnic");
    return true;
}

void SeteazaSQLQueryComenzi2CuCodUnic(TDateLoc& db, int codUnic) {
    // One order by its number, whoever may see it. Neither the sash count nor the plant's own
    // columns are selected.
    const QString columns = QString("%1, %2").arg(OrderColumnsToFrames, OrderColumnsFromFile);
    PointQuery(db, db.uqComenzi2, {{"Comenzi"}, columns}, {"CodUnic=:1", {{"1", codUnic}}},
               "CodUnic");
}

// Offers

bool SeteazaSQLQueryOferteX(TDateLoc& db, TQuery& query, const TListaOferte& list) {
    // Done before the tables are looked up, so that the query is closed even when the answer is
    // false.
    db.FOVEng.ExecutaPostOK(query, true);
    query.Close();
    const QStringList tables = TablesOfOffers(db, list);
    if (tables.isEmpty())
        return false;
    const QString columns = list.Columns.isEmpty() ? OfferListColumns : WithOfferKey(list.Columns);
    // The plant's columns are looked up for the first table only and then selected from all, so
    // the older tables must have them too.
    PointQuery(db, query,
               {tables, WithExtraColumns(db, columns, tables.front()), {}, list.MaxRows, true},
               list.Filter, "IDUnicOferta");
    return true;
}

QStringList CompleteazaPerioadeOferte(TDateLoc& db, const QDateTime& now) {
    const TOVTrsStringsV2& rs = db.FOVEng.RS();
    QStringList periods{rs.rsOSaptamanaInUrma, rs.rsOLunaInUrma};
    for (const char* months : {"3", "6", "12", "24", "36"})
        periods.append(FormatText(rs.rsXLuniInUrma, {months}));
    const QString registered = " (" + rs.rsAnInregistrare + ')';
    const int thisYear = now.date().year();
    // YearAt and the test for '+' at index 4 rely on this form: four digits, a plus, four digits.
    periods.append(QString("%1+%2").arg(thisYear).arg(thisYear - 1) + registered);
    for (int year = thisYear; SeteazaTabelOferte(db, FirstDayOfYear(year), false); --year)
        periods.append(QString::number(year) + registered);
    return periods;
}

bool SeteazaSQLQueryOferteXPePerioada(TDateLoc& db, TQuery& query, const QString& period,
                                      TListaOferte list, int codUnicOferta,
                                      const std::function<void()>& open) {
    list.DataTabel = YearAt(period, 0);
    list.DataTabel2 = period.indexOf('+') == 4 ? YearAt(period, 5) : QDateTime();
    // A period is either years, which choose the tables, or a start date, which also needs a
    // condition on the rows. The two are never set together.
    list.DataStart = list.DataTabel.isValid() ? QDateTime() : StartOfPeriod(db.FOVEng.RS(), period);
    // CreatIn is compared as a number made of the date: 9 March 2025 becomes 20250309. Such
    // numbers sort as the dates do.
    if (list.DataStart.isValid())
        list.Filter.And(
            {"CreatIn>=:CreatDin", {{"CreatDin", list.DataStart.toString("yyyyMMdd").toInt()}}});
    AdaugaFiltruVizualizareOferte(db, list.Filter);
    {
        // The handler is taken out so that opening and locating don't call it. The guard puts it
        // back however the block is left, by the early return or an exception too.
        const auto restore = qScopeGuard([&query, handler = std::exchange(query.AfterScroll, {})] {
            query.AfterScroll = handler;
        });
        if (!SeteazaSQLQueryOferteX(db, query, list))
            return false;
        const TControlsDisabler quiet(query);
        query.SetCachedUpdates(true); // a host shows its changes there, and writes them itself
        open ? open() : query.Open();
        for (int i = 0; i < query.FieldCount(); ++i) {
            query.Field(i).SetReadOnly(false);
            query.Field(i).SetShownDecimals(2);
        }
        query.FieldByName("SourceTable").SetVisible(false);
        if (codUnicOferta > 0)
            query.Locate("CodUnicOferta", codUnicOferta);
    }
    // Called once for the row where the query came to rest, after the handler is back and the
    // controls are enabled again.
    if (query.AfterScroll)
        query.AfterScroll(query);
    return true;
}

bool SeteazaSQLQueryOferteXCuFiltru(TDateLoc& db, TQuery& query, const QString& table,
                                    const TListFilter& filter, const QString& columns) {
    if (!db.TableExistsNow(table))
        return false;
    // SourceTable is selected only with the usual columns. A caller that names its own columns
    // gets the key and the plant's columns besides.
    const QString selected = columns.isEmpty() ? ListaCampuriOferte(db, table, true)
                                               : WithExtraColumns(db, WithOfferKey(columns), table);
    PointQuery(db, query, {{table}, selected}, filter, "IDUnicOferta");
    return true;
}

bool SeteazaSQLQueryOferteXCuID(TDateLoc& db, TQuery& query, const QString& table,
                                const QString& idUnicOferta, const QString& columns) {
    return SeteazaSQLQueryOferteXCuFiltru(db, query, table,
                                          {"IDUnicOferta=:1", {{"1", idUnicOferta}}}, columns);
}

bool SeteazaSQLQueryOferteBCuID(TDateLoc& db, const QDateTime& date, const QString& idUnicOferta,
                                const QString& columns) {
    return SeteazaSQLQueryOferteXCuID(db, db.uqOferteB, NumeTabelOferte(date), idUnicOferta,
                                      columns);
}

QString ListaCampuriOferte(TDateLoc& db, const QString& table, bool inclusivCampuriSup) {
    const QString columns =
        QString("%1, '%2' AS SourceTable").arg(SingleOfferColumns, CheckedName(table));
    return inclusivCampuriSup ? WithExtraColumns(db, columns, table) : columns;
}

// Others

void SeteazaSQLQueryClienti2(TDateLoc& db, const QString& idUnicClient) {
    SeteazaSQLQueryClienti_WHERE(db, db.uqClienti2, {"IDUnicClient=:1", {{"1", idUnicClient}}});
}

void SeteazaSQLQueryClienti_WHERE(TDateLoc& db, TQuery& query, const TListFilter& filter) {
    PointQuery(db, query, {{"Clienti"}, ClientListColumns}, filter, "IDUnicClient");
}

bool SeteazaSQLQueryMiscari(TDateLoc& db, const QDateTime& month) {
    // Closed before the test, so that a month without a table doesn't leave another month's rows
    // on show.
    db.uqMiscari.Close();
    const QString table = NumeTabelMiscari(month);
    if (!db.TableExistsNow(table))
        return false;
    PointQuery(db, db.uqMiscari,
               {{table},
                "DataOperare, OperatDe, Tip, CodUnic, CodIntern, CreatDe, IDUnicClient, Nume, "
                "NrOferta, Elemente, Obs, TrecutInProdDe, DataTrecutInProd, IDUnicOferta, "
                "NumeFisier, ID"},
               {}, "ID");
    return true;
}

void OpenUserSettings(TDateLoc& db) {
    db.uqUserSettings.SetUpdateTable("UserSettings", "UserName");
    // A user without a row gets one, so the query has a row to stand on either way.
    if (!OpenRow(db.uqUserSettings, "UserSettings", {"UserName", db.UserName()}))
        AppendRow(db.uqUserSettings, {{"UserName", db.UserName()}});
}
