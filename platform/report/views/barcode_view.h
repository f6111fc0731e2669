#pragma once

#include "platform/report/views/text/text_layout.h"
#include "platform/report/views/view.h"

/// Bars in a row, or a code of two dimensions. A value that the code can't hold leaves a message in
/// its place, and a warning.
class TBarcodeView : public TReportView {
public:
    QString BarType = QStringLiteral("bcCode39");
    QString Text; ///< the value, unless a field or the expression gives one
    QString Expression;
    double Zoom = 1; ///< report units of a narrow bar
    double WideBarRatio = 2;
    double PixelSize = 4; ///< of a module of two dimensions, before Zoom
    QString ErrorLevel;   ///< "ecL", "ecM", "ecQ" or "ecH"
    bool CalcCheckSum = false;
    bool ShowText = true;
    bool AutoSize = true; ///< the size follows the value; else the code fills the box
    int Rotation = 0;
    int ColorBar = 0;
    THAlign HAlign = THAlign::Left;

    /// The dark parts of a code, in narrow bars; those of a row of bars are 1 high.
    struct TSymbol {
        QList<QRectF> Marks;
        QSizeF Size;
        bool IsRow = true;
        QString Caption; ///< or what is wrong, when there are no marks
    };

    void GetData(IViewData& data) override;
    bool IsPicture() const override { return false; }

protected:
    void DrawContent(const TViewCanvas& canvas) const override;

private:
    bool IsUpright() const { return std::abs(Rotation % 180) == 90; }
    double CaptionHeight() const;
    double ModuleSize() const { return FSymbol.IsRow ? Zoom : Zoom * PixelSize; }
    void DrawCaption(QPainter& painter, const QRectF& box) const;

    TSymbol FSymbol;
};

QStringList BarcodeTypeNames();
void AddBarcodeClasses(TReportClasses& classes);
