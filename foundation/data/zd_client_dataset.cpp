#include "foundation/data/zd_client_dataset.h"

#include <thread>

void TZDClientDataSet::LoadFromFileMsgPlus(const QString& fileName,
                                           std::chrono::milliseconds pause) {
    for (int triesLeft = 5; triesLeft > 0; --triesLeft) {
        try {
            LoadFromFile(fileName);
            return;
        } catch (const Exception&) {
            std::this_thread::sleep_for(pause);
        }
    }
    LoadFromFile(fileName);
}
