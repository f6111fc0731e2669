/*
 * Answers questions about an order without changing it: whether it is a given one, how old it is,
 * what its items contain and whether they agree with its defaults. Most answers come from walking
 * the order's windows or items and stopping at the first one that decides. The walks differ in
 * what they cover, since some take only included items, some pass over those excluded from
 * listing, and some look at everything. That choice is part of each answer and has to be kept when
 * a test is changed.
 */
#include "engine/design/orders/order_features.h"

#include "engine/core/engine_base.h"
#include "engine/core/lookup_lists.h"
#include "engine/design/articles/panel_articles.h"
#include "engine/design/features/item_features.h"
#include "engine/design/glass/window_glass.h"

#include <QSet>

namespace {

// An empty text counts as following the order, just as an equal one does. Both the general markups
// and those for installation must pass.
bool FollowsMarkupsOf(const TComandaCFU& order, const TObjComanda& item) {
    return (item.FAdausuri.isEmpty() || item.FAdausuri == order.FAdausuri) &&
           (item.FAdausuriMontaj.isEmpty() || item.FAdausuriMontaj == order.FAdausuriMontaj);
}

} // namespace

// Which order it is

bool IDUnicOfertaSauCodUnic(const TComandaCFU& order, const QString& idUnicOferta, int codUnic) {
    // Codes 7 and 8 mean different orders even if the identifiers are equal, while 7 and 0 leave
    // the decision to the identifiers.
    return order.FCodUnic >= 1 && codUnic >= 1 ? order.FCodUnic == codUnic
                                               : order.FIDUnicOferta == idUnicOferta;
}

QDateTime DataTabelSursa(const TComandaCFU& order) {
    if (order.EsteOferta())
        return order.FDataTabelOferta;
    return order.DeschisDinListaDeComenziEx() ? order.FDataTabelComenziEx : QDateTime();
}

QDateTime DataCreareMin(const TComandaCFU& order) {
    // Starting from the offer's date gives an answer for an order without windows, too.
    QDateTime earliest = order.FDateOferta.DataCreare;
    for (const TFereastraUsa* window : order.ToateFerestrele())
        earliest = std::min(earliest, window->FDateCreare.Data);
    return earliest;
}

bool VechimeFerUsiCelMult(const TComandaCFU& order, int nrZile) {
    const QDateTime now = order.FOVEng.DataCurentaServerSauLocal();
    // Looks for a window that breaks the limit, so an order without windows passes.
    return !FirstThat(order.ToateFerestrele(), [&](const TFereastraUsa& window) {
        const QDateTime& created = window.FDateCreare.Data;
        // A window without a valid date counts as too old. The division drops part days: with a
        // limit of 30, an age of 30 days and 23 hours passes, and 31 full days fail.
        return !created.isValid() || created.secsTo(now) / (24 * 3600) > nrZile;
    });
}

QString DateOferta_FT_Denumire(const TComandaCFU& order) {
    return order.FOVEng.StrLists().ListaCodDen_FurnizorTermopan.IntoarceDenumire(
        order.FDateOferta.FT_Cod);
}

// What is among the included items

bool AreFormeNereg(const TComandaCFU& order) {
    return FirstThat(order.ToateFerestrele(), [](const TFereastraUsa& window) {
        return window.InclusInComanda() && AreFormeNereg(window);
    });
}

bool AreIntradevarFormeNereg(const TComandaCFU& order, TModInsumareElemente counting) {
    return FirstThat(order.ToateFerestrele(), [&](const TFereastraUsa& window) {
        // Inclusion is not tested here; `counting` is handed on to the window's own function.
        return AreIntradevarFormeNereg(window, counting);
    });
}

bool AreSprosuri(const TComandaCFU& order) {
    return FirstThat(order.ToateFerestrele(), [](const TFereastraUsa& window) {
        // The panel is null for a window that stands alone. A window inside an included panel
        // counts even if it is not included by itself.
        const TPanou* panel = window.FParintePanou;
        return (window.InclusInComanda() || (panel && panel->InclusInComanda())) &&
               AreSprosuri(window);
    });
}

bool AreFeronerieDeUsa(const TComandaCFU& order) {
    return FirstThat(order.ToateFerestrele(), [](const TFereastraUsa& window) {
        return window.InclusInComanda() && AreFeronerieDeUsa(window);
    });
}

// Whether its items go with it

bool ToateElementelePeSeriaComenzii(const TComandaCFU& order) {
    return AllAre(order.ObiecteInListe(), [&](const TObjComanda& item) {
        return item.FSerieProfile == order.FSerieProfile;
    });
}

bool ToateElementeleFolosescSauAuAdausurileComenzii(const TComandaCFU& order) {
    return AllAre(order.ObiecteInListe(),
                  [&](const TObjComanda& item) { return FollowsMarkupsOf(order, item); });
}

bool ToateElemNeexLaListareFolosescSauAuAdausurileComenzii(const TComandaCFU& order) {
    return AllAre(order.ToateFerestreleSiPanourile(), [&](const TObjComanda& item) {
        // An item excluded from listing passes without its markups being compared.
        return item.ExclusLaListare() || FollowsMarkupsOf(order, item);
    });
}

bool ToateElemNeexLaListareAuAcelasiNumarDeVariabileCuAcelasiCod(const TComandaCFU& order,
                                                                 const TObjComanda* objExtern) {
    const TObjComanda* model = objExtern ? objExtern : order.ObiectDupaPozitie(1);
    // An entry of the item that is not a true variable matches whatever the model has in its
    // place.
    const auto isSame = [](const TVariabila& own, const TVariabila& ofModel) {
        return !own.EsteVariabila || own.Den == ofModel.Den;
    };
    // Without any model there is nothing to differ from, so the answer is true.
    return !model || AllAre(order.ObiecteInListe(), [&](const TObjComanda& item) {
        return item.ExclusLaListare() ||
               std::ranges::equal(item.FVariabileAdausuri, model->FVariabileAdausuri, isSame);
    });
}

// Checks the default glass of each item first, and then the glass inside it against that item.
bool ToateObiecteleAuTermopanulCom(const TComandaCFU& order, QString& exempluDiferit) {
    const auto hasOwnGlass = [&](const auto& item) {
        const bool isSame = item.FTermopanImplicit.Denumire == order.FTermopanImplicit.Denumire;
        // Written only on a difference; since the checks stop at the first failure, no later item
        // overwrites the name.
        if (!isSame)
            exempluDiferit = item.FTermopanImplicit.Denumire;
        return isSame;
    };
    const auto windowAgrees = [&](const TFereastraUsa& window) {
        return hasOwnGlass(window) && ToateOchiurileAuTermopanulFerestrei(window, exempluDiferit);
    };
    const auto panelAgrees = [&](const TPanou& panel) {
        return hasOwnGlass(panel) && ToateFerestreleAuTermopanulPanoului(panel, exempluDiferit);
    };
    return AllAre(order.FerestreUsi(), windowAgrees) && AllAre(order.Panouri(), panelAgrees);
}
