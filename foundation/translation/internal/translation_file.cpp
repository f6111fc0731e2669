/*
 * Turns a text file of translations into rows, checking its lines against the messages and labels
 * of the program. A key that names one of them takes its Romanian text from SourceTexts; another
 * key is itself the Romanian text of a form. The first bad line ends the reading with an
 * exception, so no partial list is returned.
 */
#include "foundation/translation/internal/translation_file.h"

#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <QRegularExpression>
#include <QSet>

namespace {

QString Unescaped(QString text) {
    return text.replace("\\n", "\r\n").replace("\\s", " ");
}

} // namespace

std::vector<TTranslatedText> ReadTranslationFile(const QString& fileName) {
    // "rsStopp" looks like a message name and is refused when no message has it, while "Parolă"
    // does not and passes as a form's text.
    static const QRegularExpression messageName("^(rs|vtp|vtaf|to)[A-Z]\\w*$");
    QHash<QString, QString> romanian;
    for (const TSourceText& text : SourceTexts())
        romanian[text.Name] = text.Text;

    std::vector<TTranslatedText> texts;
    QSet<QString> seen;
    const QStringList lines = QString::fromUtf8(ReadWholeFile(fileName)).split('\n');
    for (int i = 0; i < lines.size(); ++i) {
        const QString line = lines[i].trimmed();
        if (line.isEmpty() || line.startsWith('#'))
            continue;
        const auto fail = [&](const QString& reason) {
            throw EFormatError(QString("%1:%2: %3").arg(fileName).arg(i + 1).arg(reason));
        };
        // The first " = " divides the line, so a translation may contain another.
        const qsizetype separator = line.indexOf(" = ");
        if (separator < 0)
            fail("there is no \" = \" between a text and its translation");
        const QString key = line.left(separator);
        if (seen.contains(key))
            fail(key + " is translated twice");
        seen.insert(key);

        const bool isMessage = romanian.contains(key);
        if (!isMessage && messageName.match(key).hasMatch())
            fail("there is no message " + key);
        texts.push_back({isMessage ? key : QString(), isMessage ? romanian[key] : Unescaped(key),
                         Unescaped(line.mid(separator + 3))});
    }
    return texts;
}
