// Writes a table kept in a `*.cds` file as a dBase file beside it: cds2dbf FILE.cds [NAMES]
// The names of the columns are also those of the table itself, so that they need no reading.

#include "foundation/dbase/dbase.h"
#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/data/client_dataset.h"

#include <QFileInfo>

#include <cstdio>

namespace {

void Convert(const QString& fileName) {
    TClientDataSet table;
    table.LoadFromFile(fileName);
    const TDBaseFiles files = DataSetInDBase(table);
    const QFileInfo file(fileName);
    const QString target = file.path() + '/' + file.completeBaseName();
    if (!files.Memos.isEmpty())
        ReplaceFile(target + ".dbt", files.Memos);
    ReplaceFile(target + ".dbf", files.Table);
}

} // namespace

int main(int argc, char** argv) {
    if (argc < 2) {
        std::fputs("usage: cds2dbf FILE.cds [NAMES]\n", stderr);
        return 2;
    }
    try {
        Convert(QString::fromLocal8Bit(argv[1]));
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
