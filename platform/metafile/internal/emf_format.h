/*
 * Numbers by which a metafile's records and their fields are told apart, shared so that reading
 * and writing agree. A record's type chooses how the rest of its bytes are read; the smaller enums
 * name values found inside such records. Some of those are plain numbers to compare, others are
 * bits or masked fields packed into one word. The values are fixed by the format, so none may be
 * renumbered.
 */
#pragma once

#include <QtGlobal>

/// The numbers of the file format that the player and the writer share.
namespace Emf {

// Entries without a number follow the one before, and an explicit number stands after each gap.
// Putting a name in the middle would shift those behind it up to the next explicit number.
enum TRecordType : quint32 {
    Header = 1,
    PolyBezier,
    Polygon,
    Polyline,
    PolyBezierTo,
    PolylineTo,
    PolyPolyline,
    PolyPolygon,
    SetWindowExt,
    SetWindowOrg,
    SetViewportExt,
    SetViewportOrg,
    SetBrushOrg,
    EndOfFile,
    SetPixel,
    SetMapMode = 17,
    SetBkMode,
    SetPolyFillMode,
    SetRop2,
    SetTextAlign = 22,
    SetTextColor = 24,
    SetBkColor,
    OffsetClipRegion,
    MoveTo,
    ExcludeClipRect = 29,
    IntersectClipRect,
    ScaleViewportExt,
    ScaleWindowExt,
    SaveDC,
    RestoreDC,
    SetWorldTransform,
    ModifyWorldTransform,
    SelectObject,
    CreatePen,
    CreateBrush,
    DeleteObject,
    AngleArc,
    Ellipse,
    Rectangle,
    RoundRect,
    Arc,
    Chord,
    Pie,
    LineTo = 54,
    ArcTo,
    SetArcDirection = 57,
    SetMiterLimit,
    BeginPath,
    EndPath,
    CloseFigure,
    FillPath,
    StrokeAndFillPath,
    StrokePath,
    SelectClipPath = 67,
    AbortPath,
    ExtSelectClipRegion = 75,
    BitBlt,
    StretchBlt,
    MaskBlt,
    SetDIBitsToDevice = 80,
    StretchDIBits,
    CreateFont,
    ExtTextOutA,
    ExtTextOutW,
    PolyBezier16,
    Polygon16,
    Polyline16,
    PolyBezierTo16,
    PolylineTo16,
    PolyPolyline16,
    PolyPolygon16,
    CreateMonoBrush = 93,
    CreateDIBPatternBrush,
    ExtCreatePen,
    SmallTextOut = 108,
    AlphaBlend = 114,
    TransparentBlt = 116,
};

// In a little-endian file this lies as the bytes 20 45 4D 46.
constexpr quint32 Signature = 0x464D4520; ///< " EMF"
// A flag on a handle, not a handle itself: 0x80000007 means stock object 7, while handles without
// it are looked up among the created objects.
constexpr quint32 StockObject = 0x80000000;

enum TMapMode {
    MapText = 1,
    MapLoMetric,
    MapHiMetric,
    MapLoEnglish,
    MapHiEnglish,
    MapTwips,
    MapIsotropic,
    MapAnisotropic
};
enum TPenStyle {
    PenSolid,
    PenDash,
    PenDot,
    PenDashDot,
    PenDashDotDot,
    PenNull,
    PenInsideFrame,
    PenUserStyle,
    PenAlternate
};
// One word holds style, cap, join and kind: 0x12201 is a geometric dashed pen with flat caps and
// mitred joins. Round caps and round joins are the zero of their masks, so they have no name here.
enum TPenFlags {
    PenStyleMask = 0xF,
    CapMask = 0xF00,
    CapSquare = 0x100,
    CapFlat = 0x200,
    JoinMask = 0xF000,
    JoinBevel = 0x1000,
    JoinMiter = 0x2000,
    PenGeometric = 0x10000,
};
enum TBrushStyle { BrushSolid, BrushNull, BrushHatched };
// The centre value contains the bit of the right one, and the baseline value that of the bottom
// one, so mask the field and compare it whole.
enum TTextAlign {
    AlignUpdatePosition = 1,
    AlignRight = 2,
    AlignCentre = 6,
    AlignBottom = 8,
    AlignBaseline = 24
};
enum TTextOption {
    TextOpaque = 2,
    TextClipped = 4,
    TextGlyphIndexes = 0x10,
    TextNoRect = 0x100,
    TextSmallChars = 0x200,
    TextPairs = 0x2000
};
enum TRegionMode { RegionAnd = 1, RegionOr, RegionXor, RegionDiff, RegionCopy };

constexpr quint32 SourceCopy = 0x00CC0020; ///< the raster operation of an ordinary picture
// ROP2 modes count from 1, so a table that starts at 0 is indexed with the mode less one.
constexpr int CopyPen = 13;                ///< the ROP2 mode of ordinary drawing
constexpr int BkTransparent = 1, BkOpaque = 2;
constexpr int FillAlternate = 1, FillWinding = 2;

} // namespace Emf
