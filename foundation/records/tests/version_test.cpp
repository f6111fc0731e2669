/*
 * Checks how versions are read from the form that users see, how they are shown again, and how
 * they compare. Shown texts are converted to the inner numbering first and then back, so both
 * directions of the table are exercised together.
 */
#include "foundation/records/version.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(Version, ReadingAndShowing) {
    const struct {
        QString Shown; ///< as users see it
        TZDVersion Version;
        QString Complete;
        // The shown year stands for Major and Minor together, so "2026.3" is the year and Release.
        // Below the first shown year the usual parts appear.
        QString WithoutBuild;
        QString MajorMinor;
    } cases[] = {
        {"2026.3.5", {17, 1, 3, 5}, "2026.3.5", "2026.3", "2026"},
        {"2026.3.5.8", {17, 1, 3, 5}, "2026.3.5", "2026.3", "2026"},
        {"2026", {17, 1, 0, 0}, "2026.0.0", "2026.0", "2026"},
        {"2027.1.2", {2027, 0, 1, 2}, "2027.1.2", "2027.1", "2027"},
        {"17.0.3.5", {17, 0, 3, 5}, "17.0.3.5", "17.0.3", "17.0"},
        {"", {0, 0, 0, 0}, "0.0.0.0", "0.0.0", "0.0"},
    };
    for (const auto& c : cases) {
        // A fourth part after a year is dropped, which is why "2026.3.5.8" shows as "2026.3.5".
        // 2027 has no row in the table and stays as Major with Minor 0.
        const TZDVersion version = TZDVersion::OrvantaFromString(c.Shown);
        EXPECT_EQ(version.ToStringComplete(), c.Version.ToStringComplete());
        EXPECT_EQ(version.ToStringComplete_OrvantaAfisata(), c.Complete);
        EXPECT_EQ(version.ToString_OrvantaAfisata(), c.WithoutBuild);
        EXPECT_EQ(version.ToStringMajorMinor_OrvantaAfisata(), c.MajorMinor);
    }
    // 17 × 1000000 + 1 × 1000 + 3.
    EXPECT_EQ(TZDVersion::FromString("17.1.3").ToInteger(), 17001003);
    // The empty part between the dots is no number, whereas an empty text as a whole gives zeros.
    EXPECT_THROW(TZDVersion::FromString("17..3"), EConvertError);
}

TEST(Version, Order) {
    const struct {
        TZDVersion A;
        TZDVersion B;
        bool IsLower;
        bool IsLowerInMajorMinor;
    } cases[] = {
        {{16, 9, 9, 9}, {17, 0, 0, 0}, true, true},   {{17, 1, 9, 9}, {17, 1, 0, 0}, false, false},
        {{17, 1, 2, 9}, {17, 1, 3, 1}, true, false},  {{17, 1, 3, 1}, {17, 1, 3, 2}, true, false},
        {{17, 1, 3, 0}, {17, 1, 3, 2}, false, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(c.A.LowerThan(c.B), c.IsLower) << c.A.ToStringComplete().toStdString();
        EXPECT_EQ(c.A.MajorMinorLowerThan(c.B), c.IsLowerInMajorMinor);
    }
}
