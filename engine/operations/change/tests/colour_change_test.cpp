/*
 * Changes the colour of gallery windows and checks the result against windows designed in that
 * colour, or against expected codes, measures and messages. SchimbaCuloareFerUsa hands back a new
 * window and leaves the order alone until CommitColour or SetFereastraUsaDupaPozitie puts it in
 * place, whereas SchimbaCuloareComanda works on the order itself. Many tests edit catalogue rows
 * first, which decides the variants, steels and joints a rebuild can find. Updates of dimensions,
 * replaced profiles and split sides are tested here too, as they rebuild windows in a similar way.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/items/order_items.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/selection.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/model/accessories.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/order_operations.h"
#include "engine/operations/change/profile_replacement.h"
#include "engine/operations/change/series/series_change.h"
#include "engine/operations/change/tests/changing.h"
#include "engine/operations/create/sash_creation.h"
#include "engine/operations/create/series_tables.h"
#include "engine/operations/rebuild/equalising.h"

namespace {

const TCuloareSimplu oak{"Golden oak", "", "", ""};
// The base stays white and a second colour is applied to one face, which tells rules about the
// base from rules about the applied colours.
const TCuloareSimplu foiledOutside{"White", "", "Anthracite", ""};

class ColourChange : public TChangeTest {
protected:
    // The caller owns the result, and the order still holds the old window. A refusal gives null,
    // so a test that dereferences the result relies on the change succeeding.
    std::unique_ptr<TFereastraUsa> InOak(const TFereastraUsa& window) {
        return SchimbaCuloareFerUsa(window, oak, opSchimbCul, &Messages);
    }
    void ChangeProfiles(const QString& filter, const QVariantMap& values) {
        Engine.ChangeRows("B70Profile.cds", filter, values);
    }
};

// The rounds run on one order, each starting from the result of the one before. The last colour is
// copied from the order before the loop begins, so the third round leads back to the starting
// colour.
TEST_F(ColourChange, GivesWhatADesignerWouldMakeInThatColour) {
    Order = GalleryOrder(Engine);
    for (const TCuloareSimplu& colour : {oak, foiledOutside, TCuloareSimplu(Order->FCuloare)}) {
        SchimbaCuloareComanda(*Order, colour, opSchimbCul, &Messages);
        EXPECT_EQ(TextOf(Messages), "");
        EXPECT_EQ(Order->FCuloare, colour);
        // The reference is a fresh gallery designed in that colour from the start, so leftovers of
        // the former colour would make the texts differ.
        EXPECT_EQ(DesignOf(*Order), DesignOf(*GalleryOrder(Engine, {.Colour = colour})));
    }
    EXPECT_EQ(Engine.Log(), QStringList());
}

TEST_F(ColourChange, TheOtherOperationsChangeNothingByThemselves) {
    Order = GalleryOrder(Engine, {.Colour = foiledOutside});
    const std::string before = DesignOf(*Order);
    // Oak is passed along although these operations don't take it over. The design text contains
    // the colours, so it would differ if one of them did.
    for (const auto operation : {opSchimbProfil, opActualizCote, opInvCuloareToc}) {
        SchimbaCuloareComanda(*Order, oak, operation, &Messages);
        EXPECT_EQ(TextOf(Messages), "");
        EXPECT_EQ(DesignOf(*Order), before);
    }
}

TEST_F(ColourChange, AColourThatTheSeriesLacksIsRefused) {
    TFereastraUsa& window = Add("fixed");
    // The window's own colour is refused without a message. In the last case both applied colours
    // are unknown, but just the first, Teal, is named.
    const std::pair<TCuloareSimplu, const char*> cases[] = {
        {window.FCuloare, ""},
        {{"Pink", "", "", ""}, "În seria Brădet 70 Nu există Culoarea: Pink"},
        {{"White", "Teal", "Pink", ""}, "În seria Brădet 70 nu există culoarea aplicată: Teal"}};
    for (const auto& [colour, message] : cases) {
        Messages.Clear();
        EXPECT_FALSE(SchimbaCuloareFerUsa(window, colour, opSchimbCul, &Messages));
        // The window and the order are refused in turn and write to the same node, yet the reason
        // is expected there once.
        SchimbaCuloareComanda(*Order, colour, opSchimbCul, &Messages);
        EXPECT_EQ(TextOf(Messages), message);
        // Compares addresses: the very same object must still be in the order, not an equal copy.
        EXPECT_EQ(&At(1), &window);
        EXPECT_EQ(Order->FCuloare, window.FCuloare);
    }
    window.FSerieProfile = "Gone";
    // Null for the messages must be accepted here. The reason is then found in the engine's log.
    EXPECT_FALSE(SchimbaCuloareFerUsa(window, oak, opSchimbCul, nullptr));
    EXPECT_EQ(Engine.Log(), QStringList{"Nu Există seria de profile Gone"});
}

TEST_F(ColourChange, AnOrderKeepsTheWindowsThatCantFollow) {
    const TFereastraUsa& divided = Add("divided");
    // The second window is put in already in oak, so the order's change meets a window that has
    // nothing to follow.
    SetFereastraUsaDupaPozitie(*Order, 2, InOak(Add("fixed")));
    // Equal glass widths are asked for in the third window, and they must still hold after its
    // profiles have changed.
    SetEgalizareToateOriz(Add("mullion-and-sash"), true);
    Add("fixed");
    // Hides the coloured mullion, so the first window finds no oak variant for it and is refused
    // as a whole. The third has the same need until its mullions lose their base colour below.
    ChangeProfiles("Cod_Mag='B70.301' AND Varianta='Coloured'", {{"ExVizualizareFer", "X"}});
    for (TProfil* mullion : RootOf(At(3)).ProfileBandouri())
        mullion->CulBaza.Clear(); // a profile without a colour stays

    SchimbaCuloareComanda(*Order, oak, opSchimbCul, &Messages);
    EXPECT_EQ(
        TextOf(Messages),
        "Fereastră1: [Profilul B70.301 Bandou nu are categorie culoare 'Color' și nici cod de "
        "schimbare similar! | La Fereastră1 nu poate fi schimbată culoarea] | "
        "Fereastră2: [Fereastră2 are deja această culoare ]");
    EXPECT_EQ(&At(1), &divided);
    // The third window did follow, and its panes were made equal again.
    EXPECT_NEAR(GlassWidth(*OchiuriCuGeam(At(3))[0]), GlassWidth(*OchiuriCuGeam(At(3))[1]), 0.1);
    EXPECT_EQ(At(4).FCuloare, oak);
}

// The catalogue edits add up from step to step: a named variant of a similar code comes before the
// profile's own code, which comes before a similar code without a variant. After these, the old
// profile may stay if its row allows it.
TEST_F(ColourChange, LooksForTheNearestTwinOfAProfile) {
    const TFereastraUsa& window = Add("fixed");
    const auto frame = [&] {
        const TProfil bar = InOak(window)->ProfilToc();
        return bar.Cod + ' ' + bar.Varianta + ' ' + bar.CulBaza.Culoare;
    };
    const QString own = "Cod_Mag='B70.101' AND Varianta='White'";
    // The similar code names no variant, so the coloured variant of B70.101 itself wins over
    // B70.105.
    ChangeProfiles(own, {{"CoduriSimilare", "B70.105"}, {"IgnoraCulBazaDacaNuExista", "X"}});
    EXPECT_EQ(frame(), "B70.101 Coloured Golden oak");
    // An unknown code, an empty line and spaces around the comma do no harm. The third line names
    // its variant, so it goes ahead of the profile's own code.
    ChangeProfiles(own, {{"CoduriSimilare", "B70.999, X\r\n\r\nB70.105 , Coloured"}});
    EXPECT_EQ(frame(), "B70.105 Coloured Golden oak");

    // With its own coloured variant hidden, the profile falls back on the similar code, even
    // without a named variant.
    ChangeProfiles("Cod_Mag='B70.101' AND Varianta='Coloured'", {{"ExVizualizare", "X"}});
    ChangeProfiles(own, {{"CoduriSimilare", "B70.105"}});
    EXPECT_EQ(frame(), "B70.105 Coloured Golden oak");
    // Nothing is left to choose, and the X set in IgnoraCulBazaDacaNuExista at the start lets the
    // white bar stay instead of refusing the window.
    ChangeProfiles(own, {{"CoduriSimilare", ""}});
    EXPECT_EQ(frame(), "B70.101 White White");
    // The setting admits hidden profiles, so the coloured variant of B70.101 is found again.
    Engine.SetariOV().Write_SchimbCulCuProfileAscunse(SamplePvcSeries, true);
    EXPECT_EQ(frame(), "B70.101 Coloured Golden oak");
    EXPECT_EQ(TextOf(Messages), "");
}

// Choices made by hand survive a rebuild if they are still possible for the new profile; otherwise
// the catalogue's value takes their place.
TEST_F(ColourChange, KeepsWhatTheUserHasChosen) {
    TFereastraUsa& window = Add("tilt-and-turn");
    TRama& sash = *window.FRame[1];
    sash.Ochi()->PProfilSus()->CodOtel = "OZ.30x28S";
    sash.Ochi()->PProfilJos()->CodOtel = "OZ.80x20"; // which doesn't fit
    // The catalogue's lip is 20. A lip of 20.2 counts as set by hand and is kept, while 20.05 is
    // near enough to be taken for the catalogue's and becomes 20 again.
    sash.Ochi()->PProfilSt()->C_Buza += 0.2;
    sash.Ochi()->PProfilDr()->C_Buza += 0.05;
    const auto rebuilt = InOak(window);
    EXPECT_EQ(rebuilt->FRame[1]->ProfilSus().CodOtel, "OZ.30x28S");
    EXPECT_EQ(rebuilt->FRame[1]->ProfilJos().CodOtel, "OZ.30x28");
    EXPECT_EQ(rebuilt->FRame[1]->ProfilSt().C_Buza, 20.2);
    EXPECT_EQ(rebuilt->FRame[1]->ProfilDr().C_Buza, 20);

    // Hardware colour is a choice of its own and stays Brown. With the setting below it follows
    // the window instead, to White, the base of the new colour.
    window.FCuloareFeronerieImplicita = "Brown";
    EXPECT_EQ(SchimbaCuloareFerUsa(window, foiledOutside, opSchimbCul, nullptr)
                  ->FCuloareFeronerieImplicita,
              "Brown");
    Engine.SetariOV().SetariDiverse_cbxSchimbCulFeroLaSchimbCulFerUsaPermanent = true;
    EXPECT_EQ(SchimbaCuloareFerUsa(window, foiledOutside, opSchimbCul, nullptr)
                  ->FCuloareFeronerieImplicita,
              "White");
}

// The same steel is offered upright and turned, so its code alone doesn't tell how it lies. Both
// the code and swIx must survive a change of colour, an update and a change of series.
TEST_F(ColourChange, ASteelThatWasChosenStaysAsItLies) {
    // Another steel comes first in the list, and the chosen one is listed both without and with
    // ix. Taking the first row, or the first with the right code, would lose one of the two
    // choices.
    ChangeProfiles("Cod_Mag='B70.101'", {{"Armaturi", "OZ.30x28\r\nOZ.30x38\r\nOZ.30x38, ix"}});
    // The other series must know this steel as well, or the change of series could not keep it.
    Engine.AddRows("V65Profile.cds", "Cod_Mag: OZ.30x38\nTip_Profil: Otel");
    Engine.ChangeRows("V65Profile.cds", "Cod_Mag='V65.101'",
                      {{"Armaturi", "OZ.18x20\r\nOZ.30x38\r\nOZ.30x38,IX>DXF(,1,2)"}});
    for (const bool isTurned : {true, false}) {
        const int position = Add("fixed").FPozitie;
        for (TLatura* side : At(position).FormaNereg()->Laturi())
            side->SeteazaCodOtelLaProfil("OZ.30x38", {}, {}, isTurned);
        // Fetches the window at each call, because the commits in between replace it.
        const auto stays = [&] {
            const TProfil& frame = At(position).ProfilToc();
            return frame.CodOtel == "OZ.30x38" && frame.swIx == isTurned;
        };
        CommitColour(*Order, position, InOak(At(position)));
        EXPECT_TRUE(stays()) << isTurned;
        CommitColour(*Order, position, ActualizeazaCote(At(position), &Messages));
        EXPECT_TRUE(stays()) << isTurned;
        ASSERT_TRUE(SchimbaSerieFerUsa(At(position), {SampleAluminiumSeries, "Standard"}, Messages,
                                       Warnings));
        EXPECT_TRUE(stays()) << isTurned;
    }
}

// Corners take the joint that suits the new colour, apart from the one chosen by hand. BYHAND fits
// all colour categories, so it stays possible in both rounds.
TEST_F(ColourChange, AFrameIsJoinedAsOneThatWasMadeInItsColour) {
    Engine.AddRows("V65ImbinariColt.cds", R"(
CodProfil1: V65.101
CodProfil2: V65.101
TipProfil1: ALL
CatCul2: ALL
TipProfil2: ALL
UnghiIntreg: X
| IDUnicImbinare | CatCul1 | Cota1 | Implicit |
| SC             | Color   | 44    | X        |
| BYHAND         | ALL     | 30    |          |)");
    Order = NewOrder(Engine, {.Series = SampleAluminiumSeries, .Colour = {"White", "", "", ""}});
    TLatura& top = *Add("fixed").FormaNereg()->LaturaSus();
    // A corner is recorded on both of its bars, so the right end of the top and the left end of
    // its neighbour get the same joint.
    top.FProfil.IDUnicImbinareDr = top.LDr()->FProfil.IDUnicImbinareSt = "BYHAND";
    // Silver falls under Color and gets the default joint of 44. White doesn't match that row and
    // goes back to 52, while the top's right end keeps 30 both times.
    for (const auto& [colour, joint] : {std::pair("Silver", 44), {"White", 52}}) {
        SchimbaCuloareComanda(*Order, {colour, "", "", ""}, opSchimbCul, &Messages);
        for (const TLatura* side : At(1).FormaNereg()->Laturi())
            EXPECT_EQ(side->FProfil.CotaImbDr, side == At(1).FormaNereg()->LaturaSus() ? 30 : joint)
                << colour;
    }
}

TEST_F(ColourChange, AProfileWithoutSteelKeepsNothingOfTheOldOne) {
    // Just the coloured variant loses its steels, so the white bar being replaced still has one
    // whose code, name and drawing could be carried over.
    ChangeProfiles("Cod_Mag='B70.101' AND Varianta='Coloured'", {{"Armaturi", ""}});
    const TProfil frame = InOak(Add("fixed"))->ProfilToc();
    EXPECT_EQ(frame.CodOtel + frame.DenOtel + frame.FuncDXFOtel, "");
}

// Of the frame, only the coloured variant has one.
TEST_F(ColourChange, AFrameHasTheLipOfItsProfile) {
    ChangeProfiles("Cod_Mag='B70.101' AND Varianta='Coloured'", {{"C_Buza", 25}});
    // Puts the window in the order before listing its bars, so each call starts from the result of
    // the last one. The widths are sorted, as their order in the lists doesn't matter here.
    const auto additionsIn = [&](const QString& colour) {
        CommitColour(*Order, 1,
                     SchimbaCuloareFerUsa(At(1), {colour, "", "", ""}, opSchimbCul, nullptr));
        QStringList widths;
        for (const TProfilSupLatura* bar : At(1).PrSup().ProfileSupLaturi())
            widths += (bar->FEsteBuzaToc ? "lip " : "") + Millimetres(bar->FProfil.C_Total);
        widths.sort();
        return widths.join(", ");
    };
    AddExtension(Add("fixed"), ppJos, "B70.602");
    // Three lips for four sides: the bottom has the extension of 60 instead.
    EXPECT_EQ(additionsIn("Golden oak"), "60, lip 25, lip 25, lip 25");
    AddExtension(At(1), ppSus, "B70.601"); // around the lip, which keeps its place there
    // White has no lip, so the two at the sides go. The one under the top extension remains with a
    // width of 0, and it grows back to 25 in the next colour.
    EXPECT_EQ(additionsIn("White"), "30, 60, lip 0");
    EXPECT_EQ(additionsIn("Anthracite"), "30, 60, lip 25, lip 25, lip 25");
    for (const TLatura* side : At(1).FormaNereg()->Laturi()) // the two are told apart by it
        EXPECT_EQ(At(1).PrSup().ProfilSupLaturaDupaID(side->FProfil.IDUnicProfil), nullptr);
}

// An accessory follows the window named by its position. The panel is the second item, so its
// windows are 2001 and 2002, and both sills lie in the panel's one list.
TEST_F(ColourChange, WhatIsMountedOnAWindowFollowsIt) {
    const auto addSill = [](TAccesorii& list, int position) {
        TAccesoriu sill;
        sill.CodOrig = "GLI.250";
        sill.Culoare = "White";
        sill.SchimbAutoCuloare = true;
        sill.PozitieFerUsa = position;
        sill.NrOchi1 = 1;
        list.AddSimple(sill);
    };
    addSill(Add("fixed").Accesorii(), 1);
    TAccesorii& ofPanel = AddGalleryItem(*Order, "panel").Accesorii();
    addSill(ofPanel, 2001);
    addSill(ofPanel, 2002);

    for (const int position : {1, 2001})
        CommitColour(*Order, position, InOak(At(position)));
    EXPECT_EQ(At(1).Accesorii().PAccesoriu(0)->Culoare, "Golden oak");
    EXPECT_EQ(ofPanel.PAccesoriu(0)->Culoare, "Golden oak");
    // The second window wasn't changed, so its sill must stay white although it shares the list
    // with the other.
    EXPECT_EQ(ofPanel.PAccesoriu(1)->Culoare, "White");
    // A sill that can't follow refuses the whole window. Both windows give the same reason, which
    // is expected once in the messages.
    for (const int position : {1, 2001}) // the sill comes in no foil
        EXPECT_FALSE(SchimbaCuloareFerUsa(At(position), foiledOutside, opSchimbCul, &Messages));
    EXPECT_EQ(TextOf(Messages), "\"Inner sill 250\": Nu există culoarea \"White;;Anthracite;\"!");
}

TEST_F(ColourChange, AnAccessoryThatWidensAPanelIsNoProfileOfASeries) {
    TPanou& panel = static_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    AjusteazaFormaNereg(panel);
    panel.PrSup().CreazaProfileSupLatura();
    TProfileSupLatura& list = *panel.PrSup().Sus();
    // The code GRILLE stands in no series. If it were looked up like a profile, both changes would
    // be refused or would leave a message.
    list.Add(list.NewBar(TTipProfilSupLatura::Acc), true)->FProfil.Cod = "GRILLE";
    EXPECT_TRUE(SchimbaCuloarePanou(panel, oak, opSchimbCul, &Messages));
    EXPECT_TRUE(SchimbaSeriePanou(panel, {SampleAluminiumSeries, "Standard"}, Messages, Warnings));
    EXPECT_EQ(TextOf(Messages) + TextOf(Warnings), "");
}

// The outside is Anthracite but the handle is expected in white, so a sash added later must not
// take its colour from the foil.
TEST_F(ColourChange, ASashThatComesLaterHasItsHandleInTheColourOfItsFace) {
    Add("fixed");
    CommitColour(*Order, 1, SchimbaCuloareFerUsa(At(1), foiledOutside, opSchimbCul, nullptr));
    AddSash(RootOf(At(1)), mdOD);
    EXPECT_TRUE(HardwareOf(RootOf(At(1))).contains("ZH.W")) << DesignOf(At(1));
}

TEST_F(ColourChange, AnUpdateTakesTheCataloguesDimensions) {
    Add("fixed");
    ChangeProfiles("Cod_Mag='B70.101'",
                   {{"C_Geam", 55}, {"C_LuftJos", 4}, {"Denumire", "Renamed"}});
    ActualizeazaCoteComanda(*Order, &Messages);
    // The window is 1000 wide and the new glass measure of 55 counts on both sides, which leaves
    // 890.
    EXPECT_EQ(GlassWidth(RootOf(At(1))), 1000 - 2 * 55);
    EXPECT_EQ(At(1).ProfilToc().Denumire, "Renamed");
    // The bottom has its own air measure in the catalogue. The top keeps 12, so the two must not
    // be mixed up.
    EXPECT_EQ(At(1).Toc()->ProfilJos().C_Luft, 4);
    EXPECT_EQ(At(1).Toc()->ProfilSus().C_Luft, 12);
}

TEST_F(ColourChange, HardwareThatNeedsMoreAirGetsASmallerSash) {
    const double usual = Add("tilt-and-turn").FRame[1]->Width();
    // Changed after the first window was made. That window keeps its old sash until it is rebuilt
    // at the end of the test.
    Engine.ChangeRows("ArticoleFeronerie.cds", "1=1", {{"C_LuftMinCerut", 15}});
    TFereastraUsa& window = AddWindow(*Order, {1000, 1200});
    AddSash(RootOf(window), mdOBD);
    // Adding the sash just marks the window. The rebuild puts another object in the order, so the
    // code below goes on with the returned window.
    ASSERT_TRUE(window.FEsteNecesaraRecreareaFerestrei);
    const TFereastraUsa& current = RebuildIfHardwareAsks(window);
    EXPECT_EQ(&current, &At(2));
    // The hardware asks for 15 of air where the frame gives 12. That is 3 more on both sides, so
    // the sash is 6 narrower.
    EXPECT_EQ(current.FRame[1]->Width(), usual - 2 * 3);
    EXPECT_EQ(InOak(At(1))->FRame[1]->Width(), usual - 2 * 3);
}

/// Takes the white variant of a profile, if it is offered.
class TProfileChooser final : public IFormSelectieSchimbareProfil {
public:
    TProfileChooser(TOVEngineBase& engine, QString code, bool splitsSide = false)
        : FTables(engine), FCode(std::move(code)), FSplitsSide(splitsSide) {
        FTables.DeschideTabeleSerie(SamplePvcSeries);
    }
    void SeteazaTabele(const TCatalogueTables&) override {}
    // Applies the offered filter to its own tables, so Executa can find just what the real dialog
    // would show.
    void Initializeaza(const TProfilDeSchimbat&, const TProfileOferite& offered) override {
        FTables.cdsProfile->SetFilter(offered.Filtru);
        FTables.cdsProfile->SetFiltered(true);
    }
    // A profile that isn't offered gives false, as if the user had cancelled. On success the
    // cursor stays on the row that ProfilAles reads, so this must run first.
    bool Executa() override {
        return FTables.cdsProfile->Locate("Cod_Mag;Varianta", {FCode, "White"});
    }
    TProfil ProfilAles() override {
        return FTables.ProfileFrom(*FTables.cdsProfile, nullptr,
                                   {SamplePvcSeries, {"White", "", "", ""}});
    }
    bool ImparteLatura() override { return FSplitsSide; }

private:
    TSeriesTables FTables;
    const QString FCode;
    const bool FSplitsSide;
};

TEST_F(ColourChange, ASashIsFittedToAnotherProfileOfTheFrame) {
    AddGalleryItem(*Order, "panel");
    TFereastraUsa& door = At(1001);
    const double before = door.FRame[1]->Width();
    TLatura& side = *door.FormaNereg()->LaturaSt();
    const TProfilDeSchimbat bar{side.FProfil, side.LSt()->FProfil, side.LDr()->FProfil, door,
                                &side};
    TProfileChooser dialog(Engine, "B70.105");
    // The two profiles differ in total width. Without this permission B70.105 isn't offered and
    // the replacement fails.
    Engine.SetariOV().SetariDiverse_cbxPermiteSchimbTocCcv_C_TotalDiferita = false;
    EXPECT_FALSE(SchimbaProfil(bar, &dialog));
    Engine.SetariOV().SetariDiverse_cbxPermiteSchimbTocCcv_C_TotalDiferita = true;
    ASSERT_TRUE(SchimbaProfil(bar, &dialog));

    // Selects the opening in the sash, to see that the selection passes to the matching opening of
    // the rebuilt window.
    SelecteazaOchi(door, door.FRame[1]->Ochi()->FNrOchi);
    const TFereastraUsa* current = SchimbareProfilFerUsa(door, &Messages);
    ASSERT_EQ(current, &At(1001));
    // One side of the frame was replaced, and its new bar takes 10 from the sash.
    EXPECT_EQ(current->FRame[1]->Width(), before - 10);
    EXPECT_EQ(current->OchiSelectat(), current->FRame[1]->Ochi());
    EXPECT_EQ(TextOf(Messages), "");
}

TEST_F(ColourChange, ASideOfTheFrameCanBecomeTwoBars) {
    TFereastraUsa& window = Add("tilt-and-turn");
    for (TRama* frame : window.FRame) {
        TLatura& side = *frame->FormaNereg()->LaturaSus();
        // The dialog picks the bar's own code again, so the split is the one real change. It
        // answers yes for the frame and for the sash alike.
        TProfileChooser dialog(Engine, side.FProfil.Cod, true);
        ASSERT_TRUE(SchimbaProfil({side.FProfil, side.LSt()->FProfil, side.LDr()->FProfil, window,
                                   &side, nullptr, ppSus, frame},
                                  &dialog));
    }
    const TFereastraUsa* current = SchimbareProfilFerUsa(window, &Messages);
    ASSERT_TRUE(current) << TextOf(Messages).toStdString();
    // The top of the frame becomes two bars, which gives five sides. The sash keeps four in spite
    // of the same answer, with its welded corners intact.
    EXPECT_EQ(current->FormaNereg()->NrLaturi(), 5);
    const TFormaNereg& sash = *current->FRame[1]->FormaNereg();
    EXPECT_EQ(sash.NrLaturi(), 4);
    for (const TLatura* side : sash.Laturi())
        EXPECT_EQ(side->FProfil.CodImbinareSt + side->FProfil.CodImbinareDr, "W45W45");
}

// The stock bars are 6.5 m long, and welding takes some millimetres more.
TEST_F(ColourChange, SidesLongerThanAStockBarAreSplit) {
    // 6400 fits in one bar. 6500 leaves nothing for welding, so top and bottom get two parts each,
    // which makes 6 sides; 13000 needs three parts each, which makes 8.
    for (const double width : {6400, 6500, 13000, 7000})
        AddWindow(*Order, {width, 1000});
    // Without this flag the window is passed over, so it keeps 4 sides although 7000 is longer
    // than a bar.
    At(4).FswReConsum = false;
    ImparteProfileTocDacaSuntMaiLungiDecatBara(*Order);
    for (const auto& [position, sides] : {std::pair(1, 4), {2, 6}, {3, 8}, {4, 4}})
        EXPECT_EQ(At(position).FormaNereg()->NrLaturi(), sides) << position;
    // The parts are of equal length, here 13000 / 3, about 4333.3.
    EXPECT_NEAR(At(3).FormaNereg()->LaturaSus()->Length(), 13000.0 / 3, 1e-6);
}

} // namespace
