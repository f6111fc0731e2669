#pragma once

#include <QString>

class TDataSet;
class TOVConnection;
class TVistelBaza;

/// Whether the user may mark whole orders as read.
bool PoateMarcaComenzi(const TOVConnection& connection);

/// Marks as read by the user what a column of progress, such as "FinalFer5", still counts of the
/// current order. Returns how many elements that were; 0 also for other columns, and without the
/// right.
int MarcheazaComandaCitita(TOVConnection& connection, const TVistelBaza& view,
                           const TDataSet& orders, const QString& campFinal);
