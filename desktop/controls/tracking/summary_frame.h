#pragma once

#include "tracking/client-core/summaries/summary.h"

#include <QWidget>

class TDBGridFilter;
class TOVConnection;

/// The summaries of orders or of production cycles, and below them the lines of the current one.
/// While the frame is seen, old counters are recalculated.
class TFrameCentr : public QWidget {
    Q_OBJECT
public:
    /// The connection must outlive the frame. The file, below FolderSetari, keeps its layout.
    TFrameCentr(TOVConnection& connection, TTipCentralizator kind, const QString& layoutFile,
                QWidget* parent = nullptr);
    ~TFrameCentr() override;

    /// Opens the list as it was laid out last.
    void InitAndOpenListaCentr();
    void SaveSettings();

    /// Adds summaries and lines, and reads them again.
    TCentralizator& Centralizator() const;
    TDBGridFilter& dbgfListaCentr() const;
    TDBGridFilter& dbgfCentr() const; ///< the lines

    void SeteazaReadOnly(); ///< from now on nothing can be changed
    /// After a login: leaves to be changed what that user may change.
    void RefaceReadOnly_Centr();

private:
    struct TParts;
    std::unique_ptr<TParts> FParts;
};
