/*
 * Checks what the engine calls windows, panels, doors and orders, and which side of a frame it
 * gives for handles, hinges, mullions and extensions. Apart from the listing test, the tests build
 * their windows on the fixture's Order with the Add helpers, then ask the engine about the result.
 * Items added to one Order take consecutive positions, so the order of the Add calls decides the
 * expected names. The series test also writes settings through the fixture's Engine before it
 * asks.
 */
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/parts/positions.h"
#include "engine/design/parts/selection.h"
#include "engine/model/additions.h"
#include "samples/gallery/tests/designing.h"

namespace {

using SidesAndNames = TDesignTest;

/// 900 wide; its top rises to the right.
const TFrameDesign slopedFrame{
    .Width = 900, .Height = 1500, .Outline = {{{0, 400}}, {{900, 0}}, {{900, 1500}}, {{0, 1500}}}};

TEST_F(SidesAndNames, AnItemIsCalledByItsKindAndPositionOrByItsCode) {
    // This window is never asked about; it takes position 1, so the coded one becomes 02, the
    // panel 03 and the door inside the panel 03.01.
    AddWindow(*Order, {1000, 1200});
    const TFereastraUsa& coded =
        AddWindow(*Order, {.Width = 1000, .Height = 1200, .Pieces = 2, .Code = "A1"});
    TPanou& panel = AddPanel(*Order);
    const TFereastraUsa& door = AddWindow(panel, {850, 2100, "UsaBalcon"});

    EXPECT_EQ(FormateazaDenumire(coded, {.RO = true, .CuNrBuc = true}),
              "Fereastra02 - 2 buc. (A1)");
    // Here the code replaces kind and position; the panel below has no code, so the same option
    // falls back to "Panou03".
    EXPECT_EQ(FormateazaDenumire(coded, {.DoarCuCodificare = true, .CuNrBuc = true}),
              "A1 - 2 buc.");
    EXPECT_EQ(FormateazaDenumire(panel, {.DoarCuCodificare = true, .RO = true}), "Panou03");
    EXPECT_EQ(FormateazaDenumire(door, {.RO = true}), "UsaBalcon03.01");
    EXPECT_EQ(CodificareScurtaFerUsa(coded), "F2");
    // The short form drops the leading zero and the place within the panel: 03.01 becomes 3.
    EXPECT_EQ(CodificareScurtaFerUsa(door), "UB3");
}

TEST_F(SidesAndNames, AnOrderIsListedWithItsProductionCycle) {
    // Folder and extension are left out of the listed name.
    Order->FFisierComanda = "/offers/Popescu.cfu";
    Order->FTipListaLaDeschidere = tlComenzi;
    EXPECT_EQ(FormateazaDenumireOfCom(*Order, 3), "Comandă03 - Popescu");
    Order->FCodCicluProd = 12;
    EXPECT_EQ(FormateazaDenumireOfCom(*Order, 3), "Comandă03 - [12] Popescu");
}

TEST_F(SidesAndNames, ASeriesMayKeepOutwardSashesToTheWholeFrame) {
    TOchi& whole = RootOf(AddWindow(*Order, {1000, 1200}));
    const TOchi& inSash = AddSash(whole, mdOD);
    // The two leaves of a French mullion count as the whole frame, unlike an opening beside an
    // ordinary mullion.
    const auto leaves = AddFrenchMullion(RootOf(AddWindow(*Order, {1400, 1400})), 700);
    const TOchi& besideMullion = *AddMullions(RootOf(AddWindow(*Order, {1400, 1400})), {700})[0];
    const auto allowed = [&](bool onlyInFrame, bool orWithoutFixed) {
        const QString series = TOrderDefaults().Series;
        // Both settings are kept by series and written on each call, so no expectation depends on
        // the one before it.
        Engine.SetariOV().Write_PermiteDescExtDoarInToc(series, onlyInFrame);
        Engine.SetariOV().Write_PermiteDescExtDoarInTocSauFaraOchiFix(series, orWithoutFixed);
        QString answers;
        // One letter for each opening in this order, so "yyynn" refuses the opening beside the
        // mullion and the one inside a sash.
        for (const TOchi* opening : std::initializer_list<const TOchi*>{
                 &whole, leaves[0], leaves[1], &besideMullion, &inSash})
            answers += Ccv_DeschidereExteriorPermisaInOchi(*opening) ? 'y' : 'n';
        return answers;
    };
    EXPECT_EQ(allowed(true, false), "yyynn");
    EXPECT_EQ(allowed(true, true), "yyyyy");
    EXPECT_EQ(allowed(false, false), "yyyyy");
}

TEST_F(SidesAndNames, HardwareOfATiltSashHasItsHandleAtTheTop) {
    TOchi& opening = RootOf(AddWindow(*Order, {1000, 700}));
    AddSash(opening, mdBJOS);
    // The hinges are at the bottom, and the handle goes to the side opposite them.
    EXPECT_EQ(PozitieLaturaDupaCampulLaturaFero("Maner", opening), ppSus);
    EXPECT_EQ(PozitieLaturaDupaCampulLaturaFero("Balamale", opening), ppJos);
    EXPECT_EQ(PozitieLaturaDupaCampulLaturaFero("JosDr", opening), ppDr);
    // This reference means the side opposite the hinges, so the ppSt passed in doesn't show in the
    // answer.
    EXPECT_EQ(PozitieLaturaDupaCampulReferintaFero("LatOpusBal", ppSt, opening), ppSus);
}

TEST_F(SidesAndNames, AShapedRightHandSashHasItsHandleOnTheLeftOnly) {
    TOchi& opening = RootOf(AddWindow(*Order, slopedFrame));
    const TFormaNereg& sash = *AddSash(opening, mdOD).FormaNereg();
    const TFormaNereg& frame = *opening.FormaNereg();

    EXPECT_EQ(DeterminaLaturaBalamale(sash, mdOD), sash.LaturaDr());
    // A kind without hinges gives null, which callers have to expect.
    EXPECT_EQ(DeterminaLaturaBalamale(sash, mdCF), nullptr);
    EXPECT_TRUE(LaturaNeregTocAreManer(opening, frame.LaturaSt()));
    for (const TLatura* other : {frame.LaturaSus(), frame.LaturaDr(), frame.LaturaJos()})
        EXPECT_FALSE(LaturaNeregTocAreManer(opening, other));
}

TEST_F(SidesAndNames, AMullionOfAShapeTellsItsSideAndAngle) {
    for (const auto& [isUpright, side, angle] :
         {std::tuple(true, ppSt, 90.0), std::tuple(false, ppSus, 0.0)}) {
        TFereastraUsa& window = AddWindow(*Order, slopedFrame);
        TOchi& root = RootOf(window);
        const auto parts = isUpright ? AddMullions(root, {450}) : AddTransoms(root, {600});
        EXPECT_EQ(PozitieProfilBandouSDSJ(root, 0), side);

        DeselecteazaBandou(window);
        // Without a selection the angle is -1, which can't be mistaken for the 0 of a transom.
        EXPECT_EQ(UnghiAbsolutBandouSelectat(window), -1);
        SetBandouSelectat(window, {.IndexOchi = 0});
        EXPECT_EQ(UnghiAbsolutBandouSelectat(window), angle);

        const TFormaNereg &first = *parts[0]->FormaNereg(), &second = *parts[1]->FormaNereg();
        // The neighbours meet at the right of the first and the left of the second, or for a
        // transom at the bottom of the first and the top of the second. The second's bottom is
        // shared in neither case.
        const TLatura& shared = *(isUpright ? first.LaturaDr() : first.LaturaJos());
        EXPECT_TRUE(LaturiIdentice(shared, *(isUpright ? second.LaturaSt() : second.LaturaSus())));
        EXPECT_FALSE(LaturiIdentice(shared, *second.LaturaJos()));
    }
}

TEST_F(SidesAndNames, AnExtensionKnowsItsSide) {
    TFereastraUsa& window = AddWindow(*Order, {1000, 1200});
    AddExtension(window, ppJos, "B70.602");
    const auto bars = window.PrSup().ProfileSupLaturi();
    const auto extension = std::ranges::find_if(bars, &TProfilSupLatura::EstePrAdaus);
    // An ASSERT, because the next line dereferences the iterator and mustn't run at the end of the
    // list.
    ASSERT_NE(extension, bars.end());
    EXPECT_EQ(LaturaPrSupLat(window, **extension), window.PrSup().FormaNereg()->LaturaJos());
}

} // namespace
