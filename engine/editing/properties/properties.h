#pragma once

#include "engine/editing/properties/item_properties.h"
#include "engine/editing/properties/mullion_properties.h"
#include "engine/editing/properties/opening_properties.h"
#include "engine/editing/properties/order_properties.h"

/// Where a host edits a design property by property. Each facade is bound to one object, which it
/// doesn't own or watch, and turns a write into the operation that keeps the design whole. What
/// that has to say stands in the engine's two trees of messages afterwards.
///
///     properties.PropObj.SetObj(order.ObiectSelectatUnic());
///     properties.PropObj->SetCuloareBaza("Anthracite");
///
/// A facade whose own operation replaces its object is bound to the new one. The host binds all
/// others again, as it does after an undo. Without an object, what needs one raises Exception.
class TProprietati {
public:
    explicit TProprietati(TOVEngineBase& engine)
        : PropOf(engine), PropFer(engine), PropPanou(engine), PropOchi(engine), PropBnd(engine) {}

    TProprietatiOferta PropOf;
    TProprietatiFereastra PropFer;
    TProprietatiPanou PropPanou;
    TProprietatiObiect PropObj{PropFer, PropPanou};
    TProprietatiOchi PropOchi;
    TProprietatiBandou PropBnd;
    TProprietatiPrLeg PropPrLeg;
};
