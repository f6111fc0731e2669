#pragma once

#include "apps/workstation/windows/base/work_window.h"
#include "tracking/client-core/reading/element/questions.h"

class QListWidget;
class QPushButton;
class QVBoxLayout;

/// The workstation's questions about the element that was read. The read is registered together
/// with the answers.
class TFormFormular : public TWorkWindow {
    Q_OBJECT
public:
    TFormFormular(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Ask(); ///< about the element that was found; its stored answers are chosen already
    void Refresh() override {}
    void Clear() override;

    bool AuRaspunsToate() const; ///< also without questions
    /// Whether the read, or a changed answer, isn't registered yet.
    bool IsWaiting() const { return FIsWaiting; }
    void Save(); ///< registers the read; raises what the server raises

signals:
    void AnswerChosen();
    void SaveClicked();
    void Cancelled(); ///< the read isn't registered

private:
    void AddQuestion(const TIntrebare& question);
    void ShowState();

    QVBoxLayout* FQuestions;
    QWidget* pnlOK;
    QPushButton* btnAnuleaza;
    QPushButton* btnSalveaza;
    std::vector<QListWidget*> FAnswers;
    bool FIsWaiting = false;
};
