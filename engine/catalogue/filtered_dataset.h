#pragma once

#include "engine/records/enumerations.h"
#include "foundation/data/zd_client_dataset.h"

#include <optional>
#include <vector>

/// What a column that holds a list must contain. Its items stand one on each line, perhaps between
/// angle brackets.
struct TCriteriiFiltru {
    QString Field;
    QVariant Value;                  ///< one value, or a list of which any one may match
    bool CheckBeforeAndAfter = true; ///< a whole item; otherwise any piece of the text
    bool IncludeRecordsWithEmptyValue = false;
    QString CharsBefore = "\n\r<"; ///< what may stand before an item, blanks aside
    QString CharsAfter = "\n\r>";
};

/// A catalogue table that is filtered and searched by columns that hold lists, or name sides and
/// directions in free text. The criteria count while it is Filtered, together with the filter text.
class TCNCClientDataSet : public TZDClientDataSet {
public:
    int AdaugaLaFiltruListaCRLF(const TCriteriiFiltru& criterion); ///< answers its index
    void ModificaFiltruListaCRLF(int index, const TCriteriiFiltru& criterion);
    void ModificaUltimulFiltruListaCRLF(const TCriteriiFiltru& criterion);
    int NumarFiltre() const { return int(FCriterii.size()); }

    /// The one side criterion. `hinge` is the answer for rows that say "hinge" or "balama".
    void AdaugaLaFiltruPozitieSDSJ(const QString& field, TPozitieProfilSDSJ side, bool hinge);
    void ModificaFiltruPozitieSDSJ(const QString& field, TPozitieProfilSDSJ side, bool hinge) {
        AdaugaLaFiltruPozitieSDSJ(field, side, hinge);
    }
    /// The one criterion of direction.
    void AdaugaLaFiltruPozitieOV(const QString& field, TPozitieProfil direction);

    void RefreshFiltru(); ///< tests every row anew; filtering is on afterwards
    void ResetezaToateFiltrele();

    // Of the current row. A missing column reads as empty, and names every side.
    bool ValoareInListaCRLF(const TCriteriiFiltru& criterion) const;
    bool FieldStDrSusJosOK(const QString& field, TPozitieProfilSDSJ side) const;

    /// Goes to the first row whose fields (separated by ";") hold the values as items, or to the
    /// end. A null asks for a null. With one field, any of the values will do.
    bool LocateCRLF(const QString& keyFields, const QVariantList& keyValues);

private:
    struct TCriteriiFiltruSDSJ {
        QString Field;
        TPozitieProfilSDSJ Value;
        bool Hinge;
    };
    struct TCriteriiFiltruOV {
        QString Field;
        TPozitieProfil Value;
    };
    void InstallFilter();
    bool CurrentRowPasses() const;

    std::vector<TCriteriiFiltru> FCriterii;
    std::optional<TCriteriiFiltruSDSJ> FCriteriiSDSJ;
    std::optional<TCriteriiFiltruOV> FCriteriiOV;
};
