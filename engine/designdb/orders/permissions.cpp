/*
 * Decides whether the current user may change an order, from the user's rights and from the marks
 * kept in the offer's row. PuneOfertaPeReadOnlyDacaEsteCazul combines the tests into the order's
 * read-only flag, and WhyMarksForbidChanges gives one of them as a text, where an empty one means
 * no objection. An offer without a row is an error when its marks are asked for, but a plain false
 * when only its existence is.
 */
#include "engine/designdb/orders/permissions.h"

#include "engine/core/engine_base.h"
#include "engine/design/names/display_names.h"
#include "engine/design/orders/order_features.h"
#include "engine/designdb/database.h"
#include "engine/designdb/offers/internal_codes.h"
#include "engine/designdb/offers/marks.h"
#include "engine/designdb/offers/order_data.h"
#include "engine/designdb/people/rights.h"
#include "foundation/translation/messages.h"
#include "tracking/schema/tracking_database.h"

namespace {

// The general right is needed in any case. The second one counts only when a tracking database is
// set and knows the offer, and IsSet() has to be asked before tracking() is called.
bool MayChangePlacedOrder(const TComandaCFU& order) {
    TDateLoc& db = order.FOVEng.DateLoc();
    const auto& tracking = order.FOVEng.DateOVTarkon;
    return IsCurrentUserRigthTrue(db, UserRight::ChangeOrders) &&
           (IsCurrentUserRigthTrue(db, UserRight::ChangeTrackedOrders) || !tracking.IsSet() ||
            !tracking().OfertaExista(order.FIDUnicOferta));
}

} // namespace

bool EsteCampMarcatSQL(const TComandaCFU& order, TTipCampMarcatOferte mark) {
    const auto isMarked = EsteCampMarcatSQL(order.FOVEng.DateLoc(), OfferKeyOf(order), mark);
    // No value means no row, which must not pass for "not marked": callers would then allow the
    // change.
    if (!isMarked.has_value())
        throw EDoNotSendException(FormatText(
            order.FOVEng.RS().rsOfertaXNegasitaInListaPeAnulX,
            {DoarFisierComanda(order), QString::number(order.FDataTabelOferta.date().year())}));
    return *isMarked;
}

bool OfertaExistaInListaOferteDupaDataTabelOferta(const TComandaCFU& order) {
    TDateLoc& db = order.FOVEng.DateLoc();
    const TOfferKey offer = OfferKeyOf(order);
    // The table is looked for first, so that the query never names one that isn't there.
    return db.TableExistsNow(offer.Table) && OfertaEsteInTabelul(db, offer).has_value();
}

void PuneOfertaPeReadOnlyDacaEsteCazul(TComandaCFU& order) {
    // A flag that is already set stays. The marks come last, so they are read, and can raise for a
    // missing row, only when the first two tests found nothing.
    if (OferteReadOnly(order.FOVEng.DateLoc(), order.FDateCreare.NumeUtilizator) ||
        (order.DeschisDinListaDeComenzi() && !MayChangePlacedOrder(order)) ||
        !WhyMarksForbidChanges(order).isEmpty())
        order.FIsReadOnly = true;
}

QString WhyMarksForbidChanges(const TComandaCFU& order) {
    if (!order.EsteOferta())
        return {};
    TDateLoc& db = order.FOVEng.DateLoc();
    const TOVTrsStringsV2& rs = order.FOVEng.RS();
    const std::tuple<TTipCampMarcatOferte, int, QString> rules[] = {
        {tcmoAprobatTehnic, UserRight::ChangeApprovedOffers,
         rs.rsXNuAreDreptulDeAModificaOferteleAprobTehnic},
        {tcmoComandaFerma, UserRight::ChangeFirmOrders,
         rs.rsXNuAreDreptulDeAModificaOferteleComandaFerma},
        {tcmoTrecutInProductie, UserRight::ChangeOffersInProduction,
         rs.rsXNuAreDreptulDeAModificaOferteleTrecuteInProd},
    };
    // The first rule that is broken decides the text. A user who lacks all three rights and opens
    // an offer that is both technically approved and in production is told of the approval only.
    for (const auto& [mark, right, refusal] : rules)
        if (EsteCampMarcatSQL(order, mark) && !IsCurrentUserRigthTrue(db, right))
            return FormatText(refusal, {db.UserName()});
    return {};
}

bool VerificaCodIntern(const TComandaCFU& order) {
    TCoduriInterne codes{order.FCodInternComanda, order.FCodIntern2Comanda,
                         order.FDateOferta.Dealer};
    if (RetinutPeserver(order)) {
        codes.IDUnicOferta = order.FIDUnicOferta;
        codes.TabelOferte = OfferKeyOf(order).Table;
        // An offer that isn't an order yet passes 0 here.
        codes.CodUnicComanda = order.EsteComandaSauComandaEx() ? order.FCodUnic : 0;
    }
    return VerificaCodIntern(order.FOVEng.DateLoc(), codes);
}
