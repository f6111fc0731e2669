/*
 * Builds the tables for the offer of one order and then settles which logo it shows. The order is
 * calculated, its loose profiles are summed if asked for, and the tables are prepared before rows
 * are added. Each listed item gets one row, which a row object fills from the item, the catalogue
 * and the translated word lists, and its accessories go to a separate table. The accessories of
 * the order come last. The result returned is that of the logo choice, so the tables are already
 * filled when the user may be asked.
 */
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/core/settings/settings.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/accessories/order_accessories.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/articles/panel_articles.h"
#include "engine/design/articles/window_articles.h"
#include "engine/design/features/item_features.h"
#include "engine/design/features/panel_features.h"
#include "engine/design/features/window_features.h"
#include "engine/design/hardware-choice/window_hardware.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/outward_opening.h"
#include "engine/design/orders/listing_layouts.h"
#include "engine/design/totals/item_prices.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/design/totals/window_counts.h"
#include "engine/design/totals/window_results.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/reports/tables/accessory_rows.h"
#include "engine/reports/tables/element_weights.h"
#include "engine/reports/tables/item_columns.h"
#include "engine/reports/tables/rows.h"
#include "engine/reports/tables/table_builder.h"
#include "engine/vocabulary/kinds.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

namespace {

// Written for a side whose lip is as usual. It lies far outside real sizes, so it cannot be
// mistaken for a changed lip, not even for one of 0.
constexpr double UnchangedLip = -10000;

// The margin absorbs small differences between calculated sizes: 20.05 against a base of 20 counts
// as unchanged, 20.5 as changed.
bool HasChangedLip(const TProfil& profile) {
    return std::abs(profile.C_Buza - profile.C_BuzaBaza) > 0.1;
}

/// "0(25), 2(30)": the number of each such side of its frame, and the lip.
QString LaturiCuBuzaModificata(const TFereastraUsa& window) {
    QStringList sides;
    int nr = 0;
    for (const TProfil* bar : std::as_const(*window.Toc()->Ochi()).ProfileLaturi()) {
        if (HasChangedLip(*bar))
            sides << QString("%1(%2)").arg(nr).arg(WholeText(bar->C_Buza));
        // Counts unchanged sides too, so the number tells the place of the side in the frame and
        // not its place in the text.
        ++nr;
    }
    return sides.join(", ");
}

/// The row of one window or panel.
class TOfferRow {
public:
    // Keeps references only, so table, item and catalogue must outlive the object. It is made for
    // one item after the row has been appended, and the caller posts the row.
    TOfferRow(TDataSet& table, TObjComanda& item, TBazaDateCDS& catalogue)
        : FTable(table), FItem(item), FCatalogue(catalogue), FWords(item.FOVEng) {}

    // Fills all the cells that do not depend on the options of the offer. Prices in
    // CompleteazaVariabileAdausuri are left to the caller, who may skip them.
    void Write() {
        WriteIdentity();
        WriteColours();
        WriteFittings();
        // Inside the lambda the item has its exact type, so the template is made for it and the
        // matching overload of WriteOwn is taken.
        VisitItem(FItem, [this](auto& kind) {
            WriteAskedOfKind(kind);
            WriteOwn(kind);
        });
        WriteFirstWindow();
        WriteRemarks(FTable, "Obs", FItem, false);
        WriteGlassType(FTable, FItem);
        WriteHardware(FTable, FItem);
        WriteDoorHinges(FTable, FItem);
        WriteProfileCodes(FTable, FItem);
        // True asks for the partial heat values even if Uw is not above 0, so these cells are
        // filled for each item.
        WritePerformance(FTable, FItem, true);
        WriteSize(FTable, FItem);
        WriteAreas(FTable, FItem, FItem.FNrBucati);
        CompleteazaColoaneGeamFalt(FTable, FItem);
    }

    void CompleteazaVariabileAdausuri() {
        for (const TVariabila& variable : FItem.FVariabileAdausuri) {
            // Two names stand for prices that are worked out now from the item, and the value
            // stored with them is not used. Other variables are written with their stored value.
            const double value = variable.Den == "PretTamplarie" ? PretTamplarie(FItem)
                                 : variable.Den == "PretMontaj"  ? PretMontaj(FItem)
                                                                 : variable.Val;
            WriteVariable(FTable, variable, value);
        }
    }

private:
    void Set(std::initializer_list<TCell> cells) { SetCells(FTable, cells); }

    // The word list knows single colours, so the base and the three coverings are translated one
    // by one and only then put together into one text.
    QString ColourText(const TCuloareSimplu& colour) const {
        return TCuloareSimplu{FWords.Colour(colour.Baza), FWords.Colour(colour.AplInt),
                              FWords.Colour(colour.AplExt), FWords.Colour(colour.AplFlt)}
            .CuloareCompleta();
    }

    // Falls back to the series name itself if the catalogue table is closed or lacks the series,
    // so the cell still names it. The cursor of the table moves to the row that was found.
    QString DenumireSerieOfertare(const QString& series) const {
        TDataSet& all = *FCatalogue.cdsSeriiProfile;
        return all.Active() && all.Locate("Denumire", series)
                   ? FWords(ttDenumireSerieOf, all.FieldByName("DenumireOfertare").AsString())
                   : series;
    }

    void WriteIdentity() {
        QString series = DenumireSerieOfertare(FItem.FSerieProfile);
        // Tested against the stored word, before any translation. Series "A" with sub-series "B"
        // gives "A  B", while "Standard" adds nothing.
        if (FItem.FSubSerieProfile != "Standard")
            series += "  " + FWords(ttSubSerie, FItem.FSubSerieProfile);
        // AddDrawnObject adds the drawing and returns its number, so this must run once per row; a
        // second call would add another drawing.
        Set({{"Produs", ProdusText(FItem)},
             {"RO_Obiect", FItem.FTip},
             {"PozObiect", FItem.FPozitie},
             {"PozitieBaza", FItem.FPozitie},
             {"CodUnicOferta", FItem.ParinteComanda()->FDateOferta.CodUnicOferta},
             {"CodObiect", FItem.FCodObj},
             {"AmplasareObiect", FItem.FAmplasare},
             {"SerieProfile", series},
             {"Cantitate", FItem.FNrBucati},
             {"DenMontaj", FWords(ttMontaj, FItem.TipMontaj())},
             {"AreSusJosStDrClare", MarkOf(AreSusJosStDrClare(FItem))},
             {"DeschidereExterior", MarkOf(AreDeschidereExtInToc(FItem))},
             {"Imagine", QString::number(AddDrawnObject(FItem))}});
        // Searched by the item's own series name, since the name prepared above may be translated
        // and have the sub-series added. If no picture is found, the cell is not touched.
        TDataSet& pictures = *FCatalogue.cdsImaginiSerii;
        if (pictures.Active() && pictures.Locate("Serie", FItem.FSerieProfile))
            Set({{"ImagineSerie", pictures.FieldByName("Imagine").Value()}});
    }

    // The colour is written both as one composed text and in its parts, so a report can use
    // either.
    void WriteColours() {
        Set({{"Culoare", ColourText(FItem.FCuloare)},
             {"CuloareBaza", FWords.Colour(FItem.FCuloareBaza)},
             {"CuloareInt", FWords.Colour(FItem.FCuloareInt)},
             {"CuloareExt", FWords.Colour(FItem.FCuloareExt)},
             {"CuloarePlc", FWords(ttCuloriPlacare, FItem.FCuloarePlc)},
             {"CuloarePlcObs", FWords(ttCuloriPlacare, FItem.FCuloarePlcObs)},
             {"DenCuloare", FWords(ttDenCuloare, FItem.FDenCuloare)},
             {"DenCuloarePlc", FWords(ttDenCuloarePlc, FItem.FDenCuloarePlc)},
             {"CulBaza", FWords.Colour(FItem.FCuloare.Baza)},
             {"CulAplInt", FWords.Colour(FItem.FCuloare.AplInt)},
             {"CulAplExt", FWords.Colour(FItem.FCuloare.AplExt)},
             {"CulAplFlt", FWords.Colour(FItem.FCuloare.AplFlt)}});
    }

    void WriteFittings() {
        const auto profiles = [this](const QString& names) {
            return FWords.Lines(ttTabelProfile, names);
        };
        // Codes are written as they come, while names that may have several lines are translated
        // line by line. The colour of CuloareSpros is also split at commas, because one line of it
        // can name more than one colour.
        Set({{"ListaCodTermopanVirgula", ListaCodTermopanVirgula(FItem)},
             {"ListaDenTermopan", FWords.Lines(ttTermopan, ListaDenTermopan(FItem))},
             {"DenToc", DenumireTocCuPozitii(FItem)},
             {"DenTocSimplu", DenumireToc(FItem)},
             {"DenSpros", FWords.Lines(ttDenSprosuri, DenumireSpros(FItem))},
             {"CuloareSpros", FWords(ttCuloriSprosuri, CuloareSpros(FItem),
                                     TTextPiece::Line | TTextPiece::CommaItem)},
             {"DenLacrimar", profiles(DenumireLacrimar(FItem))},
             {"CodBaghetaDinConsum", CodBaghetaDinConsum(FItem)},
             {"DenBaghetaDinConsum", profiles(DenBaghetaDinConsum(FItem))},
             {"CodPrSupBaghetaDinConsum", CodPrSupBaghetaDinConsum(FItem)},
             {"DenPrSupBaghetaDinConsum", profiles(DenPrSupBaghetaDinConsum(FItem))},
             {"CodGarnituraGeamDinConsum", CodGarnituraGeamDinConsum(FItem)},
             {"DenManer", FWords.Lines(ttDenArtFeronerie, DenumireManer(FItem))},
             {"CoteManerDeJos", CoteManerDeJos(FItem)},
             {"ArticoleFeronerie",
              FWords.Lines(ttDenArtFeronerie, ArticoleFeronerieAfisatePeOferta(FItem))}});
    }

    /// What windows and panels answer under the same names.
    template <class TKind>
    void WriteAskedOfKind(const TKind& item) {
        // The functions called here have a version for windows and one for panels under the same
        // name. The item must arrive with its exact type, which is why this runs inside VisitItem.
        Set({{"ReportsMsg", ReportsMsgComplet(item)},
             {"MsgErr", MsgErrComplet(item)},
             {"MsgErrRezistenta", MsgErrRezistentaComplet(item)},
             {"CuloareCcvSus", ColourText(ProfilCcv(item).GetCulori())},
             {"LatimeGolTrecere", TrunchiazaPrecis(LatimeGolTrecere(item))},
             {"LatimeGolTrecereActiv", TrunchiazaPrecis(LatimeGolTrecereActiv(item))}});
    }

    // Carries the names, still untranslated, from either kind of item to WriteSealing, so the
    // columns and word lists are named in one place. Both callers fill it by position, so the
    // order of the members must not change without them.
    struct TSealing {
        QString Drainage, FrameBeads, SashBeads, Beads;
        QString Gaskets, InnerGaskets, OuterGaskets, RebateGaskets;
    };

    void WriteSealing(const TSealing& names) {
        const auto gaskets = [this](const QString& name) {
            return FWords.Lines(ttDenTipGarnituriBataie, name);
        };
        // The beads go through two word lists in turn: what the first has translated is then
        // looked up in the second.
        Set({{"TipScurgere", FWords.Lines(ttTipScurgere, names.Drainage)},
             {"TipSGToc", FWords.Lines(ttTipSipciTermopan, names.FrameBeads)},
             {"TipSGCcv", FWords.Lines(ttTipSipciTermopan, names.SashBeads)},
             {"DenTipSG", FWords.Lines(ttDenTipSG, FWords.Lines(ttTipSipciTermopan, names.Beads))},
             {"DenTipGarnituriBataie", gaskets(names.Gaskets)},
             {"DenTipGarnituriBataieInt", gaskets(names.InnerGaskets)},
             {"DenTipGarnituriBataieExt", gaskets(names.OuterGaskets)},
             {"DenTipGarnituriBataieFlt", gaskets(names.RebateGaskets)}});
    }

    // Writes what is read directly from the fields of a window. The panel's overload fills the
    // same columns, so a column added to one usually belongs in the other as well.
    void WriteOwn(TFereastraUsa& window) {
        const TOVTrsStringsV2& rs = window.FOVEng.RS();
        const bool isCoded = window.ParinteComanda()->FswSeFolosesteCodifElemente;
        // The two "Netradusa" columns keep the stored names of series and sub-series, next to the
        // translated text that WriteIdentity writes.
        Set({{"Obiect", isCoded ? window.FCodObj : rs.TraduceTipFerUsaDinRO(window.FTip)},
             {"SerieProfileNetradusa", window.FSerieProfile},
             {"SubSerieProfileNetradusa", window.FSubSerieProfile},
             {"CuloareTocSus", ColourText(window.ProfilToc().GetCulori())},
             {"CantitateFerUsi", window.FNrBucati},
             {"C_BuzaX", LaturiCuBuzaModificata(window)},
             {"TipImbColt", TipImbColtCaText(rs, TipImbColt(window))}});
        WriteSealing({window.FTipScurgere, window.FTipSGTocImplicita, window.FTipSGCcvImplicita,
                      DenTipSG(window), window.FDenTipGarnituriBataie,
                      window.FDenTipGarnituriBataieInt, window.FDenTipGarnituriBataieExt,
                      window.FDenTipGarnituriBataieFlt});
    }

    // Fills the columns of the window's overload with values gathered over the windows of the
    // panel. CantitateFerUsi thus counts windows, where a single window gives its number of
    // pieces.
    void WriteOwn(const TPanou& panel) {
        QStringList lips;
        for (const TFereastraUsa* window : panel.FerestreUsi()) {
            // Only windows with a changed lip get a line. It starts with the short code of the
            // window, because side numbers begin again at 0 in each: code "F1" would give "F1:
            // 0(25), 2(30)".
            if (const QString sides = LaturiCuBuzaModificata(*window); !sides.isEmpty())
                lips << CodificareScurtaFerUsa(*window) + ": " + sides;
        }
        Set({{"Obiect", panel.FOVEng.RS().toPanou},
             {"SerieProfileNetradusa", SerieProfileFU(panel)},
             {"SubSerieProfileNetradusa", SubSerieProfileFU(panel)},
             {"CuloareTocSus", ColourText(ProfilToc(panel).GetCulori())},
             {"CantitateFerUsi", NrTotalFerestreUsi(panel)},
             {"C_BuzaX", lips.join("\r\n")},
             {"TipImbColt", TipImbColtCaText(panel.FOVEng.RS(), TipImbColt(panel))}});
        // A panel without windows has nothing to gather these names from, so its sealing cells are
        // not written.
        if (!panel.FerestreUsi().empty())
            WriteSealing(
                {TipScurgere_FerUsi(panel), TipSGTocImplicita_FerUsi(panel),
                 TipSGCcvImplicita_FerUsi(panel), DenTipSG_FerUsi(panel),
                 DenTipGarnituriBataie_FerUsi(panel), DenTipGarnituriBataieInt_FerUsi(panel),
                 DenTipGarnituriBataieExt_FerUsi(panel), DenTipGarnituriBataieFlt_FerUsi(panel)});
    }

    /// What a panel's first window tells for all of it.
    void WriteFirstWindow() {
        // Null if the item has no windows. For an item that is itself a window, the row describes
        // that window.
        const TFereastraUsa* window = ItemAt(WindowsOfItem(FItem), 0);
        // Gives the lip of one side, or the marker if it is unchanged. ProfilGol() takes the place
        // of the bar when there is no window, so the same comparison serves both cases.
        const auto lip = [&](TPozitieProfilSDSJ side) {
            const TProfil& bar = window ? window->Toc()->Ochi()->ProfilLatura(side) : ProfilGol();
            return HasChangedLip(bar) ? bar.C_Buza : UnchangedLip;
        };
        // The four sides are written for each item, whereas the cells below need a window to read
        // from.
        Set({{"C_BuzaSt", lip(ppSt)},
             {"C_BuzaDr", lip(ppDr)},
             {"C_BuzaSus", lip(ppSus)},
             {"C_BuzaJos", lip(ppJos)}});
        if (window)
            Set({{"CuloareFixaFeronerie", PrimaCuloareFixaFeronerie(*window)},
                 {"Sertar_v2_FerUsa", window->FSertarV2FerUsa},
                 {"Carucior_v2_FerUsa", window->FCaruciorV2FerUsa}});
    }

    TDataSet& FTable;
    TObjComanda& FItem;
    TBazaDateCDS& FCatalogue;
    TCatalogueWords FWords;
};

} // namespace

// The steps before the loop prepare what its rows need, and reordering them would add rows to
// tables that are not ready. Without an order nothing is calculated and the logo is not asked for.
TListingResult TCreareTableleListare::CreazaTabelOfertare(TComandaCFU* order,
                                                          const TOfferSheetOptions& options) {
    if (!order)
        return TListingResult::Abort;
    TDateList& tables = FOVEng.DateList();
    Calculate({order});
    // A cut list is made only if loose profiles are wanted, as it serves nothing else here.
    if (options.Profiles.swProfileSuplimentare || options.Profiles.swProfileImbinare) {
        MakeCutList({order}, true);
        CreazaTabelFisaMontajImb(options.Profiles, true);
        // The pieces have been summed into their own table by now, so the cut list is no longer
        // needed.
        tables.cdsDimDebGen.EmptyDataSet();
    }

    CreeazaTabelElementeComanda(*order, tables.cdsOfertare);
    RecreazaTabelAccesoriiProdusCuVariabile({order}, tables.cdsAccesoriiProdus);
    RecreazaTabelAccesoriiProdusCuVariabile({order}, tables.cdsAccesoriiOferta);
    TElementWeights weights(*order, WeightFilter());
    // With TablouTamplarie set, the accessory rows carry no prices, in line with the price
    // variables that are skipped below.
    const TAccessoryRows accessories{.IncludesNotInOrder = options.swIncludeAccExcluseDinCom,
                                     .WithoutPrices = options.TablouTamplarie,
                                     .Weights = weights};

    const bool onlyAccessories = order->EsteInclusDoarOGrupaDeAcc() || order->AscundeFerUsi();
    for (TObjComanda* item : order->Obiecte()) {
        // If only accessories are listed, an item counts when it has accessories to list, and its
        // own exclusion is not looked at. Otherwise that exclusion alone decides.
        if (onlyAccessories ? !AreAccesoriiIncluseLaListare(*item) : item->ExclusLaListare())
            continue;
        tables.cdsOfertare.Append();
        TOfferRow row(tables.cdsOfertare, *item, *FTab);
        row.Write();
        // These variables hold prices of the item, so they are left out when windows are hidden or
        // the listing is a TablouTamplarie.
        if (!order->AscundeFerUsi() && !options.TablouTamplarie)
            row.CompleteazaVariabileAdausuri();
        // Still before Post, since the weights go into the same open row.
        weights.Write(tables.cdsOfertare, *item);
        tables.cdsOfertare.Post();
        AdaugaRanduriAccesorii(tables.cdsAccesoriiProdus, item->Accesorii(), ProdusText(*item),
                               accessories);
    }
    AdaugaRanduriAccesorii(tables.cdsAccesoriiOferta, *order->FAccesorii, FOVEng.RS().toAccesorii,
                           accessories);
    // A choice that does not end in Ok is passed on to the caller, but the rows written above stay
    // in the tables.
    return ChooseLogo();
}

// Sets Logo for the offer, with as few questions as possible. A dialog appears only if the chooser
// insists on it or if neither a name nor a stored number settles the choice.
TListingResult TCreareTableleListare::ChooseLogo() {
    TSetariOV& settings = FOVEng.SetariOV();
    // With fewer than two logos there is nothing to choose. The function that supplies the chooser
    // may be unset or may return null, and both lead to the plain case below.
    const bool areSeveral = FOVEng.StrLists().ListaLogo.Count() >= 2;
    ILogoChooser* chooser = areSeveral && GetFormSelectLogo ? GetFormSelectLogo() : nullptr;
    if (!chooser) {
        // The whole structure is replaced, so nothing of an earlier choice remains except what the
        // setting says about showing a logo.
        Logo = {.swAfiseazaSigla = settings.ListareOferta_ListeazaLogo};
        return TListingResult::Ok;
    }

    chooser->Prepare();
    TListingResult result = TListingResult::Ok;
    // The first case that applies wins: a dialog that is always shown, then a logo given by name,
    // then the number stored in the settings. A negative number means that none is stored, and
    // then the user is asked.
    if (chooser->IsAlwaysShown())
        result = chooser->ShowModal();
    else if (const QString name = chooser->LogoName(); !name.isEmpty())
        chooser->ApplyLogo(name);
    else if (settings.ListareOferta_SiglaImplicita >= 0)
        chooser->ApplyLogo(settings.ListareOferta_SiglaImplicita);
    else
        result = chooser->ShowModal();

    // Read in each case, because ApplyLogo and the dialog both leave their outcome in the chooser.
    Logo = chooser->Choice();
    if (chooser->RemembersChoice()) {
        // Saved as the default, so the next offer finds a number of 0 or more and can do without
        // the dialog, unless the chooser is set to be shown each time.
        settings.ListareOferta_SiglaImplicita = Logo.NrUnicSigla;
        settings.SalveazaSetariLocale();
    }
    return result;
}
