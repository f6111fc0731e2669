/*
 * Gives the editing tests an order with undo, a drawing and a user who needs no screen. The
 * constructor hooks the fixture into the engine: before an edit the engine asks for a copy of the
 * window, afterwards for a redraw, and on failure for the copy to be put back or dropped. Draw
 * paints into an image and refills Edits, the boxes that a test then types into. Steps and FBefore
 * grow and shrink together, one holding the captions and the other the windows as they were.
 */
#pragma once

#include "engine/design/items/order_items.h"
#include "engine/design/parts/selection.h"
#include "engine/design/structure/copies.h"
#include "engine/drawing/dimension_edits.h"
#include "engine/drawing/item_drawing.h"
#include "engine/model/order.h"
#include "engine/operations/change/operations.h"
#include "engine/operations/change/profile_replacement.h"
#include "engine/operations/create/series_tables.h"
#include "engine/testing/model_engine.h"
#include "foundation/drawing/canvas.h"
#include "platform/testing/print.h"
#include "samples/gallery/design_steps.h"
#include "samples/gallery/gallery.h"

#include <QImage>
#include <QPainter>

#include <gmock/gmock.h>

/// A user who takes the white profile with this code, or cancels without one.
class TProfileChooser : public IFormSelectieSchimbareProfil {
public:
    TProfileChooser(TOVEngineBase& engine, QString code)
        : FOVEng(engine), FTab(engine), FCode(std::move(code)) {}

    void SeteazaTabele(const TCatalogueTables&) override {}
    // Has to run before Executa, which takes the series from the bar kept here.
    void Initializeaza(const TProfilDeSchimbat& bar, const TProfileOferite&) override {
        FProfil = bar.Profil;
    }
    // Leaves the cursor on the chosen row for ProfilAles to read. When there is no such row it
    // returns false, which counts as cancelling.
    bool Executa() override {
        FTab.DeschideTabeleSerie(FProfil.Serie);
        return FTab.cdsProfile->Locate("Cod_Mag;Varianta", {FCode, "White"});
    }
    // Starts from the profile of the bar and fills in the data of the row under the cursor, so it
    // is valid after a successful Executa. The colours asked for are those of the bar, although
    // the row was found as White.
    TProfil ProfilAles() override {
        TProfil chosen = FProfil;
        ExtrageProfilDinTabel(FOVEng, chosen, FTab.ForProfile(*FTab.cdsProfile),
                              {FProfil.Serie, FProfil.GetCulori()});
        return chosen;
    }
    bool ImparteLatura() override { return false; }

private:
    TOVEngineBase& FOVEng;
    TSeriesTables FTab;
    QString FCode;
    TProfil FProfil;
};

/// An editor of one order, with undo. It draws the selected window whenever the engine asks.
class TEditingHost : public testing::Test {
protected:
    TEditingHost() {
        Engine.Operations.Set(&FOperations);
        TVariabile_DefOchiuri& state = Engine.VarDefO();
        state.swDesenEditareAvansata = true;
        state.UndoRedo_RetineFerUsaSelPentruUndo = [this](const QString& caption) {
            Steps += caption;
            // The copy is taken before the change and includes the selection, so an undo also
            // brings back what was selected.
            FBefore.push_back(CopiazaFereastraUsa(Window(), {.CopiazaSelectia = true}));
        };
        state.UndoRedo_SchimbaTextUltimulUndo = [this](const QString& text) {
            // Replaces the caption of the newest step, for example by the typed value. It needs a
            // step to exist.
            Steps.last() = text;
        };
        state.UndoRedo_UndoFerUsaSel = [this] { Undo(); };
        // Forgets the newest step without touching the window, whereas Undo puts its copy back.
        state.UndoRedo_StergeUltimaFerUsaUndo = [this] { TakeLastStep(); };
        state.DesenPaintBoxRefresh = [this] { Draw(); };
        state.FAfiseazaMesajeTree = [this](bool) { ++MessagesShown; };
        state.GetFormSelectieSchimbareProfil = [this] {
            // Made anew at each request, so it uses the code that ProfileToChoose holds at that
            // moment.
            return std::make_unique<TProfileChooser>(Engine, ProfileToChoose);
        };
    }

    /// The sample's espagnolettes each have their handle at one height.
    void LetHandlesSlide() {
        Engine.ChangeRows("ArticoleFeronerie.cds", "Cod_Mag LIKE 'ZG.%'",
                          {{"InaltimeManerFixa", ""}});
    }

    /// Adds it to the order, and selects it.
    TFereastraUsa& Open(const QString& name) {
        Order->SetPozFereastraUsaSel(AddGalleryWindow(*Order, name).FPozitie);
        Draw();
        return Window();
    }

    // Looks the window up at each call. A reference from it can become invalid with an edit or an
    // undo, since both may replace the window.
    TFereastraUsa& Window() const { return *Order->FereastraUsaSelectata(); }
    TOchi& Part(int index) const { return *RootOf(Window()).Ochiuri()[index]; }

    /// On an opening or a mullion, in the window's millimetres.
    void Click(const TPointD& point) {
        Selecteaza(Window(), point, false);
        Draw();
    }

    // Has to run after a change of selection or window, or Edits still describes the earlier
    // picture.
    virtual void Draw() {
        Picture.fill(Qt::white);
        QPainter painter(&Picture);
        TVCLCanvasEml canvas(painter, 96);
        const TDrawingView view{canvas, 96, {20, 20}, 0.08};
        // Comes before the drawing, which adds its boxes to the same list.
        Edits.ReseteazaPosition();
        if (EditsGlazingBars)
            DeseneazaOchiCuSprosuri(Window(), view, &Edits);
        else
            DrawItem(Window(), view,
                     {.DesenFeronerieDinSet = 1,
                      .TipDesenCotaManer = dcmDeJos,
                      .Selectie = true,
                      .EditCote = &Edits,
                      .EditProfile = &Edits});
    }

    // Puts the last copy in the position of the selected window. It needs at least one step and
    // doesn't draw.
    void Undo() { SetFereastraUsaDupaPozitie(*Order, Window().FPozitie, TakeLastStep()); }

    // Declared before the operations and the order, which are built with it; members are destroyed
    // in reverse, so it also outlives them.
    TModelEngine Engine;
    TOperations FOperations{Engine};
    std::unique_ptr<TComandaCFU> Order = NewOrder(Engine);

    QImage Picture{800, 800, QImage::Format_RGB32};
    TListaEditCote Edits;
    bool EditsGlazingBars = false;
    QString ProfileToChoose;
    QStringList Steps; ///< that can be undone
    int MessagesShown = 0;

private:
    // Takes the window and its caption off together. Neither list may be empty, as back() and
    // removeLast() need an element.
    std::unique_ptr<TFereastraUsa> TakeLastStep() {
        std::unique_ptr<TFereastraUsa> window = std::move(FBefore.back());
        FBefore.pop_back();
        Steps.removeLast();
        return window;
    }

    std::vector<std::unique_ptr<TFereastraUsa>> FBefore;
};
