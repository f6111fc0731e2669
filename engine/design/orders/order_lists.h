#pragma once

#include "engine/model/order.h"

// What the included items of an order are made of, each text once.

// Sorted, between commas
QString CoduriToc(const TComandaCFU& order);
QString CoduriCcv(const TComandaCFU& order);
QString CoduriBnd(const TComandaCFU& order);
QString CoduriStulp(const TComandaCFU& order);
QString CoduriBndStulp(const TComandaCFU& order);
QString CoduriBagheta(const TComandaCFU& order);
QString CoduriPrSup(const TComandaCFU& order);

// Sorted, one on each line
QString SeturiFeronerie(const TComandaCFU& order);
QString GrupeFeronerie(const TComandaCFU& order);
QString MarciFeronerie(const TComandaCFU& order);
QString FurnizoriFeronerie(const TComandaCFU& order); ///< each with its number of articles
QString TipuriFerestre(const TComandaCFU& order);
QString TipuriMontaj(const TComandaCFU& order);

// As they are met, one on each line
QString ListaCulori(const TComandaCFU& order);
QString ListaSeriiProfile(const TComandaCFU& order);
QString DenTermopane(const TComandaCFU& order);

// Of the first included item that has one
QString SerieProfile_PrimulObj(const TComandaCFU& order);
QString SubSerieProfile_PrimulObj(const TComandaCFU& order);
TCuloareSimplu Culoare_PrimulObj(const TComandaCFU& order);
QString CuloarePlc_PrimulObj(const TComandaCFU& order);
QString FeronerieMarcaCul_PrimulObj(const TComandaCFU& order);
