/*
 * Provides what the property facades share: the collecting of messages during one write, and a
 * facade's own access to the catalogue. A TOperatie lives on the stack for the length of a write,
 * emptying the engine's trees at its start and filing its own nodes there at its end.
 */
#include "engine/editing/properties/facade.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/design/names/display_names.h"
#include "engine/functions/series.h"
#include "engine/model/order.h"
#include "engine/operations/change/change_messages.h"
#include "foundation/translation/messages.h"

TOperatie::TOperatie(const TOVEngineBase& engine, const QString& heading)
    : FNod(heading), FNodWarn(heading), FOVEng(engine) {
    engine.VarOV().ClearMesaje();
}

TOperatie::TOperatie(const TComandaCFU& order) : TOperatie(order.FOVEng, TipOfCom(order)) {}

TOperatie::TOperatie(const TObjComanda& item)
    : TOperatie(item.FOVEng, FormateazaDenumire(item, {.CuNrBuc = true})) {}

// Runs on an exception too, so messages collected until then still reach the trees.
TOperatie::~TOperatie() {
    FileMessages(FOVEng.VarOV().Mesaje, FNod);
    FileMessages(FOVEng.VarOV().MesajeWarn, FNodWarn);
}

bool TOperatie::HasMessages() const {
    return FNod.HasChildren() || FNodWarn.HasChildren() || FOVEng.VarOV().MesajeCount() > 0;
}

TSeriesTables& TFacade::Tab() const {
    // Opened on first use, so a facade that never needs the catalogue doesn't load it.
    if (!FTab)
        FTab = std::make_unique<TSeriesTables>(FOVEng, TTabeleBazaDate{tabTipuriUmplutura});
    return *FTab;
}

void TFacade::UseSeries(const QString& series) const {
    // Without a catalogue this does nothing, and an object can still be bound.
    if (FOVEng.BazaDateDisponibila())
        Tab().SeteazaSerie(series);
}

TSerieSiSubSerie TFacade::WithFirstSubSeries(const QString& series) const {
    const TStringList subSeries = SubSeriiLaSeria(FOVEng, series, {.ExVizualizare = true});
    if (subSeries.Count() == 0)
        throw Exception(FormatText(FOVEng.RS().rsNuExistaSeriaDeProfile, {series}));
    return {series, subSeries[0]};
}

std::optional<TTermopan> TFacade::GlassNamed(const QString& name) const {
    Tab().RedeschideTabele(true, {tabTipuriUmplutura});
    TDataSet& fillings = *Tab().cdsTipuriUmplutura;
    if (!LocateIfOpen(fillings, "Denumire", {name}))
        return std::nullopt;
    // Reads the row on which LocateIfOpen has left the cursor.
    return TTermopan::CreateFromDataSet(fillings);
}

QString TFacade::AskWhichGlass(const QString& example, const QString& present) const {
    const TAnswer answer =
        FOVEng.Ask(FormatText(FOVEng.RS().rsExistaTermopaneDiferiteLeSchimb, {example}),
                   TMessageKind::Question, {TAnswer::Yes, TAnswer::No});
    // Anything but a plain no gives the empty name, and so no limit.
    return answer == TAnswer::No ? present : QString();
}
