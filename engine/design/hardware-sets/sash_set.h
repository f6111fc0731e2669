#pragma once

#include "engine/model/opening.h"

#include <map>

// The hardware set of the opening that holds a sash: a table with the columns of
// engine/hardware/set_table.h. The active leaf of a pair holds the articles of both.

bool EOchiCuFeronerie(const TOchi& opening); ///< it holds a sash that has an opening code
bool EOchiCuFeronerieDimFaltPeste0(const TOchi& opening); ///< and some rebate

void Recreaza_FcdsSetFer(TOchi& opening);                   ///< both tables, empty
TZDClientDataSet* cdsSetFerOchiActiv(const TOchi& opening); ///< null without one

// What is in its own set. Without one: nothing.

bool cdsSetFer_AreArticoleInactive(const TOchi& opening);
// These go to the row.
bool cdsSetFer_LocateCodCuCantitatePozitiva(const TOchi& opening, const QString& code);
bool cdsSetFer_LocateCoduriCuCantitatePozitiva(const TOchi& opening, const TStringList& codes);
/// Adds its quantities to those of each supplier.
void FurnizoriFeronerieDinSet(const TOchi& opening, std::map<QString, int>& quantities);
bool SetFerEsteSchimbat(const TOchi& opening); ///< by hand

// How much the active leaf's set has of an article, or of a type of articles on one side (ppNu: on
// all of them). Its cursor stays where it is.

double CantitateArtFeroInSet(const TOchi& opening, const QString& code);
double CantitateTipArtFeroInSet(const TOchi& opening, const QString& tipRO,
                                TPozitieProfilSDSJ position);

// What lies on a side of the sash whose root this is. Of any other opening: of a sash that has the
// same bar on that side.

bool AreBalamalePeLatura(const TOchi& opening, TPozitieProfilSDSJ position); ///< hinges
bool AreBalamaleUsaPeLatura(const TOchi& opening, TPozitieProfilSDSJ position);
bool AreButucPeLatura(const TOchi& opening, TPozitieProfilSDSJ position); ///< the cylinder
bool AreManerPeLatura(const TOchi& opening, TPozitieProfilSDSJ position);

// Its handle

bool AreCremonSiManer(const TOchi& opening);
bool AreCremonSiManer(const TRama& frame);
void Seteaza_FerAreManer(TOchi& opening); ///< from the set

// Its colour

QString CuloareFeronerieAleasa(const TOchi& opening); ///< an inactive leaf may go by the active one
bool CuloareFeronerieOK(const TOchi& opening, const QString& colour); ///< none, fixed or chosen
bool AreCuloareFeronerieInSet(const TOchi& opening, const QString& colour);
QString AlegeCuloareFeronerieDinSet(const TOchi& opening); ///< the window's before any other

// What the catalogue's conditions said when it was filled; each text once
void MsgBlockSave_IntroducereSetFeronerie_Add(TOchi& opening, const QString& message);
void MsgBlockReports_IntroducereSetFeronerie_Add(TOchi& opening, const QString& message);
void MsgReports_IntroducereSetFeronerie_Add(TOchi& opening, const QString& message);
