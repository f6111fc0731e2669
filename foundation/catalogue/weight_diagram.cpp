/*
 * Gathers corners from the numbered column pairs of the current row until a column is absent or
 * null, then tests the point against their polygon; a gap therefore hides all later corners, and
 * without X0 or Y0 the polygon is empty.
 */
#include "foundation/catalogue/weight_diagram.h"

#include "foundation/geometry/polygons.h"

bool PunctInPoligonDinCampuri(const TDataSet& diagram, double x, double y) {
    std::vector<TPointD> corners;
    for (int i = 0;; ++i) {
        const TField* cornerX = diagram.FindField(QString("X%1").arg(i));
        const TField* cornerY = diagram.FindField(QString("Y%1").arg(i));
        if (!cornerX || !cornerY || cornerX->IsNull() || cornerY->IsNull())
            return PunctInPoligon({x, y}, corners);
        corners.push_back({cornerX->AsFloat(), cornerY->AsFloat()});
    }
}
