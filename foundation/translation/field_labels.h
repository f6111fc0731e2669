#pragma once

#include <QHash>
#include <QString>

class TDataSet;
class TTranslations;

/// What users read in place of a column's name. A new label is a line in texts/field_labels.inc and
/// one in texts/English.txt.
class TOVTrsFieldNameV2 {
public:
    TOVTrsFieldNameV2();
    ~TOVTrsFieldNameV2();

#define FIELD_LABEL(fieldName, romanian) QString rsNC_##fieldName;
#include "foundation/translation/texts/field_labels.inc"
#undef FIELD_LABEL

    /// Letter case makes no difference. A column without a label keeps its name.
    QString TranslateFieldName(const QString& fieldName) const;
    QString FieldNameOfLabel(const QString& label) const;
    /// Labels every column of an open dataset.
    void TranslateDataSetFields(TDataSet& dataSet) const;
    /// A label that only the data knows. It holds in every language.
    void AddFieldName(const QString& fieldName, const QString& label);

private:
    friend class TOVTrsStringsV2;
    void Translate(const TTranslations& translations);

    struct TLabel {
        QString FieldName;
        QString Label;
    };
    QHash<QString, TLabel> FLabels; ///< by upper-case name
    QHash<QString, TLabel> FAdded;
};
