#include "engine/vocabulary/names.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"
#include "engine/vocabulary/units.h"
#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/data/client_dataset.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

TEST(OpeningCodes, EveryModeComesBackFromItsCodeAndItsName) {
    const TOVTrsStringsV2 rs;
    for (int ordinal = 1; ordinal < 20; ++ordinal) {
        const auto mode = TModDeschidere(ordinal);
        const QString code = CodDeschidere_RO(mode);
        EXPECT_EQ(ModDeschidere_RO(code), mode);
        EXPECT_EQ(CodDeschidere_RO(rs, CodDeschidereTradus(rs, mode)), code);
        EXPECT_EQ(CodDeschidere_RO_DinDen(rs, DenumireDeschidere(rs, mode).toUpper()), code);
    }
    EXPECT_EQ(ModDeschidere_RO("OBD "), mdFIX);
    EXPECT_EQ(DenumireDeschidere(rs, mdFIX), "");
    EXPECT_EQ(CodDeschidere_RO(TModDeschidere(77)), "");
    EXPECT_EQ(CreeazaListaDeschideriStDrX(rs).CodRO.Lines().join(' '),
              "OBX OX BJOS BSUS GLTN GLTNJ CBX CRX CX CF PVT PVTVX PRLL");
}

TEST(OpeningCodes, MirrorsDifferForTiltsAndPivots) {
    const struct {
        QString Code, Opposite, OtherHand, EitherHand;
    } cases[] = {{"OBD", "OBS", "OBS", "OBX"},
                 {"CRS", "CRD", "CRD", "CRX"},
                 {"BJOS", "BSUS", "BJOS", "BJOS"},
                 {"PVTVS", "", "PVTVS", "PVTVX"},
                 {"?", "", "?", "?"}};
    for (const auto& test : cases) {
        EXPECT_EQ(DeschidereOpusa_RO(test.Code), test.Opposite);
        EXPECT_EQ(DeschidereOpusaStDr_RO(test.Code), test.OtherHand);
        EXPECT_EQ(DeschidereStDrX_RO(test.Code), test.EitherHand);
    }
    EXPECT_EQ(DeschidereOpusa_StDr(mdPVTVS), mdPVTVD);
    EXPECT_EQ(DeschidereRO("OBX", false), "OBS");
    EXPECT_EQ(DeschidereRO("GLTN", true), "GLTN");
}

TEST(Sides, HardwareWordsFollowTheWayASashOpens) {
    const TLaturiFeronerie right{PozitieLaturaManerDupaModDeschidere(mdOBD),
                                 PozitieLaturaBalamale(mdOBD)};
    EXPECT_EQ(PozitieLaturaDupaCampulLaturaFero("Maner", mdOBD, right), ppSt);
    EXPECT_EQ(PozitieLaturaDupaCampulLaturaFero("JosDr", mdOBD, right), ppJos);
    EXPECT_EQ(PozitieLaturaDupaCampulLaturaFero("JosDr", mdBJOS, right), ppDr);
    EXPECT_EQ(PozitieLaturaDupaCampulLaturaFero("SusSt", mdPRLL, {}), ppNu);
    EXPECT_EQ(PozitieLaturaDupaCampulLaturaFero("sus", mdOBD, right), ppNu);
    EXPECT_EQ(PozitieLaturaDupaCampulReferintaFero("SusSt", ppSus, right), ppSt);
    EXPECT_EQ(PozitieLaturaDupaCampulReferintaFero("CotaManerJosDr", ppSt, right), ppJos);
    EXPECT_EQ(PozitieLaturaDupaCampulReferintaFero("LatOpusBalLeg", ppSus, right), ppSt);
    EXPECT_EQ(PozitieLaturaDupaCampulReferintaFero("LatBal", ppNu, right), ppNu);
    EXPECT_EQ(ReferintaOpusa("LatOpusBalLeg"), "LatBalLeg");
    EXPECT_EQ(PozitieProfilSt(ppSus), ppSt);
    EXPECT_EQ(PozitieProfilRO(ppDr, true), "St");
    EXPECT_EQ(PozitieProfilRO(ppNu), "");
}

TEST(Words, FamiliesOfProfilesAndUnits) {
    EXPECT_TRUE(RO_ProfilPrag("PragNul") && !RO_ProfilPtDebitare("PragNul"));
    EXPECT_TRUE(RO_ProfilCuSipca("CerceveaBandou") && !RO_ProfilCcv("CerceveaBandou"));
    EXPECT_FALSE(RO_ProfilToc("toc"));
    EXPECT_TRUE(RO_UM_CantCaBucata("ML", tsaProfile) && !RO_UM_CantCaDimensiune("ML", tsaProfile));
    EXPECT_TRUE(RO_UM_CantCaDimensiune("ML", tsaAccesorii));
    EXPECT_FALSE(RO_UM_EsteBucata(" buc"));
}

TEST(Names, AreMadeAndTakenApart) {
    const TOVTrsStringsV2 rs;
    const std::pair<TPartiDenumire, QString> cases[] = {
        {{"Fereastra", 2003, 12, "A-1"}, "Fereastra02.03 - 12 buc. (A-1)"},
        {{"Fereastra", 5, 2}, "Fereastra05 - 2 buc."},
        {{"Usa", 999, 1}, "Usa00.999 - 1 buc."},
        {{"Usa", 998, 1}, "Usa998 - 1 buc."}};
    for (const auto& [parts, name] : cases) {
        EXPECT_EQ(FormateazaDenumire(rs, parts), name);
        EXPECT_EQ(DeformateazaDenumire(rs, name), parts);
    }
    EXPECT_EQ(FormateazaDenumire(rs, {"F", -1, 3}), "F - 3 buc.");
    EXPECT_EQ(DeformateazaDenumire(rs, "Panou"), (TPartiDenumire{"Panou", 0, 0}));
    EXPECT_EQ(ExtrageNumar("F12.5"), "12005");
    EXPECT_THROW(ExtrageNumar("F12."), EConvertError);
}

TEST(Names, RepeatedAndEmptyCodesBecomeUnique) {
    const std::pair<QString, QString> cases[] = {{"A,a,A", "A,a_1,A_2"},
                                                 {"ABCD,ABCD", "ABCD,AB_1"},
                                                 {",,X_1,", ",X_2,X_1,X_3"},
                                                 {"A,B,", "A,B,"}};
    for (const auto& [before, after] : cases) {
        TClientDataSet table;
        table.FieldDefs().Add("Cod", TFieldKind::WideString, 4);
        table.CreateDataSet();
        for (const QString& code : before.split(',')) {
            table.Append();
            table.FieldByName("Cod").SetValue(code);
            table.Post();
        }
        EXPECT_EQ(VerificaCodDublu(table, "Cod", "X", false, true), before != after);
        QStringList codes;
        for (table.First(); !table.Eof(); table.Next())
            codes << table.FieldByName("Cod").AsString();
        EXPECT_EQ(codes.join(','), after);
    }
}
