/*
 * Builds the column lists of two tables of the listing and creates the tables from them. Each list
 * starts from a fixed set, and the price variables found in the orders are then appended to it, so
 * the columns can differ from one call to the next. All the variables are gathered before the
 * table is created, and a name already in the list is skipped, so items that share a variable
 * share its columns too. Filling the rows is left to the callers.
 */
#include "engine/design/orders/listing_layouts.h"

#include "engine/core/tables/columns.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"

namespace {

// Gives a new list at each call, so the caller may append to it without changing what the next
// order starts from.
TFieldDefs ElementeComandaColumns() {
    return ColumnsFrom({
        // What and where it is
        "Produs W70, Obiect W20, RO_Obiect W20, PozObiect I, CodUnicOferta I, PozitieBaza I, "
        "CodObiect W50, AmplasareObiect W50, Obs WM, Obs2 WM, Obs3 WM, Obs4 WM, Obs5 WM, "
        "OptiuniSelFerUsa WM, ReportsMsg WM, MsgErr WM, MsgErrRezistenta WM",
        // Series and colours
        "SerieProfileNetradusa W60, SubSerieProfileNetradusa W60, SerieProfile W60, "
        "ImagineSerie G, Culoare W200, CuloareBaza W50, CuloareInt W50, CuloareExt W50, "
        "CuloarePlc W50, CuloarePlcObs W20, DenCuloare W60, DenCuloarePlc W60, CulBaza W50, "
        "CulAplInt W50, CulAplExt W50, CulAplFlt W50, CuloareTocSus W200, CuloareCcvSus W200",
        // Glass, hardware, installation and gaskets
        "DenTermopan W100, FurnizorTermopan W50, ListaCodTermopanVirgula WM, ListaDenTermopan WM, "
        "SetFeronerie W100, DenSetFeronerie W100, DescriereSetFeronerie WM, "
        "CuloareFixaFeronerie W30, DenMontaj W40, TipScurgere W60, TipSGToc W60, TipSGCcv W60, "
        "DenTipSG W60, DenTipGarnituriBataie W60, DenTipGarnituriBataieInt W60, "
        "DenTipGarnituriBataieExt W60, DenTipGarnituriBataieFlt W60",
        // Profiles, and what is fitted to them
        "CodCcv WM, DenCcv WM, CodOtelCcv WM, DenOtelCcv WM, CodToc WM, DenToc WM, "
        "DenTocSimplu WM, CodOtelToc WM, DenOtelToc WM, CodCulAplIntToc WM, CodCulAplExtToc WM, "
        "CodBandou WM, DenBandou WM, CodOtelBnd WM, DenOtelBnd WM, CodPrag WM, DenPrag WM, "
        "CodStulp WM, DenStulp WM, CodSpros WM, DenSpros WM, CuloareSpros WM, CodLacrimar WM, "
        "DenLacrimar WM, CodBaghetaDinConsum WM, DenBaghetaDinConsum WM, "
        "CodPrSupBaghetaDinConsum WM, DenPrSupBaghetaDinConsum WM, CodGarnituraGeamDinConsum WM, "
        "DenManer WM, CoteManerDeJos W30, ArticoleFeronerie WM, CodBalamaUsa W100, "
        "DenBalamaUsa WM, CantitateBalamaUsa W20",
        // Quantities and performance
        "Cantitate I, CantitateFerUsi I, Suprafata F, SuprafataBruta F, Fero_Desc WM, "
        "Transmitanta F, Transmitanta_Uf F, Transmitanta_Af F, Transmitanta_Ug F, "
        "Transmitanta_Ag F, Transmitanta_PSIg F, Transmitanta_lg F, Transmitanta_Aw F, "
        "FactorSolar_Sf F, FactorSolar_Sg F, FactorSolar_Sw F, FactorSolar_alfa F, "
        "g_FactorSolarTotal F, Acc_alfa_FactorAbsorbtieExt F, Acc_rho_FactorReflexieExt F, "
        "Acc_tau_FactorTransmisieExt F, IzolareFonica S15, IzolareFonicaTerm_Rw I, "
        "IzolareFonicaTerm_C I, IzolareFonicaTerm_Ctr I, TransLuminoasa F, PermLaEnergTotala F",
        NumberedColumns("ParamPerformanta# S50", 0, 20),
        // Sizes, panes and production
        "Tipologie W50, Latime I, Inaltime I, Imagine W20, Geam_NrOchi WM, Geam_Latime WM, "
        "Geam_Inaltime WM, Geam_x WM, Geam_Denumire WM, Geam_Cantitate WM, Geam_CodBagheta WM, "
        "Geam_CodGarnituraGeam WM, DeschidereExterior S1, GreutateKg F, TermenAprovizionare I, "
        "TipImbColt S50, C_BuzaSt F, C_BuzaDr F, C_BuzaSus F, C_BuzaJos F, LatimeGolTrecere I, "
        "LatimeGolTrecereActiv I, C_BuzaX M, AreSusJosStDrClare S1, Sertar_v2_FerUsa WM, "
        "Carucior_v2_FerUsa WM",
    });
}

// Two items that both have a variable X give one pair of columns: the first adds Var_X and Den_X,
// and the second finds both names and adds nothing.
void AddVariableColumns(TFieldDefs& columns, const std::vector<TVariabila>& variables) {
    for (const TVariabila& variable : variables) {
        // An entry that is not a true variable gets no columns, though it stays in the item's own
        // list.
        if (!variable.EsteVariabila)
            continue;
        // The two names are looked up separately, so if one of them is already a column, the other
        // is still added.
        if (const QString name = "Var_" + variable.Den; columns.IndexOf(name) < 0)
            columns.Add(name, TFieldKind::Float);
        if (const QString name = "Den_" + variable.Den; columns.IndexOf(name) < 0)
            columns.Add(name, TFieldKind::WideString, 20);
    }
}

// Only the variables of each accessory are read here; the overload above does the filtering and
// the check for names already present.
void AddVariableColumns(TFieldDefs& columns, const TAccesorii& accessories) {
    for (const TAccesoriu& accessory : accessories.FAccesorii)
        AddVariableColumns(columns, accessory.VariabileAdausuri);
}

} // namespace

// Only the variables of the items themselves count here; those of their accessories go into the
// other table.
void CreeazaTabelElementeComanda(const TComandaCFU& order, TClientDataSet& table) {
    TFieldDefs columns = ElementeComandaColumns();
    for (const TObjComanda* item : order.Obiecte())
        AddVariableColumns(columns, item->FVariabileAdausuri);
    CreateTable(table, columns);
}

// One table serves all the given orders, so its columns are the union of their variables. With no
// orders it has just the fixed columns.
void RecreazaTabelAccesoriiProdusCuVariabile(const std::vector<TComandaCFU*>& orders,
                                             TClientDataSet& table) {
    TFieldDefs columns = AccesoriiProdusColumns();
    for (const TComandaCFU* order : orders) {
        for (const TObjComanda* item : order->Obiecte())
            AddVariableColumns(columns, item->Accesorii());
        // The order's own accessories belong to no item, so the loop above does not reach them.
        // The pointer is followed without a test, so each order must have its list.
        AddVariableColumns(columns, *order->FAccesorii);
    }
    CreateTable(table, columns);
}
