/*
 * Feeds small saved optimisation documents to CitesteOptimizareProfile and checks the records that
 * come back. A helper wraps each profile node in the same root and one-entry list, so a case
 * spells out just the attributes it is about. The cases cover bars and pieces, older attribute
 * names, the two sources of machine settings, and input that holds no profiles. They share no
 * state and can run in any order.
 */
#include "engine/plans/saved_bar_plan.h"
#include "platform/base/errors.h"

#include <gmock/gmock.h>

namespace {

// The list length is fixed at 1, so pass a single Profil_0 node. The text VerInt="9" is also
// searched for and replaced by the test of older names, which fails if it is changed here alone.
QByteArray Document(const QByteArray& profile) {
    return R"(<?xml version="1.0" encoding="utf-8"?><Opti Ver="17" VerInt="9">)"
           R"(<ListaProfile Length="1">)" +
           profile + "</ListaProfile></Opti>";
}

TEST(SavedOptimisation, TellsWhereBarsCameFrom) {
    const auto profiles = CitesteOptimizareProfile(
        Document(R"(<Profil_0 Cod="P1" NrStoc="2"><Setari GrupaSertarRest="A"/><Opti Length="2">)"
                 R"(<Opti_0 Lung="2400" IDRestIntrat="5000000000"/>)"
                 R"(<Opti_1 Lung="1200" SertarRestIntrat="3" ID_InStoc="7"/></Opti></Profil_0>)"));
    ASSERT_EQ(profiles.size(), 1u);
    const TListaProfile& profile = profiles[0];
    EXPECT_EQ(profile.Cod, "P1");
    EXPECT_EQ(profile.NrStoc, 2);
    EXPECT_EQ(profile.Setari.GrupaSertarRest, "A");
    ASSERT_EQ(profile.Opti.size(), 2u);
    // 5000000000 doesn't fit in 32 bits, so this fails if the identifier is narrowed anywhere on
    // its way.
    EXPECT_EQ(profile.Opti[0].IDRestIntrat, 5000000000);
    EXPECT_EQ(profile.Opti[1].Lung, 1200);
    EXPECT_EQ(profile.Opti[1].SertarRestIntrat, 3);
    EXPECT_EQ(profile.Opti[1].ID_InStoc, 7);
}

TEST(SavedOptimisation, TellsThePiecesAndTheirOptions) {
    const auto profiles = CitesteOptimizareProfile(
        Document(R"(<Profil_0 OptiPtConsum="2"><Opti Length="1"><Opti_0><Debitare Length="1">)"
                 R"(<Debitare_0 OptiuniSelFerUsa="A"/></Debitare></Opti_0></Opti>)"
                 R"(<ExOpti Length="1"><ExOpti_0 OptiuniSelComplet="B"/></ExOpti></Profil_0>)"));
    const TListaProfile& profile = profiles.at(0);
    EXPECT_EQ(profile.OptiPtConsum, TTipAjustareConsum::tacRotunjesteInSusLaBara);
    // Pieces under a bar's Debitare node land in that bar's Profile list, while those under ExOpti
    // stay with the profile itself.
    EXPECT_EQ(profile.Opti.at(0).Profile.at(0).OptiuniSelFerUsa, "A");
    EXPECT_EQ(profile.ExOpti.at(0).OptiuniSelComplet, "B");
}

TEST(SavedOptimisation, ReadsPiecesUnderTheirOlderNames) {
    QByteArray document = Document(
        R"(<Profil_0 swEsteOtel="1" Length_BareStoc="1" BareStoc0Lungime="6500"><ExOpti Length="1">)"
        R"(<ExOpti_0 ID_Profil="17" TipProfilSimplu="3" LungTaiere="1206.5" DenOtel2S="U")"
        R"( DataLivrare="2026-03-04 00:00:00.000" DataMontaj="46090")"
        R"( CampSup0Denumire="Etaj" CampSup0Valoare="2"/></ExOpti></Profil_0>)");
    const TListaProfile profile = CitesteOptimizareProfile(document).at(0);
    EXPECT_EQ(profile.LungMaxBara(), 6500);
    TDeOptimizat piece = profile.ExOpti.at(0);
    EXPECT_EQ(piece.IDUnicProfil, 17);
    EXPECT_EQ(piece.TipProfilSimpluDupaUtilizare, TTipProfilSimplu::Ccv);
    EXPECT_EQ(piece.LungTaiere, 1206.5);
    EXPECT_EQ(piece.DenOtelS[2], "U");
    EXPECT_EQ(piece.DataLivrare.date(), QDate(2026, 3, 4));
    // A bare number is a count of days from 30 December 1899: 46082 is 1 March 2026, so 46090 is 9
    // March.
    EXPECT_EQ(piece.DataMontaj.date(), QDate(2026, 3, 9));
    EXPECT_EQ(piece.ValoareCampSup("Etaj"), "2");
    EXPECT_FALSE(piece.swEsteOtel);
    // Only the profile node carries swEsteOtel="1". At version 9 the piece stays false; the same
    // text at version 8 makes it true, so there the piece takes the flag from its profile.
    document.replace(R"(VerInt="9")", R"(VerInt="8")");
    EXPECT_TRUE(CitesteOptimizareProfile(document).at(0).ExOpti.at(0).swEsteOtel);
}

TEST(SavedOptimisation, TakesTheMachineFromItsOwnNodeOrFromTheProfiles) {
    const QByteArray setari = R"(<Setari GrosimeDisc="4.5" IndreaptaRest="1" Domeniu1="9"/>)";
    const auto read = [&](const QByteArray& machine) {
        return CitesteOptimizareProfile(Document("<Profil_0>" + setari + machine + "</Profil_0>"))
            .at(0)
            .SetariCNC;
    };
    const TSetariCNC old = read("");
    EXPECT_EQ(old.Deb_GrosimeDisc, 4.5);
    EXPECT_TRUE(old.Deb_IndreaptaRest);
    // Domeniu1="9" stands in Setari, yet isn't taken over as the disc and IndreaptaRest are.
    EXPECT_EQ(old.Domeniu1, 0);
    const TSetariCNC own = read(R"(<SetariCNC Deb_GrosimeDisc="INF" Deb_GrosimeDiscDubla="2")"
                                R"( ModExcludereDomeniu2="1" SortareDupaOpti_Sudura="1"/>)");
    // INF is read as the largest finite single-precision number, not as infinity.
    EXPECT_EQ(own.Deb_GrosimeDisc, 3.4028234663852886e38);
    EXPECT_TRUE(own.Deb_GrosimeDiscDubla);
    // Setari still says IndreaptaRest="1", but once the machine has its own node, nothing is
    // filled in from there.
    EXPECT_FALSE(own.Deb_IndreaptaRest);
    EXPECT_EQ(own.ModExcludereDomeniu2, TModExDomeniuOpti::ModExDomeniu_Int);
    EXPECT_FALSE(own.SortareDupaOpti_Sudura) << "never stored";
    EXPECT_THROW(read(R"(<SetariCNC NrStoc="x"/>)"), EConvertError);
}

TEST(SavedOptimisation, ReadsNothingFromWhatIsNone) {
    EXPECT_TRUE(CitesteOptimizareProfile("").empty());
    // The length is given because the text holds zero bytes; without it the array would end after
    // the first byte.
    EXPECT_TRUE(CitesteOptimizareProfile(QByteArray("\x09\0\0\0Barlux 08", 13)).empty());
    EXPECT_TRUE(CitesteOptimizareProfile("<?xml version=\"1.0\"?><Opti/>").empty());
}

} // namespace
