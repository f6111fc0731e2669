#pragma once

#include "apps/admin/tables/table_editor.h"
#include "tracking/client-core/connection/connection.h"

/// A table with a button that puts its changes into effect: what hand-helds offer, and the columns
/// that the installation adds to its summaries.
class TFieldsPage : public QWidget {
    Q_OBJECT
public:
    /// `apply` runs after the current row was written.
    TFieldsPage(TOVConnection& connection, const QString& title, const QString& gridName,
                std::function<void()> apply = {});

    TTableEditor& Table() { return *FTable; }

private:
    TTableEditor* FTable;
};

/// The choices that columns of the summary-field tables have.
void SetUpSummaryField(TGridColumn& column);
