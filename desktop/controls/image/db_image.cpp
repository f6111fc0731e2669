/*
 * Shows one picture field of a dataset's current row and writes changes back. SetDataField()
 * subscribes to the dataset; its notices reach OnNotice(), which calls ReloadPicture() when the
 * row or the field's value differs from what is shown, and LoadPicture() fills FPicture for
 * paintEvent(). Loading a stream, cutting and pasting all go through ChangePicture(), which either
 * encodes the picture into the field or, for a field that names a file, writes that file.
 * FShownValue keeps the control from reloading its own change, and FBefore holds the value that
 * Esc puts back.
 */
#include "desktop/controls/image/db_image.h"

#include "desktop/controls/base/errors.h"
#include "desktop/controls/base/look.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/files/zip.h"
#include "foundation/log/log.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"

#include <QBuffer>
#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QPainter>

namespace {

// Throws when the image can't be written in the format, so a caller doesn't go on to store a
// half-made picture. A quality of -1 leaves the choice to Qt.
QByteArray Encoded(const QImage& image, const char* format, int quality = -1) {
    QByteArray bytes;
    QBuffer buffer(&bytes);
    if (!buffer.open(QIODevice::WriteOnly) || !image.save(&buffer, format, quality))
        throw Exception(QString("The picture can't be written as %1").arg(format));
    return bytes;
}

// For such a field ChangePicture() writes the named file and leaves the field itself alone.
bool NamesFile(const TField& field) {
    return field.Kind() == TFieldKind::WideMemo ||
           (IsTextKind(field.Kind()) && !IsBlobKind(field.Kind()));
}

} // namespace

TZDDBImage::TZDDBImage(QWidget* parent) : QFrame(parent) {
    setFocusPolicy(Qt::StrongFocus);
    setFrameShape(QFrame::NoFrame);
}

void TZDDBImage::SetDataField(TDataSet* dataSet, const QString& fieldName) {
    FDataSet = dataSet;
    FFieldName = fieldName;
    FSubscription = {};
    if (dataSet)
        FSubscription = dataSet->Subscribe([this](TDataSetNotice notice) { OnNotice(notice); });
    ReloadPicture();
}

// Looks the field up on each call, so no field pointer is kept while the dataset closes or
// changes.
TField* TZDDBImage::Field() const {
    return FDataSet && FDataSet->Active() ? FDataSet->FindField(FFieldName) : nullptr;
}

void TZDDBImage::OnNotice(TDataSetNotice notice) {
    if (notice == TDataSetNotice::Destroyed)
        FDataSet = nullptr;
    // The kept value belongs to one row and one edit; Esc must not write it into another.
    if (notice == TDataSetNotice::Scrolled || notice == TDataSetNotice::State)
        FBefore = {};
    // Other fields of the row change too.
    const bool isSameRow = notice == TDataSetNotice::Record || notice == TDataSetNotice::State;
    // After the control's own change FShownValue already equals the field's value, so the picture
    // stays. Notices other than Record and State always reload, which empties the control after
    // Destroyed.
    if (!isSameRow || (Field() && Field()->Value() != FShownValue))
        ReloadPicture();
}

// Which picture

QString TZDDBImage::DefaultDXFFileName() const {
    const TField* code =
        FDataSet && FDataSet->Active() ? FDataSet->FindField(ImageCodeDataField) : nullptr;
    if (!code || code->AsString().isEmpty())
        return {};
    // "Profile" and code "a" with extension "png" give "Profile\a.png"; "Profile/" gives
    // "Profile/a.png", and an empty folder just "a.png".
    const bool needsSeparator =
        !ImageFolder.isEmpty() && !ImageFolder.endsWith('\\') && !ImageFolder.endsWith('/');
    return ImageFolder + (needsSeparator ? "\\" : "") + code->AsString() + '.' + ImageExtension;
}

QString TZDDBImage::DXFFileNameOrDefault() const {
    const TField* field = Field();
    return field && !field->AsString().isEmpty() ? field->AsString() : DefaultDXFFileName();
}

void TZDDBImage::LoadPicture() {
    const TField* field = Field();
    // Once a field is found, FDataSet can't be null, so the order of these tests matters.
    if (FIsLoaded || !field || FDataSet->IsEmpty())
        return;
    TOVLog::SalveazaInLog("Start TZDDBImage.LoadPicture()");
    try {
        FPicture = LoadBitmapFromField(*field, InnerRectangle().size(), DefaultDXFFileName(),
                                       FFolderCache);
    } catch (const Exception& error) {
        // The message is drawn in the picture's place. FIsLoaded stays false, so Enter or a double
        // click tries again.
        FError = error.Message();
    }
    FIsLoaded = FPicture.Type != itNone;
    update();
}

void TZDDBImage::ReloadPicture() {
    FPicture = {};
    FIsLoaded = false;
    FError.clear();
    // Taken even when AutoDisplay is off, since OnNotice() compares later values with it.
    FShownValue = Field() ? Field()->Value() : QVariant();
    if (AutoDisplay)
        LoadPicture();
    update();
}

// Changing it

bool TZDDBImage::CanChange() const {
    const TField* field = Field();
    return !ReadOnly && field && !field->ReadOnly() && !FDataSet->ReadOnly();
}

// Decoding comes first: if it throws, the shown picture and the field stay as they were.
void TZDDBImage::LoadFromStream(const QByteArray& stream) {
    ChangePicture(LoadBitmapFromStream(stream, InnerRectangle().size()));
}

void TZDDBImage::LoadFromFile(const QString& fileName) {
    TOVLog::SalveazaInLog("TZDDBImage.LoadFromFile()");
    LoadFromStream(ReadWholeFile(fileName));
}

void TZDDBImage::ChangePicture(const TPicture& picture) {
    FPicture = picture;
    FIsLoaded = picture.Type != itNone;
    FError.clear();
    update();
    // A picture that may not be stored is still shown, until the next reload replaces it.
    if (!CanChange())
        return;
    if (NamesFile(*Field()))
        return SavePictureFile();
    // Edit() comes before FBefore is taken, because a State notice clears FBefore. Later changes
    // in the same edit keep the first value, so Esc goes back past all of them at once.
    FDataSet->Edit();
    if (!FBefore.isValid())
        FBefore = Field()->Value();
    const QByteArray bytes = PictureForField();
    // Must be set before SetValue(), or a Record notice would find a difference and decode the
    // picture again.
    FShownValue = bytes.isEmpty() ? QVariant() : QVariant(bytes); // it is shown already
    Field()->SetValue(FShownValue);
}

// Empty bytes mean that there is no picture, and ChangePicture() then stores null. ZIP holds a
// packed BMP.
QByteArray TZDDBImage::PictureForField() const {
    const QImage& image = FPicture.Image;
    if (image.isNull())
        return {};
    switch (SavedPicture) {
    case TSavedPicture::JPEG:
        return Encoded(image, "JPG", JPGCompressionQuality);
    case TSavedPicture::PNG:
        return Encoded(image, "PNG");
    case TSavedPicture::ZIP:
        return ArhiveazaStreamZip(Encoded(image, "BMP"));
    default:
        return Encoded(image, "BMP");
    }
}

void TZDDBImage::SavePictureFile() {
    const QString name = DXFFileNameOrDefault();
    // The file gets PNG data whatever extension its name has. An empty picture or an itDXF one
    // writes nothing.
    if (FFolderCache && !name.isEmpty() && !FPicture.Image.isNull() && FPicture.Type != itDXF)
        FFolderCache->SaveFile("Images\\" + name, Encoded(FPicture.Image, "PNG"));
}

// The restored value differs from FShownValue, so the resulting notice reloads the earlier
// picture. FBefore is emptied before SetValue() runs.
void TZDDBImage::TakeBackChange() {
    if (FBefore.isValid() && FDataSet->IsEditing())
        Field()->SetValue(std::exchange(FBefore, {}));
}

void TZDDBImage::CopyToClipboard() const {
    if (!FPicture.Image.isNull())
        QGuiApplication::clipboard()->setImage(FPicture.Image);
}

void TZDDBImage::CutToClipboard() {
    // Checked before copying, so a refused cut leaves the clipboard as it was.
    if (FPicture.Image.isNull() || !CanChange())
        return;
    CopyToClipboard();
    ChangePicture({});
}

void TZDDBImage::PasteFromClipboard() {
    const QImage image = QGuiApplication::clipboard()->image();
    if (!image.isNull() && CanChange())
        ChangePicture({image, itBMP});
}

// Esc and Enter are taken only when they have something to do here. Otherwise QFrame's handler
// lets them travel on to the parent, such as a dialog.
void TZDDBImage::keyPressEvent(QKeyEvent* event) {
    if (event->matches(QKeySequence::Copy))
        CopyToClipboard();
    else if (event->matches(QKeySequence::Cut))
        Attempt(this, [this] { CutToClipboard(); });
    else if (event->matches(QKeySequence::Paste))
        Attempt(this, [this] { PasteFromClipboard(); });
    else if (event->key() == Qt::Key_Escape && FBefore.isValid())
        Attempt(this, [this] { TakeBackChange(); });
    else if ((event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) && !FIsLoaded)
        LoadPicture();
    else
        QFrame::keyPressEvent(event);
}

void TZDDBImage::mouseDoubleClickEvent(QMouseEvent*) {
    LoadPicture();
}

void TZDDBImage::focusInEvent(QFocusEvent* event) {
    QFrame::focusInEvent(event);
    update();
}

void TZDDBImage::focusOutEvent(QFocusEvent* event) {
    QFrame::focusOutEvent(event);
    update();
}

// Drawing it

QRect TZDDBImage::InnerRectangle() const {
    return contentsRect().adjusted(BorderWidth, BorderWidth, -BorderWidth, -BorderWidth);
}

/// A drawing without a size of its own fills the control.
void TZDDBImage::resizeEvent(QResizeEvent*) {
    // The drawing was loaded for the former InnerRectangle() size, so it is read again for the new
    // one.
    if (FPicture.Type == itDXF)
        ReloadPicture();
}

QRect TZDDBImage::PictureRectangle() const {
    const QSize size = FPicture.Image.size();
    const QRect room = Stretch ? InnerRectangle() : contentsRect();
    if (Stretch && !MaintainAspectRatio)
        return room;
    const QSize shown = Stretch ? size.scaled(room.size(), Qt::KeepAspectRatio) : size;
    const QPoint corner = room.topLeft();
    // A 200x100 picture, unstretched and centred in 110x110, starts at (-45, 5); paintEvent()
    // clips what sticks out.
    return Center ? QRect(corner + QPoint((room.width() - shown.width()) / 2,
                                          (room.height() - shown.height()) / 2),
                          shown)
                  : QRect(corner, shown);
}

void TZDDBImage::paintEvent(QPaintEvent* event) {
    QPainter painter(this);
    painter.fillRect(rect(), Look().Surface);
    if (!FPicture.Image.isNull()) {
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.setClipRect(contentsRect());
        painter.drawImage(PictureRectangle(), FPicture.Image);
        // The focus frame runs along the widget's edge, which can lie outside contentsRect().
        painter.setClipping(false);
    } else {
        const TField* field = Field();
        const QString text =
            FError.isEmpty() ? '(' + (field ? field->DisplayLabel() : objectName()) + ')' : FError;
        painter.setPen(FError.isEmpty() ? Look().MutedText : Look().Error);
        painter.drawText(contentsRect(), Qt::AlignCenter | Qt::TextWordWrap, text);
    }
    if (hasFocus()) {
        painter.setPen(Look().Accent);
        // A one pixel pen covers one pixel more than the given width and height, hence the -1.
        painter.drawRect(rect().adjusted(0, 0, -1, -1));
    }
    QFrame::paintEvent(event);
}
