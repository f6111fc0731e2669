#include "engine/rules/links/link_context.h"

#include "engine/model/accessories.h"
#include "engine/model/panel.h"
#include "engine/model/side.h"
#include "engine/model/window.h"

namespace {

bool IsArchedSide(const TLatura* side) {
    return side && side->AreBolta();
}

} // namespace

void TLinkContext::StandIn(TOchi* opening) {
    IOchi = IOchiBaza = opening;
    IFereastra = opening ? opening->FParinteFereastraUsa : nullptr;
}

TComandaCFU* TLinkContext::ComandaCurenta() const {
    if (const TObjComanda* item = FerUsaSauPanouCurent())
        return item->ParinteComanda();
    if (const TOchi* opening = IOchi ? IOchi : IOchiBaza)
        return opening->ParinteComanda();
    if (ILatura)
        return ILatura->ParinteComanda();
    if (IAccesorii)
        return IAccesorii->Comanda();
    return IPrLeg ? IPrLeg->FParintePanou->ParinteComanda() : IComanda;
}

TObjComanda* TLinkContext::FerUsaSauPanouCurent() const {
    if (IFereastra)
        return IFereastra;
    return IPanou;
}

TOchi* TLinkContext::HolderOfSash() const {
    return IOchi ? IOchi->HolderOfSash() : nullptr;
}

bool TLinkContext::LaturaCurbata() const {
    return IsArchedSide(ILatura) || (IImpartLat && IImpartLat->AreBolta());
}

bool TLinkContext::LatInt1Curbata() const {
    return IImpartLat && (IImpartLat->AreBolta() || IsArchedSide(IImpartLat->StT.LatInt1) ||
                          IsArchedSide(IImpartLat->DrT.LatInt1));
}

bool TLinkContext::LatInt2Curbata() const {
    return IImpartLat && (IImpartLat->AreBolta() || IsArchedSide(IImpartLat->StT.LatInt2) ||
                          IsArchedSide(IImpartLat->DrT.LatInt2));
}
