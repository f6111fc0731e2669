#pragma once

#include "tracking/client-core/summaries/summary.h"

#include <QWidget>

class TDBGrid;
class TDBGridFilter;

/// The summaries of orders or of production cycles, and below them the lines of the current one.
/// While the frame is seen, old counters are recalculated.
class TFrameCentr : public QWidget {
    Q_OBJECT
public:
    /// The connection must outlive the frame. The file, named with its folder, keeps the layout.
    TFrameCentr(TOVConnection& connection, TTipCentralizator kind, const QString& layoutFile,
                QWidget* parent = nullptr);
    ~TFrameCentr() override;

    // These raise what the server raises.
    void InitAndOpenListaCentr(); ///< opens the list as it was laid out last
    /// Reads the list and the lines again, unless somebody is typing. Old counters are
    /// recalculated.
    void RefreshLines();
    void SaveSettings(); ///< the layout

    /// Adds summaries and lines, and reads them again.
    TCentralizator& Centralizator() const;
    TDBGridFilter& dbgfListaCentr() const;
    TDBGrid& dbgCentr() const; ///< the lines

protected:
    void showEvent(QShowEvent* event) override;
    void changeEvent(QEvent* event) override;

private:
    void TakeTurn();
    void RefreshUnlessLost();
    void ShowColumns();
    void StoreWhenLeft(TDBGrid& grid);

    struct TParts;
    std::unique_ptr<TParts> FParts;
};
