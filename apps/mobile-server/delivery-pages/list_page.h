#pragma once

#include "apps/mobile-server/delivery-pages/office_page.h"

/// The delivery orders, from where each is opened.
class TfrmMainForm : public TOfficePage {
public:
    explicit TfrmMainForm(TUniMainModule& module);

    void Reload() override { FOrders.Refresh(); }

private:
    void BuildBar();
    void BuildGrid();

    void AskForNumber();
    void AddOrder(const QString& typed);
    void EditSelected();
    void Edit(int number);
    void Export();

    TQuery& FOrders;

    TWebLabel& FUser = FBar.Add<TWebLabel>("", "lblUtilizator");
    TWebMenu& FMenu = FBar.Add<TWebMenu>("ummDiverse");
    TWebButton& FAdd = FBar.Add<TWebButton>("btnAdauga", "Adaugă");
    TWebButton& FEdit = FBar.Add<TWebButton>("btnModifica", "Modifică");
    TWebGrid& FGrid = AddGrid(FContent, "dbgDispLiv");
};
