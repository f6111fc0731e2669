#pragma once

#include "foundation/data/zd_client_dataset.h"
#include "foundation/records/colours.h"

#include <optional>

class TOVEngineBase;

// An accessory's colour follows that of its parent: a window, a panel or the order.

/// Goes to the row of the parent's foils or, failing that, of its base colour.
bool CautaCuloareAccDupaCuloareParinte(TDataSet& colours, const TCuloareSimplu& parent);
/// A parent with foils has to be found by them.
bool CautaCuloareAccDupaCuloareParinteInModStrict(TDataSet& colours, const TCuloareSimplu& parent);

/// Opens the colours that the accessory of this name can have, and goes to the parent's.
bool DeschideSiPozitioneazaTabelCuloriAcc(const TOVEngineBase& engine, const QString& name,
                                          const TCuloareSimplu& parent, TZDClientDataSet& colours);

/// Goes to the variant of an accessory that has the parent's colour, and answers its colour. Where
/// one that changes its colour by itself has no such variant, raises EDoNotSendException.
std::optional<QString> CautaAccDupaCodSiCuloare(const TOVEngineBase& engine, TDataSet& accessories,
                                                const QString& code, const TCuloareSimplu& parent);

/// An empty table of values by size: the first row holds widths in C1 to C50, each further one a
/// height in H and the values for these widths.
std::unique_ptr<TZDClientDataSet> CreazaTabAcc();

/// The catalogue's accessories, to be edited. Two columns are calculated: "PretCuTaxe", and "EXP",
/// which tells in a line how the quantity is found.
class TCdsAccesorii : public TZDClientDataSet {
public:
    explicit TCdsAccesorii(const TOVEngineBase& engine);

    /// Edits "EXP". Where the unit is an expression, posting makes it the expression.
    void SetEXP(const QString& text);
    /// Posts. A row that repeats a unique key stays in editing, and the user is told.
    bool PostOK();

private:
    void CopiazaCampuriAccesoriiPlusCeleCalculate(const TClientDataSet& source);
    void cdsAccesoriiBeforePost();
    void cdsAccesoriiPostError() const;
    QString CalculeazaEXP(const TRowView& row) const;

    const TOVEngineBase& FOVEng;
    std::optional<QString> FEXPEditat;
};

std::unique_ptr<TCdsAccesorii> CreazaSiDeschideCdsAccesorii(const TOVEngineBase& engine);
