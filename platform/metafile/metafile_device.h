#pragma once

#include <QByteArray>
#include <QPaintDevice>
#include <QSize>

#include <memory>

/// Paint on it with a QPainter, and the drawing becomes an enhanced metafile (EMF) that other
/// programs read.
class TMetafileDevice : public QPaintDevice {
public:
    explicit TMetafileDevice(const QSize& size, int dpi = 96);
    ~TMetafileDevice() override;

    /// The file, once the painter has ended.
    const QByteArray& File() const;

    QPaintEngine* paintEngine() const override;

protected:
    int metric(PaintDeviceMetric metric) const override;

private:
    QSize FSize;
    int FDpi;
    std::unique_ptr<QPaintEngine> FEngine;
};
