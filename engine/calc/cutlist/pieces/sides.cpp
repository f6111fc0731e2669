/*
 * Answers questions about the sides of a frame for the steps that list bars: which are cut, what
 * they are called, from which face the item is drawn, and what a label says of the bar. Nothing is
 * written to run here; DescribeBar fills the caller's details from the bar that run.DG holds.
 */
#include "engine/calc/cutlist/pieces/walk.h"
#include "engine/design/articles/window_articles.h"
#include "engine/design/parts/reading_order.h"
#include "engine/design/parts/view.h"
#include "engine/model/shape_queries.h"
#include "foundation/numbers/rounding.h"

namespace {

/// The lengths of the beads along a bar.
QString LungimiLaturiGeamCuProfil(const TFereastraUsa& window, int idProfil) {
    QStringList lengths;
    for (const TOchi* glazed : OchiuriCuGeamSort(window))
        if (glazed->FFormaNC_Int)
            for (const TLatura* side : glazed->FFormaNC_Int->Laturi())
                if (side->FProfil.IDUnicProfil == idProfil)
                    lengths << QString::number(RotunjesteLaIntreg(side->LengthProfile()));
    return lengths.join(", ");
}

} // namespace

std::vector<TLatura*> SidesToCut(const TCutListRun& run, const TFormaNereg& shape) {
    // The shape must have a top side, as the walk starts from it.
    return AllThat(shape.LaturiDeLa(*shape.LaturaSus()), [&](const TLatura& side) {
        return !(run.Setari.SetariDiverse_ExcludeBolteleLaDimDebitare && side.AreBolta()) &&
               !BoltaCuplataCuLatDr(*side.LSt()) && !BoltaCuplataCuLatSt(*side.LDr());
    });
}

QString SideName(const TCutListRun& run, const TLatura& side) {
    return AreSusJosStDrClare(*side.FParinteFormaN)
               ? side.PozProfilLatura(IsSeenFromOutside(*run.DG.FerUsa))
               : run.RS.rsPPLatura + QString::number(side.NrLatura());
}

bool IsSeenFromOutside(const TObjComanda& item) {
    return DesenVedereExterior(item, wsGlobalSettings);
}

void DescribeBar(const TCutListRun& run, TDate_DimDebGen& details) {
    // The caller has to set the profile, the opening and the window in run.DG first.
    const int id = run.DG.Profil.IDUnicProfil;
    details.TabelOrigine = run.Tab.cdsProfile;
    details.EsteInCCV = !run.DG.Ochi->EOchiInToc();
    details.ObsOchiuri = ObsOchiuri(*run.DG.FerUsa, id);
    details.FeroCuArticol1 = run.AreFeroCuArticol1(id);
    details.DimBaghete = LungimiLaturiGeamCuProfil(*run.DG.FerUsa, id);
}
