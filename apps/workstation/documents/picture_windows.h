#pragma once

#include "apps/workstation/windows/base/work_window.h"

class TNumberButtons;

/// A picture as large as there is room for it.
class TPictureBox : public QWidget {
    Q_OBJECT
public:
    explicit TPictureBox(QWidget* parent = nullptr);

    void ShowPicture(const QByteArray& stream); ///< what is no picture shows nothing

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QByteArray FStream;
    QPixmap FDrawn; ///< at the size of the box
};

/// The first picture of the piece that was read.
class TFormImagine1 : public TWorkWindow {
    Q_OBJECT
public:
    TFormImagine1(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override;
    void Clear() override;

private:
    TPictureBox* PaintBox1;
};

/// Its other pictures, to choose from.
class TFormImagine2 : public TWorkWindow {
    Q_OBJECT
public:
    TFormImagine2(TDataModuleTarkonClient& data, TWorkstationSettings& settings);

    void Refresh() override; ///< shows the second picture
    void Clear() override;

private:
    void ShowPicture(int number);

    TPictureBox* PaintBox1;
    TNumberButtons* FButtons;
};
