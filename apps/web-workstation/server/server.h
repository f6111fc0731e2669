#pragma once

#include "apps/web-workstation/pictures/picture_pool.h"
#include "platform/web/web_server.h"

/// Serves the workstation to browsers, as the settings of the machine say.
class TUniServerModule {
public:
    TUniServerModule();

    int Port() const { return FServer.Port(); }

private:
    TPicturePool FPictures;
    TWebServer FServer;
};
