#pragma once

#include <QString>

/// The private database servers that `./test` starts (tools/servers), told by the environment.
struct TTestServer {
    QString Host;
    int Port = 0;
    QString User;
    QString Password;
};

/// Raise Exception when the server isn't running: a test that needs one fails without it.
TTestServer PostgresForTests();
TTestServer MariaDbForTests();
