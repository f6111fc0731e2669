/*
 * Keeps the currency with rate 1 from being renamed or revalued. Before an edit the guard notes
 * the row's name if its rate is 1; on each record notice, and again before posting, it writes back
 * whatever differs. The table must outlive the guard.
 */
#include "engine/catalogue/reference_currency.h"

#include <memory>
#include <optional>

namespace {

class TCurrencyGuard {
public:
    explicit TCurrencyGuard(TDataSet& currencies) : FCurrencies(currencies) {
        currencies.BeforeEdit = [this](TDataSet&) { NoteReference(); };
        currencies.BeforePost = [this](TDataSet&) { cdsValutaChange(); };
        FEdits = currencies.Subscribe([this](TDataSetNotice notice) {
            if (notice == TDataSetNotice::Record)
                cdsValutaChange();
        });
    }

    ~TCurrencyGuard() {
        FCurrencies.BeforeEdit = {};
        FCurrencies.BeforePost = {};
    }

private:
    void NoteReference() {
        // Forgetting the last reference first keeps its name from being written into another
        // currency edited later.
        FReference.reset();
        if (FCurrencies.FieldByName("Valoare").AsFloat() == 1)
            FReference = FCurrencies.FieldByName("Denumire").AsString();
    }

    void cdsValutaChange() {
        // Newly inserted rows are left alone, as only the Edit state counts.
        if (FCurrencies.State() != TDataSetState::Edit || !FReference)
            return;
        // Writing only on a difference lets the calls come to rest if a write raises another
        // notice.
        if (TField& name = FCurrencies.FieldByName("Denumire"); name.AsString() != *FReference)
            name.SetValue(*FReference);
        if (TField& rate = FCurrencies.FieldByName("Valoare"); rate.AsFloat() != 1)
            rate.SetValue(1);
    }

    TDataSet& FCurrencies;
    std::optional<QString> FReference; ///< its name, when it is the one last edited
    TSubscription FEdits;
};

} // namespace

TSubscription GuardReferenceCurrency(TDataSet& currencies) {
    // The handlers hold the guard's address, so it lives on the heap and stays put when the lambda
    // is moved.
    return TSubscription(
        [guard = std::make_shared<TCurrencyGuard>(currencies)]() mutable { guard.reset(); });
}
