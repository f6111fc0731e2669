/*
 * Finds the piece that a barcode belongs to among the yearly tables and opens the rows that go
 * with it. CautaCodBare has to come first: it fills FProfil and FAn, out of which KeyBy makes the
 * keys of the frames, profiles, glass units and the element. Open runs each of these queries and
 * keeps a key only if there were rows. The list of years is kept between searches in FSearch and
 * read again when a timer has run out or a query fails.
 */
#include "tracking/client-core/reading/found/found_element.h"

#include "tracking/client-core/connection/connection.h"
#include "tracking/schema/tables.h"

namespace {

constexpr int MostYears = 11; ///< this one and ten before
constexpr int LongestCode = 15;
constexpr int LengthOfShortCode = 12;

/// The columns of a yearly table but its pictures and documents, by the table's name.
const QString& ColumnsWithoutBlobs(const QString& table) {
    // Built at the first call and kept. Its keys are table names without database or year, so the
    // caller must pass the base name of one of the YearlyTables; the lookup below relies on
    // finding it.
    static const QHash<QString, QString> columns = [] {
        QHash<QString, QString> byTable;
        for (const TTableDef& def : YearlyTables(TOVTarkonTableNames())) {
            QStringList names;
            for (const TColumnDef& column : def.Columns) {
                if (column.Type.Definition.Kind != TFieldKind::Blob)
                    names.append(column.Name);
            }
            byTable[def.Name] = names.join(',');
        }
        return byTable;
    }();
    return *columns.find(table.section('.', -1));
}

// Besides codes with a T, those of 13 to 15 characters are glass; 12 or 16 characters are not.
bool IsGlassCode(const QString& code) {
    return code.startsWith('T') || (code.size() > LengthOfShortCode && code.size() <= LongestCode);
}

} // namespace

// The column becomes part of the statement's text, and only the key's values are bound. An empty
// key or a null gives an empty array.
QByteArray ReadBlob(TDbConnection& connection, const TRowKey& row, const QString& column) {
    if (row.IsEmpty())
        return {};
    const QString sql = "SELECT " + column + " FROM " + row.Table + " WHERE " + row.Condition;
    return connection.QueryValue(sql, row.Values).toByteArray();
}

void OpenRows(TQuery& query, const TRowKey& key, const QString& columns, const QString& order) {
    query.SetSQL("SELECT " + columns + " FROM " + key.Table + " WHERE " + key.Condition +
                 (order.isEmpty() ? "" : " ORDER BY " + order));
    // Values are bound by position, so they must stand in the order of the key's :1, :2 and so on.
    for (int i = 0; i < key.Values.size(); ++i)
        query.Params()[i].Value = key.Values[i];
    query.Open();
}

TFoundElement::TFoundElement(TOVConnection& connection)
    : FConnection(connection), FProfil{TQuery(connection.ucDL())},
      FElement{TQuery(connection.ucDL())}, FRame{TQuery(connection.ucDL())},
      FProfileUnice{TQuery(connection.ucDL())}, FTermFer{TQuery(connection.ucDL())} {}

void TFoundElement::TFoundRows::Reset() {
    Rows.Close();
    Key = {};
}

void TFoundElement::Reseteaza() {
    for (TFoundRows* found : {&FProfil, &FElement, &FRame, &FProfileUnice, &FTermFer})
        found->Reset();
    FAn = 0;
}

// Runs the statements of a read with keys that should match nothing and drops their results, so
// that the years are known before the first barcode comes. It also drops a piece that was found
// before, since it goes through CautaCodBare.
void TFoundElement::WarmUp() {
    TDbConnection& db = FConnection.ucDL();
    const TOVTarkonTableNames& names = FConnection.TblNames();
    const int year = FConnection.DataDePeServer().date().year();
    CautaCodBare("-");
    for (const QString& table : {names.Ferestre, names.Rame, names.ProfileUnice})
        if (const QString yearly = YearlyName(table, year); FConnection.TableExists_Tarkon(yearly))
            db.QueryValue("SELECT " + ColumnsWithoutBlobs(table) + " FROM " + yearly +
                          " WHERE IDUnicOferta='-' AND CodUnicElement=0");
}

// The barcode

bool TFoundElement::CautaCodBare(const QString& code) {
    // Comes first, so that a code that isn't found or a failing query can't leave the previous
    // piece behind.
    Reseteaza();
    if (FNewestYearLasts.hasExpired())
        ReadYears();
    try {
        if (OpenCodBare(code))
            return true;
    } catch (const EDatabaseError& error) {
        // The table of a year may be gone.
        if (!ReadYears() && error.Kind() != EDatabaseError::TKind::ConnectionLost)
            throw;
        // Reached when the list of years has changed or the connection was lost. A second failure
        // goes to the caller.
        return OpenCodBare(code);
    }
    // It may stand in a table that has come meanwhile.
    return FYearsAreFresh.hasExpired() && ReadYears() && OpenCodBare(code);
}

/// Learns which years there are; false when nothing is new.
bool TFoundElement::ReadYears() {
    TDbConnection& db = FConnection.ucDL();
    const QString profile = FConnection.TblNames().Profile;
    const QString base = profile.section('.', -1);
    QList<int> numbers;
    for (const QString& table :
         db.TableNames(TrackingDatabase(db.Dialect(), db.Settings().Database), true)) {
        // Somebody's copy, such as Profile_2024_old, has no year.
        const int number = table.mid(base.size() + 1).toInt();
        if (table.compare(YearlyName(base, number), Qt::CaseInsensitive) == 0)
            numbers.append(number);
    }
    std::sort(numbers.begin(), numbers.end(), std::greater());
    // Sorted newest first, so the oldest years drop out. Without the minimum a shorter list would
    // be filled up with zeros.
    numbers.resize(std::min<qsizetype>(numbers.size(), MostYears));

    // A table that is missing among the eleven is noticed as soon as it comes.
    const bool areAllThere =
        numbers.size() == MostYears && numbers.first() - numbers.last() < MostYears;
    const TBarcodeSearch search(db, profile, numbers);
    // With 2024 as the newest year the timer ends a second before 1 January 2025 by the server's
    // clock. From then on each search reads the years again until the new table is there. Without
    // any year the date lies far back and the timer has run out at once.
    const QDateTime now = db.ServerTime(), newYear = QDate(numbers.value(0) + 1, 1, 1).startOfDay();
    // When eleven years stand without a gap, such as 2014 to 2024, a code that isn't found makes
    // the list be read again at most once a minute; otherwise each such code does.
    FYearsAreFresh.setRemainingTime(areAllThere ? 60'000 : 0);
    FNewestYearLasts.setRemainingTime(std::max<qint64>(now.msecsTo(newYear) - 1000, 0));
    // The new search is stored in any case; the answer tells whether its years or statements
    // differ from the old ones.
    return std::exchange(FSearch, search) != search;
}

bool TFoundElement::OpenCodBare(const QString& code) {
    const QString& profile = FConnection.TblNames().Profile;
    QStringList codes{code};
    // A code of 16 characters or more is also looked up by its first 12.
    if (code.size() > LongestCode)
        codes.append(code.left(LengthOfShortCode));
    const QList<int> years = FSearch.YearsOf(FConnection.ucDL(), codes);
    // The whole code is tried in all years before its beginning is, so a full match in an old year
    // wins over a short one in a new year. For the same code the newest year wins.
    for (const QString& one : std::as_const(codes)) {
        for (const int year : years) {
            if (Open(
                    FProfil, {YearlyName(profile, year), "CodBare=:1", {one}},
                    "CodBare,IDUnicOferta,CodUnicElement,IDUnicProfil,NrRama,NrOpti,NrFisierCNC")) {
                // Set only once a row is open, because KeyBy takes any other year than 0 as a
                // found piece.
                FAn = year;
                return true;
            }
        }
    }
    return false;
}

// What belongs to it

TRowKey TFoundElement::KeyBy(const QStringList& columns, const QString& table) const {
    const QString yearly = YearlyName(table, FAn);
    // A table that is taken for missing though it has come would get no part of a read.
    if (FAn == 0 ||
        !(FConnection.TableExists_Tarkon(yearly) || FConnection.TableExists_Tarkon(yearly, true)))
        return {};
    // A wide value would keep SQL Server from using the index of an 8-bit column.
    const bool isSqlServer = FConnection.ucDL().Dialect() == TDialect::SqlServer;
    TRowKey key{yearly, {}, {}};
    QStringList conditions;
    for (const QString& column : columns) {
        const TField& value = FProfil.Rows.FieldByName(column);
        // A key with a part missing would match nothing or the wrong rows, so the whole key is
        // empty and Open answers false.
        if (value.IsNull())
            return {};
        key.Values.append(value.Value());
        // Counted after the append, so places begin at 1: a frame's condition is IDUnicOferta=:1
        // AND CodUnicElement=:2 AND NrRama=:3.
        const QString place = ':' + QString::number(key.Values.size());
        conditions.append(column + '=' +
                          (isSqlServer && column == "IDUnicOferta"
                               ? "CAST(" + place + " AS VARCHAR(20))"
                               : place));
    }
    key.Condition = conditions.join(" AND ");
    return key;
}

TRowKey TFoundElement::Rama() const {
    return KeyBy({"IDUnicOferta", "CodUnicElement", "NrRama"}, FConnection.TblNames().Rame);
}

TRowKey TFoundElement::ProfilUnic() const {
    return KeyBy({"IDUnicOferta", "CodUnicElement", "IDUnicProfil"},
                 FConnection.TblNames().ProfileUnice);
}

QList<TRowKey> TFoundElement::RameSiProfileUnice() const {
    const TOVTarkonTableNames& names = FConnection.TblNames();
    if (GasitFerestre().isEmpty())
        return {};
    // These keys leave out the number of the single frame or profile and so cover all parts of the
    // element, unlike Rama and ProfilUnic.
    QList<TRowKey> parts{KeyBy({"IDUnicOferta", "CodUnicElement"}, names.Rame),
                         KeyBy({"IDUnicOferta", "CodUnicElement"}, names.ProfileUnice)};
    parts.removeIf([](const TRowKey& rows) { return rows.IsEmpty(); });
    return parts;
}

QString TFoundElement::PieseDefecteSQL() const {
    // The leading 0 keeps the expression valid without any parts. With both it is 0+(SELECT
    // ...)+(SELECT ...), and both use the same :1 and :2 for offer and element, which the caller
    // has to bind.
    QString sql = "0";
    for (const TRowKey& parts : RameSiProfileUnice())
        sql += "+(SELECT COUNT(*) FROM " + parts.Table + " WHERE " + parts.Condition +
               " AND Defect_user IS NOT NULL)";
    return sql;
}

/// Answers whether there are rows.
bool TFoundElement::Open(TFoundRows& found, const TRowKey& key, const QString& columns,
                         const QString& order) {
    found.Reset();
    if (key.IsEmpty())
        return false;
    OpenRows(found.Rows, key, columns, order);
    // Without rows the query is closed again, so an open query means that something was found.
    if (found.Rows.IsEmpty())
        found.Reset();
    else
        found.Key = key;
    return !found.Key.IsEmpty();
}

bool TFoundElement::CautaFerestreAccesoriiSauTermopane() {
    const TOVTarkonTableNames& names = FConnection.TblNames();
    // The kind is set before the attempt, so after a failure it is just the last one tried and
    // says nothing about the piece.
    const auto open = [&](TTipElement kind, const QString& table, const QStringList& columns) {
        FTipElement = kind;
        return Open(FElement, KeyBy(columns, table), ColumnsWithoutBlobs(table));
    };
    // Glass is looked up by barcode in its own table and nowhere else. The year is checked first,
    // as without a piece there is no open row to read the code from.
    if (FAn != 0 && IsGlassCode(uqProfil().FieldByName("CodBare").AsString()))
        return open(TTipElement::Termopan, names.Termopane, {"CodBare"});
    const QStringList element{"IDUnicOferta", "CodUnicElement"};
    return open(TTipElement::Fereastra, names.Ferestre, element) ||
           open(TTipElement::Accesoriu, names.Accesorii, element);
}

// All frames of the element share offer and element number; Rama adds NrRama and gives only the
// piece's own.
bool TFoundElement::CautaRame(bool allFrames) {
    return Open(FRame, allFrames
                           ? KeyBy({"IDUnicOferta", "CodUnicElement"}, FConnection.TblNames().Rame)
                           : Rama());
}

bool TFoundElement::CautaProfileUnice() {
    return Open(FProfileUnice, ProfilUnic());
}

// A closed query needs nothing here, since uqTermFer reads the rows anew when it opens it.
void TFoundElement::RefreshTermFer() {
    if (FTermFer.Rows.Active())
        FTermFer.Rows.Refresh();
}

// Opened at the first call and kept until the next reset. For an element without glass units the
// query stays closed, and each call asks the server again.
TQuery& TFoundElement::uqTermFer() {
    const QString& table = FConnection.TblNames().Termopane;
    if (!FTermFer.Rows.Active())
        Open(FTermFer, KeyBy({"IDUnicOferta", "CodUnicElement"}, table), ColumnsWithoutBlobs(table),
             "NrTermopan");
    return FTermFer.Rows;
}
