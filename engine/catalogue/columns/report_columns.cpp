/*
 * Describes the columns of the tables that hold listing categories and report settings. One switch
 * on the table kind builds the answer: the category kinds share a short layout, the report
 * settings have a long one made mostly of marks, and other kinds get an empty list. Nothing is
 * kept between calls.
 */
#include "engine/catalogue/columns/column_groups.h"

TFieldDefs ReportColumns(TTabelBazaDate kind) {
    using namespace Column;
    switch (kind) {
    // These seven kinds fall through to one layout, so a column added here appears in all seven
    // tables.
    case tabCatListConsum:
    case tabCatListFisaFer:
    case tabCatListGreutate:
    case tabCatListDiverseCat:
    case tabCatListComProfile:
    case tabCatListComFeronerie:
    case tabCatExportConsum:
        return Table({Text(30, "Cod"), Text(100, "Denumire"), Whole("Ordine")});
    case tabSetariRapoarte: // the marks tell which tables a report is made from
        // Names in one call stand in a single string, parted by blanks, and share a type.
        // Neighbouring literals are joined with nothing between them, so each piece but the last
        // must end in a blank: without it Oferta_ProfileLcr and Oferta_ProfileImb would fuse into
        // one name.
        return Table({
            Text(100, "Denumire DenRaport"),
            Whole("Ordine"),
            Text(20, "ZoneOf"),
            Text(50, "SetareImplicitaCNC SetareImplicitaCNCVarianta"),
            Mark("ExcludeDinBDGalerix AutoPreview CalculeazaGreutateTotala"),
            Mark("CreazaOfertare TablouTamplarie Oferta_ProfileSup Oferta_ProfileLcr "
                 "Oferta_ProfileImb Oferta_IncludeAccExcluseDinCom OfertaCuMontajInclus"),
            Mark("CreazaListareConsum ListareConsumComenzi ListareConsumCuOpti CreazaFisaFeronerie "
                 "CreazaDiverseCategorii CreazaConsumGreutate Consum_ConsumElement "
                 "Consum_MetriInKg Consum_InsumeazaStrictDupaCod"),
            Mark("CreazaListareConsumMontaj ListareConsumMontajComenzi"),
            Mark("CreazaFormarePret FormarePretComenzi FormarePret_MetriInKg "
                 "FormarePretFaraAdausuri CreazaFormarePretFerUsi FormarePretFerUsi_MetriInKg "
                 "FormarePretFerUsiFaraAdausuri CreazaFormarePretAcc FormarePretAcc_MetriInKg"),
            Mark(
                "CreazaFisaMontaj FisaMontaj_PeComenzi FisaMontaj_ProfileSup FisaMontaj_ProfileLcr "
                "FisaMontaj_ProfileImb FisaMontaj_IncludeAccExcluseDinCom "
                "FisaMontaj_IncludeArtLivratePeFer"),
            Mark("CreazaDimGeam DimGeam_OBucataPerLinie CreazaComandaGeam "
                 "ComandaGeam_OBucataPerLinie CreazaPanlux"),
            Mark("CreazaListaFerUsi CreazaListaFerUsiXNrCadre CreazaListaFerUsiXNrBuc"),
            Mark("CreazaDimDebitare CreazaListareDimDebGen DimDebGenDistinct "
                 "DimDebGenIDUnicProfilDistinct ArticoleGoale CreazaListaPozitiiImbinari "
                 "CreazaListaDebitareProfile"),
            Mark("CreazaComandaAcc CreazaComandaProfile CreazaComandaFeronerie "
                 "CreazaComandaFeroFalt CreazaCentralizatorMontaj CreazaBarlux CreazaEticBarlux"),
        });
    // An empty list means that the kind is not described here.
    default:
        return {};
    }
}
