/*
 * Answers questions about one side by climbing from it to the window or opening that holds it. A
 * side without that parent gets false or an empty result.
 */
#include "engine/design/parts/side_in_window.h"

#include "engine/design/openings/bars.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/window_mullions.h"
#include "engine/model/window.h"

bool AreBandouPeEa(const TLatura& side) {
    const TFereastraUsa* window = side.ParinteFereastraUsa();
    return window && ProfilDupaIDAreBandouPeEl(*window, side.FProfil.IDUnicProfil);
}

QString OpeningTypeList(const TLatura& side) {
    const TFereastraUsa* window = side.ParinteFereastraUsa();
    if (!window)
        return {};
    const TOchi* opening = side.ParinteOchi();
    // When this is set, holders are matched by the frame they lie in and the bar's identifier
    // plays no part. Otherwise a holder counts if its shape has the bar, so one without a shape is
    // left out.
    const TRama* ownSash = opening && opening->HolderOfSash() ? opening->FParinteRama : nullptr;
    QStringList codes;
    for (const TOchi* holder : OchiuriCuCcvSort(*window)) {
        const TFormaNereg* shape = holder->FormaNereg();
        if (ownSash ? holder->RamaInCareEste() == ownSash
                    : shape && shape->AreIDUnicProfil(side.FProfil.IDUnicProfil))
            codes.append(holder->OpeningType());
    }
    // Equal codes are kept: two holders of one type give it twice, in sorted order.
    return codes.join(',');
}

TArrayOfTCodOtelDXF CoduriOtel(TLatura& side) {
    if (!side.ParinteOchi())
        return {};
    return ArmaturiProfil(side.FProfil, {.Lung = side.Length(),
                                         .Ochi = side.ParinteOchi(),
                                         .Pos = side.PozObligatorieProfil(),
                                         .Latura = &side});
}
