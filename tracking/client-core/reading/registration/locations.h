#pragma once

#include "tracking/client-core/reading/registration/row_update.h"

class TDataSet;

/// What a row tells of places.
constexpr char LocationColumns[] = "Locatie,DataLocatie,Locatie_user,LocatiiTrecute";

/// The places where an element, a frame or a profile lay before, a line for each. The place that
/// its row tells now is the last one. Cut at the front to what the column holds.
QString TextLocatiiTrecute(const TDataSet& row);

/// Puts to a place what the update is about, whose row is given as it is now.
void MutaInLocatie(TRowUpdate& update, const TDataSet& row, const QString& location,
                   const QString& user, const QDateTime& time);
/// The same, but changes nothing and answers false when it lies there already.
bool SetLocatie(TRowUpdate& update, const TDataSet& row, const QString& location,
                const QString& user, const QDateTime& time);
