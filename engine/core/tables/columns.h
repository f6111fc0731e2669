#pragma once

#include "platform/data/field_defs.h"

class TClientDataSet;

/// Columns from texts such as "Cod W30, Lung F, Obs WM", one after the other. The kinds:
///
///     Wn  Unicode text of n characters    I   32-bit number      F   real number
///     Sn  8-bit text                      L   64-bit number      B   yes or no
///     WM  Unicode text without limit      Wd  16-bit, unsigned   DT  date and time
///     M   8-bit text without limit        G   picture
TFieldDefs ColumnsFrom(std::initializer_list<QString> lists);

/// Such a text once for each number, which takes the place of "#".
QString NumberedColumns(const QString& list, int first, int last);

/// Closes the table and opens it empty, with these columns.
void CreateTable(TClientDataSet& table, const TFieldDefs& columns, bool logsChanges = false);

// The listing's tables.
TFieldDefs AccesoriiProdusColumns();
TFieldDefs ComandaAccColumns();
TFieldDefs ListareConsumColumns();
TFieldDefs FormarePretColumns();
TFieldDefs FormarePretFerUsiColumns();
TFieldDefs FormarePretAccColumns();
TFieldDefs CentMontajColumns();
TFieldDefs ComandaProfileColumns();
TFieldDefs ComandaFeronerieColumns();
TFieldDefs ListaFerUsiColumns();
TFieldDefs FisaMontajColumns();
TFieldDefs FisaMontaj_ImbColumns();
TFieldDefs DimGeamColumns();
TFieldDefs ComandaGeamColumns();
TFieldDefs DimFaltColumns();
TFieldDefs ListareDimDebGenColumns();
TFieldDefs DimDebitareColumns();
TFieldDefs ListaDebitareProfileColumns();
TFieldDefs ArmaturiProfileOptiColumns();
TFieldDefs ImaginiProfileListColumns();
TFieldDefs ListaSuduriColumns();
TFieldDefs BarluxColumns();
TFieldDefs DetaliiOptiColumns();
TFieldDefs ProfileExOptiColumns();
TFieldDefs EticBarluxColumns();
TFieldDefs EticExOptiColumns();
