#pragma once

#include "engine/records/enumerations.h"

class TOVTrsStringsV2;

// The sides of a sash or an opening. What has no such side gives ppNu, or the empty text.

TPozitieProfilSDSJ PozitieProfilOpus(TPozitieProfilSDSJ side);
TPozitieProfilSDSJ PozitieProfilSt(TPozitieProfilSDSJ side); ///< the next one against the clock
TPozitieProfilSDSJ SeenFromBehind(TPozitieProfilSDSJ side);  ///< left and right change places
int PozitieProfilCaNumar(TPozitieProfilSDSJ side);           ///< clockwise, the top is 1

// Their Romanian words: "Sus", "Jos", "St", "Dr", and "O" and "V" for horizontal and vertical.
QString PozitieProfilRO(TPozitieProfilSDSJ side, bool mirrored = false);
QString PozitieProfilOVRO(TPozitieProfil direction);
TPozitieProfilSDSJ PozProfilDinPozitieProfilRO(const QString& word);

// What users read.
QString PozitieProfilTradus(const TOVTrsStringsV2& rs, TPozitieProfilSDSJ side);
QString PozitieProfilTradus(const TOVTrsStringsV2& rs, const QString& word);
QString PozitieProfilTradusLarg(const TOVTrsStringsV2& rs, const QString& word); ///< not shortened

// By the way in which a sash opens.
TPozitieProfilSDSJ PozitieLaturaBalamale(TModDeschidere mode);               ///< that of the hinges
TPozitieProfilSDSJ PozitieLaturaManerDupaModDeschidere(TModDeschidere mode); ///< of the handle
/// The side from which the handle's height counts.
TPozitieProfilSDSJ ReferintaLaturaManer(TModDeschidere mode);
/// The two between hinges and handle: the top or left one, and the bottom or right one.
TPozitieProfilSDSJ PozitieLaturaLateralSusSt(TModDeschidere mode);
TPozitieProfilSDSJ PozitieLaturaLateralJosDr(TModDeschidere mode);

// The words of the hardware tables.

struct TLaturiFeronerie {
    TPozitieProfilSDSJ Maner = ppNu;
    TPozitieProfilSDSJ Balamale = ppNu;
};

/// The side on which a piece stands, by its column `Latura`.
TPozitieProfilSDSJ PozitieLaturaDupaCampulLaturaFero(const QString& word, TModDeschidere mode,
                                                     TLaturiFeronerie sides);
/// The side from which a piece on `side` is measured, by its column `Referinta`.
TPozitieProfilSDSJ PozitieLaturaDupaCampulReferintaFero(const QString& word,
                                                        TPozitieProfilSDSJ side,
                                                        TLaturiFeronerie sides);
QString ReferintaOpusa(const QString& word); ///< from the other end; other texts stay
