/*
 * Enters the glazing bars of a pane as metres or as fields, then the tees, crosses and ends that
 * join them. The constructor picks the tables for applied or inner bars and sums the lengths, and
 * the other methods rely on those sums. Each article is built from the current row of the article
 * table, so a lookup must come right before it is read. Articles then pass through one place that
 * enters them and runs their link list.
 */
#include "engine/calc/consumption/items/glazing_bars.h"

#include "engine/calc/consumption/order/run.h"
#include "engine/design/parts/reading_order.h"
#include "engine/functions/colours.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/window.h"
#include "engine/vocabulary/names.h"

namespace {

/// The name and the code of bars whose two faces differ.
std::pair<QString, QString> TwoColours(const TCuloare& first, const TCuloare& second) {
    // A suffix shared by both faces is written once: codes A and B with suffix X give ABX, and
    // with suffixes X and Y they give ABXY.
    QString code = first.CodCuloare + second.CodCuloare + first.SufixCodCuloare;
    if (second.SufixCodCuloare != first.SufixCodCuloare)
        code += second.SufixCodCuloare;
    return {first.Culoare + ";" + second.Culoare, code};
}

class TBarsOfPane {
public:
    TBarsOfPane(TConsumptionRun& run, const TSprosuri& bars)
        : FRun(run), FBars(bars), FIsApplied(bars.FTip == tsAPLICAT),
          FArticles(FIsApplied ? *run.Tab.cdsSprAplPr : *run.Tab.cdsSprIntPr),
          FColours(FIsApplied ? *run.Tab.cdsSprAplCul : *run.Tab.cdsSprIntCul),
          FPieces(bars.FParinteOchi->FParinteFereastraUsa->NrBucatiTotal()) {
        int level = 0;
        // Lengths are those of one pane, in millimetres. A level bar also adds 1 to the count, as
        // Oriz is true for it.
        for (const TSpros& bar : bars.FItem) {
            (bar.Oriz ? FLevelLength : FUprightLength) += bar.Capat2() - bar.Capat1();
            level += bar.Oriz;
        }
        // The bars are taken as a full grid: 1 level bar and 2 uprights make 2 * 3 = 6 fields, and
        // no bars make 1.
        FFields = (level + 1) * (bars.Count() - level + 1);
    }

    void AddBars() {
        if (!FIsApplied) {
            ConsumProfilSpros(
                FBars.FCod, {FBars.FCuloare, HasTwoColours() ? FBars.FCuloareExt : FBars.FCuloare});
        } else if (FacesDiffer() || FBars.FCod != FBars.FCodExt) {
            // Applied bars lie on both faces. Faces that differ in colour or code are entered one
            // by one, and equal ones as a single article of twice the length.
            ConsumProfilSpros(FBars.FCod, {FBars.FCuloareInt, FBars.FCuloareInt});
            ConsumProfilSpros(FBars.FCodExt, {FBars.FCuloareExt, FBars.FCuloareExt});
        } else {
            ConsumProfilSpros(FBars.FCod, {FBars.FCuloareInt, FBars.FCuloareInt}, 2);
        }
    }

    void AddJoints() {
        if (!FIsApplied)
            return AddJointsOf(FBars.FCod, {FBars.FCuloare}, 1);
        // Faces of different colours get one set of joints per colour, and equal ones a double set
        // of one colour.
        if (FacesDiffer())
            AddJointsOf(FBars.FCod, {FBars.FCuloareInt, FBars.FCuloareExt}, 1);
        else
            AddJointsOf(FBars.FCod, {FBars.FCuloareInt}, 2);
        // The lookup puts the cursor on the bar's row, from which the code of the inner bar is
        // then read. Those inner joints are entered once, without a colour.
        if (!FindArticle(FBars.FCod, FBars.FCuloareInt.CategorieCuloare))
            return;
        if (const QString inner = FRun.Links.CodSpIntPtSpApl(FArticles); !inner.isEmpty())
            AddJointsOf(inner, {TCuloare()}, 1);
    }

private:
    using TFaceColours = std::pair<TCuloare, TCuloare>;

    bool FacesDiffer() const { return FBars.FCuloareInt.Culoare != FBars.FCuloareExt.Culoare; }
    bool HasTwoColours() const { return !FIsApplied && FRun.Settings.SprosuriInterioareBicolore; }
    bool FindArticle(const QString& code, const QString& category) const {
        return FindRow(FArticles, "Cod_Mag;CategorieCuloare", {code, category});
    }

    void ConsumProfilSpros(const QString& code, const TFaceColours& colours, int faces = 1) {
        const auto dearerColour = [&](const QString& bar) {
            return LocateSprosCuCuloareCuPretMaiMare(FRun.Engine, FArticles, bar, colours,
                                                     FRun.NodTree);
        };
        // Finding the colour also leaves the cursor on the bar's row, which the next lines read.
        // Without a match nothing is entered.
        const std::optional<TCuloare> colour = dearerColour(code);
        if (!colour)
            return;
        // The code of the upright must be read before the level bars are entered and the cursor
        // moves on. Without such a code, one article takes both lengths.
        const QString upright = TCurrentRow(FArticles).Text("CodSprVertical");
        if (upright.isEmpty())
            return AdaugaArticolSpros(*colour, colours, faces * (FLevelLength + FUprightLength));
        AdaugaArticolSpros(*colour, colours, faces * FLevelLength);
        if (const std::optional<TCuloare> uprightColour = dearerColour(upright))
            AdaugaArticolSpros(*uprightColour, colours, faces * FUprightLength);
    }

    /// The current row, priced by its materials, for all pieces of the window.
    TArticolConsum ArticleOfRow(const TCuloare& colour, double amount) const {
        const TCurrentRow row(FArticles);
        // The amount is for one window: 2 m with a loss of 5 per cent in 3 pieces gives 3 * 1.05 *
        // 2 = 6.3.
        const double loss = row.Real("ProcentPierdere");
        return {.Cod = row.Text("Cod_Mag"),
                .Denumire = FRun.NameWithColour(row.Text("Denumire"), colour.Culoare),
                .UM = row.Text("UM"),
                .Cantitate = FPieces * ((1 + loss / 100) * amount),
                .NrBuc = FPieces,
                .Pierdere = loss,
                .PretCuTaxe = PretCuTaxe(FArticles),
                .Valuta = row.Text("Valuta"),
                .TabelOrigine = &FArticles};
    }

    void AddWithList(const TArticolConsum& article, const TCuloare& colour, double length,
                     double quantity) {
        // The list is copied first, so it does not depend on where the cursor stands after Add.
        // The profile made below carries just the code and the base colour.
        const QString list = TCurrentRow(FArticles).Text("Functii");
        FRun.Add(article);
        TProfil profile;
        profile.Cod = article.Cod;
        profile.CulBaza.LoadTCuloare(colour);
        FRun.Links.PrelucreazaLegaturiSprosuri(
            list, FRun.Caller(article.Cod + ", " + colour.CategorieCuloare),
            {&FArticles, &FColours, FBars.FParinteOchi, profile, length, quantity, FPieces,
             article.Cod});
    }

    void AdaugaArticolSpros(const TCuloare& colour, const TFaceColours& faces, double length) {
        using enum TTipCalculSprosuriInt;
        // The setting is for inner bars; applied ones go by their materials whatever it says.
        const TTipCalculSprosuriInt pricing = FIsApplied ? Materiale : FRun.TipPretSpInt();
        TArticolConsum article = ArticleOfRow(colour, length / 1000);
        article.TabelCulOrigine = &FColours;
        std::tie(article.Culoare, article.CodCuloare) =
            HasTwoColours()
                ? TwoColours(faces.first, faces.second)
                : std::pair(colour.Culoare, QString(colour.CodCuloare + colour.SufixCodCuloare));
        // By the metre, only the price changes and the loss stays in the quantity. By the field, 4
        // windows of 6 fields give 24 pieces, without loss, at the row's usual price.
        if (pricing == LaML) {
            article.PretCuTaxe = TCurrentRow(FArticles).Real("PretML");
        } else if (pricing == LaCamp) {
            article.Cantitate = FPieces * FFields;
            article.UM = "buc";
        }
        AddWithList(article, colour, length, FPieces);
    }

    void AddJointsOf(const QString& bar, const std::vector<TCuloare>& colours, int faces) {
        // The first colour chooses the codes for all of them, so the list must not be empty. The
        // codes are held here because entering a joint moves the cursor.
        const TGlazingBarJoints codes =
            FRun.Links.CodTeuCruceCapatDinSprosuri(FArticles, bar, colours[0].CategorieCuloare);
        const std::pair<QString, int> joints[] = {
            {codes.CodTeu, NrIntersectiiTeu(FBars)},
            {codes.CodCruce, NrIntersectiiCruce(FBars)},
            {codes.CodCapat, NrCapetiLaMargine(FBars) + NrCapetiInAer(FBars)}};
        for (const auto& [code, count] : joints)
            if (!code.isEmpty() && count > 0)
                for (const TCuloare& colour : colours)
                    AdaugaPiesaSpros(faces * count, code, colour);
    }

    void AdaugaPiesaSpros(int count, const QString& code, const TCuloare& colour) {
        // The row in the bar's colour category is preferred, then the one without a category. The
        // latter leaves the article's colour fields empty.
        const bool isInColour = FindArticle(code, colour.CategorieCuloare);
        if (!isInColour && !FindArticle(code, ""))
            return FRun.Tell(FRun.RS.rsNuExistaElementSp, {code + " " + colour.CategorieCuloare});
        TArticolConsum article = ArticleOfRow(colour, count);
        // The count of pieces follows the quantity, so it includes the row's loss and all windows.
        article.NrBuc = article.Cantitate;
        if (isInColour) {
            article.Culoare = colour.Culoare;
            article.CodCuloare = colour.CodCuloare;
        }
        AddWithList(article, colour, 0, article.Cantitate);
    }

    TConsumptionRun& FRun;
    const TSprosuri& FBars;
    bool FIsApplied;
    TZDClientDataSet& FArticles;
    TZDClientDataSet& FColours;
    double FPieces;
    double FLevelLength = 0, FUprightLength = 0;
    int FFields = 0; ///< that the bars divide the pane into
};

} // namespace

void ConsumSprosuri(TConsumptionRun& run, const TSprosuri& bars) {
    const TOchi& opening = *bars.FParinteOchi;
    const int number = NrUmplutura(*opening.FParinteFereastraUsa, opening);
    const TSubElement labelled(run.Links, "T" + WithDigits(number, 3) + "S");
    const QScopedValueRollback pane(run.Links.NrTermopan, QVariant(number));
    TBarsOfPane articles(run, bars);
    articles.AddBars();
    // The setting is tested for applied bars too, so with another pricing neither sort gets
    // joints.
    if (run.TipPretSpInt() == TTipCalculSprosuriInt::Materiale)
        articles.AddJoints();
}
