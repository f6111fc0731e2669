/*
 * Checks the placing of pictures, the handling of input that can't be shown, and the skipping of
 * outdated requests in the pool. Plain red pictures are made in memory, so their place can be
 * found again by colour after the JPEG encoding.
 */
#include "apps/web-workstation/pictures/picture_pool.h"
#include "apps/web-workstation/pictures/picture_preparation.h"
#include "platform/testing/wait.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QImage>
#include <QThread>

#include <gtest/gtest.h>

namespace {

QByteArray RedPng(int width, int height) {
    QImage image(width, height, QImage::Format_RGB32);
    image.fill(Qt::red);
    QBuffer png;
    image.save(&png, "PNG");
    return png.data();
}

/// Where the red picture lies on its canvas.
QRect RedPart(const QImage& canvas) {
    // JPEG blurs the edge between red and white, so green is compared with a middle value instead
    // of 0. The rectangle grows to enclose each red pixel.
    QRect part;
    for (int y = 0; y < canvas.height(); y++)
        for (int x = 0; x < canvas.width(); x++)
            if (canvas.pixelColor(x, y).green() < 128)
                part |= QRect(x, y, 1, 1);
    return part;
}

} // namespace

TEST(PicturePreparation, PlacesPicturesOnTheirCanvas) {
    const struct {
        QSize Pixels;
        TOVBorder Border;
        QSize Canvas;
        QPoint Place;
    } cases[] = {
        {{400, 100}, {}, {210, 60}, {55, 5}}, // 200 × 50, and 5 on each side
        {{100, 100}, {}, {110, 110}, {5, 30}},
        {{400, 0}, {10, 10, 0, 0}, {120, 50}, {10, 0}},
        {{400, 0}, {0, 0, 20, 20}, {100, 70}, {0, 10}},
        {{400, 0}, {-80, -80, 0, 0}, {100, 50}, {-80, 0}}, // no canvas is left
    };
    for (const auto& [pixels, border, size, place] : cases) {
        const QImage canvas =
            QImage::fromData(PregatesteImagineJPEG(RedPng(100, 50), pixels, border), "JPEG");
        EXPECT_EQ(canvas.size(), size);
        // Only the part on the canvas can be found: a picture at -80 shows its last 20 columns, at
        // (0, 0).
        EXPECT_EQ(RedPart(canvas), QRect(place, QSize(100, 50)) & canvas.rect());
    }
}

TEST(PicturePreparation, LeavesAloneWhatIsNoPicture) {
    EXPECT_EQ(PregatesteImagineJPEG("abc", {100, 0}), QByteArray());
    EXPECT_EQ(PregatesteImagineJPEG("a text", {100, 0}), QByteArray("a text"));
    // Forty bytes keep the PNG signature, so this is treated as a picture, but a damaged one.
    EXPECT_EQ(PregatesteImagineJPEG(RedPng(9, 9).left(40), {100, 0}), QByteArray());
    // A million percent makes the canvas 1,000,100 pixels wide, far beyond the limit.
    const TOVBorder hostile(1'000'000, 0, 1'000'000, 0);
    EXPECT_EQ(PregatesteImagineJPEG(RedPng(100, 50), {100, 0}, hostile), QByteArray());
}

TEST(PicturePool, SkipsWhatIsOvertaken) {
    TPicturePool pool;
    QList<int> widths;
    {
        TPicturePlace place(
            pool, [&](const QByteArray& jpeg) { widths += QImage::fromData(jpeg).width(); });
        // No events are processed during this loop, so an answer that is already queued is dropped
        // when the next request replaces its receiver.
        for (int width = 1; width <= 30; width++)
            place.Prepare(RedPng(width, 5), {100, 0});
        EXPECT_TRUE(Eventually([&] { return !widths.isEmpty(); }));
        EXPECT_EQ(widths, QList<int>{30});
        place.Prepare(RedPng(40, 5), {100, 0});
    } // nobody is left to show it
    // Gives the thread time to finish, so that an answer wrongly kept would be delivered by the
    // next line.
    QThread::msleep(50);
    QCoreApplication::processEvents();
    EXPECT_EQ(widths, QList<int>{30});
}
