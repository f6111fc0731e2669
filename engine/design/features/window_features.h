#pragma once

#include "engine/model/window.h"

class TStringTreeNode;

// What kind of window it is. EsteUsaDeOriceTip (window.h) tells whether it is a door.

inline bool AreCercevea(const TFereastraUsa& window) {
    return window.FRame.size() > 1;
}
bool AreBolte(const TFereastraUsa& window);
bool AreBandouri(const TFereastraUsa& window);
bool AreStulp(const TFereastraUsa& window);

/// In any letter case; chosen for the window or for its order.
bool AreOptiuneSel(const TFereastraUsa& window, const QString& optiune);

/// How its corners are joined, a TCornerKind. The window keeps the answer until `forteaza` asks for
/// a new one.
int TipImbColt(TFereastraUsa& window, bool forteaza = false, TStringTreeNode* messages = nullptr);

inline bool EOchiImpartitSauCuCercevea(const TOchi& opening) {
    return opening.EOchiImpartit() || opening.EOchiCuCcv();
}

// Which way it opens

bool AreOchiFixIntInToc(const TFereastraUsa& window);
/// The name of the first window that has both an outward sash and a fixed light in its outer frame,
/// although its series forbids that.
std::optional<QString> AreCCVDescExtSiOchiFixInTocSiNuEstePermis(const TComandaCFU& order);
bool CreataCaFiindCuDeschidereExteriorSiNuAreCcv(const TFereastraUsa& window);
/// 'I' or 'E', of the first bar that is made for one direction; a null character without one.
QChar CautaProfilIntExt(const TFereastraUsa& window);
bool EsteCuDeshidereExt(const TFereastraUsa& window);
bool ProfileInversateIntExt(const TFereastraUsa& window); ///< its profiles' inner face looks out
bool TocInversatIntExt(const TFereastraUsa& window);      ///< its beads are on the outside

// Hardware

bool AreFeronerie(const TFereastraUsa& window, TSetModDeschidere tipDesc);
bool AreDeschidereCulisanta_PtFonic(const TFereastraUsa& window); ///< a sliding sash
/// Whether one of the articles, a code on each line, is fitted on that bar.
bool ProfilDupaIDAreFeronerieCuArticol(const TFereastraUsa& window, int idProfil,
                                       const QString& articole);

// What is delivered mounted on it

/// Of one of these groups, between bare commas; of any for an empty text.
bool AreAccCuLivrarePeFer(const TFereastraUsa& window, const QString& grupeAcceptate);
bool AreAccSauPrCuLivrarePeFer(const TFereastraUsa& window);
