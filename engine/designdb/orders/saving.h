#pragma once

#include "engine/designdb/statements.h"
#include "engine/model/fwd.h"

#include <optional>

class IGenericProgressBar;

// An order is saved where it came from: into the list of orders, that of offers, or a file. The
// caller holds its lock.

struct TOptiuniSalvare {
    IGenericProgressBar* Progress = nullptr;
    /// Asked for the full path of a file whose folder is gone, or whose name has changed.
    std::function<QString()> CereCaleSiNumeSalvare = {};
    bool ChiarDacaEsteReadOnly = false; ///< for the system's own changes
};

/// Gives its elements their codes, brings its consumption up to date, and stores it. False when
/// that is refused; the user is told why. Raises EDatabaseError, also when its row is gone.
bool SalveazaComanda(TComandaCFU& order, const TOptiuniSalvare& options = {});

/// All of that but for its element rows and the statements that store it, which it answers; nothing
/// when it is refused.
std::optional<std::vector<TBoundSQL>>
GenereazaSQLPentruSalvareComanda(TComandaCFU& order, const TOptiuniSalvare& options);
/// Within the caller's transaction. Raises EDatabaseError for one that finds no row.
void RunSavingStatements(const TComandaCFU& order, const std::vector<TBoundSQL>& statements);

/// Gives its lock back. An offer that was entered but never saved is deleted.
void InchideCFU(const TComandaCFU& order);
