/*
 * Makes up a dataset of windows and renders from it. The constructor fills the rows, Read finds
 * one by code and marks it, and one shared routine draws a window either into a PNG, for a given
 * row, or into a PDF, for the current row. The WAV beep is computed and needs no data. Rendering
 * leaves the dataset as it is, while Read moves its current row.
 */
#include "platform/web/example/sample_plant.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QPdfWriter>

#include <cmath>

namespace {

constexpr int WindowCount = 2000;

// Scales the window to fit in 80% of the room, keeping its proportions, and centres it. For 700 x
// 900 in a 900 x 720 image the scale is min(720 / 700, 576 / 900) = 0.64, which gives 448 x 576
// with a profile of 32.
void Draw(QPainter& painter, const QSizeF& room, int width, int height) {
    const double scale = std::min(room.width() * 0.8 / width, room.height() * 0.8 / height);
    const QSizeF size(width * scale, height * scale);
    const QRectF frame(
        QPointF((room.width() - size.width()) / 2, (room.height() - size.height()) / 2), size);
    const double profile = size.width() / 14;
    painter.setPen(QPen(QColor("#33475b"), size.width() / 150));
    painter.setBrush(Qt::white);
    painter.drawRect(frame);
    const int sashes = width > 1300 ? 2 : 1;
    for (int i = 0; i < sashes; i++) {
        const double sashWidth = (frame.width() - profile) / sashes;
        const QRectF sash(frame.left() + profile / 2 + i * sashWidth, frame.top() + profile / 2,
                          sashWidth, frame.height() - profile);
        const QRectF glass = sash.adjusted(profile, profile, -profile, -profile);
        painter.setBrush(Qt::white);
        painter.drawRect(sash);
        painter.setBrush(QColor("#cfe3f1"));
        painter.drawRect(glass);
        // The two lines run from the hinge side to the handle; a second sash is mirrored, so both
        // handles meet in the middle.
        const double hinge = i == 0 ? glass.left() : glass.right();
        const double handle = i == 0 ? glass.right() : glass.left();
        painter.drawPolyline(QPolygonF{QPointF(hinge, glass.top()),
                                       QPointF(handle, glass.center().y()),
                                       QPointF(hinge, glass.bottom())});
    }
}

} // namespace

TSamplePlant::TSamplePlant() {
    // The order matters: Drawing reads width and height as fields 2 and 3, and the station page
    // reads the code as field 0.
    FWindows.FieldDefs() = {
        {"Cod", TFieldKind::WideString, 20},    {"Denumire", TFieldKind::WideString, 60},
        {"Latime", TFieldKind::Int32},          {"Inaltime", TFieldKind::Int32},
        {"Pachet", TFieldKind::WideString, 20}, {"Observatii", TFieldKind::WideMemo},
        {"Citit", TFieldKind::WideString, 1}};
    FWindows.SetLogChanges(false);
    FWindows.CreateDataSet();
    const TControlsDisabler quiet(FWindows);
    for (int i = 0; i < WindowCount; i++) {
        FWindows.Append();
        FWindows.FieldByName("Cod").SetValue(QString("F%1").arg(100'001 + i));
        FWindows.FieldByName("Denumire")
            .SetValue(QString("%1 %2").arg(i % 5 == 4 ? "Ușă balcon" : "Fereastră").arg(i + 1));
        // The remainder is taken after the product: 700 to 1799, such as 710 for i = 30.
        FWindows.FieldByName("Latime").SetValue(700 + i * 37 % 1100);
        FWindows.FieldByName("Inaltime").SetValue(i % 5 == 4 ? 2100 : 900 + i * 53 % 700);
        if (i % 7 == 3)
            FWindows.FieldByName("Observatii").SetValue("Geam mat\nMâner alb");
        FWindows.Post();
    }
    FWindows.First();
}

bool TSamplePlant::Read(const QString& code) {
    if (!FWindows.Locate("Cod", code, TLocateOption::CaseInsensitive))
        return false;
    FWindows.Edit();
    FWindows.FieldByName("Citit").SetValue("X");
    FWindows.Post();
    return true;
}

QByteArray TSamplePlant::Drawing(const TRowView& window) const {
    QImage image(900, 720, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    Draw(painter, image.size(), int(window.AsInt64(2)), int(window.AsInt64(3)));
    painter.end();
    QBuffer png;
    image.save(&png, "PNG");
    return png.data();
}

QByteArray TSamplePlant::Sound() {
    constexpr int SampleRate = 8000;
    constexpr quint32 Size = SampleRate / 5;
    QByteArray wav;
    QDataStream stream(&wav, QIODevice::WriteOnly);
    stream.setByteOrder(QDataStream::LittleEndian);
    stream.writeRawData("RIFF", 4);
    // Counts what follows these 8 bytes: 36 of header and 1600 samples, 0.2 seconds.
    stream << 36 + Size;
    stream.writeRawData("WAVEfmt ", 8);
    stream << quint32(16) << quint16(1) << quint16(1) << quint32(SampleRate) << quint32(SampleRate)
           << quint16(1) << quint16(8);
    stream.writeRawData("data", 4);
    stream << Size;
    // Unsigned samples around 128, fading to silence; 90 keeps them between 38 and 218.
    for (quint32 i = 0; i < Size; i++)
        stream << quint8(128 + 90 * std::sin(i * 0.7) * (1 - double(i) / Size));
    return wav;
}

QByteArray TSamplePlant::Document() const {
    QBuffer pdf;
    pdf.open(QIODevice::WriteOnly);
    QPdfWriter writer(&pdf);
    writer.setTitle(FWindows.FieldByName("Denumire").AsString());
    QPainter painter(&writer);
    const QSizeF page(writer.width(), writer.height());
    Draw(painter, page, FWindows.FieldByName("Latime").AsInteger(),
         FWindows.FieldByName("Inaltime").AsInteger());
    // Ends the PDF, so that the buffer is complete before it is read.
    painter.end();
    return pdf.data();
}
