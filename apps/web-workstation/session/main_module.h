#pragma once

#include "platform/web/web_session.h"
#include "tracking/client-core/reading/data_module.h"

class TPicturePool;

/// What all pages of one browser workstation work with, in its session's thread.
class TUniMainModule : public TWebModule {
public:
    /// Connects. Errors don't raise: they stand in the log, and the login page tries again.
    TUniMainModule(TWebSession& session, TPicturePool& pictures);

    TWebSession& Session;
    TPicturePool& Pictures;
    TDataModuleTarkonClient dmTarkonC;

    const TOVTrsStringsV2& TS() const { return dmTarkonC.TS(); }
    void SetLanguage(const QString& asciiName); ///< "Romana", "English" …
    void Translate(TWebPage& page);

    // Sounds that the workstations play, in a folder of the server
    void SaveSound(const QString& fileName, const QByteArray& content); ///< raises Exception
    QByteArray ReadSound(const QString& fileName) const; ///< empty when it is missing
};
