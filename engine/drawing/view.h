#pragma once

#include "engine/records/enumerations.h"
#include "foundation/geometry/points.h"

class TListaEditCote;
class TVCLCanvasEml;

/// Where something is drawn, and how large. From which side it is seen, and whether it fades, the
/// item and its engine tell (TVariabile_DefOchiuri); TDefinitiiRapoarte has the font and the marks.
struct TDrawingView {
    TVCLCanvasEml& Suprafata;
    double DPI = 96;
    TPointD Dep = {};   ///< the pixel of the drawing's top left corner
    double Scara = 0.1; ///< millimetres on paper for one of the window

    double PaperMM() const { return DPI / 25.4; }     ///< in pixels
    double Zoom() const { return PaperMM() * Scara; } ///< pixels for a millimetre of the window
};

/// What the drawing of a window or panel shows.
struct TDrawingOptions {
    TTipDesenCoteFU DeseneazaCote = TTipDesenCoteFU::Complet; ///< the dimension lines
    bool Color = true;
    bool Feronerie = false;       ///< hardware by the catalogue's older scripts, if it has any
    int DesenFeronerieDinSet = 0; ///< or else from each sash's set: the kind of drawing, 1 to 4
    double GrosimeLinii = 0.1;    ///< millimetres on paper, in black and white
    bool NrLaUmpluturi = false;   ///< the numbers of the fillings
    bool NrLaLaturi = false;      ///< of the sides and mullions
    TShowGlassNames swAfisToateTipU = TShowGlassNames::JustDifferent;
    TTipDesenCotaManer TipDesenCotaManer = dcmNu; ///< to where the handles' heights are measured
    int NrOchiMarcat = -1;                        ///< an opening of a window to outline

    // For an editor
    bool Selectie = false;        ///< marks the selected openings and mullion of a window
    bool SelectieInPanou = false; ///< and the selected windows and coupling profile of a panel
    bool SprosSel = false;        ///< and the selected glazing bars
    TListaEditCote* EditCote = nullptr;    ///< takes the dimensions that can be typed over
    TListaEditCote* EditProfile = nullptr; ///< and the profiles of the selected opening

    bool HasDimensions() const {
        return DeseneazaCote != TTipDesenCoteFU::False && DeseneazaCote != TTipDesenCoteFU::Nu;
    }
};
