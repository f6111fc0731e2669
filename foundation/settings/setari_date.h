#pragma once

#include <QString>

#include <functional>
#include <memory>

class TFolderCache;
class TQuery;
class TSettingsStore;

/// What a settings store does about its file.
struct TOptiuniSetari {
    bool CreateMissing = false;
    bool RecreateDamaged = false; ///< start anew when the file is damaged
    std::function<void(const QString& fileName)> OnDamaged = {}; ///< tells the user, before that
    bool Private = false;      ///< holds a password: only its owner may read the file
    bool SaveUpgraded = false; ///< a file of an older version is written anew at once
};

/// Settings by category and name, each with a text, whole number, real number, flag and bytes. They
/// are kept in a `*.cds` file, in the design data, or in a database table.
///
/// Programs that share a file don't undo each other's settings: saving writes only those that were
/// changed here. Files of older versions get the columns of today. Used by one thread at a time.
class TSetariDateCDS {
public:
    explicit TSetariDateCDS(const QString& fileName, const TOptiuniSetari& options = {});
    TSetariDateCDS(TFolderCache& cache, const QString& path, const TOptiuniSetari& options = {});
    /// A table with the key fields Categorie and Denumire. It is written to at once, unless the
    /// query caches updates: then by SalveazaSetari, and when the store goes.
    explicit TSetariDateCDS(TQuery& table);
    /// Reads the packet of a settings file; there is nowhere to save to.
    explicit TSetariDateCDS(const QByteArray& packet);
    ~TSetariDateCDS();

    /// Whether the settings can be used. Without them reading gives the defaults, and writing does
    /// nothing.
    bool FswInitializat() const;

    QString ReadValStr(const QString& category, const QString& name,
                       const QString& defaultValue = {}) const;
    int ReadValInt(const QString& category, const QString& name, int defaultValue = 0) const;
    double ReadValFloat(const QString& category, const QString& name,
                        double defaultValue = 0) const;
    bool ReadValBool(const QString& category, const QString& name, bool defaultValue = false) const;
    QByteArray ReadValAnsiStr(const QString& category, const QString& name,
                              const QByteArray& defaultValue = {}) const;

    void WriteValStr(const QString& category, const QString& name, const QString& value);
    void WriteValInt(const QString& category, const QString& name, int value);
    void WriteValFloat(const QString& category, const QString& name, double value);
    void WriteValBool(const QString& category, const QString& name, bool value);
    void WriteValAnsiStr(const QString& category, const QString& name, const QByteArray& value);

    void DeleteVal(const QString& category, const QString& name);
    /// Copies or renames a setting, over one that has the new name already.
    void DubleazaDenumire(const QString& category, const QString& name, const QString& newName);
    void SchimbaDenumire(const QString& category, const QString& name, const QString& newName);

    void SalveazaSetari();
    bool SalvareBlocata = false; ///< SalveazaSetari does nothing

    /// Reads a database table again, since others write it too.
    void ReimprospateazaDacaEstePeServer();
    /// Lets go of the file or table, whose columns may then change. The next use opens it again.
    void InchideFisierSetari();

private:
    std::unique_ptr<TSettingsStore> FStore;
};
