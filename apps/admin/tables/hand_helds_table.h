#pragma once

#include "apps/admin/tables/table_editor.h"

class TOVConnection;

/// The configurations that hand-helds choose from: a workstation, and the screens that are offered.
class THandHeldsTable : public TTableEditor {
public:
    explicit THandHeldsTable(TOVConnection& connection); ///< which must outlive it

    void Open();

protected:
    void SetUpColumn(TGridColumn& column) const override;
    QString Explanation(const QString& fieldName) const override;
    void CheckRow() override;

private:
    TOVConnection& FConnection;
};
