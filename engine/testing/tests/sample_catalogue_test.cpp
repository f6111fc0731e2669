#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/settings/settings.h"
#include "engine/design/joints/closing.h"
#include "engine/design/tests/hand_made_window.h"
#include "engine/functions/prices/taxes.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/testing/model_engine.h"
#include "foundation/data/packets.h"
#include "foundation/drawing/dxf.h"
#include "platform/testing/print.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

/// What must hold of the sample whatever is added to it, in each series.
class SampleCatalogue : public testing::TestWithParam<const char*> {
protected:
    void SetUp() override { ASSERT_TRUE(Tab.SeteazaSerie(GetParam())); }

    /// The lines of a column in all rows that pass a filter.
    static QStringList Values(TClientDataSet& table, const QString& columns,
                              const QString& filter = {}) {
        TClientDataSet rows;
        rows.CloneCursor(table, true);
        rows.SetFilter(filter);
        rows.SetFiltered(true);
        QStringList values;
        for (; !rows.Eof(); rows.Next()) {
            for (const QString& name : columns.split(' '))
                values << rows.FieldByName(name).AsString().split("\r\n", Qt::SkipEmptyParts);
        }
        return values;
    }

    static QStringList Missing(QStringList wanted, const QStringList& known) {
        wanted.removeIf([&](const QString& value) { return known.contains(value); });
        return wanted;
    }

    /// The first arguments of the rules in link lists that name an article, or labour.
    static QStringList NamedBy(const QStringList& rules, const QString& names) {
        const QRegularExpression call("^(?:" + names + R"()\w*\(([^,)]+))");
        QStringList codes;
        for (const QString& rule : rules) {
            if (const auto match = call.match(rule); match.hasMatch())
                codes << match.captured(1);
        }
        return codes;
    }

    double Size(const QString& code, const QString& column) {
        EXPECT_TRUE(Tab.cdsProfile->Locate("Cod_Mag", code)) << qPrintable(code);
        return Tab.cdsProfile->FieldByName(column).AsFloat();
    }
    QStringList Codes(const QString& types) {
        return Values(*Tab.cdsProfile, "Cod_Mag", "Tip_Profil IN (" + types + ")");
    }

    TModelEngine Engine;
    TBazaDateCDS Tab{TTabeleBazaDate::All(), Engine.DateCache()};
    const QString OfSeries = QString("SerieProfile = '%1'").arg(GetParam());
    const QStringList None;
};

TEST_P(SampleCatalogue, AllThatItNamesIsThere) {
    EXPECT_EQ(Engine.Log(), None);
    const QStringList rules = Values(*Tab.cdsProfile, "Functii") +
                              Values(*Tab.cdsImbinariColt, "Functii") +
                              Values(*Tab.cdsTipuriUmplutura, "Functii");
    const QStringList profiles = Values(*Tab.cdsProfile, "Cod_Mag");
    EXPECT_EQ(
        Missing(NamedBy(rules, "Buc|Otel|mlPer") + Values(*Tab.cdsProfile, "Armaturi") +
                    Values(*Tab.cdsSipciSiGarnituri, "Bagheta Garnitura GarnituraSipca CodClot") +
                    Values(*Tab.cdsTipGarnituri, "GarnituraInt GarnituraMij GarnituraExt") +
                    Values(*Tab.cdsImbinariColt, "CodProfil1 CodProfil2") +
                    Values(*Tab.cdsCulori, "CodPicuratori") +
                    Values(*Tab.cdsSetariSeriiProfile,
                           "CodTocFer CodTocUsa CodPragUsa CodCerceveaFer CodCerceveaUsa "
                           "CodBandou CodBandouCcv CodStulp CodImbinare CodTocFer_Otel",
                           OfSeries),
                profiles),
        None);
    EXPECT_EQ(Missing(profiles, Values(*Tab.cdsProfilePreturi, "Cod_Mag")), None);
    EXPECT_EQ(Missing(NamedBy(rules, "M[TGSDF]"), Values(*Tab.cdsManopera, "Cod_Mag")), None);
    EXPECT_EQ(Missing(Values(*Tab.cdsTipuriUmplutura, "CodUmplutura1 CodUmplutura2 CodUmplutura3 "
                                                      "CodUmplutura4 CodUmplutura5 Gaz"),
                      Values(*Tab.cdsUmpluturi, "Cod_Mag")),
              None);

    QStringList hardware =
        Values(*Tab.cdsFeronerie, "Cod_Mag PrelungiriCremon", "Cod_Mag <> 'XY'") +
        NamedBy(Values(*Tab.cdsArticoleFeronerie, "Functii"), "Buc");
    for (TDataSet& sets = *Tab.cdsFeronerie; !sets.Eof(); sets.Next()) {
        if (const auto strikers = CDSDinCampBlob(sets.FieldByName("cdsBlocatori")))
            hardware << Values(*strikers, "Cod");
    }
    EXPECT_EQ(Missing(hardware, Values(*Tab.cdsArticoleFeronerie, "Cod_Mag")), None);

    for (int kind = 0; kind < TableKindCount; ++kind) {
        TZDClientDataSet* table = Tab.Table(TTabelBazaDate(kind));
        if (table && table->Active() && table->FindField("CategorieConsum")) {
            EXPECT_EQ(
                Missing(Values(*table, "CategorieConsum"), Values(*Tab.cdsCatAdausuri, "Cod")),
                None);
        }
    }
}

TEST_P(SampleCatalogue, EachProfileHasAPriceInEachOfItsColours) {
    TDataSet& prices = *Tab.cdsProfilePreturi;
    prices.SetIndexFieldNames(
        "Cod_Mag;CategoriePretBaza;CategoriePretInt;CategoriePretExt;CategoriePretFlt");
    const QString foil = Values(*Tab.cdsCuloriApl, "Culoare").value(0);
    for (TDataSet& profiles = *Tab.cdsProfile; !profiles.Eof(); profiles.Next()) {
        const QString category = profiles.FieldByName("CategorieCuloare").AsString();
        for (const QString& base :
             Values(*Tab.cdsCulori, "Culoare", "CategorieCuloare = '" + category + "'")) {
            for (const int faces : {0, 1, 2, 3}) {
                const TCuloareSimplu colour{base, faces & 1 ? foil : "", faces & 2 ? foil : "", ""};
                TProfil profile;
                ExtrageProfilDinTabel(Engine, profile, {profiles, Tab.cdsCulori, Tab.cdsCuloriApl},
                                      {GetParam(), colour});
                EXPECT_GT(PretCuTaxeProfileCuPr(Engine, prices, profile, {}).Pret, 0)
                    << qPrintable(profile.Cod + " in " + colour.CuloareCompleta());
            }
        }
    }
}

TEST_P(SampleCatalogue, SashesOverlapWhatTheyCloseOnAndClearEachOther) {
    for (const QString& sash : Codes("'Cercevea', 'CerceveaExt'")) {
        for (const QString& around : Codes("'Toc', 'Bandou', 'Stulp'")) {
            const double overlap = Size(sash, "C_Buza") - Size(around, "C_Luft");
            EXPECT_TRUE(overlap >= 6 && overlap <= 8) << qPrintable(sash + " on " + around);
            EXPECT_GE(Size(around, "C_Int") - overlap, 3) << qPrintable(sash + " on " + around);
        }
    }
}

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
    for (const QString& frame : Codes("'Toc'")) {
        for (const QString& mullion : Codes("'Bandou', 'Stulp'")) {
            for (const QString& sash : Codes("'Cercevea', 'CerceveaExt'")) {
                design.FrameBar = bar(frame);
                design.Mullion = bar(mullion);
                design.SashBar = bar(sash);
                ASSERT_TRUE(design.Divide(design.Make(1500, 1400), imVERTICAL, {700}));
                EXPECT_TRUE(design.Hang(*design.Root().Ochiuri()[0]));
                EXPECT_EQ(FindGaps(*design.Window), None)
                    << qPrintable(frame + ' ' + mullion + ' ' + sash);
            }
        }
    }
}

TEST_P(SampleCatalogue, EveryFillingHasABeadThatFillsTheRebate) {
    TDataSet& beads = *Tab.cdsSipciSiGarnituri;
    for (const QString& category : Values(*Tab.cdsCulori, "CategorieCuloare")) {
        for (const QString& thickness : Values(*Tab.cdsTipuriUmplutura, "Grosime"))
            EXPECT_TRUE(beads.Locate("CategorieCuloareProfil;Grosime", {category, thickness}));
    }
    QSet<double> rebateDepths;
    for (beads.First(); !beads.Eof(); beads.Next()) {
        const QString bead = beads.FieldByName("Bagheta").AsString();
        const QString rail = beads.FieldByName("ProfilSuplimentar").AsString();
        const double height = Size(bead, "C_Total") + (rail.isEmpty() ? 0 : Size(rail, "C_Total"));
        rebateDepths << Size(bead, "C_Latime") + beads.FieldByName("Grosime").AsFloat();
        for (const QString& holder :
             Codes("'Toc', 'Cercevea', 'CerceveaExt', 'Bandou', 'BandouC'")) {
            EXPECT_EQ(Size(holder, "C_Total") - Size(holder, "C_Int"), height);
            EXPECT_EQ(Size(holder, "C_Geam") - Size(holder, "C_Int"), 5); // a packer
        }
    }
    EXPECT_EQ(rebateDepths.size(), 1);
}

TEST_P(SampleCatalogue, DrawingsAreAsLargeAsTheirProfiles) {
    for (const QString& code : Values(*Tab.cdsProfile, "Cod_Mag", "C_Total > 0")) {
        TOVDXF drawing;
        drawing.AddFromStream(Engine.DateCache().OpenFile("Images/" + code + ".dxf"));
        if (Codes("'CerceveaExt'").contains(code)) // these two lie as a section needs them
            drawing.Translate(-Size(code, "C_Latime"), 0);
        if (Codes("'Stulp'").contains(code))
            drawing.Transform({"D", "X", QString("T0,%1").arg(Size(code, "C_Int"))});
        EXPECT_EQ(drawing.GetLimits().Left, -Size(code, "C_Latime")) << qPrintable(code);
        EXPECT_EQ(drawing.GetLimits().Top, Size(code, "C_Total")) << qPrintable(code);
    }
}

INSTANTIATE_TEST_SUITE_P(EachSeries, SampleCatalogue,
                         testing::Values(SamplePvcSeries, SampleAluminiumSeries));

TEST(TestEngine, ItsCatalogueIsItsOwn) {
    TTestEngine changed, other;
    changed.ChangeRows("SetariDate.cds", "Denumire = 'Brădet 70CotaSudura'", {{"ValFloat", 2.5}});
    changed.AddRows("Manopera.cds", "Cod_Mag: M99");
    EXPECT_EQ(changed.SetariOV().Read_CotaSudura(SamplePvcSeries), 2.5);
    EXPECT_EQ(other.SetariOV().Read_CotaSudura(SamplePvcSeries), 3);
    EXPECT_TRUE(changed.TabConsDeb().cdsManopera->Locate("Cod_Mag", "M99"));
    EXPECT_FALSE(other.TabConsDeb().cdsManopera->Locate("Cod_Mag", "M99"));
}

} // namespace
