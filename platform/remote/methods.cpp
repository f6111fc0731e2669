/*
 * Makes a login wait for its address's turn, which a success gives back.
 */
#include "platform/remote/methods.h"

#include "platform/remote/login_pace.h"

#include <thread>

bool TRemoteObject::AtLoginPace(const std::function<bool()>& logIn) {
    if (!Caller.Pace)
        return logIn();
    // Blocks the thread; a turn already past doesn't wait.
    std::this_thread::sleep_until(Caller.Pace->TakeTurn(Caller.Address));
    const bool isIn = logIn();
    if (isIn)
        Caller.Pace->GiveBack(Caller.Address);
    else if (Caller.Log)
        Caller.Log("Refused login from " + Caller.Address);
    return isIn;
}
