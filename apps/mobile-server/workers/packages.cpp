#include "apps/mobile-server/workers/packages.h"

#include "foundation/translation/messages.h"
#include "platform/data/row_reader.h"
#include "tracking/client-core/reading/data_module.h"
#include "tracking/client-core/reading/registration/row_update.h"

#include <QSet>

TRaspunsPachet IntrOSinguraLista(const TRaspunsPachet2& answer) {
    const QString orders =
        answer.OutOrderItems.isEmpty() ? QString() : answer.OutOrderItems + "\r\n";
    return {answer.NrArtIntrod, orders + answer.OutItems, answer.OutMsg, answer.OutMsgColor,
            answer.OutLogTime};
}

// Packing

QString TTarkonClientPachetMobile::NumarArticoleIntroduse() const {
    return QString::number(FListaBC.Count()) + " articole\r\n";
}

TRaspunsPachet2 TTarkonClientPachetMobile::PrelucreazaCodBare2(const QString& code) {
    TRaspunsMesaj message;
    try {
        message = CuReincercare([&] { return Prelucreaza(code); });
    } catch (const Exception& error) {
        message = {TextEroare(FdmTarkonC, error), mcRosu, {}};
    }
    TRaspunsPachet2 answer;
    answer.OutMsg = message.OutMsg;
    answer.OutMsgColor = message.OutMsgColor;
    answer.NrArtIntrod = FListaBC.Count();
    QSet<int> orders;
    for (const TBCScanat& element : FListaBC) {
        if (!orders.contains(element.CodUnicOferta))
            answer.OutOrderItems += element.NumeFisier + "\r\n";
        orders.insert(element.CodUnicOferta);
        answer.OutItems += element.Denumire + "\r\n";
    }
    return answer;
}

TRaspunsMesaj TTarkonClientPachetMobile::Prelucreaza(const QString& code) {
    if (code.startsWith("PK"))
        return CreeazaPachet(code);
    FListaBC.UltimulPachet.clear();
    if (!CautaElement(FdmTarkonC, code))
        return {FdmTarkonC.TS().rsCodBareNegasit, mcRosu, {}};
    if (EsteAltaPiesaDecatTocul(FdmTarkonC))
        return {FdmTarkonC.TS().rsScanatiDoarTocul, mcRosu, {}};
    FListaBC.Adauga(ElementGasit(FdmTarkonC));
    return {"", mcAqua, {}};
}

TRaspunsMesaj TTarkonClientPachetMobile::CreeazaPachet(const QString& code) {
    return Impacheteaza(FdmTarkonC, FListaBC, code, FdmTarkonC.TS().rsOKPachetCreat,
                        [&](TRowUpdate& update) {
                            update.Set("Pachet", code);
                            update.SetSQL("PachetData", FdmTarkonC.OVConn().SQL_NOW());
                        });
}

// Content

TRaspunsPachet2 TTarkonClientContinutPachet::PrelucreazaCodBare2(const QString& code) {
    TRaspunsPachet2 answer;
    answer.OutMsg = code;
    answer.OutMsgColor = mcRosu;
    if (!code.startsWith("PK") && !code.startsWith("DPK"))
        return answer;
    std::vector<std::pair<QString, QString>> items; // order and element
    try {
        for (const TTabelElemente& table : TabeleElemente(FdmTarkonC)) {
            TRowReader rows(FdmTarkonC.OVConn().ucDL(),
                            "SELECT NumeFisier,Denumire FROM " + table.Nume + " WHERE Pachet=:1",
                            {code});
            while (rows.Next())
                items.emplace_back(rows.Row().AsString(0), rows.Row().AsString(1));
        }
    } catch (const Exception& error) {
        answer.OutMsg = TextEroare(FdmTarkonC, error);
        return answer;
    }
    std::sort(items.begin(), items.end());
    answer.OutMsgColor = mcVerde;
    answer.NrArtIntrod = int(items.size());
    for (size_t i = 0; i < items.size(); ++i) {
        if (i == 0 || items[i].first != items[i - 1].first)
            answer.OutItems += (i == 0 ? "" : "\r\n") + items[i].first + "\r\n";
        answer.OutItems += "   -> " + items[i].second + "\r\n";
    }
    return answer;
}
