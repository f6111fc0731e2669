/*
 * Builds the list of variables that a markup text may use and has TCalculareAdausuriText evaluate
 * the text against it. The list starts with the cost per category and a dividing line; then come
 * sizes, offer terms and global values, closed by another line. Items, the order's accessories as
 * a whole and single accessories differ in which figures they get and which text applies, but all
 * pass through Evaluate. The resulting variables are stored on the object they were formed for.
 * The order's own text is evaluated separately, without such a list.
 */
#include "engine/calc/consumption/object_markups.h"

#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/features/item_features.h"
#include "engine/design/totals/item_areas.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/design/totals/window_counts.h"
#include "engine/functions/tables.h"
#include "engine/markups/markup_text.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/model/panel.h"
#include "engine/model/window.h"
#include "foundation/cache/folder_cache.h"
#include "foundation/messages/string_tree.h"
#include "foundation/numbers/rounding.h"

namespace {

// The code is trimmed because it becomes the name that texts use and that Categories looks costs
// up by.
TVariabila Given(const QString& code, const QString& name, double value) {
    TVariabila entry;
    entry.EsteVariabila = true;
    entry.Den = code.trimmed();
    entry.DenLung = name;
    entry.Val = value;
    return entry;
}

// Separates groups in the list. It is not marked as a variable and carries no value.
TVariabila DividingLine() {
    TVariabila entry;
    entry.Den = "|";
    return entry;
}

/// A measure of an item that the settings may turn into a variable.
struct TSystemVariable {
    bool TSetariOV::*IsOn;
    QString TSetariOV::*Code;
    QString TSetariOV::*Name;
    double (*OfWindow)(const TFereastraUsa&);
    double (*OfPanel)(const TPanou&) = nullptr; ///< 0 without it
};

// The area function is a template argument, so each instance is a plain function that fits
// OfWindow and counts every piece of the window.
template <double (*areaOfOne)(const TFereastraUsa&)>
double OfAllPieces(const TFereastraUsa& window) {
    return window.NrBucatiTotal() * areaOfOne(window);
}

double LongerSide(const TFereastraUsa& window) {
    return std::max(window.Width(), window.Height());
}

// A panel without windows gives 0.
double LongestSideOfWindows(const TPanou& panel) {
    double longest = 0;
    for (const TFereastraUsa* window : panel.FerestreUsi())
        longest = std::max(longest, LongerSide(*window));
    return longest;
}

template <class TItem>
double IsShaped(const TItem& item) {
    return AreIntradevarFormeNereg(item, mnfuToate);
}

double PiecesOfWindow(const TFereastraUsa& window) {
    return window.NrBucatiTotal();
}

double AreaOfOwnProfiles(const TPanou& panel) {
    return SuprafataImbinariMP(panel) + SuprafataAdausTocMP(panel);
}

// Expands to the switch, code and name members of one variable, the first three fields of
// TSystemVariable. The three settings must therefore share the same ending, or the table doesn't
// compile.
#define SETTINGS_OF(name)                                                                          \
    &TSetariOV::FormarePret_cbxVar##name, &TSetariOV::FormarePret_edtCodVar##name,                 \
        &TSetariOV::FormarePret_edtDenVar##name

// The variables are given in this order. Rows without a panel function yield 0 for a panel. A new
// row needs its three settings and a function for windows; yes-or-no measures come out as numbers,
// so that texts can calculate with them.
constexpr TSystemVariable SystemVariables[] = {
    {SETTINGS_OF(SFixFer), OfAllPieces<SuprafataOchiuriFixeFerMP>},
    {SETTINGS_OF(SFixUsa), OfAllPieces<SuprafataOchiuriFixeUsaMP>},
    {SETTINGS_OF(SFixUsaB), OfAllPieces<SuprafataOchiuriFixeUsaBalconMP>},
    {SETTINGS_OF(SCcvFer), OfAllPieces<SuprafataOchiuriCuCerceveaFerMP>},
    {SETTINGS_OF(SCcvUsa), OfAllPieces<SuprafataOchiuriCuCerceveaUsaMP>},
    {SETTINGS_OF(SCcvUsaB), OfAllPieces<SuprafataOchiuriCuCerceveaUsaBalconMP>},
    {SETTINGS_OF(DimMax), LongerSide, LongestSideOfWindows},
    {SETTINGS_OF(FormaNereg), IsShaped<TFereastraUsa>, IsShaped<TPanou>},
    {SETTINGS_OF(NrBuc), PiecesOfWindow,
     [](const TPanou& panel) -> double { return panel.FNrBucati; }},
    {SETTINGS_OF(NrBucFerUsi), PiecesOfWindow,
     [](const TPanou& panel) -> double { return NrTotalFerestreUsi(panel); }},
    {SETTINGS_OF(SupBruta),
     [](const TFereastraUsa& window) { return SuprafataTamplarieMPBrut(window); },
     AreaOfOwnProfiles},
    {SETTINGS_OF(SupNeta), [](const TFereastraUsa& window) { return SuprafataTamplarieMP(window); },
     AreaOfOwnProfiles},
    {SETTINGS_OF(SupBrutaPozBaza),
     [](const TFereastraUsa& window) {
         // A window inside a panel gives 0 here, because the panel reports the area for the
         // position as a whole.
         return window.InPanou() ? 0 : SuprafataTamplarieMPBrut(window);
     },
     [](const TPanou& panel) { return SuprafataTamplarieMPBrut(panel); }},
    {SETTINGS_OF(SupBrutaPanou), [](const TFereastraUsa&) { return 0.0; },
     [](const TPanou& panel) { return SuprafataTamplarieMPBrutTotal(panel); }},
};

#undef SETTINGS_OF

void AddSystemVariables(TArrayOfTVariabila& given, const TComandaCFU& order,
                        const TObjComanda* item) {
    const TSetariOV& settings = order.FOVEng.SetariOV();
    // For accessories the item is null, so both casts are null and the value is 0. The variable is
    // still given, so a text that names it finds it defined whatever it is evaluated for.
    const auto* window = dynamic_cast<const TFereastraUsa*>(item);
    const auto* panel = dynamic_cast<const TPanou*>(item);
    for (const TSystemVariable& variable : SystemVariables) {
        if (!(settings.*variable.IsOn))
            continue;
        const double value = window                      ? variable.OfWindow(*window)
                             : panel && variable.OfPanel ? variable.OfPanel(*panel)
                                                         : 0;
        given.push_back(Given(settings.*variable.Code, settings.*variable.Name, value));
    }
    // The distance belongs to the order, not to the item, and so stands outside the table.
    if (settings.FormarePret_cbxVarDistLivKm) {
        given.push_back(Given(settings.FormarePret_edtCodVarDistLivKm,
                              settings.FormarePret_edtDenVarDistLivKm,
                              order.FDateOferta.DistLiv.Km));
    }
}

// The terms are passed as entered, in percent: a markup of 10 arrives as 10, not as 0.1 or 1.1.
void AddTermsOfOffer(TArrayOfTVariabila& given, const TComandaCFU& order) {
    given.push_back(Given("OV_Adaus", "Adaus oferta", order.FAdausSuplimentar));
    given.push_back(Given("OV_Rabat", "Rabat oferta", order.FDiscount));
    given.push_back(Given("OV_Rabat2", "Rabat 2 oferta", order.FDiscount2));
}

/// With `onlyNames`, a code that can't begin a name is left out; else it is an error of the text.
void AddGlobalValues(TArrayOfTVariabila& given, TDataSet& values, bool onlyNames) {
    // The row follows the table's position, so one object serves the whole loop. With onlyNames a
    // code such as 2x is dropped, while x2 and _x pass; rows with a blank code are dropped either
    // way.
    const TCurrentRow row(values);
    for (values.First(); !values.Eof(); values.Next()) {
        const QString code = row.Text("Cod").trimmed();
        if (!code.isEmpty() && (!onlyNames || code[0].isLetter() || code[0] == '_'))
            given.push_back(Given(code, row.Text("Denumire"), row.Real("Valoare")));
    }
}

// The installation text comes first, on lines of its own. The line break is there even if one part
// is empty, so the two never run together.
QString JoinMarkups(const QString& installation, const QString& general) {
    return installation + "\r\n" + general;
}

/// Its own; else those of its panel, if its series isn't the order's; else the order's.
QString MarkupsOfItem(const TObjComanda& item, const TComandaCFU& order) {
    const auto hasText = [](const QString& text) { return !text.trimmed().isEmpty(); };
    // An item with its own general text uses both of its own texts, even if its installation text
    // is blank.
    if (hasText(item.FAdausuri))
        return JoinMarkups(item.FAdausuriMontaj, item.FAdausuri);
    const auto* window = dynamic_cast<const TFereastraUsa*>(&item);
    const TPanou* panel = window ? window->FParintePanou : nullptr;
    // Only a window can follow a panel, and only with a series other than the order's and a panel
    // that has a general text. Otherwise the order supplies it.
    const bool followsPanel =
        panel && item.FSerieProfile != order.FSerieProfile && hasText(panel->FAdausuri);
    const QString& installation = followsPanel ? panel->FAdausuriMontaj : order.FAdausuriMontaj;
    // The two parts fall back separately: an item with just an installation text keeps that and
    // takes the general text from the panel or the order.
    return JoinMarkups(hasText(item.FAdausuriMontaj) ? item.FAdausuriMontaj : installation,
                       followsPanel ? panel->FAdausuri : order.FAdausuri);
}

} // namespace

// The categories are read once, in the order of Ordine, and kept with the value 0 as a pattern
// that Categories copies and fills. A later change to the table doesn't reach an object that
// already exists.
TCalculareAdausuriObj::TCalculareAdausuriObj(TOVEngineBase& engine)
    : FOVEng(engine), FPrecizie(engine.SetariOV().ConsumSiOferta_sedtPrecizieAdausuri) {
    TZDClientDataSet categories;
    engine.DateCache().OpenTable(categories, "CategoriiAdausuri.cds");
    categories.SetIndexFieldNames("Ordine");
    const TCurrentRow row(categories);
    for (categories.First(); !categories.Eof(); categories.Next())
        FCategories.push_back(Given(row.Text("Cod"), row.Text("Denumire"), 0));
}

TArrayOfTVariabila TCalculareAdausuriObj::Categories(const QMap<QString, double>& costs,
                                                     double factor) const {
    // Works on a copy, so the pattern stays at 0. A category without costs gets 0, and costs under
    // a code that isn't in the pattern are left out. A cost of 200 with a factor of 1.1 becomes
    // 220 before rounding.
    TArrayOfTVariabila given = FCategories;
    for (TVariabila& category : given)
        category.Val = RotunjesteLaCifra(costs.value(category.Den) * factor, -FPrecizie);
    given.push_back(DividingLine());
    return given;
}

TArrayOfTVariabila TCalculareAdausuriObj::Figures(TComandaCFU& order, const TObjComanda* item,
                                                  TDataSet& costs) const {
    QMap<QString, double> byCategory;
    const TCurrentRow cost(costs);
    // Costs that were never opened count as none, so every category is 0. Several rows of one
    // category are added up.
    if (costs.Active())
        for (costs.First(); !costs.Eof(); costs.Next())
            byCategory[cost.Text("Categorie")] += cost.Real("PretCuTaxe");
    const TSetariOV& settings = FOVEng.SetariOV();
    // AdausulNuSeAplica overrules everything. Otherwise an offer markup of 10 gives the factor
    // 1.1, and one of -5 gives 0.95 only where negative markups are allowed; else the factor stays
    // 1.
    const bool raisesCosts = !settings.AdausulNuSeAplica &&
                             (order.FAdausSuplimentar > 0 || settings.PermiteAdausNegativ);

    TArrayOfTVariabila given =
        Categories(byCategory, raisesCosts ? 1 + order.FAdausSuplimentar / 100 : 1);
    // The categories already end with a dividing line, and the closing one must come after the
    // global values, so that the text's own variables start behind it.
    AddSystemVariables(given, order, item);
    AddTermsOfOffer(given, order);
    AddGlobalValues(given, order.FValoriGlobale, true);
    given.push_back(DividingLine());
    return given;
}

TCalculareAdausuriObj::TFormedPrice
TCalculareAdausuriObj::Evaluate(const TArrayOfTVariabila& given, const QString& text,
                                const QString& subSeries) const {
    // A fresh evaluator for each text, so no error is carried over from the one before. A failure
    // is both shown to the user and returned in ErrMsg, and callers that take just Variabile don't
    // see it.
    TCalculareAdausuriText evaluator(FOVEng.RS());
    TFormedPrice price;
    evaluator.EvalueazaExpAdausuri(text, FPrecizie, false, subSeries, price.Variabile, given);
    price.ErrMsg = evaluator.Err();
    if (!price.ErrMsg.isEmpty())
        FOVEng.ShowMessage("Eroare în formarea prețului:  " + price.ErrMsg);
    return price;
}

TCalculareAdausuriObj::TFormedPrice
TCalculareAdausuriObj::CalculeazaSiIntoarceVariabile(TObjComanda& item) const {
    // The item must belong to an order, which supplies the offer terms, the global values and the
    // text to fall back on.
    TComandaCFU& order = Existing(item.ParinteComanda(), "order for this item");
    return Evaluate(Figures(order, &item, item.FcdsPretPerCat), MarkupsOfItem(item, order),
                    item.FSubSerieProfile);
}

TCalculareAdausuriObj::TFormedPrice
TCalculareAdausuriObj::CalculeazaSiIntoarceVariabile(TAccesorii& ofOrder) const {
    TComandaCFU& order = Existing(ofOrder.Comanda(), "order for these accessories");
    // Without an item the size variables are 0, the order's text applies directly and no
    // sub-series is passed.
    return Evaluate(Figures(order, nullptr, ofOrder.FcdsPretPerCat),
                    JoinMarkups(order.FAdausuriMontaj, order.FAdausuri));
}

void TCalculareAdausuriObj::Calculeaza(TObjComanda& item) const {
    TArrayOfTVariabila variables = CalculeazaSiIntoarceVariabile(item).Variabile;
    if (auto* panel = AsPanel(item)) {
        // The panel's own variables must be in place before the sum is made, because
        // InsumeazaVariabileAdausuri is given nothing but the panel.
        panel->SetVariabileAdausuriFaraFer(std::move(variables));
        InsumeazaVariabileAdausuri(*panel);
    } else {
        item.SetVariabileAdausuri(std::move(variables));
    }
}

void TCalculareAdausuriObj::Calculeaza(TAccesorii& ofOrder) const {
    ofOrder.SetVariabileAdausuri(CalculeazaSiIntoarceVariabile(ofOrder).Variabile);
}

void TCalculareAdausuriObj::CalculeazaPerAcc(TAccesoriu& accessory, TComandaCFU& order,
                                             const TAccessoryCost& cost,
                                             TStringTreeNode& messages) const {
    // Cleared first, so an accessory that leaves early, with no price by markups or no matching
    // set, keeps no variables from an earlier calculation.
    accessory.VariabileAdausuri.clear();
    if (!accessory.ArePretCalculatDinAdausuri())
        return;
    TZDClientDataSet sets;
    FOVEng.DateCache().OpenTable(sets, "AdausuriAccesorii.cds");
    // The row is chosen by the order's set and the accessory's price code together. If it is
    // absent, the message goes to the caller's tree and not to a message box.
    if (!sets.Locate("DenumireSet;Cod", {order.FDenSetAdausuri, accessory.CodFormarePret})) {
        messages.AddChild(
            QString(R"(Cod accesoriu "%1": nu există set de adausuri "%2", cod formare preț "%3")")
                .arg(accessory.CodOrig, order.FDenSetAdausuri, accessory.CodFormarePret));
        return;
    }
    const double pieces = accessory.NrBucDinCantitate();
    constexpr double almostNone = 0.000000001; // the text may divide by it
    // The factor is 1, so the offer's markup isn't worked into the costs here; the text can apply
    // it through OV_Adaus.
    TArrayOfTVariabila given = Categories(cost.PretCategorii, 1);
    given.push_back(Given("OV_Pret", "Pret initial", cost.PretTotal));
    given.push_back(Given("OV_Pierdere", "Pierdere", cost.ProcentPierdere));
    AddTermsOfOffer(given, order);
    // A price of 50 divided by the substitute gives 5e10, large but finite, where a count of 0
    // would divide by zero.
    given.push_back(Given("OV_NrBuc", "Numar bucati", pieces == 0 ? almostNone : pieces));
    // Here a code that can't begin a name is passed on, so the evaluator meets it instead of it
    // being dropped silently.
    AddGlobalValues(given, order.FValoriGlobale, false);
    given.push_back(DividingLine());
    // Still the row that Locate found, as nothing has moved the table since.
    const TCurrentRow set(sets);
    accessory.VariabileAdausuri =
        Evaluate(given, JoinMarkups(set.Text("AdausuriMontaj"), set.Text("Adausuri"))).Variabile;
}

void EvalueazaAdausuriComanda(TComandaCFU& order) {
    // Fixed at 4 here, whereas Evaluate uses the precision from the settings. The result goes
    // straight into the order's variables, and no costs or sizes are given beforehand.
    constexpr int decimals = 4;
    TCalculareAdausuriText(order.FOVEng.RS())
        .EvalueazaExpAdausuri(JoinMarkups(order.FAdausuriMontaj, order.FAdausuri), decimals, true,
                              order.FSubSerieProfile, order.FVariabileAdausuri);
}
