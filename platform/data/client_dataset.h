#pragma once

#include "platform/data/dataset.h"

#include <QIODevice>

class TColumnKey;

enum class TPacketFormat { Binary, Xml };

/// A table in memory, kept in packets (`*.cds` files and streams) that other programs read too.
class TClientDataSet : public TDataSet {
public:
    TClientDataSet();
    ~TClientDataSet() override;

    // Structure
    TFieldDefs& FieldDefs() {
        return FFieldDefs;
    } ///< columns to create, or those of the open table
    const TFieldDefs& FieldDefs() const { return FFieldDefs; }
    void CreateDataSet(); ///< opens an empty table with the columns of FieldDefs
    void EmptyDataSet();  ///< removes all rows, also those that the filter hides
    /// Gives the table other columns; values of columns that keep their name are converted, and
    /// those that don't fit become null. Clones stay as they were.
    void ChangeStructure(const TFieldDefs& defs);

    // Order. An index has a name and stays until the table closes; clones share it. IndexFieldNames
    // needs none. Without either, rows stand as the packet orders them, or as they came.
    void AddIndex(const QString& name, const QString& fieldNames,
                  const QString& descendingFields = {}, bool unique = false,
                  bool caseInsensitive = false);
    void DeleteIndex(const QString& name);
    QStringList IndexNames() const;
    const QString& IndexName() const { return FIndexName; }
    void SetIndexName(const QString& name);
    void SetIndexFieldNames(const QString& fieldNames) override;

    // Finding in the current order, in logarithmic time, by values for its leading fields.
    bool FindKey(const QVariantList& values);
    void FindNearest(const QVariantList& values); ///< the first row not before them
    /// Shows only the rows whose leading fields lie between the two, both included.
    void SetRange(const QVariantList& from, const QVariantList& to);
    void CancelRange();

    /// Shares the source's rows: edits show in both. The cursor, filter and order are its own; they
    /// start like the source's unless reset.
    void CloneCursor(TClientDataSet& source, bool reset = false);

    /// Opens as if it had loaded the source's packet, in next to no time: the two share the memory
    /// of their rows and their sorting, but no edits.
    void OpenCopyOf(const TClientDataSet& source);

    /// Shows only the rows whose fields equal the master's current row; new rows get them. Without
    /// own fields the leading ones of the order are meant. Null ends it.
    void SetMaster(TDataSet* master, const QString& masterFields = {},
                   const QString& ownFields = {});
    TDataSet* Master() const; ///< null without one
    QString MasterFields() const;

    // The log of changes, on by default: what can be undone until it is merged. Packets are saved
    // with all changes merged.
    bool LogChanges() const;
    void SetLogChanges(bool logChanges);
    int ChangeCount() const;
    void MergeChangeLog();
    void CancelUpdates();

    // Packets. Loading replaces the columns too; a damaged packet raises EFormatError and leaves
    // the table closed. An empty file name stands for FileName.
    void LoadFromBytes(const QByteArray& packet);
    void LoadFromFile(const QString& fileName = {});
    void LoadFromStream(QIODevice& stream);
    QByteArray SaveToBytes(TPacketFormat format = TPacketFormat::Binary) const;
    void SaveToFile(const QString& fileName = {},
                    TPacketFormat format = TPacketFormat::Binary) const;
    void SaveToStream(QIODevice& stream, TPacketFormat format = TPacketFormat::Binary) const;

    /// The file that Open loads.
    const QString& FileName() const { return FFileName; }
    void SetFileName(const QString& fileName) { FFileName = fileName; }

    /// The code page of 8-bit texts, such as 1250: packets don't tell theirs. Counts from the next
    /// opening on.
    int CodePage() const { return FCodePage; }
    void SetCodePage(int codePage) { FCodePage = codePage; }

protected:
    void OpenRows() override;
    void CloseRows() override;
    void ApplyOrder() override;
    void ApplyRange() override;
    void FillNewRow() override;
    void StoreRow() override;

private:
    struct TTable;
    struct TMaster;
    std::shared_ptr<TTable> NewTable(const TFieldDefs& defs) const;
    std::shared_ptr<TTable> ReadTable(const QByteArray& packet, const QString& fileName) const;
    void OpenTable(std::shared_ptr<TTable> table);
    void Load(const QByteArray& packet, const QString& fileName);
    std::vector<TColumnKey> KeyOf(const QVariantList& values) const;
    void FollowMaster();

    TFieldDefs FFieldDefs;
    QString FFileName;
    int FCodePage = InstalledCodePage;
    bool FLogChanges = true;
    QString FIndexName;
    std::shared_ptr<TTable> FTable; ///< shared by clones
    std::unique_ptr<TMaster> FMaster;
};
