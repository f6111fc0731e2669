#pragma once

#include "engine/order-file/internal/reading.h"
#include "engine/order-file/internal/version_tags.h"
#include "platform/base/code_pages.h"

/// The values of a binary order file, one after the other: little-endian, without names or padding.
/// Reading past the end raises EFormatError; a count or a length that can't be refuses the file.
class TOrderStream {
public:
    /// Reads the version tag.
    TOrderStream(TOrderReading& reading, const QByteArray& bytes);

    TOrderReading& Reading;

    bool From(TFileVersion first) const { return FVersion >= first; }
    bool Between(TFileVersion first, TFileVersion last) const {
        return From(first) && FVersion <= last;
    }
    bool Is(TFileVersion version) const { return FVersion == version; }

    int Int32();
    int Natural(int most, const char* what);
    double Double(); ///< held to what can be computed with
    QDateTime DateTime();
    quint8 Byte();
    bool Boolean() { return Byte() != 0; }
    QByteArray Block();
    QString String() { return DecodeText(Block(), InstalledCodePage); }
    /// RTF, which keeps a character for each byte.
    QString RichText() { return QString::fromLatin1(Block()); }
    QStringList Lines();
    QStringList TrimmedLines();

    template <class TEnum>
    TEnum Ordinal(TEnum last, const char* what) {
        return TEnum(Reading.Within(Byte(), 0, int(last), what));
    }

    // How many elements follow. Some lists tell their highest index instead.
    int Count(int most = HighestNumber);
    int CountFromHighest(int most = HighestNumber);
    std::vector<double> Doubles();

    /// A value for each of the fields, in turn.
    template <class... TFields>
    void Read(TFields&... fields) {
        (ReadOne(fields), ...);
    }

    void SkipInt32() { Take(4); }
    void SkipDoubles(int count) { Take(8 * count); }
    void SkipStrings(int count);

private:
    QByteArrayView Take(qsizetype size);
    int CheckedCount(int count, int most) const;
    void ReadOne(int& field) { field = Int32(); }
    void ReadOne(double& field) { field = Double(); }
    void ReadOne(bool& field) { field = Boolean(); }
    void ReadOne(QString& field) { field = String(); }
    void ReadOne(QDateTime& field) { field = DateTime(); }

    QByteArrayView FRest;
    TFileVersion FVersion = TFileVersion::V2_0;
};
