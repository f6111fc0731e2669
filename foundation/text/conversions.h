#pragma once

#include <QDateTime>
#include <QString>

// Whole numbers: an optional sign and decimal digits, or "$" and hexadecimal ones.

bool EsteNumarIntreg(const QString& text);

/// The default for an empty text; raises EConvertError when the text is no whole number.
int TextInIntegerDef(const QString& text, int defaultValue = 0);
qint64 TextInInt64(const QString& text);

/// True for a whole number above 0, the default for a text that is none.
bool TextInBoolean(const QString& text, bool defaultValue = false);
QString BooleanInText(bool value); ///< "1" or "0"

// Real numbers as files, formulas and peers write them: with a point, whatever the locale.

bool EsteNumarReal(const QString& text);
double TextCuPunctInReal(const QString& text); ///< 0 when the text is no number
double TextCuPunctInRealDef(const QString& text, double defaultValue);

/// Reads "INF" too, as the largest single-precision value; 0 when the text is no number.
double TextInRealNanInf(const QString& text);

/// At most 15 significant digits; "NAN" and "INF" for what is no number.
QString RealInTextCuPunct(double value);
QString RealInTextCuSeparator(double value, QChar separator);

// Real numbers as people type them: "." and "," alike are the decimal separator.

/// Raises EConvertError when the text is no number.
double TextInRealCuSetari(const QString& text);
double TextInRealDef(const QString& text, double defaultValue);

// Dates in order files: "yyyy.mm.dd hh:nn:ss:zzz", read by position whatever the separators.

QString DataOraInText(const QDateTime& value);

/// Invalid for the year 0; raises EConvertError for a date that doesn't exist.
QDateTime DataOraDinText(const QString& text);

// Inches.

/// "12 3/8" in millimetres.
double InchTextInMm(const QString& text);

/// To the nearest sixteenth: "12 3/8", or "12⅜" with fraction characters.
QString MmInInchText(double mm, bool withFractionCharacters = false);
