/*
 * Reads, writes and compares versions, and translates between the inner numbering and the year
 * that users see. A small table pairs a year with a Major and Minor; the shown form therefore has
 * one part fewer. Every reading goes through FromString, and the shown forms look up the table on
 * copies, so showing a version doesn't change it.
 */
#include "foundation/records/version.h"

#include "foundation/text/conversions.h"
#include "platform/base/errors.h"

#include <tuple>

namespace {

// A Major from here on is taken for a year, a smaller one for the inner numbering.
constexpr int firstShownYear = 2026;

struct TVersiuneAfisata {
    int Shown;
    int Major;
    int Minor;
};
// A new pairing needs just a row here, as both directions of the translation search this table.
constexpr TVersiuneAfisata TabelaVersiuniAfisate[] = {{2026, 17, 1}};

QString Joined(std::initializer_list<int> numbers) {
    QStringList parts;
    for (int number : numbers)
        parts.append(QString::number(number));
    return parts.join('.');
}

} // namespace

TZDVersion TZDVersion::FromString(const QString& text) {
    TZDVersion version;
    if (text.isEmpty())
        return version;
    int* const fields[] = {&version.Major, &version.Minor, &version.Release, &version.Build};
    const QStringList parts = text.split('.');
    // Parts after the fourth are ignored and not even checked.
    for (qsizetype i = 0; i < std::min<qsizetype>(parts.size(), 4); ++i) {
        if (!EsteNumarIntreg(parts[i]))
            throw EConvertError(QString("'%1' is not a valid version").arg(text));
        *fields[i] = TextInIntegerDef(parts[i]);
    }
    return version;
}

QString TZDVersion::ToString() const {
    return Joined({Major, Minor, Release});
}

QString TZDVersion::ToStringComplete() const {
    return Joined({Major, Minor, Release, Build});
}

int TZDVersion::ToInteger() const {
    // The numbers sort like the versions while Minor and Release stay below 1000; Major has to
    // stay below 2147 for certain to fit an int.
    return Major * 1000000 + Minor * 1000 + Release;
}

bool TZDVersion::LowerThan(const TZDVersion& other) const {
    // Tuples compare from the left, so Minor matters when Major is equal, and Release when both
    // are.
    const auto mine = std::tie(Major, Minor, Release);
    const auto others = std::tie(other.Major, other.Minor, other.Release);
    if (mine != others)
        return mine < others;
    return Build > 0 && other.Build > 0 && Build < other.Build;
}

bool TZDVersion::MajorMinorLowerThan(const TZDVersion& other) const {
    return std::tie(Major, Minor) < std::tie(other.Major, other.Minor);
}

bool TZDVersion::IsEqualTo(int major, int minor, int release) const {
    return Major == major && Minor == minor && Release == release;
}

TZDVersion TZDVersion::OrvantaFromString(const QString& shown) {
    TZDVersion version = FromString(shown);
    if (version.Major < firstShownYear)
        return version;
    // FromString has put the parts after the year one place too far left. 2026.3.5 arrives as
    // Major 2026, Minor 3, Release 5 and becomes 2026.0.3.5; a Build that was read is overwritten.
    version = {version.Major, 0, version.Minor, version.Release};
    // Replaces year and 0 by the paired numbers, here 17 and 1, which makes 17.1.3.5. A year
    // without a row stays as Major.
    VerAfisata2VerOrvanta(version.Major, version.Minor);
    return version;
}

QString TZDVersion::ToString_OrvantaAfisata() const {
    int major = Major, minor = Minor;
    VerOrvanta2VerAfisata(major, minor);
    // Minor is left out because the year covers it: 17.1.3 shows as 2026.3, but 17.0.3 has no row
    // and shows in full.
    return major < firstShownYear ? ToString() : Joined({major, Release});
}

QString TZDVersion::ToStringComplete_OrvantaAfisata() const {
    int major = Major, minor = Minor;
    VerOrvanta2VerAfisata(major, minor);
    return major < firstShownYear ? ToStringComplete() : Joined({major, Release, Build});
}

QString TZDVersion::ToStringMajorMinor_OrvantaAfisata() const {
    int major = Major, minor = Minor;
    VerOrvanta2VerAfisata(major, minor);
    return major < firstShownYear ? Joined({major, minor}) : QString::number(major);
}

// Without a matching row both numbers stay as they are, and callers tell by the size of major
// whether they hold a year.
void TZDVersion::VerOrvanta2VerAfisata(int& major, int& minor) {
    for (const TVersiuneAfisata& row : TabelaVersiuniAfisate) {
        if (major == row.Major && minor == row.Minor) {
            major = row.Shown;
            minor = 0;
            return;
        }
    }
}

void TZDVersion::VerAfisata2VerOrvanta(int& major, int& minor) {
    for (const TVersiuneAfisata& row : TabelaVersiuniAfisate) {
        // The year alone decides; whatever minor holds is overwritten.
        if (major == row.Shown) {
            major = row.Major;
            minor = row.Minor;
            return;
        }
    }
}
