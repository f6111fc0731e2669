#pragma once

#include "apps/admin/tables/table_editor.h"
#include "tracking/client-core/connection/connection.h"

class QComboBox;
class QLabel;
class TConnectionBox;
class TDBMemo;
class TStringList;
class TZDDBComboBox;

/// Where the database is, who logs in with a badge, and the workstations.
class TSettingsPage : public QWidget {
    Q_OBJECT
public:
    /// The connection and the texts must outlive the page.
    TSettingsPage(TOVConnection& connection, const TOVTrsStringsV2& texts,
                  const TStringList& languages);

    void OpenTables();
    void Post();
    void SaveLayout();
    void ShowLanguage(const QString& displayName);
    TServerAddress Address() const; ///< as it was typed

    TTableEditor& Users() { return *FUsers; }
    TTableEditor& Workstations() { return *FWorkstations; }

signals:
    void LanguageChosen(const QString& displayName);

private:
    QWidget* MakeTop(const TStringList& languages);
    QWidget* MakeWorkstations();
    void EditUser(const QString& fieldName);
    void EditWorkstation(const QString& fieldName);
    void EditMemo(TTableEditor& table, const QString& fieldName);
    QString KindOfReads(const QString& number) const;

    TOVConnection& FConnection;
    const TOVTrsStringsV2& FTexts;
    TConnectionBox* gboxDateTarkon;
    QComboBox* cbxLimba;
    QLabel* lblVer;
    TTableEditor* FUsers;
    TTableEditor* FWorkstations;
    TZDDBComboBox* dbcbxTipCitiri;
    TDBMemo* dbmemoTexteDefect;
    TDBMemo* dbmemoUtilizatoriPermisi;
};
