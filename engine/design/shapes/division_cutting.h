#pragma once

#include "engine/model/division_line.h"

// How the bar of a division line is cut.

/// The saw's angles at end 1 and end 2, on the left and the right face.
struct TUnghiuriDebBandou {
    double Unghi1St = 90;
    double Unghi1Dr = 90;
    double Unghi2St = 90;
    double Unghi2Dr = 90;
    double Unghi1 = 90; ///< of the face that is chosen for cutting
    double Unghi2 = 90;
    bool UnghiuriSt = true; ///< that is the left one
};

TUnghiuriDebBandou UnghiuriDebitare(const TImpartLat& line);
double Unghi1StBandou(const TImpartLat& line);
double Unghi1DrBandou(const TImpartLat& line);
double Unghi2StBandou(const TImpartLat& line);
double Unghi2DrBandou(const TImpartLat& line);

// Of a straight bar, on both faces.
bool Unghi1TaiereEste45sau90(const TImpartLat& line, double precizie);
bool Unghi2TaiereEste45sau90(const TImpartLat& line, double precizie);
bool Unghi1TaiereEste90sau270(const TImpartLat& line, double precizie);
bool Unghi2TaiereEste90sau270(const TImpartLat& line, double precizie);

/// Between the inner edges of the outline, along the left or the right face. An arch gets the
/// allowance for bending at both ends.
double LungimeBruta(const TImpartLat& line, bool unghiuriSt, int adausLaBolte);

// A French mullion (`esteStulp`) is fixed to the inactive leaf, and shorter by that leaf's extra
// clearance. `ochiLateral` is an opening beside it.
double C_LuftSupCcvTotal_PePartea1(const TImpartLat& line, TOchi* ochiLateral);
double C_LuftSupCcvTotal_PePartea2(const TImpartLat& line, TOchi* ochiLateral);

// From the axis on the outline to the cut, at end 1 and at end 2.
double C_DifSt(const TImpartLat& line, bool esteStulp = false, TOchi* ochiLateral = nullptr);
double C_DifDr(const TImpartLat& line, bool esteStulp = false, TOchi* ochiLateral = nullptr);

// From LungimeBruta to the length of the bead and to that of the cut, at an end's angle.
double Dif1_LungimeBruta_LungBagheta(const TImpartLat& line, double unghi1);
double Dif2_LungimeBruta_LungBagheta(const TImpartLat& line, double unghi2);
double Dif1_LungimeBruta_LungDebitare(const TImpartLat& line, double unghi1, bool esteStulp = false,
                                      TOchi* ochiLateral = nullptr);
double Dif2_LungimeBruta_LungDebitare(const TImpartLat& line, double unghi2, bool esteStulp = false,
                                      TOchi* ochiLateral = nullptr);
