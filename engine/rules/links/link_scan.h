#pragma once

#include "engine/records/profile.h"

class TRuleCall;
struct TLinkItem;

/// Reads a link list in place of the consumption: a list runs as always, but each rule that would
/// add something is handed over instead.
class TLinkScan {
public:
    virtual ~TLinkScan() = default;
    virtual void TakeRule(const TRuleCall& call) = 0;
    /// Runs a function of the script and answers its verdict; none for one that gives it nothing.
    virtual std::optional<bool> TakeFunction(const TLinkItem&) { return {}; }
    /// From a function that it has run: a bar, and how to run that bar's own list.
    virtual void TakeBar(const TProfilLung&, const std::function<void()>& /*runList*/) {}
};
