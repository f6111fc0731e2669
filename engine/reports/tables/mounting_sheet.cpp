/*
 * Builds the mounting sheet: a row for each listed window or panel, rows for accessories, and the
 * loose profiles summed up from the cut list. The orders are calculated and cut first, because the
 * loose profiles are read from the cut list that this leaves in cdsDimDebGen. Each item row is
 * opened, filled by the shared column writers and posted before its accessories are added to their
 * own table. The accessories of the order itself follow after its items. Element weights are kept
 * in one object per order, which item rows and accessory rows share.
 */
#include "engine/calc/cutlist/cut_list.h"
#include "engine/core/engine_base.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/articles/panel_articles.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/listing_layouts.h"
#include "engine/functions/tables.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/reports/tables/accessory_rows.h"
#include "engine/reports/tables/element_weights.h"
#include "engine/reports/tables/item_columns.h"
#include "engine/reports/tables/rows.h"
#include "engine/reports/tables/table_builder.h"
#include "engine/vocabulary/profile_filters.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/conversions.h"
#include "foundation/translation/messages.h"

namespace {

// One of two overloads between which VisitItem chooses by the type of the item. With coded
// elements the code takes the place of the translated type, and PozObiect is not written.
void WriteMountedKind(TDataSet& table, const TFereastraUsa& window) {
    const TCatalogueWords words(window.FOVEng);
    if (window.ParinteComanda()->FswSeFolosesteCodifElemente)
        SetCells(table, {{"Obiect", window.FCodObj}});
    else
        SetCells(table, {{"Obiect", window.FOVEng.RS().TraduceTipFerUsaDinRO(window.FTip)},
                         {"PozObiect", window.FPozitie}});
    SetCells(table, {{"CulPlcExt", words(ttCuloriPlacare, window.FCuloarePlc)},
                     {"CulPlcExtObs", window.FCuloarePlcObs},
                     {"TipScurgere", words(ttTipScurgere, window.FTipScurgere)}});
}

void WriteMountedKind(TDataSet& table, const TPanou& panel) {
    SetCells(table, {{"Obiect", panel.FOVEng.RS().toPanou}, {"PozObiect", panel.FPozitie}});
    // The drainage is gathered from the windows of the panel, so a panel without any leaves the
    // cell alone. Several windows may give several lines, hence the translation by line.
    if (!panel.FerestreUsi().empty())
        SetCells(table,
                 {{"TipScurgere",
                   TCatalogueWords(panel.FOVEng).Lines(ttTipScurgere, TipScurgere_FerUsi(panel))}});
}

// Appends and posts one row. Whatever is written for the item has to come between the two, since
// the writers called here fill the row that is open.
void AddMountedItem(TDataSet& table, TObjComanda& item, TElementWeights& weights) {
    const TComandaCFU& order = *item.ParinteComanda();
    const TCatalogueWords words(item.FOVEng);
    table.Append();
    SetCells(table, {{"FisierComanda", DoarFisierComanda(order)},
                     {"CodUnicComanda", order.FCodUnic},
                     {"DataLivrare", DateCell(order.FDateOferta.DataLivrare)},
                     {"DataMontaj", DateCell(order.FDateOferta.DataMontaj)},
                     {"Produs", ProdusText(item)},
                     {"CodObiect", item.FCodObj},
                     {"AmplasareObiect", item.FAmplasare},
                     {"SerieProfile", item.FSerieProfile},
                     {"Culoare", words.Colour(item.FCuloare.CuloareCompleta())},
                     {"CulBaza", words.Colour(item.FCuloare.Baza)},
                     {"CulAplInt", words.Colour(item.FCuloare.AplInt)},
                     {"CulAplExt", words.Colour(item.FCuloare.AplExt)},
                     {"CulAplFlt", words.Colour(item.FCuloare.AplFlt)},
                     {"DenMontaj", item.TipMontaj()},
                     {"Cantitate", item.FNrBucati},
                     {"Imagine", QString::number(AddDrawnObject(item))}});
    // The generic lambda keeps the exact type of the item, which is what picks the right overload
    // of WriteMountedKind.
    VisitItem(item, [&](auto& kind) { WriteMountedKind(table, kind); });
    WriteRemarks(table, "ObiectObs", item, true);
    WriteGlassType(table, item);
    WriteHardware(table, item);
    WriteAreas(table, item, item.FNrBucati);
    weights.Write(table, item);
    CompleteazaColoaneGeamFalt(table, item);
    CompleteazaColoaneAccesorii(table, item);
    table.Post();
}

// Builds the filter text for the cut list. With only swProfileLacrimar set and delivered pieces
// left out it reads "(RO_TipProfil='Lacrimar') AND LivrarePeFer=False AND Ordine<>" and the number
// of odAccesoriu. If no kind is set there is no condition on the type, and pieces of every type
// pass.
QString LooseProfileFilter(const TLooseProfiles& kinds, bool withDeliveredOnWindow) {
    QStringList types;
    if (kinds.swProfileSuplimentare)
        types << "RO_TipProfil='AdausToc' OR RO_TipProfil='TipAdausToc'";
    if (kinds.swProfileLacrimar)
        types << "RO_TipProfil='Lacrimar'";
    if (kinds.swProfileImbinare)
        types << RO_FiltruImbinare("RO_TipProfil");

    QStringList conditions;
    // The brackets are needed because AND binds tighter than OR; without them the later conditions
    // would hold for the last type only.
    if (!types.isEmpty())
        conditions << '(' + types.join(" OR ") + ')';
    if (!withDeliveredOnWindow)
        conditions << "LivrarePeFer=False";
    conditions << "Ordine<>" + QString::number(odAccesoriu);
    return conditions.join(" AND ");
}

/// Pieces that follow each other in the cut list and agree in this are summed up.
QStringList LooseProfileKey(const TDataSet& cutList) {
    const TCurrentRow piece(cutList);
    // The length is compared in hundredths, so 1200.5 counts as 120050. Tiny differences in the
    // stored number then do not split a group.
    return {piece.Text("IDUnicOferta"),
            piece.Text("FisierComanda"),
            piece.Text("CuloareP"),
            piece.Text("CodP"),
            QString::number(TrunchiazaPrecis(piece.Real("LungP") * 100)),
            piece.Text("ProdusFisaMontaj"),
            piece.Text("LivrarePeFer")};
}

// Called once for each group, while the cursor is on its first piece. Fields that are not part of
// the key, such as PrimulCodUnicElement or the C_ values, are therefore those of that first piece.
void WriteLooseProfile(TDataSet& table, const TDataSet& cutList, const TOVEngineBase& engine) {
    const TCurrentRow piece(cutList);
    const TCatalogueWords words(engine);
    CopyCells(table, cutList,
              "Ordine SerieProfile CodCuloareP CodP CulPlcExtObs FisierComanda ProdusFisaMontaj "
              "PrimulCodUnicElement LungP C_TotalP C_SuduraA C_SuduraB RO_TipProfil");
    // These columns have the same name in both tables, but their text is translated on the way, so
    // they are missing from the plain copy above.
    for (const char* colour : {"CuloareP", "CulBaza", "CulAplInt", "CulAplExt", "CulAplFlt"})
        SetCells(table, {{colour, words.Colour(piece.Text(colour))}});
    SetCells(table, {{"CulPlcExt", words(ttCuloriPlacare, piece.Text("CulPlcExt"))},
                     {"DenP", words(ttTabelProfile, piece.Text("DenP"))},
                     {"C_Buza", piece.Real("C_BuzaP")},
                     {"C_BuzaFinal", piece.Real("C_BuzaPFinal")},
                     {"LungPEngleza", MmInInchText(piece.Real("LungP"))},
                     {"TipProfil", engine.RS().TraduceTipProfilDinRO(piece.Text("RO_TipProfil"))},
                     {"UM", engine.RS().TraduceUM_DinRO(piece.Text("UM"))},
                     {"LivrarePeFer", MarkOf(cutList.FieldByName("LivrarePeFer").AsBoolean())}});
}

} // namespace

void TCreareTableleListare::CreazaTabelFisaMontaj(const TOrders& orders,
                                                  const TMountingSheetOptions& options) {
    TDateList& tables = FOVEng.DateList();
    Calculate(orders);
    MakeCutList(orders, false);
    // Must follow MakeCutList, whose pieces it reads.
    CreazaTabelFisaMontajImb(options.Profiles, options.swIncludeArtLivratePeFer);

    tables.cdsFisaMontaj.EmptyDataSet();
    RecreazaTabelAccesoriiProdusCuVariabile(orders, tables.cdsAccesoriiProdus);
    RecreazaTabelAccesoriiProdusCuVariabile(orders, tables.cdsAccesoriiOferta);
    for (TComandaCFU* order : orders) {
        // Made anew for each order and before its items, because both the item rows and the
        // accessory rows below use it.
        TElementWeights weights(*order, WeightFilter());
        const TAccessoryRows accessories{.SkipsDeliveredOnWindow =
                                             !options.swIncludeArtLivratePeFer,
                                         .IncludesNotInOrder = options.swIncludeAccExcluseDinCom,
                                         .WithoutPrices = true,
                                         .Weights = weights};
        // If the order lists only a group of accessories or hides its windows, the exclusion of
        // single items is ignored and each item gets its row.
        const bool listsAll = order->EsteInclusDoarOGrupaDeAcc() || order->AscundeFerUsi();
        for (TObjComanda* item : order->Obiecte()) {
            if (!listsAll && item->ExclusLaListare())
                continue;
            AddMountedItem(tables.cdsFisaMontaj, *item, weights);
            AdaugaRanduriAccesorii(tables.cdsAccesoriiProdus, item->Accesorii(), ProdusText(*item),
                                   accessories);
        }
        // Accessories that belong to the order and not to an item go to a table of their own,
        // under a general heading instead of a product name.
        AdaugaRanduriAccesorii(tables.cdsAccesoriiOferta, *order->FAccesorii,
                               FOVEng.RS().toAccesorii, accessories);
    }
    // A client data set logs each change. Merging makes the new rows the plain content and drops
    // the log.
    tables.cdsFisaMontaj.MergeChangeLog();
}

// Turns runs of equal pieces in the cut list into one row each, with the summed quantity and the
// places joined by commas. Two neighbours with 2 and 1 pieces and the same key give one row with
// 3.
void TCreareTableleListare::CreazaTabelFisaMontajImb(const TLooseProfiles& kinds,
                                                     bool withDeliveredOnWindow) {
    TClientDataSet cutList;
    // The filter and the index below are set on this clone, so cdsDimDebGen itself keeps its own.
    cutList.CloneCursor(FOVEng.DateList().cdsDimDebGen, true);
    // Only neighbours are summed, so this order decides what ends up in one row. Another index
    // could spread equal pieces over several rows.
    cutList.SetIndexName("IndexPrelucrareProfil");
    cutList.SetFilter(LooseProfileFilter(kinds, withDeliveredOnWindow));
    cutList.SetFiltered(true);

    TZDClientDataSet& summary = FOVEng.DateList().cdsFisaMontaj_Imb;
    summary.EmptyDataSet();
    const TCurrentRow piece(cutList);
    // There is no step in the loop head because the inner loop moves the cursor. It always takes
    // at least one piece, as the key is that of the current row, so the outer loop cannot stand
    // still.
    for (cutList.First(); !cutList.Eof();) {
        summary.Append();
        // Has to come before the inner loop, which leaves the cursor on the first piece of the
        // next group or at the end.
        WriteLooseProfile(summary, cutList, FOVEng);
        int quantity = 0;
        QStringList places;
        for (const QStringList key = LooseProfileKey(cutList);
             !cutList.Eof() && LooseProfileKey(cutList) == key; cutList.Next()) {
            quantity += piece.Whole("NrBucati");
            // Pieces without a marked place still count in the quantity, so the list can have
            // fewer entries than pieces were summed.
            if (piece.IsMarked("PozProfil"))
                places << piece.Text("PozProfil");
        }
        SetCells(summary, {{"Cantitate", quantity}, {"PozProfil", places.join(',')}});
        summary.Post();
    }
    summary.MergeChangeLog();
}
