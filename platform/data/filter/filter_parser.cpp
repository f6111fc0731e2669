#include "platform/base/error_text.h"
#include "platform/data/database_error.h"
#include "platform/data/filter/filter_tree.h"
#include "platform/data/internal/errors.h"

namespace {

using TKind = TFilterNode::TKind;

struct TToken {
    enum class TType { End, Word, Name, Text, Number, Symbol } Type = TType::End;
    QString Text;
    qsizetype Begin = 0;
};

class TTokens {
public:
    explicit TTokens(const QString& text) : FText(text) { Next(); }

    const TToken& Current() const { return FToken; }
    void Next();
    [[noreturn]] void Fail(const QString& reason) const {
        throw FilterError(ErrorText("%s at '%s'", {reason, FText.mid(FToken.Begin, 30)}));
    }

private:
    QChar At(qsizetype index) const { return index < FText.size() ? FText[index] : QChar(); }
    void ReadQuoted(QChar end, TToken::TType type);
    void ReadNumber();
    void ReadWord();

    QString FText;
    qsizetype FNext = 0;
    TToken FToken;
};

void TTokens::Next() {
    while (At(FNext).isSpace())
        ++FNext;
    FToken = {TToken::TType::End, {}, FNext};
    if (FNext >= FText.size())
        return;
    const QChar first = FText[FNext];
    if (first == '\'')
        return ReadQuoted('\'', TToken::TType::Text);
    if ((first == 'N' || first == 'n') && At(FNext + 1) == '\'') { // a text for some servers
        ++FNext;
        return ReadQuoted('\'', TToken::TType::Text);
    }
    if (first == '[' || first == '"')
        return ReadQuoted(first == '[' ? ']' : '"', TToken::TType::Name);
    if (first.isDigit() || (first == '.' && At(FNext + 1).isDigit()))
        return ReadNumber();
    if (first.isLetter() || first == '_')
        return ReadWord();
    const QString two = FText.mid(FNext, 2);
    const bool isPair = two == "<>" || two == "<=" || two == ">=" || two == "!=";
    FToken.Type = TToken::TType::Symbol;
    FToken.Text = isPair ? two : QString(first);
    FNext += FToken.Text.size();
}

void TTokens::ReadQuoted(QChar end, TToken::TType type) {
    FToken.Type = type;
    for (++FNext; FNext < FText.size(); ++FNext) {
        if (FText[FNext] != end) {
            FToken.Text += FText[FNext];
        } else if (end != ']' && At(FNext + 1) == end) {
            FToken.Text += end;
            ++FNext;
        } else {
            ++FNext;
            return;
        }
    }
    Fail(ErrorText("a quote isn't closed"));
}

void TTokens::ReadNumber() {
    FToken.Type = TToken::TType::Number;
    const qsizetype begin = FNext;
    const auto skipDigits = [&] {
        while (At(FNext).isDigit())
            ++FNext;
    };
    skipDigits();
    if (At(FNext) == '.') {
        ++FNext;
        skipDigits();
    }
    if (At(FNext).toLower() == 'e') {
        const bool isSigned = At(FNext + 1) == '-' || At(FNext + 1) == '+';
        if (At(FNext + (isSigned ? 2 : 1)).isDigit()) {
            FNext += isSigned ? 2 : 1;
            skipDigits();
        }
    }
    FToken.Text = FText.mid(begin, FNext - begin);
}

void TTokens::ReadWord() {
    FToken.Type = TToken::TType::Word;
    const qsizetype begin = FNext;
    while (At(FNext).isLetterOrNumber() || At(FNext) == '_')
        ++FNext;
    FToken.Text = FText.mid(begin, FNext - begin);
}

template <class... TParts>
TFilterNode Node(TKind kind, TParts&&... parts) {
    TFilterNode node{kind};
    node.Parts.reserve(sizeof...(parts));
    (node.Parts.push_back(std::forward<TParts>(parts)), ...);
    return node;
}

class TParser {
public:
    explicit TParser(const QString& text) : FTokens(text) {}

    TFilterNode Parse() {
        TFilterNode node = ParseOr();
        if (FTokens.Current().Type != TToken::TType::End)
            FTokens.Fail(ErrorText("something is left"));
        return node;
    }

private:
    /// Guards the stack: a filter may have any length, but only so much depth.
    class TLevel {
    public:
        explicit TLevel(TParser& parser) : FParser(parser) {
            if (++FParser.FDepth > 500)
                FParser.FTokens.Fail(ErrorText("it is nested too deeply"));
        }
        ~TLevel() { --FParser.FDepth; }

    private:
        TParser& FParser;
    };

    bool Take(const char* wordOrSymbol) {
        const TToken& token = FTokens.Current();
        const bool canBe = token.Type == TToken::TType::Word || token.Type == TToken::TType::Symbol;
        if (!canBe || token.Text.compare(QLatin1String(wordOrSymbol), Qt::CaseInsensitive) != 0)
            return false;
        FTokens.Next();
        return true;
    }
    void Expect(const char* wordOrSymbol) {
        if (!Take(wordOrSymbol))
            FTokens.Fail(ErrorText("%s is missing", {wordOrSymbol}));
    }

    TFilterNode ParseOr() { return ParseChain(TKind::Or, "OR", &TParser::ParseAnd); }
    TFilterNode ParseAnd() { return ParseChain(TKind::And, "AND", &TParser::ParseNot); }
    TFilterNode ParseChain(TKind kind, const char* word, TFilterNode (TParser::*parsePart)());
    TFilterNode ParseNot();
    TFilterNode ParseComparison();
    TFilterNode ParseIn(TFilterNode operand);
    TFilterNode ParseBetween(TFilterNode operand);
    TFilterNode ParseSum();
    TFilterNode ParseProduct();
    TFilterNode ParseOperand();
    TFilterNode ParseWord(const QString& word);
    std::vector<TFilterNode> ParseList();

    TTokens FTokens;
    int FDepth = 0;
};

TFilterNode TParser::ParseChain(TKind kind, const char* word, TFilterNode (TParser::*parsePart)()) {
    TFilterNode first = (this->*parsePart)();
    if (!Take(word))
        return first;
    TFilterNode chain{kind};
    chain.Parts.push_back(std::move(first));
    do
        chain.Parts.push_back((this->*parsePart)());
    while (Take(word));
    return chain;
}

TFilterNode TParser::ParseNot() {
    const TLevel level(*this);
    return Take("NOT") ? Node(TKind::Not, ParseNot()) : ParseComparison();
}

TFilterNode TParser::ParseComparison() {
    TFilterNode left = ParseSum();
    static constexpr std::pair<const char*, TKind> comparisons[] = {
        {"=", TKind::Equal},        {"<>", TKind::NotEqual},       {"!=", TKind::NotEqual},
        {"<=", TKind::LessOrEqual}, {">=", TKind::GreaterOrEqual}, {"<", TKind::Less},
        {">", TKind::Greater},
    };
    for (const auto& [symbol, kind] : comparisons) {
        if (Take(symbol))
            return Node(kind, std::move(left), ParseSum());
    }
    if (Take("IS")) {
        const bool isNot = Take("NOT");
        Expect("NULL");
        TFilterNode isNull = Node(TKind::IsNull, std::move(left));
        return isNot ? Node(TKind::Not, std::move(isNull)) : isNull;
    }
    const bool isNot = Take("NOT");
    if (Take("LIKE"))
        left = Node(TKind::Like, std::move(left), ParseSum());
    else if (Take("IN"))
        left = ParseIn(std::move(left));
    else if (Take("BETWEEN"))
        left = ParseBetween(std::move(left));
    else if (isNot)
        FTokens.Fail(ErrorText("a comparison is missing"));
    return isNot ? Node(TKind::Not, std::move(left)) : left;
}

TFilterNode TParser::ParseIn(TFilterNode operand) {
    Expect("(");
    TFilterNode node{TKind::In, ParseList()};
    if (node.Parts.empty())
        FTokens.Fail(ErrorText("the list has no values"));
    node.Parts.insert(node.Parts.begin(), std::move(operand));
    return node;
}

TFilterNode TParser::ParseBetween(TFilterNode operand) {
    TFilterNode from = ParseSum();
    Expect("AND");
    TFilterNode to = ParseSum();
    return Node(TKind::Between, std::move(operand), std::move(from), std::move(to));
}

std::vector<TFilterNode> TParser::ParseList() {
    std::vector<TFilterNode> parts;
    if (Take(")"))
        return parts;
    do
        parts.push_back(ParseSum());
    while (Take(","));
    Expect(")");
    return parts;
}

TFilterNode TParser::ParseSum() {
    TFilterNode sum = ParseProduct();
    for (int length = 0;; ++length) {
        const bool isPlus = Take("+");
        if (!isPlus && !Take("-"))
            return sum;
        if (length == 200)
            FTokens.Fail(ErrorText("the sum is too long"));
        TFilterNode next = ParseProduct();
        sum = Node(isPlus ? TKind::Add : TKind::Subtract, std::move(sum), std::move(next));
    }
}

TFilterNode TParser::ParseProduct() {
    TFilterNode product = ParseOperand();
    for (int length = 0;; ++length) {
        const bool isTimes = Take("*");
        if (!isTimes && !Take("/"))
            return product;
        if (length == 200)
            FTokens.Fail(ErrorText("the product is too long"));
        TFilterNode next = ParseOperand();
        product =
            Node(isTimes ? TKind::Multiply : TKind::Divide, std::move(product), std::move(next));
    }
}

TFilterNode TParser::ParseOperand() {
    const TLevel level(*this);
    if (Take("(")) {
        TFilterNode node = ParseOr();
        Expect(")");
        return node;
    }
    if (Take("-")) {
        TFilterNode node = ParseOperand();
        if (node.Kind == TKind::Value && node.Value.typeId() == QMetaType::Double)
            return {TKind::Value, {}, {}, -node.Value.toDouble()};
        return Node(TKind::Subtract, TFilterNode{TKind::Value, {}, {}, 0.0}, std::move(node));
    }
    const TToken token = FTokens.Current();
    if (token.Type == TToken::TType::End || token.Type == TToken::TType::Symbol)
        FTokens.Fail(ErrorText("a value is missing"));
    FTokens.Next();
    switch (token.Type) {
    case TToken::TType::Text:
        return {TKind::Value, {}, {}, token.Text};
    case TToken::TType::Number:
        return {TKind::Value, {}, {}, token.Text.toDouble()};
    case TToken::TType::Name:
        return {TKind::Field, {}, token.Text};
    default:
        return ParseWord(token.Text);
    }
}

TFilterNode TParser::ParseWord(const QString& word) {
    const QString capitals = word.toUpper();
    if (Take("("))
        return {TKind::Function, ParseList(), capitals};
    if (capitals == "NULL")
        return {TKind::Value, {}, {}, QVariant::fromValue(nullptr)};
    if (capitals == "TRUE" || capitals == "FALSE")
        return {TKind::Value, {}, {}, capitals == "TRUE"};
    return {TKind::Field, {}, word};
}

} // namespace

TFilterNode ParseFilter(const QString& text) {
    return TParser(text).Parse();
}
