/*
 * Runs the script of an accessory and turns the articles it asks for into output. Callbacks set on
 * the engine's shared script host lead back into the object for the entry: bars become rows of
 * pieces to be cut, items with two sizes become rows of a separate table for sheets, and welding
 * frames go to the list of weldings. Calls made while the ignore flag is up check their colour
 * request at most and write nothing. After the run the entry is marked for its consumption, errors
 * are noted and messages reported; a listing of the scripted accessory is added in a separate
 * step.
 */
#include "engine/rules/script-hosts/accessory_script.h"

#include "engine/calc/cutlist/pieces/accessory_pieces.h"
#include "engine/calc/cutlist/rows/welding_rows.h"
#include "engine/core/report_definitions.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/accessories/accessory_functions.h"
#include "engine/design/accessories/accessory_list.h"
#include "engine/functions/colours.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"

#include <QScopeGuard>

void TAccessoryPieces::AdaugaArticoleleDinScriptAcc() {
    FComponents = nullptr; // a script's articles are the components themselves
    const TDataSet& catalogue = *FRun.Tab.cdsAccesorii;
    // Reads the catalogue's current row, as ScriptOfRow does below, so the accessory must still be
    // located there.
    TakeScriptParameters(catalogue, Entry());

    TScriptAccesorii& host = FRun.Engine.ScriptAcc();
    TAccessoryCallbacks& callbacks = host;
    // The host outlives this object, and the new callbacks capture it. The former ones are put
    // back on every way out, an exception included, or the host would call into an object that is
    // gone.
    const auto putBack = qScopeGuard([&callbacks, before = callbacks] { callbacks = before; });
    // The whole record is replaced, so a callback that isn't named here is reset to its default
    // and none of the former ones stays active.
    callbacks = {.AddCutItem =
                     [this](const auto& item) {
                         ScriptAdaugaArticolDebitare(item);
                         return 0.0;
                     },
                 .AddWeldingFrame = [this](const auto& frame) { ScriptAdaugaRamaSudura(frame); },
                 .AddItem =
                     [this](const auto& item) {
                         ScriptAdaugaArticol(item);
                         return 0.0;
                     }};
    // Kept from before the run, which may change the mark, so that a consumption already due isn't
    // forgotten.
    const bool wasDue = Entry().CacheConsumDeb.swReScript;
    const TAccessoryRunResult result =
        host.Execute({.Script = ScriptOfRow(catalogue, TTipScriptAcc::ConsumDeb),
                      .Accesorii = &FList,
                      .IndexAcc = FIndex,
                      .ProcSetIgnoraScript = [this](bool runs) { FIgnoraScript = runs; }});

    // It was told no prices here, so the consumption has to run it again.
    TAccesoriu& accessory = Entry();
    accessory.CacheConsumDeb.swReScript |= wasDue || result.swScriptRecalculat;
    accessory.EroriLaCalculareConsDeb = !result.ErrorMsg.isEmpty();
    ReportScriptMessages(FRun, accessory.Cod + ", " + accessory.Denumire, result);
}

// Copies the entry as it stands after its script. It has to be the next listing appended after the
// index was taken, since the pieces already carry that index.
void TAccessoryPieces::AdaugaInListaAccScript() {
    const TAccesoriu& accessory = Entry();
    TAccCuScript& listed = FRun.Engine.DefRapoarte().ListaAccScript.emplace_back();
    listed.Denumire = accessory.Denumire;
    listed.Culoare = accessory.Culoare;
    listed.CodCuloare = accessory.CodCuloare;
    listed.LivrarePeFer = accessory.LivrarePeFer;
    listed.Obs = accessory.Obs;
    listed.Cantitate = accessory.Cantitate;
    listed.ScriptParamW = accessory.X;
    listed.ScriptParamH = accessory.Y;
    listed.ScriptParams = accessory.ScriptParams;
    listed.Accesorii = &FList;
    listed.IndexAcc = FIndex;
}

/// Raises Exception, which ends the script's run, when the accessory has no colours.
bool TAccessoryPieces::AsksForOwnColour(const QString& category, const TScriptPlace& caller,
                                        const QString& message) const {
    // A category of "parent", in any case of letters, means that the article takes the accessory's
    // own colour. Other categories are used as the script gives them.
    if (category.compare(u"parent", Qt::CaseInsensitive) != 0)
        return false;
    if (!FColours->Active())
        throw Exception(FormatText(message, {caller.Position(), Entry().Denumire}));
    return true;
}

void TAccessoryPieces::ScriptAdaugaArticolDebitare(const TAccessoryCutItem& item) {
    // Comes before the ignore test on purpose of order: a request for a colour that the accessory
    // lacks then raises its exception while the script is still running and can be stopped by it.
    const bool hasOwnColour =
        AsksForOwnColour(item.ColourCategory, item.Caller,
                         FRun.RS.rsFunctiaAddCutItemLaLiniaXCereCuloareIarAccXNuAre);
    if (FIgnoraScript)
        return;
    const TAccesoriu& accessory = Entry();
    TZDClientDataSet* components = FRun.Tab.cdsAccesoriiComp;
    TAccesoriuDebitare part{.Cod = item.Cod,
                            .Obs = accessory.Obs,
                            .NrOchi = OchiDeCareApartineStr(FList, FIndex),
                            .Lung = item.Lungime,
                            .NrBuc = item.NrBucDebitare,
                            .Pozitie = item.Pozitie,
                            .U1 = item.U1,
                            .U2 = item.U2,
                            .Culoare = hasOwnColour ? accessory.Culoare : item.Color,
                            .CodCuloare = item.ColorCode,
                            .CategorieCuloare = item.ColourCategory,
                            .OptiPtConsum = MarcajXBInValoare(item.OptiPtConsum),
                            .LivrarePeFer = accessory.LivrarePeFer,
                            .TableOrig = components};
    // A script may give just the consumption. Its fraction is dropped, so 2.8 becomes 2 pieces and
    // 0.5 stays at 0.
    if (part.NrBuc == 0 && item.NrBucConsum > 0)
        part.NrBuc = ClampedInt(std::trunc(item.NrBucConsum));
    const bool isColourKnown = hasOwnColour && LocateColour(*FColours, part.Culoare);
    // Has to precede the search for the component: the category is still the word "parent" here,
    // and the search needs the real category of the colour.
    if (isColourKnown) {
        part.CategorieCuloare = CitesteCampString(*FColours, "CategorieCuloare");
        part.CodCuloare = CitesteCampString(*FColours, "CodCuloare");
        part.OptiPtConsum = MarcajXBInValoare(CitesteCampString(*FColours, "OptiPtConsum"));
    }
    // A component that isn't found still gets its row, with the script's code, length and angles
    // but no name, series or depth.
    if (FindRow(components, "Cod_Mag;CategorieCuloare", {part.Cod, part.CategorieCuloare})) {
        part.Den = CitesteCampString(*components, "Denumire");
        part.SerieProfile = CitesteCampString(*components, "SerieProfile");
        part.C_Total = CitesteCampFloat(*components, "C_Total");
        // Both cursors must be on their rows here: the colour from LocateColour and the component
        // from FindRow.
        if (isColourKnown)
            part.CodCuloare = VariantaCodCuloare(*components, *FColours, {FRun.DG.Nod, part.Cod});
    }
    // The group counts on through the whole script, so that successive bars get different numbers
    // in the drawer.
    AdaugaRandAccesoriuDebitare(accessory, part, FGrupaInSertar++);
}

/// One with two sizes is cut from a sheet.
void TAccessoryPieces::ScriptAdaugaArticol(const TAccessoryItem& item) {
    // Ahead of the colour check, so an item that isn't cut from a sheet raises no exception even
    // if it asks for a colour in vain.
    if (item.Cantitate == 0 || item.X == 0 || item.Y == 0)
        return;
    const bool hasOwnColour = AsksForOwnColour(
        item.ColourCategory, item.Caller, FRun.RS.rsFunctiaAddItemLaLiniaXCereCuloareIarAccXNuAre);
    if (FIgnoraScript)
        return;
    const TAccesoriu& accessory = Entry();
    QString category = item.ColourCategory;
    QString colourCode = hasOwnColour ? accessory.CodCuloare : item.ColorCode;
    // Stays empty unless the accessory's own colour is found; the row then falls back to the mark
    // of the component.
    QString optimised;
    if (hasOwnColour && LocateColour(*FColours, accessory.Culoare)) {
        category = CitesteCampString(*FColours, "CategorieCuloare");
        colourCode = CitesteCampString(*FColours, "CodCuloare");
        optimised = CitesteCampString(*FColours, "OptiPtConsum");
    }
    TDataSet* components = FRun.Tab.cdsAccesoriiComp;
    // The lambda below reads the row found here, so the cursor must not move until the new row is
    // filled. An unknown component leaves those fields empty.
    const bool isKnown = FindRow(components, "Cod_Mag;CategorieCuloare", {item.Cod, category});
    const auto ofComponent = [&](const QString& column) {
        return isKnown ? CitesteCampString(*components, column) : QString();
    };

    TRowFiller row(FRun.Engine.DateList().cdsAccCompPanlux);
    row.Table.Append();
    row.Set({{"PrimulCodUnicElement", accessory.CodUnicElement},
             {"Descriere", accessory.Cod},
             {"Cod", item.Cod},
             {"CodCuloare", colourCode},
             {"Denumire", ofComponent("Denumire")},
             {"NrBuc", accessory.NrBucIntegerDinCantitate()},
             {"X", item.X},
             {"Y", item.Y},
             {"OptiPtConsum", optimised.isEmpty() ? ofComponent("OptiPtConsum") : optimised},
             {"ExportVidrel", ofComponent("ExportVidrel")}});
    row.Table.Post();
    // A sheet uses up a number too: a bar, a sheet and a bar leave the bars with groups 0 and 2.
    ++FGrupaInSertar;
}

void TAccessoryPieces::ScriptAdaugaRamaSudura(const TAccessoryWeldingFrame& frame) {
    if (FIgnoraScript)
        return;
    TProfil profile;
    profile.Cod = frame.CodPr;
    profile.CulBaza.Culoare = frame.Culoare;
    profile.CulBaza.CategorieCuloare = frame.CategorieCuloare;
    TDateGenerale_DimDebGen& DG = FRun.DG;
    // Multiplied as doubles, so a large product can't overflow an int before it is clamped. Two
    // frames in each of 3 copies give 6.
    const int count = ClampedInt(double(frame.NrBuc) * Entry().NrBucIntegerDinCantitate());
    AdaugaRamaLaListaSuduri(FRun, {.Profile = {profile, profile, profile, profile},
                                   .DimX = frame.DimX,
                                   .DimY = frame.DimY,
                                   .NrBuc = count,
                                   .Sertare = {.ID_Sertar = DG.ID_Acc, .ID_Rama = DG.ID_RamaAcc}});
    // After the frame is listed, because it takes its number from this counter. From 4, a count of
    // 6 leaves 10 to the next frame. The run's general counter moves by the same count.
    DG.ID_RamaAcc += count;
    DG.ID_Rama += count;
}
