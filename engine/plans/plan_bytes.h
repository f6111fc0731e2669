#pragma once

#include <QDateTime>
#include <QtEndian>

/// Reads the values that follow each other in a saved plan, little-endian and without names. Raises
/// EFormatError beyond the end.
class TPlanBytes {
public:
    explicit TPlanBytes(QByteArrayView content) : FRest(content) {}

    template <class T>
    T Take() {
        return qFromLittleEndian<T>(TakeBytes(sizeof(T)).data());
    }
    QByteArrayView TakeCounted() { return TakeBytes(TakeCount()); }
    /// Of things that take at least so many bytes each.
    int TakeCount(int leastSize = 1);

    [[noreturn]] static void RaiseDamaged();

private:
    QByteArrayView TakeBytes(qsizetype size);

    QByteArrayView FRest;
};

/// Plans write 0 for "no date".
QDateTime DateOfDayNumber(double days);
