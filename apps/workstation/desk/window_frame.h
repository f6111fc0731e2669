#pragma once

#include <QWidget>

/// Holds one of the workstation's windows. It is moved by its title, sized by its lower right
/// corner, and fills the desk at a touch. Windows that share a place stand as tabs in its title.
class TWindowFrame : public QWidget {
    Q_OBJECT
public:
    static constexpr int TitleHeight = 38;

    TWindowFrame(QWidget* form, QWidget* desk);

    /// All frames at this place, itself among them; none when it stands alone.
    void SetTabs(const QList<TWindowFrame*>& frames);
    QList<QRect> TabRectangles() const;

    /// Where it stands, or would stand if it didn't fill the desk.
    QRect Place() const { return FUsualPlace.value_or(geometry()); }
    void SetPlace(const QRect& place);
    bool FillsDesk() const { return FUsualPlace.has_value(); }
    void SetFillsDesk(bool fills);
    void SetClosable(bool closable) { FIsClosable = closable; }

signals:
    void TabChosen(TWindowFrame* frame);
    // By the user
    void Moved();
    void Sized();
    void CloseChosen();

protected:
    bool eventFilter(QObject* object, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;

private:
    QRect ButtonRectangle() const;
    QRect CloseRectangle() const; ///< of no width when it has no close box
    bool IsCrowded() const;
    void PaintTitle(QPainter& painter);

    QWidget* FForm;
    QWidget* FGrip;
    QList<TWindowFrame*> FTabs;
    std::optional<QRect> FUsualPlace;
    std::optional<QPoint> FGrabbed; ///< the title's point that is held
    bool FIsMoving = false;
    bool FIsClosable = false;
};
