#pragma once

#include "apps/admin/main_window/main_window.h"
#include "desktop/controls/grid/grid.h"
#include "desktop/controls/testing/dialogs.h"
#include "tracking/client-core/testing/new_plant.h"

class QDialog;

/// Korbel in Romanian beside a new database, and an administrator at the keyboard.
class TKorbelTest : public TNewPlant {
protected:
    static constexpr char AdminPassword[] = "parola sefului";

    void SetUp() override;
    /// Starts the program anew; the password is typed if it is asked for.
    bool Start(const std::optional<QString>& password = AdminPassword);

    /// A control, on its page that is brought to the front.
    template <class TControl>
    TControl& Find(const QString& name) {
        return dynamic_cast<TControl&>(Show(name));
    }
    void Click(const QString& button);
    void Press(Qt::Key key, Qt::KeyboardModifiers modifiers = {});
    /// Into a cell of the grid's current row, or into a field in place of what stands there.
    void Type(TDBGrid& grid, const QString& fieldName, const QString& text);
    static void Type(QWidget& window, const QString& field, const QString& text);
    /// Opens a cell's dialog, types into the fields that are named, and presses "OK".
    void FillDialog(TDBGrid& grid, const QString& fieldName, const QMap<QString, QString>& texts);
    void Choose(TDBGrid& grid, const QString& fieldName, int item);

    static QString Shown(const TDBGrid& grid, const QString& fieldName); ///< of all rows
    QString Stored(const QString& select); ///< the first column of all rows

    const TOVTarkonTableNames& Names = Connection.TblNames();
    TDialogs Dialogs;
    std::unique_ptr<TFormKorbel> Window;

private:
    QWidget& Show(const QString& name);
    void Select(TDBGrid& grid, const QString& fieldName);
};

void PressOK(QDialog& dialog);
