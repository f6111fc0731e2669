/*
 * Prices accessories that are hardware, components, installation articles or profiles.
 * ConsumAccesoriuArticol and ConsumAccesoriuProfil find the article's row, describe it with its
 * own price, and pass it to Sell. Sell runs the article's link list, adds the cost of what that
 * brought, forms the price where additions apply, and adds the article's own row last. The tables'
 * current rows are shared by these steps, so CostOfLinkedArticles puts them back after the list
 * has run.
 */
#include "engine/calc/consumption/accessories/accessory_in_hand.h"
#include "engine/calc/consumption/items/hardware.h"
#include "engine/design/totals/item_prices.h"
#include "engine/functions/series.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "engine/vocabulary/units.h"
#include "foundation/text/conversions.h"

// Articles of the catalogue's other tables that are sold as accessories.

namespace {

/// An article on its way to be sold. Its tables stand on its rows.
struct TSoldArticle {
    TArticolConsum Row;   ///< with its own price
    double FormedFor = 0; ///< how many of it the formed price is for
    // A percentage for the price formation alone; it doesn't change the quantity in Row.
    double LossInFormation = 0;
    std::function<void(const QString& list)> RunList = {};
};

/// Runs its list of what comes with it, and answers the cost for one in the order's currency.
double CostOfLinkedArticles(TConsumptionRun& run, const TSoldArticle& article) {
    TLegaturi& links = run.Links;
    TDataSet& table = *article.Row.TabelOrigine;
    TDataSet& prices = article.Row.TabelPretOrigine ? *article.Row.TabelPretOrigine : table;
    links.SetswSeCalculezaPretTotal(true); // also forgets the categories of an earlier accessory
    // Ends the totalling on the early return below as well.
    const auto stopTotal = qScopeGuard([&] { links.SetswSeCalculezaPretTotal(false); });
    const QString list = CitesteCampString(table, "FunctiiCaAcc");
    if (list.isEmpty() || !article.RunList)
        return 0;
    const QScopedValueRollback asAccessory(links.Context.FunctiiCaAcc, true);
    // The link rules may move both tables, while the callers go on reading their current rows.
    const TBookmark row = table.Bookmark(), priceRow = prices.Bookmark();
    article.RunList(list);
    table.GotoBookmark(row);
    // Tested first, as the price table may no longer have the row that was marked.
    if (prices.BookmarkValid(priceRow))
        prices.GotoBookmark(priceRow);
    // The total is for the whole quantity: 60 for a quantity of 4 gives 15 for one, and a quantity
    // of 0 gives 0. It is in the main currency until the next line converts it.
    double cost = PriceForEach(links.PretTotal, article.Row.Cantitate);
    ConversieValuta(run.Order, run.MainCurrency(), cost, run.Order.FValutaBaza);
    return cost;
}

/// Its row, after those of its list. `beforeOwnRow` may prepare the link rules for that one alone.
void Sell(const TAccessoryInHand& hand, TSoldArticle article,
          const std::function<void()>& beforeOwnRow = {}) {
    TConsumptionRun& run = hand.Run;
    TArticolConsum& row = article.Row;
    const TDataSet& table = *row.TabelOrigine;
    hand.Accessory().CodFormarePret = CitesteCampString(table, "CodFormarePret");
    // Read before the list runs, and kept apart from the price below, which may become a local or
    // a formed one.
    const double listPrice =
        TCurrentRow(row.TabelPretOrigine ? *row.TabelPretOrigine : table).Real("Pret");
    // Set for this sale only; the former category comes back on return.
    const QScopedValueRollback category(run.Links.CategorieConsumExtern,
                                        CitesteCampString(table, "CatConsumCaAcc"));
    // Converted before the sum, because the linked articles' cost comes in the base currency too.
    const TPretInValuta own = run.ConvertesteInValutaBaza({row.PretCuTaxe, row.Valuta});
    row.Valuta = own.Valuta;
    row.PretCuTaxe = CostOfLinkedArticles(run, article) + own.Pret;

    std::optional<double> cost;
    // A local price replaces the sum of own and linked cost and skips the formation. The linked
    // articles keep their rows all the same, as their list has already run.
    if (hand.Accessory().PretLocal > 0) {
        row.PretCuTaxe = hand.Accessory().PretLocal;
    } else if (hand.Accessory().ArePretCalculatDinAdausuri()) {
        cost = row.PretCuTaxe;
        // The formation works on the whole amount: a cost of 10 for one and FormedFor 4 pass 40.
        // If it then answers 60, the price for one is 15.
        hand.FormPrice(*cost * article.FormedFor, article.LossInFormation);
        row.PretCuTaxe = PriceForEach(hand.Accessory().PretDinAdausuri(), article.FormedFor);
    }
    row.CodSimplu = hand.Accessory().CodOrig;
    row.CodInitial = hand.Accessory().CodInitial;
    // Called after the link list, so that the linked articles' rows don't take on settings meant
    // for this row.
    if (beforeOwnRow)
        beforeOwnRow();
    hand.AddOwnRow(row, cost);
    hand.Accessory().PretBaza = listPrice;
    hand.List.InlocuiesteAcc(hand.Index, hand.Accessory());
}

// Takes one code from each line and adds that article with the group's number of pieces. An
// unknown code is told, and the rest are still added.
void AdaugaArticoleGrupFeronerie(TConsumptionRun& run, const QString& codes, double pieces) {
    for (const QString& code : CodesOnLines(codes)) {
        if (FindRow(*run.Tab.cdsArticoleFeronerie, "Cod_Mag", {code}))
            AddHardwareArticle(run, pieces, pieces);
        else
            run.Tell(run.RS.rsArticolFeronerieInexistent, {code});
    }
}

void RunListOfArticle(const TAccessoryInHand& hand, const TArticolConsum& row,
                      const QString& list) {
    TConsumptionRun& run = hand.Run;
    TObjComanda* owner = hand.List.FParinteObj;
    const TLinkCaller caller = run.Caller(row.Cod);
    const TMountingLinks mounting{row.TabelOrigine, &hand.List, hand.Index};
    // An installation article's rules depend on the parent: a window and a panel have different
    // ones, and with another parent, or none, nothing is run.
    if (hand.Accessory().Sursa == tsaMontaj) {
        if (auto* window = dynamic_cast<TFereastraUsa*>(owner))
            run.Links.PrelucreazaLegaturiMontajFer(list, caller, mounting, *window);
        else if (auto* panel = dynamic_cast<TPanou*>(owner))
            run.Links.PrelucreazaLegaturiMontajPanou(list, caller, mounting, *panel);
    } else if (CitesteCampString(*row.TabelOrigine, "Utilizare") == "!GROUP") {
        // For a group the text holds article codes, not link rules. Sold by the piece, a quantity
        // of 4 gives 4 of each member; in another unit NrBuc is 1, so each comes once.
        AdaugaArticoleGrupFeronerie(run, list, row.NrBuc);
    } else {
        run.Links.PrelucreazaLegaturiFeronerie(list, caller,
                                               {.Table = run.Tab.cdsProfile,
                                                .TablePret = run.Tab.cdsProfilePreturi,
                                                .Table2 = row.TabelOrigine,
                                                .Accesorii = &hand.List,
                                                .IndexAcc = hand.Index,
                                                .Cant = row.Cantitate,
                                                .NrBuc = row.NrBuc,
                                                .CodApelant = row.Cod});
    }
}

/// Goes to its row; by a former code too, which it then gives up.
bool FindSoldProfile(TDataSet& profiles, TAccesoriu& accessory) {
    TProfil& profile = accessory.Profil;
    // The exact variant is tried first, then a row of the same colour category, so a profile whose
    // variant isn't in the table can still be found.
    const auto findBy = [&](const QString& column) {
        return FindRow(profiles, column + ";Varianta", {profile.Cod, profile.Varianta}) ||
               FindRow(profiles, column + ";CategorieCuloare",
                       {profile.Cod, profile.CulBaza.CategorieCuloare});
    };
    if (findBy("Cod_Mag"))
        return true;
    // An empty code isn't sought among the former codes, where it could match a row that simply
    // has none.
    if (profile.Cod.isEmpty() || !findBy("Cod_MagVechi"))
        return false;
    // Written to the profile and the accessory alike, so that prices, losses and rows are all
    // looked up by the present code.
    accessory.CodOrig = profile.Cod = TCurrentRow(profiles).Text("Cod_Mag");
    return true;
}

/// Without its price. By the metre, its quantity counts pieces of its length.
TArticolConsum RowOfSoldProfile(const TAccessoryInHand& hand, const TProfil& profile) {
    TConsumptionRun& run = hand.Run;
    TAccesoriu& accessory = hand.Accessory();
    TArticolConsum row{.Culoare = profile.CuloareCompleta(),
                       .Denumire = profile.Denumire,
                       .UM = TCurrentRow(*run.Tab.cdsProfile).Text("UM"),
                       .Cantitate = accessory.Cantitate,
                       .NrBuc = accessory.Cantitate,
                       .TabelOrigine = run.Tab.cdsProfile,
                       .TabelPretOrigine = run.Tab.cdsProfilePreturi,
                       .TabelCulOrigine = run.Tab.cdsCulori,
                       .TabelCulAplOrigine = run.Tab.cdsCuloriApl,
                       .Profil = &profile};
    // Stays equal to the original code for a profile without colour; with one, the code that
    // carries the colour replaces it below.
    accessory.CodInitial = accessory.CodOrig;
    if (!row.Culoare.isEmpty()) {
        row.Denumire = run.NameWithColour(profile.Denumire, row.Culoare);
        accessory.CodInitial =
            CodProfilCuSeparatie(run.Engine, accessory.CodOrig, accessory.CodCuloare,
                                 run.Tab.cdsProfile, accessory.SerieProfile);
    }
    // Made only after CodInitial is settled, because the row's code is built on it.
    row.Cod = hand.TextCuID(accessory.CodInitial);
    if (row.UM.compare("ml", Qt::CaseInsensitive) == 0) {
        const QString pieces = "(" + RealInTextCuPunct(row.NrBuc) + "x";
        // 3 pieces with X = 2500 become 7.5 metres, while NrBuc stays 3 and the text reads
        // "(3x2500mm)".
        row.Cantitate *= accessory.X / 1000;
        row.CantStr = pieces + RealInTextCuPunct(accessory.X) + "mm)";
        row.CantStrEngleza = pieces + MmInInchText(accessory.X) + "\")";
    } else if (!RO_UM_EsteBucata(row.UM)) {
        // Any other unit that isn't a piece counts as one piece, whatever its quantity.
        row.NrBuc = 1;
    }
    return row;
}

// Gives nothing where no loss is recorded. Callers keep that apart from a recorded loss of 0,
// which still marks the quantity as adjusted.
std::optional<double> OptimisedLoss(TLegaturi& links, const QString& unit, const TProfil& profile,
                                    const std::optional<QString>& suffix) {
    if (!links.cdsPierderiP_Locate(unit, profile.Cod, profile.CulBaza.Culoare, suffix))
        return {};
    return TCurrentRow(links.cdsPierderiP).Real("Pierdere");
}

void RunListOfSoldProfile(const TAccessoryInHand& hand, const TArticolConsum& row,
                          const QString& list) {
    // Needs the profile table to stand on the sold profile's row, as the variant and C_Otel are
    // read from there.
    const TCurrentRow own(*row.TabelOrigine);
    const double length = hand.Accessory().X;
    // LungimeO is the length less C_Otel at both ends: 2000 with a C_Otel of 15 gives 1970.
    hand.Run.Links.PrelucreazaLegaturiProfile(
        list, hand.Run.Caller(row.Cod + ", " + own.Text("Varianta")),
        {.Table = row.TabelOrigine,
         .TablePreturi = row.TabelPretOrigine,
         .TableCulori = row.TabelCulOrigine,
         .Profil = *row.Profil,
         .Lungime = length,
         .LungimeO = length - 2 * own.Real("C_Otel"),
         .NrBuc = row.NrBuc,
         .Accesorii = &hand.List,
         .IndexAcc = hand.Index,
         .CodApelant = row.Cod});
}

} // namespace

void ConsumAccesoriuArticol(const TAccessoryInHand& hand) {
    TConsumptionRun& run = hand.Run;
    TAccesoriu& accessory = hand.Accessory();
    const bool isHardware = accessory.Sursa == tsaFeronerie;
    const bool isInstalled = accessory.Sursa == tsaMontaj;
    TZDClientDataSet& table = isHardware    ? *run.Tab.cdsArticoleFeronerie
                              : isInstalled ? *run.Tab.cdsArticoleMontaj
                                            : *run.Tab.cdsAccesoriiComp;
    // When the article isn't found, a message is told and the accessory gets no row at all.
    if (!(isHardware ? FindHardwareArticle(table, accessory.CodOrig)
                     : FindRow(table, "Cod_Mag", {accessory.CodOrig}))) {
        return run.Tell(
            run.RS.rsNuExistaArticolulX,
            {accessory.Denumire + ", " + (isHardware ? accessory.CodOrig : accessory.Cod)});
    }
    const TCurrentRow own(table);
    // The search may end on a row with another code; the accessory then takes that code, before
    // the row's code is built from it.
    if (own.Text("Cod_Mag") != accessory.CodOrig)
        accessory.CodOrig = accessory.CodInitial = own.Text("Cod_Mag");

    const TPretInValuta price = PretCuTaxeV(table);
    const TArticolConsum row{.Cod = hand.TextCuID(accessory.CodOrig),
                             .Culoare = accessory.Culoare,
                             .Denumire = accessory.Denumire,
                             .UM = own.Text("UM"),
                             .Cantitate = accessory.Cantitate,
                             .NrBuc = RO_UM_EsteBucata(own.Text("UM")) ? accessory.Cantitate : 1,
                             .PretCuTaxe = price.Pret,
                             .Valuta = price.Valuta,
                             .TabelOrigine = &table};
    // An installation is formed for its full quantity, the others for their pieces. A quantity of
    // 2.5 in a unit other than the piece is thus formed for 2.5 when installed, and for 1
    // otherwise.
    Sell(hand,
         {row, isInstalled ? row.Cantitate : row.NrBuc, CitesteCampFloat(table, "ProcentPierdere"),
          [&](const QString& list) { RunListOfArticle(hand, row, list); }});
}

void ConsumAccesoriuProfil(const TAccessoryInHand& hand) {
    TConsumptionRun& run = hand.Run;
    TLegaturi& links = run.Links;
    // The series comes first, since the profile is then sought in the tables that it opens.
    if (const QString& series = hand.Accessory().SerieProfile; !run.OpenSeries(series))
        return run.Tell(run.RS.rsNuExistaSeriaDeProfile, {series});
    const bool exists = FindSoldProfile(*run.Tab.cdsProfile, hand.Accessory());
    // A copy, taken after the search so that it has the present code. The row points to it while
    // the link rules run, when the accessory itself may move in its list.
    const TProfil profile = hand.Accessory().Profil;
    if (!exists) {
        return run.Tell(run.RS.rsNuExistaInBazaDeDate,
                        {profile.Cod, profile.CulBaza.CategorieCuloare, profile.Denumire});
    }

    TArticolConsum row = RowOfSoldProfile(hand, profile);
    TDataSet& prices = *row.TabelPretOrigine;
    const TPretInValuta price =
        PretCuTaxeProfileCuPr(run.Engine, prices, profile, run.Asker(row.Cod));
    row.PretCuTaxe = price.Pret;
    row.Valuta = price.Valuta;
    // With losses in a category of their own, this row carries none, and its quantity stays as
    // sold.
    const std::optional<double> ownLoss =
        run.Settings.OptiPtConsumInCategorieSeparata
            ? std::nullopt
            : OptimisedLoss(links, row.UM, profile, profile.SufixCod);
    row.Pierdere = ownLoss.value_or(0);
    // A loss of 4 turns 7.5 metres into 7.8. A negative one leaves the quantity alone, though the
    // row still shows it.
    row.Cantitate *= 1 + std::max(row.Pierdere, 0.0) / 100;
    // For the price formation only, so it is sought whatever the setting above. Without a positive
    // one, the percentage from the price table is used.
    const double anyLoss = OptimisedLoss(links, row.UM, profile, {}).value_or(0);

    // These two only save the present values. The last function given to Sell sets them once the
    // linked articles are done, and they are restored on return.
    const QScopedValueRollback colourCode(links.CodCuloareDoarInTabel_Extern);
    const QScopedValueRollback hasLoss(links.swCantitateAjustataDejaDinOptiPtConsum);
    Sell(hand,
         {row, row.Cantitate, anyLoss > 0 ? anyLoss : TCurrentRow(prices).Real("ProcentPierdere"),
          [&](const QString& list) { RunListOfSoldProfile(hand, row, list); }},
         [&] {
             if (!row.Culoare.isEmpty())
                 links.CodCuloareDoarInTabel_Extern = hand.Accessory().CodCuloare;
             // Tells the link rules that the loss is already in the quantity, so that it isn't
             // added a second time.
             links.swCantitateAjustataDejaDinOptiPtConsum = ownLoss.has_value();
         });
}
