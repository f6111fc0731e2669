#include "engine/core/settings/settings.h"
#include "engine/rules/tests/link_bench.h"

namespace {

class ConsumptionRows : public LinkBench {
protected:
    TArticolConsum Article(const QString& code, double quantity) const {
        Tab.cdsProfile->Locate("Cod_Mag", code);
        Tab.cdsProfilePreturi->Locate("Cod_Mag", code);
        return {.Cod = code,
                .UM = TextIn(Tab.cdsProfile, "UM"),
                .Cantitate = quantity,
                .NrBuc = 1,
                .PretCuTaxe = 2,
                .Valuta = "EUR",
                .TabelOrigine = Tab.cdsProfile,
                .TabelPretOrigine = Tab.cdsProfilePreturi};
    }

    void FindLoss(const QString& code, double percent) {
        Links.cdsPierderiP.Append();
        Links.cdsPierderiP.FieldByName("CodSimplu").SetValue(code);
        Links.cdsPierderiP.FieldByName("Pierdere").SetValue(percent);
        Links.cdsPierderiP.Post();
    }
};

TEST_F(ConsumptionRows, MergeAtTheFirstPriceUnlessTheyDiffer) {
    TArticolConsum article = Article("G", 3);
    EXPECT_EQ(Links.AdaugaArticol(article).tma, TTipModificareArticol::Adaugare);
    article.PretCuTaxe = 50;
    article.Valuta = "RON";
    EXPECT_EQ(Links.AdaugaArticol(article).CantitateInit_Anterioara, 3);
    article.DubleazaArticol = true;
    Links.AdaugaArticol(article);
    Links.swLivrarePeFer = true;
    Links.AdaugaArticol(Article("G", 1));
    EXPECT_EQ(Column({"Cod_Mag", "Cantitate", "NrBuc", "PretCuTaxe", "Cod_Mag_Initial"}),
              QStringList({"G 6 2 2 ", "G_1 3 1 50 G", "G_2 1 1 2 G"}));
    EXPECT_THAT(Column({"Valuta", "PretCuTaxe"}, &Sums),
                testing::UnorderedElementsAre("EUR 14", "RON 150"));
    EXPECT_DOUBLE_EQ(Links.PretTotal_Elm, 6 + 30 + 30 + 2);
}

TEST_F(ConsumptionRows, OfExportedPiecesStayApartInTheElements) {
    Links.sSubPozitie2 = "1.1";
    for (const char* code : {"G", "OZ.30x28", "G", "OZ.30x28"}) {
        TArticolConsum article = Article(code, 1);
        article.MinuteNormare = 4;
        Links.AdaugaArticol(article);
    }
    EXPECT_EQ(Column({"ID", "Cod_Mag", "Cantitate", "MinuteNormareTotal"}, &Elements),
              QStringList({"1 G 2 8", "2 OZ.30x28 1 4", "3 OZ.30x28 1 4"}));
}

TEST_F(ConsumptionRows, TakeTheOptimisersLossInPlaceOfTheCatalogues) {
    Links.CategorieConsumExtern = "Gaskets";
    FindLoss("G", 25);
    FindLoss("A", 25);
    const auto add = [&](const QString& code) {
        Forget();
        TArticolConsum article = Article(code, 11);
        article.Pierdere = 10;
        Links.AdaugaArticol(article);
        return Column({"OrdineCat", "Categorie", "Cantitate", "ProcentPierdere"}).join("; ");
    };
    EXPECT_EQ(add("G"), "3 Gaskets 12.5 25");
    EXPECT_EQ(add("A"), "3 Gaskets 11 10");
    Engine.ChangeRows("B70ProfilePreturi.cds", "Cod_Mag = 'G'", {{"ProcentPierdInCatSeparat", 3}});
    Engine.SetariOV().OptiPtConsumInCategorieSeparata = true;
    EXPECT_EQ(add("G"), "3 Gaskets 11 25; 2000003 Gaskets_Opti 1.5 25; 3000003 Gaskets_Loss 0.3 0");
    EXPECT_EQ(Elements.RecordCount(), 3);

    Links.CategorieConsumExtern = "Odd";
    Links.swExcludeMaterialeDinPret = true;
    EXPECT_EQ(add("G"), "2145483647 Odd_Loss 0.3 0; 2146483647 Odd_Opti 1.5 25; "
                        "2147483646 Odd_NotInPrice 11 25");
    EXPECT_THAT(Engine.Log(), testing::Contains("G : nu există categorie consum \"Odd\""));
}

TEST_F(ConsumptionRows, AreNotWrittenForWhatIsLeftOut) {
    Change("B", {{"ExConsum", "X"}});
    EXPECT_EQ(Links.AdaugaArticol(Article("B", 1)).tma, TTipModificareArticol::Nu);
    EXPECT_EQ(Links.AdaugaArticol(Article("G", -1e100)).tma, TTipModificareArticol::Nu);
    EXPECT_THROW(Links.AdaugaArticol(Article("G", std::nan(""))), Exception);
    Links.SetIgnoraAdaugaArticol(true);
    EXPECT_EQ(Links.AdaugaArticol(Article("G", 1)).tma, TTipModificareArticol::Adaugare);
    EXPECT_EQ(Rows.RecordCount() + Elements.RecordCount() + Sums.RecordCount(), 0);
    EXPECT_EQ(Links.PretTotal_Elm, 0);
}

} // namespace
