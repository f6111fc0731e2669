#pragma once

#include "platform/report/template/classes.h"
#include "platform/report/template/element.h"

#include <QRectF>

enum class TBandKind {
    ReportTitle,
    ReportSummary,
    PageHeader,
    PageFooter,
    ColumnHeader,
    ColumnFooter,
    Header,
    Footer,
    GroupHeader,
    GroupFooter,
    Data,
    Child,
    Overlay,
};

/// A strip of views that is printed as a whole. Its Top only gives its place among the others.
class TReportBand : public TFramedComponent {
public:
    TBandKind Kind = TBandKind::Child;
    bool Stretched = false;
    bool AllowSplit = false;
    bool StartNewPage = false;
    bool Vertical = false;

    TComponentName Child; ///< printed right after this one
    bool KeepChild = false;
    bool PrintChildIfInvisible = false;

    // Data bands
    int Level = 0; ///< 1 for a master, 2 for its detail, and so on
    QString DataSetName;
    int RowCount = 0; ///< without a dataset so many rows; with one, a limit unless 0
    QString Filter;
    int Columns = 0;
    double ColumnWidth = 0, ColumnGap = 0;
    bool KeepTogether = false; ///< also of a group
    bool KeepHeader = false, KeepFooter = false;
    bool PrintIfDetailEmpty = false;
    bool FooterAfterEach = false;

    // Headers and footers
    QString Condition; ///< a group lasts while this expression keeps its value
    bool ReprintOnNewPage = false;
    bool ResetPageNumbers = false;
    bool HideIfSingleDataRecord = false;
    bool PrintOnFirstPage = true, PrintOnLastPage = true;
};

/// A page of the template, which gives one or more sheets. It holds bands, and views of its own.
class TReportPage : public TFramedComponent {
public:
    // In millimetres
    double PaperWidth = 210, PaperHeight = 297;
    double LeftMargin = 0, RightMargin = 0, TopMargin = 0, BottomMargin = 0;
    double ColumnWidth = 0;
    QString ColumnPositions; ///< one a line

    int Columns = 0;
    bool MirrorMargins = false;
    bool EndlessHeight = false, EndlessWidth = false;
    QString DataSetName; ///< the page repeats for each row
    int PageCount = 1;   ///< or so often
    bool PrintIfEmpty = true;
    bool PrintOnPreviousPage = false;
    bool TitleBeforeHeader = true;
    bool ResetPageNumbers = false;
    QByteArray BackPicture;
    bool BackPictureVisible = true, BackPicturePrintable = true;

    // In report units
    QSizeF Paper() const;
    QRectF Inside() const;                     ///< the margins
    std::vector<double> ColumnOffsets() const; ///< from the left margin; at least one
};

/// A control of a dialog page; its class's name tells which. What is missing here, Property has.
class TDialogControl : public TReportComponent {
public:
    QString Caption;
    QString Text;
    QString Items; ///< one a line
    int ItemIndex = -1;
    bool Enabled = true;
    bool Checked = false;
    double Date = 0, Time = 0; ///< a day number and a day's fraction
    QVariant KeyValue;
    int ModalResult = 0;
    QByteArray Picture;
};

/// A window that asks for values before the pages are built. It holds controls.
class TDialogPage : public TDialogControl {};

/// The root: it holds the pages.
class TReportTemplate : public TReportComponent {
public:
    struct TVariable {
        QString Name;
        QString Expression; ///< empty: the host supplies the value
    };
    struct TDataSetName {
        QString Component; ///< what the host's program calls it
        QString Name;      ///< what expressions call it
    };

    QString Script;
    QString ScriptLanguage;
    QString Title, Author, Description;
    QString Printer;
    int Copies = 1;
    bool ShowPrintDialog = true;
    bool DoublePass = false;
    bool ConvertNulls = true; ///< a null field counts as 0 or as the empty text
    std::vector<TVariable> Variables;
    std::vector<TDataSetName> DataSets;
    QStringList Warnings; ///< what the file holds that can't be printed

    bool ReadList(const TTemplateElement& list) override;
};

/// Stands in for a view of an unknown class, if the classes have it.
constexpr char UnknownViewClass[] = "TfrxUnknownView";
/// Stands in for a query or a connection of the template's own, which never has rows.
constexpr char OwnQueryClass[] = "TfrxCustomQuery";

void AddTemplateClasses(TReportClasses& classes);

/// Raises EFormatError when the file is no template.
std::unique_ptr<TReportTemplate> ReadReportTemplate(const QByteArray& file,
                                                    const TReportClasses& classes,
                                                    const TTemplateSource& source = {});
