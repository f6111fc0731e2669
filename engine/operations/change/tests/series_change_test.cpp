/*
 * Tests moving windows, panels and whole orders from one profile series to another, and making
 * items from the models of a library. A change goes by tables that map old codes to new ones or,
 * once AllowRecreation has been called, by making the item anew in the target series. Many tests
 * compare DesignOf texts, taken before and after or from an order made directly in the target
 * series, so a refusal has to show as an unchanged text. Messages, Warnings and Order are shared
 * by the steps of a test. After a window has been changed, go on with the returned pointer or At,
 * not with the old reference.
 */
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/couplings.h"
#include "engine/design/parts/places.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/design/sizes/window_sizes.h"
#include "engine/design/structure/structure.h"
#include "engine/model/accessories.h"
#include "engine/model/order_tables.h"
#include "engine/model/panel.h"
#include "engine/operations/change/series/after_model.h"
#include "engine/operations/change/tests/changing.h"
#include "engine/operations/create/panel_creation.h"
#include "engine/testing/neutral_rules.h"

namespace {

// Target of Change when a test names none. The tables that lead here from the sample PVC series
// are the B70_V65Standard_ ones, whose rows several tests alter to provoke a lack.
const TSerieSiSubSerie aluminium{SampleAluminiumSeries, "Standard"};
const TSerieSiSubSerie thermo{SamplePvcSeries,
                              "Thermo"}; // no change table leads there from "Standard"

// Tests that need recreation switch it on themselves, so the others show what the change tables
// alone can do.
class SeriesChange : public TChangeTest {
protected:
    // Returns null when the change is refused. Messages is emptied first, so its text belongs to
    // this call alone, but Warnings keeps what earlier calls of the same test put there.
    TFereastraUsa* Change(TFereastraUsa& window, const TSerieSiSubSerie& target = aluminium) {
        Messages.Clear();
        return SchimbaSerieFerUsa(window, target, Messages, Warnings);
    }
    // Tests that alter table rows after switching this on call it again before the next change.
    void AllowRecreation() {
        Engine.SetariOV().SetariDiverse_cbxPermiteSchimbareSerieDupaModel = true;
    }

    /// Two windows beside each other, with a load-bearing coupling, a corner post at the end, and
    /// an extension below.
    TPanou& AddMixedPanel(TComandaCFU& order) {
        // The order of the calls fixes the layout, because Couple puts its profile at the panel's
        // last position. B70.505 therefore stands between the windows and B70.510 after the second
        // one.
        TPanou& panel = AddPanel(order);
        AddWindow(panel, {800, 1200});
        Couple(panel, "B70.505");
        AddWindow(panel, {900, 1200});
        Couple(panel, "B70.510");
        AddExtension(panel, ppJos, "B70.602");
        return panel;
    }
    // The last window is selected first, as the new profile is placed relative to the selection. A
    // failed ASSERT leaves only this helper, and the calling test runs on.
    void Couple(TPanou& panel, const QString& code) {
        SetPozFereastraUsaSel(panel, panel.UltimaPozitie());
        TCreareProfilLeg creation(Engine);
        creation.Initializeaza(panel, ppVERTICAL);
        // Moves the dataset to the wanted code before CreazaProfil, so that the profile made is
        // this one and not whichever row Initializeaza left current.
        creation.cdsProfilLeg().Locate("Cod_Mag", code);
        ASSERT_TRUE(creation.CreazaProfil());
    }
    // Joins the couplings' codes and then those of the extensions, in the order the panel holds
    // them, for example "B70.505 B70.510 B70.602". Profiles inside the windows are left out.
    static QString OwnProfilesOf(const TPanou& panel) {
        QStringList codes;
        for (const TProfilLegatura* bar : panel.ProfileLegatura())
            codes << bar->FProfil.Cod;
        for (const TProfilSupLatura* bar : panel.PrSup().ProfileSupLaturi())
            codes << bar->FProfil.Cod;
        return codes.join(' ');
    }

    /// As it stands in an order of that series.
    std::string GalleryIn(const TSerieSiSubSerie& series) {
        // The gallery order is a temporary that is gone on return; only its text is handed back as
        // the expected value.
        return DesignOf(*GalleryOrder(Engine, {series.Serie, series.SubSerie}));
    }
};

TEST_F(SeriesChange, AnOrderGoesThereAndBack) {
    Order = GalleryOrder(Engine);
    const std::string before = DesignOf(*Order);
    EXPECT_TRUE(SchimbaSerieComanda(*Order, aluminium, Messages, Warnings));
    // One comparison covers both lists: the joined text is empty only if neither holds anything.
    EXPECT_EQ(TextOf(Messages) + TextOf(Warnings), "");
    EXPECT_EQ(Order->FSerieProfile, SampleAluminiumSeries);
    // B70 begins the codes of the old series, so a single profile that was left unchanged would
    // show up in the text.
    EXPECT_FALSE(QString::fromStdString(DesignOf(*Order)).contains("B70"));
    for (const char* name : {"divided", "double-sash", "extensions", "trapezoid"}) {
        const auto made = NewOrder(Engine, {.Series = SampleAluminiumSeries});
        // At counts from 1 and the gallery order follows GalleryNames, so the name at index 0 is
        // item 1. Its changed design has to equal the same window made directly in the target
        // series.
        EXPECT_EQ(DesignOf(At(int(GalleryNames().indexOf(name)) + 1)),
                  DesignOf(AddGalleryWindow(*made, name)));
    }

    // The way back has to restore the first text exactly, so the two changes together lose nothing
    // that the text shows.
    EXPECT_TRUE(SchimbaSerieComanda(*Order, {SamplePvcSeries, "Standard"}, Messages, Warnings));
    EXPECT_EQ(DesignOf(*Order), before);
    EXPECT_EQ(Engine.Log(), QStringList());
}

// Values the new series doesn't have are replaced by ones it does have instead of refusing the
// window: colour, glass, options and mounting each have their own fallback.
TEST_F(SeriesChange, AWindowTakesWhatTheNewSeriesKnows) {
    Order = NewOrder(Engine, {.Colour = {"Golden oak", "", "", ""}, .Glass = "4-16-4 Float"});
    TFereastraUsa& old = Add("tilt-and-turn");
    // Only WRAP is left after the change; SPARE is dropped without a message being checked for.
    old.FOptiuniSel = {"SPARE", "WRAP"};
    old.FTipMontaj = "Unheard of";
    const TFereastraUsa* window = Change(old);
    // Ends the test if Change gave null, since the lines below read through the pointer. It also
    // shows that the new window took the old one's position in the order.
    ASSERT_EQ(window, &At(1));
    EXPECT_EQ(window->FCuloare.Baza, "Anthracite"); // the first of its category
    EXPECT_EQ(OchiuriCuGeam(*window)[0]->DenTermopan(), "4-16-4 LowE");
    EXPECT_EQ(window->FOptiuniSel.Lines(), QStringList{"WRAP"});
    EXPECT_EQ(window->FTipMontaj, "Fara montaj");
    // The markups are those that a fresh order in the target series starts with, not the ones the
    // window had.
    EXPECT_EQ(window->FAdausuri, NewOrder(Engine, {.Series = SampleAluminiumSeries})->FAdausuri);
}

TEST_F(SeriesChange, AScriptMayNameTheSteelsOfTheNewProfile) {
    // Claims that any script function exists and answers a white profile with both steels, one to
    // a line. Other colours get an empty text.
    struct TScripts : TNeutralRules {
        bool ExistaFunctieScript(const QString&) override { return true; }
        QVariant FunctieArmaturaSel(const QString&, const QStringList& steels, const QString&,
                                    const TCuloareSimplu& colour) override {
            return colour.Baza == u"White" ? steels.join("\r\n") : QString();
        }
    } scripts;
    Engine.Rules.Set(&scripts);
    // The steel cell holds a script call with two steels as arguments instead of a plain code. The
    // first one returned, OZ.30x28S, is the one the frame is expected to get.
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag='B70.101'",
                      {{"Armaturi", "SteelsFor(OZ.30x28S, OZ.30x28)"}, {"Armatura45gr", "X"}});
    Order = NewOrder(Engine, {.Series = SampleAluminiumSeries});
    const TFereastraUsa* window = Change(Add("fixed"), {SamplePvcSeries, "Standard"});
    ASSERT_TRUE(window) << TextOf(Messages).toStdString();
    EXPECT_EQ(window->ProfilToc().CodOtel, "OZ.30x28S");
    EXPECT_TRUE(window->ProfilToc().Armatura45gr);
}

// The order, its first window and its second window start with an unknown, an empty and an unknown
// mounting. Only the order's own value may be replaced by the new series' default.
TEST_F(SeriesChange, AnOrdersNewDefaultsOverwriteNothingOfItsWindows) {
    Order->SetTipMontaj("Unheard of");
    Add("fixed").FTipMontaj.clear();
    Add("divided").FTipMontaj = "Unheard of";
    Order->SetswReConsum(false);
    // Gives the mullion profile a target that doesn't exist, so the divided window has to stay in
    // the old series while the fixed one changes. The order's change still counts as done.
    Engine.ChangeRows("B70_V65Standard_Profile.cds", "Cod_Mag='B70.301'", {{"NCod_Mag", "None"}});
    EXPECT_TRUE(SchimbaSerieComanda(*Order, aluminium, Messages, Warnings));
    EXPECT_EQ(Order->FTipMontaj, "Fara montaj");
    // Empty stays empty: the window doesn't pick up the order's new "Fara montaj".
    EXPECT_EQ(At(1).FTipMontaj, "");
    ASSERT_EQ(At(2).FSerieProfile, SamplePvcSeries);
    EXPECT_EQ(At(2).FTipMontaj, "Unheard of");
    EXPECT_TRUE(At(2).swReConsum()); // it follows the order's markups, which are others now
}

TEST_F(SeriesChange, EachWindowHasTheBeadsAndGasketsOfItsOwnSubSeries) {
    // The only profile row sends B70.301 to None, which stops the window with mullions. The plain
    // window in the panel has no such profile and goes through.
    Engine.AddRows("B70_B70Thermo_Profile.cds", R"(
| Cod_Mag | CategorieCuloare | NCod_Mag | NCategorieCuloare |
| B70.301 | Alb              | None     | ALL               |)");
    Engine.AddRows("B70_B70Thermo_Termopan.cds", R"(
| Denumire | NDenumire |
| Any      | Any       |)");
    Engine.AddRows("B70_B70Thermo_Feronerie.cds", R"(
| Deschidere | FU  | Marca | SetF |
| Any        | Any | Any   | Any  |)");
    // Gives the Thermo sub-series beads and gaskets that differ from those of Standard, so the
    // texts below show which sub-series each value was read from.
    Engine.ChangeRows("SetariSeriiProfile.cds", "SubSerie='Thermo'",
                      {{"TipSGToc", "Wide"}, {"TipGarnituriFereastra", "Grey"}});
    Add("divided"); // which is refused
    AddWindow(AddPanel(*Order), {800, 1200});
    EXPECT_TRUE(SchimbaSerieComanda(*Order, thermo, Messages, Warnings));
    EXPECT_EQ(At(1).FSubSerieProfile + ' ' + RootOf(At(1)).FTipSipciSiGarnituri,
              "Standard Standard");
    // A window in a panel is numbered panel position times 1000 plus its own place. The panel is
    // item 2, so its first window is 2001.
    EXPECT_EQ(At(2001).FSubSerieProfile + ' ' + RootOf(At(2001)).FTipSipciSiGarnituri,
              "Thermo Wide");
    // The order itself has moved to Thermo, although one of its windows was refused.
    EXPECT_EQ(TipGarnituriFer(*Order), "Grey");
}

TEST_F(SeriesChange, AnyLackLeavesTheWindowAsItWas) {
    TFereastraUsa& window = Add("mullion-and-sash");
    const std::string before = DesignOf(*Order);
    // Runs one change that has to fail, checks that the order's text is untouched and returns the
    // messages of that call for comparison.
    const auto refusal = [&](const TSerieSiSubSerie& target = aluminium) {
        EXPECT_FALSE(Change(window, target));
        EXPECT_EQ(DesignOf(*Order), before);
        return TextOf(Messages);
    };
    // The window is already in this series, so nothing is changed and nothing is reported.
    EXPECT_EQ(refusal({SamplePvcSeries, "Standard"}), "");
    EXPECT_EQ(refusal({"Gone", "Standard"}), "Nu Există seria de profile Gone");
    EXPECT_EQ(refusal(thermo),
              "Nu este definită schimbarea profilelor din Brădet 70 în Brădet 70  Thermo");

    // Leaves a sash's hardware without a matching row. This lack is told in Warnings and not in
    // Messages, and the change still gives no window.
    Engine.ChangeRows("B70_V65Standard_Feronerie.cds", "Deschidere='OBX'", {{"Marca", "Other"}});
    EXPECT_EQ(refusal(), "");
    EXPECT_EQ(TextOf(Warnings),
              "Pentru OBS, Fereastra, Zavora, Standard nu este definită schimbarea. "
              "Se pune feroneria implicită.");
    // The apostrophe has to get through the lookup of the new code as plain text. The code isn't
    // in the database, which is the second lack expected below.
    Engine.ChangeRows("B70_V65Standard_Profile.cds", "Cod_Mag='B70.301'",
                      {{"NCod_Mag", "V65.3'9"}});
    // Renaming the key takes away the frame's row. Both lacks have to come out of one attempt, so
    // the search may not stop at the first.
    Engine.ChangeRows("B70_V65Standard_Profile.cds", "Cod_Mag='B70.101'", {{"Cod_Mag", "B70.199"}});
    EXPECT_EQ(refusal(), "B70.101 Alb  nu este definit în tabelul de schimbări ! | "
                         "V65.3'9 Alb  nu există în baza de date !");
}

TEST_F(SeriesChange, AVariantOrTheLastChangeThatCanBeMadeDecides) {
    // The frame's row matches by its variant White although its category is Other. Of the two rows
    // for B70.301 the lower one leads to V65.399, which can't be used, so the one above it decides
    // and the mullion gets the category Color.
    Engine.AddRows("B70_V65Standard_Profile.cds", R"(
| Cod_Mag | CategorieCuloare | Varianta | NCod_Mag | NCategorieCuloare | NVarianta |
| B70.101 | Other            | White    | V65.105  | Other             | White     |
| B70.301 | Alb              |          | V65.301  | Color             |           |
| B70.301 | Alb              |          | V65.399  | ALL               |           |)");
    const TFereastraUsa* window = Change(Add("divided"));
    ASSERT_TRUE(window) << TextOf(Messages).toStdString();
    EXPECT_EQ(window->ProfilToc().Cod, "V65.105");
    EXPECT_EQ(window->Bandouri()[0].Profil().CulBaza.CategorieCuloare, "Color");
}

// Item 1 has a mullion, item 2 is already in the aluminium series and item 3 is plain, so one
// change of the order meets a refusal, a skip and a success.
TEST_F(SeriesChange, AnOrderTellsWhatBecameOfEachItem) {
    Add("divided");
    Change(Add("fixed"));
    Add("fixed");
    // No item can go to Thermo, so the call returns false and the order keeps its own sub-series
    // too.
    EXPECT_FALSE(SchimbaSerieComanda(*Order, thermo, Messages, Warnings));
    EXPECT_EQ(Order->FSubSerieProfile, "Standard");

    Messages.Clear();
    Engine.ChangeRows("B70_V65Standard_Profile.cds", "Cod_Mag='B70.301'", {{"NCod_Mag", "None"}});
    // One changed item is enough for true. The reasons of a refused window stand in brackets after
    // its name, followed by a line saying that it stays; an item already there is only a warning.
    EXPECT_TRUE(SchimbaSerieComanda(*Order, aluminium, Messages, Warnings));
    EXPECT_EQ(TextOf(Messages), "Fereastră01: [None Alb  nu există în baza de date !] | "
                                "La Fereastră01 nu poate fi schimbată seria");
    EXPECT_EQ(TextOf(Warnings), "Fereastră02 este deja pe această serie");
    EXPECT_EQ(At(1).FSerieProfile, SamplePvcSeries);
    EXPECT_EQ(At(3).FSerieProfile, SampleAluminiumSeries);
}

TEST_F(SeriesChange, WithoutChangeTablesWindowsAreMadeAnew) {
    AllowRecreation();
    Order = GalleryOrder(Engine);
    EXPECT_TRUE(SchimbaSerieComanda(*Order, thermo, Messages, Warnings));
    EXPECT_EQ(TextOf(Messages) + TextOf(Warnings), "");
    EXPECT_EQ(DesignOf(*Order), GalleryIn(thermo));
    // The number of pieces belongs to the item and not to the design, so it has to be carried over
    // to the window made anew.
    EXPECT_EQ(At(4).FNrBucati, 2);
    EXPECT_EQ(Engine.Log(), QStringList());
}

TEST_F(SeriesChange, AWindowThatIsMadeAnewKeepsItsCodeAndAccessories) {
    AllowRecreation();
    Order->SetswSeFolosesteCodifElemente(true);
    TFereastraUsa& alone = AddWindow(*Order, {.Width = 1500, .Height = 1400, .Code = "W1"});
    TPanou& panel = AddPanel(*Order, "P1");
    AddWindow(panel, {1500, 1400});
    // Both pointers are taken before the first change, and each is used only until its own window
    // is replaced.
    for (TFereastraUsa* window : {&alone, panel.FereastraUsa(0)}) {
        AddMullions(RootOf(*window), {400}); // so that the numbers differ from those of a new one
        // Empties the window again, so the openings made next get higher numbers than those of a
        // recreated window. An accessory that merely kept its old number would then point to the
        // wrong opening.
        GolesteOchiulDupaNr(*window, RootOf(*window).FNrOchi);
        TAccesoriu blind;
        blind.NrOchi1 = AddMullions(RootOf(*window), {600})[1]->FNrOchi;
        blind.PozitieFerUsa = window->FPozitie;
        TProfileSupLatura& top = *window->PrSup().Sus();
        // Ties the accessory to a bar above the frame by the bar's unique number. Both ends of
        // this link have to survive the change.
        blind.IDUnicProfilAdausToc =
            top.Add(top.NewBar(TTipProfilSupLatura::Acc), true)->FProfil.IDUnicProfil;
        AccesoriiValide(*window).AddSimple(blind);

        TFereastraUsa* current = Change(*window, thermo);
        ASSERT_TRUE(current) << TextOf(Messages).toStdString();
        // Removes accessory bars whose accessory is gone. One bar left afterwards shows that the
        // new bar and the new accessory still refer to each other.
        StergePrSupCaAccDacaAccNuMaiExista(*current);
        EXPECT_EQ(current->PrSup().NrTotalProfile(), 1);
        ASSERT_EQ(AccesoriiValide(*current).Count(), 1);
        // The accessory was put on the right-hand part, and it has to be on the right-hand part of
        // the new window, whatever number that has now.
        EXPECT_EQ(AccesoriiValide(*current).OchiDeCareApartine(0),
                  RootOf(*current).OchiChildPozitie(ppDr));
    }
    EXPECT_EQ(Order->ToateFerestrele().size(), 2u);
    // The lone window keeps its own code, while the one in the panel carries the panel's code P1.
    EXPECT_EQ(At(1).FCodObj + At(2001).FCodObj, "W1P1");
}

TEST_F(SeriesChange, WhatCantBeMadeAnewLeavesNothingBehind) {
    TFereastraUsa& window = Add("double-sash");
    const std::string before = DesignOf(*Order);
    // Marks the sash profile so that it can't be chosen. The frame can still be made, so the
    // attempt fails late, at the sash, and the half-made window must not stay in the order.
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag='B70.351'", {{"ExVizualizare", "X"}});
    AllowRecreation();
    EXPECT_FALSE(Change(window, thermo));
    EXPECT_EQ(TextOf(Messages), "Cerceveaua nu a putut fi pusa");
    // Now no frame profile can be chosen either, so only the general message is given.
    Engine.ChangeRows("B70Profile.cds", "Tip_Profil='Toc'", {{"ExVizualizare", "X"}});
    AllowRecreation();
    EXPECT_FALSE(Change(window, thermo));
    EXPECT_EQ(TextOf(Messages), "La Fereastră01 nu poate fi schimbată seria");
    EXPECT_EQ(DesignOf(*Order), before);
}

TEST_F(SeriesChange, ALibraryGivesCopiesOrPatterns) {
    const auto library = NewOrder(Engine);
    const TObjComanda& window = AddGalleryItem(*library, "double-sash");
    const TObjComanda& panel = AddGalleryItem(*library, "panel");
    const TOrderDefaults defaults{.Colour = {"Anthracite", "", "", ""}, .Glass = "4-16-4 Float"};
    // Puts both library items into a fresh order that replaces the fixture's. The placement is
    // copied from the model by hand, so that the text can equal that of an order with the items
    // made directly.
    const auto take = [&](const TOrderDefaults& start) {
        Order = NewOrder(Engine, start);
        for (const TObjComanda* model : {&window, &panel})
            TCreareDupaModel(false)
                .CreareObjComanda(*Order, *model, {start.Series, start.SubSeries}, &Messages)
                ->SetAmplasare(model->FAmplasare);
        return DesignOf(*Order);
    };
    const auto made = [&](const TOrderDefaults& start) {
        const auto order = NewOrder(Engine, start);
        AddGalleryItem(*order, "double-sash");
        AddGalleryItem(*order, "panel");
        return DesignOf(*order);
    };
    // Without the library's flags the items are plain copies: the order's Anthracite and Float
    // glass don't touch them.
    EXPECT_EQ(take(defaults), DesignOf(*library));
    // With these two flags the order's colour and glass win, so the result equals items made
    // directly in that order.
    library->FFormePredefCuloareComanda = library->FFormePredefTermopanComanda = true;
    EXPECT_EQ(take(defaults), made(defaults));
    // As a pattern the model gives only its arrangement, and its profiles come from the order's
    // series, here a different one.
    library->FFormePredefCaMacheta = true;
    EXPECT_EQ(take({.Series = SampleAluminiumSeries}), made({.Series = SampleAluminiumSeries}));
    EXPECT_EQ(TextOf(Messages), "");
}

TEST_F(SeriesChange, WithoutChangeTablesAPanelsOwnProfilesBecomeTheirLike) {
    AllowRecreation();
    TPanou& panel = AddMixedPanel(*Order);
    // No change table leads to Slim, so the panel's coupling, post and extension have to be
    // matched with profiles of the same kind.
    const TSerieSiSubSerie withoutTables{SampleAluminiumSeries, "Slim"};
    EXPECT_TRUE(SchimbaSeriePanou(panel, withoutTables, Messages, Warnings));
    EXPECT_EQ(TextOf(Messages), "");
    EXPECT_EQ(OwnProfilesOf(panel), "V65.505 V65.510 V65.602");
    EXPECT_EQ(panel.FereastraUsa(1)->FSerieProfile, SampleAluminiumSeries);
    // The windows keep 800 and 900, the coupling takes 30 and the corner post 65, in all 1795.
    EXPECT_EQ(panel.TotalWidth(), 800 + 30 + 900 + 65);
    EXPECT_EQ(panel.TotalHeight(), 1260);

    TPanou& refused = AddMixedPanel(*Order);
    // Takes away the only kind that could replace the corner post. The panel then has to keep its
    // series and all three profiles, including the two that do have a counterpart.
    Engine.ChangeRows("V65Profile.cds", "Tip_Profil='Imbinare90'", {{"ExVizualizare", "X"}});
    AllowRecreation();
    EXPECT_FALSE(SchimbaSeriePanou(refused, withoutTables, Messages, Warnings));
    EXPECT_EQ(TextOf(Messages), "B70.510 Corner post 90° Vultur 65 nu există în baza de date !");
    EXPECT_EQ(refused.FSerieProfile, SamplePvcSeries);
    EXPECT_EQ(OwnProfilesOf(refused), "B70.505 B70.510 B70.602");
}

TEST_F(SeriesChange, APatternAndACopyKeepWhatWasArrangedByHand) {
    const auto library = NewOrder(Engine);
    TPanou& model = AddMixedPanel(*library);
    // Lowers the second window by 400 and pushes the post to the left edge, places that an
    // automatic layout wouldn't choose.
    SetTop(*model.FereastraUsa(1), 0, 400);
    SetLeft(*model.ProfileLegatura()[1], 0);
    for (const bool isPattern : {false, true}) {
        library->FFormePredefCaMacheta = isPattern;
        auto& made = dynamic_cast<TPanou&>(*TCreareDupaModel(false).CreareObjComanda(
            *Order, model, {SamplePvcSeries, "Standard"}, &Messages));
        EXPECT_EQ(OwnProfilesOf(made), OwnProfilesOf(model));
        // Adding a coupling has the panel laid out once more, which must not undo the places
        // carried over from the model.
        AddCoupling(made, ppVERTICAL);
        EXPECT_EQ(Top(*made.FereastraUsa(1), 0), 400);
        EXPECT_EQ(made.ProfileLegatura()[1]->FLeft, 0);
        EXPECT_EQ(made.TotalWidth(), 800 + 30 + 900);
        // The lowered window ends at 400 + 1200, and the extension below adds 60.
        EXPECT_EQ(made.TotalHeight(), 1660);
    }
}

TEST_F(SeriesChange, AWindowMadeAfterOneOfAnotherPanelStandsBesideTheOthers) {
    const auto library = NewOrder(Engine);
    library->FFormePredefCaMacheta = true;
    const auto& model = dynamic_cast<TPanou&>(AddGalleryItem(*library, "panel"));
    const auto& panel = dynamic_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    const double before = panel.TotalWidth();
    // The selection decides where the next item goes. With the panel selected, a window taken from
    // a model joins that panel instead of becoming an item of its own.
    Order->SetPozObjSelUnic(panel.FPozitie);
    const auto& made = dynamic_cast<TFereastraUsa&>(*TCreareDupaModel(false).CreareObjComanda(
        *Order, *model.FereastraUsa(1), {SamplePvcSeries, "Standard"}, &Messages));
    // The new window begins where the panel ended before, so it is placed by the panel it joins
    // and not by its place in the model.
    EXPECT_EQ(Left(made, 0), before);
    EXPECT_EQ(panel.TotalWidth(), before + made.TotalWidth());
    EXPECT_EQ(panel.FN()->Width(), panel.Width());
}

TEST_F(SeriesChange, ABaseColourWithoutACounterpartIsToldAndFollowedByAll) {
    Order = NewOrder(Engine, {.Series = SampleAluminiumSeries, .Colour = {"Silver", "", "", ""}});
    Add("fixed");
    AddGalleryItem(*Order, "panel");
    EXPECT_TRUE(SchimbaSerieComanda(*Order, {SamplePvcSeries, "Standard"}, Messages, Warnings));
    EXPECT_EQ(TextOf(Messages) + TextOf(Warnings), "");
    // A replaced base colour is told through the engine's own warnings. The two lists passed to
    // the call stay empty.
    EXPECT_EQ(TextOf(Engine.VarOV().MesajeWarn.Base()),
              "În seria Brădet 70 Nu există Culoarea: Silver → Golden oak");
    // A window added after the change has to get the replacement as well, which shows that the
    // order's default was moved along with its items.
    Add("fixed");
    EXPECT_EQ(Order->FCuloare.Baza, "Golden oak");
    for (const TObjComanda* item : Order->ToateFerestreleSiPanourile())
        EXPECT_EQ(item->FCuloare.Baza, "Golden oak");
}

TEST_F(SeriesChange, AFoilWithoutACounterpartRefusesIt) {
    Order = NewOrder(Engine, {.Colour = {"White", "", "Anthracite", ""}});
    TFereastraUsa& window = Add("fixed");
    TPanou& panel = AddMixedPanel(*Order);
    const std::string before = DesignOf(*Order);
    // The first target has change tables and the second has none. Recreation is switched on at the
    // end of the first round, so the lack of the foil is met on both ways.
    for (const TSerieSiSubSerie& target :
         {aluminium, TSerieSiSubSerie{SampleAluminiumSeries, "Slim"}}) {
        const QString lack = "În seria Vultur 65 nu există culoarea aplicată: Anthracite";
        EXPECT_FALSE(Change(window, target));
        EXPECT_EQ(TextOf(Messages), lack);
        // SchimbaSeriePanou is called directly and not through Change, so the window's message has
        // to be cleared here.
        Messages.Clear();
        EXPECT_FALSE(SchimbaSeriePanou(panel, target, Messages, Warnings));
        EXPECT_EQ(TextOf(Messages), lack);
        AllowRecreation();
    }
    EXPECT_EQ(&window, &At(1));
    EXPECT_EQ(DesignOf(*Order), before);
    EXPECT_EQ(panel.FSerieProfile, SamplePvcSeries);
}

TEST_F(SeriesChange, AWindowThatIsMadeAnewKeepsTheChosenHardwareColour) {
    AllowRecreation();
    TFereastraUsa& window = Add("tilt-and-turn");
    // The chosen colour is kept on the opening that holds the sash, not on the sash, so recreation
    // has to copy it from opening to opening.
    window.Cercevele()[0]->FParinteOchi->FCuloareFeronerieAleasa = "Brown";
    const TFereastraUsa* changed = Change(window, thermo);
    ASSERT_TRUE(changed) << TextOf(Messages).toStdString();
    EXPECT_EQ(changed->Cercevele()[0]->FParinteOchi->FCuloareFeronerieAleasa, "Brown");
}

} // namespace
