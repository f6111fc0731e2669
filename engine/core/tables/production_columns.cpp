/*
 * Defines the columns of the workshop and installation tables: windows, installation sheets,
 * glass, cut lists, profile pictures and welding lists. Each function passes ColumnsFrom its own
 * columns mixed with shared fragments, and returns a new definition that depends on no other call.
 * The fragments cover glass, rebates, accessories and remarks where several tables need them with
 * equal types. Order and client columns are written out in each function, since the tables differ
 * in which of them they have. Adding an order column everywhere therefore means editing each
 * function that should have it.
 */
#include "engine/core/tables/columns.h"

// Windows, glass, cut lists and welding lists, as report templates know them.

namespace {

constexpr char GlassLines[] =
    "Geam_NrOchi WM, Geam_Latime WM, Geam_Inaltime WM, Geam_x WM, Geam_Denumire WM, "
    "Geam_Cantitate WM, Geam_CodBagheta WM, Geam_CodGarnituraGeam WM";

// Follows the pattern of GlassLines for rebates and accessories, and is taken by the same three
// tables. Acc_Obs has no Falt_ counterpart. Acc_LivrarePeFer isn't here because only
// ListareDimDebGenColumns has it.
constexpr char RebateAndAccessoryLines[] =
    "Falt_NrOchi WM, Falt_Latime WM, Falt_Inaltime WM, Falt_x WM, Falt_Denumire WM, "
    "Falt_Cantitate WM, Acc_NrOchi WM, Acc_Latime WM, Acc_Inaltime WM, Acc_x WM, "
    "Acc_Denumire WM, Acc_Cantitate WM, Acc_Obs WM";

// The first remark has no number and the others run from 2 to 5, so NumberedColumns with a single
// pattern could not produce these names.
constexpr char ItemRemarks[] =
    "ObiectObs WM, ObiectObs2 WM, ObiectObs3 WM, ObiectObs4 WM, ObiectObs5 WM, "
    "OptiuniSelFerUsa WM";

// Shared by the glass list and the glass order, so a column added here reaches both, prices and
// supplier included. It already brings CodUnicElement, Imagine and Cantitate, which neither table
// may list again.
constexpr char GlassOfItem[] =
    "CodUnicElement I, CodTermopan W30, DenTermopan W100, Tip I, CodStrat1 W20, CodStrat2 W20, "
    "CodStrat3 W20, CodStrat4 W20, CodStrat5 W20, CodSpros W30, DenSpros W50, CuloareSpros W50, "
    "CuloareExtSpros W50, DimX I, DimY I, Cantitate I, Suprafata F, NrOchiuri WM, "
    "NrOchiuriInPanou WM, swFormaNereg W1, swSprosuri W1, Imagine W20, PretPerMP F, "
    "PretPerBuc F, CategorieConsum W30, Valuta_PretPerMP W3, Furnizor W50, Obs W50";

} // namespace

// OrdineVizualizareCom and OrdineCampSup come first here, as in DimGeamColumns,
// ListareDimDebGenColumns and DimDebitareColumns; the other tables in these sources don't have
// them. Codes such as CodToc and CodCcv are WM and can hold several values for one window, while
// CodBagheta and CodGarnituraGeam are limited to W30. ParamPerformanta is numbered from 0.
TFieldDefs ListaFerUsiColumns() {
    return ColumnsFrom({
        "OrdineVizualizareCom I, OrdineCampSup W100, FisierComanda W100, CodDocument W50, "
        "Vanzator W20, CodClient W20, IDUnicClient W20, IDUnicOferta W20, NrOferta I, "
        "DataLivrare DT, DataMontaj DT, DataComandaFerma DT, CodUnicOferta I, CodUnicComanda I, "
        "CodCicluProd I, CodInternComanda W70, DZ_Denumire W50, DateCreare_NumeUtilizator W20, "
        "DateCreare_NrCheie W20, DateCreare_BazaDeDate W60, DateCreare_VersiuneOV W10, "
        "DateCreare_ZoneOf W10, Grupare I, RO_Obiect W20, PozitieBaza I, Pozitie I, "
        "CodUnicElement I, ProdusPrescurtat W50, ProdusPrescurtat2 W50, CodObiect W50, "
        "Amplasare W50",
        ItemRemarks,
        "NrBucati I, Imagine W20, Transmitanta F, Transmitanta_Uf F, Transmitanta_Af F, "
        "Transmitanta_Ug F, Transmitanta_Ag F, Transmitanta_PSIg F, Transmitanta_lg F, "
        "Transmitanta_Aw F, FactorSolar_Sf F, FactorSolar_Sg F, FactorSolar_Sw F, "
        "FactorSolar_alfa F, g_FactorSolarTotal F, Acc_alfa_FactorAbsorbtieExt F, "
        "Acc_rho_FactorReflexieExt F, Acc_tau_FactorTransmisieExt F, IzolareFonica S15, "
        "IzolareFonicaTerm_Rw I, IzolareFonicaTerm_C I, IzolareFonicaTerm_Ctr I, "
        "TransLuminoasa F, PermLaEnergTotala F",
        NumberedColumns("ParamPerformanta# S50", 0, 20),
        "Tipologie W50, Latime I, Inaltime I, Produs W70, ProdusBaza W70, SerieProfile W60, "
        "SubSerieProfile W60, Culoare W200, CulAplInt W50, CulAplExt W50, CulAplFlt W50, "
        "DenTermopan W100, SetFeronerie W100, DenSetFeronerie W100, DescriereSetFeronerie WM, "
        "DenMontaj W30, Suprafata F, SuprafataBruta F, CodToc WM, DenToc WM, CodOtelToc WM, "
        "DenOtelToc WM, CodCulAplIntToc WM, CodCulAplExtToc WM, CodCcv WM, DenCcv WM, "
        "CodOtelCcv WM, DenOtelCcv WM, CodBandou WM, DenBandou WM, CodOtelBnd WM, DenOtelBnd WM, "
        "CodPrag WM, DenPrag WM, CodStulp WM, DenStulp WM, TipSGToc W50, TipSGCcv W50, "
        "CodBagheta W30, DenBagheta W50, CodPrSupBagheta W30, DenPrSupBagheta W50, "
        "CodGarnituraGeam W30, CodSpros WM, DenSpros WM, CuloareSpros WM, CodLacrimar WM, "
        "DenLacrimar WM, CodBalamaUsa W100, DenBalamaUsa WM, CantitateBalamaUsa W20, "
        "Fero_Desc WM",
        GlassLines,
        RebateAndAccessoryLines,
    });
}

// The item's place is called AmplasareObiect here, not Amplasare as in the other item tables, so a
// template band copied from one of those needs the other name. Of the order it has the file,
// CodUnicComanda and two dates, but no client columns.
TFieldDefs FisaMontajColumns() {
    return ColumnsFrom({
        "FisierComanda W100, Produs W70, Obiect W20, PozObiect I, CodObiect W50, "
        "AmplasareObiect W50",
        ItemRemarks,
        "SerieProfile W60, Culoare W200, CulBaza W50, CulAplInt W50, CulAplExt W50, "
        "CulAplFlt W50, CulPlcExt W50, CulPlcExtObs W50, DenTermopan W100, FurnizorTermopan W50, "
        "SetFeronerie W100, DenSetFeronerie W100, DescriereSetFeronerie WM, DenMontaj W30, "
        "DataLivrare DT, DataMontaj DT, Cantitate I, Suprafata F, SuprafataBruta F, Imagine W20, "
        "TipScurgere W60",
        GlassLines,
        RebateAndAccessoryLines,
        "CodUnicComanda I, GreutateKg F, TermenAprovizionare I",
    });
}

// LungP holds the length as a number and LungPEngleza as text, so whatever fills a row has to set
// both. PozProfil is W250, against W10 in the bar tables, so text that fits here can be too long
// there.
TFieldDefs FisaMontaj_ImbColumns() {
    return ColumnsFrom({
        "Ordine I, PozProfil W250, SerieProfile W60, CodCuloareP W20, CuloareP W200, "
        "CulBaza W50, CulAplInt W50, CulAplExt W50, CulAplFlt W50, CulPlcExt W50, "
        "CulPlcExtObs W50, CodP W30, DenP W50, LungP F, LungPEngleza W20, C_TotalP F, C_Buza F, "
        "C_BuzaFinal F, TipProfil W20, RO_TipProfil W20, Cantitate I, UM W10, LivrarePeFer S1, "
        "C_SuduraA F, C_SuduraB F, FisierComanda W100, ProdusFisaMontaj W70, "
        "PrimulCodUnicElement I",
    });
}

// The Spros_ columns are WM and hold detail that the glass order doesn't have. ToateSertareleFer,
// ToateCarutSertarV2Fer and OptiNrFisierCNC are WM here as well, but W100 in ComandaGeamColumns,
// so a long list copied from here to there may not fit.
TFieldDefs DimGeamColumns() {
    return ColumnsFrom({
        "OrdineVizualizareCom I, OrdineCampSup W100, FisierComanda W100, CodDocument W50, "
        "Vanzator W20, CodClient W20, IDUnicClient W20, IDUnicOferta W20, NrOferta I, "
        "DataLivrare DT, DataMontaj DT, DataComandaFerma DT, CodUnicComanda I, CodUnicOferta I, "
        "CodCicluProd I, CodInternComanda W70, NumeClient W50, TipObj W20, PozFerUsa I, "
        "CodObiect W50, Amplasare W50, Obiect W20, ObiectNrBuc I, ObiectSerie W30, "
        "ObiectCul W200, Produs W70, ProdusBaza W70",
        GlassOfItem,
        "ToateSertareleFer WM, ToateCarutSertarV2Fer WM, OptiNrFisierCNC WM, TipProfilPVC W20, "
        "TermenAprovizionare I, GreutateKg F, EsteInCcvFixa S1, Spros_Pozitie WM, Spros_Cod WM, "
        "Spros_Lungime WM, Spros_Cantitate WM, ListaAccScriptIndex I",
    });
}

// Apart from CodBare, every name here also exists in DimGeamColumns, which makes a copy by field
// name possible in that direction. CodCicluProd, DataComandaFerma and ProdusBaza are among those
// it leaves out.
TFieldDefs ComandaGeamColumns() {
    return ColumnsFrom({
        "FisierComanda W100, CodInternComanda W70, CodDocument W50, Vanzator W20, CodClient W20, "
        "IDUnicClient W20, IDUnicOferta W20, CodUnicComanda I, NrOferta I, DataLivrare DT, "
        "DataMontaj DT, CodUnicOferta I, NumeClient W50, TipObj W20, PozFerUsa I, Obiect W20, "
        "ObiectNrBuc I, ObiectSerie W30, ObiectCul W200, CodObiect W50, Amplasare W50, "
        "Produs W70",
        GlassOfItem,
        "ToateSertareleFer W100, ToateCarutSertarV2Fer W100, OptiNrFisierCNC W100, "
        "TipProfilPVC W20, CodBare S14, TermenAprovizionare I, GreutateKg F, EsteInCcvFixa S1, "
        "ListaAccScriptIndex I",
    });
}

// DimX, DimY, Cantitate, NrOchiuri, swFormaNereg and Imagine have the types they have in
// GlassOfItem. They are repeated by hand because that fragment would also bring the glass layers
// and prices. Keep the two in step when changing a type.
TFieldDefs DimFaltColumns() {
    return ColumnsFrom({
        "FisierComanda W100, CodDocument W50, IDUnicClient W20, IDUnicOferta W20, NrOferta I, "
        "DataLivrare DT, DataMontaj DT, CodUnicComanda I, CodCicluProd I, CodInternComanda W70, "
        "NumeClient W50, TipObj W20, PozFerUsa I, CodObiect W50, Amplasare W50, Obiect W20, "
        "ObiectNrBuc I, ObiectSerie W30, ObiectCul W200, Produs W70, TipDeschidere W20, "
        "DenDeschidere W50, MarcaFeronerie W50, TipFeronerie W50, SetFeronerie W30, DimX I, "
        "DimY I, Cantitate I, NrOchiuri WM, NrOchiuriInPanou WM, swFormaNereg W1, Imagine W20",
    });
}

// Colours exist at two levels: ObiectCul and the names that begin with it belong to the item,
// CuloareP and the plain Cul names to the profile. A colour part added to one level usually needs
// its partner in the other, as ObiectCulPlcExt has CulPlcExt. NumberedColumns repeats its whole
// pattern for each number, giving CodO0 and DenO0, then CodO1 and DenO1, while LungO exists only
// once. LivrarePeFer is B here but S1 in FisaMontaj_ImbColumns.
TFieldDefs ListareDimDebGenColumns() {
    return ColumnsFrom({
        "OrdineVizualizareCom I, OrdineCampSup W100, FisierComanda W100, CodDocument W50, "
        "Vanzator W20, CodClient W20, IDUnicClient W20, IDUnicOferta W20, CodUnicComanda I, "
        "NrOferta I, DataLivrare DT, DataMontaj DT, CodCicluProd I, CodInternComanda W70, "
        "DZ_Denumire W50, TipObj W20, PozObiect I, PozFerUsa I, CodObiect W50, Amplasare W50, "
        "Obiect W20, ObiectNrBuc I, ObiectSerie W30, ObiectSubSerie W30, ObiectCul W200, "
        "ObiectCulBaza W50, ObiectCulAplInt W50, ObiectCulAplExt W50, ObiectCulAplFlt W50, "
        "ObiectCulPlcExt W50, ObiectCulPlcExtObs W50",
        ItemRemarks,
        "ObjGarnituriBataieFer W50, ObjGarnituriBataieUsa W50, ObjGarnituriTermopanToc W50, "
        "ObjGarnituriTermopanCcv W50, ObjFeroMarcaCuloare W100, ObjTipMontaj W40, Suprafata F, "
        "SuprafataBruta F, Ordine I, PozProfil W250, SerieProfile W60, CodCuloareP W20, "
        "CuloareP W200, CodCuloareAfisata W20, CuloareAfisata W50, CulBaza W50, CulAplInt W50, "
        "CulAplExt W50, CulAplFlt W50, CulPlcExt W50, CulPlcExtObs W50, CodP W30, DenP W50, "
        "LungP F, LungPInterior F, C_TotalP F, C_Buza F, C_BuzaFinal F, HBoltaCerc F, "
        "RazaCerc F, CoardaCerc F",
        NumberedColumns("CodO# W30, DenO# W50", 0, 9),
        "sUnghi1Otel W5, sUnghi2Otel W5, LungO F, Unghi1 F, Unghi2 F, Unghi1Afisat F, "
        "Unghi2Afisat F, Unghi1Bold W1, Unghi2Bold W1, CodPrindereA W20, CodPrindereB W20, "
        "Feronerie W100, FeronerieModif S1, IndexAccesoriu I, DenAccesoriu W100, GrupaAcc W50, "
        "ObsAccesoriu WM, NrOchi W20, CotePeProfil WM, PiesePeProfil WM, ListaAccScriptIndex I, "
        "swFeronerie W1, TipProfil W20, RO_TipProfil W20, TipProfilSimplu I, SwLegaturaT1 I, "
        "SwLegaturaT2 I, LegT1 W254, LegT2 W254, Cantitate I, UM W10, Sertar I, SertarMax I, "
        "SertareCercevele W200, SertareV2Cercevele W200, SertareBaghetaCuOchi W200, "
        "SertareV2BaghetaCuOchi W200, Sertar_v2 W20, Carucior_v2 I, Sertar_FerUsa I, "
        "Sertar_v2_FerUsa W20, Carucior_v2_FerUsa I, SertarBnd I, Sertar_v2_Bnd W20, "
        "Carucior_v2_Bnd I, SertarPrSup I, Sertar_v2_PrSup W20, Carucior_v2_PrSup I",
        GlassLines,
        "Imagine W20",
        RebateAndAccessoryLines,
        "Acc_LivrarePeFer M, DenArtFeroColorAdaugate WM, GreutateKg F, LivrarePeFer B, "
        "OrdineGenerare I, ObsProfil W50",
    });
}

// A row holds the lengths DimProfil and DimOtel together, so a profile and its steel need no
// separate rows. The cut is one text, UnghiTaiere W10, not the Unghi1 and Unghi2 numbers of
// ListaDebitareProfileColumns. CodProfil and CodP are separate columns with different widths.
TFieldDefs DimDebitareColumns() {
    return ColumnsFrom({
        "OrdineVizualizareCom I, OrdineCampSup W100, FisierComanda W100, NumeClient W50, "
        "CodDocument W50, Vanzator W20, CodClient W20, IDUnicClient W20, IDUnicOferta W20, "
        "NrOferta I, DataLivrare DT, DataMontaj DT, DataComandaFerma DT, CodUnicComanda I, "
        "CodCicluProd I, CodInternComanda W70, Grupare I, Ordine I, SerieProfile W60, "
        "CodProfil W50, CodP W30, CodOtel W30, CuloareP W200, CulBaza W50, CulAplInt W50, "
        "CulAplExt W50, CulAplFlt W50, CulPlcExt W50, CulPlcExtObs W50, DenP W50, "
        "InitialaProdus W1, PozitieProdus I, Produs W70, ProdusPrescurtat W50, CodObiect W50, "
        "Amplasare W50, NrRama I, PozitieProfil W5, DimProfil F, DimOtel F, UnghiTaiere W10, "
        "Cantitate I, TipProfil W20",
    });
}

// Profile columns have no P suffix here: Cod, Den and Lung, where ListareDimDebGenColumns has
// CodP, DenP and LungP. The six angle columns equal CutAngles among the optimiser's columns, but
// that constant sits in another source's unnamed namespace and can't be used here, so a change
// must be made in both places.
TFieldDefs ListaDebitareProfileColumns() {
    return ColumnsFrom({
        "FisierComanda W100, CodDocument W50, Vanzator W20, CodClient W20, IDUnicClient W20, "
        "IDUnicOferta W20, NrOferta I, DataLivrare DT, DataMontaj DT, CodUnicComanda I, "
        "CodCicluProd I, CodInternComanda W70, TipObj W20, PozFerUsa I, CodObiect W50, "
        "Amplasare W50, Obiect W20, ObiectNrBuc I, ObiectSerie W30, ObiectCul W200, Ordine I, "
        "PozProfil W250, SerieProfile W60, CodCuloare W20, Culoare W50, Cod W30, Den W50, "
        "Lung F, Unghi1 F, Unghi2 F, Unghi1Afisat F, Unghi2Afisat F, Unghi1Bold W1, "
        "Unghi2Bold W1, TipProfil W20, RO_TipProfil W20, Cantitate I, LivrarePeFer B",
    });
}

// Pieces inside and outside the optimisation share this one table, with ExOpti to tell them apart,
// so a listing of one kind has to filter on it. There are no order or item columns; Cantitate
// counts equal pieces.
TFieldDefs ArmaturiProfileOptiColumns() {
    return ColumnsFrom({
        "ExOpti S1, SerieProfile W60, Cod W30, Den W50, Lung F, Unghi1 F, Unghi2 F, Cantitate I",
    });
}

// Imagine has type G here, whereas the other tables that have an Imagine column declare it W20. A
// template can't bind the two in the same way.
TFieldDefs ImaginiProfileListColumns() {
    return ColumnsFrom({
        "Ordine I, SerieProfile W60, Culoare W200, Cod W30, Imagine G",
    });
}

TFieldDefs ListaSuduriColumns() {
    return ColumnsFrom({
        "FisierComanda W100, NumeClient W50, CodDocument W50, Vanzator W20, CodClient W20, "
        "IDUnicClient W20, IDUnicOferta W20, NrOferta I, DataLivrare DT, DataMontaj DT, "
        "CodUnicOferta I, CodUnicComanda I, CodCicluProd I, CodInternComanda W70, TipObj W20, "
        "PozFerUsa I, Obiect W20, ObiectNrBuc I, ObiectSerie W30, ObiectCul W200, CodObiect W50, "
        "Amplasare W50, Imagine W20, Ordine I, SerieProfile W60, Marca W30, CodP W30, "
        "SufixCod W10, TipProfil W30, CodPSt W30, CodPDr W30, CodPSus W30, CodPJos W30, "
        "CodRealPJos W30, PrJosUnghiIntreg S1, CodPSupSudatSt W30, CodPSupSudatDr W30, "
        "CodPSupSudatSus W30, CodPSupSudatJos W30, CodPrStParinte W30, CodPrDrParinte W30, "
        "CodPrSusParinte W30, CodPrJosParinte W30, TipPrStParinte I, TipPrDrParinte I, "
        "TipPrSusParinte I, TipPrJosParinte I, CodMasina W30, CuloareP W200, CatCuloareP W30, "
        "CatPretCuloareAplInt W30, CatPretCuloareAplExt W30, CuloareAfisata W200, "
        "CodCuloare W20, CodCuloareAfisata W20, DenP W60, DimX F, DimY F, NrBucati I, Sertar I, "
        "Carucior_v2 I, Sertar_v2 W20, ID_Rama I, ID_RamaDeLaToc I, NrCercevea I, Termopane M, "
        "TermopaneFereastra M, EmptyLabel W1, SW B, ExclusDejaDinDebitare B, SW2 I, "
        "SortareOpti I, HOLLINGER_MSE W20, HOLLINGER_MSE_Balama W2, BalamaleToc S100, "
        "CoduriBalamaleToc S100, BalamaJosCcv S1, CodBalamaJosCcv W30, SW_TOC W1, NrLaturi I",
        NumberedColumns("BndVert#_Cod W30, BndVert#_Cota F, BndVert#_Lung F, "
                        "BndVert#_Balamale S30, BndVert#_CoduriBalamale W60, "
                        "BndOriz#_Cod W30, BndOriz#_Cota F, BndOriz#_Lung F, "
                        "BndOriz#_Balamale S30, BndOriz#_CoduriBalamale W60",
                        1, 2),
        "UsaDupaDen S1, UsaDupaFero S1, UsaDupaFeroBroasca S1, UsaBalcon S1, NrUnicProfil W100, "
        "NrUnicProfilSt I, NrUnicProfilDr I, NrUnicProfilSus I, NrUnicProfilJos I, "
        "Toc_NrUnicProfilSt I, Toc_NrUnicProfilDr I, Toc_NrUnicProfilSus I, "
        "Toc_NrUnicProfilJos I, NrTotalCercevele I, TipImbColt I, CuloarePlc W50",
    });
}
