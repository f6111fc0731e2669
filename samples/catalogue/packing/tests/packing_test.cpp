#include "foundation/cache/arhiva_ov.h"
#include "platform/base/files.h"
#include "samples/catalogue/packing/packing.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

TEST(Packing, FilesKeepTheirNamesWhereverTheFolderIsSeenFrom) {
    const QTemporaryDir root;
    const QDir folder(root.path());
    folder.mkpath("general");
    folder.mkpath("files/Images");
    ReplaceFile(folder.filePath("files/Images/oak.png"), "oak");
    for (const QString& path : {root.path(), QDir().relativeFilePath(root.path()) + "/"}) {
        PackCatalogue(path, folder.filePath("My.ov17b"));
        TArhivaOV archive(17);
        archive.LoadFromFile(folder.filePath("My.ov17b"));
        EXPECT_GE(archive.IndexOf("Images\\oak.png"), 0) << qPrintable(path);
    }
}

} // namespace
