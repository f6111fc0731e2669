#pragma once

#include "engine/core/seams/rules.h"

/// The rules of a catalogue whose link lists and scripts are all empty. A test overrides what it
/// wants to see.
class TNeutralRules : public IRules {
public:
    bool PrelucreazaLegaturiPlusIF(const QString&, const TConditionContext&) override {
        return true;
    }
    TGlassScriptResult ExecuteGlassScript(TDataSet&, TDataSet&,
                                          const TGlassScriptInput& pane) override {
        TGlassScriptResult result;
        result.SquareRemark = pane.SquareRemark;
        return result;
    }
    bool FunctieNoDeburringWelding(TFereastraUsa&, TStringTreeNode*) override { return true; }
    QString FunctieAutomataTipFereastra(TFereastraUsa&, TStringTreeNode*) override { return {}; }
};
