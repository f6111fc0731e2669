#pragma once

#include <QVariant>

#include <initializer_list>
#include <unordered_map>
#include <vector>

class TZDClientDataSet;

struct TCellValue {
    const char* Column; ///< a literal
    QVariant Value;
};
using TCellValues = std::vector<TCellValue>;

/// Fills the row of a table that is being edited, and looks each column up only once. Reals are
/// rounded to ten decimals, and what is no number stays null.
class TRowFiller {
public:
    explicit TRowFiller(TZDClientDataSet& table) : Table(table) {}

    TZDClientDataSet& Table;

    void Set(const char* column, const QVariant& value);
    void Set(std::initializer_list<TCellValue> values);
    void Set(const TCellValues& values);
    void SetByName(const QString& column, const QVariant& value) const;

private:
    std::unordered_map<const char*, int> FIndexes;
};
