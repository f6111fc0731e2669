/*
 * Moves windows, panels and whole orders into another series. The three functions at the end go
 * through ChangeSeries, which makes one TSchimbareSerie, collects what it reports and tells the
 * replaced colours last. An order changes its defaults and then its items, a panel changes itself
 * and then its windows and bars, and a window is built anew beside the old one by
 * TWindowInNewSeries. Messages also steer the work: a rebuilt window is dropped once its nodes
 * hold any, which is why UnderHeading gives steps nodes of their own. Where the change tables are
 * lacking, the settings decide whether the model way is taken instead.
 */
#include "engine/operations/change/series/series_change.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/design/joints/corner_joints.h"
#include "engine/design/layout/couplings.h"
#include "engine/design/layout/panel_layout.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/order_changes.h"
#include "engine/functions/prices/markups.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/operations/change/colour/colour_change.h"
#include "engine/operations/change/series/after_model.h"
#include "engine/operations/change/series/nearest_profiles.h"
#include "engine/operations/change/series/series_mapping.h"
#include "engine/operations/change/window_change.h"
#include "engine/operations/rebuild/equalising.h"
#include "foundation/data/field_values.h"
#include "foundation/translation/messages.h"

namespace {

template <class TItem>
TSerieSiSubSerie SeriesOf(const TItem& item) {
    return {item.FSerieProfile, item.FSubSerieProfile};
}

/// The series' defaults, and then those of the old window that the series knows.
TStringList OptionsIn(TDataSet& options, const TStringList& old) {
    // Codes are compared with their case, and none is entered twice from the old list: an old
    // option that is also a default keeps its place among the defaults. Without an open table the
    // list stays empty, so no old option is carried over.
    TStringList chosen;
    chosen.SetCaseSensitive(true);
    if (!options.Active())
        return chosen;
    for (options.First(); !options.Eof(); options.Next())
        if (CitesteCampBoolean(options, "ImplicitBifat") &&
            CitesteCampBoolean(options, "FerestreUsi"))
            chosen.Add(TCurrentRow(options).Text("Cod"));
    for (const QString& code : old)
        if (!chosen.Contains(code) && options.Locate("Cod", code))
            chosen.Add(code);
    return chosen;
}

/// One window in the new series.
class TWindowInNewSeries final : TWindowChange {
public:
    TWindowInNewSeries(TSeriesMapping& mapping, const TFereastraUsa& old, TStringTreeNode& messages,
                       TStringTreeNode& warnings)
        : TWindowChange(old, &messages), FMapping(mapping), FTab(mapping.FTab),
          FWarnings(warnings) {}

    /// None when it has drawn a message or a warning.
    std::unique_ptr<TFereastraUsa> Rebuilt() {
        std::unique_ptr<TFereastraUsa> window = Frame();
        // The frame's cladding is kept aside here and put back after Fill, so the window ends with
        // what its frame was given, whatever the filling does to these two fields.
        const QString cladding = window->FCuloarePlc, claddingRemark = window->FCuloarePlcObs;
        Fill(*window);
        if (IsRefused()) // a mixture of two series would only ask for hardware in vain
            return nullptr;
        window->FCuloarePlc = cladding;
        window->FCuloarePlcObs = claddingRemark;
        window->FGrupaFeronerieImplicita = FOld.FGrupaFeronerieImplicita;
        window->FOptiuniSel = OptionsIn(*FTab.cdsOptiuniSel, FOld.FOptiuniSel);
        TakeSeriesSettings(*window, FTab);
        TakeMarkupsForSeries(*window);

        // From here on the window is handed over and taken back, since equalising and the air gaps
        // may answer another object. Pointers into it from before these calls can't be relied on.
        window = EgalizeazaToateOchiurileDacaSaBifat(std::move(window), FMessages);
        FillHardwareSets(*window, FOld);
        window = WithAirGapsThatHardwareAsks(std::move(window));
        PostAddAll(window->Accesorii());
        // Asked a second time, because equalising also writes to the messages after the first
        // check.
        return IsRefused() ? nullptr : std::move(window);
    }

private:
    // Counts whatever the two nodes hold, so both must be empty when the rebuilding starts. Even a
    // single warning refuses the window, not just a message.
    bool IsRefused() const { return FMessages->HasChildren() || FWarnings.HasChildren(); }

    std::unique_ptr<TFereastraUsa> Frame() {
        // Starts from the old window's description and overwrites what depends on the series, so
        // everything else about the frame is taken over.
        TNewWindow description = DescriptionOf(FOld);
        description.SerieProfile = FMapping.Target.Serie;
        description.SubSerieProfile = FMapping.Target.SubSerie;
        description.TipSGToc = FTab.Setting("TIPSGTOC");
        description.TipSGCcv = FTab.Setting("TIPSGCCV");
        description.GrupaFero = FTab.Setting("GrupaFeronerie");
        description.TipScurgere = FTab.Setting("TIPSCURGERE");
        // The code belongs to the row of the drainage type just set; if the series doesn't list
        // that type, the code is empty instead of staying that of the old series.
        description.CodTipScurgere =
            LocateIfOpen(*FTab.cdsScurgere, "TipScurgere", {description.TipScurgere})
                ? TCurrentRow(*FTab.cdsScurgere).Text("Cod")
                : QString();
        description.Termopan = MappedGlass(FOld.FTermopanImplicit);

        // Only a window with an irregular shape has an outline to map; for the others, null is
        // passed.
        std::unique_ptr<TFereastraUsa> window =
            NewFrame(description, FOld.FormaNereg() ? MappedOutline(*FOld.FormaNereg()) : nullptr);
        // Read back from the finished frame, because the mapping may have given its profile
        // another base colour. It has to come before the hardware colour, which is derived from
        // it.
        window->FCuloare = window->ProfilToc().GetCulori();
        // A change of sub-series alone leaves the default hardware colour as the new frame has it.
        if (window->FSerieProfile != FOld.FSerieProfile)
            window->FCuloareFeronerieImplicita = CuloareFeronerieImplicita(
                window->FCuloare, *FTab.cdsCuloriApl, *FTab.cdsCulori, HasHandlesInside(FOld));
        window->FTipMontaj = FMapping.TipMontaj(FOld.FTipMontaj);
        return window;
    }

    // A profile without a counterpart comes back unchanged together with a message, and that
    // message later makes Rebuilt refuse the window.
    TProfil MappedProfile(const TProfil& old, const TProfilePlace& place) override {
        return FMapping.ProfilInSerieNoua(old, place, *FMessages);
    }

    TTermopan MappedGlass(const TTermopan& old) override {
        return FMapping.TermopanInSerieNoua(old);
    }

    void JoinCorners(TFormaNereg& shape, bool isSash) override {
        // The old frame tells whether the joints are those of a window that opens outwards.
        shape.FParinteOchi = isSash ? nullptr : FOld.Toc()->Ochi();
        SeteazaImbinarileLaColturi(*FTab.cdsImbinariColt, shape, false, false);
        // The old window's opening is only lent for the joints. Left in place, the pointer would
        // tie the new shape to the window it is to replace.
        shape.FParinteOchi = nullptr;
    }

    void JoinCornersOfRectangle(TSideProfiles& frame) override {
        SeteazaImbinarileLaColturi(*FTab.cdsImbinariColt, frame.St, frame.Dr, frame.Sus, frame.Jos);
    }

    // The type of the new top profile tells which way the sash opens now. Lacks go to the
    // warnings, which refuse the window just as messages do.
    void AdaptSash(TNewSash& sash, const TFormaNereg& shape, const TOchi& old) override {
        FMapping.FeronerieInSerieNoua(sash, old, shape.LaturaSus()->FProfil.TipProfil, FWarnings);
    }

    TSeriesMapping& FMapping;
    TSeriesTables& FTab;
    TStringTreeNode& FWarnings;
};

/// Where the messages and the warnings of a change go.
struct TSeriesReport {
    TStringTreeNode& Messages;
    TStringTreeNode& Warnings;
};

/// Runs a step with nodes of its own, which are filed under the heading if it fills them; for an
/// empty one, straight under the report's. A step that raises is reported, and answers none or
/// false.
template <class TStep>
auto UnderHeading(const QString& heading, const TSeriesReport& report, const TStep& step) {
    TStringTreeNode messages(heading), warnings(heading);
    // Value-initialised, so a step that raises answers a null pointer or false without further
    // handling.
    decltype(step(report)) answer{};
    try {
        // The step sees only its own two nodes. If the report already holds three messages from
        // earlier items, the step still starts with none, and a check such as IsRefused judges
        // this item alone.
        answer = step({messages, warnings});
    } catch (const Exception& error) {
        messages.AddChild(error.Message());
    }
    // Runs after an exception too, so what the step had reported before it raised isn't lost.
    for (const auto& [node, collected] :
         {std::pair(&report.Messages, &messages), std::pair(&report.Warnings, &warnings)}) {
        if (heading.isEmpty())
            AddMessages(node, *collected);
        else
            FileMessages(node, *collected);
    }
    return answer;
}

/// One change of series. Its steps raise Exception.
class TSchimbareSerie {
public:
    TSchimbareSerie(TOVEngineBase& engine, const TSerieSiSubSerie& target)
        : FOVEng(engine), FTarget(target),
          PermiteSchimbareDupaModel(
              engine.SetariOV().SetariDiverse_cbxPermiteSchimbareSerieDupaModel) {}

    TFereastraUsa* ChangeWindow(TFereastraUsa& window, const TSeriesReport& report) {
        // Copied before the change, since afterwards another window may stand in this one's place.
        // A refused window notes no colour.
        const QString colour = window.FCuloare.Baza;
        TFereastraUsa* changed = InNewSeries(window, report);
        if (changed)
            NoteColour(colour, changed->FCuloare.Baza);
        return changed;
    }

    bool ChangePanel(TPanou& panel, const TSeriesReport& report) {
        TSeriesMapping mapping(FOVEng, FTarget);
        // Nothing of the panel has been touched yet, so a false answer here leaves it as it was.
        if (!mapping.DeschideTabeleSchimbare(SeriesOf(panel), panel.ParinteComanda(),
                                             report.Messages))
            return PermiteSchimbareDupaModel && SchimbaSeriePanouDupaModel(panel, mapping, report);
        // The glass is mapped from the old default before TakeSeries overwrites it.
        TakeSeries(panel, mapping, mapping.TermopanInSerieNoua(panel.FTermopanImplicit));
        // Goes through a copy of the list, because ChangeWindow puts new windows in the place of
        // old ones. Windows already in the target are skipped; a refused one only leaves its
        // messages and doesn't stop the panel.
        for (TFereastraUsa* window : panel.FerestreUsi().ToVector())
            if (SeriesOf(*window) != FTarget)
                UnderHeading(KindAndPosition(*window), report,
                             [&](const TSeriesReport& own) { return ChangeWindow(*window, own); });
        // These use the change tables opened for the panel's own series, so they must come before
        // the couplings, which open others.
        for (TProfilSupLatura* bar : panel.PrSup().ProfileSupLaturi())
            if (bar->EsteProfil())
                bar->FProfil = mapping.ProfilInSerieNoua(bar->FProfil, {}, report.Messages);
        // A coupling can be of another series than the panel, so the tables are opened anew for
        // each. One that already has the target series makes both sides of the comparison equal,
        // gets false and stays as it is.
        for (TProfilLegatura* bar : panel.ProfileLegatura())
            if (mapping.DeschideTabeleSchimbare({bar->FProfil.Serie, FTarget.SubSerie},
                                                panel.ParinteComanda(), report.Messages))
                SetProfil(*bar, mapping.ProfilInSerieNoua(bar->FProfil, {}, report.Messages));
        FollowChangedParts(panel);
        TakeMarkupsForSeries(panel);
        return true;
    }

    bool ChangeOrder(TComandaCFU& order, const TSeriesReport& report) {
        // Stays empty when the target can't be set up. The defaults are then left alone, but the
        // items are still tried, so that each reports under its own name.
        std::optional<TSeriesMapping> mapping;
        try {
            mapping.emplace(FOVEng, FTarget);
        } catch (const Exception& error) { // each item will say so too
            report.Messages.AddChild(error.Message());
        }
        if (mapping && !ChangeDefaults(order, *mapping, report.Messages))
            return false;
        for (TObjComanda* item : order.Obiecte())
            ChangeItem(*item, report);
        // Read after the items, so that it is the colour the first window has now. An order
        // without windows gets it worked out from its new default colour, which needs the tables
        // of the mapping.
        if (const std::vector<TFereastraUsa*> windows = order.ToateFerestrele(); !windows.empty())
            order.SetCuloareFeronerieImplicita(windows.front()->FCuloareFeronerieImplicita);
        else if (mapping)
            order.SetCuloareFeronerieImplicita(CuloareFeronerieImplicita(
                order.FCuloare, *mapping->FTab.cdsCuloriApl, *mapping->FTab.cdsCulori, true));
        return mapping.has_value();
    }

    /// After the change, since a message would have refused it.
    void TellReplacedColours() const {
        // Keyed by the old colour, so one that was replaced in five windows is told once.
        for (const auto& [old, colour] : FReplacedColours)
            FOVEng.VarOV().MesajeWarn.AddChild(
                FormatText(FOVEng.RS().rsInSeriaXNuExistaCuloareaX, {FTarget.Serie, old}) + " → " +
                colour);
    }

private:
    void NoteColour(const QString& old, const QString& colour) {
        if (colour != old)
            FReplacedColours[old] = colour;
    }

    TFereastraUsa* InNewSeries(TFereastraUsa& window, const TSeriesReport& report) const {
        // Each window gets a mapping of its own, because the change tables depend on the series it
        // comes from, and windows of one panel may differ in that.
        TSeriesMapping mapping(FOVEng, FTarget);
        if (!mapping.DeschideTabeleSchimbare(SeriesOf(window), window.ParinteComanda(),
                                             report.Messages))
            return PermiteSchimbareDupaModel ? RecreeazaDupaModel(window, FTarget, report.Messages)
                                             : nullptr;
        // The old window is only read until CommitChange; when Rebuilt answers none, nothing has
        // to be undone.
        auto rebuilt =
            TWindowInNewSeries(mapping, window, report.Messages, report.Warnings).Rebuilt();
        return rebuilt ? &CommitChange(window, std::move(rebuilt)) : nullptr;
    }

    void TakeSeries(TPanou& panel, const TSeriesMapping& mapping, TTermopan glass) {
        // This raises when a foil is lacking, so it comes before the first change to the panel. It
        // also needs the old series, which is overwritten below.
        const TCuloareSimplu colour = ColourInSeries(panel, FTarget.Serie);
        panel.MarkChanged();
        NoteColour(panel.FCuloare.Baza, colour.Baza);
        panel.FCuloare = colour;
        panel.SchimbaSeriaSimpluFaraFerestre(FTarget.Serie, FTarget.SubSerie,
                                             mapping.TipMontaj(panel.FTipMontaj), std::move(glass));
        // A series that excludes cladding leaves neither its colour nor its remark on the panel.
        if (mapping.FTab.IsSet("ExcludePlacarea"))
            panel.FCuloarePlc = panel.FCuloarePlcObs = QString();
    }

    bool SchimbaSeriePanouDupaModel(TPanou& panel, const TSeriesMapping& mapping,
                                    const TSeriesReport& report) {
        // Raises for a lacking foil before anything has changed, as do the searches below for a
        // lacking profile.
        TNearestProfiles profiles(panel, FTarget);
        std::vector<TProfil> couplings; // all of them before anything changes
        for (const TProfilLegatura* bar : panel.ProfileLegatura())
            couplings.push_back(bar->FProfil.Serie == FTarget.Serie ? bar->FProfil
                                                                    : profiles.For(bar->FProfil));
        // Changes all the additional profiles or, if one has no match, none. It stands before
        // TakeSeries so that a raised exception finds the panel still in its old series.
        profiles.Replace(panel.PrSup());
        TakeSeries(panel, mapping, mapping.DefaultGlass(panel.FTermopanImplicit));
        // Even without a heading each window gets its own nodes and its exceptions are caught, so
        // one that fails doesn't keep the others from being made.
        for (TFereastraUsa* window : panel.FerestreUsi().ToVector())
            UnderHeading({}, report, [&](const TSeriesReport& own) {
                return RecreeazaDupaModel(*window, FTarget, own.Messages);
            });
        // Relies on the couplings coming in the same order as when the replacements were gathered:
        // the third bar takes the third entry.
        for (int i = 0; TProfilLegatura * bar : panel.ProfileLegatura())
            SetProfil(*bar, couplings[size_t(i++)]);
        FollowChangedParts(panel);
        return true;
    }

    /// Answers whether its items are to follow.
    bool ChangeDefaults(TComandaCFU& order, TSeriesMapping& mapping, TStringTreeNode& messages) {
        const bool hasItems = order.UltimaPozitie() > 0;
        const bool hasTables = mapping.DeschideTabeleSchimbare(SeriesOf(order), &order, messages);
        // Without tables and without leave to go by the model, an order with items stops here
        // unchanged. An empty one goes on, with the default glass of the new series.
        if (!hasTables && !PermiteSchimbareDupaModel && hasItems)
            return false;
        SchimbaSimpluTermopanImplicit(
            order, hasTables ? mapping.TermopanInSerieNoua(order.FTermopanImplicit)
                             : mapping.DefaultGlass(order.FTermopanImplicit));
        // This form clears a lacking foil instead of raising, so the order's default colour never
        // stops the change. It reads the old series and so must precede the assignment of the new
        // one.
        const TCuloareSimplu colour =
            ColourInSeries(FOVEng, order.FCuloare, order.FSerieProfile, FTarget.Serie);
        NoteColour(order.FCuloare.Baza, colour.Baza);
        order.FCuloare = colour;
        order.FSerieProfile = FTarget.Serie;
        order.FSubSerieProfile = FTarget.SubSerie;
        order.FswModificat = true;
        order.FTipMontaj = mapping.TipMontaj(order.FTipMontaj); // each item maps its own
        order.FTipSGTocImplicita = mapping.FTab.Setting("TIPSGTOC");
        order.FTipSGCcvImplicita = mapping.FTab.Setting("TIPSGCCV");
        order.FAdausuri = CautaAdaus(FOVEng, order.FDenSetAdausuri, FTarget.Serie);
        order.FAdausuriMontaj = CautaAdausMontaj(FOVEng, order.FDenSetAdausuri, FTarget.Serie);
        order.SeteazaSwReconsumLaToateElementele(); // also those that stay may be priced by these
        return !order.FAdausuri.isEmpty() || !hasItems;
    }

    void ChangeItem(TObjComanda& item, const TSeriesReport& report) {
        // Formed before the change, since it is needed again afterwards, when the item may have
        // been replaced.
        const QString name = FormateazaDenumire(item);
        if (SeriesOf(item) == FTarget)
            return AddMessage(&report.Warnings, FormatText(FOVEng.RS().rsAreAceasiSerie, {name}));
        // False stands for a refusal as well as for an exception caught on the way; either adds
        // the line below to the item's own messages. A panel counts as changed even if some of its
        // windows were refused.
        const bool isChanged = UnderHeading(name, report, [&](const TSeriesReport& own) {
            auto* panel = AsPanel(item);
            return panel ? ChangePanel(*panel, own)
                         : ChangeWindow(static_cast<TFereastraUsa&>(item), own) != nullptr;
        });
        if (!isChanged)
            report.Messages.AddChild(FormatText(FOVEng.RS().rsNuPoateFiSchimbataSeriaLa, {name}));
    }

    TOVEngineBase& FOVEng;
    const TSerieSiSubSerie FTarget;
    const bool PermiteSchimbareDupaModel;
    std::map<QString, QString> FReplacedColours; ///< base colours that the series lacks
};

/// `step` gets the change and where to report.
template <class TStep>
auto ChangeSeries(TOVEngineBase& engine, const TSerieSiSubSerie& target,
                  const TSeriesReport& report, const TStep& step) {
    // Lives outside the step but is made inside it, so that an exception from its constructor is
    // reported like any other, while the colours it noted can still be told after the step's
    // messages are filed.
    std::optional<TSchimbareSerie> change;
    const auto answer = UnderHeading({}, report, [&](const TSeriesReport& own) {
        return step(change.emplace(engine, target), own);
    });
    if (change)
        change->TellReplacedColours();
    return answer;
}

} // namespace

// What the caller's nodes already hold doesn't count against the window, because ChangeWindow
// writes to fresh ones.
TFereastraUsa* SchimbaSerieFerUsa(TFereastraUsa& window, const TSerieSiSubSerie& target,
                                  TStringTreeNode& messages, TStringTreeNode& warnings) {
    return ChangeSeries(window.FOVEng, target, {messages, warnings},
                        [&](auto& change, auto& own) { return change.ChangeWindow(window, own); });
}

bool SchimbaSeriePanou(TPanou& panel, const TSerieSiSubSerie& target, TStringTreeNode& messages,
                       TStringTreeNode& warnings) {
    return ChangeSeries(panel.FOVEng, target, {messages, warnings},
                        [&](auto& change, auto& own) { return change.ChangePanel(panel, own); });
}

bool SchimbaSerieComanda(TComandaCFU& order, const TSerieSiSubSerie& target,
                         TStringTreeNode& messages, TStringTreeNode& warnings) {
    return ChangeSeries(order.FOVEng, target, {messages, warnings},
                        [&](auto& change, auto& own) { return change.ChangeOrder(order, own); });
}
