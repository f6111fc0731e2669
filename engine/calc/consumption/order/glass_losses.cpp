/*
 * Works out how much glass an order wastes when its marked panes are really laid on sheets. Panes
 * are gathered from the windows' openings and from the accessories table, grouped by glass in the
 * plans, given their cutting settings from the catalogue and handed to the optimiser, which asks
 * back for the sheet sizes of each glass. The result goes two ways: a loss row per glass into the
 * link tables, and the plan itself into the order. Catalogue rows are reached by moving the shared
 * tables' cursors, so what is read from a row must be read before the next search in that table.
 */
#include "engine/calc/consumption/items/glass.h"
#include "engine/calc/consumption/order/optimising.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/calc/optimisers/search/glass_optimiser.h"
#include "engine/design/names/display_names.h"
#include "engine/design/names/short_names.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/window.h"
#include "engine/plans/glass/glass_plans.h"
#include "engine/plans/glass/saved_glass_plan.h"
#include "foundation/numbers/rounding.h"
#include "foundation/progress/progress.h"
#include "foundation/text/conversions.h"

#include <QRegularExpression>

namespace {

/// Lists the panes of an order that are marked to be laid on sheets.
class TPaneCollector {
public:
    // One pane record serves for the whole collection. The order's name is set once here, while
    // the description, size and running number change as panes are added.
    TPaneCollector(TConsumptionRun& run, TPanluxBaza& plans) : FRun(run), FPlans(plans) {
        FPane.NumeCom = DoarFisierComanda(run.Order);
    }

    void IncarcaGeamuriInListaGeam() {
        for (TFereastraUsa* window : FRun.Order.ToateFerestrele())
            for (const TOchi* opening : OchiuriCuGeamSort(*window))
                AddOpening(*opening, window->NrBucatiTotal());

        TDataSet& parts = FRun.Order.FcdsAccCompPanlux;
        // Follows the table's cursor, so it can be made before the loop and still reads the row in
        // hand.
        const TCurrentRow part(parts);
        for (parts.First(); !parts.Eof(); parts.Next()) {
            if (!part.IsMarked("OptiPtConsum"))
                continue;
            Describe(part.Text("Descriere"), part.Whole("X"), part.Whole("Y"));
            AddPanes(part.Text("Cod"), part.Text("Denumire"), sgCompAcc, part.Whole("NrBuc"));
        }
    }

private:
    void Describe(const QString& description, int width, int height) {
        FPane.Descriere = description;
        FPane.X = width;
        FPane.Y = height;
    }

    // Lists every piece as an entry of its own, since each is laid separately. The number NrCrt
    // runs on through the whole order and doesn't start again with the next article. A count of 0
    // adds nothing.
    void AddPanes(const QString& code, const QString& name, TSursaGeam source, int count) {
        for (int i = 0; i < count; ++i) {
            ++FPane.NrCrt;
            FPlans.AdaugaGeamLaListaInit(code, name, source, FPane);
        }
    }

    // The unit and its layers are marked apart from each other, so an opening can add the unit,
    // some of its layers, both or nothing. Its search leaves the units table on the row that the
    // later steps read.
    void AddOpening(const TOchi& opening, int count) {
        TDataSet& units = *FRun.Tab.cdsTipuriUmplutura;
        TDataSet& layers = *FRun.Tab.cdsUmpluturi;
        if (!FindRow(units, "Denumire", {opening.DenTermopan()}))
            return;
        const TPointD size = DeterminaDimensiuniCotaGeam(opening);
        Describe(CodTermopanInObj(opening), int(RotunjesteLaIntreg(size.X)),
                 int(RotunjesteLaIntreg(size.Y)));
        if (CitesteCampBoolean(units, "OptiPtConsum"))
            AddPanes(TCurrentRow(units).Text("Cod_Mag"), opening.DenTermopan(), sgTermopan, count);
        if (!LayersAreConsumed(units))
            return;
        // Layers take the unit's description and size, which are still in FPane.
        for (const QString& code : CodesOfLayers(units))
            if (FindRow(layers, "Cod_Mag", {code}) && CitesteCampBoolean(layers, "OptiPtConsum"))
                AddPanes(code, TCurrentRow(layers).Text("Denumire"), sgStraturi, count);
    }

    TConsumptionRun& FRun;
    TPanluxBaza& FPlans;
    PanluxBaza::TDeOptimizat FPane;
};

/// Its table, standing on the row that describes it; none without one.
const TDataSet* RowOfGlass(TBazaDateCDS& catalogue, const QString& code, const QString& name,
                           TSursaGeam source) {
    // A unit is looked up by its name, layers and accessories by their code.
    const bool isUnit = source == sgTermopan;
    TDataSet* table = isUnit                 ? catalogue.cdsTipuriUmplutura
                      : source == sgStraturi ? catalogue.cdsUmpluturi
                                             : catalogue.cdsAccesoriiComp;
    return FindRow(*table, isUnit ? "Denumire" : "Cod_Mag", {isUnit ? name : code}) ? table
                                                                                    : nullptr;
}

// A glass without a catalogue row keeps the width, disc and rotation settings that it came with.
void ReadCuttingSettings(TBazaDateCDS& catalogue, TGeamOpti& glass) {
    glass.StocColi = 10000;
    glass.Setari.DirPrimaTaietura = ptIndiferent;
    if (const TDataSet* row = RowOfGlass(catalogue, glass.Cod, glass.Denumire, glass.SursaGeam)) {
        glass.Setari.LatMinTaiere = CitesteCampInteger(*row, "Opti_LatMinTaiere");
        glass.Setari.GrosimeDisc = CitesteCampFloat(*row, "Opti_GrosimeDisc");
        glass.Setari.Rotire = CitesteCampBoolean(*row, "Opti_SePoateRoti");
    }
}

/// "A=7.2225;B=3.61125;": the square metres of each kind of sheet that has a code.
QString ColiOptimizateText(const TListaOptimizata& sheets) {
    // Sheets of one code are added up: two of 3210 x 2250 under A give A=14.445. The map also puts
    // the codes in sorted order.
    QMap<QString, double> areas;
    for (const PanluxBaza::TOptimizat& sheet : sheets)
        if (!sheet.CodCoala.isEmpty())
            areas[sheet.CodCoala] += double(sheet.X) * sheet.Y / 1'000'000;
    QString text;
    for (const auto& [code, area] : areas.asKeyValueRange())
        text += code + "=" + RealInTextCuPunct(area) + ";";
    return text;
}

// Turns the share of the sheets that is left unused into a surcharge on the glass that is used.
// With 15 % loss and 5 % offcuts, 20 of 100 parts are unused, so the row gets 20 / 80 * 100 = 25.
// Three decimals are kept: 10 % unused gives 11.111.
void AddGlassLoss(TDataSet& losses, const TGeamOpti& glass) {
    const double unused = glass.vPierdere + glass.vCapeti;
    // At 100 the division below would be by zero. A glass with no sheets laid gets no row either.
    if (glass.Opti.empty() || unused >= 100)
        return;
    losses.Append();
    losses.FieldByName("CodSimplu").SetValue(glass.Cod);
    losses.FieldByName("Pierdere")
        .SetValue(TrunchiazaPrecis(unused / (100 - unused) * 100 * 1000) / 1000.0);
    losses.FieldByName("SupTotalIntratMP").SetValue(glass.SupTotalIntratMP());
    losses.FieldByName("ColiOptimizate").SetValue(ColiOptimizateText(glass.Opti));
    losses.Post();
}

} // namespace

// Codes are counted by the sizes accepted so far: of "3210x2250;abc;2250x1605" with "A,B", the
// third entry gets B. A size beyond the last code gets an empty one, and ColiOptimizateText leaves
// such sheets out.
TArrayOfTCoala SheetsOfCatalogue(const QString& sizes, const QString& codes) {
    static const QRegularExpression between("[,;]"), by("[*xX]");
    const QStringList sheetCodes = codes.split(between);
    TArrayOfTCoala sheets;
    for (const QString& size : sizes.split(between, Qt::SkipEmptyParts)) {
        const QStringList sides = size.split(by);
        const QString width = sides[0].trimmed(), height = sides.value(1).trimmed();
        if (sides.size() == 2 && EsteNumarIntreg(width) && EsteNumarIntreg(height)) {
            sheets.push_back({TextInIntegerDef(width), TextInIntegerDef(height), 100000,
                              sheetCodes.value(qsizetype(sheets.size())).trimmed()});
        }
    }
    return sheets;
}

// The old plans are cleared first, so an order without marked panes ends up with none. Loss rows
// are appended to a table that is emptied when the run is destroyed.
void OptimizareGeamPentruConsumInGalerix(TConsumptionRun& run, IGenericProgressBar* progress) {
    constexpr int nestingLevel = 100;
    run.Order.FGeamOpti.clear();
    TPanluxBaza plans(run.RS);
    TPaneCollector(run, plans).IncarcaGeamuriInListaGeam();
    if (plans.ListaGeamuri.empty())
        return;
    for (TGeamOpti& glass : plans.ListaGeamuri)
        ReadCuttingSettings(run.Tab, glass);
    if (progress)
        progress->SetTitlePB("Vidrel (optimizarea debitării geamului)");

    TPanlux optimiser;
    optimiser.Initializari(plans, nestingLevel, progress, false);
    optimiser.DoShowMessage = [&](const QString& text) { run.Engine.ShowMessage(text); };
    // Called back during the optimisation, so it has to be set before that starts. A glass without
    // a catalogue row gets no sheets.
    optimiser.OnGetListaColi = [&](const QString& code, const QString& name, TSursaGeam source) {
        const TDataSet* row = RowOfGlass(run.Tab, code, name, source);
        return row ? SheetsOfCatalogue(CitesteCampString(*row, "Opti_DimColi"),
                                       CitesteCampString(*row, "Opti_CoduriColi"))
                   : TArrayOfTCoala();
    };
    optimiser.OptimizeazaPentruConsum();

    // The plan is kept for every listed glass, also where no loss row was written.
    for (const TGeamOpti& glass : plans.ListaGeamuri) {
        AddGlassLoss(run.Links.cdsPierderiG, glass);
        run.Order.FGeamOpti.push_back(WriteOptimizare(glass));
    }
}
