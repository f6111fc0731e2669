/*
 * Checks the pickers of colours, glass units and systems against a small catalogue, written as
 * .cds files into a temporary folder for each test. The fixtures bind a picker to lists of their
 * own and to a cache over that folder; a test then changes the choice or the ticks and reads the
 * lists back. Lists are compared as text joined by "|", so the order of lines and the closing
 * "Fara" and "Toate" count too. The expected values follow from the rows in the constructor of
 * Selection, and a change there can affect several tests.
 */
#include "engine/selection/colour_selection.h"
#include "engine/selection/glass_selection.h"
#include "engine/selection/system_selection.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/tests/data_for_tests.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

// A row without a zone belongs to every zone. Of the rows below, this drops the sub-series
// "Export" and the 48 mm bead, which are only in B.
const char* const zoneA = "ZoneOf IS NULL OR ZoneOf='' OR ZoneOf LIKE '%A%'";

class Selection : public testing::Test {
protected:
    Selection() {
        Write("SeriiProfile", "Denumire Cod Ascuns", {{"Nord", "N"}, {"Veche", "V", "X"}});
        // Each sub-series has one trait to test: "Plus" refuses glass units, "Baza" limits the
        // colours, "Export" has a glass filter, "Proba" is hidden and takes no claddings, and
        // "Veche" belongs to a hidden series.
        Write("SetariSeriiProfile",
              "SerieProfile SubSerie ExVizualizare ZoneOf Filtru1 CuloriAcceptate "
              "CuloriAplIntAcceptate TermopaneNeacceptate FiltruTermopane ExcludePlacarea",
              {{"Nord", "Plus", "", "", "PVC", "", "Nuc", "Clar\r\nExtra"},
               {"Nord", "Baza", "", "A", "Ușor", "Alb\r\nCrem"},
               {"Nord", "Export", "", "B", "Alu", "", "", "", "Gaz='Argon'"},
               {"Nord", "Proba", "X", "", "Lemn", "", "", "", "", "X"},
               {"Veche", "Baza", "", "", "Oțel"}});
        Write("NCulori",
              "Culoare #TipCuloriApl CulAplPermise Categorie1Filtru Categorie2Filtru #RGBInterior",
              {{"Crem", 2, "", "Cald", "Deschis", 11},
               {"Alb", 1, "", "Deschis", "", 22},
               {"Maro", 1, "Lipsa", "Cald", "", 33}});
        Write("NCuloriApl", "Culoare #RGB", {{""}, {"Stejar", 5}, {"Nuc", 6}});
        // Only 24 and 32 can be used in zone A: 44 is hidden and 48 belongs to B.
        Write("NSipciSiGarnituri", "#Grosime ExVizualizare ZoneOf",
              {{24}, {32}, {44, "X"}, {48, "", "B"}});
        Write("Umpluturi", "Cod_Mag Denumire #Grosime", {{"S4", "Float", 4}, {"B16", "Bară", 16}});
        // "Clar" has thickness 0, so its layers must give it: 4 + 16 + 4 = 24. "Gros" and "Zonal"
        // have no usable bead, and "Ascuns" is hidden although 24 would fit.
        Write("TipuriUmplutura",
              "Denumire #Grosime Gaz Furnizor AditionalGlazing Ascuns ZoneOf CodUmplutura1 "
              "CodUmplutura2 CodUmplutura3 CodUmplutura4 CodUmplutura5",
              {{"Clar", 0, "", "Alfa", "", "", "", "S4", "B16", "S4"},
               {"L'argon", 32, "Argon", "Beta"},
               {"Extra", 24, "Argon", "Beta", "X"},
               {"Gros", 44, "Kripton", "Beta"},
               {"Zonal", 48, "", "Beta"},
               {"Ascuns", 24, "", "Beta", "", "X"}});
    }

    /// Columns with "#" before their names hold numbers.
    void Write(const QString& table, const QString& columns, const QList<QVariantList>& rows) {
        TFieldDefs defs;
        for (QString name : columns.split(' ')) {
            // Taken before remove('#') changes the name itself.
            const bool isNumber = name.startsWith('#');
            defs.Add(name.remove('#'), isNumber ? TFieldKind::Int32 : TFieldKind::WideString,
                     isNumber ? 0 : 60);
        }
        TableForTests(defs, rows)->SaveToFile(Folder.filePath(table + ".cds"));
    }

    static std::string Lines(const TStringList& list) {
        return list.Lines().join('|').toStdString();
    }

    // Declared before Cache, which is built from its path and must be destroyed before the folder
    // goes.
    QTemporaryDir Folder;
    TFolderCache Cache{Folder.path()};
};

class ColourSelection : public Selection {
protected:
    ColourSelection() {
        Picker.Initializeaza({&Base, &Inner, &Outer, &Rebate}, {.Baza = &Categories}, ttNu, false);
        Picker.SeteazaDateCache(&Cache);
    }
    // A base colour without foils; UpdateTables then makes the lists of foils that suit it.
    void Choose(const QString& colour) {
        Picker.SetCuloare({colour, {}, {}, {}});
        Picker.UpdateTables();
    }

    TStringList Base, Inner, Outer, Rebate, Categories;
    TSelectieCuloriBaza Picker;
};

class GlassSelection : public Selection {
protected:
    GlassSelection() {
        Picker.Initializeaza({.Term = &Names, .Gros = &Thicknesses, .Gaz = &Gases}, false);
        Picker.SeteazaDateCache(&Cache);
        Picker.LOCAL_FiltruZoneOfertare = zoneA;
        Picker.SetFiltrareGrupeFiltru(true);
        Show("Baza");
    }
    // The series is set directly on the picker, so InitBeforeShow has to notice the change by
    // itself, without a forced rebuild.
    void Show(const QString& subSeries) {
        Picker.SerieProfile = "Nord";
        Picker.SubSerieProfile = subSeries;
        Picker.InitBeforeShow(false);
    }

    TStringList Names, Thicknesses, Gases;
    TSelectieTermopanBaza Picker;
};

} // namespace

TEST_F(ColourSelection, RebuildsOnlyWhenSomethingChanged) {
    EXPECT_TRUE(Picker.SetSerieSiSubSerie("Nord", "Baza"));
    EXPECT_EQ(Lines(Base), "Alb|Crem");
    // Categories come in the order in which the sorted colours bring them: "Alb" gives Deschis,
    // then "Crem" adds Cald.
    EXPECT_EQ(Lines(Categories), "Deschis|Cald");
    EXPECT_FALSE(Picker.SetSerieSiSubSerie("Nord", "Baza"));
    // An unknown series is refused, and the lists of the previous one stay.
    EXPECT_FALSE(Picker.SetSerieSiSubSerie("Necunoscuta", "Plus"));
    EXPECT_EQ(Lines(Base), "Alb|Crem");
    EXPECT_TRUE(Picker.SetSerieSiSubSerie("Nord", "Plus"));
    // "Plus" names no accepted colours, which means all of them.
    EXPECT_EQ(Lines(Base), "Alb|Crem|Maro");
}

TEST_F(ColourSelection, FoilsFollowTheBaseColourAndTheSubSeries) {
    Picker.SetSerieSiSubSerie("Nord", "Plus");
    Choose("Alb");
    EXPECT_EQ(Lines(Inner), "Nuc");
    // The empty first line stands for no foil. "Alb" has type 1 and gets it; "Crem" has type 2 and
    // doesn't.
    EXPECT_EQ(Lines(Outer), "|Nuc|Stejar");
    Choose("Crem"); // must have a foil
    EXPECT_EQ(Lines(Outer), "Nuc|Stejar");
    // The first line of each list, not the chosen colour: "Alb" comes before "Crem".
    EXPECT_EQ(Picker.CuloarePrimaInLista(), (TCuloareSimplu{"Alb", "Nuc", "Nuc", "Nuc"}));
    Choose("Maro"); // allows only a foil that isn't there
    EXPECT_TRUE(Outer.IsEmpty());
}

TEST_F(ColourSelection, CladdingsAreThoseOfTheSeriesUnlessTheSubSeriesTakesNone) {
    Write("NCuloriPlc", "Culoare", {{"Bronz"}, {"Argint"}});
    Picker.Initializeaza({.Baza = &Base}, {}, ttNu, true);
    EXPECT_TRUE(Picker.SetSerieSiSubSerie("Nord", "Proba"));
    EXPECT_EQ(Lines(Base), "");
    // The list is filled between the two visits to "Proba", so that the second empty result can't
    // be left over from the first.
    Picker.SetSerieSiSubSerie("Nord", "Baza");
    EXPECT_EQ(Lines(Base), "Argint|Bronz");
    EXPECT_TRUE(Picker.SetSerieSiSubSerie("Nord", "Proba"));
    EXPECT_EQ(Lines(Base), "");
    Picker.SetSerieSiSubSerie("Nord", "Baza");
    // Its code is "V", and only the table with the prefix "N" was written.
    Picker.SetSerieSiSubSerie("Veche", "Baza"); // the series has no table of them
    EXPECT_EQ(Lines(Base), "");
}

TEST_F(ColourSelection, NarrowsByCategoriesAndText) {
    Picker.SetSerieSiSubSerie("Nord", "Plus");
    Picker.SetFiltruCulBaza({"Cald", "Deschis"}, {});
    // A colour must have all the chosen categories: "Alb" has only Deschis and "Maro" only Cald.
    EXPECT_EQ(Lines(Base), "Crem");
    // The text is found anywhere in the name and in either case: "aR" is in "Maro".
    Picker.SetFiltruCulBaza({}, "aR");
    EXPECT_EQ(Lines(Base), "Maro");
    TColor inner = -1, outer = -1;
    // The list has one line, so 1 is past its end and the -1 set above must survive.
    Picker.GetBaseColors(1, inner, outer);
    EXPECT_EQ(inner, -1);
    Picker.GetBaseColors(0, inner, outer);
    EXPECT_EQ(inner, 33);
}

TEST_F(GlassSelection, OffersWhatTheBeadsHoldAndTheSubSeriesAllows) {
    EXPECT_EQ(Lines(Names), "Clar|L'argon|Extra");
    // Thicknesses are padded to four characters. Being numbers, they get no "Fara" line.
    EXPECT_EQ(Lines(Thicknesses), "  24|  32|Toate");
    Show("Plus"); // refuses two, one of them an additional glazing
    // "Plus" refuses "Clar" and "Extra", but "Extra" is an additional glazing and stays.
    EXPECT_EQ(Lines(Names), "L'argon|Extra");
    EXPECT_FALSE(Picker.SubSeriaAcceptaTermopan("Clar"));
    Show("Export");
    // Here the sub-series' own filter, Gaz='Argon', removes "Clar".
    EXPECT_EQ(Lines(Names), "L'argon|Extra");
}

TEST_F(GlassSelection, TickedValuesAndTextNarrowIt) {
    const auto names = [&](const TStringList& gases, const TStringList& thicknesses) {
        Picker.GazSel() = gases;
        Picker.GrosSel() = thicknesses;
        // The list passed here keeps its lines while the others are narrowed, as the checks of
        // Thicknesses and Gases show.
        Picker.RefaceFiltrul(&Gases);
        return Lines(Names);
    };
    // With "Fara" ticked, only the unit without a gas is left, even though Argon is ticked as
    // well.
    EXPECT_EQ(names({" Argon", "Fara"}, {}), "Clar");
    EXPECT_EQ(Lines(Thicknesses), "  24|Toate");
    EXPECT_EQ(Lines(Gases), " Argon|Fara|Toate");
    EXPECT_EQ(names({" Argon"}, {"  24"}), "Extra");
    // "Toate" cancels the other ticks of its list.
    EXPECT_EQ(names({" Argon", "Toate"}, {}), "Clar|L'argon|Extra");
    // The apostrophe must not end the quoted text of the filter early.
    Picker.SubStrTermopan = "l'A";
    EXPECT_EQ(names({}, {}), "L'argon");
    // Acceptance doesn't depend on the text typed: "Clar" is accepted while the list leaves it
    // out. "Gros" fails because its 44 mm bead is hidden.
    EXPECT_TRUE(Picker.SubSeriaAcceptaTermopan("Clar"));
    EXPECT_FALSE(Picker.SubSeriaAcceptaTermopan("Gros"));
    EXPECT_TRUE(Picker.ExistaSelectiiFiltru());
    Show("Plus");
    // Going to another sub-series drops the text that was typed.
    EXPECT_FALSE(Picker.ExistaSelectiiFiltru());
}

TEST_F(GlassSelection, AnotherFixedSupplierKeepsThicknessesFromLayers) {
    Picker.SeteazaDateCache(&Cache);
    Picker.FurnizorFix = "Beta";
    Show("Baza");
    EXPECT_EQ(Lines(Names), "L'argon|Extra");
    Picker.FurnizorFix = "Alfa";
    Show("Baza");
    // "Clar" can appear only if its thickness from layers, 24, still holds after the supplier
    // changes; its stored 0 fits no bead.
    EXPECT_EQ(Lines(Names), "Clar");
}

TEST_F(Selection, SystemsOfTheZoneWithTranslatedValues) {
    TStringList systems, values;
    TSelectieSistemBaza picker;
    picker.OnTraduceText = [](auto, const QString& text) { return '*' + text; };
    picker.OnTraduceInversText = [](auto, const QString& text) { return text.mid(1); };
    // Only the first of the five lists is bound; the others are null, which the picker must bear.
    picker.Initializeaza(&systems, {&values}, true);
    picker.LOCAL_FiltruZoneOfertare = zoneA;
    // There is no cache yet.
    EXPECT_FALSE(picker.UpdateTables());
    picker.SeteazaDateCache(&Cache);
    picker.InitBeforeShow(true);
    EXPECT_EQ(Lines(systems), "Nord, Baza|Nord, Plus");
    EXPECT_EQ(Lines(values), " *Ușor| *PVC|Fara|Toate");
    // Ticks are given as shown. The leading space and the "*" have to come off again to match the
    // stored "PVC".
    picker.FiltruSel(1) = {" *PVC"};
    picker.RefaceFiltrul();
    EXPECT_EQ(Lines(systems), "Nord, Plus");
}
