/*
 * Creates the listing's datasets, sorts and empties them, and offers them to reports.
 * ListingTables holds one row per dataset, and the methods loop over it, so a new listing dataset
 * mostly needs just a row there. The consumption and cutting tables are created apart, in the
 * constructor, and join the others in AllTables. The sorting asks FOrderSorting for the order of
 * the orders at each call; when its answer changes, both SeteazaFiltruSiIndexTabeleListare and
 * SeteazaIndex_cdsDimDebGen have to run again.
 */
#include "engine/core/tables/listing_tables.h"

#include "engine/core/tables/columns.h"
#include "engine/core/tables/working_tables.h"
#include "foundation/data/packets.h"

namespace {

// Bits that a row combines. Logged turns on the change log when the table is created, Emptied lets
// GolesteTabeleListare clear it, and NoMaster makes the last value of its report source false.
enum TTrait { Logged = 1, Emptied = 2, NoMaster = 4 };

// Table is a pointer to a member, so the one constant list serves every TDateList; the methods
// apply it to their own object. A null Columns means that the dataset isn't created here, as with
// Ofertare.
struct TListingTable {
    const char* UserName;
    TZDClientDataSet TDateList::*Table;
    TFieldDefs (*Columns)();
    int Traits;
    const char* Order; ///< "*" stands for that of the orders; null leaves the table as it is
};

/// For tables that list the longest piece first.
constexpr char NamedOrder[] = "Index1";

// For the tables that need no columns of their own; DefinesteTabeleListare puts one row with 0 in
// each.
TFieldDefs OneNumberColumns() {
    return ColumnsFrom({"A I"});
}

// A row's Order is a list of index fields, except where it is NamedOrder, whose index needs a
// descending field and is added in DefinesteTabeleListare. An empty Order still resets the index
// fields and the filter; null skips both.
constexpr TListingTable ListingTables[] = {
    {"Ofertare", &TDateList::cdsOfertare, nullptr, Emptied, ""},
    {"AccesoriiProdus", &TDateList::cdsAccesoriiProdus, AccesoriiProdusColumns, Emptied, ""},
    {"AccesoriiOferta", &TDateList::cdsAccesoriiOferta, AccesoriiProdusColumns, Emptied, ""},
    {"ListareConsum", &TDateList::cdsListareConsum, ListareConsumColumns, Emptied,
     "Pozitie;OrdineCategorie;Cod_Mag"},
    {"ListConsInsumat", &TDateList::cdsListConsInsumat, ListareConsumColumns, Emptied,
     "Pozitie;OrdineCategorie;Cod_Mag"},
    {"FormarePret", &TDateList::cdsFormarePret, FormarePretColumns, Logged | Emptied,
     "Pozitie;OrdineCategorie;Cod_Mag"},
    {"FormarePretFerUsi", &TDateList::cdsFormarePretFerUsi, FormarePretFerUsiColumns,
     Logged | Emptied, "Pozitie;PozitieFerUsa;OrdineCategorie;Cod_Mag"},
    {"FormarePretAcc", &TDateList::cdsFormarePretAcc, FormarePretAccColumns, Logged | Emptied,
     "Pozitie;IndexAccesoriu;OrdineCategorie;Cod_Mag"},
    {"ComandaProfile", &TDateList::cdsComandaProfile, ComandaProfileColumns, Logged | Emptied,
     "OrdineCategorie;Cod_Mag"},
    {"ComandaFeronerie", &TDateList::cdsComandaFeronerie, ComandaFeronerieColumns, Logged | Emptied,
     "OrdineCategorie;Cod_Mag"},
    {"ComandaGeam", &TDateList::cdsComandaGeam, ComandaGeamColumns, Logged,
     "DenTermopan;FisierComanda;PozFerUsa;DimX;DimY"},
    {"ComandaAcc", &TDateList::cdsComandaAcc, ComandaAccColumns, Emptied, ""},
    {"DimGeam", &TDateList::cdsDimGeam, DimGeamColumns, Logged | Emptied,
     "*;DenTermopan;PozFerUsa;DimX;DimY"},
    {"DimFalt", &TDateList::cdsDimFalt, DimFaltColumns, Logged, nullptr},
    {"DimDebitare", &TDateList::cdsDimDebitare, DimDebitareColumns, Emptied,
     "*;Grupare;Ordine;CodProfil;CodOtel;InitialaProdus;PozitieProdus;NrRama;PozitieProfil;"
     "DimProfil"},
    {"ListaSuduri", &TDateList::cdsListaSuduri, ListaSuduriColumns, Logged,
     "Ordine;CodP;CuloareP;Sertar"},
    {"ListaSuduri2", &TDateList::cdsListaSuduri2, ListaSuduriColumns, Logged | NoMaster,
     "Ordine;CodP;CuloareP;Sertar"},
    {"ListaSuduri3", &TDateList::cdsListaSuduri3, ListaSuduriColumns, Logged | NoMaster,
     "Ordine;CodP;CuloareP;Sertar"},
    {"ListaSuduriEx", &TDateList::cdsListaSuduriEx, ListaSuduriColumns, NoMaster,
     "Ordine;CodP;CuloareP;Sertar"},
    {"ListaSuduriEx2", &TDateList::cdsListaSuduriEx2, ListaSuduriColumns, NoMaster,
     "Ordine;CodP;CuloareP;Sertar"},
    {"ListaSuduriEx3", &TDateList::cdsListaSuduriEx3, ListaSuduriColumns, NoMaster,
     "Ordine;CodP;CuloareP;Sertar"},
    {"ListaFerUsi", &TDateList::cdsListaFerUsi, ListaFerUsiColumns, Logged | Emptied,
     "*;Grupare;Pozitie"},
    {"ListareDimDebGen", &TDateList::cdsListareDimDebGen, ListareDimDebGenColumns, Logged | Emptied,
     ""},
    {"ListaDebitareProfile", &TDateList::cdsListaDebitareProfile, ListaDebitareProfileColumns,
     Emptied, NamedOrder},
    {"ArmaturiProfileOpti", &TDateList::cdsArmaturiProfileOpti, ArmaturiProfileOptiColumns,
     Emptied | NoMaster, NamedOrder},
    {"ImaginiProfileList", &TDateList::cdsImaginiProfileList, ImaginiProfileListColumns, 0,
     "Ordine;Cod;Culoare"},
    {"Barlux", &TDateList::cdsBarlux, BarluxColumns, 0, "Ordine"},
    {"EticBarlux", &TDateList::cdsEticBarlux, EticBarluxColumns, 0, ""},
    {"EticExOpti", &TDateList::cdsEticExOpti, EticExOptiColumns, 0, ""},
    {"ProfileExOpti", &TDateList::cdsProfileExOpti, ProfileExOptiColumns, 0, "Ordine"},
    {"DetaliiOpti", &TDateList::cdsDetaliiOpti, DetaliiOptiColumns, 0, "Ordine;Lung"},
    {"CentMontaj", &TDateList::cdsCentMontaj, CentMontajColumns, Logged | Emptied,
     "GrupaDenumire;DenCategorie"},
    {"FisaMontaj_Imb", &TDateList::cdsFisaMontaj_Imb, FisaMontaj_ImbColumns, Logged | Emptied,
     nullptr},
    {"FisaMontaj", &TDateList::cdsFisaMontaj, FisaMontajColumns, Logged | Emptied, ""},
    {"TabelGol", &TDateList::cdsTabelGol, OneNumberColumns, 0, nullptr},
    {"UserTable1", &TDateList::cdsUserTable1, OneNumberColumns, Logged | NoMaster, nullptr},
};

} // namespace

// FOrderSorting must be in place before the body runs, since creating the tables already asks it
// for the sort key.
TDateList::TDateList(std::function<int()> orderSorting) : FOrderSorting(std::move(orderSorting)) {
    DefinesteTabeleListare();
    CreazaTabelAccCompPanlux(cdsAccCompPanlux);
    CreazaTabelConsum(cdsConsum);
    CreazaTabelConsum(cdsConsumPart);
    cdsConsumPart.SetIndexFieldNames("OrdineCat;Cod_Mag");
    CreazaTabelConsumElement(cdsConsumElmPart);
    cdsConsumElmPart.SetIndexFieldNames("SubPozitie2;OrdineCat;Cod_Mag");
    CreazaTabelDimDebGen(cdsDimDebGen);
    // Needs cdsDimDebGen to be created, so it comes last.
    SeteazaIndex_cdsDimDebGen();
}

// Creates the tables, then the named indexes, then chooses the order of each. CreateTable opens a
// table empty, so calling this again would drop the rows.
void TDateList::DefinesteTabeleListare() {
    for (const TListingTable& listed : ListingTables) {
        (this->*listed.Table).SetName(listed.UserName);
        if (listed.Columns)
            CreateTable(this->*listed.Table, listed.Columns(), listed.Traits & Logged);
    }
    // The last argument names the descending field: within the same Ordine, Cod and Culoare the
    // longest piece comes first. The index must exist before SeteazaFiltruSiIndexTabeleListare
    // selects it by name below.
    cdsListaDebitareProfile.AddIndex(NamedOrder, "Ordine;Cod;Culoare;Lung", "Lung");
    cdsArmaturiProfileOpti.AddIndex(NamedOrder, "ExOpti;Cod;Lung;Unghi1;Unghi2", "Lung");
    // Both start with a single row instead of none. Neither has Emptied, so GolesteTabeleListare
    // leaves that row alone.
    for (TDataSet* table : {&cdsTabelGol, &cdsUserTable1}) {
        table->Append();
        table->FieldByName("A").SetValue(0);
        table->Post();
    }
    SeteazaFiltruSiIndexTabeleListare();
}

// Only closes the table and sets its columns; the dataset isn't created here, so that is left to
// the caller.
void TDateList::RecreazaTabelAccesoriiProdus_Simplu(TClientDataSet& table) {
    table.Close();
    table.FieldDefs() = AccesoriiProdusColumns();
}

// The sources point at this object's own datasets and mustn't outlive it.
std::vector<TReportSource> TDateList::ReportSources() {
    std::vector<TReportSource> sources;
    for (const TListingTable& listed : ListingTables)
        sources.push_back({listed.UserName, &(this->*listed.Table), !(listed.Traits & NoMaster)});
    return sources;
}

// The five working tables come first, then those of the list. CloseAll and the detaching of
// masters go through all of them, while emptying looks at the list alone.
std::vector<TZDClientDataSet*> TDateList::AllTables() {
    std::vector tables{&cdsConsum, &cdsConsumPart, &cdsConsumElmPart, &cdsDimDebGen,
                       &cdsAccCompPanlux};
    for (const TListingTable& listed : ListingTables)
        tables.push_back(&(this->*listed.Table));
    return tables;
}

// The fields that take the place of "*" in an Order. With 2, "*;Grupare;Pozitie" becomes
// "DataLivrare;FisierComanda;Grupare;Pozitie"; a number outside 2 to 5 sorts by FisierComanda
// alone.
QString TDateList::OrderSortKey() const {
    switch (FOrderSorting()) {
    case 2:
        return "DataLivrare;FisierComanda";
    case 3:
        return "DataComandaFerma;FisierComanda";
    case 4:
        return "OrdineVizualizareCom";
    case 5:
        return "OrdineCampSup";
    default:
        return "FisierComanda";
    }
}

void TDateList::SeteazaFiltruSiIndexTabeleListare() {
    const QString orders = OrderSortKey();
    for (const TListingTable& listed : ListingTables) {
        if (!listed.Order)
            continue;
        TZDClientDataSet& table = this->*listed.Table;
        table.SetFiltered(false);
        // Compares addresses, not texts. A row has to use the constant NamedOrder itself; a
        // literal "Index1" could be taken for a field name.
        if (listed.Order == NamedOrder)
            table.SetIndexName(NamedOrder);
        else
            table.SetIndexFieldNames(QString(listed.Order).replace('*', orders));
    }
}

void TDateList::SeteazaIndex_cdsDimDebGen() {
    const auto define = [this](const QString& name, const QString& fields,
                               const QString& descending) {
        // An index of that name from an earlier call is dropped first, as its fields may hold the
        // previous sort key. This lets the method run again after the order has changed.
        if (cdsDimDebGen.IndexNames().contains(name))
            cdsDimDebGen.DeleteIndex(name);
        cdsDimDebGen.AddIndex(name, fields, descending);
    };
    const QString orders = OrderSortKey();
    // Both processing indexes begin with the order and the door leaf position, and list the
    // longest piece first where the fields before it are equal.
    define("IndexPrelucrareProfil",
           orders + ";PozFerUsa;Ordine;CodP;TipProfil;LungP;LungO;PozProfil", "LungP");
    define("IndexPrelucrareOtel", orders + ";PozFerUsa;Ordine;LungO;PozProfil", "LungO");
    // One field, also named as descending, so the rows come in reverse; it doesn't depend on the
    // sort key.
    define("IndexInversOrdineGenerare", "OrdineGenerare", "OrdineGenerare");
}

void TDateList::GolesteTabeleListare() {
    // Masters are taken off every table before any is emptied, so no table follows a master while
    // rows disappear.
    for (TZDClientDataSet* table : AllTables())
        table->SetMaster(nullptr);
    // Closed tables are passed over, and those without Emptied, such as ListaSuduri, keep their
    // rows. The working tables lose their master but not their rows.
    for (const TListingTable& listed : ListingTables)
        if (TZDClientDataSet& table = this->*listed.Table;
            listed.Traits & Emptied && table.Active())
            table.EmptyDataSet();
}

void TDateList::CloseAll() {
    for (TZDClientDataSet* table : AllTables())
        table->Close();
}

// Loads into the same dataset that ReportSources lists as "UserTable1", so sources handed out
// earlier still point at it.
void TDateList::Base64ToUserTable1(const QString& packet) {
    IncarcaCDSDinBase64(cdsUserTable1, packet);
}
