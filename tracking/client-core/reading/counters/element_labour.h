#pragma once

#include "tracking/client-core/configuration/workstation.h"
#include "tracking/schema/table_names.h"

// Parts of statements that count elements "f" and their labour "c".

/// Where the elements of a kind stand. A window's parts have the labour that carries their number;
/// what belongs to none of them counts with the first.
struct TElementTable {
    QString TOVTarkonTableNames::*Name;
    const char* PartNumber = nullptr; ///< column
    int FirstPart = 0;
};
TElementTable TableOf(TTipCitiri kind);

/// Joins the table with the elements' consumption.
QString LabourJoin(const QString& table, const TElementTable& element);

/// Minutes that an article takes for one element.
constexpr char LabourMinutes[] = "c.MinuteNormareTotal/NULLIF(c.NrBucTotalElement,0)";
