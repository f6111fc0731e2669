/*
 * Builds the column definitions of the optimiser's tables: planned bars, their totals, pieces left
 * out, and the labels for both. Each function hands ColumnsFrom a list of text pieces, made of
 * shared fragments and the table's own columns, and returns the result without keeping state.
 * Fragments hold what several tables have with the same type. A column whose type code differs
 * between tables, such as EsteOtel, is spelled out in each function instead. Report templates find
 * columns by these names, so renaming one here breaks the templates that use it.
 */
#include "engine/core/tables/columns.h"

// Optimised bars and their labels, as report templates know them.

namespace {

// The compiler joins these literals into one text, so every line but the last must end in a comma
// and a space. The last has none, because ColumnsFrom gets the fragment as an item of its own.
constexpr char BarProfile[] =
    "SerieProfile W60, Cod W30, SufixCod W10, CodMasina W10, Culoare W200, CulBaza W50, "
    "CulAplInt W50, CulAplExt W50, CulAplFlt W50, CuloareAfisata W50, CodCuloare W20, "
    "DenCuloare W60, CodCuloareAfisata W20, Denumire W100, C_Total F";

// LabelEnds opens with these same six columns, so a table takes one fragment or the other; both
// together would define each angle twice.
constexpr char CutAngles[] =
    "Unghi1 F, Unghi2 F, Unghi1Afisat F, Unghi2Afisat F, Unghi1Bold W1, Unghi2Bold W1";

// The DetO_ prefix keeps these totals apart from the piece columns of BarluxColumns, which has
// both in one row.
constexpr char BarStatistics[] =
    "DetO_vLungUtil F, DetO_vLungCapeti F, DetO_vLungTotal F, DetO_vNrCapetiIn I, "
    "DetO_vNrCapetiOut I, DetO_vNrBare I, DetO_vProcentPierdere F, DetO_vProcentCapeti F, "
    "DetO_NrExOpti I";

// LungRest2 is not here because EticExOptiColumns takes this fragment without it; the two tables
// of planned bars add it themselves.
constexpr char BarAndOffcut[] =
    "NrOpti I, Dublu W1, LungProfil F, LungRest I, TextRest W20, TextCompletRest W30";

// Four of these have a counterpart ending in Rezultat, which BarluxColumns and EticBarluxColumns
// list themselves. DetaliiOptiColumns takes only this half.
constexpr char OffcutTaken[] =
    "GrupaSertarRest W10, SertarRestIntrat I, IDRestIntrat I, CodCicluProdRestIntrat I, "
    "NrFisierCNCRestIntrat I";

constexpr char ThresholdAndAccessory[] =
    "CodPrag W30, DenPrag W50, DenPragScurta W25, DenAccesoriu W100, GrupaAcc W50, "
    "ObsAccesoriu WM, NrOchi W20";

// LabelOrder contains all eight of these with the same types, so a table must not take both.
// Change a width here and there together.
constexpr char OrderOfPiece[] =
    "IDUnicClient W20, IDUnicOferta W20, NrOferta I, DataLivrare DT, DataMontaj DT, "
    "CodUnicComanda I, CodCicluProd I, CodInternComanda W70";

// Carries LungAlaturi, CodOtel and DenOtel, which BarluxColumns lacks. EsteOtel stays outside
// because one label table has it as S1 and the other as W1.
constexpr char LabelPiece[] =
    "NrUnicProfil I, CodUnicElement I, ScurtareProfilStart S1, Lung F, LungTotal F, "
    "LungInterior F, LungInitial F, LungAlaturi F, LungAfisata F, LungTotalAfisata F, "
    "LungInteriorAfisata F, LungBandouFrezat F, GrosT F, CodOtel W30, DenOtel W60, LungO F, "
    "TipProfil W20, TipProfilPVC W20";

constexpr char LabelOrder[] =
    "FisierComanda W100, NumeClient W50, Vanzator W20, CodClient W20, CodUnicOferta I, "
    "CodPunctOfertare W20, DZ_Denumire W50, Label_Cod W20, IDUnicClient W20, IDUnicOferta W20, "
    "NrOferta I, DataLivrare DT, DataMontaj DT, CodUnicComanda I, CodCicluProd I, "
    "CodInternComanda W70, CodIntern2Comanda W70, CodIntern3Comanda W70, OrasLivrare W40, "
    "JudetLivrare W20, TaraLivrare W20, Dealer W20, PozObiect I, Obiect W30";

// Includes ImagineProfil, LivrarePeFer and the FeroCu columns as well as the angles, so the label
// tables must not name those again.
constexpr char LabelEnds[] =
    "Unghi1 F, Unghi2 F, Unghi1Afisat F, Unghi2Afisat F, Unghi1Bold W1, Unghi2Bold W1, "
    "CodPrindereA W20, CodPrindereB W20, DenImbinareA W50, DenImbinareB W50, ImagineProfil I, "
    "ImagineImpartire I, SeIncarca W1, EsteRest W1, EmptyLabel W1, ID_Rama I, ID_RamaDeLaToc I, "
    "GrosimeTermopanDinConsum I, CodBaghetaDinConsum S30, CodGarnituraGeamDinConsum S30, "
    "DimBaghete S30, EsteDreptunghi B, EsteInCCV B, FeroCuBroasca B, FeroCuArticol1 B, "
    "DornmassBroasca F, ObsOchiuri W50, LivrarePeFer S1, DeschidereExt S1";

constexpr char LabelHardware[] =
    "AreManer W1, CotaManer F, DenManer W50, Fero_Set W50, Fero_Marca W50, Fero_Desc W20, "
    "ImagineObj W20";

// WM here, whereas ListareDimDebGenColumns gives the same four names W200.
constexpr char LabelDrawers[] =
    "SertareCercevele WM, SertareV2Cercevele WM, SertareBaghetaCuOchi WM, "
    "SertareV2BaghetaCuOchi WM";

} // namespace

// One row can describe two pieces side by side: each Dbl_ column repeats the name of a plain one,
// as Dbl_PozProfil does PozProfil. Of the lengths only LungO has such a twin, and the cut angles
// have none. A piece column that must differ between the two needs a Dbl_ partner added as well.
TFieldDefs BarluxColumns() {
    return ColumnsFrom({
        "Grupare W20, Ordine I",
        BarAndOffcut,
        OffcutTaken,
        "SertarRestRezultat I, SertarRest2Rezultat I, IDRestRezultat I, IDRest2Rezultat I, "
        "CodCicluProdRestRezultat I, NrFisierCNCRestRezultat I, swRestulSeTaieInDoua S1, "
        "LungRest2 I, SW I, EsteBara S1",
        BarProfile,
        "EsteOtel S1, NrUnicProfil I, CodUnicElement I, ScurtareProfilStart S1, Lung F, "
        "LungTotal F, LungInterior F, LungAfisata F, LungTotalAfisata F, LungInteriorAfisata F, "
        "LungInitial F, LungBandouFrezat F, GrosT F, LungO F, TipProfil W20, TipProfilPVC W20",
        ThresholdAndAccessory,
        "FisierComanda W100, NumeClient W50, Vanzator W20, CodClient W20, CodUnicOferta I, "
        "CodPunctOfertare W20, DZ_Denumire W50",
        OrderOfPiece,
        "PozObiect I, Obiect W30, CodObiect W50, Amplasare W50, ObiectObs WM, PozProfil W10, "
        "PozProfilSimplu W10, PozProfilSimpluRO W10, AreManer W1, CotaManer F, Fero_Set W50, "
        "Fero_Marca W50, Fero_Desc W20, ImagineObj W20, FeroCuBroasca B, FeroCuArticol1 B, "
        "DornmassBroasca F, LivrarePeFer W1, Dbl_FisierComanda W50, Dbl_NumeClient W50, "
        "Dbl_Vanzator W20, Dbl_IDUnicClient W20, Dbl_IDUnicOferta W20, Dbl_NrOferta I, "
        "Dbl_DataLivrare DT, Dbl_DataMontaj DT, Dbl_CodUnicComanda I, Dbl_CodCicluProd I, "
        "Dbl_CodInternComanda W70, Dbl_PozObiect I, Dbl_Obiect W30, Dbl_CodObiect W10, "
        "Dbl_Amplasare W50, Dbl_ObiectObs WM, Dbl_PozProfil W10, Dbl_PozProfilSimplu W10, "
        "Dbl_PozProfilSimpluRO W10, Dbl_AreManer W1, Dbl_CotaManer F, Dbl_Fero_Set W50, "
        "Dbl_Fero_Marca W50, Dbl_Fero_Desc W20, Dbl_ImagineObj W20, Dbl_FeroCuBroasca B, "
        "Dbl_FeroCuArticol1 B, Dbl_DornmassBroasca F, Dbl_LivrarePeFer W1, Dbl_LungO F, "
        "Dbl_TipProfil W20, Dbl_TipProfilPVC W20, Dbl_NrUnicProfil I, Dbl_CodUnicElement I, "
        "Dbl_Sertar I, Dbl_Sertar_v2 W20, Dbl_Carucior_v2 I, Sertar I, SertarMax I, "
        "Sertar_v2 W20, Carucior_v2 I, Sertar_String W20, Sertar_v2_String W20, ID_FerUsa I, "
        "SertarBnd I",
        CutAngles,
        "ImagineProfil I, ImagineImpartire I, Limitator2 W1",
        BarStatistics,
        "ExDebInOpti S1",
    });
}

TFieldDefs DetaliiOptiColumns() {
    return ColumnsFrom({
        "Grupare W20, Ordine I, SerieProfile W60, Cod W30, SufixCod W10, Culoare W200, "
        "CulBaza W50, CulAplInt W50, CulAplExt W50, CulAplFlt W50, CuloareAfisata W50, "
        "CodCuloare W20, DenCuloare W60, CodCuloareAfisata W20, Denumire W100, Lung I, "
        "Cantitate I",
        OffcutTaken,
        BarStatistics,
    });
}

// Has Cantitate, which BarluxColumns lacks, and leaves out BarAndOffcut and OffcutTaken, so
// templates can't expect NrOpti or LungRest here. AreManer is S1 here and W1 in the other piece
// tables.
TFieldDefs ProfileExOptiColumns() {
    return ColumnsFrom({
        "Grupare W20, Ordine I",
        BarProfile,
        "EsteOtel W1, ScurtareProfilStart S1, Lung F, LungInterior F, LungAfisata F, "
        "LungInteriorAfisata F, LungBandouFrezat F, Cantitate I, TipProfil W20, "
        "TipProfilPVC W20, LungO F",
        ThresholdAndAccessory,
        "FisierComanda W100, NumeClient W50, Vanzator W20, CodClient W20, CodUnicOferta I, "
        "CodUnicElement I, CodPunctOfertare W20, DZ_Denumire W50",
        OrderOfPiece,
        "PozObiect I, Obiect W30, CodObiect W50, Amplasare W50, ObiectObs WM, PozProfil W10, "
        "PozProfilSimplu W10, PozProfilSimpluRO W10, AreManer S1, CotaManer F, Fero_Set W50, "
        "Fero_Marca W50, Fero_Desc W20, FeroCuBroasca B, FeroCuArticol1 B, DornmassBroasca F, "
        "LivrarePeFer S1, DeschidereExt B",
        CutAngles,
        "Sertar I, Sertar_v2 W20, Carucior_v2 I, ID_FerUsa I, Sertar_v2_FerUsa W20, "
        "Carucior_v2_FerUsa I, SertarBnd I, Sertar_v2_Bnd W20, Carucior_v2_Bnd I, SertarPrSup I, "
        "Sertar_v2_PrSup W20, Carucior_v2_PrSup I, CodOtel W30, DenOtel W60, ID_Rama I, "
        "ID_RamaDeLaToc I, NrUnicProfil I",
    });
}

TFieldDefs EticBarluxColumns() {
    return ColumnsFrom({
        "Ordine F",
        BarAndOffcut,
        OffcutTaken,
        "SertarRestRezultat I, IDRestRezultat I, CodCicluProdRestRezultat I, "
        "NrFisierCNCRestRezultat I, swRestulSeTaieInDoua S1, LungRest2 I, EsteBara S1",
        BarProfile,
        "EsteOtel S1",
        LabelPiece,
        ThresholdAndAccessory,
        "NrTermopanBagheta I, BaghetaDirectInCadru S1",
        LabelOrder,
        "ObiectNrBucati I, ObiectNrBucata I, CodObiect W50, Amplasare W50, ObiectObs WM, "
        "PozProfil W10, PozProfilSimplu W10, PozProfilSimpluRO W10, PozProfilOrizVertRO S1",
        LabelHardware,
        "SertarMax I",
        LabelDrawers,
        "Sertar I, Sertar_v2 W20, Carucior_v2 I, ID_FerUsa I, Sertar_v2_FerUsa W20, "
        "Carucior_v2_FerUsa I, SertarBnd I, Sertar_v2_Bnd W20, Carucior_v2_Bnd I, SertarPrSup I, "
        "Sertar_v2_PrSup W20, Carucior_v2_PrSup I",
        LabelEnds,
        "CodBareSTURTZ S21",
        NumberedColumns("LabelVal# WM", 0, 9),
        "ExDebInOpti S1",
    });
}

// Every name here also occurs in EticBarluxColumns, but not the reverse: Ordine, SertarMax,
// CodBareSTURTZ and the offcut columns ending in Intrat or Rezultat are missing. A label template
// meant for both tables can rely only on the names listed here, and must allow for EsteBara and
// EsteOtel being W1 instead of S1.
TFieldDefs EticExOptiColumns() {
    return ColumnsFrom({
        BarAndOffcut,
        "EsteBara W1",
        BarProfile,
        "EsteOtel W1",
        LabelPiece,
        ThresholdAndAccessory,
        LabelOrder,
        "CodObiect W50, Amplasare W50, ObiectObs WM, PozProfil W10, PozProfilSimplu W10, "
        "PozProfilSimpluRO W10",
        LabelHardware,
        "Sertar I, ID_FerUsa I, SertarBnd I",
        LabelDrawers,
        "Sertar_v2 W20, Carucior_v2 I, Sertar_v2_FerUsa W20, Carucior_v2_FerUsa I, "
        "Sertar_v2_Bnd W20, Carucior_v2_Bnd I, SertarPrSup I, Sertar_v2_PrSup W20, "
        "Carucior_v2_PrSup I",
        LabelEnds,
        NumberedColumns("LabelVal# WM", 0, 9),
    });
}
