#pragma once

#include <QByteArray>

/// Whether browsers can play it: a WAV, MP3 or Ogg file by its first bytes.
bool EsteFisierDeSunet(const QByteArray& file);
