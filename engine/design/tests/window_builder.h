#pragma once

#include "engine/design/items/new_windows.h"
#include "engine/design/parts/selection.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/sashes.h"
#include "engine/design/structure/structure.h"
#include "engine/model/tests/outlines.h"
#include "engine/testing/model_engine.h"
#include "platform/testing/print.h"

inline TProfil BarOfType(const QString& type, double total, double inner) {
    TProfil bar = TestBar();
    bar.Cod = type.toUpper();
    bar.Denumire = bar.TipProfil = bar.TipProfilConsDeb = type;
    bar.C_Total = total;
    bar.C_Int = inner;
    bar.C_Geam = bar.C_GeamBaza = inner + 5;
    return bar;
}

inline TProfil MullionBar() {
    return BarOfType("Bandou", 40, 20);
}

/// Its outline lies 42 inside that of TestBar, and 12 from the axis of MullionBar.
inline TProfil SashBar() {
    TProfil bar = BarOfType("Cercevea", 80, 60);
    bar.C_Buza = 20;
    return bar;
}

inline TTermopan GlassNamed(const QString& name) {
    TTermopan glass;
    glass.Cod = glass.Denumire = name;
    return glass;
}

inline TImpartLat LineAt(TImpartire direction, double place, const TProfil& bar = MullionBar()) {
    TImpartLat line;
    line.DreaptaImp = direction == imVERTICAL ? EcuatieDreapta({place, 0}, {place, 1000})
                                              : EcuatieDreapta({0, place}, {1000, place});
    line.Profil = bar;
    return line;
}

/// A window of 1200 by 1500 in the sample's PVC series, and the edits that both of its forms take.
class WindowBuilder : public testing::Test {
protected:
    enum TForm { Rectangular, Shaped };

    WindowBuilder() { Make(Shaped); }

    static TNewWindow Description() {
        TNewWindow window;
        window.Pozitie = 1;
        window.Tip = "Fereastra";
        window.Width = 1200;
        window.Height = 1500;
        window.SerieProfile = SamplePvcSeries;
        window.SubSerieProfile = "Standard";
        window.Termopan = GlassNamed("24 plain");
        return window;
    }
    void Make(TForm form) {
        if (form == Shaped)
            return Make(RectangleOutline(1200, 1500));
        const TProfil bar = TestBar();
        Window = BuildWindow(Engine, Description(), TSideProfiles{bar, bar, bar, bar});
    }
    void Make(const TOutline& outline) {
        Window = BuildWindow(Engine, Description(), MakeOutline(Engine, outline));
    }

    TOchi& Opening(int nr) const { return *Window->OchiDupaNr(nr); }
    /// The glazed opening that holds a point.
    TOchi& At(double x, double y) const {
        EXPECT_TRUE(Selecteaza(*Window, {x, y}, true));
        return *Window->OchiSelectat();
    }

    /// At a place in the window.
    bool Divide(const TOchi& opening, TImpartire direction, double place,
                const TProfil& bar = MullionBar()) {
        if (opening.FFormaNereg)
            return ImparteOchiNeregDupaNr(*Window, opening.FNrOchi, {LineAt(direction, place, bar)},
                                          tinDreapta);
        const double start = direction == imVERTICAL ? opening.Left() : opening.Top();
        return ImparteOchiDupaNr(*Window, opening.FNrOchi, {direction, {place - start, 0}, {bar}});
    }

    /// With its hinges on the opening's side of that number, or on its right one. It gets hardware
    /// only when it names some.
    TRama* PutSash(TOchi& opening, const TNewSash& sash = {.TipDeschidere = mdOD},
                   int hinges = -1) {
        SelecteazaOchi(*Window, opening.FNrOchi);
        Engine.FswBazaDateDisponibila = !sash.Feronerie[0].isEmpty();
        const TProfil bar = SashBar();
        if (const TFormaNereg* around = opening.FormaNereg()) {
            std::unique_ptr<TFormaNereg> shape = CopieForma(*around);
            SchimbaProfile(*shape, bar);
            TLatura* side = hinges < 0 ? around->LaturaDr() : around->LaturaDupaNr(hinges);
            TLatura* ownSide = shape->LaturaPereche(*side);
            IntroduceRamaNereg(*Window, sash, std::move(shape), side, ownSide);
        } else {
            IntroduceRama(*Window, sash, {bar, bar, bar, bar});
        }
        return opening.Rama();
    }

    void ChangeSeriesSettings(const QVariantMap& values) {
        Engine.ChangeRows("SetariSeriiProfile.cds", "CodTocFer = 'B70.101'", values);
    }

    TModelEngine Engine;
    std::unique_ptr<TFereastraUsa> Window;
};

/// Runs a test on a shaped window, and on the rectangle of older files.
class WindowInBothForms : public WindowBuilder, public testing::WithParamInterface<bool> {
protected:
    WindowInBothForms() { Make(GetParam() ? Shaped : Rectangular); }
};

inline std::vector<int> NumbersOf(const std::vector<TOchi*>& openings) {
    std::vector<int> numbers;
    for (const TOchi* opening : openings)
        numbers.push_back(opening->FNrOchi);
    return numbers;
}
