#pragma once

#include "apps/workstation/windows/base/work_window.h"
#include "tracking/client-core/reading/element/questions.h"

class QListWidget;
class QVBoxLayout;

/// The workstation's questions about the element that was read. The read is registered together
/// with the answers.
class TFormFormular : public TWorkWindow {
    Q_OBJECT
public:
    TFormFormular(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override; ///< answers stay that were chosen for the same element
    void Clear() override;

    bool AuRaspunsToate() const; ///< also without questions
    /// Whether the read, or a changed answer, isn't registered yet.
    bool IsWaiting() const { return FIsWaiting; }
    void Save(); ///< registers the read; raises what the server raises

signals:
    void SaveClicked();

private:
    void AddQuestion(const TIntrebare& question);
    void ShowState();

    QVBoxLayout* FQuestions;
    QWidget* pnlOK;
    std::vector<QListWidget*> FAnswers;
    TRowKey FElement;
    bool FIsWaiting = false;
};
