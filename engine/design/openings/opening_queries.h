#pragma once

#include "engine/model/opening.h"

// Questions about an opening's sides, corners and place in the tree, with or without a shape. A
// rectangle's sides are numbered clockwise from the top. Where there is no such profile the answer
// is an empty one, ppNu or −1.

// Its sides

int NumarLaturi(const TOchi& opening);
const TProfil& ProfilLaturaNr(const TOchi& opening, int nr);
TPozitieProfilSDSJ PosProfilLaturaNr(const TOchi& opening, int nr);
const TProfil& ProfilDupaID(const TOchi& opening, int idUnicProfil);
int NumarLaturaCuIDUnicProfil(const TOchi& opening, int idUnicProfil);
TPozitieProfilSDSJ PozitieProfil(const TOchi& opening, int idUnicProfil);
/// Also of a side that doesn't lie on the bounding box.
TPozitieProfilSDSJ PozitieObligatorieProfil(const TOchi& opening, int idUnicProfil);
/// The identifiers of a side's bar and of those that go on in its line, after it and then before.
std::vector<int> PrLatColiniare_IDUnicProfil(const TOchi& opening, TPozitieProfilSDSJ side);
/// That of the French mullion on its left, else on its right.
const TProfil* ProfilStulp(const TOchi& opening);

// The steel that suits the bar on a side, and the bar of its sash there
TArrayOfTCodOtelDXF CoduriOtelToc(TOchi& opening, TPozitieProfilSDSJ side);
TArrayOfTCodOtelDXF CoduriOtelCcv(TOchi& opening, TPozitieProfilSDSJ side);

// The selected side of its shape
void SelecteazaLatura(TOchi& opening, const TPointD& point);
void SelecteazaLaturaAnterioara(TOchi& opening);
void SelecteazaLaturaUrmatoare(TOchi& opening);

// Profiles are alike when their codes and colour categories are.

/// With `acceptaCcvInversor` a sash profile that opens either way goes with any; with
/// `folosesteCodDinFunctii` the codes under which they are cut count.
bool ToateLaturileAuAcelasiProfil(const TOchi& opening, bool acceptaCcvInversor = false,
                                  bool folosesteCodDinFunctii = false);
bool TreiLaturiAuAcelasiProfil(const TOchi& opening); ///< the top among them
/// And the two corners between those three are welded.
bool EsteDreptunghi_TreiLaturiAuAcelasiProfilSiSeSudeaza(const TOchi& opening);

// Its corners

bool ToateColturileSePrindMecanic(const TOchi& opening);
bool ToateColturileSeSudeaza(const TOchi& opening);
double UnghiSusSt(const TOchi& opening);
double UnghiSusDr(const TOchi& opening);
double UnghiJosSt(const TOchi& opening);
double UnghiJosDr(const TOchi& opening);

// The first sash, its own or one below it, that lies at a side, in a corner, or on a bar

TRama* RamaSt(const TOchi& opening);
TRama* RamaDr(const TOchi& opening);
TRama* RamaSus(const TOchi& opening);
TRama* RamaJos(const TOchi& opening);
TRama* RamaColtSusSt(const TOchi& opening);
TRama* RamaColtSusDr(const TOchi& opening);
TRama* RamaColtJosSt(const TOchi& opening);
TRama* RamaColtJosDr(const TOchi& opening);
TRama* RamaPeIDProfil(const TOchi& opening, int idUnicProfil);

// Its place in the tree

bool EOchiulTocului(const TOchi& opening);      ///< the root of the outer frame
bool EOchiInCcv(const TOchi& opening);          ///< somewhere in a sash
bool EOchiInTocCuDescExt(const TOchi& opening); ///< in an outer frame whose sashes open outwards
bool EOchiInTocCuDescInt(const TOchi& opening);
bool EOchiInclusInOchiul(const TOchi& opening, const TOchi* ancestor); ///< or that one itself
/// The highest of it and its parents that have the bar of this side.
TOchi* ParinteOchiCelMaiMareCuLaturaComunaDupaPoz(TOchi& opening, TPozitieProfilSDSJ side);

/// Adds grams to the frame around it, and to all frames around that.
void AdaugaLaGramajulRamelorParinte(TOchi& opening, double grams);
