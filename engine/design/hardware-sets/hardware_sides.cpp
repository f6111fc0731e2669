/*
 * Translates the words in a set's side columns into sides of one opening, and tells which sides of
 * an irregular shape carry hinges or a handle. The two column readers only gather the opening's
 * handle and hinge sides and pass them to overloads that interpret the word. LocFeronerie chooses
 * the leaf first and reads the word for that leaf; ProfilLangaFeronerie then finds the bar at the
 * resulting place. The handle test for a frame side looks for the sash side along it and leaves
 * the decision to the test for a sash.
 */
#include "engine/design/hardware-sets/hardware_sides.h"

#include "engine/design/hardware-sets/handle.h"
#include "engine/design/parts/frame_queries.h"
#include "engine/model/window.h"

#include <algorithm>

TPozitieProfilSDSJ PozitieLaturaDupaCampulLaturaFero(const QString& word, const TOchi& opening) {
    const TModDeschidere mode = opening.FModDeschidere;
    // Without a sash there is no handle to look up, so its side is ppNu; the hinge side follows
    // from the mode alone.
    const TPozitieProfilSDSJ handle =
        opening.Rama() ? PozLaturaManerChiarSiFaraManer(*opening.Rama()).Latura : ppNu;
    return PozitieLaturaDupaCampulLaturaFero(word, mode, {handle, PozitieLaturaBalamale(mode)});
}

TPozitieProfilSDSJ PozitieLaturaDupaCampulReferintaFero(const QString& word,
                                                        TPozitieProfilSDSJ side,
                                                        const TOchi& opening) {
    const TModDeschidere mode = opening.FModDeschidere;
    return PozitieLaturaDupaCampulReferintaFero(
        word, side, {PozitieLaturaManerDupaModDeschidere(mode), PozitieLaturaBalamale(mode)});
}

TLocFeronerie LocFeronerie(TOchi& opening, const QString& latura, bool canatInactiv) {
    // An opening without an inactive leaf stands in for it, so Canat refers to an opening in
    // either case.
    TOchi* inactive = canatInactiv ? opening.OchiInactivOricare() : nullptr;
    TOchi& leaf = inactive ? *inactive : opening;
    return {leaf, PozitieLaturaDupaCampulLaturaFero(latura, leaf)};
}

const TProfil& ProfilLangaFeronerie(const TLocFeronerie& place) {
    const TProfil& beside = place.Canat.ProfilLatura(place.Latura);
    return beside.IsEmpty() ? place.Canat.ProfilSus() : beside;
}

TLatura* DeterminaLaturaBalamale(const TFormaNereg& shape, TModDeschidere mode) {
    return shape.LaturaDupaPozitie(PozitieLaturaBalamale(mode));
}

bool LaturaNeregAreManer(const TRama& sash, const TLatura* side) {
    // Compares addresses: `side` has to come from this sash's own shape, and an equal side of
    // another shape doesn't count. FFerAreManer has to be set beforehand, see Seteaza_FerAreManer.
    return side && sash.FParinteOchi && sash.FParinteOchi->FFerAreManer && sash.FormaNereg() &&
           side == sash.FormaNereg()->FLaturaManerCcv;
}

bool LaturaNeregTocAreManer(const TOchi& frameOpening, const TLatura* side) {
    return side && std::ranges::any_of(
                       frameOpening.FParinteFereastraUsa->Cercevele(), [&](const TRama* sash) {
                           // Frame and sash opening are matched by the id of the bar they share.
                           // An opening without an irregular shape, or without a side on that bar,
                           // doesn't count.
                           const TFormaNereg* around = sash->FParinteOchi->FormaNereg();
                           const TLatura* along =
                               around ? around->LaturaDupaIDProfil(side->FProfil.IDUnicProfil)
                                      : nullptr;
                           return along &&
                                  LaturaNeregAreManer(*sash, LaturaCcvDupaLaturaToc(*sash, *along));
                       });
}
