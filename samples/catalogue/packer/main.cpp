/*
 * Packs the folder of the first argument into the archive of the second; the exit code is 2 for a
 * wrong number of arguments and 1 when packing raises an Exception.
 */
#include "platform/base/errors.h"
#include "samples/catalogue/packing/packing.h"

#include <QCoreApplication>

#include <iostream>

int main(int argc, char** argv) {
    const QCoreApplication application(argc, argv);
    const QStringList arguments = QCoreApplication::arguments();
    if (arguments.size() != 3) {
        std::cerr << "Usage: pack_catalogue FOLDER ARCHIVE.ov17b\n";
        return 2;
    }
    try {
        PackCatalogue(arguments[1], arguments[2]);
    } catch (const Exception& error) {
        std::cerr << qPrintable(error.Message()) << '\n';
        return 1;
    }
}
