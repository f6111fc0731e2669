/*
 * Checks reading, writing and editing of layouts without a browser. LeafKinds builds real panels
 * through CreeazaForma and lists the kinds of the leaves, so the order in which they are visited
 * is tested along with their content. The editing test runs as one sequence, in which each step
 * depends on the IDs given by the steps before.
 */
#include "apps/web-workstation/layout/edited_layout.h"
#include "platform/base/errors.h"

#include <gtest/gtest.h>

namespace {

QList<int> LeafKinds(const TPanouForma& layout) {
    QList<int> kinds;
    TWebPanel owner(TWebLayout::Border);
    CreeazaForma(layout, owner,
                 [&](const TPanouForma& leaf, TWebPanel&) { kinds += leaf.PanelType; });
    return kinds;
}

} // namespace

TEST(Layout, ReadsAndWritesItsText) {
    EXPECT_EQ(LeafKinds(CitesteFormaXML({})),
              (QList<int>{cadDocument, cadTab, cadImg1, cadTabBuffer}));
    const QString text =
        R"(<Base ID="1"><SidePanel ID="2" Region="north" Height="240" PanelType="11"/>)"
        R"(<CenterPanel ID="3" Region="center" PanelType="9"/></Base>)";
    const TPanouForma layout = CitesteFormaXML(text);
    EXPECT_EQ(LeafKinds(layout), (QList<int>{cadUrmarire, cadText}));
    EXPECT_EQ(layout.Parts[0].Height, "240");
    // Equality covers every field of the whole tree, so this catches any attribute lost on the
    // way.
    EXPECT_EQ(CitesteFormaXML(ScrieFormaXML(layout)), layout);
    EXPECT_EQ(LeafKinds(CitesteFormaXML(R"(<Base ID="1"/>)")), QList<int>{cadNiciunul});

    // In turn: a tag cut off, an ID that is no number, a side panel without its centre, and a kind
    // with a letter behind the digit.
    for (const char* damaged :
         {"<Base", R"(<Base ID="x"/>)", R"(<Base ID="1"><SidePanel ID="2"/></Base>)",
          R"(<Base><SidePanel PanelType="9a"/><CenterPanel/></Base>)"})
        EXPECT_THROW(CitesteFormaXML(damaged), Exception) << damaged;
}

TEST(Layout, KeepsTheSettingsOfItsPanels) {
    const TPanouForma layout = CitesteFormaXML(ScrieFormaXML(CitesteFormaXML(
        R"(<Base ID="1"><SidePanel ID="2" Region="west"><Settings1 Name="Zoom" Value="2"/>)"
        R"(<Settings2 Name="Font" Value="9"/></SidePanel><CenterPanel ID="3"/></Base>)")));
    EXPECT_EQ(layout.Parts.at(0).Settings, (QMap<QString, QString>{{"Zoom", "2"}, {"Font", "9"}}));
    EXPECT_TRUE(layout.Parts.at(1).Settings.isEmpty());
}

TEST(Layout, IsEditedByPanels) {
    TFormaEditata layout;
    // Any ID would do, as there are no panels yet: the whole becomes 1, its parts 2 and 3.
    layout.Imparte(-1);
    EXPECT_EQ(layout.Baza()->ID, 1);
    EXPECT_EQ(layout.Baza()->Parts[0], (TPanouForma{.ID = 2, .Region = "west", .Width = "50%"}));
    // Panel 3 gets the parts 4 and 5.
    layout.Imparte(3);
    EXPECT_EQ(layout.GasesteIntreg(5)->ID, 3);
    EXPECT_TRUE(layout.EsteIn(4, 3));
    EXPECT_FALSE(layout.EsteIn(2, 3));
    layout.Imparte(3); // it is divided already
    layout.Sterge(4);
    EXPECT_TRUE(layout.Gaseste(3)->Parts.empty());
    // Takes 3 away along with 2, but leaves the whole as a single leaf.
    layout.Sterge(2);
    EXPECT_EQ(LeafKinds(CitesteFormaXML(layout.Text())), QList<int>{cadNiciunul});
    // The whole is part of nothing, so this time the layout itself goes.
    layout.Sterge(1);
    EXPECT_EQ(layout.Text(), "");
}

TEST(Layout, NumbersPanelsAnew) {
    TFormaEditata layout;
    // The inner 2 comes after 1, 2 and 3 and must become 4; the 9 is larger than that and stays.
    layout.Citeste(R"(<Base ID="1"><SidePanel ID="2" Region="west" Width="50%">)"
                   R"(<SidePanel ID="2" Region="north" Height="50%"/><CenterPanel ID="9"/>)"
                   R"(</SidePanel><CenterPanel ID="3"/></Base>)");
    const TPanouForma& side = layout.Baza()->Parts[0];
    EXPECT_EQ(side.ID, 2);
    EXPECT_EQ(layout.Baza()->Parts[1].ID, 3);
    EXPECT_EQ(side.Parts[0].ID, 4);
    EXPECT_EQ(side.Parts[1].ID, 9);
}
