#pragma once

#include "platform/data/query.h"
#include "tracking/client-core/reading/found/barcode_search.h"

#include <QDeadlineTimer>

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

void OpenRows(TQuery& query, const TRowKey& key, const QString& columns, const QString& order = {});
/// A picture, document or long text out of the first row; empty when there is none.
QByteArray ReadBlob(TDbConnection& connection, const TRowKey& row, const QString& column);

/// What the last barcode was. A barcode stands on a piece of a window, on an accessory or on a
/// glass unit; from its row (the "profile") the others are found: the element that the piece
/// belongs to, its frame, and the single profile when workstations follow that by itself.
class TFoundElement {
public:
    explicit TFoundElement(TOVConnection& connection);

    /// Looks among the barcodes of the newest year first, then of ten years before. A code of more
    /// than 15 characters also counts by its first 12.
    bool CautaCodBare(const QString& code);
    /// The element of the found barcode: a window, an accessory or a glass unit.
    bool CautaFerestreAccesoriiSauTermopane();
    bool CautaRame(bool allFrames); ///< the barcode's own frame, or all of its window
    bool CautaProfileUnice();
    void Reseteaza();
    /// Looks for nothing, so that the server opens the tables now: the first read of a connection
    /// costs it several times as much as later ones.
    void WarmUp();

    // The tables in which something was found; empty when nothing was.
    QString GasitProfile() const { return FProfil.Key.Table; }
    QString GasitFerestre() const { return Gasit(TTipElement::Fereastra); }
    QString GasitAccesorii() const { return Gasit(TTipElement::Accesoriu); }
    QString GasitTermopane() const { return Gasit(TTipElement::Termopan); }
    QString GasitFerAccTerm() const { return FElement.Key.Table; } ///< one of the last three
    QString GasitRame() const { return FRame.Key.Table; }
    QString GasitProfileUnice() const { return FProfileUnice.Key.Table; }
    int An() const { return FAn; } ///< year of these tables; 0 when nothing was found
    const TBarcodeSearch& Search() const { return FSearch; }

    // The rows, without their pictures and documents: ReadBlob brings those when they are wanted. A
    // query is closed while nothing was found for it.
    TQuery& uqProfil() { return FProfil.Rows; }
    TQuery& uqFerAccTerm() { return FElement.Rows; }
    TQuery& uqRame() { return FRame.Rows; }
    TQuery& uqProfileUnice() { return FProfileUnice.Rows; }
    TQuery& uqTermFer();   ///< the window's glass units by number, read at the first call
    void RefreshTermFer(); ///< where they have been read, after one was changed

    // The keys of what belongs to the barcode, also of rows that weren't looked for; empty for what
    // it can't have.
    const TRowKey& Profil() const { return FProfil.Key; }
    const TRowKey& FerAccTerm() const { return FElement.Key; } ///< empty until it is found
    TRowKey Rama() const;                                      ///< the barcode's own frame
    TRowKey ProfilUnic() const;
    QList<TRowKey> RameSiProfileUnice() const; ///< all those of the window that was found
    /// How many of these have a defect, for statements with the values of the element's key.
    QString PieseDefecteSQL() const;
    /// The rows of a yearly table, named without the year, that agree with the barcode's row in
    /// these columns; empty when it has no value there, or when the year has no such table.
    TRowKey KeyBy(const QStringList& columns, const QString& table) const;

private:
    enum class TTipElement { Fereastra, Accesoriu, Termopan };
    struct TFoundRows {
        TQuery Rows;
        TRowKey Key = {}; ///< empty when nothing was found
        void Reset();
    };

    bool OpenCodBare(const QString& code);
    bool ReadYears();
    bool Open(TFoundRows& found, const TRowKey& key, const QString& columns = "*",
              const QString& order = {});
    QString Gasit(TTipElement kind) const {
        return FTipElement == kind ? FElement.Key.Table : QString();
    }

    TOVConnection& FConnection;
    TBarcodeSearch FSearch;
    QDeadlineTimer FYearsAreFresh;
    QDeadlineTimer FNewestYearLasts; ///< afterwards a newer table may come at any moment
    int FAn = 0;
    TTipElement FTipElement = TTipElement::Fereastra;
    TFoundRows FProfil, FElement, FRame, FProfileUnice, FTermFer;
};
