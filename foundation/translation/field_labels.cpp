#include "foundation/translation/field_labels.h"

#include "foundation/translation/internal/translations.h"

TOVTrsFieldNameV2::TOVTrsFieldNameV2() {
    Translate({});
}

TOVTrsFieldNameV2::~TOVTrsFieldNameV2() = default;

void TOVTrsFieldNameV2::Translate(const TTranslations& translations) {
#define FIELD_LABEL(fieldName, romanian)                                                           \
    rsNC_##fieldName = translations.Translate("rsNC_" #fieldName, QStringLiteral(romanian));       \
    FLabels[QStringLiteral(#fieldName).toUpper()] = {#fieldName, rsNC_##fieldName};
#include "foundation/translation/texts/field_labels.inc"
#undef FIELD_LABEL
    FLabels.insert(FAdded);
}

QString TOVTrsFieldNameV2::TranslateFieldName(const QString& fieldName) const {
    const auto found = FLabels.constFind(fieldName.toUpper());
    return found == FLabels.cend() ? fieldName : found->Label;
}

QString TOVTrsFieldNameV2::FieldNameOfLabel(const QString& label) const {
    QString fieldName;
    for (const TLabel& known : FLabels)
        if (known.Label == label && (fieldName.isEmpty() || known.FieldName < fieldName))
            fieldName = known.FieldName;
    return fieldName.isEmpty() ? label : fieldName;
}

void TOVTrsFieldNameV2::AddFieldName(const QString& fieldName, const QString& label) {
    FAdded[fieldName.toUpper()] = {fieldName, label};
    FLabels[fieldName.toUpper()] = {fieldName, label};
}
