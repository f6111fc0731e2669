#include "foundation/text/texts.h"

bool TextEgalFaraCR(const QString& a, const QString& b) {
    return a == b || QString(a).remove('\r') == QString(b).remove('\r');
}

QString InlocuiesteCaractere(const QString& text, const QString& characters,
                             const QString& replacement) {
    QString result;
    for (QChar c : text) {
        if (characters.contains(c))
            result += replacement;
        else
            result += c;
    }
    return result;
}

QString InlocuiesteCaractereControl(const QString& text, QChar replacement) {
    QString result = text;
    std::replace_if(
        result.begin(), result.end(), [](QChar c) { return c < ' '; }, replacement);
    return result;
}

QString InlocuiesteSfarsitRand(const QString& text, const QString& replacement) {
    return QString(text).remove('\r').replace('\n', replacement);
}

QString FaraDiacritice(const QString& text) {
    if (std::all_of(text.begin(), text.end(), [](QChar c) { return c.unicode() < 0x80; }))
        return text;
    QString result = text.normalized(QString::NormalizationForm_D);
    result.removeIf([](QChar c) {
        return c.category() == QChar::Mark_NonSpacing ||
               c.category() == QChar::Mark_SpacingCombining;
    });
    return result;
}

QString ExtrageCampText(const QString& text, int index, QChar separator) {
    return index < 0 ? QString() : text.section(separator, index, index).trimmed();
}

TNumeSiParametri ExtrageNumeSiParametri(const QString& call) {
    TNumeSiParametri result;
    const qsizetype open = call.indexOf('(');
    if (open < 0)
        return {call.trimmed(), {}};
    int depth = 0;
    qsizetype start = open + 1;
    for (qsizetype i = open; i < call.size(); ++i) {
        const QChar c = call[i];
        if (c == '(')
            ++depth;
        else if (c == ')')
            --depth;
        if (depth == 0 || (depth == 1 && c == ',')) {
            const QString argument = call.mid(start, i - start).trimmed();
            if (c == ',' || !argument.isEmpty() || !result.Parametri.isEmpty())
                result.Parametri.append(QString(argument).replace("&#44;", ","));
            start = i + 1;
        }
        if (depth == 0) {
            result.Nume = call.left(open).trimmed();
            return result;
        }
    }
    return {};
}

QString ExtrageReferintaDXF(const QString& text, int index) {
    qsizetype end = 0;
    for (; index >= 0; --index) {
        const qsizetype start = text.indexOf(">DXF(", end);
        end = start < 0 ? -1 : text.indexOf(')', start);
        if (end < 0)
            return {};
        if (index == 0)
            return text.mid(start + 1, end - start);
    }
    return {};
}

QString ExtrageReferintaPOS(const QString& text) {
    const qsizetype start = text.indexOf(">POS(");
    const qsizetype end = start < 0 ? -1 : text.indexOf(')', start);
    return end < 0 ? QString() : text.mid(start, end - start + 1);
}

QString NumeInainteDeEgal(const QString& line) {
    return line.left(std::max<qsizetype>(0, line.indexOf('='))).trimmed();
}

QString ValoareDupaEgal(const QString& line) {
    const qsizetype equals = line.indexOf('=');
    if (equals <= 0)
        return {};
    QString value = line.mid(equals + 1).trimmed();
    if (value.endsWith(';'))
        value.chop(1);
    return value.trimmed();
}

QString TextInainteDeGhilimele(const QString& line) {
    return line.left(std::max<qsizetype>(0, line.indexOf('"'))).trimmed();
}
