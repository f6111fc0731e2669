/*
 * Drives the boxes over a drawing as a user would, by clicks and keys, and checks the window that
 * results. The fixture puts its picture on a label, and each Draw hands the new list of edits to
 * the boxes lying on it. Tests find a box by the text it shows, so a text that has changed must be
 * used in the next search.
 */
#include "desktop/controls/drawing-edits/edit_boxes.h"
#include "engine/core/report_definitions.h"
#include "engine/core/settings/settings.h"
#include "engine/design/articles/item_articles.h"
#include "engine/editing/tests/host.h"

#include <QLabel>
#include <QPushButton>
#include <QTest>

namespace {

class EditBoxes : public TEditingHost {
protected:
    EditBoxes() {
        Surface.resize(Picture.size());
        Surface.show();
    }

    // The base class draws first, as that fills Picture and Edits, which are then put on the
    // surface.
    void Draw() override {
        TEditingHost::Draw();
        Surface.setPixmap(QPixmap::fromImage(Picture));
        Boxes->Show(Edits);
    }

    QList<TEditButtonRight*> Shown() const {
        auto boxes = Surface.findChildren<TEditButtonRight*>();
        // isHidden tells whether a box itself was hidden, whatever the state of the window around
        // it.
        boxes.removeIf([](const QWidget* box) { return box->isHidden(); });
        return boxes;
    }

    TEditFloat& Showing(const QString& text) const {
        for (const TEditButtonRight* box : Shown())
            if (box->Text() == text)
                return box->Edit().Edit();
        // Throwing ends the test with the missing text, and lets EXPECT_NO_THROW check that a box
        // exists.
        throw Exception("No box shows " + text);
    }

    void TypeOver(const QString& text, const QString& keys) {
        TEditFloat& edit = Showing(text);
        QTest::mouseClick(&edit, Qt::LeftButton);
        QTest::keyClicks(&edit, keys);
        QTest::keyClick(&edit, Qt::Key_Return);
    }

    QLabel Surface;
    // Owned by Surface through its QObject parent, so nothing deletes it here. Surface must be
    // declared before it.
    TEditBoxes* Boxes = new TEditBoxes(Surface, [this] { return &Window(); });
};

} // namespace

TEST_F(EditBoxes, AFormulaAndEnterResizeTheWindow) {
    Open("mullion-and-sash");
    TypeOver("1500", "1500+");
    // An unfinished formula changes nothing and stays in the box, which is why the next line looks
    // for "1500+".
    EXPECT_THAT(Steps, testing::IsEmpty());
    TypeOver("1500+", "1500+35");
    EXPECT_NEAR(Window().TotalWidth(), 1535, 0.01);
    EXPECT_NO_THROW(Showing("1535"));
}

TEST_F(EditBoxes, ArrowsMoveAHandleByAMillimetre) {
    LetHandlesSlide();
    Open("tilt-and-turn");
    const double height = Edits.Find(TEditKind::CotaManer)->Value;
    TEditFloat& box = Showing(QString::number(height));
    // Three steps up and one down leave the handle 2 mm higher. The same box is used throughout,
    // so it has to survive the redraws between the steps.
    for (const Qt::Key key : {Qt::Key_Up, Qt::Key_Up, Qt::Key_Up, Qt::Key_Down})
        QTest::keyClick(&box, key);
    EXPECT_EQ(box.NumericValue(), height + 2);
}

TEST_F(EditBoxes, AMullionsLengthIsTypedInInchesAndItsAngleInDegrees) {
    Engine.DefRapoarte().swDesenInSistemImperial = true;
    AddMullions(RootOf(Open("fixed")), {254});
    // The mullion at 254 mm leaves a length of 10 inches; typing 20 must give 20 × 25.4 = 508 mm.
    Click({254, 500});
    TypeOver("10", "20");
    EXPECT_EQ(Steps, QStringList{"508"});
    Undo();
    Draw();
    TypeOver("90°", "82.5");
    EXPECT_NO_THROW(Showing("82" + QLocale().decimalPoint() + "5°"));
}

TEST_F(EditBoxes, AreUsedAgainAndOfferTheProfiles) {
    Engine.SetariOV().SetariDiverse_cbxPermiteSchimbProfile = true;
    Open("mullion-and-sash");
    Click({1100, 700});
    const auto all = Shown();
    // Profile buttons are direct children of the surface, which keeps out buttons inside the
    // boxes. The loop runs over a list made beforehand, so a redraw caused by the click doesn't
    // disturb it.
    for (QPushButton* button : Surface.findChildren<QPushButton*>(Qt::FindDirectChildrenOnly))
        if (button->text() == "B70.301") {
            ProfileToChoose = "B70.305";
            button->click();
        }
    EXPECT_EQ(CodBandou(Window()), "B70.305");

    DeselecteazaTotul(Window());
    Draw();
    EXPECT_LT(Shown().size(), all.size());
    Click({1100, 700});
    // Equal lists of pointers show that the second selection got the same boxes back and made no
    // new ones.
    EXPECT_EQ(Surface.findChildren<TEditButtonRight*>(), all);
}
