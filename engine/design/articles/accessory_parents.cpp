/*
 * Answers what an entry of an accessory list takes from its surroundings. One path goes from the
 * entry to its window or panel and falls back on the order for series, colour and glass. The other
 * goes from the entry to its opening, on to the frame or sash around that opening, and from a sash
 * to the opening that holds it. Where a path breaks off without a fallback, the answer is an empty
 * text, 0 or false.
 */
#include "engine/design/articles/accessory_parents.h"

#include "engine/design/articles/panel_articles.h"
#include "engine/design/glass/window_glass.h"
#include "engine/design/hardware-sets/handle.h"
#include "engine/design/hardware-sets/sash_set.h"
#include "engine/model/accessories.h"
#include "engine/model/order.h"
#include "engine/vocabulary/profile_types.h"
#include "foundation/data/field_values.h"

namespace {

/// The frame or sash around an entry's opening.
TRama* FrameOfEntry(const TAccesorii& list, int index) {
    const TOchi* opening = list.OchiDeCareApartine(index);
    return opening ? opening->RamaInCareEste() : nullptr;
}

/// The opening that holds that sash.
TOchi* HolderOfEntry(const TAccesorii& list, int index) {
    const TRama* frame = FrameOfEntry(list, index);
    // The outer frame is held by no opening, so for an entry directly in it the answer is null, as
    // it is for an entry without an opening.
    return frame ? frame->FParinteOchi : nullptr;
}

/// What that sash closes on at the bottom, or the bottom of that frame.
const TProfil& BottomOfEntry(const TAccesorii& list, int index) {
    const TRama* frame = FrameOfEntry(list, index);
    if (!frame)
        return ProfilGol();
    // For a sash this is the bar below it in the opening that holds it, which may be a threshold;
    // the sash's own bottom bar isn't used.
    return frame->FParinteOchi ? frame->FParinteOchi->ProfilJos() : frame->ProfilJos();
}

// Goes from the nearest to the farthest: the opening's own glass, the glass of the window or
// panel, the order's default. An entry without an item fails both casts, since a cast of null
// gives null, and so reaches the order.
TTermopan GlassOfEntry(const TAccesorii& list, int index) {
    if (const TOchi* opening = list.OchiDeCareApartine(index))
        return opening->FTermopan;
    const TObjComanda* item = list.ObjDeCareApartine(index);
    if (const auto* window = dynamic_cast<const TFereastraUsa*>(item))
        return Termopan(*window);
    if (const auto* panel = dynamic_cast<const TPanou*>(item))
        return Termopan(*panel);
    return list.FParinteCom->FTermopanImplicit;
}

double SizeOfEntrysItem(const TAccesorii& list, int index, double (TObjComanda::*size)() const) {
    const TObjComanda* item = list.ObjDeCareApartine(index);
    // An accessory of the order itself has no item to measure, hence 0.
    return item ? (item->*size)() : 0;
}

// Null stands for no frame or no handle found, and gives an empty code.
QString CodeInRow(const TZDClientDataSet* set) {
    return set ? CitesteCampString(*set, "Cod") : QString();
}

} // namespace

// Of its window, its panel or the order

QString SerieProfileParinte(const TAccesorii& list, int index) {
    const TObjComanda* item = list.ObjDeCareApartine(index);
    // Without an item the order answers, so the list's FParinteCom must be set. The subseries and
    // the colour below follow the same rule.
    return item ? item->FSerieProfile : list.FParinteCom->FSerieProfile;
}

QString SubSerieProfileParinte(const TAccesorii& list, int index) {
    const TObjComanda* item = list.ObjDeCareApartine(index);
    return item ? item->FSubSerieProfile : list.FParinteCom->FSubSerieProfile;
}

TCuloareSimplu CuloareParinte(const TAccesorii& list, int index) {
    const TObjComanda* item = list.ObjDeCareApartine(index);
    return item ? item->FCuloare : list.FParinteCom->FCuloare;
}

QString TermopanParinte(const TAccesorii& list, int index) {
    return GlassOfEntry(list, index).Denumire;
}

// Takes the same glass as TermopanParinte, so that name and thickness belong together.
int GrosimeTermopanParinte(const TAccesorii& list, int index) {
    return GlassOfEntry(list, index).Grosime;
}

double WidthParinte(const TAccesorii& list, int index) {
    return SizeOfEntrysItem(list, index, &TObjComanda::Width);
}

double HeightParinte(const TAccesorii& list, int index) {
    return SizeOfEntrysItem(list, index, &TObjComanda::Height);
}

double TotalWidthParinte(const TAccesorii& list, int index) {
    return SizeOfEntrysItem(list, index, &TObjComanda::TotalWidth);
}

double TotalHeightParinte(const TAccesorii& list, int index) {
    return SizeOfEntrysItem(list, index, &TObjComanda::TotalHeight);
}

// Of the sash or frame around its opening

bool DeschidereExtCcvParinte(const TAccesorii& list, int index) {
    const TOchi* holder = HolderOfEntry(list, index);
    // False also covers an opening that lies directly in the outer frame, where no sash opens at
    // all.
    return holder && holder->DeschidereExterior();
}

QString TipDeschidereCcvParinte(const TAccesorii& list, int index) {
    const TOchi* holder = HolderOfEntry(list, index);
    return holder ? holder->OpeningType() : QString();
}

QString CodCcvParinte(const TAccesorii& list, int index) {
    const TOchi* opening = list.OchiDeCareApartine(index);
    if (!opening)
        return {};
    // Three cases: the opening holds a sash, which is taken; it lies directly in the outer frame
    // without one, and entry 1 of FRame, counted from 0, stands in; or it lies within a sash, and
    // that sash answers. A window whose FRame has no entry 1 gives an empty code in the second
    // case.
    const TRama* sash = opening->Rama();
    if (!sash)
        sash = opening->EOchiInToc() ? ItemAt(opening->FParinteFereastraUsa->FRame, 1)
                                     : opening->RamaInCareEste();
    return sash ? sash->ProfilSus().Cod : QString();
}

QString CodPragParinte(const TAccesorii& list, int index) {
    const TProfil& bottom = BottomOfEntry(list, index);
    // If the bottom bar has the code "P1" but isn't of a threshold type, this answers an empty
    // text, while CodRamaJosParinte still answers "P1".
    return RO_ProfilPrag(bottom.TipProfilConsDeb) ? bottom.Cod : QString();
}

QString CodRamaJosParinte(const TAccesorii& list, int index) {
    return BottomOfEntry(list, index).Cod;
}

double DornmassParinte(const TAccesorii& list, int index) {
    TDetaliiCremon details;
    if (const TRama* frame = FrameOfEntry(list, index))
        InaltimeManerDinSet(*frame, &details);
    return details.Dornmass;
}

double InaltimeManerFaltParinte(const TAccesorii& list, int index) {
    const TRama* frame = FrameOfEntry(list, index);
    return frame ? InaltimeManer(*frame, cmFaltCcv) : 0;
}

QString CodManerIntParinte(const TAccesorii& list, int index) {
    const TRama* frame = FrameOfEntry(list, index);
    // The code is read from the row on which the search stopped, so no other search in that set
    // may come between.
    return CodeInRow(frame ? LocateManerInt(*frame) : nullptr);
}

QString CodManerExtParinte(const TAccesorii& list, int index) {
    const TRama* frame = FrameOfEntry(list, index);
    return CodeInRow(frame ? LocateManerExt(*frame) : nullptr);
}

double BucArtFeroInSetParinte(const TAccesorii& list, int index, const QString& code) {
    const TOchi* holder = HolderOfEntry(list, index);
    // An opening in the outer frame has no holder but may hold a sash itself, so it is asked in
    // its place. Without a sash there is no set to count in, and the answer is 0.
    if (!holder)
        holder = list.OchiDeCareApartine(index);
    return holder && holder->EOchiCuCcv() ? CantitateArtFeroInSet(*holder, code) : 0;
}
