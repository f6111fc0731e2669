#include "platform/x11/x11.h"

#include <QGuiApplication>

#if QT_CONFIG(xcb)

#include <X11/Xutil.h>

void PreferX11() {
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "xcb;wayland");
}

void LeaveUnasked(WId window) {
    const auto* x11 = qApp->nativeInterface<QNativeInterface::QX11Application>();
    Display* display = x11 ? x11->display() : nullptr;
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
void LeaveUnasked(WId) {}

#endif
