#include "foundation/data/zd_client_dataset.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>
#include <thread>

using namespace std::chrono_literals;

TEST(ZDClientDataSet, AFileThatIsBeingWrittenIsLoadedOnceItIsWhole) {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("Serii.cds");
    TZDClientDataSet dataSet;
    dataSet.FieldDefs().Add("Cod", TFieldKind::Int32);
    dataSet.CreateDataSet();
    const QByteArray packet = dataSet.SaveToBytes();
    ReplaceFile(fileName, packet.left(10));
    std::thread writer([&] {
        std::this_thread::sleep_for(30ms);
        ReplaceFile(fileName, packet);
    });
    TZDClientDataSet loaded;
    EXPECT_NO_THROW(loaded.LoadFromFileMsgPlus(fileName, 50ms));
    writer.join();
    EXPECT_TRUE(loaded.FindField("Cod"));
}

TEST(ZDClientDataSet, AFileThatStaysDamagedIsNamed) {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("Serii.cds");
    ReplaceFile(fileName, "damaged");
    try {
        TZDClientDataSet().LoadFromFileMsgPlus(fileName, 1ms);
        FAIL();
    } catch (const EFormatError& error) {
        EXPECT_TRUE(error.Message().contains(fileName));
    }
}
