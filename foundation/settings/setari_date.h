#pragma once

#include "foundation/cache/folder_cache.h"

#include <functional>

class TQuery;

/// What a settings store does about its file, and how it tells the user.
struct TOptiuniSetari {
    bool RecreateDamaged = false; ///< start anew when the file is damaged
    bool CreateMissing = false;
    std::function<void(const QString& text)> ShowMessage;
};

/// Settings by category and name, each with a text, whole number, real number, flag and bytes. They
/// are kept in a `*.cds` file, in the design data, in a database table or in a stream.
///
/// Programs that keep their settings in the same file don't undo each other's: saving writes only
/// the settings that were changed here. Used by one thread at a time.
class TSetariDateCDS {
public:
    explicit TSetariDateCDS(const QString& fileName, const TOptiuniSetari& options = {});
    TSetariDateCDS(TFolderCache& cache, const QString& path, const TOptiuniSetari& options = {});
    /// A table with the key fields Categorie and Denumire. Neither is owned.
    explicit TSetariDateCDS(TQuery& table);
    /// A packet that SaveToBytes made; an empty one gives an empty store.
    explicit TSetariDateCDS(const QByteArray& packet);
    ~TSetariDateCDS(); ///< saves a database table's pending changes

    /// False when the file is missing or damaged: then reading gives the defaults, and writing does
    /// nothing.
    bool FswInitializat() const;

    QString ReadValStr(const QString& category, const QString& name,
                       const QString& defaultValue = {});
    int ReadValInt(const QString& category, const QString& name, int defaultValue = 0);
    double ReadValFloat(const QString& category, const QString& name, double defaultValue = 0);
    bool ReadValBool(const QString& category, const QString& name, bool defaultValue = false);
    QByteArray ReadValAnsiStr(const QString& category, const QString& name,
                              const QByteArray& defaultValue = {});

    void WriteValStr(const QString& category, const QString& name, const QString& value);
    void WriteValInt(const QString& category, const QString& name, int value);
    void WriteValFloat(const QString& category, const QString& name, double value);
    void WriteValBool(const QString& category, const QString& name, bool value);
    void WriteValAnsiStr(const QString& category, const QString& name, const QByteArray& value);

    void DeleteVal(const QString& category, const QString& name);
    void DubleazaDenumire(const QString& category, const QString& name, const QString& copyName);
    void SchimbaDenumire(const QString& category, const QString& name, const QString& newName);

    void SalveazaSetari();
    bool SalvareBlocata = false; ///< SalveazaSetari does nothing
    QByteArray SaveToBytes();

    /// Reads a database table again, since others write it too.
    void ReimprospateazaDacaEstePeServer();
    /// Closes the table, so that its columns can change; the next use opens it again.
    void InchideFisierSetari();

private:
    class TStore;
    std::unique_ptr<TStore> FStore;
};
