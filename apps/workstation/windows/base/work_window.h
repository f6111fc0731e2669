#pragma once

#include "apps/workstation/settings/workstation_settings.h"
#include "tracking/client-core/reading/data_module.h"

#include <QWidget>

/// One of the workstation's windows. It shows something of the element that was read last, or of
/// the work that waits here. The program tells it when that has changed, and asks it to show the
/// change once it is seen.
class TWorkWindow : public QWidget {
    Q_OBJECT
public:
    /// Both must outlive the window.
    TWorkWindow(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    virtual void Refresh() = 0; ///< raises what the server raises
    virtual void Clear() {}     ///< nothing of the last element stays to be seen
    virtual void SaveLayout() {}

signals:
    void Saved(const QString& what); ///< for what can't be seen otherwise

protected:
    TDataModuleTarkonClient& Data;
    TWorkstationSettings& Settings;
};
