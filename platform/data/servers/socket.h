#pragma once

/// Whether the other side has ended the connection, without asking it or waiting.
bool HasPeerClosed(int socket);
