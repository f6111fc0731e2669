/*
 * Works out an accessory's size, colour and scripted texts from the things it belongs to. Sizes
 * come from one or two openings, or from a panel when no window is given, and are then reduced by
 * the accessory's own allowances. Colours and scripts are read from the accessories table of the
 * catalogue, whose current row is shared state: a search places it, and the reads that follow
 * depend on it staying there. Scripts run through the engine's rules, and a description's result
 * is picked up from the accessory's cache.
 */
#include "engine/design/accessories/accessory_functions.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/seams/rules.h"
#include "engine/design/accessories/frame_size.h"
#include "engine/design/names/short_names.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/functions/accessories.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "foundation/data/packets.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/translation_engine.h"

namespace {

/// Any other word leaves the sizes as they are.
std::optional<TTipCalcCoteAcc> MeasureOf(const TAccesoriu& accessory) {
    const TTipCalcCoteAcc measure = accessory.TipCalcCoteAcc();
    // The value tccaAx doesn't prove that the text names the axis, so the text is compared as
    // well. Without a measure the caller leaves X and Y alone but still updates what the accessory
    // belongs to.
    if (measure == tccaAx && accessory.TipCalcCote != u"De la axul profilelor")
        return std::nullopt;
    return measure;
}

// The caller chooses which depth counts by passing a pointer to the member. A frame 1000 wide with
// depths of 60 and 70 at its sides gives 870. The four profiles must be set.
TPointD SizeBetweenProfiles(const TFrameSize& frame, double TProfil::*depth) {
    return {frame.Size.X - frame.St->*depth - frame.Dr->*depth,
            frame.Size.Y - frame.Sus->*depth - frame.Jos->*depth};
}

TFrameSize FrameOfOpenings(const TOchi& first, const TOchi* second) {
    // If the second opening isn't the first one's right neighbour, it is taken to be on its left.
    // Widths add up, 600 and 400 giving 1000, while the height and the top and bottom profiles
    // come from the first alone.
    const bool secondIsRight = second && first.OchiDreapta() == second;
    const TOchi& left = second && !secondIsRight ? *second : first;
    const TOchi& right = secondIsRight ? *second : first;
    return {.Size = {first.FWidth + (second ? second->FWidth : 0), first.FHeight},
            .St = &left.ProfilSt(),
            .Sus = &first.ProfilSus(),
            .Dr = &right.ProfilDr(),
            .Jos = &first.ProfilJos()};
}

TPointD SizeOnOpenings(const TOchiuriAccesoriu& openings, TTipCalcCoteAcc measure,
                       bool spansWindow) {
    const TOchi& first = *openings.Ochi;
    const TFrameSize frame = FrameOfOpenings(first, openings.Ochi2);
    // Across the whole window the axis measure is the window's total size, to which the width of a
    // second opening is added.
    if (measure == tccaAx && spansWindow) {
        const TFereastraUsa& window = *first.FParinteFereastraUsa;
        const double second = openings.Ochi2 ? openings.Ochi2->FWidth : 0;
        return {window.TotalWidth() + second, window.TotalHeight()};
    }
    if (measure == tccaAx)
        return frame.Size;
    // Two openings are measured as one frame even for glass, with C_Geam as the depth. Only the
    // glass of a single opening goes to the separate calculation below.
    if (measure == tccaLumina || openings.Ochi2)
        return SizeBetweenProfiles(frame,
                                   measure == tccaGeam ? &TProfil::C_Geam : &TProfil::C_Total);
    return DeterminaDimensiuniCotaGeam(first);
}

/// A panel as a whole has no glass.
std::optional<TPointD> SizeOnPanel(const TObjComanda* parent, TTipSelectieOchi span,
                                   TTipCalcCoteAcc measure) {
    // The cast also gives null for a null parent, so an accessory with neither window nor panel
    // gets no size.
    const auto* panel = dynamic_cast<const TPanou*>(parent);
    if (!panel || measure == tccaGeam ||
        (span != tsoOchiRadacinaSiPanou && span != tsoDimTotaleFerSiPanou))
        return std::nullopt;
    // The panel's own total counts only for this span on the axis; the other accepted combinations
    // measure across its windows' frames.
    if (span == tsoDimTotaleFerSiPanou && measure == tccaAx)
        return TPointD{panel->TotalWidth(), panel->TotalHeight()};
    const std::optional<TFrameSize> frame = DeterminaDimensiuniDoarCuFerUsi(*panel);
    if (!frame)
        return std::nullopt;
    return measure == tccaAx ? frame->Size : SizeBetweenProfiles(*frame, &TProfil::C_Total);
}

// Falls back from the owner to the order, and to a default colour when the list has no order
// either.
TCuloareSimplu ColourOfOwner(const TAccesorii& accessories, const TObjComanda* owner) {
    if (owner)
        return owner->FCuloare;
    return accessories.Comanda() ? accessories.Comanda()->FCuloare : TCuloareSimplu();
}

QString DescriptionByScript(TAccesorii& accessories, int index, const TAccessoryScript& script) {
    const TOVEngineBase& engine = accessories.FOVEng;
    engine.Rules().RunAccessoryScript(accessories, index, script);
    // The entry is looked up after the run, so the result is read from the list as the script left
    // it.
    const TAccesoriu* accessory = accessories.PAccesoriu(index);
    if (!accessory)
        return {};
    const TAccScriptCache& result = accessory->CacheDescriere;
    if (result.OutErrorMsg.isEmpty())
        return result.OutDescription(engine.TrsEng().LangASCIIName());
    // The five texts go in with a single call, so a percent sign followed by a number inside an
    // error message isn't replaced in turn.
    engine.ShowMessage(QString("%1, %2\r\n%3 (at %4 in '%5')")
                           .arg(accessory->Cod, accessory->Denumire, result.OutErrorMsg,
                                result.OutErrorPos, result.OutErrorUnit));
    return {};
}

} // namespace

TAccessoryScript ScriptOfRow(const TDataSet& catalogue, TTipScriptAcc kind) {
    // Kinds other than Descriere and ConsumDeb read ScriptDesen, so Desen and DesenVExt have the
    // same text and differ only in the kind passed on.
    const char* column = kind == TTipScriptAcc::Descriere   ? "ScriptDescriere"
                         : kind == TTipScriptAcc::ConsumDeb ? "ScriptConsDeb"
                                                            : "ScriptDesen";
    const TCurrentRow row(catalogue);
    return {kind, row.Text(column), row.Text("ScriptCommonUnit"),
            catalogue.FieldByName("DataModifScript").AsDateTime()};
}

void TakeScriptParameters(const TDataSet& catalogue, TAccesoriu& accessory) {
    QList<TOVNameValuePair> parameters =
        CitestePerechiDinBlob(catalogue.FieldByName("ScriptParams"));
    // The values must be carried over before the next line replaces the accessory's list, or they
    // would be lost.
    AtribuieValoriPerechi(accessory.ScriptParams, parameters);
    accessory.ScriptParams = parameters;
}

TOchiuriAccesoriu CalculeazaSiSeteazaCoteAcc(TAccesoriu& accessory, const TObjComanda* parent,
                                             TOchiuriAccesoriu openings) {
    // Typed sizes stop everything here: the opening numbers, the position and the text of what it
    // belongs to stay unchanged too.
    if (accessory.CoteManual)
        return {};
    const TTipSelectieOchi span = accessory.TipSelectieOchiAcc();
    const TFereastraUsa* window = openings.Ochi ? openings.Ochi->FParinteFereastraUsa : nullptr;
    // From here on the root stands for the opening that was passed in, for the measuring as well
    // as for NrOchi1. A second opening is kept.
    if (window && span == tsoDimTotaleFer)
        openings.Ochi = window->FOchiuri.front();

    if (const std::optional<TTipCalcCoteAcc> measure = MeasureOf(accessory)) {
        const std::optional<TPointD> size =
            window ? SizeOnOpenings(openings, *measure, span == tsoDimTotaleFer)
                   : SizeOnPanel(parent, span, *measure);
        if (size) {
            // The allowance is taken off the measured size: 1000 with a CotaCalcX of 20 gives 980.
            // A negative allowance enlarges it.
            accessory.X = ClampedInt(size->X - accessory.CotaCalcX);
            accessory.Y = ClampedInt(size->Y - accessory.CotaCalcY);
        }
    }
    accessory.NrOchi1 = window ? openings.Ochi->FNrOchi : 0;
    accessory.NrOchi2 = openings.Ochi2 ? openings.Ochi2->FNrOchi : 0;
    accessory.PozitieFerUsa = window ? window->FPozitie : 0;
    // Needs NrOchi1 as set just above. Zeros stand for no window and no opening.
    accessory.ApartineDe = Accesoriu_ApartineDe(window, accessory.NrOchi1);
    return openings;
}

// Colours

bool RefaceCuloareAcc(TAccesorii& accessories, int index) {
    TAccesoriu* accessory = accessories.PAccesoriu(index);
    // An entry without a colour has no variants to choose from, which counts as success.
    if (!accessory || accessory->Culoare.isEmpty())
        return true;
    const TFereastraUsa* window = accessories.FereastraDeCareApartine(index);
    const TCuloareSimplu parent =
        ColourOfOwner(accessories, window ? window : accessories.FParinteObj);
    TDataSet& catalogue = *accessories.FOVEng.TabConsDeb().cdsAccesorii;
    const std::optional<QString> colour =
        CautaAccDupaCodSiCuloare(accessories.FOVEng, catalogue, accessory->CodOrig, parent);
    if (!colour)
        return false;
    // The name is taken from the row on which the search by code and colour left the catalogue, so
    // nothing may move it in between. On failure the entry keeps its old name and colour.
    accessory->Denumire = TCurrentRow(catalogue).Text("Denumire");
    accessory->Culoare = *colour;
    return true;
}

bool DeschideSiPozitioneazaTabelCuloriAcc(const TAccesorii& accessories, const QString& name,
                                          const TCuloareSimplu& parent, TZDClientDataSet& colours) {
    return DeschideSiPozitioneazaTabelCuloriAcc(
        accessories.FOVEng, name,
        parent.Baza.isEmpty() ? ColourOfOwner(accessories, accessories.FParinteObj) : parent,
        colours);
}

// Scripts

QString DescriereAccesoriuDinScript(const TDataSet& catalogue, TAccesorii& accessories, int index) {
    if (!accessories.PAccesoriu(index))
        return {};
    return DescriptionByScript(accessories, index,
                               ScriptOfRow(catalogue, TTipScriptAcc::Descriere));
}

bool RefreshCacheDesenAccDinScriptDacaEsteCazul(TAccesorii& accessories) {
    using enum TTipScriptAcc;
    const TOVEngineBase& engine = accessories.FOVEng;
    const TComandaCFU* order = accessories.Comanda();
    // A list that belongs to no order is still refreshed.
    if (!engine.BazaDateDisponibila() || (order && order->FTipDeschidereCFU != tdcfuComplet))
        return false;
    TDataSet& catalogue = *engine.TabConsDeb().cdsAccesorii;
    for (int index = 0; index < accessories.Count(); ++index) {
        const TAccesoriu& accessory = *accessories.PAccesoriu(index);
        // The unit marks scripted articles, in upper or lower case. Locate also makes the
        // article's row current for the ScriptOfRow calls below; an article that isn't found is
        // passed over.
        if (accessory.UM.toLower() != u"script" ||
            !catalogue.Locate("Denumire", accessory.Denumire))
            continue;
        // The three scripts are read from the row before the first one runs, so a script that
        // moves the catalogue can't change which texts follow.
        for (const TAccessoryScript& script :
             {ScriptOfRow(catalogue, Desen), ScriptOfRow(catalogue, DesenVExt),
              ScriptOfRow(catalogue, Descriere)}) {
            if (!engine.Rules().TrebuieRecalculatScriptul(accessories, index, script))
                continue;
            // Descriptions take the path that shows errors to the user. The returned text isn't
            // needed here, since the result stays in the accessory's cache.
            if (script.Kind == Descriere)
                DescriptionByScript(accessories, index, script);
            else
                engine.Rules().RunAccessoryScript(accessories, index, script);
        }
    }
    return true;
}
