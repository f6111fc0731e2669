#pragma once

#include "foundation/data/zd_client_dataset.h"
#include "foundation/settings/setari_date.h"
#include "platform/data/query.h"

#include <set>

/// Where a settings store keeps its rows.
class TSettingsStore {
public:
    virtual ~TSettingsStore() = default;

    /// The open rows; null when they can't be used.
    virtual TDataSet* Rows() = 0;
    /// Called for each setting that was written or deleted.
    virtual void Changed(const QString& /*category*/, const QString& /*name*/) {}
    virtual void Save() {}
    virtual void Refresh() {} ///< reads what others have written, where that is cheap
    virtual void Close() = 0;
};

/// Rows in memory, saved into a file by way of the two functions.
class TSettingsInFile : public TSettingsStore {
public:
    struct TFile {
        QString Name;
        QString LockFolder;
        std::function<bool()> Exists;
        std::function<QByteArray()> Read;
        std::function<void(const QByteArray&)> Write;
    };
    TSettingsInFile(TFile file, const TOptiuniSetari& options);

    TDataSet* Rows() override;
    void Changed(const QString& category, const QString& name) override;
    void Save() override;
    void Close() override;

private:
    void Open();

    TFile FFile;
    TOptiuniSetari FOptions;
    TZDClientDataSet FRows;
    bool FOpened = false;
    std::set<std::pair<QString, QString>> FChanged; ///< since the file was read or written
};

/// A database table.
class TSettingsInTable : public TSettingsStore {
public:
    explicit TSettingsInTable(TQuery& table);
    ~TSettingsInTable() override;

    TDataSet* Rows() override;
    void Save() override;
    void Refresh() override;
    void Close() override;

private:
    TQuery& FTable;
};
