/*
 * Gives the columns that a server describes names by which each of them can be told apart.
 */
#include "platform/data/servers/statement.h"

void TStatement::SetColumns(std::vector<TFieldDef> columns) {
    FColumns.Clear();
    for (TFieldDef& column : columns) {
        if (column.Name.isEmpty())
            column.Name = "Column";
        const QString name = column.Name;
        // Three columns named Sum become Sum, Sum_1 and Sum_2.
        for (int number = 1; FColumns.IndexOf(column.Name) >= 0; ++number)
            column.Name = name + '_' + QString::number(number);
        FColumns.Insert(FColumns.Count(), column);
    }
}
