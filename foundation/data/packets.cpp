#include "foundation/data/packets.h"

#include "foundation/data/copying.h"
#include "foundation/data/internal/row_copier.h"
#include "foundation/files/zip.h"
#include "foundation/text/ciphers.h"
#include "foundation/text/variants.h"

#include <QFile>

#include <thread>

namespace {

/// Whether the rows of one fit the other as they are.
bool SameColumns(const TDataSet& a, const TDataSet& b) {
    if (a.FieldCount() != b.FieldCount())
        return false;
    for (int i = 0; i < a.FieldCount(); ++i) {
        const TField &fieldA = a.Field(i), &fieldB = b.Field(i);
        if (fieldA.Name().compare(fieldB.Name(), Qt::CaseInsensitive) != 0 ||
            fieldA.Kind() != fieldB.Kind() || fieldA.Size() != fieldB.Size())
            return false;
    }
    return true;
}

void LoadMerged(TClientDataSet& dataSet, const QByteArray& packet) {
    dataSet.LoadFromBytes(packet);
    dataSet.MergeChangeLog();
}

} // namespace

std::unique_ptr<TZDClientDataSet> CDSDinCampBlob(const TField& blob, bool ignoreErrors) {
    const QByteArray packet = blob.AsBytes();
    if (packet.isEmpty())
        return nullptr;
    auto dataSet = std::make_unique<TZDClientDataSet>();
    try {
        LoadMerged(*dataSet, packet);
    } catch (const EFormatError&) {
        if (!ignoreErrors)
            throw;
        return nullptr;
    }
    return dataSet;
}

QList<TOVNameValuePair> CitestePerechiDinBlob(const TField& blob, bool unknownAsNull) {
    QList<TOVNameValuePair> pairs;
    const std::unique_ptr<TZDClientDataSet> stored = CDSDinCampBlob(blob);
    for (int i = 0; stored && i < stored->RecordCount(); ++i) {
        const TRowView row = stored->RowAt(i);
        const auto text = [&](const char* name) {
            return row.AsString(stored->FieldByName(name).Index());
        };
        pairs.append(
            {text("Name"), VariantDinTextCuTip({text("Value"), text("Type")}, unknownAsNull)});
    }
    return pairs;
}

QString CDSInHex(const TClientDataSet& dataSet, bool packed) {
    if (!dataSet.Active())
        return {};
    const QByteArray packet = dataSet.SaveToBytes();
    return BytesInHex(packed ? ArhiveazaStreamZip(packet, "CDS") : packet);
}

QString CDSInBase64(const TClientDataSet& dataSet) {
    return QString::fromLatin1(dataSet.SaveToBytes().toBase64());
}

void IncarcaCDSDinBase64(TClientDataSet& dataSet, const QString& text) {
    LoadMerged(dataSet, Base64InBytes(text));
    dataSet.SetLogChanges(false);
}

void IncarcaCDSDinStreamCompatibil(TClientDataSet& dataSet, const QByteArray& packet,
                                   const TLaCopiereRand& onRow) {
    if (packet.isEmpty()) {
        if (dataSet.Active())
            dataSet.EmptyDataSet();
        return;
    }
    TClientDataSet stored;
    LoadMerged(stored, packet);
    const bool sameColumns = dataSet.Active() && SameColumns(stored, dataSet);
    if (!dataSet.Active() || (sameColumns && dataSet.IndexNames().isEmpty())) {
        CopiazaCDS(dataSet, stored); // quicker, but indexes go with the old table
        return;
    }
    const TControlsDisabler quiet(dataSet);
    dataSet.EmptyDataSet();
    const TRowCopier copier(stored, dataSet);
    for (stored.First(); !stored.Eof(); stored.Next()) {
        dataSet.Append();
        copier.Copy(stored.CurrentRow());
        if (onRow && !sameColumns)
            onRow(stored, dataSet);
        dataSet.Post();
    }
    dataSet.MergeChangeLog();
}

void IncarcaCDSDinHex(TClientDataSet& dataSet, const QString& text, const TLaCopiereRand& onRow) {
    const QByteArray bytes = HexInBytes(text);
    const bool packed = bytes.startsWith("PK");
    IncarcaCDSDinStreamCompatibil(dataSet, packed ? DezarhiveazaStreamZip(bytes) : bytes, onRow);
}

bool IncarcaCDSDinFisier(TClientDataSet& dataSet, const QString& fileName) {
    if (!QFile::exists(fileName))
        return false;
    try {
        dataSet.LoadFromFile(fileName);
    } catch (const Exception&) { // another program may be writing it
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        dataSet.LoadFromFile(fileName);
    }
    return true;
}

bool VerificaFisierCDS(const QString& fileName) {
    if (!QFile::exists(fileName))
        return false;
    try {
        TZDClientDataSet().LoadFromFileMsgPlus(fileName);
        return true;
    } catch (const EFormatError&) {
        QFile::remove(fileName);
        return false;
    }
}
