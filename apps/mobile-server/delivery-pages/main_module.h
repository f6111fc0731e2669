#pragma once

#include "apps/mobile-server/delivery-orders/delivery_orders.h"
#include "tracking/client-core/web/tracking_web_module.h"

/// What the delivery pages of one browser work with, in its session's thread.
class TUniMainModule : public TTrackingWebModule {
public:
    /// A login page that is only looked at takes none of the database's connections.
    explicit TUniMainModule(TWebSession& session)
        : TTrackingWebModule(session, TConnecting::WhenAsked) {}

    /// Goes before the data module does, so that it can still post what is being edited.
    TDispLivBaza DispLivBaza{dmTarkonC};
};
