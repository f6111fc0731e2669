#pragma once

#include "apps/web-workstation/pictures/picture_pool.h"
#include "platform/web/widgets/views.h"

/// A stored picture, prepared for the place where it shows, also when that gets another size.
class TPreparedImage : public TWebImage {
public:
    explicit TPreparedImage(TPicturePool& pool, const QString& name, TFit fit = TFit::Inside);

    void ShowPicture(const QByteArray& stored, const TOVBorder& border = {});

private:
    void PrepareForPlace();

    const TFit FFit;
    QByteArray FStored;
    TOVBorder FBorder;
    QSize FPixels; ///< that it was prepared for
    TPicturePlace FPlace;
};
