#pragma once

#include "samples/tables/codes.h"

/// A database of its own with the small sample plant: some fifty windows in every state, with
/// pictures and documents, and an order of last year. The first test on a server makes it; each
/// further one gets a copy, which takes some tens of milliseconds on PostgreSQL.
///
/// Link samples_testing to the tests.
class TTestPlant {
public:
    explicit TTestPlant(TDialect dialect = TDialect::PostgreSql);
    ~TTestPlant();
    TTestPlant(const TTestPlant&) = delete;
    TTestPlant& operator=(const TTestPlant&) = delete;

    const TConnectionSettings& Settings() const;
    /// One more open connection to it.
    std::unique_ptr<TDbConnection> Connect() const;
    const TSampleCodes& Codes() const; ///< as they were at the start

private:
    struct TState;
    std::unique_ptr<TState> FState;
};
