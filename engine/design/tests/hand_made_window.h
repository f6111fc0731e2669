#pragma once

// A window that is put together from bars of round dimensions, as a rectangle or with a shape.

#include "engine/core/engine_base.h"
#include "engine/design/items/new_windows.h"
#include "engine/design/parts/selection.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/structure/sashes.h"
#include "engine/design/structure/structure.h"
#include "engine/testing/sample_installation.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/sides.h"

/// Depths from the outline, or from a mullion's axis. A sash begins 42 inside a frame's outline and
/// 12 beside a mullion's axis, and its rebate 20 further in.
inline TProfil HandMadeBar(const QString& type, double total, double inner, double lip = 0) {
    TProfil bar;
    bar.Cod = bar.TipProfil = bar.TipProfilConsDeb = type;
    bar.C_Total = total;
    bar.C_Int = inner;
    bar.C_Geam = bar.C_GeamBaza = inner + 5;
    bar.C_Luft = 12;
    bar.C_Buza = bar.C_BuzaBaza = lip;
    return bar;
}

class THandMadeWindow {
public:
    TProfil FrameBar = HandMadeBar("Toc", 70, 50);
    TProfil Mullion = HandMadeBar("Bandou", 40, 20);
    TProfil SashBar = HandMadeBar("Cercevea", 78, 58, 20);
    std::unique_ptr<TFereastraUsa> Window;

    explicit THandMadeWindow(TOVEngineBase& engine) : FEngine(engine) {}

    TOchi& Make(const std::vector<TSideStart>& outline) {
        auto shape = std::make_unique<TFormaNereg>(FEngine, outline.front());
        for (size_t i = 1; i < outline.size(); ++i)
            shape->AdaugaLatura(outline[i]);
        SchimbaProfile(*shape, FrameBar);
        const TNewWindow window = NewWindow(shape->Width(), shape->Height());
        Window = BuildWindow(FEngine, window, std::move(shape));
        return Root();
    }

    TOchi& Make(double width, double height, bool shaped = true) {
        if (shaped)
            return Make({{{0, 0}}, {{width, 0}}, {{width, height}}, {{0, height}}});
        Window = BuildWindow(FEngine, NewWindow(width, height),
                             TSideProfiles{FrameBar, FrameBar, FrameBar, FrameBar});
        return Root();
    }

    TOchi& Root() const { return *Window->Toc()->Ochi(); }

    TImpartLat Line(const TPointD& through, const TPointD& andThrough, double arch = 0) const {
        TImpartLat line;
        line.DreaptaImp = EcuatieDreapta(through, andThrough);
        line.Profil = Mullion;
        line.SetHBolta(arch);
        return line;
    }

    bool Divide(const TOchi& opening, const TDimImpartLat& lines, bool grouped = false) {
        return ImparteOchiNeregDupaNr(*Window, opening.FNrOchi, lines, TTipImpNereg::tinDreapta,
                                      grouped);
    }

    /// By upright or level mullions, at these distances from its left or top.
    bool Divide(const TOchi& opening, TImpartire direction, const std::vector<double>& places) {
        TDimImpartLat lines;
        TRectangularDivision division{direction, {}, {}};
        for (double before = 0; const double place : places) {
            const TPointD point{opening.Left() + place, opening.Top() + place};
            lines.push_back(
                Line(point, point + (direction == imVERTICAL ? TPointD{0, 1} : TPointD{1, 0})));
            division.DimImp.push_back(place - std::exchange(before, place));
            division.ProfilTeuri.push_back(Mullion);
        }
        division.DimImp.push_back(0);
        return opening.FFormaNereg ? Divide(opening, lines)
                                   : ImparteOchiDupaNr(*Window, opening.FNrOchi, division);
    }

    /// With a set of the sample catalogue. Null when that doesn't fit.
    TRama* Hang(TOchi& opening, TModDeschidere mode = mdOBS, const QString& set = "Standard",
                bool active = true, const QString& kind = "Fereastra") {
        const TNewSash sash{.TipDeschidere = mode,
                            .Activ = active,
                            .Feronerie = {CodDeschidere_RO(mode), kind, "Zavora", set}};
        SelecteazaOchi(*Window, opening.FNrOchi);
        GolesteOchiulSelectat(*Window);
        if (!opening.FFormaNereg) {
            IntroduceRama(*Window, sash, {SashBar, SashBar, SashBar, SashBar});
            return opening.Rama();
        }
        std::unique_ptr<TFormaNereg> shape = CopieForma(*opening.FFormaNC_Int);
        SchimbaProfile(*shape, SashBar);
        const TPozitieProfilSDSJ hinges = PozitieLaturaBalamale(mode);
        TLatura* hingeSide = shape->LaturaDupaPozitie(hinges);
        IntroduceRamaNereg(*Window, sash, std::move(shape),
                           opening.FFormaNereg->LaturaDupaPozitie(hinges), hingeSide);
        return opening.Rama();
    }

    /// One that the catalogue doesn't know, and so weighs what it says.
    static TTermopan Glass(const QString& name, int kgPerSqm = 20) {
        TTermopan glass;
        glass.Cod = glass.Denumire = name;
        glass.Gramaj = kgPerSqm * 1000;
        return glass;
    }

private:
    static TNewWindow NewWindow(double width, double height) {
        TNewWindow window;
        window.Pozitie = 1;
        window.Tip = "Fereastra";
        window.Width = width;
        window.Height = height;
        window.SerieProfile = SamplePvcSeries;
        window.SubSerieProfile = "Standard";
        window.CuloareFero = "White";
        window.Termopan = Glass("Plain");
        return window;
    }

    TOVEngineBase& FEngine;
};
