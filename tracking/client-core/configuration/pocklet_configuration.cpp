#include "tracking/client-core/configuration/pocklet_configuration.h"

#include "platform/data/query.h"
#include "tracking/client-core/configuration/internal/settings_row.h"

namespace {

constexpr std::pair<const char*, TOptiunePocklet> Columns[] = {
    {"InregLocatie", TOptiunePocklet::InregLocatie},
    {"InregLocatieCadru", TOptiunePocklet::InregLocatieCadru},
    {"InregLocatieProfil", TOptiunePocklet::InregLocatieProfil},
    {"CrearePachet", TOptiunePocklet::CrearePachet},
    {"ContinutPachet", TOptiunePocklet::ContinutPachet},
    {"LivrareDupaNumar", TOptiunePocklet::LivrareDupaNumar},
    {"LivrareDupaGrupa", TOptiunePocklet::LivrareDupaGrupa},
    {"LocatiiComanda", TOptiunePocklet::LocatiiComanda},
    {"GestiuneResturiDinOpti", TOptiunePocklet::GestiuneResturiDinOpti},
    {"LocatiiTocCcv", TOptiunePocklet::LocatiiTocCcv},
};

} // namespace

QStringList TConfigPocklet::Visible(const QString& column) {
    TQuery table(FConnection.ucDL());
    table.SetSQL("SELECT Cod, Denumire FROM " + FConnection.TblNames().ConfigPocklet +
                 " WHERE ExVizualizare IS NULL OR ExVizualizare = ''");
    table.SetIndexFieldNames("Denumire;Cod");
    table.Open();
    const int field = table.FieldByName(column).Index();
    QStringList values;
    for (int i = 0; i < table.RowCount(); ++i) {
        const TRowView row = table.RowAt(i);
        const QString value = row.AsString(field);
        values.append(value.isEmpty() ? row.AsString(0) : value); // hand-helds skip empty lines
    }
    return values;
}

void TConfigPocklet::SetCodConfig(const QString& code) {
    FOptiuni = {};
    FNrPost = 0;
    TQuery table(FConnection.ucDL());
    table.SetSQL("SELECT * FROM " + FConnection.TblNames().ConfigPocklet + " WHERE Cod = :1");
    table.SetParam("1", code);
    table.Open();
    const TSettingsRow row(table, table.CurrentRow());
    if (table.IsEmpty() || row.Flag("ExVizualizare"))
        return;
    for (const auto& [column, option] : Columns)
        FOptiuni.setFlag(option, row.Flag(column));
    FNrPost = row.Integer("Post");
}
