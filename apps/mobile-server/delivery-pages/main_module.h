#pragma once

#include "apps/mobile-server/delivery-orders/delivery_orders.h"
#include "tracking/client-core/web/tracking_web_module.h"

/// What the delivery pages of one browser work with, in its session's thread.
class TUniMainModule : public TTrackingWebModule {
public:
    using TTrackingWebModule::TTrackingWebModule;

    /// Goes before the data module does, so that it can still post what is being edited.
    TDispLivBaza DispLivBaza{dmTarkonC};
};
