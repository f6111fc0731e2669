/*
 * Gives table columns the names that users read. One include list yields both the label members
 * and the table that ties each to its column name, so Translate refills members and lookup hash in
 * one pass. TranslateFieldName and FieldNameOfLabel then read that hash in the two directions.
 */
#include "foundation/translation/field_labels.h"

#include "foundation/translation/internal/translations.h"

namespace {

struct TFieldLabel {
    const char* FieldName;
    QString TOVTrsFieldNameV2::*Label;
    QStringView Romanian;
};

constexpr TFieldLabel FieldLabels[] = {
#define FIELD_LABEL(name, romanian) {#name, &TOVTrsFieldNameV2::rsNC_##name, u"" romanian},
#include "foundation/translation/texts/field_labels.inc"
#undef FIELD_LABEL
};

} // namespace

TOVTrsFieldNameV2::TOVTrsFieldNameV2() {
    Translate({});
}

TOVTrsFieldNameV2::~TOVTrsFieldNameV2() = default;

void TOVTrsFieldNameV2::Translate(const TTranslations& translations) {
    for (const auto& [fieldName, member, romanian] : FieldLabels) {
        const QString name = QString::fromLatin1(fieldName);
        this->*member = translations.Translate("rsNC_" + name, romanian.toString());
        FLabels[name.toUpper()] = {name, this->*member};
    }
    // Added labels go in last, so that they win over a built-in label of the same column and
    // outlast a change of language.
    FLabels.insert(FAdded);
}

QString TOVTrsFieldNameV2::TranslateFieldName(const QString& fieldName) const {
    const auto found = FLabels.constFind(fieldName.toUpper());
    return found == FLabels.cend() ? fieldName : found->Label;
}

QString TOVTrsFieldNameV2::FieldNameOfLabel(const QString& label) const {
    QString fieldName;
    // The hash has no fixed order, so of several columns that share a label the smallest name is
    // taken, which keeps the answer the same from run to run.
    for (const TLabel& known : FLabels)
        if (known.Label == label && (fieldName.isEmpty() || known.FieldName < fieldName))
            fieldName = known.FieldName;
    return fieldName.isEmpty() ? label : fieldName;
}

void TOVTrsFieldNameV2::AddFieldName(const QString& fieldName, const QString& label) {
    FAdded[fieldName.toUpper()] = {fieldName, label};
    FLabels[fieldName.toUpper()] = {fieldName, label};
}
