#pragma once

#include "foundation/pictures/pictures.h"
#include "platform/data/dataset.h"

#include <QFrame>

enum class TSavedPicture { AsLoaded, JPEG, PNG, ZIP };

/// The picture of a dataset's current row: out of a blob field, or the file of the design data that
/// a text field names.
class TZDDBImage : public QFrame {
    Q_OBJECT
public:
    explicit TZDDBImage(QWidget* parent = nullptr);

    /// Null ends it.
    void SetDataField(TDataSet* dataSet, const QString& fieldName = {});
    TField* Field() const; ///< null without an open dataset
    /// Where the files are that text fields name. Not owned.
    void SetFolderCache(TFolderCache* cache);

    // A row whose text field is empty can have a DXF drawing named after a code:
    // ImageFolder\code.ImageExtension
    QString ImageFolder;
    QString ImageCodeDataField;
    QString ImageExtension;
    QString DefaultDXFFileName() const;
    QString DXFFileNameOrDefault() const;

    bool AutoDisplay = true; ///< off: a double click or Enter loads the picture
    bool Stretch = false;
    bool Center = true;
    bool MaintainAspectRatio = false; ///< of a stretched picture
    int BorderWidth = 0;
    bool ReadOnly = false;
    TSavedPicture SavedPicture = TSavedPicture::AsLoaded;
    int JPGCompressionQuality = 90;

    const TPicture& Picture() const { return FPicture; }
    void LoadPicture(); ///< unless it is loaded
    void ReloadPicture();

    // Changes of the picture are stored with the row.
    void LoadFromStream(const QByteArray& stream);
    void LoadFromFile(const QString& fileName);
    void CopyToClipboard() const;
    void CutToClipboard();
    void PasteFromClipboard();

    QSize sizeHint() const override { return {105, 105}; }

private:
    TDataSet* FDataSet = nullptr;
    QString FFieldName;
    TSubscription FSubscription;
    TFolderCache* FFolderCache = nullptr;
    TPicture FPicture;
};
