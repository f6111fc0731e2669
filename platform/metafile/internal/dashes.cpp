#include "platform/metafile/internal/dashes.h"

#include <numeric>

namespace {

constexpr double MaxDashes = 100'000;

} // namespace

QList<QPolygonF> Dashes(const QPainterPath& path, const QList<qreal>& pattern) {
    const QList<QPolygonF> figures = path.toSubpathPolygons();
    const double period = std::accumulate(pattern.begin(), pattern.end(), 0.0);
    if (period <= 0 || path.length() / period > MaxDashes)
        return figures;

    QList<QPolygonF> dashes;
    for (const QPolygonF& figure : figures) {
        qsizetype place = 0; // in the pattern; pieces stand at the even ones
        double left = pattern[0];
        QPolygonF dash{figure.value(0)};
        const auto endDash = [&] {
            if (dash.size() > 1)
                dashes << dash;
            dash.clear();
        };
        for (qsizetype i = 1; i < figure.size(); ++i) {
            QLineF line(figure[i - 1], figure[i]);
            while (line.length() > left) {
                const QPointF next = line.pointAt(left / line.length());
                if (place % 2 == 0) {
                    dash << next;
                    endDash();
                } else {
                    dash << next;
                }
                line.setP1(next);
                place = (place + 1) % pattern.size();
                left = pattern[place];
            }
            left -= line.length();
            if (place % 2 == 0)
                dash << line.p2();
        }
        endDash();
    }
    return dashes;
}
