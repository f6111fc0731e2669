#pragma once

#include "samples/plant/calendar.h"
#include "samples/plant/plant.h"

namespace sample {

/// Clients, offers and orders. Those of the days from `firstDay` to before `lastDay` are launched
/// then, and some on day 0.
void MakeOrders(TPlant& plant, const TCalendar& calendar, int firstDay, int lastDay);
/// Lets the launched orders pass the workstations until now, and loads what is finished.
void Produce(TPlant& plant, const TCalendar& calendar);

} // namespace sample
