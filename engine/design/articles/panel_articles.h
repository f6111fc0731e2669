#pragma once

#include "engine/design/articles/window_articles.h"
#include "engine/model/panel.h"

// What item_articles.h doesn't ask of windows and panels alike. Here, too, a panel has each text of
// its windows once.

// One on each line
QString DenTipSG_FerUsi(const TPanou& panel);
QString DenTipGarnituriBataie_FerUsi(const TPanou& panel);
QString DenTipGarnituriBataieInt_FerUsi(const TPanou& panel);
QString DenTipGarnituriBataieExt_FerUsi(const TPanou& panel);
QString DenTipGarnituriBataieFlt_FerUsi(const TPanou& panel);
QString TipScurgere_FerUsi(const TPanou& panel);
QString TipSGTocImplicita_FerUsi(const TPanou& panel);
QString TipSGCcvImplicita_FerUsi(const TPanou& panel);

TListeBalamale CreazaLista_CodDenCant_BalamaleUsa(const TPanou& panel);
TStringList CreazaLista_CodPrSupPanou(const TPanou& panel); ///< on its own outline

// Of each window in turn, also where they repeat
QString Fero_Desc(const TPanou& panel, bool traduse);
QString OptiuniSel(const TPanou& panel);

/// Its own remark of that number, and the first one of each window.
QString ObservatiiInclusivFer(const TPanou& panel, int nrObs);

// Of the first window that has one
QString SerieProfileFU(const TPanou& panel);
QString SubSerieProfileFU(const TPanou& panel);
TProfil ProfilToc(const TPanou& panel); ///< these two are empty without one
TProfil ProfilCcv(const TPanou& panel);

// Glass

/// The glass that stands for the panel: its default one, unless its windows have only others.
TTermopan Termopan(const TPanou& panel);
inline QString DenTermopan(const TPanou& panel) {
    return Termopan(panel).Denumire;
}
inline QString DenTermopanImplicit(const TPanou& panel) {
    return panel.FTermopanImplicit.Denumire;
}
inline int GrosimeTermopanLaMPImplicit(const TPanou& panel) {
    return panel.FTermopanImplicit.Grosime;
}
inline bool swTermopanLaMPImplicit(const TPanou& panel) {
    return panel.FTermopanImplicit.EsteTermLaMP;
}
/// `exempluDiferit` gets the name of another glass.
bool ToateFerestreleAuTermopanulPanoului(const TPanou& panel, QString& exempluDiferit);
