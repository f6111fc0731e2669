/*
 * Enters the hardware of a sash that opens, row by row from its set, with the labour of fitting
 * it. A row names an article or a group whose members are entered in its stead, and its keeps
 * follow with the same quantity and place. Methods share the row in hand, its place and the cursor
 * of the article table, which must be on the article when they are called. Link lists run before
 * the article is entered and can refuse it, so the article is looked up again afterwards.
 */
#include "engine/calc/consumption/items/hardware.h"

#include "engine/calc/consumption/items/profile_walk.h"
#include "engine/calc/consumption/order/run.h"
#include "engine/design/hardware-choice/sash_to_equip.h"
#include "engine/design/hardware-choice/size_ranges.h"
#include "engine/design/hardware-sets/hardware_sides.h"
#include "engine/model/window.h"
#include "engine/vocabulary/opening_codes.h"
#include "foundation/text/lists.h"

namespace {

/// A row of a sash's set.
struct TFittedArticle {
    QString Cod;
    double Cantitate = 0;
    double LungDinDesen = 0;
    QString Latura;
    QString UM;
    bool CanatInactiv = false;
    QString CoduriBlocatori;
};

// Makes an article sold by the metre on a side count as 0. It differs from a length of 0, which
// Add reports.
constexpr double NoLengthFromDrawing = -100000;

bool IsMetre(const QString& unit) {
    return unit.compare("ml", Qt::CaseInsensitive) == 0;
}

// The rows are copied before any is used, so later steps do not depend on the cursor of the set,
// which ends past its last row. Rows with a quantity of 0 are left out.
std::vector<TFittedArticle> FittedArticles(TDataSet& set) {
    std::vector<TFittedArticle> articles;
    const TCurrentRow row(set);
    for (set.First(); !set.Eof(); set.Next()) {
        if (row.Real("Cantitate") != 0) {
            articles.push_back({row.Text("Cod"), row.Real("Cantitate"), row.Real("LungDinDesen"),
                                row.Text("Latura"), row.Text("UM"),
                                CitesteCampBoolean(set, "CanatInactiv"),
                                row.Text("CoduriBlocatori")});
        }
    }
    return articles;
}

class TSashHardware {
public:
    TSashHardware(TConsumptionRun& run, TOchi& opening)
        : FRun(run), FArticles(*run.Tab.cdsArticoleFeronerie), FOpening(opening),
          FWindow(*opening.FParinteFereastraUsa) {}

    void Add() {
        // True means that an article in the window's colour is still wanted. LookForColour clears
        // it on the first match, so the message after the loop comes at most once.
        FLacksColour = NeedsArticleInColour();
        for (const TFittedArticle& fitted : FittedArticles(*FOpening.FcdsSetFer)) {
            FFitted = fitted;
            FPlace.emplace(LocFeronerie(FOpening, fitted.Latura, fitted.CanatInactiv));
            // This is reported but does not stop the row; sold by the metre, the article then gets
            // a quantity of 0.
            if (IsMetre(fitted.UM) && FPlace->Latura != ppNu && fitted.LungDinDesen == 0)
                FRun.Tell(fitted.Cod + ": cdsSetFer.LungDinDesen = 0");
            // Keeps are skipped when their article is unknown. FFitted and FPlace are unchanged,
            // so they take its quantity and side.
            if (ConsumArticolFeronerieCuGrup(fitted.Cod))
                for (const QString& keep : CodesOnLines(fitted.CoduriBlocatori))
                    ConsumArticolFeronerieCuGrup(keep);
        }
        if (FLacksColour) {
            FRun.Tell(FRun.RS.rsNuSaGasitNiciUnArticolFeronerieDeCuloareaX,
                      {FWindow.FCuloareFeronerieImplicita});
        }
    }

private:
    bool NeedsArticleInColour() const {
        // Nothing is wanted without a default colour, for an inactive opening or for type CF.
        // Otherwise it is, unless the list of sets has this set and marks it to ignore the lack.
        if (FWindow.FCuloareFeronerieImplicita.isEmpty() || !FOpening.FActiv ||
            FOpening.OpeningType() == "CF")
            return false;
        const auto& [opening, kind, brand, set] = FOpening.FFeronerie;
        TDataSet& sets = *FRun.Tab.cdsListaSeturi;
        return !(FindRow(sets, "Deschidere;FU;Marca;SetF",
                         {DeschidereStDrX_RO(opening), kind, brand, set}) &&
                 CitesteCampBoolean(sets, "IgnoraLipsaArtCulImpl"));
    }

    /// False when there is no such article.
    bool ConsumArticolFeronerieCuGrup(const QString& code) {
        if (!FindHardwareArticle(FArticles, code)) {
            FRun.Tell(FRun.RS.rsArticolFeronerieInexistent, {code});
            return false;
        }
        const TCurrentRow row(FArticles);
        LookForColour();
        // A group is not entered itself. For it Functii holds codes of members, not links, and a
        // second list depends on whether the sash opens inwards.
        if (row.Text("Utilizare") != "!GROUP") {
            AdaugaArticolFeronerie();
            return true;
        }
        const QString members =
            row.Text("Functii") + "\n" +
            row.Text(FOpening.FDeschidereInterior ? "GrupaCcvInt" : "GrupaCcvExt");
        for (const QString& member : CodesOnLines(members)) {
            // The member codes were copied above, as this lookup leaves the group's row. Members
            // are not opened as groups again, and an unknown one is reported without stopping the
            // rest.
            if (!FindRow(FArticles, "Cod_Mag", {member})) {
                FRun.Tell(FRun.RS.rsArticolFeronerieInexistent, {member});
                continue;
            }
            LookForColour();
            AdaugaArticolFeronerie();
        }
        return true;
    }

    /// In the current row.
    void LookForColour() {
        if (TextInListaSeparata(TCurrentRow(FArticles).Text("Culoare"),
                                FWindow.FCuloareFeronerieImplicita))
            FLacksColour = false;
    }

    void CheckFit(const char* column, const TProfil& profile, const QString& message) const {
        const TCurrentRow row(FArticles);
        // A misfit is only reported, and the article is still entered.
        if (!TextAcceptatDeListaText(profile.Cod, row.Text(column))) {
            FRun.Tell(message, {row.Text("Cod_Mag") + "  " + row.Text("Denumire"),
                                profile.Cod + "  " + profile.Denumire});
        }
    }

    double QuantityOfOnePiece() const {
        // A length of 1200 with a quantity of 2 gives 1200 * 2 / 1000 = 2.4 m. Without a side, or
        // in another unit, the set's quantity is taken as it is. The unit is the article's own,
        // not the one in the set.
        if (!IsMetre(TCurrentRow(FArticles).Text("UM")) || FFitted.Latura.isEmpty())
            return FFitted.Cantitate;
        return FFitted.LungDinDesen == NoLengthFromDrawing
                   ? 0
                   : FFitted.LungDinDesen * FFitted.Cantitate / 1000;
    }

    /// Of the article's row; none when the catalogue lacks it, which is reported.
    std::optional<QString> CitesteManopera() const {
        const TCurrentRow row(FArticles);
        QString code = row.Text(FOpening.OpeningProduct() == "Fereastra" ? "CodManoperaFer"
                                                                         : "CodManoperaUsa");
        // An article without a labour code takes M18. If the code found is not in the labour
        // table, the article is entered without labour.
        if (code.isEmpty())
            code = "M18";
        if (FindRow(*FRun.Tab.cdsManopera, "Cod_Mag", {code}))
            return code;
        FRun.Tell(row.Text("Cod_Mag") + ": " + FormatText(FRun.RS.rsManoperaXNedefinita, {code}));
        return {};
    }

    /// That of the current row, unless its link list refuses.
    void AdaugaArticolFeronerie() {
        const TCurrentRow row(FArticles);
        const QString code = row.Text("Cod_Mag");
        const std::optional<QString> labour = CitesteManopera();
        CheckFit("CerceveleAcceptate", FOpening.FRama->ProfilSus(),
                 FRun.RS.rsArticolFeronerieXIncompCuCcvX);
        CheckFit("TocuriAcceptate", ProfilLangaFeronerie(*FPlace),
                 FRun.RS.rsArticolFeronerieXIncompCuTocSauBndX);

        const double quantity = FWindow.NrBucatiTotal() * QuantityOfOnePiece();
        const double pieces = FWindow.NrBucatiTotal() * FFitted.Cantitate;
        // A row without a side is passed on as the top one. Quantity and pieces already cover all
        // windows, and differ for articles by the metre.
        const THardwareLinks links{
            .Table = &FRun.Profile_Cod,
            .TablePret = FRun.Tab.cdsProfilePreturi,
            .Table2 = &FArticles,
            .Ochi = &FPlace->Canat,
            .PozitiePr = FPlace->Latura == ppNu ? ppSus : FPlace->Latura,
            .Cant = quantity,
            .NrBuc = pieces,
            .CodApelant = code,
            .TellChoice = [this, colour = row.Text("Culoare")](TScriptValues& values) {
                // The colour is captured by value, because the cursor may have moved by the time a
                // script asks.
                Sash().TellArticle(values, {FFitted.CanatInactiv, FPlace->Latura}, colour);
            }};
        // A refusal drops both the article and its labour. The list may have moved the cursor, so
        // the row is found again by the code kept above.
        if (!FRun.Links.PrelucreazaLegaturiFeronerie(row.Text("Functii"), FRun.Caller(code),
                                                     links) ||
            !FindHardwareArticle(FArticles, code))
            return;
        AddHardwareArticle(FRun, quantity, pieces, -1); // its labour carries the minutes
        if (labour && FindHardwareArticle(FArticles, code))
            AddFitting(*labour, quantity, pieces);
    }

    const TSashToEquip& Sash() {
        // Built on the first question and then kept, so later articles of this opening share it.
        if (!FSash)
            FSash.emplace(SashOfSet(FOpening));
        return *FSash;
    }

    void AddFitting(const QString& code, double quantity, double pieces) {
        TZDClientDataSet& labour = *FRun.Tab.cdsManopera;
        // Other labour rows may have been visited since CitesteManopera, so the row is found
        // again. The article's row must be current as well.
        FindRow(labour, "Cod_Mag", {code});
        const TCurrentRow article(FArticles), work(labour);
        TLegaturi& links = FRun.Links;
        // Labour is entered under its own categories; the former ones return when the method ends.
        const QScopedValueRollback category(links.CategorieConsumExtern,
                                            work.Text("CategorieConsum"));
        const QScopedValueRollback central(links.CatCentralizMontajExtern,
                                           work.Text("CatCentralizMontaj"));
        // Lives to the end of the method, so that Add runs while it is in force, and is made just
        // for articles with T as their place of fitting.
        std::optional<TOfFrame> onFrame;
        if (article.Text("LocMontaj") == "T")
            onFrame.emplace(links, *FOpening.RamaInCareEste());
        const TPretInValuta price = PriceOfMinute(links, labour);
        // The minutes follow the quantity: 4 pieces at 3 minutes give 12, and for an article by
        // the metre they are minutes per metre.
        FRun.Add({.Cod = code,
                  .Denumire = work.Text("Denumire"),
                  .UM = "min",
                  .Cantitate = quantity * article.Real("MinuteManopera"),
                  .NrBuc = pieces,
                  .PretCuTaxe = price.Pret,
                  .Valuta = price.Valuta,
                  .TabelOrigine = &labour,
                  .MinuteNormare = article.Real("MinuteNormare")});
    }

    TConsumptionRun& FRun;
    TZDClientDataSet& FArticles;
    TOchi& FOpening;
    TFereastraUsa& FWindow;
    bool FLacksColour = false; ///< no article has had the window's colour of hardware yet
    TFittedArticle FFitted;    ///< the row in hand, and where it lies
    // Set by Add for each row before any article is entered, as the methods below it use it
    // unchecked.
    std::optional<TLocFeronerie> FPlace;
    std::optional<TSashToEquip> FSash; ///< once a script asks about it
};

} // namespace

void ConsumFeronerieOchi(TConsumptionRun& run, TOchi& opening) {
    // A fixed pane, or one whose set is absent or not open, gets no hardware.
    if (opening.FModDeschidere != mdFIX && opening.FcdsSetFer && opening.FcdsSetFer->Active())
        TSashHardware(run, opening).Add();
}

bool FindHardwareArticle(TDataSet& articles, const QString& code) {
    // The present code goes before the old one, so the row found can have another Cod_Mag than was
    // asked for. An empty code is not sought among the old ones, where it would match a row that
    // has none.
    return FindRow(articles, "Cod_Mag", {code}) ||
           (!code.isEmpty() && FindRow(articles, "Cod_MagVechi", {code}));
}

void AddHardwareArticle(TConsumptionRun& run, double quantity, double pieces, double minutes) {
    TZDClientDataSet& articles = *run.Tab.cdsArticoleFeronerie;
    // The caller must have put the cursor on the article, as no code is passed to find it by.
    const TCurrentRow row(articles);
    const TPretInValuta price = PretCuTaxeV(articles);
    run.Add({.Cod = row.Text("Cod_Mag"),
             .Culoare = row.Text("Culoare"),
             .Denumire = row.Text("Denumire"),
             .UM = row.Text("UM"),
             .Cantitate = quantity,
             .NrBuc = pieces,
             .PretCuTaxe = price.Pret,
             .Valuta = price.Valuta,
             .TabelOrigine = &articles,
             .MinuteNormare = minutes});
}

// Spaces around a code are cut and blank lines dropped, so empty text gives an empty list and the
// loops over it do nothing.
QStringList CodesOnLines(const QString& text) {
    QStringList codes;
    for (const QString& line : CreeazaListaDinText(text))
        if (const QString code = line.trimmed(); !code.isEmpty())
            codes << code;
    return codes;
}
