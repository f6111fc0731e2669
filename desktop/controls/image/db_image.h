#pragma once

#include "foundation/pictures/pictures.h"
#include "platform/data/dataset.h"

#include <QFrame>

/// How a changed picture is written into its field.
enum class TSavedPicture { BMP, JPEG, PNG, ZIP };

/// The picture of a dataset's current row: out of a blob field, or the file of the design data that
/// a text field names. One that can't be read says so in its place.
///
/// Enter or a double click loads a picture that waits for it; the clipboard's keys work, and Esc
/// takes a change back. What is set below counts from the next picture on.
class TZDDBImage : public QFrame {
    Q_OBJECT
public:
    explicit TZDDBImage(QWidget* parent = nullptr);

    /// Null ends it.
    void SetDataField(TDataSet* dataSet, const QString& fieldName = {});
    TField* Field() const; ///< null without an open dataset
    /// Where the files are that text fields name. Not owned.
    void SetFolderCache(TFolderCache* cache) { FFolderCache = cache; }

    // A row whose text field is empty can have a DXF drawing named after a code:
    // ImageFolder\code.ImageExtension
    QString ImageFolder;
    QString ImageCodeDataField;
    QString ImageExtension;
    QString DefaultDXFFileName() const;
    QString DXFFileNameOrDefault() const;

    bool AutoDisplay = true; ///< off: pictures wait to be loaded
    bool Stretch = false;
    bool Center = true;
    bool MaintainAspectRatio = false; ///< of a stretched picture
    int BorderWidth = 0;
    bool ReadOnly = false;
    TSavedPicture SavedPicture = TSavedPicture::BMP;
    int JPGCompressionQuality = 90;

    const TPicture& Picture() const { return FPicture; }
    QRect PictureRectangle() const; ///< where it is drawn
    void LoadPicture();             ///< unless it is loaded
    void ReloadPicture();

    // These change the field of the current row. The picture that a text field names is written to
    // its file at once.
    void LoadFromStream(const QByteArray& stream);
    void LoadFromFile(const QString& fileName);
    void CopyToClipboard() const;
    void CutToClipboard();
    void PasteFromClipboard();

    QSize sizeHint() const override { return {105, 105}; }

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    void OnNotice(TDataSetNotice notice);
    QRect InnerRectangle() const;
    bool CanChange() const;
    void ChangePicture(const TPicture& picture);
    QByteArray PictureForField() const;
    void SavePictureFile();
    void TakeBackChange();

    TDataSet* FDataSet = nullptr;
    QString FFieldName;
    TSubscription FSubscription;
    TFolderCache* FFolderCache = nullptr;
    TPicture FPicture;
    bool FIsLoaded = false;
    QString FError;       ///< why there is no picture
    QVariant FShownValue; ///< of the field
    QVariant FBefore;     ///< of the field, before the picture was changed
};
