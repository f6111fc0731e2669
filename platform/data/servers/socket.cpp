/*
 * Asks the system on Linux whether a socket's peer has hung up; elsewhere the answer is false.
 */
#include "platform/data/servers/socket.h"

#include <QtGlobal>

#ifdef Q_OS_LINUX
#include <poll.h>
#endif

bool HasPeerClosed(int socket) {
#ifdef Q_OS_LINUX
    pollfd descriptor{socket, POLLRDHUP, 0};
    // Waits 0 milliseconds; poll also reports errors on the socket unasked, and they count as
    // closed.
    return poll(&descriptor, 1, 0) > 0;
#else
    Q_UNUSED(socket);
    return false;
#endif
}
