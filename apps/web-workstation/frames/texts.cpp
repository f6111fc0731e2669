#include "apps/web-workstation/frames/texts.h"

#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "tracking/client-core/configuration/client_configuration.h"

#include <QTemporaryDir>

namespace {

constexpr int FontSize = 19;

} // namespace

TFrameText::TFrameText(TUniMainModule& module) : TFrame(module) {
    FMemo.SetReadOnly(true);
    FMemo.SetFixedPitch(true);
    FMemo.SetBold(true);
    FMemo.SetFontSize(FontSize);
}

void TFrameText::Afiseaza() {
    FMemo.SetValue(dmTarkonC().TextPentruFormText());
}

// The window's code

TFrameWndCode::TFrameWndCode(TUniMainModule& module) : TFrame(module, TWebLayout::Column) {
    SetPadded(true);
    SetScrollable(true);
    FTitle.SetFontSize(FontSize);
    FTitle.SetBold(true);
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
    : TFrame(module) {
    SetPadded(true);
    FHeader.SetRegion(TWebRegion::North);
    auto& label = FHeader.Add<TWebLabel>(title, "upTitlu");
    label.SetGrow(true);
    label.SetFontSize(FontSize);
    label.SetBold(true);
    FMemo.SetFontSize(FontSize);
}

TWebButton& TFrameTextDeScris::AddButton(const QString& name, const QString& caption,
                                         std::function<void()> onClick) {
    auto& button = FHeader.Add<TWebButton>(name, caption);
    button.OnClick = std::move(onClick);
    return button;
}

TFrameModifText20::TFrameModifText20(TUniMainModule& module)
    : TFrameTextDeScris(module, "Textul 20") {
    const auto set = [this](TTipGrupareProduse grouping) {
        return [this, grouping] { dmTarkonC().SeteazaText20(grouping, FMemo.Value()); };
    };
    AddButton("btnSeteazaPeCiclu", "Setează pe tot ciclul de producție",
              set(TTipGrupareProduse::CicluProd));
    AddButton("btnSeteazaPeOferta", "Setează pe toată oferta",
              set(TTipGrupareProduse::IDUnicOferta));
}

void TFrameModifText20::Afiseaza() {
    FMemo.SetValue(dmTarkonC().TextPentruModifText20(
        dmTarkonC().ConfigClientSrv().Optiuni().PrefixModifText20));
}

TFrameModifLocatie::TFrameModifLocatie(TUniMainModule& module)
    : TFrameTextDeScris(module, "Locație") {
    AddButton("btnSeteaza", "Salvează",
              [this] { dmTarkonC().SetLocatieElementCitit(FMemo.Value()); });
}

void TFrameModifLocatie::Afiseaza() {
    FMemo.SetValue(dmTarkonC().GetLocatieElementCitit());
}

// The optimisation's report

void TFrameRaportOpti::Afiseaza() {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("Opti.pdf");
    const bool hasReport = dmTarkonC().SalveazaRaportOpti(fileName);
    FReport.SetDocument(hasReport ? ReadWholeFile(fileName) : QByteArray(), "Opti.pdf");
}
