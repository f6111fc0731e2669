/*
 * Builds the empty tables an order is calculated in and scans two of them for marked rows. The
 * columns are kept as text, each a name and a type code, which ColumnsFrom turns into field
 * definitions. Every function that opens a table keeps its definitions in a local static, so the
 * text is parsed at the first call and reused for later orders, and then hands them to
 * CreateTable. The two scanning functions move the cursor of the table they are given, and they
 * look fields up by name, so a renamed column has to be renamed there too.
 */
#include "engine/core/tables/working_tables.h"

#include "engine/core/tables/columns.h"
#include "platform/data/client_dataset.h"

#include <algorithm>

namespace {

// Shared by CreazaTabelConsum and CreazaTabelConsumElement, so a column added here appears in both
// tables. The compiler joins the adjacent literals into one string: each line but the last has to
// end in a comma and a space, or two columns would run together.
constexpr char ConsumedArticle[] =
    "Pozitie I, Produs W70, OrdineCat I, Categorie W30, DenCategorie W50, Culoare W100, "
    "SufixCod W10, CodSimplu W50, Cod_Mag W50, Cod_Mag_Initial W50, Cod_Mag_Initial2 W50, "
    "Cod_MagVechi W50, CodCuloare W20, SeparatorCodCul W3, Denumire W100, DenumireSimpla W100, "
    "UM W10, Marca W20, TipArticol W20, CantitateInit F, Cantitate F, CantitateStr W25, "
    "CantitateStrEngleza W20, ProcentPierdere F, Pret F, PretCuTaxe F, Valuta W3, "
    "PretCuTaxeInitial F, ValutaInitial W3, Impachetare F, RotunjesteLaImpachetare B, "
    "LungBara F, FisaMontaj S1, MaterialeMontaj S1, Gramaj I, CatCentralizMontaj W70, "
    "Cat1Centralizator W70, Cat2Centralizator W70, Cat3Centralizator W70, GrupaCentraliz0 W20, "
    "GrupaCentraliz1 W20, GrupaCentraliz2 W20, GrupaCentraliz3 W20, NrBucInit F, NrBuc F, "
    "SuprafataVopsire F, PerimetruVopsire F, LivrarePeFer B, ArticolFeronerie B, "
    "Origine_cdsArticoleMontaj B, TermenAprovizionare I, MinOrderQty F, Furnizor W50, "
    "EsteAccesoriu B, PretFaraFormarePret F, GrupaAccesoriu W50, IndexAccesoriu I";

// Added to ConsumedArticle for the table by element only. Both lists fill one table whose fields
// are found by name, so no name here may repeat one from there.
constexpr char ConsumingElement[] =
    "PozitieFerUsa I, ID L, SubPozitie S10, SubPozitie2 S15, PrimulCodUnicElement I, "
    "NrBucTotalElement I, MinuteNormare F, MinuteNormareTotal F, IDUnicProfil I, NrRama I, "
    "NrTermopan I, X Wd, Y Wd, ExportVidrel B, ExportOVTarkon B";

// The columns stand in three stretches of plain text with two numbered groups between them.
// NumberedColumns puts a number in place of each #, so OptiPtConsumO# becomes OptiPtConsumO0 to
// OptiPtConsumO9 and LabelCod# starts at LabelCod0. The upper bound is included, which is why the
// steels end at SteelsOfAProfile - 1, that is 9.
TFieldDefs CutListColumns() {
    return ColumnsFrom({
        "Obiect W20, CodP W30, DenP W50, LungP F, OrdineGenerare I, OrdineVizualizareCom I, "
        "OrdineCampSup W100, Ordine I, TipObj W20, TipObjRO S1, PozFerUsa I, PozObiect I, "
        "NrBucataFereastra I, Produs W30, ProdusFisaMontaj W70, ObjNrBuc I, ObjSerie W30, "
        "ObjSubSerie W50, ObjCuloare W100, ObjCuloareBaza W50, ObjCuloareAplInt W50, "
        "ObjCuloareAplExt W50, ObjCuloareAplFlt W50, ObjCuloarePlcExt W50, "
        "ObjCuloarePlcExtObs W50, ObjObs WM, ObjObs2 WM, ObjObs3 WM, ObjObs4 WM, ObjObs5 WM, "
        "OptiuniSelFerUsa WM, ObjObsOferta WM, ObjOrasLivrare W40, ObjJudetLivrare W20, "
        "ObjTaraLivrare W20, ObjJudetClient W20, ObjGarnituriBataieFer W50, "
        "ObjGarnituriBataieUsa W50, ObjGarnituriTermopanToc W50, ObjGarnituriTermopanCcv W50, "
        "ObjFeroMarcaCuloare W100, ObjDealer W30, ObjTipMontaj W40, CodObiect W10, "
        "Amplasare W50, Suprafata F, SuprafataBrut F, ID_Sertar I, MaxID_Sertar I, "
        "ID_SertarBagheta I, ID_SertarPrSup I, ID_Rama I, ID_RamaDeLaToc I, ID_FerUsa I, "
        "SertarBnd I, ID_Sertare_Cercevele W200, ID_Sertare_Bagheta W200, "
        "ID_Sertare_Bagheta_Ochi W200, PrimulCodUnicElement I, CodUnicElement I, "
        "CodUnicElementFereastra I, FisierComanda W100, NumeClient W50, CodDocument W50, "
        "IDUnicClient W20, IDUnicOferta W20, NrOferta I, DataTabelOferta DT, DataLivrare DT, "
        "DataMontaj DT, DataComandaFerma DT, CodUnicComanda I, CodCicluProd I, "
        "CodInternComanda W70, CodIntern2Comanda W70, CodIntern3Comanda W70, CodClient W30, "
        "CodUnicOferta I, CodPunctOfertare W20, DZ_Cod W20, DZ_Denumire W50, Div1_Cod W20, "
        "Label_Cod W20, CampSupXML WM, Imagine W20, NrRama I, IndexRama I, PozProfil W10, "
        "PozProfilSimplu W10, PozProfilSimpluRO W10, PozObligProfilOV S1, NrProfilInCadru I, "
        "AreManer W1, CotaManerP F, CotaManerO F, DenManer W50, Marca W30, SerieProfile W30, "
        "CatCuloareP W20, CodCuloareP W20, DenCuloareP W60, CuloareP W200, SeparatorCodCul W3, "
        "CodCulBaza W20, CulBaza W50, CodCulAplInt W20, CulAplInt W50, CodCulAplExt W20, "
        "CulAplExt W50, CodCulAplFlt W20, CulAplFlt W50, CulPlcExt W50, CulPlcExtObs W50, "
        "CuloareIntP W50, CuloareExtP W50, CodCuloareAfisata W20, CuloareAfisata W50, "
        "VariantaP W40, CodMasina W10, SufixCodP W10, LungBara I, LungBara2 I, LungBara3 I, "
        "LungBara4 I, LungBara5 I, IgnoraLungMaxBara B, FunctiiDXF M, NrTermopanBagheta I, "
        "BaghetaDirectInCadru B, NrTermopanSpros I",
        NumberedColumns("CodO# W30, FunctiiDXFO# M, SufixCodO# W10, DenO# W50, "
                        "DenO#Scurta W25, LungBaraO# I, LungBara2O# I, LungBara3O# I, "
                        "OptiPtConsumO# I",
                        0, SteelsOfAProfile - 1),
        "CodPrag W30, DenPrag W50, DenPragScurta W25, IDUnicProfil I, IDUnicProfilBaza I, "
        "LungSiUnghiIdenticeCuProfilBaza B, IDUnicProfilOtel I, Unghi1Otel F, Unghi2Otel F, "
        "Feronerie W100, FeronerieModif B, IndexAccesoriu I, DenAccesoriu W100, GrupaAcc W50, "
        "ObsAccesoriu WM, NrOchi W20, ListaAccScriptIndex I, tipBara_ScurtareProfilStart B, "
        "NrBucImpInDeb I, LungPOrig F, LungPTotal F, LungPInterior F, LungP_UnCap F, "
        "LungPInitial F, LungProfilBaza F, LungBandouFrezat F, CodPtPrelucrari W20, C_TotalP F, "
        "C_LatimeP F, C_BuzaP F, C_BuzaPFinal F, HBoltaCerc F, RazaCerc F, CoardaCerc F, "
        "LungO F, LungO_Nerotunjit F, C_OtelA F, C_OtelB F, C_DifA F, C_DifB F, C_DifA_Buza F, "
        "C_DifB_Buza F, C_SuduraA F, C_SuduraB F, CodPrindereA W20, CodPrindereB W20, "
        "DenImbinareA W50, DenImbinareB W50, NrBucati I, UM W10, UnghiA F, UnghiB F, "
        "InvSensLaDescExt B, Unghi1 F, Unghi2 F, UnghiBeta1 F, UnghiBeta2 F, Unghi1Afisat F, "
        "Unghi2Afisat F, Unghi1Bold W1, Unghi2Bold W1, RO_TipProfil W20, TipProfil W20, "
        "TipProfilSimplu I, TipProfilSimpluDupaUtilizare I, SwLegaturaT1 I, SwLegaturaT2 I, "
        "LegT1 W254, LegT2 W254, Lung_Alaturi F, Fero_Set W50, Fero_Marca W50, Fero_Desc W20, "
        "ToateSertareleFer WM, DeschidereExt S1, GrupaInSertar I, GrosimeTermopanDinConsum I, "
        "CodBaghetaDinConsum S30, CodGarnituraGeamDinConsum S30, DimBaghete S30, EsteInCCV B, "
        "FeroCuBroasca B, FeroCuArticol1 B, DornmassBroasca F, ObsOchiuri W50, CotePeProfil WM, "
        "PiesePeProfil WM, LivrarePeFer B",
        NumberedColumns("LabelCod# WM, LabelVal# WM", 0, 9),
        "OptiPtConsum I, ImpartPrInDebLaBara I, EsteDreptunghi B, ToateLaturileAuAcelasiPr B, "
        "AreAccSauPrCuLivrarePeFer B, ObsProfil W50",
    });
}

} // namespace

// The only one of these tables that gets an index. The index names columns, so it can be added
// only after CreateTable has made them.
void CreazaTabelConsum(TClientDataSet& table) {
    static const TFieldDefs columns = ColumnsFrom({ConsumedArticle});
    CreateTable(table, columns);
    // The last argument makes the key unique: position 1, category 2 and code A can have one row,
    // while the same code under position 2 is a separate one. Code that adds consumption therefore
    // has to find an existing row and raise its quantity. The column is declared as Cod_Mag, so
    // this relies on field names being matched without regard to case.
    table.AddIndex("IndexPrimar", "Pozitie;OrdineCat;COD_MAG", {}, true);
    // Adding an index doesn't select it; from here on the rows are walked in key order.
    table.SetIndexName("IndexPrimar");
}

// No unique index here, because several elements of one position can use the same article and each
// needs its own row. Code that needs an order has to sort the rows itself.
void CreazaTabelConsumElement(TClientDataSet& table) {
    static const TFieldDefs columns = ColumnsFrom({ConsumedArticle, ConsumingElement});
    CreateTable(table, columns);
}

void CreazaTabelDimDebGen(TClientDataSet& table) {
    // This is by far the longest column list, so parsing it once rather than for every order
    // matters most here.
    static const TFieldDefs columns = CutListColumns();
    CreateTable(table, columns);
}

void CreazaTabelAccCompPanlux(TClientDataSet& table) {
    // OptiPtConsum is text in this table but a number in the cut list, so each has its own
    // function to test it.
    static const TFieldDefs columns = ColumnsFrom({
        "PrimulCodUnicElement I, Descriere W20, Cod W30, CodCuloare W20, Denumire W100, NrBuc I, "
        "X I, Y I, OptiPtConsum S1, ExportVidrel S1",
    });
    CreateTable(table, columns);
}

// Looks at eleven marks in each row: that of the profile itself and those of its ten possible
// steels. One of them is enough.
bool cdsDimDebGen_OptiPtConsum(TDataSet& cutList) {
    // The fields are looked up once, before the loop. A field object shows the value of whatever
    // row the cursor is on, so the pointers stay good while the rows go by.
    std::vector<const TField*> marks{&cutList.FieldByName("OptiPtConsum")};
    // The bound has to match the steel columns made in CutListColumns, so it changes together with
    // SteelsOfAProfile.
    for (int steel = 0; steel <= 9; ++steel)
        marks.push_back(&cutList.FieldByName("OptiPtConsumO" + QString::number(steel)));
    // Only the value 1 counts as a mark; 0 or 2 doesn't. An empty table is at its end at once and
    // gives false.
    for (cutList.First(); !cutList.Eof(); cutList.Next())
        if (std::ranges::any_of(marks, [](const TField* mark) { return mark->AsInteger() == 1; }))
            return true;
    // The cursor is now past the last row, so a caller that goes on to read the table has to call
    // First again.
    return false;
}

// Here any text that isn't empty is a mark, whatever it says; even "0" would count. As in
// cdsDimDebGen_OptiPtConsum, the cursor is left at the end when nothing is found.
bool cdsAccCompPanlux_OptiPtConsum(TDataSet& sheetParts) {
    const TField& mark = sheetParts.FieldByName("OptiPtConsum");
    for (sheetParts.First(); !sheetParts.Eof(); sheetParts.Next())
        if (!mark.AsString().isEmpty())
            return true;
    return false;
}
