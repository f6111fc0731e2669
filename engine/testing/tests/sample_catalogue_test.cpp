/*
 * Builds windows from the profiles of the sample catalogue and checks that their bars meet without
 * gaps, once for each of the two series. Also checks that two engines alive at the same time don't
 * share a catalogue.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/settings/settings.h"
#include "engine/design/joints/closing.h"
#include "engine/design/tests/hand_made_window.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/testing/model_engine.h"
#include "platform/testing/print.h"

#include <gtest/gtest.h>

namespace {

class SampleCatalogue : public testing::TestWithParam<const char*> {
protected:
    // In SetUp and not in a constructor, because a failed ASSERT here keeps the test body from
    // running.
    void SetUp() override { ASSERT_TRUE(Tab.SeteazaSerie(GetParam())); }

    // Takes a quoted list, such as "'Bandou', 'Stulp'", that goes straight into the filter. The
    // filter is set on a clone, so the rows and the position of Tab.cdsProfile stay as they were.
    QStringList Codes(const QString& types) {
        TClientDataSet rows;
        rows.CloneCursor(*Tab.cdsProfile, true);
        rows.SetFilter("Tip_Profil IN (" + types + ")");
        rows.SetFiltered(true);
        QStringList codes;
        for (; !rows.Eof(); rows.Next())
            codes << rows.FieldByName("Cod_Mag").AsString();
        return codes;
    }

    // Declared before Tab, which uses its cache.
    TModelEngine Engine;
    TBazaDateCDS Tab{{tabProfile, tabCulori, tabCuloriApl}, Engine.DateCache()};
};

TEST_P(SampleCatalogue, WindowsOfItsProfilesClose) {
    Engine.VarDefO().swIntroduceRamaFaraSetFero = true;
    const auto bar = [&](const QString& code) {
        EXPECT_TRUE(Tab.cdsProfile->Locate("Cod_Mag", code));
        TProfil profile;
        ExtrageProfilDinTabel(Engine, profile, {*Tab.cdsProfile, Tab.cdsCulori, Tab.cdsCuloriApl},
                              {GetParam(), {"White", "", "", ""}});
        return profile;
    };
    THandMadeWindow design(Engine);
    // Tries each combination of frame, mullion and sash: 2 frames, 3 mullions and 2 sashes would
    // make 12 windows.
    for (const QString& frame : Codes("'Toc'")) {
        for (const QString& mullion : Codes("'Bandou', 'Stulp'")) {
            for (const QString& sash : Codes("'Cercevea', 'CerceveaExt'")) {
                design.FrameBar = bar(frame);
                design.Mullion = bar(mullion);
                design.SashBar = bar(sash);
                ASSERT_TRUE(design.Divide(design.Make(1500, 1400), imVERTICAL, {700}));
                EXPECT_TRUE(design.Hang(*design.Root().Ochiuri()[0]));
                // Comparing with an empty list prints the gaps themselves on failure, and the
                // message names the three profiles.
                EXPECT_EQ(FindGaps(*design.Window), QStringList())
                    << qPrintable(frame + ' ' + mullion + ' ' + sash);
            }
        }
    }
}

INSTANTIATE_TEST_SUITE_P(EachSeries, SampleCatalogue,
                         testing::Values(SamplePvcSeries, SampleAluminiumSeries));

TEST(TestEngine, ItsCatalogueIsItsOwn) {
    TTestEngine changed, other;
    // The row's key is the series name followed directly by the setting's name.
    changed.ChangeRows("SetariDate.cds", "Denumire = 'Brădet 70CotaSudura'", {{"ValFloat", 2.5}});
    changed.AddRows("Manopera.cds", "Cod_Mag: M99");
    EXPECT_EQ(changed.SetariOV().Read_CotaSudura(SamplePvcSeries), 2.5);
    EXPECT_EQ(other.SetariOV().Read_CotaSudura(SamplePvcSeries), 3);
    // Finding the row shows that the open table was reopened, not just saved.
    EXPECT_TRUE(changed.TabConsDeb().cdsManopera->Locate("Cod_Mag", "M99"));
    EXPECT_FALSE(other.TabConsDeb().cdsManopera->Locate("Cod_Mag", "M99"));
}

} // namespace
