#pragma once

#include "platform/web/web_session.h"
#include "tracking/client-core/reading/data_module.h"

/// What a browser's session of any tracking server works with: a data module with a connection of
/// its own, and the session's language.
class TTrackingWebModule : public TWebModule {
public:
    /// Connects. Errors don't raise: they stand in the log, and the login page tries again.
    explicit TTrackingWebModule(TWebSession& session, TConnecting connecting = TConnecting::AtOnce);

    TWebSession& Session;
    TDataModuleTarkonClient dmTarkonC;

    const TOVTrsStringsV2& TS() const { return dmTarkonC.TS(); }
    void SetLanguage(const QString& asciiName); ///< "Romana", "English" …
    QString Translate(const QString& romanian) const;
    void Translate(TWebPage& page) const;

private:
    QString ColumnTitle(const QString& fieldName) const;
};
