#pragma once

#include "engine/model/fwd.h"

// The size of a window or of its selected opening, asked of the order or the panel that holds it.
// Without such a thing it reads −1 and doesn't change. A shaped window is replaced by a new one.
// Setters answer false when a rectangular one has a sash whose hardware doesn't fit any more.

// By position. An order reads only those of the windows outside its panels.
double TotalWidthFerUsaPoz(const TComandaCFU& order, int pozitie);
double TotalHeightFerUsaPoz(const TComandaCFU& order, int pozitie);
bool SetTotalWidthFerUsaPoz(TComandaCFU& order, int pozitie, double value);
bool SetTotalHeightFerUsaPoz(TComandaCFU& order, int pozitie, double value);
bool SetTotalWidthAndHeightFerUsaPoz(TComandaCFU& order, int pozitie, double width, double height);

double TotalWidthFerUsaPoz(const TPanou& panel, int pozitie);
double TotalHeightFerUsaPoz(const TPanou& panel, int pozitie);
bool SetTotalWidthFerUsaPoz(TPanou& panel, int pozitie, double value);
bool SetTotalHeightFerUsaPoz(TPanou& panel, int pozitie, double value);
bool SetTotalWidthAndHeightFerUsaPoz(TPanou& panel, int pozitie, double width, double height);

// The selected window
double TotalWidthFerUsaSel(const TComandaCFU& order);
double TotalHeightFerUsaSel(const TComandaCFU& order);
bool SetTotalWidthFerUsaSel(TComandaCFU& order, double value);
bool SetTotalHeightFerUsaSel(TComandaCFU& order, double value);

double TotalWidthFerUsaSel(const TPanou& panel);
double TotalHeightFerUsaSel(const TPanou& panel);
bool SetTotalWidthFerUsaSel(TPanou& panel, double value);
bool SetTotalHeightFerUsaSel(TPanou& panel, double value);

// Its selected opening
double WidthOchiSel(const TComandaCFU& order);
double HeightOchiSel(const TComandaCFU& order);
bool SetWidthOchiSel(TComandaCFU& order, double value);
bool SetHeightOchiSel(TComandaCFU& order, double value);

double WidthOchiSel(const TPanou& panel);
double HeightOchiSel(const TPanou& panel);
bool SetWidthOchiSel(TPanou& panel, double value);
bool SetHeightOchiSel(TPanou& panel, double value);
