#pragma once

#include <QDialog>

class QCheckBox;
class QLineEdit;
class QRadioButton;
class TfrxCustomImageExportZD;

/// Asks which pages of a report become pictures, and how.
class TfrxIMGExportDialogZD : public QDialog {
public:
    explicit TfrxIMGExportDialogZD(const TfrxCustomImageExportZD& filter,
                                   QWidget* parent = nullptr);

    /// Raises EConvertError, and changes nothing, when a number is none.
    void ApplyTo(TfrxCustomImageExportZD& filter) const;

    QRadioButton* const AllRB;
    QRadioButton* const CurPageRB;
    QRadioButton* const PageNumbersRB;
    QLineEdit* const PageNumbersE;
    QCheckBox* const SeparateCB;
    QCheckBox* const CropPage;
    QLineEdit* const CompLevel;
    QLineEdit* const Resolution;

private:
    QWidget* NewPageRange();
    QWidget* NewImageSettings(bool withCompression);
};

/// For a filter's ShowModal: that dialog, and then the one for the file. False when one is
/// cancelled.
bool AskForImageExport(TfrxCustomImageExportZD& filter, const QString& reportFile,
                       QWidget* parent = nullptr);
