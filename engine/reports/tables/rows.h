#pragma once

#include "engine/model/fwd.h"
#include "foundation/translation/design_data.h"

#include <QVariant>

class TDataSet;

// What the writers of all tables share.

struct TCell {
    const char* Column;
    QVariant Value;
};

/// Into the row that is being entered.
void SetCells(TDataSet& table, std::initializer_list<TCell> cells);
/// The same from another table's current row; the names stand between blanks.
void CopyCells(TDataSet& table, const TDataSet& source, const QString& columns);

/// Columns that list something in one cell each, a line for each thing.
class TListCells {
public:
    explicit TListCells(const QString& columns); ///< their names, between blanks
    void AddLine(const QStringList& values);
    void WriteTo(TDataSet& table) const;

private:
    QStringList FColumns;
    QList<QStringList> FLines;
};

/// The catalogue's names in the user's language.
class TCatalogueWords {
public:
    explicit TCatalogueWords(const TOVEngineBase& engine);

    QString operator()(TCategorieTraducereBazaDate category, const QString& text,
                       TTextPieces pieces = {}) const {
        return FTranslation.TraduceBazaDeDate(category, text, pieces);
    }
    QString Lines(TCategorieTraducereBazaDate category, const QString& text) const {
        return (*this)(category, text, TTextPiece::Line);
    }
    QString Colour(const QString& name) const { return (*this)(ttCuloriProfile, name); }

private:
    const TTraducereDate& FTranslation;
};

inline QString MarkOf(bool isSet) {
    return isSet ? QStringLiteral("X") : QString();
}
QVariant DateCell(const QDateTime& date);                      ///< null for none
QString NumberText(const TOVEngineBase& engine, double value); ///< as short as can be
QString WholeText(double value);
/// As a window or panel is called on documents, with its number of pieces.
QString ProdusText(const TObjComanda& item);
/// Enters it among what the report draws, and answers its index there.
int AddDrawnObject(TObjComanda& item);
