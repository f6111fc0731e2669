// The app as a worker meets it: by touches on what can be read, and by a scanner that types.

#include "apps/mobile/screens/screens.h"
#include "apps/mobile/testing/device_test.h"
#include "platform/testing/print.h"

#include <QQuickItem>
#include <QQuickWindow>
#include <QTest>

#include <ZXing/BitMatrix.h>
#include <ZXing/MultiFormatWriter.h>

namespace {

class ScreensTest : public DeviceTest {
protected:
    ScreensTest() {
        FHandler =
            qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& text) {
                if (text.contains(".qml"))
                    ADD_FAILURE() << text.toStdString();
            });
        QQuickWindow::setGraphicsApi(QSGRendererInterface::Software);
        Screens.emplace(*Form);
        EXPECT_TRUE(QTest::qWaitForWindowActive(&Screens->Window(), TestPatience));
    }
    ~ScreensTest() override { qInstallMessageHandler(FHandler); }

    /// What has this text, or this sign; the topmost of several.
    static QQuickItem* Find(const QString& text, QQuickItem& item) {
        const QList<QQuickItem*> children = item.childItems();
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (QQuickItem* found = (*child)->isVisible() ? Find(text, **child) : nullptr)
                return found;
        const bool isIt = item.property("text") == text || item.objectName() == text;
        return isIt ? &item : nullptr;
    }
    QQuickItem* Find(const QString& text) { return Find(text, *Screens->Window().contentItem()); }
    bool Shows(const QString& text) {
        return Eventually([&] { return Find(text) != nullptr; });
    }

    void Touch(const QString& text) {
        ASSERT_TRUE(Shows(text)) << text.toStdString();
        QQuickWindow& window = Screens->Window();
        window.grabWindow(); // lays it out
        ASSERT_TRUE(Eventually([&] { return window.property("isSettled").toBool(); }));
        const QPoint place = Place(text);
        QTest::touchEvent(&window, FFinger).press(0, place, &window);
        QTest::touchEvent(&window, FFinger).release(0, place, &window);
    }
    QPoint Place(const QString& text) {
        const QQuickItem& item = *Find(text);
        return item.mapToScene(item.boundingRect().center()).toPoint();
    }
    void TouchKeys(const QString& keys) {
        for (const QChar key : keys)
            Touch(key);
    }
    /// Without a pause between the keys, however busy the machine is.
    void Scan(const QStringList& codes) {
        for (const QChar key : QString(codes.join('\r') + '\r')) {
            QKeyEvent press(QEvent::KeyPress, key == '\r' ? int(Qt::Key_Return) : key.unicode(), {},
                            key);
            QCoreApplication::sendEvent(&Screens->Window(), &press);
        }
    }

    std::optional<TScreens> Screens;

    QPointingDevice* const FFinger = QTest::createTouchDevice();

private:
    QtMessageHandler FHandler = nullptr;
};

TEST_F(ScreensTest, PacksAndShowsAPackage) {
    Scan({Codes.Badge});
    Touch("Creare Pachet");
    Scan({Codes.WindowInWork, Codes.Glass});
    EXPECT_TRUE(Shows("2"));
    const QString name = Value(Codes.WindowInWork, "Denumire").toString();
    EXPECT_TRUE(Shows(name));
    Touch("ABC");
    TouchKeys("PK");
    Touch("123");
    TouchKeys("78");
    Touch("erase");
    Touch("OK");
    EXPECT_TRUE(Shows(TS.rsOKPachetCreat));

    Touch("Înapoi");
    Touch("Conținut Pachet");
    Scan({"PK7"});
    EXPECT_TRUE(Shows(name));
}

TEST_F(ScreensTest, ADeliveryShowsWhatIsLeftToLoad) {
    Scan({Codes.Badge});
    Touch("Livrare după Număr");
    TouchKeys(QString::number(Codes.DeliveryOrder));
    Touch("OK");
    ASSERT_TRUE(Eventually([&] { return Form->Page() == TMainForm::Livrare; }));
    const qsizetype divider = Form->Items().indexOf(QString(50, '_'));
    EXPECT_TRUE(
        Shows(QString("De încărcat: %1").arg(divider < 0 ? Form->Items().size() : divider)));
    Scan({Codes.WindowNotStarted});
    EXPECT_TRUE(Shows(TS.rsNuSeLivreaza));
    EXPECT_TRUE(Shows(Codes.WindowNotStarted));
}

TEST_F(ScreensTest, AnOrderIsChosenAmongThoseThatMatch) {
    Scan({Codes.Badge});
    Touch("Locații Comandă");
    Touch("123");
    Touch("1");
    Touch("OK");
    ASSERT_TRUE(Shows("Alegeți comanda"));
    const QString order = Form->Candidates()[0];
    Touch(order);
    EXPECT_TRUE(Shows("Cod intern " + order));
}

TEST_F(ScreensTest, KeysCountEachFingerAndQuickTouches) {
    Scan({Codes.Badge});
    Touch("Înregistrare Locație");
    Touch("123");
    const auto typed = [&] {
        return Screens->Window().activeFocusItem()->property("text").toString();
    };
    TouchKeys("11");
    QQuickWindow& window = Screens->Window();
    const QPoint two = Place("2"), three = Place("3"), below = Place("Scanează") - QPoint(0, 400);
    QTest::touchEvent(&window, FFinger).press(0, below, &window); // a hand that rests
    QTest::touchEvent(&window, FFinger).stationary(0).press(1, two, &window);
    QTest::touchEvent(&window, FFinger).stationary(0).stationary(1).press(2, three, &window);
    QTest::touchEvent(&window, FFinger).stationary(0).release(1, two, &window).stationary(2);
    QTest::touchEvent(&window, FFinger).stationary(0).release(2, three, &window);
    QTest::touchEvent(&window, FFinger).release(0, below, &window);
    EXPECT_EQ(typed(), "1123");

    Scan({Codes.WindowInWork});
    ASSERT_TRUE(WaitForAnswers());
    EXPECT_EQ(Form->Code(), Codes.WindowInWork) << "a scan takes the place of what was typed";
    EXPECT_EQ(typed(), "");
}

TEST_F(ScreensTest, ADoubleTouchActsOnce) {
    Scan({Codes.Badge});
    Touch("Înregistrare Locație");
    const auto touchTwice = [&](const QString& text) {
        QQuickWindow& window = Screens->Window();
        ASSERT_TRUE(Shows(text));
        window.grabWindow();
        const QPoint place = Place(text);
        Touch(text);
        QTest::touchEvent(&window, FFinger).press(0, place, &window);
        QTest::touchEvent(&window, FFinger).release(0, place, &window);
    };
    touchTwice("ABC");
    EXPECT_TRUE(Find("shift")) << "the keys are there, and not gone again";
    Touch("123");
    TouchKeys("7");
    Network->SetAway(true);
    Network->Cut();
    Touch("OK");
    Scan({""});
    EXPECT_EQ(Form->Unanswered(), QStringList("7")) << "and no empty code after it";
    Network->SetAway(false);
    ASSERT_TRUE(WaitForAnswers());
    touchTwice("Înapoi");
    EXPECT_EQ(Form->Page(), TMainForm::MenuPage) << "and not logged out";
}

TEST_F(ScreensTest, AListIsScrolledByTheButtonsInIt) {
    Scan({Codes.Badge});
    Touch("Locații Comandă");
    Touch("123");
    Touch("1");
    Touch("OK");
    ASSERT_TRUE(Shows("Alegeți comanda"));
    QQuickWindow& window = Screens->Window();
    window.resize(360, 560);
    ASSERT_TRUE(Eventually([&] { return window.property("isSettled").toBool(); }));
    window.grabWindow();
    ASSERT_GT(Form->Candidates().size(), 7);
    const QString order = Form->Candidates()[4];
    const QPoint from = Place(order);
    QTest::touchEvent(&window, FFinger).press(0, from, &window);
    int moved = 0;
    EXPECT_TRUE(Eventually([&] {
        QTest::touchEvent(&window, FFinger).move(0, from - QPoint(0, ++moved), &window);
        return Place(order).y() < from.y() - 10;
    }));
    QTest::touchEvent(&window, FFinger).release(0, from - QPoint(0, moved), &window);
    EXPECT_EQ(Form->Waiting(), 0);
    Touch(order);
    EXPECT_TRUE(Shows("Cod intern " + order));
}

TEST_F(ScreensTest, ADeviceOnItsSideKeepsItsLargeKeys) {
    Screens->Window().resize(640, 360);
    Touch("123");
    ASSERT_TRUE(Shows("7"));
    const QQuickItem& key = *Find("7");
    const QSizeF size = key.mapRectToScene({{}, key.size()}).size();
    EXPECT_GE(std::min(size.width(), size.height()), 45);
}

TEST_F(ScreensTest, AMessageSwallowsNoScan) {
    Scan({Codes.Badge});
    Touch("Înregistrare Locație");
    Form->Dialogs().Show("Atenție");
    Scan({Codes.WindowInWork, "A1"});
    ASSERT_TRUE(WaitForAnswers());
    EXPECT_EQ(Value(Codes.WindowInWork, "Locatie"), "A1");
    EXPECT_TRUE(Find("Atenție")) << "nor does a scan take it away";
    Touch("OK");
    EXPECT_FALSE(Find("Atenție"));
}

TEST_F(ScreensTest, AScannedOffcutDoesNotGetTheProposedLetterTwice) {
    Scan({Codes.Badge});
    Touch("Gestiune Resturi din Optimizare");
    Touch("123");
    Scan({Codes.Offcut});
    ASSERT_TRUE(WaitForAnswers());
    EXPECT_EQ(Form->Code(), Codes.Offcut);
    TouchKeys(Codes.Offcut.mid(1));
    Touch("OK");
    ASSERT_TRUE(WaitForAnswers());
    EXPECT_EQ(Form->Code(), Codes.Offcut);
    EXPECT_EQ(Form->Colour(), mcVerde);
}

TEST_F(ScreensTest, TheCameraReadsABadge) {
    Touch("Scanează");
    EXPECT_NE(Form->Dialogs().Message(), "") << "it has nothing to show";
    Touch("OK");
    const auto bits = ZXing::MultiFormatWriter(ZXing::BarcodeFormat::Code128)
                          .encode(Codes.Badge.toStdString(), 640, 200);
    QImage label(bits.width(), bits.height(), QImage::Format_RGB32);
    for (int y = 0; y < bits.height(); ++y)
        for (int x = 0; x < bits.width(); ++x)
            label.setPixel(x, y, bits.get(x, y) ? 0xFF000000 : 0xFFFFFFFF);
    label.save(Home.filePath("badge.png"));
    Touch("Scanează");
    EXPECT_TRUE(Shows("Creare Pachet"));
    EXPECT_FALSE(Find("camera"));
}

TEST_F(ScreensTest, TheSettingsNeedNoKeyboard) {
    Touch("settings");
    ASSERT_TRUE(Eventually([&] { return Find("back")->mapToScene({}).x() > 406; })) << "it slides";
    Touch("Setări");
    Touch("Niciodată");
    Touch("erase");
    TouchKeys("15");
    Touch("OK");
    EXPECT_TRUE(Shows("15 minute"));
    Touch("back");
    EXPECT_EQ(TPockletSettings().LogoutAuto, 15);
    EXPECT_TRUE(Shows("Scanați ecusonul"));
}

} // namespace
