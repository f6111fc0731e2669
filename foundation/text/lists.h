#pragma once

#include "foundation/text/string_list.h"

#include <QList>

// Lists made of texts.

/// The text's lines, compared exactly.
TStringList CreeazaListaDinText(const QString& text);

/// What stands between the delimiters, compared without regard to case.
TStringList ImparteTextInLista(const QString& text, QChar delimiter, bool dropEmpty,
                               bool trim = true);

/// The text's lines as `name=value` pairs: a line without a separator gets one at its end.
TStringList IncarcaListaNumeValoare(const QString& text, QChar separator = '=');

/// The whole numbers between the separators; whatever else stands there is passed over.
QList<int> ListaIntregiDinText(const QString& text, const QString& separator);

/// The parts before and after the first ";" or ","; without one, all of it is the first part.
std::pair<QString, QString> ImparteInDoua(const QString& text);

// Texts made of lists.

/// Joined by ", ".
QString ListaInTextVirgula(const TStringList& list);

/// Joined by ", ", without the empty ones.
QString ListaInTextVirgulaSiElibereaza(const TStringList& list);

/// The lines with CR LF between them and none after the last.
QString ListaInTextFaraSfarsit(const TStringList& list);

QString TextDinListaIntregi(const QList<int>& numbers, const QString& separator);

// Is a text in a list?

bool TextInLista(const QString& text, const QStringList& items,
                 Qt::CaseSensitivity sensitivity = Qt::CaseSensitive, bool trim = false);

/// Equal to the whole list text or, exactly, to one of its trimmed items.
bool TextInListaSeparata(const QString& text, const QString& list, const QString& separators = ",");

/// Equal to a line of the list, without regard to case and outer blanks. The empty text always is.
bool TextInListaText(const QString& text, const QString& list);

/// As TextInListaText, but a blank list accepts everything.
bool TextAcceptatDeListaText(const QString& text, const QString& list);

// Lists compared with each other.

/// Removes from the list what the other one lacks.
void PastreazaDoarComune(TStringList& list, const TStringList& other);

/// Adds to the list what only the other one has.
void AdaugaElementeLipsa(TStringList& list, const TStringList& other);
