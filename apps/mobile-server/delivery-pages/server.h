#pragma once

#include "platform/web/web_server.h"

/// Serves the delivery orders to the office's browsers, as the settings of the machine say.
class TUniServerModule {
public:
    /// Raises Exception when the port is taken, or is none.
    TUniServerModule();

    int Port() const { return FServer.Port(); }

private:
    TWebServer FServer;
};
