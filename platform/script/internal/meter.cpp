#include "platform/script/internal/meter.h"

namespace Scripting {

void TMeter::Descend() {
    // Whatever depth the settings allow, the thread's stack must hold it.
    constexpr qintptr mostStack = 3 << 20;
    const auto here = reinterpret_cast<quintptr>(__builtin_frame_address(0));
    if (FDepth == 0) {
        FStackStart = here;
        FAbortReason = nullptr;
        FHasRunOut = false;
        FSlice = 0;
        FReserve = FRuntime.Limits.Steps;
    }
    if (FDepth > FRuntime.Limits.Depth || qintptr(FStackStart - here) > mostStack)
        Abort("The script's calls are nested too deeply");
    Spend(1);
    ++FDepth;
}

void TMeter::NextSlice() {
    constexpr qint64 slice = 10'000;
    if (FAbortReason)
        Abort(FAbortReason);
    if (FRuntime.StopRequested || (FRuntime.IsHostStopping && FRuntime.IsHostStopping()))
        Abort("The script was stopped");
    FReserve += FSlice;
    if (FReserve < 0) {
        FHasRunOut = true;
        FLeftToInner = 0;
        Abort("The script took too many steps");
    }
    FSlice = std::min(FReserve, slice);
    FReserve -= FSlice;
}

TMeter::TRation::TRation(TMeter& meter, qint64 steps)
    : FMeter(meter), FWithheld(std::max<qint64>(meter.StepsLeft() - steps, 0)) {
    meter.FReserve = meter.StepsLeft() - FWithheld;
    meter.FSlice = 0;
}

bool TMeter::TRation::GiveBack() {
    const qint64 withheld = std::exchange(FWithheld, 0);
    FMeter.FReserve += withheld;
    if (withheld == 0 || !FMeter.FHasRunOut || FMeter.FReserve <= 0)
        return false;
    FMeter.FAbortReason = nullptr;
    FMeter.FHasRunOut = false;
    FMeter.FSlice = 0;
    return true;
}

void TMeter::Abort(const char* reason) {
    FAbortReason = reason;
    FSlice = -1;
    throw EScriptAborted(reason, {});
}

} // namespace Scripting
