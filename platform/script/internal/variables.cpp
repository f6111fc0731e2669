/*
 * Converts values to a variable's kind, reads and writes elements of arrays and texts, and builds
 * arrays. ReferenceTo turns a variable and its index expressions into a root pointer and a path of
 * numbers; StoreAt walks such a path to write, ElementOf to read. Values may share their content,
 * so a write parts it level by level and charges the meter before each copy.
 */
#include "platform/script/internal/variables.h"

namespace Scripting {
namespace {

[[noreturn]] void RaiseBadIndex(qint64 index) {
    throw EScriptError(QString("Index out of range: %1").arg(index), {}, "ERangeError");
}

size_t ItemPlace(const TScriptValue& array, qint64 index) {
    if (!array.IsArray())
        throw Exception("The value is not an array");
    // The unsigned difference wraps, so one comparison guards both ends: with Low 1 and three
    // items, index 0 gives 2^64 - 1 and index 4 gives 3, and both are refused.
    const quint64 place = quint64(index) - quint64(array.Elements().Low);
    if (place >= array.Elements().Items.size())
        RaiseBadIndex(index);
    return place;
}

qsizetype CharacterPlace(const QString& text, qint64 index) {
    if (index < 1 || index > text.size())
        RaiseBadIndex(index);
    return index - 1;
}

void StoreCharacter(TScriptValue& text, qint64 index, const QString& character, TMeter& meter) {
    const qsizetype place = CharacterPlace(text.Text(), index);
    if (character.isEmpty())
        throw EConvertError("An empty text is not a character");
    if (text.SharesContent())
        meter.SpendOnText(text.Text().size());
    text.Text()[place] = character.front();
}

} // namespace

TScriptValue Converted(const TScriptValue& value, TScriptKind kind, const TScriptLocale& locale) {
    // A real variable always holds a real. The others keep what they can't turn into their own
    // kind, such as Null, or the 2.5 in an Integer.
    switch (kind) {
    case TScriptKind::Real:
        return value.AsReal(locale);
    case TScriptKind::Integer:
        return value.OrReadNumber(locale);
    case TScriptKind::Boolean:
        // What can't be read as a number is kept in its original form, not as a Boolean.
        if (const TScriptValue number = value.OrReadNumber(locale); number.IsNumber())
            return number.AsBoolean(locale);
        return value;
    case TScriptKind::Text:
        return value.IsNumber() || value.IsBoolean() ? value.AsText(locale) : value;
    default:
        return value;
    }
}

TReference ReferenceTo(TFrame& frame, TAddress address, const std::vector<TExpression>& indexes) {
    // A `var` parameter may already lead to an element. Its reference is copied and the new
    // indexes follow its own: if P stands for A[2], P[3] becomes the path 2, 3 from A.
    TReference reference = address.Space == TAddress::TSpace::Reference
                               ? frame.Outwards(address.Level).References[size_t(address.Index)]
                               : TReference{&SlotAt(frame, address)};
    for (const TExpression& index : indexes)
        reference.Path.append(index(frame).AsInteger(frame.Instance.Locale));
    return reference;
}

TScriptValue ElementOf(const TScriptValue& root, const TIndexes& path) {
    const TScriptValue* value = &root;
    for (const qint64& index : path) {
        // Comparing addresses finds the last index even in a path such as 2, 2. A text with more
        // indexes after it goes on to ItemPlace, which raises.
        if (value->IsText() && &index == &path.back())
            return QString(value->Text()[CharacterPlace(value->Text(), index)]);
        const size_t place = ItemPlace(*value, index);
        value = &value->Elements().Items[place];
    }
    return *value;
}

void StoreAt(const TReference& target, TScriptValue value, TInstance& instance) {
    TScriptValue* holder = target.Root;
    int levels = int(target.Path.size());
    for (qint64 index : target.Path) {
        if (holder->IsText() && levels == 1)
            return StoreCharacter(*holder, index, value.AsText(instance.Locale), instance.Meter);
        // The index is checked before the copy is paid for. The pointer to the next level must
        // come after OwnElements, or the write would reach content that other values share.
        const size_t place = ItemPlace(*holder, index);
        if (holder->SharesContent())
            instance.Meter.SpendOnItems(std::ssize(holder->Elements().Items));
        TScriptArray& array = holder->OwnElements();
        array.MakeRoomFor(value, levels--);
        holder = &array.Items[place];
    }
    *holder = std::move(value);
}

TScriptValue NewArray(std::span<const qint64> bounds, TMeter& meter) {
    // The rows start as one, and part when they are written to.
    TScriptValue item;
    qint64 total = 1;
    // The pairs are taken from the back, so the innermost rows come first. Bounds 1, 3, 0, 1 make
    // a row of 2, then 3 of these: the size checked is 6, but only 2 + 3 items are paid for, since
    // the rows are shared.
    for (; bounds.size() >= 2; bounds = bounds.first(bounds.size() - 2)) {
        const qint64 low = bounds[bounds.size() - 2];
        qint64 last = 0;
        // Here last is the highest index minus the lowest, so -1 means an empty array, as with 1
        // and 0.
        if (__builtin_sub_overflow(bounds.back(), low, &last) || last < -1)
            throw EScriptError("The bounds of the array are invalid", {}, "ERangeError");
        meter.CheckSize(last);
        meter.CheckSize(total *= last + 1);
        meter.SpendOnItems(last + 1);
        item = TScriptValue::Array(std::vector<TScriptValue>(size_t(last + 1), item), low);
    }
    return item;
}

} // namespace Scripting
