/*
 * Rebuilds windows, panels and whole orders with their profiles looked up anew, in a new colour or
 * in the one they have. The old item is left as it is while a new one is built from it, and that
 * takes its place only if the change succeeds. TWindowRecolouring does this for one window, and
 * TSchimbareCuloare runs it over windows, panels and orders with one shared set of tables.
 * Failures travel as exceptions up to the nearest rebuild, where they become messages. Tables must
 * be opened for a series and colour before profiles are looked up.
 */
#include "engine/operations/change/colour/colour_change.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/items/order_items.h"
#include "engine/design/items/panel_parts.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/layout/additions_layout.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/names/display_names.h"
#include "engine/design/parts/selection.h"
#include "engine/design/structure/copies.h"
#include "engine/functions/accessories.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/model_state.h"
#include "engine/model/order.h"
#include "engine/operations/change/colour/colour_tables.h"
#include "engine/operations/change/window_change.h"
#include "engine/operations/rebuild/equalising.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

#include <QScopedValueRollback>

namespace {

QString WhyItStays(const TObjComanda& item, const TCuloareSimplu& colour,
                   TOperatieSchimbCuloare operation) {
    const TOVTrsStringsV2& rs = item.FOVEng.RS();
    // Only a change of colour names the item, and it tells apart an item that has the colour
    // already from one that can't get it.
    if (operation == opSchimbCul)
        return FormatText(item.FCuloare == colour ? rs.rsAreAceasiCuloare
                                                  : rs.rsNuPoateFiSchimbataCuloareaLa,
                          {KindAndPosition(item)});
    return operation == opActualizCote ? rs.rsNuSaPututFaceActualizarea
                                       : rs.rsProfilulNuAPututFiSchimbat;
}

void ReportAccessory(const TOVEngineBase& engine, const TAccesoriu& accessory,
                     TStringTreeNode* messages) {
    AddMessage(messages, FormatText(engine.RS().rsNuPoateFiSchimbataCuloareaLa,
                                    {accessory.Denumire + ", " + accessory.Culoare}));
}

// The numbers are indices into this very list, so it must not change between the recolouring and
// this report.
void ReportAccessories(const TAccesorii& list, const std::vector<int>& refused,
                       TStringTreeNode* messages) {
    for (const int index : refused)
        ReportAccessory(list.FOVEng, *list.PAccesoriu(index), messages);
}

// A point finds the selected opening again in a rebuilt window, where the old pointer is of no
// use. Without a selection it is the origin.
TPointD CentreOfSelectedOpening(const TFereastraUsa& window) {
    const TOchi* opening = window.OchiSelectat();
    if (!opening)
        return {};
    return {double(ClampedInt(opening->Left() + opening->FWidth / 2)),
            double(ClampedInt(opening->Top() + opening->FHeight / 2))};
}

/// One window with its profiles looked up anew.
class TWindowRecolouring final : TWindowChange {
public:
    // The colour that is passed in counts only for a change of colour. The other operations keep
    // the window's own, so their callers may pass an empty one.
    TWindowRecolouring(TColourTables& tables, const TFereastraUsa& old,
                       const TCuloareSimplu& colour, TStringTreeNode* messages)
        : TWindowChange(old, messages), FTables(tables), FOperatie(tables.FOperatie),
          FColour(FOperatie == opSchimbCul ? colour : old.FCuloare) {}

    // Opens the tables, makes the new outer frame, fills it from the old window and completes it.
    // It throws when the window has no outline to start from.
    std::unique_ptr<TFereastraUsa> RefaceFerUsa() {
        // This flag belongs to the engine, not to the window, so it is put back on every way out,
        // exceptions included.
        const QScopedValueRollback updating(FOVEng.VarDefO().swSeActualizeazaFerUsa,
                                            FOperatie == opActualizCote);
        FTables.DeschideTabele(FOld.FSerieProfile, FOld.FSubSerieProfile, FColour);
        if (!FOld.FormaNereg())
            throw Exception(WhyItStays(FOld, FColour, FOperatie));
        TNewWindow description = DescriptionOf(FOld);
        description.Culoare = FColour;
        std::unique_ptr<TFereastraUsa> window =
            NewFrame(description, MappedOutline(*FOld.FormaNereg()));
        // Before the sashes are completed, since CompleteSash copies this colour from the window
        // into each of them.
        if (FOperatie == opSchimbCul)
            FollowWithHardwareColour(*window);
        Fill(*window, true);
        Complete(*window);
        return window;
    }

private:
    /// Unless the user has chosen one.
    void FollowWithHardwareColour(TFereastraUsa& window) const {
        // Both windows are asked with the handles of the old one, so the two answers differ only
        // through the colours of the frames.
        const auto colourFor = [&](const TFereastraUsa& each) {
            return FTables.HardwareColour(each.ProfilToc().GetCulori(), HasHandlesInside(FOld));
        };
        // The old colour counts as not chosen by hand if it is the one that the old frame's
        // colours would give. The setting makes the hardware follow in any case.
        if (FOVEng.SetariOV().SetariDiverse_cbxSchimbCulFeroLaSchimbCulFerUsaPermanent ||
            FOld.FCuloareFeronerieImplicita == colourFor(FOld))
            window.FCuloareFeronerieImplicita = colourFor(window);
    }

    void Complete(TFereastraUsa& window) const {
        window.FswSaListatProductie = FOld.FswSaListatProductie;
        window.Accesorii().SetInclusInComandaLaToate(FOld.Accesorii());
        if (const TSeriesTables* tables = FTables.Tables())
            TakeSeriesSettings(window, *tables);
        // The accessories are posted before they are recoloured below.
        PostAddAll(window.Accesorii());
        // A window in a panel is only checked here: its accessories are on the panel, which this
        // rebuild must not touch. One that stands alone has them recoloured at once, and the
        // refused ones are reported.
        if (FOperatie == opSchimbCul && window.InPanou())
            ReportAccessoriesThatCantFollow();
        else if (FOperatie == opSchimbCul)
            ReportAccessories(window.Accesorii(), RefaceCuloriAccesorii(window), FMessages);
        if (FOperatie == opActualizCote && window.ParinteComanda())
            AdaugaBlocatoriObjLaDetaliiBlocatori(*window.ParinteComanda(), window);
        FillHardwareSets(window, FOld);
        if (!window.InPanou())
            RefaceAccAsociateCuTermopaneDacaTrebuie(window);
    }

    /// Those of a panel's window sit on the panel, and stay as they are until this one is in it.
    void ReportAccessoriesThatCantFollow() const {
        // Reports an accessory only if it is meant to follow, has a colour at all, and its code
        // isn't found in the new colour. In ChangeOrder such a report is enough to keep the old
        // item in place.
        for (const TAccesoriu* accessory : PAccesoriiLegate(FOld))
            if (accessory->SchimbAutoCuloare && !accessory->Culoare.isEmpty() &&
                !CautaAccDupaCodSiCuloare(FOVEng, *FOVEng.TabConsDeb().cdsAccesorii,
                                          accessory->CodOrig, FColour))
                ReportAccessory(FOVEng, *accessory, FMessages);
    }

    TProfil MappedProfile(const TProfil& old, const TProfilePlace& place) override {
        return FTables.ProfilInCuloareNoua(
            old, {FOld, FColour, FMessages, !place.IsAddition, place.Pozitie, FOld.FTip});
    }

    // A change of profile leaves the joints alone. For a new colour a sash loses all of its
    // joints, but the outer frame only the usual ones, so that those chosen by hand outlast the
    // change. An update of sizes resets none before they are set.
    void JoinCorners(TFormaNereg& shape, bool isSash) override {
        if (FOperatie != opSchimbCul && FOperatie != opActualizCote)
            return;
        TDataSet& joints = *FTables.Tables()->cdsImbinariColt;
        if (isSash && FOperatie == opSchimbCul)
            ReseteazaImbinarileLaColturi(shape);
        else if (FOperatie == opSchimbCul)
            ForgetUsualJoints(shape, joints);
        SeteazaImbinarileLaColturi(joints, shape, true, false);
    }

    /// Those that came with the old colour. Any other was chosen by hand.
    void ForgetUsualJoints(TFormaNereg& frame, TDataSet& joints) const {
        // A copy of the old outline is given the joints that the table would choose. Where the new
        // frame has the same joint as this copy, it was a usual one and is reset; where they
        // differ, it stays.
        const std::unique_ptr<TFormaNereg> usual = OutlineOf(*FOld.FormaNereg());
        usual->FParinteOchi = FOld.Toc()->Ochi(); // which tells whether the window opens outwards
        // The copy may have brought joints along, and those would make a choice by hand look
        // usual.
        ReseteazaImbinarileLaColturi(*usual);
        SeteazaImbinarileLaColturi(joints, *usual, true, false);
        for (TLatura* side : frame.Laturi())
            if (side->FProfil.IDUnicImbinareDr ==
                usual->LaturaPereche(*side)->FProfil.IDUnicImbinareDr)
                ReseteazaImbinareColtP1P2(side->FProfil, side->LDr()->FProfil);
    }

    void CompleteSash(TOchi& opening, const TOchi& old) override {
        // The base class goes first, so that the colour set below is the one that stays.
        TWindowChange::CompleteSash(opening, old);
        if (FOperatie == opSchimbCul)
            opening.FCuloareFeronerieAleasa =
                opening.FParinteFereastraUsa->FCuloareFeronerieImplicita;
    }

    TColourTables& FTables;
    // Declared before FColour, whose initialiser reads it: members are initialised in the order of
    // their declaration.
    const TOperatieSchimbCuloare FOperatie;
    const TCuloareSimplu FColour;
};

/// One operation over windows and panels. What it answers isn't equalised yet.
class TSchimbareCuloare {
public:
    TSchimbareCuloare(TOVEngineBase& engine, TCuloareSimplu colour,
                      TOperatieSchimbCuloare operation)
        : FOVEng(engine), FTables(engine, operation), FOperatie(operation),
          FColour(std::move(colour)) {}

    // Null means that the window stays. If it has the colour already, no message tells why, and
    // Replace adds the reason itself; a failure leaves its own message.
    std::unique_ptr<TFereastraUsa> Rebuilt(const TFereastraUsa& window, TStringTreeNode* messages) {
        if (HasColourAlready(window.FCuloare))
            return nullptr;
        try {
            return WithAirGapsThatHardwareAsks(
                TWindowRecolouring(FTables, window, FColour, messages).RefaceFerUsa());
        } catch (const Exception& error) {
            MesajLaNod(FOVEng, messages, error.Message());
            return nullptr;
        }
    }

    // Has no early exit for a panel that has the colour already, since its windows and bars may
    // have others.
    std::unique_ptr<TPanou> Rebuilt(const TPanou& panel, TStringTreeNode* messages) {
        try {
            return RefacePanou(panel, messages);
        } catch (const Exception& error) {
            MesajLaNod(FOVEng, messages, error.Message());
            return nullptr;
        }
    }

    // Kept apart from Rebuilt so that ChangeOrder can equalise a window after it has been put in
    // the order. An update of sizes skips it.
    void Equalise(TFereastraUsa& window, TStringTreeNode* messages) const {
        if (FOperatie != opActualizCote)
            EgalizeazaToateOchiurileDacaSaBifat(window, messages);
    }

    void Equalise(TPanou& panel, TStringTreeNode* messages) const {
        for (int index = 0; index < panel.FerestreUsi().size(); ++index)
            Equalise(*panel.FereastraUsa(index), messages);
    }

    // The colour of the order decides: if it is the new one already, the items aren't looked at,
    // even those in another colour.
    void ChangeOrder(TComandaCFU& order, TStringTreeNode* messages) {
        if (HasColourAlready(order.FCuloare))
            return;
        if (FOperatie == opSchimbCul)
            ChangeDefaults(order);
        // The loop runs over a vector of its own, because Replace exchanges items in the order
        // meanwhile.
        for (TFereastraUsa* window : order.FerestreUsi().ToVector())
            Replace(order, *window, messages);
        for (TPanou* panel : order.Panouri().ToVector())
            Replace(order, *panel, messages);
    }

private:
    // Holds for a change of colour alone. The other operations rebuild an item whatever its colour
    // is.
    bool HasColourAlready(const TCuloareSimplu& colour) const {
        return FOperatie == opSchimbCul && colour == FColour;
    }

    void ChangeDefaults(TComandaCFU& order) {
        FTables.DeschideTabele(order.FSerieProfile, order.FSubSerieProfile, FColour);
        // The default hardware colour follows only if it is the usual one for the old colour. This
        // has to be asked before SetCuloare overwrites that colour.
        if (order.FCuloareFeronerieImplicita == FTables.HardwareColour(order.FCuloare, true))
            order.SetCuloareFeronerieImplicita(FTables.HardwareColour(FColour, true));
        order.SetCuloare(FColour);
    }

    template <class TItem>
    void Replace(TComandaCFU& order, const TItem& item, TStringTreeNode* messages) {
        TStringTreeNode collected(KindAndPosition(item));
        // Without a node from the caller nothing is collected, and the messages of MesajLaNod are
        // shown to the user instead.
        TStringTreeNode* own = messages ? &collected : nullptr;
        std::unique_ptr<TItem> rebuilt = Rebuilt(item, own);
        // One collected message is enough to refuse the exchange: the rebuilt item is then dropped
        // and the old one stays.
        if (rebuilt && !collected.HasChildren()) {
            // The pointer is given away in the next line, so the new item is kept by reference.
            // From there on `item` may be gone and isn't used again.
            TItem& current = *rebuilt;
            SchimbaObjComanda(order, item.FPozitie, std::move(rebuilt));
            // The exchange is done by now, so messages of the equalising are filed but undo
            // nothing.
            Equalise(current, own);
        } else {
            MesajLaNod(FOVEng, own, WhyItStays(item, FColour, FOperatie));
        }
        FileMessages(messages, collected);
    }

    // Panels

    std::unique_ptr<TPanou> RefacePanou(const TPanou& old, TStringTreeNode* messages) {
        auto panel = std::make_unique<TPanou>(
            FOVEng, TNewPanel{old.FPozitie, old.FNrBucati, old.FSerieProfile, old.FSubSerieProfile,
                              FOperatie == opSchimbCul ? FColour : old.FCuloare, old.FAmplasare,
                              old.FTipMontaj, old.FTermopanImplicit});
        panel->FCodObj = old.FCodObj; // its windows take it
        for (const TFereastraUsa* window : old.FerestreUsi()) {
            // A window that has the new colour already is copied with its unique codes instead of
            // being rebuilt.
            auto rebuilt = HasColourAlready(window->FCuloare)
                               ? CopiazaFereastraUsa(*window, {.PastreazaCoduriUnice = true})
                               : Rebuilt(*window, messages);
            // One window that fails gives up the whole panel, as a panel with a window missing
            // would not be the same item.
            if (!rebuilt)
                return nullptr;
            AdaugaFereastraUsa(*panel, std::move(rebuilt));
        }
        // Couplings and places belong among the windows, so these steps wait until the windows
        // have been added.
        TakeCouplings(*panel, old, messages);
        TakePlacesOfParts(*panel, old);
        for (const TAccesoriu& accessory : old.Accesorii().FAccesorii)
            panel->Accesorii().AddSimple(accessory, true);
        if (old.FN())
            CopiazaProfileSupLatura(panel->PrSup(), *old.FN(), true);
        // The bars were copied in the old colour, so those that are profiles are looked up one by
        // one.
        for (TProfilSupLatura* bar : panel->PrSup().ProfileSupLaturi())
            if (bar->EsteProfil())
                bar->FProfil = OfOwnSeries(bar->FProfil, old, messages);
        FollowChangedParts(*panel);
        CompletePanel(*panel, old, messages);
        return panel;
    }

    /// A bar of a panel may be of any series.
    TProfil OfOwnSeries(const TProfil& bar, const TPanou& panel, TStringTreeNode* messages) {
        // An empty bar, one in the new colour already, and any bar during a change of profile stay
        // as they are.
        if (bar.IsEmpty() || HasColourAlready(bar.GetCulori()) || FOperatie == opSchimbProfil)
            return bar;
        // The tables then stay open for the series of this bar. Whatever looks up profiles next
        // has to open its own first, as RefaceFerUsa does.
        FTables.DeschideTabele(bar.Serie, {}, FColour);
        return FTables.ProfilInCuloareNoua(bar, {panel, FColour, messages});
    }

    void TakeCouplings(TPanou& panel, const TPanou& old, TStringTreeNode* messages) {
        using L = TProfilLegatura;
        for (const L* coupling : old.ProfileLegatura()) {
            L& added = *AdaugaProfilLegatura(panel, coupling->FLungime, coupling->FPozitie,
                                             OfOwnSeries(coupling->FProfil, old, messages));
            // The new coupling takes its length, place and profile as arguments; these two fields
            // have to be copied separately.
            CopyFields(added, *coupling, &L::FLivrarePeFer, &L::FIndexFerPtLivrare);
        }
        panel.FSelection = {};
    }

    void CompletePanel(TPanou& panel, const TPanou& old, TStringTreeNode* messages) const {
        using P = TPanou;
        // The new panel belongs to the old one's order before its accessories are posted and
        // recoloured.
        panel.SetParinteComanda(old.ParinteComanda());
        CopyFields(panel, old, &P::FDateCreare, &P::FAdausuri, &P::FAdausuriMontaj, &P::FObservatii,
                   &P::FPretTamplarieFixat, &P::FPretMontajFixat, &P::FCuloarePlc,
                   &P::FCuloarePlcObs, &P::FInclusInComanda, &P::FInclusInComandaPrLegAdausTocAcc);
        TAccesorii& accessories = panel.Accesorii();
        PostAddAll(accessories);
        if (FOperatie == opSchimbCul) {
            ReportAccessories(accessories, RefaceCuloriAccesorii(panel), messages);
            // The accessories of the windows are in the panel's list too, so the indices that come
            // back are looked up there and not in the windows' own lists.
            for (TFereastraUsa* window : panel.FerestreUsi())
                ReportAccessories(accessories, RefaceCuloriAccesorii(*window), messages);
        }
        accessories.SetInclusInComandaLaToate(old.Accesorii());
    }

    TOVEngineBase& FOVEng;
    TColourTables FTables;
    const TOperatieSchimbCuloare FOperatie;
    const TCuloareSimplu FColour;
};

} // namespace

// A window whose flag asks for it is built a second time, with its own colour. This calls
// RefaceFerUsa directly and not Rebuilt, so it happens once and can't go round in circles. If it
// fails, the user sees the message and the first window is returned.
std::unique_ptr<TFereastraUsa> WithAirGapsThatHardwareAsks(std::unique_ptr<TFereastraUsa> window) {
    if (!window->FEsteNecesaraRecreareaFerestrei)
        return window;
    TColourTables tables(window->FOVEng, opSchimbProfil);
    try {
        return TWindowRecolouring(tables, *window, {}, nullptr).RefaceFerUsa();
    } catch (const Exception& error) {
        window->FOVEng.ShowMessage(error.Message());
        return window;
    }
}

// The caller owns the result, and the given window is left as it was. Null means that there is
// nothing to put in its place.
std::unique_ptr<TFereastraUsa> SchimbaCuloareFerUsa(const TFereastraUsa& window,
                                                    const TCuloareSimplu& colour,
                                                    TOperatieSchimbCuloare operatie,
                                                    TStringTreeNode* messages) {
    auto rebuilt = TSchimbareCuloare(window.FOVEng, colour, operatie).Rebuilt(window, messages);
    if (rebuilt && operatie != opActualizCote)
        return EgalizeazaToateOchiurileDacaSaBifat(std::move(rebuilt), messages);
    return rebuilt;
}

// One change object does both steps, so the panel's windows are equalised under the same operation
// that rebuilt them.
std::unique_ptr<TPanou> SchimbaCuloarePanou(const TPanou& panel, const TCuloareSimplu& colour,
                                            TOperatieSchimbCuloare operatie,
                                            TStringTreeNode* messages) {
    TSchimbareCuloare change(panel.FOVEng, colour, operatie);
    std::unique_ptr<TPanou> rebuilt = change.Rebuilt(panel, messages);
    if (rebuilt)
        change.Equalise(*rebuilt, messages);
    return rebuilt;
}

// An item that is neither a window nor a panel gives null, just like a change that failed.
std::unique_ptr<TObjComanda> SchimbaCuloareObj(const TObjComanda& item,
                                               const TCuloareSimplu& colour,
                                               TOperatieSchimbCuloare operatie,
                                               TStringTreeNode* messages) {
    if (const auto* window = dynamic_cast<const TFereastraUsa*>(&item))
        return SchimbaCuloareFerUsa(*window, colour, operatie, messages);
    if (const auto* panel = AsPanel(item))
        return SchimbaCuloarePanou(*panel, colour, operatie, messages);
    return nullptr;
}

std::unique_ptr<TFereastraUsa> ActualizeazaCote(const TFereastraUsa& window,
                                                TStringTreeNode* messages) {
    // The empty colour is never used, since an update of sizes keeps the window's own.
    return SchimbaCuloareFerUsa(window, {}, opActualizCote, messages);
}

// Takes what SchimbaCuloareObj returns, null included, which changes nothing.
void CommitColour(TComandaCFU& order, int position, std::unique_ptr<TObjComanda> item) {
    if (!item)
        return;
    SchimbaObjComanda(order, position, std::move(item));
    // Now that the window is in its panel, the accessories there can follow its colour. The
    // rebuild could only report those that can't, so the answer isn't needed here.
    if (TFereastraUsa* window = order.FereastraUsaDupaPozitie(position);
        window && window->InPanou())
        RefaceCuloriAccesorii(*window);
}

void SchimbaCuloareComanda(TComandaCFU& order, TCuloareSimplu colour,
                           TOperatieSchimbCuloare operatie, TStringTreeNode* messages) {
    try {
        // Catches what is thrown outside the single rebuilds, as when the defaults are changed.
        // Items exchanged before that keep their new form.
        TSchimbareCuloare(order.FOVEng, std::move(colour), operatie).ChangeOrder(order, messages);
    } catch (const Exception& error) {
        MesajLaNod(order.FOVEng, messages, error.Message());
    }
}

void ActualizeazaCoteComanda(TComandaCFU& order, TStringTreeNode* messages) {
    SchimbaCuloareComanda(order, {}, opActualizCote, messages);
}

// Returns the window that now stands in the order or panel, or null if the old one stayed. After a
// success the caller must go on with the returned one, as the reference it passed may no longer be
// valid.
TFereastraUsa* SchimbareProfilFerUsa(TFereastraUsa& window, TStringTreeNode* messages) {
    TStringTreeNode collected(FormateazaDenumire(window, {.CuNrBuc = true}));
    // Read before the exchange, while the old window and its selection still exist.
    const TPointD selected = CentreOfSelectedOpening(window);
    TFereastraUsa* current = nullptr;
    try {
        auto rebuilt =
            SchimbaCuloareFerUsa(window, {}, opSchimbProfil, messages ? &collected : nullptr);
        // For example, a window of 5 openings that comes back with 3 has lost a division, so it is
        // refused. Unlike in Replace, messages alone don't refuse it.
        if (rebuilt && rebuilt->FOchiuri.size() < window.FOchiuri.size()) {
            // Other messages let the change stand, but a lost division takes its sashes with it.
            MesajLaNod(window.FOVEng, messages ? &collected : nullptr,
                       window.FOVEng.RS().rsProfilulNuAPututFiSchimbat);
        } else if (rebuilt) {
            current = &PutInPlaceOf(window, std::move(rebuilt));
            Selecteaza(*current, selected, true);
        }
    } catch (const Exception& error) {
        collected.AddChild(error.Message());
    }
    // Filed after success and failure alike; without any message the caller's node gets no
    // heading.
    FileMessages(messages, collected);
    return current;
}
