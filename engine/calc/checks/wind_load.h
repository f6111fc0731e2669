#pragma once

#include "engine/records/enumerations.h"

#include <QString>

#include <optional>

// The trade's rule of thumb for a bar under wind. Pressures are kN/m².

double PresiuneVantNecesara(TInaltimeMontaj height);

/// In N/mm², by the catalogue's word for the material.
std::optional<double> ModulElasticitate(const QString& material);

/// A bar and the two fields that load it, in millimetres.
struct TDeschidereBara {
    double L = 0;  ///< its length
    double X1 = 0; ///< half the width of each field
    double X2 = 0;
};

/// For each field, the pressure at which its trapezoidal load alone bends the bar by 1/300 of its
/// length; the two are added. `inertia` is in cm⁴.
///
/// This is no structural proof. Physics adds the loads of the two fields, not the pressures that
/// each may bear, so a bar between equal fields is rated four times too strong. The formula stays,
/// since it chooses steels, and so prices, which have to agree with those of the design program.
double PresiuneAdmisibila(const TDeschidereBara& span, double modulus, double inertia);
