/*
 * Fills a filling record from the row on which the data set stands; members that aren't read here,
 * such as SubPozitie and CodBare, keep what they held before.
 */
#include "engine/records/glass.h"

#include "foundation/data/field_values.h"

void TTermopan::LoadFromDataSet(const TDataSet& fillings) {
    Cod = fillings.FieldByName("Cod_Mag").AsString();
    Denumire = fillings.FieldByName("Denumire").AsString();
    // Any text that isn't empty counts as yes, even "0".
    EsteTermLaMP = !fillings.FieldByName("swPretLaMP").AsString().isEmpty();
    Tip = TTipGeam(fillings.FieldByName("Tip").AsInteger());
    Grosime = fillings.FieldByName("Grosime").AsInteger();
    GrosimeSticla = CitesteCampInteger(fillings, "GrosimeSticla");
    Gramaj = fillings.FieldByName("Gramaj").AsInteger();
    Culoare = fillings.FieldByName("Culoare").AsInteger();
    CodAcc = fillings.FieldByName("CodAccesoriu").AsString();
}

TTermopan TTermopan::CreateFromDataSet(const TDataSet& fillings) {
    TTermopan filling;
    filling.LoadFromDataSet(fillings);
    return filling;
}
