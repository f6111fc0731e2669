#include "engine/calc/cutlist/rows/row_writer.h"

#include "engine/calc/cutlist/rows/row_columns.h"
#include "engine/core/tables/listing_tables.h"
#include "engine/core/tables/working_tables.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/functions/series.h"
#include "engine/model/order.h"
#include "engine/rules/links/link_rules.h"
#include "engine/rules/script-hosts/cutting_script.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/data/editing.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"

#include <limits>

namespace {

/// The kind of fixing for which a mullion's end is notched and welded.
constexpr int NotchedFixing = 10;
/// Steels stand last in the list of pictures.
constexpr int OrdineOfSteel = std::numeric_limits<int>::max();

TDimProfilLaAdaugare SizeAsGiven(const TPiesaDebitare& piece, const TDate_DimDebGen& details) {
    TDimProfilLaAdaugare size;
    static_cast<TDimensiuni_DimDebGen&>(size) = piece.Dim;
    size.LungPOrig = piece.Dim.LungP;
    size.LungO_Nerotunjit = piece.Dim.LungO;
    size.LungBandouFrezat = details.LungBandouFrezat;
    size.ImbinareA = piece.ImbinareA;
    size.ImbinareB = piece.ImbinareB;
    size.UBeta1 = details.UBeta1;
    size.UBeta2 = details.UBeta2;
    return size;
}

/// All steels of a bar have one length, with the allowance of the first.
void ChooseSteelsToCut(TPendingPiece& pending) {
    TArrayOfTCodOtelDXF& steels = pending.Piece.Otel;
    if (pending.Piece.Excluderi)
        std::erase_if(steels, [](const TCodOtelDXF& steel) { return steel.ExDebitare; });
    if (!steels.empty())
        for (double* length : {&pending.Size.LungO, &pending.Size.LungO_Nerotunjit})
            AdaugaDeviatiiDebitare(*length, steels[0].DeviatieDebitareMMperM,
                                   steels[0].DeviatieDebitare, false);
}

void RoundForSaw(const TSetariOV& settings, TPendingPiece& pending) {
    TDimProfilLaAdaugare& size = pending.Size;
    const int digit = settings.SetariDiverse_RotunjireDimDebitare ? 0 : -2;
    for (double* length :
         {&size.LungP, &size.LungPTotal, &size.LungO, &size.LungO_Nerotunjit,
          &size.LungBandouFrezat, &pending.Piece.CotaManerP, &pending.Piece.CotaManerO})
        *length = RotunjesteLaCifra(*length, digit);
    for (double* angle : {&size.UnghiA, &size.UnghiB, &size.UBeta1, &size.UBeta2})
        *angle = RotunjesteLaCifra(*angle, -1);
    for (double* angle : {&size.UnghiA, &size.UnghiB})
        if (IsWithin(*angle, 0, 0.01))
            *angle = 90;
    if (pending.Piece.Otel.empty() || size.LungO <= 0) {
        pending.Piece.Otel.clear();
        size.LungO = size.LungO_Nerotunjit = 0;
    }
}

void ShowEnds(const TProfil& profile, bool isTurned, TDimProfilLaAdaugare& size) {
    if (profile.TipPrindere1 == NotchedFixing)
        size.UnghiA = NotchedEnd;
    if (profile.TipPrindere2 == NotchedFixing)
        size.UnghiB = NotchedEnd;
    size.Unghi1 = size.UnghiA;
    size.Unghi2 = size.UnghiB;
    if (isTurned) {
        std::swap(size.Unghi1, size.Unghi2);
        std::swap(size.UBeta1, size.UBeta2);
    }
}

void AskSupplyRule(TCutListRun& run, TPendingPiece& pending) {
    TSupplyTerms terms{.OptiPtConsum = pending.Date.OptiPtConsum};
    run.Engine.Legaturi().FunctieTermenAprovizionareProfil(&pending.Profil, terms,
                                                           pending.Date.TabelOrigine, run.DG.Nod);
    pending.Date.OptiPtConsum = terms.OptiPtConsum;
}

/// The plant's script may change the row before it is posted.
void RuleazaScriptDebitareRand(TCutListRun& run, const TProfil& profile) {
    if (run.Setari.Debitare_Script.isEmpty())
        return;
    ReportScriptMessages(
        run, run.RS.rsScriptDebitareDetaliata + ": " + profile.Cod + ", " + profile.Denumire,
        run.Engine.ScriptDeb().Execute(run.Setari.Debitare_Script, run.DG.FerUsa,
                                       run.Tab.cdsProfile, &run.CutRows.Table));
}

std::optional<QString> AppendRows(TCutListRun& run, const TPendingPiece& pending) {
    const TPiesaDebitare& piece = pending.Piece;
    const TTipImpartPrInDebLaBara division = pending.Facts.ImpartPrInDebLaBara;
    const bool rowForEachCopy = run.Options.swCuID || division == tipBara;
    const bool countsOneCopy = rowForEachCopy || run.DG.Comanda->FSeGenereazaDocumenteAccesoriu;
    TRowOfPiece row{.Copies = rowForEachCopy ? piece.NrBuc : 1,
                    .NrBucati =
                        ClampedInt(double(piece.Cantitate) * (countsOneCopy ? 1 : piece.NrBuc))};
    const TBarKind bars{piece.Cod, piece.Culoare, pending.Facts.LongestBar()};
    TDataSet& table = run.CutRows.Table;
    std::optional<QString> machineCode;
    for (; row.Copy < row.Copies; ++row.Copy) {
        const auto parts = run.Divider.Divide(pending.Size, division, bars);
        row.Parts = int(parts.size());
        for (const TDimProfilLaAdaugare& part : parts) {
            table.Append();
            FillCutRow(run, pending, part, row);
            RuleazaScriptDebitareRand(run, pending.Profil);
            machineCode = table.FieldByName("CodMasina").AsString();
            SalveazaInregistrare(table);
            table.SetFiltered(false); // a script that leaves a filter hides no piece from the saw
        }
    }
    return machineCode;
}

// The list of pictures

QString NamedPictureOfAccessory(const TCutListRun& run, const TPendingPiece& pending) {
    const TPiesaDebitare& piece = pending.Piece;
    QString name;
    if (FindRow(run.Tab.cdsAccesorii, "Denumire", {piece.Denumire}))
        name = CitesteCampString(*run.Tab.cdsAccesorii, "DbImage");
    TDataSet* articles = pending.Date.TabelOrigine;
    if (name.isEmpty() &&
        (FindRow(articles, "Cod_Mag;CategorieCuloare", {piece.Cod, piece.CatCuloare}) ||
         FindRow(articles, "Cod_Mag", {piece.Cod})))
        name = CitesteCampString(*articles, "DbImage");
    return name;
}

struct TListedPicture {
    int Ordine;
    QString Serie, Cod, Culoare;
};

/// `namedFile` is asked only for an article that isn't listed yet; none passes it over.
template <class TNamedFile>
void ListPicture(TCutListRun& run, const TListedPicture& picture, TNamedFile namedFile) {
    const QString key =
        QString::number(picture.Ordine) + '\n' + picture.Cod + '\n' + picture.Culoare;
    if (picture.Cod.isEmpty() || (picture.Serie.isEmpty() && picture.Ordine != odAccesoriu) ||
        run.ListedPictures.contains(key))
        return;
    const std::optional<QString> named = namedFile();
    if (!named)
        return;
    run.ListedPictures.insert(key);
    TRowFiller row(run.Engine.DateList().cdsImaginiProfileList);
    row.Table.Append();
    row.Set({{"Ordine", picture.Ordine},
             {"SerieProfile", picture.Serie},
             {"Culoare", picture.Culoare},
             {"Cod", picture.Cod}});
    const QString file = "Images\\" + PrImgFileName(picture.Cod, run.DG.DefaultPrImgFolder, *named);
    if (TFolderCache& files = run.Engine.DateCache(); files.FileExists(file))
        row.Set("Imagine", files.OpenFile(file));
    row.Table.Post();
}

void ListPictures(TCutListRun& run, const TPendingPiece& pending) {
    const TPiesaDebitare& piece = pending.Piece;
    ListPicture(run, {piece.Ordine, piece.Serie, piece.Cod, piece.Culoare}, [&] {
        return piece.Ordine == odAccesoriu ? NamedPictureOfAccessory(run, pending)
                                           : pending.Facts.DbImage;
    });
    for (const TCodOtelDXF& steel : piece.Otel)
        ListPicture(run, {OrdineOfSteel, piece.Serie, steel.Cod, {}}, [&] {
            return FindRow(run.Tab.cdsProfile, "Cod_Mag", {steel.Cod})
                       ? std::optional(CitesteCampString(*run.Tab.cdsProfile, "DbImage"))
                       : std::nullopt;
        });
}

} // namespace

std::optional<QString> AdaugaRandDimDebGen(TCutListRun& run, TPiesaDebitare piece, TProfil& profile,
                                           TDate_DimDebGen& details) {
    profile.ExDebitare = false;
    if (!piece.Dim.IsFinite()) {
        run.Report("%s: its length can't be calculated", {piece.Cod});
        return std::nullopt;
    }
    piece.Denumire = run.TraduceDenumireDebitare(piece.Denumire);
    for (TCodOtelDXF& steel : piece.Otel)
        steel.Denumire = run.TraduceDenumireDebitare(steel.Denumire);

    TPendingPiece pending{std::move(piece), profile, details};
    pending.Size = SizeAsGiven(pending.Piece, details);
    const auto isRemoved = [&](const QString& article) {
        return run.Consumed.IsNextRemovedByHand(article, pending.Piece, details);
    };
    std::erase_if(pending.Piece.Otel,
                  [&](const TCodOtelDXF& steel) { return isRemoved(steel.Cod); });
    if (isRemoved(pending.Piece.Cod) || !ReadArticle(run, pending))
        return std::nullopt;
    ChooseSteelsToCut(pending);
    RoundForSaw(run.Setari, pending);
    ShowEnds(profile, run.DG.swInversareProfilIntExt, pending.Size);
    ReadColour(run, pending);
    AskSupplyRule(run, pending);

    std::optional<QString> machineCode = AppendRows(run, pending);
    if (machineCode)
        ListPictures(run, pending);
    return machineCode;
}

void AdaugaRandDimDebGen(TCutListRun& run, TPiesaDebitare piece, TDate_DimDebGen details) {
    TProfil none;
    AdaugaRandDimDebGen(run, std::move(piece), none, details);
}

void ReportScriptMessages(const TCutListRun& run, const QString& subject,
                          const TScriptMessages& messages) {
    if (!messages.ErrorMsg.isEmpty())
        run.Report(subject + ": " + messages.ErrorMsg + " (at " + messages.ErrorPos + " in '" +
                   messages.ErrorUnit + "')");
    if (!messages.WarningMsg.isEmpty())
        run.Report(subject + ": " + messages.WarningMsg);
}
