#include "apps/admin/tables/users_table.h"

#include "apps/admin/dialogs/badge_dialog.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/form_controls.h"
#include "tracking/client-core/connection/connection.h"

#include <QRegularExpression>

namespace {

constexpr char AdminStays[] = "Utilizatorul Admin nu poate fi șters sau redenumit.";

bool IsSameName(const QVariant& a, const QVariant& b) {
    return a.toString().compare(b.toString(), Qt::CaseInsensitive) == 0;
}

bool IsListOfFields(const QString& fieldName) {
    return fieldName.startsWith("CampuriModifCentr", Qt::CaseInsensitive);
}

} // namespace

TUsersTable::TUsersTable(TOVConnection& connection, const TOVTrsStringsV2& texts)
    : TTableEditor(connection.ucDL(), "Utilizatori", "dbgUser"), FConnection(connection),
      FTexts(texts) {
    FQuery.SetGeneratedKey("ID");
    FQuery.BeforeDelete = [](TDataSet& users) {
        if (IsSameName(users.FieldByName("UserName").Value(), "Admin"))
            Refuse(AdminStays);
    };
    FQuery.AfterPost = [this, shown = FQuery.AfterPost](TDataSet& users) {
        shown(users);
        const QString oldName = OldValue("UserName").toString();
        const QString newName = users.FieldByName("UserName").AsString();
        if (!oldName.isEmpty() && oldName != newName)
            OnRenamed(oldName, newName);
    };
    Grid().SetTitleLines(2);
}

/// Eight stars stand for any password.
void TUsersTable::Open() {
    const QString& table = FConnection.TblNames().Utilizatori;
    QStringList columns;
    for (const TFieldDef& column : FConnection.ucDL().Columns(table)) {
        columns.append(!IsSameName(column.Name, "Parola")
                           ? column.Name
                           : "CASE WHEN Parola <> '' THEN '********' ELSE '' END AS Parola");
    }
    OpenTable(table, "ID", "UserName", columns.join(", "));
}

void TUsersTable::SetUpColumn(TGridColumn& column) const {
    const bool isBadge = column.Is("PrefixLogin") || column.Is("Parola");
    column.ReadOnly = column.Is("ID");
    column.EditButton = isBadge || IsListOfFields(column.FieldName);
    column.FirstWidth = column.Is("ID") ? 44 : isBadge ? 84 : column.Is("NumeIntreg") ? 160 : 140;
}

QString TUsersTable::Explanation(const QString& fieldName) const {
    if (fieldName.compare("UserName", Qt::CaseInsensitive) == 0)
        return "La redenumire, citirile de până acum rămân pe numele vechi.";
    if (IsListOfFields(fieldName))
        return "Câmpurile centralizatorului pe care le poate modifica, câte unul pe rând.";
    return {};
}

/// Lists of permitted users and the login pass over letter case, so names must differ in more.
void TUsersTable::CheckRow() {
    Require("UserName");
    const QVariant name = FQuery.FieldByName("UserName").Value();
    if (IsSameName(name, OldValue("UserName")))
        return;
    if (IsSameName(OldValue("UserName"), "Admin"))
        Refuse(AdminStays);
    for (const QVariant& other : OtherValues("UserName")) {
        if (IsSameName(name, other))
            Refuse("Utilizatorul %s există deja.", {other.toString()});
    }
}

void TUsersTable::EditInDialog(const QString& fieldName) {
    if (IsListOfFields(fieldName))
        TTableEditor::EditInDialog(fieldName);
    else
        EditBadge();
}

/// A badge is changed as a whole: its prefix and its password are stored together.
void TUsersTable::EditBadge() {
    Require("UserName");
    Post();
    const auto text = [this](const char* name) { return FQuery.FieldByName(name).AsString(); };
    QString code;
    const auto store = [&](TBadge badge) {
        // A scanner types the prefix, too.
        if (!badge.Prefix.isEmpty() && badge.Password.startsWith(badge.Prefix) &&
            Confirm(this, Tradus("Parola începe cu prefixul. Este codul întreg al ecusonului?")))
            badge.Password.remove(0, badge.Prefix.size());
        if (badge.Password.isEmpty() && IsSameName(text("UserName"), "Admin"))
            Refuse("Utilizatorul Admin trebuie să aibă o parolă.");
        if (badge.Password.isEmpty() && !text("Parola").isEmpty() &&
            !Confirm(this, Tradus("Ecusonul acestui utilizator nu va mai fi valabil.")))
            return;
        FConnection.SetBadge(text("ID").toInt(), badge.Prefix, badge.Password);
        code = badge.Password.isEmpty() ? QString() : badge.Prefix + badge.Password;
    };
    if (!SchimbaParola(this, FTexts, text("UserName"), text("PrefixLogin"), store))
        return;
    Refresh(); // reading only this row again would bring its password
    if (code.contains(QRegularExpression("[^A-Za-z0-9+,.-]")))
        Tell("Atenție: un cititor legat ca tastatură transmite doar litere, cifre și + , - .");
}
