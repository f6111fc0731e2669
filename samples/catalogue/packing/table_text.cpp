/*
 * Reads rows from text in two steps: the text is cut into numbered lines, then TRowsReader takes
 * paragraphs from the front of a span of them. A paragraph gathers values by column index, which
 * Append writes as one row, or ReadGrid combines with each line of a grid. A column that holds a
 * table is read by another TRowsReader over the indented lines below its name. Lines keep their
 * numbers from the whole text, so a refusal at any depth tells the right place.
 */
#include "samples/catalogue/packing/table_text.h"

#include "engine/catalogue/columns/columns.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <QDir>

#include <span>

namespace {

struct TTextLine {
    int Number;
    QString Text;

    bool IsBlank() const { return Text.trimmed().isEmpty(); }
    [[noreturn]] void Refuse(const QString& reason) const {
        throw EFormatError(QString("%1: %2").arg(Number).arg(reason));
    }
};
using TTextLines = std::span<const TTextLine>;

/// Takes the indented lines from the front, and gives them without the first one's indentation.
std::vector<TTextLine> TakeIndented(TTextLines& lines) {
    // Counts up to the last line that isn't blank. Blank lines inside the block belong to it,
    // while those after it stay in `lines` and still end the paragraph.
    size_t count = 0;
    for (size_t i = 0; i < lines.size() && (lines[i].IsBlank() || lines[i].Text[0] == ' '); ++i) {
        if (!lines[i].IsBlank())
            count = i + 1;
    }
    std::vector<TTextLine> block(lines.begin(), lines.begin() + qsizetype(count));
    lines = lines.subspan(count);
    qsizetype indentation = 0;
    for (TTextLine& line : block) {
        // The ends of the lines are already stripped, so the difference is the blanks at the
        // front. Blank lines give 0 and leave the indentation open for the first real line. After
        // "    begin", the line "      x: 1" keeps 2 blanks; a line with fewer blanks loses just
        // those it has.
        const qsizetype blanks = line.Text.size() - line.Text.trimmed().size();
        indentation = indentation ? indentation : blanks;
        line.Text.remove(0, std::min(indentation, blanks));
    }
    return block;
}

// Expects a line that begins with |, as ReadParagraph makes sure. The outer bars go first, so "| A
// | B |" gives two cells and no empty ones at the ends.
QStringList CellsOf(const TTextLine& line) {
    if (line.Text.size() < 2 || !line.Text.endsWith('|'))
        line.Refuse("A line of a grid ends with |");
    QStringList cells = line.Text.mid(1).chopped(1).split('|');
    for (QString& cell : cells)
        cell = cell.trimmed().replace("\\n", "\r\n");
    return cells;
}

std::optional<int> WholeNumberOrColour(const QString& text) {
    bool ok = false;
    if (!text.startsWith('#') || text.size() != 7) {
        const int number = text.toInt(&ok);
        return ok ? std::optional(number) : std::nullopt;
    }
    // Colours are kept with red in the lowest byte, so red and blue change places: #010203 becomes
    // 0x030201, which is 197121.
    const int rgb = text.mid(1).toInt(&ok, 16);
    return ok ? std::optional((rgb & 0xFF) << 16 | (rgb & 0xFF00) | rgb >> 16) : std::nullopt;
}

class TRowsReader {
public:
    TRowsReader(TClientDataSet& table, const QString& folder) : FTable(table), FFolder(folder) {}

    void Read(TTextLines lines) {
        while (!lines.empty()) {
            // Comments before a paragraph are skipped here, so a paragraph of nothing but comments
            // adds no row.
            if (lines[0].IsBlank() || lines[0].Text.startsWith('#'))
                lines = lines.subspan(1);
            else
                ReadParagraph(lines);
        }
    }

private:
    using TValues = QHash<int, QVariant>; ///< by column

    // Takes one paragraph from the front of `lines`, whose first line mustn't be blank. A blank
    // line within an indented value doesn't end it, because TakeIndented has taken that line with
    // the value.
    void ReadParagraph(TTextLines& lines) {
        TValues values;
        std::vector<TTextLine> grid;
        while (!lines.empty() && !lines[0].IsBlank()) {
            // Refers to the line itself and not to the span, so it stays valid when the span moves
            // on.
            const TTextLine& line = lines[0];
            lines = lines.subspan(1);
            if (line.Text.startsWith('#'))
                continue;
            if (line.Text.startsWith('|'))
                grid.push_back(line);
            else if (grid.empty())
                ReadValue(line, TakeIndented(lines), values);
            else
                line.Refuse("A blank line must follow a grid");
        }
        if (grid.empty())
            Append(values);
        else
            ReadGrid(grid, values);
    }

    void ReadValue(const TTextLine& line, const std::vector<TTextLine>& below, TValues& values) {
        const qsizetype colon = line.Text.indexOf(':');
        if (colon < 0)
            line.Refuse("\"Column: value\" was expected");
        // The first colon ends the name, so a value may hold colons of its own.
        const TField& column = ColumnNamed(line.Text.left(colon), line);
        if (values.contains(column.Index()))
            line.Refuse(column.Name() + " is given twice");
        QStringList text;
        // An empty rest of the line is left out, or a value written below its name would begin
        // with a line break.
        if (const QString first = line.Text.mid(colon + 1).trimmed(); !first.isEmpty())
            text << first;
        // With nothing below the name this stores a table without rows, not null.
        if (column.Kind() == TFieldKind::Blob && text.isEmpty()) {
            values[column.Index()] = NestedTable(column, below, line);
            return;
        }
        for (const TTextLine& more : below)
            text << more.Text;
        values[column.Index()] = ValueOf(column, text.join("\r\n"), line);
    }

    // The first line names the columns and the others are rows, so a grid of just its heading adds
    // none, whatever the paragraph's values are.
    void ReadGrid(TTextLines grid, const TValues& common) {
        std::vector<const TField*> columns;
        for (const QString& name : CellsOf(grid[0]))
            columns.push_back(&ColumnNamed(name, grid[0]));
        for (const TTextLine& line : grid.subspan(1)) {
            const QStringList cells = CellsOf(line);
            if (size_t(cells.size()) != columns.size())
                line.Refuse(
                    QString("%1 cells for %2 columns").arg(cells.size()).arg(columns.size()));
            // A fresh copy for each row, so that a cell can't reach the next one. With "Pret: 2"
            // above the grid, an empty cell gives 2 and a cell of 3 gives 3 in its own row alone.
            TValues values = common;
            for (size_t i = 0; i < columns.size(); ++i) {
                if (const QString& cell = cells[qsizetype(i)]; !cell.isEmpty())
                    values[columns[i]->Index()] = ValueOf(*columns[i], cell, line);
            }
            Append(values);
        }
    }

    const TField& ColumnNamed(const QString& name, const TTextLine& line) const {
        const TField* column = FTable.FindField(name);
        if (!column)
            line.Refuse(QString("The table has no column \"%1\"").arg(name));
        return *column;
    }

    QByteArray NestedTable(const TField& column, TTextLines lines, const TTextLine& line) const {
        TClientDataSet nested;
        nested.FieldDefs() = NestedTableColumns(column.Name());
        if (nested.FieldDefs().Count() == 0)
            line.Refuse(column.Name() + " holds no table");
        nested.CreateDataSet();
        // The lines have lost their indentation, so comments, paragraphs and grids work inside as
        // they do outside.
        TRowsReader(nested, FFolder).Read(lines);
        return nested.SaveToBytes();
    }

    // Text columns come first because they take whatever is written, even nothing. For the other
    // kinds an empty text is null, and what fits no branch is refused.
    QVariant ValueOf(const TField& column, const QString& text, const TTextLine& line) const {
        const TFieldKind kind = column.Kind();
        if (IsTextKind(kind)) {
            // The size limits plain text columns; memos may be longer.
            if (!IsBlobKind(kind) && text.size() > column.Size())
                line.Refuse(
                    QString("%1 takes at most %2 letters").arg(column.Name()).arg(column.Size()));
            return text;
        }
        if (text.isEmpty())
            return {};
        if (kind == TFieldKind::Graphic)
            return ReadWholeFile(QDir(FFolder).filePath(text));
        if (kind == TFieldKind::Boolean && text == u"X")
            return true;
        // A whole number for a Float column falls through to the next test. For Int16 the number
        // must survive the cast: 70000 would turn into 4464 and is refused.
        if (const auto number = WholeNumberOrColour(text);
            number && IsWholeNumberKind(kind) &&
            (kind != TFieldKind::Int16 || *number == qint16(*number)))
            return *number;
        bool isReal = false;
        if (const double real = text.toDouble(&isReal);
            isReal && std::isfinite(real) && kind == TFieldKind::Float)
            return real;
        if (const auto time = QDateTime::fromString(text, Qt::ISODate);
            time.isValid() && IsDateTimeKind(kind))
            return time;
        line.Refuse(QString("\"%1\" is no value for %2").arg(text, column.Name()));
    }

    void Append(const TValues& values) {
        FTable.Append();
        for (int i = 0; i < FTable.FieldCount(); ++i) {
            TField& column = FTable.Field(i);
            if (values.contains(i))
                column.SetValue(values[i]);
            else if (IsTextKind(column.Kind()) && !IsBlobKind(column.Kind()))
                column.SetValue(QString("")); // keys and filters ask for '', not for null
        }
        FTable.Post();
    }

    TClientDataSet& FTable;
    QString FFolder;
};

} // namespace

void AppendRowsOfText(TClientDataSet& table, const QString& text, const QString& folder) {
    std::vector<TTextLine> lines;
    for (QString line : text.split('\n')) {
        // This also takes the \r of files with Windows line ends, which would otherwise hide the |
        // that ends a line of a grid.
        while (!line.isEmpty() && line.back().isSpace())
            line.chop(1);
        lines.push_back({int(lines.size()) + 1, line});
    }
    // Text inside a program may be indented as a whole.
    TTextLines rest = lines;
    TRowsReader reader(table, folder);
    // For text that begins at the margin this call gets no lines and the next one reads
    // everything; for text indented as a whole it is the other way round.
    reader.Read(TakeIndented(rest));
    reader.Read(rest);
}
