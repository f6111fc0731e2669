/*
 * Turns short texts into field definitions and creates empty client datasets from them.
 * ColumnsFrom splits each list at the commas, and AddColumn appends one definition per piece, so
 * the columns keep the order of the text. An unknown kind ends the whole call with EDatabaseError.
 */
#include "engine/core/tables/columns.h"

#include "platform/data/client_dataset.h"

namespace {

void AddColumn(TFieldDefs& columns, QStringView description) {
    static const QHash<QString, TFieldKind> kinds{
        {"W", TFieldKind::WideString}, {"S", TFieldKind::String}, {"WM", TFieldKind::WideMemo},
        {"M", TFieldKind::Memo},       {"I", TFieldKind::Int32},  {"L", TFieldKind::Int64},
        {"Wd", TFieldKind::UInt16},    {"F", TFieldKind::Float},  {"B", TFieldKind::Boolean},
        {"DT", TFieldKind::DateTime},  {"G", TFieldKind::Graphic}};
    const qsizetype blank = description.indexOf(' ');
    const QStringView type = description.mid(blank + 1);
    // "Cod W30" splits into the name "Cod", the kind "W" and the size 30. Without digits the size
    // is 0.
    const qsizetype digits =
        std::ranges::find_if(type, [](QChar c) { return c.isDigit(); }) - type.begin();
    const auto kind = kinds.find(type.left(digits).toString());
    // Without a blank, a lone "F" would pass for both name and kind, hence the first test.
    if (blank < 0 || kind == kinds.end())
        throw EDatabaseError("No such kind of column: " + description.toString());
    columns.Add(description.left(blank).toString(), *kind, type.mid(digits).toInt());
}

} // namespace

TFieldDefs ColumnsFrom(std::initializer_list<QString> lists) {
    TFieldDefs columns;
    for (const QString& list : lists)
        for (QStringView description : QStringView(list).split(',', Qt::SkipEmptyParts))
            AddColumn(columns, description.trimmed());
    return columns;
}

// "Lung# F" from 1 to 3 gives "Lung1 F, Lung2 F, Lung3 F". When last is below first the text is
// empty, and ColumnsFrom adds nothing for it.
QString NumberedColumns(const QString& list, int first, int last) {
    QStringList lists;
    for (int number = first; number <= last; ++number)
        lists << QString(list).replace('#', QString::number(number));
    return lists.join(", ");
}

void CreateTable(TClientDataSet& table, const TFieldDefs& columns, bool logsChanges) {
    table.Close();
    table.FieldDefs() = columns;
    table.CreateDataSet();
    table.SetLogChanges(logsChanges);
}
