#include "platform/data/client_dataset.h"

#include "platform/base/errors.h"
#include "platform/base/files.h"
#include "platform/data/internal/client_table.h"

#include <algorithm>

namespace {

TFieldDefs StoredFields(const TFieldDefs& fields) {
    if (std::none_of(fields.begin(), fields.end(),
                     [](const TFieldDef& field) { return bool(field.Calculate); }))
        return fields;
    TFieldDefs stored;
    for (const TFieldDef& field : fields) {
        if (!field.Calculate)
            stored.Insert(stored.Count(), field);
    }
    return stored;
}

/// Copies what both have; null where a value can't become the other's kind.
void CopyRows(const TRowStore& source, const TRowList& order, TRowStore& target) {
    std::vector<std::pair<int, int>> fields;
    for (int field = 0; field < target.Fields().Count(); ++field) {
        const int from = source.Fields().IndexOf(target.Fields()[field].Name);
        if (from >= 0 && !target.Fields()[field].Calculate)
            fields.emplace_back(from, field);
    }
    TRowBuilder row = target.NewRow();
    for (qsizetype i = 0; i < order.Size(); ++i) {
        const TRowView old = source[order[i]];
        row.Clear();
        for (const auto& [from, to] : fields) {
            if (old.NeverAssigned(from))
                continue;
            try {
                row.SetValue(to, old.Value(from));
            } catch (const EConvertError&) {
                row.SetNull(to);
            }
        }
        target.Append(row);
    }
}

} // namespace

TClientDataSet::TClientDataSet() = default;

TClientDataSet::~TClientDataSet() = default;

// Opening

void TClientDataSet::OpenTable(std::shared_ptr<TTable> table) {
    Close();
    FTable = std::move(table);
    Open();
}

void TClientDataSet::OpenRows() {
    if (!FTable && !FFileName.isEmpty())
        FTable = ReadTable(ReadWholeFile(FFileName), FFileName);
    if (!FTable)
        FTable = NewTable(FFieldDefs);
    UseRows(FTable->Packet.Rows);
    Rows().SetLogsChanges(FLogChanges);
    FFieldDefs = StoredFields(Rows().Fields());
}

void TClientDataSet::CloseRows() {
    FTable.reset();
    FIndexName.clear();
}

std::shared_ptr<TClientDataSet::TTable> TClientDataSet::NewTable(const TFieldDefs& defs) const {
    if (defs.Count() == 0)
        throw EDatabaseError("The table has no columns");
    return std::make_shared<TTable>(
        TPacket{std::make_shared<TRowStore>(defs, FCodePage, CalculatedFields()), {}});
}

std::shared_ptr<TClientDataSet::TTable> TClientDataSet::ReadTable(const QByteArray& packet,
                                                                  const QString& fileName) const {
    try {
        return std::make_shared<TTable>(ReadPacket(packet, FCodePage, CalculatedFields()));
    } catch (const EFormatError& error) {
        if (fileName.isEmpty())
            throw;
        throw EFormatError(QString("%1: %2").arg(fileName, error.Message()));
    }
}

// Structure

void TClientDataSet::CreateDataSet() {
    OpenTable(NewTable(FFieldDefs));
}

void TClientDataSet::EmptyDataSet() {
    CheckActive();
    Cancel();
    Rows().Clear();
}

void TClientDataSet::ChangeStructure(const TFieldDefs& defs) {
    CheckActive();
    EndEditing();
    const std::shared_ptr<TTable> table = NewTable(defs);
    const std::shared_ptr<TTable> old = FTable;
    CopyRows(Rows(), Rows().Index({})->Rows(), *table->Packet.Rows);
    table->TakeOver(*old);
    const std::vector<TOrderField> order = OrderOf(IndexFieldNames());
    const bool hasOrder = std::all_of(order.begin(), order.end(), [&](const TOrderField& field) {
        return defs.IndexOf(Rows().Fields()[field.Field].Name) >= 0;
    });
    if (!hasOrder)
        SetIndexFieldNames({});
    const int recNo = RecNo();
    const QString indexName = FIndexName;
    try {
        OpenTable(table);
    } catch (...) {
        OpenTable(old); // perhaps the filter names a column that has gone
        throw;
    }
    if (table->FindIndex(indexName))
        SetIndexName(indexName);
    SetRecNo(recNo);
}

// Clones

void TClientDataSet::CloneCursor(TClientDataSet& source, bool reset) {
    source.CheckActive();
    const std::shared_ptr<TTable> table = source.FTable;
    Close();
    if (!source.Name().isEmpty())
        SetName(source.Name());
    FLogChanges = source.LogChanges();
    FCodePage = source.FCodePage;
    SetFiltered(false);
    SetFilter(reset ? QString() : source.Filter());
    SetIndexFieldNames(reset ? QString() : source.IndexFieldNames());
    const QString indexName = reset ? QString() : source.IndexName();
    const bool filtered = !reset && source.Filtered();
    OpenTable(table);
    if (!indexName.isEmpty())
        SetIndexName(indexName);
    SetFiltered(filtered);
}

void TClientDataSet::OpenCopyOf(const TClientDataSet& source) {
    source.CheckActive();
    if (Name().isEmpty())
        SetName(source.Name());
    const TPacket& packet = source.FTable->Packet;
    if (CalculatedFields().Count() > 0 || source.CalculatedFields().Count() > 0 ||
        FCodePage != packet.Rows->CodePage())
        LoadFromBytes(source.SaveToBytes()); // its rows are laid out otherwise
    else
        OpenTable(std::make_shared<TTable>(
            TPacket{std::make_shared<TRowStore>(packet.Rows), packet.Properties}));
}

// The log of changes

bool TClientDataSet::LogChanges() const {
    return Active() ? Rows().LogsChanges() : FLogChanges;
}

void TClientDataSet::SetLogChanges(bool logChanges) {
    FLogChanges = logChanges;
    if (Active())
        Rows().SetLogsChanges(logChanges);
}

int TClientDataSet::ChangeCount() const {
    return Active() ? int(Rows().ChangeCount()) : 0;
}

void TClientDataSet::MergeChangeLog() {
    CheckActive();
    EndEditing();
    Rows().ForgetChanges();
}

void TClientDataSet::CancelUpdates() {
    CheckActive();
    Cancel();
    Rows().UndoChanges();
}

// Packets

void TClientDataSet::LoadFromBytes(const QByteArray& packet) {
    Load(packet, {});
}

void TClientDataSet::LoadFromFile(const QString& fileName) {
    const QString name = fileName.isEmpty() ? FFileName : fileName;
    Load(ReadWholeFile(name), name);
}

void TClientDataSet::LoadFromStream(QIODevice& stream) {
    Load(stream.readAll(), {});
}

void TClientDataSet::Load(const QByteArray& packet, const QString& fileName) {
    Close();
    OpenTable(ReadTable(packet, fileName));
}

QByteArray TClientDataSet::SaveToBytes(TPacketFormat format) const {
    CheckActive();
    return format == TPacketFormat::Xml ? WriteXmlPacket(FTable->Packet)
                                        : WriteBinaryPacket(FTable->Packet);
}

void TClientDataSet::SaveToFile(const QString& fileName, TPacketFormat format) const {
    ReplaceFile(fileName.isEmpty() ? FFileName : fileName, SaveToBytes(format));
}

void TClientDataSet::SaveToStream(QIODevice& stream, TPacketFormat format) const {
    const QByteArray packet = SaveToBytes(format);
    if (stream.write(packet) != packet.size())
        throw EFileError(stream.errorString());
}
