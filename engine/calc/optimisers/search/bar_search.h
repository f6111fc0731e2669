#pragma once

#include "engine/calc/optimisers/search/search_clock.h"
#include "engine/plans/bar_plan.h"

#include <climits>
#include <functional>

class IGenericProgressBar;

/// A row of a profile's stock: whole bars or offcuts of one length.
struct TNrBuc {
    int Lung = 0;
    int NrBuc = 0;
    bool Bara = false;        ///< whole bars
    bool RestFolosit = false; ///< another job has taken it
    int VechimeRest = 0;
    int SertarRest = 0;
    int CodCicluProdRest = 0;
    int NrFisierCNCRest = 0;
    int IDRest = 0;
    qint64 ID_InStoc = 0;
};

/// What the machine and the caller ask of a search; the rest is in the profile's Setari.
struct TBarSearchOptions {
    qint64 TimpMaxPerProfilDeOpti = 83; ///< ms for one piece; it grows with their fourth root
    bool PtConsum = false;              ///< for a price: whole bars, whatever is in the stock
    bool FaraResturi = false;
    bool OSinguraLungBara = false; ///< lengths of whole bars aren't mixed
    bool BareCuResturiLaFinal = false;
    bool IntaiMici = false; ///< a bar lists its shortest piece first
    int LungMinIncarcare = 0;
    int LungMaxRest = INT_MAX;
    int LungRest2 = 0;
};

struct TBarJob {
    /// Shortest first. A profile that is divided at the bar's end has them in the reverse order of
    /// cutting.
    std::vector<TDeOptimizat> Pieces;
    /// For a saw that cuts two dimensions at once: Pieces are pairs, and here stands the other pair
    /// of each one's frame, at the same places. Those go on bars of their own.
    std::vector<TDeOptimizat> SecondDimension;
    std::vector<TNrBuc> Stock; ///< in any order
    TBarSearchOptions Options;
};

/// A host with a screen follows a search, and may stop it from within its callbacks.
struct TBarSearchHost {
    IGenericProgressBar* Prog = nullptr;
    std::function<void()> OnProcessMessages;
    std::function<void(const TListaProfile&)> OnAfiseazaRezultate; ///< at each better plan
    bool swStopOpti = false;                                       ///< drops the running pass
    bool swStopOptiComplet = false;                                ///< keeps the best plan so far
};

/// Lays the pieces on bars, and writes the best plan found into the profile: Opti and its measures.
/// Answers the pieces that found no bar.
///
/// A pass fills bar after bar, offcuts first, with the first combination that leaves less than a
/// target. Passes with ever other targets are run for as long as the time lasts: for each length of
/// whole bars and for all together, from the longest pieces and from the shortest.
std::vector<TDeOptimizat> SearchBars(TListaProfile& profile, const TBarJob& job,
                                     const TSearchClock& clock, TBarSearchHost& host);

/// The targets of the passes: the shortest offcut, 2, and then an ever finer grid below half of it.
std::vector<double> CreazaListaPierdMin(double shortestOffcut);

TDetaliiOptimizare CalculLungimi(const TListaProfile& profile, const TArrayOfTOptimizat& bars,
                                 int piecesLeft);
