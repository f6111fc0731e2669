#include "engine/core/tables/listing_tables.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/orders/order_changes.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/plans/glass/glass_plans.h"
#include "engine/reports/listing.h"
#include "engine/reports/tables/rows.h"
#include "foundation/data/field_values.h"
#include "foundation/translation/messages.h"
#include "platform/base/files.h"
#include "platform/base/paths.h"

#include <QFile>

/// Builds the tables that the current row of the reports asks for.
class TListare::TBuildingRun {
public:
    TBuildingRun(TListare& listing, int filtruCodUnicElement)
        : FListing(listing), FEngine(listing.FOVEng), FBuilder(listing.FCreareTab),
          FOrders(listing.ListaComenziSel), FOrder(listing.ComandaSel),
          FRow(listing.cdsSetariRapoarte_Loc), FFiltruCodUnicElement(filtruCodUnicElement) {}

    TListingResult Run() {
        Start();
        Weigh();
        BuildOffer();
        BuildConsumptionAndPrices();
        BuildForProduction();
        BuildGlassOrder();
        BuildGlassPlans();
        if (!KeepsItsTables())
            FEngine.DateList().GolesteTabeleListare();
        SetCurrency();
        for (TComandaCFU* order : FOrders)
            SeteazaExclusLaListare(*order, false);
        return FResult;
    }

private:
    bool Has(const char* mark) const { return FRow.IsMarked(mark); }
    bool HasOptional(const char* mark) const {
        return CitesteCampBoolean(FListing.cdsSetariRapoarte_Loc, mark);
    }
    void Set(const char* name, const QVariant& value) { FListing.Rapoarte_SetParam(name, value); }

    /// What is cancelled stays so.
    void Note(TListingResult result) {
        if (FResult != TListingResult::Cancel)
            FResult = result;
    }

    /// Whether a kind of report that is asked for can be made of the orders: of several only when
    /// the row has that mark.
    bool CanBuild(bool isAskedFor, const char* markForSeveral = nullptr) {
        if (!isAskedFor || FOrder || (markForSeveral && Has(markForSeveral)))
            return isAskedFor;
        FEngine.ShowMessage(FEngine.RS().rsTrebuieSaFieAleasaDoarOOferta);
        Note(TListingResult::Cancel);
        return false;
    }

    void Start() {
        TVariabile_OV& variables = FEngine.VarOV();
        variables.swListProdDinOrice = true;
        variables.swArticoleGoaleLaInceput = false;
        variables.sDenSetariCNC = FRow.Text("SetareImplicitaCNC");
        variables.sDenSetariCNCVarianta = FRow.Text("SetareImplicitaCNCVarianta");
        variables.sCodSetariCNC.clear();
        FBuilder.Consum_InsumeazaStrictDupaCod = HasOptional("Consum_InsumeazaStrictDupaCod");
        Set("TotalFerestreUsi", QString::number(FBuilder.CalculeazaNrFerUsiTotal(FOrders)));
        Set("TextIntroducere", QString());
        Set("TextIncheiere", QString());
    }

    void Weigh() {
        int supplyTime = 0;
        const double weight = HasOptional("CalculeazaGreutateTotala")
                                  ? FBuilder.CalculeazaGreutateTotala(FOrders, supplyTime)
                                  : 0;
        Set("GreutateTotalaKg", NumberText(FEngine, weight));
        Set("TermenAprovizionare", QString::number(supplyTime));
    }

    void BuildOffer() {
        if (!CanBuild(Has("CreazaOfertare")))
            return;
        Note(FBuilder.CreazaTabelOfertare(
            FOrder, {.TablouTamplarie = Has("TablouTamplarie"),
                     .Profiles = {Has("Oferta_ProfileSup"), Has("Oferta_ProfileLcr"),
                                  Has("Oferta_ProfileImb")},
                     .swIncludeAccExcluseDinCom = Has("Oferta_IncludeAccExcluseDinCom")}));
        Set("TextIntroducere", FOrder->FIntroducere);
        Set("TextIncheiere", FOrder->FIncheiere);
        Set("OfertaCuMontajInclus", FRow.Text("OfertaCuMontajInclus"));
    }

    /// Of these only the installation's materials have rows.
    void BuildConsumptionAndPrices() {
        CanBuild(Has("CreazaListareConsum"), "ListareConsumComenzi");
        if (CanBuild(Has("CreazaListareConsumMontaj"), "ListareConsumMontajComenzi"))
            FListing.FValutaFinala = FBuilder.CreazaTabelListareConsumMontaj(
                FOrder, FOrders, Has("ListareConsumMontajComenzi"));

        if (!FListing.ReportIsAvailable())
            return Note(TListingResult::Cancel);
        CanBuild(Has("CreazaFormarePret"), "FormarePretComenzi");
        CanBuild(Has("CreazaFormarePretFerUsi"));
        CanBuild(HasOptional("CreazaFormarePretAcc"));
    }

    void BuildForProduction() {
        if (CanBuild(Has("CreazaFisaMontaj"), "FisaMontaj_PeComenzi"))
            FBuilder.CreazaTabelFisaMontaj(
                FOrder ? std::vector{FOrder} : FOrders,
                {.Profiles = {Has("FisaMontaj_ProfileSup"), Has("FisaMontaj_ProfileLcr"),
                              Has("FisaMontaj_ProfileImb")},
                 .swIncludeAccExcluseDinCom = Has("FisaMontaj_IncludeAccExcluseDinCom"),
                 .swIncludeArtLivratePeFer = Has("FisaMontaj_IncludeArtLivratePeFer")});
        if (Has("CreazaDimGeam"))
            FBuilder.CreazaTabelDimGeam(FOrders, Has("DimGeam_OBucataPerLinie"));
        if (Has("CreazaListaFerUsi"))
            FBuilder.CreazaTabelListaFerUsi(FOrders,
                                            {.swXNrBucati = Has("CreazaListaFerUsiXNrBuc"),
                                             .swXNrCadre = Has("CreazaListaFerUsiXNrCadre"),
                                             .FiltruCodUnicElement = FFiltruCodUnicElement});
    }

    QString TextOfInstallation(const QString& fileName) const {
        const QString file = PathBelowFolder(FEngine.VarOV().Path.sRootPath, fileName);
        return QFile::exists(file) ? QString::fromLatin1(ReadWholeFile(file)) : QString();
    }

    void BuildGlassOrder() {
        if (!Has("CreazaComandaGeam"))
            return;
        Note(FBuilder.CreazaTabelComandaGeam(FOrders, Has("ComandaGeam_OBucataPerLinie"),
                                             Has("AutoPreview") || FBuilder.ApelPentruOVTarkon));
        Set("TextIntroducere", TextOfInstallation("IntroducereComandaGeam.rtf"));
        Set("TextIncheiere", TextOfInstallation("IncheiereComandaGeam.rtf"));
    }

    void BuildGlassPlans() {
        if (!CanBuild(HasOptional("CreazaPanlux")))
            return;
        FBuilder.CreazaTabelPanlux(*FOrder);
        Set("ListaNumereOpti", FBuilder.PanluxBaza().ListaNumereOpti());
        Set("AfiseazaNeAplicatInStoc", QString());
    }

    bool KeepsItsTables() const {
        static constexpr const char* Kinds[] = {
            "CreazaComandaFeronerie",    "CreazaOfertare",   "CreazaListaFerUsi",
            "CreazaComandaGeam",         "CreazaComandaAcc", "CreazaFisaMontaj",
            "CreazaCentralizatorMontaj", "CreazaDimGeam",    "CreazaListareConsumMontaj"};
        return std::ranges::any_of(Kinds, [this](const char* kind) { return Has(kind); });
    }

    void SetCurrency() {
        QString& currency = FListing.FValutaFinala;
        if (currency.isEmpty() && FOrder)
            currency = FOrder->FValutaBaza;
        if (currency.isEmpty())
            return;
        const bool hasRate = FOrder && FOrder->FTabelValute.Active() &&
                             FOrder->FTabelValute.Locate("Denumire", currency);
        Set("DenumireValutaPrincipala", currency);
        Set("ValoareValutaPrincipala",
            hasRate ? TCurrentRow(FOrder->FTabelValute).Real("Valoare") : 0);
    }

    TListare& FListing;
    TOVEngineBase& FEngine;
    TCreareTableleListare& FBuilder;
    const std::vector<TComandaCFU*> FOrders;
    TComandaCFU* const FOrder; ///< when it is the only one
    const TCurrentRow FRow;
    const int FFiltruCodUnicElement;
    TListingResult FResult = TListingResult::Ok;
};

/// A locked catalogue doesn't tell how its prices are formed.
bool TListare::ReportIsAvailable() const {
    const TCurrentRow row(cdsSetariRapoarte_Loc);
    return !FOVEng.BazaDeDateBlocata() || row.Text("Denumire").startsWith('-') ||
           !(row.IsMarked("CreazaFormarePret") || row.IsMarked("CreazaFormarePretFerUsi") ||
             CitesteCampBoolean(cdsSetariRapoarte_Loc, "CreazaFormarePretAcc"));
}

bool TListare::SelectionCanBeListed() {
    const TOVTrsStringsV2& rs = FOVEng.RS();
    if (!FOVEng.SetariOV().SeLucreazaCuOferteDinFisier() &&
        EsteSelectataOComandaDeschisaDinFisier()) {
        FOVEng.ShowMessage(rs.rsNuPutetiGeneraDocumentePeOferteDinFisier + "\r\n" +
                           rs.rsNuPutetiGeneraDocumentePeOferteDinFisier2);
        return false;
    }
    if (QString first, second; !OferteleSelectateAuIDUnicOfertaDistinct(first, second)) {
        FOVEng.ShowMessage(
            FormatText(rs.rsOferteleXSiXAuAcelasiIDUnicOfertaSiNuDoc, {first, second}));
        return false;
    }
    if (FOVEng.SetariOV().MediuDeLucru_SeLucreazaDoarCuFisiereDeOf)
        CopiazaDateOferteInListaOferteSiClienti();
    return !OComandaAreCCVDescExtSiOchiFixInTocSiNuEstePermis();
}

TListingResult TListare::CreazaTabeleRaportSelectat(const TTableBuilding& options) {
    FValutaFinala.clear();
    VariabileFR.Clear();
    ForgetDrawnObjects();
    FOVEng.DateList().GolesteTabeleListare();
    FOVEng.DateList().SeteazaFiltruSiIndexTabeleListare();

    TComandaCFU* const selectedBefore = ComandaSel;
    CreazaListaComenziSel(options.swPastreaza_ExclusLaListare);
    for (TComandaCFU* order : ListaComenziSel)
        order->FswVerificareRezistenta |= options.swCuVerificareRezistenta;
    if (!SelectionCanBeListed())
        return TListingResult::Cancel;

    const TListingResult result = TBuildingRun(*this, options.FiltruCodUnicElement).Run();
    if (OComandaAreMsgBlockReports()) {
        FOVEng.ShowMessage(FOVEng.RS().rsNuPutetiGeneraDocumentePentruComenzile + "\r\n\r\n" +
                           MsgBlockReportsText());
        return TListingResult::Cancel;
    }
    if (result != TListingResult::Cancel)
        CompleteazaVariabileRapoarte();
    ComandaSel = selectedBefore;
    return result;
}
