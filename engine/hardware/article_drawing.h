#pragma once

#include "engine/hardware/flip.h"

#include <QString>

class TVCLCanvasEml;

// The drawing text ("Desen") of a hardware article, in millimetres about the point where the
// article is fitted. A line is `prefix:prefix:Command(arguments)`, or a comment after "//".
//
//   prefixes   1 to 4: only in these kinds of drawing. S1, S2: along the article's first or second
//              end; with flex, bent along its arch. A line without any goes on like the one before.
//   commands   Rectangle(x1, y1, x2, y2)   RectangleIfPositive(c, x1, y1, x2, y2)
//              Polygon(x, y, [Rradius or Hheight,] x, y, ...)   Circle(x, y, r)   Line(x1, y1, x2,
//              y2) TextOut(x, y, dx, dy, text with [LENGTH])   Font(size, name, colour, style)
//              Brush(colour, CLEAR or SOLID)   Pen(colour)   SetLength(length)
//   names      C1, C2, WS1, WS2, DM, RH, RW, Length, TextW, TextH, X, Y

/// Where and how hardware is drawn.
struct THardwareView {
    TVCLCanvasEml& Suprafata;
    double DPI = 96;
    TPointD DepP = {}; ///< the pixel of the window's origin
    double Scara = 1;
    bool FromInside = true;
    double WidthOglindire = 0; ///< the width that the view from outside mirrors in; 0 for none
    int Transparenta = 1;      ///< colours fade towards white by this divisor
    int TipDesen = 1;          ///< the kind of drawing, 1 to 4; 0 draws the lines of all kinds
};

/// How an end of an article follows its side of the sash.
struct TArticleEnd {
    double ULat = 0;       ///< degrees clockwise, from how a rectangle's side would lie
    TPointD CCerc = {};    ///< the centre of an arched side
    double RazaLaFalt = 0; ///< its radius at the rebate; 0 for a straight one
};

/// An article in its place on a sash.
struct TParamDesenArtFeronerieDinSet {
    QString sDesen;
    TPointD PosP = {};
    TFlipTypes Flip = {};
    TArticleEnd End1 = {};
    TArticleEnd End2 = {}; ///< differs from the first where the article runs round a corner
    double Cuplare1 = 0;   ///< C1: how long the first end may be
    double Cuplare2 = 0;   ///< C2
    double WS1 = 0;        ///< distances to the window's edges, on the bottom side
    double WS2 = 0;
    double Dornmass = 0;     ///< DM: the espagnolette's backset
    double LatFalt = 0;      ///< RW: the sash's width at the rebate
    double InaltFalt = 0;    ///< RH
    double LungDinDesen = 0; ///< Length
    bool ArticolMarcat = false;
};

/// Raises EConvertError at a font size that is no whole number.
void DeseneazaArticolFeronerie(const THardwareView& view,
                               const TParamDesenArtFeronerieDinSet& article);

/// What the drawing's first SetLength says. Without one: the first end's length, or -100000 when
/// there is no room for it.
double CalculeazaLungDinDesen(const TParamDesenArtFeronerieDinSet& article);
