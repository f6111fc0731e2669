#pragma once

#include "platform/script/script.h"

namespace Scripting {

/// Keeps the scripts of a runtime within its limits. Once it has raised EScriptAborted it does so
/// at every further step, until the outermost call has ended.
class TMeter {
public:
    explicit TMeter(const TScriptRuntime& runtime) : FRuntime(runtime) {}

    void Spend(qint64 steps) {
        if ((FSlice -= steps) < 0)
            NextSlice();
    }
    void CheckSize(qint64 size) {
        if (size > FRuntime.Limits.Size)
            Abort("The script made a text or a list that is too large");
    }
    void SpendOnText(qint64 characters) { Spend(characters / 4); }
    void SpendOnItems(qint64 items) { Spend(items * 4); }
    void SpendOnReading(const TScriptValue& value) {
        if (value.IsText())
            Spend(value.Text().size() / 256);
    }
    bool IsRunning() const { return FDepth > 0; }
    bool HasRunOut() const { return FHasRunOut; } ///< the call under way, or the last one

    /// One more call, for a scope. The outermost one starts the count.
    class TLevel {
    public:
        explicit TLevel(TMeter& meter) : FMeter(meter) { meter.Descend(); }
        ~TLevel() { --FMeter.FDepth; }
        TLevel(const TLevel&) = delete;
        TLevel& operator=(const TLevel&) = delete;

    private:
        TMeter& FMeter;
    };

private:
    void Descend();
    void NextSlice();
    [[noreturn]] void Abort(const char* reason);

    const TScriptRuntime& FRuntime;
    qint64 FSlice = 0;   ///< steps until the next look at the stop request
    qint64 FReserve = 0; ///< steps after those
    int FDepth = 0;
    quintptr FStackStart = 0;
    const char* FAbortReason = nullptr;
    bool FHasRunOut = false;
};

} // namespace Scripting
