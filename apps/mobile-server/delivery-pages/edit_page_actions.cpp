// What users do on the page of a delivery order.

#include "apps/mobile-server/delivery-pages/edit_page.h"
#include "apps/mobile-server/delivery-pages/value_dialogs.h"
#include "foundation/translation/messages.h"
#include "platform/web/widgets/grid_columns.h"

void TfrmEditDispLiv::BuildMenu() {
    using enum TNrCutieDiverseComp;
    const TOVTrsStringsV2& texts = FModule.TS();
    const QString undelivered = "Marchează ca fiind nelivrată";
    const QString byInternalCode = "Include mai multe comenzi după Cod Intern";
    const QString byUniqueCode = "Include mai multe comenzi după Cod Unic Ofertă";
    std::vector<TWebMenu::TItem> more = {
        {"ExportXLSperelement1", "Exportă XLS per element", [this] { Export(); }},
        {"MarcheazOfertaSelectatcafiindlivrat1", "Marchează Oferta Selectată ca fiind livrată",
         [this] { AskForDelivered(); }},
        {"Marcheazcafiindnelivrat1", undelivered, [=, this] { AskForUndelivered(undelivered); }},
        {"IncludemaimultecomenzidupCodIntern1", byInternalCode,
         [=, this, &texts] {
             AskForCodes(byInternalCode, texts.rsCodIntern, "CodIntern",
                         &TDispLivBaza::IncludeComenziDupaCodIntern);
         }},
        {"IncludemaimultecomenzidupCodUnicOfert1", byUniqueCode,
         [=, this, &texts] {
             AskForCodes(byUniqueCode, texts.FTrsFN.rsNC_CodUnicOferta, "CodUnicOferta",
                         &TDispLivBaza::IncludeComenziDupaCodUnicOferta);
         }},
        {"Stergecutiacucomponentepercomand1", "Șterge cutia cu componente per comandă",
         [this] { AskToDeleteBox(Cutie1, "Stergeti cutia de componente pentru %s?"); }},
        {"Stergecutia2cucomponentepercomand", "Șterge cutia 2 cu componente per comandă",
         [this] { AskToDeleteBox(Cutie2, "Stergeti cutia 2 de componente pentru %s?"); }},
    };
    FMenu.SetItems({
        {"Inapoi1", "Înapoi", [this] { Close(); }},
        {.Name = "menu1", .Caption = "Diverse", .Items = std::move(more)},
    });
}

std::function<void()> TfrmEditDispLiv::Action(std::function<void()> run) {
    return [this, run = std::move(run)] {
        ShowState();
        run();
    };
}

/// The columns that the user chose stay.
void TfrmEditDispLiv::FiltreazaOferte(const std::function<void()>& change) {
    SalveazaColoaneGrid(FOffers);
    change();
    IncarcaColoaneGrid(FOffers);
}

void TfrmEditDispLiv::Export() {
    QByteArray workbook;
    const QString fileName = FLogic.ExportXLSPerElement(workbook);
    Session().Download(fileName, workbook);
}

QString TfrmEditDispLiv::OfferName() const {
    return FLogic.uqOferte().FieldByName("NumeFisier").AsString();
}

/// The list opens with its oldest offer selected, which may well go with another lorry.
void TfrmEditDispLiv::InclExclOffer(TDispLivBaza::TInclExclToataOf choice) {
    if (!FLogic.OfertaSel())
        return;
    const auto run = [=, this, offer = FLogic.OfertaSel()] {
        FLogic.InclExclOfertaSelInLivrare(choice, offer);
    };
    const QString question = FModule.Translate(
        "Elementele comenzii %s ies din alte dispoziții de livrare: %s. Continuați?");
    const QString code = FLogic.uqOferte().FieldByName("IDUnicOferta").AsString();
    if (const QStringList others = FLogic.AlteDispozitii("IDUnicOferta", {code}); !others.isEmpty())
        Session().Ask(FormatText(question, {OfferName(), others.join(", ")}), run);
    else
        run();
}

void TfrmEditDispLiv::AskForDelivered() {
    if (FLogic.OfertaSel())
        Session().Ask(
            FormatText(FModule.Translate("Marcați comanda %s ca fiind livrată?"), {OfferName()}),
            Action([this, offer = FLogic.OfertaSel()] {
                FLogic.MarcheazaOfertaSelCaFiindLivrata(offer);
            }));
}

void TfrmEditDispLiv::AskForUndelivered(const QString& caption) {
    AskForText(
        FModule, FModule.Translate(caption), FModule.TS().rsCodIntern, [this](const QString& code) {
            if (FLogic.MarcheazaOfertaCaNelivrata(code))
                return;
            const QString notListed = FModule.Translate(
                "Comanda %s este marcată ca nelivrată. Ca să apară în listă, alegeți o "
                "perioadă mai lungă sau scoateți filtrele.");
            Session().ShowMessage(FormatText(notListed, {code.trimmed()}), TWebMessage::Warning);
        });
}

void TfrmEditDispLiv::AskForCodes(const QString& caption, const QString& label,
                                  const QString& field, TInclude include) {
    AskForLines(FModule, FModule.Translate(caption), label, [=, this](const QStringList& codes) {
        ShowState();
        const auto run = [=, this] {
            const QStringList leftOut = (FLogic.*include)(codes);
            if (!leftOut.isEmpty())
                Session().ShowMessage(leftOut.join('\n'), TWebMessage::Warning);
        };
        const QString question =
            FModule.Translate("Elementele lor ies din alte dispoziții de livrare: %s. Continuați?");
        if (const QStringList others = FLogic.AlteDispozitii(field, codes); !others.isEmpty())
            Session().Ask(FormatText(question, {others.join(", ")}), run);
        else
            run();
    });
}

void TfrmEditDispLiv::AskToDeleteBox(TNrCutieDiverseComp box, const QString& question) {
    if (FLogic.OfertaSel())
        Session().Ask(FormatText(FModule.Translate(question), {OfferName()}),
                      [this, box, offer = FLogic.OfertaSel()] {
                          FLogic.StergeCutiaCuDiverseAccLaOfertaSel(box, offer);
                      });
}
