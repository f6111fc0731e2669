#pragma once

#include "engine/catalogue/table_kinds.h"
#include "platform/data/field_defs.h"

#include <QStringList>

// The words in which this folder describes tables. Names are separated by blanks.

namespace Column {

using TGroup = std::vector<TFieldDef>;

TGroup Of(TFieldKind kind, const QString& names, int size = 0);
inline TGroup Text(int size, const QString& names) {
    return Of(TFieldKind::WideString, names, size);
}
inline TGroup Ascii(int size, const QString& names) {
    return Of(TFieldKind::String, names, size);
}
inline TGroup Mark(const QString& names) {
    return Ascii(1, names);
}
inline TGroup Lines(const QString& names) {
    return Of(TFieldKind::WideMemo, names);
}
inline TGroup AsciiLines(const QString& names) {
    return Of(TFieldKind::Memo, names);
}
inline TGroup Whole(const QString& names) {
    return Of(TFieldKind::Int32, names);
}
inline TGroup Real(const QString& names) {
    return Of(TFieldKind::Float, names);
}
inline TGroup Nested(const QString& names) {
    return Of(TFieldKind::Blob, names);
}

/// "P0 P1 P2" for ("P%1", 0, 2).
QString Numbered(const QString& pattern, int first, int last);
TGroup Join(std::initializer_list<TGroup> groups);
TFieldDefs Table(std::initializer_list<TGroup> groups);

// What many tables share
TGroup Price();     ///< the list price, and the discount and taxes on it
TGroup Reporting(); ///< under which headings an article is consumed and listed
TGroup Bars();      ///< of what is cut from bars
TGroup Sheets();    ///< of what is cut from sheets
TGroup HardwareSetKey();
TGroup SizeRange(); ///< of the sash's rebate; 0 to 0 takes any

} // namespace Column

// The tables, by topic; none for a kind of another topic.
TFieldDefs SeriesColumns(TTabelBazaDate kind);
TFieldDefs ProfileColumns(TTabelBazaDate kind);
TFieldDefs GlassColumns(TTabelBazaDate kind);
TFieldDefs HardwareColumns(TTabelBazaDate kind);
TFieldDefs AccessoryColumns(TTabelBazaDate kind);
TFieldDefs PriceColumns(TTabelBazaDate kind);
TFieldDefs ReportColumns(TTabelBazaDate kind);
