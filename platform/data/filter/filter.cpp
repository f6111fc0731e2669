#include "platform/data/filter/filter.h"

#include "platform/base/code_pages.h"
#include "platform/base/error_text.h"
#include "platform/base/errors.h"
#include "platform/data/database_error.h"
#include "platform/data/filter/filter_tree.h"
#include "platform/data/filter/functions.h"
#include "platform/data/filter/like_pattern.h"
#include "platform/data/internal/errors.h"
#include "platform/data/rows/field_value.h"
#include "platform/data/rows/row_order.h"

#include <algorithm>

namespace {

using TKind = TFilterNode::TKind;
using TRowValue = std::function<QVariant(const TRowView&)>;

/// Whether two values that compare so satisfy the comparison.
bool Satisfies(TKind comparison, int difference) {
    switch (comparison) {
    case TKind::Less:
        return difference < 0;
    case TKind::LessOrEqual:
        return difference <= 0;
    case TKind::Greater:
        return difference > 0;
    default:
        return difference >= 0;
    }
}

/// The same comparison with its sides exchanged.
TKind Mirrored(TKind comparison) {
    switch (comparison) {
    case TKind::Less:
        return TKind::Greater;
    case TKind::LessOrEqual:
        return TKind::GreaterOrEqual;
    case TKind::Greater:
        return TKind::Less;
    case TKind::GreaterOrEqual:
        return TKind::LessOrEqual;
    default:
        return comparison;
    }
}

/// The most frequent comparisons, without detours: of a column of T with a number.
template <class T>
TRowTest NumberComparison(const TRowLayout& layout, int field, TKind comparison, double limit) {
    const auto test = [&](auto satisfies) -> TRowTest {
        return [&layout, field, limit, satisfies](const TRowView& row) {
            const QByteArrayView stored = layout.Raw(row.Record(), field);
            if (stored.isNull())
                return false;
            T number;
            std::memcpy(&number, stored.data(), sizeof number);
            return satisfies(double(number), limit);
        };
    };
    switch (comparison) {
    case TKind::Equal:
        return test(std::equal_to<>());
    case TKind::Less:
        return test(std::less<>());
    case TKind::LessOrEqual:
        return test(std::less_equal<>());
    case TKind::Greater:
        return test(std::greater<>());
    case TKind::GreaterOrEqual:
        return test(std::greater_equal<>());
    default:
        return {};
    }
}

/// Null where a row has a text that isn't the number or date that it should be.
template <class TCalculate>
QVariant OrNull(const TCalculate& calculate) {
    try {
        return calculate();
    } catch (const EConvertError&) {
        return QVariant::fromValue(nullptr);
    }
}

class TCompiler {
public:
    TCompiler(const TFieldDefs& fields, const TRowLayout& layout)
        : FFields(fields), FLayout(layout) {}

    TRowTest Test(const TFilterNode& node) const;

private:
    std::vector<TRowTest> Tests(const std::vector<TFilterNode>& nodes) const;
    TRowTest Comparison(TKind comparison, const TFilterNode& left, const TFilterNode& right) const;
    TRowTest FieldComparison(TKind comparison, int field, const QVariant& value) const;
    TRowTest Like(const TFilterNode& node) const;
    TRowTest IsNull(const TFilterNode& operand) const;
    TRowValue Value(const TFilterNode& node) const;
    int FieldIndex(const QString& name) const;
    /// The index of a stored column; −1 for anything else.
    int StoredField(const TFilterNode& node) const;

    const TFieldDefs& FFields;
    const TRowLayout& FLayout;
};

std::vector<TRowTest> TCompiler::Tests(const std::vector<TFilterNode>& nodes) const {
    std::vector<TRowTest> tests;
    for (const TFilterNode& node : nodes)
        tests.push_back(Test(node));
    return tests;
}

TRowTest TCompiler::Test(const TFilterNode& node) const {
    const std::vector<TFilterNode>& parts = node.Parts;
    switch (node.Kind) {
    case TKind::And:
        return [tests = Tests(parts)](const TRowView& row) {
            return std::all_of(tests.begin(), tests.end(),
                               [&](const auto& test) { return test(row); });
        };
    case TKind::Or:
        return [tests = Tests(parts)](const TRowView& row) {
            return std::any_of(tests.begin(), tests.end(),
                               [&](const auto& test) { return test(row); });
        };
    case TKind::Not:
        return [test = Test(parts[0])](const TRowView& row) { return !test(row); };
    case TKind::Equal:
    case TKind::NotEqual:
    case TKind::Less:
    case TKind::LessOrEqual:
    case TKind::Greater:
    case TKind::GreaterOrEqual:
        return Comparison(node.Kind, parts[0], parts[1]);
    case TKind::Between:
        return [from = Comparison(TKind::GreaterOrEqual, parts[0], parts[1]),
                to = Comparison(TKind::LessOrEqual, parts[0], parts[2])](const TRowView& row) {
            return from(row) && to(row);
        };
    case TKind::In: {
        std::vector<TRowTest> tests;
        for (size_t i = 1; i < parts.size(); ++i)
            tests.push_back(Comparison(TKind::Equal, parts[0], parts[i]));
        return [tests = std::move(tests)](const TRowView& row) {
            return std::any_of(tests.begin(), tests.end(),
                               [&](const auto& test) { return test(row); });
        };
    }
    case TKind::Like:
        return Like(node);
    case TKind::IsNull:
        return IsNull(parts[0]);
    default: // a field or function that is true or false by itself
        return [value = Value(node)](const TRowView& row) { return VariantToBoolean(value(row)); };
    }
}

int TCompiler::FieldIndex(const QString& name) const {
    const int field = FFields.IndexOf(name);
    if (field < 0)
        throw EDatabaseError(
            ErrorText("The filter names the field '%s', which isn't there", {name}),
            EDatabaseError::TKind::FieldNotFound);
    return field;
}

int TCompiler::StoredField(const TFilterNode& node) const {
    const int field = node.Kind == TKind::Field ? FieldIndex(node.Name) : -1;
    return field >= 0 && FLayout.Column(field).Slot >= 0 ? field : -1;
}

TRowTest TCompiler::Comparison(TKind comparison, const TFilterNode& left,
                               const TFilterNode& right) const {
    if (const int field = StoredField(left); field >= 0 && right.Kind == TKind::Value)
        return FieldComparison(comparison, field, right.Value);
    if (const int field = StoredField(right); field >= 0 && left.Kind == TKind::Value)
        return FieldComparison(Mirrored(comparison), field, left.Value);
    return [comparison, a = Value(left), b = Value(right)](const TRowView& row) {
        const QVariant valueA = a(row);
        const QVariant valueB = b(row);
        if (comparison == TKind::Equal || comparison == TKind::NotEqual)
            return FilterValuesEqual(valueA, valueB) == (comparison == TKind::Equal);
        const std::optional<int> difference = CompareFilterValues(valueA, valueB);
        return difference && Satisfies(comparison, *difference);
    };
}

TRowTest TCompiler::FieldComparison(TKind comparison, int field, const QVariant& value) const {
    const TColumn& column = FLayout.Column(field);
    const TColumnKey key(column, value);
    if (value.typeId() == QMetaType::Double && comparison != TKind::NotEqual) {
        if (column.Kind == TFieldKind::Float || column.Kind == TFieldKind::Currency)
            return NumberComparison<double>(FLayout, field, comparison, value.toDouble());
        if (column.Kind == TFieldKind::Int32)
            return NumberComparison<qint32>(FLayout, field, comparison, value.toDouble());
    }
    if (comparison == TKind::Equal)
        return [&layout = FLayout, field, key](const TRowView& row) {
            return key.Equals(layout.Raw(row.Record(), field));
        };
    if (comparison == TKind::NotEqual)
        return [&layout = FLayout, field, key](const TRowView& row) {
            return !key.Equals(layout.Raw(row.Record(), field));
        };
    const bool isText = IsTextKind(column.Kind);
    if (!isText && key.IsNull())
        return [](const TRowView&) { return false; };
    return [&layout = FLayout, comparison, field, key, isText](const TRowView& row) {
        const QByteArrayView stored = layout.Raw(row.Record(), field);
        return (isText || !stored.isNull()) && Satisfies(comparison, key.Compare(stored));
    };
}

TRowTest TCompiler::Like(const TFilterNode& node) const {
    if (node.Parts[1].Kind != TKind::Value)
        throw FilterError(ErrorText("LIKE needs a text in quotes"));
    const QString pattern = VariantToText(node.Parts[1].Value);
    const TFilterNode* operand = &node.Parts[0];
    using TCase = TLikePattern::TCase;
    static const QHash<QString, TCase> functions = {
        {"LOWER", TCase::Lower}, {"UPPER", TCase::Upper}, {"PLAIN", TCase::Plain}};
    auto textCase = TCase::AsIs;
    if (operand->Kind == TKind::Function && operand->Parts.size() == 1 &&
        functions.contains(operand->Name)) {
        textCase = functions.value(operand->Name);
        operand = &operand->Parts[0];
    }
    const int field = StoredField(*operand);
    const bool isText = field >= 0 && IsTextKind(FLayout.Column(field).Kind);
    if (isText && (FLayout.Column(field).IsUtf16() || FLayout.Column(field).UpperHalf)) {
        const char16_t* upperHalf = FLayout.Column(field).UpperHalf;
        const TLikePattern like(upperHalf ? WithCedillas(pattern) : pattern, textCase);
        return [field, like, upperHalf](const TRowView& row) {
            return like.Matches(TStoredText::Of(row.Raw(field), upperHalf));
        };
    }
    return [like = TLikePattern(pattern, textCase), value = Value(*operand)](const TRowView& row) {
        const QString text = VariantToText(value(row));
        return like.Matches(TStoredText(text));
    };
}

TRowTest TCompiler::IsNull(const TFilterNode& operand) const {
    if (const int field = StoredField(operand); field >= 0)
        return [field](const TRowView& row) { return row.Raw(field).isNull(); };
    return [value = Value(operand)](const TRowView& row) { return value(row).isNull(); };
}

TRowValue TCompiler::Value(const TFilterNode& node) const {
    switch (node.Kind) {
    case TKind::Value:
        return [value = node.Value](const TRowView&) { return value; };
    case TKind::Field:
        return [field = FieldIndex(node.Name)](const TRowView& row) { return row.Value(field); };
    case TKind::Add:
    case TKind::Subtract:
    case TKind::Multiply:
    case TKind::Divide:
        return [kind = node.Kind, a = Value(node.Parts[0]),
                b = Value(node.Parts[1])](const TRowView& row) {
            return OrNull([&] { return FilterArithmetic(kind, a(row), b(row)); });
        };
    case TKind::Function: {
        std::vector<TRowValue> arguments;
        for (const TFilterNode& part : node.Parts)
            arguments.push_back(Value(part));
        return [function = FindFilterFunction(node.Name, int(arguments.size())),
                arguments = std::move(arguments)](const TRowView& row) {
            QVariantList values;
            for (const TRowValue& argument : arguments)
                values += argument(row);
            return OrNull([&] { return function(values); });
        };
    }
    default:
        return [test = Test(node)](const TRowView& row) { return QVariant(test(row)); };
    }
}

} // namespace

TRowTest MakeFilter(const QString& text, const TFieldDefs& fields, const TRowLayout& layout) {
    try {
        return TCompiler(fields, layout).Test(ParseFilter(text));
    } catch (const EConvertError& error) {
        throw FilterError(error.Message());
    }
}
