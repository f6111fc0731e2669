#pragma once

#include "foundation/text/string_list.h"
#include "foundation/translation/text_category.h"

#include <QFlags>
#include <QHash>

class TDataSet;

/// What is translated by itself in a text that holds several names.
enum class TTextPiece { Line = 1, CommaItem = 2 };
Q_DECLARE_FLAGS(TTextPieces, TTextPiece)
Q_DECLARE_OPERATORS_FOR_FLAGS(TTextPieces)

/// Translates the names that the design data brings: profiles, colours, hardware, glass units. They
/// come from the table "Translation\Date\<language>.cds" of the design data, and a text that it
/// doesn't hold stays as it is.
class TTraducereDate {
public:
    QString Traduce(TCategorieTraducereBazaDate category, const QString& text) const;
    QString TraduceBazaDeDate(TCategorieTraducereBazaDate category, const QString& text,
                              TTextPieces pieces = {}) const;
    /// For names whose category isn't known, such as those of a material list.
    QString TraduceGenerala(const QString& text) const;

    /// Translates what a script says: the quoted text of each line that begins with "TrsText_". The
    /// script's head ends with the first line that begins with "procedure " or "begin".
    void TraduceTrsTextScript(TStringList& script, bool onlyHead = true) const;

private:
    friend class TOVTrsEngineV2;
    void Load(TDataSet& table);
    void Clear();

    QHash<int, QHash<QString, QString>> FByCategory;
    QHash<QString, QString> FGeneral;
};
