/*
 * Packs small folders in a temporary directory and checks the archive's names and the messages of
 * refusals. The fixture writes the three tables without which PackCatalogue refuses a folder; a
 * test adds what it needs, or spoils it, and packs again.
 */
#include "foundation/cache/arhiva_ov.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/testing/print.h"
#include "samples/catalogue/packing/packing.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

/// The least that can be packed.
class Packing : public testing::Test {
protected:
    Packing() {
        Folder.mkpath("general");
        Write("general/SetariDate.table", "");
        Write("general/OV_Ver.table", "Ver: 17000011");
        Write("general/Valuta.table", "");
    }

    void Write(const QString& name, const QByteArray& content) {
        ReplaceFile(Folder.filePath(name), content);
    }
    /// Below the folder; empty when it is packed.
    QString Refusal() {
        try {
            PackCatalogue(Root.path(), Folder.filePath("My.ov17b"));
            return {};
        } catch (const Exception& error) {
            // The temporary path differs from run to run, so it is cut out of the message.
            return QString(error.Message()).remove(Root.path() + "/");
        }
    }

    const QTemporaryDir Root;
    // Must be declared after Root, as members are initialised in that order.
    const QDir Folder{Root.path()};
};

TEST_F(Packing, FilesKeepTheirNamesWhereverTheFolderIsSeenFrom) {
    Folder.mkpath("files/Images");
    Write("files/Images/oak.png", "oak");
    // The second path is relative and ends with a slash; the names in the archive must not show
    // it.
    for (const QString& path : {Root.path(), QDir().relativeFilePath(Root.path()) + "/"}) {
        PackCatalogue(path, Folder.filePath("My.ov17b"));
        TArhivaOV archive(17);
        archive.LoadFromFile(Folder.filePath("My.ov17b"));
        EXPECT_GE(archive.IndexOf("Images\\oak.png"), 0) << qPrintable(path);
    }
}

TEST_F(Packing, WhatCantWorkIsRefusedWithItsPlace) {
    // The 8-bit code page holds the ă of row 1 but not the ț of row 2, so the refusal names row 2.
    Write("general/CategoriiAdausuri.table", "| Cod |\n| Sticlă |\n| Forță |");
    EXPECT_EQ(Refusal(), "general/CategoriiAdausuri.table: row 2, Cod: price additions can't name "
                         "\"Forță\"; write it without special letters");
    Write("general/CategoriiAdausuri.table", "Cod: A\n\nCod: Sticl\xE3");
    EXPECT_EQ(Refusal(), "general/CategoriiAdausuri.table:3:11: the file isn't saved as UTF-8");
    // Mended before the next step, or its refusal would hide the one expected of the script.
    Write("general/CategoriiAdausuri.table", "Cod: Sticlă");
    Folder.mkpath("files");
    Write("files/ScriptFunctii.txt", "begin\n  Colour := 'Ro\xBAu'\nend.");
    EXPECT_EQ(Refusal(), "files/ScriptFunctii.txt:2:16: the file isn't saved as UTF-8");
    Write("files/ScriptFunctii.txt", "begin\n  Colour := 'Roșu'\nend.");
    EXPECT_EQ(Refusal(), "");
    // Removed in the reverse of the order in which PackCatalogue looks for them, so the file just
    // removed is the first that it misses.
    for (const char* needed :
         {"general/Valuta.table", "general/OV_Ver.table", "general/SetariDate.table"}) {
        QFile::remove(Folder.filePath(needed));
        EXPECT_EQ(Refusal(), QString(needed) + ": no such file; each catalogue needs it");
    }
}

} // namespace
