#include "platform/x11/x11.h"

#include <QGuiApplication>

#if QT_CONFIG(xcb)

#include <X11/Xutil.h>

void PreferX11() {
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "xcb;wayland");
}

namespace {

/// Null without an X server.
Display* XServer() {
    const auto* x11 = qApp->nativeInterface<QNativeInterface::QX11Application>();
    return x11 ? x11->display() : nullptr;
}

} // namespace

void EndOlderOne(const char* name) {
    Display* display = XServer();
    if (!display)
        return;
    const Atom mark = XInternAtom(display, name, False);
    const Window owner =
        XCreateSimpleWindow(display, DefaultRootWindow(display), 0, 0, 1, 1, 0, 0, 0);
    XGrabServer(display); // of two that start at once, one stays
    if (const Window older = XGetSelectionOwner(display, mark))
        XKillClient(display, older);
    XSetSelectionOwner(display, mark, owner, CurrentTime);
    XUngrabServer(display);
    XFlush(display);
}

void LeaveUnasked(WId window) {
    Display* display = XServer();
    Atom* protocols = nullptr;
    int count = 0;
    if (!display || !XGetWMProtocols(display, window, &protocols, &count))
        return;
    const Atom ping = XInternAtom(display, "_NET_WM_PING", False);
    const Atom* end = std::remove(protocols, protocols + count, ping);
    XSetWMProtocols(display, window, protocols, int(end - protocols));
    XFree(protocols);
}

#else

void PreferX11() {}
void EndOlderOne(const char*) {}
void LeaveUnasked(WId) {}

#endif
