#include "tracking/client-core/summaries/internal/counting.h"

#include "foundation/schema/period_names.h"
#include "foundation/text/conversions.h"
#include "platform/data/condition.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/reading/counters/element_labour.h"
#include "tracking/schema/tables.h"

#include <cmath>

// In the statements "l" is a line of the summary, "f" an element and "c" its labour. Each field has
// two columns: all that it counts, and what of it is done.

namespace {

/// A field of the summary with its workstation.
struct TContor {
    size_t Place = 0; ///< among the summary's fields
    TTipContor Tip = TTipContor::Fara;
    TPost Post;
    QString Filtru;

    bool IsHours() const {
        return Tip == TTipContor::OreTotal || Tip == TTipContor::OreCititePerTotal;
    }
    /// Where no articles tell the labour, each piece takes the workstation's minutes.
    bool HasArticles() const {
        return IsHours() && (Post.Cod == 0 || !Post.CoduriManopere.IsEmpty());
    }
    /// What one of the counted elements adds.
    double Factor() const { return IsHours() && !HasArticles() ? Post.MinuteManopera / 60 : 1; }
};

/// Writes the statement over one year's elements of a kind.
class TCountingStatement {
public:
    TCountingStatement(TOVConnection& connection, const TTabeleCentralizator& tables,
                       TTipCitiri source, int year)
        : FConnection(connection), FTables(tables), FSource(source), FYear(year) {}

    void SetLines(int summary, std::optional<int> line);
    QString CountSQL(const std::vector<TContor>& counters);
    QString LabourSQL(const std::vector<TContor>& counters);
    const QVariantList& Values() const { return FValues; }

private:
    QString Place(const QVariant& value);
    QString Condition(const TCondition& condition);
    QString From() const;
    static QString NotRead(const TContor& counter);

    TOVConnection& FConnection;
    const TTabeleCentralizator& FTables;
    TTipCitiri FSource;
    int FYear;
    QString FLines; ///< condition
    QVariantList FValues;
};

QString TCountingStatement::Place(const QVariant& value) {
    FValues.append(value);
    return ':' + QString::number(FValues.size());
}

QString TCountingStatement::Condition(const TCondition& condition) {
    const TConditionSQL sql = condition.SQL(FConnection.Dialect(), int(FValues.size()) + 1);
    FValues += sql.Values;
    return sql.Text.isEmpty() ? "1=1" : '(' + sql.Text + ')';
}

void TCountingStatement::SetLines(int summary, std::optional<int> line) {
    FLines = "l.Numar=" + Place(summary);
    if (line)
        FLines += QString(" AND l.%1=").arg(FTables.Cheie) + Place(*line);
}

QString TCountingStatement::From() const {
    const QString elements = YearlyName(FConnection.TblNames().*TableOf(FSource).Name, FYear);
    return QString(" FROM %1 l JOIN %2 f ON f.%3=l.%3")
        .arg(FTables.Linii, elements, FTables.Legatura);
}

/// Without a workstation nothing counts as done.
QString TCountingStatement::NotRead(const TContor& counter) {
    return counter.Post.Cod > 0 ? QString("f.Post%1='%2'").arg(counter.Post.Cod).arg(PostNecitit)
                                : "1=1";
}

/// The parts of each window are counted first, and then the windows.
QString TCountingStatement::CountSQL(const std::vector<TContor>& counters) {
    QStringList ofWindows, ofLines;
    for (size_t i = 0; i < counters.size(); ++i) {
        const QString condition = Condition(TCondition::Parse(counters[i].Filtru, "f"));
        ofWindows.append(QString("COUNT(CASE WHEN %2 THEN 1 END) AS T%1,"
                                 "COUNT(CASE WHEN %2 AND %3 THEN 1 END) AS R%1")
                             .arg(i)
                             .arg(condition, NotRead(counters[i])));
        ofLines.append((counters[i].Tip == TTipContor::NumarCompletatePerTotal
                            ? QString("COUNT(CASE WHEN T%1>0 THEN 1 END),"
                                      "COUNT(CASE WHEN T%1>0 AND R%1=0 THEN 1 END)")
                            : QString("SUM(T%1),SUM(T%1-R%1)"))
                           .arg(i));
    }
    const char* window = FSource == TTipCitiri::Accesorii ? "NrFer" : "CodUnicElement";
    return QString("SELECT Linie,%1 FROM (SELECT l.%2 AS Linie,%3%4 WHERE %5 "
                   "GROUP BY l.%2,f.IDUnicOferta,f.%6) w GROUP BY Linie")
        .arg(ofLines.join(','), FTables.Cheie, ofWindows.join(','), From(), FLines, window);
}

QString TCountingStatement::LabourSQL(const std::vector<TContor>& counters) {
    QStringList hours;
    for (const TContor& counter : counters) {
        const QStringList& articles = counter.Post.CoduriManopere.Lines();
        TCondition labour = TCondition::Parse(counter.Filtru, "f");
        if (!articles.isEmpty())
            labour = TCondition::All(
                {labour, TCondition::In("c.Cod_Mag", {articles.begin(), articles.end()})});
        const QString condition = Condition(labour);
        const QString sum = QString("SUM(CASE WHEN %1 THEN %2 END)/60");
        hours.append(sum.arg(condition, LabourMinutes));
        hours.append(sum.arg(condition + " AND NOT " + NotRead(counter), LabourMinutes));
    }
    const QString labour = YearlyName(FConnection.TblNames().ConsumElement, FYear);
    return QString("SELECT l.%1,%2%3%4 WHERE %5 GROUP BY l.%1")
        .arg(FTables.Cheie, hours.join(','), From(), LabourJoin(labour, TableOf(FSource)), FLines);
}

/// Adds what the statement answers: the line, then two columns for each counter.
void AddCounts(TRowReader rows, const std::vector<TContor>& counters, size_t fieldCount,
               TContoare& result) {
    while (rows.Next()) {
        const TRowView row = rows.Row();
        std::vector<TFacutDinTotal>& line = result[int(row.AsInt64(0))];
        line.resize(fieldCount);
        for (size_t i = 0; i < counters.size(); ++i) {
            TFacutDinTotal& count = line[counters[i].Place];
            count.Total += row.AsFloat(int(2 * i) + 1) * counters[i].Factor();
            count.Facut += row.AsFloat(int(2 * i) + 2) * counters[i].Factor();
        }
    }
}

} // namespace

TContoare NumaraElemente(TOVConnection& connection, const TTabeleCentralizator& tables,
                         const std::vector<TCampCentralizator>& fields, int summary,
                         std::optional<int> line) {
    TQuery workstations(connection.ucDL());
    workstations.SetSQL("SELECT * FROM " + connection.TblNames().Posturi);
    workstations.Open();
    // Elements and labour are counted apart, since an element has several articles of labour.
    std::map<std::pair<TTipCitiri, bool>, std::vector<TContor>> groups;
    for (size_t i = 0; i < fields.size(); ++i) {
        const TCampCentralizator& field = fields[i];
        if (field.Contor == TTipContor::Fara || !field.EsteFiltrulCorect)
            continue;
        const TContor counter{i, field.Contor, CautaPost(workstations, field.Post), field.Filtru};
        groups[{field.Sursa, counter.HasArticles()}].push_back(counter);
    }

    TContoare result;
    for (const int year : AniUrmariti(connection)) {
        for (const auto& [group, counters] : groups) {
            const auto [source, isLabour] = group;
            TCountingStatement statement(connection, tables, source, year);
            statement.SetLines(summary, line);
            const QString sql =
                isLabour ? statement.LabourSQL(counters) : statement.CountSQL(counters);
            AddCounts({connection.ucDL(), sql, statement.Values()}, counters, fields.size(),
                      result);
        }
    }
    return result;
}

QVariant ValoareContor(const TCampCentralizator& field, const TFacutDinTotal& count) {
    const bool isText = IsTextKind(field.Fel);
    if (!field.EsteFiltrulCorect)
        return isText ? QVariant("?") : QVariant();
    const auto rounded = [](double value) { return std::round(value * 10) / 10; };
    const auto ifItFits = [&](const QVariant& value) { // a part of a number would be wrong
        const bool fits = field.Lungime == 0 || value.toString().size() <= field.Lungime;
        return fits ? value : QVariant();
    };
    const bool isPart =
        field.Contor != TTipContor::NumarTotal && field.Contor != TTipContor::OreTotal;
    if (field.Fel == TFieldKind::Boolean) // stored as a flag: anything in it says yes
        return count.Total > 0 && count.Facut >= count.Total ? QVariant("X") : QVariant();
    if (isText) {
        QString text = RealInTextCuPunct(rounded(count.Total));
        if (isPart)
            text.prepend(RealInTextCuPunct(rounded(count.Facut)) + '/');
        return ifItFits(text);
    }
    if (!IsNumberKind(field.Fel))
        return {};
    const double percent = count.Total > 0 ? 100 * count.Facut / count.Total : 0;
    const double value = isPart ? percent : count.Total;
    return ifItFits(IsWholeNumberKind(field.Fel) ? QVariant(qRound64(value))
                                                 : QVariant(rounded(value)));
}
