#include "foundation/workbook/dataset_workbook.h"

#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/data/dataset.h"

#include <QTemporaryDir>

#include <xlsxwriter.h>

namespace {

void Check(lxw_error error) {
    if (error != LXW_NO_ERROR)
        throw Exception(QString("The workbook can't be written: %1")
                            .arg(QString::fromUtf8(lxw_strerror(error))));
}

bool IsMemo(const TField& field) {
    return field.Kind() == TFieldKind::Memo || field.Kind() == TFieldKind::WideMemo;
}

/// A workbook that is closed whatever happens.
class TWorkbook {
public:
    TWorkbook(const QByteArray& fileName, QByteArray folder) {
        lxw_workbook_options options{};
        options.constant_memory = 1;
        options.tmpdir = folder.data();
        FWorkbook = workbook_new_opt(fileName.constData(), &options);
        if (!FWorkbook)
            throw Exception("The workbook can't be created");
    }
    ~TWorkbook() {
        if (FWorkbook)
            workbook_close(FWorkbook);
    }
    TWorkbook(const TWorkbook&) = delete;
    TWorkbook& operator=(const TWorkbook&) = delete;

    void Close() { Check(workbook_close(std::exchange(FWorkbook, nullptr))); }
    operator lxw_workbook*() const { return FWorkbook; }

private:
    lxw_workbook* FWorkbook;
};

/// A column of the sheet, with the width that its texts need.
struct TSheetColumn {
    const TField& Field;
    lxw_format* TextFormat;
    lxw_format* DateFormat;
    qsizetype Characters = 0;

    void MakeRoom(const QString& text) {
        for (const QStringView line : QStringView(text).split('\n'))
            Characters = std::max(Characters, line.size());
    }
};

class TSheet {
public:
    TSheet(lxw_workbook* workbook, TDataSet& dataSet, const TOptiuniWorkbook& options)
        : FWorkbook(workbook), FSheet(workbook_add_worksheet(workbook, nullptr)), FDataSet(dataSet),
          FOptions(options) {
        const double margin = 0.4;
        worksheet_set_paper(FSheet, 9); // A4
        worksheet_set_margins(FSheet, margin, margin, margin, margin);
        FSheet->margin_header = FSheet->margin_footer = 0;
        AddColumns();
        WriteHeader();
        dataSet.FetchRows(std::numeric_limits<qsizetype>::max());
        for (int row = 0; row < dataSet.RowCount(); ++row, ++FRow)
            WriteRow(dataSet.RowAt(row));
        for (size_t i = 0; i < FColumns.size(); ++i) {
            const double width = std::clamp(double(FColumns[i].Characters) * 1.1 + 1, 4.0, 100.0);
            Check(worksheet_set_column(FSheet, Column(i), Column(i), width, nullptr));
        }
        if (options.Protect)
            worksheet_protect(FSheet, nullptr, nullptr);
    }

private:
    static lxw_col_t Column(size_t index) { return lxw_col_t(index); }

    lxw_format* NewFormat(bool unlocked = false) {
        lxw_format* format = workbook_add_format(FWorkbook);
        if (unlocked)
            format_set_unlocked(format);
        return format;
    }

    void AddColumns() {
        QStringList names = FOptions.Fields;
        for (int i = 0; FOptions.Fields.isEmpty() && i < FDataSet.FieldCount(); ++i)
            names += FDataSet.Field(i).Name();
        for (const QString& name : names) {
            const TField* field = FDataSet.FindField(name);
            if (!field)
                continue;
            const bool isUnlocked = FOptions.UnlockedColumns.contains(field->Name());
            lxw_format* dates = NewFormat(isUnlocked);
            format_set_num_format(dates, "dd/mm/yyyy");
            FColumns.push_back({*field, isUnlocked ? NewFormat(true) : nullptr, dates});
        }
    }

    void WriteText(size_t column, const QString& text, lxw_format* format) {
        Check(worksheet_write_string(FSheet, FRow, Column(column), text.toUtf8().constData(),
                                     format));
    }

    void WriteHeader() {
        lxw_format* bold = NewFormat();
        format_set_bold(bold);
        if (!FOptions.Title.isEmpty()) {
            WriteText(0, FOptions.Title, bold);
            FRow += 2;
        }
        WriteTitles(FOptions.LabelsOnly, bold);
        if (!FOptions.DoubleHeader)
            return;
        lxw_format* italic = NewFormat();
        format_set_italic(italic);
        WriteTitles(true, italic);
    }

    void WriteTitles(bool labels, lxw_format* format) {
        for (size_t i = 0; i < FColumns.size(); ++i) {
            const TField& field = FColumns[i].Field;
            const QString title = labels ? field.DisplayLabel() : field.Name();
            WriteText(i, title, format);
            FColumns[i].MakeRoom(title);
        }
        ++FRow;
    }

    void WriteRow(const TRowView& row) {
        for (size_t i = 0; i < FColumns.size(); ++i) {
            if (!row.IsNull(FColumns[i].Field.Index()))
                WriteCell(i, row);
            else if (FColumns[i].TextFormat)
                Check(worksheet_write_blank(FSheet, FRow, Column(i), FColumns[i].TextFormat));
        }
    }

    void WriteCell(size_t index, const TRowView& row) {
        TSheetColumn& column = FColumns[index];
        const TField& field = column.Field;
        const TFieldKind kind = field.Kind();
        const QDateTime time = IsDateTimeKind(kind) && kind != TFieldKind::Time
                                   ? row.AsDateTime(field.Index())
                                   : QDateTime();
        if (IsNumberKind(kind)) {
            column.MakeRoom(field.DisplayText(row));
            Check(worksheet_write_number(FSheet, FRow, Column(index), row.AsFloat(field.Index()),
                                         column.TextFormat));
        } else if (time.isValid() && time.date().year() >= 1900) {
            column.Characters = std::max<qsizetype>(column.Characters, 10);
            lxw_datetime value{
                time.date().year(),   time.date().month(),
                time.date().day(),    time.time().hour(),
                time.time().minute(), time.time().second() + time.time().msec() / 1000.0};
            Check(worksheet_write_datetime(FSheet, FRow, Column(index), &value, column.DateFormat));
        } else if (IsBlobKind(kind) && !IsTextKind(kind)) {
            WriteLong(index, QString::fromLatin1(row.AsBytes(field.Index()).toBase64()));
        } else {
            QString text = IsMemo(field) ? row.AsString(field.Index()) : field.DisplayText(row);
            text.remove('\r');
            if (!IsMemo(field))
                column.MakeRoom(text);
            WriteLong(index, text);
        }
    }

    void WriteLong(size_t index, const QString& text) {
        const int longest = 32767;
        if (text.size() > longest)
            throw Exception(QString("The field '%1' is too long for a cell of a workbook")
                                .arg(FColumns[index].Field.Name()));
        WriteText(index, text, FColumns[index].TextFormat);
    }

    lxw_workbook* FWorkbook;
    lxw_worksheet* FSheet;
    TDataSet& FDataSet;
    const TOptiuniWorkbook& FOptions;
    std::vector<TSheetColumn> FColumns;
    lxw_row_t FRow = 0;
};

} // namespace

QByteArray ScrieDataSetInExcel(TDataSet& dataSet, const TOptiuniWorkbook& options) {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("workbook.xlsx");
    {
        TWorkbook workbook(fileName.toLocal8Bit(), folder.path().toLocal8Bit());
        TSheet(workbook, dataSet, options);
        workbook.Close();
    }
    return ReadWholeFile(fileName);
}
