/*
 * Translates the version tag of an order file into TFileVersion.
 */
#pragma once

#include <QString>

#include <optional>

/// The versions of the file's layout, oldest first. From V5_0_00 on it is XML.
enum class TFileVersion {
    // clang-format off
    V2_0, V2_1, V2_2, V2_3, V2_4, V2_5, V2_6, V2_7,
    V3_0, V3_0_04, V3_0_11, V3_0_28, V3_1_00, V3_1_03, V3_1_05, V3_2_03, V3_3_13, V3_3_21, V3_3_24,
    V4_0_00, V4_0_06, V4_0_08, V4_0_12, V4_0_20, V4_1_02,
    V5_0_00, V6_0_00, V9_0, V11_0, V12_0
    // clang-format on
};

// Each tag has this length; shorter version numbers are padded with spaces after "OV".
inline constexpr int VersionTagSize = 11;

inline std::optional<TFileVersion> VersionOfTag(const QString& tag) {
    // A tag's index is its enumerator's value: "OV   3.0.04" stands at index 9, as V3_0_04 does. A
    // new version has to be inserted at the same place in both lists, as the assertion compares
    // only their lengths.
    static constexpr const char* tags[] = {
        "Orvanta 2.0", "Orvanta 2.1", "Orvanta 2.2", "Orvanta 2.3", "Orvanta 2.4", "Orvanta 2.5",
        "Orvanta 2.6", "Orvanta 2.7", "Orvanta 3.0", "OV   3.0.04", "OV   3.0.11", "OV   3.0.28",
        "OV   3.1.00", "OV   3.1.03", "OV   3.1.05", "OV   3.2.03", "OV   3.3.13", "OV   3.3.21",
        "OV   3.3.24", "OV   4.0.00", "OV   4.0.06", "OV   4.0.08", "OV   4.0.12", "OV   4.0.20",
        "OV   4.1.02", "OV   5.0.00", "OV   6.0.00", "OV      9.0", "OV     11.0", "OV     12.0"};
    static_assert(std::size(tags) == size_t(TFileVersion::V12_0) + 1);
    for (size_t i = 0; i < std::size(tags); ++i)
        if (tag == tags[i])
            return TFileVersion(i);
    return {};
}
