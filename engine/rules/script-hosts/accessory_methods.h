#pragma once

#include "engine/records/accessory.h"
#include "platform/script/script.h"

#include <QPoint>

class TOVEngineBase;
class TVCLCanvasEml;

// What an accessory's script adds. In a replay the caller's place is empty.

struct TAccessoryCutItem {
    TScriptPlace Caller;
    QString Cod;
    double Lungime;
    double NrBucConsum;
    int NrBucDebitare;
    QString Pozitie;
    double U1, U2;
    QString ColourCategory, Color, ColorCode;
    QString OptiPtConsum;
    double MinOrderQty;
};

struct TAccessoryWeldingFrame {
    TScriptPlace Caller;
    double DimX, DimY;
    QString CodPr, CategorieCuloare, Culoare;
    int NrBuc;
};

struct TAccessoryItem {
    TScriptPlace Caller;
    QString Cod;
    double Cantitate = 0;
    QString ColourCategory, Color, ColorCode;
    int X = 0, Y = 0, WeightGr = 0;
};

using TProcAdaugaArticolConsumDebitare = std::function<double(const TAccessoryCutItem&)>;
using TProcAdaugaRamaSudura = std::function<void(const TAccessoryWeldingFrame&)>;
using TProcAdaugaArticolConsum = std::function<double(const TAccessoryItem&)>;

/// Any may be empty: the script then gets 1 for an article's price.
struct TAccessoryCallbacks {
    TProcAdaugaArticolConsumDebitare AddCutItem = {};
    TProcAdaugaRamaSudura AddWeldingFrame = {};
    TProcAdaugaArticolConsum AddItem = {};
};

enum class TTipFiltruInternDesenAcc { Nedefinit, Int, Ext };

/// Carries out the calls of an accessory's script, as it makes them or from their record.
class TAccessoryMethods {
public:
    struct TTarget {
        TVCLCanvasEml* Canvas = nullptr;
        QPoint Offset = {};
        double Zoom = 1;
        bool IsReplay = false; ///< only then texts are drawn
    };
    TAccessoryMethods(TOVEngineBase& engine, const TAccessoryCallbacks& callbacks,
                      const TTarget& target)
        : FOVEng(engine), FCallbacks(callbacks), FTarget(target) {}

    static QStringList Declarations();

    /// A call with values that are missing or don't convert raises EBadScriptCall and does nothing.
    TScriptValue Perform(const TCacheScriptCall& call, const TScriptPlace& place = {});

    TTipFiltruInternDesenAcc FFiltruDesen = {};       ///< the side that is wanted
    TTipFiltruInternDesenAcc FFiltruDesenCurent = {}; ///< that which the script is drawing

    // The size of all that was drawn; far below 0 when nothing was.
    float Width() const { return FMaxX - FMinX; }
    float Height() const { return FMaxY - FMinY; }

private:
    class TArguments;
    struct TMethod;
    static const std::vector<TMethod>& Methods();

    TScriptValue Line(const TArguments& arguments);
    TScriptValue Polygon(const TArguments& arguments);
    TScriptValue Circle(const TArguments& arguments);
    TScriptValue Rectangle(const TArguments& arguments);
    TScriptValue Brush(const TArguments& arguments);
    TScriptValue Pen(const TArguments& arguments);
    TScriptValue TextOut(const TArguments& arguments);
    TScriptValue Font(const TArguments& arguments);
    TScriptValue DrawImage(const TArguments& arguments);
    TScriptValue Side(const TArguments& arguments);
    TScriptValue AddCutItem(const TArguments& arguments);
    TScriptValue AddWeldingFrame(const TArguments& arguments);
    TScriptValue AddItem(const TArguments& arguments);

    QPointF Zoomed(double x, double y) const;
    QPointF Measured(const QPointF& point); ///< takes it into the size
    QPoint Pixel(const QPointF& point) const;

    TOVEngineBase& FOVEng;
    const TAccessoryCallbacks& FCallbacks;
    TTarget FTarget;
    float FMinX = 1e6f, FMinY = 1e6f, FMaxX = -1e6f, FMaxY = -1e6f;
};

/// A call whose values are missing or don't convert.
class EBadScriptCall : public EConvertError {
public:
    using EConvertError::EConvertError;
};

/// Turns the drawing calls over, for the view from outside.
void MirrorScriptCalls(TScriptCacheCalls& calls, double width, const TScriptLocale& locale);
