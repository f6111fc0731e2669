#pragma once

#include "tracking/client-core/web/tracking_web_module.h"

class TPicturePool;

/// What all pages of one browser workstation work with, in its session's thread.
class TUniMainModule : public TTrackingWebModule {
public:
    TUniMainModule(TWebSession& session, TPicturePool& pictures);

    TPicturePool& Pictures;

    // Sounds that the workstations play, in a folder of the server
    void SaveSound(const QString& fileName, const QByteArray& content); ///< raises Exception
    QByteArray ReadSound(const QString& fileName) const; ///< empty when it is missing
};
