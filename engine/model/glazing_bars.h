#pragma once

#include "engine/model/fwd.h"
#include "engine/records/profile.h"
#include "foundation/geometry/arcs.h"

#include <memory>

/// A glazing bar, level or upright. Its places count from the left or top of a bounding box: those
/// that end in T from that of the opening's light, the others from that of the shape it is laid on.
struct TSpros {
    bool Oriz = false;
    double CotaT = 0; ///< of its axis, as the user sets it
    double Cota = 0;
    double Marg1 = 0; ///< how far each end stays back from the outline
    double Marg2 = 0;

    // Where its axis, its left and its right edge first (1) and last (2) cross the outline
    double Int1 = 0, Int2 = 0;
    double Int1St = 0, Int2St = 0;
    double Int1Dr = 0, Int2Dr = 0;
    double Int1T = 0, Int2T = 0;
    double Int1StT = 0, Int2StT = 0;
    double Int1DrT = 0, Int2DrT = 0;

    double Capat1() const { return Int1 + Marg1; }
    double Capat2() const { return Int2 - Marg2; }
    bool EsteIntersectatDe(const TSpros& other) const; ///< which doesn't end there
};

/// The article that glazing bars are made of. Applied bars have a second one for the outer face.
struct TArticolSpros {
    QString Cod;
    QString Denumire;
    QString CodExt;
    QString DenumireExt;
    TTipSpros Tip = tsINTERIOR;
};

struct TCuloriSpros {
    TCuloare Culoare;    ///< of bars inside the glass unit
    TCuloare CuloareInt; ///< of the faces of applied ones
    TCuloare CuloareExt;
};

/// The glazing bars of an opening. Edits mark the window; whoever takes the bars away does so too.
class TSprosuri {
public:
    /// `formaOchiOLD` serves as the opening's light until that has a contour of its own.
    TSprosuri(TOchi& opening, const TArticolSpros& article,
              std::unique_ptr<TFormaNereg> formaOchiOLD);
    ~TSprosuri();

    TOchi* const FParinteOchi;
    std::vector<TSpros> FItem;
    int FNrSprosSel = -1;

    QString FCod;
    QString FDenumire;
    QString FCodExt;
    QString FDenumireExt;
    TTipSpros FTip = tsINTERIOR;
    double FC_Total = 0; ///< from a bar's axis to its edge
    TCuloare FCuloare;
    TCuloare FCuloareInt;
    TCuloare FCuloareExt;

    TBounds FMarginiT; ///< of the light
    TBounds FMargini;  ///< of the shape that the bars are laid on

    int Count() const { return int(FItem.size()); }
    bool ItemIndexInRange(int index) const { return index >= 0 && index < Count(); }
    TArticolSpros Articol() const { return {FCod, FDenumire, FCodExt, FDenumireExt, FTip}; }
    TCuloriSpros Culori() const { return {FCuloare, FCuloareInt, FCuloareExt}; }
    const TCuloare& CuloareIntAfisata(bool sprIntBicolore) const;
    const TCuloare& CuloareExtAfisata(bool sprIntBicolore) const;

    // The shapes
    TFormaNereg* FormaC_Total() const; ///< the light
    TFormaNereg* FormaC_Geam() const;
    TFormaNereg* Forma() const; ///< the light for applied bars, else the glass, if there is one
    double WidthT() const { return FMarginiT.XMax - FMarginiT.XMin; }
    double HeightT() const { return FMarginiT.YMax - FMarginiT.YMin; }
    TBounds MarginiTInPanou() const;

    // Edits
    /// At a place in the window. Answers whether the bar fits and was kept.
    bool AddSpros(double cotaFer, bool oriz);
    // Midway in the gap in which that place lies; the new bar is selected.
    void AddSprosOrizIntre(double y) { AddSprosIntre(y, true); }
    void AddSprosVertIntre(double x) { AddSprosIntre(x, false); }
    void DeleteSpros(int index);
    void DeleteSprosSel();
    void SetMarg1(int index, double value);
    void SetMarg2(int index, double value);
    void SetC_Total(double value);
    void SetCulori(TCuloriSpros colours);
    void SchimbaTipSprosuri(const TArticolSpros& article, double cTotal, TCuloriSpros colours);
    /// After the light has grown by `zoom` from `oldSize`. Bars along its edge stay there.
    void ScaleazaSprosuri(const TPointD& zoom, const TPointD& oldSize);

    /// Selects the nearest of the allowed bars; with `cuDeselectie` a second click lets it go.
    bool SelecteazaSpros(const TPointD& point, bool cuDeselectie, bool oriz = true,
                         bool vert = true);
    void DeselecteazaSpros() { FNrSprosSel = -1; }

    // Lay the bars on the opening's contours. A bar that no longer fits is deleted.
    void CalculeazaInt1Int2();
    bool CalculeazaInt1Int2Sp(int index); ///< whether it is still there

private:
    void MarkWindow() const;
    void AddSprosIntre(double cotaFer, bool oriz);

    std::unique_ptr<TFormaNereg> FFormaOLD;
};

// What labour and connectors are counted by.

int NrBucatiSprosuri(const TSprosuri& bars); ///< a bar is cut at every crossing
int NrIntersectiiCruce(const TSprosuri& bars);
int NrIntersectiiTeu(const TSprosuri& bars);
int NrCapetiLaMargine(const TSprosuri& bars);
int NrCapetiInAer(const TSprosuri& bars); ///< ends that meet neither the outline nor a bar
