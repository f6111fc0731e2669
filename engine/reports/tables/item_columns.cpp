/*
 * Fills groups of columns in one row of a listing table with what is known of an order, or of a
 * window or panel in it. The caller opens the row before and posts it after, so nothing here
 * appends or posts. What depends on the kind of item goes through VisitItem or AsPanel, and names
 * from the catalogue are translated before they are written while codes stay as they are. Panes
 * and rebates are gathered line by line over the windows of the item and written once at the end.
 * Hardware and glass look things up in the shared catalogue and move its cursor or its current
 * series.
 */
#include "engine/reports/tables/item_columns.h"

#include "engine/calc/checks/transmittance.h"
#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/articles/panel_articles.h"
#include "engine/design/articles/window_articles.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/names/display_names.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/totals/item_areas.h"
#include "engine/model/order.h"
#include "engine/reports/tables/rows.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"

namespace {

// Writes three groups of cells, each under its own condition. A group whose condition fails is
// left out altogether instead of being filled with zeros, so its cells keep what the new row gave
// them.
void WriteHeatAndSun(TDataSet& table, const TPerformanta& performance, bool detailsWithoutUw) {
    const TDetaliiUwSw& d = performance.DetaliiUwSw;
    SetCells(table, {{"Transmitanta", performance.Uw},
                     {"TransLuminoasa", performance.DetaliiPropRad.TransLuminoasa},
                     {"PermLaEnergTotala", performance.DetaliiPropRad.PermLaEnergTotala}});
    // Without a Uw above 0 the partial values are left out, unless the caller wants them all the
    // same, as the offer does by passing true.
    if (detailsWithoutUw || performance.Uw > 0)
        SetCells(table, {{"Transmitanta_Uf", d.Uf_mediu},
                         {"Transmitanta_Af", d.Af},
                         {"Transmitanta_Ug", d.Ug_mediu},
                         {"Transmitanta_Ag", d.Ag},
                         {"Transmitanta_PSIg", d.PSIg_mediu},
                         {"Transmitanta_lg", d.Lg},
                         {"Transmitanta_Aw", d.Aw_total}});
    // The total decides for the whole group: the parts of the solar factor are written only if Sw
    // itself came out above 0.
    if (d.Sw_FactorSolar > 0)
        SetCells(table, {{"FactorSolar_Sf", d.Sf_mediu},
                         {"FactorSolar_Sg", d.Sg_mediu},
                         {"FactorSolar_Sw", d.Sw_FactorSolar},
                         {"FactorSolar_alfa", d.alfa_FactorAbsorbtieExt}});
    if (d.g_FactorSolarTotal > 0)
        SetCells(table, {{"g_FactorSolarTotal", d.g_FactorSolarTotal},
                         {"Acc_alfa_FactorAbsorbtieExt", d.Acc_alfa_FactorAbsorbtieExt},
                         {"Acc_rho_FactorReflexieExt", d.Acc_rho_FactorReflexieExt},
                         {"Acc_tau_FactorTransmisieExt", d.Acc_tau_FactorTransmisieExt}});
}

// Joins the three numbers into one text: Rw 35, C -2 and Ctr -5 give "35(-2;-5)". An Rw below 1
// gives an empty text, so that no "0(0;0)" is printed.
void WriteSound(TDataSet& table, const TDetaliiFonic& sound) {
    const QString rating = QString("%1(%2;%3)").arg(sound.Rw).arg(sound.C).arg(sound.Ctr);
    SetCells(table, {{"IzolareFonica", sound.Rw >= 1 ? rating : QString()}});
    // The separate numbers depend on Term_Rw and not on Rw, so they can be there while the joined
    // text is empty, and the other way round.
    if (sound.Term_Rw >= 1)
        SetCells(table, {{"IzolareFonicaTerm_Rw", sound.Term_Rw},
                         {"IzolareFonicaTerm_C", sound.Term_C},
                         {"IzolareFonicaTerm_Ctr", sound.Term_Ctr}});
}

/// Those for production count within the window, keep the catalogue's names and tell no quantity.
void WritePanes(TDataSet& table, TObjComanda& item, bool forProduction) {
    const TCatalogueWords words(item.FOVEng);
    // AddLine below gives its values in the order of these names, so a column added or moved here
    // needs the same change there.
    TListCells cells("Geam_NrOchi Geam_Latime Geam_Inaltime Geam_x Geam_Denumire Geam_Cantitate "
                     "Geam_CodBagheta Geam_CodGarnituraGeam");
    for (const TFereastraUsa* window : WindowsOfItem(item)) {
        for (const TOchi* opening : OchiuriCuGeamSort(*window)) {
            const TPointD size = DeterminaDimensiuniCotaGeam(*opening);
            // A pane that is not a rectangle gets "* " before its number, since the two sizes
            // alone do not describe it. The sizes are rounded to whole numbers for the text only;
            // the opening is not changed.
            cells.AddLine(
                {(FormaGeamEsteDreptunghi(*opening) ? "" : "* ") +
                     NrUmpluturaStr(*window, *opening, !forProduction),
                 QString::number(RotunjesteLaIntreg(size.X)),
                 QString::number(RotunjesteLaIntreg(size.Y)), "x",
                 forProduction ? opening->DenTermopan() : words(ttTermopan, opening->DenTermopan()),
                 forProduction ? QString() : QString::number(window->NrBucatiTotal()),
                 opening->FCodBaghetaDinConsum, opening->FCodGarnituraGeamDinConsum});
        }
    }
    cells.WriteTo(table);
}

// Lists the rebates as WritePanes lists the panes, but goes through the sashes of each window
// instead of its glazed openings.
void WriteRebates(TDataSet& table, TObjComanda& item, bool forProduction) {
    const TOVTrsStringsV2& rs = item.FOVEng.RS();
    TListCells cells("Falt_NrOchi Falt_Latime Falt_Inaltime Falt_x Falt_Denumire Falt_Cantitate");
    for (const TFereastraUsa* window : WindowsOfItem(item)) {
        for (const TRama* sash : CcvSort(*window)) {
            // The rebate is measured on the opening that holds the sash, so a sash without one has
            // nothing to measure and gets no line.
            if (!sash->FParinteOchi)
                continue;
            const TDimFalt rebate = CalculeazaDimFalt(*sash->FParinteOchi).Propriu;
            // The top side gives the width and the left side the height. The sash is named by the
            // number of its first filling and by the code of its top profile.
            cells.AddLine(
                {NrPrimeiUmpluturiStr(*window, sash->Ochi(), !forProduction, ppSus),
                 QString::number(rebate.Sus), QString::number(rebate.St), "x",
                 rs.vtpFeronerie_DimDebGen + '-' + rs.vtpCercevea + ' ' + sash->ProfilSus().Cod});
        }
    }
    cells.WriteTo(table);
}

} // namespace

QString ProdusBazaText(const TFereastraUsa& window) {
    return window.FParintePanou ? ProdusText(*window.FParintePanou) : ProdusText(window);
}

void WriteOrderColumns(TDataSet& table, const TComandaCFU& order) {
    const TDateOferta& offer = order.FDateOferta;
    // The setting holds the name of a field of the offer. Its value is copied to OrdineCampSup, so
    // rows can be sorted by a field chosen in the settings while the table needs only one fixed
    // column for it.
    const QString& sortField = order.FOVEng.SetariOV().Rapoarte_cbxCampSupPentruSortare;
    SetCells(table, {{"OrdineVizualizareCom", order.FOrdineVizualizareCom},
                     {"OrdineCampSup", offer.ValoareCampSup(sortField)},
                     {"FisierComanda", DoarFisierComanda(order)},
                     {"CodDocument", order.FIDUnicOferta},
                     {"IDUnicOferta", order.FIDUnicOferta},
                     {"IDUnicClient", order.FIDUnicClient},
                     {"NrOferta", offer.NrOfertaClient},
                     {"DataLivrare", DateCell(offer.DataLivrare)},
                     {"DataMontaj", DateCell(offer.DataMontaj)},
                     {"DataComandaFerma", DateCell(offer.DataComandaFerma)},
                     {"CodUnicOferta", offer.CodUnicOferta},
                     {"CodUnicComanda", order.FCodUnic},
                     {"CodCicluProd", order.FCodCicluProd},
                     {"CodInternComanda", order.FCodInternComanda}});
}

// The first remark goes into the column without a number: "Obs" fills Obs, Obs2, Obs3, Obs4 and
// Obs5. These columns are looked up without a check, unlike the optional ones elsewhere, so the
// table is expected to have them.
void WriteRemarks(TDataSet& table, const QString& column, TObjComanda& item, bool trimmed) {
    const auto* panel = AsPanel(item);
    // Applies to windows only for the options and to the item's own remarks; the texts gathered
    // for a panel are written as they come, whatever `trimmed` says.
    const auto tidy = [&](const QString& text) { return trimmed ? text.trimmed() : text; };
    for (int nr = 1; nr <= 5; ++nr)
        table.FieldByName(nr == 1 ? column : column + QString::number(nr))
            .SetValue(panel ? ObservatiiInclusivFer(*panel, nr) : tidy(item.ObservatiiNr(nr)));
    SetCells(table, {{"OptiuniSelFerUsa",
                      panel ? OptiuniSel(*panel) : tidy(AsWindow(item).FOptiuniSel.Text())}});
}

// The name is kept untranslated for the search in the catalogue, and only the cell gets the
// translation. Searching with the translated text would miss the row in another language.
void WriteGlassType(TDataSet& table, TObjComanda& item) {
    const QString name = VisitItem(item, [](auto& kind) { return DenTermopan(kind); });
    SetCells(table, {{"DenTermopan", TCatalogueWords(item.FOVEng)(ttTermopan, name)}});
    TDataSet& types = *item.FOVEng.TabConsDeb().cdsTipuriUmplutura;
    // The order of the tests matters: Locate runs only if the table has the column and the
    // catalogue table is open, and it leaves the cursor on the row from which the supplier is then
    // read.
    if (table.FindField("FurnizorTermopan") && types.Active() && types.Locate("Denumire", name))
        SetCells(table, {{"FurnizorTermopan", types.FieldByName("Furnizor").AsString()}});
}

void WriteHardware(TDataSet& table, TObjComanda& item) {
    TBazaDateCDS& catalogue = item.FOVEng.TabConsDeb();
    // Set before the list of sets is handed to the functions below. It is not set back afterwards,
    // so code that needs another series has to set it again.
    catalogue.SeteazaSerie(item.FSerieProfile);
    TDataSet& sets = *catalogue.cdsListaSeturi;
    if (const TPanou* panel = AsPanel(item)) {
        SetCells(table, {{"SetFeronerie", MarcaPlusCuloareFeroneriePanou(*panel)},
                         {"DenSetFeronerie", DenFeroneriePanou(*panel)},
                         {"DescriereSetFeronerie", DescriereFeroneriePanou(*panel, sets)}});
    } else {
        const TFereastraUsa& window = AsWindow(item);
        SetCells(table, {{"SetFeronerie", MarcaPlusCuloareFeronerieFereastra(window)},
                         {"DenSetFeronerie", DenFeronerieFereastra(window)},
                         {"DescriereSetFeronerie", DescriereFeronerieFereastra(window, sets)}});
    }
}

// Codes, names and quantities come as three lists and each is joined with ", ". Two hinges may
// give "A, B" beside "2, 3", so entries at the same place belong together.
void WriteDoorHinges(TDataSet& table, TObjComanda& item) {
    const TCatalogueWords words(item.FOVEng);
    const TListeBalamale hinges =
        VisitItem(item, [](auto& kind) { return CreazaLista_CodDenCant_BalamaleUsa(kind); });
    QStringList names;
    // Names are translated one at a time, before they are joined, because the word list is asked
    // for single names and not for the joined text.
    for (const QString& name : hinges.Den)
        names << words(ttDenArtFeronerie, name);
    SetCells(table,
             {{"CodBalamaUsa", hinges.Cod.Lines().join(", ")},
              {"DenBalamaUsa", names.join(", ")},
              {"CantitateBalamaUsa", hinges.Cant.Lines().join(", ")},
              {"Fero_Desc", VisitItem(item, [](auto& kind) { return Fero_Desc(kind, true); })}});
}

void WriteProfileCodes(TDataSet& table, const TObjComanda& item) {
    const TCatalogueWords words(item.FOVEng);
    // Steel comes as a code and a name together. The code is written untouched, and the name,
    // which may have several lines, is translated line by line.
    const auto writeSteel = [&](const char* code, const char* name, const TCodDenOtel& steel) {
        SetCells(table, {{code, steel.Cod}, {name, words.Lines(ttTabelProfile, steel.Den)}});
    };
    writeSteel("CodOtelToc", "DenOtelToc", CodDenOtelToc(item));
    writeSteel("CodOtelCcv", "DenOtelCcv", CodDenOtelCercevea(item));
    writeSteel("CodOtelBnd", "DenOtelBnd", CodDenOtelBandou(item));
    SetCells(table, {{"CodToc", CodToc(item)},
                     {"CodCulAplIntToc", CodCulAplIntToc(item)},
                     {"CodCulAplExtToc", CodCulAplExtToc(item)},
                     {"CodCcv", CodCercevea(item)},
                     {"DenCcv", words.Lines(ttTabelProfile, DenumireCercevea(item))},
                     {"CodBandou", CodBandou(item)},
                     {"DenBandou", words.Lines(ttTabelProfile, DenumireBandou(item))},
                     {"CodPrag", CodPrag(item)},
                     {"DenPrag", words.Lines(ttTabelProfile, DenumirePrag(item))},
                     {"CodStulp", CodStulp(item)},
                     {"DenStulp", words.Lines(ttTabelProfile, DenumireStulp(item))},
                     {"CodSpros", CodSpros(item)},
                     {"CodLacrimar", CodLacrimar(item)}});
}

void WriteSize(TDataSet& table, const TObjComanda& item) {
    SetCells(table, {{"Latime", TrunchiazaPrecis(item.TotalWidth())},
                     {"Inaltime", TrunchiazaPrecis(item.TotalHeight())}});
}

// Both areas are for one piece until multiplied: 1.5 with 3 pieces gives 4.5. The caller decides
// the number, so passing 1 would list a single piece.
void WriteAreas(TDataSet& table, const TObjComanda& item, int pieces) {
    SetCells(table, {{"Suprafata", SuprafataTamplarieMPTotal(item) * pieces},
                     {"SuprafataBruta", SuprafataTamplarieMPBrutTotal(item) * pieces}});
}

void WritePerformance(TDataSet& table, TObjComanda& item, bool detailsWithoutUw) {
    // Calculated once and handed on, so the heat, sound and class cells of a row all come from the
    // same result.
    const TPerformanta performance = Transmitanta(item);
    WriteHeatAndSun(table, performance, detailsWithoutUw);
    WriteSound(table, performance.DetaliiFonic);

    const TCatalogueWords words(item.FOVEng);
    const TParamPerformanta& classes = performance.ParamPerformanta;
    // A panel's text can hold the classes of several windows, so it is split at lines and commas
    // and translated piece by piece. A window's text is looked up whole.
    const TTextPieces pieces =
        AsPanel(item) ? TTextPiece::Line | TTextPiece::CommaItem : TTextPieces();
    // The columns are numbered from 0, so three classes fill ParamPerformanta0 to
    // ParamPerformanta2. The table must have a column for each entry of P.
    for (int nr = 0; nr < std::ssize(classes.P); ++nr)
        table.FieldByName("ParamPerformanta" + QString::number(nr))
            .SetValue(words(ttParamPerformanta, classes.P_AsString(nr), pieces));
    SetCells(table,
             {{"Tipologie", words(ttParamPerformanta, classes.Tipologie_AsString(), pieces)}});
}

void CompleteazaColoaneGeamFalt(TDataSet& table, TObjComanda& item) {
    WritePanes(table, item, false);
    // One column stands for the group: a table that has Falt_NrOchi is expected to have the other
    // Falt columns too.
    if (table.FindField("Falt_NrOchi"))
        WriteRebates(table, item, false);
}

void CompleteazaColoaneGeamFaltLista(TDataSet& table, TFereastraUsa& window) {
    WritePanes(table, window, true);
    // No test for the columns here, so a table used for production must have them.
    WriteRebates(table, window, true);
}
