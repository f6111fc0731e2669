#pragma once

#include "engine/designdb/orders/new_codes.h"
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

/// What stores an order. It lives until that is done.
struct TSavingStatements {
    std::vector<TBoundSQL> Statements = {};
    std::unique_ptr<TServerLock> Codes = {}; ///< see GiveCodesOfOffer
};
/// All of that but for its element rows and the statements that store it, which it answers; nothing
/// when it is refused.
std::optional<TSavingStatements> GenereazaSQLPentruSalvareComanda(TComandaCFU& order,
                                                                  const TOptiuniSalvare& options);
/// Within the caller's transaction, which is to be rolled back when they are refused: somebody has
/// saved the order since it was read or saved here. Answers what the user is told of that. Raises
/// EDatabaseError when its row is gone.
QString RunSavingStatements(const TComandaCFU& order, const TSavingStatements& statements);

/// Gives its lock back. An offer that was entered but never saved is deleted.
void InchideCFU(const TComandaCFU& order);
