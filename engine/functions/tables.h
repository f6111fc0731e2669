#pragma once

#include "platform/data/client_dataset.h"

class TOVEngineBase;
struct TDateCreare;
struct TDateOferta;

/// The target gets the source's columns, and the rows that it shows.
void CopiazaCDSIdentic(TClientDataSet& source, TClientDataSet& target);

/// Appends the source's rows, field by field of the same name. With a unique field, a row whose
/// value the target has already is passed over.
void CopiazaDinCDS(TDataSet& source, TClientDataSet& target, const QString& uniqueField = {});

/// Adds the unique index "IndexPrimar". Where rows repeat the key, the user is told instead.
void SeteazaIndexUnicCDS(const TOVEngineBase& engine, TClientDataSet& table,
                         const QString& fieldNames, const QString& tableName = {});

/// Goes to the dealer that an order comes from.
bool LocateGalerix(TDataSet& dealers, const TDateOferta& offer, const TDateCreare& creation);

/// The heat that passes the edge of the current row's glass unit, in a frame of this material.
double DeterminaPSIg(const TDataSet& glassUnits, const QString& material);

/// Goes to the first row for which the test holds, or to the end.
bool GoToFirstRow(TDataSet& table, const std::function<bool()>& holds);

/// Changes a list without its controls and its AfterScroll, which is called once at the end.
void ChangeQuietly(TDataSet& list, const std::function<void()>& change);

/// Reads the current row of a table by the names of its columns. A missing one raises
/// EDatabaseError; for columns that may be missing, see CitesteCampString and its kin.
class TCurrentRow {
public:
    explicit TCurrentRow(const TDataSet& table) : FTable(table) {}

    QString Text(QAnyStringView column) const { return FTable.FieldByName(column).AsString(); }
    int Whole(QAnyStringView column) const { return FTable.FieldByName(column).AsInteger(); }
    double Real(QAnyStringView column) const { return FTable.FieldByName(column).AsFloat(); }
    bool IsMarked(QAnyStringView column) const { return !Text(column).isEmpty(); }

private:
    const TDataSet& FTable;
};
