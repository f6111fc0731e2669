#pragma once

#include "apps/monitor/common/tracking_tab.h"
#include "platform/data/query.h"
#include "tracking/client-core/summaries/summary.h"

class QSplitter;
class TDBGridFilter;
class TFrameCentr;
class TVistelBaza;

/// The summaries of orders or of production cycles, beside those that stand in none yet.
class TSummaryTab : public TTrackingTab {
    Q_OBJECT
public:
    /// Connection and view must outlive the tab.
    TSummaryTab(TOVConnection& connection, TVistelBaza& view, TTipCentralizator kind);
    ~TSummaryTab() override;

    /// Brings what is seen up to date. Without the right to edit there are only the summaries, and
    /// they can't be changed.
    void Activate() override;
    void SaveLayout() override;
    void PostEdits(); ///< before the program ends

    int SourceWidth() const; ///< 0 before it was seen
    void SetSourceWidth(int width) { FSourceWidth = width; }

protected:
    void Read() override;
    void Retitle() override;

private:
    QWidget* MakeSource();
    QString SourceStatement() const;
    void RefreshSource();
    void CheckSummaryChosen() const;
    void CheckNotTaken(const QVariant& key);
    void AddSummary();
    void AddSelected();
    void AddCycle(int number);
    void AskForCycle();
    void DeleteLine();

    TOVConnection& FConnection;
    TVistelBaza& FView;
    TTipCentralizator FKind;
    TQuery FSourceRows;
    QWidget* btnCentrNou;
    QWidget* FSource;
    TDBGridFilter* FSourceGrid;
    TFrameCentr* FFrame;
    QSplitter* FSplitter;
    int FSourceWidth = 0; ///< that was kept
    bool FIsSized = false;
};
