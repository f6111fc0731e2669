/*
 * Answers questions about the bars around an opening: where its glazing bead sits, whether a
 * profile swaps its faces, and which steels reinforce it. Steels are sought first in the order's
 * cut list, where a row that is found settles the matter. Only without such a row are the
 * catalogue tables set to the profile and the link rules asked.
 */
#include "engine/design/openings/bars.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/functions/tables.h"
#include "engine/model/order.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"

namespace {

TArrayOfTCodOtelDXF SteelsOfCutListRow(const TDataSet& cutList) {
    const TCurrentRow row(cutList);
    TArrayOfTCodOtelDXF steels;
    for (;;) {
        // The count so far is the number in the column names, so the first steel is read from
        // CODO0, the next from CODO1. The first empty code ends the list, and whatever stands in
        // columns after it is not read.
        const QString number = QString::number(steels.size());
        const QString code = CitesteCampString(cutList, "CODO" + number);
        if (code.isEmpty())
            return steels;
        TCodOtelDXF& steel = steels.emplace_back();
        steel.Cod = code;
        steel.FunctieDXF = row.Text("FunctiiDXFO" + number);
        steel.SufixCod = row.Text("SufixCodO" + number);
        steel.Denumire = row.Text("DENO" + number);
        steel.DenumireScurta = row.Text("DENO" + number + "Scurta");
        // The lengths are stored as whole thousandths: 6500 becomes 6.5. Dividing by 1000.0 keeps
        // the fraction.
        steel.LungBara = row.Whole("LungBaraO" + number) / 1000.0;
        steel.LungBara2 = row.Whole("LungBara2O" + number) / 1000.0;
        steel.LungBara3 = row.Whole("LungBara3O" + number) / 1000.0;
        steel.OptiPtConsum = TTipAjustareConsum(row.Whole("OptiPtConsumO" + number));
    }
}

} // namespace

TLocBagheta LocBagheta(const TOchi& opening) {
    // This is asked first, so it wins for an opening to which both tests apply.
    if (EOchiInTocCuDescExt(opening))
        return TLocBagheta::InTocCuDescExt;
    return EOchiInCcv(opening) ? TLocBagheta::InCcv : TLocBagheta::InToc;
}

bool InverseazaProfilIntExt(const TProfil& profile, bool windowIsInverted, const TOchi* opening) {
    // Faces change only if just one of the two holds, the turned frame or the bead on the outside;
    // both together cancel out.
    if (profile.InversareIntExtBlocata || windowIsInverted == profile.BaghetaPeExterior)
        return false;
    const QString& type = profile.TipProfilConsDeb;
    // RO_ProfilBandou and RO_ProfilStulp count only around an opening for which EOchiInToc holds,
    // so without an opening they stay as they are.
    return RO_ProfilToc(type) || RO_ProfilPrag(type) || RO_ProfilAdausToc(type) ||
           ((RO_ProfilBandou(type) || RO_ProfilStulp(type)) && opening && opening->EOchiInToc());
}

TArrayOfTCodOtelDXF ArmaturiProfil(TProfil profile, const TLocProfil& place) {
    if (!place.Ochi)
        return {};
    const TFereastraUsa& window = *place.Ochi->FParinteFereastraUsa;
    if (TComandaCFU* order = window.ParinteComanda(); order && order->FcdsDimDebGen.Active()) {
        TClientDataSet cutList; // a report may be walking the order's own cursor
        cutList.CloneCursor(order->FcdsDimDebGen, true);
        cutList.SetIndexFieldNames("PrimulCodUnicElement;IDUnicProfil;NrTermopanBagheta");
        // A row that is found is final: if it names no steels, the answer is an empty list and the
        // rules are not asked.
        if (cutList.FindKey({window.FCodUnicElement, profile.IDUnicProfil}))
            return SteelsOfCutListRow(cutList);
    }
    TBazaDateCDS& tables = window.FOVEng.FunctiiOV().Tab();
    // The series must be set before the profile is looked up. Locate also leaves cdsProfile on the
    // profile's row, and it is handed to the rules in that state.
    if (!tables.SeteazaSerie(profile.Serie) || !tables.cdsProfile->Active() ||
        !tables.cdsProfile->Locate("Cod_Mag;Varianta", {profile.Cod, profile.Varianta}))
        return {};
    return window.FOVEng.Rules().CoduriOtelDinProfil(*tables.cdsProfile, *tables.cdsProfilePreturi,
                                                     profile, place);
}
