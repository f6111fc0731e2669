#pragma once

#include "engine/plans/bar_plan.h"
#include "platform/data/connection.h"

#include <QSet>

#include <optional>
#include <set>

// The rows of a stock of bars and offcuts, as plans name them.

/// The condition for those of a profile, with its values. An empty colour or suffix may be stored
/// as null.
inline constexpr char StockRowsOfProfile[] =
    "Cod=:1 AND COALESCE(Culoare,'')=:2 AND COALESCE(SufixCod,'')=:3";
QVariantList StockKeyOf(const TListaProfile& profile);

/// Takes one piece out of a row. The others are free again, and the row goes with the last one.
void TakeOnePiece(TDbConnection& designDatabase, const QString& stockTable, const QVariant& id);

/// Until the transaction ends, nobody else puts the offcuts of these labels into the stock, nor
/// deletes a plan that left or cut them. Taken before any plan's row. Answers how many there are.
int LockLabels(TDbConnection& designDatabase, const std::set<qint64>& labels);

/// By the number on its label, or by its row; 0 for what it hasn't. Stock 0 stands for 1.
struct TOffcut {
    qint64 IDRest = 0;
    int NrStoc = 0;
    qint64 ID_InStoc = 0;
};
/// The label of the newest plan that cuts one of the offcuts, as "O20240517"; nothing when none
/// does. Plans are read from the newest back to the one that left the offcuts; one that can't be
/// read raises Exception, since it may cut them. `read` collects their labels, so that looking
/// again with it reads only those that were stored since: some have numbers from before.
std::optional<QString> PlanThatCuts(TDbConnection& designDatabase, const QList<TOffcut>& offcuts,
                                    QSet<QString>* read = nullptr);
