#pragma once

#include "engine/records/enumerations.h"
#include "foundation/records/colours.h"

#include <vector>

class TDataSet;

/// What fills an opening: a glass unit, a panel or slats.
struct TTermopan {
    QString Cod;
    QString Denumire;
    TColor Culoare = clAlb;
    int Grosime = 0;
    int GrosimeSticla = 0;
    int Gramaj = 0;            ///< grams for each m²
    bool EsteTermLaMP = false; ///< priced by the m²
    TTipGeam Tip = TTipGeam::Termopan;
    QString CodAcc; ///< the accessory that comes with it
    QString SubPozitie;
    QString SubPozitie2;
    QString CodBare;
    double Materiale_Pret_Elm = 0;
    double Materiale_GreutateKg_Elm = 0;

    void Reset() { *this = {}; }
    static TTermopan Vid() { return {}; }
    bool EsteTermopan() const { return Tip == TTipGeam::Termopan; }
    bool EstePanel() const { return Tip == TTipGeam::Panel; }
    bool EsteGol() const { return Tip == TTipGeam::Gol; }

    /// From the current row of the catalogue's fillings.
    void LoadFromDataSet(const TDataSet& fillings);
    static TTermopan CreateFromDataSet(const TDataSet& fillings);

    bool operator==(const TTermopan&) const = default;
};

/// A filling's area, with its values for heat, sound (dB) and light.
struct TSuprafataTermopan {
    double SuprafataMP = 0;
    double PerimetruML = 0;
    QString Denumire;
    bool UgDinAccesoriu = false;
    double Ug = 0;
    double Sg = 0;
    double PSIg = 0;
    int Fonic_Rw = 0;
    int Fonic_C = 0;
    int Fonic_Ctr = 0;
    double TransLuminoasa = 0;
    double PermLaEnergTotala = 0;

    int Fonic_RwPlusCtr() const { return Fonic_Rw + Fonic_Ctr; }
};
using TListaSuprafeteTermopan = std::vector<TSuprafataTermopan>;
