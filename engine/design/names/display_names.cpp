/*
 * Turns items and orders into the words that lists and messages show. The two formatting functions
 * pick out kind, position, code, count and marks, then pass them with the language strings to
 * overloads of the same name, which put the text together. Nothing is stored or changed on the
 * way, so the calls need no order.
 */
#include "engine/design/names/display_names.h"

#include "engine/core/engine_base.h"
#include "engine/model/order.h"
#include "engine/model/window.h"
#include "engine/vocabulary/names.h"
#include "engine/vocabulary/short_names.h"
#include "foundation/files/files.h"
#include "foundation/translation/messages.h"

QString TipEN(const TObjComanda& item) {
    if (item.FTip == "Fereastra")
        return "Window";
    if (item.FTip == "Usa")
        return "Door";
    return item.FTip == "UsaBalcon" ? "BalconyDoor" : "";
}

QString FormateazaDenumire(const TObjComanda& item, const TItemNameOptions& options) {
    const TOVTrsStringsV2& rs = item.FOVEng.RS();
    const int pieces = options.CuNrBuc ? item.FNrBucati : -1;
    // An item without a code falls through to kind and position even if only codes are wanted.
    // With a code, -1 takes the place of the position.
    if (options.DoarCuCodificare && !item.FCodObj.isEmpty())
        return FormateazaDenumire(rs, {item.FCodObj, -1, pieces});

    QString kind = options.RO ? item.FTip : rs.TraduceTipFerUsaDinRO(item.FTip);
    if (AsPanel(item))
        kind = options.RO ? "Panou" : rs.toPanou;
    return FormateazaDenumire(rs, {kind, item.FPozitie, pieces, item.FCodObj});
}

QString CodificareScurtaFerUsa(const TFereastraUsa& window) {
    // A window of a panel is numbered 1000 times the panel's position plus its own: 3005 gives 3,
    // while 7 stays 7.
    const int position = window.FPozitie <= 1000 ? window.FPozitie : window.FPozitie / 1000;
    return ROTipObjToIndiceObj(window.FOVEng.RS(), window.FTip) + QString::number(position);
}

QString TipOfCom(const TComandaCFU& order) {
    const TOVTrsStringsV2& rs = order.FOVEng.RS();
    if (order.FTipListaLaDeschidere == tlComenzi)
        return rs.toComanda;
    return order.FTipListaLaDeschidere == tlComenziEx ? rs.toComandaEx : rs.toOferta;
}

QString DoarFisierComanda(const TComandaCFU& order) {
    return NumeFisierFaraExtensie(ExtrageNumeFisier(order.FFisierComanda));
}

QString FormateazaDenumireOfCom(const TComandaCFU& order, int number) {
    QString marks;
    if (order.FCodCicluProd > 0)
        marks += '[' + QString::number(order.FCodCicluProd) + ']';
    if (order.SuntExcluseToateAccesoriile())
        marks += '[' + order.FOVEng.RS().rsFaraAccesorii + ']';
    if (order.EsteInclusDoarOGrupaDeAcc())
        marks += '[' + order.FGrupaAccInclusa + ']';
    // The space divides marks from file name, so a name without marks doesn't begin with one.
    if (!marks.isEmpty())
        marks += ' ';
    return FormateazaDenumireOfCom(TipOfCom(order), number, marks + DoarFisierComanda(order));
}
