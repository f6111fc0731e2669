#pragma once

#include "apps/workstation/windows/base/work_window.h"
#include "tracking/client-core/view/tracking_view.h"

#include <set>

class QBoxLayout;
class QCheckBox;
class QComboBox;
class QLineEdit;
class QPushButton;
class QSplitter;
class QVBoxLayout;
class TDateEdit;
class TDBGrid;
class TDBGridFilter;
class TWindowTiles;

/// How far the orders have come, and the windows and accessories of the selected one.
class TFormUrmarire : public TWorkWindow {
    Q_OBJECT
public:
    TFormUrmarire(TDataModuleTarkonClient& data, TWorkstationSettings& settings);
    ~TFormUrmarire() override;

    void Refresh() override; ///< goes to the element that was read last
    void SaveLayout() override;

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QLayout* MakeFilters();
    void AddOrder(QVBoxLayout& layout);
    void ShowPeriods();
    void RefreshOrders();
    void ShowOrders();
    void ChooseFilter(const std::function<void()>& choose);
    void TypeCycle(const QString& text);
    void ShowOrder(int highestNrCrt);
    void ShowTitles(TDBGrid& grid);

    TVistelBaza FView;
    QComboBox* cboxPerioadaOf;
    TDateEdit* dtpDataProductie;
    QLineEdit* edtCodCicluProd;
    QCheckBox* cbxDoarComandCurenta;
    QPushButton* btnRefresh_2;
    TDBGridFilter* dbgfOferte;
    TWindowTiles* dgDesenFer;
    TDBGrid* dbgPosturiFer;
    TDBGrid* dbgAccesorii;
    QBoxLayout* FLists = nullptr;
    QSplitter* FSplitter;
    std::set<const TDBGrid*> FRestored; ///< have their columns as they were laid out last
};
