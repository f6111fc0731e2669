#pragma once

#include "platform/data/row_view.h"
#include "platform/data/rows/row_layout.h"

/// A row that is being put together, for TRowStore. Made once for many rows: Clear keeps its
/// memory.
class TRowBuilder {
public:
    /// The layout must outlive the builder.
    explicit TRowBuilder(const TRowLayout& layout);

    void Clear();                   ///< no value was ever assigned
    void Load(const TRowView& row); ///< all values of a row with the same layout

    void SetNull(int field);
    void SetInt64(int field, qint64 value);
    void SetFloat(int field, double value);
    void SetText(int field, QStringView text);
    void SetBytes(int field, QByteArrayView bytes);
    void SetDateTime(int field, const QDateTime& time);
    void SetDateTime(int field, qint64 julianDay, int milliseconds);
    /// Any value that can become the column's kind; raises EConvertError for others. Texts are cut
    /// to the column's size.
    void SetValue(int field, const QVariant& value);
    /// A value as it is stored.
    void SetRaw(int field, QByteArrayView value);

    QByteArrayView Raw(int field) const {
        const TCell& cell = FCells[size_t(field)];
        return cell.Begin ? QByteArrayView(FBytes.data() + cell.Begin, cell.Size)
                          : QByteArrayView();
    }
    bool NeverAssigned(int field) const {
        const TCell& cell = FCells[size_t(field)];
        return !cell.Begin && !cell.Size;
    }
    const TRowLayout& Layout() const { return *FLayout; }

private:
    struct TCell {
        quint32 Begin = 0; ///< among the bytes; 0 without a value
        quint32 Size = 0;  ///< without a value: 1 when null was assigned
    };

    quint32 Take(size_t size); ///< room at the end of the bytes
    char* Reserve(int field, size_t size);

    const TRowLayout* FLayout;
    std::vector<TCell> FCells;
    std::vector<char> FBytes; ///< the first one is never used
    size_t FEnd = 1;          ///< of those in use
};
