#pragma once

#include "platform/report/views/view.h"

#include <QImage>

class TMetafile;

/// A PNG, JPEG, BMP, GIF, icon or EMF file, decoded once. Copies share it.
class TReportPicture {
public:
    TReportPicture() = default;
    /// The file may stand behind a class name, as templates store it. Rubbish gives no picture.
    explicit TReportPicture(const QByteArray& data);

    const QByteArray& Data() const { return FData; }
    bool IsEmpty() const { return Size().isEmpty(); }
    QSize Size() const;
    QImage Image() const; ///< a metafile on white
    TReportPicture WithoutColour(const QColor& transparent) const;
    void Draw(QPainter& painter, const QRectF& target) const;

private:
    QByteArray FData;
    QImage FImage;
    std::shared_ptr<const TMetafile> FMetafile;
};

/// A picture of the template, of a blob field or of a file.
class TPictureView : public TReportView {
public:
    TReportPicture Picture;
    QString FileLink; ///< may hold expressions
    bool Stretched = true;
    bool KeepAspectRatio = true;
    bool Center = false;
    bool AutoSize = false;
    bool Transparent = false;
    int TransparentColor = 0xFFFFFF;

    /// Decodes it unless it is the picture that the view has; nothing clears the view.
    void LoadPicture(const QByteArray& file);
    void BeginReport() override { FDesignedLink = FileLink; }
    void GetData(IViewData& data) override;

protected:
    /// The picture that the bound field gives: the bytes of a blob.
    virtual QByteArray FileOf(const TField& field) const;
    void DrawContent(const TViewCanvas& canvas) const override;

private:
    QString FDesignedLink;
    QString FLoadedLink;
};

void AddPictureClass(TReportClasses& classes);
