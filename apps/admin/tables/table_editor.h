#pragma once

#include "desktop/controls/grid/grid.h"
#include "platform/data/query.h"

class QLabel;

/// A table of the tracking database, edited in place: a grid, with buttons for a new row and for
/// deleting one. A row is written when the user leaves it.
class TTableEditor : public QWidget {
    Q_OBJECT
public:
    /// The connection must outlive the editor. The grid's name is that of its stored layout.
    TTableEditor(TDbConnection& connection, const QString& title, const QString& gridName);

    TQuery& Query() { return FQuery; }
    TDBGrid& Grid() { return *FGrid; }

    /// What the columns are like beside their names and widths; set before opening.
    std::function<void(TGridColumn& column)> SetUpColumn;

    /// Shows all columns of the table in that order, or what the statement selects instead.
    void Open(const QString& table, const QString& key, const QString& order,
              const QString& statement = {});
    void Post();    ///< what is being typed
    void Refresh(); ///< reads all rows anew
    void SaveLayout();
    void ShowTitles(); ///< in the program's language

    /// Gives a field of the current row a value and writes it.
    void Store(const QString& fieldName, const QVariant& value);

private:
    void ShowColumns();

    TQuery FQuery;
    TDBGrid* FGrid;
};
