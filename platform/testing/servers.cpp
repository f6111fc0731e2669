/*
 * Reads the servers' addresses from environment variables that hold host, port, user and password,
 * separated by spaces.
 */
#include "platform/testing/servers.h"

#include "platform/base/errors.h"

namespace {

TTestServer ServerFromEnvironment(const char* variable) {
    const QStringList parts = qEnvironmentVariable(variable).split(' ', Qt::SkipEmptyParts);
    // An unset variable gives no parts, and a password with a space gives too many; both raise.
    if (parts.size() != 4)
        throw Exception(QString("%1 is not set: start the servers with ./test or tools/servers")
                            .arg(QLatin1String(variable)));
    return {parts[0], parts[1].toInt(), parts[2], parts[3]};
}

} // namespace

TTestServer PostgresForTests() {
    return ServerFromEnvironment("TEST_POSTGRES");
}

TTestServer MariaDbForTests() {
    return ServerFromEnvironment("TEST_MARIADB");
}
