/*
 * Builds descriptions of columns and tables as plain values, without touching a database. A
 * function of the column namespace starts a type from its kind and size, and each chained call
 * returns a changed copy, so a type or table can serve as the base of several others. Add is
 * different: it changes the table it is called on. RegisterSpellings collects the names from
 * finished descriptions.
 */
#include "foundation/schema/table.h"

#include "platform/data/spelling.h"

namespace {

TColumnType Type(TFieldKind kind, int size = 0) {
    // Both fills start empty, so a column has none until Filled or FilledFrom gives it one.
    return {{.Kind = kind, .Size = size}, {}, {}};
}

} // namespace

TColumnType TColumnType::Required() const {
    TColumnType type = *this;
    type.Definition.NotNull = true;
    return type;
}

TColumnType TColumnType::Default(const QString& text) const {
    TColumnType type = *this;
    type.Definition.Default = text;
    return type;
}

TColumnType TColumnType::Filled(const QVariant& value) const {
    TColumnType type = *this;
    type.Fill = value;
    return type;
}

TColumnType TColumnType::FilledFrom(const QString& expression) const {
    TColumnType type = *this;
    type.FillExpression = expression;
    return type;
}

TColumnType TColumnType::Fixed() const {
    // Kind and length stay: AnsiText(1).Fixed() is still a String of size 1.
    TColumnType type = *this;
    type.Definition.VariableLength = false;
    return type;
}

namespace column {

TColumnType WideText(int length) {
    return Type(TFieldKind::WideString, length);
}

TColumnType WideMemo(int length) {
    return Type(TFieldKind::WideMemo, length);
}

TColumnType AnsiText(int length) {
    return Type(TFieldKind::String, length);
}

TColumnType KeyText(int length) {
    TColumnType type = AnsiText(length);
    type.Definition.DatabaseCharacterSet = true;
    return type;
}

TColumnType Flag() {
    return Type(TFieldKind::Boolean);
}

TColumnType FixedFlag() {
    return AnsiText(1).Fixed();
}

TColumnType Integer() {
    return Type(TFieldKind::Int32);
}

TColumnType BigInteger() {
    return Type(TFieldKind::Int64);
}

TColumnType Number() {
    return Type(TFieldKind::Float);
}

TColumnType Decimal(int digits, int precision) {
    // For this kind the size counts digits: Decimal(12) has 12 in all, 2 of them after the point,
    // which leaves 10 before it.
    TColumnType type = Type(TFieldKind::Bcd, digits);
    type.Definition.Precision = precision;
    return type;
}

TColumnType DateTime() {
    return Type(TFieldKind::DateTime);
}

TColumnType Blob(int bytes) {
    return Type(TFieldKind::Blob, bytes);
}

TColumnType Counter() {
    return Type(TFieldKind::AutoIncrement);
}

} // namespace column

TTableDef TTableDef::Named(const QString& name) const {
    // Columns, indexes and first rows are copied with it; the indexes keep their names.
    TTableDef table = *this;
    table.Name = name;
    return table;
}

TTableDef& TTableDef::Add(const std::vector<TColumnDef>& columns) {
    // Appends in the given order, without looking for a name that is already there.
    Columns.insert(Columns.end(), columns.begin(), columns.end());
    return *this;
}

void RegisterSpellings(const std::vector<TTableDef>& tables) {
    QStringList names;
    for (const TTableDef& table : tables) {
        // Takes what follows the last point, so "ovtarkon.Log_2027" gives "Log_2027"; a name
        // without a schema stays whole.
        names.append(table.Name.section('.', -1));
        for (const TColumnDef& column : table.Columns)
            names.append(column.Name);
    }
    // This is the overload for a list of names, not a call of itself.
    RegisterSpellings(names);
}
