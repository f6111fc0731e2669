#pragma once

#include "engine/calc/optimisers/search/search_clock.h"
#include "engine/plans/glass/glass_plan.h"

#include <functional>

class IGenericProgressBar;
class TPanluxBaza;

/// Lays the panes of each glass on stored offcuts and on sheets. It fills one after the other, each
/// time the one that is used best, and keeps the best of a few such passes in the glass's record.
class TPanlux {
public:
    explicit TPanlux(const TSearchClock& clock = TSearchClock::Counting()) : FClock(clock) {}

    /// Cuts change their direction at most `nivelImbricareMax` times within each other. To
    /// determine the time that a search needs, the stock is left out and a usual sheet taken.
    void Initializari(TPanluxBaza& baza, int nivelImbricareMax, IGenericProgressBar* progressBar,
                      bool determinaTimpOptim);

    struct TEffort {
        int swMaiMulteIncercari = 1;  ///< 1: two orders of the panes; 2: each with three targets
        int TimpPerCoala = 500;       ///< ms
        int MaxRefolosireResturi = 0; ///< at this level every offcut that takes a pane is used
        int NrAproxColi = 0;          ///< above 15, each sheet is also tried with a level first cut
        bool swEstimareTimp = false;  ///< a trial run, which tells of no panes that are left over
    };
    void OptimizeazaGeamDupaIndex(int indexGeam, const TEffort& effort);
    void OptimizeazaPentruConsum(); ///< every glass, with the usual effort

    /// Method 1 puts the largest panes first, 2 the longest.
    static void CreazaDeOptiInit(TGeamOpti& geam, int metoda);

    bool swStopOptiComplet = false; ///< a callback may set it
    bool swNuMaiExistaColiInStoc() const { return FswNuMaiExistaColiInStoc; }
    qint64 NrIncerc = 0; ///< layouts tried for the last sheet

    // The stock. Without sheets, a hundred of 3250 × 2250 are assumed.
    std::function<TArrayOfTCoala(const QString& cod, const QString& den, TSursaGeam)>
        OnGetListaColi;
    std::function<TArrayOfTRest(const QString& cod)> OnGetListaResturi;

    // For a host with a screen
    std::function<void(const QString&)> DoShowMessage;
    std::function<void()> DoProcessesMessages; ///< twice a second at most
    std::function<void()> OnBeforeOptiUnGeam, OnAfterOptiUnGeam;
    std::function<void(int indexGeam)> OnRefreshInformatiiAfis;
    std::function<void()> OnRefaceNrBareRamaseInStoc; ///< after each pass
    std::function<void()> OnStopCoala;                ///< a sheet's time is over
    std::function<void(const QString&)> OnSetLblNrColiOptiCaption, OnSetLblNrIncercCaption,
        OnSetLblNrIncerc1Caption;

private:
    class TPass;
    /// Answers what the user is to be told of each pane that isn't in the plan.
    QStringList RunPasses(int indexGeam, const TEffort& effort);
    void ProceseazaMesaje();

    TSearchClock FClock;
    TPanluxBaza* Baza = nullptr;
    int FNivelImbricareMax = 0;
    IGenericProgressBar* FProgressBar = nullptr;
    bool swDeterminaTimpOptim = false;
    bool FswNuMaiExistaColiInStoc = false;
    QElapsedTimer FStopwatch;
};
