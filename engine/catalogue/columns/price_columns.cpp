/*
 * Describes the tables of currencies, labour, surcharges and global values, one layout for each
 * case of the switch. Kinds of other topics get an empty set.
 */
#include "engine/catalogue/columns/column_groups.h"

TFieldDefs PriceColumns(TTabelBazaDate kind) {
    using namespace Column;
    switch (kind) {
    // Denumire is three characters wide, like Valuta in Price() and the two currency columns of
    // the labour tables; longer names would need all of them widened.
    case tabValuta:
        return Table({Text(3, "Denumire"), Real("Valoare"), Whole("Ordine")});
    case tabManopera:
    case tabManoperaMontaj:
        return Table({Text(20, "Cod_Mag"), Text(100, "Denumire"), Ascii(3, "Aplicare"),
                      Real("Minute MinuteNormare CostOraMunca CostDirect"),
                      Text(3, "ValutaOraMunca ValutaCostDirect"), Reporting()});
    case tabCatAdausuri:
        return Table({Text(30, "Cod"), Text(100, "Denumire"), Whole("Ordine")});
    case tabAdausuri:
    case tabAdausuriMontaj:
        return Table({Text(30, "DenumireSet"), Text(50, "Serie"), Text(20, "ZoneOf"),
                      AsciiLines("Adausuri")});
    case tabAdausuriAccesorii:
        return Table({Text(30, "DenumireSet Cod"), AsciiLines("AdausuriMontaj Adausuri")});
    case tabValoriGlobale:
        return Table({Text(50, "Cod"), Text(100, "Denumire"), Real("Valoare"),
                      Mark("VizibilLaOfertare"), Lines("ListaObservatii")});
    default:
        return {};
    }
}
