/*
 * Puts a window or a panel into an order after a model, by copying it or by creating it afresh in
 * a given series. A fresh window gets its frame first, then openings, accessories, extra profiles
 * and settings, and last its equalising and hardware; a fresh panel is filled with such windows
 * before its couplings are added. The order's selection is shared state that decides which panel a
 * new window joins, so it is set before each creation in a panel. A guard takes an unfinished item
 * out of the order again. When a window is replaced, the new one is built beside the old, and they
 * change places at the end.
 */
#include "engine/operations/change/series/after_model.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/names/display_names.h"
#include "engine/design/shapes/shape_changes.h"
#include "engine/design/sizes/pieces.h"
#include "engine/design/structure/copies.h"
#include "engine/functions/prices/markups.h"
#include "engine/functions/series.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/old_additions.h"
#include "engine/model/order.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/series/model_repetition.h"
#include "engine/operations/change/series/nearest_profiles.h"
#include "engine/operations/change/series/series_mapping.h"
#include "engine/operations/change/window_change.h"
#include "engine/operations/create/panel_creation.h"
#include "engine/operations/create/sash_creation.h"
#include "engine/operations/create/window_creation.h"
#include "engine/operations/rebuild/equalising.h"
#include "foundation/translation/messages.h"

#include <QScopeGuard>

namespace {

// Accessories name their openings by number, and the numbers may differ between the two windows,
// so the opening is matched by place. A number that the model doesn't have becomes 0.
void MoveToSameOpenings(TAccesoriu& accessory, const TFereastraUsa& window,
                        const TFereastraUsa& model) {
    accessory.NrOchi1 = OchiCelMaiApropiat(accessory.NrOchi1, window, model);
    accessory.NrOchi2 = OchiCelMaiApropiat(accessory.NrOchi2, window, model);
}

void CopiazaAccesorii(TFereastraUsa& window, const TFereastraUsa& model) {
    // The loop works on copies, so the model's own accessories keep their position and openings.
    for (TAccesoriu accessory : model.Accesorii().FAccesorii) {
        accessory.PozitieFerUsa = window.FPozitie;
        MoveToSameOpenings(accessory, window, model);
        AccesoriiValide(window).AddSimple(std::move(accessory));
    }
}

void CopiazaAccesorii(TPanou& panel, const TPanou& model) {
    for (TAccesoriu accessory : model.Accesorii().FAccesorii) {
        // An accessory whose position leads to no window of the model is taken over with its
        // position as it is.
        if (const TFereastraUsa* carrier = model.FereastraUsaDupaPozitie(accessory.PozitieFerUsa)) {
            // A window's position is its panel's times 1000 plus its number inside: for a panel at
            // 3, the model's window 2004 becomes 3004. The windows must already be in the new
            // panel, since the one found there is used at once.
            accessory.PozitieFerUsa = panel.FPozitie * 1000 + carrier->FPozitie % 1000;
            MoveToSameOpenings(accessory, *panel.FereastraUsaDupaPozitie(accessory.PozitieFerUsa),
                               *carrier);
        }
        panel.Accesorii().AddSimple(std::move(accessory));
    }
}

/// A panel's accessories know the bars that stand for them by identifier, and must find them in the
/// old window and in the one that takes its place. Answers whether the bars have to keep theirs.
bool ReserveIdentifiersOfBars(TFereastraUsa& window, const TFereastraUsa& old) {
    // Bars that stand for accessories are marked with FEsteAcc; without such a bar, or outside a
    // panel, new identifiers do no harm.
    const bool areKnown = old.InPanou() && std::ranges::any_of(old.PrSup().ProfileSupLaturi(),
                                                               &TProfilSupLatura::FEsteAcc);
    // Raising the counter keeps later identifiers clear of the ones that are kept: with 57 in the
    // old window and 12 in the new, it goes on from 57.
    if (areKnown)
        window.FUltimulIDUnicProfil =
            std::max(window.FUltimulIDUnicProfil, old.FUltimulIDUnicProfil);
    return areKnown;
}

/// Makes items from nothing, through the operations that a designer uses.
class TRecreation {
public:
    TRecreation(TComandaCFU& order, bool isSeriesChange, TStringTreeNode* messages)
        : FOrder(order), FIsSeriesChange(isSeriesChange), FMessages(messages) {}

    // Some steps answer a window that may be another object than the one they were given, so
    // callers must use the returned pointer. Null means that the frame was refused; an exception
    // from a later step leaves the order without the new window.
    TFereastraUsa* RefaFereastraUsa(const TFereastraUsa& model,
                                    const TSerieSiSubSerie& series) const {
        TFereastraUsa* window = MakeFrame(model, series);
        if (!window)
            return nullptr;
        // Holds the position and not the pointer, because the object at that place may change
        // before the guard runs.
        auto takeBack =
            qScopeGuard([this, at = window->FPozitie] { RetrageFereastra(FOrder, at); });
        const bool keepsIdentifiers = FIsSeriesChange && ReserveIdentifiersOfBars(*window, model);
        RepeatOpenings(*window, model, FIsSeriesChange);
        CopiazaAccesorii(*window, model);
        if (FIsSeriesChange) {
            // The last argument asks for new identifiers, which can't be had while a panel's
            // accessories refer to the old ones. The copied bars still carry the model's profiles
            // until the next step finds their nearest match in the series, and the lips are fitted
            // to the result.
            CopiazaProfileSupLatura(window->PrSup(), *model.FormaNereg(), !keepsIdentifiers);
            TNearestProfiles(*window, series).Replace(window->PrSup());
            FitFrameLips(*window);
        }
        // Before the equalising, which depends on the flags that come with these settings.
        TakeSettings(*window, model);

        window = &EgalizeazaToateOchiurileDacaSaBifat(*window, FMessages);
        // Equalising can change the size of sashes, so the hardware is filled in after it. The
        // hardware may in turn ask for a rebuild, and the window is placed in its panel once that
        // is done.
        FillHardwareSets(*window, *window);
        window = &RebuildIfHardwareAsks(*window);
        if (model.InPanou()) {
            AssignLeftTop(*window, model);
            FollowInPanel(*window);
        }
        // The accessories went in with AddSimple; what remains to be done for them waits until the
        // window has its final form.
        PostAddAll(AccesoriiValide(*window));
        takeBack.dismiss();
        return window;
    }

    TPanou* RefaPanou(const TPanou& model, const TSerieSiSubSerie& series) const {
        TPanou* panel = MakePanel(model, series);
        if (!panel)
            return nullptr;
        // Set before the windows are made, so a refusal or an exception halfway removes the panel
        // along with those it already has.
        auto takeBack = qScopeGuard([this, at = panel->FPozitie] { StergePanou(FOrder, at); });
        if (!RefaPanouCopii(*panel, model))
            return nullptr;
        // From here on the steps rely on all windows being in the panel: accessories look up their
        // carriers, and the parts take their places from the model before the panel follows their
        // sizes.
        RefaLegaturi(*panel, model);
        CopiazaAccesorii(*panel, model);
        if (model.FN())
            CopiazaProfileSupLatura(panel->PrSup(), *model.FN(), true);
        TNearestProfiles(*panel, series).Replace(panel->PrSup());
        TakePlacesOfParts(*panel, model);
        FollowChangedParts(*panel);
        PostAddAll(panel->Accesorii());
        takeBack.dismiss();
        return panel;
    }

private:
    template <class TCreation>
    void Prepare(TCreation& creation, const TObjComanda& model,
                 const TSerieSiSubSerie& series) const {
        creation.FChecksCode = false;
        // The sub-series belongs to the series, so it comes second. The colour follows both, being
        // looked up for the new series.
        if (creation.Serie() != series.Serie || creation.SubSerie() != series.SubSerie) {
            creation.SetSerie(series.Serie);
            creation.SetSubSerie(series.SubSerie);
        }
        if (FIsSeriesChange)
            creation.SetCuloare(ColourInSeries(model, series.Serie));
    }

    // A refusal without a reason still leaves a general message that names the model.
    void ReportRefusal(const TObjComanda& model, const QString& reason) const {
        AddMessage(FMessages, reason.isEmpty()
                                  ? FormatText(FOrder.FOVEng.RS().rsNuPoateFiSchimbataSeriaLa,
                                               {FormateazaDenumire(model)})
                                  : reason);
    }

    TFereastraUsa* MakeFrame(const TFereastraUsa& model, const TSerieSiSubSerie& series) const {
        // Raised before anything is created, so there is nothing to take back.
        if (!model.FormaNereg())
            throw Exception(FOrder.FOVEng.RS().rsDoarFormeNeregPotFiCreatePeSisteme);
        TCreareFerUsa creation(FOrder.FOVEng);
        // The receiving panel comes from the order's selection, which the caller must have set.
        creation.SetariInitiale(FOrder, ReceivingPanel(FOrder), TipCreareFerUsa(model.FTip));
        Prepare(creation, model, series);
        constexpr double rounding = 1e-6; // a width of 1200 may have been stretched to a hair less
        // Fractions are dropped, but 1199.9999999 has to count as 1200 and not 1199; 1200.7 still
        // gives 1200.
        creation.FDimX = std::trunc(model.FWidth + rounding);
        creation.FDimY = std::trunc(model.FHeight + rounding);
        creation.AdaugaFormaNereg(CopieForma(*model.FormaNereg()));
        // The model's shape was added last, so its index is the count less one: 4 when there are 5
        // shapes.
        creation.SetNrFormaAleasa(creation.NrFormeNereg() - 1);

        TMesajCreareFerUsa message;
        TFereastraUsa* window = creation.CreazaFereastraUsa(message);
        if (!window) {
            ReportRefusal(model, message.sMesaj);
        } else if (FIsSeriesChange) {
            TakeIdentity(*window, model, creation);
            CopyFields(*window, model, &TFereastraUsa::FExportatGeamOpti,
                       &TFereastraUsa::FCodUnicElement);
        }
        return window;
    }

    TPanou* MakePanel(const TPanou& model, const TSerieSiSubSerie& series) const {
        TCrearePanou creation(FOrder);
        Prepare(creation, model, series);
        TMesajCrearePanou message;
        TPanou* panel = creation.CreazaPanou(message);
        if (!panel) {
            ReportRefusal(model, message.sMesaj);
        } else if (FIsSeriesChange) {
            TakeIdentity(*panel, model, creation);
            panel->SetTipFereastra(TipFereastra(model));
        }
        return panel;
    }

    static void TakeIdentity(TObjComanda& item, const TObjComanda& model,
                             const TItemCreation& creation) {
        using I = TObjComanda;
        SetNrBucati(item, model.FNrBucati);
        // A kind of mounting that the creation's table doesn't list is left out, and the item
        // keeps the one it was created with. An empty one is taken over as it is.
        if (model.FTipMontaj.isEmpty() ||
            LocateIfOpen(creation.cdsMontaj(), "TIPMONTAJ", {model.FTipMontaj}))
            item.SetTipMontaj(model.FTipMontaj);
        CopyFields(item, model, &I::FAmplasare, &I::FCodObj, &I::FObservatii,
                   &I::FPretTamplarieFixat, &I::FPretMontajFixat, &I::FInclusInComanda);
    }

    static void TakeSettings(TFereastraUsa& window, const TFereastraUsa& model) {
        using W = TFereastraUsa;
        using S = TProfileSup4Laturi;
        CopyFields(window, model, &W::FBoltaCuplataCuProfileleAlaturate, &W::FOptiuniSel,
                   &W::FCreataCaFiindCuDeschidereExterior, &W::FPunctSectiune,
                   &W::FEgalizareToateOriz, &W::FEgalizareToateVert, &W::FSetariTabelPret);
        CopyFields(*window.FProfileSupOLD, *model.FProfileSupOLD, &S::FImbSusSt, &S::FImbSusDr,
                   &S::FImbJosDr, &S::FImbJosSt);
    }

    bool RefaPanouCopii(TPanou& panel, const TPanou& model) const {
        // The first window joins the panel because the panel is selected; each later one joins it
        // through the window made before it.
        FOrder.SetPozObjSelUnic(panel.FPozitie);
        for (const TFereastraUsa* each : model.FerestreUsi()) {
            const TFereastraUsa* window =
                RefaFereastraUsa(*each, {panel.FSerieProfile, panel.FSubSerieProfile});
            if (!window)
                return false;
            FOrder.SetPozObjSelUnic(window->FPozitie);
        }
        return true;
    }

    void RefaLegaturi(TPanou& panel, const TPanou& model) const {
        using L = TProfilLegatura;
        TNearestProfiles profiles(panel, {panel.FSerieProfile, panel.FSubSerieProfile});
        for (const L* coupling : model.ProfileLegatura()) {
            L& added = *AdaugaProfilLegatura(panel, coupling->FLungime, coupling->FPozitie,
                                             profiles.For(coupling->FProfil));
            CopyFields(added, *coupling, &L::FLivrarePeFer, &L::FIndexFerPtLivrare);
            // A coupling made from a pattern is a new element and can't share the model's unique
            // code; in a change of series it remains the same element.
            if (!FIsSeriesChange)
                added.FProfil.CodUnicElement = 0;
        }
    }

    TComandaCFU& FOrder;
    // True when an existing item is made again and keeps its colour and identity, false when a
    // library pattern is built in a named series.
    const bool FIsSeriesChange;
    TStringTreeNode* const FMessages;
};

// Copies

bool IsOffered(const TObjComanda& model) {
    // The setting replaces the test for visibility by a looser one, so that a model in a hidden
    // series can still be added.
    const TOVEngineBase& engine = model.FOVEng;
    return engine.SetariOV().SetariDiverse_cbxPermiteAddFormePredefDirectCuSerieAscunsa
               ? SerieSiSubSerieZoneOfOK(engine, model.FSerieProfile, model.FSubSerieProfile)
               : SerieSiSubSerieVizibila(engine, model.FSerieProfile, model.FSubSerieProfile);
}

// Null for a panel itself and for a window that stands alone.
const TPanou* PanelOf(const TObjComanda& item) {
    const auto* window = dynamic_cast<const TFereastraUsa*>(&item);
    return window ? window->FParintePanou : nullptr;
}

void TakeColourOfReceiver(TComandaCFU& order, int position, TStringTreeNode* messages) {
    const TObjComanda& item = *order.ObjComandaDupaOricePozitie(position);
    // Inside a panel the panel's colour counts, elsewhere the order's. An item that already has it
    // is left alone.
    const TCuloareSimplu colour = PanelOf(item) ? PanelOf(item)->FCuloare : order.FCuloare;
    if (item.FCuloare != colour)
        CommitColour(order, position, SchimbaCuloareObj(item, colour, opSchimbCul, messages));
}

void TakeGlassNamed(TObjComanda& item, const QString& name) {
    TBazaDateCDS tables({tabTipuriUmplutura}, item.FOVEng.DateCache());
    // Without a filling of that name the item keeps its glass.
    if (LocateIfOpen(*tables.cdsTipuriUmplutura, "Denumire", {name}))
        SchimbaTermopan(item, TTermopan::CreateFromDataSet(*tables.cdsTipuriUmplutura), {});
}

TObjComanda* AddCopyOf(TComandaCFU& order, const TObjComanda& model, TStringTreeNode* messages) {
    if (!IsOffered(model))
        return nullptr;
    const int position = AdaugaObjComanda(order, CopiazaFereastraUsaSauPanou(model));
    // After the item is in the order, since its series is compared with the order's; without an
    // order the markups would just be emptied.
    TakeMarkupsForSeries(*order.ObjComandaDupaOricePozitie(position));
    const TComandaCFU* library = model.ParinteComanda();
    if (library && library->FFormePredefCuloareComanda)
        TakeColourOfReceiver(order, position, messages);
    // Looked up again by position, because the change of colour may have put another object there.
    TObjComanda* item = order.ObjComandaDupaOricePozitie(position);
    if (library && library->FFormePredefTermopanComanda)
        TakeGlassNamed(
            *item, (PanelOf(model) ? PanelOf(model)->FTermopanImplicit : order.FTermopanImplicit)
                       .Denumire);
    return item;
}

/// What sits on the old one, or is delivered with it, stays at that place.
void ReplaceInPanel(TPanou& panel, TFereastraUsa& window, TFereastraUsa& old) {
    // The openings are matched while both windows still exist. The new window is then taken from
    // its own place and set at the old one's, after which callers must treat the old one as gone.
    for (TAccesoriu* accessory : PAccesoriiLegate(old))
        MoveToSameOpenings(*accessory, window, old);
    SetFereastraUsaDupaPozitie(panel, old.FPozitie, RetrageFereastra(panel, window.FPozitie));
}

} // namespace

TObjComanda* TCreareDupaModel::CreareObjComanda(TComandaCFU& order, const TObjComanda& model,
                                                const TSerieSiSubSerie& series,
                                                TStringTreeNode* messages) const {
    // A model that belongs to no order doesn't count as a pattern, so outside a change of series
    // it is copied even when a series is named.
    const bool isPattern = model.ParinteComanda() && model.ParinteComanda()->FFormePredefCaMacheta;
    if (!FPtSchimbareSerie && (series.Serie.isEmpty() || !isPattern))
        return AddCopyOf(order, model, messages);
    const TRecreation recreation(order, FPtSchimbareSerie, messages);
    if (const auto* panel = AsPanel(model))
        return recreation.RefaPanou(*panel, series);
    // What isn't a panel has to be a window; the cast to a reference throws for anything else.
    return recreation.RefaFereastraUsa(dynamic_cast<const TFereastraUsa&>(model), series);
}

TFereastraUsa* RecreeazaDupaModel(TFereastraUsa& old, const TSerieSiSubSerie& series,
                                  TStringTreeNode& messages) {
    TComandaCFU& order = Existing(old.ParinteComanda(), "order for this window");
    const int position = old.FPozitie;
    // Selecting the old window makes the new one join the same panel. The guard restores this
    // selection on failure too, as creating a window may move it.
    order.SetPozObjSelUnic(position);
    const auto selectAgain = qScopeGuard([&] { order.SetPozObjSelUnic(position); });
    TFereastraUsa* window = TRecreation(order, true, &messages).RefaFereastraUsa(old, series);
    if (!window)
        return nullptr;
    if (TPanou* panel = old.FParintePanou) {
        ReplaceInPanel(*panel, *window, old);
    } else {
        // With the old window at 2 and the new at 5, the new one is now at 2 and the old at 5. The
        // lines below read the old window's position after this swap, so the deletion hits 5 and
        // not the new window.
        InterschimbaPozitiaObj(order, window->FPozitie, position);
        // Corrections by hand stay with the new window.
        InverseazaPozitieInConsum(order, old.FPozitie, position);
        StergeFereastra(order, old.FPozitie);
    }
    // The accessories are measured once the window stands at its final place.
    RefaceDimensiuniAccesorii(*window);
    RefaceAccAsociateCuTermopaneDacaTrebuie(*window);
    return window;
}

void TakeMarkupsForSeries(TObjComanda& item) {
    const TComandaCFU* order = item.ParinteComanda();
    // Emptied first, because empty texts are what marks an item as priced by the order's own
    // formulas.
    item.FAdausuri = item.FAdausuriMontaj = QString();
    if (!order || item.FSerieProfile == order->FSerieProfile)
        return;
    // The set of markups is still the order's; within it the item's series picks the formula.
    item.FAdausuri = CautaAdaus(item.FOVEng, order->FDenSetAdausuri, item.FSerieProfile);
    item.FAdausuriMontaj =
        CautaAdausMontaj(item.FOVEng, order->FDenSetAdausuri, item.FSerieProfile);
}
