/*
 * Shows an element's pictures in two windows: one for the first picture, one with buttons for the
 * others. Both hand a stream to a TPictureBox, which draws it only when it is painted and keeps
 * the result as a pixmap. Reading the data can fail in the windows, whereas drawing errors are
 * caught in the box.
 */
#include "apps/workstation/documents/picture_windows.h"

#include "apps/workstation/documents/number_buttons.h"
#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/look.h"
#include "foundation/pictures/pictures.h"

#include <QHBoxLayout>
#include <QPainter>

namespace {

constexpr int Margin = 15;

QHBoxLayout* NewLayout(QWidget* window) {
    auto* layout = new QHBoxLayout(window);
    layout->setContentsMargins(2, 2, 2, 2);
    layout->setSpacing(2);
    return layout;
}

} // namespace

TPictureBox::TPictureBox(QWidget* parent) : QWidget(parent) {
    // The pixmap covers the whole box, so Qt needn't clear it before.
    setAttribute(Qt::WA_OpaquePaintEvent);
}

void TPictureBox::ShowPicture(const QByteArray& stream) {
    FStream = stream;
    // Without this, a new picture for a box of the same size would never be drawn, as paintEvent
    // compares only sizes.
    FDrawn = {};
    update();
}

/// A picture that can't be drawn says so in its place.
void TPictureBox::paintEvent(QPaintEvent*) {
    // Real pixels keep the picture sharp on scaled screens: 400 x 300 at a ratio of 1.5 gives 600
    // x 450.
    const QSize pixels = size() * devicePixelRatioF();
    if (FDrawn.size() != pixels) {
        FDrawn = QPixmap(pixels);
        FDrawn.setDevicePixelRatio(devicePixelRatioF());
        FDrawn.fill(Look().Surface);
        QPainter painter(&FDrawn);
        try {
            DeseneazaImagineDinStream(FStream, painter, rect(), true, 0, Margin);
        } catch (const Exception& error) {
            // The message goes into the pixmap too, so a bad picture isn't tried again until the
            // size or the picture changes.
            painter.setPen(Look().MutedText);
            painter.drawText(rect().adjusted(Margin, Margin, -Margin, -Margin),
                             Qt::AlignCenter | Qt::TextWordWrap, error.Message());
        }
    }
    QPainter(this).drawPixmap(0, 0, FDrawn);
}

TFormImagine1::TFormImagine1(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), PaintBox1(new TPictureBox) {
    NewLayout(this)->addWidget(PaintBox1);
}

void TFormImagine1::Refresh() {
    // Index 0 is the first picture, which has no button in the other window.
    PaintBox1->ShowPicture(Data.CreateBlobStreamImagine(0));
}

void TFormImagine1::Clear() {
    PaintBox1->ShowPicture({});
}

TFormImagine2::TFormImagine2(TDataModuleTarkonClient& data, TWorkstationSettings& settings)
    : TWorkWindow(data, settings), PaintBox1(new TPictureBox), FButtons(new TNumberButtons(2, 5)) {
    QHBoxLayout* layout = NewLayout(this);
    layout->addWidget(FButtons);
    layout->addWidget(PaintBox1, 1);
    connect(FButtons, &TNumberButtons::Pressed, this,
            [this](int number) { Attempt(this, [&] { ShowPicture(number); }); });
}

void TFormImagine2::Refresh() {
    // Starts with the lowest of its buttons, 2 to 5.
    ShowPicture(2);
}

void TFormImagine2::ShowPicture(int number) {
    FButtons->SetDown(number);
    Clear(); // in case this one can't be read
    // Button 2 stands for index 1, since the data counts from 0.
    PaintBox1->ShowPicture(Data.CreateBlobStreamImagine(number - 1));
}

void TFormImagine2::Clear() {
    PaintBox1->ShowPicture({});
}
