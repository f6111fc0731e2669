#include "foundation/text/unique_codes.h"

#include <QRandomGenerator>

static char RandomCharacter(char first, char last) {
    return char(QRandomGenerator::system()->bounded(int(first), int(last) + 1));
}

QString GenereazaCodUnic(const QDateTime& time) {
    return time.toString("yyyyMMddHHmmsszzz") + QLatin1Char(RandomCharacter('a', 'z')) +
           QLatin1Char(RandomCharacter('a', 'z')) + QLatin1Char(RandomCharacter('0', '9'));
}

QString GenereazaTextAleator(int length) {
    QString text(length, Qt::Uninitialized);
    for (QChar& c : text)
        c = QLatin1Char(RandomCharacter(' ', '}'));
    return text;
}
