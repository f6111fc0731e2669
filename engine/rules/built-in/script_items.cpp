// OV_AddItem and OV_AddCutItem.

#include "engine/rules/built-in/script_items.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/functions/profiles/profile_rows.h"
#include "engine/model/pointers.h"
#include "engine/rules/built-in/articles.h"
#include "engine/rules/built-in/rule_colours.h"
#include "engine/rules/links/link_scan.h"
#include "engine/rules/links/table_rows.h"
#include "engine/vocabulary/calls.h"
#include "engine/vocabulary/units.h"
#include "foundation/text/lists.h"
#include "foundation/translation/messages.h"

#include <QScopedValueRollback>

namespace {

/// A script's article, with its tables standing on its rows.
struct TFoundScriptArticle {
    // The pointers lead to shared catalogue tables, not to copies of rows. They describe this
    // article only until another search moves the table.
    TZDClientDataSet* Articles = nullptr;
    TZDClientDataSet* Prices = nullptr;  ///< null when it has no price
    TZDClientDataSet* Colours = nullptr; ///< null when it has no colour
    TProfil Profil = {};
    QString CodCuloare = {};
};

/// A script function in the place of a rule, for the tools that rules share.
TRuleCall ScriptAsRule(TLegaturi& links) {
    // Both are static so that they outlast the returned call. The rule is blank and there are no
    // arguments, so only the links and their context carry anything.
    static const TRule rule;
    static const QStringList noArguments;
    return {links, rule, noArguments};
}

TZDClientDataSet* TableOfSource(const TBazaDateCDS& tables, TTipTabelScriptFunctii source) {
    // The number of the source is the index, so the order must follow TTipTabelScriptFunctii. The
    // profile table stands twice because cladding bars are profiles too.
    const std::array all{tables.cdsProfile,   tables.cdsProfile,       tables.cdsArticoleFeronerie,
                         tables.cdsUmpluturi, tables.cdsManopera,      tables.cdsManoperaMontaj,
                         tables.cdsAccesorii, tables.cdsAccesoriiComp, tables.cdsArticoleMontaj};
    return ItemAt(all, int(source));
}

// Turns a script's code and colours into a catalogue article. The search first sets the article
// table on a row and fills the profile; the colour code and the price are then worked out from
// that result, so the steps in Find can't be swapped.
class TScriptArticleFinder {
public:
    TScriptArticleFinder(TLegaturi& links, const TScriptArticle& item)
        : FCall(ScriptAsRule(links)), FItem(item), FTables(Existing(links.FTab, "catalogue")),
          FSeries(links.IFuncScriptVal.PrSeries),
          FIsCladding(item.SourceTable == TTipTabelScriptFunctii::Placare),
          FIsProfile(FIsCladding || item.SourceTable == TTipTabelScriptFunctii::Profile) {
        // The script gives code and variant as one text; they are split here because the tables
        // keep them in separate columns.
        std::tie(FCode, FVariant) = ImparteInDoua(item.Code);
    }

    std::optional<TFoundScriptArticle> Find() {
        FFound.Articles = TableOfSource(FTables, FItem.SourceTable);
        // The colour decides the search only for profiles. For other sources a base colour in the
        // item is ignored and the article is found by its code.
        if (!FFound.Articles ||
            !(FIsProfile && !FItem.BaseColor.isEmpty() ? FindInColour() : FindPlain()))
            return std::nullopt;
        FFound.CodCuloare = FCall.Links.FunctieCodCuloare(
            FFound.Profil, FCall.I.IFereastra,
            {FFound.Articles, true, FFound.Colours, FTables.cdsCuloriApl}, FCall.I.INod);
        // Profiles have their prices in a table of their own, by colour category. Other articles
        // carry the price on the row already found.
        FFound.Prices = FIsProfile ? PriceRow() : FFound.Articles;
        return FFound;
    }

private:
    bool Locate(QString columns, QVariantList values) const {
        // The arguments are copies because they may grow here: "Cod_Mag" becomes
        // "Cod_Mag;Varianta" with the variant as the last value. When the script names no variant,
        // the column isn't searched at all.
        if (!FVariant.isEmpty()) {
            columns += ";Varianta";
            values.append(FVariant);
        }
        return RowWith(FFound.Articles, columns, values);
    }

    void ReadProfile(const TTabeleProfil& tables, const TProfilCerut& wanted) {
        ExtrageProfilDinTabel(FCall.Links.FOVEng, FFound.Profil, tables, wanted, FCall.Caller());
    }

    bool FindPlain() {
        if (!Locate("Cod_Mag", {FCode})) {
            FCall.Report(FCall.RS().rsXNuExistaArticolulCuCodulX, {FCall.Label(), FItem.Code});
            return false;
        }
        TProfil& profile = FFound.Profil;
        // No colour is in play on this path, so the base colour is blanked before the profile is
        // read or filled.
        profile.CulBaza.Clear();
        if (FIsProfile) {
            ReadProfile({*FFound.Articles}, {FSeries});
            return true;
        }
        // Articles that aren't profiles get a minimal profile by hand, so that later steps can
        // read code, name and colour in one way for every source.
        profile.Cod = FCode;
        profile.Varianta = FVariant;
        profile.Denumire = TextIn(FFound.Articles, "Denumire");
        profile.C_Total = CitesteCampFloat(*FFound.Articles, "C_Total");
        profile.TipProfil = profile.TipProfilConsDeb = "ProfilAuxiliar";
        return true;
    }

    bool FindInColour() {
        const TOVTrsStringsV2& rs = FCall.RS();
        const QString& name = FItem.BaseColor;
        // The colour row comes first because its category is needed to find the article. Cladding
        // colours have their own table.
        TZDClientDataSet* colours = FFound.Colours =
            RowWith(FIsCladding ? FTables.cdsCuloriPlc : FTables.cdsCulori, "Culoare", {name});
        if (!colours) {
            FCall.Report(FIsCladding ? rs.rsXNuExistaCuloarePlacareXLaSeriaX
                                     : rs.rsXNuExistaCuloareaXLaSeriaX,
                         {FCall.Label(), name, FSeries});
            return false;
        }
        const QString category = TextIn(colours, "CategorieCuloare");
        // One code can stand on several rows, one for each colour category, so the category is
        // part of the search. A code that exists only in another category is reported as missing.
        if (!Locate("Cod_Mag;CategorieCuloare", {FCode, category})) {
            FCall.Report(rs.rsXNuExistaArticolulCuCodulXCatCulX,
                         {FCall.Label(), FItem.Code, category});
            return false;
        }
        if (FIsCladding) {
            ReadProfile({.Profile = *FFound.Articles, .CuloriPlc = colours},
                        {FSeries, {name, {}, {}, {}}, name});
            // Clearing spares the cladding, which is then loaded as the base colour, so the later
            // steps that read CulBaza find the cladding's colour and category. In the other order
            // the new base colour would be wiped again.
            ClearProfileColours(FFound.Profil);
            FFound.Profil.CulBaza.LoadTCuloare(FFound.Profil.CulPlcExt);
        } else {
            // An ordinary profile takes its base colour and the three foil colours of the item:
            // inside, outside and rabbet.
            ReadProfile(
                {*FFound.Articles, colours, FTables.cdsCuloriApl},
                {FSeries, {name, FItem.IntApplColor, FItem.ExtApplColor, FItem.RabbetApplColor}});
        }
        return true;
    }

    /// A profile without a colour that has prices only by colour is reported, and takes its first.
    TZDClientDataSet* PriceRow() const {
        TZDClientDataSet* prices = FTables.cdsProfilePreturi;
        const TCheiePretProfil key = PriceKeyOf(FFound.Profil);
        const QStringList values{FCode, key.CatPretBaza, key.CatPretInt, key.CatPretExt,
                                 key.CatPretFlt};
        // A price belongs to the code together with four categories: base, inside, outside and
        // rabbet. All of them must match.
        if (RowWith(prices,
                    "Cod_Mag;CategoriePretBaza;CategoriePretInt;CategoriePretExt;CategoriePretFlt",
                    {values.begin(), values.end()}))
            return prices;
        FCall.Report(FCall.RS().rsXNuExistaPretulPentruProfilCuCodulXCatPretXXXX,
                     QStringList(FCall.Label()) + values);
        // A profile with a colour gets null here, which the article later shows as a missing
        // price, and not the price of some other colour.
        return FFound.Profil.CuloareCompleta().isEmpty() ? RowWith(prices, "Cod_Mag", {FCode})
                                                         : nullptr;
    }

    const TRuleCall FCall;
    // Held by reference, so the item and the tables must outlive the finder, which lives for a
    // single call of Find.
    const TScriptArticle& FItem;
    const TBazaDateCDS& FTables;
    const QString FSeries;
    // FIsProfile is initialised from FIsCladding, and members are initialised in the order of
    // declaration, so the two must keep this order.
    const bool FIsCladding, FIsProfile;
    QString FCode, FVariant;
    TFoundScriptArticle FFound;
};

std::optional<TFoundScriptArticle> CautaArticolScript(TLegaturi& links,
                                                      const TScriptArticle& item) {
    return TScriptArticleFinder(links, item).Find();
}

// Builds the article from three sources: the catalogue row, the colours found, and the script's
// own price and description, which take precedence.
TRuleArticle ArticleOfScriptItem(const TRuleCall& call, const TScriptItem& item,
                                 const TFoundScriptArticle& found) {
    const TLegaturi& links = call.Links;
    TRuleArticle article = UnpricedArticle(call, *found.Articles, found.Profil.Cod);
    // Without a price row the price is 0 and the currency reads "!!!", which makes the gap
    // visible.
    SetPrice(article, found.Prices ? PretCuTaxeV(*found.Prices) : TPretInValuta{0, "!!!"},
             found.Prices);
    // A price of 0 means that the script gave none. Another one replaces the amount but keeps the
    // catalogue's currency; with no price row, the first currency of the list takes the place of
    // the marker.
    if (item.Price != 0) {
        article.PretCuTaxe = item.Price;
        if (!found.Prices)
            article.Valuta = links.FOVEng.StrLists().ListaValute.Lines().value(0);
    }
    article.DubleazaArticol = !item.Description.isEmpty();
    if (article.DubleazaArticol)
        article.Denumire = item.Description;
    article.Culoare = found.Profil.CuloareCompleta();
    article.CodCuloare = found.CodCuloare;
    // The name is translated only together with a colour that has a text. Otherwise it stays as
    // the catalogue or the script gave it.
    if (const QString colour = links.TraduceTextConsum(article.Culoare); !colour.isEmpty())
        article.Denumire = links.TraduceTextConsum(article.Denumire) + ", " + colour;
    article.TabelCulOrigine = found.Colours;
    article.TabelCulAplOrigine = links.FTab->cdsCuloriApl;
    // Only a pointer is kept, so the found article must live as long as this one is used.
    article.Profil = &found.Profil;

    // An article counted in pieces is never treated as a bar, even when the script gives it a
    // length.
    const bool isCounted = IsPieceUnit(article.UM.toLower());
    const bool isBar = item.Length > 0 && !isCounted;
    // Lengths are divided by 1000 for the quantity: 2 bars of 1500 make 3, and with an ICant of 3
    // that is 9 before the loss. Other articles use the script's quantity directly.
    article.Cantitate =
        article.WithLoss(isBar ? item.Quantity * item.Length / 1000 : item.Quantity) * call.I.ICant;
    // Bars and counted articles have as many pieces as the script asks for, times ICant. For
    // anything else the quantity is an amount, so the pieces are ICant alone.
    article.NrBuc = isBar || isCounted ? call.I.ICant * item.Quantity : call.I.ICant;
    return article;
}

void RunListOfScriptItem(TLegaturi& links, const TScriptItem& item, const QString& legaturi,
                         double nrBuc, const TProfil& profile) {
    // The article's list reads the bar's length from the context, so the item's length stands
    // there while it runs. The old one returns on leaving, even after an exception.
    const QScopedValueRollback length(links.Context.ILungime, item.Length);
    links.PrelucreazaLegaturiArticol(legaturi, item.Code, item.Quantity * links.Context.ICant,
                                     nrBuc, item.Code + " " + profile.CulBaza.CategorieCuloare);
}

void ConsumeScriptItem(TLegaturi& links, const TScriptItem& item,
                       const TFoundScriptArticle& found) {
    // Labour is refused before anything is booked. The exception tells the script's author to call
    // ExecFunc() for it.
    if (item.SourceTable == TTipTabelScriptFunctii::Manopera ||
        item.SourceTable == TTipTabelScriptFunctii::ManoperaMontaj)
        throw Exception("Pentru adaugarea de manopera folositi functia ExecFunc()");
    const TRuleCall call = ScriptAsRule(links);
    const TRuleArticle article = ArticleOfScriptItem(call, item, found);
    TPainting painting(article);
    painting.Translates = true;
    painting.Owner = item.Code;
    painting.ColourName = found.Profil.CulBaza.Culoare;
    // The painting is booked by the final quantity that AdaugaArticol answers, not by the one
    // asked for, so the article has to be added first.
    const double booked = links.AdaugaArticol(article).CantitateFinala;
    RunListOfScriptItem(links, item, article.Legaturi, article.NrBuc, found.Profil);
    // Nothing is painted for a quantity of zero or less, though the article and its list have
    // already been handled.
    if (article.Cantitate > 0)
        painting.Add(call, booked, call.I.ICant);
}

void AdaugaArticolScript(TLegaturi& links, const TScriptItem& item) {
    if (const auto found = CautaArticolScript(links, item))
        ConsumeScriptItem(links, item, *found);
}

// Gives a copy of the profile with the carrier's outer cladding and its note, in place of its own.
// The colours of the base and the foils stay those of the profile.
TProfil WithCladdingOf(TProfil profile, const TProfil& carrier) {
    profile.CulPlcExt = carrier.CulPlcExt;
    profile.CuloarePlcObs = carrier.CuloarePlcObs;
    return profile;
}

/// Its own list runs for it, not for the bar that carries it.
void AdaugaArticolDebitareInConsum(TLegaturi& links, const TScriptCutItem& cut) {
    const auto found = CautaArticolScript(links, cut);
    if (!found)
        return;
    TLinkContext& c = links.Context;
    // The cut is booked as an ordinary item with its number of pieces as the quantity. The price
    // of 0 leaves the catalogue's price in force.
    TScriptItem item{cut, cut.NumberOfPieces, 0, {}};
    // Steel functions measure with a length of their own from the context, which replaces the one
    // in the cut.
    if (links.ScriptFunc().EsteFunctieOtel(c.INumeFunctie))
        item.Length = c.ILungimeO;
    // The new profile is built from the context's profile before it takes that place, so it still
    // gets the carrier's cladding. The rollback puts the carrier back once the list has run.
    const QScopedValueRollback profile(c.IProfil, WithCladdingOf(found->Profil, c.IProfil));
    ConsumeScriptItem(links, item, *found);
}

TProfilLung BarOfScriptItem(const TScriptCutItem& item) {
    TProfilLung bar;
    bar.Lungime = item.Length;
    // The bar takes the number of cut pieces. The other count, NumberOfPieces, is used for the
    // article's list instead.
    bar.NrBuc = item.NumberOfCutedPieces;
    bar.U1 = item.Angle1;
    bar.U2 = item.Angle2;
    bar.UBeta1 = bar.UBeta2 = 90;
    bar.swCuloarePlacare = item.SourceTable == TTipTabelScriptFunctii::Placare;
    bar.OptiPtConsum = MarcajXBInValoare(item.OptimizationNeeded);
    return bar;
}

void HandBarToScan(const TLegaturi& links, const TProfilLung& bar,
                   const std::function<void()>& runList = {}) {
    // One test covers all three: a sum with a NaN or an infinity in it is never finite. The
    // message names the bar by its code, so the profile's code must be set before this call.
    if (!std::isfinite(bar.Lungime + bar.U1 + bar.U2))
        throw Exception(QString("%1: its length or angle is no number").arg(bar.Profil.Cod));
    links.Context.Scan->TakeBar(bar, runList);
}

// Steel goes to the scan with only what the script gave: no catalogue search, no position and no
// list of its own.
void AdaugaOtelDebitareScript(TLegaturi& links, const TScriptCutItem& item) {
    TProfilLung bar = BarOfScriptItem(item);
    std::tie(bar.Profil.Cod, bar.Profil.Varianta) = ImparteInDoua(item.Code);
    HandBarToScan(links, bar);
}

void AdaugaProfilDebitareScript(TLegaturi& links, const TScriptCutItem& item) {
    const auto found = CautaArticolScript(links, item);
    if (!found)
        return;
    TProfilLung bar = BarOfScriptItem(item);
    bar.Profil = WithCladdingOf(found->Profil, links.Context.IProfil);
    bar.CodCuloare = found->CodCuloare;
    // For cladding the mark on the colour's row decides about optimisation and overrides the one
    // from the script.
    if (bar.swCuloarePlacare && found->Colours)
        bar.OptiPtConsum = MarcajXBInValoare(TextIn(found->Colours, "OptiPtConsum"));
    PositionCutBar(links, item.Positioning, bar);
    // Read now, while the table still stands on the article; the scan and the lists it runs may
    // move it.
    const QString legaturi = links.FunctiiArticol(*found->Articles);
    const QScopedValueRollback profile(links.Context.IProfil, bar.Profil);
    // The function refers to locals of this method and reads the profile set in the context above,
    // so it has to run before this method returns. Its pieces count NumberOfPieces times ICant,
    // not the cut pieces on the bar.
    HandBarToScan(links, bar, [&] {
        RunListOfScriptItem(links, {item, item.NumberOfPieces, 0, {}}, legaturi,
                            item.NumberOfPieces * links.Context.ICant, bar.Profil);
    });
}

} // namespace

// Reads the script's positioning text and overwrites the bar's four position fields, so it must
// come before the bar is handed on.
void PositionCutBar(const TLegaturi& links, const QString& text, TProfilLung& bar) {
    const TPozitionareProfil place = ExtrageDateDinFunctiePOS(
        links.FOVEng.RS(), text, {links.Context.INod, links.Context.IApelant});
    bar.CapatCotaDif = place.CapatCota;
    bar.StartCotaDif = place.StartCota;
    bar.C_Dif = place.C_Dif;
    bar.CodPtPrelucrari = place.CodPtPrelucrari;
}

// Decides what a script's calls do by the kind of run: consumption books articles, while cutting
// and steel hand bars to the scan. For those two AddItem is left as it was, and for other kinds
// nothing is set.
void SetItemCallbacks(TScriptFunctionContext& call, TLegaturi& links, TTipApelFunctieScript kind) {
    const auto callback = [&links](auto add) {
        // The links are held by reference, so they must outlive the script's context. The script
        // gets 0 back whether or not the article was found.
        return [&links, add](const auto& item) {
            add(links, item);
            return 0.0;
        };
    };
    if (kind == TTipApelFunctieScript::Consum) {
        call.AddItem = callback(AdaugaArticolScript);
        call.AddCutItem = callback(AdaugaArticolDebitareInConsum);
    } else if (kind == TTipApelFunctieScript::Debitare) {
        call.AddCutItem = callback(AdaugaProfilDebitareScript);
    } else if (kind == TTipApelFunctieScript::Otel) {
        call.AddCutItem = callback(AdaugaOtelDebitareScript);
    }
}
