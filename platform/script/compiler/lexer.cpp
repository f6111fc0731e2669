#include "platform/script/compiler/lexer.h"

#include "platform/script/formatting.h"
#include "platform/script/internal/declarations.h"

#include <QSet>

namespace Scripting {
namespace {

bool IsKeyword(const QString& key) {
    static const QSet<QString> keywords = {
        "AND",       "ARRAY",   "BEGIN",  "BREAK", "CASE",   "CONST", "CONTINUE", "DIV",
        "DO",        "DOWNTO",  "ELSE",   "END",   "EXCEPT", "EXIT",  "FINALLY",  "FOR",
        "FUNCTION",  "IF",      "IN",     "IS",    "MOD",    "NOT",   "OF",       "OR",
        "PROCEDURE", "PROGRAM", "REPEAT", "SHL",   "SHR",    "THEN",  "TO",       "TRY",
        "UNTIL",     "USES",    "VAR",    "WHILE", "WITH",   "XOR"};
    return keywords.contains(key);
}

constexpr char TextWithoutEnd[] = "The text has no end";

bool IsDigit(QChar c) {
    return c >= u'0' && c <= u'9';
}

bool StartsName(QChar c) {
    return c.isLetter() || c == u'_';
}

} // namespace

TLexer::TLexer(const QString& text, const QString& unit) : FText(text), FUnit(unit) {
    if (QStringView(FText).trimmed().startsWith(u"#language", Qt::CaseInsensitive)) {
        FAt = FText.indexOf(u'#');
        StartToken();
        while (FAt < FText.size() && Ahead() != u'\n' && Ahead() != u'\r')
            ++FAt;
        if (!QStringView(FText).left(FAt).contains(u"PascalScript", Qt::CaseInsensitive))
            Fail("Only PascalScript is understood");
    }
    Advance();
}

TToken TLexer::Take() {
    TToken token = FToken;
    Advance();
    return token;
}

bool TLexer::Accept(QStringView key) {
    if (!Is(key))
        return false;
    Advance();
    return true;
}

void TLexer::Expect(QStringView key) {
    if (!Accept(key))
        Fail(QString("'%1' expected").arg(key));
}

QString TLexer::ExpectName() {
    if (!IsName())
        Fail("Identifier expected");
    return Take().Value.Text();
}

QString TLexer::ExpectWord() {
    return FToken.Kind == TToken::TKind::Keyword ? Take().Value.Text() : ExpectName();
}

QString TLexer::TakeReportValue() {
    const qsizetype start = FAt;
    for (bool isQuoted = false; isQuoted || Ahead() != u'>'; ++FAt) {
        if (FAt >= FText.size())
            Fail("'>' expected");
        isQuoted ^= Ahead() == u'"';
    }
    const QString name = FText.mid(start, FAt++ - start);
    Advance();
    return name;
}

QString TLexer::SourceFrom(qsizetype start) const {
    return FText.mid(start, FPreviousEnd - start);
}

void TLexer::Fail(const QString& message) const {
    if (FOpenText)
        throw EScriptCompileError(TextWithoutEnd, *FOpenText);
    throw EScriptCompileError(message, Place());
}

QChar TLexer::Ahead(qsizetype distance) const {
    return FAt + distance < FText.size() ? FText[FAt + distance] : QChar();
}

void TLexer::StartToken() {
    int line = FToken.Line;
    for (qsizetype i = FToken.Start; i < FAt; ++i) {
        const QChar c = FText.at(i);
        if (c == u'\n' || (c == u'\r' && !QStringView(FText).mid(i).startsWith(u"\r\n"))) {
            ++line;
            FLineStart = i + 1;
        }
    }
    FToken = {TToken::TKind::End, {}, {}, FAt, line, int(FAt - FLineStart) + 1};
}

void TLexer::Advance() {
    FPreviousEnd = FAt;
    const bool isText = FToken.Kind == TToken::TKind::Literal && FToken.Value.IsText();
    const bool isOpen = isText && SourceFrom(FToken.Start).contains(u'\n');
    FOpenText = isOpen ? std::optional(Place()) : std::nullopt;
    do {
        while (FAt < FText.size() && (Ahead() <= u' ' || Ahead().isSpace() || Ahead() == u'\xFEFF'))
            ++FAt;
        StartToken();
    } while (SkipComment());

    if (FAt >= FText.size())
        return;
    if (StartsName(Ahead()))
        ReadWord();
    else if (IsDigit(Ahead()) || Ahead() == u'$')
        ReadNumber();
    else if (Ahead() == u'\'' || Ahead() == u'#')
        ReadText();
    else
        ReadSymbol();
}

bool TLexer::SkipComment() {
    if (Ahead() == u'/' && Ahead(1) == u'/') {
        while (FAt < FText.size() && Ahead() != u'\n' && Ahead() != u'\r')
            ++FAt;
    } else if (Ahead() == u'{')
        SkipPast(u"}", "'}' expected");
    else if (Ahead() == u'(' && Ahead(1) == u'*') {
        FAt += 2;
        SkipPast(u"*)", "'*)' expected");
    } else
        return false;
    return true;
}

void TLexer::SkipPast(QStringView end, const char* missing) {
    const qsizetype found = FText.indexOf(end, FAt);
    if (found < 0)
        Fail(missing);
    FAt = found + end.size();
}

void TLexer::ReadWord() {
    while (StartsName(Ahead()) || IsDigit(Ahead()))
        ++FAt;
    FToken.Value = FText.mid(FToken.Start, FAt - FToken.Start);
    FToken.Key = KeyOf(FToken.Value.Text());
    FToken.Kind = IsKeyword(FToken.Key) ? TToken::TKind::Keyword : TToken::TKind::Name;
}

qint64 TLexer::ReadHexadecimal() {
    const qsizetype start = FAt++;
    while (IsDigit(Ahead()) || QStringView(u"ABCDEFabcdef").contains(Ahead()))
        ++FAt;
    const auto value = Pascal::ParseInteger(QStringView(FText).mid(start, FAt - start));
    if (!value)
        Fail("Invalid number");
    return *value;
}

void TLexer::ReadNumber() {
    FToken.Kind = TToken::TKind::Literal;
    if (Ahead() == u'$') {
        FToken.Value = ReadHexadecimal();
        return;
    }
    const auto skipDigitsAfter = [&](qsizetype distance) {
        for (FAt += distance; IsDigit(Ahead());)
            ++FAt;
    };
    skipDigitsAfter(0);
    if (Ahead() == u'.' && Ahead(1) != u'.')
        skipDigitsAfter(1);
    const int sign = Ahead(1) == u'+' || Ahead(1) == u'-';
    if (Ahead().toUpper() == u'E' && IsDigit(Ahead(1 + sign)))
        skipDigitsAfter(1 + sign);

    const QStringView digits = QStringView(FText).mid(FToken.Start, FAt - FToken.Start);
    if (const auto whole = Pascal::ParseInteger(digits))
        FToken.Value = *whole;
    else if (const auto real = Pascal::ParseFloat(digits, u'.'))
        FToken.Value = *real;
    else
        Fail("Invalid number");
}

void TLexer::ReadText() {
    QString text;
    while (Ahead() == u'\'' || Ahead() == u'#') {
        const qsizetype start = ++FAt;
        if (FText.at(start - 1) == u'\'') {
            SkipPast(u"'", TextWithoutEnd);
            const bool isDoubled = Ahead() == u'\''; // two quotes stand for one
            text += QStringView(FText).mid(start, FAt - start - (isDoubled ? 0 : 1));
            continue;
        }
        while (IsDigit(Ahead()))
            ++FAt;
        const auto code = FAt == start && Ahead() == u'$'
                              ? ReadHexadecimal()
                              : Pascal::ParseInteger(QStringView(FText).mid(start, FAt - start));
        if (!code || *code < 0 || *code > 0xFFFF)
            Fail("Invalid character code");
        text += QChar(char16_t(*code));
    }
    FToken.Kind = TToken::TKind::Literal;
    FToken.Value = text;
}

void TLexer::ReadSymbol() {
    static const QSet<QString> pairs = {":=", "<>", "<=", ">=", ".."};
    const QString pair = FText.mid(FAt, 2);
    FToken.Kind = TToken::TKind::Symbol;
    FToken.Key = pairs.contains(pair) ? pair : pair.left(1);
    FAt += FToken.Key.size();
}

} // namespace Scripting
