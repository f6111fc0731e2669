// Articles that depend on the window's sashes, and on the frame around them.

#include "engine/catalogue/catalogue_tables.h"
#include "engine/design/features/window_features.h"
#include "engine/design/joints/sash_fit.h"
#include "engine/model/frame.h"
#include "engine/model/window.h"
#include "engine/rules/built-in/articles.h"
#include "engine/rules/built-in/rule_colours.h"
#include "engine/rules/links/table_rows.h"
#include "engine/vocabulary/profile_types.h"
#include "engine/vocabulary/sides.h"
#include "foundation/numbers/rounding.h"
#include "foundation/translation/messages.h"
#include "platform/base/error_text.h"

namespace {

// A bar for each sash, such as a drip bar. The arguments are sash profiles, then the article and a
// deduction.

enum class TWhichLeaves { Active, Inactive, All };

/// The openings with a sash that stand on the context's bottom line, or reach beyond it sideways.
std::vector<TOchi*> SashesAlongBottom(const TOchi* current, TWhichLeaves leaves) {
    // Without an opening there is no window to search, so the list is empty and the cut functions
    // built on it give no lengths.
    if (!current)
        return {};
    // The search covers the openings of the whole window, the current one included. For Active the
    // sash must have FActiv set, for Inactive it must not. The place test has a tolerance of 1: if
    // the current opening runs from 0 to 1000, one from 1000 to 2000 passes at whatever height,
    // since its right edge is at least 1001, while one between those edges passes only when its
    // bottom is level.
    return AllThat(current->FParinteFereastraUsa->FOchiuri, [&](const TOchi& opening) {
        return opening.Rama() &&
               (leaves == TWhichLeaves::All ||
                opening.FActiv == (leaves == TWhichLeaves::Active)) &&
               (std::abs(opening.Bottom() - current->Bottom()) <= 1 ||
                opening.Left() <= current->Left() - 1 || opening.Right() >= current->Right() + 1);
    });
}

// Picks the last argument but one: from "P1", "P2", "Art", "20" it gives "Art". With fewer than
// two arguments it gives an empty list.
QStringList SashBarCode(const QStringList& param) {
    return param.size() >= 2 ? param.mid(param.size() - 2, 1) : QStringList();
}

// The deduction is the rule's last argument. It comes off first, then the length is adjusted for
// this leaf, and only the result is rounded to a whole number, so rounding must stay the last
// step.
void AdaugaLungime(const TRuleCall& call, const TOchi& leaf, double length, TRuleCuts& cuts) {
    const double deducted = length - call.Whole(call.Count() - 1);
    cuts.Lengths.push_back(double(
        RotunjesteLaIntreg(AjusteazaLungimeLacrimarPeDescInactiva(leaf, deducted, ProfilGol()))));
}

/// A code means the sash's top profile, and "jos:" with a code its bottom one.
const TProfil* ProfilCcvPotrivit(const TRama& sash, const QStringList& codes) {
    // Codes are tried in the order of the arguments and the first match wins, so a sash whose top
    // and bottom profiles are both named gets the one named earlier.
    for (const QString& code : codes) {
        if (code == sash.ProfilSus().Cod)
            return &sash.ProfilSus();
        // The prefix may be in either case, but the code after its four characters must match
        // exactly: "JOS:R70" finds a bottom profile with the code "R70", not one with "r70".
        if (code.startsWith(u"jos:", Qt::CaseInsensitive) && code.mid(4) == sash.ProfilJos().Cod)
            return &sash.ProfilJos();
    }
    return nullptr;
}

// Measures one length for each matching leaf along the bottom. Colours are settled once for the
// whole set, so the bars of one call share them.
template <TWhichLeaves leaves>
TRuleCuts LungimiIfCcvLmC(const TRuleCall& call) {
    const QString name = "ifCCV_LmC";
    // The rules that use this function are listed without an argument pattern, so the count and
    // the whole number at the end are checked here, before the places counted from the end are
    // used.
    if (!call.HasAtLeast(3, name) || !call.IsWhole(call.Count() - 1, name))
        return {};
    TRuleCuts cuts{.Cod = call.Text(call.Count() - 2)};
    // Everything before the article and the deduction is a sash profile: with five arguments, the
    // first three.
    const QStringList profiles = call.Param.first(call.Count() - 2);
    for (const TOchi* leaf : SashesAlongBottom(call.I.IOchi, leaves)) {
        const TProfil* profile = ProfilCcvPotrivit(*leaf->Rama(), profiles);
        // The length is read from the bottom side of the leaf's FormaNereg, so a leaf without one
        // is left out.
        if (!profile || !leaf->FormaNereg())
            continue;
        // The row in the colour category of the matched profile is preferred, and the article is
        // looked for by its code only when there is none. Either way the table has to stand on the
        // article afterwards, because the colour test below reads the current row.
        if (!RowWith(call.I.ITable, "Cod_Mag;CategorieCuloare",
                     {cuts.Cod, profile->CulBaza.CategorieCuloare}) &&
            !LocateArticle(call, cuts.Cod))
            continue;
        AdaugaLungime(call, *leaf, leaf->FormaNereg()->LaturaJos()->LengthC(cpTotal), cuts);
        // The first leaf whose article row is marked as having a colour category gives the
        // colours. Later leaves find the base colour filled and leave it alone.
        if (cuts.Culori.Baza.isEmpty() && IsMarkedIn(call.I.ITable, "CategorieCuloare"))
            cuts.Culori = profile->GetCulori();
    }
    if (!cuts.Culori.Baza.isEmpty())
        cuts.Colouring = TCutColouring::WithFoils;
    return cuts;
}

// Unlike the variants above, this takes active and inactive leaves alike, measures leaves without
// a FormaNereg too, and leaves the colours empty. The argument patterns of its rules ensure the
// article and the deduction at the end.
TRuleCuts LungimiIfCcvLmC2(const TRuleCall& call) {
    TRuleCuts cuts{.Cod = call.Text(call.Count() - 2)};
    const QStringList profiles = call.Param.first(call.Count() - 2);
    const bool isUpright = call.I.IPozitie == ppSt || call.I.IPozitie == ppDr;
    for (const TOchi* leaf : SashesAlongBottom(call.I.IOchi, TWhichLeaves::All)) {
        const TFormaNereg* shape = leaf->FormaNereg();
        const TRama& sash = *leaf->Rama();
        // A leaf with a FormaNereg is recognised by its left profile, another by its top one.
        if (!profiles.contains((shape ? sash.ProfilSt() : sash.ProfilSus()).Cod) ||
            !LocateArticle(call, cuts.Cod))
            continue;
        // A shaped leaf gives its bottom side. Otherwise an upright context bar takes the height
        // between the top and bottom profiles, and a level one the width between the side
        // profiles. A leaf 800 wide with side profiles of 60 each gives 680, and a deduction of 20
        // leaves 660 before the leaf's own adjustment.
        const double length =
            shape       ? shape->LaturaJos()->LengthC(cpTotal)
            : isUpright ? leaf->FHeight - leaf->ProfilSus().C_Total - leaf->ProfilJos().C_Total
                        : leaf->FWidth - leaf->ProfilDr().C_Total - leaf->ProfilSt().C_Total;
        AdaugaLungime(call, *leaf, length, cuts);
    }
    return cuts;
}

// Books one bar for each length that the rule's own Cuts function measures, so the rules differ
// only in that function and in whether the bar takes colours from the sash.
template <bool takesColours>
void AdaugaArticoleIfCcvLmC(const TRuleCall& call) {
    TRuleCuts cuts = call.Rule.Cuts(call);
    // Lengths come only from a search that starts at the context's opening, so once there are
    // some, IOchi is known to be set and may be dereferenced below.
    if (cuts.Lengths.empty())
        return;
    const TDataSet* colour = ColourRow(call, call.Tab.cdsCulori, cuts.Culori.Baza);
    const QString priceCategory = TextIn(colour, "CategoriePretBaza");
    QString colourCode = CodeOfColourRow(call, colour);
    if (const TRama* sash = call.I.IOchi->Rama(); sash && takesColours) {
        // Works on a copy of the sash's top profile, so the window stays as it was. The copy gets
        // the bar's code first, so that the colour code is worked out for the bar's article and
        // not for the sash profile.
        TProfil profile = sash->ProfilSus();
        profile.Cod = cuts.Cod;
        TakeColours(call, cuts.Culori, profile);
        colourCode = ColourCodeOf(call, profile);
        // The colours are read back from the profile, as what it holds after TakeColours is what
        // the article has to show.
        cuts.Culori = profile.GetCulori();
    }
    const TRowKeeper articleRow(call.I.ITable);
    for (const double length : cuts.Lengths) {
        // Adding a bar can move the article table, and CurrentArticle reads the row it stands on,
        // so the row is restored before each length.
        articleRow.GoBack();
        TRuleArticle article = CurrentArticle(call, {cuts.Cod, priceCategory});
        article.Culoare = cuts.Culori.CuloareCompleta();
        article.CodCuloare = colourCode;
        article.TabelCulOrigine = call.Tab.cdsCulori;
        AddBar(call, article, {length, call.I.INrBuc});
    }
}

// Run calls the rule's Cuts, so a rule built here must be given a function for it.
template <bool takesColours>
TRule SashBarRule(const QString& name, const char* arguments, TRuleCuts (*cuts)(const TRuleCall&)) {
    return {.Nume = name,
            .Arguments = arguments,
            .Run = AdaugaArticoleIfCcvLmC<takesColours>,
            .Cuts = cuts,
            .Codes = SashBarCode};
}

// Pieces

void AddPiecesOfSide(const TRuleCall& call, TRuleArticle article, double quantity, double pieces) {
    // The article is a copy, so the caller's own keeps its quantities. Quantity and piece count
    // are separate because callers may count them by different factors; the article's own list
    // runs for the pieces.
    article.Cantitate = quantity;
    article.NrBuc = pieces;
    call.Links.AdaugaArticol(article);
    RunListOfBar(call, article, {.NrBuc = pieces});
}

// The arguments are one or more sash profiles, then the article and the pieces for each bar.
// Reading from the end lets the rules with one and with two profiles share this function.
void ifRamaBucPerArt(const TRuleCall& call) {
    const TLinkContext& c = call.I;
    const int last = call.Count() - 1;
    const QStringList profiles = call.Param.first(last - 1);
    // A match on the opening's left profile is enough, whichever side the bar is on. Failing that,
    // the profile of the context's own side is tried, if it has one.
    if (!c.IOchi || !(profiles.contains(c.IOchi->ProfilSt().Cod) ||
                      (c.ILatura && profiles.contains(c.ILatura->LSt()->FProfil.Cod))))
        return;
    if (auto article = FindArticle(call, call.Text(last - 1))) {
        // Pieces are booked without an allowance for loss, whatever the catalogue row says.
        article->Pierdere = 0;
        // With 2 pieces for each bar, an ICant of 3 and an INrBuc of 4, the quantity is 6 and the
        // piece count 8.
        AddPiecesOfSide(call, *article, call.Real(last) * c.ICant, call.Real(last) * c.INrBuc);
    }
}

// Applies only when the window that holds the sash is of a door type. The threshold is then looked
// for in one of two ways, by whether the leaf has a FormaNereg.
bool IsDoorLeafOverThreshold(const TLinkContext& c) {
    const TOchi* holder = c.HolderOfSash();
    if (!holder || !EsteTipUsa(*holder->FParinteFereastraUsa))
        return false;
    // Here only the type of the holder's bottom profile counts; the side on which the bar lies is
    // not asked for.
    if (!c.IOchi->FormaNereg())
        return RO_ProfilPrag(holder->ProfilJos().TipProfilConsDeb);
    // For a shaped leaf, neither the context's side nor its LSt may be arched, and some side of
    // the holder must be flagged as a threshold.
    return c.ILatura && c.ILatura->NuAreBolta() && c.ILatura->LSt()->NuAreBolta() &&
           holder->FormaNereg() && FirstThat(holder->FormaNereg()->Laturi(), &TLatura::FswPrag);
}

void ifUsaPBucPerArt(const TRuleCall& call) {
    const double count = call.Real(1) * call.I.ICant;
    if (!IsDoorLeafOverThreshold(call.I))
        return;
    if (const auto article = FindArticle(call, call.Text(0)))
        AddPiecesOfSide(call, *article, count, count);
}

// Bars along a side

bool IsBottomBar(const TRuleCall& call) {
    return call.I.IPozitie == ppJos;
}

/// The bar's, less the second argument; reported when that is more than there is.
std::optional<double> LengthLeft(const TRuleCall& call) {
    // A bar of 1000 with a deduction of 30 leaves 970. Exactly nothing left is still returned as
    // 0; only a negative rest is reported and gives no length.
    const double length = call.I.ILungime - call.Whole(1);
    if (length >= 0)
        return length;
    call.ReportText(ErrorText("%s takes off more than the bar is long", {call.PathLabel()}));
    return std::nullopt;
}

void ifJosmlPerml(const TRuleCall& call) {
    const auto article = FindArticle(call, call.Text(0));
    // The length is worked out only once the article is found, so a missing article doesn't also
    // bring a report about the deduction.
    if (const auto length = article ? LengthLeft(call) : std::nullopt)
        AddBar(call, *article, {*length, call.I.ICant});
}

void ifJosmlPermlMobil(const TRuleCall& call) {
    // The opening types for which the bar is added; for others nothing happens.
    static const QStringList sliding{"CD", "CS", "CRD", "CRS"};
    const TOchi* holder = call.I.HolderOfSash();
    // This rule's second argument is declared as text, so it has to be checked as a whole number
    // before the shared function reads it as one.
    if (holder && sliding.contains(holder->OpeningType()) && call.IsWhole(1))
        ifJosmlPerml(call);
}

/// The context's bar is a sash's, and lies against the outer frame.
bool LiesAgainstFrame(const TRuleCall& call) {
    const TOchi* holder = call.I.HolderOfSash();
    return holder && holder->ProfilLatura(call.I.IPozitie).TipProfilConsDeb == u"Toc";
}

bool SlidesOrOpensOutAgainstFrame(const TRuleCall& call) {
    // The frame test also establishes that there is a holder, which the dereference below relies
    // on, so it has to come first.
    if (!LiesAgainstFrame(call) || IsBottomBar(call))
        return false;
    const TOchi& holder = *call.I.HolderOfSash();
    // The two sliding kinds pass whichever way they open; others pass only when they don't open
    // inwards.
    return holder.FModDeschidere == mdCD || holder.FModDeschidere == mdCS ||
           !holder.FDeschidereInterior;
}

// Finds the article in the colour category of the context's profile and books it in that profile's
// full colour. Both rules that use it differ only in the tables they pass.
void AddBarInProfilesColour(const TRuleCall& call, TZDClientDataSet* colours,
                            TZDClientDataSet* foils) {
    const QString code = call.Text(0);
    const TCuloareBaza own = call.I.IProfil.CulBaza;
    const auto length =
        LocateArticleIn(call, code, own.CategorieCuloare) ? LengthLeft(call) : std::nullopt;
    if (!length)
        return;
    // ColourCodeOf may change the profile it is given, so it gets a copy and the context's profile
    // is left alone. The full colour is read from that copy afterwards.
    TProfil profile = call.I.IProfil;
    const QString colourCode = ColourCodeOf(call, profile, colours, foils);
    TRuleArticle article = CurrentArticle(call, {code, own.CategoriePret});
    article.Culoare = profile.CuloareCompleta();
    article.CodCuloare = colourCode;
    article.NameColour(own.Culoare);
    AddBar(call, article, {*length, call.I.ICant, code + " " + own.CategorieCuloare});
}

void ifCcvIntSiRama(const TRuleCall& call) {
    if (const TBazaDateCDS* tables = call.Links.FTab)
        AddBarInProfilesColour(call, tables->cdsCulori, tables->cdsCuloriApl);
}

void ifCcvRama1(const TRuleCall& call) {
    AddBarInProfilesColour(call, call.Tab.cdsCulori, call.Tab.cdsCuloriApl);
}

/// The base colour that an argument asks for; none when it doesn't exist.
std::optional<TCuloareBaza> BaseColourOfFixedSashBar(const TRuleCall& call, const QString& word) {
    // An empty word is an answer, a blank colour, and not a failure. The caller can so tell a bar
    // without a colour from one whose colour wasn't found.
    if (word.isEmpty())
        return TCuloareBaza();
    if (word == u"parent")
        return call.I.IProfil.CulBaza;
    const TDataSet* row = IsFaceOfParent(word) ? RowOfParentsFace(call, word)
                                               : ColourRow(call, call.Tab.cdsCulori, word);
    if (!row)
        return std::nullopt;
    TCuloareBaza colour;
    colour.Culoare = TextIn(row, "Culoare");
    colour.CodCuloare = TextIn(row, "CodCuloare");
    colour.CategorieCuloare = TextIn(row, "CategorieCuloare");
    colour.CategoriePret = TextIn(row, "CategoriePretBaza");
    return colour;
}

// What the run needs beyond the cuts: the base colour with its price category and code. Both the
// run and the rule's Cuts are served by the same calculation.
struct TFixedSashBar {
    TRuleCuts Cuts;
    TCuloareBaza Baza;
};

TFixedSashBar LungimeIfCcvCFSiRama(const TRuleCall& call) {
    const TLinkContext& c = call.I;
    const QString code = call.Text(0);
    TCuloareSimplu colours = TCuloareSimplu::FromStr(call.Text(3));
    std::optional<TCuloareBaza> base = BaseColourOfFixedSashBar(call, colours.Baza);
    // The third argument lists side numbers as digits: "13" chooses the sides numbered 1 and 3.
    // Without it each side is chosen.
    const bool isChosenSide =
        call.Count() < 3 ||
        call.Text(2).contains(QString::number(PozitieProfilCaNumar(c.IPozitie)));
    if (!base || !isChosenSide || !LiesAgainstFrame(call) ||
        c.HolderOfSash()->FModDeschidere != mdCF)
        return {};
    TRuleCuts cuts{{c.ILungime - call.Whole(1)}, code};
    // With no base colour asked for, the article is found by its code alone and the cuts stay
    // without colours.
    if (colours.Baza.isEmpty())
        return LocateArticle(call, code) ? TFixedSashBar{cuts, {}} : TFixedSashBar();
    if (!LocateArticleIn(call, code, base->CategorieCuloare))
        return {};

    // The argument may be a word such as "parent", so the real colour name replaces it before the
    // foils are resolved and the colour is looked up.
    colours.Baza = base->Culoare;
    CuloareAplicataExp(c, colours);
    cuts.Culori = colours;
    if (!colours.Baza.isEmpty())
        cuts.Colouring = TCutColouring::WithFoils;
    if (const TDataSet* row = ColourRow(call, call.Tab.cdsCulori, colours.Baza))
        base->CodCuloare = CodeOfColourRow(call, row);
    return {cuts, *base};
}

void ifCcvCFSiRama(const TRuleCall& call) {
    auto [cuts, base] = LungimeIfCcvCFSiRama(call);
    // A deduction that uses up the whole bar ends the rule without a report.
    if (cuts.Lengths.empty() || cuts.Lengths.front() <= 0)
        return;
    // With foils the code depends on the whole set of colours, so a scratch profile takes them and
    // gives the code. Without foils the code of the base colour stands.
    if (cuts.Culori.AreCuloriAplicate()) {
        TProfil profile;
        TakeColours(call, cuts.Culori, profile);
        base.CodCuloare = ColourCodeOf(call, profile);
        cuts.Culori = profile.GetCulori();
    }
    TRuleArticle article = CurrentArticle(call, {cuts.Cod, base.CategoriePret});
    article.Culoare = cuts.Culori.CuloareCompleta();
    article.CodCuloare = base.CodCuloare;
    article.TabelCulOrigine = call.Tab.cdsCulori;
    AddBar(call, article, {cuts.Lengths.front(), call.I.ICant});
}

// Guards TijaCremon, which dereferences both the opening and its sash without asking.
bool HoldsASash(const TRuleCall& call) {
    return call.I.IOchi && call.I.IOchi->Rama();
}

void TijaCremon(const TRuleCall& call) {
    const TRama& sash = *call.I.IOchi->Rama();
    // The second argument is a percentage of the sash's perimeter: 800 by 1200 with 50 gives 2000
    // * 2 * 50 / 100 = 2000.
    if (const auto article = FindArticle(call, call.Text(0)))
        AddBar(call, *article,
               {(sash.Width() + sash.Height()) * 2 * call.Whole(1) / 100, call.I.ICant});
}

} // namespace

// In the patterns "t" is a text, "i" a whole number and "r" a real one. A function given after Run
// is the condition for it, and some runs depend on what it has tested, so the two must stay
// together. A rule with Cuts also offers its lengths without booking anything.
TRules SashRules() {
    return {
        SashBarRule<true>("ifCCV_LmC", nullptr, LungimiIfCcvLmC<TWhichLeaves::All>),
        SashBarRule<true>("ifCCV_LmCActiv", nullptr, LungimiIfCcvLmC<TWhichLeaves::Active>),
        SashBarRule<true>("ifCCV_LmCInactiv", nullptr, LungimiIfCcvLmC<TWhichLeaves::Inactive>),
        SashBarRule<false>("ifCCV_LmC2", "ttti", LungimiIfCcvLmC2),
        SashBarRule<false>("ifCCV_LmC4", "ttttti", LungimiIfCcvLmC2),
        {"ifRamaBucPerArt", "ttr", ifRamaBucPerArt},
        {"ifRamaBucPerArt2", "tttr", ifRamaBucPerArt},
        {"ifUsaPBucPerArt", "tr", ifUsaPBucPerArt},
        {"ifJosmlPerml", "ti", ifJosmlPerml, IsBottomBar},
        {"ifJosmlPermlMobil", "tt", ifJosmlPermlMobil, IsBottomBar},
        {"ifCcvIntSiRama", "ti", ifCcvIntSiRama, LiesAgainstFrame},
        {"ifCcvRama1", "ti", ifCcvRama1, SlidesOrOpensOutAgainstFrame},
        {.Nume = "ifCcvCFSiRama",
         .Arguments = "ti|tt",
         .Run = ifCcvCFSiRama,
         .Cuts = [](const TRuleCall& call) { return LungimeIfCcvCFSiRama(call).Cuts; }},
        {"TijaCremon", "ti", TijaCremon, HoldsASash},
    };
}
