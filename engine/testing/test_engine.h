#pragma once

#include "engine/core/engine_base.h"
#include "engine/testing/sample_installation.h"
#include "foundation/translation/translation_engine.h"

/// What must be there before the engine is.
struct TTestEngineGround {
    TSampleInstallation Installation;
    /// Of a language that has no tables: texts stay Romanian.
    TOVTrsEngineV2 Translation{Installation.Cai().sRootPath, "Latina"};
};

/// An engine that is started on a sample catalogue of its own, without the rooms above `functions`.
/// Its rules are TNeutralRules until a test sets others; the other seams are empty. Its messages
/// are in Log().
class TTestEngine : public TTestEngineGround, public TOVEngineBase {
public:
    TTestEngine();
    ~TTestEngine() override;

    // Change the catalogue (see sample_installation.h), and have the engine read it again.
    void AddRows(const QString& fileName, const QString& rows);
    void ChangeRows(const QString& fileName, const QString& filter, const QVariantMap& values);

private:
    void ReadAgain();

    std::unique_ptr<IRules> FRules;
};
