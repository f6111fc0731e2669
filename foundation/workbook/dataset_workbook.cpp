/*
 * Writes a dataset to a workbook of one sheet in a temporary folder and answers the bytes of the
 * file. The constructor of TSheet does the whole work from top to bottom: it picks the columns,
 * writes title and headings, then the rows, and sets the column widths last, when the lengths of
 * the texts are known. Errors found on the way are thrown as Exception, and the destructors then
 * close the workbook and remove the folder.
 */
#include "foundation/workbook/dataset_workbook.h"

#include "platform/base/decimal_point.h"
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
        // The library then keeps just the current row in memory and writes it out when a later one
        // begins. So rows must be written in order, and a finished one can't be changed.
        options.constant_memory = 1;
        options.tmpdir = folder.data();
        FWorkbook = workbook_new_opt(fileName.constData(), &options);
        if (!FWorkbook)
            throw Exception("The workbook can't be created");
    }
    ~TWorkbook() {
        // Reached when an exception has skipped Close. The result is ignored, since a destructor
        // must not throw.
        if (FWorkbook)
            workbook_close(FWorkbook);
    }
    TWorkbook(const TWorkbook&) = delete;
    TWorkbook& operator=(const TWorkbook&) = delete;

    // The pointer is cleared before Check can throw, because workbook_close frees the workbook
    // even when it fails. Otherwise the destructor would close it a second time.
    void Close() { Check(workbook_close(std::exchange(FWorkbook, nullptr))); }
    operator lxw_workbook*() const { return FWorkbook; }

private:
    lxw_workbook* FWorkbook;
};

/// A workbook's XML can't hold the last two, and shows the first as letters.
QString WithoutUnknownCharacters(QString text) {
    // Without '\r', the text "a\r\nb" becomes "a\nb", which MakeRoom counts as two lines.
    for (const QChar unknown : {QChar(u'\r'), QChar(0xFFFE), QChar(0xFFFF)})
        text.remove(unknown);
    return text;
}

constexpr double WidestColumn = 100;
constexpr double WidthOfCharacter = 1.1;

/// How a text looks that has one line, and one that has several.
struct TTextFormats {
    lxw_format *OneLine, *Lines;
};

/// A column of the sheet, with the width that its texts need.
struct TSheetColumn {
    // Refers to a field of the dataset, which has to outlive the sheet.
    const TField& Field;
    bool IsUnlocked;
    TTextFormats Texts;
    lxw_format* DateFormat;
    qsizetype Characters = 0;

    /// Answers how many lines the text takes.
    int MakeRoom(const QString& text) {
        // 100 / 1.1 gives 90 characters to a line. A line of 200 takes (200 + 89) / 90 = 3 lines,
        // and an empty one still takes one.
        constexpr auto longest = qsizetype(WidestColumn / WidthOfCharacter);
        qsizetype lines = 0;
        for (const QStringView line : QStringView(text).split('\n')) {
            Characters = std::max(Characters, line.size());
            lines += std::max<qsizetype>((line.size() + longest - 1) / longest, 1);
        }
        return int(lines);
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
        // Set in the structure itself, as worksheet_set_margins covers just the four sides.
        FSheet->margin_header = FSheet->margin_footer = 0;
        AddColumns();
        WriteHeader();
        // Fetches the rest of the rows first, so that RowCount covers the whole dataset.
        dataSet.FetchRows(std::numeric_limits<qsizetype>::max());
        for (int row = 0; row < dataSet.RowCount(); ++row)
            WriteRow(dataSet.RowAt(row));
        for (size_t i = 0; i < FColumns.size(); ++i) {
            // 20 characters give 20 * 1.1 + 1 = 23. An empty column gets 4, and one of 300
            // characters gets 100, where its texts wrap.
            const double width = std::clamp(double(FColumns[i].Characters) * WidthOfCharacter + 1,
                                            4.0, WidestColumn);
            Check(worksheet_set_column(FSheet, Column(i), Column(i), width, nullptr));
        }
        // Cells are locked by default, but that takes effect only in a protected sheet. No
        // password is set.
        if (options.Protect)
            worksheet_protect(FSheet, nullptr, nullptr);
    }

private:
    static lxw_col_t Column(size_t index) { return lxw_col_t(index); }

    lxw_format* NewFormat() {
        lxw_format* format = workbook_add_format(FWorkbook);
        format_set_align(format, LXW_ALIGN_VERTICAL_TOP);
        return format;
    }

    template <class TChange>
    TTextFormats NewTextFormats(TChange change) {
        // Wrapping belongs to the format and not to the cell, so each look is made twice. The
        // change goes to both, which leaves wrapping as their one difference.
        const TTextFormats formats{NewFormat(), NewFormat()};
        change(formats.OneLine);
        change(formats.Lines);
        format_set_text_wrap(formats.Lines);
        return formats;
    }

    void AddColumns() {
        QStringList names = FOptions.Fields;
        // Tests the option and not names, which is no longer empty after the first turn.
        for (int i = 0; FOptions.Fields.isEmpty() && i < FDataSet.FieldCount(); ++i)
            names += FDataSet.Field(i).Name();
        for (const QString& name : names) {
            const TField* field = FDataSet.FindField(name);
            // An unknown name is passed over without a gap: the column in the sheet is the index
            // in FColumns, not that of the field.
            if (!field)
                continue;
            const bool isUnlocked = FOptions.UnlockedColumns.contains(field->Name());
            const auto unlock = [&](lxw_format* format) {
                if (isUnlocked)
                    format_set_unlocked(format);
            };
            lxw_format* dates = NewFormat();
            format_set_num_format(dates, "dd/mm/yyyy");
            unlock(dates);
            FColumns.push_back({*field, isUnlocked, NewTextFormats(unlock), dates});
        }
    }

    void WriteLine(size_t column, const QString& text, lxw_format* format) {
        Check(worksheet_write_string(FSheet, FRow, Column(column), text.toUtf8().constData(),
                                     format));
    }

    void WriteText(size_t column, const QString& written, const TTextFormats& formats) {
        const QString text = WithoutUnknownCharacters(written);
        const int lines = FColumns[column].MakeRoom(text);
        // The cell with the most lines decides the height of the row, which EndRow sets.
        FLinesOfRow = std::max(FLinesOfRow, lines);
        WriteLine(column, text, lines > 1 ? formats.Lines : formats.OneLine);
    }

    void EndRow() {
        constexpr double heightOfLine = 15, highestRow = 409; // in points
        // The count goes back to 1 for the next row. Three lines give 45 points, while 30 would
        // give 450 and are held to 409, the highest row that Excel takes. The height must be set
        // before FRow moves on, while the row is still in memory.
        if (const int lines = std::exchange(FLinesOfRow, 1); lines > 1)
            Check(worksheet_set_row(FSheet, FRow, std::min(lines * heightOfLine, highestRow),
                                    nullptr));
        ++FRow;
    }

    void WriteHeader() {
        const TTextFormats bold = NewTextFormats(format_set_bold);
        if (!FOptions.Title.isEmpty()) {
            // It runs on over the columns beside it, which only a single line does.
            const QString title = WithoutUnknownCharacters(FOptions.Title).trimmed();
            // WriteLine is used instead of WriteText, so that a long title doesn't widen the first
            // column.
            WriteLine(0, QString(title).replace('\n', ", "), bold.OneLine);
            // Leaves an empty row beneath the title.
            FRow += 2;
        }
        WriteTitles(FOptions.LabelsOnly, bold);
        if (FOptions.DoubleHeader)
            WriteTitles(true, NewTextFormats(format_set_italic));
    }

    void WriteTitles(bool labels, const TTextFormats& formats) {
        for (size_t i = 0; i < FColumns.size(); ++i) {
            const TField& field = FColumns[i].Field;
            WriteText(i, labels ? field.DisplayLabel() : field.Name(), formats);
        }
        EndRow();
    }

    void WriteRow(const TRowView& row) {
        for (size_t i = 0; i < FColumns.size(); ++i) {
            // A null cell is left out, except in an unlocked column: without a cell of its own
            // format it would count as locked, and nobody could fill it in on a protected sheet.
            if (!row.IsNull(FColumns[i].Field.Index()))
                WriteCell(i, row);
            else if (FColumns[i].IsUnlocked)
                Check(worksheet_write_blank(FSheet, FRow, Column(i), FColumns[i].Texts.OneLine));
        }
        EndRow();
    }

    void WriteCell(size_t index, const TRowView& row) {
        TSheetColumn& column = FColumns[index];
        const TField& field = column.Field;
        const TFieldKind kind = field.Kind();
        // Stays invalid for a pure time, which is therefore written as text. So are dates before
        // 1900, where the calendar of a workbook begins.
        const QDateTime time = IsDateTimeKind(kind) && kind != TFieldKind::Time
                                   ? row.AsDateTime(field.Index())
                                   : QDateTime();
        if (IsNumberKind(kind)) {
            // The width follows the displayed text, but the cell gets the plain number, so that it
            // can be calculated with.
            column.MakeRoom(field.DisplayText(row));
            Check(worksheet_write_number(FSheet, FRow, Column(index), row.AsFloat(field.Index()),
                                         column.Texts.OneLine));
        } else if (time.isValid() && time.date().year() >= 1900) {
            // "dd/mm/yyyy" takes 10 characters. The time of day is stored in the cell too, though
            // this format doesn't show it.
            column.Characters = std::max<qsizetype>(column.Characters, 10);
            lxw_datetime value{
                time.date().year(),   time.date().month(),
                time.date().day(),    time.time().hour(),
                time.time().minute(), time.time().second() + time.time().msec() / 1000.0};
            Check(worksheet_write_datetime(FSheet, FRow, Column(index), &value, column.DateFormat));
        } else if (IsBlobKind(kind) && !IsTextKind(kind)) {
            // Nobody reads these bytes: they get no room.
            const QString bytes = QString::fromLatin1(row.AsBytes(field.Index()).toBase64());
            WriteLine(index, Fitting(bytes, field), column.Texts.OneLine);
        } else {
            const QString text =
                IsMemo(field) ? row.AsString(field.Index()) : field.DisplayText(row);
            WriteText(index, Fitting(text, field), column.Texts);
        }
    }

    // A cell holds at most 32767 characters. A longer text is refused rather than cut, so that no
    // data is lost unnoticed. The result is the argument itself and must not outlive it.
    static const QString& Fitting(const QString& text, const TField& field) {
        constexpr int longest = 32767;
        if (text.size() > longest)
            throw Exception(
                QString("The field '%1' is too long for a cell of a workbook").arg(field.Name()));
        return text;
    }

    lxw_workbook* FWorkbook;
    lxw_worksheet* FSheet;
    TDataSet& FDataSet;
    const TOptiuniWorkbook& FOptions;
    std::vector<TSheetColumn> FColumns;
    // The row being written. It only grows, as constant_memory demands.
    lxw_row_t FRow = 0;
    int FLinesOfRow = 1;
};

} // namespace

QByteArray ScrieDataSetInExcel(TDataSet& dataSet, const TOptiuniWorkbook& options) {
    // Declared first, so that it is removed last, after the workbook in it has been closed.
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("workbook.xlsx");
    {
        // The library may print numbers by the locale of the process, where 1.5 could become
        // "1,5". This must therefore last until the workbook is closed, and stands before it.
        const TDecimalPoint asInFiles;
        TWorkbook workbook(fileName.toLocal8Bit(), folder.path().toLocal8Bit());
        TSheet(workbook, dataSet, options);
        // The file is put together on closing, so it can't be read earlier. Called here and not
        // left to the destructor, so that a failure is reported.
        workbook.Close();
    }
    return ReadWholeFile(fileName);
}
