#include "platform/base/errors.h"
#include "platform/report/template/report_template.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

std::unique_ptr<TReportTemplate> Read(const QByteArray& file, const TTemplateSource& source = {}) {
    return ReadReportTemplate(file, TReportClasses(), source);
}

TEST(TemplateFile, WhatIsNoWellFormedXmlIsRead) {
    const auto root = Read(
        "<?xml version=\"1.0\"?>\r\n<TfrxReport ScriptText.Text=\"U\xBA\xE3\x01&#13;&#10;&#60;&\" "
        "reportoptions.name=\"U\xC8\x99\xC4\x83\"><tfrxreportpage Name=\"P\" "
        "PaperWidth=\"1,005E2\" "
        "EndlessHeight=\"true\" LeftMargin=\"wide\" Novelty=\"7\"/></TfrxReport>\r\n[Ini]\r\n<a=");
    EXPECT_EQ(root->Script, QString("Uşă\x01\r\n<&"));
    EXPECT_EQ(root->Title, QString("Ușă"));
    const TReportPage& page = *root->Own<TReportPage>().at(0);
    EXPECT_DOUBLE_EQ(page.PaperWidth, 100.5);
    EXPECT_TRUE(page.EndlessHeight);
    EXPECT_EQ(page.LeftMargin, 0);
    EXPECT_EQ(page.Property("novelty").toInt(), 7);
}

TEST(TemplateFile, OldFilesPackTheirLists) {
    const auto list = [](const QByteArray& name, const QByteArray& item) {
        return char(name.size()) + name + "\x01\x01\x06" + char(item.size()) + item + '\0' + '\0';
    };
    const QByteArray packed = "\x04Left\x03\x10\x01" +
                              list("Datasets", R"( DataSet="dsRows" DataSetName="Rows")") +
                              list("Variables", R"( Name="Title" Value="'a&#38;b'")");
    const auto root = Read(
        "<TfrxReport PropData=\"" + packed.toHex() +
        R"("><TfrxReportPage><TfrxMasterData DataSet="Module.dsRows"/></TfrxReportPage></TfrxReport>)");
    EXPECT_EQ(root->Variables.at(0).Expression, QString("'a&b'"));
    EXPECT_EQ(root->All<TReportBand>().at(0)->DataSetName, QString("Rows"));
}

TEST(TemplateFile, AnHeirChangesAndAdds) {
    const TTemplateSource source{.ReadParent = [](const QString& name) {
        EXPECT_EQ(name, QString("base.fr3"));
        return R"(<TfrxReport><TfrxReportPage Name="P"><TfrxHeader Name="H" Top="5" Height="10"/></TfrxReportPage></TfrxReport>)";
    }};
    const auto root = Read(R"(<inherited ParentReport="C:\Reports\base.fr3"><inherited Name="P">
        <inherited Name="H" Height="30"/><TfrxFooter Name="F"/></inherited></inherited>)",
                           source);
    const auto bands = root->All<TReportBand>();
    ASSERT_EQ(bands.size(), 2u);
    EXPECT_EQ(bands[0]->Top, 5);
    EXPECT_EQ(bands[0]->Height, 30);
    EXPECT_EQ(bands[1]->Kind, TBandKind::Footer);
}

TEST(TemplateFile, AnHeirSetsTheOrderOfItsPages) {
    const TTemplateSource source{.ReadParent = [](const QString&) {
        return R"(<TfrxReport><Variables><item Name="V" Value="1"/></Variables><TfrxReportPage Name="A"/>
            <TfrxReportPage Name="B"/><TfrxReportPage Name="C"/></TfrxReport>)";
    }};
    const auto root = Read(R"(<inherited ParentReport="base.fr3"><TfrxReportPage Name="Cover"/>
        <inherited Name="C"/><inherited Name="A"/><Variables><item Name="V" Value="2"/></Variables>
        </inherited>)",
                           source);
    QString names;
    for (const TReportPage* page : root->Own<TReportPage>())
        names += page->Name + ' ';
    EXPECT_EQ(names, "Cover C A B ");
    EXPECT_EQ(root->Variables.back().Expression, "2");
}

TEST(TemplateFile, RubbishIsRefused) {
    const QByteArray ownHeir = R"(<inherited ParentReport="self.fr3"/>)";
    for (const QByteArray& file :
         {QByteArray(), QByteArray("<html/>"), QByteArray("<TfrxReport><TfrxReportPage Name=\"P"),
          QByteArray("<TfrxReport>"), QByteArray("\x1F\x8B\x08 rubbish"),
          "<TfrxReport>" + QByteArray("<Ta>").repeated(100'000), ownHeir})
        EXPECT_THROW(Read(file, {.ReadParent = [&](const QString&) { return ownHeir; }}),
                     EFormatError)
            << file.left(30).data();
}

} // namespace
