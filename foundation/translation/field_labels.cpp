#include "foundation/translation/field_labels.h"

#include "foundation/translation/internal/translations.h"

TOVTrsFieldNameV2::TOVTrsFieldNameV2() {
    Translate({});
}

TOVTrsFieldNameV2::~TOVTrsFieldNameV2() = default;

void TOVTrsFieldNameV2::Translate(const TTranslations& translations) {
#define FIELD_LABEL(fieldName, romanian)                                                           \
    rsNC_##fieldName = translations.Translate("rsNC_" #fieldName, QStringLiteral(romanian));       \
    FLabels[QStringLiteral(#fieldName).toUpper()] = rsNC_##fieldName;
#include "foundation/translation/texts/field_labels.inc"
#undef FIELD_LABEL
    FLabels.insert(FAdded);
}

QString TOVTrsFieldNameV2::TranslateFieldName(const QString& fieldName) const {
    return FLabels.value(fieldName.toUpper(), fieldName);
}

void TOVTrsFieldNameV2::AddFieldName(const QString& fieldName, const QString& label) {
    FAdded[fieldName.toUpper()] = label;
    FLabels[fieldName.toUpper()] = label;
}
