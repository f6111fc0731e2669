#pragma once

#include "desktop/controls/grid/grid.h"

class TVistelBaza;
enum class TTipCitiri;

/// A list of an order's elements, with a column for each workstation that tells who read them
/// there. Its layout is kept from one run to the next.
class TElementGrid : public TDBGrid {
    Q_OBJECT
public:
    /// The view must outlive the grid. The section of the layout file is the object's name, unless
    /// another is given.
    TElementGrid(const TVistelBaza& view, TDataSet& elements, TTipCitiri kind,
                 const QString& objectName, const QString& section = {});

    void ShowColumns(); ///< after the elements were read: they may have other columns now
    void SaveLayout();
    void Retitle(); ///< in another language

private:
    void ProposeColumns();

    const TVistelBaza& FView;
    TTipCitiri FKind;
    QString FSection;
    QStringList FFields; ///< that the grid has columns for
};
