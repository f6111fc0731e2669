#pragma once

#include "platform/data/query.h"
#include "tracking/client-core/summaries/summary.h"

#include <QWidget>

class QSplitter;
class TDBGridFilter;
class TFrameCentr;
class TVistelBaza;

/// The summaries of orders or of production cycles, beside those that stand in none yet.
class TSummaryTab : public QWidget {
    Q_OBJECT
public:
    /// Connection and view must outlive the tab.
    TSummaryTab(TOVConnection& connection, TVistelBaza& view, TTipCentralizator kind);
    ~TSummaryTab() override;

    /// Each time that the tab is shown: brings what is seen up to date. Without the right to edit
    /// there are only the summaries, and they can't be changed. Raises what the server raises.
    void Activate();
    void PostEdits(); ///< before the program ends
    void SaveLayout();

    int SourceWidth() const; ///< 0 before it was seen
    void SetSourceWidth(int width) { FSourceWidth = width; }

private:
    QWidget* MakeSource();
    QString SourceStatement() const;
    void RefreshSource();
    void RefreshAll();
    void AddSummary();
    void AddSelected();
    void AddCycle(int number);
    void AskForCycle();
    void DeleteLine();

    TOVConnection& FConnection;
    TVistelBaza& FView;
    TTipCentralizator FKind;
    TQuery FSourceRows;
    QWidget* FButtons;
    QWidget* FSource;
    TDBGridFilter* FSourceGrid;
    TFrameCentr* FFrame;
    QSplitter* FSplitter;
    int FSourceWidth = 0; ///< that was kept
    bool FIsSized = false;
};
