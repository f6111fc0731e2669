/*
 * Carries hardware choices through a whole window by walking its sashes or openings, and leaves
 * the work on a single set to the set-filling and set-editing functions. The two plain setters
 * store a default and mark the window as modified, without touching a set. Refilling on demand
 * goes by a mark on the sash, which stays until AnuleazaSetFeroTrebuieRefacut is called.
 */
#include "engine/design/hardware-choice/window_hardware.h"

#include "engine/design/hardware-choice/set_edits.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/parts/window_lookups.h"

namespace {

bool RefillInColour(const TRama& sash, const QString& colour) {
    sash.FParinteOchi->FCuloareFeronerieAleasa = colour;
    return IntroduceSetFeronerie(*sash.FParinteOchi);
}

} // namespace

TOchi* RefaceSeturiFeronerieDacaTrebuie(TFereastraUsa& window) {
    TOchi* failed = nullptr;
    // While the window is being modified nothing is filled and the answer is null as well, so null
    // alone doesn't prove that the marked sets are up to date.
    if (!window.InCursDeModificare)
        for (const TRama* sash : window.Cercevele())
            if (sash->FSetFeroTrebuieRefacut &&
                !IntroduceSetFeronerieCuReincercareCotaManer(*sash->FParinteOchi))
                failed = sash->FParinteOchi;
    return failed;
}

void AnuleazaSetFeroTrebuieRefacut(TFereastraUsa& window) {
    for (TRama* sash : window.Cercevele())
        sash->FSetFeroTrebuieRefacut = false;
}

double SchimbaArticolFeronerie(TFereastraUsa& window, const QString& codV, const QString& codN) {
    double replaced = 0;
    for (TOchi* opening : window.FOchiuri)
        replaced += SchimbaArticolFeronerie(*opening, codV, codN, false);
    return replaced;
}

void SetGrupaFeronerieImplicita(TFereastraUsa& window, const QString& value) {
    window.FGrupaFeronerieImplicita = value;
    window.FswModificat = true;
}

void SetCuloareFeronerieImplicita(TFereastraUsa& window, const QString& value) {
    window.FCuloareFeronerieImplicita = value;
    window.FswModificat = true;
}

void SetCuloareFeronerieImplicita_IntrodSetSef(TFereastraUsa& window, QString culoare) {
    const QString old = std::exchange(window.FCuloareFeronerieImplicita, culoare);
    const auto refuses = [&](const TRama& sash) { return !RefillInColour(sash, culoare); };
    if (!FirstThat(window.Cercevele(), refuses))
        return;
    // The sash that refused already carries the new colour, because RefillInColour stores it
    // before filling, so the way back covers all sashes.
    window.FCuloareFeronerieImplicita = old;
    for (const TRama* sash : window.Cercevele())
        RefillInColour(*sash, old);
}

QString CuloareFeronerieImplicitaSauExistenta(const TFereastraUsa& window) {
    QStringList chosen;
    // Fixed and inactive leaves have no say. With white as default, brown and white sashes give
    // white; brown and silver ones give brown.
    for (const TOchi* opening : OchiuriCuCercevea(window))
        if (opening->FActiv && opening->FModDeschidere != mdFIX)
            chosen.append(CuloareFeronerieAleasa(*opening));
    const QString& standard = window.FCuloareFeronerieImplicita;
    return chosen.isEmpty() || chosen.contains(standard) ? standard : chosen.first();
}

QString PrimaCuloareFixaFeronerie(const TFereastraUsa& window) {
    const TRama* sash = ItemAt(window.FRame, 1);
    return sash ? sash->FParinteOchi->FCuloareFixaFeronerie : QString();
}
