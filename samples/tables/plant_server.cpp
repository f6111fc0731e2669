/*
 * Reads the test server's host, port, user and password from an environment variable, separated by
 * single spaces.
 */
#include "samples/tables/plant_server.h"

namespace sample {

TConnectionSettings PlantServer() {
    const QStringList parts = qEnvironmentVariable("TEST_POSTGRES").split(' ');
    // An unset variable splits into one empty part, so it is refused here too.
    if (parts.size() != 4)
        throw Exception("TEST_POSTGRES doesn't tell a server: call ./run instead");
    TConnectionSettings settings;
    settings.Host = parts[0];
    settings.Port = parts[1].toInt();
    settings.User = parts[2];
    settings.Password = parts[3];
    settings.Database = "postgres";
    return settings;
}

TConnectionSettings PlantDatabase() {
    TConnectionSettings settings = PlantServer();
    settings.Database = DesignDatabase;
    return settings;
}

} // namespace sample
