#pragma once

#include <QStringList>

class TDataSet;

// Choosing a dealer and one of its sales points. `dealers` is the table Dealer, a row for each
// sales point, which is known by the number of its installation (NrCheie).

/// A host's combo box.
class IGenericComboBox {
public:
    virtual ~IGenericComboBox() = default;

    virtual QStringList Items() const = 0;
    virtual void SetItems(const QStringList& items) = 0; ///< none is selected then
    virtual void SetItemIndex(int index) = 0;            ///< −1 for none
    virtual QString Text() const = 0;
    virtual void SetEnabled(bool isEnabled) = 0;
};

/// Fills both. What the installation's own row settles is chosen, and can't be changed.
void InitializeazaListaDealerSiPunctOfertare(TDataSet& dealers, const QString& ownNrCheie,
                                             IGenericComboBox& dealer,
                                             IGenericComboBox& salesPoint);
// Each keeps the other box in step.
void cboxDealerChange(TDataSet& dealers, const IGenericComboBox& dealer,
                      IGenericComboBox& salesPoint);
void cboxNumeSiCodPunctOfChange(TDataSet& dealers, IGenericComboBox& dealer,
                                const IGenericComboBox& salesPoint);

// A sales point is shown as its name, its town and its number in 20 digits. Empty without a row.
QString NumeSiNrCheie(const TDataSet& dealers); ///< of the current row
QString NumeSiNrCheieDinCodPunctOf(TDataSet& dealers, const QString& codPunctOfertare);
QString NrCheieOfDinNumeSiNrCheie(const QString& shown);
QString CodPunctOfDinNumeSiNrCheie(TDataSet& dealers, const QString& shown);
