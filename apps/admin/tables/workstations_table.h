#pragma once

#include "apps/admin/tables/table_editor.h"

class TOVConnection;
class TOVTrsStringsV2;

/// The workstations, with all that their clients are told.
class TWorkstationsTable : public TTableEditor {
public:
    /// The connection and the texts must outlive it.
    TWorkstationsTable(TOVConnection& connection, const TOVTrsStringsV2& texts);

    void Open();
    void RenameUser(const QString& oldName, const QString& newName); ///< where he is permitted
    /// Fields for the current workstation's kind of reads, defects and users, to stand beside the
    /// table. The caller owns them.
    QWidget* MakeDetails();

protected:
    void SetUpColumn(TGridColumn& column) const override;
    QString Explanation(const QString& fieldName) const override;
    void CheckRow() override;
    void EditInDialog(const QString& fieldName) override;

private:
    QWidget* NewNameOfRow();
    QWidget* NewKindBox();
    QWidget* NewMemo(const QString& fieldName);
    void TryFilter() const;
    TItemTranslator NamesOfKinds() const; ///< of reads, by their numbers

    TOVConnection& FConnection;
    const TOVTrsStringsV2& FTexts;
    TSubscription FShowsName;
};
