#pragma once

#include "apps/workstation/settings/workstation_settings.h"

#include <QElapsedTimer>
#include <QMdiArea>
#include <QTimer>

class TDataModuleTarkonClient;
class TWorkWindow;

/// The workstation's windows. What has changed is shown when the program has nothing better to do:
/// one window at a time, those that ask the server for much last, and none that isn't seen.
class TWorkDesk : public QMdiArea {
    Q_OBJECT
public:
    /// Both must outlive it. Windows leave some room below them, at first.
    TWorkDesk(TDataModuleTarkonClient& data, TWorkstationSettings& settings, int roomBelow);
    ~TWorkDesk() override;

    // Opening a window that is open, and closing one that isn't, does nothing.
    void OpenWindow(TDeskWindow window);
    void CloseWindow(TDeskWindow window);
    void BringToFront(TDeskWindow window); ///< that is open
    bool IsOpen(TDeskWindow window) const { return FWindows[size_t(window)].Form; }
    /// Null while it is closed.
    template <class TForm>
    TForm* Find(TDeskWindow window) const {
        return static_cast<TForm*>(FWindows[size_t(window)].Form);
    }

    void Changed(std::initializer_list<TDeskWindow> windows);
    void ShowsAlready(TDeskWindow window); ///< no change waits to be shown
    void ClearWindows();                   ///< nothing of the last element stays to be seen
    void Pause();                          ///< a code is coming: windows wait
    void GoOn();                           ///< shows what waits

    void SaveLayouts(); ///< of the windows, and their places into the settings

signals:
    void Failed(const QString& error); ///< a window couldn't be shown anew, and is empty
    void WindowOpened(QWidget* window);

private:
    struct TState {
        TWorkWindow* Form = nullptr;
        QRect Place;            ///< where it was put
        bool IsInPlace = false; ///< where windows stand that nobody has moved
        int Order = 0;          ///< higher ones lie in front
        bool HasChanged = false;
    };

    TWorkWindow* NewForm(TDeskWindow window);
    void Arrange(const QRect& part);
    void BringActiveToFront();
    void SavePlace(TDeskWindow window);
    void Try(const std::function<void()>& action);
    void RefreshNext();
    TState* NextChanged(bool slow);

    TDataModuleTarkonClient& FData;
    TWorkstationSettings& FSettings;
    int FRoomBelow;
    QSize FRoom;
    int FLastOrder = 0;
    QTimer FArrange;
    std::array<TState, DeskWindowCount> FWindows;
    QTimer FNext;
    QElapsedTimer FSinceCode;
};
