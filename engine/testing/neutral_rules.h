/*
 * Stands in for a catalogue's rules with answers that need no script and touch none of the objects
 * passed in. Conditions hold, texts come back as they were given, questions about scripts get a
 * fixed answer, and running or drawing an accessory does nothing. No state is kept, so the order
 * of calls doesn't matter and a test can override a single method without regard to the others.
 */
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
        // Carried over from the input, since a fresh result would lose the remark the pane already
        // has.
        result.SquareRemark = pane.SquareRemark;
        return result;
    }
    bool TrebuieRecalculatScriptul(TAccesorii&, int, const TAccessoryScript&) override {
        return false;
    }
    void RunAccessoryScript(TAccesorii&, int, const TAccessoryScript&) override {}
    void DrawAccessoryScript(TAccesorii&, int, const TAccessoryScript&,
                             const TAccessoryCanvas&) override {}
    TArrayOfTCodOtelDXF CoduriOtelDinProfil(TDataSet&, TDataSet&, const TProfil&,
                                            const TLocProfil&) override {
        return {};
    }
    bool ExistaFunctieScript(const QString&) override { return false; }
    QVariant FunctieArmaturaSel(const QString&, const QStringList&, const QString&,
                                const TCuloareSimplu&) override {
        // A QVariant that holds false, not an invalid one.
        return false;
    }
    QString FunctiePostProcesareCampSup(const QString&, const QString& value, TComandaCFU*,
                                        TStringTreeNode*) override {
        return value;
    }
    bool FunctieNoDeburringWelding(TFereastraUsa&, TStringTreeNode*) override { return true; }
    QString FunctieAutomataTipFereastra(TFereastraUsa&, TStringTreeNode*) override { return {}; }
};
