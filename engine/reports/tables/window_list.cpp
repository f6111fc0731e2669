/*
 * Builds the window list in the engine's shared cdsListaFerUsi. Consumption is calculated first,
 * then the table is emptied and each collected window gets one fully written and posted row. That
 * row serves as the pattern for further rows when pieces or frames are to be listed singly. Each
 * window is also entered once in the report's drawing list, and its copied rows share that index.
 * At the end the change log is merged, a filter may narrow the list to one piece, and the cursor
 * goes to the first row.
 */
#include "engine/core/engine_base.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/design/articles/item_articles.h"
#include "engine/design/names/display_names.h"
#include "engine/model/order.h"
#include "engine/reports/tables/accessory_rows.h"
#include "engine/reports/tables/item_columns.h"
#include "engine/reports/tables/rows.h"
#include "engine/reports/tables/table_builder.h"
#include "engine/vocabulary/short_names.h"
#include "foundation/translation/messages.h"

namespace {

/// "F.7" and "F7"; in a panel "F.2.3" and "P2-F3".
std::pair<QString, QString> ShortNamesOfWindow(const TFereastraUsa& window) {
    // With element codes in use, the window's own code replaces both forms, and neither kind nor
    // position is added.
    if (window.ParinteComanda()->FswSeFolosesteCodifElemente)
        return {window.FCodObj, window.FCodObj};
    const TOVTrsStringsV2& rs = window.FOVEng.RS();
    const QString kind = ROTipObjToIndiceObj(rs, window.FTip);
    const QString position = QString::number(window.PozitieBaza());
    // A larger FPozitie keeps the place within the panel in its last three digits. With kind "F",
    // FPozitie 2003 and PozitieBaza 2, the remainder is 3, which gives "F.2.3" and "P2-F3"; the 3
    // is not padded with zeros.
    if (window.FPozitie <= 999)
        return {kind + '.' + position, kind + position};
    const QString inPanel = QString::number(window.FPozitie % 1000);
    return {kind + '.' + position + '.' + inPanel, rs.rsIPPanou + position + '-' + kind + inPanel};
}

// Needs a row in edit. It also enters the window for drawing through AddDrawnObject, so a second
// call for the same window would enter it twice.
void WriteListedIdentity(TDataSet& table, TFereastraUsa& window) {
    const TComandaCFU& order = *window.ParinteComanda();
    const TDateCreare& made = window.FDateCreare;
    const auto [shortName, shortName2] = ShortNamesOfWindow(window);
    const QString kind = window.FOVEng.RS().TraduceTipFerUsaDinRO(window.FTip);
    WriteOrderColumns(table, order);
    SetCells(table, {{"FisierComanda", QString(' ' + DoarFisierComanda(order))},
                     {"DZ_Denumire", order.FDateOferta.DZ_Denumire},
                     {"DateCreare_NumeUtilizator", made.NumeUtilizator},
                     {"DateCreare_NrCheie", made.NrCheie},
                     {"DateCreare_BazaDeDate", made.BazaDeDate},
                     {"DateCreare_VersiuneOV", made.VersiuneOV},
                     {"DateCreare_ZoneOf", made.ZoneOf},
                     {"Grupare", 0},
                     {"RO_Obiect", window.FTip},
                     {"Pozitie", window.FPozitie},
                     {"PozitieBaza", window.PozitieBaza()},
                     {"CodUnicElement", window.FCodUnicElement},
                     {"ProdusPrescurtat", shortName},
                     {"ProdusPrescurtat2", shortName2},
                     {"Produs", QString(kind + ' ' + shortName2)},
                     {"ProdusBaza", ProdusBazaText(window)},
                     {"CodObiect", window.FCodObj},
                     {"Amplasare", window.FAmplasare},
                     {"NrBucati", window.NrBucatiTotal()},
                     {"Imagine", QString::number(AddDrawnObject(window))}});
}

void WriteListedMaterials(TDataSet& table, const TFereastraUsa& window) {
    const TCatalogueWords words(window.FOVEng);
    // One string may carry several names, so it is translated piece by piece, by line and by comma
    // item; words.Lines splits by line only.
    const auto each = [&](TCategorieTraducereBazaDate category, const QString& names) {
        return words(category, names, TTextPiece::Line | TTextPiece::CommaItem);
    };
    // The columns that begin with Cod are written untranslated, while the matching names beside
    // them go through the catalogue's translation.
    SetCells(table, {{"SerieProfile", window.FSerieProfile},
                     {"SubSerieProfile", window.FSubSerieProfile},
                     {"Culoare", words.Colour(window.FCuloare.Baza)},
                     {"CulAplInt", words.Colour(window.FCuloare.AplInt)},
                     {"CulAplExt", words.Colour(window.FCuloare.AplExt)},
                     {"CulAplFlt", words.Colour(window.FCuloare.AplFlt)},
                     {"DenMontaj", window.TipMontaj()},
                     {"DenToc", words.Lines(ttTabelProfile, DenumireToc(window))},
                     {"TipSGToc", words(ttTipSipciTermopan, window.FTipSGTocImplicita)},
                     {"TipSGCcv", words(ttTipSipciTermopan, window.FTipSGCcvImplicita)},
                     {"DenSpros", each(ttDenSprosuri, DenumireSpros(window))},
                     {"CuloareSpros", each(ttCuloriSprosuri, CuloareSpros(window))},
                     {"DenLacrimar", each(ttDenSprosuri, DenumireLacrimar(window))},
                     {"CodBagheta", CodBaghetaDinConsum(window)},
                     {"DenBagheta", each(ttTabelProfile, DenBaghetaDinConsum(window))},
                     {"CodPrSupBagheta", CodPrSupBaghetaDinConsum(window)},
                     {"DenPrSupBagheta", each(ttTabelProfile, DenPrSupBaghetaDinConsum(window))},
                     {"CodGarnituraGeam", CodGarnituraGeamDinConsum(window)}});
}

// All writers between Append and Post fill the same new row. After Post it stays the current row,
// which MultiplicaRandCurent relies on when it is called next.
void AddListedWindow(TDataSet& table, TFereastraUsa& window) {
    table.Append();
    WriteListedIdentity(table, window);
    WriteListedMaterials(table, window);
    WriteRemarks(table, "ObiectObs", window, true);
    WriteGlassType(table, window);
    WriteHardware(table, window);
    WriteDoorHinges(table, window);
    WriteProfileCodes(table, window);
    WritePerformance(table, window, false);
    WriteSize(table, window);
    WriteAreas(table, window, 1);
    CompleteazaColoaneGeamFaltLista(table, window);
    CompleteazaColoaneAccLista(table, window);
    table.Post();
}

/// The current row stands for the first frame of the first piece. Pieces have codes in a row.
void MultiplicaRandCurent(TDataSet& table, int pieces, int frames) {
    // The values are saved before the first Append, because that moves the table to a new row and
    // the pattern could no longer be read through its fields.
    QVariantList values;
    for (int column = 0; column < table.FieldCount(); ++column)
        values << table.Field(column).Value();
    TField& code = table.FieldByName("CodUnicElement");
    const int firstCode = code.AsInteger();

    for (int piece = 0; piece < pieces; ++piece) {
        // The existing row already is frame 0 of piece 0, so the first piece starts at frame 1.
        // With 2 pieces of 3 frames this adds 2 rows and then 3, which makes 6 in all; with 1 and
        // 1 it adds none.
        for (int frame = piece == 0 ? 1 : 0; frame < frames; ++frame) {
            table.Append();
            for (int column = 0; column < values.size(); ++column)
                table.Field(column).SetValue(values[column]);
            // Must follow the copying, which has just written the first piece's code here. From a
            // first code of 40, all frames of the second piece get 41.
            code.SetValue(firstCode + piece);
            table.Post();
        }
    }
}

} // namespace

void TCreareTableleListare::CreazaTabelListaFerUsi(const TOrders& orders,
                                                   const TWindowListOptions& options) {
    Calculate(orders);
    TZDClientDataSet& table = FOVEng.DateList().cdsListaFerUsi;
    // A filter left on by an earlier call is switched off first, so that it cannot hide rows while
    // they are being added and copied.
    table.SetFiltered(false);
    table.EmptyDataSet();
    for (TFereastraUsa* window : ColecteazaObiecteListare(orders).FerUsi) {
        AddListedWindow(table, *window);
        // An option that is off counts as 1, so with both off the window keeps its single row.
        MultiplicaRandCurent(table, options.swXNrBucati ? window->NrBucatiTotal() : 1,
                             options.swXNrCadre ? window->FramesCount() : 1);
    }
    // Takes the logged insertions into the data itself, so the finished list no longer counts as a
    // set of pending changes.
    table.MergeChangeLog();

    // Filtering by code needs a row for each piece: otherwise a window of 3 pieces from code 40
    // has only a row with 40, and 41 would find nothing. The default of -1 means no filter, and
    // with frames listed the chosen piece keeps all its frame rows.
    if (options.swXNrBucati && options.FiltruCodUnicElement > 0) {
        table.SetFilter("CodUnicElement=" + QString::number(options.FiltruCodUnicElement));
        table.SetFiltered(true);
    }
    table.First();
}
