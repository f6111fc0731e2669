#pragma once

#include "desktop/controls/grid/grid.h"
#include "platform/data/query.h"

class QHBoxLayout;
class QLabel;

/// A table of the tracking database, edited in place: a grid, with buttons for a new row (Insert)
/// and for deleting one (Ctrl+Delete). A row is written when the user leaves it. The editor is
/// disabled until its table is open.
class TTableEditor : public QWidget {
    Q_OBJECT
public:
    /// The connection must outlive the editor. The grid's name is that of its stored layout.
    TTableEditor(TDbConnection& connection, const QString& title, const QString& gridName);

    TDBGrid& Grid() { return *FGrid; }
    void AddButton(const QString& text, const QString& name, std::function<void()> action);

    void Post();    ///< what is being typed; raises what keeps it from being written
    void Refresh(); ///< posts, and reads all rows anew
    void SaveLayout();
    void Tell(const QString& romanian); ///< below the grid, until the user goes on

protected:
    /// Shows the rows of the table, with all columns unless others are named.
    void OpenTable(const QString& table, const QString& key, const QString& order,
                   const QString& columns = "*");

    /// What a column is like beside its name.
    virtual void SetUpColumn(TGridColumn&) const {}
    /// What belongs into a column, in Romanian; empty where its title says enough.
    virtual QString Explanation(const QString& /*fieldName*/) const { return {}; }
    /// Raises what keeps the current row from being written.
    virtual void CheckRow() {}
    /// Opens the dialog of a column with an edit button: that for lines of text.
    virtual void EditInDialog(const QString& fieldName);

    /// Gives a field of the current row a value and writes it.
    void Store(const QString& fieldName, const QVariant& value);
    /// Of the row that is being edited, before that began; null for a new row.
    QVariant OldValue(const QString& fieldName) const;
    /// What the other rows hold in a column.
    QVariantList OtherValues(const QString& fieldName) const;
    /// Raises the error that a field of the current row needs a value.
    void Require(const QString& fieldName) const;
    [[noreturn]] static void Refuse(const QString& romanian, const QStringList& values = {});

    void changeEvent(QEvent* event) override;

    TQuery FQuery;

private:
    void AddRow();
    void DeleteRow();
    void CheckKey() const;
    void ShowExplanation();

    TDBGrid* FGrid;
    QHBoxLayout* FButtons;
    QLabel* FNote;
    QString FKey;
    QVariantList FOldValues; ///< by field
};
