#include "desktop/controls/grid/column_width.h"

#include "desktop/controls/grid/grid.h"

#include <QLocale>

namespace {

/// Characters that the field's values need.
int ValueLength(const TField& field) {
    switch (field.Kind()) {
    case TFieldKind::Memo:
    case TFieldKind::WideMemo:
        return 20;
    case TFieldKind::Date:
        return 10;
    case TFieldKind::DateTime:
    case TFieldKind::TimeStamp:
        return std::max(15,
                        int(QLocale()
                                .toString(QDateTime({2028, 12, 28}, {20, 48}), QLocale::ShortFormat)
                                .size()));
    default:
        if (IsNumberKind(field.Kind()))
            return IsWholeNumberKind(field.Kind()) ? 7 : 11;
        return field.Size();
    }
}

} // namespace

int LatimeUtila(const TDBGrid& grid) {
    return grid.isVisible() ? grid.viewport()->width() : 1000;
}

int LatimeImplicitaColoana(const TField* field, const TDBGrid& grid) {
    const int room = LatimeUtila(grid);
    int width = 70;
    if (field) {
        const QFontMetrics metrics = grid.fontMetrics();
        const int title = metrics.horizontalAdvance(TitluCamp(*field)) + 18;
        width = std::max(ValueLength(*field) * metrics.horizontalAdvance('0') + 9, title);
    }
    return std::max(std::min({width, room / 3, 300, room - 30}), 5);
}
