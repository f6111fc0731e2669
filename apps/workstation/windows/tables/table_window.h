#pragma once

#include "apps/workstation/windows/base/work_window.h"

class QVBoxLayout;
class TDBGrid;

/// The program's file with the layouts of its grids, in FolderSetari.
inline constexpr char FisierMachete[] = "Tallix.INI.ini";

/// A window with a table. Each table that it shows has a layout of its own, kept in a section of
/// FisierMachete.
class TTableWindow : public TWorkWindow {
    Q_OBJECT
public:
    TTableWindow(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Clear() override;
    void SaveLayout() override;

protected:
    void ShowTable(TDataSet& table, const QString& section);

    TDBGrid* Grid;
    QVBoxLayout* Layout;

private:
    QString Columns() const;

    QString FSection;
    QString FSavedColumns; ///< as they were restored or saved last
};
