#pragma once

#include <QString>

/// A pane, as the script of its kind of glass is told of it.
struct TGlassScriptInput {
    QString GlazingCode = {};
    QString GlazingName = {};
    int GlazingThickness = 0;
    double Price = 0;
    double PriceOfMaterials = 0;
    double LossPercent = 0;
    int Width = 0;
    int Height = 0;
    int Shape = 0; ///< 1 for a rectangle
    bool HasArc = false;
    double MinSurface = 0;
    double Weight = 0; ///< kg
    bool CanSpin = false;
    QString LeftPrCode = {}, RightPrCode = {}, TopPrCode = {}, BottomPrCode = {};
    QString ProfileSeries = {};
    QString SalesAreas = {};
    QString PriceFormattingSet = {};
    bool HasInternalSashBars = false;
    bool HasAppliedSashBars = false;
    QString SquareRemark = {};
};

struct TGlassScriptResult {
    double FinalPrice = 0;
    QString SquareRemark;
    QString ErrorMsg, ErrorPos;
    QString WarningMsg, BlockSaveMsg, BlockReportsMsg, ReportsMsg;
};
