#pragma once

#include <QString>

/// The version of a program or of a file. Users are shown the year-based form of newer versions:
/// 2026.3.5 is 17.1.3.5.
struct TZDVersion {
    int Major = 0;
    int Minor = 0;
    int Release = 0;
    int Build = 0;

    /// "Major.Minor.Release.Build", missing parts 0; raises EConvertError for a part that is no
    /// whole number.
    static TZDVersion FromString(const QString& text);
    QString ToString() const; ///< without Build
    QString ToStringComplete() const;
    int ToInteger() const; ///< Major × 1000000 + Minor × 1000 + Release

    void Clear() { *this = {}; }
    bool LowerThan(const TZDVersion& other) const; ///< Build counts only when both have one
    bool MajorMinorLowerThan(const TZDVersion& other) const;
    bool IsEqualTo(int major, int minor, int release) const;

    // The form that users see.
    static TZDVersion OrvantaFromString(const QString& shown);
    QString ToString_OrvantaAfisata() const;
    QString ToStringComplete_OrvantaAfisata() const;
    QString ToStringMajorMinor_OrvantaAfisata() const;
    static void VerOrvanta2VerAfisata(int& major, int& minor);
    static void VerAfisata2VerOrvanta(int& major, int& minor);
};
