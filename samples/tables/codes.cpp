/*
 * Looks up, in the tables as they stand, one code for each kind of thing that can be scanned.
 * FindSampleCodes builds SQL conditions from the workstation marks and hands them to a
 * TCodeFinder, which picks the yearly or monthly tables, skips those that don't exist and returns
 * the first match. Conditions name the element's row `e` and the barcode's row `p`, so they fit
 * the join in FindInYear and nothing else. Badges come from the list of workers instead, and the
 * location is fixed.
 */
#include "samples/tables/codes.h"

#include "foundation/schema/period_names.h"
#include "samples/plant/workstations.h"
#include "tracking/schema/table_names.h"

namespace sample {
namespace {

/// Looks among the pieces of this year's orders, then of last year's.
class TCodeFinder {
public:
    // The server's date is asked for once, so all searches agree on the year even around midnight.
    // FYear is computed from FToday and has to stay declared after it, as members are initialised
    // in the order of their declaration.
    TCodeFinder(TDbConnection& connection, const QString& designDatabase)
        : FConnection(connection), FNames(connection.Dialect(), designDatabase),
          FToday(connection.ServerTime().date()), FYear(FToday.year()) {}

    int Year() const { return FYear; }

    /// A barcode of an element; `e` is its row, `p` the barcode's.
    QString Find(const QString& table, const QString& condition) {
        for (const int year : {FYear, FYear - 1})
            if (const QString code = FindInYear(table, condition, year); !code.isEmpty())
                return code;
        return {};
    }
    QString FindWindow(const QString& condition) {
        return Find(FNames.Ferestre, "p.NrRama = 0 AND " + condition);
    }
    // The join gives a row for each barcode of an element, so the condition must also choose the
    // piece. With several matches the lowest barcode wins, which keeps the answer the same while
    // the tables don't change.
    QString FindInYear(const QString& table, const QString& condition, int year) {
        if (!HasYear(year))
            return {};
        return Value(
            QString("SELECT p.CodBare FROM %1 e JOIN %2 p ON p.IDUnicOferta = e.IDUnicOferta "
                    "AND p.CodUnicElement = e.CodUnicElement WHERE %3 ORDER BY p.CodBare")
                .arg(YearlyName(table, year), YearlyName(FNames.Profile, year), condition));
    }
    // Adds the LIMIT itself, so the statement must come without one and without a closing
    // semicolon.
    QString Value(const QString& sql) {
        return FConnection.QueryValue(sql + " LIMIT 1").toString();
    }
    /// One that waits in the store.
    QString FindPackage() {
        for (const int year : {FYear, FYear - 1}) {
            if (!HasYear(year))
                continue;
            const QString package =
                Value("SELECT Pachet FROM " + YearlyName(FNames.Accesorii, year) +
                      " WHERE Pachet <> '' AND DataLivrare IS NULL ORDER BY Pachet");
            if (!package.isEmpty())
                return package;
        }
        return {};
    }
    /// The oldest one whose remnants nobody has taken out of the stock.
    QString FindOptimisation() {
        // Last month comes before the current one, unlike the years above, because the oldest
        // match is wanted.
        for (const int months : {1, 0}) {
            const QDate month = FToday.addMonths(-months);
            const QString table = MonthlyName("Optimizari", month);
            if (!FConnection.TableExists(table))
                continue;
            const QString number =
                Value("SELECT NrOpti FROM " + table + " WHERE ResturiSterse = '' ORDER BY NrOpti");
            // Number 17 from the table of March 2030 becomes "O20300317".
            if (!number.isEmpty())
                return 'O' + month.toString("yyyyMM") + number;
        }
        return {};
    }
    const TOVTarkonTableNames& Names() const { return FNames; }

private:
    /// The plant may have been made before New Year.
    bool HasYear(int year) const {
        // The table of barcodes stands for all tables of its year. Its name may carry a database
        // in front, which is cut off at the last dot because the database is passed separately.
        return FConnection.TableExists(
            YearlyName(FNames.Profile.section('.', -1), year),
            TrackingDatabase(FConnection.Dialect(), FConnection.Settings().Database));
    }

    TDbConnection& FConnection;
    TOVTarkonTableNames FNames;
    QDate FToday;
    int FYear;
};

/// The condition on a read, such as that workstation 5 has one.
QString IsRead(int post) {
    // A NULL mark satisfies neither this condition nor IsNotRead, since SQL comparisons with NULL
    // are never true.
    return QString("e.Post%1 <> 'NO'").arg(post);
}
QString IsNotRead(int post) {
    return QString("e.Post%1 = 'NO'").arg(post);
}

} // namespace

} // namespace sample

TSampleCodes FindSampleCodes(TDbConnection& connection, const QString& designDatabase) {
    using namespace sample;
    TCodeFinder finder(connection, designDatabase);
    const TOVTarkonTableNames& names = finder.Names();
    const QList<TWorker>& workers = Workers();

    TSampleCodes codes;
    codes.AdminBadge = workers[0].BadgeCode();
    codes.Badge = workers[WorkerAt(PostFeronerie, 0)].BadgeCode();
    codes.SecondBadge = workers[WorkerAt(PostFeronerie, 1)].BadgeCode();
    codes.InspectorBadge = workers[WorkerAt(PostControl, 0)].BadgeCode();

    const QString inWork = IsRead(PostDebitare) + " AND " + IsNotRead(PostDepozit);
    codes.WindowNotStarted =
        finder.FindWindow(IsNotRead(PostDebitare) + " AND " + IsNotRead(PostFeronerie));
    codes.WindowInWork = finder.FindWindow(inWork + " AND " + IsNotRead(PostFeronerie));
    codes.WindowFinished = finder.FindWindow(
        IsRead(PostDepozit) + " AND " + IsNotRead(PostIncarcare) + " AND e.Defect_user IS NULL");
    // The first cycle is what a small plant has of last year.
    codes.WindowDelivered = finder.FindWindow("e.DataLivrare IS NOT NULL AND e.CodCicluProd > 1");
    codes.WindowDefect = finder.FindWindow("e.Defect_user IS NOT NULL");
    // Asks for one year directly, as Find would prefer a window of this year.
    codes.WindowOfLastYear = finder.FindInYear(names.Ferestre, "p.NrRama = 0", finder.Year() - 1);

    codes.Sash = finder.Find(names.Ferestre, "p.NrRama > 0 AND " + inWork);
    // The join by element alone would also match its other pieces; the profile's own ID narrows it
    // to one.
    codes.SingleProfile = finder.Find(names.ProfileUnice, "p.IDUnicProfil = e.IDUnicProfil");
    codes.Glass =
        finder.Find(names.Termopane, "p.CodBare = e.CodBare AND " + IsNotRead(PostTermopane));
    codes.Accessory = finder.Find(names.Accesorii, IsNotRead(PostAccesorii));

    codes.Location = "R07-2";
    codes.Package = finder.FindPackage();
    codes.Optimisation = finder.FindOptimisation();
    // NOT IN matches nothing once its list holds a NULL, so the inner query has to leave those
    // out.
    codes.Offcut = finder.Value(
        "SELECT CONCAT('R', IDRest) FROM ResturiOpti WHERE NrStocImplicit = 1 AND IDRest NOT IN "
        "(SELECT IDRest FROM StocProfile01 WHERE IDRest IS NOT NULL) ORDER BY IDRest DESC");
    // An empty text converts to 0, which stands for no delivery order.
    codes.DeliveryOrder =
        finder
            .Value(QString("SELECT Numar FROM %1 WHERE Livrat IS NULL ORDER BY Numar")
                       .arg(names.DispLivrare))
            .toInt();
    return codes;
}
