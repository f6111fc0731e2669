#pragma once

#include "platform/report/template/classes.h"
#include "platform/script/value.h"

#include <QRectF>

class QPainter;
class QPainterPath;
class QPen;
class TDataSet;
class TField;

/// Numbers that are known only when the sheets are done stand in texts as these characters.
enum TLateNumber : char16_t { LatePage = 0xFDD0, LateSheet, LateSheetCount };
constexpr bool IsLateNumber(QChar character) {
    return character.unicode() >= LatePage && character.unicode() <= LateSheetCount;
}

/// What a view may ask while its report is prepared.
class IViewData {
public:
    virtual TScriptValue Evaluate(const QString& expression) = 0;
    virtual TDataSet* DataSet(const QString& name) = 0;   ///< null unless it is there and open
    virtual QByteArray ReadFile(const QString& name) = 0; ///< empty, with a warning, when missing
    virtual const TScriptLocale& Locale() const = 0;
    virtual const QString& ScriptText() const = 0;
    virtual void Warn(const QString& text) = 0;

protected:
    ~IViewData() = default;
};

/// Where a view is painted. The painter counts in report units from the sheet's corner.
struct TViewCanvas {
    QPainter& Painter;
    double Scale = 1; ///< pixels of the device for a report unit
};

/// Makes the painter count in the device's pixels for a scope: for drawings in whole pixels.
class TDevicePixels {
public:
    explicit TDevicePixels(const TViewCanvas& canvas);
    ~TDevicePixels();
    TDevicePixels(const TDevicePixels&) = delete;
    TDevicePixels& operator=(const TDevicePixels&) = delete;

    QRect Of(const QRectF& box) const;

private:
    const TViewCanvas& FCanvas;
};

enum class TViewAlign { None, Left, Right, Center, Width, Bottom, Client };
enum class TStretchMode { DontStretch, ActualHeight, MaxHeight };
enum class TShiftMode { DontShift, Always, WhenOverlapped };
enum TViewVisibility { InPreview = 1, InExport = 2, InPrint = 4 };

/// Something that prints. For each row the view gets its data and tells its height; then a copy of
/// it goes to the sheet, and its place and size are put back. The copy draws itself, maybe much
/// later, from its own members alone.
///
/// A host's view derives from it, and is added to the report's classes below "TfrxView",
/// "TfrxStretcheable" or, if it is a TPictureView, "TfrxPictureView".
class TReportView : public TFramedComponent {
public:
    TViewAlign Align = TViewAlign::None;
    TStretchMode StretchMode = TStretchMode::DontStretch;
    TShiftMode ShiftMode = TShiftMode::Always;
    bool Printable = true;
    int Visibility = InPreview | InExport | InPrint;
    QString DataSetName, DataField;

    QRectF Box() const { return {Left, Top, Width, Height}; }
    TField* BoundField(IViewData& data) const; ///< null when it has none

    // Preparing
    virtual void BeginReport() {} ///< before any script has run
    virtual void GetData(IViewData&) {}
    /// The height that its content needs. Asked for each row after GetData, stretching or not.
    virtual double CalcHeight() { return Height; }
    /// Takes back what GetData put in the place of the template's properties.
    virtual void ForgetData() {}
    /// Keeps what fits into the height and answers a view of the rest, as high as that needs. Null
    /// when it can't be divided there.
    virtual std::unique_ptr<TReportView> SplitAt(double /*height*/) { return {}; }
    virtual void SetLateNumber(TLateNumber, int /*value*/) {}

    // Drawing
    /// The background, the content, the frame. The painter's state is put back by the caller.
    virtual void Draw(const TViewCanvas& canvas) const;
    /// False for what an export without pictures still shows.
    virtual bool IsPicture() const { return true; }

protected:
    virtual void DrawContent(const TViewCanvas&) const {}
    void DrawBackground(const TViewCanvas& canvas) const;
    void DrawFrame(const TViewCanvas& canvas) const;
};

QPen FramePen(const TFrameLine& line);
void FillFigure(QPainter& painter, const QPainterPath& figure, const TReportFill& fill);

/// Adds the views that every report knows.
void AddViewClasses(TReportClasses& classes);
