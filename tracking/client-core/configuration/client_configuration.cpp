/*
 * Reads the configurations of the workstations and keeps the chosen one with its options. All
 * access goes through uqConfigClient, which opens the table at first use, so the connection must
 * be open by then. Both ways of choosing, by code and by name, end in Choose, which replaces the
 * whole choice and then tells OnChoice.
 */
#include "tracking/client-core/configuration/client_configuration.h"

#include "tracking/client-core/configuration/internal/settings_row.h"

namespace {

TOptiuniClientSrv OptionsIn(const TSettingsRow& row) {
    TOptiuniClientSrv options;
    options.Post = row.Integer("Post");
    options.FormaXML = row.Text("Forma");
    options.DoiUtilizatoriSimultan = row.Flag("DoiUtilizatoriSimultan");
    options.FisierSunetOK = row.Text("FisierSunetOK");
    options.BufferFerIntrePosturi_NrPost = row.Integer("BufferFerIntrePosturi_NrPost");
    options.BufferFerIntrePosturi_Statie = row.Text("BufferFerIntrePosturi_Statie");
    options.PrefixModifText20 = row.Text("PrefixModifText20");
    options.Urmarire_PosturiFinalFer = row.List("Urmarire_PosturiFinalFer", ',');
    options.Urmarire_PosturiFinalAcc = row.List("Urmarire_PosturiFinalAcc", ',');
    options.Urmarire_ListaOf = row.Flag("Urmarire_ListaOf");
    options.Urmarire_ListaDesenFer = row.Flag("Urmarire_ListaDesenFer");
    options.Urmarire_DetaliiFer = row.Flag("Urmarire_DetaliiFer");
    options.Urmarire_ListaAcc = row.Flag("Urmarire_ListaAcc");
    options.RaportOpti_RaportSecundar = row.Flag("RaportOpti_RaportSecundar");
    return options;
}

/// The rows that can be chosen, without moving the cursor of the page that edits them.
template <class TAction>
void ForEachVisible(const TDataSet& table, const TAction& action) {
    for (int i = 0; i < table.RowCount(); ++i) {
        // Hidden rows are passed over here, so they are neither listed nor can be chosen.
        const TSettingsRow row(table, table.RowAt(i));
        if (!row.Flag("ExVizualizare"))
            action(row);
    }
}

} // namespace

TConfigClientSrv::TConfigClientSrv(TOVConnection& connection) : FConnection(connection) {}

TQuery& TConfigClientSrv::uqConfigClient() {
    if (!FTable.Active()) {
        const QString table = FConnection.TblNames().ConfigClientSrv;
        FTable.SetSQL("SELECT * FROM " + table);
        FTable.SetIndexFieldNames("Denumire"); // a server may put "Încărcare" after "Z"
        FTable.SetUpdateTable(table, "Cod");
        FTable.Open();
    }
    return FTable;
}

QStringList TConfigClientSrv::ListaDenumiri() {
    QStringList names;
    ForEachVisible(uqConfigClient(),
                   [&](const TSettingsRow& row) { names.append(row.Text("Denumire")); });
    return names;
}

void TConfigClientSrv::RefreshConfiguratie() {
    uqConfigClient().Refresh();
    // Choosing the same code again takes over changed settings, and drops the choice if its row is
    // now gone or hidden. OnChoice is called even if nothing has changed.
    SetCodConfig(FCod);
}

void TConfigClientSrv::Choose(const QString& field, const QString& value) {
    const QString wanted = value; // which may be the code that is cleared here
    FCod.clear();
    FDenumire.clear();
    FOptiuni = {};
    ForEachVisible(uqConfigClient(), [&](const TSettingsRow& row) {
        // An empty value chooses nothing, even if a row has an empty field. The loop can't be left
        // early, so a filled FCod makes it ignore what follows the first match.
        if (wanted.isEmpty() || !FCod.isEmpty() || row.Text(field) != wanted)
            return;
        FCod = row.Text("Cod");
        FDenumire = row.Text("Denumire");
        FOptiuni = OptionsIn(row);
    });
    // Also called when nothing was found. The new state is complete by now, so the handler can
    // read it.
    if (OnChoice)
        OnChoice();
}
