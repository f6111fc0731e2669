#include "foundation/dbase/dbase.h"

#include "platform/base/code_pages.h"
#include "platform/base/errors.h"
#include "platform/data/dataset.h"

#include <QtEndian>

namespace {

constexpr int CodePage = 1250;
constexpr char CodePageMark = char(0xC8); // in the table's header
constexpr int LongestText = 254;
constexpr int MemoBlock = 512;
constexpr int MemoNumberWidth = 10;

/// A column of the table: its type, width and digits after the point.
struct TDBaseColumn {
    int Field;
    char Type;
    int Width;
    int Decimals = 0;
};

TDBaseColumn ColumnOf(const TField& field) {
    const TFieldKind kind = field.Kind();
    const int index = field.Index();
    if (kind == TFieldKind::Boolean)
        return {index, 'L', 1};
    if (kind == TFieldKind::Date)
        return {index, 'D', 8};
    if (IsDateTimeKind(kind))
        return {index, 'C', 19};
    if (IsWholeNumberKind(kind))
        return {index, 'N', kind == TFieldKind::Int64 ? 20 : 11};
    if (IsNumberKind(kind))
        return {index, 'N', 20, 8};
    if (IsTextKind(kind) && field.Size() > 0 && field.Size() <= LongestText)
        return {index, 'C', field.Size()};
    return {index, 'M', MemoNumberWidth};
}

template <typename T>
void AddNumber(QByteArray& bytes, T number) {
    const T little = qToLittleEndian(number);
    bytes.append(reinterpret_cast<const char*>(&little), sizeof little);
}

class TWriter {
public:
    explicit TWriter(TDataSet& dataSet) : FDataSet(dataSet) {
        for (int i = 0; i < dataSet.FieldCount(); ++i)
            FColumns.push_back(ColumnOf(dataSet.Field(i)));
    }

    TDBaseFiles Write() {
        FDataSet.FetchRows(std::numeric_limits<qsizetype>::max());
        for (int i = 0; i < FDataSet.RowCount(); ++i) {
            FRecords += ' ';
            for (const TDBaseColumn& column : FColumns)
                AddValue(column, FDataSet.RowAt(i));
        }
        TDBaseFiles files{Header() + FRecords + '\x1A', {}};
        if (!FMemos.isEmpty()) {
            AddNumber(files.Memos, quint32(1 + FMemos.size() / MemoBlock));
            files.Memos.resize(MemoBlock, '\0');
            files.Memos += FMemos;
        }
        return files;
    }

private:
    QByteArray Header() const {
        const QDate today = QDate::currentDate();
        quint16 width = 1;
        QByteArray fields;
        for (const TDBaseColumn& column : FColumns) {
            const QString name = FDataSet.Field(column.Field).Name().left(10).toUpper();
            QByteArray field = EncodeText(name, CodePage).leftJustified(11, '\0') + column.Type;
            field.resize(16, '\0');
            field += char(column.Width);
            field += char(column.Decimals);
            field.resize(32, '\0');
            fields += field;
            width = quint16(width + column.Width);
        }
        QByteArray header;
        header += FMemos.isEmpty() ? '\x03' : '\x83';
        header += char(today.year() - 1900);
        header += char(today.month());
        header += char(today.day());
        AddNumber(header, quint32(FDataSet.RowCount()));
        AddNumber(header, quint16(32 + fields.size() + 1));
        AddNumber(header, width);
        header.resize(32, '\0');
        header[29] = CodePageMark;
        return header + fields + '\x0D';
    }

    void AddValue(const TDBaseColumn& column, const TRowView& row) {
        const QByteArray value = row.IsNull(column.Field) ? QByteArray() : ValueOf(column, row);
        if (value.size() > column.Width)
            throw Exception(
                QString("'%1' is too long for a dBase file: %2")
                    .arg(FDataSet.Field(column.Field).Name(), DecodeText(value, CodePage)));
        const bool isNumber = column.Type == 'N' || column.Type == 'M';
        FRecords +=
            isNumber ? value.rightJustified(column.Width) : value.leftJustified(column.Width);
    }

    QByteArray ValueOf(const TDBaseColumn& column, const TRowView& row) {
        const TFieldKind kind = FDataSet.Field(column.Field).Kind();
        const QDateTime time = IsDateTimeKind(kind) ? row.AsDateTime(column.Field) : QDateTime();
        switch (column.Type) {
        case 'L':
            return row.AsBoolean(column.Field) ? "T" : "F";
        case 'D':
            return time.toString("yyyyMMdd").toLatin1();
        case 'N':
            return IsWholeNumberKind(kind)
                       ? QByteArray::number(row.AsInt64(column.Field))
                       : QByteArray::number(row.AsFloat(column.Field), 'f', column.Decimals);
        case 'M':
            return AddMemo(IsTextKind(kind) ? EncodeText(row.AsString(column.Field), CodePage)
                                            : row.AsBytes(column.Field).toBase64());
        default:
            if (!time.isValid())
                return EncodeText(row.AsString(column.Field), CodePage);
            return time.toString(kind == TFieldKind::Time ? "HH:mm:ss" : "yyyy-MM-dd HH:mm:ss")
                .toLatin1();
        }
    }

    /// Answers the number of its first block.
    QByteArray AddMemo(const QByteArray& text) {
        if (text.isEmpty())
            return {};
        const qsizetype block = 1 + FMemos.size() / MemoBlock;
        FMemos += text + "\x1A\x1A";
        FMemos.resize((FMemos.size() + MemoBlock - 1) / MemoBlock * MemoBlock, '\0');
        return QByteArray::number(block);
    }

    TDataSet& FDataSet;
    std::vector<TDBaseColumn> FColumns;
    QByteArray FRecords;
    QByteArray FMemos;
};

} // namespace

TDBaseFiles DataSetInDBase(TDataSet& dataSet) {
    return TWriter(dataSet).Write();
}
