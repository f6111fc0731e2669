/*
 * Draws the hardware of a window and writes the name of a sash's hardware set. DeseneazaFeroneria
 * runs drawing scripts from the catalogue, picked for each opening by the four leading fields of
 * its set, and reports whether anything was drawn. DeseneazaFeroneriaDinSet needs no scripts: it
 * lays out the hardware of each sash that is not fixed and paints the result on request.
 * DeseneazaDenumireSetFeronerie shrinks the set's name to fit the frame and puts it just above the
 * inner line of the bottom bar.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/design/hardware-sets/sash_layout.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/drawing/parts/parts.h"
#include "engine/hardware/scripted_drawing.h"
#include "engine/hardware/set_drawing.h"
#include "engine/model/order.h"
#include "engine/vocabulary/opening_codes.h"
#include "foundation/numbers/rounding.h"
#include "foundation/sql/text.h"
#include "foundation/translation/design_data.h"
#include "foundation/translation/messages.h"

namespace {

// Leaves the table on the first script of the set, or at Eof when the set has none. It can be
// called again on the same table, as each call replaces the filter.
void KeepScriptsOf(TDataSet& scripts, const TFeronerie& set) {
    scripts.SetFilter(QString("(DESCHIDERE=%1) and (FU=%2) and (MARCA=%3) and (SetF=%4)")
                          .arg(TextPentruFiltru(set[0]), TextPentruFiltru(set[1]),
                               TextPentruFiltru(set[2]), TextPentruFiltru(set[3])));
    scripts.SetFiltered(true);
    scripts.First();
}

/// Where the rebate of a leaf begins on the canvas, also before it has its sash.
double LeftOfRebate(const TOchi& leaf, const TSheet& sheet) {
    return sheet.LeftOf(leaf.Rama() ? BoxAt(*leaf.Rama()->Ochi(), cpBuza) : BoxAt(leaf, cpFalt));
}

TScriptedSash ScriptedSash(const TOchi& opening, const TSheet& sheet) {
    // The opening must have its sash by now; the caller skips those without one.
    const TDimFaltPereche rebate = CalculeazaDimFalt(opening);
    const double top = BoxAt(*opening.Rama()->Ochi(), cpBuza).YMin;
    // Dep and DHW are already in canvas pixels. With a total height of 1400, a rebate top at 100
    // and zoom 0.1, DHW is 130.
    TScriptedSash sash{.Suprafata = sheet.Canvas,
                       .DPI = sheet.View().DPI,
                       .Scara = sheet.View().Scara,
                       .Dep = {LeftOfRebate(opening, sheet), sheet.Y(top)},
                       .DHW = (opening.FParinteFereastraUsa->TotalHeight() - top) * sheet.Zoom,
                       .LatFalt = rebate.Propriu.Jos,
                       .InaltFalt = rebate.Propriu.St,
                       .swDeschidereOpusaX = !OpensTowardsViewer(opening, sheet)};
    if (const TOchi* inactive = opening.OchiInactiv()) {
        sash.DepX2 = LeftOfRebate(*inactive, sheet);
        sash.LatFalt2 = rebate.Inactiv.Jos;
    }
    return sash;
}

} // namespace

bool DeseneazaFeroneria(const TFereastraUsa& window, const TSheet& sheet) {
    TBazaDateCDS* catalogue = sheet.State.FTab.get();
    if (!sheet.Engine.BazaDateDisponibila() || !catalogue)
        return false;
    // The series is set before the tables are reopened, and the check that follows covers tables
    // that did not open.
    catalogue->SeteazaSerie(window.FSerieProfile);
    catalogue->RedeschideTabele(true, {tabDesenArtFer});
    if (!catalogue->cdsDesenArtFer->Active() || !catalogue->cdsDesenSetFer->Active())
        return false;
    // Filter and index are set on this separate data set, so the catalogue's own table keeps its
    // state.
    TClientDataSet scripts;
    scripts.OpenCopyOf(*catalogue->cdsDesenSetFer);
    scripts.SetIndexFieldNames("NrCrt");

    const TKeptTools kept(sheet.Canvas);
    // The sets are built on the articles, which therefore come first and are destroyed last.
    TDesenArtFeronerie articles;
    TDesenSetFeronerie sets(articles);
    bool drewAny = false;
    for (const TOchi* opening : window.FOchiuri) {
        if (!opening->Rama() || opening->FModDeschidere == mdFIX || opening->FModDeschidere == mdCF)
            continue;
        TScriptedSash sash = ScriptedSash(*opening, sheet);
        TFeronerie set = opening->FFeronerie;
        KeepScriptsOf(scripts, set);
        const QString first = scripts.Eof() ? QString() : scripts.FieldByName("Desen").AsString();
        // Such a first script means that the set is drawn with the scripts of the opposite
        // opening, mirrored. For BJOS and BSUS the mirroring is vertical, otherwise horizontal.
        // The flag is toggled, not set, so a sash already mirrored because it opens away from the
        // viewer is turned back. The scripts found for the opposite code are not tested for
        // another reversal.
        if (first.trimmed().compare("DrawReversed", Qt::CaseInsensitive) == 0) {
            const bool tilts = set[0] == u"BJOS" || set[0] == u"BSUS";
            (tilts ? sash.swDeschidereOpusaY : sash.swDeschidereOpusaX) ^= true;
            set[0] = DeschidereOpusa_RO(set[0]);
            KeepScriptsOf(scripts, set);
        }
        sheet.SetPen(Ink::Black);
        sheet.SetBrush(Ink::White);
        // The call stands on the right of |=, so it runs for each opening even after an earlier
        // one has drawn something.
        drewAny |= sets.DeseneazaSetFeronerie(sash, scripts, *catalogue->cdsDesenArtFer);
    }
    return drewAny;
}

void DeseneazaFeroneriaDinSet(const TFereastraUsa& window, const TSheet& sheet, int kind,
                              bool paints) {
    const THardwareView view{.Suprafata = sheet.Canvas,
                             .DPI = sheet.View().DPI,
                             .DepP = sheet.View().Dep,
                             .Scara = sheet.View().Scara,
                             .FromInside = sheet.FromInside(),
                             .WidthOglindire = window.FWidth,
                             .Transparenta = sheet.State.Transparenta,
                             .TipDesen = kind};
    for (TRama* sash : CcvSort(window)) {
        if (sash->FParinteOchi->FModDeschidere == mdFIX)
            continue;
        // The layout is worked out before paints is looked at, so a call that paints nothing still
        // lays out each sash that is not fixed.
        const THardwareLayout layout = LayOutHardware(*sash);
        if (!paints)
            continue;
        const TKeptTools kept(sheet.Canvas);
        sheet.SetPen(Ink::Black);
        sheet.SetBrush(Ink::White);
        DeseneazaSetFeronerie(
            view, layout,
            {.OpensInward = sash->DeschidereInterior(),
             .DetaliiBlocatori = sheet.Order ? &sheet.Order->FDetaliiBlocatori : nullptr});
    }
}

void DeseneazaDenumireSetFeronerie(const TRama& frame, const TSheet& sheet) {
    const TOchi* holder = frame.FParinteOchi;
    if (!holder || holder->OpeningSet().isEmpty() || sheet.Definitions.swDesenHideHardwareSetName)
        return;
    const QString name =
        sheet.Engine.TradDate().TraduceBazaDeDate(ttSetFeronerie, holder->OpeningSet());
    const QString changed =
        SetFerEsteSchimbat(*holder) ? sheet.Engine.RS().rsSetFerModificat : QString();

    sheet.SetBrush(Ink::White);
    sheet.SetFont(8);
    TVCLFontEml& font = sheet.Canvas.DAROzer;
    const TPointD needed = sheet.SizeOf(name);
    // Both sides of the ratio are in pixels. An inner width of 600 mm at zoom 0.1 leaves 60 for a
    // name of 80, so the share is 0.75 and a font of size 8 becomes 6. The font is never enlarged.
    const double share = sheet.Zoom * std::min(WidthCota(*frame.Ochi(), cpInt) / needed.X,
                                               HeightCota(*frame.Ochi(), cpInt) / needed.Y);
    if (share < 1)
        font.SetSize(std::max(ClampedInt(std::floor(font.GetSize() * share)), 1));

    // Measured again, as the font may have shrunk. The mark of a changed set is measured and
    // written in bold, the name in plain style, so the order of the style changes matters.
    const TPointD size = sheet.SizeOf(name);
    font.SetStyle(fsBold);
    const double width = size.X + sheet.SizeOf(changed).X;
    const TBounds box = BoxAt(*frame.Ochi(), cp0);
    // Name and mark are centred as one text, with the mark starting where the name ends.
    const TPointD place = sheet.At({MiddleOf(box).X, box.YMax - frame.ProfilJos().C_Int}) -
                          TPointD{width / 2, size.Y};
    if (!changed.isEmpty())
        sheet.Write(place + TPointD{size.X, 0}, changed);
    font.SetStyle({});
    sheet.Write(place, name);
}
