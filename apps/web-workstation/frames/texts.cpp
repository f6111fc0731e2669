#include "apps/web-workstation/frames/texts.h"

#include "foundation/translation/messages.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "tracking/client-core/configuration/client_configuration.h"

#include <QTemporaryDir>

namespace {

constexpr int FontSize = 19;

} // namespace

TFrameText::TFrameText(TUniMainModule& module) : TFrame(module, module.TS().rsText) {
    FMemo.SetReadOnly(true);
    FMemo.SetFixedPitch(true);
    FMemo.SetBold(true);
    FMemo.SetFontSize(FontSize);
}

void TFrameText::Afiseaza() {
    FMemo.SetValue(dmTarkonC().TextPentruFormText());
}

// The window's code

TFrameWndCode::TFrameWndCode(TUniMainModule& module)
    : TFrame(module, "Asociere cod per fereastră (NFC sau altele)", TWebLayout::Row) {
    SetPadded(true);
    SetScrollable(true);
    FCode.SetGrow(true);
    FCode.SetFontSize(FontSize);
    auto& save = Add<TWebButton>("UniButton1", "Salvează valoarea");
    save.OnClick = [this] {
        dmTarkonC().WriteWndCode(FCode.Value().trimmed());
        AfiseazaCodTemp();
    };
}

void TFrameWndCode::AfiseazaCodTemp() {
    FCode.SetValue(dmTarkonC().TempWndCode);
    switch (dmTarkonC().WndCodeReading) {
    case TWndCodeReading::wcrNo:
        return SetColor({});
    case TWndCodeReading::wcrRead:
        return SetColor(Qt::yellow);
    case TWndCodeReading::wcrOK:
        return SetColor(Qt::green);
    }
}

// Texts to edit

TFrameTextDeScris::TFrameTextDeScris(TUniMainModule& module, const QString& title)
    : TFrame(module, title) {
    FMemo.SetFontSize(FontSize);
}

void TFrameTextDeScris::AddSaveButton(const QString& name, const QString& caption,
                                      std::function<void(const QString&)> save) {
    AddButton(name, caption, [this, save] {
        save(FMemo.Value());
        Session().Notify(TS().rsTextulAFostSalvat);
    });
}

TFrameModifText20::TFrameModifText20(TUniMainModule& module)
    : TFrameTextDeScris(module, "Textul 20") {
    const auto set = [this](TTipGrupareProduse grouping) {
        return [this, grouping](const QString& text) { dmTarkonC().SeteazaText20(grouping, text); };
    };
    AddSaveButton("btnSeteazaPeCiclu", "Setează pe tot ciclul de producție",
                  set(TTipGrupareProduse::CicluProd));
    AddSaveButton("btnSeteazaPeOferta", "Setează pe toată oferta",
                  set(TTipGrupareProduse::IDUnicOferta));
}

void TFrameModifText20::Afiseaza() {
    FMemo.SetValue(dmTarkonC().TextPentruModifText20(
        dmTarkonC().ConfigClientSrv().Optiuni().PrefixModifText20));
}

TFrameModifLocatie::TFrameModifLocatie(TUniMainModule& module)
    : TFrameTextDeScris(module, "Locație") {
    AddSaveButton("btnSeteaza", "Salvează",
                  [this](const QString& text) { dmTarkonC().SetLocatieElementCitit(text); });
}

void TFrameModifLocatie::Afiseaza() {
    FMemo.SetValue(dmTarkonC().GetLocatieElementCitit());
}

// The optimisation's report

TFrameRaportOpti::TFrameRaportOpti(TUniMainModule& module)
    : TFrame(module, module.TS().rsRaportOpti) {}

void TFrameRaportOpti::Afiseaza() {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("Opti.pdf");
    const bool hasReport = dmTarkonC().SalveazaRaportOpti(fileName);
    Show(hasReport ? ReadWholeFile(fileName) : QByteArray());
}

/// Piece after piece has the same report: it stays where the worker has scrolled it to.
void TFrameRaportOpti::Show(const QByteArray& report) {
    if (std::exchange(FShown, report) != report)
        FReport.SetDocument(report, "Opti.pdf");
}
