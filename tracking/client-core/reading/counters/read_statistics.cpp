#include "tracking/client-core/reading/counters/read_statistics.h"

#include "foundation/schema/period_names.h"
#include "platform/base/error_text.h"
#include "platform/data/condition.h"
#include "tracking/client-core/connection/connection.h"
#include "tracking/client-core/reading/counters/element_labour.h"
#include "tracking/schema/tables.h"

// In the statements "f" is the element that was read, "c" its labour and "o" its offer.

namespace {

QString TotalColumn(TTipTotalCitiri total) {
    const QString minutes = LabourMinutes;
    switch (total) {
    case TTipTotalCitiri::Ore:
        return "SUM(" + minutes + ")/60 AS TotalOre";
    case TTipTotalCitiri::Pret:
        return "SUM(" + minutes + "*c.PretCuTaxe) AS TotalPret";
    default:
        return "COUNT(*) AS NrCitiri";
    }
}

/// Writes the statement's blocks, one for each column that holds users.
class TReadBlocks {
public:
    TReadBlocks(TOVConnection& connection, const TCitiriFilter& filter, const TContorizare& mode);

    bool TablesExist() const;
    /// The values' places are numbered from `firstPlace`.
    QString SQL(int firstPlace);
    const QVariantList& Values() const { return FValues; }

private:
    void Add(const TCondition& condition);
    void AddConditions();
    QString Block(const QString& userColumn, const QString& users) const;

    TOVConnection& FConnection;
    const TCitiriFilter& FFilter;
    const TContorizare& FMode;
    bool FIsLabour;
    QString FPost; ///< the workstation's column
    QString FTable, FLabourTable, FOffersTable, FLabourJoin;
    int FFirstPlace = 1;
    QStringList FConditions;
    QVariantList FValues;
};

TReadBlocks::TReadBlocks(TOVConnection& connection, const TCitiriFilter& filter,
                         const TContorizare& mode)
    : FConnection(connection), FFilter(filter), FMode(mode),
      FIsLabour(mode.TipTotal != TTipTotalCitiri::Numar && !filter.CoduriManopere.IsEmpty()),
      FPost(QString("f.Post%1").arg(filter.NrPost)) {
    const TOVTarkonTableNames& names = connection.TblNames();
    const TElementTable element = TableOf(filter.TipElement);
    FTable = YearlyName(names.*element.Name, filter.AnTabel);
    FLabourTable = YearlyName(names.ConsumElement, filter.AnTabel);
    FOffersTable = YearlyName("Oferte", filter.AnTabel);
    if (FIsLabour)
        FLabourJoin = LabourJoin(FLabourTable, element);
}

bool TReadBlocks::TablesExist() const {
    return FConnection.TableExists_Tarkon(FTable) &&
           (!FIsLabour || FConnection.TableExists_Tarkon(FLabourTable)) &&
           (FFilter.TaraLivrare.isEmpty() || FConnection.TableExists_DL(FOffersTable));
}

void TReadBlocks::Add(const TCondition& condition) {
    const TConditionSQL sql =
        condition.SQL(FConnection.Dialect(), FFirstPlace + int(FValues.size()));
    if (!sql.Text.isEmpty())
        FConditions.append('(' + sql.Text + ')');
    FValues += sql.Values;
}

void TReadBlocks::AddConditions() {
    using C = TComparison;
    if (FFilter.Inceput.isValid())
        Add({FPost + "Data", C::GreaterOrEqual, FFilter.Inceput});
    if (FFilter.Sfarsit.isValid())
        Add({FPost + "Data", C::Less, FFilter.Sfarsit});
    if (!FMode.Statie.isEmpty())
        Add({FPost + "Statie", C::Equal, FMode.Statie});
    Add(TCondition::Parse(FFilter.FiltruCitiri, "f"));
    if (FIsLabour) {
        const QStringList& codes = FFilter.CoduriManopere.Lines();
        Add(TCondition::In("c.Cod_Mag", {codes.begin(), codes.end()}));
    }
    if (!FFilter.TaraLivrare.isEmpty()) {
        Add({"o.TaraLivrare", C::Begins, FFilter.TaraLivrare});
        FConditions.back() = "f.IDUnicOferta IN (SELECT o.IDUnicOferta FROM " + FOffersTable +
                             " o WHERE " + FConditions.back() + ')';
    }
}

/// Reads by the user in that column. `users` tells how many share one.
QString TReadBlocks::Block(const QString& userColumn, const QString& users) const {
    // Nobody gets the credit for what passed automatically.
    QStringList conditions = FConditions;
    conditions.append(userColumn +
                      QString(" NOT IN ('','%1','%2')").arg(PostNecitit, PostTrecutAutomat));
    if (!FFilter.Utilizator.isEmpty())
        conditions.append(userColumn + "=:" + QString::number(FFirstPlace + FValues.size()));
    const QString labour = FIsLabour && FFilter.Detaliat ? ",c.Cod_Mag,c.Denumire" : "";
    return "SELECT " + TotalColumn(FIsLabour ? FMode.TipTotal : TTipTotalCitiri::Numar) + ',' +
           userColumn + " AS PostX," + users + " AS NrUtiliz" + labour + " FROM " + FTable + " f" +
           FLabourJoin + " WHERE " + conditions.join(" AND ") + " GROUP BY " + userColumn + ',' +
           users + labour;
}

QString TReadBlocks::SQL(int firstPlace) {
    FFirstPlace = firstPlace;
    AddConditions();
    const QString second = FPost + "Secundar";
    const QString users =
        QString("CASE WHEN %1<>'' AND %1<>'%2' THEN 2 ELSE 1 END").arg(second, PostNecitit);
    QStringList blocks{Block(FPost, users)};
    if (FMode.VerificaSiPostSecundar)
        blocks.append(Block(second, users));
    if (!FFilter.Utilizator.isEmpty())
        FValues.append(FFilter.Utilizator);
    return blocks.join(" UNION ALL ");
}

} // namespace

void AdaugaLaSQLCitiri(TOVConnection& connection, TQuery& query, const TCitiriFilter& filter,
                       const TContorizare& mode) {
    if (filter.NrPost < 1 || filter.NrPost > NrMaximPosturi)
        throw Exception(
            ErrorText("No workstation has the number %s", {QString::number(filter.NrPost)}));
    TReadBlocks blocks(connection, filter, mode);
    if (!blocks.TablesExist())
        return;
    const int firstPlace = query.Params().Count() + 1;
    const QString before = query.SQL().isEmpty() ? QString() : query.SQL() + " UNION ALL ";
    query.SetSQL(before + blocks.SQL(firstPlace));
    for (int i = 0; i < blocks.Values().size(); ++i)
        query.SetParam(QString::number(firstPlace + i), blocks.Values()[i]);
}
