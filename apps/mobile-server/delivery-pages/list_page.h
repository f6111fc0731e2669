#pragma once

#include "apps/mobile-server/delivery-pages/main_module.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/grid.h"

/// The delivery orders, from where each is opened.
class TfrmMainForm : public TWebPage {
public:
    TfrmMainForm(TWebSession& session, TUniMainModule& module);

private:
    void BuildBar();
    void BuildGrid();

    void AskForNumber();
    void AddOrder(const QString& typed);
    void EditSelected();
    void Edit(int number);
    void Export();

    TUniMainModule& FModule;
    TQuery& FOrders;

    TWebPanel& FBar = Add<TWebPanel>(TWebLayout::Row);
    TWebLabel& FTitle = FBar.Add<TWebLabel>("Dispoziții de livrare");
    TWebMenu& FMenu = FBar.Add<TWebMenu>("ummDiverse");
    TWebButton& FAdd = FBar.Add<TWebButton>("btnAdauga", "Adaugă");
    TWebButton& FEdit = FBar.Add<TWebButton>("btnModifica", "Modifică");
    TWebGrid& FGrid = Add<TWebGrid>("dbgDispLiv");
};
