#pragma once

// Outlines with round dimensions, whose measures can be worked by hand.

#include "engine/model/shape.h"

#include <gmock/gmock.h>

/// A frame profile that is 70 deep, with its inner edge at 50 and the glass at 55.
inline TProfil TestBar() {
    TProfil bar;
    bar.Cod = "BAR";
    bar.TipProfil = bar.TipProfilConsDeb = "Toc";
    bar.C_Total = 70;
    bar.C_Int = 50;
    bar.C_Geam = bar.C_GeamBaza = 55;
    bar.C_Luft = 12;
    return bar;
}

using TOutline = std::vector<TSideStart>;

inline TOutline RectangleOutline(double width, double height) {
    return {{{0, 0}}, {{width, 0}}, {{width, height}}, {{0, height}}};
}

/// Sides of 1500, 1200 and 900. Its inscribed circle has the centre (300, 600) and the radius 300.
inline TOutline TriangleOutline() {
    return {{{0, 0}}, {{1200, 900}}, {{0, 900}}};
}

/// A square metre without 400 by 400 at the top right.
inline TOutline LOutline() {
    return {{{0, 0}}, {{600, 0}}, {{600, 400}}, {{1000, 400}}, {{1000, 1000}}, {{0, 1000}}};
}

/// Of the radius 500, over its diameter.
inline TOutline HalfCircleOutline() {
    return {{{0, 500}, 500, 1}, {{1000, 500}}};
}

/// That half circle on a square.
inline TOutline RoundTopOutline() {
    return {{{0, 500}, 500, 1}, {{1000, 500}}, {{1000, 1500}}, {{0, 1500}}};
}

/// Of TestBar all round, with its corners computed.
inline std::unique_ptr<TFormaNereg> MakeOutline(TOVEngineBase& engine, const TOutline& sides) {
    auto shape = std::make_unique<TFormaNereg>(engine, sides.front());
    for (size_t i = 1; i < sides.size(); ++i)
        shape->AdaugaLatura(sides[i]);
    for (TLatura* side : shape->Laturi())
        side->FProfil = TestBar();
    shape->CalculeazaPuncteInterioare();
    return shape;
}

/// Within a hundredth of a millimetre.
MATCHER_P2(IsAt, x, y, "") {
    *result_listener << "(" << arg.X << ", " << arg.Y << ")";
    return arg.SimilarTo({double(x), double(y)}, 0.01);
}
