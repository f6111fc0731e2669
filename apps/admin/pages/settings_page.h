#pragma once

#include "apps/admin/tables/users_table.h"
#include "apps/admin/tables/workstations_table.h"
#include "tracking/client-core/connection/settings.h"

class QComboBox;
class QLabel;
class TConnectionBox;

/// Where the database is, who logs in with a badge, and the workstations.
class TSettingsPage : public QWidget {
    Q_OBJECT
public:
    /// The connection and the texts must outlive the page.
    TSettingsPage(TOVConnection& connection, const TOVTrsStringsV2& texts,
                  const TStringList& languages);

    void ShowLanguage(const QString& displayName);
    TServerAddress Address() const; ///< as it was typed

    TUsersTable& Users() { return *FUsers; }
    TWorkstationsTable& Workstations() { return *FWorkstations; }

signals:
    void LanguageChosen(const QString& displayName);

private:
    QLayout* MakeBar(const TStringList& languages, bool isConnected);

    const TOVTrsStringsV2& FTexts;
    TConnectionBox* gboxDateTarkon;
    QComboBox* cbxLimba;
    QLabel* lblVer;
    TUsersTable* FUsers;
    TWorkstationsTable* FWorkstations;
};
