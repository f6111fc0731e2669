/*
 * Reads and writes a catalogue's server lines as one file of the folder cache, put down as UTF-8
 * behind a byte order mark.
 */
#include "engine/download/server_parameters.h"

#include "foundation/cache/folder_cache.h"

namespace {

constexpr char ServerParamsFile[] = "ServerBDParams.ini";

} // namespace

TStringList LoadServerBDParamsFromSpecificDB(TFolderCache& cache) {
    return cache.FileExists(ServerParamsFile) ? cache.OpenStrings(ServerParamsFile) : TStringList();
}

void SaveServerBDParamsInSpecificDB(TFolderCache& cache, const TStringList& params) {
    if (!cache.ArhivaOV_Active())
        return;
    cache.SaveFile(ServerParamsFile, "\xEF\xBB\xBF" + params.Text().toUtf8(), true);
    cache.ArhivaOV_SaveMemoryArchive();
}
