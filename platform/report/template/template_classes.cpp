#include "platform/report/template/report_template.h"

namespace {

void AddPageClasses(TReportClasses& classes) {
    using T = TReportPage;
    classes.Add<T>("TfrxReportPage", "TfrxReportComponent")
        .Property("PaperWidth", &T::PaperWidth)
        .Property("PaperHeight", &T::PaperHeight)
        .Property("LeftMargin", &T::LeftMargin)
        .Property("RightMargin", &T::RightMargin)
        .Property("TopMargin", &T::TopMargin)
        .Property("BottomMargin", &T::BottomMargin)
        .Property("MirrorMargins", &T::MirrorMargins)
        .Property("Columns", &T::Columns)
        .Property("ColumnWidth", &T::ColumnWidth)
        .Property("ColumnPositions.Text", &T::ColumnPositions)
        .Property("EndlessHeight", &T::EndlessHeight)
        .Property("EndlessWidth", &T::EndlessWidth)
        .Property("DataSetName", &T::DataSetName)
        .Property("PageCount", &T::PageCount)
        .Property("PrintIfEmpty", &T::PrintIfEmpty)
        .Property("PrintOnPreviousPage", &T::PrintOnPreviousPage)
        .Property("TitleBeforeHeader", &T::TitleBeforeHeader)
        .Property("ResetPageNumbers", &T::ResetPageNumbers)
        .Property("BackPicture.Data", &T::BackPicture)
        .Property("BackPictureVisible", &T::BackPictureVisible)
        .Property("BackPicturePrintable", &T::BackPicturePrintable);
    classes.Add<T>("TfrxDMPPage", "TfrxReportPage", [](T& page) {
        page.Font = {.Name = "Courier New", .Height = -16}; // ten letters to the inch
    });
}

void AddBandClasses(TReportClasses& classes) {
    using T = TReportBand;
    classes.Add<T>("TfrxBand", "TfrxReportComponent")
        .Property("Stretched", &T::Stretched)
        .Property("AllowSplit", &T::AllowSplit)
        .Property("StartNewPage", &T::StartNewPage)
        .Property("Vertical", &T::Vertical)
        .Property("Child", &T::Child)
        .Property("KeepChild", &T::KeepChild)
        .Property("PrintChildIfInvisible", &T::PrintChildIfInvisible)
        .Property("KeepTogether", &T::KeepTogether)
        .Property("Condition", &T::Condition)
        .Property("ReprintOnNewPage", &T::ReprintOnNewPage)
        .Property("ResetPageNumbers", &T::ResetPageNumbers)
        .Property("HideIfSingleDataRecord", &T::HideIfSingleDataRecord)
        .Property("PrintOnFirstPage", &T::PrintOnFirstPage)
        .Property("PrintOnLastPage", &T::PrintOnLastPage);
    classes.Add<T>("TfrxDataBand", "TfrxBand")
        .Property("DataSetName", &T::DataSetName)
        .Property("RowCount", &T::RowCount)
        .Property("Filter", &T::Filter)
        .Property("Columns", &T::Columns)
        .Property("ColumnWidth", &T::ColumnWidth)
        .Property("ColumnGap", &T::ColumnGap)
        .Property("KeepHeader", &T::KeepHeader)
        .Property("KeepFooter", &T::KeepFooter)
        .Property("PrintIfDetailEmpty", &T::PrintIfDetailEmpty)
        .Property("FooterAfterEach", &T::FooterAfterEach);

    using enum TBandKind;
    static constexpr std::pair<const char*, TBandKind> Kinds[] = {
        {"TfrxReportTitle", ReportTitle},
        {"TfrxReportSummary", ReportSummary},
        {"TfrxPageHeader", PageHeader},
        {"TfrxPageFooter", PageFooter},
        {"TfrxColumnHeader", ColumnHeader},
        {"TfrxColumnFooter", ColumnFooter},
        {"TfrxHeader", Header},
        {"TfrxFooter", Footer},
        {"TfrxGroupHeader", GroupHeader},
        {"TfrxGroupFooter", GroupFooter},
        {"TfrxChild", Child},
        {"TfrxOverlay", Overlay}};
    for (const auto& row : Kinds)
        classes.Add<T>(row.first, "TfrxBand", [row](T& band) { band.Kind = row.second; });
    int level = 0;
    for (const char* name : {"TfrxMasterData", "TfrxDetailData", "TfrxSubdetailData",
                             "TfrxDataBand4", "TfrxDataBand5", "TfrxDataBand6"}) {
        classes.Add<T>(name, "TfrxDataBand", [level = ++level](T& band) {
            band.Kind = Data;
            band.Level = level;
        });
    }
}

void AddDialogClasses(TReportClasses& classes) {
    using T = TDialogControl;
    classes.Add<T>("TfrxDialogControl", "TfrxComponent")
        .Property("Caption", &T::Caption)
        .Property("Text", &T::Text)
        .Alias("Lines.Text", "Text")
        .Property("Items.Text", &T::Items)
        .Property("ItemIndex", &T::ItemIndex)
        .Property("Enabled", &T::Enabled)
        .Property("Checked", &T::Checked)
        .Property("Date", &T::Date)
        .Property("Time", &T::Time)
        .Property("KeyValue", &T::KeyValue)
        .Property("ModalResult", &T::ModalResult)
        .Property("Picture.Data", &T::Picture);
    classes.Add<TDialogPage>("TfrxDialogPage", "TfrxDialogControl");
    for (const QString kind : {"Label", "Button", "BitBtn", "SpeedButton", "Edit", "MaskEdit",
                               "DateEdit", "Memo", "CheckBox", "RadioButton", "ListBox",
                               "CheckListBox", "ComboBox", "Panel", "GroupBox", "Image", "Bevel"})
        classes.Add<T>("Tfrx" + kind + "Control", "TfrxDialogControl");
    classes.Add<T>("TfrxDBLookupComboBox", "TfrxDialogControl");
}

} // namespace

void AddTemplateClasses(TReportClasses& classes) {
    using T = TReportTemplate;
    classes.Add<T>("TfrxReport", "TfrxComponent")
        .Property("ScriptText.Text", &T::Script)
        .Property("ScriptLanguage", &T::ScriptLanguage)
        .Property("ReportOptions.Name", &T::Title)
        .Property("ReportOptions.Author", &T::Author)
        .Property("ReportOptions.Description.Text", &T::Description)
        .Property("PrintOptions.Copies", &T::Copies)
        .Property("PrintOptions.ShowDialog", &T::ShowPrintDialog)
        .Property("PrintOptions.Printer", &T::Printer)
        .Property("EngineOptions.DoublePass", &T::DoublePass)
        .Property("EngineOptions.ConvertNulls", &T::ConvertNulls);
    classes.Add<TReportComponent>(OwnQueryClass, "TfrxComponent");
    AddPageClasses(classes);
    AddBandClasses(classes);
    AddDialogClasses(classes);
}
