#pragma once

#include "engine/drawing/dimension_edits.h"
#include "engine/drawing/paper/sheet.h"

/// The places that a chain of dimensions measures between, ascending.
class TChain {
public:
    /// Places that lie within the tolerance of one that is there count as that one.
    TChain(double from, double to, double tolerance = 0.001);
    void Add(double place);

    double From() const { return FPlaces.front(); }
    double To() const { return FPlaces.back(); }
    int Links() const { return int(FPlaces.size()) - 1; }
    double operator[](int index) const { return FPlaces[size_t(index)]; }

private:
    std::vector<double> FPlaces;
    double FTolerance;
};

/// A line of dimensions below a box or on the viewer's right of it, so many millimetres away on
/// paper. Places along it are the sheet's X or Y.
class TDimensionRow {
public:
    static TDimensionRow Below(const TSheet& sheet, const TBounds& box, double distance);
    /// `room` is how far from the box a picture of it ends: no length is cut off there.
    static TDimensionRow Beside(const TSheet& sheet, const TBounds& box, double distance,
                                double room = 1000);

    TPointD At(double place) const; ///< in pixels
    TPointD Middle(double from, double to) const { return At((from + to) / 2); }

    void Tick(double place) const;
    void Span(double from, double to) const; ///< a line between two ticks
    void Lines(const TChain& chain) const;   ///< with a tick at each place
    void Label(double from, double to, const QString& text) const;
    void Measure(double from, double to, int decimals) const; ///< a span with its length
    /// Lines and lengths. A text that needs more room than its link shrinks, down to this share of
    /// its size.
    void Chain(const TChain& chain, int decimals, double leastShare = 0) const;

    /// An edit in the middle, whose value is the distance.
    TEditCota Edit(TEditKind kind, double from, double to) const;

private:
    TDimensionRow(const TSheet& sheet, bool isUpright, double level, double textRoom = 1e6)
        : FSheet(sheet), FIsUpright(isUpright), FLevel(level), FTextRoom(textRoom) {}

    const TSheet& FSheet;
    bool FIsUpright;
    double FLevel;    ///< the pixel's X or Y
    double FTextRoom; ///< pixels to the right of an upright row
};

/// A red line with a stroke across each end.
void DeseneazaCotaIntreDouaPuncte(const TSheet& sheet, const TPointD& p1, const TPointD& p2);

QString WithOneDecimal(double value); ///< unless that is 0
