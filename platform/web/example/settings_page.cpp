/*
 * Builds a dialog of three tabs above a row of buttons, one method per tab. The first tab binds
 * its controls to the plant's dataset, so they work on the same current row as the caller's page;
 * the second holds sample inputs of its own; the third talks to an agent through callbacks. Texts
 * are translated last, when the controls exist.
 */
#include "platform/web/example/settings_page.h"

#include "platform/base/errors.h"
#include "platform/web/example/words.h"

TSettingsPage::TSettingsPage(TWebSession& session, TSamplePlant& plant)
    : TWebPage(session, "frmSetari") {
    SetDialog("760", "640");
    SetCaption("Setări");
    FButtons.SetRegion(TWebRegion::South);
    auto& close = FButtons.Add<TWebButton>("btnInchide", "Închide");
    close.SetPrimary(true);
    close.OnClick = [this] { Close(TWebResult::OK); };
    auto& fail = FButtons.Add<TWebButton>("btnEroare", "Eroare");
    fail.OnClick = [] { throw Exception("Sertarul cu șuruburi este gol."); };
    for (TWebPanel* tab : {&FWindow, &FFields, &FPrinter}) {
        tab->SetPadded(true);
        tab->SetScrollable(true);
    }
    BuildWindowTab(plant);
    BuildFieldsTab();
    BuildPrinterTab();
    TranslatePage(Translator(session.Cookie("Example_Lang")));
}

void TSettingsPage::BuildWindowTab(TSamplePlant& plant) {
    FWindow.SetCaption("Fereastra");
    FWindow.Add<TWebEdit>("edtDenumire", "Denumire").ShowField(plant.Windows(), "Denumire");
    auto& width = FWindow.Add<TWebEdit>("edtLatime", "Lățime");
    width.SetKind(TWebEdit::TKind::Number);
    width.ShowField(plant.Windows(), "Latime");
    auto& remarks = FWindow.Add<TWebMemo>("memObservatii", "Observații");
    remarks.SetRows(3);
    remarks.ShowField(plant.Windows(), "Observatii");
    FWindow.Add<TWebCheckBox>("cbxCitit", "Citit").ShowField(plant.Windows(), "Citit");
    // Shares the dataset with the fields above, so moving here changes the row they show.
    FWindow.Add<TWebNavigator>("navFerestre").SetDataSet(&plant.Windows());
}

void TSettingsPage::BuildFieldsTab() {
    FFields.SetCaption("Date");
    FFields.Add<TWebDateEdit>("dtpData", "Dată").SetValue({2026, 5, 14});
    FFields.Add<TWebRadioGroup>("rgContor", "Contorizare",
                                QStringList{"Număr de citiri", "Ore de manoperă"});
    auto& size = FFields.Add<TWebLabel>("", "lblMarime");
    auto& upload = FFields.Add<TWebUpload>("uploadSunet", "Trimite un fișier");
    // Holds the label by reference; the tree below writes to the same one, so the last event
    // shows.
    upload.OnFile = [&size](const TWebUpload::TFile& file) {
        size.SetCaption(QString("%1: %2").arg(file.Name).arg(file.Content.size()));
    };
    auto& tree = FFields.Add<TWebTree>("treForma");
    tree.SetNodes({{"Base", 1, {{"SidePanel", 2}, {"CenterPanel", 3}}}});
    tree.OnChange = [&size, &tree] { size.SetCaption(QString::number(tree.Selected())); };
}

void TSettingsPage::BuildPrinterTab() {
    FPrinter.SetCaption("Imprimantă");
    auto& host = FPrinter.Add<TWebEdit>("edtPrinterServer", "Server");
    auto& state = FPrinter.Add<TWebLabel>("", "lblStare");
    host.SetValue("localhost");
    // Copied into OnChange and called once at the end, after the callbacks are set, so that the
    // first result isn't missed.
    const auto connect = [this, &host] { FAgent.Connect(host.Value().trimmed(), 56001); };
    host.OnChange = connect;
    FAgent.OnConnection = [this, &state] {
        state.SetCaption(FAgent.Connected() ? "OK" : FAgent.Reason());
        // Asked only over an open connection; the reply comes to OnMessage and replaces OK in the
        // label.
        if (FAgent.Connected())
            (void)FAgent.Send({{"action", "GetSettings"}});
    };
    // A message without PrnList empties the label, since a missing value reads as an empty text.
    FAgent.OnMessage = [&state](const QJsonObject& message) {
        state.SetCaption(message["PrnList"].toString());
    };
    connect();
}
