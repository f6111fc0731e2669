#include "foundation/text/conversions.h"
#include "foundation/text/variants.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>
#include <limits>

TEST(Conversions, WholeNumbers) {
    EXPECT_EQ(TextInIntegerDef("", 5), 5);
    EXPECT_EQ(TextInIntegerDef("-12"), -12);
    EXPECT_EQ(TextInIntegerDef("$fF"), 255);
    EXPECT_EQ(TextInInt64("9000000000"), 9000000000);
    for (const QString text : {"1.5", "x", "$", "9000000000"}) {
        EXPECT_THROW(TextInIntegerDef(text), EConvertError) << text.toStdString();
        EXPECT_FALSE(EsteNumarIntreg(text)) << text.toStdString();
        EXPECT_TRUE(TextInBoolean(text, true)) << text.toStdString();
    }
    EXPECT_TRUE(TextInBoolean("2"));
    EXPECT_FALSE(TextInBoolean("0", true));
}

TEST(Conversions, RealNumbers) {
    const struct {
        QString Text;
        double WithPoint; ///< -1 for no number
        double Typed;
    } cases[] = {
        {" 1.5 ", 1.5, 1.5}, {"1,5", -1, 1.5},    {"-2E3", -2000, -2000}, {"", -1, -1},
        {"1.2.3", -1, -1},   {"1,234.5", -1, -1}, {"nan", -1, -1},        {"1e999", -1, -1},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(TextCuPunctInRealDef(c.Text, -1), c.WithPoint) << c.Text.toStdString();
        EXPECT_EQ(EsteNumarReal(c.Text), c.WithPoint != -1) << c.Text.toStdString();
        EXPECT_EQ(TextInRealDef(c.Text, -1), c.Typed) << c.Text.toStdString();
    }
    EXPECT_THROW(TextInRealCuSetari("1;5"), EConvertError);
}

TEST(Conversions, RealNumbersAsText) {
    constexpr double infinity = std::numeric_limits<double>::infinity();
    const struct {
        double Value;
        QString Text;
    } cases[] = {
        {0.1 + 0.2, "0.3"}, {-0.0, "0"},       {1234567.25, "1234567.25"}, {1e-7, "1E-7"},
        {1e20, "1E20"},     {infinity, "INF"}, {-infinity, "-INF"},        {std::nan(""), "NAN"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(RealInTextCuPunct(c.Value), c.Text);
    EXPECT_EQ(RealInTextCuSeparator(2.5, ','), QString("2,5"));
    EXPECT_EQ(TextInRealNanInf("INF"), std::numeric_limits<float>::max());
    EXPECT_EQ(TextInRealNanInf("NAN"), 0);
}

TEST(Conversions, Dates) {
    const QDateTime time(QDate(2024, 2, 29), QTime(7, 5, 9, 30));
    EXPECT_EQ(DataOraInText(time), QString("2024.02.29 07:05:09:030"));
    EXPECT_EQ(DataOraDinText("2024-02-29 07.05.09.030"), time);
    EXPECT_EQ(DataOraDinText("2024.02.29"), QDateTime(QDate(2024, 2, 29), QTime(0, 0)));
    EXPECT_FALSE(DataOraDinText(DataOraInText({})).isValid());
    EXPECT_FALSE(DataOraDinText("").isValid());
    EXPECT_THROW(DataOraDinText("2023.02.29 00:00:00:000"), EConvertError);
}

TEST(Conversions, ADateInTheHourSkippedBySummerTimeStays) {
    const QByteArray zone = qgetenv("TZ");
    qputenv("TZ", "Europe/Bucharest");
    EXPECT_EQ(DataOraInText(DataOraDinText("2024.03.31 03:30:00:000")),
              QString("2024.03.31 03:30:00:000"));
    if (zone.isNull())
        qunsetenv("TZ");
    else
        qputenv("TZ", zone);
}

TEST(Conversions, Inches) {
    const struct {
        double Mm;
        QString Text;
        QString WithCharacters;
    } cases[] = {
        {0, "0", "0"},
        {25.4 * 3 / 8, "3/8", QString::fromUtf8("⅜")},
        {1000, "39 3/8", QString::fromUtf8("39⅜")},
        {25.4 * 2 + 25.4 / 16, "2 1/16", "2 1/16"},
        {25.4 * 2 - 0.1, "2", "2"},
        {-25.4 * 1.5, "-1 1/2", QString::fromUtf8("-1½")},
        {-0.1, "0", "0"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(MmInInchText(c.Mm), c.Text);
        EXPECT_EQ(MmInInchText(c.Mm, true), c.WithCharacters);
        EXPECT_NEAR(InchTextInMm(c.Text), c.Mm, 25.4 / 32);
    }
    EXPECT_EQ(InchTextInMm("39 3/8"), 1000.125);
    EXPECT_EQ(InchTextInMm("2 1/0"), 50.8);
}

TEST(Conversions, ValuesOfAnyKindSurviveFiles) {
    const QVariant values[] = {
        true, -5, 9000000000LL, 2.25, QString("ă\n"), QDateTime(QDate(2024, 1, 2), QTime(3, 4))};
    for (const QVariant& value : values)
        EXPECT_EQ(VariantDinTextCuTip(VariantInTextCuTip(value, true), true), value);

    const QVariant null = QVariant::fromValue(nullptr);
    EXPECT_TRUE(VariantDinTextCuTip(VariantInTextCuTip(null, false), false).isNull());
    EXPECT_EQ(VariantDinTextCuTip(VariantInTextCuTip(null, true), true), QVariant(QString()));
    EXPECT_EQ(VariantDinTextCuTip({"7", "other"}, false), QVariant("7"));
    EXPECT_TRUE(VariantDinTextCuTip({"7", "other"}, true).isNull());
}

TEST(Conversions, ValuesOfAnyKindAsACertainOne) {
    for (const QVariant& nothing : {QVariant(), QVariant::fromValue(nullptr)}) {
        EXPECT_EQ(VariantInText(nothing), QString());
        EXPECT_EQ(VariantInInteger(nothing), 0);
        EXPECT_EQ(VariantInDouble(nothing), 0);
        EXPECT_FALSE(VariantInBoolean(nothing));
    }
    EXPECT_EQ(VariantInText(0.1 + 0.2), QString("0.3"));
    EXPECT_EQ(VariantInText(true), QString("True"));
    EXPECT_EQ(VariantInDouble("2.5"), 2.5);
    EXPECT_EQ(VariantInInteger(2.5), 2);
    EXPECT_THROW(VariantInInteger(1e12), EConvertError);
    EXPECT_TRUE(VariantInBoolean("True"));
    EXPECT_THROW(VariantInInteger("x"), EConvertError);
}
