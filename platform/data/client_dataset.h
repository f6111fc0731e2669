#pragma once

#include "platform/data/dataset.h"

#include <QIODevice>

enum class TPacketFormat { Binary, Xml };

/// A table in memory, kept in packets (`*.cds` files and streams) that other programs read too.
class TClientDataSet : public TDataSet {
public:
    TClientDataSet();
    ~TClientDataSet() override;

    // Structure
    TFieldDefs& FieldDefs();
    void CreateDataSet(); ///< opens an empty table with the columns of FieldDefs
    void EmptyDataSet();  ///< removes all rows, also those that the filter hides
    /// Gives the table other columns; values of columns that keep their name are converted, and
    /// those that don't fit become null.
    void ChangeStructure(const TFieldDefs& defs);

    // Order. An index has a name and stays until the table closes; IndexFieldNames needs none.
    void AddIndex(const QString& name, const QString& fieldNames, const QString& descendingFields = {},
                  bool unique = false, bool caseInsensitive = false);
    void DeleteIndex(const QString& name);
    QStringList IndexNames() const;
    const QString& IndexName() const;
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

    /// Shows only the rows whose fields equal the master's current row.
    void SetMaster(TDataSet* master, const QString& masterFields = {}, const QString& ownFields = {});

    // Change log: off for tables that are only kept, on for those that can be undone.
    bool LogChanges() const;
    void SetLogChanges(bool logChanges);
    int ChangeCount() const;
    void MergeChangeLog();
    void CancelUpdates();

    // Packets. Loading replaces the columns too; a damaged packet raises EFormatError and leaves
    // the table closed.
    void LoadFromBytes(const QByteArray& packet);
    void LoadFromFile(const QString& fileName);
    void LoadFromStream(QIODevice& stream);
    QByteArray SaveToBytes(TPacketFormat format = TPacketFormat::Binary) const;
    void SaveToFile(const QString& fileName, TPacketFormat format = TPacketFormat::Binary) const;
    void SaveToStream(QIODevice& stream, TPacketFormat format = TPacketFormat::Binary) const;

    /// The file that Open loads when the table has no rows yet, and that errors name.
    const QString& FileName() const;
    void SetFileName(const QString& fileName);

    /// The code page of 8-bit texts, such as 1250: packets don't tell theirs.
    int CodePage() const;
    void SetCodePage(int codePage);

protected:
    void OpenRows() override;
    void CloseRows() override;

private:
    struct TTable;
    std::unique_ptr<TTable> FTable;
};
