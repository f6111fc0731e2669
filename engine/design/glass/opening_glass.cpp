/*
 * Changes what fills an opening and answers questions about it. Another glass is put in through
 * PutGlass, which drops the values found for the old one and can flag the sash's hardware for
 * renewal. SchimbaTermopan does this for many openings and undoes everything if the window can't
 * be adjusted to the result. Glazing bars are owned by the opening and are built anew rather than
 * altered when they are replaced or copied. Accessories stand in a list that several openings
 * share, so each query walks that list and compares owners.
 */
#include "engine/design/glass/opening_glass.h"

#include "engine/core/engine_base.h"
#include "engine/core/variables.h"
#include "engine/design/accessories/window_accessories.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/hardware-choice/set_filling.h"
#include "engine/design/openings/contours.h"
#include "engine/design/openings/glazing.h"
#include "engine/design/openings/opening_measures.h"
#include "engine/design/parts/reading_order.h"
#include "engine/model/accessories.h"
#include "engine/model/catalogue_copies.h"
#include "engine/model/glazing_bars.h"
#include "engine/model/order.h"
#include "foundation/settings/setari_date.h"

namespace {

// The fields cleared here describe the glass that goes out; left standing, they would pair the new
// glass with the old one's thickness, bead, gasket and price.
void PutGlass(TOchi& opening, TTermopan glass, bool hardwareIsDue) {
    opening.FTermopan = std::move(glass);
    opening.FGrosimeTermopanDinConsum = 0;
    opening.FCodBaghetaDinConsum.clear();
    opening.FDenBaghetaDinConsum.clear();
    opening.FCodPrSupBaghetaDinConsum.clear();
    opening.FDenPrSupBaghetaDinConsum.clear();
    opening.FCodGarnituraGeamDinConsum.clear();
    opening.FPretUnitarDinConsum = 0;
    opening.FPretUnitarDinConsum_Valuta.clear();
    if (hardwareIsDue)
        NoteHardwareAsDue(opening);
}

// Gives an index into the list of AccesoriiBaza, not a count within the opening. Owners are
// compared by address, so `opening` must be the window's own object and not a copy.
template <class TTest>
int FirstAccessoryOf(const TOchi& opening, TTest test) {
    const TAccesorii& accessories = AccesoriiBaza(opening);
    for (int i = 0; i < accessories.Count(); ++i)
        if (test(*accessories.PAccesoriu(i)) && accessories.OchiDeCareApartine(i) == &opening)
            return i;
    return -1;
}

// In a panel with a single window, an opening of the outer frame shows whatever the list holds,
// whoever owns it. Elsewhere the accessory must belong to this window, and one without an opening
// of its own is drawn on the openings of the outer frame.
bool IsDrawnOn(const TOchi& opening, const TAccesorii& accessories, int index) {
    const TFereastraUsa* window = opening.FParinteFereastraUsa;
    if (window->InPanou() && window->FParintePanou->FFerestreUsi.size() == 1 &&
        opening.EOchiInToc())
        return true;
    const TOchi* owner = accessories.OchiDeCareApartine(index);
    return accessories.FereastraDeCareApartine(index) == window &&
           (owner ? owner == &opening : opening.EOchiInToc());
}

/// Where a bar comes to stand in a light that was `oldSize` across.
double ScaledBarPlace(double place, double halfWidth, double oldSize, double newSize) {
    // A bar within 2 of its place at an edge is set exactly there, and the rest move in
    // proportion. From 800 to 1200 with a half width of 12, a bar at 13 goes to 12, one at 789 to
    // 1188, and one at 400 to 600. Scaling alone would take the first to 19.5, off the edge.
    constexpr double alongEdge = 2;
    if (std::abs(place - halfWidth) <= alongEdge)
        return halfWidth;
    if (std::abs(place - (oldSize - halfWidth)) <= alongEdge)
        return newSize - halfWidth;
    return place * (newSize / oldSize);
}

} // namespace

QString CodBareUmplutura(const TOchi& opening, qint64 codUnicOferta, int nrBucataFereastra,
                         bool codBareTermopanFaraT) {
    const auto digits = [](qint64 number, int count) {
        return QString("%1").arg(number, count, 10, QChar('0'));
    };
    const TFereastraUsa& window = *opening.FParinteFereastraUsa;
    const QString offer = digits(codUnicOferta, 9);
    // The offer is cut to its last digits, but the counts 3 and 2 are minimum widths, so a large
    // piece number makes the code longer. Offer 1234, piece 1, FCodUnicElement 7 and glass 3 give
    // T, 0001234, 007 and 03.
    return (codBareTermopanFaraT ? offer.right(9) : "T" + offer.right(7)) +
           digits(qint64(nrBucataFereastra) + window.FCodUnicElement - 1, 3) +
           digits(NrUmplutura(window, opening), 2);
}

QString CodBareUmplutura(const TOchi& opening, int nrBucataFereastra) {
    const TComandaCFU* order = opening.ParinteComanda();
    const TSetariDateCDS* settings = opening.FOVEng.VarOV().SetariDate.get();
    return CodBareUmplutura(
        opening, order ? order->FDateOferta.CodUnicOferta : 0, nrBucataFereastra,
        settings && settings->ReadValBool("OVTarkon", "cbxCodBareTermopanFaraT"));
}

// Changing it

void SetGramajTermopan(TOchi& opening, int gramaj) {
    opening.FParinteFereastraUsa->SetswModificat(true);
    opening.FTermopan.Gramaj = gramaj;
}

// Only sets a flag; the hardware itself is not touched here. An opening that is in no sash has
// nothing to note.
void NoteHardwareAsDue(const TOchi& opening) {
    if (TRama* frame = opening.RamaInCareEste())
        frame->FSetFeroTrebuieRefacut = true;
}

void SchimbaSimpluTermopan(TOchi& opening, TTermopan glass) {
    opening.FParinteFereastraUsa->MarkChanged();
    // Compared before PutGlass, which moves `glass` away and overwrites the old name. Glass of the
    // same name still clears the consumption values but leaves the hardware alone.
    const bool isAnother = glass.Denumire != opening.FTermopan.Denumire;
    PutGlass(opening, std::move(glass), isAnother);
}

// Both arguments are taken by value: a caller may pass the name or glass of an opening that the
// loop is about to overwrite.
void SchimbaTermopan(TOchi& opening, TTermopan glass, QString denTermDeSchimbat) {
    TFereastraUsa& window = *opening.FParinteFereastraUsa;
    window.MarkChanged();
    const bool frameHasItsOwnGlass = !DecalajeGeamToc(window).isEmpty();
    std::vector<std::pair<TOchi*, TTermopan>> replaced;
    std::vector<TKeptHardware> hardware; // a sash loses its set over a glass that is too heavy
    for (const TRama* sash : window.Cercevele())
        hardware.emplace_back(*sash->FParinteOchi);
    try {
        for (TOchi* each : OpeningsFrom(opening)) {
            const QString& name = each->FTermopan.Denumire;
            // Openings that already have the new name are done as well, so that they take the new
            // glass's data too.
            if (!denTermDeSchimbat.isEmpty() && name != denTermDeSchimbat && name != glass.Denumire)
                continue;
            // Noted before the change, so that the handler finds the old glass of each opening
            // that was reached, even if PutGlass or a later step throws.
            replaced.emplace_back(each, each->FTermopan);
            PutGlass(*each,
                     frameHasItsOwnGlass && each->EOchiInToc()
                         ? TermopanImplicitDecalatPtToc(window, glass.Denumire)
                         : glass,
                     true);
        }
        if (TComandaCFU* order = window.ParinteComanda())
            AdaugaImagineTermopan(*order, glass.Denumire);
        AjusteazaDupaCreareaCompleta(window);
    } catch (...) {
        // Glass first, then hardware: PutGlass flags the hardware as due here too, and the kept
        // sets were taken before any glass had changed. The window is then adjusted once more to
        // what it had.
        for (auto& [each, ownGlass] : replaced)
            PutGlass(*each, std::move(ownGlass), true);
        for (const TKeptHardware& kept : hardware)
            kept.PutBack();
        AjusteazaDupaCreareaCompleta(window);
        throw;
    }
}

void SeteazaC_GeamConformGrosimeTermopanDinConsum(TOchi& opening) {
    // A rectangle has the difference in its profiles, a shape in the contour of its glass.
    bool hasMoved = false;
    for (TProfil* profile : opening.ProfileLaturi()) {
        const double before = profile->C_Geam;
        // A shape gets 0 in its profiles, or the difference would count twice, there and in the
        // contour. `hasMoved` notes whether that altered a profile.
        profile->SeteazaC_Geam(opening.FFormaNereg ? 0 : opening.FDifC_Geam);
        hasMoved |= profile->C_Geam != before;
    }
    if (!opening.FFormaNereg)
        return;
    opening.FDifC_GeamAccSus = AccesoriiBaza(opening).DifC_GeamAccSus(opening);
    // The contour is rebuilt only if a profile, the opening's own difference or that of the
    // accessories at its top has changed.
    if (hasMoved || opening.FDifC_Geam != opening.FDifC_GeamOLD ||
        opening.FDifC_GeamAccSus != opening.FDifC_GeamAccSusOLD)
        Reface_FormaNCote(opening);
}

// Glazing bars

TSprosuri& AddSprosuri(TOchi& opening, const TArticolSpros& article) {
    DeleteSprosuri(opening);
    std::unique_ptr<TFormaNereg> light = CreareFormaNereg(opening.FOVEng, CornersOfLight(opening));
    // The new contour is made from corners alone, so the arches are carried over from the outer
    // one. Sides are matched by number, and each number of the light must exist in the outer
    // contour.
    if (opening.FFormaNereg)
        for (TLatura* side : light->Laturi()) {
            const TLatura& outer = *opening.FFormaNereg->LaturaDupaNr(side->NrLatura());
            side->FHBolta = outer.HBoltaC(cpTotal);
            side->FDirBolta = outer.FDirBolta;
        }
    opening.FSprosuri = std::make_unique<TSprosuri>(opening, article, std::move(light));
    return *opening.FSprosuri;
}

void DeleteSprosuri(TOchi& opening) {
    if (opening.FSprosuri)
        opening.FParinteFereastraUsa->MarkChanged();
    opening.FSprosuri.reset();
}

void CopiazaSprosuri(TOchi& target, const TOchi& source) {
    // Copying onto itself would destroy the source, as AddSprosuri deletes the target's bars
    // before it builds new ones.
    if (!source.FSprosuri || &target == &source)
        return;
    const TSprosuri& old = *source.FSprosuri;
    TSprosuri& bars = AddSprosuri(target, old.Articol());
    // The old sizes are divisors below. With no usable size on either side the target ends without
    // bars; its former ones are already gone.
    if (std::min(std::abs(old.WidthT()), std::abs(old.HeightT())) <= 1e-10 || bars.WidthT() == 0 ||
        bars.HeightT() == 0)
        return DeleteSprosuri(target);
    bars.SetC_Total(old.FC_Total);
    bars.SetCulori(old.Culori());

    for (const TSpros& bar : old.FItem) {
        const double place =
            bar.Oriz ? ScaledBarPlace(bar.CotaT, old.FC_Total, old.HeightT(), bars.HeightT()) +
                           bars.FMarginiT.YMin
                     : ScaledBarPlace(bar.CotaT, old.FC_Total, old.WidthT(), bars.WidthT()) +
                           bars.FMarginiT.XMin;
        // A bar that is refused is skipped, margins included. After a success the new bar is taken
        // to be the last, which is why its index is Count() - 1.
        if (!bars.AddSpros(place, bar.Oriz))
            continue;
        // Margins run along the bar, so a horizontal one scales them by width although its place
        // was scaled by height.
        const double along =
            bar.Oriz ? bars.WidthT() / old.WidthT() : bars.HeightT() / old.HeightT();
        const int copy = bars.Count() - 1;
        bars.SetMarg1(copy, bar.Marg1 * along);
        bars.SetMarg2(copy, bar.Marg2 * along);
    }
}

// Accessories

TAccesorii& AccesoriiBaza(const TOchi& opening) {
    return AccesoriiValide(*opening.FParinteFereastraUsa);
}

int IndexAccesoriuLegatDeTermopan(const TOchi& opening) {
    const QString& code = opening.FTermopan.CodAcc;
    return FirstAccessoryOf(opening, [&](const TAccesoriu& accessory) {
        // Without the test for an empty code, glass that brings no accessory could match an entry
        // whose code is empty too.
        return !code.isEmpty() && accessory.Cod == code &&
               accessory.IDAccLegatDeTermopan == opening.FIDAccLegatDeTermopan;
    });
}

TAccesoriu* AccesoriuLegatDeTermopan(const TOchi& opening) {
    return AccesoriiBaza(opening).PAccesoriu(IndexAccesoriuLegatDeTermopan(opening));
}

int IndexPrimulAccesoriuPeOchi(const TOchi& opening) {
    return FirstAccessoryOf(opening, [](const TAccesoriu&) { return true; });
}

TAccesoriu* PrimulAccesoriuPeOchi(const TOchi& opening) {
    return AccesoriiBaza(opening).PAccesoriu(IndexPrimulAccesoriuPeOchi(opening));
}

QString ListaAccesorii(const TOchi& opening) {
    const TAccesorii& accessories = AccesoriiBaza(opening);
    QStringList names;
    for (int i = 0; i < accessories.Count(); ++i)
        if (accessories.OchiDeCareApartine(i) == &opening)
            names.append(accessories.PAccesoriu(i)->Denumire);
    return names.join("\r\n").trimmed();
}

TAccesoriiDesenate TipuriAccesoriiCuDesenGenericDirectPeAcestOchi(const TOchi& opening) {
    TAccesorii& accessories = AccesoriiBaza(opening);
    TAccesoriiDesenate drawn;
    for (int i = 0; i < accessories.Count(); ++i) {
        TAccesoriu& accessory = *accessories.PAccesoriu(i);
        if (accessory.IDUnicProfilAdausToc != 0 || !IsDrawnOn(opening, accessories, i))
            continue;
        // A script's drawing counts only once both offsets are cached; until then the accessory
        // falls through to the usual drawing of its type.
        if (accessory.UM.compare("script", Qt::CaseInsensitive) == 0 &&
            !accessory.CacheDesen.OutOffsetX.isNull() &&
            !accessory.CacheDesen.OutOffsetY.isNull()) {
            drawn.IndexAccScript.push_back(i);
            continue;
        }
        drawn.Tipuri.Include(accessory.TipAccesoriu);
        // With several roller shutters the last one in the list is kept. The pointer and the
        // script indexes refer to the shared list, so use them before it changes.
        if (accessory.TipAccesoriu == TTipAccesoriu::Rulou ||
            accessory.TipAccesoriu == TTipAccesoriu::RulouCuPlasa)
            drawn.PAccRulou = &accessory;
    }
    return drawn;
}
