#include "engine/order-file/xml/element.h"

#include "foundation/text/conversions.h"
#include "foundation/text/variants.h"

namespace {

// Most numbers and flags of a file are 0 or 1, and these need no converting.

const QString& DigitText(bool isOne) {
    static const QString digits[] = {QStringLiteral("0"), QStringLiteral("1")};
    return digits[isOne];
}

std::optional<int> SingleDigit(const QString& text) {
    if (text.size() != 1 || text[0] < u'0' || text[0] > u'9')
        return {};
    return text[0].unicode() - u'0';
}

} // namespace

bool TXmlElement::Lacks(const TXmlName& name) const {
    return IsRead() && !(FNode && FNode->HasAttribute(name));
}

QString TXmlElement::Text(const TXmlName& name) const {
    return FNode ? FNode->GetAttribute(name) : QString();
}

void TXmlElement::Write(const TXmlName& name, const QString& text) const {
    if (IsWritten())
        FNode->SetAttribute(name, text);
}

void TXmlElement::Write(const TXmlName& name, int number) const {
    Write(name, number == 0 ? DigitText(false) : QString::number(number));
}

// Values

void TXmlElement::operator()(const TXmlName& name, QString& field) const {
    if (IsWritten())
        return Write(name, field);
    field = Text(name);
}

void TXmlElement::operator()(const TXmlName& name, bool& field, bool absent) const {
    if (IsWritten())
        return Write(name, DigitText(field));
    const QString text = Text(name);
    const std::optional<int> digit = SingleDigit(text);
    field = digit ? *digit > 0 : TextInBoolean(text, absent);
}

void TXmlElement::operator()(const TXmlName& name, int& field, int absent) const {
    if (IsWritten())
        return Write(name, field);
    const QString text = Text(name);
    const std::optional<int> digit = SingleDigit(text);
    field = digit ? *digit : TextInIntegerDef(text, absent);
}

void TXmlElement::operator()(const TXmlName& name, quint16& field) const {
    int number = field;
    Natural(name, number, std::numeric_limits<quint16>::max());
    field = quint16(number);
}

void TXmlElement::operator()(const TXmlName& name, double& field) const {
    if (IsWritten())
        return Write(name, field == 0 ? DigitText(false) : RealInTextCuPunct(field));
    const QString text = Text(name);
    const std::optional<int> digit = SingleDigit(text);
    field = digit ? *digit : TextInRealNanInf(text);
}

void TXmlElement::operator()(const TXmlName& name, double& field, double absent) const {
    if (Lacks(name))
        field = absent;
    else
        (*this)(name, field);
}

void TXmlElement::operator()(const TXmlName& name, float& field) const {
    constexpr double largest = std::numeric_limits<float>::max();
    double number = field;
    (*this)(name, number);
    field = float(std::clamp(number, -largest, largest));
}

void TXmlElement::operator()(const TXmlName& name, std::optional<double>& field) const {
    if (IsWritten())
        return Write(name, field ? RealInTextCuPunct(*field) : QString());
    const QString text = Text(name);
    field = text.isEmpty() || text == "NAN" ? std::nullopt : std::optional(TextInRealNanInf(text));
}

void TXmlElement::operator()(const TXmlName& name, QChar& field) const {
    if (IsWritten())
        return Write(name, field.isNull() ? QString() : QString(field));
    const QString text = Text(name);
    field = text.isEmpty() ? QChar() : text[0];
}

void TXmlElement::operator()(const TXmlName& name, QDateTime& field) const {
    if (IsWritten())
        return Write(name, DataOraInText(field));
    field = DataOraDinText(Text(name));
}

void TXmlElement::operator()(const TXmlName& name, TStringList& field) const {
    if (IsWritten())
        return Write(name, field.Text());
    field.SetText(Text(name));
}

void TXmlElement::Length(const TXmlName& name, double& field) const {
    (*this)(name, field);
    if (IsRead())
        field = BoundedLength(field);
}

void TXmlElement::Natural(const TXmlName& name, int& field, int most) const {
    (*this)(name, field);
    if (IsRead())
        FReading->Within(field, 0, most, name);
}

void TXmlElement::ElementCode(const TXmlName& name, int& field) const {
    (*this)(name, field);
    if (IsRead())
        field = ElementCodeOrNone(field);
}

void TXmlElement::NameIn(TTabelBazaDate kind, const TXmlName& name, QString& field) const {
    (*this)(name, field);
    if (IsRead())
        field = FReading->NameRead(kind, field);
}

void TXmlElement::Variant(const TXmlName& value, const TXmlName& type, QVariant& field,
                          bool keepsNull) const {
    TTypedText typed = VariantInTextCuTip(field, !keepsNull);
    (*this)(value, typed.Text);
    (*this)(type, typed.Type);
    if (IsRead())
        field = VariantDinTextCuTip(typed, keepsNull);
}

// Children and lists

TXmlElement TXmlElement::With(TOVXMLNode* node) const {
    TXmlElement other = *this;
    other.FNode = node;
    return other;
}

TXmlElement TXmlElement::Child(const TXmlName& name) const {
    if (!FNode)
        return *this;
    return With(IsWritten() ? FNode->AddChild(name) : FNode->FindNode(name));
}

std::vector<TXmlElement> TXmlElement::Items(const TList& list, size_t countToWrite) const {
    int count = int(countToWrite);
    Natural(list.Counter, count, list.Most);

    QHash<QString, TOVXMLNode*> children; // the first of each name
    for (int i = IsRead() && count > 0 ? FNode->Count() : 0; i-- > 0;)
        children.insert(FNode->GetNode(i)->Name(), FNode->GetNode(i));

    std::vector<TXmlElement> items;
    for (int i = 0; i < count; ++i) {
        const TXmlName name(list.Stem, list.First + i);
        items.push_back(IsWritten() ? Child(name) : With(children.value(name)));
        if (!items.back().Exists())
            FReading->MakeUp(1, FNode->Name());
    }
    return items;
}

int TXmlElement::CheckedCount(const QString& stem, int count) const {
    FReading->Within(count, 0, HighestNumber, FNode ? FNode->Name() : stem);
    for (int i = 0; i < count; ++i)
        if (Lacks({stem, i}))
            FReading->MakeUp(1, FNode->Name());
    return count;
}

void TXmlElement::Numbers(std::vector<int>& values) const {
    int count = int(values.size());
    (*this)(u"Length", count);
    SizeFor("_", count, values);
    for (int i = 0; i < count; ++i)
        (*this)({"_", i}, values[size_t(i)]);
}

void TXmlElement::Lengths(std::vector<double>& values) const {
    int count = int(values.size());
    if (IsWritten() || EsteNumarIntreg(Text(u"Length"))) // else there are none
        (*this)(u"Length", count);
    SizeFor("_", count, values);
    for (int i = 0; i < count; ++i)
        Length({"_", i}, values[size_t(i)]);
}
