#pragma once

#include "engine/model/frame.h"
#include "engine/records/handle.h"

// The handle of a sash, as its hardware set has it. The outer frame answers null, 0 or ppNu.

// The active leaf's set, standing on such a row for this leaf; null when it has none.
TZDClientDataSet* LocateCremonSauBroasca(const TRama& sash);
TZDClientDataSet* LocateCremonSauBroasca_OriginalInSet(const TRama& sash);
TZDClientDataSet* LocateCasetaManer(const TRama& sash);
TZDClientDataSet* LocateMecanismStulp(const TRama& sash);
TZDClientDataSet* LocateManer(const TRama& sash, TPozitieProfilSDSJ side = ppNu);
TZDClientDataSet* LocateManerInt(const TRama& sash);
TZDClientDataSet* LocateManerExt(const TRama& sash);

QString DenumireManer(const TRama& sash);
QString DenumiriManere(const TRama& sash);
QString DenumiriManereCcvActiva(const TRama& sash); ///< these two of the active leaf
QString CoduriManereCcvActiva(const TRama& sash);

// Its side

struct TPozitieManer {
    TPozitieProfilSDSJ Latura = ppNu;
    TPozitieProfilSDSJ Referinta = ppNu; ///< the side from which its height counts
};

TPozitieManer Intoarce_PozLaturaManer(const TRama& sash); ///< from the set
TPozitieManer Intoarce_PozLaturaManer_DupaModDeschidere(const TRama& sash);
void Seteaza_PozLaturaManer(TRama& sash); ///< also in its shape and that of its opening
void Seteaza_PozLaturaManer_LaToateCercevelele(TFereastraUsa& window);
void Seteaza_PozLaturaManer_DupaModDeschidere(TRama& sash);

/// The stored side, else where a handle would be.
TPozitieManer PozLaturaManerChiarSiFaraManer(const TRama& sash);
TLatura* LaturaManerChiarSiFaraManer(const TRama& sash);
TPozitieProfilSDSJ PozLaturaBalamale(const TRama& sash);
bool HandleIsOnLevelSide(const TRama& sash);
double XMijlocLatManer(const TRama& sash);
double YFaltJosPropriuLatManer(const TRama& sash); ///< the lower end of its rebate

// Its height. Where `details` is given it gets those of the espagnolette or lock.

/// Of the current row. With `corecteazaDacaEsteDinCota`, a height that its position gives is also
/// written into it.
int InaltimeManerGasitInSet(TDataSet& set, bool corecteazaDacaEsteDinCota);
/// What a height that is measured in this way has more than that above the rebate.
double BelowRebate(const TRama& sash, TTipCotaManer from);
/// Above the rebate; 0 when the set names none.
int InaltimeManerDinSet(const TRama& sash, TDetaliiCremon* details = nullptr);
int InaltimeManerCerutaDinSet(const TRama& sash);
/// An espagnolette that names none has it half way up.
float InaltimeManer(const TRama& sash, TTipCotaManer from, TDetaliiCremon* details = nullptr);
/// An inactive leaf without one of its own goes by the active leaf's.
float InaltimeManerSiPtInactiv(const TRama& sash, TTipCotaManer from,
                               TDetaliiCremon* details = nullptr);
/// Its X on a level side, its Y on an upright one.
float CotaManerDeSusSt(const TRama& sash, TDetaliiCremon* details = nullptr);

// Only write it into the set, or into its original.
void SeteazaInaltimeManerInSetFortat(TRama& sash, int cotaLaFalt);
void SeteazaInaltimeManerInSetOrigFortat(TRama& sash, int cotaLaFalt);
/// Lowers it where neither half of the espagnolette would reach its end.
void CorecteazaInaltimeManer(TRama& sash);

/// What the cut list adds to the handle's bar at the end from which its height counts.
double CotaDebitareCapatManer(const TRama& sash);

/// Whether a mullion of the sash meets the handle's side within the band that the espagnolette
/// needs about this point. The sash keeps the answer.
bool VerificaMullionTooCloseToTheHandle(TRama& sash, const TPointD& handle,
                                        const TDetaliiCremon& details);
