#pragma once

#include "platform/data/query.h"

#include <memory>

class TOVConnection;

/// Rows of one table that share a key, such as those of a window's frames. Statements take Table,
/// Condition and Values; scanned codes stand only among the values.
struct TRowKey {
    QString Table;     ///< as statements write it; empty for no row
    QString Condition; ///< "IDUnicOferta=:1 AND CodUnicElement=:2"
    QVariantList Values;

    bool IsEmpty() const { return Table.isEmpty(); }
    bool operator==(const TRowKey&) const = default;
};

/// What the last barcode was. A barcode stands on a piece of a window, on an accessory or on a
/// glass unit; from its row (the "profile") the others are found: the element that the piece
/// belongs to, its frame, and the single profile when workstations follow that by itself.
class TFoundElement {
public:
    explicit TFoundElement(TOVConnection& connection);
    ~TFoundElement();

    /// Looks among the barcodes of the newest year first, then of ten years before. A code of more
    /// than 15 characters also counts by its first 12.
    bool CautaCodBare(const QString& code);
    /// The element of the found barcode: a window, an accessory or a glass unit.
    bool CautaFerestreAccesoriiSauTermopane();
    bool CautaRame(bool allFrames); ///< the barcode's own frame, or all of its window
    bool CautaProfileUnice();
    void Reseteaza();

    // The tables in which something was found; empty when nothing was.
    const QString& GasitProfile() const;
    const QString& GasitFerestre() const;
    const QString& GasitAccesorii() const;
    const QString& GasitTermopane() const;
    const QString& GasitFerAccTerm() const; ///< the one of the three that isn't empty
    const QString& GasitRame() const;
    const QString& GasitProfileUnice() const;
    int An() const; ///< year of these tables; 0 when nothing was found

    // The rows, without their pictures and documents: ReadBlob brings those when they are wanted.
    TQuery& uqProfil();
    TQuery& uqFerAccTerm();
    TQuery& uqRame();
    TQuery& uqProfileUnice();
    TQuery& uqTermFer(); ///< the window's glass units, read at the first call

    // The keys of these rows, for statements that change them or read more; empty when not found.
    TRowKey Profil() const;
    TRowKey FerAccTerm() const;
    TRowKey Rama() const; ///< the barcode's own frame
    TRowKey ProfilUnic() const;

private:
    struct TState;
    std::unique_ptr<TState> FState;
};

/// A picture, document or table out of the first row; empty when there is none.
QByteArray ReadBlob(TDbConnection& connection, const TRowKey& row, const QString& column);
