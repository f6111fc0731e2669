#pragma once

#include "engine/model/fwd.h"

#include <QString>

#include <vector>

// Short names for labels and messages. Where the order codes its items, their codes stand for their
// positions.

QString ObiectCom(const TObjComanda& item);         ///< "F7", "P3", "P3-F5"
QString ProdusPrescurtat(const TObjComanda& item);  ///< "F7", "P3", "F3.5"
QString ProdusPrescurtat(const TComandaCFU& order); ///< its file, without folder and extension
QString CodTermopanInObj(const TOchi& opening);     ///< "P3-F5-O2"

/// The window, and the first filling of its opening with this number; empty without a window.
QString Accesoriu_ApartineDe(const TFereastraUsa* window, int nrOchi);

/// The filter for the offers of these windows' orders. Negative ends mean the first and the last.
QString FiltruCodUnicOfertaDinFer(const std::vector<TFereastraUsa*>& windows, int first = -1,
                                  int last = -1);
