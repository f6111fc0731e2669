#include "engine/catalogue/catalogue_tables.h"
#include "engine/catalogue/columns/columns.h"
#include "engine/catalogue/division_filter.h"
#include "engine/catalogue/filtered_dataset.h"
#include "foundation/data/tests/data_for_tests.h"
#include "platform/base/errors.h"
#include "platform/testing/print.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

class CatalogueTables : public testing::Test {
protected:
    CatalogueTables() {
        Store("SeriiProfile.cds", "Denumire Cod", {{"Wide", "W"}, {"Narrow", "N"}});
        Store("WProfile.cds", "Cod_Mag", {{"W2"}, {"W1"}});
        Store("NProfile.cds", "Cod_Mag", {{"N1"}});
        Store("WCulori.cds", "Culoare", {{"White"}});
        Store("NCulori.cds", "Culoare", {{"Grey"}});
        Store("Manopera.cds", "Cod_Mag", {{"M01"}});
        Store("Valuta.cds", "Denumire Valoare Ordine", {{"EUR", "1", "1"}, {"USD", "2", "2"}});
    }

    void Store(const QString& file, const QString& names, const QList<QVariantList>& rows) {
        TFieldDefs columns;
        for (const QString& name : names.split(' '))
            columns.Add(name, TFieldKind::WideString, 20);
        Cache.SaveTable(*TableForTests(columns, rows), file);
    }

    static void Set(TDataSet& table, const QString& field, const QVariant& value) {
        table.Edit();
        table.FieldByName(field).SetValue(value);
    }

    QTemporaryDir Folder;
    TFolderCache Cache{Folder.path()};
};

TEST_F(CatalogueTables, HoldsOnlyWhatWasAskedForAndTheCurrencies) {
    TBazaDateCDS tab({tabManopera, tabAccesorii, tabScriptFeronerie, tabProfile}, Cache);
    EXPECT_EQ(RowsAsText(*tab.cdsManopera), QStringList{"M01"});
    EXPECT_FALSE(tab.cdsAccesorii->Active()); // no such file
    EXPECT_FALSE(tab.cdsProfile->Active());   // no series yet
    EXPECT_EQ(tab.cdsCulori, nullptr);
    EXPECT_EQ(tab.Table(tabScriptFeronerie), nullptr);
    EXPECT_EQ(tab.cdsValutaEx->RecordCount(), 2);
    EXPECT_EQ(tab.DenumiriiSeriiProfile(), (QStringList{"Wide", "Narrow"}));

    TBazaDateCDS later({tabManopera}, Cache, false, false);
    EXPECT_FALSE(later.cdsManopera->Active() || later.cdsValutaEx->Active());
    later.RedeschideTabele();
    EXPECT_TRUE(later.cdsManopera->Active() && later.cdsValutaEx->Active());
}

TEST_F(CatalogueTables, ASeriesOpensTheKindsAskedForAndAnUnknownOneClosesAll) {
    TBazaDateCDS tab({tabProfile, tabCulori, tabRezistentaCcv}, Cache);
    ASSERT_TRUE(tab.SeteazaSerie("Wide"));
    EXPECT_FALSE(tab.cdsRezistentaCcv->Active());
    ASSERT_TRUE(tab.SeteazaSerie("Narrow", {tabProfile}));
    EXPECT_EQ(tab.CodSerieProfile(), "N");
    EXPECT_EQ(RowsAsText(*tab.cdsProfile), QStringList{"N1"});
    EXPECT_EQ(RowsAsText(*tab.cdsCulori), QStringList{"White"});

    EXPECT_FALSE(tab.SeteazaSerie("wide", {tabProfile}));
    EXPECT_EQ(tab.SerieProfile() + tab.CodSerieProfile(), "");
    EXPECT_FALSE(tab.cdsProfile->Active() || tab.cdsCulori->Active());
}

TEST_F(CatalogueTables, ReopeningFollowsTheFiles) {
    TBazaDateCDS tab({tabManopera, tabAccesorii}, Cache);
    EXPECT_THROW(tab.RedeschideTabele(false), EFileError);
    Store("Accesorii.cds", "Cod_Mag", {{"Sill"}});
    Cache.DeleteFile("Manopera.cds");
    tab.RedeschideToateTabele(false, {tabAccesorii});
    EXPECT_TRUE(tab.cdsAccesorii->Active() && tab.cdsManopera->Active());
    tab.RedeschideToateTabele(true);
    EXPECT_FALSE(tab.cdsManopera->Active());
}

TEST_F(CatalogueTables, EditsStayWithTheirHolderUntilTheyAreSaved) {
    TBazaDateCDS editor({tabProfile, tabCulori}, Cache, true);
    TBazaDateCDS reader({tabProfile}, Cache);
    for (TBazaDateCDS* tab : {&editor, &reader}) {
        tab->SeteazaSerie("Wide");
        tab->cdsProfile->SetIndexFieldNames("Cod_Mag");
    }
    const QDateTime coloursDate = Cache.GetFileDate("WCulori.cds");
    editor.cdsProfile->First();
    Set(*editor.cdsProfile, "Cod_Mag", "W3");
    EXPECT_EQ(editor.ChangeCountForAllTables(), 1);
    editor.ExecutePostForAllTables();
    reader.SeteazaSerie("Narrow");
    reader.SeteazaSerie("Wide");
    EXPECT_EQ(RowsAsText(*editor.cdsProfile), (QStringList{"W2", "W3"}));
    EXPECT_EQ(RowsAsText(*reader.cdsProfile), (QStringList{"W1", "W2"}));

    editor.SaveAllTablesWithChangeCount();
    EXPECT_EQ(editor.ChangeCountForAllTables(), 0);
    EXPECT_EQ(Cache.GetFileDate("WCulori.cds"), coloursDate);
    reader.RedeschideTabeleSerii();
    EXPECT_EQ(RowsAsText(*reader.cdsProfile), (QStringList{"W2", "W3"}));
}

TEST_F(CatalogueTables, TheReferenceCurrencyKeepsItsNameAndRate) {
    TBazaDateCDS tab({}, Cache);
    TDataSet& currencies = *tab.cdsValutaEx;
    Set(currencies, "Valoare", "5");
    EXPECT_EQ(currencies.FieldByName("Valoare").AsFloat(), 1);
    {
        const TControlsDisabler unwatched(currencies);
        Set(currencies, "Denumire", "RON");
        Set(currencies, "Ordine", "3");
        currencies.Next();
    }
    Set(currencies, "Valoare", "4");
    currencies.Post();
    tab.SaveTableValuta();
    EXPECT_EQ(RowsAsText(*TBazaDateCDS({}, Cache).cdsValutaEx),
              (QStringList{"EUR|1|3", "USD|4|2"}));
}

TEST(CatalogueColumns, EveryKindIsDescribedAndKnownByItsFileName) {
    for (int number = 0; number < TableKindCount; ++number) {
        const auto kind = TTabelBazaDate(number);
        EXPECT_EQ(CatalogueColumns(kind).Count() == 0, kind == tabScriptFeronerie) << number;
        if (const QString file = TableFileName(kind, "P70"); !file.isEmpty()) {
            EXPECT_EQ(KindOfTableFile(file), kind) << number;
        }
    }
    EXPECT_EQ(KindOfTableFile("P70_A65Standard_Profile.cds"), tabSchimbareProfile);
    EXPECT_EQ(CatalogueColumns("Notes.cds").Count(), 0);
}

TEST(DivisionFilter, NamesTheTypesThatCanStandThere) {
    const auto types = [](const TDivisionPlace& place) {
        return Impartire_FiltruTipProfil(place, "V").remove("TIP_PROFIL = ").remove('\'');
    };
    EXPECT_EQ(Impartire_FiltruTipProfil({true, true, true}, "(ExVizualizare='')"),
              "((TIP_PROFIL = 'Bandou' or TIP_PROFIL = 'TipBandou') AND (ExVizualizare=''))");
    EXPECT_EQ(types({.TipPrOchi = "BandouFaraBg"}),
              "((Bandou or BandouT or Stulp or TipStulp or TipBandou or SprosT) AND V)");
    EXPECT_EQ(types({true, false, true}), "((Bandou or BandouT or TipBandou or SprosT) AND V)");
    EXPECT_EQ(types({false, true, true, "CerceveaExtFaraBg"}), "((BandouFaraBg) AND V)");
    EXPECT_EQ(types({false, true, true, "cerceveafarabg"}),
              "((Bandou or BandouC or SprosT or SprosT_C) AND V)");
}

} // namespace
