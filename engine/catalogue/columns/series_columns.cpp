/*
 * Describes the columns of the tables that belong to profile series: the series and their
 * settings, optimisation, pictures, installation, drainage, options, performance, sound insulation
 * and the change to another series. One switch on the table kind picks a layout and builds it anew
 * on each call. A kind that has no case here gets an empty list, so a new table needs its own case
 * before it has columns.
 */
#include "engine/catalogue/columns/column_groups.h"

TFieldDefs SeriesColumns(TTabelBazaDate kind) {
    using namespace Column;
    switch (kind) {
    case tabSeriiProfile:
        // The blank after the first DenumireVeche keeps it apart from the numbered names that are
        // appended to it; without it the plain column would be lost in the first of them.
        return Table({Text(30, "Denumire"), Text(10, "Cod"), Text(30, "Marca"), Whole("Ordine"),
                      Text(30, "DenumireVeche " + Numbered("DenumireVeche%1", 2, 5)),
                      Text(100, "DenumireOfertare"), Text(5, "SeparCodCuloare"),
                      Mark("Ascuns AscunsLaTEST Report_TextFaraArmatura")});
    case tabSetariSeriiProfile:
        // The profile codes come twice, plain and with _Otel, and the two lists must be kept in
        // step. CodImbinare is the exception and has only the plain form. The defaults are short
        // texts that hold one choice each, while the lists of what is accepted use Lines, as they
        // can hold many items.
        return Table({
            Text(30, "SerieProfile SubSerie"),
            Text(20, "ZoneOf"),
            Text(50, Numbered("Filtru%1", 1, 5)),
            Mark("ExVizualizare GalerixLite PermiteImbTehnoHFL ExcludePlacarea DeschidereExterior"),
            Whole("TipInversareTocIntExt"),
            Real("LuftAuto_LuftFixSuplimentar LuftAuto_AdancimeProfil LuftAuto_CotaLuftMin"),
            // What a new window starts with
            Text(60, "CodTocFer CodTocUsa CodTocUsaBalcon CodPragUsa CodPragUsaBalcon "
                     "CodCerceveaFer CodCerceveaUsa CodCerceveaUsaBalcon CodBandou CodBandouCcv "
                     "CodStulp CodImbinare"),
            Text(60, "CodTocFer_Otel CodTocUsa_Otel CodTocUsaBalcon_Otel CodPragUsa_Otel "
                     "CodPragUsaBalcon_Otel CodCerceveaFer_Otel CodCerceveaUsa_Otel "
                     "CodCerceveaUsaBalcon_Otel CodBandou_Otel CodBandouCcv_Otel CodStulp_Otel"),
            Text(50, "Culoare CuloareAplInt CuloareAplExt CuloareAplFlt"),
            Text(150, "DenumireTermopan"),
            Text(50, "GrupaFeronerie TipMontaj TipScurgere TipSGToc TipSGCcv TipGarnituriFereastra "
                     "TipGarnituriUsa"),
            // What may be chosen; an empty list allows all
            Lines("CoduriProfileAcceptate CuloriAcceptate CuloriAplIntAcceptate "
                  "CuloriAplExtAcceptate CuloriAplFltAcceptate GrupeFeroAcceptate "
                  "MarciFeroAcceptate FormePredefAcceptate TermopaneAcceptate"),
            Lines("TermopaneNeacceptate FiltruTermopane DecalajeGeamToc"),
        });
    case tabSetariOptiPtConsum:
        // The prefix Deb_ or Sertar, or the suffix _SuduraX, tells which machine or step a column
        // belongs to. The disc thickness may have a fraction; the losses at both ends of a bar are
        // whole numbers.
        return Table({Text(30, "Serie"),
                      // The saw
                      Real("Deb_GrosimeDisc"), Mark("Deb_GrosimeDiscDubla"),
                      Whole("Deb_PierdereLaInceput Deb_PierdereLaSfarsit"),
                      Mark("Deb_OptimizareDubla Deb_OptimizareDublaDoarBagheta"),
                      // The welder that welds mullions in
                      Whole("NrCapete_SuduraX"), Mark("DoarBndV_SuduraX DoarBndCuWeld_SuduraX"),
                      Whole("DimRamaMin_SuduraX DimRamaMax_SuduraX DimRamaMaxOriz_SuduraX "
                            "DimRamaMaxLatInalt_SuduraX DimMinAxAxTocBnd_SuduraX "
                            "DimMinAxAxBndBnd_SuduraX"),
                      Mark("ToateBndSauNu_SuduraX ToateBndAceeasiDirSauNu_SuduraX "
                           "ToateBndSudAceeasiDirSauNu_SuduraX"),
                      Lines("PerechiBndToc_SuduraX"),
                      Mark("BndSiDoarPeOParte_SuduraX NuBndDinUsa_SuduraX"),
                      // The drawers that cut pieces are sorted into
                      Mark("SertarBandouPerRama SertarStulpDupaCcvInactiva "
                           "SertarPrSupSeparatDeToc SertarToc_PrimeleCeleFaraCcv")});
    case tabImaginiSerii:
        return Table({Text(30, "Serie"), Of(TFieldKind::Graphic, "Imagine")});
    case tabMontaj:
        return Table({Text(50, "TipMontaj"), Text(20, "ZoneOf ImplicitPtZoneOf"),
                      Mark("FaraMontaj"), Lines("FunctiiFereastra FunctiiPanou")});
    case tabScurgere:
        return Table({Text(50, "TipScurgere"), Text(20, "Cod ZoneOf"), Lines("Functii")});
    case tabOptiuniSel:
        return Table({Text(30, "Cod"), Text(100, "Denumire"), Text(20, "ZoneOf"),
                      Mark("Obligatoriu ImplicitBifat FerestreUsi"),
                      Lines("Functii FunctiiFinal")});
    case tabParamPerformanta:
        // The P columns are text, so a declared value need not be a number.
        return Table({Whole("CodTipologie"), Text(60, "Tipologie"), Text(30, "SubSerie"),
                      Text(100, Numbered("P%1", 0, 20))});
    case tabFonicSimplaRw:
    case tabFonicCulisantaRw:
        // Each row pairs a figure of the glass with one of the window. The Ctr kinds below have
        // the same shape but other column names, so they can't share this case.
        return Table({Whole("RwTermopan RwFereastra")});
    case tabFonicSimplaRwCtr:
    case tabFonicCulisantaRwCtr:
        return Table({Whole("RwPlusCtrTermopan RwPlusCtrFereastra")});
    // What each thing becomes in another series stands in the columns that begin with N.
    case tabSchimbareProfile:
        // The first three columns say what is replaced and the N columns what replaces it. Each
        // pair has the same width, so any value that fits the old column fits the new one.
        return Table({Text(30, "Cod_Mag CategorieCuloare Varianta"),
                      Text(30, "NCod_Mag NCategorieCuloare NVarianta")});
    case tabSchimbareTermopan:
        // The width equals that of DenumireTermopan in the series settings, so a name that fits
        // there fits here too.
        return Table({Text(150, "Denumire NDenumire")});
    case tabSchimbareFeronerie:
        // HardwareSetKey supplies the columns for the old set; only the replacing values are
        // spelled out here.
        return Table({HardwareSetKey(), Ascii(10, "NDeschidere NFU"), Text(30, "NMarca"),
                      Text(50, "NSetF")});
    default:
        return {};
    }
}
