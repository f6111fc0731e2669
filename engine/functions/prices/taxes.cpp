/*
 * Turns a list price into the plant's cost and, for profiles, finds the price row first. All
 * PretCuTaxe overloads end in WithTaxes, which takes its percentages from one row, and PretCuTaxeV
 * adds the currency of the table's current row. The profile functions move the price table's
 * cursor with LocateProfilePrice and then price the row where it stands, so the cursor stays moved
 * afterwards. A failed search gives 0 with the marker currency, with or without a message to the
 * caller.
 */
#include "engine/functions/prices/taxes.h"

#include "engine/core/engine_base.h"
#include "engine/functions/tables.h"
#include "engine/records/profile.h"
#include "foundation/messages/string_tree.h"
#include "foundation/translation/messages.h"

namespace {

const char* const noCurrency = "!!!";

/// Each step is worked out in extended precision, as the other programs on these orders do.
double WithTaxes(const TDataSet& articles, const TRowView& row, double price) {
    // The long double divisor carries the products below into long double as well.
    const auto percent = [&](const TField& field) { return row.AsFloat(field.Index()) / 100.0L; };
    const long double discount = percent(articles.FieldByName(QStringLiteral("ProcentRabat")));
    const long double customs = percent(articles.FieldByName(QStringLiteral("ProcentVama")));
    const long double taxes = percent(articles.FieldByName(QStringLiteral("ProcentAlteTaxe")));
    // A price of 100 with 10 % discount, 5 % customs and 2 % taxes gives 90 * 1.05 * 1.02 = 96.39.
    // The result is narrowed to double here and again after each further tax, so merging the steps
    // can change the last digits.
    auto result = double((1 - discount) * price * (1 + customs) * (1 + taxes));
    // A table may lack these columns. Each one found is compounded on the result so far, not added
    // to the other percentages.
    for (const char* column : {"ProcentAlteTaxe2", "ProcentAlteTaxe3", "ProcentAlteTaxe4"}) {
        if (const TField* tax = articles.FindField(column))
            result = double((1 + percent(*tax)) * result);
    }
    // Added after every percentage, so the fixed amount is neither discounted nor taxed.
    const TField* addition = articles.FindField(QStringLiteral("AdaosFix"));
    return addition ? row.AsFloat(addition->Index()) + result : result;
}

// As soon as one category is filled, all four must match, the empty ones too. CulAplDiferite takes
// no part in the search.
bool LocateProfilePrice(TDataSet& prices, const TCheiePretProfil& key) {
    if (key.CatPretBaza.isEmpty() && key.CatPretInt.isEmpty() && key.CatPretExt.isEmpty() &&
        key.CatPretFlt.isEmpty())
        return prices.Locate("Cod_Mag", key.Cod);
    return prices.Locate(
        "Cod_Mag;CategoriePretBaza;CategoriePretInt;CategoriePretExt;CategoriePretFlt",
        {key.Cod, key.CatPretBaza, key.CatPretInt, key.CatPretExt, key.CatPretFlt});
}

TPretInValuta PriceOfProfileRow(const TDataSet& prices, bool foilsDiffer) {
    // The separate price counts only when it isn't 0; otherwise the row's ordinary price is used.
    const bool hasOwnPrice = foilsDiffer && TCurrentRow(prices).Real("PretCulAplDiferite") != 0;
    return PretCuTaxeV(prices, hasOwnPrice ? "PretCulAplDiferite" : "Pret");
}

TPretInValuta MissingProfilePrice(const TOVEngineBase& engine, const TCheiePretProfil& key,
                                  const TApelant& caller) {
    // A caller without a node gets no message, only the marker result.
    if (caller.Nod)
        caller.Nod->AddChild(
            FormatText(engine.RS().rsXNuExistaPretulPentruProfilCuCodulXCatPretXXXX,
                       {caller.Nume + " (" + caller.Functie + ")'", key.Cod, key.CatPretBaza,
                        key.CatPretInt, key.CatPretExt, key.CatPretFlt}));
    return {0, noCurrency};
}

} // namespace

double PretCuTaxe(const TDataSet& articles, const QString& priceField) {
    return PretCuTaxe(articles, TCurrentRow(articles).Real(priceField));
}

double PretCuTaxe(const TDataSet& articles, double price) {
    return WithTaxes(articles, articles.CurrentRow(), price);
}

// Price and percentages both come from the given row, so the table's cursor needn't move.
double PretCuTaxe(const TDataSet& articles, const TRowView& row) {
    return WithTaxes(articles, row, row.AsFloat(articles.FieldByName("Pret").Index()));
}

TPretInValuta PretCuTaxeV(const TDataSet& articles, const QString& priceField) {
    return {PretCuTaxe(articles, priceField), TCurrentRow(articles).Text("Valuta")};
}

TPretInValuta PretCuTaxeV2(const TDataSet& articles, const TDataSet& prices) {
    // The column's presence decides, not its value: a Pret of 0 in the articles is still taken.
    return PretCuTaxeV(articles.FindField("Pret") ? articles : prices);
}

TPretInValuta PretCuTaxeProfile(const TOVEngineBase& engine, TDataSet& prices,
                                const TCheiePretProfil& key, const TApelant& caller) {
    return LocateProfilePrice(prices, key) ? PriceOfProfileRow(prices, key.CulAplDiferite)
                                           : MissingProfilePrice(engine, key, caller);
}

TPretInValuta PretCuTaxeProfileCuPr(const TOVEngineBase& engine, TDataSet& prices,
                                    const TProfil& profile, const TApelant& caller) {
    return PretCuTaxeProfile(engine, prices,
                             {profile.Cod, profile.CulBaza.CategoriePret,
                              profile.CulAplInt.CategoriePret, profile.CulAplExt.CategoriePret,
                              profile.CulAplFlt.CategoriePret, profile.CulAplDiferite()},
                             caller);
}

TPretInValuta PretCuTaxeProfileFaraMsg(TDataSet& prices, const TCheiePretProfil& key) {
    return LocateProfilePrice(prices, key) ? PriceOfProfileRow(prices, key.CulAplDiferite)
                                           : TPretInValuta{0, noCurrency};
}

TPretInValuta PretCuTaxeFind(const TOVEngineBase& engine, const TDataSet& articles,
                             TDataSet* prices, const TCheiePretProfil& key,
                             const TApelant& caller) {
    if (articles.FindField("Pret"))
        return PretCuTaxeV(articles);
    // Having no price table is reported just like a missing row.
    return prices ? PretCuTaxeProfile(engine, *prices, key, caller)
                  : MissingProfilePrice(engine, key, caller);
}
