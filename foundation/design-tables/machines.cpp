/*
 * Defines the tables of machine settings: one wide table with a column for each setting, a copy of
 * it under another name, and a narrow table for variants. Wide rows are assembled from groups for
 * cutting, welding, machining centres, tracking export and the saw. Each group passes compact
 * lists of names to AddMachineColumns, which expands them into columns. All groups land in one
 * table, so a name may occur in only one of them.
 */
#include "foundation/design-tables/tables.h"

using namespace column;

namespace {

/// Columns of one type. A "#" in a name counts the outputs of a machine: nothing, "2", "3" ...
struct TMachineColumns {
    // Exactly one blank may separate two names, because split keeps empty parts and a second blank
    // would add a column without a name. Where a list runs over several literals, each piece but
    // the last ends in a blank, or two names would merge.
    QString Names; ///< between blanks
    TColumnType Type;
    // Above 1, every name of the group needs a "#"; otherwise the same column would be added again
    // for each output.
    int Outputs = 1;
};

// The first output has no number: "FormatCNC#" with 7 outputs gives FormatCNC, FormatCNC2 and so
// on to FormatCNC7. Outputs are the outer loop, so "A# B#" with 2 would give A, B, A2, B2. The
// name is taken by value because replace changes it in place.
void AddMachineColumns(TTableDef& table, const std::vector<TMachineColumns>& groups) {
    for (const TMachineColumns& group : groups)
        for (int output = 1; output <= group.Outputs; ++output)
            for (QString name : group.Names.split(' '))
                table.Add(
                    {{name.replace('#', output > 1 ? QString::number(output) : ""), group.Type}});
}

// Filled with the empty text, unlike the OptiPr columns of AddTrackingExport, which are filled
// with "X".
TColumnType Switch() {
    return Flag().Filled("");
}

TColumnType OutputFolder() {
    return WideMemo(4000);
}

// Format and folder of an output belong together by their number, FormatCNC3 with LocSalvareCNC3,
// so both lists need the same count of 7. The export number has no "#" and is shared by all seven.
void AddCuttingOutputs(TTableDef& table) {
    AddMachineColumns(table, {
                                 {"ExNereg Doar45Grade ExDomeniu ExInDomeniu",
                                  Switch()}, // pieces that the saw leaves out
                                 {"Domeniu1 Domeniu2", Integer()},
                                 {"FormatCNC#", WideText(100).Fixed(), 7},
                                 {"NrExportCNC", Integer()}, // the last number that a file got
                                 {"LocSalvareCNC#", OutputFolder(), 7},
                                 {"Opti_CNCDeb3_DoarExOpti", Switch()},
                             });
}

// The numbers that "#" yields here, _Sudura, _Sudura2 and _Sudura3, are the same endings that the
// loop below spells out. A further welder needs both counts raised and a new ending in the loop.
void AddWelders(TTableDef& table) {
    AddMachineColumns(table, {
                                 {"FormatCNC_Sudura#", WideText(100).Fixed(), 3},
                                 {"NrExportCNC_Sudura", Integer()},
                                 {"LocSalvareCNC_Sudura#", OutputFolder(), 3},
                                 {"SortareDupaOpti_Sudura SortareDupaBac_Sudura", Switch()},
                             });
    // Adds five columns for each welder, 15 in all, such as ExDomeniu_Sudura2 and
    // Domeniu1X_Sudura2. The loop variables are QString because two plain literals cannot be
    // joined with "+".
    for (const QString welder : {"_Sudura", "_Sudura2", "_Sudura3"}) {
        table.Add({{"ExDomeniu" + welder, Switch()}});
        for (const QString bound : {"Domeniu1X", "Domeniu2X", "Domeniu1Y", "Domeniu2Y"})
            table.Add({{bound + welder, Integer()}});
    }
    // The ending _SuduraX is written out in full and takes no part in the numbering of the three
    // welders.
    AddMachineColumns(
        table,
        {
            {"InvStDrLaTocExt", Switch()},
            // The machine that welds mullions
            {"NrCapete_SuduraX", Integer()},
            {"DoarBndV_SuduraX DoarBndCuWeld_SuduraX", Switch()},
            {"DimRamaMin_SuduraX DimRamaMax_SuduraX DimRamaMaxOriz_SuduraX "
             "DimRamaMaxLatInalt_SuduraX "
             "DimMinAxAxTocBnd_SuduraX DimMinAxAxBndBnd_SuduraX",
             Integer()},
            {"ToateBndSauNu_SuduraX ToateBndAceeasiDirSauNu_SuduraX "
             "ToateBndSudAceeasiDirSauNu_SuduraX",
             Switch()},
            {"PerechiBndToc_SuduraX", WideMemo(250)},
            {"BndSiDoarPeOParte_SuduraX NuBndDinUsa_SuduraX SertarBandouPerRama "
             "SertarStulpDupaCcvInactiva SertarPrSupSeparatDeToc SertarToc_PrimeleCeleFaraCcv "
             "Sudura_DoarCuPrindreMecanica",
             Switch()},
        });
}

// The counts differ by purpose: five formats with five folders, but only three
// CentruP_ApelDebitare columns, and a separate pair of outputs for CentruPFero. Rack columns and
// lines come three times: without an ending, with _Toc and with _Bagheta.
void AddCentresAndRacks(TTableDef& table) {
    // StocProfile and SetariBarlux are divided by number in PeriodOfTable, so the fill of 1 makes
    // a machine refer to number 1 of each.
    AddMachineColumns(table, {
                                 {"CentruP_ExNereg CentruP_ExDomeniu", Switch()},
                                 {"CentruP_Domeniu1 CentruP_Domeniu2", Integer()},
                                 {"CentruP_FormatCNC#", WideText(100), 5},
                                 {"CentruP_NrExportCNC", Integer()},
                                 {"CentruP_LocSalvareCNC#", OutputFolder(), 5},
                                 {"CentruP_ApelDebitare#", Switch(), 3},
                                 {"CentruPFero_FormatCNC#", WideText(100), 2},
                                 {"CentruPFero_LocSalvareCNC#", OutputFolder(), 2},
                                 {"ColoaneRastel LiniiRastel", Integer()},
                                 {"DubleazaColoaneSertar SertarBaghetaSeparat", Switch()},
                                 {"ColoaneRastel_Toc LiniiRastel_Toc", Integer()},
                                 {"DubleazaColoaneSertar_Toc", Switch()},
                                 {"ColoaneRastel_Bagheta LiniiRastel_Bagheta", Integer()},
                                 {"DubleazaColoaneSertar_Bagheta", Switch()},
                                 {"NrStoc NrSetariOpti",
                                  Integer().Filled(1)}, // of its StocProfile and SetariBarlux
                             });
}

// Most switches here are filled as off, but the OptiPr group is filled with "X", so that every
// kind of profile counts as optimised until someone clears it.
void AddTrackingExport(TTableDef& table) {
    AddMachineColumns(
        table,
        {
            {"OVTarkon_SW", Switch()},
            {"OVTarkon_Format", WideText(200)},
            {"OVTarkon_Documente OVTarkon_DocumenteAcc", WideMemo(4000)},
            {"OVTarkon_swCodBareSudura OVTarkon_swCodBareFer", Switch()},
            {"OVTarkon_GrupeAcc", WideMemo(1000)},
            {"OVTarkon_swToateAcc OVTarkon_swPrLeg OVTarkon_swPrAdausToc OVTarkon_swTermopan "
             "OVTarkon_swTermopanCUOA OVTarkon_swTextSiImgSup",
             Switch()},
            {"OVTarkon_Img1Pr_TipCotaManer", Integer().Filled(4)},
            {"OVTarkon_swCutieDiverse OVTarkon_swCutie2Diverse OVTarkon_swDesenFeroIntDinspreInt "
             "OVTarkon_swExportaPrToc OVTarkon_swExportaPrPrag OVTarkon_swExportaPrCcv "
             "OVTarkon_swExportaPrBandou OVTarkon_swExportaPrStulp OVTarkon_swExportaPrOtel "
             "OVTarkon_swExportaPrLacrimar OVTarkon_swExportaPrAdausTocInPrUnice "
             "OVTarkon_swExportaPrLegInPrUnice OVTarkon_swExportaImgDXFProfil",
             Switch()},
            // The kinds of profiles that are optimised
            {"OptiPrToc OptiPrPrag OptiPrCercevea OptiPrBandou OptiPrStulp OptiPrOtel "
             "OptiPrLacrimar "
             "OptiPrAdausToc OptiPrLeg OptiPrBagheta OptiPrSupBagheta OptiPrToateCelelalte",
             Flag().Filled("X")},
            {"OVTarkon_CentrCicluriProd_CampNrFisierCNC OVTarkon_CentrComenzi_CampNrFisierCNC",
             KeyText(50).Filled("")},
            {"OVTarkon_sFormatImg OVTarkon_sFormatImgAcc", KeyText(10).Filled("")},
            {"OVTarkon_sTexteSuplimentareProfil", WideMemo(5000).Filled("")},
        });
}

void AddSaw(TTableDef& table) {
    // An angle range of 0 to 180 is the widest fill. The range for the second end is filled from
    // the first end's columns, which are therefore added before it: a row with 30 and 150 gets 30
    // and 150 for both ends.
    AddMachineColumns(
        table,
        {
            {"ExcludereProfile", Integer()},
            {"Deb_GrosimeDisc", Decimal(4).Filled(3)}, // the kerf
            {"Deb_GrosimeDiscDubla", Switch()},
            {"Deb_PierdereLaInceput Deb_PierdereLaSfarsit ModExcludereDomeniu1 "
             "ModExcludereDomeniu2 "
             "Deb_LungMinIncarcare Deb_LungMaxRest Deb_LungRest2",
             Integer()},
            {"Deb_IndreaptaRest Deb_IndreaptaSiPierderea Deb_LMT2_DouaDimDeTaiereDeodata "
             "swDoarDinResturi swOSinguraLungBara ReorganizareSertar",
             Switch()},
            // What is added to a slanted end that is cut square
            {"Deb_AdausLaNereg90 Deb_AdausLaNereg90_Unghiuri Deb_AdausLaNereg90_U1",
             Integer().Filled(0)},
            {"Deb_AdausLaNereg90_U2", Integer().Filled(180)},
            // The angles that it cuts, at a piece's first and second end
            {"Deb_ExcludeDomeniuUnghi", Switch()},
            {"Deb_ExcludeDomeniuUnghi_U1", Integer().Filled(0)},
            {"Deb_ExcludeDomeniuUnghi_U2", Integer().Filled(180)},
            {"Deb_ExcludeDomeniuUnghi_U1_2", Integer().FilledFrom("Deb_ExcludeDomeniuUnghi_U1")},
            {"Deb_ExcludeDomeniuUnghi_U2_2", Integer().FilledFrom("Deb_ExcludeDomeniuUnghi_U2")},
            {"Deb_ExcludeCompletBoltele Deb_ExcludeTotulInAfaraDeBolte "
             "Deb_ExcludeCompletBagheteDinRameImpartite "
             "Deb_ExcludeCompletBagheteDinTocurileImpartite "
             "Deb_EticNuSeListeazaLaDebitare",
             Switch()},
            {"InfoEtichete_FeroCuArticol1", WideMemo(5000).Filled("")},
            {"Opti_InvPrPeBara", Switch()},
        });
}

} // namespace

// Only the name of the document and two describing columns stand here; the calls below append the
// rest, and their order is the order of the columns.
TTableDef TabelSetariMasini() {
    TTableDef table = {
        "SetariMasini",
        {
            {"DenumireDoc", WideText(70).Required().Default("")},
            {"CodSetariMasini", WideText(50)},
            {"Grupe", WideMemo(1000)},
        },
        {{"DenumireDoc", "DenumireDoc", true}},
    };
    AddCuttingOutputs(table);
    AddWelders(table);
    AddCentresAndRacks(table);
    AddTrackingExport(table);
    AddSaw(table);
    return table;
}

// Built from the finished definition, so columns and indexes agree with SetariMasini, and any
// setting added there appears here too.
TTableDef TabelSetariMasiniCuVar() {
    return TabelSetariMasini().Named("SetariMasiniCuVar");
}

// Holds one value in each row, as text whatever its type, under document, variant and field name.
// The index is called Varianta but covers all three columns, beginning with the document.
TTableDef TabelSetariMasini_Variante() {
    return {
        "SetariMasini_Variante",
        {
            {"DenumireDoc", WideText(70)},
            {"Varianta", WideText(100)},
            {"NumeCamp", WideText(100)},
            {"ValoareBaza", WideMemo(100000)}, // what the document had when it was last compared
            {"Valoare", WideMemo(100000)},
        },
        {{"Varianta", "DenumireDoc,Varianta,NumeCamp", true}},
    };
}
