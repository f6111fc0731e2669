#pragma once

#include "apps/mobile-server/delivery-pages/office_page.h"
#include "platform/web/widgets/inputs.h"

/// One delivery order: above the offers to choose from, below the elements of the selected one.
class TfrmEditDispLiv : public TOfficePage {
public:
    TfrmEditDispLiv(TUniMainModule& module, int number);

    void Leave() override;
    void Reload() override;

private:
    // edit_page.cpp: how it looks
    void BuildBar();
    void BuildOffers();
    void BuildElements();
    void BuildElementGrid(TWebPanel& panel, const QString& name, const QString& caption,
                          TDataSet& rows, const QString& codeField);
    void IncarcaSetariForm();
    void SalveazaSetariForm();
    void ApplyKinds();
    void ShowState();

    // edit_page_actions.cpp: what users do
    void BuildMenu();
    /// A handler that first shows whether the order is delivered by now.
    std::function<void()> Action(std::function<void()> run);
    void FiltreazaOferte(const std::function<void()>& change);
    void Export();
    QString OfferName() const; ///< of the selected one
    void InclExclOffer(TDispLivBaza::TInclExclToataOf choice);
    void AskForDelivered();
    void AskForUndelivered(const QString& caption);
    using TInclude = QStringList (TDispLivBaza::*)(const QStringList&);
    void AskForCodes(const QString& caption, const QString& label, const QString& field,
                     TInclude include);
    void AskToDeleteBox(TNrCutieDiverseComp box, const QString& question);

    TWebLabel& FNumberLabel = FBar.Add<TWebLabel>("Nr.");
    TWebEdit& FNumber = FBar.Add<TWebEdit>("edtNrDispLiv");
    TWebLabel& FState = FBar.Add<TWebLabel>("", "lblLivrata");
    TWebMenu& FMenu = FBar.Add<TWebMenu>("ummDiverse");

    TWebPanel& FFilters = FContent.Add<TWebPanel>(TWebLayout::Row);
    TWebComboBox& FPeriod = FFilters.Add<TWebComboBox>("cbxPerioada");
    TWebCheckBox& FOnlyThis =
        FFilters.Add<TWebCheckBox>("cbxDoarDispCurenta", "Doar dispoziția curentă");
    TWebCheckBox& FOnlyWithout =
        FFilters.Add<TWebCheckBox>("cbxFaraDispLivrare", "Fără dispoziție de livrare");

    TWebGrid& FOffers = AddGrid(FContent, "dbgOferte");

    TWebPanel& FElements = FContent.Add<TWebPanel>(TWebLayout::Border, "pnlSouthOferte");
    TWebPanel& FChoices = FElements.Add<TWebPanel>(TWebLayout::Row);
    TWebButton& FInclude = FChoices.Add<TWebButton>("btnIncludeOfInLiv", "Selectează pe toate");
    TWebButton& FExclude = FChoices.Add<TWebButton>("btnExcludeOfDinLiv", "Deselectează pe toate");
    TWebCheckBox& FWithAccessories = FChoices.Add<TWebCheckBox>("cbxAccesorii", "Accesorii");
    TWebCheckBox& FWithGlass = FChoices.Add<TWebCheckBox>("cbxTermopane", "Termopane");
    TWebPanel& FGlass = FElements.Add<TWebPanel>(TWebLayout::Border, "pnlTermopane");
    TWebPanel& FAboveGlass = FElements.Add<TWebPanel>(TWebLayout::Border);
    TWebPanel& FAccessories = FAboveGlass.Add<TWebPanel>(TWebLayout::Border, "pnlAccesorii");
    TWebPanel& FWindows = FAboveGlass.Add<TWebPanel>(TWebLayout::Border);
};
