#include "foundation/data/zd_client_dataset.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <thread>

using namespace std::chrono_literals;

TEST(ZDClientDataSet, AFileThatIsBeingWrittenIsLoadedOnceItIsWhole) {
    const QTemporaryDir folder;
    const QString fileName = folder.filePath("Serii.cds");
    TZDClientDataSet dataSet;
    dataSet.FieldDefs().Add("Cod", TFieldKind::Int32);
    dataSet.CreateDataSet();
    const QByteArray packet = dataSet.SaveToBytes();
    // The first reading gets a piece through a pipe, which ends only when the whole file is there.
    ASSERT_EQ(mkfifo(qPrintable(fileName), 0600), 0);
    std::thread writer([&] {
        QFile pipe(fileName);
        ASSERT_TRUE(pipe.open(QIODevice::WriteOnly));
        pipe.write(packet.left(10));
        QFile::remove(fileName);
        ReplaceFile(fileName, packet);
    });
    TZDClientDataSet loaded;
    EXPECT_NO_THROW(loaded.LoadFromFileMsgPlus(fileName, 1ms));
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
