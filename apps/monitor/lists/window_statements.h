#pragma once

class QDateTime;
class TOVConnection;
class TQuery;

// Statements over the windows of this year and of the year before, with their orders. `max` limits
// the rows; 0: all.

/// Windows in production since then, each with its glass units and where they are.
void SeteazaSQLFerestreCuTermopane(TQuery& query, TOVConnection& connection, const QDateTime& since,
                                   int max);

/// Windows that a workstation hasn't read yet, with who read them at the others.
void SeteazaSQLFerestreNescanate(TQuery& query, TOVConnection& connection, int post, int max);
