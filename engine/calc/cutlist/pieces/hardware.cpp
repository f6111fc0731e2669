#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/core/variables.h"
#include "engine/design/hardware-sets/hardware_rows.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/design/parts/reading_order.h"
#include "engine/functions/tables.h"
#include "engine/vocabulary/sides.h"
#include "foundation/data/field_values.h"
#include "foundation/numbers/rounding.h"
#include "foundation/text/lists.h"

#include <QRegularExpression>

namespace {

/// Rods have no profile record; this is the depth that drawings give them.
constexpr double DepthOfRod = 20;

/// Where the pins and gears stand on the rod of the current row, from its start, and what they are.
void CotePieseTijaCremon(const TCutListRun& run, TZDClientDataSet& set, const TDataSet& rodRow,
                         TDate_DimDebGen& details) {
    const TCurrentRow rod(rodRow);
    if (rod.Text("TipArticol") != u"TijaCremon")
        return;
    QLocale numbers = run.Engine.VarOV().AFormatSettings;
    numbers.setNumberOptions(QLocale::OmitGroupSeparator);
    QStringList places, pieces;
    ForEachHardwareRow(&set, [&](const TDataSet& row) {
        const TCurrentRow piece(row);
        const double place = (piece.Real("X1DirCeasPeFalt") - rod.Real("X1DirCeasPeFalt")) *
                             (rod.Whole("Dir1Piesa") == 0 ? 1 : -1);
        const QString type = piece.Text("TipArticol");
        if ((type == u"PinPeTija" || type == u"Cremon") && piece.Real("Cantitate") > 0 &&
            piece.IsMarked("CanatInactiv") == rod.IsMarked("CanatInactiv") &&
            piece.Text("PozProfilRO") == rod.Text("PozProfilRO") && place > 0 &&
            place < rod.Real("LungDinDesen")) {
            places << numbers.toString(place, 'f', 1);
            pieces << piece.Text("Cod") + ", " + piece.Text("Denumire");
        }
    });
    details.CotePeProfil = places.join("\r\n");
    details.PiesePeProfil = pieces.join("\r\n").trimmed();
}

void AdaugaPiesaDinDesen(TCutListRun& run, const TOchi& owner, const TDataSet& setRow) {
    const TDateGenerale_DimDebGen& DG = run.DG;
    const TCurrentRow row(setRow);
    const TOchi* leaf =
        row.IsMarked("CanatInactiv") ? owner.OchiInactivOricare() : owner.OchiActivOricare();
    const TPozitieProfilSDSJ side = PozProfilDinPozitieProfilRO(row.Text("PozProfilRO"));

    TPiesaDebitare piece = run.NewPiece();
    TDate_DimDebGen details;
    piece.Ordine = odFeronerieDinDesen;
    piece.Cod = row.Text("Cod");
    if (TDataSet* articles = run.Tab.cdsArticoleFeronerie;
        FindRow(articles, "Cod_Mag", {piece.Cod})) {
        piece.Denumire = CitesteCampString(*articles, "Denumire");
        details.OptiPtConsum = MarcajXBInValoare(CitesteCampString(*articles, "OptiPtConsum"));
    }
    piece.UM = run.RS.rsUM_ML;
    piece.PozProfilSimplu =
        PozitieProfilTradus(run.RS, PozitieProfilRO(side, IsSeenFromOutside(*DG.FerUsa)));
    piece.PozProfil =
        NrPrimeiUmpluturiStr(*DG.FerUsa, leaf ? leaf : &owner, false, side) + piece.PozProfilSimplu;
    piece.Dim = TDimensiuni_DimDebGen::Plain(row.Real("LungDinDesen"), DepthOfRod);
    piece.Sertare = {.ID_Sertar = DG.ID_CCV, .ID_Rama = DG.ID_CCV, .GrupaInSertar = 21};
    CotePieseTijaCremon(run, *owner.FcdsSetFer, setRow, details);
    AdaugaRandDimDebGen(run, piece, details);
}

/// Between commas, blanks or line breaks, or in double quotes.
QStringList MembersOfGroup(const TDataSet& group, bool opensInward) {
    static const QRegularExpression item(R"re("([^"]*)"|([^,\s]+))re");
    const QString list = CitesteCampString(group, "Functii") + '\n' +
                         CitesteCampString(group, opensInward ? "GrupaCcvInt" : "GrupaCcvExt");
    QStringList members;
    for (const QRegularExpressionMatch& match : item.globalMatch(list))
        if (const QString code = match.captured(match.lastCapturedIndex()).trimmed();
            !code.isEmpty())
            members << code;
    return members;
}

/// The articles of one row of a hardware set.
class TSetRowPieces {
public:
    TSetRowPieces(TCutListRun& run, TOchi& opening, const TDataSet& row)
        : FRun(run), FOpening(opening), FRow(row),
          FSide(PozitieLaturaDupaCampulLaturaFero(FRow.Text("Latura"), opening)) {
        if (FSide == ppNu)
            FSide = ppSus;
    }

    void Write();

private:
    bool GoTo(const QString& code) const { return FindRow(&FArticles, "Cod_Mag", {code}); }
    bool IsCutToSize() const { return CitesteCampBoolean(FArticles, "Variabil"); }
    QString Name() const { return FRun.TraduceDenumireDebitare(FArticle.Text("Denumire")); }
    bool Suits(const TLocFeronerie& bar, const QString& column, const QString& message) const;
    void CheckProfiles() const;
    void AdaugaPiesaFeronerie(bool isModified) const;

    TCutListRun& FRun;
    TOchi& FOpening;
    const TCurrentRow FRow;
    TPozitieProfilSDSJ FSide;
    TDataSet& FArticles = *FRun.Tab.cdsArticoleFeronerie;
    const TCurrentRow FArticle{FArticles};
    const int FQuantity = ClampedInt(RotunjesteLaCifra(FRow.Real("Cantitate"), 0));
};

void TSetRowPieces::Write() {
    const bool isModified = FRow.Real("CantitateInit") != FRow.Real("Cantitate");
    if (GoTo(FRow.Text("Cod"))) {
        CheckProfiles();
        if (FArticle.Text("Utilizare") != u"!GROUP") {
            AdaugaPiesaFeronerie(isModified);
        } else if (IsCutToSize() && FQuantity != 0) {
            for (const QString& member : MembersOfGroup(FArticles, FOpening.FDeschidereInterior)) {
                if (GoTo(member)) {
                    CheckProfiles();
                    AdaugaPiesaFeronerie(isModified);
                }
            }
        }
    }
    for (const QString& keep : CreeazaListaDinText(FRow.Text("CoduriBlocatori").trimmed()))
        if (GoTo(keep))
            AdaugaPiesaFeronerie(false);
}

bool TSetRowPieces::Suits(const TLocFeronerie& bar, const QString& column,
                          const QString& message) const {
    if (TextAcceptatDeListaText(ProfilLangaFeronerie(bar).Cod,
                                CitesteCampString(FArticles, column)))
        return true;
    const TProfil& top = bar.Canat.ProfilSus();
    FRun.Report(message, {FArticle.Text("Cod_Mag") + "  " + Name(), top.Cod + "  " + top.Denumire});
    return false;
}

void TSetRowPieces::CheckProfiles() const {
    if (Suits({*FOpening.Rama()->Ochi(), FSide}, "CerceveleAcceptate",
              FRun.RS.rsArticolFeronerieXIncompCuCcvX))
        Suits(LocFeronerie(FOpening, FRow.Text("Latura"), FRow.IsMarked("CanatInactiv")),
              "TocuriAcceptate", FRun.RS.rsArticolFeronerieXIncompCuTocSauBndX);
}

/// The articles' current row, if it is cut to size.
void TSetRowPieces::AdaugaPiesaFeronerie(bool isModified) const {
    if (!IsCutToSize() || FQuantity == 0)
        return;
    const TDateGenerale_DimDebGen& DG = FRun.DG;
    TPiesaDebitare piece = FRun.NewPiece();
    piece.Ordine = odSetFeronerie;
    piece.TipProfil = "Feronerie";
    piece.Excluderi = false;
    piece.Feronerie = NrPrimeiUmpluturiStr(*DG.FerUsa, &FOpening, false, FSide) + "  " +
                      FArticle.Text("Cod_Mag") + ' ' + Name();
    piece.Culoare = FArticle.Text("Culoare");
    piece.UM = FArticle.Text("UM");
    piece.Cantitate = FQuantity;
    piece.NrRama = 0;
    piece.PozProfil = piece.PozProfilSimplu = {};
    piece.Sertare = {.ID_Sertar = DG.ID_FerUsa, .ID_Rama = DG.ID_FerUsa, .ID_FerUsa = DG.ID_FerUsa};
    AdaugaRandDimDebGen(FRun, piece, {.FeronerieModif = isModified});
}

} // namespace

void AdaugaPieseFeronerieDinDesen(TCutListRun& run, const TRama& sash) {
    const TOchi& owner = *sash.FParinteOchi;
    ForEachHardwareRow(owner.FcdsSetFer.get(), [&](const TDataSet& row) {
        if (TCurrentRow(row).Text("UM") == u"ml" && TCurrentRow(row).Real("LungDinDesen") > 0)
            AdaugaPiesaDinDesen(run, owner, row);
    });
}

void AdaugaPieseSetFeronerie(TCutListRun& run, TOchi& opening) {
    ForEachHardwareRow(opening.FcdsSetFer.get(),
                       [&](const TDataSet& row) { TSetRowPieces(run, opening, row).Write(); });
}
