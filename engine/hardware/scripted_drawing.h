#pragma once

#include "engine/hardware/flip.h"
#include "foundation/text/string_list.h"

#include <optional>

class TDataSet;
class TVCLCanvasEml;

// The older way to draw hardware, which doesn't look at a sash's set: a script of the catalogue
// places drawings of articles on the rebate's rectangle.

/// A sash as the older drawing knows it.
struct TScriptedSash {
    TVCLCanvasEml& Suprafata;
    double DPI = 96;
    double Scara = 1;
    TPointD Dep = {};                 ///< the pixel of the rebate's top left corner
    std::optional<double> DepX2 = {}; ///< and its X on the second leaf, if there is one
    double DHW = 0;                   ///< pixels from there down to the window's bottom
    int LatFalt = 0;
    int InaltFalt = 0;
    int LatFalt2 = 0;
    bool swDeschidereOpusaX = false; ///< the script was written for the opposite opening
    bool swDeschidereOpusaY = false;
};

/// Where a script puts an article.
struct TScriptedPlace {
    TPointD Dep = {};             ///< the pixel of the article's origin
    TPointD Final = {};           ///< the same in millimetres on the leaf
    TPointD FinalSize = {-1, -1}; ///< -1 stands for the article's own width or height
    TFlipTypes Flip = {};
};

/// Draws the texts of the catalogue's table of article drawings.
///
///   commands   MoveTo(x, y)   LineTo(x, y)   Ellipse(box)   Rectangle(box)
///              Arc(box, start, end)   Chord(box, start, end)   TextOut(x, y, text)
///              Brush(colour, CLEAR or SOLID)   Pen(colour)   Font(size, name, colour, style)
///   names      OW, OH, FX, FY, FW, FH, RW, RH, or written out: OrigWidth, FinalX, RabbetHeight…;
///              then the variables
class TDesenArtFeronerie {
public:
    TStringList Variabile; ///< `name=expression`, as scripts set them

    /// The article that the table stands on.
    void DeseneazaArticolFeronerie(const TScriptedSash& sash, const TScriptedPlace& place,
                                   const TDataSet& cdsDesenArt) const;
};

/// Runs the scripts of the catalogue's table of set drawings. Variables last as long as the
/// article drawer does.
///
///   commands   Draw(code, x, y, width, height, flags O, V and D)   Draw2(…) on the second leaf
///              Set(name, expression)
///   names      RW, RH, RW2, DHW, RabbetWidth, RabbetHeight, RabbetWidth2
class TDesenSetFeronerie {
public:
    explicit TDesenSetFeronerie(TDesenArtFeronerie& articles) : FDesenArtFer(articles) {}

    /// The scripts of all rows whose ranges hold the sash, or only the one given. True when some
    /// command was carried out.
    bool DeseneazaSetFeronerie(const TScriptedSash& sash, const TDataSet& cdsDesenSetFer,
                               TDataSet& cdsDesenArt, const QString& doarArticolulCurent = {});

private:
    TDesenArtFeronerie& FDesenArtFer;
};
