/*
 * Drives the property editors of an order and checks the model behind them. A test hands an item,
 * window, opening or mullion to one of the editors in Props, calls a setter, and then reads the
 * result back through the editor or from Order. Questions and messages from the engine end up in
 * the fixture, which records their text in Said and replies with Answer, so a test sets Answer
 * before the call that may ask. A change may put another object in the place of the edited one, so
 * the tests mostly look the window up again and check that the editor has followed.
 */
#include "engine/core/seams/listing.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/designdb/offers/new_offer.h"
#include "engine/designdb/people/rights.h"
#include "engine/designdb/schema/table_names.h"
#include "engine/designdb/testing/test_design_database.h"
#include "engine/editing/properties/properties.h"
#include "engine/editing/tests/host.h"
#include "engine/model/coupling_profile.h"

namespace {

const QString lowE = "4-16-4 LowE", plainGlass = "4-16-4 Float", safetyGlass = "33.1-14-4 Safety";

// Fixture with the order already handed to PropOf; the other editors have no target until a test
// gives them one.
class Properties : public TEditingHost {
protected:
    Properties() {
        // Stands in for the message dialog, so nothing waits for a user. Answer is read at the
        // moment of the question, which lets a test change it between two calls.
        Engine.OnMessageDlg = [this](const QString& text, TMessageKind, const TAnswers&) {
            Said += text;
            return Answer;
        };
        Engine.SetLogShowMessage(false);
        Props.PropOf.SetOferta(Order.get());
    }

    // The editor receives just the window and takes the mullion from the selection in it. The
    // click therefore has to come before SetFerUsa, and the point has to lie on the mullion.
    void SelectMullion(const QString& name, const TPointD& at) {
        Open(name);
        Click(at);
        Props.PropBnd.SetFerUsa(&Window());
    }

    TProprietati Props{Engine};
    QStringList Said;
    TAnswer Answer = TAnswer::Cancel;
};

// A listing that produces empty reports and sends nothing. It keeps the subjects of the reply
// mails, so a test can count them.
class TSentMail : public IListing {
public:
    TGeneratedReport GenereazaRaportOferta(TComandaCFU&) override { return {}; }
    void TrimiteRaspunsEmail(TComandaCFU*, const QString&, const QString& subject,
                             const QString&) override {
        Subjects += subject;
    }
    void IncarcaSetariRapoarte(bool) override {}
    void TraduceRapoarte_Denumiri() override {}
    void TraduceToateRapoartele(const std::function<void(const QString&)>&) override {}

    QStringList Subjects;
};

} // namespace

TEST_F(Properties, EveryItemTakesAColourAndKeepsItAgainstAnUnknownOne) {
    // Without a target the item editor throws instead of returning a default, and it refuses a
    // null item in the same way.
    EXPECT_THROW(Props.PropObj->Cantitate(), Exception);
    EXPECT_THROW(Props.PropObj.SetObj(nullptr), Exception);
    for (const QString& name : GalleryNames()) {
        SCOPED_TRACE(qPrintable(name));
        Props.PropObj.SetObj(&AddGalleryItem(*Order, name));
        Props.PropObj->SetCuloareBaza("Anthracite");
        // From the second round on, the round before ended with messages about the unknown colour.
        // A count of zero thus also shows that a successful change starts with an empty message
        // list.
        EXPECT_EQ(Engine.VarOV().MesajeCount(), 0);
        Props.PropObj->SetCuloareBaza("Tartan");
        EXPECT_GT(Engine.VarOV().MesajeCount(), 0);
        // Compares addresses: after the refused colour the editor has to point at the very object
        // that the order holds in its last position.
        EXPECT_EQ(&Props.PropObj->Obj(), Order->ObjUltimaPozitie());
        EXPECT_EQ(Props.PropObj->Culoare().Baza, "Anthracite");
    }
}

TEST_F(Properties, ASeriesReachesTheItemOrTheWholeOrder) {
    Props.PropObj.SetObj(&Open("tilt-and-turn"));
    TPanou& panel = static_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    Props.PropObj->SetSerieProfile(SampleAluminiumSeries);
    // PropFer was given no window here. It follows the window set through PropObj, and still does
    // after the series has changed.
    EXPECT_EQ(&Props.PropFer.FerUsa(), Order->FereastraUsaDupaPozitie(1));
    EXPECT_TRUE(CodToc(Props.PropFer.FerUsa()).startsWith("V65"));
    // The item editor changes its own item alone, so the panel in position 2 keeps its B70 frame
    // until the series is set on the whole order below.
    EXPECT_TRUE(CodToc(panel).startsWith("B70"));

    EXPECT_THROW(Props.PropOf.SetSerieProfile("None"), Exception);
    Props.PropOf.SetSerieProfile(SampleAluminiumSeries);
    EXPECT_EQ(Props.PropOf.SerieProfile(), SampleAluminiumSeries);
    // Fetched by position rather than through the panel reference, because the change of series
    // may have put a new object there.
    EXPECT_TRUE(CodToc(*Order->ObiectDupaPozitie(2)).startsWith("V65"));
}

TEST_F(Properties, AHardwareGroupReachesAllWindowsOfAPanel) {
    // Adds the default hardware of the group Spare for this series, so that the panel's windows
    // can be given a group of that name.
    Engine.AddRows("SetariFeronerieImplicita.cds",
                   "SerieProfile: Brădet 70\nSubSerie: *\nGrupa: Spare\n"
                   "OBX_UBalconS_M: Zavora\nOBX_UBalconS_T: Standard");
    Props.PropPanou.SetPanou(&AddPanel(*Order));
    EXPECT_EQ(Props.PropPanou.GrupaFeronerieImplicita(), "");

    Props.PropObj.SetObj(&AddGalleryItem(*Order, "panel"));
    Props.PropObj->SetGrupaFeronerieImplicita("Spare");
    // PropPanou now refers to the second panel, although that one was set through PropObj. The
    // group set on the panel has to arrive in its windows.
    for (const TFereastraUsa* window : Props.PropPanou.Panou().FerestreUsi())
        EXPECT_EQ(window->FGrupaFeronerieImplicita, "Spare");
}

TEST_F(Properties, OtherGlassChangesTooUnlessTheUserSaysNo) {
    Open("mullion-and-sash");
    // Walks from the window to the glass at each call, so that it reads the current objects after
    // a change.
    const auto inSash = [&] { return Part(0).Rama()->Ochi()->DenTermopan(); };
    Props.PropOchi.SetOchi(&Part(1));
    Props.PropOchi.SetDenTermopan(safetyGlass);
    EXPECT_THAT(Said, testing::IsEmpty());

    // Part(1) now has a glass of its own. A new default for the order raises one question about
    // it; with No the sash takes the new glass and Part(1) keeps the safety glass.
    Answer = TAnswer::No;
    Props.PropOf.SetDenTermopanImplicit(plainGlass);
    EXPECT_EQ(Said.size(), 1);
    EXPECT_EQ(inSash(), plainGlass);
    EXPECT_EQ(Part(1).DenTermopan(), safetyGlass);

    // Cancel doesn't protect the differing glass as No does: the default of the window replaces it
    // in Part(1) as well.
    Answer = TAnswer::Cancel;
    Props.PropFer.SetFerUsa(&Window());
    Props.PropFer.SetDenTermopanImplicit(lowE);
    EXPECT_EQ(Part(1).DenTermopan(), lowE);

    // An unknown glass leaves the order without a default, and the openings keep the glass they
    // had.
    Props.PropOf.SetDenTermopanImplicit("Sugar");
    EXPECT_EQ(Props.PropOf.DenTermopanImplicit(), "");
    EXPECT_EQ(inSash(), lowE);
}

TEST_F(Properties, APriceSetOfTheSameNameIsTakenOnlyWhenConfirmed) {
    Open("fixed").FAdausuri = "PretTotal = 1";
    const QString retail = Order->FAdausuri;
    // Going from one set to another asks nothing. It replaces the additions of the order and
    // clears those of the window, which were set by hand above.
    Props.PropOf.SetDenSetAdausuri("Retail");
    Props.PropOf.SetDenSetAdausuri("Dealer");
    EXPECT_THAT(Said, testing::IsEmpty());
    EXPECT_NE(Order->FAdausuri, retail);
    EXPECT_EQ(Window().FAdausuri, "");

    // Puts a text changed by hand under the set name Dealer and keeps the original for the last
    // check. Choosing Dealer again would overwrite that text, so Cancel keeps it and Ok brings the
    // original back.
    const QString dealer = std::exchange(Order->FAdausuri, "PretTotal = 2");
    Props.PropOf.SetDenSetAdausuri("Dealer");
    EXPECT_EQ(Order->FAdausuri, "PretTotal = 2");
    Answer = TAnswer::Ok;
    Props.PropOf.SetDenSetAdausuri("Dealer");
    EXPECT_EQ(Order->FAdausuri, dealer);
}

TEST_F(Properties, RatesChangeOnlyWhenConfirmedAndTheReferenceNever) {
    TClientDataSet& rates = Order->FTabelValute;
    // Moves the cursor of the table to the named rate and returns the field of that row, so the
    // result is to be used before the next call.
    const auto rateOf = [&](const QString& name) -> TField& {
        rates.Locate("Denumire", name);
        return rates.FieldByName("Valoare");
    };
    const auto editor = [&](bool confirms) {
        // Plays the rates dialog: it writes 0.25 to both currencies and then reports whether the
        // user confirmed. The flag is captured by copy because the parameter is gone once editor
        // has returned.
        return [&, confirms](TComandaCFU&, bool) {
            for (const char* name : {"EUR", "RON"}) {
                // The row is found before Edit, since the edit applies to the row under the
                // cursor.
                TField& rate = rateOf(name);
                rates.Edit();
                rate.SetValue(0.25);
                rates.Post();
            }
            return confirms;
        };
    };
    Open("fixed").FswReConsum = false;
    Props.PropOf.ModificaCursuriValute(editor(false));
    EXPECT_EQ(rateOf("RON").AsFloat(), 0.2);

    // A refusal has to restore the state before the dialog even when that was a table without
    // rows.
    rates.EmptyDataSet();
    Props.PropOf.ModificaCursuriValute(editor(false));
    EXPECT_TRUE(rates.IsEmpty());
    EXPECT_FALSE(Window().FswReConsum);

    // Starts from the empty table. RON takes the typed 0.25, while EUR reads 1 although the dialog
    // wrote 0.25 to it too. The confirmed change also sets the flag on the window, which the
    // refusals left alone.
    Props.PropOf.ModificaCursuriValute(editor(true));
    EXPECT_EQ(rateOf("RON").AsFloat(), 0.25);
    EXPECT_EQ(rateOf("EUR").AsFloat(), 1);
    EXPECT_TRUE(Window().FswReConsum);
}

TEST_F(Properties, AnOfferIsApprovedWhenTheDatabaseHasItSo) {
    TTestDesignDatabase db(Engine);
    TSentMail mail;
    Engine.Listing.Set(&mail);
    Engine.SetariOV().SetariRaspunsEMail_cbxRaspunsAT = true;
    Engine.SetariOV().SalveazaSetariDateLoc();
    db.AddUser("Ana", {UserRight::ApproveTechnically});
    db.AddUser("Dan", {});
    db.BecomeUser("Ana");
    // Bound once and read after each change, so the editor has to update the order's own data in
    // place.
    const TDateOferta& shown = Order->FDateOferta;
    Props.PropOf.SetEsteAprobataT(true); // it has no row yet
    EXPECT_FALSE(shown.EsteAprobataT);

    const auto created = CreazaFisierNou(db, {.IDUnicClient = "C1"});
    // These two values tie the order to its row: the identifier of the offer and the date from
    // which the name of the table is made.
    Order->FIDUnicOferta = created.IDUnicOferta;
    Order->FDataTabelOferta = created.DataTabelOferta;
    // Has no WHERE clause, so it changes every row of the table; the test has created one offer
    // there.
    const QString update = "UPDATE " + NumeTabelOferte(created.DataTabelOferta) + " SET ";
    db.ucDL.Execute(update + "DZ_Cod='D1', CP_Cod='C2'");
    // The codes went straight into the database, so the order is set again to make the editor read
    // them.
    Props.PropOf.SetOferta(Order.get());
    EXPECT_EQ(Props.PropOf.DZ_Cod() + Props.PropOf.CP_Cod(), "D1C2");

    // Dan was added without rights, so his approval is refused and the message names him.
    db.BecomeUser("Dan");
    Props.PropOf.SetEsteAprobataT(true);
    EXPECT_FALSE(shown.EsteAprobataT);
    EXPECT_TRUE(Said.join(' ').contains("\"Dan\""));

    db.BecomeUser("Ana");
    Props.PropOf.SetEsteAprobataT(true);
    // Approving what is approved already changes nothing, hence one mail for the two calls.
    Props.PropOf.SetEsteAprobataT(true);
    EXPECT_EQ(shown.TextAprobataT, "Ana");
    ASSERT_EQ(mail.Subjects.size(), 1);
    EXPECT_FALSE(mail.Subjects[0].isEmpty());
    Props.PropOf.SetEsteAprobataT(false);
    EXPECT_FALSE(shown.EsteAprobataT);

    Props.PropOf.SetEsteAprobataT(true);
    // Marks the offer directly in the database. The editor has to notice this when the approval is
    // withdrawn, and then the approval stays.
    db.ucDL.Execute(update + "TrecutInProductie='X'");
    Props.PropOf.SetEsteAprobataT(false);
    EXPECT_TRUE(shown.EsteAprobataT);
}

TEST_F(Properties, TheOutlineIsArchedAndItsCornersMoved) {
    for (const char* name : {"fixed", "mullion-and-sash"}) {
        SCOPED_TRACE(name);
        TProprietatiFereastra& window = Props.PropFer;
        const double height = Open(name).Height();
        // The arch goes to the selected side, so the root opening and its top side are selected
        // before the editor is used. The arch of 150 comes on top of the old height.
        SelecteazaRadacina(Window());
        Window().FormaNereg()->SetLaturaSelectata(Window().FormaNereg()->LaturaSus());
        window.SetFerUsa(&Window());
        window.SetHBolta(150);
        ASSERT_EQ(&window.FerUsa(), &Window());
        EXPECT_NEAR(window.HBolta(), 150, 0.01);
        EXPECT_NEAR(Window().Height(), height + 150, 0.01);

        SelecteazaRadacina(Window());
        // With the arch gone, moving the end point by 50 makes the side slope, so its ends differ
        // by 50 in height.
        window.SetHBolta(0);
        window.MovePointDown(50);
        EXPECT_NEAR(LaturaSelectata(Window())->LengthY(), 50, 0.01);

        // In a read-only order the setter has no effect. The flag is taken back because the next
        // round adds its window to the same order.
        Order->FIsReadOnly = true;
        window.SetHBolta(150);
        EXPECT_EQ(window.HBolta(), 0);
        Order->FIsReadOnly = false;
    }

    Props.PropFer.SetFerUsa(&Open("door"));
    SelecteazaRadacina(Window());
    // The bottom side is chosen after the editor got the window, and the refusal still concerns
    // that side: a door's threshold takes no arch, and the user is told so.
    Window().FormaNereg()->SetLaturaSelectata(Window().FormaNereg()->LaturaJos());
    Props.PropFer.SetHBolta(150);
    EXPECT_EQ(Props.PropFer.HBolta(), 0);
    EXPECT_EQ(Said.last(), "Pragul nu poate fi curbat!");
}

TEST_F(Properties, AHandleAndADripProfileBelongToTheSash) {
    // Has to come first, as the sample's hardware otherwise fixes the handle at one height and 530
    // could not be reached below.
    LetHandlesSlide();
    Props.PropFer.SetFerUsa(&Open("fixed"));
    Props.PropFer.SetHManerCcv(500);
    EXPECT_EQ(Props.PropFer.HManerCcv(), 0);
    Props.PropOchi.SetOchi(&RootOf(Window()));
    // Outside a sash the list has one row. Within a sash there are more, and the first of them
    // means no drip profile.
    EXPECT_EQ(Props.PropOchi.cdsLacrimare().RecordCount(), 1);

    TOchi loose(Window()); // in no frame
    Props.PropOchi.SetOchi(&loose);
    Props.PropOchi.SetHManerCcvInCareEste(500);
    EXPECT_EQ(Props.PropOchi.HManerCcvInCareEste(), 0);
    EXPECT_EQ(Props.PropOchi.OchiFERO(), &loose);

    Props.PropFer.SetFerUsa(&Open("tilt-and-turn"));
    // The reference is kept while the handle and the profile change, so the test relies on both
    // edits leaving the sash object in place.
    const TRama& sash = *RootOf(Window()).Rama();
    Props.PropOchi.SetOchi(sash.Ochi());
    Props.PropFer.SetHManerCcv(530);
    EXPECT_EQ(Props.PropOchi.HManerCcvInCareEste(), 530);
    // Seen from the opening inside the sash, the hardware belongs to the root opening, which holds
    // the sash.
    EXPECT_EQ(Props.PropOchi.OchiFERO(), &RootOf(Window()));

    // SetLacrimar takes the row under the cursor, so moving the cursor is how a profile is chosen
    // here.
    Props.PropOchi.cdsLacrimare().Last();
    Props.PropOchi.SetLacrimar();
    EXPECT_EQ(sash.FProfilLacrimar.Cod, "B70.801");
    Props.PropOchi.cdsLacrimare().First();
    Props.PropOchi.SetLacrimar();
    EXPECT_TRUE(sash.FProfilLacrimar.IsEmpty());
}

TEST_F(Properties, AMullionStaysSelectedThroughItsChanges) {
    SelectMullion("mullion-and-sash", {700, 700});
    TProprietatiBandou& mullion = Props.PropBnd;
    // A remark on the bar itself, which comes from no catalogue row. It has to survive the changes
    // of steel and colour.
    RootOf(Window()).PProfilBandou(0)->Obs = "Drill";
    const QStringList offered = mullion.CompleteazaListaProfile();
    // An index outside the list gives an empty string from value(), so a lost selection fails the
    // check instead of reading past the end.
    EXPECT_TRUE(offered.value(mullion.IndexProfilSelectat()).startsWith("B70.301, "));
    EXPECT_THAT(offered.filter("B70.351"), testing::IsEmpty()); // a sash rests on it

    mullion.SetOtel("OZ.40x28S", {});
    mullion.SetCuloare("Anthracite");
    ASSERT_EQ(mullion.FerUsa(), &Window());
    EXPECT_EQ(mullion.Profil().CulBaza.Culoare, "Anthracite");
    EXPECT_EQ(mullion.Profil().Varianta, "Coloured");
    EXPECT_EQ(mullion.Profil().CodOtel, "OZ.40x28S");
    EXPECT_EQ(mullion.Profil().Obs, "Drill");
    EXPECT_EQ(Window().ProfilToc().CulBaza.Culoare, "White");

    mullion.SetUnghiAbsolut(88);
    EXPECT_EQ(mullion.UnghiAbsolut(), 88);
}

TEST_F(Properties, ARefusedMullionStaysAsItWas) {
    SelectMullion("mullion-and-sash", {700, 700});
    TProprietatiBandou& mullion = Props.PropBnd;
    // Withdraws the hardware set that the sash uses, so refitting the window after the new colour
    // fails and the whole change has to be taken back.
    Engine.ChangeRows("B70Feronerie.cds", "SetF='Standard'", {{"SetF", "Withdrawn"}});
    // A copy, since the profile in the window is what the refused change might alter.
    const TProfil before = mullion.Profil();
    mullion.SetCuloare("Anthracite");
    EXPECT_TRUE(mullion.Profil() == before);
    EXPECT_EQ(mullion.Culoare(), "White");
    EXPECT_EQ(MessagesShown, 1);

    mullion.SetHBolta(50);
    EXPECT_EQ(mullion.HBolta(), 0);
}

TEST_F(Properties, AMullionTooWideForItsOpeningIsRefused) {
    SelectMullion("mullion-and-sash", {700, 700});
    const TProfil before = Props.PropBnd.Profil();
    // The window is 1500 wide, so a mullion of 3000 can't fit. Choosing the same code again brings
    // in the new width.
    Engine.ChangeRows("B70Profile.cds", "Cod_Mag='B70.301'", {{"C_Total", 3000}});
    Props.PropBnd.SetFerUsa(&Window());
    Props.PropBnd.SetProfil("B70.301", "White");
    // Stops the test when an opening is lost, because the next line reads the first of them.
    ASSERT_EQ(RootOf(Window()).Ochiuri().size(), 2);
    EXPECT_TRUE(Part(0).EOchiCuCcv());
    EXPECT_TRUE(Props.PropBnd.Profil() == before);
    EXPECT_EQ(MessagesShown, 1);
}

TEST_F(Properties, APanelGetsOneArchAndACouplingNoMoreThanItsLongest) {
    Engine.ChangeRows("B70Profile.cds", "Tip_Profil='Imbinare'", {{"InaltimeMax", 2500}});
    TPanou& panel = static_cast<TPanou&>(AddGalleryItem(*Order, "panel"));
    Props.PropObj.SetObj(&panel);
    Props.PropObj->SetHBolta(200);
    // The arch of 200 is added once to the panel's height of 2100, not to its windows one by one.
    EXPECT_NEAR(panel.Height(), 2300, 1);

    Props.PropPrLeg.SetPrLeg(panel.ProfileLegatura()[0]);
    // The limit itself is still allowed: 2500 is taken, and 2501 leaves the length as it was.
    Props.PropPrLeg.SetLength(2500);
    Props.PropPrLeg.SetLength(2501);
    EXPECT_EQ(Props.PropPrLeg.Length(), 2500);
}
