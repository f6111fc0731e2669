#pragma once

#include <QDateTime>
#include <QString>

/// 20 characters: the time as "yyyymmddhhnnsszzz", two random letters and a random digit.
QString GenereazaCodUnic(const QDateTime& time = QDateTime::currentDateTime());

/// Random printable characters from the system's secure source, fit for a password.
QString GenereazaTextAleator(int length);
