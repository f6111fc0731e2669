/*
 * Declares the form for settings that belong to the server, not to one browser or user. The
 * widgets are made by the member initialisers, which run in the order of declaration, so that
 * order is also the one in which they are added to the tab. A group has to be declared before the
 * fields placed in it. Open and Save then move the values.
 */
#pragma once

#include "apps/web-workstation/pages/settings/settings_tab.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/inputs.h"

/// What all who connect to this server share.
class TServerTab : public TSettingsTab {
public:
    explicit TServerTab(TUniMainModule& module);

    void Open() override;
    void Save() override;

private:
    TWebLabel& FNote =
        AddNote("Aceste setări sunt comune tuturor celor care se conectează la acest server.");
    TWebPanel& FStart = AddGroup("Setări inițiale la pornire");
    TWebComboBox& FLanguage = FStart.Add<TWebComboBox>("cbxLimba", "Limbă");
    TWebComboBox& FTheme = FStart.Add<TWebComboBox>("cbxTheme", "Temă");
    // The order of the numbers matters, so Save doesn't sort them.
    TWebEdit& FPosts =
        AddGroup()
            .Add<TWebPanel>(TWebLayout::Column)
            .Add<TWebEdit>("edtListaPosturiAuto",
                           "Listă de posturi separate cu virgulă și ordonată în ordinea de "
                           "execuție pentru marcarea "
                           "automată ca fiind citite a celor din urmă care nu au fost marcate");
    TWebPanel& FCounter = AddGroup("Afișare contor Citiri");
    TWebCheckBox& FSecondUser = FCounter.Add<TWebCheckBox>(
        "cbxPostSecundar", "Verifică și citirea secundară (utilizatorul 2)");
    TWebCheckBox& FByStation =
        FCounter.Add<TWebCheckBox>("cbxPerStatie", "Verifică per stație (nu per utilizator)");
    TWebEdit& FFactor =
        FCounter.Add<TWebEdit>("edtCoefMulAfisCitiri", "Coeficient de multiplicare:");
    // Open and Save cast between the index and TTipTotalCitiri, so these texts must stay in the
    // order of its values.
    TWebRadioGroup& FTotal = FCounter.Add<TWebRadioGroup>(
        "rgContorizare", "Contorizare",
        QStringList{"Număr de citiri", "Ore de manoperă", "Preț manoperă"});
};
