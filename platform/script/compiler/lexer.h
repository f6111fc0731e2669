#pragma once

#include "platform/script/script.h"

namespace Scripting {

struct TToken {
    enum class TKind { End, Name, Keyword, Symbol, Literal } Kind = TKind::End;
    QString Key;        ///< a word in upper case, or the symbol
    TScriptValue Value; ///< a literal's, or a word as it is written
    qsizetype Start = 0;
    int Line = 1;
    int Column = 1;
};

/// Reads one word ahead. What is wrong raises EScriptCompileError.
class TLexer {
public:
    TLexer(const QString& text, const QString& unit);

    const TToken& Token() const { return FToken; }
    TScriptPlace Place() const { return {FUnit, FToken.Line, FToken.Column}; }
    TToken Take();

    // Keys are words in upper case, or symbols.
    bool Is(QStringView key) const { return FToken.Key == key; }
    bool IsName() const { return FToken.Kind == TToken::TKind::Name; }
    bool Accept(QStringView key);
    void Expect(QStringView key);
    QString ExpectName();
    QString ExpectWord(); ///< a keyword too

    QString TakeReportValue();                 ///< at "<": what stands before the next ">"
    QString SourceFrom(qsizetype start) const; ///< up to the current word

    /// At the current word; or at the text before it that swallowed a line's end, since its quote
    /// is what is missing then.
    [[noreturn]] void Fail(const QString& message) const;

private:
    void Advance();
    void StartToken();
    void SkipPast(QStringView end, const char* missing);
    bool SkipComment();
    void ReadWord();
    void ReadNumber();
    void ReadText();
    void ReadSymbol();
    qint64 ReadHexadecimal();
    QChar Ahead(qsizetype distance = 0) const;

    QString FText;
    QString FUnit;
    qsizetype FAt = 0;
    qsizetype FPreviousEnd = 0;
    qsizetype FLineStart = 0;
    TToken FToken;
    std::optional<TScriptPlace> FOpenText; ///< the previous word, when it goes over a line's end
};

} // namespace Scripting
