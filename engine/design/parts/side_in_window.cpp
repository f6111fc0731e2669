// What a side asks of the window that it is in.

#include "engine/core/seams/rules.h"
#include "engine/design/openings/bars.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/model/side.h"
#include "engine/model/window.h"

bool TLatura::AreBandouPeEa() const {
    const TFereastraUsa* window = ParinteFereastraUsa();
    return window && ProfilDupaIDAreBandouPeEl(*window, FProfil.IDUnicProfil);
}

QString TLatura::OpeningTypeList() const {
    const TFereastraUsa* window = ParinteFereastraUsa();
    if (!window)
        return {};
    const TRama* ownFrame = ParinteOchi() ? ParinteOchi()->FParinteRama : nullptr;
    QStringList codes;
    for (const TOchi* holder : OchiuriCuCcvSort(*window)) {
        const TFormaNereg* shape = holder->FormaNereg();
        if (ownFrame ? holder->RamaInCareEste() == ownFrame
                     : shape && shape->AreIDUnicProfil(FProfil.IDUnicProfil))
            codes.append(holder->OpeningType());
    }
    return codes.join(',');
}

std::vector<TCodOtelDXF> CoduriOtel(TLatura& side) {
    if (!side.ParinteOchi())
        return {};
    return ArmaturiProfil(side.FProfil, {.Lung = side.Length(),
                                         .Ochi = side.ParinteOchi(),
                                         .Pos = side.PozObligatorieProfil(),
                                         .Latura = &side});
}
