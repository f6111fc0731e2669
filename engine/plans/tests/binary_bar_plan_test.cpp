/*
 * Builds plans of the binary form by hand, for versions 2 to 7, and reads them back through
 * CitesteOptimizareProfile. Values supplies filler by type, Piece and Profile set it in the order
 * of the form, and Plan adds the heading and the counts. The fillers differ from type to type, and
 * the form has no names, so a field too many or too few shifts whatever follows it.
 */
#include "engine/plans/saved_bar_plan.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"

#include <gmock/gmock.h>

namespace {

template <class T>
QByteArray Bytes(T value) {
    // Copies the value in the byte order of the machine that runs the test, which agrees with the
    // reader on a little-endian one.
    return {reinterpret_cast<const char*>(&value), sizeof value};
}

QByteArray Text(const QByteArray& text) {
    // The length goes in front as 32 bits, and no terminator follows.
    return Bytes(qint32(text.size())) + text;
}

/// A value for each letter: Text, Flag, Integer, Long integer, Real.
QByteArray Values(const QByteArray& kinds) {
    const QHash<char, QByteArray> values = {{'T', Text("other")},
                                            {'F', Bytes(true)},
                                            {'I', Bytes(77)},
                                            {'L', Bytes(qint64(78))},
                                            {'R', Bytes(79.5)}};
    QByteArray bytes;
    // A space has no entry in the hash and adds no bytes, so it serves only to group the letters.
    for (const char kind : kinds)
        bytes += values[kind];
    return bytes;
}

QByteArray NamedValues(double lossAtStart) {
    TClientDataSet table;
    table.FieldDefs().Add("Cod", TFieldKind::String, 30);
    table.FieldDefs().Add("ValFloat", TFieldKind::Float);
    table.FieldDefs().Add("ValString", TFieldKind::String, 200);
    table.CreateDataSet();
    // Each call makes one row: the name in Cod and the value in the column that suits its type.
    // The other value column isn't set.
    const auto add = [&](const QString& name, const QString& column, const QVariant& value) {
        table.Append();
        table.FieldByName("Cod").SetValue(name);
        table.FieldByName(column).SetValue(value);
        table.Post();
    };
    add("WS_PierdereLaInceput", "ValFloat", lossAtStart);
    add("WP_CodBacSudura", "ValString", "B4");
    return table.SaveToBytes();
}

QByteArray Piece(int version, double lossAtStart) {
    // What a piece ends with, by version; its beginning is the same in all. Version 7 shares the
    // ending of 6 and adds the named values as a counted block.
    const QHash<int, QByteArray> ends = {{2, "TI II TT T"},
                                         {3, "I TI II TT I"},
                                         {4, "I TI II TT I R"},
                                         {5, "I TI II TT I R II TTT I RRRRRRRR"},
                                         {6, "I TI I II TT I R II TTT I RRRRRRRR"}};
    return Values("RRRR T RRRRR TT FF TT R TTTTTTTT IRI" + ends[std::min(version, 6)]) +
           (version == 7 ? Text(NamedValues(lossAtStart)) : "");
}

QByteArray Profile(const QByteArray& code, const QByteArray& bars) {
    // The values that the test checks are written out, the others are filler. 300 and 500 stand
    // side by side and differ, so that the expected LungMinCapeti of 500 shows which one was
    // taken.
    const QByteArray settings = Bytes(4.5) + Bytes(false) + Bytes(true) + Values("I") + Bytes(300) +
                                Bytes(500) + Bytes(true) + Bytes(false) + Values("F") + Text("G");
    return Values("T") + Text(code) + Values("TTTT F R LLL F") + settings + bars +
           Values("RRRR III");
}

/// A profile with one bar of two pieces, and one without bars.
QByteArray Plan(int version) {
    // The pieces carry different losses at the start, 5 and 20, so the result tells which of them
    // reached the machine's settings.
    const QByteArray bar = Bytes(6500) + Values("F") + Bytes(2) + Piece(version, 5) +
                           Piece(version, 20) + Values("RF");
    return Text("Barlux 0" + QByteArray::number(version)) + Bytes(2) +
           Profile("P\xE3", Bytes(1) + bar) + Profile("P2", Bytes(0));
}

TEST(BinaryOptimisation, IsReadInEachVersion) {
    for (int version = 2; version <= 7; ++version) {
        SCOPED_TRACE(version);
        const auto profiles = CitesteOptimizareProfile(Plan(version));
        ASSERT_EQ(profiles.size(), 2u);
        const TListaProfile& first = profiles[0];
        // The single byte 0xE3 has to arrive as "ă", its meaning in Windows-1250.
        EXPECT_EQ(first.Cod, "Pă");
        EXPECT_EQ(first.SetariCNC.Deb_GrosimeDisc, 4.5);
        EXPECT_TRUE(first.Setari.NrMinimBare && first.Setari.OptimizareDubla);
        EXPECT_FALSE(first.SetariCNC.Deb_GrosimeDiscDubla || first.Setari.ComandaUtilaje);
        EXPECT_EQ(first.Setari.LungMinCapeti, 500);
        EXPECT_EQ(first.Setari.Grupare, "G");
        EXPECT_EQ(first.Opti.at(0).Lung, 6500);
        EXPECT_EQ(first.Opti.at(0).Profile.size(), 2u);
        const TDeOptimizat& piece = first.Opti[0].Profile.at(1);
        EXPECT_TRUE(piece.swEsteOtel);
        EXPECT_EQ(piece.LungTaiereOrig, 79.5);
        EXPECT_EQ(piece.IDUnicProfil, version == 2 ? -1 : 77);
        EXPECT_EQ(piece.C_DifTotB, version >= 5 ? 79.5 : 0);
        // Before version 7 the pieces bring no named values, so 0 is expected; in version 7 it is
        // the 20 of the second piece.
        EXPECT_EQ(first.SetariCNC.Deb_PierdereLaInceput, version == 7 ? 20 : 0);
        EXPECT_EQ(first.SetariCNC.Deb_PierdereLaSfarsit, 0);
        EXPECT_EQ(first.Setari.CodBacSudura, version == 7 ? "B4" : "");
        EXPECT_EQ(profiles[1].Cod, "P2");
        // This profile has no pieces that could bring named values, so nothing of the first one
        // may show up here.
        EXPECT_EQ(profiles[1].Setari.CodBacSudura, "");
    }
}

TEST(BinaryOptimisation, IsRefusedWhenDamaged) {
    const QByteArray plan = Plan(7);
    // Cuts the plan at each length from the bare heading to one byte short of the whole. Shorter
    // cuts are left out, because without a full heading the content may pass for something else,
    // which is no error.
    for (qsizetype size = Text("Barlux 07").size(); size < plan.size(); ++size)
        ASSERT_THROW(CitesteOptimizareProfile(plan.first(size)), EFormatError) << size;
    // A negative count must be refused as well, although no bytes are missing from the count
    // itself.
    EXPECT_THROW(CitesteOptimizareProfile(Text("Barlux 07") + Bytes(-1)), EFormatError);
}

} // namespace
