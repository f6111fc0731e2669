#include "tracking/client-core/summaries/summary.h"

#include "foundation/sql/text.h"
#include "foundation/text/unique_codes.h"
#include "platform/data/row_reader.h"
#include "platform/data/spelling.h"
#include "tracking/client-core/summaries/internal/counting.h"
#include "tracking/client-core/summaries/internal/summary_lines.h"

#include <QScopedValueRollback>

namespace {
constexpr int RightToEdit = 31; ///< of users of the design program
}

struct TCentralizator::TState {
    TState(TOVConnection& connection, TTipCentralizator kind)
        : Connection(connection), Kind(kind), Lista(connection.ucDL()), Linii(connection) {
        Lista.BeforeScroll = [this](TDataSet&) { Linii.EndEditing(); };
        Lista.AfterScroll = [this](TDataSet&) {
            if (!CitesteLista)
                ReadFreshLines();
        };
    }

    TTabeleCentralizator Tables() const { return TabeleCentralizator(Connection.TblNames(), Kind); }
    int Numar() const { ///< of the current summary; 0 for none
        return Lista.Active() && !Lista.IsEmpty() ? Lista.FieldByName("Numar").AsInteger() : 0;
    }
    void ReadList();
    void ReadLines();
    void ReadFreshLines();
    void MarkReadOnly();
    bool IsManager() const;
    void Count(std::optional<int> line);
    QList<int> Keys(int summary) const;
    bool AddLine(int key, const QList<std::pair<QString, QVariant>>& values);

    TOVConnection& Connection;
    TTipCentralizator Kind;
    bool CitesteLista = false; ///< its cursor moves without being followed
    TQuery Lista;
    TLiniiCentralizator Linii;
    std::vector<TCampCentralizator> Campuri;
    bool IsReadOnly = false;
};

TCentralizator::TCentralizator(TOVConnection& connection, TTipCentralizator kind)
    : FState(std::make_unique<TState>(connection, kind)) {}

TCentralizator::~TCentralizator() = default;

TQuery& TCentralizator::uqListaCentr() const {
    return FState->Lista;
}
TQuery& TCentralizator::uqCentr() const {
    return FState->Linii;
}

void TCentralizator::Open() {
    {
        const QScopedValueRollback isReading(FState->CitesteLista, true);
        const TTabeleCentralizator tables = FState->Tables();
        TQuery& list = FState->Lista;
        list.SetSQL("SELECT * FROM " + tables.Lista + " ORDER BY DataExecutie DESC,Numar DESC");
        list.SetUpdateTable(tables.Lista, "Numar");
        list.Open();
    }
    FState->ReadFreshLines();
}

void TCentralizator::Refresh() {
    if (!FState->Lista.Active())
        return Open();
    FState->ReadList();
    FState->ReadLines();
}

void TCentralizator::RefreshSauRecalculeazaCentralizator() {
    if (FState->Linii.IsEditing() || FState->Lista.IsEditing()) // somebody is typing
        return;
    if (!FState->Lista.Active())
        return Open();
    FState->ReadList();
    FState->ReadFreshLines();
}

int TCentralizator::AdaugaCentralizator(const QDate& executionDate) {
    const QString table = FState->Tables().Lista;
    const QString id = GenereazaCodUnic();
    TDbConnection& connection = FState->Connection.ucDL();
    connection.Execute("INSERT INTO " + table + " (DataExecutie,ID) VALUES (:1,:2)",
                       {executionDate.startOfDay(), id});
    const int number =
        connection.QueryValue("SELECT Numar FROM " + table + " WHERE ID=:1", {id}).toInt();
    Refresh();
    FState->Lista.Locate("Numar", number);
    return number;
}

bool TCentralizator::AdaugaComanda(int codUnic, int codUnicOferta, const QString& numeFisier) {
    return FState->AddLine(codUnic, {{"CodUnicOferta", codUnicOferta}, {"NumeFisier", numeFisier}});
}

bool TCentralizator::AdaugaCicluProd(int codCicluProd) {
    return FState->AddLine(codCicluProd, {});
}

void TCentralizator::SeteazaReadOnly() {
    FState->IsReadOnly = true;
    FState->MarkReadOnly();
}

void TCentralizator::RefaceReadOnly_Centr() {
    FState->IsReadOnly = false;
    FState->MarkReadOnly();
}

void TCentralizator::TState::ReadList() {
    const QScopedValueRollback isReading(CitesteLista, true);
    Lista.Refresh();
}

// The lines

/// With counters that are recalculated when they are old.
void TCentralizator::TState::ReadFreshLines() {
    ReadLines();
    if (Numar() == 0)
        return;
    const QDateTime counted = Lista.FieldByName("UltimulRefresh").AsDateTime();
    if (counted.isValid()) {
        // A time that is still to come was written before the server's clock was put back.
        const qint64 age = counted.msecsTo(Connection.DataDePeServer());
        if (age >= 0 && age <= IntervalRecalculare)
            return;
    }
    Count({});
    Lista.RefreshRecord();
    ReadLines();
}

void TCentralizator::TState::ReadLines() {
    Linii.EndEditing();
    const TTabeleCentralizator tables = Tables();
    const QVariant current = Linii.Active() ? Linii.FieldByName(tables.Cheie).Value() : QVariant();
    const TControlsDisabler disabler(Linii);
    Linii.Close(); // an error must not leave the lines of another summary standing
    Campuri = CampuriCentralizator(Connection, tables);
    QStringList columns{tables.CampuriProprii}, changes;
    for (const TCampCentralizator& field : Campuri) {
        columns.append(QuotedName(Connection.Dialect(), field.Nume));
        if (field.AreUrmarire && field.Contor == TTipContor::Fara)
            changes += {field.Nume + "_date", field.Nume + "_user"};
    }
    Linii.SetSQL("SELECT " + (columns + changes).join(',') + ",Numar FROM " + tables.Linii +
                 " WHERE Numar=:1 ORDER BY " + tables.Cheie);
    Linii.SetUpdateTable(tables.Linii, QString("Numar;") + tables.Cheie);
    Linii.SetParam("1", Numar());
    Linii.Open();
    Linii.Locate(tables.Cheie, current);
    MarkReadOnly();
}

bool TCentralizator::TState::IsManager() const {
    return Connection.UserNameTarkon().isEmpty() ? Connection.HasRightOV(RightToEdit)
                                                 : Connection.UserNameTarkonEsteAdmin();
}

/// Managers change what they like, others what is in their list.
void TCentralizator::TState::MarkReadOnly() {
    const bool isManager = IsManager();
    const TStringList& allowed = Connection.UserTarkon().*Tables().CampuriModificabile;
    QStringList editable;
    for (const TCampCentralizator& field : Campuri) {
        if (field.Contor == TTipContor::Fara && (isManager || allowed.Contains(field.Nume)))
            editable.append(field.Nume);
    }
    const auto mark = [&](TDataSet& rows, const QStringList& editable) {
        for (int i = 0; rows.Active() && i < rows.FieldCount(); ++i)
            rows.Field(i).SetReadOnly(
                !editable.contains(rows.Field(i).Name(), Qt::CaseInsensitive));
        rows.SetReadOnly(IsReadOnly || (editable.isEmpty() && !isManager));
    };
    mark(Linii, editable);
    mark(Lista, isManager ? QStringList{"DataExecutie"} : QStringList());
}

bool TCentralizator::TState::AddLine(int key, const QList<std::pair<QString, QVariant>>& values) {
    const int summary = Numar();
    if (summary == 0)
        return false;
    const TTabeleCentralizator tables = Tables();
    QStringList columns{"Numar", tables.Cheie};
    QVariantList row{summary, key};
    for (const auto& [column, value] : values) {
        columns.append(column);
        row.append(value);
    }
    try {
        Connection.ucDL().Execute("INSERT INTO " + tables.Linii + " (" + columns.join(',') +
                                      ") VALUES (" + ListaParametriNumerotati(int(row.size())) +
                                      ')',
                                  row);
    } catch (const EDatabaseError& error) {
        if (error.Kind() == EDatabaseError::TKind::KeyViolation)
            return false;
        throw;
    }
    Count(key);
    ReadLines();
    Linii.Locate(tables.Cheie, key);
    return true;
}

QList<int> TCentralizator::TState::Keys(int summary) const {
    const TTabeleCentralizator tables = Tables();
    QList<int> keys;
    TRowReader rows(
        Connection.ucDL(),
        QString("SELECT %1 FROM %2 WHERE Numar=:1 ORDER BY %1").arg(tables.Cheie, tables.Linii),
        {summary});
    while (rows.Next())
        keys.append(int(rows.Row().AsInt64(0)));
    return keys;
}

/// Writes the counters of the current summary, or of one line.
void TCentralizator::TState::Count(std::optional<int> line) {
    const TTabeleCentralizator tables = Tables();
    const int summary = Numar();
    const TContoare counts = NumaraElemente(Connection, tables, Campuri, summary, line);
    QStringList columns;
    for (const TCampCentralizator& field : Campuri) {
        if (field.Contor != TTipContor::Fara)
            columns.append(QuotedName(Connection.Dialect(), field.Nume) +
                           QString("=:%1").arg(columns.size() + 1));
    }
    std::vector<QVariantList> rows;
    for (const int key : line ? QList<int>{*line} : Keys(summary)) {
        const auto found = counts.constFind(key);
        QVariantList row;
        for (size_t i = 0; i < Campuri.size(); ++i) {
            if (Campuri[i].Contor != TTipContor::Fara)
                row.append(ValoareContor(Campuri[i],
                                         found == counts.cend() ? TFacutDinTotal() : (*found)[i]));
        }
        rows.push_back(row + QVariantList{summary, key});
    }
    TTransaction transaction(Connection.ucDL());
    if (!columns.isEmpty())
        Connection.ucDL().ExecuteMany(QString("UPDATE %1 SET %2 WHERE Numar=:%3 AND %4=:%5")
                                          .arg(tables.Linii, columns.join(','))
                                          .arg(columns.size() + 1)
                                          .arg(tables.Cheie)
                                          .arg(columns.size() + 2),
                                      rows);
    if (!line)
        Connection.ucDL().Execute("UPDATE " + tables.Lista + " SET UltimulRefresh=" +
                                      Connection.SQL_NOW() + " WHERE Numar=:1",
                                  {summary});
    transaction.Commit();
}
