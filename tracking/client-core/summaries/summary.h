#pragma once

#include "platform/data/query.h"

#include <QDate>

class TOVConnection;

enum class TTipCentralizator { Comezi, Cicluri }; ///< of orders, of production cycles

/// Summaries: lists of orders or of production cycles with their progress and with columns that the
/// installation has added. Those that count are recalculated here; the others are filled in by
/// users, and each has a companion that tells who changed it last and one that tells when.
class TCentralizator {
public:
    /// Counters older than this are recalculated when they are looked at.
    static constexpr int IntervalRecalculare = 600000; // ms

    TCentralizator(TOVConnection& connection, TTipCentralizator kind);
    ~TCentralizator();

    /// Opens the list; the lines of the summary that is current in it follow.
    void Open();
    void Refresh(); ///< reads the list and the lines again
    /// Recalculates the current summary when its counters are old, otherwise reads its lines again.
    /// Frames call this while they are seen, every IntervalRecalculare.
    void RefreshSauRecalculeazaCentralizator();

    TQuery& uqListaCentr() const; ///< the summaries, newest first
    TQuery& uqCentr() const;      ///< the lines of the current one

    /// Adds a summary and goes to it; returns its number.
    int AdaugaCentralizator(const QDate& executionDate);
    // Lines of the current summary. False when it has that one already.
    bool AdaugaComanda(int codUnic, int codUnicOferta, const QString& numeFisier);
    bool AdaugaCicluProd(int codCicluProd);

    /// From now on nothing can be changed.
    void SeteazaReadOnly();
    /// Leaves to be changed what the user who is logged in now may change.
    void RefaceReadOnly_Centr();

private:
    struct TState;
    std::unique_ptr<TState> FState;
};
