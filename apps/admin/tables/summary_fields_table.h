#pragma once

#include "apps/admin/tables/table_editor.h"

class TOVConnection;

/// The columns that the installation adds to its summaries of orders or of production cycles.
class TSummaryFieldsTable : public TTableEditor {
public:
    enum class TSummary { Orders, Cycles };
    /// The connection must outlive it.
    TSummaryFieldsTable(TOVConnection& connection, TSummary summary);

    void Open();

protected:
    void SetUpColumn(TGridColumn& column) const override;
    QString Explanation(const QString& fieldName) const override;
    void CheckRow() override;

private:
    QString FieldsTable() const;
    void Apply();

    TOVConnection& FConnection;
    const bool FIsOfOrders;
};
