#include "engine/design/features/panel_features.h"

#include "engine/design/accessories/order_accessories.h"
#include "engine/design/features/window_features.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/totals/panel_totals.h"
#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/order.h"

namespace {

template <class Test>
bool SomeIncludedWindow(const TPanou& panel, Test test) {
    return FirstThat(panel.FerestreUsi(), [&](const TFereastraUsa& window) {
        return window.InclusInComanda() && std::invoke(test, window);
    });
}

} // namespace

// Its windows

bool TPanou::AreSusJosStDrClare() const {
    return AllAre(FerestreUsi(), &TObjComanda::AreSusJosStDrClare);
}

bool TPanou::ToateLaturileToculuiAuAcelasiProfil() const {
    return AllAre(FerestreUsi(), [](const TFereastraUsa& window) {
        return ToateLaturileAuAcelasiProfil(*window.Toc()->Ochi());
    });
}

bool TPanou::AreIntradevarFormeNereg(TModInsumareElemente counting) const {
    return FirstThat(FerestreUsi(), [&](const TFereastraUsa& window) {
        return window.AreIntradevarFormeNereg(counting);
    });
}

bool TPanou::AreFormeNereg() const {
    return SomeIncludedWindow(*this, &TObjComanda::AreFormeNereg);
}

bool TPanou::AreSprosuri() const {
    return SomeIncludedWindow(*this, &TObjComanda::AreSprosuri);
}

bool TPanou::AreSprosuriTip(TTipSpros tip) const {
    return SomeIncludedWindow(*this, [&](auto& window) { return window.AreSprosuriTip(tip); });
}

bool TPanou::AreDeschidereExtInToc() const {
    return SomeIncludedWindow(*this, &TObjComanda::AreDeschidereExtInToc);
}

bool TPanou::AreFeronerieDeUsa() const {
    return SomeIncludedWindow(*this, &TObjComanda::AreFeronerieDeUsa);
}

bool TPanou::AreFeronerieCuBroasca(TDetaliiCremon* details) const {
    const auto hasLock = [&](auto& window) { return window.AreFeronerieCuBroasca(details); };
    return SomeIncludedWindow(*this, hasLock) || TOVPanel::AreFeronerieCuBroasca(details);
}

bool AreFerUsaCreataCaFiindCuDeschidereExteriorSiNuAreCcv(const TPanou& panel) {
    return SomeIncludedWindow(panel, CreataCaFiindCuDeschidereExteriorSiNuAreCcv);
}

int TipImbColt(const TPanou& panel) {
    for (TFereastraUsa* window : panel.FerestreUsi())
        if (const int kind = window->TipImbColt(); kind != 0)
            return kind;
    return 0;
}

// What it has besides

bool TPanou::AreAccesoriiIncluseInComanda() const {
    return !IncludedAccessories(*FAccesorii).empty();
}

bool TPanou::AreAccesoriiIncluseLaListare() const {
    return FAccesorii->Count() > 0 && !FAccesorii->ExcluseToateLaListare();
}

bool ArePrLegAdausTocAcc(const TPanou& panel) {
    return panel.Accesorii().Count() > 0 || !panel.ProfileLegatura().empty() ||
           panel.PrSup().AreProfile();
}

bool AreMaiMultDeOFereastraSiToatePrLegSeLivreazaPeFer(const TPanou& panel) {
    return NrTotalFerestreUsi(panel) > 1 &&
           AllAre(panel.ProfileLegatura(), &TProfilLegatura::FLivrarePeFer);
}
