#pragma once

#include "apps/admin/tables/table_editor.h"

class TOVConnection;
class TOVTrsStringsV2;

/// Who logs in with a badge. Passwords stay on the server, and the administrator can't be locked
/// out.
class TUsersTable : public TTableEditor {
public:
    /// The connection and the texts must outlive it.
    TUsersTable(TOVConnection& connection, const TOVTrsStringsV2& texts);

    void Open();
    std::function<void(const QString& oldName, const QString& newName)> OnRenamed;

protected:
    void SetUpColumn(TGridColumn& column) const override;
    QString Explanation(const QString& fieldName) const override;
    void CheckRow() override;
    void EditInDialog(const QString& fieldName) override;

private:
    void EditBadge();

    TOVConnection& FConnection;
    const TOVTrsStringsV2& FTexts;
};
