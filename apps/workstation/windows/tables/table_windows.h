#pragma once

#include "apps/workstation/windows/tables/table_window.h"

class QPushButton;
class TFrameCentr;
class TTableView;

/// A table of the element that was read, or the glass units of its window.
class TFormTabel : public TTableWindow {
    Q_OBJECT
public:
    using TTableWindow::TTableWindow;
    void Refresh() override;
};

/// The window's accessories.
class TFormTabel3Acc : public TTableWindow {
    Q_OBJECT
public:
    using TTableWindow::TTableWindow;
    void Refresh() override;
};

/// The windows on their way from an earlier workstation to this one.
class TFormTabelBuffer : public TTableWindow {
    Q_OBJECT
public:
    TFormTabelBuffer(TDataModuleTarkonClient& data, TWorkstationSettings& settings);
    void Refresh() override;
    void Clear() override;

private:
    QPushButton* btnMarcheaza;
};

/// What was read at each workstation.
class TFormTabelContorCitiri : public TTableWindow {
    Q_OBJECT
public:
    using TTableWindow::TTableWindow;
    void Refresh() override;
};

/// The windows of the order that weren't read here yet.
class TFormTabFerRamase : public TWorkWindow {
    Q_OBJECT
public:
    TFormTabFerRamase(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override;
    void Clear() override;
    void SaveLayout() override;

private:
    TTableView* cxGridFerRamase;
    bool FIsRestored = false;
};

/// A summary of orders or of production cycles.
class TFormCentralizator : public TWorkWindow {
    Q_OBJECT
public:
    TFormCentralizator(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override;
    void SaveLayout() override;

private:
    TFrameCentr* FFrame;
};
