#pragma once

#include <QString>

/// Shows how far long work has come. Whoever works without one gets none.
class IGenericProgressBar {
public:
    virtual ~IGenericProgressBar() = default;

    virtual void ShowPB() = 0;
    virtual void HidePB() = 0;
    virtual void SetTitlePB(const QString& title) = 0;

    virtual void SetMinPB(int minimum) = 0;
    virtual void SetMaxPB(int maximum) = 0;
    virtual int GetMaxPB() const = 0;
    virtual void SetPositionPB(int position) = 0;
    virtual void SetStepPB(int step) = 0;
    virtual void StepItPB() = 0; ///< on by the step
    virtual void StepItByPB(int amount) = 0;
    virtual void SetAndShowPB(int minimum, int maximum, int step, int position) = 0;

    /// Whether a window that shows it handles the user's events at each step.
    virtual void SetDoProcessMessages1(bool process) = 0;
};

/// A progress display without a window: it counts, for a window or a test to read.
class TGenericProgressBar : public IGenericProgressBar {
public:
    void ShowPB() override { FVisible = true; }
    void HidePB() override { FVisible = false; }
    void SetTitlePB(const QString& title) override { FTitle = title; }

    void SetMinPB(int minimum) override { FMin = minimum; }
    void SetMaxPB(int maximum) override { FMax = maximum; }
    int GetMaxPB() const override { return FMax; }
    void SetPositionPB(int position) override { FPosition = position; }
    void SetStepPB(int step) override { FStep = step; }
    void StepItPB() override { StepItByPB(FStep); }
    void StepItByPB(int amount) override { FPosition += amount; }
    void SetAndShowPB(int minimum, int maximum, int step, int position) override;
    void SetDoProcessMessages1(bool) override {}

    bool Visible() const { return FVisible; }
    const QString& Title() const { return FTitle; }
    int Min() const { return FMin; }
    int Position() const { return FPosition; }

private:
    QString FTitle;
    int FMin = 0;
    int FMax = 100;
    int FStep = 1;
    int FPosition = 0;
    bool FVisible = false;
};
