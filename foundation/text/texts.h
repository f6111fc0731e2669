#pragma once

#include <QString>
#include <QStringList>

// Comparing and replacing.

/// Equal when carriage returns are passed over.
bool TextEgalFaraCR(const QString& a, const QString& b);

/// Each of the characters replaced.
QString InlocuiesteCaractere(const QString& text, const QString& characters,
                             const QString& replacement);

/// Each character below the blank replaced.
QString InlocuiesteCaractereControl(const QString& text, QChar replacement);

/// Each line feed replaced, and carriage returns removed.
QString InlocuiesteSfarsitRand(const QString& text, const QString& replacement);

/// Without the marks above and below letters: "Ștefan" gives "Stefan".
QString FaraDiacritice(const QString& text);

// Taking a text apart.

/// The trimmed item at an index from 0; empty when there are fewer.
QString ExtrageCampText(const QString& text, int index, QChar separator);

/// A call such as `Otel2(A, F(1,2))`. In an argument "&#44;" stands for a comma.
struct TNumeSiParametri {
    QString Nume; ///< empty when the text is malformed
    QStringList Parametri;
};
TNumeSiParametri ExtrageNumeSiParametri(const QString& call);

/// The reference at an index from 0, from "DXF(" to its ")"; empty when there are fewer.
QString ExtrageReferintaDXF(const QString& text, int index);

/// The first reference from ">POS(" to its ")".
QString ExtrageReferintaPOS(const QString& text);

/// Of a line `Name = value;`: both trimmed, the value without its final ";". Empty without "=" or
/// when the line begins with it.
QString NumeInainteDeEgal(const QString& line);
QString ValoareDupaEgal(const QString& line);

/// The trimmed text before the first double quote; empty without one.
QString TextInainteDeGhilimele(const QString& line);
