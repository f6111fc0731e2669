// What a code does on each page, and how its answer is shown.

#include "apps/mobile/form/main_form.h"
#include "foundation/translation/messages.h"

namespace {

/// Without empty ones at either end.
QStringList Lines(const QString& text) {
    QStringList lines = text.split("\r\n");
    while (!lines.isEmpty() && lines.last().isEmpty())
        lines.removeLast();
    while (!lines.isEmpty() && lines.first().isEmpty())
        lines.removeFirst();
    return lines;
}

} // namespace

void TMainForm::PrimesteCodBare(const QString& code) {
    OpresteScanare();
    if (FPage == MenuPage || FPage == LocatiiComanda || FPanel.IsOpen())
        return;
    const auto showMessage = [](const TRaspunsMesaj&) {};
    switch (FPage) {
    case Login:
        FShown = {};
        FSession.ConecteazaSiAutentifica(code, [this](bool isAccepted) {
            FSession.RepornesteTimere();
            if (isAccepted)
                return Enter(MenuPage, {});
            FShown.Message = FTexts.TS().rsCodBareNerecunoscut;
            FShown.Colour = mcRosu;
            emit changed();
        });
        break;
    case InregProdFinit:
        if (FAsksLocation)
            SeteazaLocatiePrestabilita(code);
        else
            Scan<TRaspunsMesaj>(FTipInregProdFinit == 1 ? mobile::InregProdFinit_PrelucreazaCodBare
                                : FTipInregProdFinit == 2
                                    ? mobile::InregProdFinit_PrelucreazaCodBareRame
                                    : mobile::InregProdFinit_PrelucreazaCodBareProfileUnice,
                                code, showMessage);
        break;
    case Livrare:
        Scan<TRaspunsLivrare>(mobile::Livrare_PrelucreazaCodBare, code,
                              [this](const TRaspunsLivrare& answer) {
                                  FShown.Items = Lines(answer.OutItems);
                                  FShown.IsFinished = answer.OutLivrareFinalizata;
                              });
        break;
    case PachetMob:
        Scan<TRaspunsPachet2>(mobile::PachetMobile_PrelucreazaCodBare2, code,
                              [this](const auto& answer) { ShowPackage(answer); });
        break;
    case ContinutPachet:
        Scan<TRaspunsPachet2>(mobile::ContinutPachet_PrelucreazaCodBare2, code,
                              [this](const auto& answer) { ShowPackage(answer); });
        break;
    case GestRest:
        Scan<TRaspunsMesaj>(mobile::GestRest_PrelucreazaCodBare, code, showMessage);
        break;
    case LocatiiTocCcv:
        Scan<TRaspunsLocatiiTocCcv>(mobile::LocatiiTocCcv_PrelucreazaCodBare, code,
                                    [this](const TRaspunsLocatiiTocCcv& answer) {
                                        FShown.Items = Lines(answer.OutListaRame);
                                    });
        break;
    case MenuPage:
    case LocatiiComanda:
        break;
    }
    emit changed();
}

/// Sends a code. The answer is shown when it comes, unless the page was left; then only a refusal
/// is told.
template <class TAnswer>
void TMainForm::Scan(const TRemoteMethod<TAnswer(QString)>& method, const QString& code,
                     std::function<void(const TAnswer&)> show) {
    const int scan = ++FScans, visit = FVisit;
    FSession.Client.Call(method, {code}, [=, this](const TRemoteReply<TAnswer>& reply) {
        FSession.RepornesteTimere();
        try {
            const TAnswer answer = reply.Get();
            if (visit == FVisit) {
                show(answer);
                ShowAnswer(scan, answer);
            } else if (answer.OutMsgColor == mcRosu) {
                FDialogs.Show(code + ": " + answer.OutMsg);
            }
        } catch (const Exception& error) {
            HandleError(error);
            FDialogs.Show(FormatText(FTexts.Translate("Fără răspuns: %s"), {code}));
            if (visit == FVisit)
                Deconectare();
        }
        emit changed();
    });
}

/// When codes are scanned quickly, a refusal stays in view until the worker could have seen it: the
/// answers to codes that were scanned before it don't take its place.
template <class TAnswer>
void TMainForm::ShowAnswer(int scan, const TAnswer& answer) {
    if (scan <= FRedUntil && answer.OutMsgColor != mcRosu)
        return;
    FShown.Message = answer.OutMsg;
    FShown.Colour = answer.OutMsgColor;
    if (answer.OutMsgColor == mcRosu)
        FRedUntil = FScans;
}

QString TMainForm::Message() const {
    return IsFinished() ? FTexts.TS().rsLIVRARE_FINALIZATA : FShown.Message;
}

void TMainForm::ShowPackage(const TRaspunsPachet2& answer) {
    FShown.Count = answer.NrArtIntrod;
    FShown.Orders = Lines(answer.OutOrderItems);
    FShown.Items = Lines(answer.OutItems);
}

// The default location

QString TMainForm::DefaultLocation() const {
    if (FPage != InregProdFinit)
        return {};
    const TOVTrsStringsV2& texts = FTexts.TS();
    if (FAsksLocation)
        return texts.rsScanatiLocatia;
    return texts.rsLocatiePrestabilita +
           (FDefaultLocation.isEmpty() ? QString() : ": " + FDefaultLocation);
}

void TMainForm::AskForDefaultLocation() {
    FAsksLocation = true;
    FShown.Message = FTexts.TS().rsScanatiLocatia;
    FShown.Colour = mcAlb;
    emit changed();
}

void TMainForm::SeteazaLocatiePrestabilita(const QString& code) {
    FAsksLocation = false; // codes that follow at once are products
    Scan<TRaspunsMesaj>(mobile::InregProdFinit_SeteazaLocatiePrestabilita, code,
                        [=, this](const TRaspunsMesaj& answer) {
                            FAsksLocation = answer.OutMsgColor == mcRosu;
                            FDefaultLocation = FAsksLocation ? QString() : code;
                        });
}

// Deliveries and orders are chosen by a number or code that is typed.

void TMainForm::AskForDelivery(bool byGroup) {
    const TOVTrsStringsV2& texts = FTexts.TS();
    const QString question = byGroup ? texts.rsGrupaLivrare : texts.rsNumarLivrare;
    FDialogs.Ask(question, TDialogs::TKind::Number, [=, &texts, this](const QString& text) {
        bool isNumber = false;
        const int number = text.trimmed().toInt(&isNumber);
        if (!isNumber)
            return FDialogs.Show(texts.rsNuEsteUnNumar);
        FSession.Call(
            byGroup ? mobile::Livrare_SetGrupaDispLivrare : mobile::Livrare_SetNrDispLivrare2,
            {number}, [=, &texts, this](const TRaspunsDispLivrare2& answer) {
                FSession.RepornesteTimere();
                if (!answer.Result)
                    return FDialogs.Show(byGroup ? texts.rsGrupaLivrareInexistenta
                                                 : texts.rsDispozitieLivrareInexistenta);
                Enter(Livrare, QString("%1 %2 - %3")
                                   .arg(question, QString::number(number), answer.OutCodTransport));
                FShown.Items = Lines(answer.OutItems);
                FShown.IsFinished = answer.OutLivrareFinalizata;
                emit changed();
            });
    });
}

void TMainForm::AskForOrder() {
    FSession.Call(mobile::CodUnicitatePocklet, {}, [this](int byOfferCode) {
        FDialogs.Ask(FTexts.Translate(byOfferCode ? "Cod unic Ofertă" : "Cod intern"),
                     byOfferCode ? TDialogs::TKind::Number : TDialogs::TKind::Text,
                     [this](const QString& code) { CautaLocatiiComanda(code); });
    });
}

/// Shows where the elements of an order lie, or the orders that the code may mean.
void TMainForm::CautaLocatiiComanda(const QString& code) {
    FSession.Call(mobile::LocatiiComanda_PrelucreazaCodIntern, {code},
                  [this](const TRaspunsLocatiiComanda& answer) {
                      FSession.RepornesteTimere();
                      if (answer.Result) {
                          Enter(LocatiiComanda, answer.OutCoduriInterne);
                          FShown.Items = Lines(answer.OutItems);
                      } else {
                          if (!answer.OutMsg.isEmpty())
                              FDialogs.Show(answer.OutMsg);
                          FCandidates = Lines(answer.OutCoduriInterne);
                      }
                      emit changed();
                  });
}
