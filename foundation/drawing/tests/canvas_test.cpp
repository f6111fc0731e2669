/*
 * Draws on small white images through TVCLCanvasEml and checks the pixels that come out. Painted
 * runs a drawing callback on a fresh image, and Ink reduces the result to the rectangle around its
 * dark pixels, so most tests compare places rather than pictures. Another test records the same
 * calls into a TOVDXF and plays them back, to hold the two outputs against each other. Tolerances
 * of a few pixels leave room for fonts and rounding.
 */
#include "foundation/drawing/canvas.h"
#include "foundation/drawing/dxf.h"

#include <QPainter>

#include <gtest/gtest.h>

namespace {

template <typename TDraw>
QImage Painted(TDraw draw, int dpi = 96) {
    QImage image(100, 100, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    TVCLCanvasEml canvas(painter, dpi);
    draw(canvas);
    return image;
}

// Grey values below 128 count as ink, which includes pure red and blue but not the white ground.
// An untouched image gives an empty rectangle.
QRect Ink(const QImage& image) {
    QRect ink;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x)
            if (qGray(image.pixel(x, y)) < 128)
                ink |= QRect(x, y, 1, 1);
    return ink;
}

} // namespace

TEST(Canvas, BoxesLeaveOutTheirRightAndBottomEdge) {
    // The corners 10, 20 and 40, 60 cover the pixels 10 to 39 and 20 to 59, whichever corner is
    // named first.
    const QRect expected(10, 20, 30, 40);
    EXPECT_EQ(Ink(Painted([](auto& canvas) { canvas.Rectangle(10, 20, 40, 60); })), expected);
    EXPECT_EQ(Ink(Painted([](auto& canvas) { canvas.Rectangle(40, 60, 10, 20); })), expected);
}

TEST(Canvas, ColoursComeInBothForms) {
    const QImage image = Painted([](TVCLCanvasEml& canvas) {
        canvas.RAREziva.SetStyle(bsClear);
        // As a plain number the red is in the lowest byte, so this is red and not blue.
        canvas.RAREziva.SetColor(0x0000FF); // makes it solid again
        canvas.FillRect(QRect(0, 0, 50, 100));
        canvas.RAREziva.SetColor(Qt::blue);
        canvas.FillRect(QRect(50, 0, 50, 100));
    });
    EXPECT_EQ(image.pixelColor(10, 10), QColor(Qt::red));
    EXPECT_EQ(image.pixelColor(60, 10), QColor(Qt::blue));
    EXPECT_EQ(TCuloareDesen(TColor(0xFF000008)), QColor(Qt::black));
    EXPECT_EQ(TCuloareDesen(TColor(0xFF000005)), QColor(Qt::white));
}

TEST(Canvas, ArcsRunCounterClockwise) {
    // The box covers the pixels 10 to 90 both ways, with its centre at 50. From the right end to
    // the left one the arc passes over the top; with the ends exchanged it passes below.
    const QRect box(10, 10, 81, 81);
    const QRect upper = Ink(Painted([&](auto& canvas) { canvas.Arc(box, {90, 50}, {10, 50}); }));
    EXPECT_EQ(upper.top(), 10);
    EXPECT_NEAR(upper.bottom(), 50, 1);
    const QRect lower = Ink(Painted([&](auto& canvas) { canvas.Arc(box, {10, 50}, {90, 50}); }));
    EXPECT_EQ(lower.bottom(), 90);
}

TEST(Canvas, AnInvertingPenLeavesNoTraceTheSecondTime) {
    const QImage image = Painted([](TVCLCanvasEml& canvas) {
        canvas.RARAze.SetMode(pmNot);
        canvas.RARAze.SetWidth(3);
        // The horizontal line is drawn twice and cancels itself, the vertical one once. The pixels
        // checked below lie away from the crossing, where the lines would mix.
        canvas.Line(10, 50, 90, 50);
        canvas.Line(10, 50, 90, 50);
        canvas.Line(50, 10, 50, 90);
    });
    EXPECT_EQ(image.pixelColor(20, 50), QColor(Qt::white));
    EXPECT_EQ(image.pixelColor(50, 20), QColor(Qt::black));
}

TEST(Canvas, TextsStandWhereTheyAreAsked) {
    // Measured inside the callback, since it takes a canvas to measure, and kept for the checks
    // after it.
    int width = 0, height = 0;
    const auto ink = [&](auto draw) {
        return Ink(Painted([&](TVCLCanvasEml& canvas) {
            width = canvas.TextWidth("HHH");
            height = canvas.TextHeight("HHH");
            draw(canvas);
        }));
    };
    const QRect left = ink([](auto& canvas) { canvas.TextOut(10, 10, "HHH"); });
    EXPECT_NEAR(left.left(), 11, 1);
    EXPECT_NEAR(left.width(), width, 3);
    EXPECT_GT(left.top(), 10);
    EXPECT_LT(left.bottom(), 10 + height);
    const QRect right = ink([](TVCLCanvasEml& canvas) {
        canvas.SetTextAlign(taRight);
        canvas.TextOut(90, 10, "HHH");
    });
    EXPECT_NEAR(right.right(), 88, 1);
    // With the last argument true, the turned text is centred on the point; without it, the text
    // starts there and runs upwards, to the right of x = 50. Turned, its height is the width
    // measured before.
    const QRect turned = ink([](auto& canvas) { canvas.AfiseazaTextRotit90(50, 50, "HHH", true); });
    EXPECT_NEAR(turned.center().x(), 50, 1);
    EXPECT_NEAR(turned.center().y(), 50, 1);
    EXPECT_NEAR(turned.height(), width, 3);
    const QRect upwards = ink([](auto& canvas) { canvas.AfiseazaTextRotit90(50, 50, "HHH"); });
    EXPECT_NEAR(upwards.bottom(), 48, 1);
    EXPECT_GT(upwards.left(), 50);
}

TEST(Canvas, DashesAndHatchesGrowWithTheResolution) {
    const auto pieces = [](int dpi) {
        const QImage image = Painted(
            [](TVCLCanvasEml& canvas) {
                canvas.RARAze.SetStyle(psDot);
                canvas.Line(0, 50, 99, 50);
            },
            dpi);
        int count = 0;
        // A dot changes the colour twice along the row, once at either end, so half the changes
        // are the number of dots.
        for (int x = 1; x < 100; ++x)
            count += image.pixel(x, 50) != image.pixel(x - 1, 50);
        return count / 2;
    };
    // Whole-number division: about 16 dots are expected at 96 dpi and 5 at 192.
    EXPECT_NEAR(pieces(96), 100 / 6, 1);
    EXPECT_NEAR(pieces(192), 100 / 20, 1);
}

TEST(Canvas, ARecordedDrawingHasTheSameLines) {
    // Seven shapes, since MoveTo only sets where LineTo starts. The clear brush leaves outlines.
    const auto draw = [](TVCLCanvasEml& canvas) {
        canvas.RAREziva.SetStyle(bsClear);
        canvas.Rectangle(5, 5, 96, 96);
        canvas.MoveTo(5, 5);
        canvas.LineTo(95, 95);
        canvas.Polygon({{10, 50}, {30, 50}, {20, 70}});
        canvas.Ellipse(60, 10, 91, 26);
        canvas.Circle(75, 50, 12);
        canvas.Arc(QRect(40, 70, 41, 41), {80, 90}, {40, 90}, {60, 90, 20});
        canvas.Chord(QRect(10, 75, 21, 21), {30, 85}, {10, 85});
    };
    TOVDXF document;
    TVCLCanvasEml recorder(document);
    draw(recorder);
    EXPECT_EQ(document.Count(), 7);
    // Neither a filled area nor a white line is recorded, so the count has to stay at 7.
    recorder.FillRect(QRect(0, 0, 50, 50));
    recorder.RARAze.SetColor(Qt::white);
    recorder.Line(0, 0, 10, 10);
    EXPECT_EQ(document.Count(), 7);

    const QImage painted = Painted(draw);
    const QImage played =
        Painted([&](TVCLCanvasEml& canvas) { document.Draw(canvas, 25.4, 0, 0, 0, 0, 1); });
    int different = 0;
    for (int y = 0; y < 100; ++y)
        for (int x = 0; x < 100; ++x)
            different += painted.pixel(x, y) != played.pixel(x, y);
    // Out of 10000 pixels, a few may differ by rounding.
    EXPECT_LT(different, 30);
}

TEST(Canvas, TheLastBrushPictureComesBack) {
    QImage picture(4, 4, QImage::Format_RGB32);
    picture.fill(Qt::red);
    const QImage image = Painted([&](TVCLCanvasEml& canvas) {
        canvas.SetBrushBitmap(picture, "Stejar");
        // Resetting must stop the picture from being painted but keep it and its name, so that it
        // can be set again without being passed anew.
        canvas.ResetBrushBitmap();
        canvas.FillRect(QRect(0, 0, 50, 100));
        EXPECT_EQ(canvas.LastBrushBitmapName(), QString("Stejar"));
        canvas.SetLastBrushBitmap();
        canvas.FillRect(QRect(50, 0, 50, 100));
    });
    EXPECT_EQ(image.pixelColor(10, 10), QColor(Qt::white));
    EXPECT_EQ(image.pixelColor(60, 10), QColor(Qt::red));
}
