#pragma once

#include "foundation/text/string_list.h"
#include "foundation/translation/text_category.h"

#include <QFlags>
#include <QHash>

class TFolderCache;

/// Which pieces of a text are translated by themselves; without any, the text as a whole.
enum class TTextPieces { Lines = 1, CommaItems = 2 };
Q_DECLARE_FLAGS(TTextPiecesSet, TTextPieces)
Q_DECLARE_OPERATORS_FOR_FLAGS(TTextPiecesSet)

/// Translates the names that the design data brings: profiles, colours, hardware, glass units. They
/// come from the table "Translation\Date\<language>.cds" of the design data, and a text that it
/// doesn't hold stays as it is.
class TTraducereDate {
public:
    QString Traduce(TCategorieTraducereBazaDate category, const QString& text) const;
    QString TraduceBazaDeDate(TCategorieTraducereBazaDate category, const QString& text,
                              TTextPiecesSet pieces = {}) const;
    /// For names whose category isn't known, such as those of a material list.
    QString TraduceGenerala(const QString& text) const;

    /// Translates what a script says: the quoted text of each line that begins with "TrsText_". The
    /// script's head ends with the first line that begins with "procedure " or "begin".
    void TraduceTrsTextScript(TStringList& script, bool onlyHead = true) const;

    void InchideTabelTraducereBazaDeDate();

private:
    friend class TOVTrsEngineV2;
    void Load(TFolderCache& cache, const QString& language);

    QHash<quint8, QHash<QString, QString>> FByCategory;
    QHash<QString, QString> FGeneral;
};
