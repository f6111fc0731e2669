#pragma once

#include "platform/report/views/view.h"

/// The sides of its frame, or a line from its corner by its width and height.
class TLineView : public TReportView {
public:
    bool Diagonal = false;
    bool ArrowStart = false, ArrowEnd = false, ArrowSolid = false;
    double ArrowLength = 20, ArrowWidth = 5;

    std::unique_ptr<TReportView> SplitAt(double height) override;
    void Draw(const TViewCanvas& canvas) const override;
    bool IsPicture() const override { return false; }
};

enum class TShapeKind { Rectangle, RoundRectangle, Ellipse, Triangle, Diamond, Rising, Falling };

class TShapeView : public TReportView {
public:
    TShapeKind Shape = TShapeKind::Rectangle;
    int Curve = 0;

    std::unique_ptr<TReportView> SplitAt(double height) override;
    void Draw(const TViewCanvas& canvas) const override;
    bool IsPicture() const override { return false; }
};

enum class TGradientStyle { Horizontal, Vertical, Elliptic, Rectangle, VertCenter, HorizCenter };

class TGradientView : public TReportView {
public:
    int BeginColor = 0xFFFFFF, EndColor = 0x808080;
    TGradientStyle Style = TGradientStyle::Horizontal;

    bool IsPicture() const override { return false; }

protected:
    void DrawContent(const TViewCanvas& canvas) const override;
};

enum class TCheckStyle { Cross, Check, LineCross, Plus };
enum class TUncheckStyle { Empty, Cross, LineCross, Minus };

class TCheckBoxView : public TReportView {
public:
    bool Checked = true;
    QString Expression;
    int CheckColor = 0;
    TCheckStyle CheckStyle = TCheckStyle::Cross;
    TUncheckStyle UncheckStyle = TUncheckStyle::Empty;

    void GetData(IViewData& data) override;
    bool IsPicture() const override { return false; }

protected:
    void DrawContent(const TViewCanvas& canvas) const override;
};

/// The place where the data bands of another page are printed.
class TSubreportView : public TReportView {
public:
    TComponentName Page;
    bool PrintOnParent = false; ///< they become part of its band
};

/// An empty frame in the place of what can't be printed.
class TUnknownView : public TReportView {
public:
    bool IsPicture() const override { return false; }

protected:
    void DrawContent(const TViewCanvas& canvas) const override;
};

void AddFigureClasses(TReportClasses& classes);
