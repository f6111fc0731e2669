/*
 * Checks the padding, the lower limit of numbers and the year of weeks around New Year.
 */
#include "foundation/schema/period_names.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(PeriodNames, FollowThePeriodOfTheDate) {
    EXPECT_EQ(YearlyName("Oferte", 2024), QString("Oferte_2024"));
    EXPECT_EQ(MonthlyName("Miscari", QDate(2025, 1, 5)), QString("Miscari_2025_01"));
    EXPECT_EQ(NumberedName("StocProfile", 7), QString("StocProfile07"));
    EXPECT_EQ(NumberedName("StocProfile", 123), QString("StocProfile123"));
    // Raised to 1 before it is padded, so no minus sign gets into the name.
    EXPECT_EQ(NumberedName("StocProfile", -3), QString("StocProfile01"));
    // A week belongs to one year, also the one that holds the New Year.
    EXPECT_EQ(WeeklyName("Ferestre2", QDate(2024, 12, 29)), QString("Ferestre2_2024_52"));
    // This Monday starts the week whose Thursday is 2 January 2025, and ISO weeks belong to the
    // year of their Thursday.
    EXPECT_EQ(WeeklyName("Ferestre2", QDate(2024, 12, 30)), QString("Ferestre2_2025_01"));
    EXPECT_EQ(WeeklyName("Ferestre2", QDate(2025, 1, 2)), QString("Ferestre2_2025_01"));
}
