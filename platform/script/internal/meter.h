#pragma once

#include "platform/script/script.h"

namespace Scripting {

/// Keeps the scripts of a runtime within its limits. Once it has raised EScriptAborted it does so
/// at every further step, until the outermost call has ended, or the one whose TRation is used up.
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
    qint64 StepsLeft() const { return FSlice + FReserve; }
    bool HasRunOut() const { return FHasRunOut; } ///< the call under way, or the last one
    /// A call that ends because of that, without the one within it that has ended so before it.
    qint64 StepsItTook(qint64 leftAtItsStart) {
        return leftAtItsStart - std::exchange(FLeftToInner, leftAtItsStart);
    }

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

    /// Lets a call have only so many of the steps that its caller has left, for a scope.
    class TRation {
    public:
        TRation(TMeter& meter, qint64 steps);
        ~TRation() { GiveBack(); }
        TRation(const TRation&) = delete;
        TRation& operator=(const TRation&) = delete;
        /// Answers whether only the ration has run out: the caller then goes on.
        bool GiveBack();

    private:
        TMeter& FMeter;
        qint64 FWithheld;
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
    qint64 FLeftToInner = 0; ///< when the last call began that has ended because of that
};

} // namespace Scripting
