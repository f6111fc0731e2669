/*
 * Checks sections by comparing their lines as text. The fixture gives the profiles drawings of one
 * line each, so the two ends of a line in the result show which drawing it is and how it was
 * turned and moved. Tests that need beads or attached pieces write rows into the order's cut list
 * first, since TSideSections reads it when a section is begun.
 */
#include "engine/design/parts/reading_order.h"
#include "engine/model/additions.h"
#include "engine/operations/sections/window_section.h"
#include "foundation/cache/folder_cache.h"
#include "samples/gallery/tests/designing.h"

namespace {

/// Each drawing that matters is a single line, from the origin to a point that names it.
class Sections : public TDesignTest {
protected:
    // The drawings must be in the cache before a test asks for its first section, because the
    // builder reads each of them once.
    Sections() {
        for (const auto& [code, end] : {std::pair("B70.101", TPointD{-70, 66}),
                                        {"B70.201", {-70, 78}},
                                        {"B70.301", {-70, 42}},
                                        {"B70.601", {-70, 30}},
                                        {"B70.602", {-70, 60}},
                                        {"B70.401", {-30, 20}},
                                        {"B70.801", {-9, 9}},
                                        {"OZ.30x28", {-30, 28}}})
            Engine.DateCache().SaveFile(QString("Images\\%1.dxf").arg(code),
                                        QString("0\nSECTION\n2\nENTITIES\n0\nLINE\n10\n0\n20\n0\n11"
                                                "\n%1\n21\n%2\n0\nENDSEC\n0\nEOF\n")
                                            .arg(end.X)
                                            .arg(end.Y)
                                            .toLatin1());
    }

    void AddToCutList(const TFereastraUsa& window, TTipProfilSimplu kind, QVariantMap values) {
        TDataSet& cutList = Order->FcdsDimDebGen;
        // TSideSections takes rows by their window and chooses what to do with them by their kind,
        // so each row gets both.
        values.insert({{"PozFerUsa", window.FPozitie}, {"TipProfilSimplu", int(kind)}});
        cutList.Append();
        for (auto value = values.begin(); value != values.end(); ++value)
            cutList.FieldByName(value.key()).SetValue(*value);
        cutList.Post();
    }

    /// "x,y>x,y" for each line
    static QString LinesOf(const TOVDXF& section) {
        QStringList lines;
        for (const TDXFEntity& entity : section.Entities()) {
            // Throws for an entity that isn't a line, which fails the test.
            const auto& line = std::get<TDXFLine>(entity.Shape);
            lines += Millimetres(line.P1.X) + ',' + Millimetres(line.P1.Y) + '>' +
                     Millimetres(line.P2.X) + ',' + Millimetres(line.P2.Y);
        }
        return lines.join(' ');
    }

    QString Section(const TFereastraUsa& window, double cota, bool vertical) {
        TOVDXF section;
        Builder.CreazaSectiuneFerUsa(window, section, cota, vertical);
        return LinesOf(section);
    }

    TSectiuneFerUsa Builder{Engine};
};

TEST_F(Sections, EachBarFacesItsOpening) {
    const TFereastraUsa& window = AddGalleryWindow(*Order, "fixed");
    // The top bar's -70,66 is mirrored to -70,-66 and the bottom one's moved to -70,-1134; then
    // everything shifts by 70 so that the depth starts at 0.
    EXPECT_EQ(Section(window, 300, true), "70,0>0,-66 70,-1200>0,-1134");
    EXPECT_EQ(Section(window, 300, false), "1000,-70>934,0 0,-70>66,0");
    // The window is 1000 wide, so a line at 1500 meets no bar.
    EXPECT_EQ(Section(window, 1500, true), "");

    const TFereastraUsa& round = AddGalleryWindow(*Order, "round"); // cut where it is 800 wide
    // At 300 from the centre of a circle of radius 500, the cut reaches 400 to each side: 100 and
    // 900.
    EXPECT_EQ(Section(round, 800, false), "900,-70>834,0 100,-70>166,0");
    EXPECT_EQ(Section(round, 200, false), "100,-70>166,0 900,-70>834,0");
    EXPECT_EQ(Section(round, 800, true), "70,-100>0,-166 70,-900>0,-834");
}

TEST_F(Sections, ASashStandsOutByItsGasketsLip) {
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag='B70.201'", {{"C_GarnBuza", 18}});
    // The sash's lines lie 18 further out than the frame's: 70 becomes 88 and 0 becomes 18.
    EXPECT_EQ(Section(AddGalleryWindow(*Order, "tilt-and-turn"), 300, true),
              "70,0>0,-66 70,-1200>0,-1134 88,-38>18,-116 88,-1162>18,-1084");
}

TEST_F(Sections, ATransomHasTheBeadsOfBothPanes) {
    TFereastraUsa& window = AddWindow(*Order, {1000, 1200});
    const std::vector<TOchi*> panes = AddTransoms(RootOf(window), {400});
    const TProfil& transom = window.Bandouri()[0].Profil();
    for (const TOchi* pane : panes)
        AddToCutList(window, TTipProfilSimplu::Bagheta,
                     {{"IDUnicProfilBaza", transom.IDUnicProfil},
                      {"CodP", "B70.401"},
                      {"NrTermopanBagheta", NrUmplutura(window, *pane)}});
    // The figures below depend on it: the beads start 22 from the transom's axis at 400, so at 378
    // and 422.
    ASSERT_EQ(transom.C_Int, 22);
    // The first two lines are the outer frame's, which come before the mullions.
    EXPECT_THAT(
        Section(window, 300, true).split(' ').mid(2),
        testing::UnorderedElementsAre("70,-400>0,-358", "70,-378>40,-358", "70,-422>40,-442"));
}

TEST_F(Sections, WhatTheCutListAttachesIsDrawnWithItsSide) {
    TFereastraUsa& window = AddWindow(*Order, {1000, 1200});
    AddExtension(window, ppJos, "B70.601");
    AddExtension(window, ppJos, "B70.602");
    const TLatura& bottom = *window.FormaNereg()->LaturaJos();
    const int id = bottom.FProfil.IDUnicProfil;
    // CodO1 is left empty, so the component in CodO2 isn't drawn.
    AddToCutList(window, TTipProfilSimplu::Toc,
                 {{"IDUnicProfil", id},
                  {"CodP", "B70.101"},
                  {"CodO0", "OZ.30x28"},
                  {"FunctiiDXFO0", "DXF()"},
                  {"CodO2", "OZ.30x28"},
                  {"FunctiiDXFO2", "DXF()"}});
    for (const TProfilSupLatura* bar : window.PrSup().ProfileSupLaturi())
        AddToCutList(window, TTipProfilSimplu::AdausToc,
                     {{"IDUnicProfil", bar->FProfil.IDUnicProfil},
                      {"IDUnicProfilBaza", id},
                      {"CodP", bar->FProfil.Cod}});
    AddToCutList(window, TTipProfilSimplu::Lacrimar,
                 {{"IDUnicProfilBaza", id}, {"CodP", "B70.801"}});
    // The same steel is added twice: its commands place this one, while the next has none and is
    // left out.
    AddToCutList(window, TTipProfilSimplu::Otel,
                 {{"IDUnicProfilBaza", id}, {"CodP", "OZ.30x28"}, {"FunctiiDXF", "DXF(XD,-40,2)"}});
    AddToCutList(window, TTipProfilSimplu::Otel, {{"IDUnicProfilBaza", id}, {"CodP", "OZ.30x28"}});

    TOVDXF section;
    Builder.CreazaSectiuneProfil(bottom, section);
    section.Translate(-79, 66); // back to the frame's own origin
    // In turn: the bar, its steel, the two extensions moved down by 30 and 90, the drip bar, and
    // the steel with commands of its own.
    EXPECT_THAT(LinesOf(section).split(' '),
                testing::UnorderedElementsAre("0,0>-70,66", "-20,9>-50,37", "0,-30>-70,0",
                                              "0,-90>-70,-30", "-70,13>-79,22", "-40,2>-12,32"));
}

TEST_F(Sections, ADrawingThatCantBeReadIsLeftOutAndLogged) {
    // Replaces the fixture's drawing before it is first read, with a coordinate that isn't a
    // number.
    Engine.DateCache().SaveFile("Images\\B70.201.dxf", "0\nSECTION\n2\nENTITIES\n0\nLINE\n10\nx\n");
    EXPECT_EQ(Section(AddGalleryWindow(*Order, "tilt-and-turn"), 300, true),
              "70,0>0,-66 70,-1200>0,-1134");
    // The sash is cut twice, but its drawing is read once and so logged once.
    ASSERT_EQ(Engine.Log().size(), 1);
    EXPECT_TRUE(Engine.Log()[0].startsWith("Images\\B70.201.dxf: "));
}

} // namespace
