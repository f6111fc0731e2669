#include "tracking/client-core/view/internal/orders_statement.h"

#include "foundation/schema/period_names.h"
#include "foundation/sql/text.h"
#include "platform/data/spelling.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/schema/tables.h"

// In the statement "O" is an offer and "e" an element of it. The elements are counted for the
// offers that are listed, in one go for all workstations.

namespace {

/// The columns that count elements: all that there are, and what each workstation hasn't read.
QStringList CountFields(const TFelElement& kind, const QList<int>& workstations) {
    QStringList fields;
    if (!workstations.isEmpty())
        fields.append(QString("InProd") + kind.Sufix);
    for (const int post : workstations)
        fields.append(QString("Final") + kind.Sufix + QString::number(post));
    return fields;
}

class TStatementOfOrders {
public:
    TStatementOfOrders(TOVConnection& connection, const TAlegereOferte& choice);

    QString SQL() const;
    const QVariantList& Values() const { return FValues; }

private:
    QString Place(const QVariant& value);
    QString Conditions(const TCondition& condition);
    QString IsAmongElements(int year, const QString& condition) const;
    QString ConditionOnProduction(int year) const;
    QString Offers(int year, const QString& columns) const;
    QString Counts(int year, const TFelElement& kind, const QList<int>& workstations) const;
    QString Year(int year) const;
    int CountOffers(int year) const;
    QStringList Years() const;

    TOVConnection& FConnection;
    const TAlegereOferte& FChoice;
    const TOVTarkonTableNames& FNames;
    QVariantList FValues;
    QString FOfferCondition;
    QString FListCondition;    ///< on the whole list, where it concerns what is counted
    QString FElementCondition; ///< on elements in production
};

TStatementOfOrders::TStatementOfOrders(TOVConnection& connection, const TAlegereOferte& choice)
    : FConnection(connection), FChoice(choice), FNames(connection.TblNames()) {
    FOfferCondition = Conditions(choice.Conditie);
    const QString typed = choice.FiltruTastat.Filter();
    const bool concernsCounts = typed.contains("O.Final", Qt::CaseInsensitive) ||
                                typed.contains("O.InProd", Qt::CaseInsensitive) ||
                                typed.contains("O.TableYear", Qt::CaseInsensitive);
    AdaugaConditieAND(concernsCounts ? FListCondition : FOfferCondition,
                      Conditions(choice.FiltruTastat));
    if (choice.CicluProd > 0)
        FElementCondition = "e.CodCicluProd=" + Place(choice.CicluProd);
    else if (choice.DataProductie.isValid())
        FElementCondition = "e.Data>=" + Place(choice.DataProductie.startOfDay()) + " AND e.Data<" +
                            Place(choice.DataProductie.addDays(1).startOfDay());
}

QString TStatementOfOrders::Place(const QVariant& value) {
    FValues.append(value);
    return ':' + QString::number(FValues.size());
}

QString TStatementOfOrders::Conditions(const TCondition& condition) {
    const TConditionSQL sql = condition.SQL(FConnection.Dialect(), int(FValues.size()) + 1);
    FValues += sql.Values;
    return sql.Text;
}

/// For a condition that few elements meet: the offers are found by them. An order may consist of
/// accessories alone.
QString TStatementOfOrders::IsAmongElements(int year, const QString& condition) const {
    QStringList tables;
    for (const QString& table : {FNames.Ferestre, FNames.Accesorii})
        tables.append("SELECT e.IDUnicOferta FROM " + YearlyName(table, year) + " e WHERE " +
                      condition);
    return "O.IDUnicOferta IN (SELECT found.IDUnicOferta FROM (" + tables.join(" UNION ALL ") +
           ") found)";
}

QString TStatementOfOrders::ConditionOnProduction(int year) const {
    QString condition;
    if (!FElementCondition.isEmpty())
        condition = IsAmongElements(year, FElementCondition);
    else if (FChoice.DoarInProductie)
        condition = "EXISTS (SELECT 1 FROM " + FNames.IDUnicOferta +
                    " p WHERE p.IDUnicOferta=O.IDUnicOferta)";
    if (FChoice.PostNefinalizat > 0)
        AdaugaConditieAND(condition, QString("EXISTS (SELECT 1 FROM %1 e WHERE "
                                             "e.IDUnicOferta=O.IDUnicOferta AND e.Post%2='%3')")
                                         .arg(YearlyName(FNames.Ferestre, year))
                                         .arg(FChoice.PostNefinalizat)
                                         .arg(PostNecitit));
    return condition;
}

/// Those of a year that are listed, unless the list's own condition leaves them out.
QString TStatementOfOrders::Offers(int year, const QString& columns) const {
    const QString condition = CombinaConditiiAND(FOfferCondition, ConditionOnProduction(year));
    QString sql = "SELECT " + columns + " FROM " + YearlyName("Oferte", year) + " O";
    if (!condition.isEmpty())
        sql += " WHERE " + condition;
    if (FChoice.NrMaxim < 1 || !FListCondition.isEmpty())
        return sql;
    return PrimeleRanduriSQL(sql + " ORDER BY O.IDUnicOferta DESC", FChoice.NrMaxim,
                             FConnection.Dialect());
}

QString TStatementOfOrders::Counts(int year, const TFelElement& kind,
                                   const QList<int>& workstations) const {
    const QStringList fields = CountFields(kind, workstations);
    QString counts = "COUNT(*) AS " + fields[0];
    for (int i = 0; i < workstations.size(); ++i)
        counts += QString(",COUNT(CASE WHEN e.Post%1='%2' THEN 1 END) AS ")
                      .arg(workstations[i])
                      .arg(PostNecitit) +
                  fields[i + 1];
    return "SELECT e.IDUnicOferta," + counts + " FROM (" + Offers(year, "O.IDUnicOferta") +
           ") listed JOIN " + YearlyName(FNames.*kind.Tabel, year) +
           " e ON e.IDUnicOferta=listed.IDUnicOferta GROUP BY e.IDUnicOferta";
}

/// The offers of a year with what is counted of them. It is null where nothing was ever tracked.
QString TStatementOfOrders::Year(int year) const {
    const bool isTracked = FConnection.TableExists_Tarkon(YearlyName(FNames.Ferestre, year));
    if (!isTracked && !ConditionOnProduction(year).isEmpty())
        return {};
    QString columns, joins;
    for (size_t i = 0; i < FeluriElemente.size(); ++i) {
        const TFelElement& kind = FeluriElemente[i];
        const QList<int>& workstations = FChoice.PosturiFinal[i];
        if (workstations.isEmpty())
            continue;
        for (const QString& count : CountFields(kind, workstations))
            columns += isTracked ? ',' + count : ",NULLIF(1,1) AS " + count;
        if (isTracked)
            joins += QString(" LEFT JOIN (%1) %2 ON %2.IDUnicOferta=O.IDUnicOferta")
                         .arg(Counts(year, kind, workstations), kind.Sufix);
    }
    const QString first = ColumnsOf(FConnection.Dialect(), "O", FChoice.PrimeleCampuri);
    const QString others = ColumnsOf(FConnection.Dialect(), "O", FChoice.AlteCampuri);
    return "SELECT " + first + columns + ',' + others + QString(",%1 AS TableYear").arg(year) +
           " FROM (" + Offers(year, first + ',' + others) + ") O" + joins;
}

int TStatementOfOrders::CountOffers(int year) const {
    return FConnection.ucDL()
        .QueryValue("SELECT COUNT(*) FROM (" + Offers(year, "O.IDUnicOferta") + ") listed", FValues)
        .toInt();
}

/// The statements of the years that are needed. Most questions are answered by few of them, and
/// planning a statement over ten years takes longer than asking each for a number.
QStringList TStatementOfOrders::Years() const {
    const bool countsYears = FListCondition.isEmpty() && FChoice.Ani.size() > 2;
    QStringList years;
    QString newest;
    int listed = 0;
    for (const int year : FChoice.Ani) {
        const QString sql =
            FConnection.TableExists_DL(YearlyName("Oferte", year)) ? Year(year) : QString();
        if (sql.isEmpty())
            continue;
        newest = newest.isEmpty() ? sql : newest;
        const int count = countsYears ? CountOffers(year) : 1;
        if (count > 0)
            years.append(sql);
        listed += count;
        if (countsYears && FChoice.NrMaxim > 0 && listed >= FChoice.NrMaxim)
            break;
    }
    if (years.isEmpty() && !newest.isEmpty())
        return {newest}; // an empty list has its columns, too
    return years;
}

QString TStatementOfOrders::SQL() const {
    const QStringList years = Years();
    if (years.isEmpty())
        return {};
    QString sql = "SELECT * FROM (" + years.join(" UNION ALL ") + ") O";
    if (!FListCondition.isEmpty())
        sql += " WHERE " + FListCondition;
    sql += " ORDER BY IDUnicOferta DESC";
    return PrimeleRanduriSQL(sql, FChoice.NrMaxim, FConnection.Dialect());
}

} // namespace

void SeteazaSQLOferte(TQuery& query, TOVConnection& connection, const TAlegereOferte& choice) {
    QStringList columns = choice.PrimeleCampuri + choice.AlteCampuri + QStringList{"TableYear"};
    for (size_t i = 0; i < FeluriElemente.size(); ++i)
        columns += CountFields(FeluriElemente[i], choice.PosturiFinal[i]);
    RegisterSpellings(columns);
    TStatementOfOrders statement(connection, choice);
    query.SetSQL(statement.SQL());
    for (int i = 0; i < statement.Values().size() && !query.SQL().isEmpty(); ++i)
        query.SetParam(QString::number(i + 1), statement.Values()[i]);
}
