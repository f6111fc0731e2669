#pragma once

#include "apps/workstation/settings/workstation_settings.h"
#include "apps/workstation/windows/base/work_window.h"

#include <QElapsedTimer>
#include <QTimer>
#include <QWidget>

class TWindowFrame;

/// The workstation's windows. What has changed is shown when the program has nothing better to do:
/// one window at a time, those that ask the server for much last, and none that isn't seen.
class TWorkDesk : public QWidget {
    Q_OBJECT
public:
    /// Both must outlive it.
    TWorkDesk(TDataModuleTarkonClient& data, TWorkstationSettings& settings);
    ~TWorkDesk() override;

    // Opening a window that is open, and closing one that isn't, does nothing.
    void OpenWindow(TDeskWindow window);
    void CloseWindow(TDeskWindow window);
    void BringToFront(TDeskWindow window); ///< when it is open
    void Cascade();
    void FollowScreen(const QSize& growth);           ///< by so much more or less than before
    bool IsTabChosen() const { return FIsTabChosen; } ///< by a user, since the start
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

    /// A window couldn't be shown anew, and is empty; or its layout couldn't be saved.
    std::function<void(const Exception& error)> OnError;

signals:
    void WindowOpened(TWorkWindow* window);

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    struct TState {
        TWorkWindow* Form = nullptr;
        TWindowFrame* Frame = nullptr;
        QRect Home; ///< where it stands unless it is moved
        bool IsAtHome = false;
        int Order = 0; ///< of those that share a home, the highest one is shown
        bool HasChanged = false;
    };

    TWorkWindow* NewForm(TDeskWindow window);
    void Arrange();
    void Raise(TState& state);
    void PutInPlace(TDeskWindow window);
    void TakePlace(TDeskWindow window, bool isAtHome);
    void Try(const std::function<void()>& action);
    void RefreshNext();
    TState* NextChanged(bool slow);

    TDataModuleTarkonClient& FData;
    TWorkstationSettings& FSettings;
    QSize FRoom; ///< that windows share: the desk above a line of message
    int FLastOrder = 0;
    bool FIsTabChosen = false;
    std::array<TState, DeskWindowCount> FWindows;
    QTimer FNext;
    QElapsedTimer FSinceCode;
};
