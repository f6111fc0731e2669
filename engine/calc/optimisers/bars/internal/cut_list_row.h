#pragma once

#include "engine/calc/optimisers/bars/machine.h"
#include "engine/core/tables/working_tables.h"
#include "platform/data/dataset.h"

class TOVTrsStringsV2;

/// A row of the cut list, read without moving its cursor.
class TCutListRow {
public:
    TCutListRow(const TDataSet& cutList, int index) : FList(cutList), FRow(cutList.RowAt(index)) {}

    QString Text(const QString& column) const { return FRow.AsString(Index(column)); }
    double Real(const QString& column) const { return FRow.AsFloat(Index(column)); }
    int Integer(const QString& column) const { return int(FRow.AsInt64(Index(column))); }
    bool Flag(const QString& column) const { return FRow.AsBoolean(Index(column)); }
    QDateTime Date(const QString& column) const { return FRow.AsDateTime(Index(column)); }

private:
    int Index(const QString& column) const { return FList.FieldByName(column).Index(); }

    const TDataSet& FList;
    TRowView FRow;
};

/// What a piece is made of beside its row.
struct TPieceSource {
    const TListaProfile& Profile;
    const TCuttingMachine& Machine;
    const TDataSet* Racks; ///< the machine's settings, if it has any
    const TOVTrsStringsV2& RS;
};

/// The row's profile, or its steel, as it is listed: the saw hasn't had its say yet.
TDeOptimizat CompleteazaDeOptimizatDinRand(const TCutListRow& row, bool isSteel,
                                           const TPieceSource& source);
