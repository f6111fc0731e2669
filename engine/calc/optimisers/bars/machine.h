#pragma once

#include "engine/plans/bar_plan.h"

class TDataSet;

/// A saw with what it can't cut. Without a row of settings it is the usual one, which cuts all.
struct TCuttingMachine : TSetariCNC {
    TCuttingMachine();
    explicit TCuttingMachine(const TDataSet& settings);

    int ExcludereProfile = 0; ///< whose steel is cut elsewhere: frames, others, sashes, others
    QStringList Grupe;        ///< the groups of profiles that it cuts; none for all
    QList<TTipProfilSimplu> KindsLeftOut;

    bool GrupaActiva(TTipProfilSimplu kind) const { return !KindsLeftOut.contains(kind); }
    void CutEverything(); ///< but for the beads that it leaves out

    /// Squares the ends that it can't cut, and adds what the saw blade takes of the bar to the
    /// piece's length. Answers why it can't cut the piece at all, or nothing.
    QString Prepare(TDeOptimizat& piece, const TListaProfile& profile, bool isPlainFrame) const;
};
