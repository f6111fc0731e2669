#pragma once

#include "apps/web-workstation/frames/frame.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/grid.h"
#include "platform/web/widgets/inputs.h"
#include "platform/web/widgets/views.h"
#include "tracking/client-core/view/tracking_view.h"

/// How far the orders have come, above all that of the element that was read: its windows as small
/// drawings, who has read them, and its accessories.
class TFrameUrmarire : public TFrame {
public:
    explicit TFrameUrmarire(TUniMainModule& module);

    void Afiseaza() override;
    void Clear() override { FIsOutdated = FOrders.DataSet(); }
    void DupaCod() override;
    void Leave() override;

private:
    void BuildFilter();
    void BuildLists();
    void EnableFilters();
    int CycleAsked() const; ///< −1 for none
    void Refresh();
    void BeforeOrder();
    void AfterOrder(int highestNrCrt);
    void ShowWindows(int highestNrCrt);
    void ShowDetails(TWebGrid& grid, TDataSet& rows);

    TVistelBaza FVistelBaza;
    bool FIsOutdated = false; ///< a read may have been cancelled, or a defect marked

    TWebPanel& FFilter = Add<TWebPanel>(TWebLayout::Row, "upSus");
    TWebComboBox& FPeriod = FFilter.Add<TWebComboBox>("cboxPerioadaOf", "Create în:");
    TWebDateEdit& FDate = FFilter.Add<TWebDateEdit>("dtpDataProductie", "Dată");
    TWebEdit& FCycle = FFilter.Add<TWebEdit>("edtCodCicluProd", "Cod Ciclu");
    TWebButton& FRefresh = FFilter.Add<TWebButton>("btnRefresh_2", "");
    TWebGrid& FAccessories = Add<TWebGrid>("dbgAccesorii");
    TWebGrid& FPasses = Add<TWebGrid>("dbgPosturiFer");
    TWebGrid& FOrders = Add<TWebGrid>("dbgfOferte");
    TWebPictures& FWindows = Add<TWebPictures>("dbgDesenFer");
};
