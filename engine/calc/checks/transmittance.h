#pragma once

#include "engine/model/fwd.h"
#include "foundation/text/string_list.h"

#include <array>

/// How an item passes heat and sunshine. U is in W/m²K, PSI in W/mK, areas in m², lengths in m.
struct TDetaliiUwSw {
    double Uf_mediu = 0; ///< of the frame
    double Af = 0;
    double Ug_mediu = 0; ///< of the glass
    double Ag = 0;
    double PSIg_mediu = 0; ///< of its edge
    double Lg = 0;
    double Aw_total = 0;
    double Sf_mediu = 0; ///< solar factors: of the frame, the glass, and both
    double Sg_mediu = 0;
    double Sw_FactorSolar = 0;
    double alfa_FactorAbsorbtieExt = 0; ///< of the frame's outer colour
    double g_FactorSolarTotal = 0;      ///< with the accessory that shades it
    double Acc_alfa_FactorAbsorbtieExt = 0;
    double Acc_rho_FactorReflexieExt = 0;
    double Acc_tau_FactorTransmisieExt = 0;
};

/// Sound insulation in dB: of the item, and of its weakest glass.
struct TDetaliiFonic {
    int Rw = 0, C = 0, Ctr = 0;
    int Term_Rw = 0, Term_C = 0, Term_Ctr = 0;
};

/// What its glass passes of light, and of energy.
struct TDetaliiPropRad {
    float TransLuminoasa = 0;
    float PermLaEnergTotala = 0;
};

/// The classes that are declared for its kinds of windows, each text once.
struct TParamPerformanta {
    std::array<TStringList, 21> P;
    TStringList Tipologie;

    QString P_AsString(int index) const; ///< joined by ", "
    QString Tipologie_AsString() const;
};

/// What an offer declares of a window, a door or a panel.
struct TPerformanta {
    double Uw = 0; ///< 0 when the catalogue lacks a value for it
    TDetaliiUwSw DetaliiUwSw;
    TDetaliiFonic DetaliiFonic;
    TDetaliiPropRad DetaliiPropRad;
    TParamPerformanta ParamPerformanta;
};

/// Also leaves Uw with the item.
TPerformanta Transmitanta(TObjComanda& item);
