/*
 * Builds the table anew on each call, so rows from an earlier use are gone, and turns off the
 * change log for what is added afterwards.
 */
#include "foundation/catalogue/price_table.h"

void InitTabelPretCuTaxe(TClientDataSet& dataSet) {
    dataSet.Close();
    dataSet.FieldDefs() = {{"Categorie", TFieldKind::WideString, 30},
                           {"Valuta", TFieldKind::WideString, 3},
                           {"PretCuTaxe", TFieldKind::Float}};
    dataSet.CreateDataSet();
    dataSet.SetLogChanges(false);
}
