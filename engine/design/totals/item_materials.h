#pragma once

#include "engine/model/panel.h"

class TDataSet;

// What the last calculation found for an item's materials. A panel's figures have those of its
// windows in them.

// Cost and weight of what it is made of, and of what it is installed with
double Materiale_Pret_Elm_Total(const TObjComanda& item);
double Materiale_GreutateKg_Elm_Total(const TObjComanda& item);
double Materiale_Pret_Elm_Montaj_Total(const TObjComanda& item);
double Materiale_GreutateKg_Elm_Montaj_Total(const TObjComanda& item);

// Weight by its rows of the order's consumption, or of those of the element that is being computed.
// `termenAprovizionare` gets the longest time in which their articles are supplied.
double GreutateInKgDinConsum(const TObjComanda& item, bool cuTermopan, int& termenAprovizionare);
double GreutateInKgDinConsumPart(const TObjComanda& item, bool cuTermopan,
                                 int& termenAprovizionare);
double TotalWeight_ConsumElmPart(const TRama& frame);

// Of the rows of any table of consumption

/// In kg and without the waste. `termenAprovizionare` gets the longest time in which the rows'
/// articles are supplied. The table is unfiltered afterwards.
double GreutateKgDinTabelFiltrat(TDataSet& consum, const QString& filter, int& termenAprovizionare);
/// Adds to the quantity of the row that is being edited, and answers the sum. The waste becomes
/// that of the whole and the grams the mean, so that the row still weighs what is built in.
double AddWithWaste(TDataSet& consum, double quantity, double waste, double grams);
