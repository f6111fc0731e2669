#pragma once

#include <QBrush>
#include <QPaintEngine>
#include <QPen>
#include <QTransform>

/// A record under construction: numbers in the order that the format gives them.
class TNewRecord {
public:
    explicit TNewRecord(quint32 type);

    template <typename... TNumbers>
    TNewRecord& Add(TNumbers... numbers) {
        (AddNumber(qint32(numbers)), ...);
        return *this;
    }
    TNewRecord& AddBounds() { return Add(0, 0, -1, -1); } ///< readers work them out
    TNewRecord& AddColor(const QColor& color);
    TNewRecord& AddPoints(const QList<QPoint>& points);
    /// Adds the bytes and fills up to a multiple of four.
    TNewRecord& AddBytes(const QByteArray& bytes);

    quint32 Size() const { return quint32(FBytes.size()); }
    QByteArray Bytes() const; ///< with its length

private:
    void AddNumber(qint32 number);

    QByteArray FBytes;
};

/// Writes what a QPainter draws as records of a metafile.
class TEmfWriter : public QPaintEngine {
public:
    TEmfWriter(const QSize& size, int dpi);

    const QByteArray& File() const { return FFile; }

    bool begin(QPaintDevice* device) override;
    bool end() override;
    Type type() const override { return User; }
    void updateState(const QPaintEngineState& state) override;

    using QPaintEngine::drawPolygon;
    void drawPath(const QPainterPath& path) override;
    void drawPolygon(const QPointF* points, int count, PolygonDrawMode mode) override;
    void drawTextItem(const QPointF& position, const QTextItem& item) override;
    void drawPixmap(const QRectF& target, const QPixmap& pixmap, const QRectF& source) override;
    void drawImage(const QRectF& target, const QImage& image, const QRectF& source,
                   Qt::ImageConversionFlags flags) override;

private:
    void Write(const TNewRecord& record);

    enum TObjectKind { Pen, Brush, Font };
    /// Makes an object current, unless it is so already. `creation` lacks the handle.
    void Select(TObjectKind kind, quint32 type, const TNewRecord& creation);
    void SelectPen(Qt::PenStyle style, Qt::PenCapStyle cap);
    void SelectBrush(const QBrush& brush);

    void DrawPath(const QPainterPath& path, const QBrush& brush);

    // In units of the file
    void WriteClip(const QPainter& painter);
    void WritePath(const QPainterPath& path);
    void WriteLines(const QList<QPolygonF>& lines);
    double Scale() const; ///< of a unit of the painter
    double PenWidth() const;

    const QSize FSize;
    const int FDpi;
    QByteArray FFile;
    quint32 FRecordCount = 0;

    struct TCurrent {
        QByteArray Creation;
        quint32 Handle = 0;
    };
    TCurrent FCurrent[3];

    QPen FPen;
    QBrush FBrush;
    QTransform FTransform;
    int FRop2 = 13;
};
