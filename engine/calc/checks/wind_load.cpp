/*
 * Rates a bar under wind: the pressure required at a mounting height, the stiffness of a material,
 * and the pressure that a bar with a given span and inertia may bear.
 */
#include "engine/calc/checks/wind_load.h"

#include <algorithm>
#include <cmath>

double PresiuneVantNecesara(TInaltimeMontaj height) {
    return height == inm20_100m ? 1.132 : height == inm8_20m ? 0.96 : 0.6;
}

std::optional<double> ModulElasticitate(const QString& material) {
    if (material == u"Otel")
        return 210'000;
    if (material == u"Aluminiu")
        return 70'000;
    if (material == u"Lemn")
        return 10'000;
    if (material == u"PVC")
        return 2'700;
    return std::nullopt;
}

double PresiuneAdmisibila(const TDeschidereBara& span, double modulus, double inertia) {
    // X1 must be a real field, while X2 may be 0 for a bar with a field on one side.
    if (modulus <= 0 || inertia <= 0 || span.L <= 0 || span.X1 <= 0)
        return 0;
    const double length = span.L / 10; // centimetres from here on
    // The cap of 8 cm takes effect beyond 24 m.
    const double deflection = std::min(length / 300, 8.0);
    const auto ofField = [&](double halfWidth) {
        const double a = halfWidth / length;
        const double shape = 25 - 40 * a * a + 16 * a * a * a * a;
        const double load = halfWidth * length * length * length * length * shape;
        // Catches a width of 0, and the width at which `shape`, which equals (5 - 4a²)², becomes
        // 0.
        return load > 0 ? 1920 * modulus * inertia * deflection / load : 0;
    };
    // 100 turns N/mm² into N/cm², and 10 turns that into kN/m².
    return 1000 * (ofField(span.X1 / 10) + ofField(span.X2 / 10));
}
