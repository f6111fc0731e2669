#pragma once

#include "engine/model/panel.h"
#include "engine/model/window.h"

class TDataSet;

// Groups of columns that several tables have. Each is written into the row that is being entered.

/// Calls `visit` with the window or the panel that the item is.
template <class TVisit>
auto VisitItem(TObjComanda& item, TVisit visit) {
    if (TPanou* panel = AsPanel(item))
        return visit(*panel);
    return visit(AsWindow(item));
}

QString ProdusBazaText(const TFereastraUsa& window); ///< the name of its panel, or else its own

/// What lists of several orders sort and label their rows by.
void WriteOrderColumns(TDataSet& table, const TComandaCFU& order);
/// Five remarks, in the column of this name and those with 2 to 5 behind it.
void WriteRemarks(TDataSet& table, const QString& column, TObjComanda& item, bool trimmed);
void WriteGlassType(TDataSet& table, TObjComanda& item); ///< its name and its supplier
void WriteHardware(TDataSet& table, TObjComanda& item);  ///< makes its series the current one
void WriteDoorHinges(TDataSet& table, TObjComanda& item);
void WriteProfileCodes(TDataSet& table, const TObjComanda& item); ///< and their steel
void WriteSize(TDataSet& table, const TObjComanda& item);
void WriteAreas(TDataSet& table, const TObjComanda& item, int pieces);
/// Heat, sun, sound and the declared classes.
void WritePerformance(TDataSet& table, TObjComanda& item, bool detailsWithoutUw);

/// A line for each pane and, if the table has those columns, for each sash's rebate.
void CompleteazaColoaneGeamFalt(TDataSet& table, TObjComanda& item);
void CompleteazaColoaneGeamFaltLista(TDataSet& table, TFereastraUsa& window); ///< for production
