/*
 * Finds the brand and set that a group of default hardware prescribes for a sash, compares sashes
 * with it, or gives it to a whole window; it also builds the hardware texts for offers. A
 * prescription is read in two steps: the group's row is located for the window's series, then the
 * sash's traits select the columns. The located row is the table's current one, so it has to be
 * read before the next lookup. Offer texts for windows and panels share the same collectors, which
 * take a list of windows.
 */
#include "engine/design/hardware-choice/hardware_groups.h"

#include "engine/catalogue/catalogue_tables.h"
#include "engine/core/engine_base.h"
#include "engine/core/functions_state.h"
#include "engine/core/seams/operations.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/hardware-choice/window_hardware.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/design/names/display_names.h"
#include "engine/design/parts/reading_order.h"
#include "engine/functions/hardware/hardware_catalogue.h"
#include "engine/functions/tables.h"
#include "engine/model/panel.h"
#include "engine/vocabulary/opening_codes.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"
#include "foundation/messages/string_tree.h"
#include "foundation/translation/design_data.h"
#include "foundation/translation/messages.h"

namespace {

// Openings without a shape, or without exactly four sides, count as rectangles. An arched top is
// tested before the slanted one.
TFelCercevea::TForma ShapeForHardware(const TOchi& opening) {
    using enum TFelCercevea::TForma;
    const TFormaNereg* shape = opening.FormaNereg();
    if (!shape || shape->NrLaturi() != 4 || opening.FormaEsteDreptunghi())
        return Dreptunghi;
    const TLatura& top = *shape->LaturaSus();
    if (top.BoltaCompleta() || top.BoltaIncompleta())
        return top.BoltaCompleta() ? Bolta : BoltaIncompleta;
    // A trapezium needs two upright sides and a top that rises by more than a hundredth of the
    // width: at a width of 1200, a rise of 12 is still a rectangle and 13 isn't.
    const bool standsUpright = shape->LaturaSt()->LengthX() < 1 && shape->LaturaDr()->LengthX() < 1;
    return standsUpright && top.LengthY() > opening.FWidth / 100 ? Trapez : Dreptunghi;
}

/// The default hardware, standing on the group's row for the window; null without one.
const TDataSet* DefaultHardwareRow(const TFereastraUsa& window, const QString& group) {
    // This is the shared table itself and not a cursor of its own, so locating a row moves it for
    // its other readers too.
    TDataSet& defaults = *window.FOVEng.FunctiiOV().Tab().cdsSetariFeronerieImplicita;
    const bool found = defaults.Active() &&
                       cdsSetariFeronerieImplicita_Locate(defaults, window.FSerieProfile,
                                                          window.FSubSerieProfile, group, false);
    return found ? &defaults : nullptr;
}

using TWindowsForOffer = std::vector<const TFereastraUsa*>;

TWindowsForOffer WindowsOfPanel(const TPanou& panel) {
    TWindowsForOffer windows;
    for (const TFereastraUsa* window : panel.FerestreUsi())
        windows.push_back(window);
    return windows;
}

QString JoinedOnce(QStringList texts) {
    // Empty texts go first so that no stray comma is left. The first occurrence keeps its place:
    // A, nothing, B, A gives "A, B".
    texts.removeAll(QString());
    texts.removeDuplicates();
    return texts.join(", ");
}

QString HardwareBrands(const TWindowsForOffer& windows, bool withColours) {
    QStringList texts;
    for (const TFereastraUsa* window : windows) {
        // Brand and translated colour form one text, so the same brand in two colours is listed
        // twice.
        for (const TOchi* opening : window->FOchiuri) {
            if (!opening->EOchiCuCcv() || !opening->FActiv || opening->FModDeschidere == mdFIX)
                continue;
            QString text = opening->OpeningMark();
            if (const QString colour = withColours ? CuloareFeronerieAleasa(*opening) : "";
                !colour.isEmpty())
                text +=
                    ' ' + window->FOVEng.TradDate().TraduceBazaDeDate(ttCuloareFeronerie, colour);
            texts.append(text);
        }
    }
    return JoinedOnce(texts);
}

QString TranslatedSetText(const TOchi& opening, const QString& text) {
    return opening.FOVEng.TradDate().TraduceBazaDeDate(ttSetFeronerie, text);
}

QString HardwareSetNames(const TWindowsForOffer& windows) {
    QStringList texts;
    for (const TFereastraUsa* window : windows) {
        // Inactive and fixed sashes are included here, unlike in the list of brands.
        for (const TOchi* opening : window->FOchiuri) {
            if (opening->EOchiCuCcv())
                texts.append(TranslatedSetText(*opening, opening->OpeningSet()));
        }
    }
    return JoinedOnce(texts);
}

QString HardwareSetDescriptions(const TWindowsForOffer& windows, TDataSet& sets) {
    QStringList texts;
    for (const TFereastraUsa* window : windows) {
        for (const TOchi* opening : OchiuriCuCcvSort(*window)) {
            const auto& [code, kind, brand, set] = opening->FFeronerie;
            // The code is converted to the form that the table uses for both hands. Locating moves
            // the caller's table, and a set that isn't found adds nothing to the text.
            if (!set.isEmpty() && sets.Locate("Deschidere;FU;Marca;SetF",
                                              {DeschidereStDrX_RO(code), kind, brand, set}))
                texts.append(TranslatedSetText(*opening, CitesteCampString(sets, "Descriere")));
        }
    }
    return JoinedOnce(texts);
}

void ReportUnchangedHardware(const TOchi& opening, const QString& group,
                             TStringTreeNode* messages) {
    // Without a message tree the sash is passed over silently.
    if (!messages)
        return;
    const TOVTrsStringsV2& rs = opening.FOVEng.RS();
    messages->AddChild(
        FormateazaDenumire(*opening.FParinteFereastraUsa, {.CuNrBuc = true}) + ": " +
        FormatText(rs.rsFerNuAFostSchimbataLaOchiulX, {QString::number(opening.FNrOchi)}) + ". " +
        FormatText(rs.rsNuEsteDefinitaFerImplicitaPtGrupaX, {group}));
}

} // namespace

// Groups

QString DeterminaCampDinSetariFeronerieImplicita(const QString& openingCode, const QString& kind,
                                                 const TOchi& opening, bool active,
                                                 const TDataSet& defaults) {
    // The threshold is looked for at the bottom and the mullion on both sides, since one at either
    // side is enough.
    const TFelCercevea sash{.Deschidere = openingCode,
                            .FU = kind,
                            .TipFerUsa = opening.FParinteFereastraUsa->FTip,
                            .ArePrag = RO_ProfilPrag(opening.ProfilJos().TipProfil),
                            .LangaStulp = RO_ProfilStulp(opening.ProfilSt().TipProfil) ||
                                          RO_ProfilStulp(opening.ProfilDr().TipProfil),
                            .Activa = active,
                            .Forma = ShapeForHardware(opening)};
    return DeterminaCampDinSetariFeronerieImplicita(sash, defaults);
}

TMarcaSiSet DeterminaSetGrupaFeronerie(const TRama& sash, const QString& group) {
    const TOchi* opening = sash.FParinteOchi;
    const TDataSet* defaults = DefaultHardwareRow(*sash.FParinteFereastraUsa, group);
    // An empty pair stands for no opening, no row for the group or no opening type. Callers tell
    // it by EsteComplet, and don't learn which of these it was.
    if (!opening || !defaults || opening->OpeningType().isEmpty())
        return {};
    const QString columns = DeterminaCampDinSetariFeronerieImplicita(
        opening->FFeronerie[0], opening->FFeronerie[1], *opening, opening->FActiv, *defaults);
    const TCurrentRow row(*defaults);
    // One prefix serves both columns: the brand is under "_M" and the set under "_T".
    return {row.Text(columns + "_M"), row.Text(columns + "_T")};
}

bool CerceveaPeGrupaFero(const QString& group, const TRama& sash) {
    const TMarcaSiSet prescribed = DeterminaSetGrupaFeronerie(sash, group);
    // The order matters: a sash without an opening gets an incomplete pair, so FParinteOchi isn't
    // read when it is null.
    return !prescribed.EsteComplet() || (sash.FParinteOchi->OpeningMark() == prescribed.Marca &&
                                         sash.FParinteOchi->OpeningSet() == prescribed.Set);
}

bool ToateCerceveleleSuntPeGrupaFero(const TFereastraUsa& window) {
    // True as well for a window without sashes, and when the window's group has no row, because
    // nothing is then prescribed.
    return std::ranges::all_of(CcvSort(window), [&](const TRama* sash) {
        return CerceveaPeGrupaFero(window.FGrupaFeronerieImplicita, *sash);
    });
}

// The group is taken by value, so it stays the same even if the caller passes the window's own
// field, which is set further down.
TFereastraUsa& SchimbaGrupaFeronerie(TFereastraUsa& window, QString group,
                                     TStringTreeNode* messages) {
    const TOVEngineBase& engine = window.FOVEng;
    // Tested before anything is changed, so an unknown group leaves the window as it was.
    if (!DefaultHardwareRow(window, group)) {
        engine.ShowMessage(engine.RS().rsNuEsteDefinitaFeronerieImplicita);
        return window;
    }
    // Going by index and asking for the size on each pass avoids holding an iterator into the
    // openings while their hardware is being replaced.
    for (size_t i = 0; i < window.FOchiuri.size(); ++i) {
        TOchi& opening = *window.FOchiuri[i];
        if (!opening.EOchiCuCcv())
            continue;
        const TMarcaSiSet prescribed = DeterminaSetGrupaFeronerie(*opening.Rama(), group);
        // A brand without a set, or the reverse, isn't applied. The sash keeps its hardware and
        // its former group, and the loop goes on with the others.
        if (!prescribed.EsteComplet()) {
            ReportUnchangedHardware(opening, group, messages);
            continue;
        }
        // Only brand and set change; the opening code and the kind are carried over from the
        // present hardware.
        SetFeronerie(opening, {opening.FFeronerie[0], opening.FFeronerie[1], prescribed.Marca,
                               prescribed.Set});
        opening.SetGrupaFeronerie(group);
    }
    // The window takes the new group even if some sashes were skipped, so
    // ToateCerceveleleSuntPeGrupaFero can still answer true for it.
    SetGrupaFeronerieImplicita(window, group);
    // The flag is read after all the changes. When a window comes back from the operation, the
    // caller must go on with that one instead of the reference it passed in.
    TFereastraUsa* rebuilt = window.FEsteNecesaraRecreareaFerestrei
                                 ? engine.Operations().SchimbareProfilFerUsa(window, messages)
                                 : nullptr;
    return rebuilt ? *rebuilt : window;
}

TDeschidereIntExt DeterminaDescIntExt(const TFereastraUsa& window) {
    // A window without sashes counts as opening inward, as there is none that contradicts it.
    return std::ranges::all_of(window.Cercevele(), &TRama::DeschidereInterior) ? pieInt : pieExt;
}

// Texts for offers

QString MarcaFeronerieFereastra(const TFereastraUsa& window) {
    return HardwareBrands({&window}, false);
}

QString MarcaPlusCuloareFeronerieFereastra(const TFereastraUsa& window) {
    return HardwareBrands({&window}, true);
}

QString MarcaPlusCuloareFeroneriePanou(const TPanou& panel) {
    return HardwareBrands(WindowsOfPanel(panel), true);
}

QString DenFeronerieFereastra(const TFereastraUsa& window) {
    return HardwareSetNames({&window});
}

QString DenFeroneriePanou(const TPanou& panel) {
    return HardwareSetNames(WindowsOfPanel(panel));
}

// The table is left on the last set that was found, so a caller that needs its position has to
// restore it.
QString DescriereFeronerieFereastra(const TFereastraUsa& window, TDataSet& sets) {
    return HardwareSetDescriptions({&window}, sets);
}

QString DescriereFeroneriePanou(const TPanou& panel, TDataSet& sets) {
    return HardwareSetDescriptions(WindowsOfPanel(panel), sets);
}
