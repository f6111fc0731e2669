#pragma once

#include <QSharedDataPointer>
#include <QString>

#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

class QVariant;
class TRowView;
struct TPacketColumn;

/// How a column's values are stored. String, Memo and FixedString hold 8-bit text, the Wide kinds
/// hold Unicode.
enum class TFieldKind : quint8 {
    Unknown,
    String,
    FixedString,
    WideString,
    Memo,
    WideMemo,
    Guid,
    Int8,
    Int16,
    Int32,
    Int64,
    UInt8,
    UInt16,
    UInt32,
    AutoIncrement,
    Boolean,
    Float,
    Currency,
    Single,
    Bcd,
    LongBcd,
    Date,
    Time,
    DateTime,
    TimeStamp,
    Bytes,
    VarBytes,
    Blob,
    Graphic,
    Structure,
    Array,
    DataSet,
};

bool IsTextKind(TFieldKind kind); ///< strings, memos, GUIDs
bool IsWholeNumberKind(TFieldKind kind);
bool IsNumberKind(TFieldKind kind);   ///< whole and real numbers
bool IsDateTimeKind(TFieldKind kind); ///< dates, times and both
bool IsBlobKind(TFieldKind kind);     ///< memos, blobs and pictures: no limit, no order

struct TFieldDef;
bool CanOrder(const TFieldDef& field); ///< rows can be ordered by it

struct TFieldDef {
    QString Name;
    TFieldKind Kind = TFieldKind::Unknown;
    int Size = 0;      ///< characters of a text, bytes of a byte field, digits of a decimal number
    int Precision = 0; ///< digits after the point of a decimal number
    bool Required = false;
    bool ReadOnly = false;

    /// Makes the value of a calculated column, which isn't stored.
    std::function<QVariant(const TRowView&)> Calculate = {};
    /// What else the packet said about the column that was read from it; written back with it.
    std::shared_ptr<const TPacketColumn> Origin = {};

    /// Name, kind, size and the rules for its values.
    bool operator==(const TFieldDef& other) const;
};

/// For tables of names, without regard to letter case.
struct TNameHash {
    size_t operator()(const QString& name) const;
};
struct TSameName {
    bool operator()(const QString& a, const QString& b) const {
        return a.compare(b, Qt::CaseInsensitive) == 0;
    }
};

/// The columns of a table, in order. Names are found without regard to letter case. Copies share
/// their content until one of them changes.
class TFieldDefs {
public:
    TFieldDefs() : FContent(new TContent) {}
    TFieldDefs(std::initializer_list<TFieldDef> defs);
    TFieldDefs(const TFieldDefs&) = default; // moving copies, too, and leaves what was there
    TFieldDefs& operator=(const TFieldDefs&) = default;

    /// Raises EDatabaseError when the name is taken.
    TFieldDef& Add(const QString& name, TFieldKind kind, int size = 0, bool required = false);
    void Insert(int index, const TFieldDef& def);
    void Remove(int index);
    void Clear() { FContent = new TContent; }

    int Count() const { return int(FContent->Defs.size()); }
    int IndexOf(const QString& name) const; ///< −1 when missing
    const TFieldDef& operator[](int index) const { return FContent->Defs[size_t(index)]; }
    TFieldDef& operator[](int index) { return FContent->Defs[size_t(index)]; }
    auto begin() const { return FContent->Defs.begin(); }
    auto end() const { return FContent->Defs.end(); }

    bool operator==(const TFieldDefs& other) const {
        return FContent == other.FContent || FContent->Defs == other.FContent->Defs;
    }

private:
    struct TContent : QSharedData {
        std::vector<TFieldDef> Defs;
        std::unordered_map<QString, int, TNameHash, TSameName> Indexes;
    };
    QSharedDataPointer<TContent> FContent;
};
