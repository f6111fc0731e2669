#include "tracking/client-core/configuration/pocklet_configuration.h"

#include "platform/data/row_reader.h"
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
    TRowReader rows(FConnection.ucDL(),
                    QString("SELECT %1 FROM %2 WHERE ExVizualizare IS NULL OR ExVizualizare = '' "
                            "ORDER BY Denumire, Cod")
                        .arg(column, FConnection.TblNames().ConfigPocklet));
    QStringList values;
    while (rows.Next())
        values.append(rows.Row().AsString(0));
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
