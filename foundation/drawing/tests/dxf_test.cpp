/*
 * Feeds small drawings, written as strings of groups, to TOVDXF and checks its entities, limits
 * and error messages. FileOf wraps the groups into a complete file and Read loads it;
 * ReadWithBlocks puts a section of blocks before the entities. Many tests look only at the limits,
 * which are easily worked out by hand, and read single entities where the limits can't show a
 * difference. The later tests cover transforms, writing, damaged files and nested blocks.
 */
#include "foundation/drawing/dxf.h"
#include "platform/base/errors.h"

#include <gmock/gmock.h>

namespace {

/// A file with these groups as its entities: "0 LINE 10 1.5 …", where "_" stands for a blank.
QByteArray FileOf(const QByteArray& groups) {
    // Each blank becomes a line break, so codes and values get lines of their own; the \"_\" is
    // replaced last, or its blank would break the line too. The header holds a group 10 that must
    // not be taken for a coordinate of an entity.
    return QByteArray("0 SECTION 2 HEADER 9 $LIMMIN 10 7 0 ENDSEC 0 SECTION 2 ENTITIES " + groups +
                      " 0 ENDSEC 0 EOF")
        .simplified()
        .replace(' ', "\r\n")
        .replace('_', ' ');
}

TOVDXF Read(const QByteArray& groups) {
    TOVDXF document;
    document.AddFromStream(FileOf(groups));
    return document;
}

// Y grows upwards, so top is the greater value.
void ExpectLimits(const TOVDXF& document, double left, double top, double right, double bottom) {
    const TRectDXF limits = document.GetLimits();
    EXPECT_NEAR(limits.Left, left, 1e-6);
    EXPECT_NEAR(limits.Top, top, 1e-6);
    EXPECT_NEAR(limits.Right, right, 1e-6);
    EXPECT_NEAR(limits.Bottom, bottom, 1e-6);
}

const QByteArray Quarter = "0 ARC 10 1 20 2 40 10 50 0 51 90 "; // from the right to the top

} // namespace

TEST(DXF, ReadsEntities) {
    // Each case must leave exactly one entity. The bulge of 1 over a chord of 10 reaches 5 below
    // it, and the bulge of -1 on the last vertex belongs to the closing side: its half circle
    // around (5, 5) has the radius 7.071, hence 12.071 and -2.071. In the last case the hatch and
    // the insert of an undefined block add nothing.
    const struct {
        const char* Groups;
        TRectDXF Limits;
    } cases[] = {
        {"0 LINE 8 0 10 -1 20 2 30 0 11 3.5 21 1e1 31 0", {-1, 10, 3.5, 2}},
        {"0 CIRCLE 10 5 20 5 40 2.5", {2.5, 7.5, 7.5, 2.5}},
        {"0 ARC 10 0 20 0 40 10 50 315 51 45", {7.0710678, 7.0710678, 10, -7.0710678}},
        // A half circle to the right, seen from below: to the left.
        {"0 ARC 10 1 20 0 40 10 50 270 51 90 210 0 220 0 230 -1", {-11, 10, -1, -10}},
        {"0 LWPOLYLINE 90 2 70 0 10 0 20 0 42 1 10 10 20 0", {0, 0, 10, -5}},
        {"0 LWPOLYLINE 90 3 70 1 10 0 20 0 10 10 20 0 10 10 20 10 42 -1",
         {0, 10, 12.0710678, -2.0710678}},
        {"0 POLYLINE 66 1 70 1 0 VERTEX 10 0 20 0 0 VERTEX 10 4 20 0 42 1 0 VERTEX 10 4 20 4 0 "
         "SEQEND",
         {0, 4, 6, 0}},
        {"0 HATCH 10 0 20 0 0 INSERT 2 a 10 99 20 99 0 LINE 10 1 20 1 11 2 21 2", {1, 2, 2, 1}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Groups);
        const TOVDXF document = Read(test.Groups);
        EXPECT_EQ(document.Count(), 1);
        ExpectLimits(document, test.Limits.Left, test.Limits.Top, test.Limits.Right,
                     test.Limits.Bottom);
    }
    EXPECT_EQ(Read("").GetLimits(), TRectDXF());
}

TEST(DXF, AnAlmostStraightArcIsNoCircle) {
    // 0.00005 degrees at a radius of 1000000 make an arc 0.8727 long. Taken for a whole turn, it
    // would be 2000000 wide.
    const TRectDXF limits = Read("0 ARC 10 0 20 0 40 1e6 50 90 51 90.00005").GetLimits();
    EXPECT_NEAR(limits.Right - limits.Left, 0.8727, 0.01);
}

TEST(DXF, TextsKeepTheirSignsAndPlace) {
    // Once an alignment is given, the second point, 11 and 21, is the text's place and the first
    // one doesn't count.
    const TOVDXF document =
        Read("0 TEXT 10 1 20 1 40 3.5 1 45%%d_\\U+0219 72 1 11 10 21 5 73 2 50 90 62 1");
    ASSERT_EQ(document.Count(), 1);
    const auto& text = std::get<TDXFText>(document.Entities()[0].Shape);
    EXPECT_EQ(text.Text.toStdString(), "45° ș");
    EXPECT_EQ(text.Position, (TPointD{10, 5}));
    EXPECT_EQ(text.HAlign, TDXFText::Centre);
    EXPECT_EQ(text.VAlign, TDXFText::Middle);
    EXPECT_EQ(document.Entities()[0].Colour, QColor(Qt::red));
    // Turned by a quarter, its height lies along X.
    EXPECT_NEAR(document.GetLimits().Left + document.GetLimits().Right, 20, 1.5);
    EXPECT_NEAR(document.GetLimits().Width(), 3.5, 1.5);
}

TEST(DXF, TransformsInOrder) {
    // The quarter arc covers 1 to 11 by 2 to 12. \"X\" and \"Y\" negate that coordinate, \"D\"
    // exchanges the two. The last case shows the order: moved by 100 and then mirrored it ends at
    // -111 to -101, the other way round it would be at 89 to 99.
    const struct {
        QStringList Commands;
        TRectDXF Limits;
    } cases[] = {
        {{}, {1, 12, 11, 2}},
        {{"X"}, {-11, 12, -1, 2}},
        {{"Y"}, {1, -2, 11, -12}},
        {{"D"}, {2, 11, 12, 1}},
        {{"D", "Y", "T100,-0.5"}, {102, -1.5, 112, -11.5}},
        {{"T100,-0.5", "X"}, {-111, 11.5, -101, 1.5}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Commands.join(' ').toStdString());
        TOVDXF document = Read(Quarter);
        document.Transform(test.Commands);
        ExpectLimits(document, test.Limits.Left, test.Limits.Top, test.Limits.Right,
                     test.Limits.Bottom);
    }
}

TEST(DXF, AnUnknownCommandMovesNothing) {
    TOVDXF source = Read(Quarter), target;
    // A valid \"X\" precedes each bad command, so the test would notice a source that was changed
    // before the whole list was checked. The names are case-sensitive.
    for (const char* command : {"x", "T1", "T1,a", "T1,2,3", ""}) {
        try {
            target.CutPasteEntities(source, {"X", command});
            ADD_FAILURE() << command;
        } catch (const Exception& error) {
            EXPECT_EQ(error.Message().toStdString(),
                      "Unknown TOVDXF.Add() transform command \"" + std::string(command) + "\"");
        }
    }
    EXPECT_EQ(target.Count(), 0);
    ExpectLimits(source, 1, 12, 11, 2);
    // A valid call empties the source, and the entities arrive in the target already moved.
    target.CutPasteEntities(source, {"T1,1"});
    EXPECT_EQ(source.Count(), 0);
    ExpectLimits(target, 2, 13, 12, 3);
}

TEST(DXF, MirrorsInPlaceAndBack) {
    TOVDXF document = Read(Quarter + "0 LINE 10 1 20 2 11 5 21 2");
    // The limits stay the same when mirrored around their own centre, so a point of the line has
    // to show the change. The centre is (6, 7), which takes x from 1 to 11 and y from 2 to 12.
    const auto firstPoint = [&] { return std::get<TDXFLine>(document.Entities()[1].Shape).P1; };
    document.MirrorCenterX();
    EXPECT_EQ(firstPoint(), (TPointD{11, 2}));
    document.MirrorCenterY();
    EXPECT_EQ(firstPoint(), (TPointD{11, 12}));
    ExpectLimits(document, 1, 12, 11, 2);
    document.MirrorCenterX();
    document.MirrorCenterY();
    EXPECT_EQ(firstPoint(), (TPointD{1, 2}));
}

TEST(DXF, WritesWhatItReads) {
    const TOVDXF document =
        Read(Quarter + "0 LINE 62 3 10 1.25 20 2 11 5 21 2 0 CIRCLE 10 1 20 1 40 9 "
                       "0 TEXT 10 0 20 0 40 2 1 șt 0 LWPOLYLINE 70 1 10 0 20 0 42 0.5 10 30 20 0");
    TOVDXF copy;
    copy.AddFromStream(document.SaveToBytes());
    // Compared with a second writing, not with the text read, whose numbers and order of groups
    // may be written differently.
    EXPECT_EQ(copy.SaveToBytes(), document.SaveToBytes());
    EXPECT_EQ(copy.GetLimits(), document.GetLimits());
    EXPECT_EQ(copy.Entities()[1].Colour, QColor(Qt::green));
    EXPECT_EQ(std::get<TDXFText>(copy.Entities()[3].Shape).Text.toStdString(), "șt");
}

TEST(DXF, DamagedFilesTellTheLine) {
    // Gives \"none\" if nothing is thrown, which then fails the comparison with a readable
    // message.
    const auto error = [](const QByteArray& file) -> std::string {
        try {
            TOVDXF().AddFromStream(file);
            return "none";
        } catch (const EFormatError& e) {
            return e.what();
        }
    };
    using testing::HasSubstr;
    EXPECT_THAT(error(FileOf("0 LINE 10 1 20 x 11 2 21 2")),
                HasSubstr("line 20 holds no usable number"));
    EXPECT_THAT(error(FileOf("0 CIRCLE 10 nan 20 1 40 1")), HasSubstr("no usable number"));
    EXPECT_THAT(error("0\nSECTION\n2\nENTITIES\nLINE\n"), HasSubstr("line 5 holds no group code"));
    EXPECT_THAT(error(""), HasSubstr("isn't a DXF drawing"));
    // Well-formed, but without a section of entities.
    EXPECT_THAT(error("0\nSECTION\n2\nHEADER\n0\nENDSEC\n"), HasSubstr("isn't a DXF drawing"));
}

namespace {

TOVDXF ReadWithBlocks(const QByteArray& blocks, const QByteArray& entities) {
    // Closes the entities section that FileOf opened, still empty, and opens a second one, which
    // FileOf then closes.
    return Read("0 ENDSEC 0 SECTION 2 BLOCKS " + blocks + " 0 ENDSEC 0 SECTION 2 ENTITIES " +
                entities);
}

} // namespace

TEST(DXF, TakesBlocksAndCurvesApart) {
    const QByteArray blocks = "0 BLOCK 2 Bar 10 1 20 1 0 LINE 10 1 20 1 11 5 21 2 0 ENDBLK "
                              "0 BLOCK 2 Hole 0 CIRCLE 40 1 0 ENDBLK "
                              "0 BLOCK 2 Both 0 INSERT 2 Bar 10 10 0 INSERT 2 Hole 0 ENDBLK";
    // Bar's line, relative to its base point, runs from (0, 0) to (4, 1). Doubled and turned by 90
    // degrees its end is (-2, 8), hence 98 and 208, and \"BAR\" shows that case doesn't matter.
    // Three columns 10 apart and two rows 20 apart reach 2 * 10 + 4 = 24 and 20 + 1 = 21. Both,
    // tripled in X only, stretches the circle to -3 and the bar to (10 + 4) * 3 = 42. The line
    // with group 67 set must not count, and an ellipse ending slightly past a full turn is still
    // whole.
    const struct {
        const char* Groups;
        TRectDXF Limits;
    } cases[] = {
        {"0 INSERT 2 BAR 10 100 20 200 41 2 42 2 50 90", {98, 208, 100, 200}},
        {"0 INSERT 2 Bar 10 100 230 -1", {-104, 1, -100, 0}},
        {"0 INSERT 2 Bar 70 3 71 2 44 10 45 20", {0, 21, 24, 0}},
        {"0 INSERT 2 Both 41 3", {-3, 1, 42, -1}},
        {"0 INSERT 2 Hole 0 LINE 67 1 11 297 21 210", {-1, 1, 1, -1}},
        {"0 ELLIPSE 10 5 20 5 11 0 21 4 40 0.5", {3, 9, 7, 1}},
        {"0 ELLIPSE 10 5 20 5 11 0 21 4 40 0.5 41 0 42 6.28319", {3, 9, 7, 1}},
        {"0 ELLIPSE 11 4 21 0 40 0.5 41 0 42 3.14159265359 230 -1", {-4, 0, 4, -2}},
        // A parabola, whose vertex lies halfway to its middle control point.
        {"0 SPLINE 71 2 40 0 40 0 40 0 40 1 40 1 40 1 10 0 20 0 10 5 20 8 10 10 20 0",
         {0, 4, 10, 0}},
        {"0 SPLINE 71 3 11 0 21 0 11 5 21 8 11 10 21 0", {0, 8, 10, 0}},
    };
    for (const auto& [groups, limits] : cases) {
        SCOPED_TRACE(groups);
        ExpectLimits(ReadWithBlocks(blocks, groups), limits.Left, limits.Top, limits.Right,
                     limits.Bottom);
    }
}

TEST(DXF, RefusesEndlessBlocksAndBinaryFiles) {
    // A block that inserts itself would never end. The second one is empty, yet its nearly 10
    // thousand million copies must be refused as well.
    EXPECT_THROW(ReadWithBlocks("0 BLOCK 2 A 0 INSERT 2 A 0 ENDBLK", "0 INSERT 2 A"), EFormatError);
    EXPECT_THROW(ReadWithBlocks("0 BLOCK 2 A 0 ENDBLK", "0 INSERT 2 A 70 99999 71 99999"),
                 EFormatError);
    EXPECT_THAT([] { TOVDXF().AddFromStream("A CAD Binary DXF\r\n\x1A"); },
                testing::ThrowsMessage<EFormatError>(testing::HasSubstr("is binary")));
}
