/*
 * Works out the cut list and the welding list for a set of orders, and collects warnings about
 * items that don't close and pieces without length. The static entry points pick the options and
 * the parts, then pass them to a short-lived generator, whose one long method empties the output,
 * prepares the rules, numbers the drawers, walks the orders and finishes the tables. The output
 * lives in the engine's shared tables, so each run replaces the last one's. Two of the entry
 * points also copy it into the order, if there is just one.
 */
#include "engine/calc/cutlist/cut_list.h"

#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/calc/cutlist/rows/welding_rows.h"
#include "engine/core/report_definitions.h"
#include "engine/core/seams/design_database.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/variables.h"
#include "engine/design/features/window_features.h"
#include "engine/design/joints/closing.h"
#include "engine/model/order.h"
#include "engine/model/order_tables.h"
#include "engine/rules/links/link_rules.h"
#include "engine/rules/script-library/script_functions.h"
#include "foundation/data/copying.h"
#include "foundation/progress/progress.h"
#include "platform/data/query.h"

#include <QScopeGuard>

namespace {

void EmptyTable(TZDClientDataSet& table) {
    if (table.IsEditing())
        table.Cancel(); // of a run that has failed
    table.EmptyDataSet();
}

void EmptyOutput(TDateList& tables) {
    for (TZDClientDataSet* table : {&tables.cdsImaginiProfileList, &tables.cdsDimDebGen,
                                    &tables.cdsListaSuduri, &tables.cdsAccCompPanlux})
        EmptyTable(*table);
    // The sort order that FinishOutput sets, and any filter set since, outlast the rows. Left in
    // place, they would apply to the new rows while these are being written.
    tables.cdsDimDebGen.SetFiltered(false);
    tables.cdsDimDebGen.SetFilter({});
    tables.cdsDimDebGen.SetIndexFieldNames({});
}

/// Scripts start without the rows of an earlier run, and orders with what the database has now.
void ReadDatabaseAnew(TOVEngineBase& engine, const std::vector<TComandaCFU*>& orders) {
    // Without a connected database the orders keep the data they already hold.
    if (!engine.DesignDatabase.IsSet() || !engine.DesignDatabase().Connected())
        return;
    for (int query = 1; query <= 3; ++query)
        engine.DesignDatabase().UniQueryFR(query).Close();
    for (TComandaCFU* order : orders)
        engine.DesignDatabase().CitesteDateDinTabele(*order);
}

/// A cut list needs the colours, but neither labour nor markups.
void GiveTablesToRules(TLegaturi& links, const TBazaDateCDS& tables) {
    // The whole set is replaced, so tables not named here fall back to their defaults. The caller
    // must have saved the rules' state first.
    links.TabLeg = {.cdsPreturi = tables.cdsProfilePreturi,
                    .cdsCulori = tables.cdsCulori,
                    .cdsCuloriPlc = tables.cdsCuloriPlc,
                    .cdsCuloriApl = tables.cdsCuloriApl};
    links.Context.INod = nullptr;
}

/// Each copy of a window has a drawer. The machines may want those without a sash first.
void NumeroteazaSertareFerUsi(const std::vector<TComandaCFU*>& orders,
                              const std::vector<TFereastraUsa*>& windows, bool fixedOnesFirst) {
    // Numbers run on from one order to the next. A window gets its first drawer, and its copies
    // take those that follow: with 3 copies, then 1, then 2, the windows get 1, 4 and 5. A window
    // whose order isn't among these keeps the number it had.
    std::vector<TFereastraUsa*> queue;
    for (const TComandaCFU* order : orders)
        for (TFereastraUsa* window : windows)
            if (window->ParinteComanda() == order)
                queue.push_back(window);
    // The split is made over all orders at once, and being stable it keeps the earlier sequence
    // within both groups.
    if (fixedOnesFirst)
        std::ranges::stable_partition(queue, [](auto* window) { return !AreCercevea(*window); });
    for (int next = 1; TFereastraUsa * window : queue) {
        window->FSertarFerUsa = next;
        next += window->NrBucatiTotal();
    }
}

/// Tells the pieces of these kinds the highest drawer that any of them is in.
void SetMaxID_Sertar(TDataSet& cutList, const QList<int>& kinds) {
    // Needs two passes, as the highest drawer is known only when every row has been read. Pieces
    // in drawers 2, 5 and 3 all get 5. If no row is of these kinds, nothing is written.
    const int kind = cutList.FieldByName("Ordine").Index();
    const int drawer = cutList.FieldByName("ID_Sertar").Index();
    std::vector<TBookmark> rows;
    qint64 highest = 0;
    for (int i = 0; i < cutList.RowCount(); ++i) {
        if (const TRowView row = cutList.RowAt(i); kinds.contains(row.AsInt64(kind))) {
            rows.push_back(cutList.BookmarkAt(i));
            highest = std::max(highest, row.AsInt64(drawer));
        }
    }
    TField& target = cutList.FieldByName("MaxID_Sertar");
    for (const TBookmark& row : rows) {
        cutList.GotoBookmark(row);
        cutList.Edit();
        target.SetValue(highest);
        cutList.Post();
    }
}

/// Bars that their allowances use up. LungP is 0 also for those that aren't cut here.
void WarnOfPiecesWithoutLength(const TDataSet& cutList, const TOVTrsStringsV2& rs,
                               TStringTree& warnings) {
    const QList<int> kinds{odToc,      odPrag,    odBandou,        odStulp,       odCercevea,
                           odAdausToc, odBagheta, odSprosInterior, odSprosAplicat};
    const auto column = [&](const QString& name) { return cutList.FieldByName(name).Index(); };
    const int kind = column("Ordine"), whole = column("LungPOrig"), cut = column("LungP"),
              code = column("CodP"), item = column("Produs");
    // The two lengths have different limits. An original length of 0 is reported, but a cut length
    // of 0 is not, only one below it: 800 and 0 passes, 800 and -5 is reported. Each such piece
    // adds an item line with the piece beneath it, so an item can appear more than once.
    for (int i = 0; i < cutList.RowCount(); ++i)
        if (const TRowView row = cutList.RowAt(i);
            kinds.contains(row.AsInt64(kind)) && (row.AsFloat(whole) <= 0 || row.AsFloat(cut) < 0))
            warnings.AddChild(FormatText(rs.rsXNuSeInchide, {row.AsString(item)}))
                ->AddChild(FormatText(rs.rsPiesaXNuAreLungime, {row.AsString(code)}));
}

void FinishOutput(TDateList& tables) {
    // The first three kinds share one maximum, while odCercevea gets its own. Both are written
    // before the table is sorted, and then the cursor is put on the first row for whoever reads it
    // next.
    SetMaxID_Sertar(tables.cdsDimDebGen, {odToc, odBandou, odStulp});
    SetMaxID_Sertar(tables.cdsDimDebGen, {odCercevea});
    tables.cdsDimDebGen.SetIndexFieldNames("ID_Sertar");
    tables.cdsDimDebGen.First();
    // The second and third welding lists start as copies of the first. The Ex tables are only
    // emptied, so that they hold nothing of an earlier run.
    CopiazaCDS(tables.cdsListaSuduri2, tables.cdsListaSuduri);
    CopiazaCDS(tables.cdsListaSuduri3, tables.cdsListaSuduri);
    for (TZDClientDataSet* table :
         {&tables.cdsListaSuduriEx, &tables.cdsListaSuduriEx2, &tables.cdsListaSuduriEx3})
        EmptyTable(*table);
}

// The caller has to keep the result, as the bar is hidden when it is destroyed; dropped at once,
// it would hide the bar before the work began. An engine without a progress bar is fine, and the
// guard then does nothing.
[[nodiscard]] auto ShowProgress(TOVEngineBase& engine, int windows) {
    IGenericProgressBar* progress = engine.ProgressConsDeb();
    if (progress) {
        progress->SetDoProcessMessages1(false);
        progress->SetTitlePB(engine.RS().rsCalculDimensiuniDebitare);
        progress->SetAndShowPB(0, windows, 1, 0);
    }
    return qScopeGuard([progress] {
        if (progress)
            progress->HidePB();
    });
}

void RunWithOwnGenerator(const std::vector<TComandaCFU*>& orders, const TElementeComenzi& parts,
                         const TOptiuniDimDeb& options, TStringTree* tree = nullptr,
                         TStringTree* treeWarn = nullptr) {
    // The engine is taken from the first order, so an empty list has none to work with, and the
    // shared tables stay as they were. All orders have to belong to that same engine.
    if (orders.empty())
        return;
    TOVEngineBase& engine = orders.front()->FOVEng;
    TDefinitiiRapoarte& reports = engine.DefRapoarte();
    // Cuts both report lists back to their length before the run, which drops what was appended to
    // them. As a guard it does so even when the calculation throws.
    const auto forgetItems = qScopeGuard(
        [&reports, items = reports.ListaObj.size(), accessories = reports.ListaAccScript.size()] {
            reports.ListaObj.resize(items);
            reports.ListaAccScript.resize(accessories);
        });
    // The generator needs real trees, so messages that the caller didn't ask for go here and are
    // lost on return.
    TStringTree dropped;
    TCalculareDimDebGen(engine, tree ? *tree : dropped, treeWarn ? *treeWarn : dropped)
        .CalculeazaDimDebitareGen(orders, parts, options);
}

void CopyToOnlyOrder(const std::vector<TComandaCFU*>& orders) {
    // The shared tables hold the rows of all orders together, so only with a single order can they
    // be copied whole.
    if (orders.size() != 1)
        return;
    TComandaCFU& order = *orders.front();
    const TDateList& tables = order.FOVEng.DateList();
    CopiazaCDS(order.FcdsDimDebGen, tables.cdsDimDebGen);
    cdsDimDebGen_Initializeaza(order.FcdsDimDebGen);
    CopiazaCDS(order.FcdsAccCompPanlux, tables.cdsAccCompPanlux);
}

} // namespace

TCalculareDimDebGen::TCalculareDimDebGen(TOVEngineBase& engine, TStringTree& tree,
                                         TStringTree& treeWarn,
                                         std::function<void(bool)> afiseazaMesajeTree)
    : FOVEng(engine), FTree(tree), FTreeWarn(treeWarn),
      FAfiseazaMesajeTree(std::move(afiseazaMesajeTree)) {}

void TCalculareDimDebGen::CalculeazaDimDebitareGen(const std::vector<TComandaCFU*>& orders,
                                                   const TElementeComenzi& parts,
                                                   const TOptiuniDimDeb& options) {
    {
        // The inner block ends before the callback below, and its locals are undone in reverse:
        // the progress bar first, then the script functions, the rules, the run and the script
        // work.
        const TScriptWork work(FOVEng.ScriptFunctions().Runtime());
        TCutListRun run(FOVEng, FTree, options);
        TLegaturi& rules = FOVEng.Legaturi();
        // Has to come before GiveTablesToRules, which overwrites the tables and the context that
        // this is there to bring back.
        const TLinkScope rulesAsTheyWere(rules);
        const TScriptFunctii::TUndo functionsAsTheyWere(rules.ScriptFunc());
        GiveTablesToRules(rules, run.Tab);
        EmptyOutput(FOVEng.DateList());
        FTree.Clear();
        FTreeWarn.Clear();
        // Asked only after the output has been emptied, or the blank labels would be wiped again.
        // Without a hook, or without an answer, none are added, and an answer that isn't a number
        // counts as 0.
        if (FOVEng.VarOV().swArticoleGoaleLaInceput && OnInputQuery)
            if (const auto answer =
                    OnInputQuery(run.RS.rsEticheteGoale, run.RS.rsEticheteGoale, "0"))
                AdaugaEticheteGoaleLaInceput(run, answer->toInt());

        const auto hideProgress = ShowProgress(FOVEng, int(parts.FerUsi.size()));
        ReadDatabaseAnew(FOVEng, orders);
        // Done for all orders before the first is walked, since with the setting on, a window in a
        // later order can come ahead of one in an earlier order.
        NumeroteazaSertareFerUsi(orders, parts.FerUsi, FOVEng.VarOV().SertarToc_PrimeleCeleFaraCcv);
        for (TComandaCFU* order : orders) {
            rules.ScriptFunc().Restart();
            AdaugaComanda(run, *order, parts);
            for (const TObjComanda* item : order->Obiecte())
                WarnOfGaps(*item, FTreeWarn);
        }
        FinishOutput(FOVEng.DateList());
        // Reads the finished table, so it covers the pieces of all orders in one go.
        WarnOfPiecesWithoutLength(FOVEng.DateList().cdsDimDebGen, run.RS, FTreeWarn);
    }
    // A host's dialog comes up only once the rules and scripts are as they were.
    if (FAfiseazaMesajeTree)
        FAfiseazaMesajeTree(false);
}

void TCalculareDimDebGen::CalculareDimDebGenPtConsum(const std::vector<TComandaCFU*>& orders,
                                                     TStringTree* tree, TStringTree* treeWarn) {
    // Both trees may be null. The options not named stay at their defaults, so this run is without
    // the IDs and the complete cutting that the test variants switch on.
    RunWithOwnGenerator(orders, CreazaListaFerLegCompletaComenzi(orders),
                        {.swInclusivSipciNereg = true}, tree, treeWarn);
    CopyToOnlyOrder(orders);
}

void TCalculareDimDebGen::CalculareDimDebGenCuIDPtTest(const std::vector<TComandaCFU*>& orders,
                                                       TStringTree* tree, TStringTree* treeWarn) {
    RunWithOwnGenerator(orders, CreazaListaFerLegCompletaComenzi(orders),
                        {.swCuID = true,
                         .swFeronerie = true,
                         .swInclusivSipciNereg = true,
                         .DebitareCompleta = true},
                        tree, treeWarn);
    CopyToOnlyOrder(orders);
}

void TCalculareDimDebGen::CalculareDimDebGenCompletaPtTeste(
    const std::vector<TComandaCFU*>& orders) {
    // No trees are passed, so messages are dropped, and nothing is copied to the order: the caller
    // reads the engine's shared tables. Unlike the variant above, it leaves swFeronerie at its
    // default.
    RunWithOwnGenerator(orders, CreazaListaFerLegCompletaComenzi(orders),
                        {.swCuID = true, .swInclusivSipciNereg = true, .DebitareCompleta = true});
}

void TCalculareDimDebGen::CalculareDimDebGenPtNecesar(TComandaCFU& order,
                                                      const TElementeComenzi& parts) {
    // Takes the caller's own choice of parts instead of a list built from the order. The rows stay
    // in the shared tables only until the next run.
    RunWithOwnGenerator({&order}, parts, {.swInclusivSipciNereg = true});
}
