#include "engine/calc/cutlist/rows/welding_drills.h"

#include "engine/core/variables.h"
#include "engine/design/hardware-sets/hardware_rows.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/openings/opening_queries.h"
#include "engine/design/parts/mullions.h"
#include "engine/design/parts/window_lookups.h"
#include "engine/model/mullions_by_id.h"
#include "engine/vocabulary/opening_codes.h"
#include "foundation/data/field_values.h"

namespace {

/// The first of these hinges in the set of an opening's sash, of either leaf or of one.
QString CodBalamaSuduraInSet(const TOchi& opening, const TStringList& drilled,
                             std::optional<bool> ofInactiveLeaf = {}) {
    QString found;
    if (drilled.IsEmpty())
        return found;
    ForEachHardwareRow(cdsSetFerOchiActiv(opening), [&](const TDataSet& row) {
        const QString code = CitesteCampString(row, "Cod");
        if (found.isEmpty() && drilled.Contains(code) && CitesteCampFloat(row, "Cantitate") > 0 &&
            (!ofInactiveLeaf || *ofInactiveLeaf == CitesteCampBoolean(row, "CanatInactiv")))
            found = code;
    });
    return found;
}

/// Of a sash that turns; ppNu for any other.
TPozitieProfilSDSJ HingedSide(TModDeschidere mode) {
    return mode == mdOBS || mode == mdOS ? ppSt : mode == mdOBD || mode == mdOD ? ppDr : ppNu;
}

TPozitieProfilSDSJ HingedSideByCode(const TOchi& opening) {
    return HingedSide(ModDeschidere_RO(opening.OpeningType()));
}

bool SharesBar(const TOchi& opening, const TRama& frame, TPozitieProfilSDSJ side) {
    return opening.ProfilLatura(side).IDUnicProfil == frame.Ochi()->ProfilLatura(side).IDUnicProfil;
}

struct THingeList {
    QStringList Places, Codes;

    void Add(const QString& place, const QString& code) {
        Places << place;
        Codes << code;
    }
};

void FillFrameHinges(TCutListRun& run, const TRama& frame) {
    // The machine counts clockwise: 1 is a side's first corner, 2 its second, and 3 both.
    int left = 0, right = 0;
    THingeList hinges;
    for (const TOchi* opening : OchiuriCuCercevea(*run.DG.FerUsa)) {
        const TPozitieProfilSDSJ side = HingedSideByCode(*opening);
        const QString hinge = CodBalamaSuduraInSet(*opening, run.SuduraCodBalamale);
        const bool atTop = SharesBar(*opening, frame, ppSus);
        const bool atBottom = SharesBar(*opening, frame, ppJos);
        if (side == ppNu || hinge.isEmpty() || !SharesBar(*opening, frame, side) ||
            (!atTop && !atBottom))
            continue;
        (side == ppSt ? left : right) = side == ppSt ? atBottom + 2 * atTop : atTop + 2 * atBottom;
        if (atTop)
            hinges.Add(side == ppSt ? "StSus" : "DrSus", hinge);
        if (atBottom)
            hinges.Add(side == ppSt ? "StJos" : "DrJos", hinge);
    }
    run.WeldingRows.Set({{"HOLLINGER_MSE_Balama", QString::number(left) + QString::number(right)},
                         {"BalamaleToc", hinges.Places.join(',')},
                         {"CoduriBalamaleToc", hinges.Codes.join(',')}});
}

void FillSashHinge(TCutListRun& run, const TOchi& parent) {
    const TPozitieProfilSDSJ side = HingedSideByCode(parent);
    const QString hinge =
        CodBalamaSuduraInSet(parent, run.SuduraCodBalamaleJosCcv, parent.Inactiv());
    if (side != ppNu && !hinge.isEmpty())
        run.WeldingRows.Set(
            {{"BalamaJosCcv", QString(side == ppSt ? "S" : "D")}, {"CodBalamaJosCcv", hinge}});
}

struct TBndCuCota {
    QString Cod = {};
    double Cota = 0; ///< from the frame's left or top edge
    double Lung = 0;
    THingeList Balamale = {};
};

/// By the kinds of fixing at its ends, and the rule that chose them.
bool IsWeldedIn(const TProfil& mullion, bool alsoAtOneEnd) {
    const auto both = [&](int kind) {
        return mullion.TipPrindere1 == kind && mullion.TipPrindere2 == kind;
    };
    return (both(3) && mullion.UltimaRegulaPrindereBandou == 5) || both(10) || both(11) ||
           (mullion.TipPrindere1 == 11 && alsoAtOneEnd);
}

THingeList HingesOnMullion(const TCutListRun& run, int idBandou) {
    THingeList hinges;
    const auto add = [&](const TRama* sash, TPozitieProfilSDSJ side, const QString& place) {
        const TOchi* opening = sash ? sash->FParinteOchi : nullptr;
        if (!opening || HingedSide(opening->FModDeschidere) != side)
            return;
        if (const QString code = CodBalamaSuduraInSet(*opening, run.SuduraCodBalamale);
            !code.isEmpty())
            hinges.Add(place, code);
    };
    if (const TOchi* left = OchiStBandou(*run.DG.FerUsa, idBandou)) {
        add(RamaColtSusDr(*left), ppDr, "StSus");
        add(RamaColtJosDr(*left), ppDr, "StJos");
    }
    if (const TOchi* right = OchiDrBandou(*run.DG.FerUsa, idBandou)) {
        add(RamaColtSusSt(*right), ppSt, "DrSus");
        add(RamaColtJosSt(*right), ppSt, "DrJos");
    }
    return hinges;
}

void FillMullionPair(TRowFiller& row, const QString& stem, std::vector<TBndCuCota> mullions) {
    if (mullions.size() >= 2 && mullions[1].Cota < mullions[0].Cota)
        std::swap(mullions[0], mullions[1]);
    mullions.resize(2);
    for (size_t i = 0; i < mullions.size(); ++i) {
        const QString prefix = stem + QString::number(i + 1);
        row.SetByName(prefix + "_Cod", mullions[i].Cod);
        row.SetByName(prefix + "_Cota", mullions[i].Cota);
        row.SetByName(prefix + "_Lung", mullions[i].Lung);
        row.SetByName(prefix + "_Balamale", mullions[i].Balamale.Places.join(','));
        row.SetByName(prefix + "_CoduriBalamale", mullions[i].Balamale.Codes.join(','));
    }
}

} // namespace

void FillDrilledHinges(TCutListRun& run, const TRama& frame) {
    if (frame.FParinteOchi)
        FillSashHinge(run, *frame.FParinteOchi);
    else if (frame.ProfilSus().IDUnicProfil > 0)
        FillFrameHinges(run, frame);
}

void AdaugaCoteBandouri(TCutListRun& run, const TRama& frame) {
    const bool isOuter = !frame.FParinteOchi;
    std::vector<TBndCuCota> upright, level;
    for (const TBandouSort& mullion : run.DG.FerUsa->Bandouri()) {
        const TOchi& opening = *mullion.Ochi;
        const TImpartLat& line = *mullion.PImpLat();
        if (!IsWeldedIn(line.Profil, run.Engine.VarOV().BndSiDoarPeOParte_SuduraX) ||
            !opening.FormaEsteDreptunghi())
            continue;
        const double length = LungAproxBandou(opening, mullion.IndexBnd);
        const TPozitieProfil direction = line.PozitieStrictaProfilOV();
        if (direction == ppVERTICAL && SharesBar(opening, frame, ppSus) &&
            SharesBar(opening, frame, ppJos))
            upright.push_back({line.Profil.Cod,
                               line.P1.X - frame.Left() + (isOuter ? frame.ProfilSt().C_Buza : 0),
                               length, HingesOnMullion(run, line.Profil.IDUnicProfil)});
        if (direction == ppORIZONTAL && SharesBar(opening, frame, ppSt) &&
            SharesBar(opening, frame, ppDr))
            level.push_back({line.Profil.Cod,
                             line.P1.Y - frame.Top() + (isOuter ? frame.ProfilSus().C_Buza : 0),
                             length});
    }
    FillMullionPair(run.WeldingRows, "BndVert", upright);
    FillMullionPair(run.WeldingRows, "BndOriz", level);
}
