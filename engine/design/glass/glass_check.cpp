/*
 * Decides whether the pane of an opening can be made from its glass, and words the objection if
 * not. The glass is found by name in the catalogue; its row gives the size limits, whether the
 * pane may be turned, and the code of an optional checking script. That row has to stay current
 * until the script has run, because limits, flags and script input are read from it. Running the
 * script also changes the opening's remark and the window's messages, so a check is more than a
 * query.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/seams/rules.h"
#include "engine/core/settings/settings.h"
#include "engine/design/glass/opening_glass.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

#include <QSize>

namespace {

struct TPlateRange {
    double Min = 0;
    double Max = 0;
};

// The dimension is the front of the column names: "Latime" reads LatimeMinPlaca and
// LatimeMaxPlaca. A null maximum becomes infinity, so that no pane exceeds it.
TPlateRange PlateRange(const TDataSet& glass, const QString& dimension) {
    const TField& max = glass.FieldByName(dimension + "MaxPlaca");
    return {glass.FieldByName(dimension + "MinPlaca").AsFloat(),
            max.IsNull() ? std::numeric_limits<double>::infinity() : max.AsFloat()};
}

/// The message, still without its opening and glass.
QString SizeFault(const TOVTrsStringsV2& rs, const QSize& pane, const TPlateRange& width,
                  const TPlateRange& height) {
    // The first limit that is broken names the fault, width before height. The limits themselves
    // still pass: 2200 fits a maximum of 2200, 2201 does not.
    return pane.width() < width.Min     ? rs.rsOchiulXAreLatimeaPreaMicaPtTermopanulX
           : pane.width() > width.Max   ? rs.rsOchiulXAreLatimeaPreaMarePtTermopanulX
           : pane.height() < height.Min ? rs.rsOchiulXAreInaltimeaPreaMicaPtTermopanulX
           : pane.height() > height.Max ? rs.rsOchiulXAreInaltimeaPreaMarePtTermopanulX
                                        : QString();
}

TGlassScriptInput PaneForScript(const TOchi& opening, const QSize& pane, const TCurrentRow& glass) {
    const TComandaCFU* order = opening.ParinteComanda();
    // With a Gramaj of 20000, a pane of 2000 by 1000 weighs 2 * 20000 / 1000 = 40. The width is
    // made a double first, as the product of two ints could overflow.
    return {.GlazingCode = opening.FTermopan.Cod,
            .GlazingName = opening.FTermopan.Denumire,
            .GlazingThickness = opening.FGrosimeTermopanDinConsum,
            .Price = glass.Real("Pret"),
            .LossPercent = glass.Real("ProcentPierdere"),
            .Width = pane.width(),
            .Height = pane.height(),
            .Shape = FormaGeamEsteDreptunghi(opening),
            .HasArc = FormaGeamEsteCuBolta(opening),
            .MinSurface = glass.Real("SuprafataMinima"),
            .Weight = double(pane.width()) * pane.height() / 1e6 * glass.Real("Gramaj") / 1000,
            .CanSpin = glass.IsMarked("SePoateRoti"),
            .LeftPrCode = opening.LeftPrCode(),
            .RightPrCode = opening.RightPrCode(),
            .TopPrCode = opening.TopPrCode(),
            .BottomPrCode = opening.BottomPrCode(),
            .ProfileSeries = opening.FParinteFereastraUsa->FSerieProfile,
            .SalesAreas = opening.FOVEng.SetariOV().ZoneOfertare(),
            .PriceFormattingSet = order ? order->FDenSetAdausuri : QString(),
            .HasInternalSashBars = AreSprosuriTip(opening, tsINTERIOR),
            .HasAppliedSashBars = AreSprosuriTip(opening, tsAPLICAT),
            .SquareRemark = opening.FObsOchi};
}

/// What the script has against the pane. Its other messages go to the window.
QString RunCheckingScript(TOchi& opening, const QSize& pane, TBazaDateCDS& tables,
                          const QString& code) {
    const TOVTrsStringsV2& rs = opening.FOVEng.RS();
    TDataSet& scripts = *tables.cdsScriptPretTermopan;
    if (!scripts.Active() || !scripts.Locate("Cod", code))
        return FormatText(rs.rsNuExistaScriptulX, {code});

    TDataSet& glass = *tables.cdsTipuriUmplutura;
    const TGlassScriptResult result = opening.FOVEng.Rules().ExecuteGlassScript(
        scripts, glass, PaneForScript(opening, pane, TCurrentRow(glass)));
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    window.MsgErr_RezistentaAdd(result.ErrorMsg);
    window.MsgBlockReports_RezistentaAdd(result.BlockReportsMsg);
    window.MsgBlockSave_RezistentaAdd(result.BlockSaveMsg);
    window.ReportsMsg_RezistentaAdd(result.ReportsMsg);
    // The old remark went in with the pane, and what comes back replaces it even when empty; a
    // script that means to keep it has to return it.
    opening.FObsOchi = result.SquareRemark;

    const QString fault = result.ErrorMsg.isEmpty()
                              ? result.WarningMsg
                              : FormatText(rs.rsEroareInScriptulXX,
                                           {code, result.ErrorMsg + " (" + result.ErrorPos + ")"});
    return fault.isEmpty()
               ? fault
               : FormatText(rs.rsGeamXX, {QString::number(NrUmplutura(window, opening)), fault});
}

} // namespace

QString VerificaDimensiunileTermopanului(TOchi& opening) {
    TBazaDateCDS& tables = opening.FOVEng.TabConsDeb();
    tables.RedeschideTabele(true, {tabTipuriUmplutura, tabScriptPretTermopan});
    TDataSet& glass = *tables.cdsTipuriUmplutura;
    // Without a catalogue row there are no limits to break, and the answer is empty as for a pane
    // that fits.
    if (!glass.Active() || !glass.Locate("Denumire", opening.FTermopan.Denumire))
        return {};

    const TOVTrsStringsV2& rs = opening.FOVEng.RS();
    const TPointD size = DeterminaDimensiuniCotaGeam(opening);
    const QSize pane(ClampedInt(size.X), ClampedInt(size.Y));
    const TPlateRange widths = PlateRange(glass, "Latime");
    const TPlateRange heights = PlateRange(glass, "Inaltime");
    QString fault = SizeFault(rs, pane, widths, heights);
    // Turning swaps the ranges, not the pane, and the second result replaces the first. Within
    // 2200 by 3200, a pane of 3200 by 2200 fails on width and then fits; 2300 by 2300 fails on
    // width, then on height, and the height is reported.
    if (!fault.isEmpty() && TCurrentRow(glass).IsMarked("SePoateRoti"))
        fault = SizeFault(rs, pane, heights, widths);

    const QString script = TCurrentRow(glass).Text("CodScriptVerif");
    // The script runs even when the size has already failed. Its objection is returned first; the
    // size fault only when the script has none.
    if (!script.isEmpty())
        if (QString verdict = RunCheckingScript(opening, pane, tables, script); !verdict.isEmpty())
            return verdict;
    return fault.isEmpty()
               ? fault
               : FormatText(fault, {QString::number(opening.FNrOchi), opening.FTermopan.Denumire});
}
