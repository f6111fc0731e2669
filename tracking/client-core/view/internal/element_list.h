#pragma once

#include "tracking/client-core/view/internal/element_kinds.h"

class TOVConnection;

/// The order whose elements are listed.
struct TComandaCurenta {
    QString IDUnicOferta; ///< empty: none
    int An = 0;           ///< of its tables
};

/// What an order has of one kind of elements, each with who read it and when.
class TListaElemente {
public:
    explicit TListaElemente(const TFelElement& kind) : FFel(kind) { Randuri.SetLogChanges(false); }

    TClientDataSet Randuri; ///< "NrCrt" counts them from 0

    /// The list stays open while its columns are the same, and so grids keep theirs; otherwise the
    /// answer is true.
    bool Citeste(TOVConnection& connection, const TComandaCurenta& order,
                 const TPosturiWatch& workstations, bool withoutMountedOnes = false);
    const QString& SQL() const { return FSQL; } ///< the statement that read them

private:
    /// Where a column of the list comes from: one column that was read, or the three of a read.
    struct TSource {
        int Column = 0;
        bool IsRead = false;
    };
    bool MakeColumns(const TFieldDefs& fields, int firstRead, int readCount);

    const TFelElement& FFel;
    QString FSQL;
    std::vector<TSource> FSources; ///< of the columns behind NrCrt
};
