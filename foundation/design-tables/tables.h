#pragma once

#include "foundation/schema/table.h"

// The tables of the design database as data. Those of a period are given under their base name:
// TabelOferte().Named(YearlyName("Oferte", 2024)).

std::vector<TTableDef> DesignTables(); ///< all that follow, in the order in which they are made

enum class TTablePeriod { None, Year, Month, Number };
/// What there is one of these tables for, by its base name.
TTablePeriod PeriodOfTable(const QString& baseName);

// The database's own
TTableDef TabelSetariDateLoc();   ///< the settings that its users share, and marks of its upgrades
TTableDef TabelCampuriSupOfCom(); ///< describes a plant's own columns of offers and orders
TTableDef TabelActiuni();         ///< who did what, by month

// Offers. A year has one table for their data and one for their files, both by IDUnicOferta.
TTableDef TabelOferte();        ///< also for Oferte_Temp
TTableDef TabelOferte2();       ///< the offers' order files and documents
TTableDef TabelCodUnicOferta(); ///< gives out the offers' numbers

// What an offer consists of, by year
TTableDef TabelElemente();
TTableDef TabelConsumElement();        ///< only what takes labour
TTableDef TabelConsumElementComplet(); ///< everything, with the same columns

// Orders, by CodUnic. Extended ones have two tables for each year.
TTableDef TabelComenzi();
TTableDef TabelComenziEx();
TTableDef TabelComenziEx2();
TTableDef TabelCodComandaUnic(); ///< gives out the orders' numbers
TTableDef TabelCodCicluProd();   ///< gives out the numbers of production cycles
TTableDef TabelMiscari();        ///< what was done to orders, by month

// People, and named values that all computers share
TTableDef TabelClienti();
TTableDef TabelUsersList();
TTableDef TabelUserSettings();
TTableDef TabelVariabile();

// Lists that offers and orders refer to
TTableDef TabelDealer();
TTableDef TabelDepozitZonal();
TTableDef TabelCentruProductie();
TTableDef TabelFurnizorTermopan();
TTableDef TabelListaDiverse1();
TTableDef TabelLabelType();
TTableDef TabelTipuriFerestre();
TTableDef TabelLogo();
TTableDef TabelIntInc(); ///< texts before and behind an offer
TTableDef TabelCoduriExProfile();
TTableDef TabelSchimbCodGestiune();
TTableDef TabelOVVer(); ///< OV_Ver: the version of the program that last upgraded the database

// Profile bars: up to ten numbered stocks and settings of the bar optimiser
TTableDef TabelStocProfile();
TTableDef TabelSetariBarlux();
TTableDef TabelGrupeSertarRest(); ///< groups of drawers for offcuts

// Optimisations, by month, and what they leave
TTableDef TabelOptimizari();
TTableDef TabelOptimizari_Detalii();
TTableDef TabelResturiOpti();     ///< offcuts, each with its own number
TTableDef TabelFerOptiAnterior(); ///< windows that were optimised before, by year

// The settings of the machines, as named documents
TTableDef TabelSetariMasini();
TTableDef TabelSetariMasiniCuVar(); ///< where the design program lays a variant over its document
TTableDef TabelSetariMasini_Variante(); ///< a row for each column that a variant changes

// Articles in stock, and what came and went
TTableDef TabelStoc();
TTableDef TabelFisaMagazie();
