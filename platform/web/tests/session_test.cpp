/*
 * Tests a session as its browser meets it: drawing, events, errors, dialogs, lost connections, and
 * the end. The fixture shows one TPage, whose widgets the tests change directly on the server's
 * side or reach by name through TFakeBrowser. Changes wait until the events run and then travel as
 * one numbered batch; the browser's messages are numbered too. The tests on crossing changes and
 * on reconnecting set these numbers by hand to play late, lost or repeated messages.
 */
#include "platform/base/errors.h"
#include "platform/testing/print.h"
#include "platform/web/tests/fake_browser.h"
#include "platform/web/widgets/agent.h"
#include "platform/web/widgets/controls.h"
#include "platform/web/widgets/inputs.h"
#include "platform/web/widgets/reader.h"
#include "platform/web/widgets/views.h"

#include <gtest/gtest.h>

namespace {

class TPage : public TWebPage {
public:
    explicit TPage(TWebSession& session, const QString& name = "page") : TWebPage(session, name) {}

    // Members are made in the order they are declared, so Panel has to stand before Inner, which
    // is added to it.
    TWebButton& Button = Add<TWebButton>("button", "Salvează");
    TWebEdit& Edit = Add<TWebEdit>("edit", "Nume");
    TWebPanel& Panel = Add<TWebPanel>(TWebLayout::Column, "panel");
    TWebEdit& Inner = Panel.Add<TWebEdit>("inner");
};

class Session : public testing::Test {
protected:
    // Has to stand before Browser, whose constructor already runs the function that sets it.
    TPage* Page = nullptr;
    TFakeBrowser Browser{[this](TWebSession& session) { Page = &session.Show<TPage>(); }};
};

} // namespace

TEST_F(Session, DrawsPagesAndTheirChanges) {
    EXPECT_EQ(Browser.State("button")["caption"], "Salvează");
    EXPECT_EQ(Browser.Session().PixelRatio(), 2);

    Page->Button.SetCaption("Gata");
    Page->Button.SetCaption("Trimite");
    Page->Inner.SetValue("<b>x</b>");
    // Nothing has been sent yet, as no events have run since the changes. The three then arrive in
    // one batch, with only the later of the two captions.
    const int before = Browser.LastBatch;
    QCoreApplication::processEvents();
    EXPECT_EQ(Browser.LastBatch, before + 1) << "changes travel together";
    EXPECT_EQ(Browser.State("button")["caption"], "Trimite");
    EXPECT_EQ(Browser.State("inner")["text"], "<b>x</b>");

    Page->Panel.Clear();
    Page->Panel.Add<TWebLabel>("nou", "label");
    QCoreApplication::processEvents();
    EXPECT_EQ(Browser.State("panel")["children"].toArray().size(), 1);
    EXPECT_EQ(Browser.State("label")["caption"], "nou");
}

TEST_F(Session, HandlersSeeWhatStandsInTheBrowser) {
    QStringList seen;
    Page->Edit.OnChange = [&] { seen += "change " + Page->Edit.Value(); };
    Page->Edit.OnEnter = [&] { seen += "enter " + Page->Edit.Value(); };
    // The limit is kept on the server as well: "abcdefg" is cut to "abcde" before OnChange runs,
    // whatever the browser lets through.
    Page->Edit.SetMaxLength(5);
    Browser.Event("edit", "change", {{"text", "abcdefg"}});
    Browser.Event("edit", "enter");
    EXPECT_EQ(seen, (QStringList{"change abcde", "enter abcde"}));
    Page->Edit.SetValue("");
    QCoreApplication::processEvents();
    EXPECT_EQ(Browser.State("edit")["text"], "") << "also what was empty before the user typed";
}

TEST_F(Session, AChangeThatCrossesTheServersIsToldBack) {
    // Sends a change as if the browser had last drawn batch "seen", and answers the text that the
    // session last told it, not the one just sent.
    const auto type = [&](const char* text, int seen) {
        Browser.Event("edit", "change", {{"text", text}, {"seen", seen}});
        return Browser.State("edit")["text"].toString(); // as it was told last
    };
    int seen = Browser.LastBatch;
    Page->Edit.SetValue("late");
    QCoreApplication::processEvents();
    // The browser typed before it had drawn "late", so both sides could end up with different
    // texts; the session settles it by telling the accepted one.
    EXPECT_EQ(type("crossed", seen), "crossed");
    // This time the browser had seen the latest batch, so nothing is told and the older text still
    // stands in the state.
    EXPECT_EQ(type("in turn", Browser.LastBatch), "crossed") << "the user may be typing on";

    seen = Browser.LastBatch;
    Browser.Lose();
    Browser.Connect(false);
    // The number is from before the reconnection, so the change counts as crossed and is told
    // back.
    EXPECT_EQ(type("sent again", seen), "sent again");
}

TEST_F(Session, NobodyUsesWhatIsOutOfReach) {
    int clicks = 0;
    Page->Button.OnClick = [&] { clicks++; };
    const auto click = [&] { Browser.Event("button", "click"); };
    Page->Button.SetEnabled(false);
    click();
    Page->Button.SetEnabled(true);
    Page->Button.SetVisible(false);
    click();
    Page->Button.SetVisible(true);
    Page->SetEnabled(false);
    click();
    Page->SetEnabled(true);
    TWebMenu::TItem inner, outer;
    inner.Name = "inner";
    inner.OnClick = Page->Button.OnClick;
    // The inner item is enabled itself; it is out of reach because the menu above it isn't.
    outer.Enabled = false;
    outer.Items = {inner};
    Page->Add<TWebMenu>("menu", std::vector{outer});
    Page->Add<TWebReader>("reader").OnCode = [&](const QString&) { clicks++; };
    QCoreApplication::processEvents();
    Browser.Event("menu", "click", {{"item", "inner"}});
    // From here on the page lies under a dialog, so neither its button nor its reader may act,
    // though both are enabled. The scan isn't dropped in silence: the browser is told
    // "scanMissed".
    TPage& dialog = Browser.Session().Show<TPage>("dialog");
    click();
    Browser.Event("reader", "code", {{"code", "F1"}});
    EXPECT_EQ(clicks, 0);
    EXPECT_EQ(Browser.Take("action")["action"], "scanMissed");

    Page->Edit.SetReadOnly(true);
    Browser.Event("edit", "change", {{"text", "forged"}});
    EXPECT_EQ(Page->Edit.Value(), "");

    // The dialog is freed while the events run, so the reference mustn't be used after that. The
    // click that follows shows that only the dialog was in the way.
    dialog.Close();
    QCoreApplication::processEvents();
    click();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Session, ErrorsReachTheUserAndTheLog) {
    Page->Button.OnClick = [] { throw Exception("Sertar gol"); };
    Browser.Event("button", "click");
    const QJsonObject before = Browser.Take("dialog");
    EXPECT_EQ(before["kind"], "error");
    EXPECT_EQ(before["text"], "") << "nobody is logged in yet";
    // The log gets the full text with the address and the page, while the browser of somebody who
    // isn't logged in gets only an empty error box.
    EXPECT_EQ(Browser.Log, QStringList{"Web: 127.0.0.1, page: Sertar gol"});

    Browser.Event("button", "click");
    EXPECT_TRUE(Browser.Take("dialog").isEmpty()) << "the box is still open";
    // The message brings the id of the box, so no widget name is needed. Answering closes the box,
    // and the next error can be shown.
    Browser.Send({}, {{"t", "dialogResult"}, {"id", before["id"]}});

    Browser.Session().SetLoggedIn(true);
    Browser.Event("button", "click");
    EXPECT_EQ(Browser.Take("dialog")["text"], "Sertar gol");
    // Only texts of Exception are meant for users. Another exception shows a box without text, and
    // the session goes on.
    Page->Button.OnClick = [] { throw std::out_of_range("vector::at"); };
    Browser.Event("button", "click");
    EXPECT_EQ(Browser.Take("dialog")["text"], "") << "no text for users";
    EXPECT_FALSE(Browser.HasEnded);
}

TEST_F(Session, TimersTickAndMayFail) {
    int ticks = 0;
    TWebTimer timer(Browser.Session(), 1, [&] {
        Page->Button.SetCaption(QString::number(++ticks));
        throw Exception("ceasul s-a oprit");
    });
    timer.Start();
    // Needs a second tick after the first one has thrown; a timer that gave up on an error would
    // keep this loop running forever.
    while (ticks < 2)
        QCoreApplication::processEvents();
    timer.Stop();
    QCoreApplication::processEvents();
    // Both the caption and the log stand at two, so no tick came after Stop.
    EXPECT_EQ(Browser.State("button")["caption"], "2");
    EXPECT_EQ(Browser.Log.size(), 2);
}

TEST_F(Session, QuestionsAreAnsweredOnce) {
    int answers = 0;
    Browser.Session().Ask("Ștergeți?", [&] { answers++; });
    QCoreApplication::processEvents();
    const QJsonValue id = Browser.Take("dialog")["id"];
    // The two answers have different numbers, so the second can't pass for a repetition of the
    // first message; it has to fail because the question is already answered.
    for (int n = 1; n <= 2; n++)
        Browser.Say({{"t", "dialogResult"}, {"id", id}, {"yes", true}, {"n", n}});
    EXPECT_EQ(answers, 1);
}

TEST_F(Session, AQuestionGoesWithThePageThatAskedIt) {
    int answers = 0;
    TWebSession& session = Browser.Session();
    TPage& list = session.Show<TPage>("list");
    session.Ask("Ștergeți?", [&] { answers++; });
    list.Close(); // by a touch that was on its way when the question came
    QCoreApplication::processEvents();
    const QJsonValue id = Browser.Take("dialog")["id"];
    // The browser is told to close the box. An answer that is already on its way still arrives,
    // and must find no handler.
    EXPECT_EQ(Browser.Take("close")["id"], id);
    Browser.Say({{"t", "dialogResult"}, {"id", id}, {"yes", true}, {"n", 1}});
    EXPECT_EQ(answers, 0) << "the answer would change a page that is freed";
}

TEST_F(Session, AfterALostConnectionNothingIsMissingOrDoubled) {
    QStringList codes;
    auto& reader = Page->Add<TWebReader>("reader");
    reader.OnCode = [&](const QString& code) {
        codes += code;
        Browser.Session().SetCookie("Cod", code, 1000);
    };
    QCoreApplication::processEvents();
    // Built by hand with a fixed number, so that exactly the same message can be sent twice.
    const QJsonObject scan{{"t", "event"},
                           {"id", Browser.State("reader")["id"]},
                           {"event", "code"},
                           {"code", "F1"},
                           {"n", 1}};
    const int seen = Browser.LastBatch;
    Browser.Say(scan);
    EXPECT_EQ(Browser.Take("cookie")["value"], "F1");

    Browser.Lose();
    Page->Button.SetCaption("Altceva"); // while nobody looks
    QCoreApplication::processEvents();
    // Takes the browser back to the batch before the scan. On reconnecting it reports this number,
    // and the session has to send again what came after it.
    Browser.LastBatch = seen; // the answer got lost
    Browser.Connect(false);
    // Tells the browser that its message 1 was handled, so that it needn't send it again.
    EXPECT_EQ(Browser.Done, 1);
    // The first cookie message was taken out above, so this is a second copy.
    EXPECT_EQ(Browser.Take("cookie")["value"], "F1");
    EXPECT_EQ(Browser.State("button")["caption"], "Altceva");
    Browser.Say(scan); // sent again by a browser that knows no better
    EXPECT_EQ(codes, QStringList{"F1"});
}

TEST_F(Session, EndsWithItsLastPage) {
    QStringList order;
    class TLeaving : public TWebPage {
    public:
        TLeaving(TWebSession& session, QStringList& order)
            : TWebPage(session, "leaving"), FOrder(order) {}
        // Runs as the page goes, after the caller has got the result. It throws on purpose: the
        // page has to go all the same, and the cookie set before the error must still arrive.
        void Leave() override {
            FOrder += "leave";
            Session().SetCookie("Ultima", "da");
            throw Exception("nu se poate salva");
        }
        QStringList& FOrder;
    };
    TWebSession& session = Browser.Session();
    session
        .ShowPage(std::make_unique<TLeaving>(session, order),
                  [&](TWebResult result) { order += result == TWebResult::OK ? "OK" : "?"; })
        .Close(TWebResult::OK);
    QCoreApplication::processEvents();
    EXPECT_EQ(order, (QStringList{"OK", "leave"}));
    EXPECT_EQ(Browser.Log.size(), 1);
    // The fixture's page is still below, so the session stays.
    EXPECT_FALSE(Browser.HasEnded);

    session.SetLoggedIn(true);
    // With the last page closing there is no place for a box, so the message has to travel as an
    // action.
    session.ShowMessage("Nu s-a salvat");
    Page->Close();
    QCoreApplication::processEvents();
    EXPECT_TRUE(Browser.HasEnded) << "a box would swallow the next badge";
    // Take searches from the end, so the message comes first and the error from Leave second.
    EXPECT_EQ(Browser.Take("action")["text"], "Nu s-a salvat");
    EXPECT_EQ(Browser.Take("action")["text"], "") << "the first error, before the login";
    EXPECT_EQ(Browser.Take("cookie")["name"], "Ultima");
    EXPECT_EQ(Browser.Take("end")["reason"], "closed");
}

TEST_F(Session, OnlyANumberIsASize) {
    Page->Panel.SetHeight("50%");
    // A height that isn't a number leaves the old one in place.
    Browser.Event("panel", "split", {{"height", QJsonValue::Null}});
    // Connecting as a new window has the page drawn whole, which shows the size that the session
    // has kept.
    Browser.Connect();
    EXPECT_EQ(Browser.State("panel")["height"], "50%");
    Browser.Event("panel", "split", {{"height", 120}});
    Browser.Connect();
    EXPECT_EQ(Browser.State("panel")["height"], "120");
}

TEST_F(Session, DialogsGoWithThePageBelow) {
    QStringList closed;
    TWebSession& session = Browser.Session();
    const auto show = [&](const QString& name) -> TWebPage& {
        // The callback copies the name, because it runs long after this function has returned.
        return session.ShowPage(std::make_unique<TPage>(session, name),
                                [&, name](TWebResult) { closed += name; });
    };
    TWebPage& list = show("list");
    show("question").SetDialog();
    show("answer").SetDialog();
    list.Close();
    QCoreApplication::processEvents();
    // Closing the list takes the dialogs above it along, from the top down, and each callback
    // still runs.
    EXPECT_EQ(closed, (QStringList{"answer", "question", "list"}));
}

TEST_F(Session, ServesPicturesWhileTheyShow) {
    auto& image = Page->Add<TWebImage>("image");
    const auto served = [&] {
        QCoreApplication::processEvents();
        // The address "/files/1/token/name" starts with a slash, so section 0 is empty and the
        // token is section 3.
        return Browser.Files->Find(Browser.State("image")["address"].toString().section('/', 3, 3));
    };
    image.SetPicture("\x89PNG picture");
    const auto picture = served();
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->ContentType, "image/png");
    image.SetPicture("<svg onload='alert(1)'/>");
    // PictureType knows no type for this content, so the picture isn't served, and the earlier one
    // is gone too.
    EXPECT_FALSE(served()) << "that may hold a script";
    image.SetPicture("\xFF\xD8\xFF jpeg");
    const QString token = Browser.State("image")["address"].toString().section('/', 3, 3);
    Page->Remove(image);
    EXPECT_FALSE(Browser.Files->Find(token));
}

TEST_F(Session, TranslatesAgainAndAgain) {
    const auto translate = [](const QString& suffix) {
        return [suffix](const QString& text) { return text + suffix; };
    };
    Page->TranslatePage(translate("-en"));
    EXPECT_EQ(Page->Button.Caption(), "Salvează-en");
    Page->Edit.SetLabel("Altul");
    Page->TranslatePage(translate("-de"));
    // The second translation starts from the source text again and not from "Salvează-en", which
    // would give "Salvează-en-de". A label set in between becomes the new source.
    EXPECT_EQ(Page->Button.Caption(), "Salvează-de");
    EXPECT_EQ(Page->Edit.Label(), "Altul-de");
}

TEST_F(Session, SpeaksTheUsersLanguage) {
    const auto texts = [&] {
        // The texts travel with the next batch. Take removes the message, so the result has to be
        // kept when several texts of it are checked.
        QCoreApplication::processEvents();
        return Browser.Take("set")["state"].toObject()["texts"].toObject();
    };
    Browser.Session().SetLanguage("ro", {});
    EXPECT_EQ(texts()["yes"], "Da");
    // Translates only "Da" and gives other texts back unchanged, which counts as not translated.
    Browser.Session().SetLanguage(
        "de", [](const QString& romanian) { return romanian == "Da" ? QString("Ja") : romanian; });
    const QJsonObject german = texts();
    EXPECT_EQ(german["yes"], "Ja");
    EXPECT_EQ(german["no"], "No") << "what isn't translated is English";
}
