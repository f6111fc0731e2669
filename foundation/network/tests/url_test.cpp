/*
 * Runs each address through both completions, so that one table shows where they differ: just the
 * row without a protocol whose host equals the supplier's, whatever its case, gets https. A longer
 * host that merely begins with the supplier's name stays at http.
 */
#include "foundation/network/url.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(Url, GetsAProtocolWhenItNamesNone) {
    struct {
        QString Address, Url, SiteUrl;
    } cases[] = {
        {" db.local/x ", "http://db.local/x", "http://db.local/x"},
        {"HTTPS://db.local", "HTTPS://db.local", "HTTPS://db.local"},
        {"Supplier.example/dl", "http://Supplier.example/dl", "https://Supplier.example/dl"},
        {"http://supplier.example", "http://supplier.example", "http://supplier.example"},
        {"supplier.example.evil", "http://supplier.example.evil", "http://supplier.example.evil"},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(CompleteazaURL(test.Address), test.Url);
        EXPECT_EQ(CompleteazaURLSite(test.Address, "supplier.example"), test.SiteUrl);
    }
}
