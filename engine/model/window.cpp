/*
 * Builds a window, keeps its flat lists in step with its tree of frames and openings, and marks it
 * when a setting changes. A window starts blank or from a description, and SetToc then gives it
 * the outer frame from which the lists start. Openings and frames leave the lists through two
 * methods that call each other down the tree, which must still be whole at that time. Look-ups go
 * by the number of a part, not by its index.
 */
#include "engine/model/window.h"

#include "engine/model/accessories.h"
#include "engine/model/additions.h"
#include "engine/model/old_additions.h"
#include "engine/model/panel.h"

namespace {

/// A setting that changes what the window is made of.
template <class T>
void SetAndRaiseFlags(TFereastraUsa& window, T& field, const T& value) {
    // The exchange hands back the old value, so setting the same value again raises no flags.
    if (std::exchange(field, value) != value)
        window.RaiseFlags();
}

} // namespace

TFereastraUsa::TFereastraUsa(TOVEngineBase& engine)
    : TObjComanda(engine), FPrSup(std::make_unique<TProfileSupPeLaturi>(*this)),
      FProfileSupOLD(std::make_unique<TProfileSup4Laturi>(*this)),
      FAccesorii(std::make_unique<TAccesorii>(*this)) {
    // No position yet. The constructor from a description delegates to this one and then sets the
    // real position.
    FPozitie = -1;
    FOptiuniSel.SetCaseSensitive(true);
    RaiseFlags();
}

TFereastraUsa::TFereastraUsa(TOVEngineBase& engine, const TNewWindow& window)
    : TFereastraUsa(engine) {
    FPozitie = window.Pozitie;
    FTip = window.Tip;
    FSerieProfile = window.SerieProfile;
    FSubSerieProfile = window.SubSerieProfile;
    FCuloare = window.Culoare;
    // There are no additional profiles yet, so the total size starts equal to the bare one.
    FWidth = FTotalWidth = window.Width;
    FHeight = FTotalHeight = window.Height;
    FNrBucati = window.NrBucati;
    // One place for each piece. A negative number is raised to 0 first, since as a size_t it would
    // become a huge length.
    FLeft.resize(size_t(std::max(window.NrBucati, 0)));
    FTop.resize(FLeft.size());
    FTipSGTocImplicita = window.TipSGToc;
    FTipSGCcvImplicita = window.TipSGCcv;
    FCodTipScurgere = window.CodTipScurgere;
    FTipScurgere = window.TipScurgere;
    FGrupaFeronerieImplicita = window.GrupaFero;
    FCuloareFeronerieImplicita = window.CuloareFero;
    FTermopanImplicit = window.Termopan;
    // Only a window that replaces another has this. It takes over the last identifier used there
    // and starts with an empty record of kept ones.
    if (window.UltimulIDUnicProfil) {
        FUltimulIDUnicProfil = *window.UltimulIDUnicProfil;
        FIDuriPastrate.emplace();
    }
}

// Defaulted here, where the headers of the owned parts are included: a unique_ptr needs the
// complete type to delete its object.
TFereastraUsa::~TFereastraUsa() = default;

// Setters

void TFereastraUsa::SetswReConsum(bool value) {
    if (std::exchange(FswReConsum, value) != value)
        SetswModificat(true);
}

void TFereastraUsa::SetCodUnicElement(int value) {
    if (std::exchange(FCodUnicElement, value) != value)
        FswModificat = true;
}

// Marks the window even when the value stays the same, unlike SetCodUnicElement.
void TFereastraUsa::SetExportatGeamOpti(bool value) {
    FExportatGeamOpti = value;
    FswModificat = true;
}

void TFereastraUsa::SetPermiteImbTehnoHFL(bool value) {
    SetAndRaiseFlags(*this, FPermiteImbTehnoHFL, value);
}

void TFereastraUsa::SetTipInversareTocIntExt(TTipInversareTocIntExt value) {
    SetAndRaiseFlags(*this, FTipInversareTocIntExt, value);
}

void TFereastraUsa::SetTipImbColtDorita(int value) {
    SetAndRaiseFlags(*this, FTipImbColtDorita, value);
}

// A code that equals the present one once trimmed is ignored; any other goes to the base class as
// it was given.
void TFereastraUsa::SetCodObj(const QString& value) {
    if (value.trimmed() != FCodObj)
        TObjComanda::SetCodObj(value);
}

void TFereastraUsa::SetTipFereastra(const QString& value) {
    FTipFereastra = value;
    FswModificat = true;
}

// In its panel and its order

int TFereastraUsa::NrBucatiTotal() const {
    // With 2 pieces in a panel of which there are 3, this gives 6.
    return InPanou() ? FNrBucati * FParintePanou->FNrBucati : FNrBucati;
}

QString TFereastraUsa::TipMontaj() const {
    return InPanou() ? FParintePanou->TipMontaj() : FTipMontaj;
}

// One reason is enough, so for a window in a panel this is always true.
bool TFereastraUsa::swReConsumNecesarInConsum() const {
    return swReConsum() || AccesoriiValide(*this).swReConsum() || LacksItsPrice() || InPanou();
}

// The flat lists

TOchi* TFereastraUsa::OchiDupaNr(int nr) const {
    return FirstThat(FOchiuri, [nr](const TOchi& opening) { return opening.FNrOchi == nr; });
}

TRama* TFereastraUsa::RamaDupaNr(int nr) const {
    return FirstThat(FRame, [nr](const TRama& frame) { return frame.FNrRama == nr; });
}

TOchi* TFereastraUsa::OchiSelectat() const {
    return FSelection.OchiSel < 0 ? nullptr : OchiDupaNr(FSelection.OchiSel);
}

std::vector<TRama*> TFereastraUsa::Cercevele() const {
    // The outer frame is first in the list and is left out. The test for an empty list keeps the
    // start from passing the end.
    return {FRame.begin() + (FRame.empty() ? 0 : 1), FRame.end()};
}

std::vector<TBandouSort> TFereastraUsa::Bandouri() const {
    std::vector<TBandouSort> mullions;
    for (TOchi* opening : FOchiuri)
        for (int index = 0; index + 1 < opening->Ochiuri().size(); ++index)
            if (opening->PProfilBandou(index))
                mullions.push_back({opening, index});
    return mullions;
}

// The frame must already have its opening, which becomes the root of the list and the selected
// one.
void TFereastraUsa::SetToc(std::unique_ptr<TRama> frame) {
    FToc = std::move(frame);
    FRame = {FToc.get()};
    FOchiuri = {FToc->Ochi()};
    FSelection.OchiSel = FToc->Ochi()->FNrOchi;
}

void TFereastraUsa::ScoateOchiDinListe(int nr) {
    RaiseFlags();
    TOchi* opening = OchiDupaNr(nr);
    if (!opening)
        return;
    // Out of the list before the descent, so that a second call with this number finds nothing and
    // ends.
    std::erase(FOchiuri, opening);
    for (const TOchi* child : opening->Ochiuri())
        ScoateOchiDinListe(child->FNrOchi);
    if (opening->FRama)
        ScoateRamaDinListe(opening->FRama->FNrRama);
    ForgetReadingOrder();
}

void TFereastraUsa::ScoateRamaDinListe(int nr) {
    RaiseFlags();
    TRama* frame = RamaDupaNr(nr);
    if (!frame)
        return;
    std::erase(FRame, frame);
    if (frame->FOchi)
        ScoateOchiDinListe(frame->FOchi->FNrOchi);
    ForgetReadingOrder();
}

// Empty lists are built anew when they are next asked for, so clearing them is enough.
void TFereastraUsa::ForgetReadingOrder() {
    FRameSort.clear();
    FOchiuriCuGeamSort.clear();
    FBandouriSort.clear();
}
