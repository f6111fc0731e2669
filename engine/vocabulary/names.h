#pragma once

#include <QString>

class TClientDataSet;
class TOVTrsStringsV2;

QString WithDigits(qint64 number, int digits); ///< "007"

/// What an item's name is made of, as in "Fereastra02.03 - 12 buc. (A-1)".
struct TPartiDenumire {
    QString Nume;
    int NrNume = -1; ///< its position, 2003 for window 3 of panel 2; none when negative
    int NrBuc = -1;  ///< none when negative
    QString Codificare = {};

    bool operator==(const TPartiDenumire&) const = default;
};

QString FormateazaDenumire(const TOVTrsStringsV2& rs, const TPartiDenumire& parts);
/// Missing numbers read as 0. Raises EConvertError when a position ends with its point.
TPartiDenumire DeformateazaDenumire(const TOVTrsStringsV2& rs, const QString& name);
QString ExtrageNume(const QString& name);  ///< what stands before the first digit
QString ExtrageNumar(const QString& name); ///< "12005" of "F12.5"

/// An offer's or order's name in a list: "Oferta03 - Popescu.cfu".
QString FormateazaDenumireOfCom(const QString& kind, int number, const QString& name);

/// Makes a column's codes unique: repeated ones get "_1", "_2" …, and empty ones the stem with such
/// an ending, but for the first when one may stay empty. Answers whether any changed.
bool VerificaCodDublu(TClientDataSet& table, const QString& fieldName, const QString& stemForEmpty,
                      bool caseSensitive, bool allowsOneEmpty);
