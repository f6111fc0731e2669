#include "engine/functions/prices/currencies.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/functions/tables.h"
#include "foundation/data/field_values.h"
#include "foundation/messages/string_tree.h"
#include "foundation/translation/messages.h"
#include "platform/base/error_text.h"

namespace {

std::optional<double> RateOf(TDataSet& currencies, const QString& name) {
    if (!currencies.Locate("Denumire", name))
        return std::nullopt;
    return TCurrentRow(currencies).Real("Valoare");
}

/// Brings the rows of a priced table into one currency, one at a time.
struct TRowConverter {
    const TOVEngineBase& Engine;
    TDataSet& Priced;
    TDataSet& Currencies;
    const TMesajePret& Messages;
    QString Base;
    double BaseRate;
    TField& Currency = Priced.FieldByName("Valuta");
    TField& Price = Priced.FieldByName("PretCuTaxe");
    TField* PriceBeforeMarkups = Priced.FindField("PretFaraFormarePret");
    const TField* Quantity = Priced.FindField("Cantitate");
    const TField* Code = Priced.FindField("Cod_Mag");

    void Convert() {
        if (Price.AsFloat() != 0 && Currency.AsString() != Base)
            TakePriced();
        if (Price.AsFloat() == 0) // also that in a currency which is worth nothing
            TakeUnpriced();
        if (IsNegative())
            Tell(ErrorText("%s lowers the price: its quantity or price is negative",
                           {Article(", ")}));
        if (Engine.SetariOV().ConsumSiOferta_cbxMesajDacaGreutateaEste0 && LacksWeight())
            Warn(Engine.RS().rsXAreGreutatea0);
    }

    /// The currency "0" says that it is meant to be free.
    void TakeUnpriced() {
        if (Currency.AsString() == u"0")
            return;
        Priced.Edit();
        Currency.SetValue(Base);
        Priced.Post();
        Warn(Engine.RS().rsXArePretul0);
    }

    void TakePriced() {
        const std::optional<double> rate = RateOf(Currencies, Currency.AsString());
        if (!rate)
            return ReportUnknownCurrency();
        const double factor = *rate / BaseRate;
        Priced.Edit();
        Price.SetValue(Price.AsFloat() * factor);
        if (PriceBeforeMarkups && !PriceBeforeMarkups->IsNull())
            PriceBeforeMarkups->SetValue(PriceBeforeMarkups->AsFloat() * factor);
        Currency.SetValue(Base);
        Priced.Post();
    }

    /// Not where the optimisers' loss stands apart, which may be less than the catalogue's.
    bool IsNegative() const {
        return Code && Quantity && Quantity->AsFloat() * Price.AsFloat() < 0 &&
               !CitesteCampString(Priced, "Categorie").endsWith("_Opti");
    }

    bool LacksWeight() const {
        const TField* weight = Priced.FindField("Gramaj");
        if (!weight || weight->AsFloat() != 0 || !Code)
            return false;
        TDataSet& weighed = *Engine.TabConsDeb().cdsCatListGreutate;
        return weighed.Active() && weighed.Locate("Cod", TCurrentRow(Priced).Text("Categorie"));
    }

    QString Article(const char* separator) const {
        return Code->AsString() + separator + TCurrentRow(Priced).Text("Denumire");
    }

    void ReportUnknownCurrency() const {
        if (Messages.Erori && Code)
            Messages.Erori->AddChild(
                Article(" ") + ": " +
                FormatText(Engine.RS().rsNuExistaXInTabelulDeValuta, {Currency.AsString()}));
    }

    void Warn(const QString& message) const {
        if (Code && Quantity && Quantity->AsFloat() > 0)
            Tell(FormatText(message, {Article(", ")}));
    }

    void Tell(const QString& message) const {
        if (Messages.Avertizari)
            Messages.Avertizari->AddChild(message);
    }
};

} // namespace

QString ValutaPrincipala_cdsValuta(TDataSet& currencies) {
    currencies.Open();
    currencies.SetIndexFieldNames("Ordine");
    currencies.First();
    return TCurrentRow(currencies).Text("Denumire");
}

bool ConversieValuta(TDataSet& currencies, const QString& from, double& amount, const QString& to) {
    if (from == to)
        return true;
    currencies.Open();
    const std::optional<double> newRate = RateOf(currencies, to),
                                oldRate = RateOf(currencies, from);
    if (!oldRate || !newRate || *newRate == 0)
        return false;
    amount = amount * *oldRate / *newRate;
    return true;
}

void TransformaInValutaPrincipala(const TOVEngineBase& engine, TClientDataSet& priced,
                                  TDataSet& currencies, const QString& baseCurrency,
                                  const TMesajePret& messages) {
    currencies.Open();
    const QString base =
        RateOf(currencies, baseCurrency) ? baseCurrency : ValutaPrincipala_cdsValuta(currencies);
    const double baseRate = RateOf(currencies, base).value_or(0);
    if (baseRate == 0) {
        if (messages.Erori)
            messages.Erori->AddChild(FormatText(engine.RS().rsValutaDeBazaXAreValoarea0, {base}));
        return;
    }

    std::vector<TBookmark> rows; // a table that is ordered by its currencies changes under the walk
    for (priced.First(); !priced.Eof(); priced.Next())
        rows.push_back(priced.Bookmark());
    TRowConverter converter{engine, priced, currencies, messages, base, baseRate};
    for (const TBookmark& row : rows) {
        priced.GotoBookmark(row);
        converter.Convert();
    }
    priced.MergeChangeLog();
}
