#pragma once

#include "engine/model/fwd.h"

#include <QStringList>

class TConsumptionRun;
class TDataSet;

/// The articles of the set of the sash in this opening, each with the labour of fitting it.
void ConsumFeronerieOchi(TConsumptionRun& run, TOchi& opening);

bool FindHardwareArticle(TDataSet& articles, const QString& code); ///< also by its former code
/// That of the catalogue's current row. The minutes are an article's `MinuteNormare`.
void AddHardwareArticle(TConsumptionRun& run, double quantity, double pieces, double minutes = 0);
QStringList CodesOnLines(const QString& text); ///< the members of a group
