#pragma once

#include "engine/model/panel.h"

// How much a panel holds. What windows answer, too, is in the headers of items.

// In all its pieces
int NrTotalFerestre(const TPanou& panel);
int NrTotalUsi(const TPanou& panel);
int NrTotalUsiBalcon(const TPanou& panel);
int NrTotalRame(const TPanou& panel); ///< of the included windows

// In one of its pieces
int NrGeamuri(const TPanou& panel);
int NrFerCuSprosuriTip(const TPanou& panel, TTipSpros tip, TModInsumareElemente counting);

/// The figure of each window, times its pieces.
template <class Figure>
auto SumOfPieces(const TPanou& panel, Figure figureOf) {
    return SumOver(panel.FerestreUsi(), [&](const TFereastraUsa& window) {
        return std::invoke(figureOf, window) * window.FNrBucati;
    });
}

// With each window once
int NrCercevele(const TPanou& panel);
int NrCerceveleActive(const TPanou& panel);

// Areas of one piece, in m²
double SuprafataGeamMP(const TPanou& panel);
double SuprafataOchiuriFixeFerMP(const TPanou& panel);
double SuprafataOchiuriFixeUsaMP(const TPanou& panel);
double SuprafataOchiuriFixeUsaBalconMP(const TPanou& panel);
double SuprafataOchiuriCuCerceveaFerMP(const TPanou& panel);
double SuprafataOchiuriCuCerceveaUsaMP(const TPanou& panel);
double SuprafataOchiuriCuCerceveaUsaBalconMP(const TPanou& panel);

// Lengths in mm
double PerimetruPtMontaj(const TPanou& panel);
TRama* CcvCeaMaiMare(const TPanou& panel); ///< the largest sash, or none
TRama* CcvCeaMaiMareSiActiva(const TPanou& panel);
double LatimeGolTrecere(const TPanou& panel); ///< the clear passage of that sash's window
double LatimeGolTrecereActiv(const TPanou& panel);

// What the calculation has left
double ValVariabilaAdausuriFaraFer(const TPanou& panel, const QString& denumire);

/// The variables of its price become its own ones, with what its windows have of each.
void InsumeazaVariabileAdausuri(TPanou& panel);
