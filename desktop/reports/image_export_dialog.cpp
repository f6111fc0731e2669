#include "desktop/reports/image_export_dialog.h"

#include "engine/reports/filters/export_filters.h"
#include "foundation/text/conversions.h"

#include <QCheckBox>
#include <QDialogButtonBox>
#include <QFileDialog>
#include <QFormLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QRadioButton>
#include <QRegularExpressionValidator>

TfrxIMGExportDialogZD::TfrxIMGExportDialogZD(const TfrxCustomImageExportZD& filter, QWidget* parent)
    : QDialog(parent), AllRB(new QRadioButton("All")), CurPageRB(new QRadioButton("Current page")),
      PageNumbersRB(new QRadioButton("Pages:")), PageNumbersE(new QLineEdit(filter.PageNumbers)),
      SeparateCB(new QCheckBox("Separate files")), CropPage(new QCheckBox("Crop pages")),
      CompLevel(new QLineEdit(QString::number(filter.CompresionLevel))),
      Resolution(new QLineEdit(QString::number(filter.Resolution))) {
    setWindowTitle("Export to Images");
    auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);

    auto* layout = new QVBoxLayout(this);
    layout->setSizeConstraint(QLayout::SetFixedSize);
    layout->addWidget(NewPageRange());
    layout->addWidget(NewImageSettings(filter.Format() == TImageFormat::Png));
    layout->addWidget(buttons);

    (filter.PageNumbers.isEmpty() ? AllRB : PageNumbersRB)->setChecked(true);
    SeparateCB->setChecked(filter.SeparateFiles && !filter.SlaveExport);
    SeparateCB->setHidden(filter.SlaveExport);
    CropPage->setChecked(filter.CropImages);
}

QWidget* TfrxIMGExportDialogZD::NewPageRange() {
    PageNumbersE->setValidator(
        new QRegularExpressionValidator(QRegularExpression("[0-9,-]*"), this));
    connect(PageNumbersE, &QLineEdit::textEdited, this,
            [this] { PageNumbersRB->setChecked(true); });
    auto* help = new QLabel(
        "Enter page numbers and/or page ranges, separated by commas. For example, 1,3,5-12");
    help->setWordWrap(true);

    auto* group = new QGroupBox("Page range");
    auto* rows = new QFormLayout(group);
    rows->addRow(AllRB);
    rows->addRow(CurPageRB);
    rows->addRow(PageNumbersRB, PageNumbersE);
    rows->addRow(help);
    rows->addRow(SeparateCB);
    return group;
}

QWidget* TfrxIMGExportDialogZD::NewImageSettings(bool withCompression) {
    auto* group = new QGroupBox("Image settings");
    auto* rows = new QFormLayout(group);
    rows->addRow(CropPage);
    rows->addRow("PNG compresion level", CompLevel);
    rows->setRowVisible(CompLevel, withCompression);
    rows->addRow("Resolution (dpi)", Resolution);
    return group;
}

void TfrxIMGExportDialogZD::ApplyTo(TfrxCustomImageExportZD& filter) const {
    const auto numberIn = [](const QLineEdit* edit) {
        return int(std::clamp<qint64>(TextInInt64(edit->text()), 0, 100'000));
    };
    const int level = numberIn(CompLevel), resolution = numberIn(Resolution);
    filter.CompresionLevel = level;
    filter.Resolution = resolution;
    filter.CropImages = CropPage->isChecked();
    filter.Monochrome = false;
    filter.SeparateFiles = SeparateCB->isChecked();
    filter.CurPage = CurPageRB->isChecked();
    filter.PageNumbers = PageNumbersRB->isChecked() ? PageNumbersE->text() : QString();
}

bool AskForImageExport(TfrxCustomImageExportZD& filter, const QString& reportFile,
                       QWidget* parent) {
    TfrxIMGExportDialogZD dialog(filter, parent);
    if (dialog.exec() != QDialog::Accepted)
        return false;
    dialog.ApplyTo(filter);
    if (filter.SlaveExport)
        return true;

    QFileDialog file(parent, filter.GetDescription(), filter.DefaultPath,
                     filter.FilterDesc() + " (*." + filter.DefaultExt() + ')');
    file.setAcceptMode(QFileDialog::AcceptSave);
    file.setOption(QFileDialog::DontConfirmOverwrite, !filter.OverwritePrompt);
    file.setDefaultSuffix(filter.DefaultExt());
    file.selectFile(filter.ProposedFileName(reportFile));
    if (file.exec() != QDialog::Accepted)
        return false;
    filter.FileName = file.selectedFiles().value(0);
    return true;
}
