#include "engine/calc/cutlist/rows/article_facts.h"

#include "engine/catalogue/filtered_dataset.h"
#include "engine/functions/colours.h"
#include "engine/functions/prices/taxes.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/functions/profiles/steel.h"
#include "engine/functions/tables.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"

#include <algorithm>

namespace {

TTipAjustareConsum OptimisationMark(const TDataSet& row) {
    return MarcajXBInValoare(CitesteCampString(row, "OptiPtConsum"));
}

void ReadBars(const TDataSet& article, TArticleFacts& facts) {
    static const std::array<QString, 5> columns{"LungBara", "LungBara2", "LungBara3", "LungBara4",
                                                "LungBara5"};
    for (size_t i = 0; i < columns.size(); ++i)
        facts.LungBara[i] = CitesteCampFloat(article, columns[i]);
    facts.IgnoraLungMaxBara = CitesteCampBoolean(article, "IgnoraLungMaxBara");
    const QString division = CitesteCampString(article, "ImpartPrInDebLaBara");
    facts.ImpartPrInDebLaBara = division.isEmpty() ? tipNu : division == u"B" ? tipBara : tipEgal;
}

/// That of an accessory's part, a glazing bar or a filling's part; none for a profile.
std::optional<TDataSet*> TableOfSimpleArticle(const TBazaDateCDS& tables,
                                              const TPendingPiece& pending) {
    switch (pending.Piece.Ordine) {
    case odAccesoriu:
        return pending.Date.TabelOrigine;
    case odSprosInterior:
        return tables.cdsSprIntPr;
    case odSprosAplicat:
        return tables.cdsSprAplPr;
    case odUmplutura:
        return tables.cdsUmpluturi;
    default:
        return std::nullopt;
    }
}

void ReadSimpleArticle(TDataSet* table, TPendingPiece& pending) {
    const TPiesaDebitare& piece = pending.Piece;
    if (piece.Ordine == odUmplutura
            ? FindRow(table, "Cod_Mag", {piece.Cod})
            : FindRow(table, "Cod_Mag;CategorieCuloare", {piece.Cod, piece.CatCuloare})) {
        ReadBars(*table, pending.Facts);
        pending.Facts.OptiPtConsum = OptimisationMark(*table);
    }
}

void ReadHardwareArticle(const TDataSet& article, TArticleFacts& facts) {
    ReadBars(article, facts);
    if (facts.LungBara[0] == 0)
        facts.LungBara[0] = CitesteCampFloat(article, "Lungime") / 1000;
}

void ReadShortNameOfThreshold(TDataSet* profiles, TDate_DimDebGen& date) {
    if (date.CodPrag.isEmpty() || !date.DenPragScurta.isEmpty() ||
        !FindRow(profiles, "Cod_Mag;Varianta", {date.CodPrag, date.VariantaPrag}))
        return;
    const QString name = TCurrentRow(*profiles).Text("DenumireScurta");
    date.DenPragScurta = name.isEmpty() ? "-" : name;
}

void AddCuttingAllowances(const TDataSet& profile, TDimProfilLaAdaugare& size) {
    const TCurrentRow row(profile);
    const double perMetre = row.Real("DeviatieDebitareMMperM");
    const double perPiece = row.Real("DeviatieDebitare");
    for (double* length :
         {&size.LungP, &size.LungPInterior, &size.LungP_UnCap, &size.LungBandouFrezat})
        AdaugaDeviatiiDebitare(*length, perMetre, perPiece, false);
    if (row.IsMarked("DeviatieDebitareSiLaSudura")) {
        AdaugaDeviatiiDebitare(size.LungPTotal, perMetre, perPiece, false);
        AdaugaDeviatiiDebitare(size.C_DifA, perMetre, perPiece, true);
        AdaugaDeviatiiDebitare(size.C_DifB, perMetre, perPiece, true);
    }
}

/// The steel is cut in whole steps, and stays in the middle of its bar.
void ShortenSteelToSteps(const TDataSet& profile, TPendingPiece& pending) {
    TDimProfilLaAdaugare& size = pending.Size;
    const double length = LungimeOtelDupaPasArmatura(profile, size.LungO);
    if (length == 0) {
        pending.Piece.Otel.clear();
    } else if (!IsWithin(length, size.LungO, 0.01)) {
        size.C_OtelA += (size.LungO - length) / 2;
        size.C_OtelB += (size.LungO - length) / 2;
        size.LungO = length;
    }
}

/// A profile that isn't cut is still listed for its steel, with no length of its own.
bool PassesExclusions(const TCutListRun& run, const TDataSet& profile, TPendingPiece& pending) {
    pending.Profil.ExDebitare = CitesteCampBoolean(profile, "ExDebitare");
    if (pending.Profil.ExDebitare && pending.Piece.Excluderi &&
        (run.IsForCutting() || !profile.FindField("ExOfertare"))) {
        if (pending.Piece.Otel.empty())
            return false;
        pending.Size.LungP = 0;
    }
    return run.IsForCutting() ||
           !CitesteCampBoolean(profile, run.Options.TipGenerare == tgddOfertare ? "ExOfertare"
                                                                                : "ExFisaMontaj");
}

bool ReadProfileArticle(TCutListRun& run, TPendingPiece& pending) {
    const TDataSet& profile = *run.Tab.cdsProfile;
    AddCuttingAllowances(profile, pending.Size);
    ShortenSteelToSteps(profile, pending);
    if (!PassesExclusions(run, profile, pending))
        return false;

    const TCurrentRow row(profile);
    TArticleFacts& facts = pending.Facts;
    ReadBars(profile, facts);
    facts.CodMasina = row.Text("CodMasina");
    facts.SufixCod = row.Text("SufixCod");
    facts.DbImage = row.Text("DbImage");
    if (run.DG.SursaLivrarePeFer == TSursaLivrarePeFer::TabelArticol)
        facts.LivrarePeFer = CitesteCampBoolean(profile, "LivrarePeFer");
    facts.OptiPtConsum = OptimisationMark(profile);
    TDataSet& prices = *run.Tab.cdsProfilePreturi;
    if (facts.OptiPtConsum == tacNu && prices.Active() && !pending.Profil.IsEmpty() &&
        PretCuTaxeProfileCuPr(run.Engine, prices, pending.Profil, {run.DG.Nod}).Valuta != u"!!!")
        facts.OptiPtConsum = OptimisationMark(prices);
    return true;
}

/// The present name of a colour that the table no longer has under its old one.
bool FollowRenamedColour(TDataSet& colours, const QString& code, QString& name) {
    if (name.isEmpty() || LocateColour(colours, name) || !FindRow(&colours, "CodCuloare", {code}))
        return false;
    name = TCurrentRow(colours).Text("Culoare");
    return true;
}

void FollowRenamedColours(const TBazaDateCDS& tables, TPendingPiece& pending) {
    TProfil& profile = pending.Profil;
    if (FollowRenamedColour(*tables.cdsCulori, pending.Piece.CodCuloare, profile.CulBaza.Culoare))
        pending.Piece.Culoare = profile.CuloareCompleta();
    for (TCuloare* foil : {&profile.CulAplInt, &profile.CulAplExt, &profile.CulAplFlt})
        FollowRenamedColour(*tables.cdsCuloriApl, foil->CodCuloare, foil->Culoare);
}

void ReadFaces(const TDataSet& colours, TArticleFacts& facts) {
    facts.CuloareInt = TCurrentRow(colours).Text("CuloareInt");
    facts.CuloareExt = TCurrentRow(colours).Text("CuloareExt");
}

void TakeColourCode(const TCutListRun& run, const TDataSet& colours, TPendingPiece& pending) {
    pending.Piece.CodCuloare = pending.Profil.CulBaza.CodCuloare = VariantaCodCuloare(
        pending.Profil.VariantaCodCuloare, colours, {run.DG.Nod, pending.Piece.Cod});
}

/// Foiled bars are, unless their series or their combination of colours is excepted.
bool AreFoiledBarsOptimised(const TCutListRun& run, const TProfil& profile) {
    if (!profile.AreCuloriAplicate() || run.Setari.Read_ExToateCulAplDinOptiPtConsum(profile.Serie))
        return false;
    TCNCClientDataSet& exceptions = *run.Tab.cdsCuloriAplExOptiPtConsum;
    const auto isExcepted = [&](const QString& code) {
        return exceptions.Active() &&
               exceptions.LocateCRLF("CodProfil;CulBaza;CulAplInt;CulAplExt;CulAplFlt",
                                     {code, profile.CulBaza.Culoare, profile.CulAplInt.Culoare,
                                      profile.CulAplExt.Culoare, profile.CulAplFlt.Culoare});
    };
    return !isExcepted("") && !isExcepted(profile.Cod);
}

void ReadBaseColour(const TCutListRun& run, TPendingPiece& pending) {
    TDataSet& colours = *run.Tab.cdsCulori;
    TProfil& profile = pending.Profil;
    TDate_DimDebGen& date = pending.Date;
    date.OptiPtConsum = tacNu;
    if (!LocateColour(colours, profile.CulBaza.Culoare))
        return;
    const TCurrentRow row(colours);
    ReadFaces(colours, pending.Facts);
    pending.Facts.DenCuloare = row.Text("Denumire");
    const TTipAjustareConsum ofColour = OptimisationMark(colours);
    if (row.IsMarked("CuloareBaza") && LocateColour(colours, row.Text("CuloareBaza"))) {
        TakeColourCode(run, colours, pending);
        pending.Piece.Culoare = profile.CulBaza.Culoare = row.Text("Culoare");
    }
    if (!date.EsteArticolLaBucata)
        date.OptiPtConsum =
            ofColour == tacNu && AreFoiledBarsOptimised(run, profile) ? tacOptiPtConsum : ofColour;
}

} // namespace

int TArticleFacts::LongestBar() const {
    return ClampedInt(RotunjesteLaCifra(std::ranges::max(LungBara) * 1000, 0));
}

bool ReadArticle(TCutListRun& run, TPendingPiece& pending) {
    const TPiesaDebitare& piece = pending.Piece;
    const TBazaDateCDS& tables = run.Tab;
    if (const std::optional table = TableOfSimpleArticle(tables, pending)) {
        ReadSimpleArticle(*table, pending);
        return true;
    }

    ReadShortNameOfThreshold(tables.cdsProfile, pending.Date);
    if (FindRow(tables.cdsProfile, "Cod_Mag;Varianta", {piece.Cod, piece.Varianta})) {
        if (!ReadProfileArticle(run, pending))
            return false;
    } else if (tables.cdsProfile->Active() && piece.Ordine <= odAdausToc) {
        run.ReportMissing(pending.Profil); // it is listed without steel and the like
    }
    if (piece.Ordine == odFeronerieDinDesen &&
        FindRow(tables.cdsArticoleFeronerie, "Cod_Mag", {piece.Cod}))
        ReadHardwareArticle(*tables.cdsArticoleFeronerie, pending.Facts);
    if (pending.Date.ActualizeazaCuloareProfil && !pending.Profil.IsEmpty())
        FollowRenamedColours(tables, pending);
    return true;
}

void ReadColour(TCutListRun& run, TPendingPiece& pending) {
    const TPiesaDebitare& piece = pending.Piece;
    TArticleFacts& facts = pending.Facts;
    facts.CodCuloareAfisata = piece.CodCuloare;
    facts.CuloareAfisata =
        pending.Profil.IsEmpty() ? piece.Culoare : pending.Profil.CuloareCompleta();

    const bool hasOwnColours = piece.swCuloarePlacare || piece.Ordine == odFeronerieDinDesen ||
                               piece.Ordine == odSprosInterior || piece.Ordine == odSprosAplicat;
    if (piece.Ordine == odAccesoriu) {
        if (FindRow(piece.Accesoriu.TableCulori, "Culoare", {piece.Culoare})) {
            ReadFaces(*piece.Accesoriu.TableCulori, facts);
            TakeColourCode(run, *piece.Accesoriu.TableCulori, pending);
        }
    } else if (!hasOwnColours) {
        ReadBaseColour(run, pending);
    }
    if (facts.OptiPtConsum != tacNu)
        pending.Date.OptiPtConsum = facts.OptiPtConsum;
}
