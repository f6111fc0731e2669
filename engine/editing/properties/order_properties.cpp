/*
 * Reads and changes the properties of a whole order: series, colour, hardware group, glass,
 * installation, markups and currency rates. Several writes open a TOperatie on the order and pass
 * the change on to its items. Binding an order selects its series, and a change of series selects
 * the new one again. The currency rates are edited in the order's own table, with a change log
 * that lets an unconfirmed edit be undone.
 */
#include "engine/editing/properties/order_properties.h"

#include "engine/catalogue/reference_currency.h"
#include "engine/core/engine_base.h"
#include "engine/core/settings/settings.h"
#include "engine/design/hardware-choice/hardware_groups.h"
#include "engine/design/orders/order_changes.h"
#include "engine/design/orders/order_features.h"
#include "engine/functions/prices/markups.h"
#include "engine/functions/tables.h"
#include "engine/operations/change/colour/colour_change.h"
#include "foundation/translation/messages.h"

#include <QScopeGuard>

namespace {

/// One of the order's own series follows the order; any other has the set's formulas for its own.
void GiveMarkupsOfSet(TObjComanda& item, const TComandaCFU& order) {
    if (item.FSerieProfile == order.FSerieProfile) {
        item.SetAdausuri({});
        return;
    }
    const QString markups = CautaAdaus(order.FOVEng, order.FDenSetAdausuri, item.FSerieProfile);
    // A set without formulas for this series leaves the item's own markups as they are.
    if (markups.isEmpty())
        return;
    item.SetAdausuri(markups);
    item.SetAdausuriMontaj(
        CautaAdausMontaj(order.FOVEng, order.FDenSetAdausuri, item.FSerieProfile));
}

} // namespace

void TProprietatiOferta::SetOferta(TComandaCFU* order) {
    FOferta = order;
    // Cleared before the early return, so that the codes of the order bound before can't show for
    // this one or for none.
    FDZ_Cod.clear();
    FCP_Cod.clear();
    if (!order)
        return;
    UseSeries(order->FSerieProfile);
    if (FOVEng.DateLoc.IsSet())
        ReadFromDesignDatabase();
}

void TProprietatiOferta::SetSerieProfile(const QString& value) {
    AplicaSerie(WithFirstSubSeries(value));
}

void TProprietatiOferta::SetSubSerieProfile(const QString& value) {
    AplicaSerie({SerieProfile(), value});
}

void TProprietatiOferta::AplicaSerie(const TSerieSiSubSerie& target) {
    TOperatie operation(Oferta());
    SchimbaSerieComanda(Oferta(), target, operation.FNod, operation.FNodWarn);
    // Takes the series from the order, not from the target, so the tables match what the order
    // really has after the change.
    UseSeries(SerieProfile());
}

void TProprietatiOferta::SetCuloare(const TCuloareSimplu& value) {
    TOperatie operation(Oferta());
    SchimbaCuloareComanda(Oferta(), value, opSchimbCul, &operation.FNod);
}

void TProprietatiOferta::SetGrupaFeronerieImplicita(const QString& value) {
    TOperatie operation(Oferta());
    for (TFereastraUsa* window : Oferta().ToateFerestrele()) // each may replace only itself
        SchimbaGrupaFeronerie(*window, value, &operation.FNod);
    // The default is stored on the order as well as applied to its present windows.
    Oferta().SetGrupaFeronerieImplicita(value);
}

void TProprietatiOferta::SetDenTermopanImplicit(const QString& value) {
    const TOperatie operation(Oferta());
    const std::optional<TTermopan> glass = GlassNamed(value);
    if (!glass) {
        SchimbaSimpluTermopanImplicit(Oferta(), {});
        return;
    }
    QString example;
    const bool isAllAlike = ToateObiecteleAuTermopanulCom(Oferta(), example);
    // The question is asked when some item has other glass than the order's default; example then
    // names such glass.
    SchimbaTermopan(Oferta(), *glass,
                    isAllAlike ? QString() : AskWhichGlass(example, DenTermopanImplicit()));
}

void TProprietatiOferta::SetTipMontaj(const QString& value) {
    const TOperatie operation(Oferta());
    Oferta().SetTipMontaj(value);
}

void TProprietatiOferta::SetDenSetAdausuri(const QString& value) {
    TComandaCFU& order = Oferta();
    const TOperatie operation(order);
    const QString markups = CautaAdaus(FOVEng, value, order.FSerieProfile);
    const QString installation = CautaAdausMontaj(FOVEng, value, order.FSerieProfile);
    // Choosing the same set again serves to take over its current formulas. It ends here if they
    // equal the order's, or if the user declines; a different set is applied without a question.
    if (value == order.FDenSetAdausuri) {
        const bool differs = markups != order.FAdausuri || installation != order.FAdausuriMontaj;
        if (!differs ||
            FOVEng.Ask(FOVEng.RS().rsFormareaPretuluiDiferaPreiau, TMessageKind::Question,
                       {TAnswer::Ok, TAnswer::Cancel}) != TAnswer::Ok)
            return;
    }
    order.SetAdausuri(markups);
    order.SetAdausuriMontaj(installation);
    // Has to be set before the loop, because GiveMarkupsOfSet looks up the formulas by the name
    // stored in the order.
    order.FDenSetAdausuri = value;
    order.FswModificat = true;
    for (TObjComanda* item : order.Obiecte())
        GiveMarkupsOfSet(*item, order);
}

void TProprietatiOferta::ModificaCursuriValute(const TFuncEditareCursValutar& editareCursValutar) {
    if (!FOferta)
        return;
    TComandaCFU& order = *FOferta;
    TClientDataSet& rates = order.FTabelValute;
    const bool isFilledNow = rates.IsEmpty();
    if (isFilledNow) {
        FOVEng.TabConsDeb().RedeschideTabele(true, {tabValuta});
        CopiazaDinCDS(*FOVEng.TabConsDeb().cdsValutaEx, rates);
    }
    const bool wasLogging = rates.LogChanges();
    // Earlier changes, including rows just copied in, become the base state. CancelUpdates then
    // undoes no more than the user's edits, and ChangeCount counts just those: after one edited
    // rate it is 1, however many rows were copied.
    rates.MergeChangeLog();
    rates.SetLogChanges(true);
    bool isConfirmed = false;
    // Runs on every way out, exceptions included. After a confirmed edit the log has been merged
    // or is empty, so there is nothing left to undo. A table that was filled here is emptied again
    // unless the user confirmed.
    const auto dropUnconfirmed = qScopeGuard([&] {
        rates.Cancel();
        rates.CancelUpdates();
        rates.SetLogChanges(wasLogging);
        if (isFilledNow && !isConfirmed)
            rates.EmptyDataSet();
    });

    // Declared after the clean-up above and so released before it: the rows are put back without
    // this subscription.
    const TSubscription guard = GuardReferenceCurrency(rates);
    // The rows are posted after a confirmation, and a post that fails counts as not confirmed.
    isConfirmed =
        editareCursValutar(order, FOVEng.SetariOV().SetariDiverse_cbxPermiteSchimbValute) &&
        FOVEng.ExecutaPostOK(rates, true);
    // Rates copied from the catalogue are new to the order, so confirming them counts as a change
    // even if none was edited.
    if (isConfirmed && (isFilledNow || rates.ChangeCount() > 0)) {
        order.SetswModificat(true);
        order.SeteazaSwReconsumLaToateElementele();
        // Must happen before the clean-up runs, which would otherwise take back the confirmed
        // edits.
        rates.MergeChangeLog();
    }
}
