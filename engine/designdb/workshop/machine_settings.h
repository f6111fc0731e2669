#pragma once

#include "platform/data/query.h"

class TDateLoc;

// The settings of the plant's machines are named documents, a row of SetariMasini each. A variant
// of a document changes some of its columns.

QStringList CreazaListaSetariMasini(TDateLoc& db); ///< their names, in order
/// The first entry stands for the document itself.
QStringList CreazaListaVarianteSetariMasini(TDateLoc& db, const QString& document);

/// An open query on the document; null when there is none, or it can't be read. Only a lost
/// connection raises.
std::unique_ptr<TQuery> CreazaUniQuerySetariMasini(TDateLoc& db, const QString& document);

struct TOptiuniVarianta {
    /// The variant notes what the document has now in the columns that it changes.
    bool ActualizeazaValoareBazaInVar = false;
    bool IntoarceChiarDacaNuExistaVarianta = false; ///< the bare document then; else null
};
/// The document as its variant changes it, if one is named; nothing of that is written. What the
/// variant says of columns that are gone is deleted. Raises EConvertError for a value that doesn't
/// suit its column.
std::unique_ptr<TQuery> CreazaUniQuerySetariMasiniCuVar(TDateLoc& db, const QString& document,
                                                        const QString& variant,
                                                        const TOptiuniVarianta& options = {});

// A document numbers the files that are written for its machines.

/// The next number, which nobody else gets; 0 when the document doesn't count.
int IntoarceSiIncrementeaza_NumarFisierCNC_utSetariCNCDeb(TDateLoc& db, const QString& document);
/// Gives a number back, unless a later one was taken.
void DecrementeazaDacaELaFel_NumarFisierCNC_cdsSetariCNCDeb(TDateLoc& db, const QString& document,
                                                            int nrFisier);
void Salveaza_NumarFisierCNC_cdsSetariCNCDeb(TDateLoc& db, const QString& document, int nrFisier);

void utSetariCNCDebAfterInsert(TDataSet& documents); ///< the values of a new one
