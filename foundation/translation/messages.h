#pragma once

#include "foundation/translation/field_labels.h"

#include <vector>

/// The texts of the program, each a field that holds its text in the current language; a reference
/// to one stays good when the language changes. A new message is a line in texts/messages.inc and
/// one in texts/English.txt.
///
/// Every new message changes this header, so include it in .cpp files only: `class
/// TOVTrsStringsV2;` is enough for a header.
class TOVTrsStringsV2 {
public:
    TOVTrsStringsV2();
    ~TOVTrsStringsV2();
    TOVTrsStringsV2(const TOVTrsStringsV2&) = delete;
    TOVTrsStringsV2& operator=(const TOVTrsStringsV2&) = delete;

#define MESSAGE(name, romanian) QString name;
#include "foundation/translation/texts/messages.inc"
#undef MESSAGE

    TOVTrsFieldNameV2 FTrsFN;

    // Words that data and files keep in Romanian, and what users read instead. Other words are
    // answered unchanged.
    QString TraduceTipProfilDinRO(const QString& profileType) const; ///< "Otel" → "Steel"
    QString TraduceTipProfilInRO(const QString& label) const;        ///< "Steel" → "Otel"
    QString TraduceTipFerUsaDinRO(const QString& itemType) const; ///< "UsaBalcon" → "Balcony door"
    QString TraduceUM_DinRO(const QString& unit) const;           ///< "buc" → "pcs"

    /// What the user reads when the supplier's database server answers with a code.
    QString TraduceMesajServerBD(int code, const QString& serverMessage,
                                 const QString& supplierCode) const;

private:
    friend class TOVTrsEngineV2;
    void Translate(const TTranslations& translations);
};

/// Fills the `%s` places of a text, in order.
QString FormatText(const QString& text, const QStringList& values);

/// A message or column label as it is written in the program, for tools and tests.
struct TSourceText {
    QString Name;
    QString Text;
};
std::vector<TSourceText> SourceTexts();
