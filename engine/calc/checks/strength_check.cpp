/*
 * Runs the checks over an order's items and gathers their messages in a tree of order, item and
 * message. The tree is built apart and then takes the place of the order's messages in the one
 * that the host shows. The result is true when no message is left. Whether the cut list must be
 * worked out can be asked beforehand, since the static check takes mullion lengths from it.
 */
#include "engine/calc/checks/strength_check.h"

#include "engine/calc/checks/internal/check_context.h"
#include "engine/calc/checks/wind_load.h"
#include "engine/core/settings/settings.h"
#include "engine/core/variables.h"
#include "engine/design/items/item_consumption.h"
#include "engine/design/names/display_names.h"
#include "engine/design/totals/window_results.h"
#include "engine/model/panel.h"
#include "foundation/numbers/rounding.h"

namespace {

// The static check may change steels, so it isn't repeated for an item already verified, unless
// its consumption is to be redone.
bool TrebuieVerificataStatica(const TObjComanda& item) {
    return item.FOVEng.SetariOV().Read_VerifRezistStatica(item.FSerieProfile) &&
           (item.swReConsum() || !item.FswVerificatIy);
}

// The weakest bar decides for the whole item, be it a mullion or a coupling profile.
QString MesajRezistentaStatica(const TCheckContext& check, TObjComanda& item) {
    double bears = AnyPressure;
    for (TFereastraUsa* window : WindowsOfItem(item))
        bears = std::min(bears, VerificaBandouri(check, *window));
    if (const auto* panel = AsPanel(item))
        for (TProfilLegatura* coupling : panel->ProfileLegatura())
            bears = std::min(bears, VerificaProfilLegatura(check, *coupling));

    const double needed = PresiuneVantNecesara(check.Comanda.FInaltimeMontaj);
    if (bears >= needed)
        return {};
    // With 600 borne of 800 needed, the message says 75%.
    return FormatText(check.RS.rsRezistentaStaticaDoarXDinNecesar,
                      {QString::number(RotunjesteLaIntreg(bears / needed * 100)) + '%'}) +
           ' ' +
           FormatText(check.RS.rsRezistentaNecesarXCalculatX,
                      {check.Fixed(needed, 2), check.Fixed(bears, 2)});
}

void VerificaObiect(const TCheckContext& check, TObjComanda& item) {
    const auto checkEach = [&](const auto& checkWindow) {
        for (TFereastraUsa* window : WindowsOfItem(item))
            checkWindow(check, *window);
    };
    const TSetariOV& settings = check.Engine.SetariOV();
    // Has to come before the checks, which add their messages anew.
    Msg_Rezistenta_Clear(item);
    if (TrebuieVerificataStatica(item)) {
        item.FMesajRezistentaStatica = MesajRezistentaStatica(check, item);
        item.SetswVerificatIy(true);
    }
    // Outside the block above, so the stored message is shown again when the check itself isn't
    // repeated.
    if (settings.Read_VerifRezistStatica(item.FSerieProfile))
        check.Warn(item.FMesajRezistentaStatica);
    if (settings.Read_VerifLimiteDimensionale(item.FSerieProfile))
        checkEach(VerificaLimiteFerUsa);
    if (settings.Read_VerifRezistCcv(item.FSerieProfile))
        checkEach(VerificaRezistentaCcvFerUsa);
    checkEach(VerificaTermopane);
    checkEach(VerificaMesajeFeronerie);
    checkEach(VerificaLungimiTaiere);
}

/// The host shows this tree, in which the messages of an earlier check may still stand.
void Replace(TStringTree& shown, const TStringTreeNode& found) {
    TStringTreeNode* ofOrder = shown.AddChild(found.Text());
    ofOrder->Clear();
    for (int i = 0; i < found.Count(); ++i) {
        const TStringTreeNode& item = *found.Child(i);
        TStringTreeNode* ofItem = ofOrder->AddChild(item.Text());
        for (int k = 0; k < item.Count(); ++k)
            ofItem->AddChild(item.Child(k)->Text());
    }
    // An order without messages keeps no node in the tree.
    TStringTreeNode::DeleteAndNilIfEmpty(ofOrder);
}

} // namespace

bool TrebuieCalculatDimDebGenCom(const TComandaCFU& order) {
    return swReConsumNecesarInConsum(order) &&
           FirstThat(order.Obiecte(), [&](const TObjComanda& item) {
               return TrebuieVerificataStatica(item) ||
                      order.FOVEng.SetariOV().Read_VerifRezistCcv(item.FSerieProfile);
           });
}

bool VerificaRezistentaCom(TComandaCFU& order) {
    TStringTreeNode found(DoarFisierComanda(order));
    for (TObjComanda* item : order.Obiecte()) {
        TStringTreeNode* ofItem = found.AddChild(FormateazaDenumire(*item, {.CuNrBuc = true}));
        VerificaObiect({order, *ofItem}, *item);
        // Items without messages are removed, so that any child left means a message.
        TStringTreeNode::DeleteAndNilIfEmpty(ofItem);
    }
    // Dropping the messages also makes the result true, but steels and sash results already stored
    // remain. Replace still has to run, to remove what an earlier check showed.
    if (order.FDateOferta.EsteAprobataT &&
        order.FOVEng.SetariOV().MediuDeLucru_cbxIgnoraMesajeDacaEAprobatTehnic)
        found.Clear();
    Replace(order.FOVEng.VarOV().MesajeWarn, found);
    return !found.HasChildren();
}
