#include "apps/web-workstation/pages/settings/sound_file.h"

bool EsteFisierDeSunet(const QByteArray& file) {
    const bool isWav = file.startsWith("RIFF") && file.mid(8, 4) == "WAVE";
    // An MP3 file begins with its title, or with the mark of a frame of layer 3.
    const bool isMp3 = file.startsWith("ID3") ||
                       (file.size() > 2 && file[0] == '\xFF' && (file[1] & 0xE6) == 0xE2);
    return isWav || isMp3 || file.startsWith("OggS");
}
